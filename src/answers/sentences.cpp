#include <algorithm>
#include <span>
#include <vector>

#include "answers/names_and_places.h"
#include "answers/other_tongues_internal.h"
#include "answers/phrases_internal.h"
#include "answers/sentences_internal.h"
#include "answers/vocabulary_internal.h"
#include "answers/wording_internal.h"
#include "answers/words/sentences_internal.h"
#include "judge/countries.h"
#include "judge/places.h"

namespace quillon::answers {
namespace {

bool isCapital(std::string_view text) {
  const char32_t first = text.empty() ? U' ' : text::decode(text).rune;
  return first == U'¿' || first == U'"' || text::isDigit(first) || (text::isLetter(first) && !text::isLower(first));
}

// "We're in Austin three days a week: would that work for you?" What follows a colon may be the question.
bool opensQuestion(std::string_view text) {
  static const Phrases openings =
      phrasesOf(together({words::askingVerbs, words::questionWords, words::whereAndWho, words::openings}));
  const size_t end = text.find('?');
  return end != text.npos && text.substr(0, end).find(". ") == text.npos &&
         openings.of(Normalize(text.substr(0, text.find_first_of(" ,?"))));
}

}  // namespace

std::vector<std::string_view> sentencesOf(std::string_view text) {
  std::vector<std::string_view> sentences;
  const auto add = [&](size_t from, size_t to) {
    if (const std::string_view one = text::trim(text.substr(from, to - from)); !one.empty()) sentences.push_back(one);
  };
  size_t start = 0;
  for (size_t at = 0; at < text.size(); ++at) {
    const char c = text[at];
    const std::string_view rest = text::trimLeft(text.substr(at + 1));
    bool ends = c == '\n' || c == '?' || (c == ':' && opensQuestion(rest));
    if ((c == '.' || c == '!') && at + 1 < text.size() && (text[at + 1] == ' ' || text[at + 1] == '\n')) {
      // A short word with a point is an abbreviation: "Inc.", "U.S."
      const std::string_view before = text::trimRight(text.substr(start, at - start));
      const std::string_view word = before.substr(before.find_last_of(" \n\t") + 1);
      const bool shortened =
          c == '.' && (word.size() < 3 || text::contains(word, ".") || isOneOf<words::shortenedWords>(Normalize(word)));
      // "A role in Arlington, VA. Do you live there?"
      const bool state = word.size() == 2 && text::upper(word) == word && !judge::UnitedStatesStateName(word).empty();
      ends = (!shortened || (state && opensQuestion(rest))) &&
             (isCapital(rest) || rest.starts_with("(") || rest.starts_with("¿") || rest.starts_with("¡"));
    }
    if (!ends) continue;
    while (at + 1 < text.size() && std::string_view("?!.").find(text[at + 1]) != std::string_view::npos) ++at;
    add(start, at + 1);
    start = at + 1;
  }
  add(start, text.size());
  return sentences;
}

bool asks(std::string_view sentence) { return text::trimRightOf(sentence, " .)*\"").ends_with('?'); }

namespace {

// What its beginning tells of a sentence beside a question: whether it says what is asked, or how things are. Nothing
// where all of it must be read.
std::optional<bool> definesByOpening(std::string_view sentence, std::string_view normal) {
  const std::string_view opening = normal.substr(0, normal.find(' '));
  // "Work", "That you would need an interpreter for", "If you are a student"
  const judge::FormWords& marks = judge::WordsOfForms();
  static const Pattern idle(fmt::format("^(?:{}|{}|select|choose|other)$", marks.Required, marks.Optional));
  if (opening == normal || normal.starts_with("that you ") ||
      ((opening == "if" || opening == "se") && !text::contains(sentence, ",")))
    return !idle.matches(normal);
  // "Your last manager's address" says no more than whose it is.
  if (opening == "your" && !mentions<words::finiteVerbs>(normal)) return true;
  // "We pay for the movers", "Damos ajuda de custo": who does something says how things are.
  if ((isOneOf<words::doers>(opening) && !mentions<words::tellsMeaning>(normal)) ||
      (opening.size() > 5 && opening.ends_with("mos")) || matches<words::weDo>(normal))
    return false;
  if (isOneOf<words::ofWhose>(opening)) return true;
  return matches<words::notesOrExamples>(normal) ? std::optional(false) : std::nullopt;
}

// Whether a sentence has a verb of its own, or only tells how a field is filled in. Each "that" and "where" has a verb
// for itself.
bool statesSomething(std::string_view sentence, std::string_view normal) {
  int own = text::contains(text::lower(sentence), " é ") ? 1 : 0;
  bool joined = false, stated = false, fillsIn = true;
  std::string_view last;
  eachWord(normal, [&](size_t from, size_t to) {
    const std::string_view word = normal.substr(from, to - from);
    // "Countries you have visited", "The last day you could work": a noun before the one who does something
    const bool clause = (word == "you" || word == "youve") && !last.empty() && !isOneOf<words::unbound>(last) &&
                        !isOneOf<words::doers>(last);
    const bool plain = !clause && !isOneOf<words::modalVerbs>(last);  // "could work" is one verb
    const bool number = word.find_first_not_of("0123456789") == word.npos;
    const bool joins = clause || (plain && isOneOf<words::joining>(word)),
               verb = plain && isOneOf<words::stating>(word);
    fillsIn &= plain && (number || isOneOf<words::filling>(word));
    joined |= joins;
    stated |= verb && !joined;
    own += int(verb) - int(joins);
    last = word;
  });
  return stated || own > 0 || fillsIn;
}

// Whether a sentence beside a question says what is asked, and not how things are: "Of your last manager", "In
// electrical engineering.", "Answer yes only if you would move to Paris." It has no verb of its own, or tells what an
// answer means.
bool defines(std::string_view sentence) {
  if (std::ranges::none_of(text::runes(sentence), text::isLetter)) return false;  // "+353"
  const std::string normal = Normalize(sentence);
  if (normal.empty()) return false;  // "Optional"
  if (const auto known = definesByOpening(sentence, normal)) return *known;
  if (text::contains(sentence, "@")) return false;  // an example of an address
  if (mentions<words::meaning>(normal)) return true;
  // "State law: you have to be 18 to run the mixers." What follows a heading says it.
  if (const auto [heading, rest, headed] = text::cut(sentence, ": "); headed && !text::isBlank(rest))
    return defines(rest);
  return !statesSomething(sentence, normal);
}

// "Not a requirement.", "Tick all that apply.", "Don't worry if it's not all of them": how much an answer matters, and
// how many there may be, is no part of what is asked.
bool saysNothing(std::string_view sentence) {
  // "Format: TT.MM.JJJJ"
  static const Pattern day(
      R"((?i)^\W*(?:(?:date )?forma[\p{L}]*\W+)?(?:(?:dd|tt|gg|jj|mm)[\s./-]+){2}(?:yy|aa|jj|rr|åå){1,2}\W*$)");
  return matches<words::saysNothing>(sentence) || day.matches(sentence) || matches<words::greetsHim>(sentence) ||
         matches<words::shapeOfANumber>(sentence);
}

// "Your recruiter will call from a 512 number", "Our manager rings you": what becomes of an answer, not whose it is.
bool tellsWhatFollows(std::string_view sentence) {
  // Whoever it is: "The company that offers this job may contact you".
  static const Pattern anybody(
      R"((?i)\?|^\W*(?:who|of|some|any|an? (?:person|friend|relative|colleague)|quem|alg|qui[ée]n))");
  if (matches<words::theyReachHim>(sentence) && !anybody.matches(sentence)) return true;
  static const Pattern whose(
      R"((?i)\b(?:who|whom|whose|which|that|we|be|of your|ser|que|quem|quien|seus?|suas?|tus?|sus?)\b)");
  return matches<words::theyDoSomething>(sentence) && !whose.matches(sentence);
}

// "(If serving notice, mention your last working day)": told to those whom it concerns. What a yes means isn't.
bool instructsOthers(std::string_view sentence) {
  static const Pattern means(R"((?i)\b(?:yes|no|sim|n[ãa]o|s[íi])\b)"),
      never(R"((?i)\bnot applicable\b|n[ãa]o se aplica)");
  return matches<words::instructsOthers>(sentence) && (!means.matches(sentence) || never.matches(sentence));
}

std::string joined(const std::vector<std::string_view>& sentences) { return text::join(sentences, " "); }

// "Before we look at details:", "Para não perdermos tempo:"
bool saysWhy(std::string_view heading) {
  static const WordIndex openings = wordList("before to so just since given para pra antes só caso já por");
  return openings.find(text::lower(heading.substr(0, heading.find_first_of(" ,:")))) >= 0;
}

}  // namespace

std::string withoutEndings(std::string_view label) { return reworded<words::endingsInBrackets>(label); }

std::string withHelp(std::string_view label, const Control& control) {
  return fmt::format("{} ({})", label, text::squash(SaidBeside(control)));
}

std::string_view withoutHelp(std::string_view label, const Control& control) {
  if (SaidBeside(control).empty()) return label;
  const std::string help = withHelp("", control);
  return label.ends_with(help) ? label.substr(0, label.size() - help.size()) : label;
}

// "Flurförderschein (Staplerschein)" is one thing in two words, and in English the same one twice.
static std::string withoutEcho(std::string text) {
  static const Pattern aside(R"(^([^()]+?)\s*\(([^()]+)\)(.*)$)");
  const auto found = aside.find(text);
  const std::string said = found ? Normalize((*found)[2]) : "";
  if (said.empty() || !fmt::format(" {}", Normalize((*found)[1])).ends_with(" " + said)) return text;
  return fmt::format("{}{}", (*found)[1], (*found)[3]);
}

// "Have you worked as a receptionist before?" asks for the same experience as "Do you have experience as a
// receptionist?", unless it was with the employer.
static std::string asExperience(const Match& match) {
  if (mentions<words::atThisEmployer>(Normalize(match[4]))) return std::string(match[0]);
  const std::string_view asks = match.has(1)   ? "Do you have experience as"
                                : match.has(2) ? "Tem experiência como"
                                               : "Tienes experiencia como";
  return fmt::format("{} {}{}", asks, match[4], match[5]);
}

// "Driving licence no.", but "Yes or no."
static std::string asNumber(const Match& match) {
  return isOneOf<words::noNumberBeforeIt>(Normalize(match[1])) ? std::string(match[0])
                                                               : fmt::format("{} number", match[1]);
}

// "Are you able to work in Ireland?" asks whether he is allowed to.
static std::string asPermission(const Match& match) {
  if (judge::CountryNamed(match[3]).empty()) return std::string(match[0]);
  return fmt::format("{} legally{}{}{}", match[1], match[2], match[3], match[4]);
}

static std::string inPlainWords(std::string_view text) {
  static const Rewording ways[]{
      // How often a year is paid for: "14x", "12 salaries", "13 Monatsgehälter".
      {words::paidTimesAYear, R"(\1\2 payments)"},
      {R"((\p{L}+)\s+[Nn][or]\.\s*$)", asNumber},
      // Who travels somewhere every day commutes.
      {words::commutesDaily, R"(commute\1)"},
      {words::workedAsOne, asExperience},
      {R"((?i)\b(?:previous|prior|past) (experience)\b|\b(experi[êe]ncia|experiencia) (?:pr[ée]via|anterior)\b)",
       R"(\1\2)"},
      // "Yrs. exp. (total)": no sentence ends there.
      {R"((?i)\byrs?\.?(?: of)? exp\b\.?(?:\s+|$))", "Years of experience "},
      {words::ableToWorkIn, asPermission},
      // "3. Are you …", "If not, how much notice …": where it stands among the others.
      {words::placeAmongOthers, ""}};
  return reworded(text, ways);
}

// "Handynummer (Damit die Heimleitung Sie anrufen kann)": what is said in brackets is in the language of the label,
// which few of its own words may tell.
static std::string withAsideInEnglish(std::string_view label) {
  static const Pattern aside(R"(^([^()]*[^()\s])(\s*\()([^()\s]+(?:\s+[^()\s]+){3,})(\)\W*)$)");
  const auto parts = aside.find(label);
  if (!parts || !isInOtherTongue((*parts)[1])) return inEnglish(label);
  return fmt::format("{}{}{}{}", inEnglish((*parts)[1]), (*parts)[2], inEnglishBeside((*parts)[3], (*parts)[1]),
                     (*parts)[4]);
}

// What stands beside a field, in English and as a sentence of its own.
static std::string besideIn(const Control& control, std::string_view label) {
  const std::string beside = SaidBeside({.Label = control.Label,
                                         .Help = inEnglishBeside(control.Help, label),
                                         .Heading = inEnglish(control.Heading),
                                         .About = control.About});
  // An example in digits shows how it is written.
  static const Pattern sample(words::exampleInDigits);
  return sample.replaceAll(beside, "");
}

// Puts what wants an answer apart from what only stands around it.
static void divide(Said& said, std::string_view beside) {
  std::vector<std::string_view> own = sentencesOf(said.asks), others = sentencesOf(beside), asking, around;
  const auto idles = [](std::string_view one) {
    return !asks(one) && (saysNothing(one) || instructsOthers(one) || tellsWhatFollows(one));
  };
  const size_t idle = std::erase_if(others, idles) + (own.size() > 1 ? std::erase_if(own, idles) : 0);
  if (idle) said.all = text::trim(fmt::format("{} {}", joined(own), joined(others)));
  said.defined = std::ranges::any_of(others, defines);
  auto first = std::ranges::find_if(own, asks);
  const bool question = first != own.end();
  if (question) {
    const auto last = std::ranges::find_if(own.rbegin(), own.rend(), asks).base();
    // "Work arrangement: which would you accept?" A heading belongs to the question.
    if (first != own.begin() && std::prev(first)->ends_with(':') && defines(*std::prev(first)) &&
        text::fields(*std::prev(first)).size() < 6 && !saysWhy(*std::prev(first)))
      --first;
    asking.assign(first, last);
    around.assign(own.begin(), first);
    for (const std::string_view sentence : std::span(last, own.end()))
      (defines(sentence) ? asking : around).push_back(sentence);
  } else {
    asking = own;
  }
  for (const std::string_view sentence : others)
    ((!question && asks(sentence)) || defines(sentence) ? asking : around).push_back(sentence);
  const bool alone = asking.size() == 1 && !around.empty();
  said.points = alone && asksForReadiness(asking[0]);
  std::string before = alone ? askedBefore(asking[0], around.back()) : "";
  if (!before.empty()) around.pop_back();
  // All sentences are views into the text that `asks` holds until then.
  std::string whole = before.empty() ? joined(asking) : before;
  said.beside = joined(around);
  said.asks = std::move(whole);
  if (!before.empty()) said.all = text::trim(fmt::format("{} {}", said.beside, said.asks));
}

Said saidBy(std::string_view label, const Control& control) {
  // "DisabilityStatus", but not "Postc."
  const bool isName =
      label.find_first_of(" \n") == label.npos && !(text::contains(label, ".") && isInOtherTongue(label));
  const std::string readable = withoutEndings(isName ? Humanize(label) : std::string(label));
  Said said{.asks = inPlainWords(withoutEcho(withAsideInEnglish(withoutHelp(readable, control))))};
  said.other = otherTongueOf(readable);
  said.translated = isInOtherTongue(readable);
  if (const std::string box = control.LoneCheckbox() ? inEnglish(control.Options[0].Label) : "";
      !box.empty() && Normalize(box) != Normalize(said.asks))
    said.asks += ". " + box;
  said.all = said.asks;
  std::string beside = besideIn(control, readable);
  if (!beside.empty()) {  // a sentence of its own, however it is written
    const text::Decoded first = text::decode(beside);
    said.all += ". ";
    text::append(said.all, text::upper(first.rune));
    said.all += beside.substr(size_t(first.size));
  }
  // "Email (We send the confirmation there.)": what is a whole sentence stands beside the question.
  static const Pattern bracketed(R"(^([^()]*[^()\s])\s*\(([^()?]* [^()?]*[^()?.][.!])\)\W*$)");
  if (const auto parts = bracketed.find(said.asks); parts && !defines((*parts)[2])) {
    beside = text::trim(fmt::format("{} {}", beside, (*parts)[2]));
    said.asks = std::string((*parts)[1]);
  }
  divide(said, beside);
  return said;
}

Said saidBy(std::string_view label) { return saidBy(label, {}); }

// A name is put into no other language: "Stadt Neumühlen" isn't "city Neumühlen".
static Said saidWithNames(std::string_view label, const Control& control, std::string_view company) {
  constexpr std::string_view instead = "Quillonemployer";
  company = text::trim(company.substr(0, company.find(',')));  // "Stadt Neumühlen, Personalamt"
  // "Bij de gemeente Vechterwaard"
  const std::string within =
      text::lower(company.substr(0, 1)) + std::string(company.substr(std::min<size_t>(1, company.size())));
  const auto without = [&](std::string_view text) {
    return company.empty() ? std::string(text)
                           : text::replaceAll(text::replaceAll(text, company, instead), within, instead);
  };
  if (!text::contains(company, " ") || without(label) == label) return saidBy(label, control);
  Control unnamed = control;
  for (std::string* const part : {&unnamed.Label, &unnamed.Help}) *part = without(*part);
  Said said = saidBy(without(label), unnamed);
  for (std::string* const part : {&said.asks, &said.beside, &said.all})
    *part = text::replaceAll(*part, instead, company);
  return said;
}

Said saidOf(std::string_view label, const Control& control, const jobs::Job& job) {
  Said said = saidWithNames(label, control, job.Company);
  if (const auto other = otherTongueOf(withoutEndings(label), judge::PostingCountry(job))) said.other = other;
  static const Pattern aside(R"(\s*(?:\([^()]*\)|[-–|/,].*)\s*$)");  // "(m/w/d)", "- Remote"
  for (const std::string& part : PlaceParts(job.Location))
    if (std::string town = Normalize(part.substr(0, part.find('('))); town.size() > 3)  // "Lazise (VR)"
      said.here.push_back(std::move(town));
  // "Bydlíte v Brně?", "Asutko Tampereella?": where names are bent, the job's town is known by all but its last letter.
  const std::string town(CityOf(job.Location));
  const auto letters = text::runes(town);
  if (said.translated && !said.other && letters.size() > 3) {
    std::string stem;
    for (const char32_t letter : std::span(letters).first(letters.size() - 1)) text::append(stem, letter);
    const Pattern bent(fmt::format(R"(\b{}\p{{L}}{{1,5}})", patternQuoted(stem)));
    for (std::string* const part : {&said.asks, &said.beside, &said.all}) *part = bent.replaceAll(*part, town);
  }
  const std::string plain(text::trim(aside.replaceAll(job.Title, "")));
  if (text::fields(Normalize(plain)).empty()) return said;
  if (!text::contains(text::lower(fmt::format("{} {}", said.asks, said.all)), text::lower(plain))) return said;
  // "For the Backend Engineer position", "para a vaga de Analista de Dados": this job.
  const std::string quoted = patternQuoted(plain);
  const Pattern before(
      fmt::format(R"((?i)\b{}(\s+(?:position|role|job|vacancy|post|opening|opportunity|team))\b)", quoted)),
      after(fmt::format(R"((?i)\b(vaga|posição|função|cargo|oportunidade|lugar|role|position|job|post|)"
                        R"(start|begin|join|joined|join us|joined us|começar|iniciar))"
                        R"(\s+(?:de|para|como|of|as|as an?|as our|as our new|as the)\s+{}\b)",
                        quoted));
  const auto withoutIt = [](const Match& match) { return std::string(match[1]); };
  for (std::string* const part : {&said.asks, &said.beside, &said.all})
    *part = after.replaceAll(before.replaceAll(*part, withoutIt), withoutIt);
  return said;
}

bool opensWithVerb(std::string_view question) {
  static const Phrases asking = phrasesOf(together({words::questionWords, words::whereAndWho, "name nome que"}));
  const std::string normal = Normalize(question);
  return isOneOf<words::askingVerbs>(std::string_view(normal).substr(0, normal.find(' '))) && !asking.in(normal);
}

}  // namespace quillon::answers
