/*
 * Invents a job market from a seed and a day: companies with boards on several job sources, and
 * postings with title, pay, places and text. The Market constructor walks the shares table, draws
 * a home city and a sector for each company and lets Writer make the postings. One Dice runs
 * through all of it, so a draw that is added, removed or moved changes what comes after it. Once
 * built, the market is searched and read; close alters no more than a flag.
 */
#include "boards/market.h"

#include <random>

#include "base/digest.h"
#include "base/text.h"
#include "boards/texts_internal.h"
#include "judge/normalise.h"
#include "sites/slugs.h"

namespace quillon::standins {
namespace {

// The standard's distributions differ between libraries; the market must not.
class Dice {
 public:
  explicit Dice(uint64_t seed) : engine_(seed) {}
  // Takes the raw numbers of std::mt19937_64, whose sequence the standard fixes. Results run from
  // 0 to bound - 1; bound must be positive, since 0 would divide by zero.
  int below(int bound) { return int(engine_() % uint64_t(bound)); }
  // Both ends are included: between(1, 5) is 1 + below(5), thus 1 to 5.
  int between(int least, int most) { return least + below(most - least + 1); }
  // below(100) gives 0 to 99, so 0 per cent never hits and 100 always does; a number is drawn even
  // then.
  bool chance(int perCent) { return below(100) < perCent; }
  // Returns a reference into items, which must not be empty and must outlive the result.
  template <class Items>
  const auto& of(const Items& items) {
    return items[size_t(below(int(std::size(items))))];
  }
  std::string hex(size_t digits) {
    std::string out;
    while (digits-- > 0) out += "0123456789abcdef"[below(16)];
    return out;
  }

 private:
  std::mt19937_64 engine_;
};

// How many boards a source gets at Size 1, and whether its companies sit in Brazil only.
struct Share {
  std::string_view source;
  int boards;
  bool brazilian;
};
// The order of the rows is part of the market. A new row at the end leaves the earlier companies
// as they are; one in the middle changes those after it.
constexpr Share shares[] = {{"greenhouse", 45, false}, {"lever", 35, false},      {"ashby", 35, false},
                            {"workable", 25, false},   {"workday", 14, false},    {"smartrecruiters", 20, false},
                            {"recruitee", 25, false},  {"teamtailor", 25, false}, {"gupy", 25, true},
                            {"solides", 16, true},     {"quickin", 15, true},     {"inhire", 15, true},
                            {"recrutei", 15, true}};

Place placeOf(const City& city) {
  return {std::string(city.city), std::string(city.region), std::string(city.regionCode), std::string(city.country),
          std::string(city.countryCode)};
}

// A draw by weight. With weights 3, 5 and 2 the sum is 10; a draw of 7 goes to 4 and then to -1,
// so the second city is taken. Cities outside Brazil count 0 when brazilian is set, and they must
// do so in both loops: the sum has to fit, and subtracting 0 can't make such a city the chosen
// one.
const City& pickCity(Dice& dice, bool brazilian) {
  int sum = 0;
  for (const auto& city : cities) sum += brazilian && city.countryCode != "BR" ? 0 : city.weight;
  int left = dice.below(sum);
  for (const auto& city : cities) {
    left -= brazilian && city.countryCode != "BR" ? 0 : city.weight;
    if (left < 0) return city;
  }
  return cities[0];
}

// A level of seniority: the word for the title, a factor on the role's pay and the years of
// experience asked for.
struct Step {
  Both word;
  double pay;
  int years;
};
// The second row is the neutral one, with factor 1 and no English word. Writer::write takes it by
// index for roles without seniorities, so it has to stay second.
constexpr Step steps[] = {{{"Junior", "Júnior"}, 0.62, 1},
                          {{"", "Pleno"}, 1, 3},
                          {{"Senior", "Sênior"}, 1.35, 5},
                          {{"Staff", "Especialista"}, 1.6, 8}};

std::string sentence(bool portuguese, std::string_view english, std::string_view other) {
  return std::string(portuguese ? other : english);
}

// Everything about one posting that depends on who employs.
class Writer {
 public:
  // Holds the market's own Dice by reference, so both draw from one sequence; the Dice must
  // outlive the writer.
  Writer(Dice& dice, Time today) : dice_(dice), today_(today) {}

