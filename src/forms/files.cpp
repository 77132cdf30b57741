// Handles file fields: which document belongs into one, and whether the site has received it.
#include <filesystem>

#include "answers/inbox.h"
#include "answers/intents.h"
#include "answers/options.h"
#include "base/pattern.h"
#include "base/text.h"
#include "forms/files_internal.h"
#include "forms/filler_internal.h"
#include "forms/form_maps.h"
#include "forms/reading_internal.h"
#include "forms/typing_internal.h"

namespace quillon::forms {
namespace {

constexpr Duration Upload = 5s, UploadMost = 60s;

SentBefore sentBefore(const Run& run) {
  return {.Sends = run.Guard ? run.Guard->Sends() : 0,
          .Blocked = run.Guard ? run.Guard->Blocked().size() : 0,
          .BlockedFiles = run.Guard ? run.Guard->BlockedFiles() : 0,
          .Begun = run.Activity ? run.Activity->Begun() : 0,
          .Lines = linesOn(run)};
}

Error refusedFile(std::string_view words) {
  const std::string text = i18n::T("the site didn't take the file", "o site não aceitou o arquivo");
  return NoUpload(words.empty() ? text : fmt::format("{}: {}", text, words), words);
}

// The error for a file that didn't arrive: with the page's new text, or else with the site's answer.
Error notTaken(const Run& run, const SentBefore& before, const std::optional<guard::SentRequest>& answer) {
  static const Pattern sentence(R"(\p{L}+\W+\p{L}+\W+\p{L}+)");
  constexpr size_t longest = 200;
  (void)AwaitReaction(run, 1s);
  std::string words;
  for (const std::string& line : newLines(run, before.Lines))
    if (sentence.matches(line) && words.size() + line.size() < longest) words += (words.empty() ? "" : " ") + line;
  if (words.empty() && answer) words = answer->Why;
  if (words.empty() && !answer) return NoUpload("file did not attach");  // neither has given a reason
  if (!words.empty() || answer->Status < 400) return refusedFile(words);
  return NoUpload(fmt::format("{} (HTTP {})", refusedFile("").text(), answer->Status));
}

// Waits until the site has received a file that the page uploads by itself. Many forms only send the file's id, and are
// refused without it. On a busy computer the guard notices the upload late.
Result<void> awaitUpload(const Run& run, const SentBefore& before, bool expected) {
  constexpr Duration limit = 60s, quiet = 1s;  // a second request often follows the answer to the first one
  const Time end = run.Clock->now() + limit;
  const auto patience = [&] {
    const bool sends = expected || (run.Activity && run.Activity->Awaits(before.Begun));
    return sends && !run.Guard->UploadOutcome(before.Sends).Seen ? 10s : quiet;
  };
  for (Time last = run.Clock->now(); run.Clock->now() - last < patience();) {
    const guard::SendOutcome sent = run.Guard->UploadOutcome(before.Sends);
    if (sent.Refused) return fail(notTaken(run, before, sent.Refused));
    if (sent.Waiting) last = run.Clock->now();
    if (run.Clock->now() >= end)
      return fail(
          NoUpload(i18n::T("the site didn't finish taking the file", "o site não terminou de receber o arquivo")));
    TRY(run.Sleep(100ms));
  }
  return {};
}

// Whether a dry run has held back the upload. Gives the page time to try it.
bool heldBack(const Run& run, size_t since) {
  constexpr Duration limit = 2s, reading = 500ms;  // the page reads the file first, which can't be noticed
  return ComesOfIt(
      run, limit, [&] { return triedToSend(run, since); }, reading);
}
Error waitsForSubmit() {
  return adapters::FieldError(adapters::FieldKind("upload_held_back"),
                              i18n::T("the site takes this file at once: it was held back until you submit",
                                      "o site recebe este arquivo na hora: ele ficou retido até você enviar"));
}
bool wasHeldBack(const Run& run, const FieldResult& field) {
  return std::ranges::any_of((*run.Permit)->Reviewed, [&](const FieldResult& reviewed) {
    return reviewed.FieldType == field.FieldType && reviewed.Label == field.Label &&
           reviewed.ErrKind == adapters::FieldKind("upload_held_back");
  });
}

// If the page's script is loaded after its form, it doesn't notice a file that was chosen before. So the file is chosen
// again until the page reacts, or has nothing under way that still could.
void untilNoticed(const Run& run, const std::function<bool()>& noticed, const std::function<void()>& again) {
  constexpr Duration hearing = 1s, soon = 5s, most = 15s;
  const Time end = run.Clock->now() + most;
  for (bool ahead = true; ahead && !ComesTrue(run, hearing, noticed) && run.Clock->now() < end && !run.Life.ended();) {
    ahead = run.Activity && run.Activity->Ahead(run.Life, soon);
    again();
  }
}

}  // namespace

Error fileNotKept(const Filler& filler, std::string_view id) {
  const auto field = filler.Element(id);
  const std::string said = field ? objectionTo(filler, *field) : "";
  return said.empty() ? NoUpload("file did not attach") : refusedFile(said);
}

// The element in which the page shows the file's name. It is looked up while the field still exists.
static std::optional<browser::Element> uploadBoxOf(const Filler& filler, const browser::Element& field) {
  static const std::string script = browser::PageScript(scripts::uploadBox);
  return field.CallElement(filler.Run.Life, script).value_or(std::nullopt);
}
static std::string textIn(const Filler& filler, const std::optional<browser::Element>& box) {
  static const std::string script = browser::PageScript("function () { return textOf(this) }");
  return box ? box->Call<std::string>(filler.Run.Life, script).value_or("") : "";
}
std::string besideFile(const Filler& filler, std::string_view id) {
  const auto field = filler.Element(id);
  return field ? textIn(filler, uploadBoxOf(filler, *field)) : "";
}

// Whether a label asks for a document other than the résumé.
static bool isOtherPaper(std::string_view label) {
  static const Pattern others(
      R"((?i)photo|foto|picture|bild|avatar|image|imagem|cover|letter|carta|anschreiben|motivation|certific|zeugnis|urkunde|)"
      R"(transcript|histórico|diploma|referen|portfolio|passport|passaporte|licen[cs]e)");
  // "(PDF, Word or picture)" only tells which kinds of files are accepted
  static const Pattern aside(R"(\([^()]*\))");
  return others.matches(aside.replaceAll(label, [](const Match&) { return std::string(); }));
}

// Whether a text contains the name of the file. Some pages write its ending apart.
static bool namesFile(std::string_view text, std::string_view name) {
  const auto together = [](std::string_view words) { return text::join(text::fields(words), ""); };
  return text::contains(together(text), together(name));
}

// The box in which the page asks for this file and nothing else. It gets the id of the question when the file is
// chosen: later contents of the box, such as a button to replace the file, aren't new questions.
static std::optional<browser::Element> placeOf(const Run& run, const browser::Element& field, const std::string& id) {
  static const std::string script = browser::PageScript(R"js(function (id) {
    const isOther = (/** @type {Element} */ part) =>
      part !== this && !part.matches('[data-ql-kind]') && (part.hasAttribute('data-ql-of') ? part.getAttribute('data-ql-of') !== id : usable(part));
    /** @type {HTMLElement} */
    let box = this;
    for (let outer = up(box); outer && !outer.matches(`form, main, body, ${DIALOG}`); outer = up(outer)) {
      if (deepAll(outer, `${FIELDS}, [data-ql-of]`).some(isOther)) break;
      box = outer;
    }
    return box;
  })js");
  return field.CallElement(run.Life, script, id).value_or(std::nullopt);
}

