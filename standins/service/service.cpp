#include "service/service.h"

#include "auth/store.h"
#include "base/digest.h"
#include "base/text.h"
#include "crash/report.h"
#include "jobs/sources.h"
#include "service/accounts.h"
#include "service/judgement.h"

namespace quillon::standins {
namespace {

bool ofManyEmployers(const KnownBoard& board) {
  const jobs::Source* source = jobs::FindSource(board.Source);
  return source && source->Boards == jobs::Boards::ofRemoteJobs;
}

bool share(const std::vector<std::string>& a, const std::vector<std::string>& b) {
  return std::any_of(a.begin(), a.end(),
                     [&](const std::string& entry) { return std::find(b.begin(), b.end(), entry) != b.end(); });
}

struct Answers {  // of the task that answers one question
  static tasks::AnswerQuestionResponse of(const tasks::FieldAnswer& answer) {
    return {answer.Answer, answer.Confidence, answer.NeedsReview};
  }
};

template <class Body, class Judge>
Reply judged(const Request& request, const Judge& judge) {
  const auto body = json::read<Body>(request.Body);
  if (!body) return refusal(400, "the request can't be read: " + body.error().text(), "bad_request");
  return Reply::json(json::write(judge(*body)));
}

// What a control address takes: the next answer of a path.
struct Next {
  std::string Path;
  int64_t Status = 200;
  json::Raw Body;
  std::map<std::string, std::string> Headers;
  int64_t DelayMs = 0, Times = 1;
  bool Hang = false, Drop = false;
  std::optional<int64_t> CutAfter;
  static void fields(auto& self, auto&& field) {
    field("path", self.Path);
    field("status", self.Status);
    field("body", self.Body);
    field("headers", self.Headers);
    field("delayMs", self.DelayMs);
    field("times", self.Times);
    field("hang", self.Hang);
    field("drop", self.Drop);
    field("cutAfter", self.CutAfter);
  }
};

// What another computer of an account changes in its profile.
struct SecondDevice {
  std::string Email{Service::Email}, DeviceName = "another computer";
  json::Value Change;
  static void fields(auto& self, auto&& field) {
    field("email", self.Email);
    field("deviceName", self.DeviceName);
    field("change", self.Change);
  }
};

}  // namespace

Service::Service(Options options)
    : options_(std::move(options)),
      accounts_(
          std::make_unique<Accounts>(options_.Data, options_.TokenSeconds, ReadyAccount{Email, Name, Password, Key})),
      publisher_(options_.Data, options_.Recipes),
      releases_(options_.Data, options_.Version) {}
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
  const auto fresh = TRY(json::read<auth::Saved>(accounts_->storedSignIn("Quillon on this computer")));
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
    const auto report = json::read<crashreport::Report>(request.Body);
    if (!report) return refusal(400, "the report can't be read");
    const auto valid = report->Validate();
    return valid ? Reply{.Status = 204} : refusal(422, valid.error().text());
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
      return Answers::of(AnswerField(field, body.Profile, body.Job ? &*body.Job : nullptr, body.Achievements, now));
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
  if (call == "POST /v1/titles/classify")
    return judged<tasks::ClassifyTitlesRequest>(request, [](const tasks::ClassifyTitlesRequest& body) {
      tasks::ClassifyTitlesResponse response{List<judge::TitleClass>::given(), std::string(ClassifierVersion)};
      for (const std::string& title : body.Titles) response.Classes.push_back(ClassifyTitle(title));
      return response;
    });
  if (call == "POST /v1/boards/reports")
    return judged<tasks::BoardReportsRequest>(request, [&](tasks::BoardReportsRequest body) {
      tasks::BoardReportsResponse response;
      std::lock_guard lock(mutex_);
      for (tasks::BoardReport& board : body.Boards) {
        if (!board.Normalize()) {
          ++response.Rejected;
          continue;
        }
        ++response.Accepted;
        learned_[board.Source + ":" + board.Slug] = std::move(board);
      }
      return response;
    });
  std::lock_guard lock(mutex_);
  if (call == "GET /v1/boards/search") {
    tasks::BoardSearchResponse response{List<tasks::PickedBoard>::given()};
    const std::string wanted = text::lower(text::trim(request.Query.get("q")));
    const auto offer = [&](const std::string& source, const std::string& slug, const std::string& company,
                           const std::string& industry) {
      if (!wanted.empty() && response.Boards.size() < 20 && text::contains(text::lower(company + " " + slug), wanted))
        response.Boards.push_back({source, slug, company, industry, {}});
    };
    for (const auto* list : {&options_.Boards, &PublicBoards()})
      for (const KnownBoard& board : *list)
        if (list == &options_.Boards || !options_.Invents || ofManyEmployers(board))
          offer(board.Source, board.Slug, board.Company, board.Industry);
    for (const auto& [key, board] : learned_) offer(board.Source, board.Slug, board.Company, {});
    return Reply::json(json::write(response));
  }
  if (call != "POST /v1/boards/picks") return refusal(404, "not found");
  return judged<tasks::PicksRequest>(request, [&](const tasks::PicksRequest& body) {
    tasks::PicksResponse response{.Families = List<std::string>::given(),
                                  .Boards = List<tasks::PickedBoard>::given(),
                                  .Learned = List<tasks::PickedBoard>::given(),
                                  .Queries = List<std::string>::given(),
                                  .ClassifierVersion = std::string(ClassifierVersion)};
    std::vector<std::string> roles(body.TargetRoles);
    if (roles.empty()) roles = body.Titles;
    if (roles.empty() && !body.Headline.empty()) roles.push_back(body.Headline);
    for (const std::string& role : roles) {
      if (response.Queries.size() < 5) response.Queries.push_back(role);
      for (const std::string& family : ClassifyTitle(role).Families)
        if (std::find(response.Families.begin(), response.Families.end(), family) == response.Families.end())
          response.Families.push_back(family);
    }
    const auto fits = [&](const std::vector<std::string>& families, const std::vector<std::string>& countries) {
      return (response.Families.empty() || families.empty() || share(families, response.Families)) &&
             (countries.empty() || body.Countries.empty() || body.Remote || share(countries, body.Countries));
    };
    std::vector<const KnownBoard*> fitting;
    for (const KnownBoard& board : options_.Invents ? options_.Boards : PublicBoards())
      if ((options_.Invents || (!ofManyEmployers(board) && !roles.empty())) && fits(board.Families, board.Countries))
        fitting.push_back(&board);
    // Those near him first, then those that mostly look for people like him.
    std::ranges::stable_sort(fitting, {}, [&](const KnownBoard* board) {
      const auto field = std::ranges::find_first_of(board->Families, response.Families);
      return std::pair(!share(board->Countries, body.Countries), field - board->Families.begin());
    });
    if (fitting.size() > 150) fitting.resize(150);
    for (const KnownBoard* board : fitting)
      response.Boards.push_back({board->Source, board->Slug, board->Company, board->Industry, {}});
    std::vector<jobs::Board> open;
    for (const KnownBoard& board : PublicBoards()) {
      if (!ofManyEmployers(board) || !fits(board.Families, {})) continue;
      open.push_back({board.Source, board.Slug, board.Company});
      if (body.Remote) response.Boards.push_back({board.Source, board.Slug, board.Company, {}, {}});
    }
    for (const auto& [key, board] : learned_)
      if (response.Learned.size() < 50 && fits(board.Families, board.Countries))
        response.Learned.push_back({board.Source, board.Slug, board.Company, {}, {}});
    for (const std::string& search : body.Searches)
      if (!open.empty()) response.Companions[search] = open;
    return response;
  });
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

// ---- control ------------------------------------------------------------------------------------------------------

Reply Service::control(const Request& request) {
  if (request.Path == "/stand-in/requests" && request.Method == "GET") {
    json::Writer out;
    out.open('[');
    for (const Request& asked : http_->requests()) {
      if (asked.Path.starts_with("/stand-in/")) continue;
      out.item();
      out.open('{');
      out.member("method", asked.Method);
      out.member("target", asked.Target);
      out.key("headers");
      out.open('{');
      for (const net::Header& header : asked.Headers)
        out.member(header.Name, text::equalFold(header.Name, "Authorization")
                                    ? std::string(text::firstBytes(header.Value, 14)) + "…"
                                    : header.Value);
      out.close('}');
      // What the sign-in calls carry are passwords and tokens, even here.
      const bool secret = asked.Path.starts_with("/v1/auth/") || asked.Path.starts_with("/v1/account") ||
                          asked.Path.starts_with("/auth/");
      out.member("body", secret ? std::string() : text::repaired(asked.Body));
      out.close('}');
    }
    out.close(']');
    return Reply::json(out.out);
  }
  if (request.Path == "/stand-in/profile" && request.Method == "GET") {
    const std::string_view email = request.Query.get("email");
    const auto copy = accounts_->copyOf(email.empty() ? Email : email);
    return copy ? Reply::json(json::write(*copy)) : refusal(404, "no such account");
  }
  if (request.Method != "POST" || !request.header("Content-Type").starts_with("application/json"))
    return refusal(405, "POST with a JSON body");
  if (request.Path == "/stand-in/profile") {
    const auto news = json::read<SecondDevice>(request.Body);
    if (!news || news->Change.kind() != json::Kind::object) return refusal(400, "a change is a JSON object");
    const auto copy = accounts_->changeCopy(news->Email, news->DeviceName, news->Change);
    return copy ? Reply::json(json::write(*copy)) : refusal(404, "no such account");
  }
  if (request.Path == "/stand-in/forget") {
    http_->forget();
    return {.Status = 204};
  }
  if (request.Path == "/stand-in/expire") {
    accounts_->expireAccessTokens();
    return {.Status = 204};
  }
  if (request.Path == "/stand-in/recipes") {
    const auto news = json::read<Publisher::News>(request.Body);
    if (!news) return refusal(400, news.error().text());
    const auto release = publisher_.Publish(*news);
    if (!release) return refusal(422, release.error().text());
    return Reply::json(json::write(*release));
  }
  if (request.Path == "/stand-in/releases") {
    const auto news = json::read<Releases::News>(request.Body);
    if (!news) return refusal(400, news.error().text());
    const auto published = releases_.Publish(*news);
    return published ? Reply{.Status = 204} : refusal(422, published.error().text());
  }
  if (request.Path != "/stand-in/next") return refusal(404, "not found");
  const auto next = json::read<Next>(request.Body);
  if (!next || !next->Path.starts_with("/")) return refusal(400, "the next answer needs a path");
  Reply reply{.Status = int(next->Status),
              .Body = next->Body.text,
              .Delay = std::chrono::milliseconds(next->DelayMs),
              .Hang = next->Hang,
              .Drop = next->Drop};
  if (const auto text = json::read<std::string>(next->Body.text); text && next->Body.text.starts_with('"'))
    reply.Body = *text;  // a text is sent as it is
  if (next->CutAfter) reply.CutAfter = size_t(std::max<int64_t>(0, *next->CutAfter));
  for (const auto& [name, value] : next->Headers) reply.Headers.push_back({name, value});
  http_->prescribe(next->Path, reply, int(std::clamp<int64_t>(next->Times, 1, 1'000'000)));
  if (tls_) tls_->prescribe(next->Path, std::move(reply), int(std::clamp<int64_t>(next->Times, 1, 1'000'000)));
  return {.Status = 204};
}

}  // namespace quillon::standins
