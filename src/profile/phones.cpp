/*
 * Splits phone numbers, as people write them, into a country's code and the rest, by one constant
 * table. ReadPhone is the core: it drops a bracketed zero through WithoutTrunkZero, reduces the
 * text to digits and looks up the code. AtHome, AreaCode and WithoutCode build on its result.
 * WithoutCode and WithoutDigits cut the written text and keep its later punctuation, while AtHome
 * gives bare digits. A number that starts with neither "+" nor "00" has no code and counts as
 * national throughout.
 */
#include "profile/phones.h"

#include <algorithm>

#include "base/text.h"

namespace quillon::profile {
namespace {

// No code begins another one. Countries that share one stand side by side.
struct Dial {
  // The digits alone, without plus or zeros, and two-letter country codes in lower case with a
  // space between them.
  std::string_view code, countries;
};
// ReadPhone stops at the first entry that fits, so the order is free only while no code begins
// another: with "35" above "353", "+353 85 123 4567" would get code 35 and national digits
// 3851234567.
constexpr Dial codes[]{{"1", "us ca ag ai as bb bm bs dm do gd gu jm kn ky lc mp ms pr sx tc tt vc vg vi"},
                       {"7", "ru kz"},
                       {"20", "eg"},
                       {"27", "za"},
                       {"30", "gr"},
                       {"31", "nl"},
                       {"32", "be"},
                       {"33", "fr"},
                       {"34", "es"},
                       {"36", "hu"},
                       {"39", "it va"},
                       {"40", "ro"},
                       {"41", "ch"},
                       {"43", "at"},
                       {"44", "gb gg im je"},
                       {"45", "dk"},
                       {"46", "se"},
                       {"47", "no sj"},
                       {"48", "pl"},
                       {"49", "de"},
                       {"51", "pe"},
                       {"52", "mx"},
                       {"53", "cu"},
                       {"54", "ar"},
                       {"55", "br"},
                       {"56", "cl"},
                       {"57", "co"},
                       {"58", "ve"},
                       {"60", "my"},
                       {"61", "au"},
                       {"62", "id"},
                       {"63", "ph"},
                       {"64", "nz"},
                       {"65", "sg"},
                       {"66", "th"},
                       {"81", "jp"},
                       {"82", "kr"},
                       {"84", "vn"},
                       {"86", "cn"},
                       {"90", "tr"},
                       {"91", "in"},
                       {"92", "pk"},
                       {"93", "af"},
                       {"94", "lk"},
                       {"95", "mm"},
                       {"98", "ir"},
                       {"211", "ss"},
                       {"212", "ma eh"},
                       {"213", "dz"},
                       {"216", "tn"},
                       {"218", "ly"},
                       {"220", "gm"},
                       {"221", "sn"},
                       {"222", "mr"},
                       {"223", "ml"},
                       {"224", "gn"},
                       {"225", "ci"},
                       {"226", "bf"},
                       {"227", "ne"},
                       {"228", "tg"},
                       {"229", "bj"},
                       {"230", "mu"},
                       {"231", "lr"},
                       {"232", "sl"},
                       {"233", "gh"},
                       {"234", "ng"},
                       {"235", "td"},
                       {"236", "cf"},
                       {"237", "cm"},
                       {"238", "cv"},
                       {"239", "st"},
                       {"240", "gq"},
                       {"241", "ga"},
                       {"242", "cg"},
                       {"243", "cd"},
                       {"244", "ao"},
                       {"245", "gw"},
                       {"248", "sc"},
                       {"249", "sd"},
                       {"250", "rw"},
                       {"251", "et"},
                       {"252", "so"},
                       {"253", "dj"},
                       {"254", "ke"},
                       {"255", "tz"},
                       {"256", "ug"},
                       {"257", "bi"},
                       {"258", "mz"},
                       {"260", "zm"},
                       {"261", "mg"},
                       {"262", "re yt"},
                       {"263", "zw"},
                       {"264", "na"},
                       {"265", "mw"},
                       {"266", "ls"},
                       {"267", "bw"},
                       {"268", "sz"},
                       {"269", "km"},
                       {"290", "sh"},
                       {"291", "er"},
                       {"297", "aw"},
                       {"298", "fo"},
                       {"299", "gl"},
                       {"350", "gi"},
                       {"351", "pt"},
                       {"352", "lu"},
                       {"353", "ie"},
                       {"354", "is"},
                       {"355", "al"},
                       {"356", "mt"},
                       {"357", "cy"},
                       {"358", "fi ax"},
                       {"359", "bg"},
                       {"370", "lt"},
                       {"371", "lv"},
                       {"372", "ee"},
                       {"373", "md"},
                       {"374", "am"},
                       {"375", "by"},
                       {"376", "ad"},
                       {"377", "mc"},
                       {"378", "sm"},
                       {"380", "ua"},
                       {"381", "rs"},
                       {"382", "me"},
                       {"383", "xk"},
                       {"385", "hr"},
                       {"386", "si"},
                       {"387", "ba"},
                       {"389", "mk"},
                       {"420", "cz"},
                       {"421", "sk"},
                       {"423", "li"},
                       {"500", "fk"},
                       {"501", "bz"},
                       {"502", "gt"},
                       {"503", "sv"},
                       {"504", "hn"},
                       {"505", "ni"},
                       {"506", "cr"},
                       {"507", "pa"},
                       {"508", "pm"},
                       {"509", "ht"},
                       {"590", "gp bl mf"},
                       {"591", "bo"},
                       {"592", "gy"},
                       {"593", "ec"},
                       {"594", "gf"},
                       {"595", "py"},
                       {"596", "mq"},
                       {"597", "sr"},
                       {"598", "uy"},
                       {"599", "cw bq"},
                       {"670", "tl"},
                       {"673", "bn"},
                       {"674", "nr"},
                       {"675", "pg"},
                       {"676", "to"},
                       {"677", "sb"},
                       {"678", "vu"},
                       {"679", "fj"},
                       {"680", "pw"},
                       {"682", "ck"},
                       {"685", "ws"},
                       {"686", "ki"},
                       {"687", "nc"},
                       {"688", "tv"},
                       {"689", "pf"},
                       {"691", "fm"},
                       {"692", "mh"},
                       {"850", "kp"},
                       {"852", "hk"},
                       {"853", "mo"},
                       {"855", "kh"},
                       {"856", "la"},
                       {"880", "bd"},
                       {"886", "tw"},
                       {"960", "mv"},
                       {"961", "lb"},
                       {"962", "jo"},
                       {"963", "sy"},
                       {"964", "iq"},
                       {"965", "kw"},
                       {"966", "sa"},
                       {"967", "ye"},
                       {"968", "om"},
                       {"970", "ps"},
                       {"971", "ae"},
                       {"972", "il"},
                       {"973", "bh"},
                       {"974", "qa"},
                       {"975", "bt"},
                       {"976", "mn"},
                       {"977", "np"},
                       {"992", "tj"},
                       {"993", "tm"},
                       {"994", "az"},
                       {"995", "ge"},
                       {"996", "kg"},
                       {"998", "uz"}};

}  // namespace

// Cuts out the first "(0)" and nothing else, so blanks around it stay. A number without "+" or
// "00" comes back unchanged, because at home that zero is dialled.
std::string WithoutTrunkZero(std::string_view number) {
  static constexpr std::string_view zero = "(0)";
  const bool abroad = text::trim(number).starts_with("+") || text::trim(number).starts_with("00");
  const size_t at = abroad ? number.find(zero) : number.npos;
  if (at == number.npos) return std::string(number);
  return fmt::format("{}{}", number.substr(0, at), number.substr(at + zero.size()));
}

// Code is set only when the table knows it; otherwise National equals Digits. The bracketed zero
// has to go first, or "+49 (0)711 123456" would give 0711123456 as National instead of 711123456.
// Empty input gives three empty fields.
Phone ReadPhone(std::string_view given) {
  const std::string plain = WithoutTrunkZero(given);
  const std::string_view text = text::trim(plain);
  Phone phone;
  std::ranges::copy_if(text, std::back_inserter(phone.Digits), [](char c) { return c >= '0' && c <= '9'; });
  // These zeros go before the lookup, as no code starts with 0: 00353851234567 becomes
  // 353851234567.
  if (text.starts_with("00")) phone.Digits.erase(0, 2);
  // Only a number marked as international is looked up. The digits of "(512) 555-0148" begin with
  // 51, a code in the table, and would lose them.
  if (text.starts_with("+") || text.starts_with("00")) {
    const auto found =
        std::ranges::find_if(codes, [&](const Dial& dial) { return phone.Digits.starts_with(dial.code); });
    if (found != std::end(codes)) phone.Code = found->code;
  }
  phone.National = phone.Digits.substr(phone.Code.size());
  return phone;
}

// Measures the code through ReadPhone, then has WithoutDigits drop that many digits from the
// written text. Without a known code only outer blanks and a bracketed zero go.
std::string WithoutCode(std::string_view number) {
  const std::string plain = WithoutTrunkZero(text::trim(number));
  number = plain;
  const size_t code = ReadPhone(number).Code.size();
  // The two zeros are digits too, so they must go before the count: otherwise "005511987654321"
  // would lose only its "00" and keep the 55.
  return WithoutDigits(code ? text::withoutPrefix(number, "00") : number, code);
}

// Puts the zero before National only for a listed code. A number without a known code keeps its
// own digits, so "07700 900142" gives 07700900142 with no second zero.
std::string AtHome(std::string_view number) {
  // Where a zero goes before the number. Most others have none.
  static constexpr std::string_view zero[] = {"27", "31", "32", "33",  "40",  "41",  "43",  "44",  "46",  "49", "61",
                                              "64", "81", "84", "353", "358", "380", "381", "385", "386", "972"};
  const Phone phone = ReadPhone(number);
  const bool has = std::ranges::find(zero, phone.Code) != std::end(zero);
  return fmt::format("{}{}", has ? "0" : "", phone.National);
}

// Codes 1 and 55 have area codes of fixed length, which are cut from the digits however they are
// grouped. For the others the grouping that the writer chose has to show where the area code ends.
std::string AreaCode(std::string_view number) {
  const Phone phone = ReadPhone(number);
  if (phone.Code.empty()) return "";
  // With fewer than ten national digits the area code may have been left out, so none is given.
  if (phone.Code == "55" || phone.Code == "1")
    return phone.National.size() < 10 ? "" : phone.National.substr(0, phone.Code == "1" ? 3 : 2);
  std::string rest = WithoutCode(number);  // elsewhere it is as long as he writes it
  for (char& sign : rest)
    if (sign < '0' || sign > '9') sign = ' ';
  // The first group of two or more digits decides, and later ones are not tried: "9 341 555 2748"
  // passes over the lone 9 and picks 341.
  for (const std::string_view group : text::fields(rest))
    if (group.size() > 1) {
      // AtHome differs from National exactly when it put a zero in front, so its list serves here
      // too: 171 becomes 0171 under code 49.
      const std::string_view zero = AtHome(number) == phone.National ? "" : "0";
      // A group of five digits or more may run on into the rest of the number: 93415552748,
      // written in one piece, gives nothing.
      return group.size() < 5 ? fmt::format("{}{}", zero, group) : "";
    }
  return "";
}

// Counts digits only, cuts behind the last one counted and strips separators: "(55) 11" with 2
// leaves ") 11", then "11". An opening bracket is not stripped, so "+55 (11) 98765-4321" keeps its
// "(11)". With 0, or more digits than the text has, the text comes back whole.
std::string WithoutDigits(std::string_view number, size_t digits) {
  if (digits == 0) return std::string(number);
  for (size_t at = 0, seen = 0; at < number.size(); ++at)
    if (number[at] >= '0' && number[at] <= '9' && ++seen == digits)
      return std::string(text::trimLeftOf(number.substr(at + 1), " -.)"));
  return std::string(number);
}

// The view returned points at a literal in the table, so it stays valid. An unknown country gives
// an empty one.
std::string_view DialCode(std::string_view country) {
  // The list is searched as plain text, hence the check of the length: an empty text lies in every
  // list and would give "1", and a single letter could match inside a country's name.
  for (const auto& [code, countries] : codes)
    if (country.size() == 2 && text::contains(countries, country)) return code;
  return {};
}

}  // namespace quillon::profile