std::vector<GivenPlace> givenPlaces(const Filler& filler, const FillerState& state, const Control& control) {
  static const std::string script = browser::PageScript(R"js(id => {
    const field = byId(id);
    const alone = (/** @type {Element} */ box) => deepAll(box, FIELDS).every(part => part.matches('[type=file], select') || !usable(part));
    const places = field ? deepAll(document, '[data-ql-file]').filter(box => shown(box) && textOf(box) !== '') : [];
    return places.map(box => ({id: box.getAttribute('data-ql-file'), holds: around(box, field), alone: alone(box)}))
      .filter(({holds, alone}) => alone || !holds);
  })js");
  if (control.Kind != "file") return {};
  auto places = filler.Run.Tab.Call<std::vector<GivenPlace>>(filler.Run.Life, script, control.ID)
                    .value_or(std::vector<GivenPlace>());
  const std::string intent = state.describe(filler, control).Intent;
  std::erase_if(places, [&](GivenPlace& place) {
    const auto record = state.Records.InStep(place.ID);
    if (!record) return true;
    place.Record = *record;
    // The same place may ask for a letter next.
    place.Holds &= intent.empty() ? !isOtherPaper(control.Label) : intent == filler.Fields[*record].Intent;
    return false;
  });
  return places;
}

// Many pages have two places for the same résumé: one of them also fills in the form, or one is a button beside the
// field.
void onePlaceForResume(const FillerState& state, std::vector<Control>& controls) {
  static const Pattern fillsIn(
      R"((?i)auto-?fill|auto-?complete|pars(e|ing)|import|pre-?fill|fill (in|out)|save time|faster|easy apply|preench|poup|)"
      R"(autocomplet|rellen|ausf[üu]ll|[üu]bernehmen|schneller|automatisch)");
  std::vector<const Control*> places;
  for (const Control& control : controls)
    if (control.Kind == "file" && state.Answers.Describe(control).Intent == answers::IntentResume)
      places.push_back(&control);
  if (places.size() < 2) return;
  // the place that already has the file keeps it
  const auto filled = [&](const Control* one) { return state.Records.InStep(one->ID); };
  const auto fillsForm = [&](const Control* one) {
    const auto record = filled(one);
    const std::string before = record ? state.Records.At(*record).Shown : "";  // its text has changed since
    return fillsIn.matches(one->Label + " " + one->Help + " " + before);
  };
  const auto rank = [&](const Control* one) {
    return (filled(one) ? 16 : 0) + (fillsForm(one) ? 0 : 8) + (one->Required ? 4 : 0) + (one->Type == "zone" ? 0 : 2);
  };
  const Control* const best = *std::ranges::max_element(places, {}, rank);
  // When the form was filled in from one place, another one may appear that stores the file.
  const bool goesOn = filled(best) && fillsForm(best);
  std::set<std::string> others;
  for (const Control* one : places)
    if (one != best && (!goesOn || fillsForm(one))) others.insert(one->ID);
  std::erase_if(controls, [&](const Control& control) { return others.contains(control.ID); });
}

