#include "base/pattern.h"
#include "base/text.h"
#include "base/written.h"
#include "crash/report.h"

namespace quillon::crashreport {
namespace {

constexpr std::string_view redacted = "<redacted>";

char32_t folded(char32_t rune) {
  if (rune < 0x80) return rune >= 'A' && rune <= 'Z' ? rune + 32 : rune;
  return text::lower(text::upper(rune));
}

// Case folding changes one character into one character, so a place in the folded text is the same place in the text,
// and a long text is folded once for all literals.
std::string withoutLiterals(std::string_view value, std::span<const std::string> literals) {
  std::u32string characters, fold;
  for (const std::string& literal : literals) {
    std::u32string wanted = text::runes(text::trim(literal));
    if (wanted.size() < 3) continue;
    std::ranges::transform(wanted, wanted.begin(), folded);
    if (characters.empty()) {
      characters = text::runes(value);
      fold.resize(characters.size());
      std::ranges::transform(characters, fold.begin(), folded);
    }
    size_t from = 0, at = fold.find(wanted);
    if (at == fold.npos) continue;
    static constexpr std::u32string_view mark = U"<redacted>";
    std::u32string newCharacters, newFold;
    for (; at != fold.npos; at = fold.find(wanted, from)) {
      newCharacters.append(characters, from, at - from).append(mark);
      newFold.append(fold, from, at - from).append(mark);
      from = at + wanted.size();
    }
    characters = newCharacters.append(characters, from);
    fold = newFold.append(fold, from);
  }
  return characters.empty() ? std::string(value) : text::fromRunes(characters);
}

// Numbers that tell who somebody is, however they are written: his telephone with or without its country and area, a
// CPF.
std::string withoutPersonalNumbers(std::string_view value, std::span<const std::string> literals) {
  static const Pattern number(R"re(\+?\(?\b\d(?:[ ().\-]{0,3}\d){7,14}\b)re");
  static const Pattern written(
      R"re(^(?:\+\d.*|\(\d{2,4}\).*|(?:\d{2,3}[ .-])?\d{3}[ .-]\d{4}|(?:\d{2} )?9?\d{4}-\d{4}|)re"
      R"re(0\d{2,4} \d{3,4} ?\d{3,4}|\d{3}\.\d{3}\.\d{3}-?\d{2}|\d{9}-\d{2}|\d{11})$)re");
  static constexpr size_t least = 8;  // of a number without its area
  if (!number.matches(value)) return std::string(value);
  std::vector<std::string> own;
  for (const std::string& literal : literals)
    if (std::string digits = text::digitsOf(literal); digits.size() >= least && digits.size() * 2 > literal.size())
      own.push_back(std::move(digits));
  return number.replaceAll(value, [&](const Match& match) {
    const std::string digits = text::digitsOf(match[0]);
    const bool known = std::ranges::any_of(
        own, [&](const std::string& whole) { return whole.ends_with(digits) || digits.ends_with(whole); });
    return std::string(known || written.matches(match[0]) ? redacted : match[0]);
  });
}

// Scheme, host and path stay; user name, password, query and fragment go.
std::string bareAddress(std::string_view address) {
  const auto [scheme, rest, found] = text::cut(address, "://");
  const std::string_view place = rest.substr(0, rest.find_first_of("?#"));
  const size_t slash = place.find('/');
  std::string_view authority = place.substr(0, slash);
  if (const size_t at = authority.rfind('@'); at != authority.npos) authority.remove_prefix(at + 1);
  return fmt::format("{}://{}{}", scheme, authority, slash == place.npos ? "" : place.substr(slash));
}

// Where a quoted value ends whose opening quote stood behind so many backslashes (JSON inside a quoted text has one).
// A value without a closing quote was cut off: it ends with its line.
size_t endOfQuoted(std::string_view value, size_t from, char quote, size_t slashes) {
  for (size_t at = from; at < value.size() && value[at] != '\n'; ++at) {
    if (value[at] != quote) continue;
    size_t before = 0;
    while (at - before > from && value[at - before - 1] == '\\') ++before;
    if (before > slashes && before % 2 == 1) continue;  // an escaped quote inside the value
    return at - std::min(before, slashes);
  }
  return std::min(value.find('\n', from), value.size());
}

// Values of fields whose name says that they are secret. A quoted value goes up to its closing quote: passwords hold
// blanks, commas and semicolons too. So does the whole list of a cookie header.
std::string withoutSecretFields(std::string_view value) {
  static const Pattern field(
      R"re((?i)\b([a-z0-9_-]*?(?:api[_-]?key|access[_-]?token|refresh[_-]?token|token|secret|password|passwd|pwd|authorization|cookie|code[_-]?verifier|session(?:[_-]?id)?))(\\*["']?\s*([:=])\s*(\\*["'])?))re");
  static const Pattern nextCookie(R"re(^;\s*[^\s=;,"']+(?:=[^\s;,"']*)?)re");
  static constexpr std::string_view ends = " \t\n\r\f\v\"'&,;";
  std::string out;
  size_t copied = 0;
  for (size_t from = 0; auto match = field.find(value, from);) {
    size_t end = from = match->end;
    while (end < value.size() && ends.find(value[end]) == ends.npos) ++end;
    if (match->has(4)) {
      const size_t closing = endOfQuoted(value, from, match->groups[4].back(), match->groups[4].size() - 1);
      const std::string_view rest = closing > end ? text::trim(value.substr(end, closing - end)) : std::string_view();
      if (!rest.empty() && rest != redacted)
        end = closing;
      else
        end = std::min(end, closing);
    } else if (end > from && (*match)[3] == ":" && text::lower((*match)[1]).ends_with("cookie")) {
      while (auto cookie = nextCookie.find(value.substr(end))) end += cookie->end;
    }
    if (end == from) continue;
    out.append(value, copied, from - copied).append(redacted);
    copied = from = end;
  }
  return out.append(value, copied);
}

