#include "service/service.h"

#include "auth/account.h"
#include "auth/store.h"
#include "base/digest.h"
#include "base/text.h"
#include "crash/report.h"
#include "service/accounts.h"
#include "service/body_internal.h"
#include "service/judgement.h"

namespace quillon::standins {
namespace {

// The answer of the task that asks a single question.
tasks::AnswerQuestionResponse single(const tasks::FieldAnswer& answer) {
  return {answer.Answer, answer.Confidence, answer.NeedsReview};
}

template <class Body, class Judge>
Reply judged(const Request& request, const Judge& judge) {
  return withBody<Body>(request, [&](const Body& body) { return Reply::json(json::write(judge(body))); });
}

}  // namespace

Service::Service(Options options)
    : options_(std::move(options)),
      accounts_(
          std::make_unique<Accounts>(options_.Data, options_.TokenSeconds, ReadyAccount{Email, Name, Password, Key})),
      publisher_(options_.Data, options_.Recipes),
      releases_(options_.Data, options_.Version),
      boards_(options_.Invents ? BoardBook(options_.Boards) : BoardBook()) {}
Service::~Service() = default;

Result<std::unique_ptr<Service>> Service::Start(Options options) {
  std::unique_ptr<Service> service(new Service(std::move(options)));
  const auto handler = [raw = service.get()](const Request& request) { return raw->Answer(request); };
  const Options& chosen = service->options_;
  service->http_ = TRY(Server::start({.Port = chosen.Port, .Private = true, .Remembered = chosen.Remembered}, handler));
  if (chosen.Certificates)
    service->tls_ = TRY(Server::start({.Port = chosen.TlsPort,
                                       .Certificates = chosen.Certificates,
                                       .Tls = true,
                                       .Private = true,
                                       .Remembered = chosen.Remembered},
                                      handler));
  return service;
}

std::string Service::localAddress() const { return fmt::format("http://localhost:{}", http_->port()); }
std::string Service::ProgramAddress() const { return tls_ ? tls_->address() : localAddress(); }

void Service::ExpireAccessTokens() { accounts_->expireAccessTokens(); }

std::string Service::ChangeProfile(std::string_view change, std::string_view email) {
  const auto copy =
      accounts_->changeCopy(email, "another computer", json::read<json::Value>(change).value_or(json::Value()));
  return copy ? copy->Snapshot.text : "";
}
std::string Service::ProfileCopy(std::string_view email) {
  const auto copy = accounts_->copyOf(email);
  return copy ? copy->Snapshot.text : "";
}
void Service::ReturnProfile(std::string snapshot, std::string_view email) {
  (void)accounts_->replaceCopy(email, "a backup", {std::move(snapshot)});
}

std::string Service::StoredSignIn(const std::string& deviceName) {
  return fmt::format("{{{}:{}}}", json::quoted(ProgramAddress()), accounts_->storedSignIn(deviceName));
}

Result<void> Service::SignProgramIn(std::shared_ptr<auth::Keychain> keychain, const files::fs::path& session) {
  const auto file = std::make_shared<auth::FileStore>(session);
  auth::KeyringStore store(std::move(keychain), file);
  const auto loaded = store.Load(ProgramAddress());
  if (!loaded && loaded.error().is(auth::ErrLocked)) return {};  // there is one; the program asks for the password
  if (const auto& stored = TRY(loaded); stored) {
    accounts_->keep(*stored);
    return {};
  }
  const auto fresh = TRY(json::read<auth::Saved>(accounts_->storedSignIn(auth::DeviceName())));
  return file->Save(ProgramAddress(), fresh);
}

Reply Service::Answer(const Request& request) {
  const std::string_view path = request.Path;
  // An address that the program and the user's browser both reach: a browser wouldn't trust the one over TLS.
  const std::string_view host = request.header("Host");
  const bool overTls = tls_ && host.ends_with(fmt::format(":{}", tls_->port()));
  const std::string address = overTls ? localAddress() : "http://" + std::string(host);
  if (auto reply = accounts_->answer(request, address)) return std::move(*reply);
  if (path.starts_with("/stand-in/")) return control(request);
  if (path == "/")
    return Reply::html(
        "<!doctype html><meta charset=\"utf-8\"><title>Quillon stand-in</title><p>This is a local stand-in for the "
        "Quillon service. "
        "It runs on your computer and holds no intelligence.</p><p>Este é um substituto local do serviço Quillon. Ele "
        "roda no seu "
        "computador e não tem inteligência.</p>");
  if (path == "/postings") {
    const std::string page = PostingPage(request.Query.get("id"));
    return page.empty() ? refusal(404, "no such posting") : Reply::html(page);
  }
  if (path == "/v1/crash") {
    if (request.Body.size() > 256 << 10) return refusal(413, "the report is too large");
    return withBody<crashreport::Report>(request, [](const auto& report) {
      const auto valid = report.Validate();
      return valid ? Reply{.Status = 204} : refusal(422, valid.error().text());
    });
  }
  const Speech say = Speech::of(request);
  if (path.starts_with("/downloads/")) return file(request);
  if (path.starts_with("/adapters/") && !Publisher::WantsSignIn(request))
    return publisher_.Answer(request).value_or(refusal(404, "not found"));
  if (!accounts_->knows(request)) return refusal(401, say("sign in again", "entre de novo"));
  if (path.starts_with("/adapters/")) return publisher_.Answer(request).value_or(refusal(404, "not found"));
  if (path.starts_with("/v1/boards/") || path == "/v1/titles/classify") return boards(request);
  if (request.Method == "POST" && path.starts_with("/v1/tasks/")) return task(request, path.substr(10), address);
  if (request.Method == "POST" && path == "/v1/feedback") {
    std::lock_guard lock(mutex_);
    return Reply::json(fmt::format(R"({{"identifier":"STAND-IN-{}"}})", ++feedback_));
  }
  return refusal(404, say("not found", "não encontrado"));
}

Reply Service::task(const Request& request, std::string_view name, const std::string& address) {
  const Time now = Time::now();
  const Speech say = Speech::of(request);
  if (name == "extract_profile")
    return judged<tasks::ExtractProfileRequest>(request, [&](const auto& body) {
      Extraction found = ReadResume(body.Text);
      std::lock_guard lock(mutex_);
      remarks_[{text::lower(found.Profile.Basics.Name), body.Source}] = std::move(found.Remarks);
      return tasks::ExtractProfileResponse{std::move(found.Profile)};
    });
  if (name == "review_profile")
    return judged<tasks::ReviewProfileRequest>(request, [&](const auto& body) {
      std::vector<std::string> remarks;
      std::lock_guard lock(mutex_);
      for (const auto& [of, said] : remarks_)
        if (of.first == text::lower(body.Profile.Basics.Name)) remarks.insert(remarks.end(), said.begin(), said.end());
      return tasks::ReviewProfileResponse{ReviewProfile(body.Profile, Speech::of(body.Language), remarks)};
    });
  if (name == "triage_jobs")
    return judged<tasks::TriageJobsRequest>(request, [&](const auto& body) { return TriageJobs(body, say); });
  if (name == "score_job")
    return judged<tasks::ScoreJobRequest>(request, [&](const auto& body) { return ScoreJob(body, now); });
  if (name == "tailor_resume")
    return judged<tasks::TailorResumeRequest>(request, [&](const auto& body) { return TailorResume(body, now); });
  if (name == "answer_question")
    return judged<tasks::AnswerQuestionRequest>(request, [&](const tasks::AnswerQuestionRequest& body) {
      const tasks::AnswerField field{"", body.Question, body.FieldType, body.Options, body.MaxLength, body.Optional};
      return single(AnswerField(field, body.Profile, body.Job ? &*body.Job : nullptr, body.Achievements, now));
    });
  if (name == "answer_questions")
    return judged<tasks::AnswerQuestionsRequest>(request, [&](const tasks::AnswerQuestionsRequest& body) {
      tasks::AnswerQuestionsResponse response{List<tasks::FieldAnswer>::given()};
      for (const tasks::AnswerField& field : body.Fields) {
        std::vector<profile::Achievement> chosen;
        for (const profile::Achievement& achievement : body.Achievements)
          if (field.Achievements.empty() || std::find(field.Achievements.begin(), field.Achievements.end(),
                                                      achievement.ID) != field.Achievements.end())
            chosen.push_back(achievement);
        response.Answers.push_back(AnswerField(field, body.Profile, body.Job ? &*body.Job : nullptr, chosen, now));
      }
      return response;
    });
  if (name == "map_form") return judged<tasks::MapFormRequest>(request, [](const auto& body) { return MapForm(body); });
  if (name == "classify_confirmation")
    return judged<tasks::ClassifyConfirmationRequest>(request,
                                                      [](const auto& body) { return ClassifyConfirmation(body); });
  if (name == "search_jobs" && !options_.Invents)
    return refusal(501, say("the local service can't search the web: it only knows public job boards",
                            "o serviço local não pesquisa na web: ele só conhece sites públicos de vagas"));
  if (name == "search_jobs")
    return judged<sites::GoogleJobsSearch>(
        request, [&](const auto& body) { return SearchJobs(body, address, now, !options_.Boards.empty()); });
  if (name == "optimize_linkedin")
    return judged<tasks::OptimizeLinkedInRequest>(request,
                                                  [&](const auto& body) { return OptimizeLinkedIn(body, now); });
  if (name == "draft_outreach")
    return judged<tasks::DraftOutreachRequest>(request, [&](const auto& body) { return DraftOutreach(body, now); });
  if (name == "interview_experience")
    return judged<tasks::InterviewExperienceRequest>(request,
                                                     [&](const auto& body) { return InterviewExperience(body, now); });
  return refusal(404, say("no such task", "tarefa desconhecida"));
}

// ---- boards and titles --------------------------------------------------------------------------------------------

Reply Service::boards(const Request& request) {
  const std::string call = request.Method + " " + request.Path;
  if (call == "GET /v1/boards/search") return Reply::json(json::write(boards_.Search(request.Query.get("q"))));
  if (call == "POST /v1/boards/picks")
    return judged<tasks::PicksRequest>(request, [&](const auto& body) { return boards_.Pick(body); });
  if (call == "POST /v1/boards/reports")
    return judged<tasks::BoardReportsRequest>(request, [&](const auto& body) { return boards_.Learn(body); });
  if (call == "POST /v1/titles/classify")
    return judged<tasks::ClassifyTitlesRequest>(request, [](const tasks::ClassifyTitlesRequest& body) {
      tasks::ClassifyTitlesResponse response{List<judge::TitleClass>::given(), std::string(ClassifierVersion)};
      for (const std::string& title : body.Titles) response.Classes.push_back(ClassifyTitle(title));
      return response;
    });
  return refusal(404, "not found");
}

// ---- files --------------------------------------------------------------------------------------------------------

Reply Service::file(const Request& request) {
  if (auto release = releases_.Answer(request, ProgramAddress())) return std::move(*release);
  const std::string_view inside = std::string_view(request.Path).substr(1);
  if (options_.Public.empty() || text::contains(inside, "..")) return refusal(404, "not found");
  auto content = files::read(options_.Public / inside);
  if (!content) return refusal(404, "not found");
  return {.Body = std::move(*content)};
}

}  // namespace quillon::standins
