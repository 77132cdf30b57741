/*
 * Turns résumé data into the short strings that a rendered document shows, and estimates how much
 * room they take. wordsFor picks one of three fixed tables, from which dateRange takes the month
 * names and the word for the present. contactLines passes each link through linkTarget, adds up
 * the items' widths with widthOf and breaks the lines by the sum. No function keeps state between
 * calls.
 */
#include "base/text.h"
#include "render/words_internal.h"

namespace quillon::render {
namespace {

// The values fill Words by position, so their order has to follow its fields. Months begin at
// index 0 with January, which formatDate relies on.
constexpr Words English{"en",
                        "Resume",
                        "Cover Letter",
                        "Summary",
                        "Experience",
                        "Education",
                        "Skills",
                        "Languages",
                        "Certifications",
                        "Present",
                        {"Jan", "Feb", "Mar", "Apr", "May", "Jun", "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"}};
constexpr Words Portuguese{"pt",
                           "Currículo",
                           "Carta de apresentação",
                           "Resumo",
                           "Experiência",
                           "Formação",
                           "Competências",
                           "Idiomas",
                           "Certificações",
                           "Atual",
                           {"Jan", "Fev", "Mar", "Abr", "Mai", "Jun", "Jul", "Ago", "Set", "Out", "Nov", "Dez"}};
constexpr Words Spanish{"es",
                        "Currículum",
                        "Carta de presentación",
                        "Perfil",
                        "Experiencia",
                        "Formación",
                        "Habilidades",
                        "Idiomas",
                        "Certificaciones",
                        "Actualidad",
                        {"Ene", "Feb", "Mar", "Abr", "May", "Jun", "Jul", "Ago", "Sep", "Oct", "Nov", "Dic"}};

// Only the form "2021-02" is translated: 2021 and 2 are read, Months[1] is taken, and "Feb 2021"
// comes out. Anything else, "2021-13" or an empty text included, goes back trimmed but otherwise
// unchanged.
std::string formatDate(std::string_view date, const Words& words) {
  date = text::trim(date);
  if (date.size() != 7 || date[4] != '-') return std::string(date);
  const auto year = text::integer(date.substr(0, 4)), month = text::integer(date.substr(5));
  if (!year || !month || *year < 0 || *month < 1 || *month > 12) return std::string(date);
  return fmt::format("{} {}", words.Months[size_t(*month - 1)], *year);
}

struct Link {
  std::string href, display;
};
Link linkTarget(std::string_view address) {
  address = text::trim(address);
  if (address.empty()) return {};
  const bool whole = text::contains(address, "://") || address.starts_with("mailto:");
  std::string_view display = address;
  for (const char* prefix : {"https://", "http://", "www."}) display = text::withoutPrefix(display, prefix);
  return {(whole ? "" : "https://") + std::string(address), std::string(text::withoutSuffix(display, "/"))};
}

}  // namespace

const Words& wordsFor(std::string_view language) {
  const std::string code = text::lower(text::cut(text::trim(language), "-").before);
  return code == "pt" ? Portuguese : code == "es" ? Spanish : English;
}

// A current position ignores its end. Equal sides collapse, so a start and an end of "2020-01"
// give "Jan 2020" once.
std::string dateRange(const Words& words, std::string_view start, std::string_view end, bool current) {
  const std::string from = formatDate(start, words), to = current ? std::string(words.Present) : formatDate(end, words);
  if (from.empty()) return to;
  return to.empty() || to == from ? from : from + " – " + to;
}

std::string degree(std::string_view degree, std::string_view field) {
  degree = text::trim(degree);
  field = text::trim(field);
  if (degree.empty() || field.empty()) return std::string(degree.empty() ? field : degree);
  return fmt::format("{}, {}", degree, field);
}

std::vector<std::string> nonEmpty(const std::vector<std::string>& list) {
  std::vector<std::string> kept;
  for (const auto& entry : list)
    if (const auto trimmed = text::trim(entry); !trimmed.empty()) kept.emplace_back(trimmed);
  return kept;
}

std::string languageList(const std::vector<profile::Language>& languages) {
  std::vector<std::string> entries;
  for (const auto& language : languages) {
    const auto level = text::trim(language.Level);
    entries.push_back(level.empty() ? language.Name : fmt::format("{} ({})", language.Name, level));
  }
  return text::join(entries, ", ");
}

double widthOf(std::string_view text) {
  double width = 0;
  for (const char32_t rune : text::runes(text)) {
    // Higher code points are turned away before the cast to char, which would cut U+0149 down to
    // 0x49 and take it for the narrow "I".
    const auto isOneOf = [&](std::string_view list) { return rune < 0x80 && list.find(char(rune)) != list.npos; };
    // The first match counts, so "I" and "M" must be asked for before the range of capitals. " | "
    // comes to 3 × 0.28 = 0.84. The en dash lies above 0x2000 and needs its own test, or it would
    // count as 1.0.
    width += isOneOf(" !',./:;I[]fijlt|")                                                      ? 0.28
             : isOneOf("()-r")                                                                 ? 0.34
             : isOneOf("mMW%@")                                                                ? 1.02
             : isOneOf("w") || (rune >= 'A' && rune <= 'Z') || (rune >= 0x80 && rune < 0x2000) ? 0.78
             : rune < 0x80 || rune == U'–'                                                     ? 0.56
                                                                                               : 1.0;
  }
  return width;
}

// Inches less 0.7 on either side, at 72 points each: Letter gives (8.5 - 1.4) * 72 = 511.2, any
// other paper (8.27 - 1.4) * 72 = 494.64.
double textWidth(std::string_view paper) { return ((paper == Letter ? 8.5 : 8.27) - 2 * 0.7) * 72; }

// `most` is in font sizes like widthOf, not in points like textWidth: 511.2 points at a 10-point
// font are 51.12.
std::vector<ContactLine> contactLines(const resume::Contact& contact, double most) {
  ContactLine first, second;
  const auto add = [&](std::string_view value, std::string_view scheme) {
    value = text::trim(value);
    if (!value.empty())
      first.push_back({std::string(value), scheme.empty() ? "" : std::string(scheme) + std::string(value)});
  };
  add(contact.Location, "");
  add(contact.Email, "mailto:");
  add(contact.Phone, "");
  for (const auto& entry : contact.Links) {
    const Link link = linkTarget(entry.URL);
    if (link.display.empty()) continue;
    const auto label = text::trim(entry.Label);
    // A label that the shown address already contains is left out, whatever its case: "site" gives
    // "site: a.example", while "Example" would be dropped.
    const bool said = label.empty() || text::contains(text::lower(link.display), text::lower(label));
    second.push_back(
        {std::string(text::trim(said ? link.display : fmt::format("{}: {}", label, link.display))), link.href});
  }
  std::vector<ContactLine> lines;
  for (auto* line : {&first, &second}) {
    double width = 0;
    for (auto& item : *line) {
      width += widthOf(item.Text) + (width > 0 ? widthOf(" | ") : 0);
      // The first item of a group opens a line even if it is too wide itself, so lines.back()
      // exists and links never share a line with the rest. With a limit of 10, items of 6 and 4
      // make 6 + 0.84 + 4 = 10.84, and the second starts a line of width 4.
      if (&item == &line->front() || width > most) {
        lines.emplace_back();
        width = widthOf(item.Text);
      }
      lines.back().push_back(std::move(item));
    }
  }
  return lines;
}

std::string linkAddress(std::string_view href) {
  const std::string scheme = text::lower(text::cut(href, ":").before);
  if (scheme != "http" && scheme != "https" && scheme != "mailto") return {};
  const auto isHex = [&](size_t at) { return at < href.size() && std::isxdigit(uint8_t(href[at])); };
  std::string address;
  for (size_t i = 0; i < href.size(); ++i) {
    const uint8_t byte = uint8_t(href[i]);
    // A complete escape such as "%20" passes as it is and isn't escaped twice, while a lone "%"
    // becomes "%25". Bytes outside ASCII are escaped one by one: "é" in UTF-8 gives "%C3%A9".
    const bool kept = byte == '%'
                          ? isHex(i + 1) && isHex(i + 2)
                          : byte > ' ' && byte < 0x7f && !text::contains("\"<>\\^`{|}", std::string_view(&href[i], 1));
    if (kept)
      address += char(byte);
    else
      address += fmt::format("%{:02X}", byte);
  }
  return address;
}

Paper paperOf(const Options& options, const resume::Contact& contact, std::string_view language) {
  return options.PaperSize == Letter || options.PaperSize == A4 ? options.PaperSize : PaperFor(contact, language);
}

}  // namespace quillon::render
