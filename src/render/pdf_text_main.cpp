// Reads a PDF from standard input and writes its text to standard output. A program of its own, so that a malformed
// file ends this and not the one that asked. Status 2: it can't be opened; 3: it needs a password.
#include <poppler-document.h>
#include <poppler-global.h>
#include <poppler-page.h>
#include <sys/resource.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <map>
#include <memory>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace {

size_t lengthOf(std::string_view text) {  // in characters
  return size_t(std::ranges::count_if(text, [](char c) { return (c & 0xC0) != 0x80; }));
}

// Bitmap fonts of TeX don't tell which letters they draw: then the text holds their places in TeX's own table.
constexpr std::pair<char, std::string_view> texPlaces[] = {{0x10, "“"},  {0x11, "”"},  {0x12, "„"},   {0x13, "«"},
                                                           {0x14, "»"},  {0x15, "–"},  {0x16, "—"},   {0x1B, "ff"},
                                                           {0x1C, "fi"}, {0x1D, "fl"}, {0x1E, "ffi"}, {0x1F, "ffl"}};

std::string plain(const poppler::ustring& text) {
  std::string out;
  for (const char byte : text.to_utf8()) {
    const auto place = std::ranges::find(texPlaces, byte, &std::pair<char, std::string_view>::first);
    if (place == std::end(texPlaces))
      out += byte;
    else
      out += place->second;
  }
  return out;
}

struct Word {
  double left, right, middle, height, size;
  bool bold;
  std::string text;
};

bool isBold(std::string font) {
  for (char& c : font) c = char(std::tolower(uint8_t(c)));
  for (const std::string_view sign : {"bold", "black", "heavy", "demi", "semi", "medium", "cmbx", "cmcsc"})
    if (font.find(sign) != font.npos) return true;
  return false;
}

// The words of a page, one list for each of its lines.
std::vector<std::vector<Word>> linesOf(const poppler::page& page) {
  std::vector<Word> words;
  for (const poppler::text_box& box : page.text_list(poppler::page::text_list_include_font))
    if (const poppler::rectf at = box.bbox(); box.rotation() == 0 && !box.text().empty())
      words.push_back({at.left(), at.right(), (at.top() + at.bottom()) / 2, at.height(), box.get_font_size(),
                       isBold(box.get_font_name()), plain(box.text())});
  std::ranges::stable_sort(words, {}, &Word::middle);
  std::vector<std::vector<Word>> lines;
  for (Word& word : words) {
    if (lines.empty() || word.middle - lines.back().front().middle > lines.back().front().height * 0.4)
      lines.emplace_back();
    lines.back().push_back(std::move(word));
  }
  for (auto& line : lines) std::ranges::stable_sort(line, {}, &Word::left);
  return lines;
}

// Words that stand together on a line of the page, up to a tab or a margin.
struct Piece {
  std::string text;
  double size;
  bool bold;
  double left;
  std::string beside;  // the piece to the left of it, without blanks
};
// Where a bold name is followed by another one that isn't, as a role by its employer: 0 when it's nowhere.
size_t changeOfLook(std::span<const Word> words) {
  size_t change = 0;
  for (size_t i = 0; i < words.size(); ++i) {
    const std::string& text = words[i].text;
    if (text.size() > 3 && std::islower(uint8_t(text[0]))) return 0;  // a sentence
    if (i == 0 || words[i].bold == words[i - 1].bold) continue;
    if (change > 0 || words[i].bold || !std::isupper(uint8_t(text[0])) ||
        std::string_view(":,;|-/").find(words[i - 1].text.back()) != std::string_view::npos)
      return 0;
    change = i;
  }
  return change;
}
Piece pieceOf(std::span<const Word> words) {
  // "E X P E R I E N C E": letters that somebody has spaced out. What stands further apart than they do are words.
  std::vector<double> gaps;
  size_t letters = 0;
  for (size_t i = 1; i < words.size(); ++i) gaps.push_back(words[i].left - words[i - 1].right);
  for (const Word& word : words) letters += lengthOf(word.text) == 1 && !std::isdigit(uint8_t(word.text[0]));
  double apart = 0;
  if (words.size() >= 4 && letters * 10 >= words.size() * 7) {
    std::ranges::nth_element(gaps, gaps.begin() + ptrdiff_t(gaps.size() / 2));
    apart = std::max(gaps[gaps.size() / 2], 0.0) * 1.5 + 0.5;
  }
  Piece piece{words[0].text, words[0].size, words[0].bold, words[0].left, {}};
  const size_t change = changeOfLook(words);
  for (size_t i = 1; i < words.size(); ++i) {
    if (words[i].left - words[i - 1].right > apart) piece.text += i == change ? '\t' : ' ';
    piece.text += words[i].text;
    if (words[i].bold != piece.bold || std::abs(words[i].size - piece.size) > 0.3) piece.size = 0;  // of several looks
  }
  return piece;
}

