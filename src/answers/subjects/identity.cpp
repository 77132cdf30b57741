/*
 * Answers questions about a person's names, the ways to reach him, his address and other identity
 * data. Three functions at the end build tables of Subject rows, which tie an intent to the words
 * that recognise it and, where it needs them, to hooks that fetch, shape, choose or learn an
 * answer. The functions before them are those hooks and their helpers: they start from the profile
 * or from what he has told, then fit it to the wording of the question and the kind of control. An
 * empty string or an empty Value means that there is nothing to say. The learn hooks are the ones
 * that may change the profile.
 */
#include <algorithm>

#include "answers/addresses_internal.h"
#include "answers/companies_internal.h"
#include "answers/facts_internal.h"
#include "answers/his_name_internal.h"
#include "answers/intents.h"
#include "answers/known_internal.h"
#include "answers/learn_internal.h"
#include "answers/names_and_places.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/permission_internal.h"
#include "answers/phones_internal.h"
#include "answers/phrases_internal.h"
#include "answers/reading_internal.h"
#include "answers/subjects_internal.h"
#include "answers/typed_answers_internal.h"
#include "answers/wording_internal.h"
#include "answers/words/identity_internal.h"
#include "answers/words/places_internal.h"
#include "answers/words/shared_internal.h"
#include "base/written.h"
#include "judge/countries.h"
#include "profile/answer_sheet.h"
#include "profile/phones.h"