// The control for the résumé, if none is called so. Every employer wants it, under any name; other documents are named.
std::string resumePlace(const Filler& filler, const FillerState& state, const std::vector<Control>& controls) {
  static const Pattern more(
      R"((?i)\b(others?|additional|supporting|more|outr[oa]s?|otr[oa]s?|andere|weitere|autres?)\b)");
  std::vector<const Control*> unnamed;
  for (const Control& control : controls) {
    if (control.Kind != "file") continue;
    const std::string intent = state.Answers.Describe(control).Intent;
    if (intent == answers::IntentResume) return {};
    // A place that only fills in the form from a file counts too, if the form requires it.
    const bool isUnnamed = intent.empty() || (intent == answers::IntentIgnore && control.Required);
    if (isUnnamed && !isOtherPaper(control.Label)) unnamed.push_back(&control);
  }
  // An earlier step may have asked for it.
  const bool there = std::ranges::any_of(filler.Fields, [&](const FieldResult& field) {
    return field.Intent == answers::IntentResume && !text::isBlank(field.Value) &&
           std::ranges::none_of(unnamed, [&](const Control* one) {
             return state.Records.PlaceOf(one->ID) == size_t(&field - filler.Fields.data());
           });
  });
  if (there || unnamed.empty()) return {};
  const auto first = std::ranges::find_if(unnamed, [](const Control* one) { return !more.matches(one->Label); });
  return unnamed.size() == 1 ? unnamed.front()->ID : first == unnamed.end() ? std::string() : (*first)->ID;
}

