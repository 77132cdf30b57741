#include <algorithm>
#include <map>
#include <set>

#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/learn_internal.h"
#include "answers/levels_internal.h"
#include "answers/options_internal.h"
#include "answers/ranks_internal.h"
#include "answers/reading_internal.h"
#include "answers/subjects_internal.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "judge/normalise.h"
#include "profile/qualifications.h"

// The languages that he speaks.
namespace quillon::answers {
namespace {

// Languages as people write them, each with the word beside "língua" and the countries where one takes it for granted.
struct Spoken {
  std::string_view english, portuguese, spanish, others, countries = {};
};
constexpr Spoken spokenLanguages[]{
    {"English", "Inglês", "Inglés", "inglesa anglais englisch", "us gb ie ca au nz in za sg"},
    {"Portuguese", "Português", "Portugués", "portuguesa", "br pt ao mz"},
    {"Spanish", "Espanhol", "Español", "espanhola espanola castellano castelhano castellana",
     "es mx ar cl co pe uy py bo ec ve cr pa gt hn sv ni do us"},
    {"French", "Francês", "Francés", "francesa francais", "fr be ch ca lu"},
    {"German", "Alemão", "Alemán", "alema alemana deutsch", "de at ch lu"},
    {"Italian", "Italiano", "Italiano", "italiana", "it ch"},
    {"Dutch", "Holandês", "Neerlandés", "holandesa neerlandes neerlandesa holandes", "nl be"},
    {"Chinese", "Chinês", "Chino", "mandarin mandarim chinesa", "cn tw sg"},
    {"Japanese", "Japonês", "Japonés", "japonesa", "jp"},
    {"Swedish", "Sueco", "Sueco", "sueca", "se"},
    {"Danish", "Dinamarquês", "Danés", "dinamarquesa danesa", "dk"},
    {"Norwegian", "Norueguês", "Noruego", "norueguesa", "no"},
    {"Finnish", "Finlandês", "Finés", "finlandesa", "fi"},
    {"Polish", "Polonês", "Polaco", "polonesa polaca", "pl"},
    {"Czech", "Tcheco", "Checo", "tcheca checa", "cz"},
    {"Hungarian", "Húngaro", "Húngaro", "hungara", "hu"},
    {"Romanian", "Romeno", "Rumano", "romena rumana", "ro"},
    {"Greek", "Grego", "Griego", "grega griega", "gr"},
    {"Russian", "Russo", "Ruso", "russa rusa", "ru"},
    {"Ukrainian", "Ucraniano", "Ucraniano", "ucraniana", "ua"},
    {"Turkish", "Turco", "Turco", "turca", "tr"},
    {"Arabic", "Árabe", "Árabe", "", "ae sa eg"},
    {"Hebrew", "Hebraico", "Hebreo", "hebraica", "il"},
    {"Hindi", "Hindi", "Hindi", "", "in"},
    {"Korean", "Coreano", "Coreano", "coreana", "kr"},
    {"Vietnamese", "Vietnamita", "Vietnamita", "", "vn"},
    {"Irish", "Irlandês", "Irlandés", "gaelic gaeilge irlandesa", "ie"},
    {"Catalan", "Catalão", "Catalán", "catala", "es"},
};

// Every word for a language, normalised, with its row.
const std::map<std::string, const Spoken*, std::less<>>& languageWords() {
  static const auto words = [] {
    std::map<std::string, const Spoken*, std::less<>> words;
    for (const Spoken& one : spokenLanguages) {
      for (const std::string_view name : {one.english, one.portuguese, one.spanish}) words[Normalize(name)] = &one;
      for (const std::string_view name : text::fields(one.others)) words[std::string(name)] = &one;
    }
    return words;
  }();
  return words;
}

// The languages that a text names.
std::vector<const Spoken*> languagesIn(std::string_view text) {
  std::vector<const Spoken*> found;
  const std::string normal = Normalize(text);
  eachWord(normal, [&](size_t from, size_t to) {
    const auto word = languageWords().find(std::string_view(normal).substr(from, to - from));
    if (word != languageWords().end() && std::ranges::find(found, word->second) == found.end())
      found.push_back(word->second);
  });
  return found;
}

const profile::Language* spokenBy(const profile::Profile& profile, const Spoken* language) {
  const auto known = std::ranges::find_if(
      profile.Languages, [&](const profile::Language& one) { return languagesIn(one.Name) == std::vector{language}; });
  return known == profile.Languages.end() ? nullptr : &*known;
}

// Who names his mother tongue has listed the others too, as far as one can assume. That of his country he may take for
// granted, and a rare one nobody asks for without a reason.
bool listsAllLanguages(const profile::Profile& profile, std::string_view home, const Spoken* language) {
  if (home.empty() || profile::LanguageOf(language->english).empty() || text::contains(language->countries, home))
    return false;
  return std::ranges::any_of(
      profile.Languages, [](const profile::Language& one) { return profile::LanguageRanks(one.Level).contains(5); });
}

int rankOf(const profile::Language& language) {
  const std::set<int> ranks = profile::LanguageRanks(language.Level);
  return ranks.empty() ? 0 : *ranks.rbegin();
}

// "Are you fluent in English and Spanish?" He is what he is in the weaker one.
Value ofSeveral(const Asked& asked, const std::vector<const Spoken*>& named) {
  static const Phrases both{"and", "e", "y", "both"};
  const std::string normal = Normalize(asked.question);
  const profile::Profile& profile = asked.profile();
  const profile::Language* weakest = nullptr;
  if (!isYesOrNo(Labels(asked.control.Options)) || !both.in(normal) || saysOr(normal, asked.tongue)) return {};
  for (const Spoken* const language : named) {
    const profile::Language* const spoken = spokenBy(profile, language);
    if (!spoken)
      return listsAllLanguages(profile, asked.candidate().homeCountry, language) ? answer(noLanguageLevel, fromDefaults)
                                                                                 : Value();
    if (rankOf(*spoken) == 0) return {};
    if (!weakest || rankOf(*spoken) < rankOf(*weakest)) weakest = spoken;
  }
  return weakest ? answer(weakest->Level, fromProfile) : Value();
}

// "No knowledge", "Não falo": more than a no to "Are you fluent?"
bool saysNone(std::string_view text) {
  static const Phrases none{"none", "no",    "not",    "nao",     "nenhum", "nenhuma", "sin",
                            "nulo", "nunca", "ningun", "ninguno", "nada",   "zero",    "sem"};
  const std::string normal = Normalize(text);
  return normal != "no" && normal != "nao" && none.in(normal) && profile::LanguageRanks(text).empty();
}

Value languageLevel(const Asked& asked) {
  const Known& known = asked.known;
  std::vector<const Spoken*> named = languagesIn(asked.question);
  if (named.empty()) named = languagesIn(asked.all);
  if (named.size() != 1) return ofSeveral(asked, named);
  const std::string language = text::lower(named[0]->english);
  const auto isLevel = [](const Value& value) { return !profile::LanguageRanks(value.Text).empty(); };
  const Value told = known.told(IntentLanguageLevel, {.about = language});  // "Yes" to one question is no level
  if (isLevel(told)) return told;
  if (saysNone(told.Text)) return answer(noLanguageLevel, told.Source);
  const profile::Language* const spoken = spokenBy(known.profile(), named[0]);
  if (!spoken && polarityOf(told) != Polarity::Yes &&
      listsAllLanguages(known.profile(), known.candidate.homeCountry, named[0]))
    return answer(noLanguageLevel, fromDefaults);
  Value value = spoken ? answer(spoken->Level, fromProfile) : Value();
  return isLevel(value) ? value : Value();
}

// The common European scale has names beside its codes: "Independent user", "Vantage".
std::string withLevelCodes(std::string_view text) {
  static const std::pair<Pattern, std::string_view> names[]{
      {Pattern(R"((?i)\b(?:basic user|(?:utilizador|usuário|usuario) básico|usuario basico)\b)"), "A1 A2"},
      {Pattern(R"((?i)\b(?:independent user|independent|(?:utilizador|usuário|usuario) independi?ente)\b)"), "B1 B2"},
      {Pattern(R"((?i)\b(?:proficient user|(?:utilizador|usuário|usuario) (?:proficiente|competente|avançado))\b)"),
       "C1 C2"},
      {Pattern(R"((?i)\bbreakthrough\b)"), "A1"},
      {Pattern(R"((?i)\b(?:waystage|pre-?intermediate|pré-?intermediário|preintermedio)\b)"), "A2"},
      {Pattern(R"((?i)\b(?:threshold|limiar|umbral)\b)"), "B1"},
      {Pattern(R"((?i)\b(?:vantage|upper[ -]intermediate)\b)"), "B2"},
      {Pattern(R"((?i)\b(?:effective )?operational proficiency\b)"), "C1"},
      {Pattern(R"((?i)\b(?:mastery|mestria|maestría)\b)"), "C2"}};
  std::string coded(text);
  for (const auto& [name, code] : names) coded = name.replaceAll(coded, code);
  return coded;
}

// The levels of a language that a text names, with the words of forms that know only high, medium and low, or that tell
// what one can do in it. Who only reads it is below all of them.
std::set<int> levelsIn(std::string_view text) {
  const std::string said = claimed(text), normal = Normalize(said);
  std::set<int> levels = profile::LanguageRanks(said);
  static const Phrases atWork{"business", "work",      "working",   "at work",     "professional",     "professionally",
                              "trabalho", "trabalhar", "negocios",  "trabajo",     "trabajar",         "profissional",
                              "meetings", "reunioes",  "reuniones", "profesional", "profissionalmente"},
      others{
          {1 << 1,
           {"low",
            "baixo",
            "bajo",
            "elementar",
            "beginner level",
            "few words",
            "some words",
            "a little",
            "little",
            "um pouco",
            "pouco",
            "poucas palavras",
            "algumas palavras",
            "un poco",
            "algunas palabras",
            "some",
            "com dificuldade",
            "con dificultad",
            "greetings",
            "simple phrases",
            "frases simples",
            "nocoes",
            "nociones",
            "initial",
            "inicial"}},
          {1 << 2,
           {"medium",   "medio",    "moderate",  "moderado",       "conversation", "conversations",  "converse",
            "converso", "conversa", "conversar", "converso sobre", "everyday",     "coisas simples", "cosas sencillas",
            "fair",     "regular",  "razoavel",  "simple things",  "me viro",      "get by",         "independent"}},
          {1 << 3, {"high", "alto", "very good", "muito bom", "muy bueno", "very well", "muito bem", "muy bien"}},
          {1, {"reading", "leitura", "lectura", "read only", "only read", "so leio", "apenas leio"}}};
  // "Business fluent" is less than fluent, and more than everyday talk.
  if (levels == std::set{4} && atWork.in(normal)) levels.insert(3);
  if (levels.empty() && atWork.in(normal)) levels = {3};
  if (levels.empty())
    for (int rank = 0; rank <= 3; ++rank)
      if (others.in(normal) & (1u << rank)) levels.insert(rank);
  return withBounds(text, levels, {1, 2, 3, 4, 5});
}

// "B2" says more than any word.
const Pattern& levelCode() {
  static const Pattern code(R"((?i)\b[abc][12]\b)");
  return code;
}

// "Do you speak English fluently?" Advanced is enough, basic is not, between them nobody knows.
int chooseFluency(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (choosePolarity(Polarity::Yes, options) < 0 || choosePolarity(Polarity::No, options) < 0) return -1;
  const int has = *profile::LanguageRanks(value).rbegin();
  const std::set<int> asked = profile::LanguageRanks(question);
  const auto wants = levelCode().find(question), holds = levelCode().find(value);
  const Bound bound = boundOf(question);
  const std::string normal = Normalize(question);
  static const Phrases verbs{"do you",    "have",    "is your",  "are you",      "can you", "could you",
                             "would you", "enough",  "good",     "tem",          "tens",    "possui",
                             "voce",      "seu",     "consegue", "consegues",    "bom",     "fala",
                             "tienes",    "working", "business", "professional", "fluency", "fluent"},
      level{"level", "nivel"};
  if (wants && holds) {
    const std::string own = text::lower((*holds)[0]), other = text::lower((*wants)[0]);
    if (bound == Bound::Less)
      return own == other ? -1 : choosePolarity(own < other ? Polarity::Yes : Polarity::No, options);
    return choosePolarity(own >= other ? Polarity::Yes : Polarity::No, options);
  }
  // "English level" asks for one, whatever is offered.
  if (asked.empty() && level.in(normal) && !verbs.in(normal)) return -1;
  if (bound == Bound::Less && !asked.empty())
    return has == *asked.begin() ? -1 : choosePolarity(has < *asked.begin() ? Polarity::Yes : Polarity::No, options);
  // "Do you speak Swedish?" Who gets by in it does.
  static const Pattern speaks(R"(^(?:do|can) you speak \w+$|^(?:(?:voce )?(?:fala|sabe falar)|falas|hablas) \w+$)");
  if (has > 1 && speaks.matches(normal)) return choosePolarity(Polarity::Yes, options);
  const int needed = asked.empty() ? 4 : *asked.begin();
  // "Is your English basic?" asks for no more and no less.
  static const Phrases exactly{"is your", "seu ingles e", "tu ingles es", "seu nivel", "tu nivel"};
  if (needed < 4 && !asked.empty() && exactly.in(normal) && bound != Bound::More)
    return has == needed            ? choosePolarity(Polarity::Yes, options)
           : needed == 1 && has > 2 ? choosePolarity(Polarity::No, options)
                                    : -1;
  // "Bilingual in English and Spanish" wants no second mother tongue.
  static const Phrases fluently{"bilingual in", "bilingue em", "bilingue en"};
  if (needed == 5 && !fluently.in(Normalize(question)) && languagesIn(question).size() < 2)
    return choosePolarity(has == 5 ? Polarity::Yes : Polarity::No, options);
  if (has >= needed || has > 2) return choosePolarity(Polarity::Yes, options);
  return has == 1 || !asked.empty() ? choosePolarity(Polarity::No, options) : -1;
}

// Such an option, or a plain no.
int chooseNone(const OptionTexts& options) {
  return onlyIndex(options, [](const std::string& normal, const std::string& option) {
    return saysNone(option) || normal == "no" || normal == "nao";
  });
}

int chooseLanguageLevel(std::string_view said, const OptionTexts& offered, std::string_view question) {
  if (const int i = chooseLabel(said, offered); i >= 0) return i;
  const std::string value = withLevelCodes(said);
  if (value == noLanguageLevel) return chooseNone(offered);
  OptionTexts options = offered;
  for (std::string& option : options) option = withLevelCodes(option);
  // "B1" and "B2" have one rank.
  if (const auto level = levelCode().find(value)) {
    const std::string own = text::lower((*level)[0]);
    int reached = -1;
    for (size_t i = 0; i < options.size(); ++i) {
      const Bound bound = boundOf(options[i]);
      const auto codes = levelCode().findAll(options[i]);
      for (const Match& other : codes)
        if (bound != Bound::Less && text::equalFold(other[0], own)) return int(i);
      if (codes.empty() || bound == Bound::None) continue;
      if ((own < text::lower(codes[0][0])) == (bound == Bound::Less))
        reached = int(i);
      else
        options[i].clear();
    }
    if (reached >= 0) return reached;
  }

  const std::set<int> ranks = profile::LanguageRanks(value);
  if (ranks.empty()) return ChooseOption(value, options);
  if (const int i = chooseRank(*ranks.rbegin(), levelsIn, options); i >= 0) return i;
  // "Professional; Native": who is fluent claims the one that he surely reaches.
  if (*ranks.rbegin() == 4)
    if (const int i = chooseRank(3, levelsIn, options); i >= 0) return i;
  return chooseFluency(value, options, question);
}

// A language's name on a form; as the profile writes it where another isn't known.
std::string languageIn(std::string_view language, Tongue tongue) {
  const auto own = languagesIn(language);
  if (own.size() != 1) return std::string(language);
  return std::string(tongue == Tongue::English      ? own[0]->english
                     : tongue == Tongue::Portuguese ? own[0]->portuguese
                                                    : own[0]->spanish);
}

// "Do you speak a language other than English?", "any other languages?": other than the form's own, and a foreign one
// than his.
std::vector<const Spoken*> leftOut(const Asked& asked) {
  static const Phrases beside{"other than", "besides", "apart from", "aside from", "in addition to", "beyond",
                              "alem de",    "alem do", "alem da",    "fora o",     "sem contar o",   "ademas del"},
      another{"other language",  "other languages", "another language", "additional languages",
              "second language", "outro idioma",    "outros idiomas",   "outra lingua",
              "outras linguas",  "segundo idioma",  "segunda lingua"},
      foreign{"foreign language",     "foreign languages",  "idioma estrangeiro",
              "idiomas estrangeiros", "lingua estrangeira", "linguas estrangeiras"};
  const std::string normal = Normalize(asked.question);
  if (beside.in(normal)) return languagesIn(asked.question);
  if (foreign.in(normal))
    for (const profile::Language& one : asked.profile().Languages)
      if (rankOf(one) == 5) return languagesIn(one.Name);
  if (!another.in(normal)) return {};
  return languagesIn(asked.tongue == Tongue::English      ? "English"
                     : asked.tongue == Tongue::Portuguese ? "Portuguese"
                                                          : "Spanish");
}

std::string speaksOthers(const Asked& asked, const std::vector<const Spoken*>& without) {
  static const Phrases speaks{"speak", "speaks", "fluent", "know", "fala", "falas", "fluente", "domina", "hablas"};
  if (without.empty() || !speaks.in(Normalize(asked.question))) return "";
  int best = 0;
  bool mother = false;  // who names his mother tongue has listed the others too
  for (const profile::Language& one : asked.profile().Languages) {
    mother |= rankOf(one) == 5;
    const auto named = languagesIn(one.Name);
    if (named.size() != 1 || std::ranges::find(without, named[0]) == without.end()) best = std::max(best, rankOf(one));
  }
  if (best > 1) return yesOrNo(asked, FactLanguages, true);
  return best == 0 && mother ? yesOrNo(asked, FactLanguages, false) : "";
}

// "Besides English, which language do you speak best?"
std::string bestOther(const Asked& asked, const std::vector<const Spoken*>& without) {
  std::vector<const Spoken*> best;
  int rank = 1;
  for (const profile::Language& one : asked.profile().Languages) {
    const auto named = languagesIn(one.Name);
    if (named.size() != 1 || std::ranges::find(without, named[0]) != without.end() || rankOf(one) < rank) continue;
    if (rankOf(one) > rank) best.clear();
    rank = rankOf(one);
    best.push_back(named[0]);
  }
  if (best.size() != 1) return "";
  return onlyOption(asked.control,
                    [&](const std::string&, const std::string& option) { return languagesIn(option) == best; });
}

// Every language that he speaks well enough, of those that are offered.
std::string languages(const Asked& asked) {
  const std::vector<const Spoken*> without = leftOut(asked);
  if (isYesOrNo(Labels(asked.control.Options))) return speaksOthers(asked, without);
  const auto counts = [&](const std::vector<const Spoken*>& named) {
    return named.size() != 1 || std::ranges::find(without, named[0]) == without.end();
  };
  static const Phrases fluency{"fluent", "fluently",    "fluency", "fluente",  "fluencia", "fluidez",
                               "well",   "confidently", "bem",     "business", "work",     "trabalho"};
  static const Phrases whatever{"any level", "whatever level", "whatever your level", "qualquer nivel",
                                "cualquier nivel"};
  const std::string normal = Normalize(asked.question);
  const int least = fluency.in(normal) && !HasPhrase(normal, "enough") ? 3 : whatever.in(Normalize(asked.all)) ? 1 : 2;
  std::vector<std::string> spoken;
  if (typesText(asked.control)) {
    for (const profile::Language& one : asked.profile().Languages) {
      const std::set<int> ranks = profile::LanguageRanks(one.Level);
      if (ranks.empty()) return "";
      if (*ranks.rbegin() >= least && counts(languagesIn(one.Name)))
        spoken.push_back(languageIn(one.Name, asked.tongue));
    }
    return text::join(spoken, ", ");
  }
  if (!asked.control.Multiple) return without.empty() ? "" : bestOther(asked, without);
  for (const Option& option : asked.control.Options) {
    const auto named = languagesIn(option.Label);
    const profile::Language* const known = named.size() == 1 ? spokenBy(asked.profile(), named[0]) : nullptr;
    if (!known || !counts(named)) continue;
    // "Basic English; Advanced English": the one of his level.
    OptionTexts levels;
    for (const Option& other : asked.control.Options)
      if (languagesIn(other.Label) == named) levels.push_back(other.Label);
    if (levels.size() > 1) {
      if (labelAt(levels, chooseLanguageLevel(known->Level, levels, "")) == option.Label)
        spoken.push_back(option.Label);
      continue;
    }
    const std::set<int> ranks = profile::LanguageRanks(known->Level);
    if (ranks.empty() || (least == 2 && *ranks.rbegin() == 1)) return "";  // nobody knows whether he would say so
    if (*ranks.rbegin() >= least) spoken.push_back(option.Label);
  }
  // "Spanish; French; Other" for who speaks Swedish
  const auto isOffered = [&](const profile::Language& one) {
    return std::ranges::any_of(asked.control.Options, [&](const Option& option) {
      return languagesIn(option.Label) == languagesIn(one.Name);
    });
  };
  for (const profile::Language& one : asked.profile().Languages)
    if (rankOf(one) >= least && counts(languagesIn(one.Name)) && !isOffered(one)) {
      const std::string rest =
          onlyOption(asked.control, [](const std::string& normal, const std::string&) { return isOther(normal); });
      if (!rest.empty()) spoken.push_back(rest);
      break;
    }
  return text::join(spoken, ", ");
}

// The one language that he grew up with. Who names two knows himself which is meant.
std::string nativeLanguage(const Asked& asked) {
  std::vector<const Spoken*> own;
  std::string_view written;
  for (const profile::Language& language : asked.profile().Languages) {
    if (!profile::LanguageRanks(language.Level).contains(5)) continue;
    if (!written.empty()) return "";
    written = language.Name;
    own = languagesIn(language.Name);
  }
  // One that no table has is called as he calls it.
  if (own.empty() && !written.empty())
    return asked.control.Options.empty()
               ? std::string(written)
               : labelAt(Labels(asked.control.Options), chooseLabel(written, Labels(asked.control.Options)));
  if (own.size() != 1) return "";
  if (asked.control.Options.empty()) return languageIn(own[0]->english, asked.tongue);
  if (std::string label = onlyOption(
          asked.control, [&](const std::string&, const std::string& label) { return languagesIn(label) == own; });
      !label.empty())
    return label;
  // "English; Another language"
  return onlyOption(asked.control, [&](const std::string& normal, const std::string& label) {
    return isOther(normal) && languagesIn(label).empty();
  });
}

// "Our office in Parma works in Italian. What is your level?" The one language that stands beside the question.
std::string thatLanguage(const Asked& asked) {
  const auto named = languagesIn(asked.beside);
  if (!languagesIn(asked.question).empty() || named.size() != 1 || negates(asked.beside, asked.tongue)) return "";
  const profile::Language* const spoken = spokenBy(asked.profile(), named[0]);
  if (!spoken || rankOf(*spoken) == 0) return "";
  if (asked.control.Options.empty()) return spoken->Level;
  const OptionTexts options = Labels(asked.control.Options);
  return labelAt(options, chooseLanguageLevel(spoken->Level, options, asked.all));
}

std::optional<std::string_view> learnLanguage(Given& given) {
  const std::string& language = given.held.about;
  const std::set<int> ranks = profile::LanguageRanks(given.value);
  // "Yes" is no level, and one of two languages none of each.
  if (language.empty() || ranks.empty() || languagesIn(given.label).size() > 1) return std::nullopt;
  // "Fluent or native" claims no more than fluent.
  std::string level = levelCode().findAll(withLevelCodes(given.value)).size() == 1
                          ? given.value
                          : std::string(languageLevels.at(size_t(*ranks.begin() - 1)));
  if (profile::Language* const known = given.profile.FindLanguage(language))
    known->Level = std::move(level);
  else
    given.profile.Languages.push_back({judge::TitleWords(language), std::move(level)});
  given.forget(answerKey(IntentLanguageLevel, "", {.about = language}));
  return LearnedProfile;
}

// How well one speaks, writes and understands, and what for.
constexpr std::string_view ability =
    R"(best describes consider can_you_use could_you_use do_your_job do_your_skills how_far_does_your high how_high
                    professional_use nota da_ao que_tal only_speaks who_only_speaks weekly view opinion on_this_scale
                    scale people call fair_to_say is_it_fair_to_say dizer ate_onde_vai use_it speak_it know_it
                    understand_it too skills skill learned lower_than below less_than abaixo_de inferior_a menor_que
                    rated self_rated explain instructions daily_work maneira de_maneira_fluente evaluate
                    feel_comfortable sais se_sai consider_yourself yourself everyday everyday_work technical
                    technical_documents precisamos_de alguem seu_caso is_that_you is_this_you with possess standard
                    overall assessment self estimate grade judge score comprehension comprehend follow handle express
                    expressing express_yourself negotiate negotiating discuss discussing chatting far go goes far_do
                    how_far even_if_its_zero if_its_zero even_if_its_none zero callers patients guests users visitors
                    in_person over_the_phone on_the_phone by_phone telephone video written_and_spoken that_language
                    this_language the_language that_tongue enough sufficient to_a_high_standard to_a_good_standard
                    fluent_speaker current_level present_level degree_of extent to_what_extent say put would_you_put
                    serve serving follow_a_meeting meeting_held_in everybody_speaks everyone_speaks if_you_speak
                    best_describes use_english_at_work use_spanish_at_work where grasp mastery capability capable
                    competence competency competencies competent proficiently speaks converse conversing communicates
                    lingua_inglesa lingua_espanhola competencia competencias capacidade habilidade habilidades nocao
                    nocoes compreensao compreende compreender entende entender entendimento expressao expressar oral
                    falada autoavaliacao auto_avaliacao avaliacao avalie avaliar classifique classificar usar utilizar
                    atender atende atendimento negociar apresentar participar acompanhar responder redigir relatorios
                    chamadas ligacoes telefonemas telefone emails vaga_pede vaga_exige vaga_requer pedimos exigimos
                    requeremos geral forma_fluente de_forma_fluente fluencia_em escala numa_escala de_0_a_5 de_0_a_10
                    de_1_a_10 scale_of_1_to_5 scale_of_1_to_10 de_1_a_5 conversacao_e_escrita juntas considere
                    ainda_que mesmo_que_seja_zero caso_fale se_falar se_houver quao bem_fala tao ate_que_ponto
                    em_que_medida consegues consegue dominar domine diria diriam classificarias avaliarias descreve
                    descreveria descreverias sabes entendes comunicas escreves les leitura_e_escrita
                    competencia_linguistica manejo manejas entiendes comprendes comprension expresion valora valoras
                    califica evalua)";

}  // namespace

