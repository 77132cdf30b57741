#include "answers/intents.h"
#include "answers/options.h"
#include "base/pattern.h"
#include "base/text.h"
#include "judge/countries.h"
#include "profile/answer_keys.h"
#include "profile/answer_sheet.h"
#include "profile/qualifications.h"
#include "service/judgement.h"
#include "service/telling.h"
#include "tasks/candidate.h"

namespace quillon::standins {
namespace {

enum class Wish { none, yes, no, decline };

Wish wishOf(std::string_view answer) {
  const Words words(answer);
  if (words.names("prefer not*,decline,rather not,prefiro nao,nao informar,do not wish,don t wish,nao desejo,not to "
                  "disclose,nao declarar"))
    return Wish::decline;
  if (words.text().starts_with(" yes ") || words.text().starts_with(" sim ")) return Wish::yes;
  if (words.text().starts_with(" no ") || words.text().starts_with(" nao ")) return Wish::no;
  return Wish::none;
}

std::string linkWith(const profile::Profile& profile, std::string_view site) {
  for (const profile::Link& link : profile.Basics.Links)
    if (text::contains(text::lower(link.URL + " " + link.Label), site)) return link.URL;
  return {};
}

// A notice in the form's language: "Disponível imediatamente" is "Immediately". What it can't tell stays as he wrote
// it.
std::string noticeIn(const std::string& notice, const Speech& say) {
  if (Words(notice).names("imediat*,immediat*,at once,right away,available now,disponivel agora,de imediato"))
    return say("Immediately", "Imediatamente");
  static const Pattern time(R"((?i)^\s*(\d+)\s*(?:(days?|dias?)|(weeks?|semanas?)|(months?|m[eê]s(?:es)?))\s*$)");
  const auto match = time.find(notice);
  if (!match) return notice;
  const bool one = (*match)[1] == "1";
  const std::string unit = match->has(2)   ? say("day", "dia")
                           : match->has(3) ? say("week", "semana")
                                           : say("month", one ? "mês" : "mese");
  return fmt::format("{} {}{}", (*match)[1], unit, one ? "" : "s");
}

// What a question about years wants them in: "sales" of "How many years of sales experience do you have?". Empty when
// any work counts.
std::string subjectOf(const std::string& question) {
  static const Words general(
      "how many years year of experience do you have in with the a an your total professional work working overall "
      "please select enter or more at least minimum as number full time paid "
      "quantos anos ano de experiencia voce tem possui com em na no area field total profissional trabalho sua seu "
      "informe mais ou tempo qual e o que ao todo");
  static const Pattern word(R"([\pL\pN][\pL\pN+#.-]*)");
  std::vector<std::string> subject;  // as it is spelled: "Go" is a language
  for (const Match& match : word.findAll(question))
    if (const auto plain = text::trimRightOf(match[0], ".-"); !general.has(plain) && !text::integer(plain))
      subject.emplace_back(plain);
  return text::join(subject, " ");
}

// Whether what he says of his right to work is about the country that a question is: one that he names, or his own.
bool speaksOfCountry(const profile::Profile& profile, const std::string& question, const jobs::Job* job) {
  std::string asked = judge::TextCountry(question);
  if (asked.empty() && job) asked = judge::PostingCountry(*job);
  if (asked.empty()) return true;
  const auto named = judge::CountryCodes(profile.Preferences.WorkAuthorization);
  return std::ranges::find(named, asked) != named.end() ||
         (named.empty() && asked == judge::CountryOf(profile.Basics.Location));
}

// What the profile says about a known fact; empty when it is silent.
std::string factOf(std::string_view intent, const std::string& question, const profile::Profile& profile,
                   const jobs::Job* job, const Speech& say, const Time& now) {
  const profile::Basics& basics = profile.Basics;
  const profile::Preferences& wishes = profile.Preferences;
  const auto yesNo = [&](bool yes) { return yes ? say("Yes", "Sim") : say("No", "Não"); };
  const auto sheet = [&](std::string_view key) {
    for (const profile::Answer& answer : profile::DefaultAnswers(profile, now))
      if (answer.Key == key) return answer.Text;
    return std::string();
  };
  const auto name = text::fields(basics.Name);
  if (intent == "first_name") return name.empty() ? "" : std::string(name.front());
  if (intent == "last_name") return name.size() < 2 ? "" : std::string(name.back());
  if (intent == "full_name") return basics.Name;
  if (intent == "email") return basics.Email;
  if (intent == "phone") return basics.Phone;
  if (intent == "linkedin") return linkWith(profile, "linkedin");
  if (intent == "github") return linkWith(profile, "github");
  if (intent == "portfolio") return sheet("portfolio_url");
  if (intent == "location" || intent == "city")
    return intent == "city" ? std::string(text::trim(text::cut(basics.Location, ",").before)) : basics.Location;
  if (intent == "country") {
    const auto codes = judge::CountryCodes(basics.Location);
    return codes.size() == 1 ? judge::CountryDisplayName(codes.front()) : "";
  }
  if (intent == "current_company" || intent == "current_title") {
    const profile::Experience* role = LatestRole(profile, now);
    if (!role || !IsNow(*role, now)) return {};
    return intent == "current_company" ? role->Company : role->Title;
  }
  if (intent == "salary") {
    // The profile's wish is for a year.
    if (wishes.SalaryMin > 0 && Words(question).names("monthly,per month,a month,mensal,por mes,ao mes,mensual"))
      return fmt::format("{} {}", (wishes.SalaryMin + 11) / 12, wishes.SalaryCurrency);
    return sheet("desired_salary");
  }
  if (intent == "notice_period") return noticeIn(wishes.NoticePeriod, say);
  if (intent == "sponsorship" || intent == "authorized_without_sponsorship" || intent == "work_authorization") {
    if (wishes.WorkAuthorization.empty() || !speaksOfCountry(profile, question, job)) return {};
    return yesNo(intent == "sponsorship"          ? wishes.NeedsSponsorship
                 : intent == "work_authorization" ? !Words(wishes.WorkAuthorization).names("no,not,nao")
                                                  : !wishes.NeedsSponsorship);
  }
  if (intent == "previously_worked_here") {
    if (!job || job->Company.empty()) return {};
    return yesNo(std::any_of(profile.Experience.begin(), profile.Experience.end(),
                             [&](const auto& role) { return text::equalFold(role.Company, job->Company); }));
  }
  if (intent == "education_level") return profile::HighestEducation(profile.Education, now);
  if (intent == "language_level") {
    const profile::Language* language = profile.FindLanguage(profile::LanguageOf(question));
    return language ? language->Level : "";
  }
  if (intent == "years_experience") {
    const auto roles = RolesIn(subjectOf(question), profile);
    return roles.empty() ? "" : fmt::format("{}", int(tasks::YearsOfExperience(roles, now)));
  }
  static const std::map<std::string_view, std::string_view> rows = {{"relocation", "willing_to_relocate"},
                                                                    {"travel", "willing_to_travel"},
                                                                    {"remote_ok", "ok_remote"},
                                                                    {"hybrid_ok", "ok_hybrid"},
                                                                    {"onsite_ok", "ok_onsite"},
                                                                    {"drivers_license", "drivers_license"},
                                                                    {"over_18", "over_18"},
                                                                    {"related_to_employee", "related_to_employee"},
                                                                    {"referral_source", "referral_source"},
                                                                    {"current_salary", "current_salary"},
                                                                    {"eeo_gender", "eeo_gender"},
                                                                    {"eeo_race", "eeo_race_ethnicity"},
                                                                    {"eeo_veteran", "eeo_veteran_status"},
                                                                    {"eeo_disability", "eeo_disability"}};
  const auto row = rows.find(intent);
  return row == rows.end() ? "" : sheet(row->second);
}

std::string cut(std::string answer, int64_t most) {
  if (most <= 0 || int64_t(text::characters(answer)) <= most) return answer;
  std::string_view fits = text::firstCharacters(answer, size_t(most));
  if (const size_t end = fits.rfind(". "); end != fits.npos && end > fits.size() / 2) fits = fits.substr(0, end + 1);
  return std::string(text::trim(fits));
}

// A short text from what the candidate has done that is closest to the question and the posting.
std::string story(const std::string& question, const profile::Profile& profile, const jobs::Job* job,
                  const std::vector<profile::Achievement>& achievements, const Speech& say, const Time& now) {
  const Words wanted(question + "\n" + (job ? job->Title + "\n" + job->DescriptionText : ""));
  const bool why = Words(question).names("why,por que,porque,motivo,interest*,interesse");
  if (why && !job) return {};  // nobody knows what draws him there
  const auto speaks = [&](const std::string& text) { return Speech::ofText(text).portuguese() == say.portuguese(); };
  std::string best;
  size_t most = 0;
  const auto offer = [&](const std::string& note, const std::string& told) {
    const size_t shared = 1 + wanted.shared(Words(note));
    if (!text::isBlank(note) && shared > most && speaks(note)) most = shared, best = told;
  };
  for (const profile::Achievement& achievement : achievements) {
    const std::string told =
        text::join(std::vector<std::string>{AsSentence(achievement.Situation), AsSentence(achievement.Action),
                                            AsSentence(achievement.Result)},
                   " ");
    offer(told, told);
  }
  if (best.empty())
    for (const profile::Experience& role : profile.Experience)
      for (const std::string& highlight : role.Highlights)
        offer(highlight, StoryOf(role.Company, highlight, say, !IsNow(role, now)));
  std::string answer;
  if (why)
    answer = say.portuguese()
                 ? fmt::format("A vaga de {} na {} combina com o que faço e procuro. ", job->Title, job->Company)
                 : fmt::format("The {} role at {} matches what I do and look for. ", job->Title, job->Company);
  if (!best.empty()) answer += text::squash(best);
  if (answer.empty() && speaks(profile.Basics.Summary)) answer = profile.Basics.Summary;
  return std::string(text::trim(answer));
}

}  // namespace

std::string FieldIntent(std::string_view label, std::string_view kind) {
  const std::string_view intent = answers::Classify(kind, {label});
  return std::string(intent.empty() ? "question" : intent);
}

tasks::MapFormResponse MapForm(const tasks::MapFormRequest& request) {
  tasks::MapFormResponse response{.Fields = List<tasks::FieldIntent>::given(),
                                  .Controls = List<tasks::ControlRole>::given()};
  for (const tasks::MapFormField& field : request.Fields) {
    // What stands around a field that has a label is about others, too: "Education" over "School".
    std::string intent = field.Kind == "file" ? "resume" : "question";
    for (const std::string* text : {&field.Label, &field.Near, &field.Placeholder, &field.Name})
      if (!text->empty()) {
        intent = FieldIntent(*text, field.Kind);
        break;
      }
    response.Fields.push_back({field.ID, intent});
  }
  for (const tasks::MapFormControl& control : request.Controls) {
    const Words words(control.Text);
    std::string role = "other";
    if (words.names("submit*,send application,enviar*,finalizar,concluir candidatura"))
      role = "submit";
    else if (words.names("review,revisar"))
      role = "review";
    else if (words.names("next,continue,proximo,proxima,continuar,avancar,save and continue"))
      role = "next";
    else if (words.names("apply*,candidatar*,candidate se,quero me candidatar"))
      role = control.InForm ? "submit" : "apply";
    response.Controls.push_back({control.ID, role});
  }
  return response;
}

tasks::FieldAnswer AnswerField(const tasks::AnswerField& field, const profile::Profile& profile, const jobs::Job* job,
                               const std::vector<profile::Achievement>& achievements, const Time& now) {
  const Speech say = Speech::ofText(field.Question + " " + text::join(field.Options, " "));
  tasks::FieldAnswer result{
      .ID = field.ID, .Answer = {}, .Confidence = 0, .NeedsReview = false, .Answered = false, .Reason = {}};
  const std::string intent = FieldIntent(field.Question, field.FieldType);
  const auto answered = [&](std::string answer, double confidence, bool review) {
    // An answer that isn't among the options is none.
    if (!field.Options.empty()) {
      const int option = answers::Choose(intent, answer, field.Options, field.Question);
      answer = option < 0 ? "" : field.Options[size_t(option)];
    }
    if (answer.empty()) return false;
    result.Answer = cut(std::move(answer), field.MaxLength);
    result.Confidence = confidence;
    result.NeedsReview = review;
    result.Answered = true;
    return true;
  };
  // What the user answered before, then what the profile knows.
  const std::string key = profile::QuestionKey(field.Question);
  for (const profile::Answer& answer : profile.Answers)
    if (answer.Key == key && answered(answer.Text, 0.95, false)) return result;
  if (const std::string fact = factOf(intent, field.Question, profile, job, say, now);
      !fact.empty() && answered(fact, 0.9, false))
    return result;

  const bool open = field.Options.empty() && answers::OpenQuestion(field.Question, field.FieldType);
  if (open && answered(story(field.Question, profile, job, achievements, say, now), 0.55, true)) return result;
  // "Do you have experience with Go?"
  if (!field.Options.empty()) {
    const auto asked = NamedSkills(field.Question, profile.Skills);
    const Mastered mine(profile);  // what it doesn't list, he may still know
    if (!asked.empty() && std::ranges::all_of(asked, [&](const std::string& skill) { return mine.has(skill); }) &&
        answered("yes", 0.7, true))
      return result;
    if (field.Optional)
      for (const std::string& option : field.Options)
        if (wishOf(option) == Wish::decline && answered(option, 0.8, false)) return result;
  }
  result.Reason = say("the profile doesn't say", "o perfil não informa");
  result.NeedsReview = true;
  return result;
}

tasks::ClassifyConfirmationResponse ClassifyConfirmation(const tasks::ClassifyConfirmationRequest& request) {
  const Words page(request.PageText);
  if (page.names("thank you for applying,thank you for your application,application has been received,application "
                 "received,application submitted,"
                 "application was sent,successfully submitted,we have received your application,thanks for "
                 "applying,candidatura enviada,"
                 "inscricao realizada,recebemos sua candidatura,obrigado por se candidatar,candidatura "
                 "realizada,candidatura concluida"))
    return {.Verdict = "confirmed", .Probability = 0.97};
  if (page.names("something went wrong,could not be submitted,an error occurred,try again later,ocorreu um erro,nao "
                 "foi possivel enviar,algo deu errado"))
    return {.Verdict = "error", .Probability = 0.9};
  if (page.names("is required,this field is required,required field,please fill*,please select,campo "
                 "obrigatorio,preencha,invalid,invalido"))
    return {.Verdict = "needs_more_input", .Probability = 0.9};
  return {.Verdict = "unclear", .Probability = 0.6};
}

}  // namespace quillon::standins