// Sends the form of this control with its file, and waits until the site has received it.
template <class Send>
static Result<bool> handOver(const Run& run, const browser::Element& control, const SentBefore& before, Send send) {
  if (!run.Permit) return fail(waitsForSubmit());
  const auto form = TRY(run.Guard->AllowForm(run.Life, control));
  const Result<void> sent = send(form);
  const auto taken = sent ? awaitUpload(run, before, true) : sent;
  if (form) run.Guard->RevokeForm(run.Life, *form);
  TRY(taken);
  return true;
}

// What the review left blank and he has to answer yet: an answer that the form couldn't hold then is none.
static std::string stillOpen(const Run& run) {
  const std::vector<FieldResult>& reviewed = (*run.Permit)->Reviewed;
  const auto now = answers::AnswersNow(reviewed, run.Applicant.Profile, run.Applicant.Job);
  std::vector<std::string> labels;
  for (size_t i = 0; i < reviewed.size(); ++i) {
    const FieldResult& field = reviewed[i];
    const bool asked = field.Required && text::isBlank(field.Value) && field.FieldType != "file";
    if (asked && (!now[i].Answered || (!field.Err.empty() && now[i].Value == field.ErrAbout)))
      labels.push_back(field.Label);
  }
  return text::join(labels, "; ");
}

// Some pages send their form as soon as a file is chosen in it, and come back with what they have read there. Whether
// this one does. A form that asks for more than the file goes once, and as an application does: its site may keep it.
// `held`: how often the page had sent one before.
static Result<bool> sendAtOnce(Run& run, const browser::Element& input, const SentBefore& before, int held) {
  static const std::string sends = browser::PageScript(R"js(function () {
    const isOther = (/** @type {Element} */ field) =>
      field !== this && !field.matches('[type=submit], [type=button], [type=image]') && usable(field);
    if (!this.form || this.ownerDocument.defaultView.__qlHeldForm !== this.form) return '';
    return deepAll(this.form, FIELDS).some(isOther) ? 'with more' : 'alone';
  })js");
  const std::string goes = FormsHeldBack(run) > held ? input.Call<std::string>(run.Life, sends).value_or("") : "";
  const bool more = goes == "with more";
  if (goes.empty() || (more && run.Guard->HandedIn())) return false;
  if (more && run.Permit) {
    if (const std::string open = stillOpen(run); !open.empty())
      return fail(adapters::FieldError(
          adapters::FieldKind("upload_held_back"),
          i18n::Sprintf("the site takes this file at once: it was held back until you have answered {}",
                        "o site recebe este arquivo na hora: ele ficou retido até você responder {}", open)));
    if ((*run.Permit)->Gate) TRY((*run.Permit)->Gate(run.Adapter));
    run.SentItself = true;
  }
  return handOver(run, input, before,
                  [&](const auto& form) { return form ? SendHeldForm(run, *form) : Result<void>(); });
}

// Old pages take a file only when a button beside its field is clicked, and are loaded again. Returns whether there is
// such a button.
static Result<bool> handIn(Run& run, const browser::Element& input, const SentBefore& before, int held) {
  static const std::string script = browser::PageScript(scripts::uploadButton);
  const auto button = input.CallElement(run.Life, script).value_or(std::nullopt);
  if (!button) return sendAtOnce(run, input, before, held);
  return handOver(run, *button, before, [&](const auto&) { return Click(run.Life, *button); });
}

