// Decides how to type a phone number: as the form shows or describes it, or else in the clearest way.
#include "answers/phone_wishes.h"
#include "answers/scopes.h"
#include "base/pattern.h"
#include "base/text.h"
#include "base/written.h"
#include "forms/filler_internal.h"
#include "forms/phones_internal.h"
#include "judge/countries.h"
#include "profile/phones.h"

namespace quillon::forms {
namespace {

using profile::Phone;

// Whether an example begins with another country's code. It then shows how numbers are written there.
bool isFromAbroad(std::string_view example, std::string_view code) {
  static const Pattern leading(R"(^\(?\+\(?([\dXx#_]+))"), blank("^[09Xx#_]+$"),
      american(R"(^1[ .\-]\(?[2-9]\d\d\)?[ .\-]\d{3}[ .\-]\d{4}$)");  // with the country's code, but without "+"
  if (american.matches(example)) return !code.empty() && code != "1";
  const auto shown = leading.find(example);
  if (!shown || (*shown)[1] == code) return false;
  return (*shown)[1].size() != code.size() || !blank.matches((*shown)[1]);
}

// The number in the notation that the form shows: "(XXX) XXX-XXXX", "999-999-9999". Empty when it shows none that fits.
std::string asShown(const Phone& phone, std::string_view text) {
  static const Pattern shapes(R"((?:^|[^\pL\d])([+(]*[\dXx#_][\dXx#_ ().\-/]{5,20}[\dXx#_]))");  // not the end of "ex."
  // "053-000-0000" shows that numbers begin with a zero, which ours may lack. "(00) 00000-0000" only shows the places.
  static const Pattern dialsZero(R"(^\(?0.*[1-8])");
  const auto isDigit = [](char sign) {
    return std::isdigit(static_cast<unsigned char>(sign)) || text::contains("Xx#_", std::string_view(&sign, 1));
  };
  for (const Match& found : shapes.findAll(text)) {
    std::string written(found[1]);
    if (written.starts_with('(') && !text::contains(written, ")")) written.erase(0, 1);  // "Phone (xxx-xxx-xxxx)"
    const auto size = size_t(std::ranges::count_if(written, isDigit));
    const std::string& digits = size == phone.National.size() ? phone.National : phone.Digits;
    if (size != digits.size() || digits.empty() || isFromAbroad(written, phone.Code)) continue;
    if (dialsZero.matches(written) && !digits.starts_with("0")) continue;
    auto next = digits.begin();
    for (char& sign : written)
      if (isDigit(sign)) sign = *next++;
    return written;
  }
  return {};
}

// Whether the number can be typed without its country's code.
bool isLocal(const Filler& filler, const Phone& phone) {
  const std::string home = answers::HomeCountry(filler.Known().Profile());
  const std::string there = judge::PostingCountry(filler.Run.Applicant.Job);
  return phone.Code == "1" || (!phone.Code.empty() && !home.empty() && (there.empty() || there == home));
}

}  // namespace

std::vector<std::string> phoneAsAsked(const Filler& filler, const std::string& number, std::string_view text) {
  const Phone phone = profile::ReadPhone(number);
  if (std::string shown = asShown(phone, text); !shown.empty()) return {std::move(shown)};
  const answers::PhoneWishes wanted(text);
  if (!wanted.Any()) return {};
  std::vector<std::string> writings{number};
  if (!phone.Code.empty()) {
    const std::vector<std::string> here{profile::AtHome(number), phone.National},
        abroad{"00" + phone.Digits, phone.Digits};
    const bool local = isLocal(filler, phone);
    writings = {"+" + phone.Digits};
    for (const auto& some : {local ? here : abroad, local ? abroad : here})
      writings.insert(writings.end(), some.begin(), some.end());
  } else {
    writings.push_back(phone.Digits);
  }
  std::erase_if(writings, [&](const std::string& one) { return !wanted.Takes(one, phone); });
  return writings;
}

std::vector<std::string> phoneWritings(const Filler& filler, const FillerState& state, const Control& control,
                                       const std::string& number, const std::optional<std::string>& refused) {
  const Phone phone = profile::ReadPhone(number);
  if (const auto part = state.Neighbours.PhoneParts.find(control.ID); part != state.Neighbours.PhoneParts.end()) {
    // The fields' parts are counted in the whole number. `number` may lack its first digits, if the form wants it so
    // ("sin 15").
    const std::string own = profile::ReadPhone(filler.Known().Profile().Basics.Phone).National;
    const std::string& whole = own.ends_with(phone.National) ? own : phone.National;
    return {whole.substr(std::min(part->second.first, whole.size()), part->second.second)};
  }
  if (std::string rest = answers::BehindPrefix(phone, control.Affix); !rest.empty()) return {std::move(rest)};
  // The site's error message about a number counts more than the general hint in the form.
  if (auto asked = phoneAsAsked(filler, number, refused.value_or("")); !asked.empty()) return asked;
  const std::string beside = fmt::format("{}\n{}\n{}", control.Placeholder, control.Help, control.Label);
  if (filler.Spec.ByLooks)
    if (auto asked = phoneAsAsked(filler, number, beside); !asked.empty()) return asked;
  if (refused && !phone.Code.empty()) return {isLocal(filler, phone) ? profile::AtHome(number) : "00" + phone.Digits};
  // If the field itself contains the code, the list beside it only changes that.
  const bool holdsCode = text::trim(control.Value).starts_with("+");
  if (state.Neighbours.DialApart && !phone.Code.empty() && !holdsCode) return {phone.National};
  std::vector<std::string> writings{number, (phone.Code.empty() ? "" : "+") + phone.Digits};
  // More sites refuse a number with signs than one without.
  if (filler.Spec.ByLooks) std::swap(writings[0], writings[1]);
  // Short fields, and those that format the number, have no room for the country's code. It isn't needed in the
  // candidate's own country.
  if (isLocal(filler, phone)) writings.insert(writings.end(), {profile::AtHome(number), phone.National});
  return writings;
}

}  // namespace quillon::forms
