// Lists that the page draws itself: they show their options only when they are opened, or only when one searches.
#include "answers/amounts.h"
#include "answers/intents.h"
#include "answers/options.h"
#include "answers/wording.h"
#include "base/text.h"
#include "forms/filler_internal.h"

namespace quillon::forms {

namespace {

constexpr Duration AfterClearing = 1500ms;

struct Combobox {
  Filler& filler;
  const Control& control;
  const browser::Element element;
  const std::string intent;
  std::vector<Option> options = {};
  // A list behind a button takes no text: it would go into whatever field has the focus.
  const bool searchable =
      element.Matches(filler.Run.Life, "input, textarea, [contenteditable]:not([contenteditable=false])")
          .value_or(false);

  int fitting(std::string_view value) const {
    if (value.empty()) return -1;
    return isPlace(intent)
               ? answers::ChoosePlace(value, filler.Known().Profile().Basics.Location, answers::Labels(options))
               : answers::Choose(intent, value, answers::Labels(options), control.Label);
  }

  // Types what is wanted, and waits for an option that fits. What shows at first may still be the list from before, or
  // only a part of the new one.
  int search(std::string_view value) {
    if (!searchable) return -1;
    if (!filler.Insert(isPlace(intent) ? answers::CityOf(value) : std::string(value))) return -1;
    const std::vector<std::string> before = answers::Labels(options);
    std::vector<std::string> last = before;
    int pick = -1, same = 0;
    (void)ComesTrue(filler.Run, SuggestionsShow, [&] {
      options = filler.WaitOptions(control.ID, "", 0s);
      pick = fitting(value);
      std::vector<std::string> now = answers::Labels(options);
      same = now == last ? same + 1 : 0;
      last = std::move(now);
      return pick >= 0 || (same >= 10 && !last.empty() && last != before);
    });
    return pick;
  }

  void clear() const {
    if (searchable) filler.ClearText(element);
  }
  void clearAndClose() const {
    clear();
    (void)filler.Run.Tab.Press(filler.Run.Life, browser::Escape);
  }

  Result<void> choose(const Option& option) const {
    const std::string wanted = answers::Normalize(option.Label), before = answers::Normalize(filler.Read(control));
    if (auto clicked = filler.Click(option.Click); !clicked) {
      clearAndClose();
      return fail("pick option: {}", clicked.error());
    }
    const bool kept = ComesTrue(filler.Run, ChoiceShows, [&] {
      const std::string after = answers::Normalize(filler.Read(control));
      if (!wanted.empty() && answers::HasPhrase(after, wanted)) return true;
      return !after.empty() && after != before && text::contains(wanted, after);  // some show it shortened
    });
    if (kept || !filler.Element(control.ID)) return {};  // drawn anew: the next look at the form tells
    return fail("selection {} did not stick", text::quoted(option.Label));
  }
};

}  // namespace

FieldResult fillCombo(Filler& filler, const Control& control, FieldResult field) {
  auto element = filler.Element(control.ID);
  if (!element) return Filler::Skipped(std::move(field), element.error().text());
  Combobox box{filler, control, std::move(*element), field.Intent};
  const answers::Value known = filler.Want(field, control);
  std::string source = known.Source;
  box.options = filler.OpenCombo(box.element, control);
  field.Options = answers::OptionLabels(box.options);

  int pick = box.fitting(known.Text);
  const bool searched = pick < 0 && known;
  if (searched) pick = box.search(known.Text);
  if (pick < 0 && filler.MayAsk(field)) {
    if (searched) {
      box.clear();
      box.options = filler.WaitOptions(control.ID, "", AfterClearing);
    }
    const std::vector<std::string> labels = answers::Labels(box.options);
    if (const std::string answer = labels.empty() ? "" : filler.Ask(field, labels, control); !answer.empty()) {
      pick = answers::ChooseOption(answer, labels);
      source = "llm";
      if (pick < 0) field.Err = noOption(answer);
    }
  }
  if (pick < 0) {
    box.clearAndClose();
    field.NeedsReview = field.NeedsReview || answers::Unmatched(known.Text, control, field);
    return Filler::Skipped(std::move(field));
  }
  const Option option = box.options[pick];
  if (auto chosen = box.choose(option); !chosen) return Filler::Skipped(std::move(field), chosen.error().text());
  return Filler::Filled(std::move(field), option.Label, source);
}

}  // namespace quillon::forms
