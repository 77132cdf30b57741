#include <algorithm>
#include <array>

#include "answers/dates.h"
#include "answers/phrases_internal.h"
#include "answers/tongues_internal.h"
#include "answers/wording.h"
#include "answers/words/tongues_internal.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "judge/countries.h"
#include "judge/languages.h"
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
  static constexpr std::string_view names[]{"English", "Portuguese", "Spanish", "German",    "French", "Italian",
                                            "Dutch",   "Polish",     "Swedish", "Norwegian", "Danish"};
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

bool AsksInEnglishAbroad(std::string_view question, std::string_view country) {
  return !country.empty() && !judge::IsSpokenIn("English", country) && tongueOf(question, "pt") == Tongue::English;
}

// ---- answers ------------------------------------------------------------------------------------------------------

namespace {

using InAll = std::array<std::string_view, 11>;  // in the order of Tongue

// Whole answers that the program offers or implies.
constexpr InAll answers[]{
    {"Yes", "Sim", "Sí", "Ja", "Oui", "Sì", "Ja", "Tak", "Ja", "Ja", "Ja"},
    {"No", "Não", "No", "Nein", "Non", "No", "Nee", "Nie", "Nej", "Nei", "Nej"},
    {"Company website", "Site da empresa", "Sitio web de la empresa", "Unternehmenswebsite", "Site de l'entreprise",
     "Sito web aziendale", "Website van het bedrijf", "Strona firmy", "Företagets webbplats", "Bedriftens nettside",
     "Virksomhedens hjemmeside"},
    {"None", "Nenhum", "Ninguno", "Keine", "Aucun", "Nessuno", "Geen", "Brak", "Ingen", "Ingen", "Ingen"},
    {"Job board", "Site de vagas", "Portal de empleo", "Jobbörse", "Site d'emploi", "Portale di lavoro", "Vacaturesite",
     "Portal z ofertami pracy", "Jobbsajt", "Jobbportal", "Jobportal"},
    {"Referral", "Indicação", "Recomendación", "Empfehlung", "Recommandation", "Segnalazione", "Aanbeveling",
     "Polecenie", "Rekommendation", "Anbefaling", "Anbefaling"},
    {"Other", "Outro", "Otro", "Sonstiges", "Autre", "Altro", "Anders", "Inne", "Annat", "Annet", "Andet"},
    {"Prefer not to say", "Prefiro não informar", "Prefiero no decirlo", "Keine Angabe", "Je préfère ne pas répondre",
     "Preferisco non rispondere", "Zeg ik liever niet", "Wolę nie podawać", "Vill inte uppge", "Ønsker ikke å oppgi",
     "Ønsker ikke at oplyse"},
    {"Prefer not to say", "Prefiro não dizer", "Prefiero no decirlo", "Keine Angabe", "Je préfère ne pas répondre",
     "Preferisco non rispondere", "Zeg ik liever niet", "Wolę nie podawać", "Vill inte uppge", "Ønsker ikke å oppgi",
     "Ønsker ikke at oplyse"},
    {"Prefer not to disclose", "Prefiro não informar", "Prefiero no informarlo", "Keine Angabe",
     "Je préfère ne pas répondre", "Preferisco non rispondere", "Zeg ik liever niet", "Wolę nie podawać",
     "Vill inte uppge", "Ønsker ikke å oppgi", "Ønsker ikke at oplyse"},
    {"Up to 25%", "Até 25%", "Hasta 25%", "Bis 25 %", "Jusqu'à 25 %", "Fino al 25%", "Tot 25%", "Do 25%",
     "Upp till 25 %", "Inntil 25 %", "Op til 25 %"},
    {"Up to 50%", "Até 50%", "Hasta 50%", "Bis 50 %", "Jusqu'à 50 %", "Fino al 50%", "Tot 50%", "Do 50%",
     "Upp till 50 %", "Inntil 50 %", "Op til 50 %"},
    {"High school", "Ensino médio", "Bachillerato", "Abitur", "Baccalauréat", "Diploma di scuola superiore",
     "Middelbare school", "Wykształcenie średnie", "Gymnasieutbildning", "Videregående skole", "Gymnasial uddannelse"},
    {"Vocational qualification", "Curso técnico", "Formación profesional", "Berufsausbildung",
     "Formation professionnelle", "Qualifica professionale", "Beroepsopleiding", "Wykształcenie zawodowe",
     "Yrkesutbildning", "Fagbrev", "Erhvervsuddannelse"},
    {"Associate degree", "Tecnólogo", "Técnico superior", "Fachschulabschluss", "Bac +2", "Diploma ITS",
     "Associate degree", "Szkoła policealna", "Högskoleexamen", "Fagskole", "Erhvervsakademiuddannelse"},
    {"Bachelor's degree", "Graduação (bacharelado)", "Grado universitario", "Bachelor", "Licence", "Laurea triennale",
     "Bachelor", "Licencjat", "Kandidatexamen", "Bachelorgrad", "Bachelor"},
    {"Postgraduate specialization", "Pós-graduação (especialização)", "Posgrado", "Weiterbildung nach dem Studium",
     "Diplôme de troisième cycle", "Master universitario di primo livello", "Postgraduaat", "Studia podyplomowe",
     "Påbyggnadsutbildning", "Videreutdanning", "Efteruddannelse"},
    {"Master's degree", "Mestrado", "Máster", "Master", "Master", "Laurea magistrale", "Master", "Studia magisterskie",
     "Masterexamen", "Mastergrad", "Kandidatgrad"},
    {"Doctorate (PhD)", "Doutorado", "Doctorado", "Promotion", "Doctorat", "Dottorato", "Doctoraat", "Doktorat",
     "Doktorsexamen", "Doktorgrad", "Ph.d."},
    {"United States", "Estados Unidos", "Estados Unidos", "Vereinigte Staaten", "États-Unis", "Stati Uniti",
     "Verenigde Staten", "Stany Zjednoczone", "USA", "USA", "USA"},
    {"United Kingdom", "Reino Unido", "Reino Unido", "Vereinigtes Königreich", "Royaume-Uni", "Regno Unito",
     "Verenigd Koninkrijk", "Wielka Brytania", "Storbritannien", "Storbritannia", "Storbritannien"},
    {"Good knowledge", "Bons conhecimentos", "Buenos conocimientos", "Gute Kenntnisse", "Bonnes connaissances",
     "Buona conoscenza", "Goede kennis", "Dobra znajomość", "Goda kunskaper", "Gode kunnskaper", "Gode kundskaber"},
    {"Present", "Atual", "Actualidad", "Heute", "Aujourd'hui", "Oggi", "Heden", "Obecnie", "Nu", "Nå", "Nu"},
    {"Immediately", "Imediatamente", "Inmediatamente", "Sofort", "Immédiatement", "Immediatamente", "Per direct",
     "Od zaraz", "Omgående", "Umiddelbart", "Straks"},
    {"Male", "Masculino", "Masculino", "Männlich", "Homme", "Uomo", "Man", "Mężczyzna", "Man", "Mann", "Mand"},
    {"Female", "Feminino", "Femenino", "Weiblich", "Femme", "Donna", "Vrouw", "Kobieta", "Kvinna", "Kvinne", "Kvinde"},
};
// Words of which answers such as "30 days" and "Intermediate (B1)" are made.
constexpr InAll answerWords[]{
    {"present", "atual", "actualidad", "heute", "aujourd'hui", "oggi", "heden", "obecnie", "nu", "nå", "nu"},
    {"day", "dia", "día", "Tag", "jour", "giorno", "dag", "dzień", "dag", "dag", "dag"},
    {"days", "dias", "días", "Tage", "jours", "giorni", "dagen", "dni", "dagar", "dager", "dage"},
    {"week", "semana", "semana", "Woche", "semaine", "settimana", "week", "tydzień", "vecka", "uke", "uge"},
    {"weeks", "semanas", "semanas", "Wochen", "semaines", "settimane", "weken", "tyg.", "veckor", "uker", "uger"},
    {"month", "mês", "mes", "Monat", "mois", "mese", "maand", "miesiąc", "månad", "måned", "måned"},
    {"months", "meses", "meses", "Monate", "mois", "mesi", "maanden", "mies.", "månader", "måneder", "måneder"},
    {"years", "anos", "años", "Jahre", "ans", "anni", "jaar", "lat", "år", "år", "år"},
    {"basic", "básico", "básico", "Grundkenntnisse", "notions", "base", "basis", "podstawowy", "grundläggande",
     "grunnleggende", "grundlæggende"},
    {"intermediate", "intermediário", "intermedio", "gut", "intermédiaire", "intermedio", "gemiddeld",
     "średnio zaawansowany", "medelgod", "middels", "mellem"},
    {"advanced", "avançado", "avanzado", "sehr gut", "avancé", "avanzato", "gevorderd", "zaawansowany", "avancerad",
     "avansert", "avanceret"},
    {"fluent", "fluente", "fluido", "fließend", "courant", "fluente", "vloeiend", "biegły", "flytande", "flytende",
     "flydende"},
    {"native", "nativo", "nativo", "Muttersprache", "langue maternelle", "madrelingua", "moedertaal", "ojczysty",
     "modersmål", "morsmål", "modersmål"},
    // What the other two call differently for men and women, or know by countryIn.
    {"German", "", "", "Deutsch", "allemand", "tedesco", "Duits", "niemiecki", "tyska", "tysk", "tysk"},
    {"English", "", "", "Englisch", "anglais", "inglese", "Engels", "angielski", "engelska", "engelsk", "engelsk"},
    {"French", "", "", "Französisch", "français", "francese", "Frans", "francuski", "franska", "fransk", "fransk"},
    {"Spanish", "", "", "Spanisch", "espagnol", "spagnolo", "Spaans", "hiszpański", "spanska", "spansk", "spansk"},
    {"Italian", "", "", "Italienisch", "italien", "italiano", "Italiaans", "włoski", "italienska", "italiensk",
     "italiensk"},
    {"Portuguese", "", "", "Portugiesisch", "portugais", "portoghese", "Portugees", "portugalski", "portugisiska",
     "portugisisk", "portugisisk"},
    {"Polish", "", "", "Polnisch", "polonais", "polacco", "Pools", "polski", "polska", "polsk", "polsk"},
    {"Turkish", "", "", "Türkisch", "turc", "turco", "Turks", "turecki", "turkiska", "tyrkisk", "tyrkisk"},
    {"Russian", "", "", "Russisch", "russe", "russo", "Russisch", "rosyjski", "ryska", "russisk", "russisk"},
    {"Ukrainian", "", "", "Ukrainisch", "ukrainien", "ucraino", "Oekraïens", "ukraiński", "ukrainska", "ukrainsk",
     "ukrainsk"},
    {"Dutch", "", "", "Niederländisch", "néerlandais", "olandese", "Nederlands", "niderlandzki", "nederländska",
     "nederlandsk", "nederlandsk"},
    {"Greek", "", "", "Griechisch", "grec", "greco", "Grieks", "grecki", "grekiska", "gresk", "græsk"},
    {"Arabic", "", "", "Arabisch", "arabe", "arabo", "Arabisch", "arabski", "arabiska", "arabisk", "arabisk"},
    {"Romanian", "", "", "Rumänisch", "roumain", "rumeno", "Roemeens", "rumuński", "rumänska", "rumensk", "rumænsk"},
    {"Czech", "", "", "Tschechisch", "tchèque", "ceco", "Tsjechisch", "czeski", "tjeckiska", "tsjekkisk", "tjekkisk"},
    {"Croatian", "", "", "Kroatisch", "croate", "croato", "Kroatisch", "chorwacki", "kroatiska", "kroatisk",
     "kroatisk"},
    {"Serbian", "", "", "Serbisch", "serbe", "serbo", "Servisch", "serbski", "serbiska", "serbisk", "serbisk"},
    {"Hungarian", "", "", "Ungarisch", "hongrois", "ungherese", "Hongaars", "węgierski", "ungerska", "ungarsk",
     "ungarsk"},
    {"Bulgarian", "", "", "Bulgarisch", "bulgare", "bulgaro", "Bulgaars", "bułgarski", "bulgariska", "bulgarsk",
     "bulgarsk"},
    {"Swedish", "", "", "Schwedisch", "suédois", "svedese", "Zweeds", "szwedzki", "svenska", "svensk", "svensk"},
    {"Danish", "", "", "Dänisch", "danois", "danese", "Deens", "duński", "danska", "dansk", "dansk"},
    {"Norwegian", "", "", "Norwegisch", "norvégien", "norvegese", "Noors", "norweski", "norska", "norsk", "norsk"},
    {"Persian", "", "", "Persisch", "persan", "persiano", "Perzisch", "perski", "persiska", "persisk", "persisk"},
    {"Chinese", "", "", "Chinesisch", "chinois", "cinese", "Chinees", "chiński", "kinesiska", "kinesisk", "kinesisk"},
    {"Japanese", "", "", "Japanisch", "japonais", "giapponese", "Japans", "japoński", "japanska", "japansk", "japansk"},
    {"Korean", "", "", "Koreanisch", "coréen", "coreano", "Koreaans", "koreański", "koreanska", "koreansk", "koreansk"},
    {"Vietnamese", "", "", "Vietnamesisch", "vietnamien", "vietnamita", "Vietnamees", "wietnamski", "vietnamesiska",
     "vietnamesisk", "vietnamesisk"},
    {"Tamil", "", "", "Tamil", "tamoul", "tamil", "Tamil", "tamilski", "tamil", "tamil", "tamil"},
    {"Finnish", "", "", "Finnisch", "finnois", "finlandese", "Fins", "fiński", "finska", "finsk", "finsk"},
    {"Albanian", "", "", "Albanisch", "albanais", "albanese", "Albanees", "albański", "albanska", "albansk", "albansk"},
    {"Bengali", "", "", "Bengalisch", "bengali", "bengalese", "Bengaals", "bengalski", "bengali", "bengali", "bengali"},
    {"Cantonese", "", "", "Kantonesisch", "cantonais", "cantonese", "Kantonees", "kantoński", "kantonesiska",
     "kantonesisk", "kantonesisk"},
    {"Estonian", "", "", "Estnisch", "estonien", "estone", "Ests", "estoński", "estniska", "estisk", "estisk"},
    {"Hebrew", "", "", "Hebräisch", "hébreu", "ebraico", "Hebreeuws", "hebrajski", "hebreiska", "hebraisk", "hebraisk"},
    {"Hindi", "", "", "Hindi", "hindi", "hindi", "Hindi", "hindi", "hindi", "hindi", "hindi"},
    {"Icelandic", "", "", "Isländisch", "islandais", "islandese", "IJslands", "islandzki", "isländska", "islandsk",
     "islandsk"},
    {"Indonesian", "", "", "Indonesisch", "indonésien", "indonesiano", "Indonesisch", "indonezyjski", "indonesiska",
     "indonesisk", "indonesisk"},
    {"Latvian", "", "", "Lettisch", "letton", "lettone", "Lets", "łotewski", "lettiska", "latvisk", "lettisk"},
    {"Lithuanian", "", "", "Litauisch", "lituanien", "lituano", "Litouws", "litewski", "litauiska", "litauisk",
     "litauisk"},
    {"Macedonian", "", "", "Mazedonisch", "macédonien", "macedone", "Macedonisch", "macedoński", "makedonska",
     "makedonsk", "makedonsk"},
    {"Malay", "", "", "Malaiisch", "malais", "malese", "Maleis", "malajski", "malajiska", "malayisk", "malajisk"},
    {"Slovak", "", "", "Slowakisch", "slovaque", "slovacco", "Slowaaks", "słowacki", "slovakiska", "slovakisk",
     "slovakisk"},
    {"Slovenian", "", "", "Slowenisch", "slovène", "sloveno", "Sloveens", "słoweński", "slovenska", "slovensk",
     "slovensk"},
    {"Tagalog", "", "", "Tagalog", "tagalog", "tagalog", "Tagalog", "tagalski", "tagalog", "tagalog", "tagalog"},
    {"Thai", "", "", "Thailändisch", "thaï", "thailandese", "Thais", "tajski", "thailändska", "thai", "thai"},
    {"Urdu", "", "", "Urdu", "ourdou", "urdu", "Urdu", "urdu", "urdu", "urdu", "urdu"},
    {"Catalan", "", "", "Katalanisch", "catalan", "catalano", "Catalaans", "kataloński", "katalanska", "katalansk",
     "catalansk"},
    {"Austrian", "", "", "Österreichisch", "autrichien", "austriaco", "Oostenrijks", "austriacki", "österrikisk",
     "østerriksk", "østrigsk"},
    {"Irish", "", "", "Irisch", "irlandais", "irlandese", "Iers", "irlandzki", "irländsk", "irsk", "irsk"},
    {"British", "", "", "Britisch", "britannique", "britannico", "Brits", "brytyjski", "brittisk", "britisk",
     "britisk"},
    {"American", "", "", "Amerikanisch", "américain", "statunitense", "Amerikaans", "amerykański", "amerikansk",
     "amerikansk", "amerikansk"},
    {"Brazilian", "", "", "Brasilianisch", "brésilien", "brasiliano", "Braziliaans", "brazylijski", "brasiliansk",
     "brasiliansk", "brasiliansk"},
    {"Belgian", "", "", "Belgisch", "belge", "belga", "Belgisch", "belgijski", "belgisk", "belgisk", "belgisk"},
    {"Swiss", "", "", "Schweizerisch", "suisse", "svizzero", "Zwitsers", "szwajcarski", "schweizisk", "sveitsisk",
     "schweizisk"},
    {"Germany", "", "", "Deutschland", "Allemagne", "Germania", "Duitsland", "Niemcy", "Tyskland", "Tyskland",
     "Tyskland"},
    {"Austria", "", "", "Österreich", "Autriche", "Austria", "Oostenrijk", "Austria", "Österrike", "Østerrike",
     "Østrig"},
    {"Switzerland", "", "", "Schweiz", "Suisse", "Svizzera", "Zwitserland", "Szwajcaria", "Schweiz", "Sveits",
     "Schweiz"},
    {"Spain", "", "", "Spanien", "Espagne", "Spagna", "Spanje", "Hiszpania", "Spanien", "Spania", "Spanien"},
    {"France", "", "", "Frankreich", "France", "Francia", "Frankrijk", "Francja", "Frankrike", "Frankrike", "Frankrig"},
    {"Italy", "", "", "Italien", "Italie", "Italia", "Italië", "Włochy", "Italien", "Italia", "Italien"},
    {"Poland", "", "", "Polen", "Pologne", "Polonia", "Polen", "Polska", "Polen", "Polen", "Polen"},
    {"Turkey", "", "", "Türkei", "Turquie", "Turchia", "Turkije", "Turcja", "Turkiet", "Tyrkia", "Tyrkiet"},
    {"Brazil", "", "", "Brasilien", "Brésil", "Brasile", "Brazilië", "Brazylia", "Brasilien", "Brasil", "Brasilien"},
    {"Ireland", "", "", "Irland", "Irlande", "Irlanda", "Ierland", "Irlandia", "Irland", "Irland", "Irland"},
    {"Portugal", "", "", "Portugal", "Portugal", "Portogallo", "Portugal", "Portugalia", "Portugal", "Portugal",
     "Portugal"},
    {"Belgium", "", "", "Belgien", "Belgique", "Belgio", "België", "Belgia", "Belgien", "Belgia", "Belgien"},
    {"Netherlands", "", "", "Niederlande", "Pays-Bas", "Paesi Bassi", "Nederland", "Holandia", "Nederländerna",
     "Nederland", "Holland"},
    {"Finnish", "", "", "Finnisch", "finlandais", "finlandese", "Fins", "fiński", "finska", "finsk", "finsk"},
    {"Indian", "", "", "Indisch", "indien", "indiano", "Indiaas", "indyjski", "indisk", "indisk", "indisk"},
    {"Canadian", "", "", "Kanadisch", "canadien", "canadese", "Canadees", "kanadyjski", "kanadensisk", "kanadisk",
     "canadisk"},
    {"Mexican", "", "", "Mexikanisch", "mexicain", "messicano", "Mexicaans", "meksykański", "mexikansk", "meksikansk",
     "mexicansk"},
    {"Colombian", "", "", "Kolumbianisch", "colombien", "colombiano", "Colombiaans", "kolumbijski", "colombiansk",
     "colombiansk", "colombiansk"},
    {"Argentinian", "", "", "Argentinisch", "argentin", "argentino", "Argentijns", "argentyński", "argentinsk",
     "argentinsk", "argentinsk"},
    {"Australian", "", "", "Australisch", "australien", "australiano", "Australisch", "australijski", "australisk",
     "australsk", "australsk"},
    {"Sweden", "", "", "Schweden", "Suède", "Svezia", "Zweden", "Szwecja", "Sverige", "Sverige", "Sverige"},
    {"Denmark", "", "", "Dänemark", "Danemark", "Danimarca", "Denemarken", "Dania", "Danmark", "Danmark", "Danmark"},
    {"Norway", "", "", "Norwegen", "Norvège", "Norvegia", "Noorwegen", "Norwegia", "Norge", "Norge", "Norge"},
    {"Finland", "", "", "Finnland", "Finlande", "Finlandia", "Finland", "Finlandia", "Finland", "Finland", "Finland"},
    {"Czechia", "", "", "Tschechien", "Tchéquie", "Cechia", "Tsjechië", "Czechy", "Tjeckien", "Tsjekkia", "Tjekkiet"},
    {"Hungary", "", "", "Ungarn", "Hongrie", "Ungheria", "Hongarije", "Węgry", "Ungern", "Ungarn", "Ungarn"},
    {"Romania", "", "", "Rumänien", "Roumanie", "Romania", "Roemenië", "Rumunia", "Rumänien", "Romania", "Rumænien"},
    {"Greece", "", "", "Griechenland", "Grèce", "Grecia", "Griekenland", "Grecja", "Grekland", "Hellas", "Grækenland"},
    {"Ukraine", "", "", "Ukraine", "Ukraine", "Ucraina", "Oekraïne", "Ukraina", "Ukraina", "Ukraina", "Ukraine"},
    {"India", "", "", "Indien", "Inde", "India", "India", "Indie", "Indien", "India", "Indien"},
    {"Canada", "", "", "Kanada", "Canada", "Canada", "Canada", "Kanada", "Kanada", "Canada", "Canada"},
    {"Mexico", "", "", "Mexiko", "Mexique", "Messico", "Mexico", "Meksyk", "Mexiko", "Mexico", "Mexico"},
    {"Australia", "", "", "Australien", "Australie", "Australia", "Australië", "Australia", "Australien", "Australia",
     "Australien"},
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
      // A Swede is "svensk", and speaks "svenska".
      const bool people = tongue == Tongue::Swedish && known != std::end(answerWords) &&
                          text::equalFold((*known)[in], fmt::format("{}a", word));
      if (known != std::end(answerWords) && !(*known)[in].empty() && !people)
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
  // Portuguese has "o" as well, and none of the others.
  static const Phrases words{"or", "ou"}, spanish{"con", "del", "el", "en", "las", "los", "y"};
  return words.in(normal) || ((tongue == Tongue::Spanish || spanish.in(normal)) && HasPhrase(normal, "o"));
}

}  // namespace quillon::answers
