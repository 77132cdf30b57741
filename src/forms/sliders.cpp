// Sliders that the page draws itself. Some listen to the keys alone and some to the mouse, and few stop at every
// number.
#include <cmath>

#include "answers/options.h"
#include "forms/filler_internal.h"

namespace quillon::forms {
namespace {

struct Handle {
  std::string ID, Keys;        // what one takes hold of, and what listens to the keys
  std::vector<double> Stands;  // at the one number that it says, or at one of these
  double Pixel = 0;            // by how much one moves it; 0: nobody knows
  bool Thousands = false;      // counted in them
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("keys", self.Keys);
    field("stands", self.Stands);
    field("pixel", self.Pixel);
    field("thousands", self.Thousands);
  }
};

std::vector<Handle> handlesOf(const Filler& filler, const browser::Element& element) {
  static const std::string script = browser::PageScript(scripts::sliderHandles);
  return element.Call<std::vector<Handle>>(filler.Run.Life, script).value_or(std::vector<Handle>());
}

// One handle on its way to a number.
class Moving {
 public:
  Moving(const Filler& filler, const browser::Element& element, size_t nth, double goal)
      : filler_(filler), element_(element), nth_(nth), goal_(goal) {}

  bool toGoal() {
    const std::vector<Handle> all = handles();
    if (nth_ >= all.size()) return false;
    auto handle = filler_.Element(all[nth_].ID);
    if (!handle) return false;
    // A handle whose number only stands beside it has told nothing before it has moved.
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
  // Whether the handle has moved, but never stops there.
  bool skipsGoal() const { return moved_ && skips_; }

 private:
  static constexpr int MostKeys = 60, MostPulls = 24;

  std::vector<Handle> handles() const { return handlesOf(filler_, element_); }
  bool known() const { return place_.has_value(); }
  // Which of the numbers around it follows it shows when they change: the last one that does, counted from their end,
  // because those at the ends of a bar may go while a handle is near.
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
  // Whether it has moved.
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
  std::optional<size_t> place_;  // among the numbers around it, from their end
  std::vector<double> last_;
  double now_ = 0;
  bool moved_ = false, skips_ = false;
};

}  // namespace

bool countsThousands(const Filler& filler, const browser::Element& element) {
  return std::ranges::any_of(handlesOf(filler, element), &Handle::Thousands);
}

Result<void> moveSlider(const Filler& filler, const browser::Element& element,
                        const std::vector<std::string>& numbers) {
  const Error yours = OnlyYours(i18n::T("only you can move this slider", "só você pode mover este controle"));
  const size_t handles = handlesOf(filler, element).size();
  if (handles == 0 || handles < numbers.size()) return fail(yours);
  for (size_t i = 0; i < handles; ++i) {  // he may have named one amount where the page asks for a span
    const std::string& number = numbers[std::min(i, numbers.size() - 1)];
    const auto goal = text::number(number);
    if (!goal) return fail(yours);
    Moving handle(filler, element, i, *goal);
    if (!handle.toGoal()) return fail(handle.skipsGoal() ? answers::NoOption(number) : yours);
  }
  return {};
}

}  // namespace quillon::forms
