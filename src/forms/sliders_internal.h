#pragma once
// Sliders that the page draws itself.
#include "forms/run.h"

namespace quillon::forms {

// Whether a slider counts in thousands: it stands at 70 where the page shows 70,000.
bool countsThousands(const Filler& filler, const browser::Element& element);
// Moves the handle of a drawn slider to a number. If there are two numbers, its two handles are moved to them.
Result<void> moveSlider(const Filler& filler, const browser::Element& element, const std::vector<std::string>& numbers);
// Moves the handle to the position with this name, such as "often" between "never" and "always". Returns the name that
// the page shows.
Result<std::string> moveSliderTo(const Filler& filler, const browser::Element& element, std::string_view word);

}  // namespace quillon::forms
