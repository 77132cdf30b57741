#pragma once
// PCDPosting for a posting that was read already.
#include "judge/posting_text_internal.h"

namespace quillon::judge {

std::string_view pcdPosting(std::string_view title, const PostingText& posting);

}  // namespace quillon::judge