std::vector<Subject> languageSubjects() {
  static const std::string names = [] {
    std::vector<std::string_view> names;
    for (const auto& [word, language] : languageWords()) names.push_back(word);
    return text::join(names, " ");
  }();
  const std::string abilities = fmt::format("{} {}", names, ability);
  // "Are you English?" asks for his nationality, "Are you English speaking?" doesn't.
  const auto each = [](std::string_view opening, std::string_view end) {
    std::string phrases;
    for (const auto& [word, language] : languageWords()) phrases += fmt::format(" {}{}{}", opening, word, end);
    return phrases + " ";
  };
  const std::string nationalities = each("are_you_", "") + each("voce_e_", "") + each("eres_", "");
  return {
      {.intent = IntentLanguageLevel,
       .key = "language_level",
       .holds = Holds::Language,
       .guesses = {{kind::anyButFile, text::replaceAll(names, " ", ", "), "",
                    "programming, programacao, programacion"}},
       .words =
           {.also = shared::open | shared::stated | shared::plain | shared::now,
            .own =
                keptForever(abilities + each("are_you_", "_speaking") +
                            R"(a1 a2 b1 b2 c1 c2 level levels proficiency proficient fluency fluent fluently how speak
                    first knowledge spoken written writing reading oral language languages skills skill rate basic
                    beginner elementary conversational intermediate upper advanced native bilingual business any read
                    setting environment context workplace communicate conversation conversations professionally
                    professional better assess self_assess rating understand describe cefr common_european_framework
                    framework reference above higher least domina nivel avalia como fluencia fluente proficiencia grau
                    conhecimento idioma sabe lingua fala escrita basico intermediario avancado nativo superior ou_mais
                    comunica conversa conhecimentos leitura no_minimo minimo se_considera profissional conversacao
                    quadro_europeu_comum_de_referencia quadro_europeu segundo conocimiento conocimientos lengua hablas
                    intermedio avanzado alto medio o_mejor o_mas al_menos hablar puedes consideras dominas
                    marco_comun_europeo_de_referencia profesional work teams meetings phone calls sie deutsch nein wie
                    ist como_anda would_you_say ingles_e espanhol_e good_enough comfortable_working_in working
                    confident happy_to_work_in consegue_trabalhar_em trabalhar trabajar speaker falante nativa materna
                    lead meeting take_part talk customers clients colleagues interview phone_call emails well_enough
                    good_enough_to_work_in both confidently mother your_english tongue reunioes entrevista manter
                    clientes capaz se_sente no_trabalho dia_a_dia official_language spend_a_working_day a_working_day
                    get_by do_you_get_by get_by_well ok hold_your_own team english_speaking in_an_english_speaking
                    place_your would_you_place strong_is how_strong present feel_in vira conta usa usa_ingles
                    sem_dificuldade permite_conversar fora estrangeiros trabalha_em seu_ingles_permite
                    without_difficulty help where_do_you_stand time equipe know do_you_know support office reports
                    english_speaking_office documentation documents texts communication like job quanto voce_sabe
                    would_you_judge much how_much_english chat ability their drivers hold master express_yourself_well
                    your_own documentacao tecnica tecnico tecnicos using suppliers vendor vendors partners partner
                    them deal do_your_daily_work do_your_work do_your_job comfortable_if were policies fornecedores
                    reached what_about does_your_english_have does_your_english in_english_held held documentos)"),
            .names =
                R"(english spanish portuguese french german italian dutch ingles espanhol espanol portugues frances
                    alemao aleman italiano bilingual bilingue)",
            .other = keptForever(
                nationalities + each("", "_clients") + each("", "_customers") + each("", "_colleagues") +
                each("", "_law") +
                R"(is_your_phone is_your_contract contrato passaporte passport references trabalho_atual emprego_atual
                    current_job present_job current_role present_role every_day daily have_you_given have_you_had
                    have_you_held have_you_taken have_you_written have_you_used do_you_take do_you_present
                    do_you_support do_you_talk do_you_chat do_you_lead do_you_handle do_you_negotiate
                    do_you_write_reports do_you_write_emails do_you_attend do_you_interview do_you_hold_meetings
                    do_you_discuss do_you_serve faz_reunioes atende_clientes exige requer pede precisa would_you_like
                    like_to interview_take gostaria how_much_of done_in present_team current_team equipe_atual
                    time_atual segunda_lingua segundo_idioma second_language does_your do_your)")},
       .value = languageLevel,
       .choose = chooseLanguageLevel,
       .learn = learnLanguage},
      {.intent = FactLanguages,
       .traits = trait::inProfile,
       .words = {.also = shared::stated | shared::plain | shared::some,
                 .own =
                     R"(language_do_you_speak_best language_do_you_know_best repair best strongest talk them guests
                    customers clients callers patients explain your_own_included included including
                    including_your_mother_tongue besides apart_from aside_from other_than in_addition_to beyond
                    another_language other_language other_languages second additional also else alem_de alem_do
                    alem_da fora_o outro outros outra outras segundo segunda estrangeiro estrangeira estrangeiras
                    little however_little ones learned learnt known every grew languages language tongues speak spoken
                    speaking fluent fluently know use understand communicate converse conversation conversations hold
                    skills skill proficient proficiency names worlds human foreign knowledge command master mastered
                    foreign_and_native native_and_foreign besides_your_own other_than_your_own whatever_level
                    whatever_your_level whatever_the_level list name mark all_the_languages business work how_well
                    confidently comfortable_in confident level nivel at_least well_enough idiomas idioma linguas
                    lingua fala falas falar falados fluente fluencia domina dominas dominar conhece conheces sabe
                    sabes conhecimento conhecimentos conversar conversa comunica comunicar entende usa liste lista
                    cite assinale marca mesmo_que_basico ainda_que_basico consegue consegues estrangeiros lenguas
                    hablas hablar con_fluidez conoces manejas cualquier_nivel)",
                 .needs = R"(language_other_than another_language other_language second_language foreign_language
                    language_besides outro_idioma outra_lingua segundo_idioma segunda_lingua idioma_estrangeiro
                    lingua_estrangeira idioma_alem lingua_alem every_language language_you_speak languages tongues
                    which_language_do which_language_can what_language_do what_language_can language_skills idiomas
                    linguas que_idioma_voce qual_idioma_voce lenguas)",
                 .other =
                     R"(preferred preferencia should prefer write_to programming native mother first does_your do_your
                    every_day daily todos_os_dias how_many coding quantos language_do your_language language_level
                    language_is level_of language_proficiency)"},
       .tell = languages},
      {.intent = FactThatLanguage,
       .traits = trait::inProfile,
       .words = {.also = shared::stated,
                 .own = keptForever(
                     abilities +
                     R"(level proficiency proficient fluency fluent fluently how well good much speak understand know
                    command knowledge language it use help them us customers clients callers colleagues comfortable
                    speaking working rate describe would could nivel fluencia fluente proficiencia dominio idioma
                    lingua fala falas falar domina entende entender conhecimento como avalia no_idioma consegue
                    consegues atender atende_los conversar comunicar)"),
                 .needs = R"(speak_it use_it know_it understand_it skills level proficiency fluent fluently fluency
                    that_language this_language the_language nivel fluencia fluente proficiencia idioma lingua)",
                 .other = "programming first native does_your do_your"},
       .tell = thatLanguage},
      {.intent = FactNativeLanguage,
       .traits = trait::inProfile,
       .words = {.also = shared::stated,
                 .own = R"(english_or english_or_another english_or_another_one ingles_ou_outra ingles_ou_outro home
                    another native language languages mother tongue tongues first speaker grow grew up raised
                    brought_up learn learnt learned child childhood primary speaking speak spoken best own did were
                    with so idioma lingua linguas materna materno nativo nativa primeira primeiro mae cresceu
                    cresceste falando a_falar fala falas melhor de_origem de_berco falante foi lengua primera primer
                    creciste hablando)",
                 .needs =
                     R"(learned_first learnt_first did_you_grow_up first_learn_to_speak learn_at_home your_native
                    speak_first grew_up_with native_language mother_tongue mother_tongues first_language native_tongue
                    native_speaker grow_up_speaking grew_up_speaking grow_up_with raised_speaking speak_best
                    own_language first_tongue primary_language language_is_your_first learn_first your_own_tongue
                    lingua_materna idioma_nativo lingua_nativa lingua_mae primeira_lingua primeiro_idioma
                    aprendeu_primeiro idioma_materno cresceu_falando fala_melhor falante_nativo lingua_de_origem
                    idioma_de_origem lengua_materna lengua_nativa primera_lengua)",
                 .other = "programming coding"},
       .tell = nativeLanguage},
  };
}

}  // namespace quillon::answers
