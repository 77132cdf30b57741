#include <algorithm>
#include <span>

#include "answers/addresses_internal.h"
#include "answers/companies_internal.h"
#include "answers/facts_internal.h"
#include "answers/his_name_internal.h"
#include "answers/intents.h"
#include "answers/known_internal.h"
#include "answers/learn_internal.h"
#include "answers/manner_internal.h"
#include "answers/names_and_places.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/permission_internal.h"
#include "answers/phones_internal.h"
#include "answers/reading_internal.h"
#include "answers/subjects_internal.h"
#include "answers/typed_answers_internal.h"
#include "answers/wording.h"
#include "answers/wording_internal.h"
#include "answers/words/identity_internal.h"
#include "answers/words/places_internal.h"
#include "answers/words/shared_internal.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "base/written.h"
#include "judge/countries.h"
#include "profile/answer_sheet.h"
#include "profile/phones.h"

// Who he is and how one reaches him.
namespace quillon::answers {
namespace {

// "van" and "Dongen", which Dutch forms ask for apart.
NameParts withPrefix(std::string_view surname) {
  size_t end = 0;
  while (end < surname.size() && text::isLower(text::decode(surname.substr(end)).rune)) {
    const size_t blank = surname.find(' ', end);
    if (blank == surname.npos) break;
    end = blank + 1;
  }
  return {std::string(text::trim(surname.substr(0, end))), std::string(surname.substr(end))};
}

// "Voorletters": "J.P."
std::string initialsOf(std::string_view given) {
  std::string initials;
  for (const std::string_view name : text::fields(given))
    initials += fmt::format("{}.", name.substr(0, size_t(text::decode(name).size)));
  return initials;
}

// "Yes, 2" and "None" as the form counts them.
std::string counted(const Asked& asked, const Value& told) {
  static const Pattern number(R"(\b\d{1,2}\b)");
  static const Phrases none{"none", "ninguno", "ninguna", "nenhum", "nenhuma", "no", "nao", "zero", "0"};
  const auto found = number.findAll(told.Text);
  const std::string count = found.size() == 1                               ? std::string(found[0][0])
                            : none.of(Normalize(inEnglish(told.Text))) != 0 ? "0"
                                                                            : "";
  if (count.empty()) return "";
  if (isYesOrNo(Labels(asked.control.Options))) return yesOrNo(asked, FactChildren, count != "0");
  if (asked.control.Options.empty())
    return asked.control.Type == "number" || (count != "0" && !typesYesOrNo(asked.question)) ? count : told.Text;
  const OptionTexts options = Labels(asked.control.Options);
  return labelAt(options, ChooseOption(count, options));
}

// "Middle name", "Segundo apellido". Who has one surname has no second one.
std::string partOfName(const Asked& asked) {
  const NameParts names = dividedName(asked.profile());
  const std::string normal = Normalize(asked.question);
  if (HasPhrase(normal, "initials of first name")) return typesText(asked.control) ? initialsOf(names.First) : "";
  if (HasPhrase(normal, "prefix")) return typesText(asked.control) ? withPrefix(names.Rest).First : "";
  static const Phrases surname{"surname", "apellido", "apelido", "sobrenome"},
      second{"second", "segundo", "materno", "2º", "2do", "2o"};
  if (!typesText(asked.control)) return "";
  if (!surname.in(normal)) {
    const std::string middle = SplitName(names.First).Rest;
    static const Phrases initial{"initial", "initials", "m i", "mi"};
    return initial.in(normal) && !middle.empty() ? middle.substr(0, size_t(text::decode(middle).size)) : middle;
  }
  const std::vector<std::string> surnames = singleNames(names.Rest);
  static const Phrases first{"first", "primer", "primeiro", "paterno", "1er", "1º", "1ro"};
  if (first.in(normal) && second.in(normal)) return names.Rest;
  if (HasPhrase(normal, "ultimo")) return surnames.empty() ? "" : std::string(text::fields(surnames.back()).back());
  const bool two = surnames.size() == 2 && hasTwoSurnames(asked.profile());
  if (!second.in(normal)) return two ? surnames[0] : names.Rest;  // nothing of it may get lost
  return two ? surnames[1] : "";
}

// What he likes to be called may be another name than the one on his papers.
Value firstName(const Asked& asked) {
  static const Phrases called{"preferred", "prefer",    "go by",   "call you", "be called", "known as", "chamado",
                              "chamada",   "te chamar", "prefere", "llamemos", "prefieres", "preferido"};
  if (called.in(Normalize(asked.question))) {
    if (Value value = asked.known.told(FactPreferredName)) return value;
    Value value = asked.known.general(IntentFirstName);
    value.Text = SplitName(value.Text).First;  // nobody calls her "Anjali Mariam"
    return value;
  }
  Value value = asked.known.general(IntentFirstName);
  static const Phrases all{"first names", "given names", "forenames", "first name s", "given name s",
                           "forename s",  "passport",    "middle",    "all"};
  if (value.Source == fromProfile && !all.in(Normalize(fmt::format("{} {}", asked.all, asked.control.Label))))
    value.Text = firstNameFor(asked.known.country, asked.profile());
  // Beside it the second one has a field of its own.
  if (HasPhrase(Normalize(asked.question), "primer nombre")) value.Text = SplitName(value.Text).First;
  return value;
}

// "Surname and first name": he is written like that.
std::string_view surnameFirst() {
  static const std::string_view phrases =
      together({pairsOf("surname_and last_name_and family_name_and",
                        "first_name first_names given_name given_names forename forenames name"),
                pairsOf("apelido_e apelidos_e sobrenome_e sobrenomes_e", "nome nomes nome_proprio primeiro_nome"),
                pairsOf("apellido_y apellidos_y", "nombre nombres")});
  return phrases;
}

// "Name, Vorname", "Surname, first name", "Name (last, first)": he is written as in a list.
Value fullName(const Asked& asked) {
  // In Italy "Nome" stands beside "Cognome".
  if (asked.known.country == "it" && Normalize(asked.control.Label) == "nome")
    return asked.known.general(IntentFirstName);
  Value value = asked.known.general(IntentFullName);
  static const Pattern listed(
      R"((?i)\bname\W+(?:last|surname|family)(?: name)?\s*,\s*(?:first|given|forename)|)"
      R"(^\W*(?:[\p{L}'’]+ ){0,2}(?:last(?: name)?|surname|family name|apellidos?|sobrenomes?|apelidos?)\s*,\s*)"
      R"((?:first(?: name)?|given names?|forenames?|name|nombres?|nome|nome próprio)(?:\s*,\s*(?:m\.?\s?i\.?|middle\b.*))?\W*$)");
  static const Phrases turned = phrasesOf(surnameFirst());
  const bool isListed = listed.matches(asked.question);
  const NameParts names = dividedName(asked.profile());
  // "Naam en voorletters"
  static const Phrases initials{"initials"};
  if (initials.in(Normalize(asked.question)))
    return answer(names.Rest.empty() ? "" : fmt::format("{} {}", initialsOf(names.First), names.Rest), fromProfile);
  // "Name and academic title": as he writes himself, if that holds one.
  static const Phrases title{"academic title", "academic titles"};
  const std::string& written = asked.profile().Basics.Name;
  if (title.in(Normalize(asked.question)))
    return withoutTitles(written) == written ? Value() : answer(written, fromProfile);
  // "Name (Familienname)"
  const auto [name, within, both] = text::cut(asked.control.Label, "(");
  const std::string_view beside = both ? within : std::string_view(asked.control.Help);
  if (text::fields(beside).size() < 3 &&
      Classify("text", {inEnglish(text::trimRightOf(beside, ")"))}) == IntentLastName)
    return asked.known.general(IntentLastName);
  if (!isListed && !turned.in(Normalize(asked.question))) return value;
  if (names.Rest.empty()) return text::contains(value.Text, " ") ? Value() : value;
  value.Text = fmt::format("{}{} {}", names.Rest, isListed ? "," : "", names.First);
  return value;
}

// What is the surname in Portugal is a nickname in Brazil.
Value lastName(const Asked& asked) {
  const std::string normal = Normalize(asked.question);
  const std::string_view country =
      asked.known.country.empty() ? std::string_view(asked.candidate().homeCountry) : asked.known.country;
  if (country == "br" && HasPhrase(normal, "apelido")) return {};
  Value value = asked.known.general(IntentLastName);
  // "Achternaam (zonder tussenvoegsels)"
  static const Phrases without{"without name prefix", "excluding name prefix", "excl name prefix"};
  if (asked.control.PrefixApart || without.in(Normalize(asked.all))) value.Text = withPrefix(value.Text).Rest;
  return value;
}

// "Home; Mobile; Fax" are kinds of numbers, "iPhone; Android" and "E-mail; Mobile" are something else.
std::string mobileKind(const Asked& asked) {
  constexpr uint32_t isMobile = 1, isOther = 2;
  static const Phrases kinds{
      {isMobile,
       {"mobile", "wireless", "cell", "cellular", "cellphone", "celular", "movil", "movel", "telemovel", "smartphone"}},
      {isOther,
       {"home",      "work",      "landline",  "land",     "line",        "fixed",       "fixo",      "fixa",
        "fijo",      "fax",       "office",    "business", "pager",       "other",       "outro",     "otro",
        "phone",     "number",    "telephone", "telefone", "telefono",    "residencial", "trabalho",  "trabajo",
        "comercial", "casa",      "main",      "personal", "pessoal",     "principal",   "recado",    "recados",
        "linha",     "linea",     "numero",    "a",        "it",          "its",         "is",        "e",
        "um",        "something", "else",      "or",       "ou",          "select",      "please",    "choose",
        "one",       "selecione", "escolha",   "tipo",     "type",        "the",         "residence", "residential",
        "de",        "do",        "empresa",   "company",  "corporativo", "escritorio"}}};
  if (asked.control.Options.empty()) {
    static const Phrases type{"type", "kind", "tipo"};
    return type.in(Normalize(asked.question)) ? "Mobile" : "";
  }
  for (const Option& option : asked.control.Options)
    if (const std::string normal = Normalize(option.Label); !normal.empty() && !marksOfAll(kinds, normal)) return "";
  return onlyOption(asked.control,
                    [&](const std::string& normal, const std::string&) { return (isMobile & kinds.in(normal)) != 0; });
}

// His number with its country's code apart: "44 7700900123".
std::string dialled(const Asked& asked) {
  const profile::Phone phone = profile::ReadPhone(asked.profile().Basics.Phone);
  if (phone.Digits.empty()) return "";
  const std::string_view code =
      phone.Code.empty() ? profile::DialCode(asked.candidate().homeCountry) : std::string_view(phone.Code);
  return fmt::format("{} {}", code, phone.National);
}
std::string phoneType(const Asked& asked) {
  // How mobile numbers begin after the country's code. One of another country may be any.
  static const Pattern mobile(
      R"(^(?:55 0?(?:\d\d)?9\d{8}$|351 9|34 [67]|353 0?8|44 0?7|33 0?[67]|49 0?1[567]|31 0?6|27 0?[678]|32 0?4|)"
      R"(36 [237]0|39 3|40 0?7|41 0?7[4-9]|43 0?6|46 0?7|47 [49]|48 [5-8]|51 9|54 9|56 9|57 3|61 0?4|64 0?2|65 [89]|91 [6-9]))");
  return mobile.matches(dialled(asked)) ? mobileKind(asked) : "";
}
// In North America they look like any other number, and hardly anybody gives another one.
Value likelyPhoneType(const Asked& asked) {
  static const Pattern alike(R"(^(?:1|52) )");
  return asked.control.Required && alike.matches(dialled(asked)) ? answer(mobileKind(asked), fromDefaults) : Value();
}

// "Country code of your phone number", where the number has a field of its own.
std::string dialCode(const Asked& asked) {
  static const Phrases phones{"phone",     "telephone", "mobile",     "cell",         "telefone", "celular",
                              "telemovel", "telefono",  "indicativo", "ddi",          "dialling", "dialing",
                              "calling",   "prefix",    "prefijo",    "international"};
  const std::string& home = asked.candidate().homeCountry;
  const std::string code = dialCodeOf(asked.profile().Basics.Phone, home);
  static const Pattern dialled(R"(\+\d)");
  const bool listed =
      std::ranges::any_of(asked.control.Options, [](const auto& one) { return dialled.matches(one.Label); });
  if (code.empty() || !(listed || phones.in(Normalize(asked.all)))) return "";
  if (asked.control.Options.empty()) return typesText(asked.control) ? code : "";
  const auto dials = [&](const std::string& normal, const std::string& label) {
    return text::contains(label, "+") && HasPhrase(normal, std::string_view(code).substr(1));
  };
  const std::string only = onlyOption(asked.control, dials);
  if (!only.empty()) return only;
  return onlyOption(asked.control, [&](const std::string& normal, const std::string& label) {  // Canada has +1, too
    return dials(normal, label) && judge::CountryOf(text::cut(label, "+").before) == home;
  });
}

// Brazil's "DDD", the "area code" of North America.
std::string areaCode(const Asked& asked) {
  const std::string own = profile::AreaCode(asked.profile().Basics.Phone),
                    code(asksWithoutZero(asked.all) ? text::withoutPrefix(own, "0") : own);
  if (asked.control.Options.empty()) return typesText(asked.control) ? code : "";
  return onlyOption(asked.control, [&](const std::string&, const std::string& label) {
    return !code.empty() && text::digitsOf(label) == code;
  });
}

// Some countries' codes are asked for by their own name: who lives elsewhere has none.
bool isForeignCode(const Asked& asked) {
  static constexpr std::pair<std::string_view, std::string_view> own[]{
      {"cep", "br"}, {"cap", "it"}, {"eircode", "ie"}, {"pincode", "in"}, {"pin code", "in"}};
  static const Phrases any{"postal", "zip", "postcode"};
  const std::string normal = Normalize(asked.all);
  return !any.in(normal) && std::ranges::any_of(own, [&](const auto& code) {
    return HasPhrase(normal, code.first) && asked.candidate().homeCountry != code.second;
  });
}

// "PLZ / Ort"
std::string withTown(const Asked& asked, std::string code) {
  static const Phrases town = phrasesOf(words::townNamed);
  if (code.empty() || !town.in(Normalize(asked.question))) return code;
  std::string both = fmt::format("{} {}", code, CityOf(asked.profile().Basics.Location));
  const int64_t most = asked.control.MaxLength;  // beside it the town may have a field of its own
  return most > 0 && int64_t(text::characters(both)) > most ? code : both;
}

// The postal code of his home may stand in his address.
std::string postcode(const Asked& asked) {
  if (isForeignCode(asked)) return "";
  return typesText(asked.control) ? withTown(asked, postcodeIn(asked.profile().Basics.Location)) : "";
}

// "GitHub username": the last part of the address.
Value linkOrName(const Asked& asked, std::string_view intent) {
  Value link = asked.known.general(intent);
  static const Phrases name{"username",      "user name",     "handle",   "usuario",
                            "just the name", "only the name", "so o nome"},
      address{"link to", "url", "address", "endereco", "full link", "or link", "or url"};
  if (!typesText(asked.control) || !name.in(Normalize(asked.all)) || address.in(Normalize(asked.all))) return link;
  const std::string_view path = text::trimRightOf(link.Text, "/");
  if (const size_t slash = path.rfind('/'); slash != path.npos) link.Text = std::string(path.substr(slash + 1));
  return link;
}
Value github(const Asked& asked) { return linkOrName(asked, IntentGitHub); }

std::optional<Address> toldAddress(const Asked& asked) {
  return addressIn(asked.known.told(FactAddress).Text, CityOf(asked.profile().Basics.Location));
}

Value savedPostcode(const Asked& asked) {
  if (isForeignCode(asked)) return {};
  std::string code = asked.known.told(FactPostcode).Text;
  static const Pattern beside(R"(^(\S*\d\S*(?: \d\S*)?)[\s,]+\p{L}{3})");  // "88131 Lindau", told where both were asked
  if (const auto bare = beside.find(code)) code = std::string((*bare)[1]);
  if (const auto address = code.empty() ? toldAddress(asked) : std::nullopt) code = address->postcode;
  return answer(withTown(asked, std::move(code)), fromBank);
}

// "Colonia", "Bairro"
std::string quarter(const Asked& asked) {
  const auto address = toldAddress(asked);
  return address && typesText(asked.control) ? address->quarter : "";
}

// His house, where he told his street with it.
std::optional<House> toldHouse(const Asked& asked) {
  const auto address = toldAddress(asked);
  auto house =
      typesText(asked.control) ? houseIn(address ? address->street : asked.known.told(FactAddress).Text) : std::nullopt;
  // "Os. Rusa 17/42": in some countries the flat stands behind the house.
  static const Phrases flats{"at", "cz", "pl", "sk"};
  if (house && house->within.empty() && asked.control.FloorApart && flats.of(asked.candidate().homeCountry))
    if (const auto [number, flat, both] = text::cut(house->number, "/"); both)
      house = House{house->street, std::string(number), std::string(flat)};
  return house;
}

std::string floor(const Asked& asked) {
  const auto house = toldHouse(asked);
  if (!house) return "";
  // "Nr mieszkania": of "m. 7" the number.
  static const Pattern numbered(R"(^(?:m|lok|lgh|apt|apto|bte|nr)\b\.?\s*(\d+\p{L}?)$)");
  const auto door = HasPhrase(Normalize(asked.question), "number") ? numbered.find(house->within) : std::nullopt;
  return door ? std::string((*door)[1]) : house->within;
}

// "Nº"
std::string houseNumber(const Asked& asked) {
  const auto house = toldHouse(asked);
  if (!house) return "";
  const bool digits = asked.control.Type == "number" || asked.control.FloorApart || house->within.empty();
  static const Pattern door(R"(^(?:.$|(?:m|lok|lgh|apt|bte)\b))");
  const std::string_view between = door.matches(house->within) ? " " : ", ";  // "27 B", "18 m. 7"
  return digits ? house->number : fmt::format("{}{}{}", house->number, between, house->within);
}

// ---- words --------------------------------------------------------------------------------------------------------

// The words of a subject with those that ask for anything of his own.
std::string_view hisOwn(std::initializer_list<std::string_view> lists) {
  static const std::string_view ofHim = pairsOf("of of_the of_this de do da del", words::himself);
  return together({together(lists), words::himself, ofHim, words::asking});
}

// How a name is written: "as printed on your passport", "without middle names".
std::string_view aboutNames() {
  static const std::string_view phrases =
      together({pairsOf(words::asOn, words::documents), pairsOf(words::comoNo, words::documentos), words::asWritten});
  return phrases;
}

// "First name and surname" asks for neither of them alone.
std::string_view bothNames() {
  static const std::string_view phrases = together(
      {surnameFirst(),
       pairsOf("name_and name_and_your first_and first_name_and first_name_and_your forename_and given_name_and "
               "given_names_and first_names_and forenames_and first_name_s_and forename_s_and given_name_s_and "
               "first_name_first_names_and",
               "surname last_name family_name"),
       pairsOf("name first_name given_name forename", "surname last_name family_name"),
       pairsOf("surname last_name family_name", "name first_name given_name forename"),
       pairsOf("name_and surname_and last_name_and", "initials"),
       pairsOf("nome_e nome_e_o nome_proprio_e primeiro_nome_e", "apelido apelidos sobrenome ultimo_nome"),
       pairsOf("nombre_y nombre_s_y nombre_y_los nombres_y primer_nombre_y", "apellido apellidos")});
  return phrases;
}

// "Including the country code": how a number is written, see phoneFor.
std::string_view withCodes() {
  return together({pairsOf(words::withIts, words::codes), pairsOf(words::comO, words::codigos)});
}

// "Do you have a LinkedIn profile?" Yes, it is known.
int chooseHaving(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (const int i = chooseLabel(value, options); i >= 0 || !isYesOrNo(options)) return i;
  static constexpr std::string_view openings[]{"do you have ", "have you got ", "got ",        "are you on ",
                                               "voce tem ",    "tem ",          "tens ",       "voce possui ",
                                               "possui ",      "tienes ",       "cuentas con "};
  static const Phrases unknown{"whatsapp"};  // a number tells nothing of it
  const std::string normal = Normalize(question);
  const bool having =
      std::ranges::any_of(openings, [&](std::string_view opening) { return normal.starts_with(opening); });
  return having && !unknown.in(normal) ? choosePolarity(Polarity::Yes, options) : -1;
}

// "Your Acme e-mail", "o telefone da Acme": what the employer gave him, or its own.
bool ofTheCompany(const Asked& asked) {
  const std::string normal = Normalize(asked.question), company = companyIn(asked.question, asked.known.job.Company);
  static const Phrases things{"email",   "e",         "mail",      "phone",  "telephone", "mobile",
                              "cell",    "number",    "work",      "staff",  "s",         "account",
                              "address", "extension", "corporate", "office", "telefone",  "celular"},
      of{"of", "from", "with", "da", "do", "de", "del"};
  for (size_t at = normal.find(company); !company.empty() && at != normal.npos; at = normal.find(company, at + 1)) {
    const std::string_view after = text::trimLeft(std::string_view(normal).substr(at + company.size())),
                           before = text::trimRight(std::string_view(normal).substr(0, at));
    if (things.of(after.substr(0, after.find(' '))) || of.of(before.substr(before.rfind(' ') + 1))) return true;
  }
  return false;
}

Value email(const Asked& asked) { return ofTheCompany(asked) ? Value() : asked.known.general(IntentEmail); }
Value phone(const Asked& asked) {
  // Who has no other number gives this one where there must be one.
  const bool atHome = HasPhrase(Normalize(asked.question), "home") && !asked.control.Required;
  if (atHome || ofTheCompany(asked)) return {};
  Value value = asked.known.general(IntentPhone);
  // "UK telephone number": he has one, or another country's.
  // "Include the country code if outside Australia", beside it, names none of it.
  const std::string_view label = text::isBlank(asked.control.Label) ? asked.question : asked.control.Label;
  const std::string_view number = text::cut(label, "(").before;
  const std::vector<std::string> countries = judge::CountryCodes(withoutCodes(number));
  const bool fits = !SpeaksOfPlace(number) || (countries.size() == 1 && dialsLikeHome(value.Text, countries[0]));
  return fits ? value : Value();
}

// "Email; Paper", "Phone; E-mail; Text message": as he said.
std::string contactWay(const Asked& asked) {
  static const Phrases ways{{1, {"email", "e mail", "mail address", "correo electronico", "correio eletronico"}},
                            {2, {"phone", "call", "telephone", "telefone", "telefono", "ligacao", "llamada"}},
                            {4, {"text", "texts", "sms", "text message", "mensagem"}},
                            {8, {"whatsapp"}},
                            {16, {"paper", "letter", "post", "postal", "regular mail", "us mail", "carta"}}};
  const uint32_t wanted = ways.in(Normalize(asked.known.told(FactContactWay).Text));
  if (!wanted) return "";
  return onlyOption(asked.control,
                    [&](const std::string& normal, const std::string&) { return ways.in(normal) == wanted; });
}

std::optional<std::string_view> learnName(Given& given) {
  if (given.intent == IntentFullName) return given.intoBlank(given.profile.Basics.Name);
  return text::isBlank(given.profile.Basics.Name) ? std::nullopt : std::optional(given.forThisForm());
}
std::optional<std::string_view> learnEmail(Given& given) { return given.intoBlank(given.profile.Basics.Email); }
// A number that he gives in place of another one is his new one. The same in another form is for the form.
std::optional<std::string_view> learnPhone(Given& given) {
  std::string& phone = given.profile.Basics.Phone;
  const profile::Phone old = profile::ReadPhone(phone), fresh = profile::ReadPhone(given.value);
  if (given.choice || text::isBlank(phone) || SameNumber(IntentPhone, phone, given.value) || fresh.Code.empty() ||
      fresh.Digits.size() < 8 || old.Digits.ends_with(fresh.National))
    return given.intoBlank(phone);
  phone = given.value;
  return LearnedProfile;
}

std::optional<std::string_view> learnLink(Given& given) {
  if (given.choice) return std::nullopt;
  const std::string_view key = subjectNamed(given.intent)->key;
  for (const profile::Answer& row : profile::DefaultAnswers(given.profile))
    if (row.Key == key && !text::isBlank(row.Text)) return given.forThisForm();
  const std::string_view name = given.intent == IntentLinkedIn ? "LinkedIn"
                                : given.intent == IntentGitHub ? "GitHub"
                                                               : "Portfolio";
  given.profile.Basics.Links.push_back({std::string(name), given.value});
  return LearnedProfile;
}

}  // namespace

std::vector<Subject> nameSubjects() {
  return {
      {.intent = IntentFirstName,
       .traits = trait::inProfile,
       .guesses = {{kind::anyButFile,
                    words::firstName.more({.guessUnless = together({words::otherPeople, bothNames()})})}},
       .also = shared::papers | shared::self | shared::now | shared::employer,
       .words = words::firstName.more({.own = hisOwn({words::purposes, aboutNames()}), .other = bothNames()}),
       .profile = [](const Known& known) { return dividedName(known.profile()).First; },
       .value = firstName,
       .learn = learnName},
      {.intent = IntentLastName,
       .traits = trait::inProfile,
       .guesses = {{kind::anyButFile,
                    words::lastName.more({.guessUnless = together({words::otherPeople, bothNames()})})}},
       .also = shared::papers | shared::self | shared::now | shared::employer,
       .words = words::lastName.more({.own = hisOwn({words::purposes, aboutNames()}), .other = bothNames()}),
       .profile = [](const Known& known) { return dividedName(known.profile()).Rest; },
       .value = lastName,
       .learn = learnName},
      {.intent = IntentFullName,
       .traits = trait::inProfile,
       .guesses = {{kind::anyButFile, words::fullName.more({.guess = bothNames()})}},
       .also = shared::papers | shared::self | shared::now | shared::employer,
       .words = words::fullName.more(
           {.own = hisOwn({pairsOf("name_of name_of_the name_of_this nome_do nome_da nome_de nombre_del nombre_de",
                                   words::himself),
                           words::purposes, aboutNames(), bothNames()}),
            .needs = bothNames()}),
       .profile = [](const Known& known) { return std::string(withoutTitles(known.profile().Basics.Name)); },
       .value = fullName,
       .learn = learnName},
  };
}

std::vector<Subject> contactSubjects() {
  return {
      {.intent = IntentEmail,
       .key = "email",
       .traits = trait::inProfile,
       .guesses = {{kind::typed, words::email.more({.guessUnless = words::aboutSkills})}},
       .also = shared::self | shared::now | shared::employer,
       .words = words::email.more(
           {.own = hisOwn({pairsOf("of_a of_an de_um de_uma de_un", "email e_mail endereco address correo"),
                           words::purposes, words::reaching}),
            .other = words::notHis}),
       .profile = [](const Known& known) { return known.profile().Basics.Email; },
       .value = email,
       .choose = chooseHaving,
       .learn = learnEmail},
      {.intent = IntentPhone,
       .key = "phone",
       .traits = trait::inProfile,
       .guesses = {{kind::typed, words::phone.more({.guessUnless = words::aboutSkills})}},
       .also = shared::self | shared::now | shared::employer | shared::places,
       .words = words::phone.more(
           {.own = hisOwn({withCodes(), pairsOf("for_foreign for_international for_overseas", "numbers phone_numbers"),
                           pairsOf("numero_de numero_do numero_do_seu numero_do_teu numero_de_um",
                                   "telefone telemovel celular contato contacto whatsapp telefono movil"),
                           pairsOf("of_a of_an de_um de_uma de_un",
                                   "telefone celular telemovel numero number phone telefono movil"),
                           words::purposes, words::reaching}),
            .other = words::notHis}),
       .profile = [](const Known& known) { return known.profile().Basics.Phone; },
       .value = phone,
       .choose = chooseHaving,
       .learn = learnPhone},
      {.intent = IntentLinkedIn,
       .key = "linkedin_url",
       .traits = trait::inProfile,
       .guesses = {{kind::anyButFile,
                    words::linkedin.more({.guessUnless = together({words::otherPeople, words::aboutSkills})})}},
       .also = shared::self | shared::now,
       .words = words::linkedin.more({.own = hisOwn({words::ofLinks, words::purposes}), .other = words::notHis}),
       .choose = chooseHaving,
       .learn = learnLink},
      {.intent = IntentGitHub,
       .key = "github_url",
       .traits = trait::inProfile,
       .guesses = {{kind::anyButFile, words::github.more({.guessUnless = words::aboutSkills})}},
       .also = shared::self | shared::now,
       .words = words::github.more({.own = hisOwn({words::ofLinks, words::purposes}), .other = words::notHis}),
       .value = github,
       .choose = chooseHaving,
       .learn = learnLink},
      {.intent = IntentPortfolio,
       .key = "portfolio_url",
       .traits = trait::inProfile,
       .guesses = {{kind::anyButFile, words::portfolio.more({.guessUnless = words::aboutSkills})}},
       .also = shared::self | shared::now,
       .words = words::portfolio.more({.own = hisOwn({words::ofLinks, words::purposes}), .other = words::notHis}),
       .choose = chooseHaving,
       .learn = learnLink},
  };
}

std::vector<Subject> identitySubjects() {
  return {
      {.intent = IntentCPF,
       .key = "cpf",
       .traits = trait::onlyHis | trait::identifies,
       .guesses = {{kind::typed, words::cpf}},
       .also = shared::papers | shared::self | shared::now | shared::employer,
       .words = words::cpf.more({.own = hisOwn({words::purposes})}),
       .choose = chooseHaving},
      {.intent = IntentPersonalData,
       .traits = trait::onlyHis | trait::identifies,
       .guesses = {{kind::typed, words::personalData}}},
      {.intent = FactPhoneType,
       .traits = trait::inProfile,
       .words = words::phoneType.more({.own = hisOwn({})}),
       .value = likelyPhoneType,
       .tell = phoneType},
      {.intent = FactContactWay,
       .traits = trait::inProfile,
       .words = words::contactWay.more({.own = hisOwn({})}),
       .tell = contactWay},
      {.intent = FactDialCode,
       .traits = trait::inProfile,
       .words = words::dialCode.more({.own = hisOwn({})}),
       .tell = dialCode},
      {.intent = FactAreaCode,
       .traits = trait::inProfile,
       .words = words::areaCode.more({.own = hisOwn({})}),
       .tell = areaCode},
      {.intent = FactPreferredName, .traits = trait::narrow, .words = words::preferredName},
      {.intent = FactNamePart,
       .traits = trait::inProfile,
       .also = shared::papers | shared::self,
       .words = words::namePart,
       .tell = partOfName},
      {.intent = FactMaritalStatus, .also = shared::now, .words = words::maritalStatus},
      {.intent = FactBirthPlace, .also = shared::papers | shared::self, .words = words::birthPlace},
      {.intent = FactChildren,
       .traits = trait::inProfile,
       .words = words::children,
       .tell = [](const Asked& asked) { return counted(asked, asked.known.told(FactChildren)); }},
      {.intent = FactDependants,
       .traits = trait::inProfile,
       .words = words::dependants,
       .tell = [](const Asked& asked) { return counted(asked, asked.known.told(FactDependants)); }},
      {.intent = FactPostcode,
       .traits = trait::identifies | trait::reworded,
       .also = shared::self | shared::person | shared::now | shared::employer,
       .words = words::postcode.more({.own = hisOwn({words::atHome, words::purposes})}),
       .value = savedPostcode,
       .tell = postcode},
      {.intent = FactAddress,
       .traits = trait::identifies,
       .also = shared::self | shared::now,
       .words = words::streetAddress.more({.own = hisOwn({words::atHome})})},
      {.intent = FactQuarter,
       .traits = trait::identifies,
       .also = shared::self | shared::now,
       .words = words::quarter.more({.own = hisOwn({words::atHome})}),
       .tell = quarter},
      {.intent = FactHouseNumber,
       .traits = trait::identifies,
       .also = shared::self | shared::now,
       .words = words::houseNumber.more({.own = hisOwn({words::atHome})}),
       .tell = houseNumber},
      {.intent = FactFloor,
       .traits = trait::identifies,
       .also = shared::self,
       .words = words::floor.more({.own = hisOwn({words::atHome})}),
       .tell = floor},
      {.intent = FactTaxNumber,
       .traits = trait::identifies,
       .also = shared::self,
       .words = words::taxNumber.more({.own = hisOwn({words::purposes})})},
      {.intent = FactMexicanTaxNumber,
       .traits = trait::identifies,
       .also = shared::self,
       .words = words::mexicanTaxNumber.more({.own = hisOwn({words::purposes})})},
      {.intent = FactMother,
       .traits = trait::identifies,
       .also = shared::self | shared::papers,
       .words = words::mother},
      {.intent = FactFather,
       .traits = trait::identifies,
       .also = shared::self | shared::papers,
       .words = words::father},
  };
}

}  // namespace quillon::answers
