#include "answers/wording.h"
#include "base/text.h"
#include "base/written.h"
#include "forms/amounts_internal.h"
#include "forms/filler_internal.h"
#include "forms/phones_internal.h"
#include "forms/typing_internal.h"

namespace quillon::forms {

// Whether the page shows the typed text. Some pages turn it into capitals.
bool sameText(std::string_view shown, std::string_view wanted) {
  const auto plain = [](std::string_view text) {
    const std::string lines = text::replaceAll(text, "\r\n", "\n");
    return std::string(text::trim(lines));
  };
  return text::equalFold(plain(shown), plain(wanted));
}

bool sameContent(std::string_view shown, std::string_view wanted) {
  const auto content = [](std::string_view text) {
    std::string letters;
    const std::string plain = answers::Normalize(text);
    for (const auto word : text::fields(plain))
      if (word != "https" && word != "http" && word != "www") letters += word;
    std::ranges::sort(letters);
    return letters;
  };
  return sameText(shown, wanted) || showsAmount(shown, std::string(wanted)) || content(shown) == content(wanted);
}

bool showsChoice(const std::string& shown, std::string_view choice, const std::string& left) {
  if (!shown.empty() && shown == left) return true;
  if (showsDialCode(shown, dialCodeIn(choice, false))) return true;
  // If the text was in the field itself before, the words around it aren't the answer.
  const std::string whole = answers::Normalize(choice);
  if (left.starts_with(whole) && !shown.starts_with(whole)) return false;
  return std::ranges::all_of(text::split(choice, ", "), [&](std::string_view part) {
    const std::string normal = answers::Normalize(part);
    return normal.empty() || answers::HasPhrase(shown, normal);
  });
}

bool showsOptions(const Control& control, std::string_view labels) {
  size_t length = 0;
  for (const Option& option : control.Options) {
    if (!option.Checked) continue;
    if (!text::contains(labels, option.Label)) return false;
    length += (length ? 2 : 0) + option.Label.size();
  }
  return length == labels.size();
}

std::vector<std::string> typingChunks(std::string_view text) {
  constexpr size_t Short = 160, Words = 12;
  const std::u32string runes = text::runes(text);
  const size_t least = runes.size() <= Short ? 1 : Words;
  std::vector<std::string> chunks;
  size_t start = 0;
  for (size_t at = 1; at < runes.size(); ++at)
    if (at - start >= least && (least == 1 || text::isSpace(runes[at]))) {
      chunks.push_back(text::fromRunes(std::u32string_view(runes).substr(start, at - start)));
      start = at;
    }
  if (!runes.empty()) chunks.push_back(text::fromRunes(std::u32string_view(runes).substr(start)));
  return chunks;
}

namespace {

// Types one character with a key press.
Result<void> pressKey(const Run& run, std::string_view character) {
  const char letter = character.size() == 1 ? character[0] : '\0';
  if (letter >= '0' && letter <= '9') return run.Tab.Press(run.Life, browser::Digit(letter - '0'));
  const int number = std::isalpha(static_cast<unsigned char>(letter)) ? std::toupper(letter) : letter == ' ' ? 32 : 0;
  return run.Tab.Press(run.Life, {character, "", number, character});
}

}  // namespace

Result<void> pressKeys(const Run& run, std::string_view text) {
  for (const char32_t letter : text::runes(text)) TRY(pressKey(run, text::fromRunes({&letter, 1})));
  return {};
}

bool pressEnterIn(const Run& run, const std::string& id) {
  static const std::string script = browser::PageScript(R"js(id => {
    const field = byId(id), form = field && nearest(field, 'form');
    const hold = event => { event.preventDefault(); event.stopImmediatePropagation(); };
    form?.addEventListener('submit', hold, true);
    setTimeout(() => form?.removeEventListener('submit', hold, true), 500);
    return !!field && !field.getAttribute('aria-activedescendant');
  })js");
  return run.Tab.Call<bool>(run.Life, script, id).value_or(false) && bool(run.Tab.Press(run.Life, browser::Enter));
}

