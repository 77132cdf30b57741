#include <algorithm>
#include <array>

#include "answers/phrases_internal.h"
#include "answers/tongues_internal.h"
#include "answers/wording.h"
#include "answers/words/tongues_internal.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "judge/countries.h"
#include "judge/normalise.h"

namespace quillon::answers {

namespace {

// How many words of a text tell each language, in the order of Tongue.
std::array<size_t, 3> tellingWords(std::string_view text) {
  constexpr uint32_t en = 1, pt = 2, es = 4;
  static const Phrases words{
      {en, phrasesIn(words::english)}, {pt, phrasesIn(words::portuguese)}, {es, phrasesIn(words::spanish)}};
  const std::string normal = Normalize(text);
  std::array<size_t, 3> counts{};
  eachWord(normal, [&](size_t from, size_t to) {
    const uint32_t marks = words.of(std::string_view(normal).substr(from, to - from));
    for (size_t i = 0; i < counts.size(); ++i) counts[i] += bool(marks & (1u << i));
  });
  return counts;
}

}  // namespace

size_t wordsOfTongues(std::string_view text) { return std::ranges::max(tellingWords(text)); }

Tongue tongueOf(std::string_view question, std::string_view country) {
  const auto counts = tellingWords(question);
  const auto most = std::ranges::max_element(counts);
  if (*most > 0 && std::ranges::count(counts, *most) == 1) return Tongue(most - counts.begin());
  static const Phrases portuguese{"br", "pt", "ao", "mz"},
      spanish{"es", "mx", "ar", "cl", "co", "pe", "uy", "py", "bo",
              "ec", "ve", "cr", "pa", "gt", "hn", "sv", "ni", "do"};
  if (portuguese.of(country)) return Tongue::Portuguese;
  return spanish.of(country) ? Tongue::Spanish : Tongue::English;
}

// ---- answers ------------------------------------------------------------------------------------------------------

namespace {

using InAll = std::array<std::string_view, 4>;  // in the order of Tongue

// Whole answers that the program offers or implies.
constexpr InAll answers[]{
    {"Yes", "Sim", "Sí", "Ja"},
    {"No", "Não", "No", "Nein"},
    {"Company website", "Site da empresa", "Sitio web de la empresa", "Unternehmenswebsite"},
    {"None", "Nenhum", "Ninguno", "Keine"},
    {"Job board", "Site de vagas", "Portal de empleo", "Jobbörse"},
    {"Referral", "Indicação", "Recomendación", "Empfehlung"},
    {"Other", "Outro", "Otro", "Sonstiges"},
    {"Prefer not to say", "Prefiro não informar", "Prefiero no decirlo", "Keine Angabe"},
    {"Prefer not to say", "Prefiro não dizer", "Prefiero no decirlo", "Keine Angabe"},
    {"Prefer not to disclose", "Prefiro não informar", "Prefiero no informarlo", "Keine Angabe"},
    {"Up to 25%", "Até 25%", "Hasta 25%", "Bis 25 %"},
    {"Up to 50%", "Até 50%", "Hasta 50%", "Bis 50 %"},
    {"High school", "Ensino médio", "Bachillerato", "Abitur"},
    {"Vocational qualification", "Curso técnico", "Formación profesional", "Berufsausbildung"},
    {"Associate degree", "Tecnólogo", "Técnico superior", "Fachschulabschluss"},
    {"Bachelor's degree", "Graduação (bacharelado)", "Grado universitario", "Bachelor"},
    {"Postgraduate specialization", "Pós-graduação (especialização)", "Posgrado", "Weiterbildung nach dem Studium"},
    {"Master's degree", "Mestrado", "Máster", "Master"},
    {"Doctorate (PhD)", "Doutorado", "Doctorado", "Promotion"},
    {"Present", "Atual", "Actualidad", "Heute"},
    {"Immediately", "Imediatamente", "Inmediatamente", "Sofort"},
    {"Male", "Masculino", "Masculino", "Männlich"},
    {"Female", "Feminino", "Femenino", "Weiblich"},
};
// Words of which answers such as "30 days" and "Intermediate (B1)" are made.
constexpr InAll answerWords[]{
    {"day", "dia", "día", "Tag"},
    {"days", "dias", "días", "Tage"},
    {"week", "semana", "semana", "Woche"},
    {"weeks", "semanas", "semanas", "Wochen"},
    {"month", "mês", "mes", "Monat"},
    {"months", "meses", "meses", "Monate"},
    {"years", "anos", "años", "Jahre"},
    {"basic", "básico", "básico", "Grundkenntnisse"},
    {"intermediate", "intermediário", "intermedio", "gut"},
    {"advanced", "avançado", "avanzado", "sehr gut"},
    {"fluent", "fluente", "fluido", "fließend"},
    {"native", "nativo", "nativo", "Muttersprache"},
    // What the other two call differently for men and women, or know by countryIn.
    {"German", "", "", "Deutsch"},
    {"English", "", "", "Englisch"},
    {"French", "", "", "Französisch"},
    {"Spanish", "", "", "Spanisch"},
    {"Italian", "", "", "Italienisch"},
    {"Portuguese", "", "", "Portugiesisch"},
    {"Polish", "", "", "Polnisch"},
    {"Turkish", "", "", "Türkisch"},
    {"Russian", "", "", "Russisch"},
    {"Austrian", "", "", "Österreichisch"},
    {"Germany", "", "", "Deutschland"},
    {"Austria", "", "", "Österreich"},
    {"Switzerland", "", "", "Schweiz"},
    {"Spain", "", "", "Spanien"},
    {"France", "", "", "Frankreich"},
    {"Italy", "", "", "Italien"},
    {"Poland", "", "", "Polen"},
    {"Turkey", "", "", "Türkei"},
    {"Brazil", "", "", "Brasilien"},
};

std::string likeFirst(std::string_view written, std::string_view word) {
  return text::isLower(text::decode(written).rune) ? std::string(word) : judge::TitleWords(word);
}

}  // namespace

std::string inTongue(std::string_view answer, Tongue tongue) {
  const std::string_view original = answer = text::trim(answer);
  const auto in = size_t(tongue);
  for (const InAll& said : answers)
    if (std::ranges::any_of(said, [&](std::string_view one) { return text::equalFold(one, answer); }))
      return std::string(said[in]);
  std::string out;
  const auto isWord = [](char32_t rune) { return text::isLetter(rune) || text::isDigit(rune); };
  while (!answer.empty()) {
    size_t size = 0;
    while (size < answer.size() && isWord(text::decode(answer.substr(size)).rune))
      size += size_t(text::decode(answer.substr(size)).size);
    if (size == 0) {
      size = size_t(text::decode(answer).size);
      out += answer.substr(0, size);
    } else {
      const std::string_view word = answer.substr(0, size);
      const auto known = std::ranges::find_if(answerWords, [&](const InAll& said) {
        return std::ranges::any_of(said, [&](std::string_view one) { return text::equalFold(one, word); });
      });
      if (known != std::end(answerWords) && !(*known)[in].empty())
        out += likeFirst(word, (*known)[in]);
      else if (known != std::end(answerWords) || std::ranges::any_of(word, [](char c) { return c >= '0' && c <= '9'; }))
        out += word;
      else
        return std::string(original);
    }
    answer.remove_prefix(size);
  }
  return out;
}

std::string countryIn(std::string_view country, Tongue tongue) {
  // In Portuguese and Spanish, where they aren't the English ones.
  static constexpr std::tuple<std::string_view, std::string_view, std::string_view> names[]{
      {"br", "Brasil", "Brasil"},
      {"us", "Estados Unidos", "Estados Unidos"},
      {"gb", "Reino Unido", "Reino Unido"},
      {"es", "Espanha", "España"},
      {"de", "Alemanha", "Alemania"},
      {"fr", "França", "Francia"},
      {"it", "Itália", "Italia"},
      {"nl", "Países Baixos", "Países Bajos"},
      {"be", "Bélgica", "Bélgica"},
      {"ch", "Suíça", "Suiza"},
      {"at", "Áustria", "Austria"},
      {"ie", "Irlanda", "Irlanda"},
      {"se", "Suécia", "Suecia"},
      {"no", "Noruega", "Noruega"},
      {"dk", "Dinamarca", "Dinamarca"},
      {"fi", "Finlândia", "Finlandia"},
      {"pl", "Polônia", "Polonia"},
      {"cz", "Tchéquia", "Chequia"},
      {"hu", "Hungria", "Hungría"},
      {"ro", "Romênia", "Rumania"},
      {"gr", "Grécia", "Grecia"},
      {"ua", "Ucrânia", "Ucrania"},
      {"tr", "Turquia", "Turquía"},
      {"ca", "Canadá", "Canadá"},
      {"mx", "México", "México"},
      {"co", "Colômbia", "Colombia"},
      {"pe", "Peru", "Perú"},
      {"uy", "Uruguai", "Uruguay"},
      {"py", "Paraguai", "Paraguay"},
      {"bo", "Bolívia", "Bolivia"},
      {"ec", "Equador", "Ecuador"},
      {"pa", "Panamá", "Panamá"},
      {"do", "República Dominicana", "República Dominicana"},
      {"in", "Índia", "India"},
      {"jp", "Japão", "Japón"},
      {"kr", "Coreia do Sul", "Corea del Sur"},
      {"sg", "Singapura", "Singapur"},
      {"nz", "Nova Zelândia", "Nueva Zelanda"},
      {"za", "África do Sul", "Sudáfrica"},
      {"ae", "Emirados Árabes Unidos", "Emiratos Árabes Unidos"},
      {"mz", "Moçambique", "Mozambique"},
      {"ph", "Filipinas", "Filipinas"},
  };
  if (tongue != Tongue::English)
    for (const auto& [code, portuguese, spanish] : names)
      if (code == country) return std::string(tongue == Tongue::Portuguese ? portuguese : spanish);
  return judge::CountryDisplayName(country);
}

bool saysOr(std::string_view normal, Tongue tongue) {
  static const Phrases words{"or", "ou"};
  return words.in(normal) || (tongue == Tongue::Spanish && HasPhrase(normal, "o"));
}

}  // namespace quillon::answers