// Some sites ask in a dialog what kind of document the file is, and the form can't be used before that is answered.
// `place` is the field whose list has asked for it before.
static bool tellKind(const Run& run, bool resume, const std::string& place = "") {
  static const std::string script = browser::PageScript(scripts::paperKind);
  const auto button = run.Tab.CallElement(run.Life, script, resume, place).value_or(std::nullopt);
  return button && Click(run.Life, *button);
}

static std::string_view paperOf(const Option& kind) { return answers::Classify("file", {kind.Label}); }

bool asksKindOfPaper(const Control& control) {
  return std::ranges::find(control.Options, answers::IntentResume, paperOf) != control.Options.end();
}

answers::Value kindOfPaper(const Filler& filler, const FillerState& state, const Control& control) {
  static const std::string holds = browser::PageScript("function (id) { return this.contains(byId(id)) }");
  // The list of the page's files, each with its kind.
  static const std::string names = browser::PageScript(R"js(function (file) {
    for (let box = up(this); box && deepAll(box, FIELDS).filter(usable).length < 2; box = up(box))
      if (textOf(box).includes(file)) return true;
    return false;
  })js");
  if (control.Kind != "select" || control.Multiple || !asksKindOfPaper(control)) return {};
  const Context& life = filler.Run.Life;
  const auto isAbout = [&](const FieldResult& file, const std::string& field) {
    const auto place = filler.Element(field), list = filler.Element(control.ID);
    const auto box = place ? uploadBoxOf(filler, *place) : std::nullopt;
    return (box && box->Call<bool>(life, holds, control.ID).value_or(false)) ||
           (list && list->Call<bool>(life, names, file.Value).value_or(false));
  };
  for (size_t place = state.Records.StepStart(); place < filler.Fields.size(); ++place) {
    const FieldResult& file = filler.Fields[place];
    if (file.FieldType != "file" || file.Intent.empty() || text::isBlank(file.Value)) continue;
    const auto kind = std::ranges::find(control.Options, file.Intent, paperOf);
    if (kind != control.Options.end() && isAbout(file, state.Records.At(place).Control))
      return {.Text = kind->Label, .Source = "profile"};
  }
  return {};
}

// The kinds of files that the page accepts at this place, if the file isn't one of them.
static std::string takesOnly(const Run& run, const browser::Element& element, std::string_view name) {
  static const std::string script = browser::PageScript(R"js(function (ending) {
    const kinds = (this.getAttribute('accept') || '').toLowerCase();
    return !!kinds && !kinds.includes('*') && !kinds.includes(ending === 'docx' ? 'wordprocessing' : ending) &&
      !kinds.includes('.' + ending) ? kinds : '';
  })js");
  const std::string ending = text::lower(name.substr(name.rfind('.') + 1));
  return element.Call<std::string>(run.Life, script, ending).value_or("");
}

namespace {

// Puts a file into a file field of the page.
class Delivery {
 public:
  Delivery(const Filler& filler, const Control& control, const browser::Element& place, std::string file)
      : filler_(filler), id_(control.ID), isZone_(control.Type == "zone"), place_(place), file_(std::move(file)) {}

  std::string Name() const { return std::filesystem::path(file_).filename().string(); }
  // Whether the page shows the name of the file. The site may remove or empty the field when it has the file.
  bool Shows() const { return namesFile(says(), Name()); }
  const browser::Element& Input() const { return input_; }  // the field that got the file

  // Chooses the file, and waits until the page has noticed it.
  Result<void> Attach(bool resume) {
    static const std::string showsFile = browser::PageScript("function () { return seen(this) }");
    const std::string before = says();
    if (filler_.Spec.ByLooks) (void)tellKind(run_, resume, id_);
    TRY(choose());
    // A dialog may have opened that asks for both documents.
    static const std::string id = browser::PageScript("function () { return idOf(this) }");
    if (isZone_ && filler_.Spec.ByLooks)
      (void)tellKind(run_, resume, input_.Call<std::string>(run_.Life, id).value_or(""));
    TRY(awaitFile(resume));
    if (input_.Call<bool>(run_.Life, showsFile).value_or(true)) return {};
    untilNoticed(
        run_, [&] { return wasNoticed(before); }, [&] { chooseAgain(); });
    return {};
  }
  const SentBefore& Before() const { return before_; }
  // Closes the dialog that has opened for the file, because the form behind it can't be used.
  void LeaveDialog() const {
    static const std::string script = browser::PageScript(R"js(function (place) {
      const dialog = nearest(this, DIALOG);
      const buttons = dialog && !around(dialog, byId(place)) ? deepAll(dialog, 'button, [role=button], a') : [];
      return buttons.find(button => shown(button) && GOES_BACK.test(wordsOn(button))) || null;
    })js");
    if (const auto back = input_.CallElement(run_.Life, script, id_).value_or(std::nullopt))
      (void)Click(run_.Life, *back);
  }

