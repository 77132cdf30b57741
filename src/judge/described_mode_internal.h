#pragma once
#include <string_view>

#include "judge/posting_text_internal.h"

namespace quillon::judge {

// DescriptionWorkMode over a posting that is read already.
std::string_view describedMode(const PostingText& posting);
// Whether it speaks of remote work at all, be it as a choice or under conditions.
bool mentionsRemoteWork(const PostingText& posting);

}  // namespace quillon::judge
