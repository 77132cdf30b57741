#include "apply/objections.h"

#include <map>
#include <set>

#include "answers/phone_wishes.h"
#include "answers/statements.h"
#include "answers/wording.h"
#include "apply/page_internal.h"
#include "apply/site_words.h"
#include "base/phrases.h"
#include "base/text.h"
#include "i18n/i18n.h"
#include "judge/form_texts.h"

namespace quillon::apply {
namespace {

// Whether a submit has left this question blank because the candidate hasn't reviewed it.
bool isNew(const forms::Filler& filler, const store::FieldResult& field) {
  if (field.ErrKind == adapters::FieldKind("asked_late")) return true;
  if (!filler.Run.Permit || !text::isBlank(field.Value)) return false;
  const auto& reviewed = (*filler.Run.Permit)->Reviewed;
  return std::ranges::find(reviewed, field.Label, &store::FieldResult::Label) == reviewed.end();
}

// Whether a record belongs to a question with this label. The record's label may also contain a heading, or whose data
// it asks for.
bool isCalled(const store::FieldResult& field, const std::string& label) {
  return field.Label == label || field.Label.ends_with(": " + label) || field.Label.starts_with(label + " (");
}

// Whether a question is a single box to tick.
bool isTick(const store::FieldResult& field) { return field.FieldType == "checkbox" && field.Options.size() < 2; }

void object(store::FieldResult& field, const Error& why) {
  field.Required = field.NeedsReview = true;
  field.Fail(why);
}

const std::vector<answers::Control>& lookOnce(forms::Filler& filler,
                                              std::optional<std::vector<answers::Control>>& now) {
  if (!now) now = filler.Discover().value_or(std::vector<answers::Control>());
  return *now;
}

// Adds a question to the records as blank if that is what a new line is, and no error message. Returns whether it is.
bool addsQuestion(forms::Filler& filler, std::string_view said, std::optional<std::vector<answers::Control>>& now) {
  const std::string words = answers::Normalize(answers::CleanLabel(said));
  if (words.empty()) return false;
  for (const answers::Control& control : lookOnce(filler, now)) {
    store::FieldResult field = filler.Known().Describe(control);
    const auto isKnown = [&](const store::FieldResult& other) { return isCalled(other, field.Label); };
    if (answers::Normalize(field.Label) != words || filler.FieldOf(control.ID) ||
        std::ranges::any_of(filler.OfStep(), isKnown))
      continue;
    field = forms::Filler::Skipped(std::move(field));
    object(field, forms::AskedOnlyNow());
    filler.Fields.push_back(std::move(field));
    return true;
  }
  return false;
}

// The question to which an element belongs. It may be one of its options.
const answers::Control* questionWith(const std::vector<answers::Control>& asked, const std::string& id) {
  const auto found = std::ranges::find_if(asked, [&](const answers::Control& control) {
    return control.ID == id || std::ranges::find(control.Options, id, &answers::Option::ID) != control.Options.end();
  });
  return id.empty() || found == asked.end() ? nullptr : &*found;
}

// The record of the question that a message is about. If the page was loaded again and has other elements, the
// question's text decides. `now` keeps what the page asks at present.
store::FieldResult* fieldOf(forms::Filler& filler, const StepErrors::Field& said,
                            std::optional<std::vector<answers::Control>>& now) {
  if (store::FieldResult* field = filler.FieldOf(said.ID)) return field;
  std::vector<std::string> names;
  if (const answers::Control* const control = questionWith(lookOnce(filler, now), said.ID))
    names = {filler.Known().Describe(*control).Label, std::string(answers::CleanLabel(control->Label))};
  names.emplace_back(answers::CleanLabel(said.Label));  // the other labels may contain the message now
  store::FieldResult* found = nullptr;
  for (store::FieldResult& field : filler.OfStep())
    for (const std::string& name : names)
      if (!name.empty() && isCalled(field, name) && (!found || text::isBlank(field.Value))) found = &field;
  return found;
}

}  // namespace

// Marks the questions whose labels stand in a message. "Mobile telephone must contain digits only" is about one
// question, and a list may be about several. If it names "First name", it isn't about "Name". False if it names none.
static bool marksNamed(std::span<store::FieldResult> fields, const std::string& said, bool blankOnly = false) {
  // "Without the country code" isn't about the country.
  static const Pattern code(fmt::format(R"(\b{})", answers::DialCodeText));
  std::string left = code.replaceAll(answers::Normalize(said), "|");
  std::vector<std::pair<std::string, store::FieldResult*>> names;
  for (store::FieldResult& field : fields)
    for (const std::string_view name : {std::string_view(field.Label), text::cut(field.Label, " (").before})
      if (std::string label = answers::Normalize(name); !label.empty() && !(blankOnly && !text::isBlank(field.Value)))
        names.emplace_back(std::move(label), &field);
  std::ranges::stable_sort(names, std::greater(), [](const auto& name) { return name.first.size(); });
  bool about = false;
  // If the message begins with a label, it is only about that question: "Phone: enter it without the country code".
  const std::string plain = text::lower(said);
  const auto isTitle = [&](const auto& name) { return text::contains(plain, text::lower(name.second->Label) + ":"); };
  if (std::ranges::any_of(names, isTitle)) std::erase_if(names, std::not_fn(isTitle));
  for (const auto& [label, field] : names) {
    if (!answers::HasPhrase(left, label)) continue;
    left = text::replaceAll(left, label, "|");
    about = true;
    object(*field, forms::Refused(said));
  }
  return about;
}

// Marks blank questions that share a word with a message which no other question has: "Enter your postcode" is about
// "Home postcode". With `answered`, it looks at answered questions instead. `entry` is the part of a list that counts;
// without it, the whole message does.
static bool marksMeant(forms::Filler& filler, const std::string& said, bool answered = false,
                       const std::string& entry = "") {
  constexpr size_t telling = 5;
  // Words that don't tell which question is meant. "Check your details and try again" isn't about the box for "Who may
  // keep my details".
  static const Phrases common{"about",     "choose",       "enter",        "fields",      "please",      "provide",
                              "question",  "select",       "where",        "which",       "would",       "details",
                              "again",     "information",  "application",  "data",        "dados",       "datos",
                              "daten",     "angaben",      "eingaben",     "donnees",     "gegevens",    "dati",
                              "danych",    "uppgifter",    "opplysninger", "oplysninger", "candidatura", "solicitud",
                              "bewerbung", "sollicitatie", "candidature"};
  const auto wordsOf = [](const store::FieldResult& field) {
    const std::string label = answers::Normalize(field.Label);
    std::set<std::string> words;
    for (const std::string_view word : text::fields(label)) words.emplace(word);
    return words;
  };
  std::map<std::string, int> known;
  for (const store::FieldResult& field : filler.OfStep())
    for (const std::string& word : wordsOf(field)) ++known[word];
  const std::string normal = answers::Normalize(entry.empty() ? said : entry);
  bool about = false;
  for (store::FieldResult& field : filler.OfStep()) {
    const auto isMeant = [&](const std::string& word) {
      return word.size() >= telling && known[word] == 1 && !common.in(word) && answers::HasPhrase(normal, word);
    };
    if (field.FieldType == "note" || text::isBlank(field.Value) == answered ||
        !std::ranges::any_of(wordsOf(field), isMeant))
      continue;
    about = true;
    object(field, forms::Refused(said));
  }
  return about;
}

// Whether a message asks for a tick: "Please accept the terms".
static bool wantsTick(const std::string& said) {
  static const Pattern ticks(fmt::format(
      R"((?i){}|\b(?:confirm|accept|agree|tick|aceit|acept|akzept|zustimm|accett|akkoord|godk[äe]nn|godta|zaakcept|souhlas|)"
      R"(best[äa]tig|coche[rz]))",
      judge::WordsOfForms().Required));
  return ticks.matches(said);
}

// Whether a message is about blank questions: "Please complete all required fields", "Please confirm the declarations".
static bool speaksOfBlanks(const std::string& said) {
  if (IsOfWholeForm(said) || wantsTick(said)) return true;
  static const Pattern ofBlanks(
      R"((?i)\b(?:complete|fill|miss(?:ed|ing)|)"
      R"(forg[eo]t|skipped|blank|empty|preench|complet[ea]|respond[ae]|rellen|falta|olvid|esque[cç]|ausf[üu]ll|fehl(?:en|t)|)"
      R"(vergessen|rempli|compl[ée]te|manqu|oubli|compil|manca|dimentica|ingevuld|invullen|ontbre|vergeten|wype[łl]ni|)"
      R"(uzupe[łl]ni|brak|zapomnia|fyll|saknas|gl[öe]mt?|mangler|udfyld))");
  return ofBlanks.matches(said);
}

// Marks the blank questions that a message calls by their technical names, as the site's requests do: "We're missing:
// position".
static bool marksCalled(forms::Filler& filler, const std::string& said, const std::string& entry = "") {
  const std::string words = answers::Normalize(entry.empty() ? said : entry);
  bool about = false;
  for (const answers::Control& control : filler.Seen()) {
    store::FieldResult* const field = filler.FieldOf(control.ID);
    const std::string name = answers::Normalize(control.Name);
    if (!field || !text::isBlank(field->Value) || name.size() < 3 || !answers::HasPhrase(words, name)) continue;
    about = true;
    object(*field, forms::Refused(said));
  }
  return about;
}

// The visible questions that the page requires and that are blank now. If the page marks none as required, all count
// that it doesn't mark as optional. A page that was loaded again has lost files and ticks anyway, so these only count
// if nothing else is blank.
static std::vector<StepErrors::Field> blankNow(forms::Filler& filler, const std::vector<answers::Control>& asked,
                                               const std::string& said) {
  const bool marks = std::ranges::any_of(asked, &answers::Control::Required);
  // Many drawn lists don't tell which option is chosen, so the record decides.
  const auto isAnswered = [&](const answers::Control& control) {
    const bool drawn = control.Kind == "select" || control.Kind == "combobox";
    const store::FieldResult* const field = drawn ? filler.FieldOf(control.ID) : nullptr;
    return !text::isBlank(control.Value) || (field && !text::isBlank(field->Value));
  };
  std::vector<StepErrors::Field> blank, forgotten;
  for (const answers::Control& control : asked)
    if ((marks ? control.Required : !control.Free) && !text::isBlank(control.Label) && !isAnswered(control))
      (control.Kind == "file" || control.Kind == "checkbox" ? forgotten : blank)
          .push_back({control.ID, control.Label, said});
  return blank.empty() ? forgotten : blank;
}

// The entries of a list of errors: each line, or the parts behind a colon that are separated by commas. A sentence has
// no entries, and neither has the text behind a question's label.
static std::vector<std::string> entriesOf(const forms::Filler& filler, const std::string& said) {
  constexpr size_t brief = 6;
  static const Pattern apart(R"(\s*[,;•·|]\s*)"), states(R"([.!?:]\W*$)");
  const auto [head, rest, found] = text::cut(said, ":");
  const std::string normal = answers::Normalize(head);
  const auto isHead = [&](const store::FieldResult& field) { return answers::Normalize(field.Label) == normal; };
  if (found && std::ranges::any_of(filler.Fields, isHead)) return {};
  std::vector<std::string> entries;
  const std::string list = apart.replaceAll(text::trim(found && !text::isBlank(rest) ? rest : said), "\n");
  for (const std::string_view entry : text::split(list, "\n")) {
    std::string words = answers::Normalize(text::trimRightOf(entry, found ? "." : ""));
    if (states.matches(entry) && !found) return {};
    if (text::fields(words).size() > brief) return {};
    if (!words.empty()) entries.push_back(std::move(words));
  }
  return entries;
}

// Marks the questions whose labels contain an entry of such a list, or whose technical names do. Returns whether there
// are any.
static bool marksListed(forms::Filler& filler, const std::string& said) {
  bool about = false;
  for (const std::string& entry : entriesOf(filler, said)) {
    std::vector<store::FieldResult*> meant;
    for (store::FieldResult& field : filler.OfStep())
      if (field.FieldType != "note" && answers::HasPhrase(answers::Normalize(field.Label), entry))
        meant.push_back(&field);
    if (meant.size() > 1) std::erase_if(meant, [](const auto* field) { return !text::isBlank(field->Value); });
    if (meant.size() == 1) object(*meant.front(), forms::Refused(said));
    about = meant.size() == 1 || marksMeant(filler, said, false, entry) || marksCalled(filler, said, entry) || about;
  }
  return about;
}

static Error neededToSend() {
  return adapters::FieldError(adapters::FieldKind("needed"), i18n::T("the form can't be sent without it",
                                                                     "o formulário não pode ser enviado sem isto"));
}

namespace {

// Finds out which questions the error messages of a step are about, and marks these.
class Marking {
 public:
  Marking(forms::Filler& filler, int step) : filler_(filler), step_(step) {}

