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

using InAll = std::array<std::string_view, 5>;  // in the order of Tongue

// Whole answers that the program offers or implies.
constexpr InAll answers[]{
    {"Yes", "Sim", "Sí", "Ja", "Oui"},
    {"No", "Não", "No", "Nein", "Non"},
    {"Company website", "Site da empresa", "Sitio web de la empresa", "Unternehmenswebsite", "Site de l'entreprise"},
    {"None", "Nenhum", "Ninguno", "Keine", "Aucun"},
    {"Job board", "Site de vagas", "Portal de empleo", "Jobbörse", "Site d'emploi"},
    {"Referral", "Indicação", "Recomendación", "Empfehlung", "Recommandation"},
    {"Other", "Outro", "Otro", "Sonstiges", "Autre"},
    {"Prefer not to say", "Prefiro não informar", "Prefiero no decirlo", "Keine Angabe", "Je préfère ne pas répondre"},
    {"Prefer not to say", "Prefiro não dizer", "Prefiero no decirlo", "Keine Angabe", "Je préfère ne pas répondre"},
    {"Prefer not to disclose", "Prefiro não informar", "Prefiero no informarlo", "Keine Angabe",
     "Je préfère ne pas répondre"},
    {"Up to 25%", "Até 25%", "Hasta 25%", "Bis 25 %", "Jusqu'à 25 %"},
    {"Up to 50%", "Até 50%", "Hasta 50%", "Bis 50 %", "Jusqu'à 50 %"},
    {"High school", "Ensino médio", "Bachillerato", "Abitur", "Baccalauréat"},
    {"Vocational qualification", "Curso técnico", "Formación profesional", "Berufsausbildung",
     "Formation professionnelle"},
    {"Associate degree", "Tecnólogo", "Técnico superior", "Fachschulabschluss", "Bac +2"},
    {"Bachelor's degree", "Graduação (bacharelado)", "Grado universitario", "Bachelor", "Licence"},
    {"Postgraduate specialization", "Pós-graduação (especialização)", "Posgrado", "Weiterbildung nach dem Studium",
     "Diplôme de troisième cycle"},
    {"Master's degree", "Mestrado", "Máster", "Master", "Master"},
    {"Doctorate (PhD)", "Doutorado", "Doctorado", "Promotion", "Doctorat"},
    {"Present", "Atual", "Actualidad", "Heute", "Aujourd'hui"},
    {"Immediately", "Imediatamente", "Inmediatamente", "Sofort", "Immédiatement"},
    {"Male", "Masculino", "Masculino", "Männlich", "Homme"},
    {"Female", "Feminino", "Femenino", "Weiblich", "Femme"},
};
// Words of which answers such as "30 days" and "Intermediate (B1)" are made.
constexpr InAll answerWords[]{
    {"present", "atual", "actualidad", "heute", "aujourd'hui"},
    {"day", "dia", "día", "Tag", "jour"},
    {"days", "dias", "días", "Tage", "jours"},
    {"week", "semana", "semana", "Woche", "semaine"},
    {"weeks", "semanas", "semanas", "Wochen", "semaines"},
    {"month", "mês", "mes", "Monat", "mois"},
    {"months", "meses", "meses", "Monate", "mois"},
    {"years", "anos", "años", "Jahre", "ans"},
    {"basic", "básico", "básico", "Grundkenntnisse", "notions"},
    {"intermediate", "intermediário", "intermedio", "gut", "intermédiaire"},
    {"advanced", "avançado", "avanzado", "sehr gut", "avancé"},
    {"fluent", "fluente", "fluido", "fließend", "courant"},
    {"native", "nativo", "nativo", "Muttersprache", "langue maternelle"},
    // What the other two call differently for men and women, or know by countryIn.
    {"German", "", "", "Deutsch", "allemand"},
    {"English", "", "", "Englisch", "anglais"},
    {"French", "", "", "Französisch", "français"},
    {"Spanish", "", "", "Spanisch", "espagnol"},
    {"Italian", "", "", "Italienisch", "italien"},
    {"Portuguese", "", "", "Portugiesisch", "portugais"},
    {"Polish", "", "", "Polnisch", "polonais"},
    {"Turkish", "", "", "Türkisch", "turc"},
    {"Russian", "", "", "Russisch", "russe"},
    {"Ukrainian", "", "", "Ukrainisch", "ukrainien"},
    {"Dutch", "", "", "Niederländisch", "néerlandais"},
    {"Greek", "", "", "Griechisch", "grec"},
    {"Arabic", "", "", "Arabisch", "arabe"},
    {"Romanian", "", "", "Rumänisch", "roumain"},
    {"Czech", "", "", "Tschechisch", "tchèque"},
    {"Croatian", "", "", "Kroatisch", "croate"},
    {"Serbian", "", "", "Serbisch", "serbe"},
    {"Hungarian", "", "", "Ungarisch", "hongrois"},
    {"Bulgarian", "", "", "Bulgarisch", "bulgare"},
    {"Swedish", "", "", "Schwedisch", "suédois"},
    {"Danish", "", "", "Dänisch", "danois"},
    {"Norwegian", "", "", "Norwegisch", "norvégien"},
    {"Persian", "", "", "Persisch", "persan"},
    {"Chinese", "", "", "Chinesisch", "chinois"},
    {"Japanese", "", "", "Japanisch", "japonais"},
    {"Austrian", "", "", "Österreichisch", "autrichien"},
    {"Germany", "", "", "Deutschland", "Allemagne"},
    {"Austria", "", "", "Österreich", "Autriche"},
    {"Switzerland", "", "", "Schweiz", "Suisse"},
    {"Spain", "", "", "Spanien", "Espagne"},
    {"France", "", "", "Frankreich", "France"},
    {"Italy", "", "", "Italien", "Italie"},
    {"Poland", "", "", "Polen", "Pologne"},
    {"Turkey", "", "", "Türkei", "Turquie"},
    {"Brazil", "", "", "Brasilien", "Brésil"},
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
