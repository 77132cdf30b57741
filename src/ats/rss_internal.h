#pragma once
// RSS feeds, read item by item.
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "base/error.h"

namespace quillon::ats {

// An element by its name without prefix; what it holds directly: its text, and elements.
struct Element {
  std::string Name, Text;
  std::vector<Element> Children;
  const Element* child(std::string_view name) const;   // the last of that name, or null
  std::string_view text(std::string_view name) const;  // of that child, or empty
};

// Calls `item` for every item of the feed's channel and answers the channel's title. A feed that isn't well formed, has
// entities of its own or isn't UTF-8 is a failure; nothing outside the text is ever loaded. An item keeps at most a
// thousand elements.
Result<std::string> readFeed(std::string_view xml, const std::function<void(const Element&)>& item);

}  // namespace quillon::ats
