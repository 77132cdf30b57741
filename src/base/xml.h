#pragma once
// XML from outside. A document that defines entities can keep a reader busy for ever, past every cancellation, so it is
// refused before a reader sees it.
#include <string>
#include <string_view>

namespace quillon::xml {

class EntityWatch {
 public:
  // Takes the document piece by piece. True once it declares a document type, or an encoding that could hide one.
  bool sees(std::string_view piece);

 private:
  std::string end_;   // of what came before, because a mark may lie across two pieces
  std::string head_;  // the first bytes, which hold the declaration
  bool seen_ = false;
};

inline bool definesEntities(std::string_view document) { return EntityWatch().sees(document); }

}  // namespace quillon::xml
