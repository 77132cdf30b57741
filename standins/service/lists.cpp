/*
 * Sorts what a résumé lists under skills and under languages into the fields of one `Known`:
 * skills, languages with their levels, certificates and remarks. Table heads go first, then each
 * line is cut into items, since a level often stands in another cell or after another comma than
 * its language. Skill items that turn out to be languages with a level are moved to the language
 * lines before `readLanguages` runs, so that both sources get the same reading. That step in turn
 * gives back to the skills what is no language.
 */
#include "service/lists.h"

#include <algorithm>

#include "base/pattern.h"
#include "base/text.h"
#include "profile/languages.h"
#include "service/judgement.h"
#include "service/names.h"
#include "service/remarks.h"
#include "service/resume_internal.h"

namespace quillon::standins {
namespace {

// How well somebody masters what stands beside it, in words or in dots.
bool isLevel(std::string_view text) {
  static const Pattern letter(R"(\pL)"), plain(R"([\pL\pN])");
  // Without a letter only signs or a percentage are a level: "●●●○" and "80%" are, while a bare
  // "5" and a blank text are not.
  if (!letter.matches(text)) return !text::isBlank(text) && (!plain.matches(text) || text::contains(text, "%"));
  const Words words(text);
  const auto all = text::fields(words.text());
  const auto isOne = [](std::string_view word) {
    return Words(word).names(
        "basic,basico,basica,beginner,elementary,iniciante,intermediate,intermediario,intermediaria,advanced,avancado,"
        "avancada,fluent,fluente,native,nativo,nativa,materna,maternas,bilingual,bilingue,proficient,expert,good,fair,"
        "bom,boa,otimo,"
        "otima,excellent,excelente,competent,conversational,a1,a2,b1,b2,c1,c2,mother,materna,strong,regular");
  };
  // One real level word must be there, and all others may only accompany it. "Upper intermediate"
  // passes, "very" alone doesn't, and neither does "advanced Excel", because "excel" is in neither
  // list.
  return std::ranges::any_of(all, isOne) && std::ranges::all_of(all, [&](std::string_view word) {
           return isOne(word) ||
                  Words(word).names(
                      "very,muito,or,ou,in,both,upper,lower,full,limited,business,working,professional,proficiency,"
                      "speaker,knowledge,written,"
                      "spoken,tongue,tongues,lingua,linguas,s,level,nivel");
         });
}

// Languages that no form of ours asks for stand in résumés all the same.
bool isTongue(std::string_view word) {
  return !profile::LanguageOf(word).empty() ||
         Words(word).names(
             "arabic,arabe,bengali,bulgarian,catalan,catalao,croatian,czech,danish,esperanto,farsi,filipino,finnish,"
             "gaelic,galego,greek,grego,guarani,hausa,hebrew,hebraico,hindi,hungarian,igbo,indonesian,irish,korean,"
             "coreano,latin,latim,libras,malay,marathi,norwegian,persian,polish,polones,punjabi,romanian,russian,russo,"
             "serbian,slovak,somali,sueco,swahili,swedish,tagalog,tamil,telugu,thai,tupi,turkish,turco,ukrainian,urdu,"
             "vietnamese,welsh,yoruba,zulu,afrikaans,albanian,amharic,armenian,assamese,aymara,azerbaijani,basque,"
             "bosnian,burmese,cantonese,creole,crioulo,dari,dinamarques,estonian,finlandes,georgian,gujarati,hungaro,"
             "icelandic,kannada,kazakh,khmer,kinyarwanda,kurdish,lao,latvian,lingala,lithuanian,macedonian,malayalam,"
             "maltese,mongolian,nepali,noruegues,odia,oromo,pashto,quechua,romeno,shona,sinhala,slovenian,slovene,"
             "tcheco,"
             "tibetan,tigrinya,twi,ucraniano,uzbek,wolof,xhosa");
}

// The lines without the heads of tables. Where a language has several levels, the head tells them apart: "Espanhol:
// leitura boa, fala básica".
std::vector<Line> withoutTableHeads(const std::vector<Line>& lines) {
  std::vector<Line> out;
  // The last head seen holds for the rows below it until another head comes. Its cells are views
  // into the caller's lines, not into `out`, so rewriting a row's copy doesn't touch them.
  std::vector<std::string_view> head;
  for (const Line& line : lines) {
    const auto cells = text::split(line.Text, " | ");
    if (namesColumns(line.Text)) {
      head = cells;
      continue;
    }
    out.push_back(line);
    // A name and at least two level columns are needed, and as many cells as the head has. Other
    // rows stay as they were copied.
    if (head.size() < 3 || cells.size() != head.size() || !isTongue(cells[0])) continue;
    std::vector<std::string> levels;
    // Lower case matters later: `itemsOf` cuts the rebuilt row at its comma again, and
    // `readLanguages` joins "fala básica" back to its language only if it has no capitals.
    for (size_t i = 1; i < cells.size(); ++i) levels.push_back(text::lower(fmt::format("{} {}", head[i], cells[i])));
    out.back().Text = fmt::format("{}: {}", cells[0], text::join(levels, ", "));
  }
  return out;
}

std::vector<std::string> itemsOf(const std::vector<Line>& lines) {
  static const Pattern dots(R"([\s|]*[●○★☆■□◆◇]+$)");  // a level on a scale that nobody knows
  std::vector<std::string> items;
  for (const Line& line : lines) {
    // An item that tells what he does, with commas in it, is one.
    if (line.Depth > 0 && text::contains(line.Text, ", ") &&
        text::fields(line.Text.substr(line.Text.rfind(", ") + 2)).size() > 3) {
      items.push_back(line.Text);
      continue;
    }
    // A short label such as "Tools: Git, Docker" is dropped and only what follows is cut up. A
    // language before the colon keeps the whole line, or its level would lose its name.
    auto label = text::cut(line.Text, ": ");
    if (const auto cell = text::cut(line.Text, " | ");
        cell.found && !text::contains(cell.before, ",") &&
        (text::contains(cell.after, ",") || (isLevel(cell.before) && isTongue(cell.after))))
      label = cell;  // a table's row
    int open = 0;    // commas in brackets part nothing
    // The lambda counts brackets as it goes, so it must see the characters once each and in order.
    // A bracket that is never closed keeps the rest of the line in one piece.
    for (const std::string_view piece : text::splitWhere(
             label.found && text::characters(label.before) < 30 && !isTongue(label.before)
                 ? label.after
                 : std::string_view(line.Text),
             [&](char32_t c) {
               open += c == '(' ? 1 : c == ')' ? -1 : 0;
               return open <= 0 && (c == ',' || c == ';' || c == U'•' || c == '|' || c == U'·' || c == '\t');
             })) {
      std::string item = dots.replaceAll(text::trim(piece), "");
      if (label.found && isLevel(label.before))
        item = fmt::format("{}: {}", item, text::replaceAll(label.before, "(s)", ""));  // "Native: Portuguese"
      if (const auto clean = text::trim(text::trimOf(item, ".-*")); !clean.empty()) items.emplace_back(clean);
    }
  }
  return items;
}

// "Inglês" and "avançado" of "Inglês avançado", "fluent" of "Fluent English"
profile::Language tongueIn(std::string_view item) {
  static const Pattern word(R"([\pL]+)");
  const auto words = word.findAll(item);
  // Only the first three words are tried, so a language named deep in a sentence doesn't make the
  // item an entry for it.
  for (size_t i = 0; i < std::min<size_t>(words.size(), 3); ++i) {
    if (!isTongue(words[i][0])) continue;
    const std::string_view before = item.substr(0, words[i].start);
    const bool level = !profile::LanguageRanks(before).empty();
    const std::string_view after = item.substr(words[i].end);
    // If a level stands before the language, the name is that word alone; otherwise the words
    // before it belong to the name. What follows wins as the level: "Fluent English (C1)" gives
    // "(C1)", and "Fluent English" gives "Fluent".
    return {std::string(text::trim(level ? words[i][0] : item.substr(0, words[i].end))),
            std::string(level && text::isBlank(after) ? before : after)};
  }
  return {};
}

// Whoever lists a language that people speak lists no others beside it. Otherwise they are those of programs.
void readLanguages(const std::vector<Line>& lines, Known& known) {
  static const Pattern exam(R"((?i)\b(?:cambridge|toefl|ielts|toeic|dele|delf|dalf|goethe|celpe)\b[^,;()]*)"),
      other(R"(^(\p{Lu}[\pL-]+(?: \p{Lu}[\pL-]+)?)\s*(?:[(:–—-]\s*(.*))?$)"), signs(R"([^\pL\pN()+/., -]+)");
  std::vector<Line> sentences;  // "Inglês: avançado. Italiano: básico."
  for (const Line& line : lines) {
    // "Informática e idiomas": a line of several names without any language tells what else he knows.
    const std::vector<std::string> names = itemsOf({line});
    // A single unsuitable name, such as a level or one that starts in lower case, keeps the whole
    // line among the languages.
    if (names.size() > 1 && !IsSentence(line.Text) && std::ranges::none_of(names, [](const std::string& name) {
          return !tongueIn(name).Name.empty() || isLevel(name) || namesColumn(name) || text::fields(name).size() > 4 ||
                 text::isLower(text::decode(name).rune);
        })) {
      known.Skills.insert(known.Skills.end(), names.begin(), names.end());
      continue;
    }
    for (const std::string_view sentence : text::split(line.Text, ". ")) sentences.push_back({std::string(sentence)});
  }
  std::vector<std::string> items;
  static const Pattern both(R"(^(\pL+) (?:&|and|e|und) (\pL+)(.*)$)");  // "Spanish & Basque: native"
  for (std::string& item : itemsOf(sentences))
    if (const auto match = both.find(item); match && isTongue((*match)[1]) && isTongue((*match)[2]))
      for (const size_t group : {1, 2}) items.push_back(fmt::format("{}{}", (*match)[group], (*match)[3]));
    else
      items.push_back(std::move(item));
  const auto levelIn = [](std::string_view item) { return isLevel(text::cut(item, " (").before); };
  // Cutting at commas and bars has parted some levels from their languages; here they are put
  // back.
  for (size_t i = 1; i < items.size(); ++i) {
    if (tongueIn(items[i - 1]).Name.empty() || !tongueIn(items[i]).Name.empty()) continue;
    // "Inglês | avançado", a table's row, and "Espanhol: entendo bem, falo pouco"
    const bool bare = !text::contains(items[i - 1], "(") && !text::contains(items[i - 1], ":");
    // After a bare name only a level is joined. After one that already has a colon or bracket,
    // only lower-case words that are no level by themselves are.
    if (bare ? !levelIn(items[i]) : levelIn(items[i]) || items[i] != text::lower(items[i])) continue;
    items[i - 1] += (bare ? ": " : ", ") + items[i];
    // Stepping back lets the item that moves up be compared with the same, now longer, entry. As
    // `i` starts at 1, it can't fall below zero.
    items.erase(items.begin() + ptrdiff_t(i--));
  }
  // Decided over all items before any is stored, because one spoken language changes how the
  // others are read.
  const bool spoken = std::ranges::any_of(items, [&](const std::string& item) {
    return !tongueIn(item).Name.empty() ||  // "Welsh (Limited Working)"
           (other.matches(item) && !profile::LanguageRanks(item).empty() && NamedSkills(item).empty());
  });
  if (!spoken) {
    for (std::string& item : items) known.Skills.push_back(std::move(item));
    return;
  }
  for (const std::string& entry : items) {
    auto [name, level] = tongueIn(entry);
    if (const auto match = name.empty() ? other.find(entry) : std::nullopt) {
      if (!match->has(2) && text::contains((*match)[1], " ")) {  // "Pacote Office"
        known.Skills.push_back(entry);
        continue;
      }
      // A capitalised name that `isTongue` doesn't know counts as a language only through a level
      // beside it.
      if (match->has(2) && isLevel((*match)[2]))  // "Xhosa (native)"
        name = std::string((*match)[1]), level = std::string((*match)[2]);
    }
    // A sentence is kept as a remark even if it names a language; a level left without its
    // language is dropped.
    if (name.empty() || IsSentence(entry)) {
      if (!isLevel(entry)) known.Remarks.push_back(entry);
      continue;
    }
    // Signs such as stars become spaces, while brackets and commas stay, as the steps below cut at
    // them.
    std::string said(text::trimOf(signs.replaceAll(level, " "), " -,"));
    // "fluente (C1, Cambridge Advanced, 2017)"
    if (const auto passed = exam.find(said)) known.Certs.emplace_back(text::trim((*passed)[0]));
    if (const auto more = text::cut(said, "("); more.found && !text::isBlank(more.before)) {
      const std::string_view inside = text::trimRightOf(more.after, ") ");  // "First Certificate (B2)"
      // Brackets that hold a level, an exam or lower-case words are cut off. Their content
      // replaces what stands before only if it is a level and the other isn't: "First Certificate
      // (B2)" leaves "B2".
      if (isLevel(inside) || exam.matches(said) || text::isLower(text::decode(inside).rune))
        said = std::string(isLevel(inside) && !isLevel(more.before) ? inside : more.before);
    }
    said = text::trimOf(said, " ,()-");
    // The trim above also takes the closing bracket of a pair that was kept: "B2 (Reading 8" gets
    // it back.
    if (text::contains(said, "(")) said += ')';
    if (const auto parts = text::cut(said, ", ");
        parts.found && isLevel(parts.before) && !isLevel(parts.after))  // "básico, JLPT N5"
      said = std::string(parts.before);
    // The level may be empty here: a language listed without one is still kept.
    known.Languages.push_back({std::move(name), std::move(said)});
  }
}

}  // namespace

Known ReadLists(const std::vector<Line>& skills, const std::vector<Line>& languages) {
  Known known;
  std::vector<Line> tongues = withoutTableHeads(languages);
  const std::vector<std::string> items = itemsOf(withoutTableHeads(skills));
  // Neighbours are read together: "Excel" becomes a skill, "avançado" is skipped, and "Inglês"
  // takes "intermediário" with it, which the next round then skips. A level in first place has
  // nothing before it and isn't skipped.
  for (size_t i = 0; i < items.size(); ++i) {
    // "Excel | avançado | Inglês | intermediário": a level is no skill, and a language is none either.
    if (i > 0 && isLevel(items[i])) continue;
    if (const auto [name, level] = tongueIn(items[i]); !name.empty() && isLevel(text::trimOf(level, " :(),-"))) {
      tongues.push_back({items[i]});  // "Inglês avançado"
      continue;
    }
    // A language without any level stays among the skills. Items of more than 60 characters are
    // left out.
    if (i + 1 < items.size() && isLevel(items[i + 1]) && isTongue(items[i]) && text::fields(items[i]).size() == 1)
      tongues.push_back({fmt::format("{}: {}", items[i], items[i + 1])});
    else if (text::characters(items[i]) <= 60)
      known.Skills.push_back(items[i]);
  }
  readLanguages(tongues, known);
  return known;
}

}  // namespace quillon::standins