  // For a message that stands beside an element.
  void At(const StepErrors::Field& said) {
    if (addsQuestion(filler_, said.Message, now_)) return;
    if (store::FieldResult* const field = fieldOf(filler_, said, now_)) {
      // A message below the last tick box may be about other questions: "Please tell us where you live".
      const bool isBelow = said.Behind && isTick(*field) && !wantsTick(said.Message);
      if (!isBelow || !marksOthers(said.Message)) objectTo(*field, said.Message);
      return;
    }
    // It may stand above several questions and name those that it means: "Say when you can work on Monday, Friday".
    if (marksNamed(filler_.OfStep(), said.Message, true)) return;
    if (const answers::Control* const control = questionWith(lookOnce(filler_, now_), said.ID)) {
      store::FieldResult field = forms::Filler::Skipped(filler_.Known().Describe(*control));
      object(field, said.Message.empty() ? neededToSend() : forms::Refused(said.Message));
      filler_.Fields.push_back(std::move(field));
      return;
    }
    const std::string label(answers::CleanLabel(said.Label));
    add(text::isBlank(label) ? i18n::Sprintf("Step {} field", "Campo da etapa {}", step_) : label, said.Message);
  }

  // For messages that stand beside no question. They are assigned by the labels that they contain, then by their
  // position, and finally by a single word.
  void About(const std::vector<std::string>& said) {
    std::vector<std::string> others;
    const bool isAbout = marksThoseNamed(said, others);
    if (others.empty() || marksPlaced(others) || isAbout) return;
    const std::string all = text::join(others, "; ");
    if (marksMeant(filler_, all) || (speaksOfBlanks(all) && marksBlank(all))) return;
    if (IsOfWholeForm(all) || !marksMeant(filler_, all, true)) add(all, all);
  }

