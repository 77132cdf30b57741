/*
 * Rewrites job titles as lists of standard words and compares them with the candidate's target
 * roles. canonicalRole does the rewriting with joined, synonym and commonForm, and roleTokens
 * reduces its result to a set. The TargetRoles constructor stores such a set for each role, with
 * its head noun and its names in the other language, and the other methods test titles against
 * them. matches and share expect words that went through canonicalRole, while ownJob takes the raw
 * title, because headPart needs its punctuation.
 */
#include "base/text.h"
#include "judge/normalise.h"
#include "judge/roles_internal.h"
#include "judge/words/roles_internal.h"

namespace quillon::judge {
namespace {

// Pairs of words that count as one word.
std::string_view joined(std::string_view first, std::string_view second) {
  static constexpr std::string_view joins[][3] = {{"front", "end", "frontend"},         {"back", "end", "backend"},
                                                  {"full", "stack", "fullstack"},       {"dev", "ops", "devops"},
                                                  {"machine", "learning", "ml"},        {"site", "reliability", "sre"},
                                                  {"artificial", "intelligence", "ai"}, {"quality", "assurance", "qa"},
                                                  {"user", "experience", "ux"}};
  for (const auto& join : joins)
    if (join[0] == first && join[1] == second) return join[2];
  return {};
}

// The standard words for a word, separated by blanks; empty if it is one itself.
std::string_view synonym(std::string_view word) {
  // The number that index gives for a word is also its place in meanings, so the two lists have to
  // grow together. A meaning must consist of standard words, because canonicalRole adds it without
  // looking it up again.
  struct Synonyms {
    WordIndex index;
    std::vector<std::string_view> meanings;
    Synonyms() {
      static constexpr std::string_view groups[][2] = {
          {"developer dev programmer engineering eng desenvolvedor desenvolvedora programador programadora engenheiro "
           "engenheira desarrollador desarrolladora ingeniero ingeniera entwickler ingenieur",
           "engineer"},
          {"swe sde", "software engineer"},
          {"sdet", "software engineer test"},
          {"testing tester", "test"},
          {"qe", "quality engineer"},
          {"tech", "technical"},
          {"techlead tl", "technical lead"},
          {"fe ui", "frontend"},
          {"infra", "infrastructure"},
          {"mgr gerente", "manager"},
          {"pm", "product manager"},
          {"js", "javascript"},
          {"ts", "typescript"},
          {"golang", "go"},
          {"mlops", "ml ops"},
          {"analista", "analyst"},
          {"cientista cientifico", "scientist"},
          {"researcher", "research scientist"},
          {"dados datos", "data"},
          {"arquiteto arquiteta arquitecto arquitecta", "architect"},
          {"lider", "lead"},
          {"sistemas", "software"},
          {"rn", "registered nurse"},
          {"atriz", "ator"},
          {"garconete", "garcom"}};
      std::vector<std::string> words;
      for (const auto& [from, to] : groups)
        for (const std::string_view one : text::fields(from)) {
          words.emplace_back(one);
          meanings.push_back(to);
        }
      index = WordIndex(std::move(words));
    }
  };
  static const Synonyms synonyms;
  const int i = synonyms.index.find(word);
  return i < 0 ? std::string_view() : synonyms.meanings[size_t(i)];
}

// The common form of an occupation's male and female names: "Psicóloga" and "Psicólogo", "Cozinheira" and "Cozinheiro".
// Empty if the word has no such ending.
std::string commonForm(std::string_view word) {
  // Words with fewer than five letters and those in otherWords are left alone; otherwise "camera"
  // would become "camero". A match swaps just the ending: "professora" loses "ora" and gets "or".
  static constexpr std::pair<std::string_view, std::string_view> endings[] = {
      {"eira", "eiro"}, {"ora", "or"},  {"ica", "ico"},   {"oga", "ogo"}, {"aria", "ario"},
      {"ada", "ado"},   {"era", "ero"}, {"rina", "rino"}, {"afa", "afo"}};
  // clang-format off
  static const Phrases otherWords{"canada", "america", "africa", "yoga", "camera", "opera", "flora", "marina"};
  // clang-format on
  if (word.size() < 5 || otherWords.of(word)) return {};
  for (const auto& [one, other] : endings)
    if (word.ends_with(one)) return std::string(word.substr(0, word.size() - one.size())).append(other);
  return {};
}

bool meansEngineer(std::string_view word) { return word == "engineer" || text::contains(synonym(word), "engineer"); }

bool has(const RoleWords& words, std::string_view word) {
  return std::find(words.begin(), words.end(), word) != words.end();
}

// Whether the title contains this word or another name for it.
bool hasAlias(const RoleWords& words, std::string_view word) {
  // The aliases work in one direction: a role with "qa" accepts "quality" in the title, but a role
  // with "quality" doesn't accept "qa".
  return has(words, word) || (word == "qa" && has(words, "quality")) || (word == "sre" && has(words, "production")) ||
         (word == "technical" && has(words, "tecnico"));
}

// Other names for an occupation or its field, in the interface's other language or as initials; empty if there are
// none. They aren't standard words, because search keys are made of those.
std::vector<std::string_view> otherNames(std::string_view word) {
  static constexpr std::string_view same[][2] = {{"tecnico", "technician"},      {"enfermeiro", "nurse"},
                                                 {"contador", "accountant"},     {"professor", "teacher"},
                                                 {"vendedor", "salesperson"},    {"eletricista", "electrician"},
                                                 {"mecanico", "mechanic"},       {"motorista", "driver"},
                                                 {"cozinheiro", "cook"},         {"recepcionista", "receptionist"},
                                                 {"assistente", "assistant"},    {"auxiliar", "assistant"},
                                                 {"coordenador", "coordinator"}, {"advogado", "lawyer"},
                                                 {"farmaceutico", "pharmacist"}, {"dentista", "dentist"},
                                                 {"psicologo", "psychologist"},  {"fisioterapeuta", "physiotherapist"},
                                                 {"medico", "physician"},        {"operador", "operator"},
                                                 {"comprador", "buyer"},         {"soldador", "welder"},
                                                 {"tradutor", "translator"},     {"nutricionista", "nutritionist"},
                                                 {"seguranca", "ssma"},          {"seguranca", "sst"},
                                                 {"seguranca", "ehs"},           {"seguranca", "hse"}};
  std::vector<std::string_view> words;
  // Works in both directions and collects each pair that fits: "assistant" gives "assistente" and
  // "auxiliar".
  for (const auto& [portuguese, english] : same)
    if (word == portuguese || word == english) words.push_back(word == english ? portuguese : english);
  return words;
}

// The main noun of a role: the last word of its main part.
std::string roleHead(std::string_view role, const RoleSet& tokens) {
  // The whole role is the fallback if the main part has no word from tokens. The search from the
  // end passes over fillers, since roleTokens has dropped them.
  for (const std::string_view part : {headPart(role), role}) {
    const RoleWords words = canonicalRole(part);
    for (auto word = words.rbegin(); word != words.rend(); ++word)
      if (tokens.contains(*word)) return *word;
  }
  return {};
}

}  // namespace

const Phrases& roleVocabulary() {
  static const Phrases words{
      {roleFiller, phrasesIn(words::roleFillers)},      {leadWord, {"lead", "head", "chief"}},
      {genericRole, phrasesIn(words::genericRoles)},    {roleQualifier, phrasesIn(words::roleQualifiers)},
      {roleHeadWord, phrasesIn(words::roleHeads)},      {techWord, phrasesIn(words::techWords)},
      {familyStopWord, phrasesIn(words::familyJoints)}, {occupationWord, phrasesIn(words::occupations)}};
  return words;
}

RoleWords canonicalRole(std::string_view title) {
  const std::string normal = NormText(title);
  std::vector<std::string_view> words;
  eachWord(normal, [&](size_t from, size_t to) { words.push_back(std::string_view(normal).substr(from, to - from)); });
  RoleWords out;
  out.reserve(words.size() + 1);
  // Pairs are joined before synonyms are looked up: "Back End Developer" gives "backend", then
  // "engineer". Order and repeated words are kept, and matches relies on the order to see what
  // stands before a noun.
  for (size_t i = 0; i < words.size(); ++i) {
    std::string_view word = words[i];
    if (i + 1 < words.size()) {
      if (const std::string_view one = joined(word, words[i + 1]); !one.empty()) {
        word = one;
        ++i;
      }
    }
    // Beside words for engineers, "RN" doesn't mean a nurse.
    if (word == "rn" &&
        ((i > 0 && meansEngineer(words[i - 1])) || (i + 1 < words.size() && meansEngineer(words[i + 1])))) {
      // "RN Developer" comes here because "developer" means "engineer", and it gives "react native
      // engineer". The test must precede the synonyms, which would turn "rn" into "registered
      // nurse".
      out.insert(out.end(), {"react", "native"});
    } else if (const std::string_view meaning = synonym(word); !meaning.empty()) {
      for (const std::string_view one : text::fields(meaning)) out.emplace_back(one);
    } else if (std::string common = commonForm(word); !common.empty()) {
      out.push_back(std::move(common));
    } else {
      out.emplace_back(word);
    }
  }
  return out;
}

RoleSet roleTokens(std::string_view role) {
  const RoleWords words = canonicalRole(role);
  RoleSet out;
  for (const std::string& word : words)
    if (!(roleVocabulary().of(word) & roleFiller)) out.insert(word);
  // With one word or none left, "lead", "head" and "chief" are put back even if they count as
  // fillers, so that "Tech Lead" can't shrink to "technical". A role made of other fillers gives
  // an empty set.
  if (out.size() <= 1)
    for (const std::string& word : words)
      if (roleVocabulary().of(word) & leadWord) out.insert(word);
  return out;
}

std::string_view headPart(std::string_view title) {
  size_t end = title.npos;
  for (const std::string_view mark : {",", "|", "(", "–", "—", ":"}) end = std::min(end, title.find(mark));
  // A mark at the very start would leave nothing, so the title then isn't cut at any of these
  // marks: "(Remote) Engineer, Payments" stays whole.
  if (end != title.npos && end != 0) title = title.substr(0, end);
  // A hyphen needs blanks around it to count: "Engineer - Payments" gives "Engineer", while
  // "Front-End Engineer" stays whole.
  if (const size_t dash = title.find(" - "); dash != title.npos && dash != 0) title = title.substr(0, dash);
  return title;
}

TargetRoles::TargetRoles(const std::vector<std::string>& roles, const Classifier* classifier) {
  for (const std::string& role : roles) {
    RoleSet words = roleTokens(role);
    // share divides by the number of words, so a role without words must not be stored. If no role
    // remains, matches accepts every title.
    if (words.empty()) continue;
    // Has to happen before words is moved into roles_.
    std::string head = roleHead(role, words);
    RoleSet elsewhere;
    for (const std::string& word : words)
      for (const std::string_view other : otherNames(word)) elsewhere.emplace(other);
    roles_.push_back({std::move(words), std::move(elsewhere), std::move(head)});
    if (!classifier) continue;
    // The families of the stored roles share one list, because otherFamily compares a title with
    // all of them together. Without a classifier the list stays empty and otherFamily returns
    // false.
    if (const auto known = classifier->Class(role))
      families_.insert(families_.end(), known->Families.begin(), known->Families.end());
  }
}

bool TargetRoles::matches(const RoleWords& title) const {
  if (roles_.empty()) return true;
  for (const Role& role : roles_) {
    for (size_t i = 0; i < title.size(); ++i) {
      if (role.elsewhere.contains(title[i])) return true;
      if (!role.words.contains(title[i])) continue;
      if (!(roleVocabulary().of(title[i]) & genericRole)) return true;
      // "Engineer" alone fits, but "Sales Engineer" only if he looks for sales.
      size_t before = i;
      while (before > 0 && roleVocabulary().of(title[before - 1]) & roleFiller) --before;
      // With the role "Backend Engineer", the title "Sales Engineer" finds "engineer" but is
      // refused here, because "sales" isn't a word of the role. Fillers between the two words were
      // skipped above. The refusal concerns this one word; the rest of the title and the other
      // roles are still tried.
      if (before == 0 || !(roleVocabulary().of(title[before - 1]) & roleQualifier) ||
          role.words.contains(title[before - 1]))
        return true;
    }
  }
  return false;
}

// Without target roles the answer is false, unlike that of matches.
bool TargetRoles::ownJob(std::string_view title) const {
  const RoleWords words = canonicalRole(headPart(title));
  for (const Role& role : roles_) {
    if (role.head.empty() || !hasAlias(words, role.head)) continue;
    const uint32_t unspecific = genericRole | leadWord;
    if (!(roleVocabulary().of(role.head) & unspecific)) return true;
    // A general or leading noun needs a second, specific word of the role: for "Backend Engineer",
    // the title "Backend Developer" passes and "Data Engineer" doesn't. A role with no specific
    // word at all can't pass here.
    for (const std::string& word : role.words)
      if (word != role.head && !(roleVocabulary().of(word) & unspecific) && hasAlias(words, word)) return true;
  }
  return false;
}

// In doubt the answer is false: without a classifier, for a title it doesn't know, or as soon as
// one of the title's families is missing from farOnes or is also a family of a target role.
bool TargetRoles::otherFamily(std::string_view title, const RoleWords& words, const Classifier* classifier) const {
  if (families_.empty() || !classifier) return false;
  const auto known = classifier->Class(title);
  if (!known || known->Families.empty()) return false;
  for (const std::string& family : known->Families) {
    // clang-format off
    static constexpr std::string_view farOnes[] = {
        "sales", "customer_support", "industrial", "healthcare_clinical", "retail_hospitality"};
    // clang-format on
    if (std::find(std::begin(farOnes), std::end(farOnes), family) == std::end(farOnes)) return false;
    if (std::find(families_.begin(), families_.end(), family) != families_.end()) return false;
  }
  if (known->Software || ownJob(title)) return false;
  bool tech = false;
  std::vector<std::string_view> plain;  // without stop words and words that say nothing
  for (const std::string& word : words) {
    const uint32_t marks = roleVocabulary().of(word);
    // Comes before the test for technical words, so a stop word can't make the title technical
    // even if it has both marks.
    if (marks & familyStopWord) continue;
    tech |= (marks & techWord) != 0;
    if (!(marks & roleFiller)) plain.push_back(word);
  }
  if (plain == std::vector<std::string_view>{"design", "engineer"}) return false;
  // If "sales" is the first family, technical words in the title don't matter; for the other far
  // families one such word gives false. front() needs a family to be there, which was checked at
  // the start.
  return known->Families.front() == "sales" || !tech;
}

// Goes through the role's words, so a word repeated in the title counts once. For "Backend
// Engineer", the title "Frontend Engineer" has 1 word of 2, which is 0.5. Aliases and names in the
// other language don't count here.
double TargetRoles::share(const RoleWords& title) const {
  double best = 0;
  for (const Role& role : roles_) {
    size_t found = 0;
    for (const std::string& word : role.words) found += has(title, word);
    best = std::max(best, double(found) / double(role.words.size()));
  }
  return best;
}

}  // namespace quillon::judge