 private:
  std::string says() const { return textIn(filler_, box_); }
  bool holds() const {
    return input_.Call<bool>(run_.Life, "function () { return this.files?.length > 0 }").value_or(false);
  }

  Result<void> choose() {
    if (!isZone_) return place_.SetFiles(run_.Life, {file_});
    input_ = TRY(chooseInZone());
    // so that it isn't taken for another question
    (void)input_.Call(run_.Life, "function () { this.setAttribute('data-ql-skip', '') }");
    return {};
  }
  // For areas on which files are dropped: their field is elsewhere, or is created only by the click.
  Result<browser::Element> chooseInZone() const {
    static const std::string menu = browser::PageScript(scripts::uploadMenu);
    static const std::string field = browser::PageScript(
        "() => deepAll(document, 'input[type=file]').find(one => !one.hasAttribute('data-ql-of') && usable(one)) "
        "|| null");
    const auto opensMenu = [&] { return run_.Tab.CallElement(run_.Life, menu).value_or(std::nullopt).has_value(); };
    // Of such an area, only the button in it may react to clicks.
    static const std::string button = browser::PageScript(R"js(function () {
      const buttons = this.matches('button, a, [role=button]') ? [] : deepAll(this, 'button, a, [role=button]').filter(seen);
      return (buttons.length === 1 && buttons[0]) || this;
    })js");
    const auto opener = place_.CallElement(run_.Life, button).value_or(std::nullopt);
    auto chosen = (opener ? *opener : place_).ChooseFiles(run_.Life, {file_}, opensMenu);
    if (chosen || !chosen.error().is(browser::ErrNoChooser)) return chosen;
    // The click has opened a menu, or has created the field itself.
    if (const auto entry = TRY(run_.Tab.CallElement(run_.Life, menu))) chosen = entry->ChooseFiles(run_.Life, {file_});
    if (chosen) return chosen;
    auto brought = TRY(run_.Tab.CallElement(run_.Life, field));
    if (!brought) return chosen;
    TRY(brought->SetFiles(run_.Life, {file_}));
    return std::move(*brought);
  }

  Result<void> awaitFile(bool resume) const {
    const Time end = run_.Clock->now() + UploadMost;
    const auto isThere = [&] {
      if (holds() || Shows() || wasSent()) return true;
      if (filler_.Spec.ByLooks) (void)tellKind(run_, resume);
      return false;
    };
    while (!ComesTrue(run_, Upload, isThere)) {
      // the page shows the file's name when it has it
      const bool busy = run_.Activity && run_.Activity->Ahead(run_.Life, 1s);
      if (!busy || run_.Clock->now() >= end) return fail(notTaken(run_, before_, std::nullopt));
    }
    return {};
  }

  // Whether the file was sent. The page may remove it from its field without showing anything there.
  bool wasSent() const {
    return run_.Guard &&
           (run_.Guard->UploadOutcome(before_.Sends).Seen || run_.Guard->BlockedFiles() > before_.BlockedFiles);
  }

  bool wasNoticed(std::string_view before) const {
    const bool there = input_.Call<bool>(run_.Life, "function () { return this.isConnected }").value_or(false);
    return !there || !holds() || says() != before ||
           (run_.Guard && (run_.Guard->Sends() > before_.Sends || triedToSend(run_, before_.Blocked)));
  }
  void chooseAgain() const {
    static const std::string drawn = browser::PageScript("function () { return standIn(this) }");
    // choosing the same file again wouldn't count as a change
    (void)input_.Call(run_.Life, "function () { this.value = '' }");
    // Some pages only notice the file if it was chosen with their own button.
    const auto button = input_.CallElement(run_.Life, drawn).value_or(std::nullopt);
    if (!button || !button->ChooseFiles(run_.Life, {file_})) (void)input_.SetFiles(run_.Life, {file_});
  }

  const Filler& filler_;
  const Run& run_ = filler_.Run;
  const std::string id_;
  const bool isZone_;
  const browser::Element place_;
  const std::string file_;
  browser::Element input_ = place_;
  const std::optional<browser::Element> box_ = uploadBoxOf(filler_, place_);
  const SentBefore before_ = sentBefore(run_);
};

}  // namespace