std::string withoutBlanks(std::string_view text) {
  std::string out;
  for (const char c : text)
    if (c != ' ' && c != '\t') out += c;
  return out;
}

// What the plain text of a page doesn't tell, and a person sees.
struct Looks {
  std::map<std::string, Piece> pieces;  // by their text without blanks
  // Pairs of words with a wide gap between them, as "Exchange Denver,": a tab, or a right margin.
  std::set<std::string> apart;
};
Looks looksOf(const poppler::page& page) {
  Looks looks;
  for (const std::vector<Word>& line : linesOf(page)) {
    std::string before;
    for (size_t from = 0, to = 1; from < line.size(); ++to) {
      if (to < line.size() && line[to].left - line[to - 1].right <= line[to].height * 1.2) continue;
      if (to < line.size()) looks.apart.insert(line[to - 1].text + " " + line[to].text);
      Piece piece = pieceOf(std::span(line).subspan(from, to - from));
      const std::string key = withoutBlanks(piece.text);
      piece.beside = std::exchange(before, key);
      const auto [there, fresh] = looks.pieces.emplace(key, piece);
      if (!fresh && (there->second.size != piece.size || there->second.bold != piece.bold)) there->second.size = 0;
      from = to;
    }
  }
  return looks;
}

// The looks of headings, from the largest: those that are larger or bolder than most of the text.
using Look = std::pair<int, bool>;  // half points, bold
Look lookOf(const Piece& piece) { return {int(std::lround(piece.size * 2)), piece.bold}; }
std::vector<Look> headingLooks(const std::vector<Looks>& pages) {
  std::map<Look, size_t> letters;
  for (const Looks& page : pages)
    for (const auto& [text, piece] : page.pieces)
      if (piece.size > 0) letters[lookOf(piece)] += text.size();
  if (letters.empty()) return {};
  const Look usual = std::ranges::max_element(letters, {}, [](const auto& entry) { return entry.second; })->first;
  std::vector<Look> looks;
  for (const auto& [look, count] : letters)
    if (look.first > usual.first || (look.second && !usual.second && look.first + 1 >= usual.first))
      looks.push_back(look);
  std::ranges::reverse(looks);
  return looks;
}

bool hasYear(std::string_view text) {
  size_t digits = 0;
  for (const char c : text) {
    digits = c >= '0' && c <= '9' ? digits + 1 : 0;
    if (digits == 4) return true;
  }
  return false;
}