 private:
  void add(std::string label, std::string_view message) {
    filler_.Fields.push_back(forms::Filler::Skipped({.Label = std::move(label), .FieldType = "text", .Required = true},
                                                    forms::Refused(message)));
  }
  // A question that he hasn't reviewed was left out on purpose, so this message isn't about anything else.
  void objectTo(store::FieldResult& field, const std::string& message) const {
    object(field, isNew(filler_, field) ? forms::AskedOnlyNow()
                  : message.empty()     ? neededToSend()
                                        : forms::Refused(message));
  }
  // Marks the questions that a message means, or else all blank ones.
  bool marksOthers(const std::string& message) {
    return marksMeant(filler_, message) || marksMeant(filler_, message, true) || AskForMissing(filler_, {}, false);
  }

  // Marks the questions that these messages name. Returns whether there are any. The remaining messages are added to
  // `others`.
  bool marksThoseNamed(const std::vector<std::string>& all, std::vector<std::string>& others) {
    bool isAbout = false;
    for (const std::string& said : all) {
      if (showsAnswer(said)) continue;
      const bool ofAll = IsOfWholeForm(said);
      if (addsQuestion(filler_, said, now_) || marksNamed(filler_.OfStep(), said, ofAll) ||
          marksNamed(filler_.Fields, said, ofAll)) {
        isAbout = true;
        if (text::contains(said, ":")) marksListed(filler_, said);
      } else {
        others.push_back(said);
      }
    }
    std::erase_if(others, [&](const std::string& said) {
      const bool listed = marksListed(filler_, said);
      isAbout = isAbout || listed;
      return listed;
    });
    // If a message has named its question, only the entries of a list can say anything more.
    if (isAbout) std::erase_if(others, [&](const std::string& said) { return entriesOf(filler_, said).empty(); });
    return isAbout;
  }
  // Whether a line only repeats an answer beside its question, as a page may do after it was loaded again: "Resume:
  // resume.pdf".
  bool showsAnswer(const std::string& said) const {
    return std::ranges::any_of(filler_.OfStep(), [&](const store::FieldResult& field) {
      if (text::isBlank(field.Value) || !said.ends_with(field.Value)) return false;
      const std::string before = answers::Normalize(text::withoutSuffix(said, field.Value));
      return before.empty() || before == answers::Normalize(field.Label);
    });
  }
  // Marks the questions beside which these messages stand, for messages that name none: "Please give three people".
  bool marksPlaced(const std::vector<std::string>& all) {
    StepErrors placed = TextOf(filler_.Run, filler_.Spec.Root, "", all).Errors;
    std::erase_if(placed.Fields, [&](const StepErrors::Field& field) {
      return std::ranges::find(all, field.Message) == all.end() || !fieldOf(filler_, field, now_);
    });
    for (const StepErrors::Field& said : placed.Fields) At(said);
    return !placed.Fields.empty();
  }
  // For messages such as "Please complete the form".
  bool marksBlank(const std::string& said) {
    if (marksCalled(filler_, said)) return true;
    const auto blank = blankNow(filler_, lookOnce(filler_, now_), said);
    for (const StepErrors::Field& one : blank) At(one);
    return !blank.empty() || AskForMissing(filler_);
  }