bool cameBackWithout(const Filler& filler, const FillerState& state, std::string_view file) {
  static const std::string stands =
      browser::PageScript("place => first(`[data-ql-file=\"${CSS.escape(place)}\"]`) !== null");
  const Run& run = filler.Run;
  const auto carried = state.Carried.find(std::string(file));
  return carried != state.Carried.end() && run.Guard->HasFileGoneAlong(carried->second.Sends) &&
         !run.Tab.Call<bool>(run.Life, stands, carried->second.Place).value_or(true);
}

// Whether the form already has this file: in this field, or from another place or an earlier step.
static bool hasFile(Filler& filler, const FillerState& state, const Control& control, const Delivery& delivery,
                    const std::optional<browser::Element>& place) {
  const std::string name = delivery.Name();
  const auto isIt = [&](const FieldResult& field) {
    return field.FieldType == "file" && field.Source == "profile" && field.Value == name && field.Err.empty();
  };
  const FieldResult* const earlier = filler.FieldOf(control.ID);
  const bool has = earlier ? earlier->Value == name && delivery.Shows()
                           : std::ranges::any_of(filler.Fields, isIt) && namesFile(textIn(filler, place), name);
  return has && !cameBackWithout(filler, state, name);
}

FieldResult fillFile(Filler& filler, FillerState& state, const Control& control, FieldResult field, Kept& kept) {
  Run& run = filler.Run;
  const bool resume = field.Intent == answers::IntentResume;
  if (!resume && field.Intent != answers::IntentCoverLetterFile) return Filler::Skipped(std::move(field));
  const std::string& file = resume ? run.Applicant.ResumePath : run.Applicant.CoverLetterPath;
  run.Progress("uploading", field.Label);
  if (file.empty()) return Filler::Skipped(std::move(field));
  const auto element = filler.Element(control.ID);
  if (!element) return Filler::Skipped(std::move(field), element.error());
  Delivery delivery(filler, control, *element, file);
  const std::string name = delivery.Name();
  if (const std::string kinds = takesOnly(run, *element, name); !kinds.empty())
    return Filler::Skipped(std::move(field), NoUpload(fmt::format("the form takes only {}", kinds)));

  filler.Expect(control, field, name);
  const bool watched = run.Guard && filler.Spec.ByLooks;
  auto uploads = watched ? run.Guard->AllowUploads(element->FormAction(run.Life).value_or("")) : nullptr;
  const auto place = placeOf(run, *element, control.ID);
  if (hasFile(filler, state, control, delivery, place)) return Filler::Filled(std::move(field), name, "profile");
  if (place) (void)place->Call(run.Life, "function (id) { this.setAttribute('data-ql-file', id) }", control.ID);
  if (const auto attached = delivery.Attach(resume); !attached)
    return Filler::Skipped(std::move(field), attached.error());

  const SentBefore& before = delivery.Before();
  const auto handed = watched ? handIn(run, delivery.Input(), before, state.HeldBack) : false;
  if (!handed && run.Permit) return Filler::Skipped(std::move(field), handed.error());
  if (!handed) {
    field.Fail(handed.error());
    delivery.LeaveDialog();
  }
  kept.BySite = handed.value_or(true);  // the page may show the file's name anywhere
  if (kept.BySite)
    state.Carried.erase(name);
  else if (watched)
    state.Carried.insert_or_assign(name, Carried{control.ID, before.Sends});
  if (kept.BySite || !watched) return Filler::Filled(std::move(field), name, "profile");
  if (run.Permit) {
    if (const auto done = awaitUpload(run, before, wasHeldBack(run, field)); !done)
      return Filler::Skipped(std::move(field), done.error());
  } else if (heldBack(run, before.Blocked)) {
    field.Fail(waitsForSubmit());
  }
  if (field.Err.empty())
    state.Files.push_back({.Control = control.ID,
                           .Input = delivery.Input(),
                           .File = file,
                           .Before = before,
                           .Allowed = std::move(uploads)});
  return Filler::Filled(std::move(field), name, "profile");
}

