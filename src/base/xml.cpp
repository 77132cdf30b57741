/*
 * Watches XML that arrives in pieces and answers true, from then on for good, once a document type
 * declaration or an encoding outside the usual list has come by.
 */
#include "base/xml.h"

#include <algorithm>

#include "base/text.h"

namespace quillon::xml {
namespace {
constexpr std::string_view mark = "<!DOCTYPE";
constexpr size_t declaration = 200;
}  // namespace

bool EntityWatch::sees(std::string_view piece) {
  // In UTF-16 and UTF-32 the same characters stand between zeros.
  std::string plain = end_;
  std::copy_if(piece.begin(), piece.end(), std::back_inserter(plain), [](char c) { return c != '\0'; });
  seen_ |= text::contains(plain, mark);
  if (head_.size() < declaration) {
    // Skips the characters carried over in end_, which head_ already has.
    head_.append(plain, end_.size(), declaration - head_.size());
    const std::string small = text::lower(head_);
    if (const size_t at = small.find("encoding="); at != small.npos && at + 10 < small.size()) {
      const std::string_view name = std::string_view(small).substr(at + 10);
      static constexpr std::string_view usual[] = {"utf-8", "utf-16", "us-ascii", "iso-8859-1", "windows-1252"};
      seen_ |= std::none_of(std::begin(usual), std::end(usual), [&](std::string_view one) {
        const size_t known = std::min(name.size(), one.size());  // the rest of the name may still come
        return name.substr(0, known) == one.substr(0, known);
      });
    }
  }
  // Keeps up to eight characters, one less than the mark, so that a mark split between two pieces
  // is found in the next call.
  end_ = plain.substr(plain.size() - std::min(plain.size(), mark.size() - 1));
  return seen_;
}

}  // namespace quillon::xml