// Who he is and how one reaches him.
namespace quillon::answers {
namespace {

// "van" and "Dongen", which Dutch forms ask for apart.
NameParts withPrefix(std::string_view surname) {
  // `end` stands at the start of a word and moves on as long as that word begins in lower case.
  // "van den Berg" takes it from 0 to 4 to 8, where "B" stops it: First is "van den", Rest is
  // "Berg".
  size_t end = 0;
  while (end < surname.size() && text::isLower(text::decode(surname.substr(end)).rune)) {
    const size_t blank = surname.find(' ', end);
    // The last word has no blank behind it and stays the surname even in lower case: "van dongen"
    // still gives "van" and "dongen".
    if (blank == surname.npos) break;
    end = blank + 1;
  }
  return {std::string(text::trim(surname.substr(0, end))), std::string(surname.substr(end))};
}

// "Voorletters": "J.P."
std::string initialsOf(std::string_view given) {
  std::string initials;
  // The size of the first decoded character is counted in bytes, so "Élodie" gives a whole "É."
  // and not half a character.
  for (const std::string_view name : text::fields(given))
    initials += fmt::format("{}.", name.substr(0, size_t(text::decode(name).size)));
  return initials;
}

// "Yes, 2" and "None" as the form counts them.
std::string counted(const Asked& asked, const Value& told) {
  // At most two digits between word boundaries: a year such as 2015 is no count.
  static const Pattern number(R"(\b\d{1,2}\b)");
  const auto found = number.findAll(told.Text);
  // Exactly one number counts. "2 or 3" holds two of them and gives nothing, as guessing between
  // them could be wrong; words for none become "0".
  const std::string count = found.size() == 1                                             ? std::string(found[0][0])
                            : isOneOf<words::noneOfThem>(Normalize(inEnglish(told.Text))) ? "0"
                                                                                          : "";
  if (count.empty()) return "";
  // Where the choices are yes and no, the count is reduced to whether it differs from "0".
  if (isYesOrNo(Labels(asked.control.Options))) return yesOrNo(asked, FactChildren, count != "0");
  // A number field takes the digits, "0" included. A text takes them if there are some and the
  // question isn't one for yes or no; otherwise his own words stand. So "Yes, 2" becomes "2" below
  // "How many children?", while "None" stays "None" in a text.
  if (asked.control.Options.empty())
    return asked.control.Type == "number" || (count != "0" && !typesYesOrNo(asked.question)) ? count : told.Text;
  return typedOrChosen(asked.control, count);
}

// "Middle name", "Segundo apellido". Who has one surname has no second one.
std::string partOfName(const Asked& asked) {
  // Goes from the narrowest wording to the widest: initials, prefix, middle name, then one of the
  // surnames. Each of these is typed, so a control that takes no text gets nothing.
  const NameParts names = dividedName(asked.profile());
  const std::string normal = Normalize(asked.question);
  if (HasPhrase(normal, "initials of first name")) return typesText(asked.control) ? initialsOf(names.First) : "";
  // Must come before the test for surnames below: a question for the prefix of a surname may name
  // the surname too, and would then get all of it. A surname that begins with a capital has no
  // prefix and gives "".
  if (HasPhrase(normal, "prefix")) return typesText(asked.control) ? withPrefix(names.Rest).First : "";
  if (!typesText(asked.control)) return "";
  // Without a word for surnames, a middle name is meant: whatever follows the first of the given
  // names. "Anna Maria" gives "Maria", or "M" where an initial is asked for.
  if (!mentions<words::surnames>(normal)) {
    const std::string middle = SplitName(names.First).Rest;
    return mentions<words::initial>(normal) && !middle.empty() ? middle.substr(0, size_t(text::decode(middle).size))
                                                               : middle;
  }
  const std::vector<std::string> surnames = singleNames(names.Rest);
  // A question that names both the first and the second wants the surnames whole.
  if (mentions<words::firstOfTwo>(normal) && mentions<words::secondOfTwo>(normal)) return names.Rest;
  // Takes the last word of the last surname, so a particle before it is dropped. The test for an
  // empty list has to come first, since back() needs an element.
  if (HasPhrase(normal, "ultimo")) return surnames.empty() ? "" : std::string(text::fields(surnames.back()).back());
  // Two separate names aren't enough: the profile must also be that of somebody with two surnames.
  // Otherwise a question for the first gets the whole surname and one for the second gets nothing.
  const bool two = surnames.size() == 2 && hasTwoSurnames(asked.profile());
  if (!mentions<words::secondOfTwo>(normal)) return two ? surnames[0] : names.Rest;  // nothing of it may get lost
  return two ? surnames[1] : "";
}

// What he likes to be called may be another name than the one on his papers.
Value firstName(const Asked& asked) {
  if (asked.mentions<words::called>()) {
    // A name that he has told comes first. Failing that, the first of his given names has to do.
    if (Value value = asked.known.told(FactPreferredName)) return value;
    Value value = asked.known.general(IntentFirstName);
    value.Text = SplitName(value.Text).First;  // nobody calls her "Anjali Mariam"
    return value;
  }
  Value value = asked.known.general(IntentFirstName);
  // The country's way of giving first names is applied just to a value from the profile. One from
  // another source stays as it was given, and so does the full set where the question asks for all
  // first names.
  if (value.Source == fromProfile &&
      !mentions<words::allFirstNames>(Normalize(fmt::format("{} {}", asked.all, asked.control.Label))))
    value.Text = firstNameFor(asked.known.country, asked.profile());
  // Beside it the second one has a field of its own.
  if (HasPhrase(Normalize(asked.question), "primer nombre")) value.Text = SplitName(value.Text).First;
  return value;
}

// "Name, Vorname", "Surname, first name", "Name (last, first)": he is written as in a list.
Value fullName(const Asked& asked) {
  // In Italy "Nome" stands beside "Cognome".
  if (asked.known.country == "it" && Normalize(asked.control.Label) == "nome")
    return asked.known.general(IntentFirstName);
  // This is the answer if none of the special wordings below applies. The order matters: initials,
  // titles and a bracket that asks for the surname are settled before the order of the names is
  // looked at.
  Value value = asked.known.general(IntentFullName);
  const bool isListed = matches<words::lastNameFirst>(asked.question);
  const NameParts names = dividedName(asked.profile());
  // "Naam en voorletters"
  if (HasPhrase(Normalize(asked.question), "initials"))
    return answer(names.Rest.empty() ? "" : fmt::format("{} {}", initialsOf(names.First), names.Rest), fromProfile);
  // "Name and academic title": as he writes himself, if that holds one.
  const std::string& written = asked.profile().Basics.Name;
  // If removing titles changes nothing, the name holds none. The question then stays open, as a
  // name without the title would answer half of it.
  if (asked.mentions<words::academicTitle>())
    return withoutTitles(written) == written ? Value() : answer(written, fromProfile);
  // "Name (Familienname)"
  const auto [name, within, both] = text::cut(asked.control.Label, "(");
  // The hint is what stands in the label's bracket or, without a bracket, the help text beside the
  // field.
  const std::string_view beside = both ? within : std::string_view(asked.control.Help);
  // A hint of one or two words can be the name of a field; a longer one is advice. From "Name
  // (Familienname)" the closing bracket is trimmed, and "Familienname" in English is classified as
  // the last name.
  if (text::fields(beside).size() < 3 &&
      Classify("text", {inEnglish(text::trimRightOf(beside, ")"))}) == IntentLastName)
    return asked.known.general(IntentLastName);
  if (!isListed && !asked.mentions<words::surnameFirst>()) return value;
  // With no surname split off there is nothing to put in front. A single word can stand as it is,
  // but a name of several words in the wrong order would be a wrong answer, so none is given.
  if (names.Rest.empty()) return text::contains(value.Text, " ") ? Value() : value;
  // The comma belongs to the listed form alone: "Jansen, Anna" there, "Jansen Anna" where just the
  // order is asked for.
  value.Text = fmt::format("{}{} {}", names.Rest, isListed ? "," : "", names.First);
  return value;
}

// What is the surname in Portugal is a nickname in Brazil.
Value lastName(const Asked& asked) {
  const std::string normal = Normalize(asked.question);
  // The country known for the question decides; his home country steps in where that is empty.
  const std::string_view country =
      asked.known.country.empty() ? std::string_view(asked.candidate().homeCountry) : asked.known.country;
  if (country == "br" && HasPhrase(normal, "apelido")) return {};
  // If the form takes the prefix apart, or asks for the name without it, "van Dongen" is cut down
  // to "Dongen".
  Value value = asked.known.general(IntentLastName);
  // "Achternaam (zonder tussenvoegsels)"
  if (asked.control.PrefixApart || mentions<words::withoutPrefix>(Normalize(asked.all)))
    value.Text = withPrefix(value.Text).Rest;
  return value;
}

// "Home; Mobile; Fax" are kinds of numbers, "iPhone; Android" and "E-mail; Mobile" are something else.
std::string mobileKind(const Asked& asked) {
  // Two bits, so that one lookup tells both whether a label is a known kind of number and whether
  // that kind is a mobile one.
  constexpr uint32_t isMobile = 1, isOther = 2;
  static const Phrases kinds{{isMobile, phrasesIn(words::mobileKinds)}, {isOther, phrasesIn(words::otherPhoneKinds)}};
  // A text gets the word just where the question asks which kind it is; other wordings could want
  // the number itself.
  if (asked.control.Options.empty()) return asked.mentions<words::whichKind>() ? "Mobile" : "";
  // One label outside the known kinds shows that the list is about something else, and the whole
  // list is given up. Labels that normalize to nothing are passed over.
  for (const Option& option : asked.control.Options)
    if (const std::string normal = Normalize(option.Label); !normal.empty() && !marksOfAll(kinds, normal)) return "";
  return onlyOption(asked.control, [&](const std::string& normal) { return (isMobile & kinds.in(normal)) != 0; });
}

// His number with its country's code apart: "44 7700900123".
std::string dialled(const Asked& asked) {
  // Brings the number into the one form that the patterns of phoneType and likelyPhoneType expect:
  // code, blank, national part. A number written without a code is taken for one of his home
  // country; one without digits gives "", which fits neither pattern.
  const profile::Phone phone = profile::ReadPhone(asked.profile().Basics.Phone);
  if (phone.Digits.empty()) return "";
  const std::string_view code =
      phone.Code.empty() ? profile::DialCode(asked.candidate().homeCountry) : std::string_view(phone.Code);
  return fmt::format("{} {}", code, phone.National);
}
// Says "mobile" just where the digits prove it. The optional 0 in the pattern lets both "44
// 7700900123" and "44 07700900123" match. For code 55 the length counts as well: nine digits that
// begin with 9, with or without an area code before them.
std::string phoneType(const Asked& asked) {
  // How mobile numbers begin after the country's code. One of another country may be any.
  static const Pattern mobile(
      R"(^(?:55 0?(?:\d\d)?9\d{8}$|351 9|34 [67]|353 0?8|44 0?7|33 0?[67]|49 0?1[567]|31 0?6|27 0?[678]|32 0?4|)"
      R"(36 [237]0|39 3|40 0?7|41 0?7[4-9]|43 0?6|46 0?7|47 [49]|48 [5-8]|51 9|54 9|56 9|57 3|61 0?4|64 0?2|65 [89]|91 [6-9]))");
  return mobile.matches(dialled(asked)) ? mobileKind(asked) : "";
}
// In North America they look like any other number, and hardly anybody gives another one.
Value likelyPhoneType(const Asked& asked) {
  // Codes whose mobile numbers can't be told by their first digits, so phoneType has no entry for
  // them.
  static const Pattern alike(R"(^(?:1|52) )");
  // Marked as a default and not as a fact of the profile, because it is merely likely. A field
  // that may stay blank gets nothing.
  return asked.control.Required && alike.matches(dialled(asked)) ? answer(mobileKind(asked), fromDefaults) : Value();
}

// "Country code of your phone number", where the number has a field of its own.
std::string dialCode(const Asked& asked) {
  const std::string& home = asked.candidate().homeCountry;
  const std::string code = dialCodeOf(asked.profile().Basics.Phone, home);
  static const Pattern dialled(R"(\+\d)");
  // "Country code" alone could also mean letters such as "GB". Either a choice with a plus and a
  // digit, or words about dialling, must show that the phone's code is meant.
  const bool listed =
      std::ranges::any_of(asked.control.Options, [](const auto& one) { return dialled.matches(one.Label); });
  if (code.empty() || !(listed || mentions<words::dialling>(Normalize(asked.all)))) return "";
  if (asked.control.Options.empty()) return typesText(asked.control) ? code : "";
  // The plus is looked for in the label as written, the digits in the normalized one: for "+44"
  // that is "44". A choice that holds 44 without a plus doesn't count.
  const auto dials = [&](const std::string& normal, const std::string& label) {
    return text::contains(label, "+") && HasPhrase(normal, std::string_view(code).substr(1));
  };
  // If a single choice has his code, the country it names doesn't matter. The second try is for
  // codes that countries share: of "United States (+1)" and "Canada (+1)" it takes the one whose
  // text before the plus names his home.
  const std::string only = onlyOption(asked.control, dials);
  if (!only.empty()) return only;
  return onlyOption(asked.control, [&](const std::string& normal, const std::string& label) {  // Canada has +1, too
    return dials(normal, label) && judge::CountryOf(text::cut(label, "+").before) == home;
  });
}

// Brazil's "DDD", the "area code" of North America.
std::string areaCode(const Asked& asked) {
  // Some forms want the code without its leading zero: "011" then becomes "11".
  const std::string own = profile::AreaCode(asked.profile().Basics.Phone),
                    code(asksWithoutZero(asked.all) ? text::withoutPrefix(own, "0") : own);
  if (asked.control.Options.empty()) return typesText(asked.control) ? code : "";
  // All digits of a label must make up the code: "(11)" fits 11, "+55 11" doesn't. Without the
  // test for an empty code, a choice with no digits at all would equal it.
  return onlyOption(asked.control, [&](const std::string&, const std::string& label) {
    return !code.empty() && text::digitsOf(label) == code;
  });
}

// Some countries' codes are asked for by their own name: who lives elsewhere has none.
bool isForeignCode(const Asked& asked) {
  // Pairs of a code's own name and the country that uses it. "CEP" asked of somebody whose home
  // isn't "br" makes postcode and savedPostcode both answer nothing, unless the question also has
  // words for any postal code.
  static constexpr std::pair<std::string_view, std::string_view> own[]{
      {"cep", "br"}, {"cap", "it"}, {"eircode", "ie"}, {"pincode", "in"}, {"pin code", "in"}};
  const std::string normal = Normalize(asked.all);
  return !mentions<words::anyPostcode>(normal) && std::ranges::any_of(own, [&](const auto& code) {
    return HasPhrase(normal, code.first) && asked.candidate().homeCountry != code.second;
  });
}

// "PLZ / Ort"
std::string withTown(const Asked& asked, std::string code) {
  if (code.empty() || !asked.mentions<words::townNamed>()) return code;
  // Code and town go together if they fit. "88131 Lindau" has 12 characters, so a field that takes
  // 5 gets "88131" alone. The length is counted in characters, not bytes, and a limit of 0 or less
  // counts as none.
  std::string both = fmt::format("{} {}", code, CityOf(asked.profile().Basics.Location));
  const int64_t most = asked.control.MaxLength;  // beside it the town may have a field of its own
  return most > 0 && int64_t(text::characters(both)) > most ? code : both;
}

// The postal code of his home may stand in his address.
std::string postcode(const Asked& asked) {
  // Reads the location in the profile and nothing else. What he has told of his postal code or
  // address is the business of savedPostcode.
  if (isForeignCode(asked)) return "";
  return typesText(asked.control) ? withTown(asked, postcodeIn(asked.profile().Basics.Location)) : "";
}

// "GitHub username": the last part of the address.
Value github(const Asked& asked) {
  Value link = asked.known.general(IntentGitHub);
  // The link stays whole unless a text field asks for the user name and the question has no words
  // for the whole link.
  if (!typesText(asked.control) || !mentions<words::userName>(Normalize(asked.all)) ||
      mentions<words::wholeLink>(Normalize(asked.all)))
    return link;
  // Slashes at the end go first, or the part after the last one would be empty: an address that
  // ends in "/anna/" gives "anna". A value without a slash is taken as the name already.
  const std::string_view path = text::trimRightOf(link.Text, "/");
  if (const size_t slash = path.rfind('/'); slash != path.npos) link.Text = std::string(path.substr(slash + 1));
  return link;
}

// Splits the address that he told into its parts, with the town of his profile to go by. It is
// null where that fails, and quarter, toldHouse and savedPostcode each have to allow for that.
std::optional<Address> toldAddress(const Asked& asked) {
  return addressIn(asked.known.told(FactAddress).Text, CityOf(asked.profile().Basics.Location));
}

// A postal code that he told by itself goes before the one in his told address, which is read just
// when the first is empty.
Value savedPostcode(const Asked& asked) {
  if (isForeignCode(asked)) return {};
  std::string code = asked.known.told(FactPostcode).Text;
  // Takes one word with a digit, or two if the second begins with a digit, when at least three
  // letters follow: "SW1A 1AA London" gives "SW1A 1AA". In "1234 AB" just two letters follow, so
  // nothing matches and the code stays whole. Cutting the town off also keeps withTown from
  // writing it twice.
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
  // If the told address can't be split into parts, the house is looked for in the raw text
  // instead. A control that takes no text has no house at all, which ends floor and houseNumber
  // early.
  const auto address = toldAddress(asked);
  auto house =
      typesText(asked.control) ? houseIn(address ? address->street : asked.known.told(FactAddress).Text) : std::nullopt;
  // "Os. Rusa 17/42": in some countries the flat stands behind the house.
  static const Phrases flats{"at", "cz", "pl", "sk"};
  // Done just where the form has a separate field for the flat and none was found yet. "17/42"
  // then becomes house 17 and flat 42; in other countries the slash may belong to the number,
  // which stays whole.
  if (house && house->within.empty() && asked.control.FloorApart && flats.of(asked.candidate().homeCountry))
    if (const auto [number, flat, both] = text::cut(house->number, "/"); both)
      house = House{house->street, std::string(number), std::string(flat)};
  return house;
}

// Gives whatever lies within the house, a floor or a flat, as toldHouse found it; "" if he named
// none.
std::string floor(const Asked& asked) {
  const auto house = toldHouse(asked);
  if (!house) return "";
  // "Nr mieszkania": of "m. 7" the number.
  static const Pattern numbered(R"(^(?:m|lok|lgh|apt|apto|bte|nr)\b\.?\s*(\d+\p{L}?)$)");
  // The short word before the number is dropped just if the question asks for a number: "lok. 12a"
  // gives "12a". Anything else, such as "2nd floor", doesn't fit the pattern and is given as it
  // stands.
  const auto door = HasPhrase(Normalize(asked.question), "number") ? numbered.find(house->within) : std::nullopt;
  return door ? std::string((*door)[1]) : house->within;
}

// "Nº"
std::string houseNumber(const Asked& asked) {
  const auto house = toldHouse(asked);
  if (!house) return "";
  // The number stands alone in a number field, where the floor has its own field, or where there
  // is nothing to add. Otherwise the flat would be lost, so it is appended.
  const bool digits = asked.control.Type == "number" || asked.control.FloorApart || house->within.empty();
  // A single character or a short word for a flat follows after a blank; a longer description is
  // set off by a comma, as in "18, 2nd floor".
  static const Pattern door(R"(^(?:.$|(?:m|lok|lgh|apt|bte)\b))");
  const std::string_view between = door.matches(house->within) ? " " : ", ";  // "27 B", "18 m. 7"
  return digits ? house->number : fmt::format("{}{}{}", house->number, between, house->within);
}

// ---- words --------------------------------------------------------------------------------------------------------

// The words of a subject with those that ask for anything of his own.
std::string_view hisOwn(std::initializer_list<std::string_view> lists) {
  // The lists of a subject may be empty, as in hisOwn({}) for the phone's kind: the common words
  // then stand alone. The pairs are built once, at the first call.
  static const std::string_view ofHim = pairsOf("of of_the of_this de do da del", words::himself);
  return together({together(lists), words::himself, ofHim, words::asking});
}

// How a name is written: "as printed on your passport", "without middle names".
std::string_view aboutNames() {
  static const std::string_view phrases =
      together({pairsOf(words::asOn, words::documents), pairsOf(words::comoNo, words::documentos), words::asWritten});
  return phrases;
}

// "Do you have a LinkedIn profile?" Yes, it is known.
int chooseHaving(std::string_view value, const OptionTexts& options, std::string_view question) {
  // A choice that matches the value itself wins, even in a list of yes and no. Without such a
  // match, a list of anything else ends here with a negative index, which stands for no choice.
  if (const int i = chooseLabel(value, options); i >= 0 || !isYesOrNo(options)) return i;
  static const std::vector<std::string> openings = phrasesIn(words::askingForHaving);
  // a number tells nothing of it
  const std::string normal = Normalize(question);
  // The question must begin with one of the openings, and the added blank makes sure that the
  // opening ends with a whole word.
  const bool having =
      std::ranges::any_of(openings, [&](const std::string& opening) { return normal.starts_with(opening + " "); });
  return having && !HasPhrase(normal, "whatsapp") ? choosePolarity(Polarity::Yes, options) : -1;
}

// "Your Acme e-mail", "o telefone da Acme": what the employer gave him, or its own.
bool ofTheCompany(const Asked& asked) {
  const std::string normal = Normalize(asked.question), company = companyIn(asked.question, asked.known.job.Company);
  // Looks at each place where the company is named, since the telling word may stand beside a
  // later one. An empty company has to stop the loop at once: searching for "" would match
  // everywhere.
  for (size_t at = normal.find(company); !company.empty() && at != normal.npos; at = normal.find(company, at + 1)) {
    const std::string_view after = text::trimLeft(std::string_view(normal).substr(at + company.size())),
                           before = text::trimRight(std::string_view(normal).substr(0, at));
    // The next word may name something given by companies, as after "Acme" in "Your Acme e-mail";
    // the word before may be one of belonging, as "da" in "o telefone da Acme". If `before` is one
    // word, rfind finds no blank, and adding 1 to npos wraps to 0, which takes all of it.
    if (isOneOf<words::givenByCompanies>(after.substr(0, after.find(' '))) ||
        isOneOf<words::belongingTo>(before.substr(before.rfind(' ') + 1)))
      return true;
  }
  return false;
}

// An address at the employer isn't his private one, so such a question stays unanswered.
Value email(const Asked& asked) { return ofTheCompany(asked) ? Value() : asked.known.general(IntentEmail); }
Value phone(const Asked& asked) {
  // Who has no other number gives this one where there must be one.
  const bool atHome = HasPhrase(Normalize(asked.question), "home") && !asked.control.Required;
  if (atHome || ofTheCompany(asked)) return {};
  Value value = asked.known.general(IntentPhone);
  // "UK telephone number": he has one, or another country's.
  // "Include the country code if outside Australia", beside it, names none of it.
  const std::string_view label = text::isBlank(asked.control.Label) ? asked.question : asked.control.Label;
  // What stands in brackets is advice and must not count as naming a country.
  const std::string_view number = text::cut(label, "(").before;
  const std::vector<std::string> countries = judge::CountryCodes(withoutCodes(number));
  // A question that names no place takes any number. Otherwise it must name exactly one country,
  // and his number must dial like that one: "UK telephone number" takes a +44 number and leaves a
  // +49 one out.
  const bool fits = !SpeaksOfPlace(number) || (countries.size() == 1 && dialsLikeHome(value.Text, countries[0]));
  return fits ? value : Value();
}

// "Email; Paper", "Phone; E-mail; Text message": as he said.
std::string contactWay(const Asked& asked) {
  // One bit for each way, so that a text or a label that names several of them becomes a sum:
  // e-mail and phone together are 3.
  static const Phrases ways{{1, phrasesIn(words::byEmail)},
                            {2, phrasesIn(words::byPhone)},
                            {4, phrasesIn(words::byText)},
                            {8, {"whatsapp"}},
                            {16, phrasesIn(words::byLetter)}};
  const uint32_t wanted = ways.in(Normalize(asked.known.told(FactContactWay).Text));
  // Without this, a choice that names none of the ways would have 0 as well and pass for what he
  // said.
  if (!wanted) return "";
  // The sets must be equal. If he said e-mail or phone, a choice with both fits, while "Phone"
  // alone has 2 and not 3.
  return onlyOption(asked.control, [&](const std::string& normal) { return ways.in(normal) == wanted; });
}

// A full name is the one thing that may fill the blank name of the profile. A first or last name
// alone would leave half a name there, so it is kept for this form, or not learned at all while
// the profile has no name.
std::optional<std::string_view> learnName(Given& given) {
  if (given.intent == IntentFullName) return given.intoBlank(given.profile.Basics.Name);
  return text::isBlank(given.profile.Basics.Name) ? std::nullopt : std::optional(given.forThisForm());
}
std::optional<std::string_view> learnEmail(Given& given) { return given.intoBlank(given.profile.Basics.Email); }
// A number that he gives in place of another one is his new one. The same in another form is for the form.
std::optional<std::string_view> learnPhone(Given& given) {
  std::string& phone = given.profile.Basics.Phone;
  const profile::Phone old = profile::ReadPhone(phone), fresh = profile::ReadPhone(given.value);
  // Replacing the number takes proof that it is a different and complete one: typed and not
  // chosen, with a country code, at least eight digits, and a national part that the old number
  // doesn't end with. Whatever fails here goes to intoBlank, which is handed the same field.
  if (given.choice || text::isBlank(phone) || SameNumber(IntentPhone, phone, given.value) || fresh.Code.empty() ||
      fresh.Digits.size() < 8 || old.Digits.ends_with(fresh.National))
    return given.intoBlank(phone);
  phone = given.value;
  return LearnedProfile;
}

std::optional<std::string_view> learnLink(Given& given) {
  // A choice such as "Yes" is no link.
  if (given.choice) return std::nullopt;
  const std::string_view key = subjectNamed(given.intent)->key;
  // A link that the profile already answers with isn't replaced: the new one then serves this form
  // alone.
  for (const profile::Answer& row : profile::DefaultAnswers(given.profile))
    if (row.Key == key && !text::isBlank(row.Text)) return given.forThisForm();
  // Whatever isn't LinkedIn or GitHub is stored as "Portfolio". That holds for the three subjects
  // that learn through here; a further one would need its own name.
  const std::string_view name = given.intent == IntentLinkedIn ? "LinkedIn"
                                : given.intent == IntentGitHub ? "GitHub"
                                                               : "Portfolio";
  given.profile.Basics.Links.push_back({std::string(name), given.value});
  return LearnedProfile;
}

}  // namespace

// The rows for the first and the last name turn away words that ask for both names, and the row
// for the full name claims them. A change to one side has to be matched on the other, or "first
// and last name" could go to the wrong row.
std::vector<Subject> nameSubjects() {
  return {
      {.intent = IntentFirstName,
       .traits = trait::inProfile,
       .words = words::firstName.more({.guessUnless = together({words::otherPeople, words::bothNames}),
                                       .own = hisOwn({words::purposes, aboutNames()}),
                                       .other = words::bothNames}),
       .profile = [](const Known& known) { return dividedName(known.profile()).First; },
       .value = firstName,
       .learn = learnName},
      {.intent = IntentLastName,
       .traits = trait::inProfile,
       .words = words::lastName.more({.guessUnless = together({words::otherPeople, words::bothNames}),
                                      .own = hisOwn({words::purposes, aboutNames()}),
                                      .other = words::bothNames}),
       .profile = [](const Known& known) { return dividedName(known.profile()).Rest; },
       .value = lastName,
       .learn = learnName},
      {.intent = IntentFullName,
       .traits = trait::inProfile,
       .words = words::fullName.more(
           {.guess = words::bothNames,
            .own = hisOwn({pairsOf(words::nameOf, words::himself), words::purposes, aboutNames(), words::bothNames}),
            .needs = words::bothNames}),
       .profile = [](const Known& known) { return std::string(withoutTitles(known.profile().Basics.Name)); },
       .value = fullName,
       .learn = learnName},
  };
}

// E-mail and phone are guessed from looser words in typed fields, except where the question is
// about skills. All rows choose through chooseHaving, so that a list of yes and no can be answered
// from a known value. The keys of the link rows are also what learnLink uses to find a link that
// is there already.
std::vector<Subject> contactSubjects() {
  return {
      {.intent = IntentEmail,
       .key = "email",
       .traits = trait::inProfile,
       .guesses = {{kind::typed, words::email.more({.guessUnless = words::aboutSkills})}},
       .words =
           words::email.more({.own = hisOwn({pairsOf(words::ofA, words::mailWords), words::purposes, words::reaching}),
                              .other = words::notHis}),
       .profile = [](const Known& known) { return known.profile().Basics.Email; },
       .value = email,
       .choose = chooseHaving,
       .learn = learnEmail},
      {.intent = IntentPhone,
       .key = "phone",
       .traits = trait::inProfile,
       .guesses = {{kind::typed, words::phone.more({.guessUnless = words::aboutSkills})}},
       .words = words::phone.more(
           {.own = hisOwn({pairsOf(words::withIts, words::codes), pairsOf(words::comO, words::codigos),
                           pairsOf(words::forForeign, words::numbersOfPhones),
                           pairsOf(words::numberOf, words::phonesCalled), pairsOf(words::ofA, words::phoneOrNumber),
                           words::purposes, words::reaching}),
            .other = words::notHis}),
       .profile = [](const Known& known) { return known.profile().Basics.Phone; },
       .value = phone,
       .choose = chooseHaving,
       .learn = learnPhone},
      {.intent = IntentLinkedIn,
       .key = "linkedin_url",
       .traits = trait::inProfile,
       .words = words::linkedin.more({.guessUnless = together({words::otherPeople, words::aboutSkills}),
                                      .own = hisOwn({words::ofLinks, words::purposes}),
                                      .other = words::notHis}),
       .choose = chooseHaving,
       .learn = learnLink},
      {.intent = IntentGitHub,
       .key = "github_url",
       .traits = trait::inProfile,
       .words = words::github.more({.guessUnless = words::aboutSkills,
                                    .own = hisOwn({words::ofLinks, words::purposes}),
                                    .other = words::notHis}),
       .value = github,
       .choose = chooseHaving,
       .learn = learnLink},
      {.intent = IntentPortfolio,
       .key = "portfolio_url",
       .traits = trait::inProfile,
       .words = words::portfolio.more({.guessUnless = words::aboutSkills,
                                       .own = hisOwn({words::ofLinks, words::purposes}),
                                       .other = words::notHis}),
       .choose = chooseHaving,
       .learn = learnLink},
  };
}

// Several rows have two sources: for the postal code `tell` reads the profile and `value` what he
// told; for the phone's kind `tell` goes by the digits and `value` by likelihood. Rows with
// neither hook, such as marital status, just supply words to recognise the question. The row for
// personal data has nothing but guesses for typed fields.
std::vector<Subject> identitySubjects() {
  return {
      {.intent = IntentCPF,
       .key = "cpf",
       .traits = trait::onlyHis | trait::identifies,
       .guesses = {{kind::typed, words::cpf}},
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
      {.intent = "fact:dial code",
       .traits = trait::inProfile,
       .words = words::dialCode.more({.own = hisOwn({})}),
       .tell = dialCode},
      {.intent = "fact:area code",
       .traits = trait::inProfile,
       .words = words::areaCode.more({.own = hisOwn({})}),
       .tell = areaCode},
      {.intent = FactPreferredName, .traits = trait::narrow, .words = words::preferredName},
      {.intent = FactNamePart, .traits = trait::inProfile, .words = words::namePart, .tell = partOfName},
      {.intent = "fact:marital status", .words = words::maritalStatus},
      {.intent = "fact:birth place", .words = words::birthPlace},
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
       .words = words::postcode.more({.own = hisOwn({words::atHome, words::purposes})}),
       .value = savedPostcode,
       .tell = postcode},
      {.intent = FactAddress,
       .traits = trait::identifies,
       .words = words::streetAddress.more({.own = hisOwn({words::atHome})})},
      {.intent = FactQuarter,
       .traits = trait::identifies,
       .words = words::quarter.more({.own = hisOwn({words::atHome})}),
       .tell = quarter},
      {.intent = FactHouseNumber,
       .traits = trait::identifies,
       .words = words::houseNumber.more({.own = hisOwn({words::atHome})}),
       .tell = houseNumber},
      {.intent = FactFloor,
       .traits = trait::identifies,
       .words = words::floor.more({.own = hisOwn({words::atHome})}),
       .tell = floor},
      {.intent = "fact:tax number",
       .traits = trait::identifies,
       .words = words::taxNumber.more({.own = hisOwn({words::purposes})})},
      {.intent = "fact:mexican tax number",
       .traits = trait::identifies,
       .words = words::mexicanTaxNumber.more({.own = hisOwn({words::purposes})})},
      {.intent = "fact:mother", .traits = trait::identifies, .words = words::mother},
      {.intent = "fact:father", .traits = trait::identifies, .words = words::father},
  };
}

}  // namespace quillon::answers
