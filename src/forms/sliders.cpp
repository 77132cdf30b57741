// Moves sliders that the page draws itself. Some only react to keys and some only to the mouse, and few stop at every
// number.
#include <cmath>

#include "answers/options.h"
#include "forms/filler_internal.h"
#include "forms/sliders_internal.h"

namespace quillon::forms {
namespace {

struct Handle {
  std::string ID, Keys;        // the element that is dragged, and the one that takes the keys
  std::string Word;            // the name of its present position: "often"
  std::vector<double> Stands;  // its present number; if several numbers are possible, all of them
  double Pixel = 0;            // by how much a pixel moves it; 0 if unknown
  bool Thousands = false;      // the slider counts in thousands
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("keys", self.Keys);
    field("word", self.Word);
    field("stands", self.Stands);
    field("pixel", self.Pixel);
    field("thousands", self.Thousands);
  }
};

std::vector<Handle> handlesOf(const Filler& filler, const browser::Element& element) {
  static const std::string script = browser::PageScript(scripts::sliderHandles);
  return element.Call<std::vector<Handle>>(filler.Run.Life, script).value_or(std::vector<Handle>());
}

// Moves one handle to a number.
class Moving {
 public:
  Moving(const Filler& filler, const browser::Element& element, size_t nth, double goal)
      : filler_(filler), element_(element), nth_(nth), goal_(goal) {}

  bool toGoal() {
    const std::vector<Handle> all = handles();
    if (nth_ >= all.size()) return false;
    auto handle = filler_.Element(all[nth_].ID);
    if (!handle) return false;
    // If the number only stands beside the handle, it is known after the first move.
    if (look(all[nth_]) && now_ == goal_) return true;
    const bool up = !known() || now_ < goal_;
    focus(all[nth_]);
    const double before = now_;
    const bool hears = press(up) && known();
    const double step = std::abs(now_ - before);
    if (hears && std::abs(goal_ - now_) <= step * MostKeys) return byKeys();
    drag(*handle, all[nth_].Pixel);
    if (now_ != goal_) focus(all[nth_]);
    return now_ == goal_ || byKeys();
  }
  // The positions at which the handle stops, from first to last, with their names. Empty if they have none.
  std::vector<std::pair<double, std::string>> stops() {
    constexpr size_t most = 20;  // with more positions, the names are numbers
    std::vector<std::pair<double, std::string>> found;
    const auto word = [&] {
      const std::vector<Handle> all = handles();
      return nth_ < all.size() ? all[nth_].Word : "";
    };
    const std::vector<Handle> all = handles();
    if (nth_ >= all.size() || !look(all[nth_])) return {};
    focus(all[nth_]);
    // it may have no name as long as nobody has moved it
    if (word().empty() && press(true) && word().empty()) return {};
    for (size_t presses = 0; presses < most && press(false);) ++presses;
    do found.emplace_back(now_, word());
    while (found.size() < most && press(true));
    return found.size() < most ? found : std::vector<std::pair<double, std::string>>();
  }
  // Whether the handle has moved past the number without stopping there.
  bool skipsGoal() const { return moved_ && skips_; }

 private:
  static constexpr int MostKeys = 60, MostPulls = 24;

