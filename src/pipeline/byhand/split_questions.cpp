// Finds questions in a text that was copied from a form in a browser. Between them stand field names, buttons and
// length limits.
#include <algorithm>
#include <set>

#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "pipeline/byhand/manual_answers_internal.h"

namespace quillon::pipeline {
namespace {

constexpr int64_t mostLength = 20000;     // the largest limit that a hint may give
constexpr size_t longestQuestion = 2000;  // characters
constexpr size_t mostInOneText = 30;

const Pattern listMarker(R"(^(?:[-*•·▪◦–—>]+\s*|\(?\d{1,2}[.):]\s+|\(?[a-zA-Z][.)]\s+|(?i:q)\d{1,2}[.:)]?\s+))");
const Pattern lengthHint(
    R"((?i)(?:\b(?:max(?:imum)?\.?|up to|limit(?:ed)?(?: to| of)?|no more than|at most|under|less than|fewer than)"
    R"(|(?:no )?m[áa]x(?:imo)?\.?(?: de)?|at[ée]|limite(?: de)?|menos de)\s*:?\s*)"
    R"((\d{1,3}(?:[,.]\d{3})+|\d+)\s*(characters?|chars?|words?|caracteres|palavras)\b)"
    R"(|\b(\d{1,3}(?:[,.]\d{3})+|\d+)[\s-]*(characters?|chars?|words?|caracteres|palavras)\s*)"
    R"((?:max(?:imum)?|limit|or less|or fewer|(?:no )?m[áa]x(?:imo)?|ou menos)?\b))");
const Pattern counterHint(R"(^\(?\s*\d+\s*/\s*(\d{1,3}(?:[,.]\d{3})+|\d+)\s*\)?$)");  // 0 / 500
const Pattern bracketedAside(R"(\s*[(\[][^()\[\]]*[)\]])");
const Pattern imperativeStart(
    R"((?i)^(?:please\s+)?(?:describe|tell|explain|share|list|provide|briefly|outline|walk|summari[sz]e|give|include|detail|elaborate)\b)"
    R"(|^(?:por favor,?\s+)?(?:nos\s+)?(?:descreva|conte|explique|compartilhe|liste|informe|resuma|cite|detalhe|fale|comente|inclua|relate|apresente|escreva)\b)");
const Pattern longAnswerCue(
    R"((?i)^(?:please\s+)?(?:why|describe|tell|explain|share|walk|summari[sz]e|outline|elaborate|briefly|detail)\b)"
    R"(|^(?:what (?:excites|interests|motivates|attracts|attracted|draws|drew|makes|is your (?:greatest|biggest|proudest|favou?rite)))"
    R"(|how (?:would|do|did|have) you (?:approach|handle|describe|deal|go about|solve|manage|lead|prioriti[sz]e|define|measure|stay))"
    R"(|is there anything|anything else|cover letter)\b)"
    R"(|\b(?:in a few sentences|in your own words|a paragraph|a short essay)\b)"
    R"(|^(?:por favor,?\s+)?(?:nos\s+)?(?:por ?qu[eê]|descreva|conte|explique|compartilhe|resuma|detalhe|fale|comente|relate)(?:[\s,?-]|$))"
    R"(|^(?:o que (?:(?:te|lhe|o|a|mais) )*(?:motiv|atra|interess|fa[zr])|como voc[êe] (?:lid|abord|resolv|ger|lider|prioriz|defin|med)|h[áa] algo mais|algo mais\b|carta de apresenta))"
    R"(|\b(?:em poucas (?:frases|palavras)|com (?:as )?suas (?:pr[óo]prias )?palavras)\b)");
const Pattern contactField(
    R"((?i)^(?:(?:(?:first|last|full|middle|preferred|legal|given|family)\s+)?name|e-?mail(?: address)?|(?:phone|mobile|cell)(?: (?:phone|number))?)"
    R"(|(?:current )?(?:location|city|address|country|state|province|zip(?: code)?|postal code)|resume|cv|resume ?/ ?cv|cv ?/ ?resume|cover letter)"
    R"(|(?:linkedin|github|twitter|x|portfolio|website|personal website)(?: (?:profile|url|link|page))*|(?:current )?(?:company|employer|job title|title))"
    R"(|nome(?: completo| social)?|sobrenome|(?:telefone|celular)(?: com ddd)?|cidade|estado|endere[çc]o|pa[íi]s|cep|curr[íi]culo|carta de apresenta[çc][ãa]o|(?:cargo|empresa)(?: atual)?)$)");

// Texts of buttons, empty fields and options.
const std::vector<std::string> noiseWords = phrasesIn(
    "required optional yes no select select... select_an_option select_one please_select choose choose_file "
    "choose_files attach upload upload_file browse drop_files_here or_drag_and_drop drag_and_drop submit "
    "submit_application apply apply_now apply_for_this_job next back continue save cancel none n/a other "
    "prefer_not_to_say i_prefer_not_to_say decline_to_self-identify i_don't_wish_to_answer male female non-binary "
    "type_here type_here... enter_manually or dropbox google_drive add_another remove clear obrigatório opcional "
    "sim não selecione selecione... selecione_uma_opção escolha escolher_arquivo anexar enviar enviar_arquivo "
    "arraste_e_solte enviar_candidatura candidatar-se próximo avançar voltar continuar salvar cancelar nenhum "
    "nenhuma outro outra prefiro_não_informar prefiro_não_responder masculino feminino não_binário digite_aqui ou "
    "adicionar_outro remover limpar");
constexpr std::string_view noisePrefixes[] = {"accepted file types",
                                              "file types:",
                                              "max file size",
                                              "maximum file size",
                                              "powered by",
                                              "©",
                                              "privacy policy",
                                              "formatos aceitos",
                                              "tipos de arquivo",
                                              "tamanho máximo",
                                              "política de privacidade"};
// What may remain of a line that only gives the length of the answer.
constexpr std::string_view hintWords[] = {"",
                                          "max",
                                          "left",
                                          "limit",
                                          "words",
                                          "maximum",
                                          "remaining",
                                          "characters",
                                          "word limit",
                                          "character limit",
                                          "máx",
                                          "máximo",
                                          "no máximo",
                                          "limite",
                                          "restantes",
                                          "palavras",
                                          "caracteres",
                                          "limite de palavras",
                                          "limite de caracteres"};

size_t letters(std::string_view text) { return size_t(std::ranges::count_if(text::runes(text), text::isLetter)); }

// The text without numbering and marks: "Full name: *" is "Full name".
std::string_view core(std::string_view text) { return text::trim(text::trimRightOf(text, " *:")); }

// The text without these characters at its end.
std::string_view withoutEnd(std::string_view text, std::u32string_view runes) {
  while (!text.empty()) {
    const auto last = text::decodeLast(text);
    if (runes.find(last.rune) == runes.npos) break;
    text.remove_suffix(size_t(last.size));
  }
  return text;
}

std::string_view trimSigns(std::string_view text) {
  const auto plain = [](char32_t rune) { return text::isLetter(rune) || text::isDigit(rune); };
  while (!text.empty() && !plain(text::decode(text).rune)) text.remove_prefix(size_t(text::decode(text).size));
  while (!text.empty() && !plain(text::decodeLast(text).rune)) text.remove_suffix(size_t(text::decodeLast(text).size));
  return text;
}

std::string cleanLine(std::string_view raw) {
  std::string line = text::squash(raw);
  for (int i = 0; i < 2; ++i)  // there may be two such marks: "1. - Why?"
    if (const auto marker = listMarker.find(line)) line = text::trim(std::string_view(line).substr(marker->end));
  return line;
}

int64_t toLimit(std::string_view number, std::string_view unit) {
  std::string digits(number);
  std::erase_if(digits, [](char c) { return c < '0' || c > '9'; });
  const int64_t limit = digits.size() > 9 ? mostLength : std::min(text::integer(digits).value_or(0), mostLength);
  return std::min(text::lower(unit).starts_with("word") || text::lower(unit) == "palavras" ? limit * 5 : limit,
                  mostLength);
}

struct Hint {
  int64_t limit = 0;  // 0 if there is none
  bool only = false;  // the text contains nothing else
};

Hint lineLimit(std::string_view text) {
  if (const auto counter = counterHint.find(text)) return {toLimit((*counter)[1], "characters"), true};
  const auto hint = lengthHint.find(text);
  if (!hint) return {};
  const bool wordFirst = !(*hint)[1].empty();
  const int64_t limit = toLimit((*hint)[wordFirst ? 1 : 3], (*hint)[wordFirst ? 2 : 4]);
  if (!limit) return {};
  const std::string rest = lengthHint.replaceAll(text, "");
  return {limit, std::ranges::find(hintWords, text::lower(trimSigns(rest))) != std::end(hintWords)};
}

// The question without the text about its length, if that stands apart.
std::string stripHint(const std::string& line) {
  const std::string plain = bracketedAside.replaceAll(
      line, [](const Match& aside) { return lengthHint.matches(aside[0]) ? std::string() : std::string(aside[0]); });
  std::string_view stripped = text::trim(plain);
  size_t sentence = 0;  // where the last one begins
  for (std::string_view end : {". ", "? ", "! ", " - ", " – ", " — "})
    if (const size_t at = stripped.rfind(end); at != stripped.npos) sentence = std::max(sentence, at + 1);
  if (sentence && lineLimit(text::trim(stripped.substr(sentence))).only)
    stripped = text::trim(withoutEnd(stripped.substr(0, sentence), U" -–—"));
  return stripped.empty() ? line : std::string(stripped);
}

bool isNoise(std::string_view text) {
  const std::string plain = text::lower(core(text));
  if (letters(plain) < 2 || std::ranges::find(noiseWords, plain) != noiseWords.end()) return true;
  if (plain.starts_with("http://") || plain.starts_with("https://")) return !text::contains(plain, " ");
  return std::ranges::any_of(noisePrefixes, [&](std::string_view prefix) { return plain.starts_with(prefix); });
}

// Whether a text asks something. Any of its sentences may do so: "Are you licensed? Please give the number of your
// licence."
bool isFormQuestion(std::string_view text) {
  const std::string_view plain = text::trimRightOf(text, " *");
  if (text::contains(plain, "?")) return true;
  for (const std::string_view sentence : text::split(text, ". "))
    if (imperativeStart.matches(text::trim(sentence)) && text::fields(sentence).size() > 3) return true;
  return text.ends_with('*') && text::fields(plain).size() > 1;  // a star marks a required field
}

std::string_view guessKind(std::string_view question, int64_t limit) {
  return limit >= 200 || (limit == 0 && longAnswerCue.matches(question)) ? "long" : "short";
}

bool endsSentence(std::string_view text) {
  return text.empty() || std::string_view(".?!:*)").find(text.back()) != std::string_view::npos;
}

struct Line {
  std::string text;
  int64_t limit = 0;
};

}  // namespace

std::vector<store::ManualQuestion> SplitQuestions(std::string_view pasted) {
  const std::string text = text::replaceAll(text::replaceAll(pasted, "\r\n", "\n"), "\r", "\n");
  std::vector<Line> lines;
  bool clutter = false;  // some lines aren't questions
  for (const std::string_view raw : text::split(text, "\n")) {
    std::string line = cleanLine(raw);
    if (line.empty()) continue;
    const Hint hint = lineLimit(line);
    if (hint.only) {
      if (!lines.empty() && !lines.back().limit) lines.back().limit = hint.limit;
      continue;
    }
    if (hint.limit) line = stripHint(line);
    if (isNoise(line)) {
      clutter = true;
      continue;
    }
    if (contactField.matches(core(line)) || (line.ends_with('.') && text::fields(line).size() >= 4)) clutter = true;
    if (!lines.empty() && !endsSentence(lines.back().text) && text::isLower(text::decode(line).rune)) {
      lines.back().text += " " + line;
      lines.back().limit = std::max(lines.back().limit, hint.limit);
    } else {
      lines.push_back({std::move(line), hint.limit});
    }
  }

  // Beside real questions, a statement is only an explanation. If there are none, it is what the user wants answered.
  const bool asks =
      std::ranges::any_of(lines, [](const Line& line) { return text::trimRightOf(line.text, " *").ends_with('?'); });
  std::vector<store::ManualQuestion> questions;
  std::set<std::string> known;
  for (const Line& line : lines) {
    if (lines.size() > 1 && (contactField.matches(core(line.text)) || (asks && clutter && !isFormQuestion(line.text))))
      continue;
    if (letters(core(line.text)) < 3) continue;
    std::string_view question = text::trim(text::trimRightOf(line.text, " *"));
    question = text::firstCharacters(text::trim(text::withoutSuffix(question, ":")), longestQuestion);
    if (!known.insert(store::QuestionKey(question)).second) continue;
    questions.push_back({std::string(question), std::string(guessKind(question, line.limit)), line.limit});
    if (questions.size() == mostInOneText) break;
  }
  return questions;
}

}  // namespace quillon::pipeline