Result<void> Filler::Insert(std::string_view text, bool keys) {
  if (keys && Run.Guard) Run.Guard->LooksUp(text);
  if (Run.Pace.KeyMax <= 0s && !keys) return Run.Tab.InsertText(Run.Life, text);
  static const std::string focused = browser::PageScript(scripts::focusedElement);
  const auto element = TRY(Run.Tab.CallElement(Run.Life, focused));
  bool first = true;
  for (const std::string& chunk : typingChunks(text)) {
    if (element && !std::exchange(first, false)) {
      const auto has = TRY(element->Call<bool>(Run.Life, scripts::hasFocus));
      if (!has) TRY(element->Focus(Run.Life));
    }
    TRY(keys && text::characters(chunk) == 1 ? pressKey(Run, chunk) : Run.Tab.InsertText(Run.Life, chunk));
    TRY(Pause(Run, Run.Pace.KeyMin, Run.Pace.KeyMax));
  }
  return {};
}

void Filler::ClearText(const browser::Element& element) {
  if (element.SelectText(Run.Life)) (void)Run.Tab.Press(Run.Life, browser::Backspace);
}

// Some fields show a formatted amount, and are replaced by another field as soon as one types.
static std::optional<browser::Element> inItsPlace(const Run& run, const browser::Element& element) {
  static const std::string script = browser::PageScript(R"js(function () {
    const active = /** @type {any} */ (this.getRootNode()).activeElement;
    return active && !rendered(this) && active.matches('input') && up(this)?.contains(active) ? active : null;
  })js");
  return element.CallElement(run.Life, script).value_or(std::nullopt);
}

// Types the text with single keys. `leave` leaves the field, and tells whether it has taken the text.
static Result<bool> pressInto(const Run& run, const browser::Element& element, std::string_view text,
                              const std::function<Result<bool>()>& leave) {
  TRY(element.Focus(run.Life));
  TRY(pressKeys(run, text));
  if (TRY(leave())) return true;
  // Some fields add all signs themselves, and jump to the next part when one is typed.
  const std::string digits = text::digitsOf(text);
  if (digits.size() == text.size() || std::ranges::any_of(text::runes(text), text::isLetter)) return false;
  TRY(Click(run.Life, element));
  TRY(pressKeys(run, digits));
  return leave();
}

Result<void> Filler::TypeInto(const browser::Element& element, std::string_view text, const Control& control,
                              const Typing& how) {
  static const std::string begin = browser::PageScript(scripts::beginTyping);
  static const std::string finish = browser::PageScript(scripts::finishTyping);
  const Same equal = how.Equal ? how.Equal : sameText;
  // The page may format the text. That is checked now, because a moment later it could have entered a different text.
  const auto same = [&](const std::string& shown, std::string_view text) {
    if (!equal(shown, text)) return false;
    state_->Typed = {control.ID, shown};
    return true;
  };
  auto before = TRY(element.Call<std::optional<std::string>>(Run.Life, begin, control.ID, control.Kind));
  if (!before) {
    if (const auto other = inItsPlace(Run, element)) return TypeInto(*other, text, control, how);
    TRY(element.Focus(Run.Life));
    before = Read(control);
  }
  std::string& shown = *before;
  if (shown == text) return {};
  if (!shown.empty()) {
    ClearText(element);
    // Number fields with buttons can't be empty: a 7 typed behind their "0" would give "07".
    if (!text::digitsOf(Read(control)).empty()) (void)element.SelectText(Run.Life);
  }
  TRY(Insert(text, how.Keys));
  shown = TRY(element.Call<std::string>(Run.Life, finish, control.ID, control.Kind, how.Leave));
  if (same(shown, text)) return {};
  if (same(shown = Read(control), text)) return {};  // some pages format the text a moment later

  // The page wouldn't draw the same text again, and so could show one thing and send another.
  TRY(element.Call(Run.Life, scripts::setValue, ""));
  TRY(element.Call(Run.Life, scripts::setValue, text));
  if (how.Leave) {  // a page that empties the field would do it again
    TRY(element.Focus(Run.Life));
    TRY(element.Blur(Run.Life));
  }
  if (same(shown = Read(control), text)) return {};
  // Until then the field may show its notation: "dd.mm.yyyy".
  const bool isBlank = text::isBlank(shown) || (text::digitsOf(shown).empty() && !text::digitsOf(text).empty());
  if (!isBlank || text::characters(text) > 30) return fail(NotKept(shown));
  // Some fields that format their text only react to keys.
  const auto leave = [&]() -> Result<bool> {
    shown = TRY(element.Call<std::string>(Run.Life, finish, control.ID, control.Kind, how.Leave));
    return same(shown, text);
  };
  return TRY(pressInto(Run, element, text, leave)) ? Result<void>() : fail(NotKept(shown));
}

