// A position's title, employer and place, in whatever order and on however many lines they stand.
#include <algorithm>

#include "base/pattern.h"
#include "base/text.h"
#include "service/names.h"
#include "service/positions_internal.h"
#include "service/speech.h"

namespace quillon::standins {

int roleOf(const std::string& text) {
  const int known = RoleIn(text);
  return known > 0 ? known + 1 : SoundsLikeRole(text) ? 1 : 0;
}

bool isKindOfContract(const std::string& piece) {
  return Words(piece).names(
             "full time,part time,tempo integral,meio periodo,contract,freelance,autonomo,estagio,permanent,temporary,"
             "temporario,internship,contrato,remote,remoto,remota,hybrid,hibrido,home office,presencial,on site") &&
         text::fields(piece).size() <= 3 && !NamesRole(piece);
}

namespace {

// "Developer at Caju Tech" as its two halves; anything else as it is.
std::vector<std::string> roleAndEmployer(const std::string& text) {
  static const Pattern at(R"(^(.+?) (?:at|@|na|no) (\p{Lu}.*)$)");
  const auto halves = at.find(text);
  if (!halves || !roleOf(std::string((*halves)[1]))) return {text};
  return {std::string((*halves)[1]), std::string((*halves)[2])};
}

// "Healthcare Assistant (bank, alongside my degree)": what begins small is a remark, "(Band 6)" isn't. Who worked for
// nothing says so.
std::string withoutAsides(const std::string& text) {
  static const Pattern aside(R"(\s*\(\p{Ll}[^()]*\))");
  return std::string(text::trim(aside.replaceAll(text, [](const Match& match) {
    return Words(match[0]).names("volunteer*,voluntari*") ? std::string(match[0]) : "";
  })));
}

// "Receptionist (The Old Ship Inn, Hove)" as its two halves
std::string withoutBrackets(const std::string& text) {
  static const Pattern employer(R"(^([^()]+) \((\p{Lu}[^()\d]+)\)$)");
  const auto match = employer.find(text);
  if (!match || !roleOf(std::string((*match)[1])) || (!IsHouse((*match)[2]) && !text::contains((*match)[2], ", ")))
    return text;
  return fmt::format("{} | {}", (*match)[1], (*match)[2]);
}

}  // namespace

Heading headingOf(const std::vector<Line>& lines) {
  Heading heading;
  struct Piece {
    std::string text;
    size_t line;
    int role;
  };
  std::vector<Piece> pieces;
  std::string alone;       // "Freelance": without an employer
  std::string internship;  // a role where no other one stands beside it
  int places = 0;
  size_t placeLine = 0;
  bool first = true;
  for (size_t i = 0; i < lines.size(); ++i) {
    const std::string& line = lines[i].Text;
    if (text::isBlank(line)) continue;
    if (IsAbsence(line)) {
      heading.absence |= first;
      heading.quality -= first ? 0 : 3;
    }
    first = false;
    if (IsSentence(line) || line.size() > 110) heading.quality -= 6;
    if (lines[i].Named == Label::work) heading.quality -= 6;
    const Placed parts = PlaceBehind(withoutBrackets(withoutAsides(line)));
    if (!parts.Place.empty() && places++ == 0) heading.place = parts.Place, placeLine = i;
    if (lines[i].Named == Label::role || lines[i].Named == Label::employer) {  // two of a kind are of two positions
      std::string& named = lines[i].Named == Label::role ? heading.title : heading.company;
      heading.quality += named.empty() ? 3 : -6;
      named = lines[i].Named == Label::role ? withoutAsides(line) : parts.Rest;
      continue;
    }
    // A place above all else tells where the position before was.
    if (parts.Rest.empty() && pieces.empty() && lines.size() > 1) heading.quality -= 1;
    for (const std::string& whole : PiecesOf(parts.Rest))
      if (isKindOfContract(whole) && Words(whole).names("internship,estagio"))
        internship = whole;
      else if (isKindOfContract(whole))
        alone = Words(whole).names("freelance,freelancer,autonomo,autonoma,self employed") ? whole : alone;
      else
        for (std::string& piece : roleAndEmployer(whole)) {
          const int role = roleOf(piece);
          pieces.push_back({std::move(piece), i, role});
        }
  }
  if (heading.title.empty() && std::ranges::none_of(pieces, &Piece::role)) heading.title = internship;
  // The title is what names a role best: "Química Recôncavo" is an employer when "Analista Financeira" stands beside
  // it.
  std::vector<std::string> spare;
  const auto title = std::ranges::max_element(pieces, {}, &Piece::role);
  if (heading.title.empty() && title != pieces.end() && title->role > 0) {
    heading.titleFirst = heading.company.empty() && title == pieces.begin();
    heading.title = title->text;
    if (title->role == 1) heading.quality -= 1;
    const size_t line = title->line;
    auto next = pieces.erase(title);
    if (pieces.size() == 2 && pieces[0].line != line && pieces[1].line == pieces[0].line) {
      // "Exército Brasileiro – 23º Batalhão de Infantaria" is one employer when the role has a line of its own.
      pieces[0].text += " – " + pieces[1].text;
      pieces.pop_back();
      next = pieces.end();
    } else if (pieces.size() == 2 && places == 1 && pieces[0].line == placeLine && placeLine != line &&
               pieces[1].line == line) {
      // A town that nobody knows, beside its country, where the employer stands beside the role.
      heading.place = fmt::format("{}, {}", pieces[0].text, heading.place);
      pieces.erase(pieces.begin());
      next = pieces.begin();
    }
    // "Professora de Matemática – Ensino Médio", where the school has a line of its own
    const auto elsewhere = std::ranges::find_if(
        pieces, [&](const Piece& piece) { return piece.line != line && IsProperName(piece.text); });
    if (next != pieces.end() && next->line == line && !IsHouse(next->text) && pieces.size() == 2 &&
        elsewhere != pieces.end() && heading.company.empty()) {
      heading.title += " – " + next->text;
      heading.quality -= 0.5;
      pieces.erase(next);
    }
  }
  for (Piece& piece : pieces)
    if (!heading.title.empty() && piece.text == text::lower(piece.text) && text::isLower(text::decode(piece.text).rune))
      continue;  // "em paralelo" names nobody
    else if (heading.company.empty())
      heading.company = std::move(piece.text);
    else
      spare.push_back(std::move(piece.text));
  if (heading.company.empty()) heading.company = std::move(alone);
  heading.quality += heading.title.empty() ? 0 : 3;
  heading.sure = !heading.title.empty() && !heading.company.empty();
  if (heading.title.empty() && !spare.empty()) {  // nobody knows this role: the order of the others decides
    heading.title = std::move(spare.front());
    spare.erase(spare.begin());
    heading.quality += 1;
  }
  if (heading.company.empty() || heading.title.empty()) {
    // "Registered Nurse, St. Mary's Hospital", whichever comes first
    const std::string both = heading.company + heading.title;
    for (size_t comma = both.find(", "); comma != both.npos; comma = both.find(", ", comma + 1)) {
      std::string before = both.substr(0, comma), after = both.substr(comma + 2);
      if (roleOf(before) == roleOf(after) || before.empty() || text::isLower(text::decode(after).rune)) continue;
      const bool first = roleOf(before) > roleOf(after);
      heading.company = first ? after : before;
      heading.title = first ? before : after;
      heading.quality += IsHouse(heading.company) ? 2 : NamesRole(heading.company) ? 0.5 : 1;
      break;
    }
  } else {
    heading.quality += (IsProperName(heading.company) ? 2 : -1) + IsHouse(heading.company);
    if (NamesRole(heading.company) && !IsHouse(heading.company)) heading.quality -= 1;
  }
  // "Aireside Care Homes Ltd, Horsforth": behind an employer stands where he is, though nobody knows the town.
  static const Pattern town(R"(^(.{3,}), (\p{Lu}[\p{Ll}'-]{2,}(?: \p{Lu}?\p{Ll}+){0,2}(?: \([^()]+\))?)$)");
  if (const auto match = town.find(heading.company);
      match && places == 0 && !NamesRole((*match)[2]) && !IsHouse((*match)[2])) {
    heading.place = (*match)[2];
    heading.company = std::string((*match)[1]);
  }
  heading.quality -= 1.5 * double(spare.size()) + (places > 1 ? 1 : 0);
  return heading;
}

}  // namespace quillon::standins