  // Fills the posting in an order that matters: the department comes before the title of an
  // internship, and skills, mode, places and employment come before describe, which builds the
  // text from them.
  Posting write(const Company& company, const City& home, const Sector& sector, int64_t number) {
    const bool software = dice_.chance(sector.software);
    const Role& role = dice_.of(software ? softwareRoles : otherRoles);
    const Step& step = role.seniorities ? dice_.of(steps) : steps[1];
    const bool brazil = home.countryCode == "BR";
    Posting posting;
    posting.Number = number;
    // The fixed 4 and 8 give the random digits the shape of a version 4 UUID, in groups of 8, 4,
    // 4, 4 and 12.
    posting.UUID =
        fmt::format("{}-{}-4{}-8{}-{}", dice_.hex(8), dice_.hex(4), dice_.hex(3), dice_.hex(3), dice_.hex(12));
    // Companies in Brazil write 85 per cent of their postings in Portuguese. For other homes the
    // draw is skipped, not just ignored.
    posting.Portuguese = brazil && dice_.chance(85);
    const bool pt = posting.Portuguese;
    posting.Department = role.department.name.in(pt);
    posting.Family = role.department.family;
    posting.Title = titleOf(role, step, pt);
    for (const auto skill : text::split(role.skills, ", ")) posting.Skills.emplace_back(skill);
    chooseMode(posting, home, software);
    const int kind = dice_.below(100);
    // Of 100 draws 0 to 85 are full-time, 86 to 90 contract, 91 to 94 part-time and 95 to 99
    // internship.
    posting.Employment = kind < 86 ? "full-time" : kind < 91 ? "contract" : kind < 95 ? "part-time" : "internship";
    // Replaces the title chosen above, since a level such as "Senior" doesn't go with an
    // internship.
    if (posting.Employment == "internship")
      posting.Title = pt ? "Estágio em " + posting.Department : posting.Department + " Intern";
    if (dice_.chance(55)) posting.Pay = payOf(role, step, home);
    // In days: 88 per cent are younger than 60, the others between 60 and 260, so that filters by
    // age have something to drop.
    const int age = dice_.chance(88) ? dice_.below(60) : dice_.between(60, 260);
    // The last + 1 keeps the time strictly before today_: with age 0 and a draw of 0 the posting
    // dates from 23:59 of the day before.
    posting.PostedAt = today_ - std::chrono::minutes(int64_t(age) * 1440 + dice_.below(1440) + 1);
    describe(posting, company, home, role, step);
    return posting;
  }

 private:
  // English puts the level before the title, Portuguese after it. An empty word leaves the title
  // alone, without a stray space.
  std::string titleOf(const Role& role, const Step& step, bool pt) {
    const std::string title(role.title(pt)), word(step.word.in(pt));
    if (!role.seniorities || word.empty()) return title;
    return pt ? title + " " + word : word + " " + title;
  }

  void chooseMode(Posting& posting, const City& home, bool software) {
    const int mode = dice_.below(100);
    // Software roles are 38 per cent remote, 37 hybrid and 25 on site; the others 18, 32 and 50. A
    // draw of 30 is thus remote for software and hybrid for the rest.
    posting.Mode = mode < (software ? 38 : 18) ? "remote" : mode < (software ? 75 : 50) ? "hybrid" : "onsite";
    posting.Places = {placeOf(home)};
    // No places at all means work from anywhere, which closingSentence and shownPlaces rely on.
    // The chance of a second place is drawn only when the places were not cleared.
    if (posting.Mode == "remote" && home.countryCode != "BR" && dice_.chance(25))
      posting.Places.clear();  // from anywhere
    else if (dice_.chance(12))
      posting.Places.push_back(placeOf(pickCity(dice_, home.countryCode == "BR")));
    // The second draw may hit the home city again; then one place is enough.
    if (posting.Places.size() == 2 && posting.Places[0].City == posting.Places[1].City) posting.Places.pop_back();
  }

