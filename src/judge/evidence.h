#pragma once
// What the postings seen on a company's board say about the board.
#include <string>
#include <vector>

#include "judge/classifier.h"

namespace quillon::judge {

struct BoardTags {
  std::vector<std::string> Families;   // the most frequent first
  std::vector<std::string> Countries;  // two-letter codes, the most frequent first
};
BoardTags EvidenceTags(const std::vector<std::string>& titles, const std::vector<std::string>& locations,
                       const Classifier* classifier);

}  // namespace quillon::judge
