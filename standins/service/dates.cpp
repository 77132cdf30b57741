#include "service/dates.h"

#include "base/pattern.h"
#include "base/text.h"
#include "base/written.h"

namespace quillon::standins {

std::string MonthOf(std::string_view date) {
  static const Pattern year(R"((?:19|20)\d\d)"), two(R"(['’/. -](\d\d)$)"),
      number(R"((?:^|\D)(\d{1,2})\s*[/.-]\s*(?:(?:19|20)\d\d|\d\d$)|\d{4}[/.-](\d{2})$)"), name(R"((\pL{3}))");
  date = text::trim(date);
  std::string when;
  if (const auto found = year.find(date))
    when = (*found)[0];
  else if (const auto short_ = two.find(date))  // "jan/21"
    when = fmt::format("{}{}", (*short_)[1] < "60" ? "20" : "19", (*short_)[1]);
  else
    return {};
  int64_t month = 0;
  if (const auto digits = number.find(date))
    month = text::integer((*digits)[digits->has(1) ? 1 : 2]).value_or(0);
  else if (const auto letters = name.find(date))
    month = text::monthNamed((*letters)[1]);
  return month >= 1 && month <= 12 ? fmt::format("{}-{:02}", when, month) : when;
}

namespace {
const std::string monthName =
    R"((?:jan|feb|fev|mar|apr|abr|may|mai|jun|jul|aug|ago|sep|set|oct|out|nov|dec|dez)\pL*\.?(?:\s+de)?)";
// "March 2019", "10/03/2019", "2019", "2019-03", "mar/19"
const std::string aDate = fmt::format(
    R"((?:(?:(?:\b{0}\s*/?|\b(?:\d{{1,2}}[/.])?\d{{1,2}}[/.])\s*)?\b(?:19|20)\d\d(?:[/.-](?:0[1-9]|1[0-2])\b)?|\b{0}\s?['’/.-]\s?\d\d\b))",
    monthName);
}  // namespace

std::optional<Span> SpanOf(std::string_view written) {
  static const std::string now =
      R"((?:until |till? |up to |até |ate )?(?:[oa] )?(?:the )?(?:presente? date|presente data|present|presente|current|now|nowadays|today|to date|date|ongoing|atual|atualmente|ac?tualidade|hoje|momento|dias atuais|em andamento|em curso|cursando|in progress)\b)";
  static const Pattern range(fmt::format(
      R"((?i)[(\[]?\s*(?:\b(?:de|from|entre|between)\s+)?({}|\b{}(?:\s*))\s*(?:-|–|—|\bto\b|até|\bate\b|\ba\b|\buntil\b)\s*(?:(?-i:\p{{Ll}}+)\.?\s+)??({}|{})\s*[)\]]?(?:\s*·\s*\d+ .*|\s*\(\d+ \pL+[^)]*\))?)",
      aDate, monthName, aDate, now)),
      numbers(fmt::format(R"((?i)[(\[]?\b(\d\d/\d\d)\s*(?:-|–|—|\bto\b|até|\ba\b)\s*(\d\d/\d\d\b|{})[)\]]?)", now)),
      years(R"([(\[]?\b((?:19|20)(\d\d))\s*([-–—/])\s*(\d\d)\b[)\]]?)"),
      seasons(  // "Summer 2019, Summer 2020"
          R"((?i)\b(?:summers?|winters?|spring|autumn|fall|verão|inverno)\s+(20\d\d)\s*(?:,|&|-|–|and|e|to)\s*(?:[a-zã]+\s+)?(20\d\d))"),
      whole(R"(\b((?:19|20)\d\d)\s*/\s*((?:19|20)\d\d)\b)"),  // "2010/2013"
      since(fmt::format(
          R"((?i)[(\[]?\b(?:since|desde|seit|depuis|from|a partir de|(?:início|admissão|entrada|start(?:ed)?)(?: em| in)?:?)\s+({})[)\]]?)",
          aDate)),
      open(fmt::format(  // "03/2021 –", "2021 – trancado", and "2018 – actually | Clerk", whatever he means by it
          R"((?i)[(\[]?({})\s*[-–—]\s*(?:(?:trancad[oa]|interrompid[oa]|incomplet[oa]|incomplete|unfinished)?[)\]]?$|(?:(?-i:\p{{Ll}}[\p{{Ll}} ]+) )?\|))",
          aDate)),
      // "Admissão: 05/03/2018 – Saída: 10/2020"
      cameAndLeft(fmt::format(
          R"((?i)\b(?:admissão|entrada|início|start)\s*:?\s*({})[\s|,;/–-]*(?:\b(?:saída|demissão|desligamento|término|fim|end)\s*:?\s*)?({}|{}))",
          aDate, aDate, now));
  const std::string line =
      cameAndLeft.replaceAll(written, [](const Match& match) { return fmt::format("{} – {}", match[1], match[2]); });
  Span span;
  size_t from = 0, to = 0;
  const auto take = [&](const Match& match, std::string start, std::string end) {
    span = {std::move(start), std::move(end), {}};
    from = match.start, to = match.end;
  };
  if (const auto match = range.find(line)) {
    take(*match, MonthOf((*match)[1]), MonthOf((*match)[2]));
    // "January – April 2021"
    if (span.Start.empty()) span.Start = MonthOf(fmt::format("{} {}", (*match)[1], span.End.substr(0, 4)));
  } else if (const auto match = numbers.find(line);
             match && !MonthOf((*match)[1]).ends_with("-00") && MonthOf((*match)[1]).size() == 7) {  // "03/19 - 05/21"
    take(*match, MonthOf((*match)[1]), MonthOf((*match)[2]));
  } else if (const auto match = years.find(line);  // "2015–18"
             match && text::integer((*match)[4]) > text::integer((*match)[2]) &&
             ((*match)[3] != "-" || text::integer((*match)[4]) > 12)) {
    take(*match, std::string((*match)[1]), fmt::format("{}{}", (*match)[1].substr(0, 2), (*match)[4]));
  } else if (const auto match = whole.find(line)) {
    take(*match, std::string((*match)[1]), std::string((*match)[2]));
  } else if (const auto match = seasons.find(line)) {
    take(*match, std::string((*match)[1]), std::string((*match)[2]));
  } else if (const auto match = since.find(line)) {
    take(*match, MonthOf((*match)[1]), {});
  } else if (const auto match = open.find(line)) {
    take(*match, MonthOf((*match)[1]), {});
  }
  if (span.Start.empty()) return std::nullopt;
  span.Rest = text::trimOf(text::squash(fmt::format("{} {}", line.substr(0, from), line.substr(to))), " |·,;:-–");
  if (span.Rest.starts_with(". ")) span.Rest.erase(0, 2);  // "Feb 2018 – today. Ferralia Wind"
  // "Papelaria Central – de 2015 a 2019"
  // … or "(concluído)"
  static const Pattern idle(
      R"((?i)^(.*?)(?:[\s–—]+|(?:^|\s)(?:de|from)|[\s,]*[(\[]?\b(?:concluíd[oa]|completed|finished|graduated)\b[)\]]?)$)");
  if (const auto match = idle.find(span.Rest)) span.Rest = std::string((*match)[1]);
  return span;
}

std::optional<Span> DateIn(std::string_view line) {
  static const Pattern date(fmt::format(
      R"((?i)[(\[]?(?:\b(?:concluíd[oa]|conclusão|formad[oa]|completed|graduated|graduation|qualified|expected|previsão|prevista?|cursando|in progress|class of|em|in|de|para|:|,)[\s:,]*)*({})[)\]]?)",
      aDate));
  const auto match = date.find(line);
  if (!match) return std::nullopt;
  return Span{
      {},
      MonthOf((*match)[1]),
      std::string(text::trimOf(
          text::squash(fmt::format("{} {}", line.substr(0, match->start), line.substr(match->end))), " |·,;:-–"))};
}

}  // namespace quillon::standins
