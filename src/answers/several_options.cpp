#include <algorithm>
#include <numeric>
#include <set>

#include "answers/manner_internal.h"
#include "answers/options.h"
#include "answers/options_internal.h"
#include "answers/tongues_internal.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/text.h"

namespace quillon::answers {

namespace {

// The choices of a table are called "Early: Mon", and he says "Early: Mon, Tue. Late: Mon": all of that, or nothing.
std::optional<std::vector<int>> chooseInTable(std::string_view value, const OptionTexts& options) {
  static const Pattern rows(R"(([^:.;,\n]+):\s*([^:]*?)(?:[.;\n]|$))");
  const auto isWhole = [&](const std::string& option) { return value.starts_with(option); };
  const auto hasRow = [](const std::string& option) { return text::contains(option, ": "); };
  if (options.empty() || !text::contains(value, ":") || !std::ranges::all_of(options, hasRow) ||
      std::ranges::any_of(options, isWhole))
    return std::nullopt;
  std::vector<int> chosen;
  for (const Match& said : rows.findAll(value))
    for (const std::string_view column : text::split(said[2], ",")) {
      const auto fits = [&](const std::string& option) {
        const size_t end = option.rfind(": ");
        return Normalize(option.substr(0, end)).starts_with(Normalize(said[1])) &&
               Normalize(option.substr(end + 2)) == Normalize(column);
      };
      if (std::ranges::count_if(options, fits) != 1) return std::vector<int>();
      chosen.push_back(int(std::ranges::find_if(options, fits) - options.begin()));
    }
  return chosen;
}

// "Tuesday to Saturday": all that stand between two of them.
std::vector<int> chooseBetween(std::string_view part, const OptionTexts& options) {
  static const Pattern ends(
      R"((?i)^(?:from |de |von )?(.+?)\s*(?:\b(?:to|through|until|a|até|hasta|bis|à|tot)\b|[–-])\s*(.+)$)");
  const auto found = ends.find(part);
  const int first = found ? ChooseOption((*found)[1], options) : -1,
            last = first < 0 ? -1 : ChooseOption((*found)[2], options);
  std::vector<int> chosen;
  for (int i = first; i >= 0 && i <= last; ++i) chosen.push_back(i);
  return chosen;
}

// An option without what it explains: "Class 1" of "Class 1 – Car", "Days" of "Days (7 am to 7 pm)".
std::string nameOf(std::string_view option) {
  static const Pattern explained(R"(\s+[–—-]\s+.*$|\s*\(.*$|:\s.*$)");
  return Normalize(explained.replaceAll(option, ""));
}

// Those whose names stand in an answer that is worded in another way: "Full class 1, 2 and 4, with P endorsement".
std::vector<int> chooseNamed(std::string_view value, const OptionTexts& options) {
  static const Pattern numbered(R"((?i)(\p{L}{3,}) (\d{1,2})((?:\s*(?:,|and|e|y|&|/)\s*\d{1,2})+)\b)"), next(R"(\d+)");
  const std::string whole = Normalize(numbered.replaceAll(value, [](const Match& match) {
    std::string each = fmt::format("{} {}", match[1], match[2]);
    for (const Match& number : next.findAll(match[3])) each += fmt::format(", {} {}", match[1], number[0]);
    return each;
  }));
  if (negates(value, tongueOf(value, ""))) return {};
  std::vector<int> chosen;
  std::set<std::string> names;
  for (size_t i = 0; i < options.size(); ++i) {
    const std::string name = nameOf(options[i]);
    if (!names.insert(name).second) return {};  // what they explain tells them apart
    if (!name.empty() && PolarityOf(name) == Polarity::None && HasPhrase(whole, name)) chosen.push_back(int(i));
  }
  return chosen;
}

// "No weekends" isn't "Weekends".
bool deniesIt(std::string_view part, const OptionTexts& options) {
  const auto denies = [](std::string_view text) { return negates(text, tongueOf(text, "")); };
  return denies(part) && std::ranges::none_of(options, denies);
}

// Whole labels, and what says nearly the same. `all`: each part of the answer is a label.
std::vector<int> chooseLabels(std::string_view value, const OptionTexts& options, bool& all) {
  // Whole labels come first, the longest before the others: a label may hold a comma itself.
  std::vector<int> order(options.size());
  std::iota(order.begin(), order.end(), 0);
  const auto label = [&](int i) { return text::trim(options[size_t(i)]); };
  std::erase_if(order, [&](int i) { return label(i).empty(); });
  std::ranges::stable_sort(order, std::ranges::greater(), [&](int i) { return label(i).size(); });
  const auto named = [&](std::string_view rest) {
    for (const int i : order) {
      const std::string_view name = label(i);
      if (rest.size() < name.size() || !text::equalFold(rest.substr(0, name.size()), name)) continue;
      const std::string_view after = text::trimLeftOf(rest.substr(name.size()), " \t\r");
      if (after.empty() || std::string_view(",;\n").find(after[0]) != std::string_view::npos) return i;
    }
    return -1;
  };
  std::vector<int> chosen;
  for (std::string_view rest = value; !(rest = text::trimLeftOf(rest, " \t\r\n,;")).empty();) {
    int i = named(rest);
    if (i >= 0) {
      rest.remove_prefix(label(i).size());
    } else {
      const std::string_view part = rest.substr(0, rest.find_first_of(",;\n"));
      // "Nights and weekends"
      static const Pattern joined(R"((?i)^(.+?) (?:and|e|y) (.+)$)");
      if (const std::vector<int> between = chooseBetween(part, options); between.size() > 1) {
        for (const int one : between)
          if (std::ranges::find(chosen, one) == chosen.end()) chosen.push_back(one);
        rest.remove_prefix(part.size());
        continue;
      }
      const auto both = joined.find(part);
      const int first = both ? chooseLabel((*both)[1], options) : -1;
      i = first < 0 ? -1 : chooseLabel((*both)[2], options);
      all &= i >= 0;
      if (i < 0)
        i = deniesIt(part, options) ? -1 : ChooseOption(part, options);
      else if (std::ranges::find(chosen, first) == chosen.end())
        chosen.push_back(first);
      rest.remove_prefix(part.size());
    }
    if (i >= 0 && std::ranges::find(chosen, i) == chosen.end()) chosen.push_back(i);
  }
  return chosen;
}

}  // namespace

std::vector<int> ChooseMany(std::string_view value, const OptionTexts& options) {
  if (auto cells = chooseInTable(value, options)) return *std::move(cells);
  bool all = true;
  std::vector<int> labels = chooseLabels(value, options, all);
  if (all && !labels.empty()) return labels;
  std::vector<int> named = chooseNamed(value, options);
  return labels.size() < named.size() ? named : labels;
}

}  // namespace quillon::answers
