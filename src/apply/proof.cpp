#include "apply/proof.h"

#include <set>

#include "answers/wording.h"
#include "apply/find_form.h"
#include "apply/page_internal.h"
#include "base/text.h"
#include "base/url.h"
#include "i18n/i18n.h"

namespace quillon::apply {
namespace {

const Pattern& thankYou() {
  static const Pattern pattern(ThankYou);
  return pattern;
}
// These thank whoever came this far, sent or not.
const Pattern& politeness() {
  static const Pattern pattern("(?i)for your interest|pelo (seu )?interesse|por (tu|su) inter[eé]s");
  return pattern;
}
const Pattern& troubles() {
  static const Pattern pattern(
      R"((?i)(something|it) went wrong|(unexpected|unknown|server) error|error (has )?occurred|please try again|)"
      R"((couldn.t|could not|unable to|failed to|was not|wasn.t|not been) (be )?(submit|send|sent|process|received|saved?)|)"
      R"(\bincomplete\b|unfinished|saved as (a )?draft|draft (was |has been |is )?saved|\bincompleta\b|rascunho|borrador|)"
      R"(algo deu errado|ocorreu um erro|erro inesperado|tente novamente|n[aã]o (foi poss[ií]vel|conseguimos)|)"
      R"(algo sali[oó] mal|ocurri[oó] un error|int[eé]ntalo de nuevo|no (se pudo|pudimos))");
  return pattern;
}
const Pattern& signInFirst() {
  static const Pattern pattern(
      R"((?i)please (sign|log) in|(sign|log) in (again|first)|(sign|log) in to (continue|apply|submit|send|complete|finish)|)"
      R"(session (has |is )?(expired|ended|timed out)|(fa[cç]a|fazer) (o )?login|entre (na|com) sua conta|)"
      R"(sess[aã]o (expirou|expirada)|inicia(r)? sesi[oó]n para|sesi[oó]n (ha )?(expir|caduc))");
  return pattern;
}

// A site that won't have the application may thank for it all the same.
const Pattern& refusal() {
  static const Pattern pattern(
      R"((?i)(can ?not|can.t|unable to|not able to|won.t be able to|will not) (accept|consider|process) (your|this|any|further|more) )"
      R"((job )?application|application (was |has been |is |could )?(not (be )?accepted|rejected|declined|refused)|)"
      R"(n[aã]o (podemos|conseguimos|foi poss[ií]vel|ser[aá] poss[ií]vel) (aceitar|considerar)|)"
      R"(candidatura (foi )?(recusada|rejeitada|n[aã]o (foi )?aceita)|no podemos (aceptar|considerar) (tu|su|esta))");
  return pattern;
}

std::string_view firstLine(std::string_view text) {
  for (const std::string_view line : text::split(text, "\n"))
    if (const auto words = text::trim(line); !words.empty()) return words;
  return {};
}
std::string lineAt(std::string_view text, const Match& match) {
  const size_t before = text.substr(0, match.start).rfind('\n');
  const size_t start = before == text.npos ? 0 : before + 1;
  return std::string(text::trim(text.substr(start, text.find('\n', match.end) - start)));
}
std::string shortened(std::string_view text) { return std::string(text::firstCharacters(text::trim(text), 200)); }

// "Once your application has been submitted, …" tells of what will be.
bool isPromise(std::string_view text, const Match& match) {
  static const Pattern condition(
      R"((?i)\b(once|when|whenever|after|before|until|unless|if|as soon as|quando|depois (que|de)|ap[oó]s|)"
      R"(antes (que|de)|assim que|ao (finalizar|concluir|enviar|terminar)|cuando|una vez que|despu[eé]s de|en cuanto|)"
      R"(al (finalizar|enviar|terminar))\b|^\W*(se|caso|si)\b)");
  const size_t end = text.substr(0, match.start).find_last_of(".!?\n");
  const size_t start = end == text.npos ? 0 : end + 1;
  return condition.matches(text.substr(start, match.start - start));
}
std::vector<Match> said(const Pattern& pattern, std::string_view text) {
  std::vector<Match> matches = pattern.findAll(text);
  std::erase_if(matches, [&](const Match& match) { return isPromise(text, match); });
  return matches;
}

// The words of the newest match, when there are more than before the click. On another page the first one is the news.
std::optional<std::string> newWords(const Pattern& pattern, std::string_view body, size_t before, bool moved) {
  const auto matches = said(pattern, body);
  if (matches.size() <= before) return std::nullopt;
  return lineAt(body, moved ? matches.front() : matches.back());
}

std::optional<Proof> confirmedOwn(const PageView& after, const SubmitSpec& spec, const PageBefore& before) {
  const bool moved = after.URL != before.URL;
  for (size_t i = 0; i < after.Success.size(); ++i)
    if (!after.Success[i].empty() && !(i < before.SuccessShown.size() && before.SuccessShown[i]))
      return Proof{.Text = std::string(firstLine(after.Success[i]))};
  if (!spec.SuccessText.empty())
    if (const auto pattern = Pattern::parse(spec.SuccessText))
      if (auto words = newWords(*pattern, after.Body, before.SuccessTextHits, moved)) return Proof{.Text = *words};

  const std::string_view first = firstLine(after.Body);
  const std::string words(first.empty() ? std::string_view(after.URL) : first);
  if (moved && (first.empty() || first != before.Heading))
    for (const auto& part : spec.SuccessURL)
      if (text::contains(after.URL, part) && !text::contains(before.URL, part)) return Proof{.Text = words};
  if (!spec.Root.empty() && !after.Root) return Proof{.Text = words, .FormGone = true};
  return std::nullopt;
}

std::vector<std::string> refusals(std::string_view body) {
  std::vector<std::string> sentences = ClosingSentences(body);
  for (const Match& match : said(refusal(), body)) sentences.push_back(lineAt(body, match));
  return sentences;
}

// What a site says of an application that it hasn't got, whatever else stands there.
bool contradicts(const PageView& after, const PageBefore& before, const Proof& proof) {
  if ((after.Root && !after.Covered) || !after.WayOn.empty()) return true;
  if (after.Leftover && politeness().matches(proof.Text)) return true;
  if (!RefusedWith(after, before).empty()) return true;
  if (!after.Errors.empty() && after.Errors != before.Errors) return true;
  if (!TroubleIn(after, before).empty()) return true;
  const bool signIn = (after.Login && !before.Login) || said(signInFirst(), after.Body).size() > before.SignInHits;
  // Who has received an application may offer to sign in and follow it.
  return signIn && (proof.FormGone || politeness().matches(proof.Text));
}

}  // namespace

// ---- the page before and after ------------------------------------------------------------------------------------

std::optional<PageView> ViewPage(const forms::Run& run, const SubmitSpec& spec, bool beforeClick) {
  static const std::string script = browser::PageScript(scripts::viewPage);
  const std::string waysOn = AnyOf({spec.ButtonText, SubmitText, NextText, ReviewText,
                                    "^\\W*(yes|sim|s[ií])\\b.*(submit|send|appl|enviar|candidat|postul)"});
  auto view = LookAt<PageView>(run, script, spec.Success, spec.Root, spec.Errors, waysOn,
                               run.Applicant.Profile.Basics.Email, beforeClick);
  if (!view || view->Success.size() != spec.Success.size()) return std::nullopt;
  return view;
}

Result<PageBefore> SeeBefore(const forms::Run& run, const SubmitSpec& spec) {
  std::optional<PageView> view;
  for (int tries = 0; !view; ++tries) {
    if (tries == 3)
      return i18n::Errorf("apply: not submitting: the page doesn't answer",
                          "apply: não enviado: a página não responde");
    if (tries > 0) TRY(run.Sleep(500ms));
    view = ViewPage(run, spec, true);
  }
  PageBefore before{.URL = std::move(view->URL),
                    .Title = shortened(view->Title),
                    .Heading = shortened(firstLine(view->Heading)),
                    .Errors = std::move(view->Errors),
                    .ThankYouHits = said(thankYou(), view->Body).size(),
                    .TroubleHits = said(troubles(), view->Body).size(),
                    .SignInHits = said(signInFirst(), view->Body).size(),
                    .RefusalHits = refusals(view->Body).size(),
                    .Objections = ErrorsOf(run, spec.Root, spec.Errors),
                    .Login = view->Login,
                    .Code = view->Code};
  if (run.Guard) {
    before.Sends = run.Guard->Sends();
    before.Blocked = run.Guard->Blocked().size();
  }
  for (const auto& shown : view->Success) before.SuccessShown.push_back(!shown.empty());
  if (!spec.SuccessText.empty())
    if (const auto pattern = Pattern::parse(spec.SuccessText))
      before.SuccessTextHits = said(*pattern, view->Body).size();
  before.Body = std::move(view->Body);
  return before;
}

std::vector<std::string> ObjectionsSince(const forms::Run& run, const SubmitSpec& spec, const PageBefore& before) {
  const StepErrors news = ErrorsOf(run, spec.Root, spec.Errors).Since(before.Objections);
  std::vector<std::string> texts = news.General;
  for (const auto& field : news.Fields)
    texts.push_back(fmt::format("{}: {}", answers::CleanLabel(field.Label), field.Message));
  return texts;
}

std::string RefusedWith(const PageView& after, const PageBefore& before) {
  std::vector<std::string> sentences = refusals(after.Body);
  return sentences.size() > before.RefusalHits ? shortened(sentences.back()) : "";
}

std::string NewsIn(const PageView& after, const PageBefore& before) {
  std::set<std::string_view> known;
  for (const std::string_view line : text::split(before.Body, "\n")) known.insert(text::trim(line));
  std::vector<std::string> news;
  for (const std::string_view line : text::split(after.Body, "\n"))
    if (known.insert(text::trim(line)).second) news.emplace_back(text::trim(line));
  return shortened(text::join(news, " "));
}

bool Thanks(const PageView& after, const PageBefore& before) {
  return said(thankYou(), after.Body).size() > before.ThankYouHits;
}

std::string TroubleIn(const PageView& after, const PageBefore& before) {
  return shortened(newWords(troubles(), after.Body, before.TroubleHits, false).value_or(""));
}

std::string PageBefore::Summary() const {
  std::vector<std::string> parts;
  if (!Title.empty()) parts.push_back("title: " + Title);
  if (!Heading.empty()) parts.push_back("heading: " + Heading);
  parts.emplace_back("an application form, filled in, before its submit button was clicked");
  return text::join(parts, "; ");
}

std::optional<Proof> ConfirmedBy(const PageView& after, const SubmitSpec& spec, const PageBefore& before) {
  // An empty page is nobody's.
  if (!after.URL.starts_with("http") || after.Ready == "loading") return std::nullopt;
  const bool moved = !before.URL.empty() && after.URL != before.URL;
  auto proof = confirmedOwn(after, spec, before);
  if (!proof && !spec.Generic)
    if (auto words = newWords(thankYou(), after.Body, before.ThankYouHits, moved))
      proof = Proof{.Text = *words, .General = true};
  if (proof && contradicts(after, before, *proof)) return std::nullopt;
  return proof;
}

// ---- what went out ------------------------------------------------------------------------------------------------

bool IsCounter(std::string_view address) {
  static const Pattern counter(
      R"((?i)/(track(er|ing)?|analytics|collect|beacons?|pixels?|metrics?|telemetry|stats?|events?|logs?|clicks?|)"
      R"(count(er)?s?|rum|ping|heartbeat|impressions?)(\.\w+)?/?$|/(analytics|telemetry)/)");
  const auto url = Url::parse(address);
  return url && counter.matches(url->Path);
}

namespace {

// What was read counts as sent only because all of the form can stand in its address.
bool isCounter(const guard::SentRequest& send) {
  return !send.Marked && !send.Unread && send.Method != "GET" && ((send.Beacon && !send.Long) || IsCounter(send.URL));
}

}  // namespace

Answered AnswerOf(std::vector<guard::SentRequest> sends) {
  std::erase_if(sends, isCounter);
  Answered answered{.Sent = !sends.empty()};
  const bool anyMarked = std::ranges::any_of(sends, &guard::SentRequest::Marked);
  const auto all = [&](int from) {
    return answered.Sent && std::ranges::all_of(sends, [&](const guard::SentRequest& send) {
             constexpr int timedOut = 408;
             const int status = send.Objects ? std::max(send.Status, 400) : send.Status;
             return send.Marked < anyMarked || (status >= from && status < 500 && status != timedOut);
           });
  };
  answered.Settled = all(200);
  answered.Declined = all(400);
  // What a site was sent once more counts as it was answered last.
  for (size_t i = 0; i < sends.size();) {
    const auto same = [&](const guard::SentRequest& later) {
      return later.Method == sends[i].Method && later.URL == sends[i].URL && later.Marked == sends[i].Marked;
    };
    if (sends[i].IsRefused() && std::any_of(sends.begin() + ptrdiff_t(i) + 1, sends.end(), same))
      sends.erase(sends.begin() + ptrdiff_t(i));
    else
      ++i;
  }
  const guard::SentRequest* marked = nullptr;  // the last one that holds the candidate's data
  for (const guard::SentRequest& send : sends) {
    answered.Accepted |= send.IsTaken();
    answered.Waiting |= send.Status == 0;
    if (send.IsRefused() && !answered.AnyRefused) answered.AnyRefused = send;
    if (send.Marked) marked = &send;
  }
  answered.AllTaken = answered.Accepted && !answered.Waiting && !answered.AnyRefused;
  if (marked) {
    answered.Accepted = marked->IsTaken();
    if (marked->IsRefused()) answered.Refused = *marked;
  } else if (!answered.Accepted) {
    answered.Refused = answered.AnyRefused;
  }
  return answered;
}

// ---- the second opinion -------------------------------------------------------------------------------------------

forms::Verdict SecondOpinion(const forms::Run& run, const forms::Permit& permit, const PageView& after,
                             const PageBefore& before) {
  if (!permit->Confirm) return {};
  const bool moved = !after.URL.empty() && after.URL != before.URL;
  auto verdict = permit->Confirm(run.Life.withTimeout(20s), after.Body, before.Summary(), moved);
  if (!verdict) {
    run.Progress("submitting", "confirmation check unavailable: " + verdict.error().text());
    return {};
  }
  for (const std::string_view known : {"confirmed", "error", "needs_more_input", "unclear"})
    if (verdict->Text == known) return *verdict;
  return {};
}

Judgement Combine(bool found, const forms::Verdict& verdict) {
  // Halves go to the even neighbour.
  const std::string sure = fmt::format("{}%", int(std::nearbyint(verdict.Confidence * 100)));
  if (found) {
    if (verdict.Text == "error")
      return {false,
              fmt::format("the page looks like a confirmation, but an AI check reads it as an error ({})", sure)};
    if (verdict.Text == "needs_more_input")
      return {false,
              fmt::format("the page looks like a confirmation, but an AI check reads it as asking for more input "
                          "({})",
                          sure)};
    return {true, ""};
  }
  if (verdict.Text == "confirmed")
    return {false,
            fmt::format("an AI check reads the page as a confirmation ({}), but the app could not confirm it", sure)};
  if (verdict.Text == "error") return {false, fmt::format("an AI check reads the page as an error ({})", sure)};
  if (verdict.Text == "needs_more_input")
    return {false, fmt::format("an AI check reads the page as asking for more input ({})", sure)};
  return {};
}

}  // namespace quillon::apply
