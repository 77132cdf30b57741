/*
 * Fills the sites' pages, decides what becomes of an application and keeps what the sites share. A
 * handler looks up the posting, fills a page with its values and passes what is posted to send,
 * directly or through sendForm or sendDraft; the Verdict then becomes a page, a redirect or JSON.
 * The state has one mutex, which these methods lock again when they call each other, so it must be
 * a recursive one. Asking meets for an obstacle can use it up, so the number and order of such
 * questions matter.
 */
#include "base/digest.h"
#include "base/text.h"
#include "employers/office_internal.h"
#include "net/listener.h"
#include "sites/postings.h"

namespace quillon::standins {
namespace {

// Goes through the page once from front to back, so a "{{" inside an inserted value isn't filled
// in turn. A name without a value leaves nothing behind.
std::string filled(std::string_view page, const Values& values, bool portuguese) {
  std::string out;
  for (;;) {
    const auto start = text::cut(page, "{{");
    out += start.before;
    if (!start.found) return out;
    const auto inside = text::cut(start.after, "}}");
    // A bar makes it a pair of wordings, English before it and Portuguese after: "{{Send|Enviar}}"
    // gives "Enviar" on a Portuguese page. Names of values therefore can't contain a bar.
    if (const auto both = text::cut(inside.before, "|"); both.found) {
      out += portuguese ? both.after : both.before;
    } else if (const auto value = values.find(inside.before); value != values.end()) {
      // The end of the name decides about escaping: textHTML goes in as markup, while a "<" in
      // title is escaped. Whoever sets a value with such a name has to deliver finished markup or
      // JSON.
      const bool asItIs = inside.before.ends_with("HTML") || inside.before.ends_with("JSON");
      out += asItIs ? value->second : net::htmlEscaped(value->second);
    }
    page = inside.after;
  }
}

// What pages do about an obstacle themselves (common/common.js).
constexpr std::pair<Obstacle, std::string_view> shownByPages[] = {{Obstacle::Captcha, "captcha"},
                                                                  {Obstacle::CookieBanner, "cookies"},
                                                                  {Obstacle::LateQuestion, "late-question"},
                                                                  {Obstacle::SavedSteps, "saved-steps"},
                                                                  {Obstacle::Chatter, "chatter"},
                                                                  {Obstacle::SlowParts, "slow-parts"},
                                                                  {Obstacle::KeepsOld, "keeps-old"},
                                                                  {Obstacle::ShownAgain, "shown-again"},
                                                                  {Obstacle::TakesBack, "takes-back"}};

}  // namespace

std::string pageFile(std::string_view name) {
  // Read anew on each call. A file that can't be read gives an empty page and no error.
  return files::read(files::fs::path(EMPLOYERS_PAGES) / name).value_or("");
}

// The answer for pages that send by script. An application that was taken without a special
// thank-you gives "{}". Pending isn't passed on, so such a page has to send the whole application
// again with the code, which send then finds by address and email.
Reply Verdict::json() const {
  json::Writer out;
  out.open('{');
  if (How == NeedsCode) out.member("needsCode", true);
  if (!Problem.empty()) out.member("problem", Problem);
  if (!ThankYou.empty()) out.member("thankYou", ThankYou);
  out.close('}');
  return {.Status = Status, .Body = std::move(out.out), .Hang = How == Unanswered};
}

Reply Office::page(const Visit& visit, const std::string& file, const Values& values, bool portuguese) {
  const std::string text = pageFile(file);
  std::vector<std::string_view> met;
  // Each obstacle met here is handed to the page's script by name, and the script does the rest.
  for (const auto& [obstacle, name] : shownByPages)
    if (meets(obstacle, visit.host() + visit.path())) met.push_back(name);
  // The empty icon keeps browsers from asking for one, which would add a request to the log that
  // no page made.
  const std::string shared = fmt::format(
      "<meta charset=\"utf-8\"><meta name=\"viewport\" content=\"width=device-width\">"
      "<link rel=\"icon\" href=\"data:,\"><script src=\"/stand-in/common/common.js\" data-obstacles=\"{}\"></script>",
      text::join(met, " "));
  // Placed directly behind the head's opening tag, so that the shared script runs before the
  // page's own. It is added after filling, so nothing in it is taken for a placeholder.
  return Reply::html(text::replaceAll(filled(text, values, portuguese), "<head>", fmt::format("<head>{}", shared)));
}

std::optional<ShownPosting> Office::posting(const Visit& visit) const {
  // Postings of the boards go first, and only what they don't know can be invented below.
  if (auto found = boards.Find(visit.Asked)) return found;
  // Compares in lower case and with the query, so "?lang=pt-BR" is enough to make an invented
  // posting Portuguese.
  const std::string whole = text::lower(visit.host() + visit.Asked.Target);
  if (!text::contains(whole, "acme")) return {};
  // Where the address is of a known site, its source, slug and number are taken over. Otherwise
  // the slug is "acme" and the number stays empty, which handlers must expect.
  const auto known = sites::ResolveURL(visit.address());
  ShownPosting invented{.Source = known ? known->Source : "",
                        .Company = "Acme",
                        .Slug = known ? known->Slug : "acme",
                        .ID = known ? known->ID : "",
                        .UUID = "00000000-0000-4000-8000-000000000001",
                        .Title = "Backend Engineer",
                        .Place = "Lisbon, Portugal",
                        .Text = "<p>Acme makes everything. You will build the services behind it.</p>"};
  invented.Portuguese = text::contains(whole, "pt-br") || text::contains(whole, "acme-brasil");
  if (invented.Portuguese) {
    invented.Title = "Pessoa Desenvolvedora Backend";
    invented.Text = "<p>A Acme faz de tudo. Você vai construir os serviços por trás disso.</p>";
  }
  return invented;
}

Values Office::valuesOf(const ShownPosting& posting) const {
  return {{"title", posting.Title},   {"company", posting.Company},
          {"slug", posting.Slug},     {"place", posting.Place},
          {"textHTML", posting.Text}, {"id", posting.ID},
          {"uuid", posting.UUID},     {"language", posting.Portuguese ? "pt-BR" : "en"}};
}

// ---- what arrives -------------------------------------------------------------------------------------------------

void Office::store(File file, const std::string& address) {
  std::lock_guard lock(mutex);
  // The address is what a form later sends in place of the file, and attach looks it up. A second
  // file at the same address replaces the first.
  stored_[address] = std::move(file);
}

// Decides in a fixed order: obstacles that stop everything, then a code that is awaited, then what
// the form lacks, then whether a code is to be mailed. Only what passes them all is recorded as
// sent, and the lock is held throughout, so two posts can't both use the same code.
Verdict Office::send(const Visit& visit, Application application, const std::string& email) {
  std::lock_guard lock(mutex);
  const std::string where(text::withoutPrefix(application.Address, "https://"));
  // An obstacle may be put at the posting or at the address that receives the form, and these can
  // differ. The second is asked only if the first doesn't fit, so one application counts an
  // obstacle down once.
  const auto met = [&](Obstacle obstacle, bool count = true) {
    return meets(obstacle, where, count) || meets(obstacle, visit.host() + visit.path(), count);
  };
  const auto refused = [](std::string problem, int status = 422) {
    return Verdict{.How = Verdict::Refused, .Problem = std::move(problem), .Status = status};
  };
  if (met(Obstacle::Silent)) return {.How = Verdict::Unanswered};
  if (met(Obstacle::Refused)) return refused("We could not process your application.");
  // Differs from the refusal above in its status alone, for pages that report a failure with a
  // 200.
  if (met(Obstacle::RefusedQuietly)) return refused("We could not process your application.", 200);

  // A code's own form sends the code alone.
  if (const auto waiting = pending_.find(visit.value("pending")); waiting != pending_.end()) {
    // Spaces around a typed code are forgiven. A wrong code leaves the entry in place, so the same
    // token can be tried again.
    if (text::trim(visit.value("security_code")) != waiting->second.code)
      return {.How = Verdict::NeedsCode, .Problem = "That code is not right.", .Pending = waiting->first};
    // The post held just the code, so the application kept from the first post takes its place.
    application = std::move(waiting->second.application);
    pending_.erase(waiting);
  } else {
    // Asked without counting down, here and for the late question, so that a refusal leaves the
    // obstacle standing for the form that is shown again.
    if (met(Obstacle::Captcha, false) && application.value("captcha").empty())
      return refused("Please confirm that you are not a robot.");
    if (met(Obstacle::LateQuestion, false) && text::isBlank(application.value("late_question")))
      return refused("Please answer all required questions.");
    // Must come before the application is put aside for a code, so that the kept copy has its
    // files.
    attach(application);

    // A page that keeps its form sends everything again, with the code.
    const std::string key = application.Address + " " + email;
    const auto code = pending_.find(key);
    const bool entered = code != pending_.end() && application.value("security_code") == code->second.code;
    if (entered) {
      pending_.erase(code);
    } else if (code != pending_.end() || (!email.empty() && met(Obstacle::EmailedCode))) {
      // The application waits under two keys: address and email for pages that send everything
      // again, and this token for the code's own form.
      const std::string token = randomHex(16);
      // Only the first request writes a mail. Later ones find the entry and keep its code, so the
      // code already mailed stays valid.
      if (code == pending_.end())
        pending_[key] = {write({.To = email, .Subject = "Your security code", .Text = "Your security code is {code}."}),
                         application};
      pending_[token] = pending_[key];
      return {.How = Verdict::NeedsCode,
              .Problem = application.value("security_code").empty() ? "" : "That code is not right.",
              .Pending = token};
    }
  }
  application.Sent = true;
  // A draft that was sent is a draft no longer. For sites without drafts there is nothing to
  // erase, and this does nothing.
  drafts_.erase({application.Site, application.Address, application.Person});
  applications.push_back(application);
  Verdict taken;
  // Asked last, so a refused application doesn't use it up.
  if (met(Obstacle::OwnThankYou)) taken.ThankYou = "https://www.acme.example/thank-you";
  return taken;
}

// For forms that the browser sends itself: the outcome has to be a whole page or a redirect. A
// refusal shows the form again with the problem, and a wanted code shows the code's form with the
// token in it.
Reply Office::sendForm(const Visit& visit, Application application, const std::string& form, Values values,
                       const std::string& thanks, bool portuguese) {
  // Read before the application is moved away in the next call.
  const std::string email = application.value("email");
  const Verdict verdict = send(visit, std::move(application), email);
  if (verdict.How == Verdict::Unanswered) return verdict.json();
  // 303 makes the browser fetch the thanks with a GET, so reloading that page doesn't send the
  // application again.
  if (verdict.How == Verdict::Taken) return Reply::redirect(verdict.ThankYou.empty() ? thanks : verdict.ThankYou, 303);
  const auto own = values.find("refusal");  // in the site's own words
  values["problem"] = verdict.How == Verdict::Refused && own != values.end() ? own->second : verdict.Problem;
  values["pending"] = verdict.Pending;
  values["email"] = email;
  Reply again = page(visit, verdict.How == Verdict::NeedsCode ? "common/code.html" : form, values, portuguese);
  // Passes on the verdict's status, 422 for an open refusal and 200 for a quiet one, with the same
  // page.
  again.Status = verdict.Status;
  return again;
}

void Office::save(const Whose& whose, const std::string& piece, std::string_view body, std::string_view member) {
  std::lock_guard lock(mutex);
  // The first step that is saved creates the draft.
  Draft& draft = drafts_[whose];
  // Saving a step again replaces it, so going back in the form leaves no double answers. A body
  // that isn't JSON counts as an empty value.
  draft.pieces[piece] = json::read<json::Value>(body).value_or(json::Value())[member];
  draft.last = piece;
}

std::string Office::saved(const Whose& whose) const {
  std::lock_guard lock(mutex);
  const auto draft = drafts_.find(whose);
  // Returns an empty object and not empty text when there is no draft, because callers put the
  // result into JSON as it is.
  return draft == drafts_.end() ? "{}" : json::write(draft->second.pieces);
}

std::string Office::lastSaved(const Whose& whose) const {
  std::lock_guard lock(mutex);
  const auto draft = drafts_.find(whose);
  return draft == drafts_.end() ? "" : draft->second.last;
}

bool Office::sent(const Whose& whose) const {
  std::lock_guard lock(mutex);
  return std::ranges::any_of(applications, [&](const Application& application) {
    // The person is compared too, so somebody else's application for the same posting doesn't
    // count.
    return Whose{application.Site, application.Address, application.Person} == whose;
  });
}

// Puts each draft together as an application from its saved pieces. These are copies, so changing
// them leaves the drafts as they were.
std::vector<Application> Office::drafts() const {
  std::lock_guard lock(mutex);
  std::vector<Application> all;
  for (const auto& [whose, draft] : drafts_) {
    Application& application = all.emplace_back(whose.Site, whose.Address, whose.Person);
    // Flattened without a prefix: the step's name doesn't appear in the fields, and the answers of
    // all steps stand in one list.
    for (const auto& [name, piece] : draft.pieces) flatten("", piece, application.Fields);
    attach(application);
  }
  return all;
}

// Sends a copy of the draft. The draft itself goes only when send accepts it, so after a refusal
// the candidate can try again with everything still saved.
Verdict Office::sendDraft(const Visit& visit, const Whose& whose) {
  std::lock_guard lock(mutex);
  for (Application& draft : drafts())
    if (Whose{draft.Site, draft.Address, draft.Person} == whose) {
      std::ranges::copy(visit.Content.Fields, std::back_inserter(draft.Fields));  // what the last step adds
      // Without an email address, send never asks for a mailed code.
      return send(visit, std::move(draft), "");
    }
  return {.How = Verdict::Refused, .Problem = "There is nothing to send.", .Status = 422};
}

// Turns fields that hold a stored file's address into files. If "cv" holds such an address, the
// application gets the file with Field "cv" and loses the field. The stored file stays, so it can
// be sent again.
void Office::attach(Application& application) const {
  for (auto& field : application.Fields)
    if (const auto file = stored_.find(field.Value); file != stored_.end()) {
      application.Files.push_back(file->second);
      application.Files.back().Field = field.Name;
      // Marks the field for removal, since erasing it at once would disturb the loop. The sweep
      // below also drops fields that came without a name.
      field.Name.clear();
    }
  std::erase_if(application.Fields, [](const Field& field) { return field.Name.empty(); });
}

void Office::forget() {
  // Clears everything under one lock, so nobody sees half of it gone. State added to Office later
  // has to be cleared here too, or it leaks from one test case into the next.
  std::lock_guard lock(mutex);
  requests.clear();
  applications.clear();
  mails.clear();
  accounts.clear();
  obstacles.clear();
  drafts_.clear();
  stored_.clear();
  sessions_.clear();
  pending_.clear();
}

// ---- people -------------------------------------------------------------------------------------------------------

std::string Office::open(const std::string& account) {
  std::lock_guard lock(mutex);
  const std::string session = randomHex(16);
  sessions_[session] = account;
  return session;
}

std::optional<std::string> Office::signedIn(std::string_view cookie) const {
  std::lock_guard lock(mutex);
  const auto found = sessions_.find(std::string(cookie));
  // A session counts only while its account exists. After forget, a cookie that the browser still
  // holds leads nowhere.
  if (found == sessions_.end() || !accounts.contains(found->second)) return {};
  return found->second;
}

// Makes the code itself and puts it wherever "{code}" stands in text or link. It is returned so
// that the caller can compare what is typed later.
std::string Office::write(Mail mail) {
  std::lock_guard lock(mutex);
  mail.Code = text::upper(randomHex(4));  // eight letters and digits
  mail.Text = text::replaceAll(mail.Text, "{code}", mail.Code);
  mail.Link = text::replaceAll(mail.Link, "{code}", mail.Code);
  mails.push_back(mail);
  return mail.Code;
}

// ---- obstacles ----------------------------------------------------------------------------------------------------

bool Office::meets(Obstacle obstacle, const std::string& hostAndPath, bool count) {
  std::lock_guard lock(mutex);
  for (auto standing = obstacles.begin(); standing != obstacles.end(); ++standing) {
    const std::string_view match = standing->Match;
    const bool fits = match.ends_with("*") ? hostAndPath.starts_with(match.substr(0, match.size() - 1))
                                           : hostAndPath == match || text::cut(hostAndPath, "/").before == match;
    if (standing->What != obstacle || !fits) continue;
    // INT_MAX means without end and isn't counted. With a count of 1 the first meeting brings it
    // to 0 and removes the obstacle, though this meeting still counts. The iterator is invalid
    // after that, so the search has to end here.
    if (count && standing->Times != INT_MAX && --standing->Times <= 0) obstacles.erase(standing);
    return true;
  }
  return false;
}

// The names by which the control address knows the obstacles, in exactly this spelling. An unknown
// one gives nothing, which the caller answers with 422. A new obstacle needs its name here to be
// put from outside, and one in shownByPages if the page's script has to act on it.
std::optional<Obstacle> obstacleOf(std::string_view name) {
  static const std::map<std::string_view, Obstacle> names{{"closed", Obstacle::Closed},
                                                          {"sign-in", Obstacle::SignInWall},
                                                          {"account", Obstacle::AccountWall},
                                                          {"captcha-wall", Obstacle::CaptchaWall},
                                                          {"captcha", Obstacle::Captcha},
                                                          {"code", Obstacle::EmailedCode},
                                                          {"refused", Obstacle::Refused},
                                                          {"refused-quietly", Obstacle::RefusedQuietly},
                                                          {"silent", Obstacle::Silent},
                                                          {"cookies", Obstacle::CookieBanner},
                                                          {"late-question", Obstacle::LateQuestion},
                                                          {"own-thank-you", Obstacle::OwnThankYou},
                                                          {"saved-steps", Obstacle::SavedSteps},
                                                          {"chatter", Obstacle::Chatter},
                                                          {"slow-parts", Obstacle::SlowParts},
                                                          {"slow-server", Obstacle::SlowServer},
                                                          {"session-ends", Obstacle::EndedSession},
                                                          {"keeps-old", Obstacle::KeepsOld},
                                                          {"shown-again", Obstacle::ShownAgain},
                                                          {"unsaved", Obstacle::UnsavedAnswer},
                                                          {"takes-back", Obstacle::TakesBack},
                                                          {"too-many", Obstacle::TooMany}};
  const auto found = names.find(name);
  return found == names.end() ? std::nullopt : std::optional(found->second);
}

}  // namespace quillon::standins
