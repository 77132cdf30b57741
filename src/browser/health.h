#pragma once
// A page may keep its process busy for ever, or take all of the computer's memory: nobody waits for that.
#include "browser/tab.h"

namespace quillon::browser {

inline const Error ErrStuck = i18n::E("the page doesn't answer any more", "a página não responde mais");
inline const Error ErrGreedy = i18n::E("the page took too much memory", "a página usou memória demais");

// Waits until one of them is true of this tab; ends with another error when the context or the tab does. While it sends
// something it may wait for an answer itself.
Error AwaitTrouble(const Context& context, const Tab& tab, const std::function<bool()>& sends);

}  // namespace quillon::browser