  // The role's pay counts in thousands a year, scaled by level and by the cost factor of the city.
  // With pay 100, Senior (1.35) and cost 1 the middle is 135000; 0.9 of it is 121500 and becomes
  // 120000, 1.15 of it is 155250 and becomes 155000. Amounts in BRL and PLN are divided by 12 and
  // given per month.
  jobs::Compensation payOf(const Role& role, const Step& step, const City& home) {
    const bool monthly = home.currency == "BRL" || home.currency == "PLN";
    const double middle = role.pay * 1000.0 * step.pay * home.cost / (monthly ? 12 : 1);
    const int64_t unit = monthly ? 500 : 5000;
    // Rounds down to whole units but gives at least one, so that small pay never becomes 0: with a
    // unit of 500, 1300 becomes 1000 and 300 becomes 500.
    const auto rounded = [&](double amount) { return std::max<int64_t>(1, int64_t(amount) / unit) * unit; };
    return {rounded(middle * 0.9), rounded(middle * 1.15), std::string(home.currency), monthly ? "month" : "year"};
  }

  void describe(Posting& posting, const Company& company, const City& home, const Role& role, const Step& step) {
    const bool pt = posting.Portuguese;
    // The opening has no title, so html() and plain() write no heading for it.
    posting.Sections.push_back({"", {company.About, modeSentence(posting, home)}, {}});

    PostingSection duties{sentence(pt, "What you will do", "O que você vai fazer"), {}, {}};
    const auto all = dutiesOf(role.department.family);
    const size_t first = size_t(dice_.below(int(all.size())));
    // Three neighbours from a random start, wrapping at the end: of 5 duties, start 4 gives
    // numbers 4, 0 and 1. They differ as long as the list has three or more.
    for (size_t i = 0; i < 3; ++i) duties.Items.emplace_back(all[(first + i) % all.size()].in(pt));
    posting.Sections.push_back(std::move(duties));

    PostingSection wanted{sentence(pt, "What we look for", "O que buscamos"), {}, {}};
    // An internship asks for no years. The format string is chosen by language at run time, hence
    // fmt::runtime, which gives up the check at compile time; both texts need exactly one place
    // for the number.
    if (posting.Employment != "internship")
      wanted.Items.push_back(fmt::format(fmt::runtime(sentence(pt, "{}+ years of experience in a similar position",
                                                               "{} anos ou mais de experiência em função semelhante")),
                                         step.years));
    for (const auto& skill : posting.Skills)
      wanted.Items.push_back((dice_.chance(50) ? sentence(pt, "Experience with ", "Experiência com ")
                                               : sentence(pt, "Good knowledge of ", "Bons conhecimentos de ")) +
                             skill);
    if (const std::string language = languageSentence(posting, home); !language.empty())
      wanted.Items.push_back(language);
    posting.Sections.push_back(std::move(wanted));

    PostingSection offered{sentence(pt, "What we offer", "O que oferecemos"), {}, {}};
    const size_t from = size_t(dice_.below(int(benefits.size())));
    for (size_t i = 0; i < 3; ++i) offered.Items.emplace_back(benefits[(from + i) % benefits.size()].in(pt));
    posting.Sections.push_back(std::move(offered));
    if (const std::string closing = closingSentence(posting, home); !closing.empty())
      posting.Sections.push_back({"", {closing}, {}});
  }

  // Three texts in ten say nothing about the mode, so the prose alone doesn't always tell it;
  // posting.Mode does.
  std::string modeSentence(const Posting& posting, const City& home) {
    const bool pt = posting.Portuguese;
    if (dice_.chance(30))
      return sentence(pt, "Our team is small, friendly and curious.", "Nosso time é pequeno, próximo e curioso.");
    if (posting.Mode == "remote") return sentence(pt, "This is a fully remote role.", "Esta vaga é 100% remota.");
    const std::string city(home.city);
    if (posting.Mode == "hybrid")
      return pt ? fmt::format("Modelo híbrido: {} vezes por semana presencial em {}.", dice_.between(2, 3), city)
                : fmt::format("We meet in our {} office {} days a week.", city, dice_.between(2, 3));
    return pt ? fmt::format("Trabalho presencial em {}.", city)
              : fmt::format("This is an on-site position in {}.", city);
  }

  // The draws follow one another: a German company that misses its 45 per cent still has 35 per
  // cent for the English sentence. An empty result means that no language is asked for.
  std::string languageSentence(const Posting& posting, const City& home) {
    if (posting.Portuguese)
      return dice_.chance(40)
                 ? dice_.chance(50) ? "Inglês avançado para conversação" : "Inglês intermediário para leitura"
                 : "";
    if (home.countryCode == "DE" && dice_.chance(45)) return "Fluent German (C1) and good English";
    if (home.countryCode == "ES" && dice_.chance(40)) return "Fluent Spanish is required";
    if (home.countryCode == "PL" && dice_.chance(40)) return "Fluent Polish is required";
    return dice_.chance(35) ? "Fluent English, spoken and written" : "";
  }