static std::string saidAgainst(const Filler& filler, const browser::Element& element) {
  static const std::string script = browser::PageScript(scripts::objection);
  return element.Call<std::string>(filler.Run.Life, script).value_or("");
}

std::string objectionTo(const Filler& filler, const browser::Element& element) {
  std::string said;
  (void)ComesOfIt(filler.Run, 300ms, [&] { return (said = saidAgainst(filler, element)).empty(); });
  return said;
}

namespace {

// What a field shows after it was left; nothing if the page has drawn it again.
struct Left {
  std::string Shown, Said;  // Said: the error message
  static void fields(auto& self, auto&& field) {
    field("shown", self.Shown);
    field("said", self.Said);
  }
};
std::optional<Left> leftIn(const Run& run, const Control& control) {
  static const std::string script =
      formScript("(id, kind) => byId(id) && {shown: shownIn(byId(id), kind), said: objection.call(byId(id))}",
                 {fmt::format("const objection = {};", scripts::objection)});
  return run.Tab.Call<std::optional<Left>>(run.Life, script, control.ID, control.Kind).value_or(std::nullopt);
}

}  // namespace

Result<void> typeOneOf(Filler& filler, const browser::Element& element, const std::vector<std::string>& writings,
                       const Control& control, const Filler::Typing& how) {
  const bool strange = filler.Spec.ByLooks && how.Leave;
  const bool marked = strange && !saidAgainst(filler, element).empty();  // there was an error message before any answer
  const auto type = [&](const std::string& writing) -> Result<void> {
    TRY(filler.TypeInto(element, writing, control, how));
    if (!strange) return {};
    const std::optional<Left> left = leftIn(filler.Run, control);
    const std::string said = marked || !left || left->Said.empty() ? "" : objectionTo(filler, element);
    // The field was drawn again, and is checked when the form is read next.
    if (!left || (!said.empty() && !filler.Element(control.ID))) return {};
    if (!(how.Equal ? how.Equal : sameText)(left->Shown, writing)) return fail(NotKept(left->Shown));
    return said.empty() ? Result<void>() : fail(Refused(said));
  };
  Result<void> typed = fail(TooLong(writings.front()));
  for (const std::string& writing : writings) {
    // Numbers and addresses would be wrong if they were cut off. Other texts may be shortened.
    const bool fits = control.MaxLength <= 0 || text::characters(writing) <= size_t(control.MaxLength);
    if (!typed && fits && !filler.Run.Life.ended()) typed = type(writing);
  }
  return typed;
}

Result<void> Filler::TypeAndEnter(const browser::Element& element, std::string_view text, const Control& control) {
  TRY(element.Focus(Run.Life));
  ClearText(element);
  TRY(Insert(text));
  TRY(Run.Tab.Press(Run.Life, browser::Enter));
  std::string shown;
  if (ComesOfIt(Run, 500ms, [&] { return sameText(shown = Read(control), text); })) {
    (void)element.Blur(Run.Life);
    if (sameText(shown = Read(control), text)) return {};
  }
  return fail(NotKept(shown));
}

}  // namespace quillon::forms
