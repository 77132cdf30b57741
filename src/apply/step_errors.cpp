#include "apply/step_errors.h"

#include "answers/wording.h"
#include "apply/page_internal.h"
#include "apply/site_words.h"
#include "base/text.h"
#include "judge/form_texts.h"

namespace quillon::apply {
namespace {

// The part of a text that is new. Empty when the text has become shorter.
std::string addedTo(std::string_view before, std::string_view now) {
  if (now.size() <= before.size()) return {};
  const auto [old, same] = std::ranges::mismatch(before, now);
  size_t start = size_t(same - now.begin());
  while (start > 0 && start < now.size() && now[start] != ' ' && now[start - 1] != ' ') --start;  // whole words
  const std::string_view rest = before.substr(std::min(start, before.size()));
  const std::string_view end = now.substr(start);
  return std::string(text::trim(end.ends_with(rest) ? end.substr(0, end.size() - rest.size()) : end));
}

// Whether a message only points to others: "Check the fields marked in red".
bool pointsToOthers(const std::string& complaint) {
  static const Pattern elsewhere("(?i)" + judge::WordsOfForms().Elsewhere);
  return elsewhere.matches(answers::Normalize(complaint));
}

// Whether a line only shows an uploaded file: "Attached: resume.pdf (84 KB)".
bool showsFile(std::string_view said) {
  static const Pattern shows(R"((?i)\.(pdf|docx?|odt|rtf|txt|png|jpe?g)\W*([\d.,]+ ?[kmg]i?b\W*)?$)");
  return shows.matches(said);
}

// The text with all its numbers replaced by 0. A line such as "28 000 €" beside a slider is no error message if only
// its number is new.
std::string withAnyNumber(std::string_view text) {
  static const Pattern number(R"(\d+(?:[.,\s'’]\d+)*)");
  return number.replaceAll(text, "0");
}
bool onlyCounts(std::string_view line, const std::vector<std::string>& before) {
  static const Pattern number(R"(\d)");
  return number.matches(line) && std::ranges::find(before, withAnyNumber(line), withAnyNumber) != before.end();
}

bool hasThanks(std::string_view line) {
  return std::ranges::any_of(SentencesOf(line), [](std::string_view sentence) {
    const Says says = WhatItSays(sentence);
    return says == Says::Arrived || says == Says::Thanks;
  });
}
// Whether a line only thanks, which isn't an objection. A page may thank for an application even if its site has
// refused it.
bool onlyThanks(std::string_view line) { return hasThanks(line) && std::ranges::none_of(SentencesOf(line), GivesBack); }

// Whether a text only consists of several lines that the page showed before. They may seem to belong to another
// question now, because a frame beside them was loaded again.
bool stoodThere(std::string said, const std::vector<std::string>& lines) {
  int found = 0;
  for (const std::string& line : lines)
    if (line.size() > 3 && text::contains(said, line)) {
      said = text::replaceAll(said, line, " ");
      ++found;
    }
  return found > 1 && text::squash(said).size() <= 3;
}

// The new lines that may be error messages. A line that has appeared once more counts as new, because summaries of
// errors repeat the questions' labels.
std::vector<std::string> newLines(const std::vector<std::string>& lines, const StepText& before) {
  std::vector<std::string> said;
  for (const std::string& line : lines)
    if (line.size() > 3 && line.size() < 300 && !pointsToOthers(line) && !showsFile(line) && !onlyThanks(line) &&
        std::ranges::count(lines, line) > std::ranges::count(before.Lines, line) &&
        (std::ranges::find(before.Lines, line) != before.Lines.end() || !onlyCounts(line, before.Lines)) &&
        std::ranges::find(said, line) == said.end())
      said.push_back(line);
  return said;
}

using Field = StepErrors::Field;

bool isNewSince(const StepText& before, const Field& field) {
  const auto said = [&](const Field& old) { return old.ID == field.ID && old.Message == field.Message; };
  // A question that is marked in red now, but whose text stood there before, is no new message.
  const auto asked = [&](const Field& old) { return old.ID == field.ID && text::contains(old.Message, field.Message); };
  return std::ranges::none_of(before.Errors.Fields, said) && std::ranges::none_of(before.Beside, asked);
}

// Adds the new text beside the questions that have no message yet.
void addBeside(const StepText& now, const StepText& before, StepErrors& news) {
  for (const Field& beside : now.Beside) {
    const auto old = std::ranges::find(before.Beside, beside.ID, &Field::ID);
    if (old == before.Beside.end() || std::ranges::find(news.Fields, beside.ID, &Field::ID) != news.Fields.end())
      continue;
    std::string said = addedTo(old->Message, beside.Message);
    if (said.size() <= 3 || showsFile(said) || stoodThere(said, before.Lines) ||
        withAnyNumber(beside.Message) == withAnyNumber(old->Message))
      continue;
    if (!IsOfWholeForm(said))
      news.Fields.push_back({beside.ID, old->Label, std::move(said)});
    else if (std::ranges::find(news.General, said) == news.General.end())
      news.General.push_back(std::move(said));
  }
}

void addRed(const StepText& now, const StepText& before, StepErrors& news) {
  for (const Field& red : now.Red) {
    const auto isSame = [&](const Field& other) { return other.ID == red.ID || other.Label == red.Label; };
    if (std::ranges::none_of(before.Red, isSame) && std::ranges::none_of(news.Fields, isSame))
      news.Fields.push_back(red);
  }
}

const Field* placeOf(const std::string& line, const std::vector<Field>& places) {
  const auto found = std::ranges::find_if(places, [&](const Field& one) { return text::contains(one.Message, line); });
  return found == places.end() ? nullptr : &*found;
}
// Assigns each line to the question beside which it stands, or to the one before it. A line that stood beside a
// question earlier is a part of its label.
StepErrors placed(const std::vector<std::string>& lines, const StepText& now, const StepText& before) {
  StepErrors errors;
  for (const std::string& line : lines) {
    const Field* question = placeOf(line, now.Beside);
    if (!question) question = placeOf(line, now.Behind);
    if (question && !IsOfWholeForm(line) && !placeOf(line, before.Beside))
      errors.Fields.push_back({question->ID, question->Label, line});
    else
      errors.General.push_back(line);
  }
  return errors;
}

}  // namespace

bool IsOfWholeForm(const std::string& message) {
  static const Pattern whole("(?i)" + judge::WordsOfForms().Whole);
  return whole.matches(message);
}

StepErrors StepText::MarkedSince(const StepText& before) const {
  StepErrors news = Errors;
  std::erase_if(news.Fields, [&](const Field& field) { return !isNewSince(before, field); });
  std::erase_if(news.General, [&](const std::string& text) {
    return std::ranges::find(before.Errors.General, text) != before.Errors.General.end();
  });
  addBeside(*this, before, news);
  addRed(*this, before, news);
  // A page that was loaded again has lost files and ticks. If it names other errors, these aren't missing on purpose.
  const bool namesOthers =
      !std::ranges::all_of(news.General, pointsToOthers) || !std::ranges::all_of(news.Fields, &Field::Missing);
  if (Page != before.Page && namesOthers) std::erase_if(news.Fields, &Field::Missing);
  return news;
}

StepErrors StepText::Since(const StepText& before, bool late) const {
  constexpr size_t most = 20;
  StepErrors news = MarkedSince(before);
  const bool again = Page != before.Page;
  // Only a file or a tick is missing, which the page has lost itself. Why it came back stands elsewhere.
  const bool lost = again && news.Fields.size() == 1 && news.Fields.front().Missing;
  const bool tells = !news.Fields.empty() || !std::ranges::all_of(news.General, pointsToOthers);
  if (!lost && (tells || (!news.Any() && !late && !again))) return news;
  std::vector<std::string> lines = newLines(Lines, before);
  if (lines.empty()) return news;
  lines.resize(std::min(lines.size(), most));
  if (!lost) return placed(lines, *this, before);
  news.Fields.front().Message = text::join(lines, " ");
  return news;
}

std::vector<std::string> StepText::SaidSince(const StepText& before) const {
  std::vector<std::string> said = newLines(Lines, before);
  for (std::string& line : newLines(Gone, before))
    if (std::ranges::find(before.Gone, line) == before.Gone.end()) said.push_back(std::move(line));
  return said;
}

std::vector<std::string> StepText::GivenBackSince(const StepText& before) const {
  std::vector<std::string> said;
  for (const std::string& line : Lines)
    if (std::ranges::find(before.Lines, line) == before.Lines.end() &&
        std::ranges::any_of(SentencesOf(line), GivesBack))
      said.push_back(line);
  return said;
}

bool StepText::ThanksSince(const StepText& before) const {
  return std::ranges::any_of(Lines, [&](const std::string& line) {
    return std::ranges::find(before.Lines, line) == before.Lines.end() && hasThanks(line);
  });
}

StepText TextOf(const forms::Run& run, const std::string& root, const std::string& messages,
                const std::vector<std::string>& known) {
  static const std::string script = browser::PageScript(browser::Looking(scripts::stepErrors));
  return LookAt<StepText>(run, script, root, messages, judge::WordsOfForms(), known).value_or(StepText());
}

// Whether a line contains the label of a question; with `whole`, whether it is one.
static bool hasName(const forms::Filler& filler, std::string_view line, bool whole) {
  const std::string words = answers::Normalize(line);
  return std::ranges::any_of(filler.Fields, [&](const store::FieldResult& field) {
    const std::string label = answers::Normalize(field.Label);
    return field.FieldType != "note" && !label.empty() && (whole ? words == label : answers::HasPhrase(words, label));
  });
}
bool NamesAnswer(const forms::Filler& filler, const std::vector<std::string>& lines) {
  return std::ranges::any_of(lines, [&](const std::string& line) { return hasName(filler, line, false); });
}

std::vector<std::string> SentBack(const forms::Filler& filler, const StepText& before, const StepText& now) {
  if (now.Page == before.Page) return {};
  // A summary before sending repeats his answers too, and is no refusal.
  const auto repeated = std::ranges::count_if(filler.Fields, [&](const store::FieldResult& field) {
    const auto isAnswer = [&](const std::string& line) { return line == text::trim(field.Value); };
    return !text::isBlank(field.Value) && std::ranges::any_of(now.Lines, isAnswer) &&
           std::ranges::none_of(before.Lines, isAnswer);
  });
  if (repeated > 1) return {};
  std::vector<std::string> said;
  bool amends = false, leads = false;
  for (const std::string& line : now.Lines) {
    if (std::ranges::find(before.Lines, line) != before.Lines.end()) continue;
    const auto sentences = SentencesOf(line);
    if (std::ranges::find(sentences, Says::Arrived, WhatItSays) != sentences.end()) return {};
    const bool amend = std::ranges::any_of(sentences, GivesBack), name = hasName(filler, line, true);
    amends = amends || amend;
    leads = leads || name || (amend && hasName(filler, line, false)) || std::ranges::any_of(sentences, LeadsBack);
    if (amend || name) said.push_back(line);
  }
  if (!amends || !leads || FindForm(filler.Run).value_or(FoundForm()).Fields > 0) return {};
  return said;
}

}  // namespace quillon::apply