  std::string closingSentence(const Posting& posting, const City& home) {
    if (posting.Portuguese) {
      if (dice_.chance(4)) return "Vaga exclusiva para pessoas com deficiência (PcD).";
      return dice_.chance(35) ? "Todas as pessoas são bem-vindas, inclusive pessoas com deficiência." : "";
    }
    // Stands before the rules on visas and residence, so a posting open to the whole world doesn't
    // also tie people to one country.
    if (posting.Mode == "remote" && posting.Places.empty()) return "You can work from anywhere in the world.";
    if (home.countryCode == "US" && dice_.chance(45))
      return "You must be authorized to work in the United States; we can't sponsor visas.";
    if (posting.Mode == "remote" && dice_.chance(30)) return fmt::format("You must reside in {}.", home.country);
    return dice_.chance(30) ? "We are an equal opportunity employer." : "";
  }

  Dice& dice_;
  const Time today_;
};

std::string htmlEscaped(std::string_view text) {
  return text::replaceAll(text::replaceAll(text::replaceAll(text, "&", "&amp;"), "<", "&lt;"), ">", "&gt;");
}

}  // namespace

std::string slugOf(std::string_view name) { return text::replaceAll(judge::NormText(name), " ", "-"); }

std::string Posting::html() const {
  std::string out;
  for (const auto& section : Sections) {
    if (!section.Title.empty()) out += "<h3>" + htmlEscaped(section.Title) + "</h3>\n";
    for (const auto& paragraph : section.Paragraphs) out += "<p>" + htmlEscaped(paragraph) + "</p>\n";
    // A section without items gets no empty list.
    if (section.Items.empty()) continue;
    out += "<ul>\n";
    for (const auto& item : section.Items) out += "<li>" + htmlEscaped(item) + "</li>\n";
    out += "</ul>\n";
  }
  return out;
}

// The same sections as html() but unescaped, with a blank line after each paragraph and after each
// section.
std::string Posting::plain() const {
  std::string out;
  for (const auto& section : Sections) {
    if (!section.Title.empty()) out += section.Title + "\n";
    for (const auto& paragraph : section.Paragraphs) out += paragraph + "\n\n";
    for (const auto& item : section.Items) out += "• " + item + "\n";
    out += "\n";
  }
  return out;
}

// Made from the title alone, so postings with equal titles share it; it is no id.
std::string Posting::slug() const { return slugOf(Title); }

// Each wanted word must occur somewhere in title, department or skills, in whatever order, and
// part of a longer word is enough. No words, or words of which normalising leaves nothing, match
// everything.
bool Posting::matches(std::string_view words) const {
  if (words.empty()) return true;
  const std::string all = " " + judge::NormText(Title + " " + Department + " " + text::join(Skills, " ")) + " ";
  const std::string wanted = judge::NormText(words);
  const auto list = text::fields(wanted);
  return std::all_of(list.begin(), list.end(), [&](std::string_view word) { return text::contains(all, word); });
}

Market::Market(const MarketOptions& options)
    : today_(options.Today.isZero() ? Time::now().utc() : options.Today.utc()) {
  const auto day = today_.civil();
  today_ = Time::fromCivil(day.year, day.month, day.day);  // the whole day long the same market
  // One sequence for companies and postings alike; the writer below draws from this same object.
  Dice dice(options.Seed);
  Writer writer(dice, today_);
  std::set<std::string> names;
  // Counts on across all companies, so no two postings of the market share a number. The first is
  // 4000001.
  int64_t number = 4000000;
  for (const Share& share : shares) {
    // Adding 0.5 rounds to the nearest: 14 boards at Size 0.2 give int(3.3) = 3. A source keeps at
    // least one board however small Size is.
    const int count = std::max(1, int(share.boards * options.Size + 0.5));
    for (int i = 0; i < count; ++i) {
      const City& home = pickCity(dice, share.brazilian);
      const Sector& sector = dice.of(sectors);
      Company company;
      // Draws again until the name is new. This ends only while starts and ends give more
      // combinations than there are companies, so a much larger Size needs longer lists.
      do company.Name = fmt::format("{}{}", dice.of(nameStarts), dice.of(nameEnds));
      while (!names.insert(company.Name).second);
      const std::string label = text::replaceAll(slugOf(company.Name), "-", "");
      company.Source = share.source;
      // The workday slug carries the start of the host before the slash and the site after it, as
      // in "acme.wd3/Careers".
      company.Slug = share.source == "workday" ? fmt::format("{}.wd{}/Careers", label, dice.between(1, 5)) : label;
      // These two get slugs with a capital letter; find ignores case, so either spelling leads to
      // the company.
      if (share.source == "smartrecruiters" || share.source == "ashby")
        company.Slug[0] = char(std::toupper(company.Slug[0]));
      // Takes the boards with i = 1, 4, 7 and so on, and of these only names without a further
      // capital after the first letter.
      if (share.source == "gupy" && i % 3 == 1 && text::lower(company.Name.substr(1)) == company.Name.substr(1))
        company.PageName = "#VEMPRA" + text::upper(company.Name);
      company.Home = placeOf(home);
      const bool pt = home.countryCode == "BR";
      company.About = pt ? fmt::format("A {} {}. Somos {} pessoas em {}.", company.Name, sector.about.portuguese,
                                       dice.between(12, 900), home.city)
                         : fmt::format("{} {}. We are {} people, most of them in {}.", company.Name,
                                       sector.about.english, dice.between(12, 900), home.city);
      // Most boards are small, a few are large: only those show how boards are read page by page.
      const bool large = i == 0;
      // The first board of a source is the large one. Of the others about 6 per cent are empty, a
      // case that readers of boards must bear too, and the rest hold 2 to 18.
      const int postings = large ? (share.source == "workday" ? 260 : 130) : dice.chance(6) ? 0 : dice.between(2, 18);
      for (int j = 0; j < postings; ++j) company.Postings.push_back(writer.write(company, home, sector, ++number));
      // Newest first. Numbers were given before sorting, so they don't follow the dates; a stable
      // sort keeps postings of the same minute in the order they were written.
      std::stable_sort(company.Postings.begin(), company.Postings.end(),
                       [](const auto& a, const auto& b) { return a.PostedAt > b.PostedAt; });
      companies_.push_back(std::move(company));
    }
  }
}

// The source must match exactly, the slug in whatever case. The pointer leads into companies_ and
// is null when nothing fits.
const Company* Market::find(std::string_view source, std::string_view slug) const {
  const auto found = std::find_if(companies_.begin(), companies_.end(), [&](const Company& company) {
    return company.Source == source && text::equalFold(company.Slug, slug);
  });
  return found == companies_.end() ? nullptr : &*found;
}

std::vector<jobs::Board> Market::boards() const {
  std::vector<jobs::Board> boards;
  for (const auto& company : companies_) boards.push_back(company.board());
  return boards;
}

// Compares the full id of source, slug and posting id, such as "lever:acme:" and a UUID. The
// posting stays in its place with a flag set, so pointers to it remain valid; closing it a second
// time gives true again.
bool Market::close(std::string_view jobID) {
  for (auto& company : companies_)
    for (auto& posting : company.Postings)
      if (sites::JobID(company.Source, company.Slug, postingID(company.Source, posting)) == jobID)
        return posting.Closed = true;
  return false;
}

// Gives the posting the form of id that its source uses. The value depends on source, UUID and
// number alone, so it can be worked out again wherever needed instead of being stored. Lookup,
// Close and the page search all go through here, so a changed form changes for them together.
// Number 4000001 is "R-4000001" for workday and "743999914000001" for smartrecruiters.
std::string postingID(std::string_view source, const Posting& posting) {
  if (source == "lever" || source == "ashby" || source == "inhire") return posting.UUID;
  if (source == "workable") return text::upper(sha256Hex(posting.UUID).substr(0, 10));
  if (source == "quickin") return sha256Hex(posting.UUID).substr(0, 24);
  if (source == "workday") return fmt::format("R-{}", posting.Number);
  if (source == "smartrecruiters") return fmt::format("74399991{}", posting.Number);
  return std::to_string(posting.Number);
}

}  // namespace quillon::standins