  forms::Filler& filler_;
  const int step_;
  std::optional<std::vector<answers::Control>> now_;  // the questions that the page asks now; read only when needed
};

}  // namespace

void MarkInvalid(forms::Filler& filler, const StepErrors& errors, int step) {
  Marking marking(filler, step);
  for (const StepErrors::Field& said : errors.Fields) marking.At(said);
  if (errors.Fields.empty()) marking.About(errors.General);
}

bool AskForRefused(forms::Filler& filler, const std::string& words, const std::vector<std::string>& said) {
  return marksMeant(filler, words) || ((words.empty() || speaksOfBlanks(words)) && AskForMissing(filler, said));
}

bool MissesAnswers(const std::string& said) { return speaksOfBlanks(said) || WantsCorrected(said); }

bool AskForSaid(forms::Filler& filler, const std::vector<std::string>& lines) {
  bool about = false;
  for (const std::string& line : lines)
    about = marksNamed(filler.OfStep(), line, true) || marksMeant(filler, line) || about;
  if (about || lines.empty()) return about;
  for (const StepErrors::Field& said : TextOf(filler.Run, filler.Spec.Root, "", lines).Errors.Fields) {
    store::FieldResult* const field = filler.FieldOf(said.ID);
    if (!field || isTick(*field) || !text::isBlank(field->Value) ||
        std::ranges::find(lines, said.Message) == lines.end())
      continue;
    object(*field, forms::Refused(said.Message));
    about = true;
  }
  return about;
}

// Removes questions that the page doesn't count as wrong from `blank`, if it counts others so. Many pages do that only
// after a field had the focus and was left blank, so each field is entered and left once.
static void keepWrong(forms::Filler& filler, std::vector<store::FieldResult*>& blank) {
  static const std::string marked = browser::PageScript(R"js(ids => ids.filter(id => {
    const field = byId(id);
    return field && [field, ...deepAll(field, FIELDS)].some(part => part.matches(':invalid, [aria-invalid=true], .ng-invalid, .is-invalid'));
  }))js");
  static const std::string visit = browser::PageScript(R"js(ids => {
    for (const field of ids.map(byId))
      if (field?.matches('input:not([role=combobox], [aria-haspopup]), textarea, select')) {
        field.focus({preventScroll: true});
        field.blur();
      }
  })js");
  if (blank.size() < 2) return;
  const forms::Run& run = filler.Run;
  std::vector<std::string> ids;
  for (const answers::Control& control : filler.Seen())
    if (std::ranges::find(blank, filler.FieldOf(control.ID)) != blank.end()) ids.push_back(control.ID);
  const auto keep = [&](const std::vector<std::string>& wrong) {
    const auto isWrong = [&](const store::FieldResult* field) {
      return std::ranges::any_of(wrong, [&](const std::string& id) { return filler.FieldOf(id) == field; });
    };
    const bool any = std::ranges::any_of(blank, isWrong);
    if (any) std::erase_if(blank, std::not_fn(isWrong));
    return any;
  };
  if (keep(LookAt<std::vector<std::string>>(run, marked, ids).value_or(ids))) return;
  const StepText before = TextOf(run, filler.Spec.Root);
  if (!run.Tab.Call(run.Life.withTimeout(PageLimit), visit, ids) || !forms::AwaitReaction(run, 400ms)) return;
  std::vector<std::string> said;
  for (const auto& field : TextOf(run, filler.Spec.Root).Since(before).Fields) said.push_back(field.ID);
  (void)keep(said);
}

