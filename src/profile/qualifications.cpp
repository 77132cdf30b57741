/*
 * Finds degrees and language levels in free text by known words and gives them numbers that can be
 * compared. Text is folded and padded with blanks so that words match whole, and ranksIn takes out
 * each word it has counted. EducationRanks settles the cases the table would get wrong before it
 * scans the rest; the overload for an entry also tries short forms and dates. FinishedEducation
 * unites the ranks of ended entries, and HighestEducation labels the largest. LanguageOf goes by
 * the earliest known name, and FindLanguage compares entries through it.
 */
#include "profile/qualifications.h"

#include "base/pattern.h"
#include "profile/language_names.h"
#include "profile/roles_internal.h"
#include "profile/text_internal.h"

namespace quillon::profile {
namespace {

// Words are written as foldQuestion leaves them ("master s" is "master's") and match whole.
using Words = std::vector<std::string_view>;
// One row of a table that ranksIn scans from top to bottom. Several rows may share a rank, so that
// some of its words are tried early and others late.
struct Rank {
  int rank;
  // Empty in the language table. Rows of the same rank need the same label, because EducationLabel
  // takes the first it finds.
  std::string_view label;
  Words words;
};

// One of these anywhere makes EducationRanks give nothing for the whole text: "BSc, MSc in
// progress" yields no rank, not even the 30 of the BSc.
const Words& unfinished() {
  static const Words words{"incomplete",
                           "incompleto",
                           "incompleta",
                           "in progress",
                           "cursando",
                           "em andamento",
                           "en curso",
                           "em curso",
                           "some college",
                           "some high school",
                           "some graduate school",
                           "less than high school",
                           "ongoing",
                           "unfinished",
                           "not graduated",
                           "units earned",
                           "master s units",
                           "not completed",
                           "trancado",
                           "trunca",
                           "trunco",
                           "inconclusa",
                           "inconcluso",
                           "partial",
                           "some university",
                           "some college or university",
                           "algum ensino superior",
                           "algo de universidad",
                           "still at",
                           "still in"};
  return words;
}

// The order of the rows is part of the result, since a word counts only if no earlier row has
// taken it out. "Grado superior" gives 20 because its row stands before the one with "grado" and
// "superior", which would give 30. A longer phrase must therefore come before a shorter one inside
// it that has another rank.
const std::vector<Rank>& educationRanks() {
  static const std::vector<Rank> ranks{
      // What leads to a university is no degree of one.
      {10,
       "High school",
       {"pre university", "preuniversity", "pre universitario", "preuniversitario", "university entrance",
        "acesso a universidade", "acceso a la universidad", "12 ano", "12 º ano", "12 o ano"}},
      {5,
       "Lower secondary school",
       {"ensino fundamental", "fundamental completo", "lower secondary", "gcse", "gcses", "o level", "o levels",
        "junior cert", "graduado escolar", "graduado en eso", "graduada en eso", "graduado en educacion secundaria",
        "graduada en educacion secundaria"}},
      // France counts the years after the one that ends school.
      {50, "Doctorate (PhD)", {"bac 8"}},
      {40, "Master's degree", {"bac 5", "bac 6", "diplome d ingenieur", "laurea magistrale", "laurea specialistica"}},
      {35, "Postgraduate specialization", {"bac 4"}},
      {30, "Bachelor's degree", {"bac 3", "licence professionnelle", "laurea triennale", "laurea", "hbo"}},
      {20, "Associate degree", {"bac 2", "bts", "dut", "deug", "brevet de technicien superieur"}},
      {15,
       "Vocational qualification",
       {"bep", "certificat d aptitude professionnelle", "brevet professionnel", "qualifica professionale", "mbo"}},
      {10,
       "High school",
       {"bac", "baccalaureat", "diploma di", "maturita", "scuola superiore", "diploma superiore", "havo", "vwo"}},
      {5, "Lower secondary school", {"brevet des colleges", "diplome national du brevet", "licenza media", "vmbo"}},
      // Finland's universities of applied sciences add their letters to either degree.
      {50, "Doctorate (PhD)", {"tohtori", "tohtorin tutkinto"}},
      {40, "Master's degree", {"maisteri", "maisterin tutkinto", "ylempi amk", "ylempi korkeakoulututkinto", "yamk"}},
      {30,
       "Bachelor's degree",
       {"kandidaatti", "kandidaatin tutkinto", "alempi korkeakoulututkinto", "ammattikorkeakoulututkinto", "amk"}},
      {15,
       "Vocational qualification",
       {"ammatillinen perustutkinto", "ammatillinen tutkinto", "ammattitutkinto", "ammattikoulu"}},
      {10, "High school", {"ylioppilas", "ylioppilastutkinto", "lukio"}},
      {5, "Lower secondary school", {"peruskoulu"}},
      // Spain's vocational degrees come before "grado", which is the university's.
      {20,
       "Associate degree",
       {"grado superior",
        "tecnico superior universitario",
        "tecnica superior",
        "tecnico superior",
        "tecnico de nivel superior",
        "tecnica de nivel superior",
        "tecnico nivel superior",
        "tecnica nivel superior",
        "tecnico universitario",
        "tecnica universitaria",
        "tecnicatura universitaria",
        "tecnicatura superior",
        "tecnicatura",
        "terciario",
        "terciaria",
        "tecnologo superior",
        "tecnologa superior",
        "meister",
        "meisterin",
        "meisterbrief",
        "meisterprufung",
        "mesterbrev",
        "master craftsman",
        "master craftswoman",
        "techniker",
        "technikerin",
        "fachwirt",
        "fachwirtin",
        "fachkaufmann",
        "fachkauffrau",
        "geprufter betriebswirt",
        "geprufte betriebswirtin",
        "bilanzbuchhalter",
        "bilanzbuchhalterin",
        "fortbildungsabschluss"}},
      {15, "Vocational qualification", {"grado medio", "cfgm", "ciclo formativo", "formacion profesional", "fp"}},
      {50,
       "Doctorate (PhD)",
       {"phd", "ph d", "doctorate", "doctoral", "doctor of", "dphil", "doutorado", "doutor", "doctorado", "doctor",
        "doctorat", "dottorato"}},
      {40, "Master's degree", {"master",   "masters", "master s", "msc",      "m sc",   "mba",    "meng", "m eng",
                               "mtech",    "m tech",  "mcom",     "m com",    "ms",     "ma",     "m s",  "m a",
                               "mestrado", "mestre",  "maestria", "magister", "diplom", "mastere"}},
      {35,
       "Postgraduate specialization",
       {"graduate diploma", "graduate certificate", "pos graduacao", "pos graduado", "especializacao", "postgraduate",
        "post graduate", "postgrado", "posgrado", "especializacion", "lato sensu"}},
      {40, "Master's degree", {"graduate degree"}},
      {30,
       "Bachelor's degree",
       {"bachelor",
        "bachelors",
        "bachelor s",
        "bsc",
        "b sc",
        "ba",
        "bs",
        "b s",
        "b a",
        "beng",
        "b eng",
        "btech",
        "b tech",
        "bcom",
        "b com",
        "undergraduate",
        "bacharelado",
        "bacharel",
        "licenciatura",
        "graduacao",
        "graduado",
        "ensino superior",
        "superior completo",
        "four year degree",
        "four year college degree",
        "college graduate",
        "4 year degree",
        "universidad",
        "university",
        "superior",
        "universitario",
        "universitaria",
        "universitarios",
        "grado",
        "licenciado",
        "university degree",
        "college degree",
        "engineering degree",
        "engenharia",
        "ingenieria",
        "ingeniero tecnico",
        "ingeniera tecnica",
        "amneslararexamen",
        "forskollararexamen",
        "grundlararexamen",
        "lararexamen",
        "sjukskoterskeexamen",
        "socionomexamen",
        "hogskoleingenjorsexamen",
        "kandidatexamen",
        "professionsbachelor",
        "licencjat",
        "inzynier"}},
      {20,
       "Associate degree",
       {"two year degree", "2 year degree", "associate", "associates", "associate s", "tecnologo", "technologist",
        "technical degree", "technical diploma", "technical college diploma", "trade diploma", "vocational diploma",
        "tecnico superior", "hnd", "hnc", "higher national certificate", "higher national diploma",
        "foundation degree"}},
      {15,
       "Vocational qualification",
       {"vocational",
        "trade school",
        "trade certificate",
        "trade qualification",
        "apprenticeship",
        "technical school",
        "curso tecnico",
        "ensino tecnico",
        "tecnico",
        "tecnica",
        "ausbildung",
        "berufsausbildung",
        "fachkraft",
        "lehre",
        "lehrabschluss",
        "lehrabschlussprufung",
        "gesellenbrief",
        "staatlich anerkannte",
        "staatlich anerkannter",
        "efz",
        "fagbrev",
        "svendebrev",
        "erhvervsuddannelse",
        "yrkesutbildning",
        "social og sundhedsassistent",
        "social og sundhedshjaelper"}},
      {10, "High school", {"high school",  "year 12",   "secondary",      "ged",
                           "ensino medio", "medio",     "colegial",       "segundo grau",
                           "bachillerato", "bachiller", "secundaria",     "secundario",
                           "preparatoria", "a levels",  "a level",        "leaving certificate",
                           "leaving cert", "abitur",    "gymnasieexamen", "studentereksamen",
                           "havo",         "vwo"}},
  };
  return ranks;
}

// Each row found counts: "advanced reading, basic writing" gives 3 and 1.
const std::vector<Rank>& languageRanks() {
  static const std::vector<Rank> ranks{
      {5,
       "",
       {"native", "bilingual", "nativo", "nativa", "bilingue", "mother tongue", "lingua materna", "lengua materna",
        "first language"}},
      {4,
       "",
       {"fluent", "fluency", "fluently", "c2", "fluente", "fluencia", "fluido", "fluida", "fluidez", "proficient",
        "full professional"}},
      {3, "", {"advanced", "c1", "avancado", "avancada", "avanzado", "avanzada", "professional working"}},
      {2,
       "",
       {"intermediate", "upper intermediate", "b1", "b2", "conversational", "conversacao", "intermediario",
        "intermediaria", "intermedio", "intermedia", "limited working", "good knowledge"}},
      {1,
       "",
       {"basic", "beginner", "elementary", "a1", "a2", "basico", "basica", "iniciante", "principiante", "elemental",
        "limited"}},
  };
  return ranks;
}

// One list of names for each common language, with the name that LanguageOf returns in front. It
// is built on the first call and then kept, so the views that LanguageOf and LanguageNames hand
// out stay valid.
const std::vector<std::vector<std::string>>& languages() {
  static const auto names = [] {
    std::vector<std::vector<std::string>> all;
    for (const LanguageName& language : AllLanguages())
      if (language.Common) all.push_back(NamesOf(language));
    return all;
  }();
  return names;
}

// The blanks make a search hit whole words only, at the ends of the text too: " ba " is in " ba
// history " but not in " bakery course ".
std::string padded(std::string_view text) { return fmt::format(" {} ", text); }

// The ranks whose words the padded text holds. A word found is taken out, so that "limited working" isn't "limited"
// too; the two blanks it leaves keep its neighbours whole, and apart.
std::set<int> ranksIn(std::string text, const std::vector<Rank>& ranks) {
  // The text is a copy, used up as words are found. In " bachelor and master " the master's row
  // comes first and takes its word, then the bachelor's row finds the other, which gives {30, 40}.
  std::set<int> found;
  for (const Rank& rank : ranks)
    for (const std::string_view word : rank.words)
      if (const std::string whole = padded(word); text::contains(text, whole)) {
        found.insert(rank.rank);
        text = text::replaceAll(text, whole, "  ");
      }
  return found;
}

// A course that ends with a certificate is no degree, wherever it was held: "Certificate in Nutrition, University of
// X".
bool isCertificate(std::string_view folded) {
  // A graduate or postgraduate certificate stands between a bachelor's and a master's degree.
  if (text::contains(folded, "graduate certificate ")) return false;
  // "High school certificate" holds one of these as well, so a hit rules out no degree by itself.
  // It only makes EducationRanks drop the words for places.
  static const Words courses{
      "certificate",        "certificado", "certificate program", "certification",     "certificacao",
      "certificacion",      "bootcamp",    "extension course",    "curso de extensao", "extensao universitaria",
      "curso de extension", "short course"};
  return std::ranges::any_of(courses, [&](std::string_view word) { return text::contains(folded, padded(word)); });
}

// In Brazil and Portugal an MBA is a pós-graduação, no master's degree: "MBA em Gestão". A bare one is where he lives
// there, see answers/candidate.cpp.
bool isSpecialization(std::string_view folded) {
  // Some of these marks don't name an MBA, so the word itself is required too. "Pos graduacao em
  // direito" is left to the table, which gives 35 anyway.
  static const Words marks{"mba em", "mba executivo", "pos graduacao", "lato sensu", "especializacao"};
  return text::contains(folded, " mba ") &&
         std::ranges::any_of(marks, [&](std::string_view word) { return text::contains(folded, padded(word)); });
}

}  // namespace

// The rank of each degree that the text names, or an empty set if it names none or says that one
// is unfinished. The special cases must come before the table, which would give their words
// another rank.
std::set<int> EducationRanks(std::string_view text) {
  std::string folded = padded(foldQuestion(text));
  for (const std::string_view word : unfinished())
    if (text::contains(folded, padded(word))) return {};
  // "Personalfachkaufmann", "Industriemeister": whatever the trade, but no caretaker.
  static const Pattern further(R"( (?:\w+)(fachwirt(?:in)?|fachkaufmann|fachkauffrau|meister(?:in)?) )"),
      caretaker(R"( (?:haus|burger)meister(?:in)? )");
  // The caretakers go first, or "Hausmeister" would be cut down to "meister" and count as 20.
  // Other trades keep only the ending: " industriemeister " becomes " meister ", a word of the
  // table. A bare "meister" is found there without any cutting.
  folded = further.replaceAll(caretaker.replaceAll(folded, "  "),
                              [](const Match& match) { return fmt::format(" {} ", match[1]); });
  std::set<int> ranks;
  // Nurses and carers have a "Diplom" of their trade's school, which is no university's.
  static const Pattern ofSchool(
      R"( diplom(?:iert\w*)? (?:.* )?(?:\w*pflege(?:r|rin|fach\w+|hilfe)?|krankenschwester|hebamme|\w*sozialbetreu\w+|hf) )"),
      ofUniversity(R"( (?:fh|univ\w*|fachhochschule) )");
  // The table gives "diplom" 40, so a nurse's must be settled here. If the text also names a
  // university, as in "Diplom Pflege FH", the word stays and gets its 40.
  if (ofSchool.matches(folded) && !ofUniversity.matches(folded)) {
    static const Pattern diploma(R"( diplom(?:iert\w*)? )");
    folded = diploma.replaceAll(folded, "  ");
    // "Diplom Pflegefachfrau HF" gives 20, and 15 without the "HF". The diploma's own word is gone
    // by now, or the scan below would add 40 and HighestEducation would take that.
    ranks.insert(text::contains(folded, " hf ") ? 20 : 15);
  }
  if (isSpecialization(folded)) {
    // Taken out so that the table can't add a master's 40: "MBA em Gestão" ends with {35}.
    folded = text::replaceAll(folded, " mba ", "  ");
    ranks.insert(35);
  }
  // Where a course was held is no degree, but "BSc, AWS certification" and "High school certificate" name one.
  if (isCertificate(folded))
    for (const std::string_view place : {"university", "universidad", "universidade", "universitaria", "universitario",
                                         "superior", "ensino superior", "college", "graduate"})
      folded = text::replaceAll(folded, padded(place), "  ");
  // The ranks settled above stay, and those of the table join them. "BSc, AWS certification" still
  // gets its 30 here, while a certificate that named only a university has no word left.
  ranks.merge(ranksIn(folded, educationRanks()));
  return ranks;
}

// The wording of the degree decides first. The short forms are tried only when it gives no rank,
// and the length of a certificate's course only after those.
std::set<int> EducationRanks(const Education& entry) {
  std::set<int> ranks = EducationRanks(entry.Degree);
  // Elsewhere "CAP" and "Licence" are other papers: of a lorry's driver, say.
  // So are "B e C", which begin an engineer's "B.E."
  static const Pattern trade(R"(^cap\b)"),
      bachelor(R"(^licence(?:$| (?:d|de|en)\b)|^b ?(?:e|ed|ba|ca|arch|pharm|des)\b|^ll ?b\b)"),
      master(R"(^m ?(?:e|ed|ca|arch|pharm|des)\b|^ll ?m\b)");
  // The text isn't padded here, as a leading blank would keep the patterns from matching at its
  // start. "B.E. Mechanical" becomes "b e mechanical" and gives 30, and "M.Ed." gives 40.
  // "Licence" must stand alone or before "d", "de" or "en".
  if (const std::string degree = foldQuestion(entry.Degree); ranks.empty())
    ranks = trade.matches(degree)      ? std::set{15}
            : bachelor.matches(degree) ? std::set{30}
            : master.matches(degree)   ? std::set{40}
                                       : ranks;
  // A certificate that takes a year or more is that of a trade: "Certificate, Welding Technology, 2012–2013".
  const auto start = parseMonth(entry.Start), end = parseMonth(entry.End);
  // Bare years are read as January, so 2012 to 2013 is 12 months and passes, while 2012 to 2012 is
  // 0 and doesn't. September 2012 to June 2013 is 24161 − 24152 = 9 and just passes. Without both
  // dates nothing is concluded.
  if (ranks.empty() && start && end && *end - *start >= 9 && text::contains(foldQuestion(entry.Degree), "certifica"))
    ranks = {15};
  return ranks;
}

// Unites the ranks of the entries that count as finished at the given time. An end that is written
// but can't be read counts as past, and so does an entry with neither date.
std::set<int> FinishedEducation(const std::vector<Education>& education, const Time& now) {
  std::set<int> all;
  for (const Education& entry : education) {
    // An end in the current month is finished already. A bare year is its January, so "2025"
    // counts from January 2025 on.
    if (const auto end = parseMonth(entry.End); end && *end > monthOf(now)) continue;
    if (entry.End.empty() && !entry.Start.empty()) continue;  // he is still at it
    all.merge(EducationRanks(entry));
  }
  return all;
}

// A rank that no row has gives an empty label.
std::string_view EducationLabel(int rank) {
  const auto& all = educationRanks();
  const auto found = std::ranges::find(all, rank, &Rank::rank);
  return found == all.end() ? std::string_view() : found->label;
}

std::string HighestEducation(const std::vector<Education>& education, const Time& now) {
  const std::set<int> ranks = FinishedEducation(education, now);
  // The set is sorted, so its last element is the highest: {30, 40} gives "Master's degree".
  return ranks.empty() ? "" : std::string(EducationLabel(*ranks.rbegin()));
}

// A text can name several levels: "Fluent, C1" gives {3, 4}, and the choice is the caller's.
std::set<int> LanguageRanks(std::string_view text) { return ranksIn(padded(foldQuestion(text)), languageRanks()); }

// Gives the front name of the language that the text names first, or an empty view if it knows
// none. Only the text is folded; the names are compared as they stand.
std::string_view LanguageOf(std::string_view text) {
  const std::string folded = padded(foldQuestion(text));
  std::string_view language;
  // npos is larger than any position, so the first hit is taken, while a failed search returns
  // npos itself and is passed over.
  size_t first = folded.npos;
  for (const std::vector<std::string>& names : languages())
    for (const std::string_view name : names)
      if (const size_t at = folded.find(padded(name)); at < first) {
        // With both languages known, "Portuguese and English" has English at 15 and Portuguese at
        // 0, so Portuguese wins whatever the order of the lists. At equal positions the name tried
        // first stays.
        first = at;
        language = names.front();
      }
  return language;
}

// Other names of a language are included, not just the front one, all as views into languages().
const std::vector<std::string_view>& LanguageNames() {
  static const Words names = [] {
    Words all;
    for (const std::vector<std::string>& language : languages())
      all.insert(all.end(), language.begin(), language.end());
    return all;
  }();
  return names;
}

// The first entry that LanguageOf reads as the given language, so an entry under another spelling
// matches too. The argument itself must be a name as LanguageOf returns it. The pointer leads into
// this profile's own list.
Language* Profile::FindLanguage(std::string_view canonicalName) {
  // LanguageOf gives an empty name for an entry it doesn't know, and an empty argument would match
  // that one.
  if (canonicalName.empty()) return nullptr;
  for (Language& language : Languages)
    if (LanguageOf(language.Name) == canonicalName) return &language;
  return nullptr;
}

// The search above changes nothing in the profile, so the cast only saves a second copy of it, and
// the result is const again.
const Language* Profile::FindLanguage(std::string_view canonicalName) const {
  return const_cast<Profile*>(this)->FindLanguage(canonicalName);
}

}  // namespace quillon::profile
