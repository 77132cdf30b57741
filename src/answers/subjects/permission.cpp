#include <algorithm>

#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/learning_internal.h"
#include "answers/options_internal.h"
#include "answers/permission_internal.h"
#include "answers/reading_internal.h"
#include "answers/subjects_internal.h"
#include "answers/wording.h"
#include "base/phrases.h"
#include "base/text.h"
#include "judge/countries.h"
#include "judge/places.h"
#include "profile/answer_keys.h"

// Where he may work, and of which country he is a citizen.
namespace quillon::answers {
namespace {

struct People {
  std::string_view country;
  std::string_view names[3];  // in the order of Tongue, as "nationality" wants them
  std::string_view others;    // normalised
};
constexpr People peoples[]{
    {"br", {"Brazilian", "Brasileira", "Brasileña"}, "brasileiro brasileno"},
    {"us", {"American", "Americana", "Estadounidense"}, "americano estadunidense"},
    {"es", {"Spanish", "Espanhola", "Española"}, "espanhol espanol"},
    {"pt", {"Portuguese", "Portuguesa", "Portuguesa"}, "portugues"},
    {"de", {"German", "Alemã", "Alemana"}, "alemao aleman"},
    {"fr", {"French", "Francesa", "Francesa"}, "frances"},
    {"it", {"Italian", "Italiana", "Italiana"}, "italiano"},
    {"gb", {"British", "Britânica", "Británica"}, "britanico"},
    {"ie", {"Irish", "Irlandesa", "Irlandesa"}, "irlandes"},
    {"nl", {"Dutch", "Holandesa", "Neerlandesa"}, "holandes neerlandes"},
    {"pl", {"Polish", "Polonesa", "Polaca"}, "polones polaco"},
    {"ro", {"Romanian", "Romena", "Rumana"}, "romeno rumano"},
    {"ca", {"Canadian", "Canadense", "Canadiense"}, ""},
    {"mx", {"Mexican", "Mexicana", "Mexicana"}, "mexicano"},
    {"ar", {"Argentinian", "Argentina", "Argentina"}, "argentine argentino"},
    {"co", {"Colombian", "Colombiana", "Colombiana"}, "colombiano"},
    {"cl", {"Chilean", "Chilena", "Chilena"}, "chileno"},
    {"pe", {"Peruvian", "Peruana", "Peruana"}, "peruano"},
    {"uy", {"Uruguayan", "Uruguaia", "Uruguaya"}, "uruguaio uruguayo"},
    {"ve", {"Venezuelan", "Venezuelana", "Venezolana"}, "venezuelano venezolano"},
    {"in", {"Indian", "Indiana", "India"}, "indiano indio"},
    {"au", {"Australian", "Australiana", "Australiana"}, "australiano"},
};

// The countries whose people a text names, of what isn't a country's name itself: "Argentina".
std::vector<std::string> peoplesIn(std::string_view normal) {
  std::vector<std::string> found;
  for (const People& people : peoples) {
    const auto named = [&](std::string_view name) {
      const std::string word = Normalize(name);
      return word.size() > 3 && word != judge::CountryName(people.country) && HasPhrase(normal, word);
    };
    if (std::ranges::any_of(people.names, named) || std::ranges::any_of(text::fields(people.others), named))
      found.emplace_back(people.country);
  }
  return found;
}

// "Brasileira", "Sou brasileira e italiana": a text that names peoples and says nothing else.
bool isNationality(std::string_view normal) {
  static const Phrases around{"sou", "soy", "i am", "im", "a",   "nato", "nata", "nativo", "nativa",
                              "i",   "am",  "e",    "y",  "and", "yes",  "sim",  "si"};
  std::string rest = fmt::format(" {} ", normal);
  const auto drop = [&](std::string_view name) {
    rest = text::replaceAll(rest, fmt::format(" {} ", Normalize(name)), "  ");
  };
  for (const People& people : peoples) {
    for (const std::string_view name : people.names) drop(name);
    for (const std::string_view name : text::fields(people.others)) drop(name);
  }
  return !peoplesIn(normal).empty() &&
         std::ranges::all_of(text::fields(rest), [](std::string_view word) { return around.of(word) != 0; });
}

bool inUnion(std::string_view country) { return judge::RegionHas("eu", judge::CountryName(country)); }

// Citizens of these may work in all of them.
bool movesFreely(std::string_view country) {
  return inUnion(country) || country == "no" || country == "is" || country == "li" || country == "ch";
}

// Whether a citizen may work in a country; nothing when nobody but he can tell.
std::optional<bool> mayWork(const Citizenship& citizen, std::string_view country) {
  const auto from = [&](const std::string& own) {
    return own == country || (movesFreely(own) && movesFreely(country)) || (own == "ie" && country == "gb") ||
           (own == "gb" && country == "ie");
  };
  if (std::ranges::any_of(citizen.countries, from) || (citizen.european && movesFreely(country))) return true;
  return citizen.onlyThere && !citizen.unknown() ? std::optional(false) : std::nullopt;
}

// The same for a question of a form. Who names his citizenship and no other right most likely needs a visa elsewhere:
// that is assumed, and he decides whether it stands.
struct Right {
  bool may = false, assumed = false;
  std::string_view source() const { return assumed ? fromDefaults : fromProfile; }
};
std::optional<Right> rightIn(const Asked& asked, std::string_view country) {
  const Citizenship citizen = citizenshipOf(asked.candidate());
  if (country.empty()) return std::nullopt;
  if (const auto may = mayWork(citizen, country)) return Right{*may};
  const bool named = !citizen.unknown() && !citizen.more && country != asked.candidate().homeCountry;
  return named && asked.control.Required ? std::optional(Right{false, true}) : std::nullopt;
}

// ---- which kind of permission -------------------------------------------------------------------------------------

bool namesUnion(std::string_view text) {
  static const Phrases union_{"european union", "union europea", "uniao europeia", "eu citizen", "eu passport",
                              "european",       "europeu",       "europeia",       "europeo",    "europea"};
  return union_.in(Normalize(withoutCodes(text))) != 0;
}

// The option that tells by which right he works there: "Citizen", "Permanent resident", "On a visa", "Not yet". Where
// the question is whether he needs a sponsor, the no before "I am a citizen" answers it and denies nothing.
Value kindOfRight(const Asked& asked, bool sponsorship) {
  const std::string& country = asked.held.country;
  const Citizenship citizen = citizenshipOf(asked.candidate());
  const auto right = rightIn(asked, country);
  if (!right || asked.control.Options.size() < 3) return {};
  static const Phrases byBirth{"citizen",       "citizens",     "citizenship", "national",   "nationals", "nationality",
                               "cidadao",       "cidada",       "cidadania",   "ciudadano",  "ciudadana", "ciudadania",
                               "nacionalidade", "nacionalidad", "passport",    "passaporte", "pasaporte"},
      unbound{"without restrictions", "without restriction", "without any restrictions", "unrestricted",
              "sem restricoes",       "sem restricao",       "sin restricciones",        "any employer",
              "qualquer empregador",  "cualquier empleador"},
      needs{"need", "needed", "require", "required", "preciso", "necessito", "necesito"},
      notYet{"no", "not", "nothing", "none", "need", "nao", "ainda nao", "todavia no", "sin", "sem"};
  // "Yes, now; Yes, later; No" are no kinds of permission.
  const auto tellsKind = [&](const Option& option) {
    const std::string normal = Normalize(option.Label);
    return byBirth.in(normal) || unbound.in(normal) || !peoplesIn(normal).empty();
  };
  if (std::ranges::none_of(asked.control.Options, tellsKind)) return {};
  const std::string kind = onlyOption(asked.control, [&](const std::string& whole, const std::string& label) {
    const std::string normal(sponsorship ? text::withoutPrefix(text::withoutPrefix(whole, "no "), "nao ") : whole);
    const std::vector<std::string> named = peoplesIn(normal);
    const bool born = byBirth.in(normal) || !named.empty();
    if (!right->may)
      return !born && (sponsorship ? needs.in(whole) && PolarityOf(whole) != Polarity::No : notYet.in(normal) != 0);
    if (unbound.in(normal)) return !notYet.in(normal);
    if (!born || notYet.in(normal)) return false;
    const auto own = [&](const std::string& one) { return std::ranges::find(named, one) != named.end(); };
    if (std::ranges::any_of(citizen.countries, own)) return true;
    if (namesUnion(label)) return citizen.european || std::ranges::any_of(citizen.countries, inUnion);
    return named.empty() && std::ranges::find(citizen.countries, country) != citizen.countries.end();
  });
  return answer(kind, right->source());
}

// Of the places that are offered, those where he needs nobody's permission.
std::string mayWorkIn(const Asked& asked) {
  const Citizenship citizen = citizenshipOf(asked.candidate());
  std::vector<std::string> places;
  if (!asked.control.Multiple) return "";
  for (const Option& option : asked.control.Options) {
    const bool european = citizen.european || std::ranges::any_of(citizen.countries, inUnion);
    const std::string country = judge::TextCountry(withoutCodes(option.Label));
    const bool may = country.empty() ? european && namesUnion(option.Label) : mayWork(citizen, country) == true;
    if (may) places.push_back(option.Label);
  }
  return text::join(places, ", ");
}

// ---- yes or no ----------------------------------------------------------------------------------------------------

// "For any employer, without restriction": who has a visa is bound to one.
bool wantsFreedom(std::string_view question) {
  static const Phrases free{"any employer",
                            "unrestricted",
                            "without restriction",
                            "without restrictions",
                            "without any restriction",
                            "without any restrictions",
                            "sem restricao",
                            "sem restricoes",
                            "sin restriccion",
                            "sin restricciones",
                            "qualquer empregador",
                            "cualquier empleador"};
  return free.in(Normalize(question)) != 0;
}

Value permission(const Asked& asked, std::string_view intent) {
  const Known& known = asked.known;
  const bool authorised = intent == IntentWorkAuthorization;
  if (Value kind = kindOfRight(asked, !authorised)) return kind;
  const std::string& country = asked.held.country;
  const Citizenship citizen = citizenshipOf(known.candidate);
  const auto yes = [&](bool may, std::string_view source = fromProfile) {
    return answer(may == authorised ? "Yes" : "No", source);
  };
  // "The German labour market" is Germany's.
  const bool named = !labelCountry(asked.question, known.candidate.homeCountry).empty() ||
                     (!country.empty() && countryOfPeople(asked.question) == country);
  if (!named && namesPlace(asked.question)) {
    const bool european = citizen.european || std::ranges::any_of(citizen.countries, inUnion);
    return european && namesUnion(asked.question) ? yes(true) : Value();
  }
  if (country.empty()) return known.told(intent, asked.held);
  // "Can you work in Austin?" may ask for his time or his way there.
  static const Phrases law{
      "legal",         "legally",    "lawfully",      "right",         "permission",  "permit",      "permitted",
      "authorized",    "authorised", "authorization", "authorisation", "eligible",    "entitled",    "allowed",
      "visa",          "sponsor",    "sponsorship",   "sponsored",     "sponsors",    "autorizado",  "autorizada",
      "autorizacao",   "permissao",  "direito",       "visto",         "patrocinio",  "permiso",     "derecho",
      "autorizacion",  "visado",     "legalmente",    "documentacao",  "impedimento", "law",         "laws",
      "papers",        "documents",  "paperwork",     "immigration",   "eligibility", "entitlement", "citizen",
      "citizenship",   "passport",   "documentos",    "legais",        "legislacao",  "cidadania",   "cidadao",
      "nacionalidade", "regular",    "rights",        "authorities",   "residence",   "residencia"};
  // And "Can you work on your own?" is about neither.
  const bool said = law.in(Normalize(asked.all)) != 0;
  const std::string spelled = withoutCodes(asked.question);
  if (!said && (!namesPlace(asked.all) || judge::NamesTown(spelled) || judge::NamesPartOfCountry(spelled))) return {};
  Value value = known.told(intent, {.country = country});
  const auto may = mayWork(citizen, country);
  if (!value && country == known.candidate.homeCountry) {
    value = answer(known.candidate.byDefault(subjectNamed(intent)->key), fromProfile);
    // "Brasileira" says it, but fits no option.
    if (value && authorised && may == true && polarityOf(value) != Polarity::Yes) value.Text = "Yes";
  }
  if (const auto right = rightIn(asked, country); !value && right) value = yes(right->may, right->source());
  if (!authorised || may == true || !wantsFreedom(asked.question) || polarityOf(value) == Polarity::No) return value;
  const Value sponsored = permission(asked, IntentSponsorship);
  static const Phrases bound{"visa", "visto", "visado", "h1b", "h 1b", "l 1", "opt", "cpt", "tn", "permit", "permiso"};
  if (polarityOf(sponsored) == Polarity::Yes || bound.in(Normalize(known.profile().Preferences.WorkAuthorization)))
    return answer("No", fromProfile);
  return polarityOf(value) == Polarity::Yes && polarityOf(sponsored) == Polarity::No ? value : Value();
}

Value withoutSponsorship(const Asked& asked) {
  if (asked.held.country.empty())
    if (Value value = asked.known.told(IntentAuthorizedWithoutSponsorship, asked.held)) return value;
  // Who needs a permit and has one doesn't work without it.
  static const Phrases sponsor{"sponsor", "sponsorship", "sponsored", "patrocinio",
                               "support", "help",        "ajuda",     "ayuda"};
  if (!sponsor.in(Normalize(asked.question)))
    if (const auto right = rightIn(asked, asked.held.country); !right || !right->may)
      return right ? answer("No", right->source()) : Value();
  const Value authorised = permission(asked, IntentWorkAuthorization), sponsored = permission(asked, IntentSponsorship);
  if (polarityOf(sponsored) == Polarity::Yes || polarityOf(authorised) == Polarity::No)
    return answer("No", sponsored ? sponsored.Source : authorised.Source);
  if (polarityOf(authorised) == Polarity::Yes && polarityOf(sponsored) == Polarity::No)
    return answer("Yes", authorised.Source);
  return {};
}

// ---- citizenship --------------------------------------------------------------------------------------------------

std::string nationality(const Asked& asked) {
  static const Phrases countryWords{"country", "pais"};
  const bool country = countryWords.in(Normalize(asked.question)) != 0;
  if (const Value told = asked.known.told(FactNationality); told && typesText(asked.control) && !country)
    return told.Text;
  const std::vector<std::string> countries = citizenshipOf(asked.candidate()).countries;
  if (countries.empty()) return "";
  if (!asked.control.Options.empty())
    return countries.size() > 1 ? ""
                                : onlyOption(asked.control, [&](const std::string& normal, const std::string& label) {
                                    return text::fields(normal).size() < 5 && countryOfPeople(label) == countries[0];
                                  });
  std::vector<std::string> names;
  for (const std::string& one : countries) {
    const auto people = std::ranges::find(peoples, one, &People::country);
    names.push_back(country || people == std::end(peoples) ? countryIn(one, asked.tongue)
                                                           : std::string(people->names[size_t(asked.tongue)]));
  }
  const std::string_view both = asked.tongue == Tongue::English   ? " and "
                                : asked.tongue == Tongue::Spanish ? " y "
                                                                  : " e ";
  for (size_t i = 1; i < names.size(); ++i)
    if (asked.tongue != Tongue::English) names[i] = text::lower(names[i]);
  return text::join(names, both);
}

// "Are you a U.S. citizen or permanent resident?" Who needs no permission to work somewhere may be one without saying.
Value citizen(const Asked& asked) {
  const auto said = [&](bool yes, std::string_view source = fromProfile) {
    return answer(yesOrNo(asked, FactCitizen, yes), source);
  };
  const Citizenship own = citizenshipOf(asked.candidate());
  const std::string named = countryOfPeople(asked.question);
  if (own.unknown()) return {};
  // "Are you a foreigner?" A citizen of the job's country isn't one.
  static const Phrases foreign{"foreigner",   "foreign national", "estrangeiro",
                               "estrangeira", "extranjero",       "extranjera"};
  if (foreign.in(Normalize(asked.question)))
    return std::ranges::find(own.countries, asked.held.country) != own.countries.end() ? said(false) : Value();
  // Who needs a visa everywhere else has no other passport.
  if (own.onlyThere && !named.empty() && mayWork(own, named) == false) return said(false);
  // Who names his citizenship has most likely no other; he decides whether that stands.
  const auto otherwise = [&] { return asked.control.Required && !own.more ? said(false, fromDefaults) : Value(); };
  const auto refused = [&](auto&& there) {
    return std::ranges::any_of(asked.profile().Answers, [&](const profile::Answer& answer) {
      const auto [key, country] = profile::SplitScopedKey(answer.Key);
      return key == subjectNamed(IntentWorkAuthorization)->key && there(country) &&
             PolarityOf(Normalize(answer.Text)) == Polarity::No;
    });
  };
  if (named.empty() && namesUnion(asked.question)) {
    if (own.european || std::ranges::any_of(own.countries, inUnion)) return said(true);
    // Who may not work in one of its countries is no citizen of it.
    return refused(inUnion) ? said(false) : otherwise();
  }
  if (named.empty()) return {};
  // "An Irish or other EU passport"
  static const Phrases another{"or other", "or another",  "or any other", "ou outra",
                               "ou outro", "ou de outro", "u otro"};
  if (another.in(Normalize(asked.question)) && namesUnion(asked.question) &&
      (own.european || std::ranges::any_of(own.countries, inUnion)))
    return said(true);
  if (std::ranges::find(own.countries, named) != own.countries.end()) return said(true);
  return refused([&](std::string_view country) { return country == named; }) ? said(false) : otherwise();
}

// ---- learning -----------------------------------------------------------------------------------------------------

std::optional<std::string_view> learnPermission(Given& given) {
  const std::string value = given.direct();
  const Polarity polarity = PolarityOf(Normalize(value));
  if (polarity != Polarity::Yes && polarity != Polarity::No) return std::nullopt;
  const bool yes = polarity == Polarity::Yes, plain = text::fields(Normalize(value)).size() == 1;
  // What he says beside the yes may be the kind that another form wants.
  const std::string text = plain ? (yes ? "Yes" : "No") : value;
  const bool home = given.held.country == HomeCountry(given.profile);
  profile::Preferences& wishes = given.profile.Preferences;
  const bool stated = !text::isBlank(wishes.WorkAuthorization);
  if (!given.held.country.empty() && home) {
    // A no is no authorisation: stated in the profile it would also mean that no visa is needed.
    if (given.intent == IntentWorkAuthorization && !stated && yes) {
      wishes.WorkAuthorization = value;
      return LearnedProfile;
    }
    if (given.intent == IntentSponsorship && stated) {
      wishes.NeedsSponsorship = yes;
      given.forget(answerKey(given.intent, "", given.held));
      return LearnedProfile;
    }
  }
  if (given.held == Held()) return NotLearned;
  return given.save(given.intent, given.held, text);
}

std::optional<std::string_view> learnWithoutSponsorship(Given& given) {
  const Polarity polarity = PolarityOf(Normalize(given.direct()));
  if (given.held == Held()) return NotLearned;
  if (polarity == Polarity::Yes) {
    given.save(IntentWorkAuthorization, given.held, "Yes");
    return given.save(IntentSponsorship, given.held, "No");
  }
  if (polarity != Polarity::No) return std::nullopt;
  // Who can't work there without a sponsor needs one.
  if (!given.held.country.empty()) return given.save(IntentSponsorship, given.held, "Yes");
  return given.save(given.intent, given.held, "No");
}

}  // namespace

std::string countryOfPeople(std::string_view text) {
  const std::string spelled = text::replaceAll(withoutCodes(text), "European Union", " ");
  std::string found = judge::TextCountry(spelled);
  for (const std::string& country : peoplesIn(Normalize(spelled))) {
    if (!found.empty() && found != country) return "";
    found = country;
  }
  return found;
}

Citizenship citizenshipOf(std::string_view said) {
  static const Phrases citizen{"citizen",       "citizenship",  "national",  "nationality", "cidadao",
                               "cidada",        "cidadania",    "ciudadano", "ciudadana",   "ciudadania",
                               "nacionalidade", "nacionalidad", "passport",  "passaporte",  "pasaporte"},
      another{"resident", "residente",      "visa",    "card", "visto",   "visado", "permit",
              "permiso",  "naturalization", "husband", "wife", "applied", "pending"},
      unsure{"not", "no", "nao", "or", "ou"}, needs{"need", "require", "preciso", "necessito", "necesito", "requiero"},
      elsewhere{"other country", "other countries", "anywhere else", "everywhere else", "outro pais",
                "outros paises", "otro pais",       "otros paises",  "outside"};
  Citizenship found;
  std::vector<std::string> mentioned;
  for (const std::string_view clause : text::splitWhere(
           said, [](char32_t c) { return std::u32string_view(U",;:.()\n").find(c) != std::u32string_view::npos; })) {
    const std::string normal = Normalize(withoutCodes(clause));
    if (another.in(normal)) {
      if (!needs.in(normal)) return {};
      found.onlyThere |= elsewhere.in(normal) != 0 && !unsure.in(normal);
      continue;
    }
    const bool stated = citizen.in(normal) != 0;
    std::ranges::move(peoplesIn(normal), std::back_inserter(mentioned));
    if (std::string country = judge::TextCountry(withoutCodes(clause)); !country.empty())
      mentioned.push_back(std::move(country));
    if ((!stated && !isNationality(normal)) || unsure.in(normal)) continue;
    found.european |= namesUnion(clause);
    std::vector<std::string> countries = peoplesIn(normal);
    if (stated && countries.empty())
      if (std::string named = countryOfPeople(clause); !named.empty()) countries.push_back(std::move(named));
    for (std::string& country : countries)
      if (std::ranges::find(found.countries, country) == found.countries.end())
        found.countries.push_back(std::move(country));
  }
  found.more = std::ranges::any_of(mentioned, [&](const std::string& country) {
    return std::ranges::find(found.countries, country) == found.countries.end();
  });
  return found;
}

Citizenship citizenshipOf(const Candidate& candidate) {
  Citizenship stated = citizenshipOf(candidate.profile.Preferences.WorkAuthorization);
  if (const std::string* const told = candidate.told(FactNationality, {}))
    if (const Citizenship nationality = citizenshipOf(*told); !nationality.unknown() && stated.unknown())
      stated.countries = nationality.countries;
  return stated;
}

std::vector<Subject> permissionSubjects() {
  return {
      {.intent = IntentAuthorizedWithoutSponsorship,
       .holds = Holds::Country,
       .traits = trait::onlyHis,
       .guesses =
           {{kind::anyButFile,
             "without further permission, "
             "without sponsoring, "
             "without+permit, without any visa, without a sponsor, sem precisar+visto, sem+patrocinador, no visa "
             "needed, "
             "without+sponsorship, sin+visado, sin+visa, sem+visto, without+sponsor, without+visa, sem+patrocinio, "
             "sin+patrocinio, "
             "without+visa help, without+visa support"}},
       .words = {.also = shared::plain | shared::now | shared::places | shared::permission | shared::employer |
                         shared::closed | shared::some,
                 .own = R"(without without_sponsorship without_the_need requiring_sponsorship sem sem_necessidade sin
                    necesidad sin_necesidad any_visa_help any_visa_support visa_help visa_support help an_employer
                    from_an_employer sem_ajuda sin_ayuda do_so without_a_sponsor needing a_visa_sponsor visa_sponsor
                    needing_a_visa a_visa without_a_visa without_visa with_no_need work_permit company_help
                    sem_visto sin_visado with_no_sponsorship no_sponsorship without_a_permit free_to_work
                    without_us_sponsoring without_the_company_sponsoring without_a_company_sponsoring
                    without_anyone_sponsoring without_needing sem_precisar sem_precisares sem_precisar_de sem_que
                    without_our_help without_help without_being_sponsored will_not_need_sponsorship will_not_need
                    and_will_not_need do_not_need and_do_not_need will_not_require and_will_not_require wont_need
                    and_wont_need any_visa without_any_visa a_permit requiring requires_no no_visa visa_free
                    work_without_a_visa on_your_own_right without_waiting_for_a_permit without_waiting_for_a_visa
                    without_waiting comecar_a_trabalhar comecar iniciar without_sponsoring
                    without_sponsoring_anything sponsoring assinar_um_contrato_de_trabalho contrato hire_you
                    without_further_permission without_permission further)",
                 .names =
                     R"(no_sponsorship without_sponsorship without_a_permit without_a_visa without_a_work_permit
                    sem_visto sin_visado without_us_sponsoring without_the_company_sponsoring
                    without_a_company_sponsoring without_anyone_sponsoring without_being_sponsored and_will_not_need
                    and_do_not_need and_will_not_require and_wont_need sem_precisares sem_precisar without_any_visa
                    without_needing_a_permit without_needing_a_visa without_waiting_for_a_permit
                    without_waiting_for_a_visa without_sponsoring without_further_permission)"},
       .value = withoutSponsorship,
       .learn = learnWithoutSponsorship},
      {.intent = IntentSponsorship,
       .key = "needs_sponsorship",
       .holds = Holds::Country,
       .traits = trait::onlyHis,
       .guesses =
           {{kind::anyButFile,
             "employment+visa, pay for a visa, who sponsors, visa if, "
             "transfer your h 1b, transfer+h1b, support+authorization, seeking+sponsorship, "
             "permit+necessary, permit+needed, visa+necessary, visa process, visa costs, need permission, must you "
             "hold+permit, involved+visa, sponsored for, "
             "arrange a visa, visa that we sponsor, visa from us, stay require, want us to sponsor, rely on visa, "
             "permit from us, visa+condition, permit+before, visa+before, visa first, need a visa first, "
             "work permit+get you, employment permit+need, permit+on your behalf, employment permit, visto+trabalhar "
             "connosco, tratar de+visto, autorizacao+contratar, exige+autorizacao, teriamos+visto, permit+hinge, "
             "visa+hinge, permit for you, visa for you, "
             "need+visa, visa+needed, work visa+need, visa assistance, petition, sponsorship required, immigration "
             "paperwork, employing you+visa, visa+required, "
             "sponsorship, sponsor, sponsored, visa+require, visa+requires, visa+need, patrocinio, precisa de visto, "
             "necessita de visto, precisara de visto, necesita visa, necesitas visa, necesitara visa, requiere visa, "
             "requieres visa, patrocine, patrocinar, visto+precisa, visto+preciso, visado+necesito, visa+necesito, "
             "visto+precisaria, visto+precisara, visto+precisar, "
             "visto+necessita, "
             "visado+necesitas, visado+necesitaras, visado+necesita, visado+necesitara, visado+requieres, "
             "necesitas+permiso de trabajo, gestione+permiso de trabajo, visa+sponsoring, "
             "visa+apply, visa+behalf, permit+behalf, permit+apply, unless+sponsors, sponsors, sponsoring, "
             "visa+help+need, visa+support+need, "
             "need+work permit, need+a permit, require+work permit, immigration+support, immigration+help, visa "
             "petition, immigration sponsorship, visa+arrange, visa+sponsor, precisa+visto, preciso+visto, "
             "necesitas+visado"}},
       .words = {.also = shared::plain | shared::now | shared::places | shared::permission | shared::employer |
                         shared::closed | shared::some,
                 .own =
                     R"(restriction restrictions o_1 o1 e_3 l_1 j_1 f_1 opt cpt stem including immigration_related
                    immigration_support visa_support visa_related or_will_you_ever will_you_ever immigration_case
                    restricao restricoes restriccion restricciones behalf employers_sponsor unless unable
                    unable_to_work_in unless_an_employer_sponsors unless_we_sponsor_you sponsors help support
                    from_us from_an_employer unable_to_work em_seu_nome pela_empresa en_tu_nombre file petition
                    file_a_visa_petition immigration_petition immigration_help immigration_sponsorship_support
                    support_from_us assistance help_from_us assist organise organize pay_for transfer renewal renew
                    h1b_transfer our_help our_support company_support work_visa work_permit a_work_permit
                    residence_permit paperwork ajuda_da_empresa processo_de_visto ayuda_de_la_empresa depend depends
                    get_you is_something would_you_need depende pedir um_visto precisariamos is_a_visa_needed
                    needed_for_you to_need in_the_next_few_years next_few_years blue_card green_card
                    apply_for_a_blue_card gestionemos un_visado_para_ti tramitemos que_gestionemos necessario
                    providenciarmos autorizacao_de_residencia autorizacao_de_trabalho rely relying rely_on count_on
                    us_for depend_on sponsor_you file_paperwork paperwork_so so have_to_arrange before could_start
                    to_take_this_job precisaremos teremos tratar_de needing other or_other visa_assistance
                    authorities immigration_authorities keep_working start_or_keep take_you_on take_on employ_you
                    would_employing_you hire_you would_hiring_you hiring you_depend in_need_of in_need visa_process
                    apply_for_one employment_based involvement step_in work_visa_or_permit have_to_sponsor
                    to_sponsor_you sponsor_a_visa visa_for_you dependent_on tied_to dependeria seria_preciso
                    solicitar_um_visto tirar visto_patrocinado patrocinador do_you_need_one is_it_needed
                    would_you_need_it cant_offer cannot_offer can_not_offer dont_offer do_not_offer unable_to_offer
                    not_able_to_offer for_this_role get_you_a get_one hinge_on hinges_on employment_permit a_need
                    is_there_a_need need_for_us for_us_to on_your_part teriamos algum_visto exige exigiria implica
                    implicaria seria_preciso_pedir contratar_voce o_contratar a_contratar o_a_contratar
                    sua_contratacao_exige contratar_lo contrata_lo contrata_lo_a com_visto por_si por_nossa_parte
                    a_nossa_ajuda depender_de must before_you_can_join before_you_can_start only with_a_visa
                    that_we_sponsor a_visa_from_us your_stay stay_in any_stage at_any_stage need_a_visa_first
                    get_a_visa obter_visto tirar_visto obter antes_de necessary must_you_hold involved get_involved
                    get_involved_in wed_have_to costs visa_costs come_with there_come_a_time when_you_need time_when
                    cuide_do h_1b obtain_work_authorization to_obtain who employer_who looking_for have_to_pay_for
                    if_it_hires_you rest_on hires if_it visa_application by_us without_sponsoring
                    sponsoring_anything necessitar vai_necessitar_de_autorizacao_de_trabalho
                    vai_precisar_de_autorizacao)",
                 .names =
                     R"(sponsor sponsors sponsorship sponsored sponsoring need_a_visa need_a_permit
                    need_a_work_permit get_a_work_permit get_you_a_visa get_you_a_permit depend depends depende
                    patrocinio patrocinar pedir_um_visto visto_de_trabalho necesitas_visado blue_card visa_needed
                    gestionemos tramitemos providenciarmos necessita_de_autorizacao precisa_de_autorizacao rely
                    relying visa_or_permit our_help precisaremos tratar_de precisa_de_algum petition visa_assistance
                    in_need_of_visa need_visa require_a_visa need_a_work_visa require_a_work_visa visa_paperwork
                    immigration_support immigration_paperwork precisa_de_visto precisaria_de_visto would_you_need_it
                    employment_permit get_you_a_work_permit teriamos_de_tratar algum_visto exige_autorizacao
                    exige_visto hinge pedir_uma_autorizacao would_we_have_to_get visa_from_us arrange_a_visa
                    get_a_visa permit_from_us permit_paperwork paperwork_from_us paperwork_so permit_necessary
                    permit_needed visa_necessary need_permission must_you_hold necessary_for_you transfer_your
                    support_to_obtain employment_here_rest rest_on_a_visa pay_for_a_visa necessitar_de_autorizacao
                    precisar_de_autorizacao)",
                 .turns = R"(free_from free_of independent_of)",
                 .other = R"(are_you_authorized are_you_legally are_you_currently are_you_eligible are_you_entitled
                    do_you_have_the_right do_you_have_authorization do_you_have_a_valid tem_autorizacao
                    possui_autorizacao tem_permissao possui_permissao tienes_permiso tienes_autorizacion cuentas_con
                    have_a_work_permit have_a_permit current_visa have_you_been been_sponsored you_sponsor you_pay
                    yourself can_you_start could_you_start)"},
       .value = [](const Asked& asked) { return permission(asked, IntentSponsorship); },
       .learn = learnPermission},
      {.intent = IntentWorkAuthorization,
       .key = "work_authorization",
       .holds = Holds::Country,
       .traits = trait::onlyHis,
       .guesses =
           {{kind::anyButFile,
             "right to take up, "
             "autorizacao+contratado, allowed to start work, "
             "right to be employed, permission thats needed, "
             "clear to work, "
             "employment contract+put, free to accept, papeis+trabalhar, law+hiring, "
             "payroll+legally, position to take up employment, registrado+carteira, nacionalidade brasileira, take up "
             "employment, visto+ou nacionalidade, "
             "freedom of movement, breaking the law, paperwork+start, papers+start, hire you without breaking, "
             "legally+work, law let, law+work, immigration steps, labour market, labor market, residence title, "
             "everything you need to work, nothing stands, documentacao permite, legislacao permite, requisitos "
             "legais, trabalhe no, access to+labour, "
             "legal reasons, reasons+work, barred, immigration rules, proof+eligibility, employ you, lawfully employ, "
             "legally speaking, papers in order, legal right, residir e trabalhar, contratado+sem mais, "
             "territorio+trabalhar, may you work in, work legally, legalmente, "
             "working rights, permission+work, documents+work, papers+work, employment+legally, eligible+employment, "
             "eligibility+employment, free to work, free to take up, cleared to work,  legal hurdle, lawfully "
             "entitled, legalmente+exercer, documentos+trabalhar, situacao regular+trabalhar, condicoes legais, "
             "apto+trabalhar legalmente, regularizado+trabalhar, entitled+employment, work status, permitted+employed, "
             "authorized to work, authorised to work, authorization to work, authorisation to work, work "
             "authorization, "
             "work authorisation, right to work, entitled to work, eligible to work, eligibility to work, legally "
             "authorized, "
             "legally authorised, legally eligible, work permit, autorizacao de trabalho, autorizacao para trabalhar, "
             "autorizacao+trabalhar, autorizacion+trabajar, permiso+trabajar, permissao+trabalhar, "
             "autorizado a trabalhar, autorizada a trabalhar, permissao de trabalho, permissao para trabalhar, "
             "direito de trabalhar, autorizado para trabajar, autorizada para trabajar, permiso de trabajo, "
             "permiso para trabajar, derecho a trabajar, autorizacion para trabajar, autorizacion de trabajo, "
             "permitted to work, permission to work, allowed to work, legally+work, preventing+work, impida+trabajar, "
             "documentacao+trabalhar, trabajar+sin "
             "restricciones, trabalhar+sem restricoes, work+without restrictions, legal right+work, authorized+work, "
             "authorised+work, authorization+work, eligible+work, eligibility+work, work+lawfully, "
             "autorizado+trabalhar, autorizada+trabalhar, autorizado+trabajar, autorizada+trabajar, "
             "legally able to work, right to live and work, eligible to live and work, legally work, "
             "legalmente+trabalhar, "
             "legalmente+trabajar, "
             "puede trabajar legalmente, impedimento legal, impedimento+trabalhar, impedimento+trabajar, "
             "lawfully+job, lawfully+work, legally+job, legally+employed, entitled+work, permitted+work, allowed+work, "
             "permissao+contratado, permissao+contratada, legal+contratado, legal+contratada, right+work, limits+work, "
             "work+papers, papers+work, legalmente+contratado"}},
       .words = {.also = shared::plain | shared::now | shared::places | shared::permission | shared::problems |
                         shared::employer | shared::closed | shared::some,
                 .own = R"(what_about valid_work_papers lawful documents_to_work legally_employed be_employed
                    be_hired cidadania free_to_work is_it_legal citizenship you_to_work laws immigration_laws
                    do_us_immigration_laws allow_you let_you anywhere residence_or_work_permit nacionalidade
                    nationality irish brasileira brasileiro que_permita possui_visto_ou_cidadania visto_ou_cidadania
                    that_allows_you permit_or_citizenship tomorrow you_are_applying_for youre_applying_for
                    any_legal_hurdle without_any_legal_hurdle legal_hurdle free_to_take_up employment_in
                    necessary_papers right_papers to_be_employed be_legally_employed entitled_to_accept_employment
                    accept_employment everybody_we_hire regularizada_para regularizado_para legalizado legalizada
                    com_documentacao ou_titulo stamp_4 stamp_1 eea swiss valid_work_permit legal_reasons reason_why
                    reasons_why any_legal_reasons we_lawfully could_we employ legally_employ take_a_job
                    will_you_have_it do_immigration_rules you_couldnt why_you_couldnt why_you_cant you_cant_work
                    why_you_cannot contratemos possamos possamos_contratar podemos_contratar te_contratar
                    lo_contratar law_let_you does_u_s_law let_you_work_for_us immigration_steps
                    without_any_immigration_steps any unlimited if_asked asked breaking_the_law
                    without_breaking_the_law breaking american_company an_american_company american european_company
                    freedom_of_movement that_u_s_employers employers_must_see must_see see_before_you_start payroll
                    on_our_payroll to_be_on_our_payroll duration_of_this_contract registrado carteira in_a_position
                    hiring stop_us_from employment_contract u_s_employment_contract any_job accept_any_job
                    papeis_em_ordem clear_to_work para_ser_contratado)",
                 .names = R"(may_you_work allowed legal legally lawfully right_to_work permission permitted
                    authorized authorised authorization eligible entitled free_to_work work_permit autorizado
                    autorizada permissao direito_de_trabalhar pode_trabalhar permiso autorizacion puedes_trabajar
                    obstacle obstacles impediment laws valid_permit lets_you_work allows_you_to_work
                    direito_a_trabalhar tem_direito working_rights documents papers cleared_to_work free_to_take_up
                    i_9 documentos_necessarios condicoes_legais situacao_regular legalmente barred employ_you
                    immigration_rules eligibility take_up_a_job take_up_work residir_e_trabalhar podemos_contratar
                    pode_ser_contratado employing_you_in law_let labour_market labor_market residence_title
                    documentacao_permite legislacao_permite requisitos_legais trabalhe_no
                    everything_you_need_to_work freedom_of_movement without_breaking_the_law unlimited paperwork
                    take_up_employment ou_nacionalidade put_you_on_a free_to_accept papeis_em_ordem clear_to_work
                    right_to_be_employed right_to_take_up)",
                 .turns =
                     R"(barred forbidden banned prohibited legal_reasons_why why_you_couldnt why_you_cant
                    why_you_cannot proibido barrado)",
                 .other =
                     R"(need require precisa necessita necesitas necesita requieres requiere tratar trate
                    providencie providenciar gestione gestionar gestionemos tramite tramitar tera_de teremos
                    our_help our_support arrange organise organize paperwork patrocinar rely relying depend depends
                    on_our do_you_have_to would_you_have_to will_you_have_to have_to_apply have_to_get end expire
                    expires be_applying applying_for_a apply_for_a apply_for_permission obtain obter what_is_your
                    how_do_you do_you_work_in are_you_working_in have_you_worked permit_necessary permit_needed
                    permission_necessary permission_needed visa_necessary visa_needed necessary_for_you
                    needed_for_you must_you_hold must_you_have)"},
       .value = [](const Asked& asked) { return permission(asked, IntentWorkAuthorization); },
       .learn = learnPermission},
      {.intent = FactNationality,
       .words = {.also = shared::stated | shared::now,
                 .own = R"(nationality citizenship country citizen nacionalidade cidadania pais nacionalidad ciudadania
                    hold held passport passports which_passport passport_s name_of nationalities cidadao cidada
                    naturalidade_ou carry your_passport citizenships shown id passport_or_id national countrys
                    which_countrys_citizen)",
                 .needs =
                     R"(nationality citizenship citizen nacionalidade cidadania nacionalidad ciudadania which_passport
                    which_passports what_passport passport_s cidadao cidada passport_do_you_carry citizenships
                    are_you_a_national)",
                 .other = R"(second other dual)"},
       .tell = nationality},
      {.intent = FactCitizen,
       .holds = Holds::Country,
       .words = {.also = shared::stated | shared::plain | shared::now | shared::places | shared::closed,
                 .own = R"(citizen citizenship national nationality country permanent_resident lawful_permanent_resident
                    lawful green_card_holder brazilian american spanish portuguese german french italian british
                    cidadao cidada cidadania nacionalidade brasileiro brasileira portugues portuguesa ciudadano
                    ciudadana ciudadania nacionalidad pais espanol espanola member european_union european person
                    us_person refugee asylee protected_individual itar ear irish estado_membro uniao_europeia
                    europeu europeia estado_miembro union_europea passport eu_passport a_passport passaporte
                    pasaporte of_an_eu_country nacional eea ue_eee stamp foreigner estrangeiro estrangeira
                    foreign_national hold_the_passport hold_a_passport the_passport passport_of irish_passport
                    irlandes irlandesa italiano italiana american_citizen us_national other or_other or_other_eu
                    hold state)",
                 .needs =
                     R"(citizen citizenship nationality cidadao cidada cidadania brasileiro brasileira ciudadano
                    ciudadana nacionalidad passport passaporte pasaporte national estrangeiro estrangeira)",
                 .other = R"(does_your do_your)"},
       .value = citizen},
      {.intent = FactMayWorkIn,
       .words = {.also = shared::permission | shared::now | shared::some,
                 .own = R"(countries places place regions region every each all mark where without_sponsorship
                    without_a_visa without_a_permit without_needing_a_visa without_needing_sponsorship
                    without_visa_sponsorship free_to_work paises lugares sem_visto sem_patrocinio
                    sem_precisar_de_visto already_have)",
                 .needs = R"(may allowed permitted authorized authorised authorization eligible entitled right
                    free_to_work without_sponsorship without_a_visa without_a_permit without_needing_a_visa legally
                    permission autorizacao autorizado autorizada direito sem_visto sem_patrocinio
                    sem_precisar_de_visto)",
                 .other = R"(worked need needs require requires precisa precisas precisaria)"},
       .tell = mayWorkIn},
      {.intent = FactWorkStatus,
       .holds = Holds::Country,
       .words = {.also = shared::plain | shared::permission | shared::places | shared::now | shared::some,
                 .own =
                     R"(type on_what_basis citizen com_que_base tipo con_que_base describes best applies current
                    authorization eligibility permit visa_status immigration_status how_are_you
                    are_you_authorized_to entitled reason grounds legal_status seguintes descreve_melhor melhor
                    your_status legal_basis by_what_right under_what gives situation)",
                 .needs =
                     R"(status gives_you what_basis kind type base tipo situacao situacion authorization
                    authorisation eligibility permit right grounds legal_basis)"},
       .value = [](const Asked& asked) { return kindOfRight(asked, false); }},
  };
}

}  // namespace quillon::answers