bool AskForMissing(forms::Filler& filler, const std::vector<std::string>& said, bool boxes) {
  const auto waitsFor = [&](std::string_view kind) {
    return std::ranges::find(filler.OfStep(), kind, &store::FieldResult::ErrKind) != filler.OfStep().end();
  };
  if (waitsFor(adapters::FieldKind("upload_held_back"))) return false;  // the page still waits for its file
  if (AskForSaid(filler, said)) return true;
  const judge::FormWords& words = judge::WordsOfForms();
  static const Pattern free(fmt::format("(?i){}|{}", words.Optional, words.Conditional));
  static const Pattern rarely(words.Spare);
  std::vector<store::FieldResult*> consents, blank, spare;
  for (store::FieldResult& field : filler.OfStep()) {
    if (!text::isBlank(field.Value) || text::isBlank(field.Label)) continue;
    if (field.Required) return true;
    const bool box = isTick(field);
    const std::string says = field.Label + " " + text::join(field.Options, " ");
    const bool agrees = boxes && box && !field.Statement.empty() && field.Source == "skipped";
    if (agrees && !answers::AsksForMore(answers::ControlOf(field))) consents.push_back(&field);
    const bool isSpare = field.Options.empty() && rarely.matches(answers::Normalize(field.Label));
    if (!box && !free.matches(says)) (isSpare ? spare : blank).push_back(&field);
  }
  if (blank.empty()) blank = std::move(spare);
  keepWrong(filler, blank);
  // Perhaps only those answers are missing that are typed when the application is sent.
  const bool later = waitsFor(adapters::FieldKind("typed_when_sent"));
  // Questions that he hasn't reviewed come first. After these come declarations, and then other blank questions.
  std::vector<store::FieldResult*> unseen;
  std::ranges::copy_if(blank, std::back_inserter(unseen), [&](const auto* field) { return isNew(filler, *field); });
  const auto& missing = !unseen.empty() ? unseen : consents.empty() && !later ? blank : consents;
  for (store::FieldResult* field : missing) {
    field->Required = field->NeedsReview = true;
    if (field->Err.empty()) field->Fail(neededToSend());
  }
  return !missing.empty();
}

}  // namespace quillon::apply
