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

std::string_view englishName(Tongue tongue) {
  static constexpr std::string_view names[]{"English", "Portuguese", "Spanish", "German",
                                            "French",  "Italian",    "Dutch",   "Polish"};
  return names[size_t(tongue)];
}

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

using InAll = std::array<std::string_view, 8>;  // in the order of Tongue

// Whole answers that the program offers or implies.
constexpr InAll answers[]{
    {"Yes", "Sim", "Sí", "Ja", "Oui", "Sì", "Ja", "Tak"},
    {"No", "Não", "No", "Nein", "Non", "No", "Nee", "Nie"},
    {"Company website", "Site da empresa", "Sitio web de la empresa", "Unternehmenswebsite", "Site de l'entreprise",
     "Sito web aziendale", "Website van het bedrijf", "Strona firmy"},
    {"None", "Nenhum", "Ninguno", "Keine", "Aucun", "Nessuno", "Geen", "Brak"},
    {"Job board", "Site de vagas", "Portal de empleo", "Jobbörse", "Site d'emploi", "Portale di lavoro", "Vacaturesite",
     "Portal z ofertami pracy"},
    {"Referral", "Indicação", "Recomendación", "Empfehlung", "Recommandation", "Segnalazione", "Aanbeveling",
     "Polecenie"},
    {"Other", "Outro", "Otro", "Sonstiges", "Autre", "Altro", "Anders", "Inne"},
    {"Prefer not to say", "Prefiro não informar", "Prefiero no decirlo", "Keine Angabe", "Je préfère ne pas répondre",
     "Preferisco non rispondere", "Zeg ik liever niet", "Wolę nie podawać"},
    {"Prefer not to say", "Prefiro não dizer", "Prefiero no decirlo", "Keine Angabe", "Je préfère ne pas répondre",
     "Preferisco non rispondere", "Zeg ik liever niet", "Wolę nie podawać"},
    {"Prefer not to disclose", "Prefiro não informar", "Prefiero no informarlo", "Keine Angabe",
     "Je préfère ne pas répondre", "Preferisco non rispondere", "Zeg ik liever niet", "Wolę nie podawać"},
    {"Up to 25%", "Até 25%", "Hasta 25%", "Bis 25 %", "Jusqu'à 25 %", "Fino al 25%", "Tot 25%", "Do 25%"},
    {"Up to 50%", "Até 50%", "Hasta 50%", "Bis 50 %", "Jusqu'à 50 %", "Fino al 50%", "Tot 50%", "Do 50%"},
    {"High school", "Ensino médio", "Bachillerato", "Abitur", "Baccalauréat", "Diploma di scuola superiore",
     "Middelbare school", "Wykształcenie średnie"},
    {"Vocational qualification", "Curso técnico", "Formación profesional", "Berufsausbildung",
     "Formation professionnelle", "Qualifica professionale", "Beroepsopleiding", "Wykształcenie zawodowe"},
    {"Associate degree", "Tecnólogo", "Técnico superior", "Fachschulabschluss", "Bac +2", "Diploma ITS",
     "Associate degree", "Szkoła policealna"},
    {"Bachelor's degree", "Graduação (bacharelado)", "Grado universitario", "Bachelor", "Licence", "Laurea triennale",
     "Bachelor", "Licencjat"},
    {"Postgraduate specialization", "Pós-graduação (especialização)", "Posgrado", "Weiterbildung nach dem Studium",
     "Diplôme de troisième cycle", "Master universitario di primo livello", "Postgraduaat", "Studia podyplomowe"},
    {"Master's degree", "Mestrado", "Máster", "Master", "Master", "Laurea magistrale", "Master", "Studia magisterskie"},
    {"Doctorate (PhD)", "Doutorado", "Doctorado", "Promotion", "Doctorat", "Dottorato", "Doctoraat", "Doktorat"},
    {"United States", "Estados Unidos", "Estados Unidos", "Vereinigte Staaten", "États-Unis", "Stati Uniti",
     "Verenigde Staten", "Stany Zjednoczone"},
    {"United Kingdom", "Reino Unido", "Reino Unido", "Vereinigtes Königreich", "Royaume-Uni", "Regno Unito",
     "Verenigd Koninkrijk", "Wielka Brytania"},
    {"Present", "Atual", "Actualidad", "Heute", "Aujourd'hui", "Oggi", "Heden", "Obecnie"},
    {"Immediately", "Imediatamente", "Inmediatamente", "Sofort", "Immédiatement", "Immediatamente", "Per direct",
     "Od zaraz"},
    {"Male", "Masculino", "Masculino", "Männlich", "Homme", "Uomo", "Man", "Mężczyzna"},
    {"Female", "Feminino", "Femenino", "Weiblich", "Femme", "Donna", "Vrouw", "Kobieta"},
};
// Words of which answers such as "30 days" and "Intermediate (B1)" are made.
constexpr InAll answerWords[]{
    {"present", "atual", "actualidad", "heute", "aujourd'hui", "oggi", "heden", "obecnie"},
    {"day", "dia", "día", "Tag", "jour", "giorno", "dag", "dzień"},
    {"days", "dias", "días", "Tage", "jours", "giorni", "dagen", "dni"},
    {"week", "semana", "semana", "Woche", "semaine", "settimana", "week", "tydzień"},
    {"weeks", "semanas", "semanas", "Wochen", "semaines", "settimane", "weken", "tyg."},
    {"month", "mês", "mes", "Monat", "mois", "mese", "maand", "miesiąc"},
    {"months", "meses", "meses", "Monate", "mois", "mesi", "maanden", "mies."},
    {"years", "anos", "años", "Jahre", "ans", "anni", "jaar", "lat"},
    {"basic", "básico", "básico", "Grundkenntnisse", "notions", "base", "basis", "podstawowy"},
    {"intermediate", "intermediário", "intermedio", "gut", "intermédiaire", "intermedio", "gemiddeld",
     "średnio zaawansowany"},
    {"advanced", "avançado", "avanzado", "sehr gut", "avancé", "avanzato", "gevorderd", "zaawansowany"},
    {"fluent", "fluente", "fluido", "fließend", "courant", "fluente", "vloeiend", "biegły"},
    {"native", "nativo", "nativo", "Muttersprache", "langue maternelle", "madrelingua", "moedertaal", "ojczysty"},
    // What the other two call differently for men and women, or know by countryIn.
    {"German", "", "", "Deutsch", "allemand", "tedesco", "Duits", "niemiecki"},
    {"English", "", "", "Englisch", "anglais", "inglese", "Engels", "angielski"},
    {"French", "", "", "Französisch", "français", "francese", "Frans", "francuski"},
    {"Spanish", "", "", "Spanisch", "espagnol", "spagnolo", "Spaans", "hiszpański"},
    {"Italian", "", "", "Italienisch", "italien", "italiano", "Italiaans", "włoski"},
    {"Portuguese", "", "", "Portugiesisch", "portugais", "portoghese", "Portugees", "portugalski"},
    {"Polish", "", "", "Polnisch", "polonais", "polacco", "Pools", "polski"},
    {"Turkish", "", "", "Türkisch", "turc", "turco", "Turks", "turecki"},
    {"Russian", "", "", "Russisch", "russe", "russo", "Russisch", "rosyjski"},
    {"Ukrainian", "", "", "Ukrainisch", "ukrainien", "ucraino", "Oekraïens", "ukraiński"},
    {"Dutch", "", "", "Niederländisch", "néerlandais", "olandese", "Nederlands", "niderlandzki"},
    {"Greek", "", "", "Griechisch", "grec", "greco", "Grieks", "grecki"},
    {"Arabic", "", "", "Arabisch", "arabe", "arabo", "Arabisch", "arabski"},
    {"Romanian", "", "", "Rumänisch", "roumain", "rumeno", "Roemeens", "rumuński"},
    {"Czech", "", "", "Tschechisch", "tchèque", "ceco", "Tsjechisch", "czeski"},
    {"Croatian", "", "", "Kroatisch", "croate", "croato", "Kroatisch", "chorwacki"},
    {"Serbian", "", "", "Serbisch", "serbe", "serbo", "Servisch", "serbski"},
    {"Hungarian", "", "", "Ungarisch", "hongrois", "ungherese", "Hongaars", "węgierski"},
    {"Bulgarian", "", "", "Bulgarisch", "bulgare", "bulgaro", "Bulgaars", "bułgarski"},
    {"Swedish", "", "", "Schwedisch", "suédois", "svedese", "Zweeds", "szwedzki"},
    {"Danish", "", "", "Dänisch", "danois", "danese", "Deens", "duński"},
    {"Norwegian", "", "", "Norwegisch", "norvégien", "norvegese", "Noors", "norweski"},
    {"Persian", "", "", "Persisch", "persan", "persiano", "Perzisch", "perski"},
    {"Chinese", "", "", "Chinesisch", "chinois", "cinese", "Chinees", "chiński"},
    {"Japanese", "", "", "Japanisch", "japonais", "giapponese", "Japans", "japoński"},
    {"Austrian", "", "", "Österreichisch", "autrichien", "austriaco", "Oostenrijks", "austriacki"},
    {"Irish", "", "", "Irisch", "irlandais", "irlandese", "Iers", "irlandzki"},
    {"British", "", "", "Britisch", "britannique", "britannico", "Brits", "brytyjski"},
    {"American", "", "", "Amerikanisch", "américain", "statunitense", "Amerikaans", "amerykański"},
    {"Brazilian", "", "", "Brasilianisch", "brésilien", "brasiliano", "Braziliaans", "brazylijski"},
    {"Belgian", "", "", "Belgisch", "belge", "belga", "Belgisch", "belgijski"},
    {"Swiss", "", "", "Schweizerisch", "suisse", "svizzero", "Zwitsers", "szwajcarski"},
    {"Germany", "", "", "Deutschland", "Allemagne", "Germania", "Duitsland", "Niemcy"},
    {"Austria", "", "", "Österreich", "Autriche", "Austria", "Oostenrijk", "Austria"},
    {"Switzerland", "", "", "Schweiz", "Suisse", "Svizzera", "Zwitserland", "Szwajcaria"},
    {"Spain", "", "", "Spanien", "Espagne", "Spagna", "Spanje", "Hiszpania"},
    {"France", "", "", "Frankreich", "France", "Francia", "Frankrijk", "Francja"},
    {"Italy", "", "", "Italien", "Italie", "Italia", "Italië", "Włochy"},
    {"Poland", "", "", "Polen", "Pologne", "Polonia", "Polen", "Polska"},
    {"Turkey", "", "", "Türkei", "Turquie", "Turchia", "Turkije", "Turcja"},
    {"Brazil", "", "", "Brasilien", "Brésil", "Brasile", "Brazilië", "Brazylia"},
    {"Ireland", "", "", "Irland", "Irlande", "Irlanda", "Ierland", "Irlandia"},
    {"Portugal", "", "", "Portugal", "Portugal", "Portogallo", "Portugal", "Portugalia"},
    {"Belgium", "", "", "Belgien", "Belgique", "Belgio", "België", "Belgia"},
    {"Netherlands", "", "", "Niederlande", "Pays-Bas", "Paesi Bassi", "Nederland", "Holandia"},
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
