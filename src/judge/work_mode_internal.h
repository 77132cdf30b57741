#pragma once
// Judgements of work modes that other files of this folder share.
#include <string_view>

#include "judge/posting_text_internal.h"

namespace quillon::judge {

// DescriptionWorkMode over a posting that is read already.
std::string_view describedMode(const PostingText& posting);
// Whether it speaks of remote work at all, be it as a choice or under conditions.
bool mentionsRemoteWork(const PostingText& posting);

// Whether a job of this mode suits who wants the (normalised) mode: hybrid work includes remote work, and so on.
bool workModeFits(std::string_view wanted, std::string_view mode);

}  // namespace quillon::judge
