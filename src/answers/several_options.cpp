#include <algorithm>
#include <array>
#include <map>
#include <numeric>
#include <set>

#include "answers/manner_internal.h"
#include "answers/options.h"
#include "answers/options_internal.h"
#include "answers/phrases_internal.h"
#include "answers/tongues_internal.h"
#include "answers/words/options_internal.h"

namespace quillon::answers {

namespace {

// Also by its first letters, whoever says no more than these: "Mon" for "Monday", or, where the options are `brief`,
// "Montag" for "Mo".
int chooseShort(std::string_view part, const OptionTexts& options, bool brief = false) {
  if (const int one = ChooseOption(part, options); one >= 0) return one;
  const std::string normal = Normalize(part);
  const auto begins = [&](const std::string& option) {
    const std::string offered = Normalize(option);
    return brief ? offered.size() > 1 && !text::contains(normal, " ") && normal.starts_with(offered)
                 : normal.size() > 2 && offered.starts_with(normal);
  };
  return std::ranges::count_if(options, begins) != 1 ? -1
                                                     : int(std::ranges::find_if(options, begins) - options.begin());
}

// "Tuesday to Saturday": all that stand between two of them.
std::vector<int> chooseBetween(std::string_view part, const OptionTexts& options, bool brief = false) {
  static const Pattern ends(words::fromOneToAnother);
  const auto found = ends.find(part);
  const int first = found ? chooseShort((*found)[1], options, brief) : -1,
            last = first < 0 ? -1 : chooseShort((*found)[2], options, brief);
  std::vector<int> chosen;
  for (int i = first; i >= 0 && i <= last; ++i) chosen.push_back(i);
  return chosen;
}

// The choices of a table are called "Early: Mon": the names of its rows and columns, and the choice for both.
struct Table {
  std::array<OptionTexts, 2> names;
  std::map<std::pair<int, int>, int> cells;
};
std::optional<Table> tableOf(const OptionTexts& options) {
  Table table;
  const auto placeOf = [](OptionTexts& all, std::string_view name) {
    const auto at = std::ranges::find(all, name);
    const int place = int(at - all.begin());
    if (at == all.end()) all.emplace_back(name);
    return place;
  };
  for (size_t i = 0; i < options.size(); ++i) {
    const size_t end = options[i].rfind(": ");
    if (end == std::string::npos) continue;  // "Any time"
    const int row = placeOf(table.names[0], std::string_view(options[i]).substr(0, end));
    table.cells[{row, placeOf(table.names[1], std::string_view(options[i]).substr(end + 2))}] = int(i);
  }
  // Nobody works in a shop that is closed: some cells may hold nothing.
  const size_t rows = table.names[0].size(), columns = table.names[1].size();
  const bool isOne = rows > 1 && columns > 1 && 2 * table.cells.size() > rows * columns;
  return isOne ? std::optional(std::move(table)) : std::nullopt;
}

// Which rows, or which columns, a part of an answer names.
std::vector<int> placesNamed(std::string_view part, const OptionTexts& all, bool brief = false) {
  const int one = chooseShort(part, all, brief);
  if (one < 0) return chooseBetween(part, all, brief);
  // "Sunday late" says more than "Late".
  const std::string said = Normalize(part), name = Normalize(all[size_t(one)]);
  return text::fields(said).size() > text::fields(name).size() ? std::vector<int>() : std::vector<int>{one};
}

// The parts of an answer that name rows or columns. "Weekday mornings" are two, side by side.
std::vector<std::string_view> partsFor(const Table& table, std::string_view value) {
  static const Pattern ends(R"((?i)\s*(?:[,;\n]|[:.](?:\s|$)|\s(?:and|e|y|und|et|en|och|og|i|oraz|ja|&)\s)\s*)");
  const auto isNamed = [&](std::string_view part, size_t which) {
    return !placesNamed(part, table.names[which]).empty();
  };
  std::vector<std::string_view> parts;
  for (std::string_view part : ends.split(value)) {
    part = text::trim(part);
    for (size_t between = part.find(' '); between != part.npos; between = part.find(' ', between + 1)) {
      const std::string_view first = part.substr(0, between), second = part.substr(between + 1);
      if (!(isNamed(first, 0) && isNamed(second, 1)) && !(isNamed(first, 1) && isNamed(second, 0))) continue;
      parts.push_back(first);
      part = second;
      break;
    }
    if (!part.empty()) parts.push_back(part);
  }
  return parts;
}

// "Early: Mon, Tue. Late: Mon", or "Early, Monday to Saturday": all of that, or nothing.
std::vector<int> chooseInTable(std::string_view value, const Table& table) {
  static const Pattern refuses(words::leavesOneOut);
  // He names some of the one and then some of the other, as often as he likes, and in between what he leaves out.
  std::vector<std::pair<bool, std::vector<int>>> said;
  std::set<std::pair<bool, int>> without;
  for (const std::string_view whole : partsFor(table, value)) {
    const auto refused = refuses.find(whole);
    const std::string part = replaced<words::nothingBut>(refused ? (*refused)[1] : whole, "");
    std::array<std::vector<int>, 2> found;
    for (const bool brief : {false, true})
      if (found[0].empty() && found[1].empty())
        found = {placesNamed(part, table.names[0], brief), placesNamed(part, table.names[1], brief)};
    if (found[0].empty() == found[1].empty()) return {};
    const bool column = found[0].empty();
    if (refused) {
      for (const int one : found[column]) without.emplace(column, one);
      continue;
    }
    if (said.empty() || said.back().first != column) said.emplace_back(column, std::vector<int>());
    std::ranges::copy(found[column], std::back_inserter(said.back().second));
  }
  std::vector<int> chosen;
  if (said.size() % 2) return chosen;
  for (size_t i = 0; i < said.size(); i += 2)
    for (const int first : said[i].second)
      for (const int second : said[i + 1].second) {
        const auto at = said[i].first ? std::pair(second, first) : std::pair(first, second);
        const auto cell = table.cells.find(at);
        if (without.contains({false, at.first}) || without.contains({true, at.second})) continue;
        if (cell != table.cells.end() && std::ranges::find(chosen, cell->second) == chosen.end())
          chosen.push_back(cell->second);
      }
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

// Whole labels, and what says nearly the same. `all`: each part of the answer is one of them; `whole`: a label itself.
std::vector<int> chooseLabels(std::string_view value, const OptionTexts& options, bool& all, bool& whole) {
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
      whole = false;
      const std::string_view part = rest.substr(0, rest.find_first_of(",;\n"));
      // "Nights and weekends"
      static const Pattern joined(R"((?i)^(.+?) (?:and|e|y|und|et|en|och|og|oraz) (.+)$)");
      if (const std::vector<int> between = chooseBetween(part, options); between.size() > 1) {
        for (const int one : between)
          if (std::ranges::find(chosen, one) == chosen.end()) chosen.push_back(one);
        rest.remove_prefix(part.size());
        continue;
      }
      const auto both = joined.find(part);
      const int first = both ? ChooseOption((*both)[1], options) : -1;
      i = first < 0 ? -1 : ChooseOption((*both)[2], options);
      if (i == first) i = -1;  // "Research and development"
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

std::vector<int> wholeLabelsIn(std::string_view value, const OptionTexts& options) {
  bool all = true, whole = true;
  std::vector<int> labels = chooseLabels(value, options, all, whole);
  return all && whole ? labels : std::vector<int>();
}

std::vector<int> ChooseMany(std::string_view value, const OptionTexts& options) {
  bool all = true, whole = true;
  std::vector<int> labels = chooseLabels(value, options, all, whole);
  all = all && !labels.empty();
  if (all && whole) return labels;
  if (const auto table = tableOf(options))
    if (std::vector<int> cells = chooseInTable(value, *table); !all || !cells.empty()) return cells;
  if (all) return labels;
  std::vector<int> named = chooseNamed(value, options);
  return labels.size() < named.size() ? named : labels;
}

}  // namespace quillon::answers
