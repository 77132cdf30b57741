// vagas.solides.com.br: the portal, {company}. below it: the postings; perfil. below it: the curriculum that an
// application is. The last digit of a posting's number decides what comes in the way.
#include "base/text.h"
#include "employers/office_internal.h"
#include "sites/hosts.h"
#include "sites/services.h"

namespace quillon::standins {
namespace {

// answerPortal is given this cookie's name and answerSolidesForm reads the session under it, so
// the sign-in and the form must keep using one constant.
constexpr std::string_view site = "solides", cookie = "solides_session";

// 5: other words on the last button; 6: a driver's licence; 7: an affirmative vacancy; 8: no behavioural test yet; 9:
// the CPF is on another account.
std::string noticeOf(char digit) {
  if (digit == '6') return "Esta vaga exige CNH (carteira de habilitação) categoria B.";
  if (digit == '7') return "Esta é uma vaga afirmativa para pessoas com deficiência (PcD).";
  // An empty notice is the ordinary case; the digits 8 and 9 take effect in answerSolidesForm
  // instead.
  return {};
}

}  // namespace

std::optional<Reply> answerSolidesForm(Office& office, const Visit& visit) {
  const bool api = visit.host() == "apigw.solides.com.br" && visit.path().starts_with("/applicants-v2/");
  if (!api && !sites::IsHostOf(visit.host(), sites::solides::Portal)) return {};
  const auto account = office.signedIn(visit.cookie(cookie));
  const std::string person(account ? text::cutLast(*account, " ").after : "");
  const auto whoseOf = [&](std::string_view vacancy) {
    return Office::Whose{std::string(site), fmt::format("https://{}/vaga/{}", sites::solides::Portal, vacancy), person};
  };
  if (api) {
    if (!account) return Reply{.Status = 401};
    if (!visit.posts()) return Reply::json("{}");
    const std::string vacancy = visit.value("vacancy");
    // Whatever doesn't end in /apply-job counts as a save. The whole body goes under "curriculum",
    // the name that the page reads back below.
    if (!visit.path().ends_with("/apply-job")) {
      office.save(whoseOf(vacancy), "curriculum", visit.Asked.Body, "answers");
      return Reply::json("{}");
    }
    // Refused before sendDraft is reached, so a vacancy such as 129 isn't sent.
    if (vacancy.ends_with("9")) return Reply::json("{}", 409);
    return office.sendDraft(visit, whoseOf(vacancy)).json();
  }
  if (visit.host() == "auth.vagas.solides.com.br")
    return answerPortal(office, visit, {std::string(site), std::string(cookie), "solides.com.br"});
  if (!visit.Document) return {};

  if (visit.host() != "perfil.vagas.solides.com.br") {
    const auto job = office.posting(visit);
    if (!job || !text::contains(visit.path(), "/vaga/")) return {};
    Values values = office.valuesOf(*job);
    // The rest of the path becomes the vacancy's number: /vaga/128 leads to vacancyId=128, whose
    // last digit then decides the obstacle.
    values["form"] = fmt::format("https://perfil.vagas.solides.com.br/curriculo?vacancyId={}&applicationSource=default",
                                 text::cut(visit.path(), "/vaga/").after);
    return office.page(visit, "solides/posting.html", values, true);
  }
  const std::string vacancy(visit.Asked.Query.get("vacancyId"));
  // An empty number has to stop here, because noticeOf is given vacancy.back() further down.
  if (visit.path() != "/curriculo" || vacancy.empty()) return Reply::html("<!doctype html><h1>Sólides Vagas</h1>");
  // The whole target is escaped into returnTo, so that its own vacancyId survives the trip through
  // the sign-in.
  if (!account)
    return Reply::redirect(fmt::format("https://auth.vagas.solides.com.br/sign-in?returnTo={}",
                                       queryEscaped("https://" + visit.host() + visit.Asked.Target)));
  const auto whose = whoseOf(vacancy);
  // A draft that can't be parsed is treated as a null value, and a null curriculum reaches the
  // page as {}.
  const json::Value saved = json::read<json::Value>(office.saved(whose)).value_or(json::Value());
  const bool tested = !vacancy.ends_with("8");
  json::Writer application;
  application.open('{');
  application.member("vacancy", vacancy);
  application.member("sent", office.sent(whose));
  application.member("notice", noticeOf(vacancy.back()));
  application.member("profiler", std::string(tested ? "ok" : "missing"));
  application.member("saved", json::Raw{saved["curriculum"].isNull() ? "{}" : json::write(saved["curriculum"])});
  application.close('}');
  const auto job = office.posting(visit);
  // The raw string keeps its backslashes, so profilerJSON comes out with escaped quotes. It has to
  // agree with the "profiler" member above: both follow from tested.
  return office.page(visit, "solides/curriculum.html",
                     {{"title", job ? job->Title : "Pessoa Desenvolvedora Backend"},
                      {"profilerJSON", tested ? R"({\"hasExpired\":false})" : "null"},
                      {"applicationJSON", application.out}},
                     true);
}

}  // namespace quillon::standins