  std::vector<Handle> handles() const { return handlesOf(filler_, element_); }
  bool known() const { return place_.has_value(); }
  // Finds out which of the numbers around the handle is its own: the last one that changes with it. It is counted from
  // the end, because the numbers at the ends of a bar may disappear while a handle is near.
  bool look(const Handle& handle) {
    const std::vector<double>& stands = handle.Stands;
    if (stands.size() == 1) place_ = 1;
    const size_t common = last_.empty() ? 0 : std::min(stands.size(), last_.size());
    for (size_t i = 1; !place_ && i <= common; ++i)
      if (stands[stands.size() - i] != last_[last_.size() - i]) place_ = i;
    last_ = stands;
    if (place_ && *place_ <= stands.size()) now_ = stands[stands.size() - *place_];
    return place_.has_value();
  }
  // Waits until the handle has moved. False if it doesn't.
  bool follows(Duration limit) {
    const double before = now_;
    const bool wasKnown = known();
    const bool moves = ComesOfIt(filler_.Run, limit, [&] {
      const std::vector<Handle> all = handles();
      return nth_ < all.size() && look(all[nth_]) && (now_ != before || !wasKnown);
    });
    moved_ = moved_ || moves;
    return moves;
  }
  void focus(const Handle& handle) const {
    if (const auto listens = filler_.Element(handle.Keys)) (void)listens->Focus(filler_.Run.Life);
  }
  bool press(bool up) {
    constexpr browser::Key on{"ArrowRight", "ArrowRight", 39, ""}, back{"ArrowLeft", "ArrowLeft", 37, ""};
    return filler_.Run.Tab.Press(filler_.Run.Life, up ? on : back) && follows(ChoiceShows);
  }
  bool byKeys() {
    const bool up = now_ < goal_;
    const auto isBefore = [&] { return up ? now_ < goal_ : now_ > goal_; };
    for (int presses = 0; presses < MostKeys && isBefore() && !skips_; ++presses) skips_ = !press(up);
    skips_ = skips_ || (!isBefore() && now_ != goal_);
    return now_ == goal_;
  }
  void drag(const browser::Element& handle, double pixel) {
    double side = 0, from = 0, then = now_;
    int pulls = 0;
    (void)handle.Drag(filler_.Run.Life, [&]() -> std::optional<double> {
      if (pulls) (void)follows(pulls == 1 ? ChoiceShows : 100ms);
      if (++pulls > MostPulls || (known() && now_ == goal_)) return std::nullopt;
      if (pulls > 1 && now_ != then && side != from) pixel = (now_ - then) / (side - from);
      if (!known() || pixel == 0) return side += 8;
      const double pull = (goal_ - now_) / pixel;
      if (pulls > 1) from = side, then = now_;
      return side += std::abs(pull) < 1 ? std::copysign(1, pull) : pull;
    });
    (void)follows(100ms);
  }

  const Filler& filler_;
  const browser::Element& element_;
  const size_t nth_;
  const double goal_;
  std::optional<size_t> place_;  // the place of its number among those around it, counted from the end
  std::vector<double> last_;
  double now_ = 0;
  bool moved_ = false, skips_ = false;
};

}  // namespace

static Error yours() { return OnlyYours(i18n::T("only you can move this slider", "só você pode mover este controle")); }

bool countsThousands(const Filler& filler, const browser::Element& element) {
  return std::ranges::any_of(handlesOf(filler, element), &Handle::Thousands);
}

Result<void> moveSlider(const Filler& filler, const browser::Element& element,
                        const std::vector<std::string>& numbers) {
  const size_t handles = handlesOf(filler, element).size();
  if (handles == 0 || handles < numbers.size()) return fail(yours());
  for (size_t i = 0; i < handles; ++i) {  // he may have named only one amount though the page asks for a range
    const std::string& number = numbers[std::min(i, numbers.size() - 1)];
    const auto goal = text::number(number);
    if (!goal) return fail(yours());
    Moving handle(filler, element, i, *goal);
    if (!handle.toGoal()) return fail(handle.skipsGoal() ? answers::NoOption(number) : yours());
  }
  return {};
}

Result<std::string> moveSliderTo(const Filler& filler, const browser::Element& element, std::string_view word) {
  const std::vector<Handle> before = handlesOf(filler, element);
  if (before.size() != 1 || before[0].Stands.size() != 1) return fail(yours());
  const auto stops = Moving(filler, element, 0, 0).stops();
  std::vector<std::string> words;
  std::ranges::transform(stops, std::back_inserter(words), [](const auto& stop) { return stop.second; });
  const int pick = answers::ChooseOption(word, words);
  const double goal = pick < 0 ? before[0].Stands[0] : stops[size_t(pick)].first;
  if (!Moving(filler, element, 0, goal).toGoal() || stops.empty()) return fail(yours());
  return pick < 0 ? Result<std::string>(fail(answers::NoOption(word))) : words[size_t(pick)];
}

}  // namespace quillon::forms
