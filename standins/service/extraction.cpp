// Reads a profile out of a résumé or a LinkedIn page.
#include <algorithm>
#include <optional>
#include <set>

#include "base/pattern.h"
#include "base/text.h"
#include "judge/brazil.h"
#include "judge/normalise.h"
#include "service/dates.h"
#include "service/education.h"
#include "service/entries_internal.h"
#include "service/judgement.h"
#include "service/lists.h"
#include "service/names.h"
#include "service/positions.h"
#include "service/remarks.h"
#include "service/resume_internal.h"
#include "service/resume_text.h"

namespace quillon::standins {
namespace {

bool hasDigit(std::string_view text) { return text.find_first_of("0123456789") != text.npos; }

// ---- name, contact and headline -----------------------------------------------------------------------------------

const Pattern& emailPattern() {
  // The static is built at the first call and then shared by every search for an address in
  // readHead.
  static const Pattern email(R"([A-Za-z0-9._%+-]+@[A-Za-z0-9.-]+\.[A-Za-z]{2,})");
  return email;
}

// Three patterns run one after the other, and whole codes go first: "Leeds LS1 4AP" loses all of
// "LS1 4AP" before the second pattern looks for half a code behind a town. The second and third
// put back what they captured, so "Austin, TX 78701" becomes "Austin, TX". A text without a code
// comes back unchanged, and readHead relies on that to tell whether there was one.
std::string withoutPostalCodes(std::string_view text) {
  static const Pattern codes(
      R"((?:\bCEP\b:? ?)?\b\d{2}\.?\d{3}-\d{3}\b|\b\d{4}-\d{3}\b|\bCEP:? ?\d{8}\b|\b[A-Z]{1,2}\d[A-Z\d]? \d[A-Z]{2}\b|\b[A-Z]\d[A-Z] ?\d[A-Z]\d\b)"),
      district(R"((\pL{4,}) [A-Z]{1,2}\d{1,2}(\s*(?:[|•·,]|$)))"),  // "Nottingham NG7"
      zip(R"((\b[A-Z]{2}|, \p{Lu}\pL{3,}(?: \p{Lu}\pL+)?),? \d{5}(?:-\d{4})?\b)");
  const std::string plain = district.replaceAll(
      codes.replaceAll(text, " "), [](const Match& match) { return fmt::format("{}{}", match[1], match[2]); });
  return zip.replaceAll(plain, [](const Match& match) { return std::string(match[1]); });
}

// "Newport, Wales"
bool isTown(const std::string& text) {
  // This judges by shape alone and knows no towns: capitals at the start, small joining words such
  // as "upon" between, and perhaps one more part behind a comma, slash or dash. Many names of
  // people and firms have that shape too, so callers need some other sign beside it.
  static const Pattern names(
      R"(^\p{Lu}[\pL'’.]+(?:[ -](?:\p{Lu}[\pL'’.]*|d[aeo]s?|upon|on|le))*(?:(?:, ?| ?/ ?| - )\p{Lu}[\pL .]+)?$)");
  return names.matches(text) && text::fields(text).size() <= 5 && !NamesRole(text) && !NamesDegree(text);
}

// The place in a line of an address, or empty: "14 Mill Lane, Leeds" is in Leeds. The town before a postal code is one
// even when nobody knows it.
std::string placeIn(const std::string& piece, bool hadCode) {
  // The rules run from the surest to the weakest, and the first that fits decides. A piece without
  // digits that is wholly a place, or ends in one, is kept as it stands.
  if (!hasDigit(piece) && (IsPlaceAlone(piece) || EndsInPlace(piece) || (NamesState(piece) && !NamesRole(piece))))
    return piece;
  // "5521 Tuttle Rd Dublin, OH"
  static const Pattern behindStreet(
      R"(^\d.*\b(?:Street|St|Road|Rd|Avenue|Ave|Lane|Ln|Drive|Dr|Court|Ct|Blvd|Way|Place|Pl|Circle|Cir)\.? (\p{Lu}[^,\d]*, [^,\d]+)$)");
  if (const auto match = behindStreet.find(piece)) return std::string((*match)[1]);
  const Placed parts = PlaceBehind(piece);
  // "Rotebühlstraße 88, 70178 Stuttgart, Germany"
  static const Pattern beforeCountry(R"(\d.*[,\d] (\p{Lu}[^,\d]+)$)");
  // PlaceBehind may give only the country, and the town is then the last capitalised part behind a
  // digit or comma: the rest "Rotebühlstraße 88, 70178 Stuttgart" with "Germany" gives "Stuttgart,
  // Germany". A place with a comma, slash or dash in it already has its town, so nothing is put
  // before it.
  if (const auto match = beforeCountry.find(parts.Rest);
      match && !parts.Place.empty() && parts.Place.find_first_of(",/-") == parts.Place.npos)
    return fmt::format("{}, {}", (*match)[1], parts.Place);
  // "Campeche, Florianópolis/SC" is a district and its town.
  if (!hasDigit(parts.Rest) && isTown(piece) && !IsHouse(parts.Rest) && !parts.Place.empty() &&
      parts.Place.find_first_of(",/-") == parts.Place.npos)
    return piece;  // "Exeter, UK"
  // Without a house number the rest has to pass for a district: under four words, a proper name,
  // neither employer nor role, and before a place that has two parts. Otherwise the piece isn't
  // taken for an address, and readHead may still read it as something else.
  if (!hasDigit(parts.Rest))
    return text::fields(parts.Rest).size() < 4 && IsProperName(parts.Rest) && !IsHouse(parts.Rest) &&
                   !NamesRole(parts.Rest) && parts.Place.find_first_of(",/-") != parts.Place.npos
               ? parts.Place
               : "";
  // From here on the rest holds a digit. The number, the street and the comma are evidence enough
  // for "Dungarvan", but only while PlaceBehind has found no place itself.
  static const Pattern house(
      R"(^\d{1,4}[A-Za-z]? [^,]+, (\p{Lu}[^,\d]+(?:, [^,\d]+)?)$)");  // "14 Quay Road, Dungarvan"
  if (const auto match = parts.Place.empty() ? house.find(piece) : std::nullopt) return std::string((*match)[1]);
  static const Pattern town(R"(, (\p{Lu}[^,\d]+)$)");
  // What stands behind the last comma is a weak sign, so it counts only if a postal code was taken
  // from the line.
  if (const auto match = hadCode && parts.Place.empty() ? town.find(piece) : std::nullopt)
    return std::string((*match)[1]);
  return parts.Place;
}

// Where an employer is that stands beside the name: "Thornfield University, Halifax". Nothing when none is named.
std::optional<std::string> behindHouse(const std::string& text) {
  // Two kinds of nothing are kept apart: nullopt means that no employer was found and readHead
  // goes on trying, while an empty string means that there is one without a place, which uses up
  // the piece.
  if (!text::contains(text, ", ")) return std::nullopt;  // "Hotel Receptionist"
  size_t from = 0;
  for (const std::string_view part : text::split(text, ", ")) {
    // `from` points behind the part and its comma. In "Thornfield University, Halifax" that is 21
    // + 2 = 23, where "Halifax" begins. Behind the last part it lies beyond the end, which is why
    // it is compared with the size before substr, which would throw.
    from += part.size() + 2;
    if (IsHouse(part) && RoleIn(part) < 2) return from < text.size() ? text.substr(from) : std::string();
  }
  return std::nullopt;
}

// "mobile" of "mobile 07700 900256"
bool isContactLabel(const std::string& text) {
  return text::fields(text).size() < 3 &&
         Words(text).names("fone,telefone,tel,phone,mobile,cel,celular,email,e mail,contato,contact,whatsapp,address");
}

// "Gwen Pritchard ACCA", "Tamika Broussard, LMSW": what somebody has passed is no part of his name.
std::vector<std::string> passedBehind(std::string& name) {
  // The first form needs a small letter somewhere before the capitals, and the second a comma. So
  // a name written wholly in capitals, with no comma, doesn't lose its last word.
  static const Pattern letters(
      R"(^(.*\p{Ll}.*?(?:,\s*|\s+)|.+?,\s*)((?:\p{Lu}\.?){2,}(?:-\p{Lu}+)?|\p{Lu}\p{Ll}?\p{Lu}\p{Ll}?)$)");
  std::vector<std::string> passed;
  // Each round takes one group of letters off the end, so they are gathered from last to first. It
  // stops when fewer than two words would be left for the name, or at "Jr" and the like, which
  // belong to it.
  while (true) {
    const auto match = letters.find(name);
    if (!match || text::fields((*match)[1]).size() < 2 || Words((*match)[2]).names("jr,sr,ii,iii,iv")) return passed;
    // A degree is cut from the name as well, but isn't handed back as a certificate.
    if (!NamesDegree((*match)[2])) passed.emplace_back((*match)[2]);
    name = std::string(text::trimRightOf((*match)[1], ", "));
  }
}

// The name among the first lines: his address often holds parts of it, and it looks like a heading.
std::string nameIn(const std::vector<Line>& lines, std::string_view email) {
  // Without an e-mail this is empty, no word can be found in it, and only the heading counts.
  const std::string address = text::lower(text::cut(email, "@").before);
  std::string best;
  size_t most = 0;
  for (const Line& line : lines)
    for (const std::string& piece : PiecesOf(line.Text)) {
      const std::string clean(text::trimOf(piece, " ,;:|()/"));
      const auto words = text::fields(clean);
      if (words.size() < 2 || hasDigit(clean) || text::contains(clean, "@") || !IsProperName(clean) ||
          !IsPersonsName(clean))
        continue;
      // A word of three or more letters that is found in the address gives two points, on top of
      // what the heading gives. Two such words make at least 4.
      size_t points = line.Heading;
      for (const std::string_view word : words)
        if (const std::string plain = judge::NormText(word); plain.size() > 2 && text::contains(address, plain))
          points += 2;
      // Only more points replace the best, so of two equals the upper one stays.
      if (points > most) most = points, best = clean;
    }
  // One point is too little. With an empty result readHead takes the first piece that could be a
  // name.
  return most > 1 ? best : "";
}

// `contact` is where the lines below a heading for it begin.
void readHead(const std::vector<Line>& lines, size_t contact, std::string_view whole, profile::Profile& profile) {
  // Each line is emptied step by step of labels, registrations, e-mail, links, postal codes and
  // phone numbers, and mostly a bar is left in the gap so that the neighbours don't run together.
  // The pieces that remain are tried as name, employer, place, town and headline, in that order.
  // For the name, e-mail, phone, place and headline the first find stays.
  static const Pattern phone(R"(\(?\+?\(?\d[\d ().-]{7,}\d)"),
      link(fmt::format(R"((?:(?i:https?://|www\.|linkedin\.com/|github\.com/)|{})[^\s|•·,;]*)", WebHost)),
      label(
          R"((?i)\((?:mobile|home|work|linkedin|github|personal|other|company|blog|portfolio|celular|whatsapp|residencial|pessoal|trabalho|casa|telemóvel)\))");
  profile::Basics& basics = profile.Basics;
  bool afterName = false;
  // The e-mail is sought in all lines beforehand, because nameIn weighs the names by it and it may
  // stand below them.
  for (const Line& line : lines)
    if (const auto match = emailPattern().find(line.Text); match && basics.Email.empty()) basics.Email = (*match)[0];
  std::string town;
  const std::string foundName = nameIn(lines, basics.Email);
  const auto isName = [&](const std::string& text) { return judge::NormText(text) == judge::NormText(basics.Name); };
  for (const Line& line : lines) {
    std::string rest = label.replaceAll(line.Text, " ");
    // Registrations are taken out before the phone pattern runs, since a long number would fit
    // that too.
    for (std::string& number : Registrations(rest)) {
      rest = text::replaceAll(rest, number, " | ");
      profile.Certs.push_back(std::move(number));
    }
    // Addresses go before the links are sought, so that no part of one is left for the link
    // pattern.
    rest = emailPattern().replaceAll(rest, " | ");
    for (const Match& match : link.findAll(rest)) {
      // A full stop or bracket behind a link belongs to the sentence around it.
      std::string url(text::trimRightOf(match[0], ".)"));
      const std::string lower = text::lower(url);
      basics.Links.push_back({text::contains(lower, "linkedin") ? "LinkedIn"
                              : text::contains(lower, "github") ? "GitHub"
                                                                : "Website",
                              lower.starts_with("http") ? url : "https://" + url});
    }
    rest = link.replaceAll(rest, " | ");
    // Codes have to go before phones are sought: "01310-100" has nine characters, just enough for
    // the phone pattern.
    const std::string uncoded = withoutPostalCodes(rest);
    const bool hadCode = uncoded != rest;
    // Spaces are squeezed only if a code went. Otherwise the text must stay as it was, because
    // comparing it with line.Text tells below whether anything was taken out.
    rest = hadCode ? text::squash(uncoded) : uncoded;
    // "2013 - 2016" fits the phone pattern as well, so whatever reads as a span of dates is left
    // alone.
    if (const auto match = phone.find(rest); match && !SpanOf((*match)[0])) {
      if (basics.Phone.empty()) basics.Phone = text::trim((*match)[0]);
      // Further numbers are dropped from the text too, though only the first is kept.
      rest = phone.replaceAll(rest, " | ");
    }
    std::vector<std::string> headline;
    bool alone = rest == line.Text;  // nothing but a headline stands on the line
    for (const std::string& piece : PiecesOf(rest)) {
      const std::string clean(text::trimOf(piece, " ,;:|()/"));
      if (text::characters(clean) < 3 || IsRemark(clean) || isContactLabel(clean) || text::equalFold(clean, "LinkedIn"))
        continue;
      // If nameIn found a name, only that very piece will do. If not, the first piece of at most
      // six words without a digit or a role is taken.
      if (basics.Name.empty() &&
          (foundName.empty() ? !hasDigit(clean) && text::fields(clean).size() <= 6 && !NamesRole(clean)
                             : clean == foundName)) {
        basics.Name = clean;
        afterName = true;
        alone = false;
      } else if (const auto behind = behindHouse(clean)) {
        if (town.empty()) town = *behind;
      } else if (const std::string place = placeIn(clean, hadCode); !place.empty()) {
        if (basics.Location.empty()) basics.Location = place;
        alone = false;
      } else if (basics.Location.empty() && (rest != line.Text || size_t(&line - lines.data()) >= contact) &&
                 !basics.Name.empty() && !isName(clean) && isTown(clean)) {
        // Shape alone is weak, so the name must be known already, and the line must have held
        // contact details or stand below the contact heading. The town is kept aside, and a place
        // that was recognised goes before it.
        if (town.empty()) town = clean;  // beside his address or number, though nobody knows it
      } else if (afterName && rest == line.Text && hasDigit(clean) && SoundsLikeRole(clean) &&
                 !Words(clean).names("rua,avenida,av,travessa,alameda,praca,street,road,lane,avenue,apt,apto,ap")) {
        // Digits otherwise keep a piece out of the headline. This one must sound like a role,
        // stand on an untouched line right after the name, and hold no word for a street. The line
        // is taken whole, so that "7º período" isn't lost.
        headline.push_back(line.Text);  // "Estudante de Direito, 7º período"
      } else if (!hasDigit(clean) && !isName(clean) && !IsSentence(clean) &&
                 (NamesRole(clean) || (afterName && !hasDigit(line.Text)))) {
        // A role will do anywhere in the head. Other words count only just below the name and on a
        // line without digits.
        headline.push_back(clean);
      }
    }
    // If nothing was taken from the line and neither name nor place stands on it, all its pieces
    // belong to the headline. Otherwise the first one that fitted is used.
    if (!headline.empty() && basics.Headline.empty())
      basics.Headline = alone && PiecesOf(rest).size() > 1 ? line.Text : headline.front();
    // What follows a headline or a place is no longer just below the name, so looser words stop
    // counting.
    if (!headline.empty() || basics.Location.size()) afterName = false;
  }
  if (basics.Location.empty()) basics.Location = std::move(town);
  // passedBehind goes by capitals, so it has to see the name as it was written, before the next
  // line rewrites it.
  for (std::string& passed : passedBehind(basics.Name)) profile.Certs.push_back(std::move(passed));
  basics.Name = judge::SolidesCityName(basics.Name);  // "JOÃO DA SILVA"
  // Some write their address into the page's foot. Others there are his referees'.
  for (const Match& match : emailPattern().findAll(whole))
    for (const std::string_view part : text::fields(basics.Name))
      if (basics.Email.empty() && part.size() > 3 && text::contains(text::lower(match[0]), text::lower(part)))
        basics.Email = match[0];
}

// Whether a text holds a line's words of weight, or at least half of them. Dates are told in another form, and what
// stands before a colon only orders what follows.
using WordSet = std::set<std::string, std::less<>>;
bool tells(const WordSet& told, std::string_view line) {
  // Dates are cut off first, because the profile may write the same ones in another form and their
  // words would then seem to be missing.
  const auto dates = SpanOf(line), date = DateIn(line);
  const std::string_view rest = dates ? dates->Rest : date ? date->Rest : line;
  // A line of dates and a place with fewer than three other words counts as told without any
  // comparison.
  if (const Placed placed = PlaceBehind(rest); dates && !placed.Place.empty() && text::fields(placed.Rest).size() < 3)
    return true;
  const auto parts = text::cut(rest, ": ");
  // A label of up to three words is left out: of "Tools: Excel, Word" only "Excel, Word" has to be
  // found.
  const Words words(parts.found && text::fields(parts.before).size() < 4 ? parts.after : rest);
  size_t all = 0, held = 0;
  // A word that shares nothing even with itself has no weight for Words, so it is counted on
  // neither side.
  for (const std::string_view word : text::fields(words.text()))
    if (!hasDigit(word) && Words(word).shared(Words(word)) > 0) ++all, held += told.contains(word);
  // Of five words three must be held, since 2 * 2 is less than 5. A line with no word of weight
  // counts as told, as 0 >= 0.
  return held * 2 >= all;
}

// Whatever he says of his work, his studies and what he knows stands in the profile. What no rule found a place for
// goes where its neighbours are.
void keepTheRest(const ResumeText& resume, Extraction& found) {
  profile::Profile& profile = found.Profile;
  // Profile and remarks are written out and cut into words, so a line counts as told wherever its
  // words ended up.
  const auto toldNow = [&] {
    const Words all(json::write(profile) + "\n" + text::join(found.Remarks, "\n"));
    const auto words = text::fields(all.text());
    return WordSet(words.begin(), words.end());
  };
  const auto rest = [&](Section section) {
    // This is taken anew at each call. What one section adds is therefore known when the next is
    // compared, but lines within one section are held against the same state.
    const WordSet told = toldNow();
    std::vector<std::string> lines;
    if (const auto all = resume.Sections.find(section); all != resume.Sections.end())
      for (const Line& line : all->second)
        if (!namesColumns(line.Text) && !tells(told, line.Text) &&
            std::ranges::none_of(profile.Languages, [&](const profile::Language& language) {
              // A line about a language that is listed already counts as told, even if its other
              // words aren't in the profile.
              return section == Section::languages && text::contains(line.Text, language.Name);
            }))
          lines.push_back(line.Text);
    return lines;
  };
  size_t position = 0;
  if (const auto all = resume.Sections.find(Section::experience); all != resume.Sections.end()) {
    const WordSet told = toldNow();
    for (const Line& line : all->second) {
      // The lines are read from top to bottom, and the last position whose title was met gets what
      // follows. Before any title is met, that is the first position.
      for (size_t i = 0; i < profile.Experience.size(); ++i)
        if (Words(line.Text).has(profile.Experience[i].Title) && !profile.Experience[i].Title.empty()) position = i;
      if (tells(told, line.Text) || line.Text.ends_with(':') ||
          std::ranges::all_of(PiecesOf(line.Text), isKindOfContract))
        continue;
      // With no position to hang it on, the line becomes a sentence of the summary.
      if (profile.Experience.empty())
        profile.Basics.Summary += (profile.Basics.Summary.empty() ? "" : " ") + AsSentence(line.Text);
      else
        profile.Experience[position].Highlights.push_back(line.Text);
    }
  }
  // Both sections end up among the certificates, and the two below among the skills.
  for (const Section section : {Section::education, Section::certificates})
    for (std::string& line : rest(section)) profile.Certs.push_back(std::move(line));
  for (const Section section : {Section::skills, Section::languages})
    for (std::string& line : rest(section)) profile.Skills.push_back(std::move(line));
}

// Civilian and military service is work, though many tell of it between their schools.
void moveService(std::vector<Line>& studies, std::vector<Line>& work) {
  // A date line holds a span and nothing else. An index behind the end gives false, so callers may
  // ask about i + 1 freely.
  const auto isDate = [&](size_t at) {
    const auto span = at < studies.size() ? SpanOf(studies[at].Text) : std::nullopt;
    return span && text::isBlank(span->Rest);
  };
  for (size_t i = 0; i < studies.size();) {
    const Words words(studies[i].Text);
    if (!words.names("civilian service,military service,alternative service,national service,zivildienst,wehrdienst,"
                     "servico militar,servico civil,voluntary social year") ||
        NamesDegree(studies[i].Text)) {
      ++i;
      continue;
    }
    const size_t from = !isDate(i + 1) && i > 0 && isDate(i - 1) ? i - 1 : i, to = isDate(i + 1) ? i + 2 : i + 1;
    // The lines are copied before they are erased, so both lists must be different vectors.
    work.insert(work.end(), studies.begin() + ptrdiff_t(from), studies.begin() + ptrdiff_t(to));
    studies.erase(studies.begin() + ptrdiff_t(from), studies.begin() + ptrdiff_t(to));
    // After the erasing, `from` is the first line behind those moved, so it is read next and none
    // is skipped.
    i = from;
  }
}

bool tellsOfDeeds(const Line& line) {
  // A list of skills has short parts: "Excel, Word" stays one. An indented line without a label is
  // a deed when some part between commas has six words or more.
  return line.Depth > 0 && !text::contains(line.Text, ": ") &&
         std::ranges::any_of(text::split(line.Text, ", "),
                             [](std::string_view part) { return text::fields(part).size() > 5; });
}

// Projects and the like have no place in a profile: they are named, so that he can tell of them among his achievements.
// What they took is a skill.
void addWorks(const std::vector<Line>& works, Extraction& found) {
  for (const Line& line : works) {
    found.Remarks.push_back(line.Text);
    // Mastered is built anew for each skill, so one that was just added isn't added again from
    // this line or a later one.
    for (std::string& skill : NamedSkills(line.Text))
      if (!Mastered(found.Profile).has(skill)) found.Profile.Skills.push_back(std::move(skill));
  }
}

// "2019", "exp. 08/2027", "License No. RN.423891": it belongs to what stands beside it or above.
bool isDetail(std::string_view text) {
  // The number needs at least four characters from its first digit on. "RN.423891" has them, but
  // "NR-32" has two and so remains the name of a certificate.
  static const Pattern number(
      R"((?i)^(?:licen[cs]e|registration|certificate|credential|registro|licença|certificado)?\W*(?:(?:no|number|nr|id|número)\b|n[ºo°]|#)?\W*\pL{0,3}[.-]?\d[\d./-]{3,}$)");
  const auto when = DateIn(text);
  const Words rest(when ? when->Rest : text);
  // Around a date only words about validity may stand. A bare date passes as well, because all_of
  // is true of no words.
  return number.matches(text) ||
         (when && std::ranges::all_of(text::fields(rest.text()), [](std::string_view word) {
            return Words(word).names(
                "exp,expires,expiry,valid,until,through,issued,renewed,validade,valido,valida,ate,vence");
          }));
}

// "BLS | NR-32" are two; one with cells of its own for dates and numbers is told whole.
void addCertificates(std::string_view line, List<std::string>& all) {
  std::vector<std::string_view> names, details;
  // Blank cells are dropped, so an empty line adds nothing.
  for (const std::string_view piece : text::split(line, " | "))
    if (!text::isBlank(piece)) (isDetail(piece) ? details : names).push_back(piece);
  if (names.empty() && !details.empty() && !all.empty())
    all.back() += ", " + text::join(details, ", ");  // it stood below
  else if (details.size() == 1 || (names.size() == 1 && !details.empty()))
    all.push_back(text::join(names, ", ") + (names.empty() ? "" : ", ") + text::join(details, ", "));
  else
    for (size_t i = 0; i < names.size(); ++i)
      all.push_back(std::string(names[i]) + (details.size() == names.size() ? ", " + std::string(details[i]) : ""));
}

}  // namespace

Extraction ReadResume(std::string_view whole) {
  ResumeText resume = ReadResumeText(whole);
  // The copy is made before sections are joined, moved and emptied below, because keepTheRest has
  // to compare the result with all that was written.
  const ResumeText written = resume;
  Extraction found;
  profile::Profile& profile = found.Profile;
  std::vector<Line>& head = resume.Sections[Section::head];
  // The length is taken before the contact lines are appended, so it marks where they begin.
  const size_t contact = head.size();
  head.insert(head.end(), resume.Sections[Section::contact].begin(), resume.Sections[Section::contact].end());
  readHead(head, contact, whole, profile);
  std::vector<std::string> summary;
  for (const Line& line : resume.Sections[Section::summary]) summary.push_back(line.Text);
  if (summary.empty())  // some tell who they are below their name, without a heading
    for (const Line& line : head)
      if (line.Text.size() > 50 && IsSentence(line.Text) && !text::contains(line.Text, "@"))
        summary.push_back(line.Text);
  // "Objective: Store Manager"
  if (profile.Basics.Headline.empty() && !summary.empty() && resume.Sections[Section::summary][0].Depth == 0 &&
      summary[0].size() < 60 && !IsSentence(summary[0]) && NamesRole(summary[0])) {
    profile.Basics.Headline = std::move(summary[0]);
    summary.erase(summary.begin());
  }
  profile.Basics.Summary = text::join(summary, " ");
  // This must come before ReadPositions, which takes the experience lines away.
  moveService(resume.Sections[Section::education], resume.Sections[Section::experience]);
  Positions positions = ReadPositions(std::move(resume.Sections[Section::experience]));
  profile.Experience = std::move(positions.All);
  // Among the training there may be a course of years: "HNC Heavy Vehicles, Coleg Gwent, 2013–16".
  std::vector<Line>&studies = resume.Sections[Section::education], &training = resume.Sections[Section::certificates];
  // A moved course leaves an empty line behind, so the loop isn't disturbed, and addCertificates
  // later passes over it.
  for (Line& line : training)
    if (NamesDegree(line.Text) && (SpanOf(line.Text) || NamesSchool(line.Text)))
      studies.push_back(std::exchange(line, {}));
  Studies courses = ReadEducation(studies);
  profile.Education = std::move(courses.All);
  profile.Certs.insert(profile.Certs.end(), courses.Certs.begin(), courses.Certs.end());
  // Below what he knows some tell what they did with it.
  std::vector<Line>&skills = resume.Sections[Section::skills], deeds;
  // The same test copies and then erases, so each line ends up in just one of the two lists.
  std::ranges::copy_if(skills, std::back_inserter(deeds), tellsOfDeeds);
  std::erase_if(skills, tellsOfDeeds);
  Known known = ReadLists(skills, resume.Sections[Section::languages]);
  profile.Skills = std::move(known.Skills);
  profile.Languages = std::move(known.Languages);
  profile.Certs.insert(profile.Certs.end(), known.Certs.begin(), known.Certs.end());
  for (const Line& line : training) addCertificates(line.Text, profile.Certs);
  // Of the other sections only registration numbers are taken here.
  for (const Line& line : resume.Sections[Section::other])
    for (std::string& number : Registrations(line.Text)) profile.Certs.push_back(std::move(number));
  // This replaces the whole list, so it has to come before addWorks, which appends. addWorks in
  // turn needs the skills set above, or their assignment would wipe out what it added.
  found.Remarks = std::move(resume.Remarks);
  addWorks(courses.Works, found);
  addWorks(deeds, found);
  addWorks(resume.Sections[Section::works], found);
  for (const auto* more : {&courses.Remarks, &positions.Remarks, &known.Remarks})
    found.Remarks.insert(found.Remarks.end(), more->begin(), more->end());
  // This comes last, since a line counts as missing only when measured against the finished
  // profile and remarks.
  keepTheRest(written, found);
  return found;
}

profile::Profile ExtractProfile(std::string_view text) { return ReadResume(text).Profile; }

}  // namespace quillon::standins
