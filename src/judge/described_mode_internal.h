#pragma once
#include <string_view>

#include "judge/posting_text_internal.h"

namespace quillon::judge {

// DescriptionWorkMode for a posting that was read already.
std::string_view describedMode(const PostingText& posting);
// MentionsRemoteWork for a posting that was read already.
bool mentionsRemoteWork(const PostingText& posting);

}  // namespace quillon::judge