struct Rule {
  Pattern pattern;
  std::function<std::string(const Match&)> replacement;
};
std::function<std::string(const Match&)> always(std::string_view replacement) {
  return [replacement](const Match&) { return std::string(replacement); };
}

const std::vector<Rule>& rulesBeforeFields() {
  static const std::vector<Rule> rules = [] {
    std::vector<Rule> list;
    list.push_back({Pattern(R"re((?i)\b[a-z][a-z0-9+.-]*://[^\s"'<>()\[\]{}]+)re"),
                    [](const Match& match) { return bareAddress(match[0]); }});
    // JSON Web Tokens.
    list.push_back({Pattern(R"re(\beyJ[A-Za-z0-9_-]{6,}\.[A-Za-z0-9_-]{6,}\.[A-Za-z0-9_-]+)re"), always(redacted)});
    // The service's own keys and tokens.
    const auto own = [](const Match& match) { return fmt::format("ql_{}_{}", match[1], redacted); };
    list.push_back({Pattern("ql_(live|test)_[A-Za-z0-9]{6,}"), own});
    list.push_back({Pattern("ql_(at|rt|ac|ws)_[A-Za-z0-9_-]{6,}"), own});
    list.push_back({Pattern(R"re((?i)\b(bearer|basic)\s+[A-Za-z0-9._~+/=-]{6,})re"),
                    [](const Match& match) { return fmt::format("{} {}", match[1], redacted); }});
    list.push_back({Pattern(R"re(\b(sk|pk|rk)[-_][A-Za-z0-9_-]{16,})re"), always(redacted)});
    return list;
  }();
  return rules;
}

const std::vector<Rule>& rulesAfterFields() {
  static const std::vector<Rule> rules = [] {
    std::vector<Rule> list;
    list.push_back(
        {Pattern(R"re([A-Za-z0-9._%+-]+@[A-Za-z0-9-]+(?:\.[A-Za-z0-9-]+)*\.[A-Za-z]{2,}\b)re"), always("<email>")});
    // The user's folder: the rest of a path says where in the program something happened, its beginning says who.
    list.push_back({Pattern(R"re((?i)\b[A-Z]:[\\/]+Users[\\/]+[^\\/"'\r\n:<>|*?]+([\\/]))re"),
                    [](const Match& match) { return "~" + std::string(match[1]); }});
    list.push_back({Pattern(R"re((?i)\b[A-Z]:[\\/]+Users[\\/]+[^\\/\s"'):,\]]+)re"), always("~")});
    list.push_back({Pattern(R"re((^|[\s"'(=:,\[]|file://)(/var/home|/home|/Users)/[^/\s"'):,\]]+)re"),
                    [](const Match& match) { return std::string(match[1]) + "~"; }});
    list.push_back({Pattern(R"re(\b[0-9a-fA-F]{32,}\b)re"), always(redacted)});
    // What is long and mixes letters with digits is a key of some kind.
    list.push_back({Pattern("[A-Za-z0-9+_=-]{40,}"), [](const Match& match) {
                      const auto any = [&](auto is) { return std::ranges::any_of(match[0], is); };
                      const bool mixed = any([](char c) { return c >= '0' && c <= '9'; }) &&
                                         any([](char c) { return (c | 32) >= 'a' && (c | 32) <= 'z'; });
                      return std::string(mixed ? redacted : match[0]);
                    }});
    return list;
  }();
  return rules;
}

void apply(std::string& value, const std::vector<Rule>& rules) {
  for (const Rule& rule : rules)
    if (rule.pattern.matches(value)) value = rule.pattern.replaceAll(value, rule.replacement);
}

}  // namespace

std::string Scrub(std::string_view value, std::span<const std::string> literals) {
  if (value.empty()) return {};
  std::string out = withoutLiterals(text::valid(value) ? std::string(value) : text::repaired(value), literals);
  apply(out, rulesBeforeFields());
  out = withoutSecretFields(out);
  apply(out, rulesAfterFields());
  return withoutPersonalNumbers(out, literals);
}

}  // namespace quillon::crashreport