// Whether the guard has refused the upload of a file that isn't in its field any more either.
static bool isNowhere(const Run& run, const Taken& file) {
  return run.Guard->BlockedFiles() > file.Before.BlockedFiles && !run.Guard->UploadOutcome(file.Before.Sends).Seen &&
         !file.Input
              .Call<bool>(
                  run.Life,
                  "function () { return this.isConnected && !this.matches(':disabled') && this.files.length > 0 }")
              .value_or(false);
}

// Uploads a file again that was refused. If it is sent to the form's own address, the guard can only tell it from an
// application when his answers are in the form.
static Result<void> sendAgain(const Run& run, const Taken& file) {
  // choosing the same file again wouldn't count as a change
  (void)file.Input.Call(run.Life, "function () { this.value = '' }");
  if (file.Input.SetFiles(run.Life, {file.File})) TRY(awaitUpload(run, file.Before, true));
  if (!isNowhere(run, file)) return {};
  return fail(NoUpload(i18n::T("the page wanted to send this file where it may not, and it was held back",
                               "a página queria enviar este arquivo para onde não pode, e ele ficou retido")));
}

void awaitFiles(Filler& filler, FillerState& state) {
  // How long pages check a file before they remove it from its field, and then before they send it. This is real time,
  // whatever the run's clock says.
  constexpr Duration taking = 600ms, sending = 3s, most = 60s;
  static const Pattern busy(R"((?i)\b(uploading|enviando|carregando|subiendo|cargando)\b)");
  const Run& run = filler.Run;
  for (const Taken& file : std::exchange(state.Files, {})) {
    FieldResult* field = filler.FieldOf(file.Control);
    if (!field || field->Source == "skipped") continue;
    const auto begun = [&] {
      return run.Permit ? run.Guard->UploadOutcome(file.Before.Sends).Seen : triedToSend(run, file.Before.Blocked);
    };
    const auto maySend = [&] {
      const auto passed = std::chrono::steady_clock::now() - file.Since;
      if (passed < taking) return true;
      // the page says that it is still busy
      if (passed < most && busy.matches(besideFile(filler, file.Control))) return true;
      if (passed >= sending) return false;
      const auto input = filler.Element(file.Control);
      return !input || !input->Call<bool>(run.Life, "function () { return this.files?.length > 0 }").value_or(false);
    };
    while (!begun() && maySend())
      if (!run.AwaitChange()) return;
    const bool nowhere = run.Permit && isNowhere(run, file);
    if (!begun() && !nowhere) continue;
    if (!run.Permit)
      field->Fail(waitsForSubmit());
    else if (const auto done = nowhere ? sendAgain(run, file) : awaitUpload(run, file.Before, false); !done) {
      *field = Filler::Skipped(std::move(*field), done.error());
      if (nowhere) state.Records.Part(size_t(field - filler.Fields.data()));  // the field may have gone or be disabled
    }
  }
}

}  // namespace quillon::forms
