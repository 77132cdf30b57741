/*
 * Tells what the fields and buttons of an application form are for, answers single fields from a
 * profile, and judges from a page's text whether an application went through. FieldIntent names
 * what a label asks for, and both MapForm and AnswerField build on it. AnswerField tries its
 * sources from the surest to the weakest: years in a named subject, what the resolver knows, a
 * finished degree, a short text, skills, and last an option that declines. Each source gives an
 * empty text when it has nothing to say, and the next one is then tried. Nothing is kept between
 * calls, and the time is handed in.
 */
#include "answers/form_answers.h"
#include "answers/intents.h"
#include "answers/options.h"
#include "base/pattern.h"
#include "base/text.h"
#include "judge/countries.h"
#include "profile/degrees.h"
#include "service/crafts.h"
#include "service/judgement.h"
#include "service/telling.h"
#include "tasks/candidate.h"

namespace quillon::standins {
namespace {

// AnswerField asks this only for optional fields, once all else has failed.
bool declines(std::string_view option) {
  return Words(option).names(
      "prefer not*,decline,rather not,prefiro nao,nao informar,do not wish,don t wish,nao "
      "desejo,not to disclose,nao declarar");
}

// What the program itself would write there: the service knows no more of him, and guesses no more.
answers::Value knownOf(const tasks::AnswerField& field, const profile::Profile& profile, const jobs::Job* job,
                       const Time& now) {
  // The field is dressed up as a control, because the resolver reads nothing else.
  answers::Control control{.ID = field.ID,
                           .Kind = field.FieldType,
                           .Label = field.Question,
                           .Required = !field.Optional,
                           .MaxLength = field.MaxLength};
  for (const std::string& option : field.Options) control.Options.push_back({.Label = option});
  // Without a posting an empty one stands in, so the resolver has one in either case.
  const answers::Resolver known(answers::Prepare(profile, now), job ? *job : jobs::Job());
  const store::FieldResult described = known.Describe(control);
  // Describe comes first, since Want needs the intent and the label that it found.
  return known.Want(described.Intent, described.Label, control);
}

// What he wrote of his right to work, as a yes or a no to a question about the country that he names.
std::string permitted(const std::string& told, const std::string& question, const jobs::Job* job) {
  const auto named = judge::CountryCodes(told);
  // The country in the question goes before that of the posting, which is asked only when the
  // question names none.
  std::string asked = judge::TextCountry(question);
  if (asked.empty() && job) asked = judge::PostingCountry(*job);
  // What he said of one country tells nothing of another: words about Ireland leave a question
  // about Canada without an answer. Empty means unknown here, not no.
  if (named.empty() || asked.empty() || std::ranges::find(named, asked) == named.end()) return {};
  return Words(told).names("no,not,nao") ? "No" : "Yes";
}

// "Você tem ensino superior completo?" in a field for text
std::string hasDegree(const std::string& question, const profile::Profile& profile, const Time& now) {
  const auto asked = profile::EducationRanks(question), own = profile::FinishedEducation(profile.Education, now);
  static const Pattern whether(R"((?i)^\W*(?:você )?(?:tem|possui|concluiu|do you have|have you|did you complete)\b)");
  // Only a question that opens like one for yes or no is answered so; one that asks which degree
  // he has is left alone. Without a finished degree the answer stays open and doesn't become a no.
  if (asked.empty() || own.empty() || !whether.matches(question)) return {};
  // The last rank that he finished is held against the first that was asked for, so a higher
  // degree answers for a lower one: with ranks 3 and 2 it is a yes.
  return Speech::ofText(question)(*own.rbegin() >= *asked.begin() ? "Yes" : "No",
                                  *own.rbegin() >= *asked.begin() ? "Sim" : "Não");
}

// A notice in the form's language: "Disponível imediatamente" is "Immediately". What it can't tell stays as he wrote
// it.
std::string noticeIn(const std::string& notice, const Speech& say) {
  return Words(notice).names("imediat*,immediat*,at once,right away,available now,disponivel agora")
             ? say("Immediately", "Imediatamente")
             : notice;
}

// The years of the positions that name what a question asks for. Empty where it asks for any work, or none tells of it.
std::string yearsNaming(const std::string& question, const profile::Profile& profile, const Time& now) {
  // These words only frame such a question, in English or Portuguese. What is left without them is
  // the subject: of "How many years of experience do you have with Go?" only "Go" remains.
  static const Words general(
      "how many years year of experience do you have in with the a an your total professional work working overall "
      "please select enter or more at least minimum as number full time paid "
      "quantos anos ano de experiencia voce tem possui com em na no area field total profissional trabalho sua seu "
      "informe mais ou tempo qual e o que ao todo");
  static const Pattern word(R"([\pL\pN][\pL\pN+#.-]*)");
  std::string subject;  // as it is spelled: "Go" is a language
  // Full stops and dashes at the end are the sentence's, but those within stay, as in "Node.js".
  // Bare numbers are no subject.
  for (const Match& match : word.findAll(question))
    if (const auto plain = text::trimRightOf(match[0], ".-"); !general.has(plain) && !text::integer(plain))
      subject += (subject.empty() ? "" : " ") + std::string(plain);
  std::vector<profile::Experience> roles(profile.Experience);
  // The whole role is searched as JSON, so a subject may stand in its title or in its highlights.
  // An empty subject removes all roles, and AnswerField then goes on to what the resolver knows.
  std::erase_if(roles, [&](const auto& role) { return subject.empty() || !NamesSkill(json::write(role), subject); });
  // Part of a year is dropped: 3.8 becomes "3".
  return roles.empty() ? "" : fmt::format("{}", int(tasks::YearsOfExperience(roles, now)));
}

std::string cut(std::string answer, int64_t most) {
  // A limit of zero or less means none. Length is counted in characters, not bytes.
  if (most <= 0 || int64_t(text::characters(answer)) <= most) return answer;
  std::string_view fits = text::firstCharacters(answer, size_t(most));
  // The text ends at its last full sentence if that keeps more than half of what fits. With room
  // for 100 plain letters, a stop at 70 is used, but one at 40 would lose too much, so the text is
  // cut at 100.
  if (const size_t end = fits.rfind(". "); end != fits.npos && end > fits.size() / 2) fits = fits.substr(0, end + 1);
  return std::string(text::trim(fits));
}

// A short text from what the candidate has done that is closest to the question and the posting.
std::string story(const std::string& question, const profile::Profile& profile, const jobs::Job* job,
                  const std::vector<profile::Achievement>& achievements, const Speech& say, const Time& now) {
  // Question and posting together make up the words that an achievement is measured by.
  const Words wanted(question + "\n" + (job ? job->Title + "\n" + job->DescriptionText : ""));
  const bool why = Words(question).names("why,por que,porque,motiv*,interest*,interesse,attract*,atrai,excites");
  if (why && !job) return {};  // nobody knows what draws him there
  // Nothing is translated, so only what he wrote in the form's language can be used.
  const auto speaks = [&](const std::string& text) { return Speech::ofText(text).portuguese() == say.portuguese(); };
  std::string best;
  size_t most = 0;
  const auto offer = [&](const std::string& note, const std::string& told) {
    // The count starts at 1, so a note that shares no word still beats having none. After that
    // only more shared words win, and of equals the first stays.
    const size_t shared = 1 + wanted.shared(Words(note));
    if (!text::isBlank(note) && shared > most && speaks(note)) most = shared, best = told;
  };
  for (const profile::Achievement& achievement : achievements) {
    // An achievement is scored by the same text that is told. For a highlight below, only the
    // highlight is scored, not the story made around it.
    const std::string told =
        text::join(std::vector<std::string>{AsSentence(achievement.Situation), AsSentence(achievement.Action),
                                            AsSentence(achievement.Result)},
                   " ");
    offer(told, told);
  }
  // Highlights are turned to only when no achievement would do.
  if (best.empty())
    for (const profile::Experience& role : profile.Experience)
      for (const std::string& highlight : role.Highlights)
        offer(highlight, StoryOf(role.Company, highlight, say, !IsNow(role, now)));
  std::string answer;
  if (why) {
    // What he looks for counts as his work just as what he has done does.
    std::vector<std::string> his(profile.Preferences.TargetRoles);
    for (const profile::Experience& role : profile.Experience) his.push_back(role.Title);
    // In Portuguese the preposition comes with the company's name, so the sentences below have
    // none of their own before it.
    const std::string company = say.portuguese() ? WithArticle("em", job->Company) : job->Company;
    // Only of his own work he may say so.
    if (KinshipOf(job->Title, job->DescriptionText, his) == Kinship::same)
      answer = say.portuguese()
                   ? fmt::format("A vaga de {} {} combina com o que faço e procuro. ", job->Title, company)
                   : fmt::format("The {} role at {} matches what I do and look for. ", job->Title, company);
    else
      answer = say.portuguese() ? fmt::format("Tenho interesse na vaga de {} {}. ", job->Title, company)
                                : fmt::format("I am interested in the {} role at {}. ", job->Title, company);
  }
  // To a question why, this follows the opening sentence. To others it is the whole answer.
  if (!best.empty()) answer += text::squash(best);
  // The summary is the last resort, and it too must be in the form's language.
  if (answer.empty() && speaks(profile.Basics.Summary)) answer = profile.Basics.Summary;
  return std::string(text::trim(answer));
}

}  // namespace

std::string FieldIntent(std::string_view label, std::string_view kind) {
  // A label that Classify has no intent for is an open question, so callers don't get an empty
  // intent.
  const std::string_view intent = answers::Classify(kind, {label});
  return std::string(intent.empty() ? "question" : intent);
}

tasks::MapFormResponse MapForm(const tasks::MapFormRequest& request) {
  tasks::MapFormResponse response{.Fields = List<tasks::FieldIntent>::given(),
                                  .Controls = List<tasks::ControlRole>::given()};
  for (const tasks::MapFormField& field : request.Fields) {
    // What stands around a field that has a label is about others, too: "Education" over "School".
    std::string intent = field.Kind == "file" ? "resume" : "question";
    // The first text that isn't empty decides alone, even if it gives no more than "question". The
    // preset intent remains only for a field without any text.
    for (const std::string* text : {&field.Label, &field.Near, &field.Placeholder, &field.Name})
      if (!text->empty()) {
        intent = FieldIntent(*text, field.Kind);
        break;
      }
    response.Fields.push_back({field.ID, intent});
  }
  for (const tasks::MapFormControl& control : request.Controls) {
    // The order decides when a button says several things: "Submit and continue" is for
    // submitting, since that is asked first. "Apply" inside a form sends it, and outside one it
    // leads there.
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
  // A question is often too short to tell its language.
  const bool told = job && field.Options.empty() && !text::isBlank(job->DescriptionText);
  // The posting tells the language for a text field. Where there are options, they and the
  // question do, since the answer has to be one of them.
  const Speech say = Speech::ofText(told ? job->Title + "\n" + job->DescriptionText
                                         : field.Question + " " + text::join(field.Options, " "));
  tasks::FieldAnswer result{
      .ID = field.ID, .Answer = {}, .Confidence = 0, .NeedsReview = false, .Answered = false, .Reason = {}};
  const std::string intent = FieldIntent(field.Question, field.FieldType);
  // Every answer passes through here. If it is empty or fits no option, the result is left
  // untouched and false is returned, so that the next source can be tried.
  const auto answered = [&](std::string answer, double confidence, bool review) {
    // An answer that isn't among the options is none.
    if (!field.Options.empty()) {
      const int option = answers::Choose(intent, answer, field.Options, field.Question);
      answer = option < 0 ? "" : field.Options[size_t(option)];
    }
    if (answer.empty()) return false;
    // The limit is applied last, after the choice among the options.
    result.Answer = cut(std::move(answer), field.MaxLength);
    result.Confidence = confidence;
    result.NeedsReview = review;
    result.Answered = true;
    return true;
  };
  // This goes before the resolver, so that years in the subject asked for win over a more general
  // figure.
  if (intent == "years_experience" && answered(yearsNaming(field.Question, profile, now), 0.9, false)) return result;
  if (const answers::Value known = knownOf(field, profile, job, now)) {
    const std::string text = intent == "notice_period" ? noticeIn(known.Text, say) : known.Text;
    // If the text fits no option, a question about the right to work gets a second try as a plain
    // yes or no. What the resolver holds loosely or assumes is marked for review.
    if (answered(text, 0.9, known.Loose || answers::Assumed(known)) ||
        (intent == "work_authorization" && answered(permitted(text, field.Question, job), 0.9, false)))
      return result;
  }
  if (intent == "education_level" && answered(hasDegree(field.Question, profile, now), 0.9, false)) return result;

  const bool open = field.Options.empty() && answers::OpenQuestion(field.Question, field.FieldType);
  // A text made up from his notes has the lowest confidence of all answers, and he is asked to
  // look at it.
  if (open && answered(story(field.Question, profile, job, achievements, say, now), 0.55, true)) return result;
  // "Do you have experience with Go?"
  if (!field.Options.empty()) {
    const auto asked = NamedSkills(field.Question, profile.Skills);
    const Mastered mine(profile);  // what it doesn't list, he may still know
    // Every skill that is named must be his: with "Go" and "Rust" asked and only "Go" known,
    // nothing is answered. It isn't a no either.
    if (!asked.empty() && std::ranges::all_of(asked, [&](const std::string& skill) { return mine.has(skill); }) &&
        answered("yes", 0.7, true))
      return result;
    // A required field isn't declined for him; it falls through to the end and is left to him.
    if (field.Optional)
      for (const std::string& option : field.Options)
        if (declines(option) && answered(option, 0.8, false)) return result;
  }
  // Answered is still false here, and the reason is given in the form's language.
  result.Reason = say("the profile doesn't say", "o perfil não informa");
  result.NeedsReview = true;
  return result;
}

tasks::ClassifyConfirmationResponse ClassifyConfirmation(const tasks::ClassifyConfirmationRequest& request) {
  const Words page(request.PageText);
  // The order matters, as a page may hold several such phrases. One that thanks him and also says
  // "required field" somewhere counts as confirmed, and an error goes before missing input.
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
  // None of the phrases was found, so neither success nor failure is claimed.
  return {.Verdict = "unclear", .Probability = 0.6};
}

}  // namespace quillon::standins
