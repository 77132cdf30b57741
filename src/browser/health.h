#pragma once
// Recognises pages that will never finish: those that keep their process busy for ever, and those that use up the
// computer's memory.
#include "browser/tab.h"

namespace quillon::browser {

inline const Error ErrStuck = i18n::E("the page doesn't answer any more", "a página não responde mais");
inline const Error ErrGreedy = i18n::E("the page took too much memory", "a página usou memória demais");

// Waits until the tab has one of these troubles, and returns it. It returns another error when the context or the tab
// ends. While `sends` says that the page is sending something, the page may take longer to answer.
Error AwaitTrouble(const Context& context, const Tab& tab, const std::function<bool()>& sends);

}  // namespace quillon::browser
