#include <algorithm>

#include "base/text.h"
#include "sync/lineage_internal.h"

namespace quillon::sync {
namespace {

// So many runs are remembered, and so many of them compared: the oldest may have been forgotten on one side alone.
constexpr size_t mostRuns = 300, mostCompared = 30;

struct Upload {
  std::string_view run;
  int64_t number = 0;
  explicit Upload(std::string_view name) {
    const auto parts = text::cut(name, ".");
    run = parts.before;
    number = text::integer(parts.after).value_or(0);
  }
};

// Where an upload of the same run stands.
auto find(const Lineage& lineage, const Upload& upload) {
  return std::ranges::find_if(lineage, [&](const std::string& name) { return Upload(name).run == upload.run; });
}

Lineage shortened(Lineage lineage) {
  if (lineage.size() > mostRuns) lineage.erase(lineage.begin(), lineage.end() - std::ptrdiff_t(mostRuns));
  return lineage;
}

}  // namespace

bool Covers(const Lineage& whole, const Lineage& part) {
  const auto newest = part.end() - std::ptrdiff_t(std::min(part.size(), mostCompared));
  return std::all_of(newest, part.end(), [&](const std::string& name) {
    const Upload upload(name);
    const auto known = find(whole, upload);
    return known != whole.end() && Upload(*known).number >= upload.number;
  });
}

Lineage With(Lineage lineage, const std::string& upload) {
  if (const auto earlier = find(lineage, Upload(upload)); earlier != lineage.end()) lineage.erase(earlier);
  lineage.push_back(upload);
  return shortened(std::move(lineage));
}

Lineage Joined(const Lineage& first, const Lineage& second) {
  Lineage joined, apart;  // what only one of them knows stands last: it is what others may lack
  for (const std::string& name : first) {
    const auto other = find(second, Upload(name));
    if (other != second.end() && *other == name)
      joined.push_back(name);
    else
      apart.push_back(other != second.end() && Upload(*other).number > Upload(name).number ? *other : name);
  }
  for (const std::string& name : second)
    if (find(first, Upload(name)) == first.end()) apart.push_back(name);
  joined.insert(joined.end(), apart.begin(), apart.end());
  return shortened(std::move(joined));
}

}  // namespace quillon::sync
