#pragma once
// The LinkedIn features (assist/) as a part of this program.
#include "app/features.h"
#include "assist/linked_in.h"

namespace quillon::app {

assist::Outside LinkedInOutside(Features& features, store::Store& store);
void BindLinkedIn(window::Bindings& page, Features& features);  // methods and events

}  // namespace quillon::app