// The text with tabs where its words stand apart, spaced letters together again, and headings marked as in Markdown.
std::string marked(std::string_view text, const Looks& looks, const std::vector<Look>& headings) {
  struct Line {
    std::string text, key;
    double left;
  };
  std::vector<Line> lines;
  // Years that are read before the line beside them, and where they would stand.
  struct Ahead {
    std::string text, beside;
    size_t at;
  };
  std::vector<Ahead> ahead;
  while (!text.empty()) {
    const size_t end = std::min(text.find('\n'), text.size());
    std::string line(text.substr(0, end));
    text.remove_prefix(std::min(end + 1, text.size()));
    std::string key = withoutBlanks(line);
    const auto found = looks.pieces.find(key);
    if (found == looks.pieces.end()) {
      size_t before = 0;  // where the word before the blank begins
      for (size_t at = 0; at < line.size(); ++at) {
        if (line[at] != ' ') continue;
        const size_t next = std::min(line.find(' ', at + 1), line.size());
        if (looks.apart.contains(line.substr(before, next - before))) line[at] = '\t';
        before = at + 1;
      }
      lines.push_back({std::move(line), std::move(key), lines.empty() ? 0 : lines.back().left});
      continue;
    }
    const Piece& piece = found->second;
    // The years in a table's right cell come behind all that its left one holds. They belong to the line beside them.
    if (hasYear(piece.text) && piece.text.size() < 40 && !piece.beside.empty() && !lines.empty() &&
        lines.back().left + 40 < piece.left) {
      const auto beside = std::ranges::find(lines.rbegin(), lines.rend(), piece.beside, &Line::key);
      if (beside != lines.rend() && beside != lines.rbegin() && std::abs(beside->left - lines.back().left) < 40) {
        beside->text += "\t" + piece.text;
        continue;
      }
    }
    if (hasYear(piece.text) && piece.text.size() < 40 && !piece.beside.empty() &&
        std::ranges::find(lines, piece.beside, &Line::key) == lines.end()) {
      ahead.push_back({piece.text, piece.beside, lines.size()});
      continue;
    }
    const auto look = std::ranges::find(headings, lookOf(piece));
    line = piece.text;
    if (look != headings.end() && look - headings.begin() < 6 && line.size() < 70 && !hasYear(line) &&
        std::string_view(".,;:").find(line.back()) == std::string_view::npos)
      line.insert(0, std::string(size_t(look - headings.begin()) + 1, '#') + " ");
    lines.push_back({std::move(line), std::move(key), piece.left});
  }
  // Of several lines that read alike the last ones are meant: the first may be a headline.
  for (auto years = ahead.rbegin(); years != ahead.rend(); ++years) {
    const auto beside = std::ranges::find_if(lines.rbegin(), lines.rend(), [&](const Line& line) {
      return line.key == years->beside && line.text.find('\t') == std::string::npos;
    });
    if (beside != lines.rend())
      beside->text += "\t" + years->text;
    else
      lines.insert(lines.begin() + ptrdiff_t(years->at), {years->text, {}, 0});
  }
  std::string out;
  for (const Line& line : lines) out += line.text + "\n";
  return out;
}

}  // namespace

int main() {
  const rlimit none{0, 0}, seconds{60, 60};
  ::setrlimit(RLIMIT_CORE, &none);
  ::setrlimit(RLIMIT_CPU, &seconds);
#if !defined(__SANITIZE_ADDRESS__) && !defined(__SANITIZE_THREAD__)  // they reserve terabytes
  const rlimit memory{rlim_t(2) << 30, rlim_t(2) << 30};
  ::setrlimit(RLIMIT_AS, &memory);
#endif
  std::string bytes;
  char buffer[65536];
  while (const size_t count = std::fread(buffer, 1, sizeof buffer, stdin)) bytes.append(buffer, count);

  poppler::set_debug_error_function([](const std::string&, void*) {}, nullptr);
  const std::unique_ptr<poppler::document> document(
      poppler::document::load_from_raw_data(bytes.data(), int(bytes.size())));
  if (!document) return 2;
  if (document->is_locked()) return 3;
  std::vector<std::string> texts;
  std::vector<Looks> looks;
  for (int number = 0; number < document->pages(); ++number) {
    const std::unique_ptr<poppler::page> page(document->create_page(number));
    if (!page) continue;
    texts.push_back(plain(page->text(poppler::rectf(), poppler::page::raw_order_layout)));
    looks.push_back(looksOf(*page));
  }
  const std::vector<Look> headings = headingLooks(looks);
  for (size_t i = 0; i < texts.size(); ++i) {
    const std::string text = marked(texts[i], looks[i], headings);
    std::fwrite(text.data(), 1, text.size(), stdout);
    std::fputs("\n\n", stdout);
  }
  return std::fflush(stdout) == 0 ? 0 : 1;
}
