/*
 * Tells what a profile notes as sentences in the first person, in English or Portuguese. SpeechFor
 * picks the language by weighing the posting against what the profile shows he writes, and the
 * Speech it returns goes into the telling functions. StoryOf hands a note to InFirstPerson, which
 * turns its first word into the form for "I" through englishVerb or portugueseVerb and leaves the
 * rest as it is. An empty string means throughout that something can't be told so, and callers
 * must check for it; StoryOf then quotes the note as an example. Nothing here changes the profile
 * or keeps state between calls.
 */
#include "service/telling.h"

#include <algorithm>
#include <vector>

#include "base/pattern.h"
#include "base/text.h"
#include "judge/countries.h"
#include "judge/reasons.h"
#include "profile/degrees.h"
#include "profile/languages.h"
#include "service/crafts.h"
#include "service/judgement.h"

namespace quillon::standins {
namespace {

// Whether he writes a language: his profile is written in it, or lists it at more than a beginner's level. Many don't
// list their mother tongue, which is that of their country.
bool writes(const profile::Profile& profile, std::string_view language) {
  // The summary and all highlights are judged as one text, so a short summary doesn't decide
  // alone.
  std::string texts = profile.Basics.Summary;
  for (const profile::Experience& role : profile.Experience) texts += "\n" + text::join(role.Highlights, "\n");
  // Only a match settles it: a profile written in English may still list Portuguese, so a mismatch
  // goes on to the listed languages.
  if (!text::isBlank(texts) && WrittenIn(texts) == language) return true;
  const auto levelOf = [](const profile::Language& own) {
    // A level that can't be read counts as 3, so a language listed without one passes the test for
    // more than 1 below.
    const auto ranks = profile::LanguageRanks(own.Level);
    return ranks.empty() ? 3 : *ranks.rbegin();
  };
  // An entry for the language decides either way: at rank 1 the answer is no, even if his country
  // speaks it.
  if (const profile::Language* own = profile.FindLanguage(language)) return levelOf(*own) > 1;
  // From here on the language isn't listed. If another one stands at rank 5, the country is no
  // longer used to guess.
  if (std::ranges::any_of(profile.Languages, [&](const auto& own) { return levelOf(own) == 5; })) return false;
  static constexpr std::string_view lusophone[] = {"br", "pt", "ao", "mz"};
  const std::string home = judge::CountryOf(profile.Basics.Location);
  // An unknown country rules nothing out. Otherwise both sides must agree: for "br", "portuguese"
  // gives true and "english" false; for "de" it is the other way round.
  return home.empty() || (language == "portuguese") == (std::ranges::find(lusophone, home) != std::end(lusophone));
}

// Cuts by the rune's size in bytes, as an accented capital such as "É" takes two in UTF-8. The min
// keeps substr from throwing should that size exceed the text.
std::string smallFirst(std::string_view text) {
  const text::Decoded first = text::decode(text);
  std::string out;
  text::append(out, text::lower(first.rune));
  return out.append(text.substr(std::min(text.size(), size_t(first.size))));
}

// Compares whole entries; a plain search would find "or" inside "organise".
bool isIn(std::string_view list, std::string_view word) {
  const auto words = text::split(list, ",");
  return std::ranges::find(words, word) != words.end();
}

// Verbs that notes begin with, as "I" has them.
constexpr std::string_view english =
    "lead,run,own,manage,train,coordinate,carry,keep,teach,build,design,write,plan,support,hold,look,make,prepare,"
    "serve,"
    "treat,translate,handle,review,organise,organize,supervise,mentor,advise,develop,maintain,answer,cook,bake,sell,"
    "buy,"
    "drive,find,help,test,track,report,represent,care,deliver,edit,produce,oversee,chair,host,assist,cover,check";
// Only verbs whose last letter gives way to "o" belong here, since portugueseVerb swaps it
// blindly: "coordena" is "coordeno", "vende" is "vendo". Others, such as "faz", go among its
// irregular ones.
constexpr std::string_view portuguese =
    "coordena,lidera,gerencia,cuida,orienta,atende,organiza,planeja,desenvolve,treina,supervisiona,elabora,acompanha,"
    "executa,controla,cria,escreve,vende,negocia,monta,opera,projeta,ensina,apoia,publica,edita,responde,administra,"
    "analisa,realiza,implementa,representa,participa,programa,prepara,revisa,cozinha,comanda,forma,visita,entrega,"
    "calcula,fiscaliza,pesquisa,define,promove,trata";

// Yields only verbs from the list, so a noun in the plural such as "Sales" gives an empty string.
std::string englishVerb(std::string_view word) {  // "Owns" is "own", "Carries" is "carry", "Teaches" is "teach"
  const std::string plain = text::lower(word);
  if (isIn(english, plain)) return plain;
  if (plain.ends_with("ies") && isIn(english, plain.substr(0, plain.size() - 3) + "y"))
    return plain.substr(0, plain.size() - 3) + "y";
  // One letter is taken off before two: "owns" is found at once, while "teaches" fails as "teache"
  // and is found as "teach". The size check keeps the subtraction from wrapping on a lone "s".
  for (const size_t ending : {1, 2})
    if (plain.ends_with("s") && plain.size() > ending && isIn(english, plain.substr(0, plain.size() - ending)))
      return plain.substr(0, plain.size() - ending);
  return {};
}

// What comes back ends in "o" if it is in the present and in another letter if it is in the past.
// InFirstPerson tells the tenses apart by that alone, so new irregular pairs must keep to it.
std::string portugueseVerb(std::string_view word) {
  static constexpr std::string_view irregular[][2] = {
      {"fez", "fiz"},         {"refez", "refiz"},    {"faz", "faço"},        {"deu", "dei"},
      {"foi", "fui"},         {"teve", "tive"},      {"manteve", "mantive"}, {"trouxe", "trouxe"},
      {"mantém", "mantenho"}, {"conduz", "conduzo"}, {"produz", "produzo"},  {"traduz", "traduzo"},
      {"reduz", "reduzo"},    {"dirige", "dirijo"},  {"pôs", "pus"},         {"obteve", "obtive"},
      {"atingiu", "atingi"}};
  const std::string plain = text::lower(word);
  for (const auto& [his, mine] : irregular)
    if (plain == his) return std::string(mine);
  if (isIn(portuguese, plain)) return plain.substr(0, plain.size() - 1) + "o";
  // The first pattern knows words already said by "I", such as "criei" or "reduzi", which stay as
  // they are. "fui" is named on its own because a vowel before the last "i" is shut out. The
  // second splits "vendeu" into "vend" and "eu".
  static const Pattern own(R"(^(?:\pL+ei|\pL{2,}[^aeou\s]i|fiz|fui|trouxe|pus)$)"), his(R"(^(\pL{2,})(ou|eu|iu)$)");
  if (own.matches(plain)) return plain;
  const auto match = his.find(plain);
  // Nouns and adjectives may end like such verbs: "museu" would become "musi".
  if (!match || isIn("museu,liceu,europeu,coliseu,grupou", plain)) return {};
  const std::string stem((*match)[1]);
  // Both other endings become "i": "vendeu" is "vendi", "reduziu" is "reduzi". What follows deals
  // with "ou" alone.
  if ((*match)[2] != "ou") return stem + "i";
  // The sound stays the same: "trocou" is "troquei", "entregou" is "entreguei", "alcançou" is "alcancei".
  if (stem.ends_with("c")) return stem.substr(0, stem.size() - 1) + "quei";
  if (stem.ends_with("g")) return stem + "uei";
  // Two bytes come off because "ç" takes two in UTF-8.
  if (stem.ends_with("ç")) return stem.substr(0, stem.size() - 2) + "cei";
  return stem + "ei";
}

}  // namespace

const profile::Experience* LatestRole(const profile::Profile& profile, const Time& now) {
  const profile::Experience* latest = nullptr;
  // Orders roles by end, then by start, as text, which works for dates written year first. A
  // current role gets "9", which sorts behind years that begin with 1 or 2, so it beats one that
  // ended in "2023-05".
  const auto place = [&](const profile::Experience& role) {
    return std::pair(IsNow(role, now) ? std::string("9") : role.End, role.Start);
  };
  for (const profile::Experience& role : profile.Experience)
    if (!latest || place(role) > place(*latest)) latest = &role;
  return latest;
}

std::vector<profile::Experience> RolesIn(const std::string& subject, const profile::Profile& profile) {
  std::vector<profile::Experience> roles;
  for (const profile::Experience& role : profile.Experience) {
    // The role is searched as JSON, so a subject counts in whichever of the written fields it
    // appears, not in the title alone.
    const std::string told = json::write(role);
    if (subject.empty() || NamesSkill(told, subject) || KinshipOf(role.Title, told, {subject}) == Kinship::same)
      roles.push_back(role);
  }
  return roles;
}

// Gives nothing without a role or its title. The company is left out when `where` is false or the
// role names none, and the sentence still closes properly.
std::string HisWork(const profile::Profile& profile, const Time& now, const Speech& say, bool where) {
  const profile::Experience* role = LatestRole(profile, now);
  if (!role || role->Title.empty()) return {};
  const std::string company(text::trimRightOf(where ? role->Company : "", "."));  // the sentence ends with one
  const std::string at = company.empty() ? "" : " " + say("at " + company, WithArticle("em", company));
  if (IsNow(*role, now)) return say("I work as ", "Trabalho como ") + role->Title + at + ".";
  // The first four characters of the end are its year: "2024-03" gives "until 2024". A role that
  // is over but has no end date goes without.
  const std::string until = role->End.empty() ? "" : say(" until ", " até ") + role->End.substr(0, 4);
  return say("I worked as ", "Trabalhei como ") + role->Title + at + until + ".";
}

std::string LanguageName(std::string_view canonicalName, const Speech& say) {
  struct Name {
    std::string_view key, english, portuguese;
  };
  static constexpr Name names[] = {{"english", "English", "Inglês"},     {"portuguese", "Portuguese", "Português"},
                                   {"spanish", "Spanish", "Espanhol"},   {"french", "French", "Francês"},
                                   {"german", "German", "Alemão"},       {"italian", "Italian", "Italiano"},
                                   {"japanese", "Japanese", "Japonês"},  {"chinese", "Chinese", "Chinês"},
                                   {"mandarin", "Mandarin", "Mandarim"}, {"korean", "Korean", "Coreano"},
                                   {"dutch", "Dutch", "Holandês"},       {"russian", "Russian", "Russo"},
                                   {"arabic", "Arabic", "Árabe"},        {"polish", "Polish", "Polonês"}};
  const auto known = std::ranges::find(names, canonicalName, &Name::key);
  return known == std::end(names) ? std::string() : say(known->english, known->portuguese);
}

// The Portuguese names are found by exact rank: 25 gives an empty string, not the name for 20.
std::string EducationName(int rank, const Speech& say) {
  static constexpr std::pair<int, std::string_view> names[] = {
      {10, "ensino médio"},    {15, "curso técnico"}, {20, "curso superior de tecnologia"},
      {30, "ensino superior"}, {35, "pós-graduação"}, {40, "mestrado"},
      {50, "doutorado"}};
  if (!say.portuguese()) return std::string(profile::EducationLabel(rank));
  const auto known = std::ranges::find(names, rank, [](const auto& name) { return name.first; });
  return known == std::end(names) ? std::string() : std::string(known->second);
}

Speech SpeechFor(const jobs::Job& job, const profile::Profile& profile) {
  const std::string_view asked = WrittenIn(job.Title + "\n" + job.DescriptionText);
  // Only these two languages can be written here. For a posting in another, or in one that he
  // doesn't write, English is tried first, then Portuguese. If he writes neither, a Portuguese
  // posting still gets Portuguese and others English.
  const bool portuguese = asked == "portuguese", both = portuguese || asked == "english";
  if (both && writes(profile, asked)) return Speech(portuguese);
  if (writes(profile, "english")) return Speech(false);
  return Speech(writes(profile, "portuguese") || portuguese);
}

std::string InFirstPerson(std::string_view note, const Speech& say, bool over) {
  const std::string text = AsSentence(note);
  const auto parts = text::cut(text, " ");
  // A single word has nothing after the verb to tell, so it counts as no deed.
  if (!parts.found) return {};
  static const Pattern did(
      R"(^(?:\pL{2,}ed|Built|Cut|Led|Wrote|Won|Ran|Grew|Made|Kept|Set|Brought|Taught|Held|Took|Found|Sold|Drove|Gave|Began|Rebuilt|Rewrote|Oversaw|Put|Got|Halved|Drew|Chose|Spoke|Sent|Became|Met|Paid|Read|Did|Saw)$)");
  // "Planned maintenance" is a kind of it.
  static const Pattern kind(
      R"(^(?:Planned|Advanced|Certified|Mixed|Detailed|Speciali[sz]ed|Integrated|Automated|Applied) )"),
      deed(R"(^\pL+ (?:the|a|an|all|our|my|their|its|how|and|\d)\b)");
  if (!say.portuguese() && kind.matches(text) && !deed.matches(text)) return {};
  // The English past is the same for "he" and "I", so only the capital goes: "Led the team" is
  // "led the team". This must come before the test of `over`, which would refuse it.
  if (!say.portuguese() && did.matches(parts.before)) return smallFirst(text);
  const std::string verb = say.portuguese() ? portugueseVerb(parts.before) : englishVerb(parts.before);
  // An English verb that gets here is in the present, and so is a Portuguese one in "o". For a
  // role that is over, "Coordena a equipe" is therefore refused while "Reduziu as faltas" passes.
  if (over && (!say.portuguese() || verb.ends_with("o"))) return {};
  return verb.empty() ? verb : fmt::format("{} {}", verb, parts.after);
}

std::string StoryOf(std::string_view company, std::string_view note, const Speech& say, bool over) {
  const std::string told = InFirstPerson(note, say, over);
  if (company.empty()) return told.empty() ? AsSentence(note) : say("I " + told, judge::Capitalize(told));
  if (say.portuguese())
    return told.empty() ? fmt::format("Um exemplo do meu trabalho {}: {}", WithArticle("em", company), AsSentence(note))
                        : fmt::format("{}, {}", judge::Capitalize(WithArticle("em", company)), told);
  return told.empty() ? fmt::format("One example from my work at {}: {}", company, AsSentence(note))
                      : fmt::format("At {} I {}", company, told);
}

// Anything but "em" is taken for "de", so callers may pass only these two.
std::string WithArticle(std::string_view preposition, std::string_view company) {
  // A company is feminine, unless its name begins with a masculine word for what it is.
  static const Pattern house(
      R"(^ (?:\pL*(?:orio|egio|ercados?|acado|acadao|tuto|terio|ifico|inho|eiro|elho|ento|orcio|inio|icato|tudio)|centro|grupo|jornal|hospital|banco|restaurante|hotel|tribunal|cafe|lar|clube|atelie|bistro|museu|teatro|senai|senac|sesi|sesc|sebrae|shopping|governo|buffet|call|posto|armazem|salao|dr) )");
  // Only the first word decides: "Colégio Ponte Nova" ends it in "egio" and gives "do", while
  // "Casa do Hospital" stays feminine.
  const bool masculine = house.matches(Words(text::cut(company, " ").before).text());
  return fmt::format("{}{} {}", preposition == "em" ? "n" : "d", masculine ? "o" : "a", company);
}

std::string AsSpelledIn(std::string_view posting, std::string_view skill) {
  // Capitals past the first letter make a name at once: "SQL" with a small first letter is "sQL",
  // which isn't "sql".
  const std::string small = text::lower(skill), whole = text::lower(posting);
  // A name keeps its capitals, also where it begins a sentence; "Project management" has one because it does.
  bool name = (!NamedSkills(skill).empty() && !small.ends_with("ing")) || smallFirst(skill) != small;
  // Places found in the small text are used in the posting itself. Some letters change their
  // length in bytes when made small, so the loop runs only if both sizes agree.
  for (size_t at = whole.find(small); at != whole.npos && whole.size() == posting.size();
       at = whole.find(small, at + 1)) {
    // Occurrences that open the text, a line or a sentence, or are part of a longer word, show
    // nothing about capitals and are passed over. The test for an empty `before` comes first and
    // keeps `at - 1` within the text.
    const std::string_view before = text::trimRight(posting.substr(0, at));
    const size_t end = at + small.size();
    if (before.empty() || text::contains(".!?:•\n", before.substr(before.size() - 1)) ||
        text::contains(posting.substr(before.size(), at - before.size()), "\n") ||
        (end < whole.size() && std::isalnum(uint8_t(whole[end]))) || posting[at - 1] != ' ')
      continue;
    // One small spelling within a sentence settles it, even after a large one. That is why a match
    // with capitals below only sets `name` and the search goes on.
    if (posting.substr(at, small.size()) == small) return small;
    name |= posting.substr(at, small.size()) == skill;
  }
  return name ? std::string(skill) : small;
}

}  // namespace quillon::standins
