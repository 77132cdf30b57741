// Which of his jobs and schools each part of a form is about.
#include <numeric>
#include <span>

#include "answers/language_entries.h"
#include "answers/referee_entries.h"
#include "answers/school_kinds.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/text.h"
#include "forms/form_maps.h"
#include "forms/history_internal.h"

namespace quillon::forms {

using answers::HistoryEntry;

std::vector<int> namedIn(std::string_view text, bool jobs, const profile::Profile& profile) {
  struct Entry {
    std::string Whole;
    std::vector<std::string> Parts;
  };
  std::vector<Entry> all;
  const auto add = [&](std::string_view whole, std::initializer_list<std::string_view> parts) {
    all.push_back({answers::Normalize(whole), {}});
    for (const std::string_view part : parts) all.back().Parts.push_back(answers::Normalize(part));
  };
  if (jobs)
    for (const profile::Experience* const job : answers::JobsLatestFirst(profile)) add(job->Company, {job->Title});
  else
    for (const profile::Education& school : profile.Education) add(school.School, {school.Field, school.Degree});

  // "Intensive care nursing" names no course in "Nursing": the longest goes first, and what it takes names no other.
  std::vector<size_t> order(all.size());
  std::iota(order.begin(), order.end(), size_t(0));
  std::ranges::stable_sort(order, std::greater(), [&](size_t i) { return all[i].Parts[0].size(); });
  std::string left = fmt::format(" {} ", answers::Normalize(text));
  const std::string whole = left;
  const auto take = [&](const std::string& part) {
    const size_t at = part.empty() ? left.npos : left.find(fmt::format(" {} ", part));
    if (at == left.npos) return false;
    left.replace(at + 1, part.size(), "|");
    return true;
  };
  std::vector<int> found(all.size());
  for (const size_t i : order) {
    const Entry& entry = all[i];
    if (entry.Whole.empty() || !text::contains(whole, fmt::format(" {} ", entry.Whole))) continue;
    const bool once = std::ranges::count(all, entry.Whole, &Entry::Whole) == 1;
    found[i] = std::ranges::any_of(entry.Parts, take) ? 2 : once ? 1 : 0;
  }
  return found;
}

namespace {

struct ToldOnPage {
  std::string All;
  std::vector<std::string> Entries;
  static void fields(auto& self, auto&& field) {
    field("all", self.All);
    field("entries", self.Entries);
  }
};

}  // namespace

std::set<HistoryEntry> toldOn(const Filler& filler) {
  static const std::string script = browser::PageScript(scripts::keptEntries);
  const ToldOnPage page =
      filler.Run.Tab.Call<ToldOnPage>(filler.Run.Life, script, filler.Spec.Root).value_or(ToldOnPage());
  std::set<HistoryEntry> told;
  for (const bool jobs : {true, false}) {
    const std::vector<int> sure = namedIn(page.All, jobs, filler.Known().Profile());
    for (size_t i = 0; i < sure.size(); ++i)
      if (sure[i] > 1) told.insert({jobs, i});
    for (const std::string& entry : page.Entries) {
      const std::vector<int> named = namedIn(entry, jobs, filler.Known().Profile());
      const auto best = std::ranges::max_element(named);
      if (best != named.end() && *best > 0) told.insert({jobs, size_t(best - named.begin())});
    }
  }
  return told;
}

size_t firstFree(bool job, const std::set<HistoryEntry>& taken) {
  size_t place = 0;
  while (taken.contains({job, place})) ++place;
  return place;
}

size_t countOf(bool jobs, const profile::Profile& profile) {
  return jobs ? profile.Experience.size() : profile.Education.size();
}

bool leavesOutLatest(std::string_view heading) {
  static const Pattern earlier(
      R"((?i)\b(?:previous|past|former|earlier|prior|other|anterior(?:es)?|previ[oa]s|pasad[oa]s|outr[oa]s|otr[oa]s|pr[ée]c[ée]dente?s?|fr[üu]here?n?|vorherige?n?|bisherige?n?)\b)");
  return earlier.matches(heading);
}

namespace {

// All that the page has.
std::set<HistoryEntry> historyThere(const History& history) {
  std::set<HistoryEntry> all = history.Saved;
  all.insert(history.Kept.begin(), history.Kept.end());
  return all;
}

// Questions about one of them, side by side.
struct Block {
  HistoryEntry About;
  std::string First;    // when it is asked again, the next one begins
  bool Begins = false;  // a part of the form that tells all of them, also those that stand above
  std::string Text;     // what the page shows in its fields
  std::vector<Control*> Asked, Others;
};

// Which kind of school a block asks for, by the row in which it stands or by what stands over it.
answers::SchoolKind schoolKindOf(const Block& block) {
  for (const Control* const control : block.Asked)
    for (const std::string_view words : {text::cut(control->Label, ": ").before, std::string_view(control->Over)})
      if (const auto kind = answers::SchoolKindNamed(words); kind != answers::SchoolKind::None) return kind;
  return answers::SchoolKind::None;
}

std::vector<Block> blocksOf(const Filler& filler, std::vector<Control>& controls) {
  std::vector<Block> blocks;
  bool open = false;
  std::set<std::string_view> named;  // of the last block
  std::vector<Control*> between;
  for (Control& control : controls) {
    const auto asked = filler.Known().AskedOfHistory(control);
    if (!asked) {
      open = false;
      continue;
    }
    // "May we contact your present employer?" stands behind all of them.
    static const Pattern present(R"((?i)\b(?:present|current|atual|actual|actuel)\b)");
    if (asked->OfEach && present.matches(control.Label)) continue;
    if (asked->Part.empty()) {
      if (open && blocks.back().About.Job == asked->Job) between.push_back(&control);
      continue;
    }
    static const Pattern numbers(R"(\d+)");
    const std::string question =
        fmt::format("{} {}", asked->Part,
                    text::trim(numbers.replaceAll(answers::Normalize(answers::WithoutSchoolKind(control.Label)), "")));
    const bool same = open && blocks.back().First == question;
    const bool again = open && named.contains(asked->Part);
    if (!open || blocks.back().About.Job != asked->Job || same || again) {
      // In other words below another heading: "Present employer", and a list of his work behind it.
      const bool elsewhere = !same && again && blocks.back().Asked.back()->Heading != control.Heading;
      named.clear();
      blocks.push_back(
          {.About = {.Job = asked->Job}, .First = question, .Begins = elsewhere && !leavesOutLatest(control.Heading)});
      between.clear();
    }
    open = true;
    if (asked->Identifies) named.insert(asked->Part);
    Block& block = blocks.back();
    block.Others.insert(block.Others.end(), between.begin(), between.end());
    between.clear();
    block.Asked.push_back(&control);
    block.Text += control.Value + "\n";
  }
  return blocks;
}

// What is asked as often as there are entries is asked of each, also where only a person understands it.
void shareOthers(const Filler& filler, std::vector<Control>& controls, std::vector<Block>& blocks) {
  for (const bool job : {true, false}) {
    std::vector<Block*> ofKind;
    for (Block& block : blocks)
      if (block.About.Job == job) ofKind.push_back(&block);
    std::map<std::string_view, std::vector<Control*>> unknown;
    for (Control& control : controls)
      if (const auto asked = filler.Known().AskedOfHistory(control); asked && asked->Job == job && asked->Part.empty())
        unknown[control.Label].push_back(&control);
    for (const auto& [label, all] : unknown)
      for (size_t i = 0; i < all.size() && all.size() > 1 && all.size() == ofKind.size(); ++i)
        ofKind[i]->Others.push_back(all[i]);
  }
}

answers::OfHistory askedOf(const Filler& filler, const Control* control) {
  return filler.Known().AskedOfHistory(*control).value_or(answers::OfHistory());
}

// The place of a job stands beside its company or title; alone it asks where he lives.
bool asksWhereHeLives(const Filler& filler, const Block& block) {
  return std::ranges::all_of(block.Asked, [&](const Control* one) { return askedOf(filler, one).IsPlace; });
}

// What is asked there is asked of this one, and of nothing else.
void tellBlock(const Filler& filler, History& history, const Block& block) {
  const auto asked = [&](const Control* control) { return askedOf(filler, control); };
  const bool whole = std::ranges::any_of(block.Asked, [&](const Control* one) { return asked(one).Identifies; }) ||
                     std::ranges::count_if(block.Asked, [&](const Control* one) { return !asked(one).IsPlace; }) > 1;
  std::vector<Control*> all = block.Asked;
  all.insert(all.end(), block.Others.begin(), block.Others.end());
  for (Control* const control : all) {
    history.Of[control->ID] = block.About;
    if (whole) control->About = block.About;
    if (whole && isSpare(block.About, filler.Known().Profile())) control->Required = false;
  }
  const auto saysThatItGoesOn = [&](const Control* control) {
    return asked(control).Told.Text == "Yes" && !asked(control).OfEach;
  };
  const auto goesOn = whole ? std::ranges::find_if(all, saysThatItGoesOn) : all.end();
  if (goesOn == all.end()) return;
  // Without "I currently work here" the form asks when he left.
  (*goesOn)->Required = true;
  for (Control* const control : all)
    if (control != *goesOn && asked(control).Ends) control->Required = false;
}

// Each of them is asked for by name: "Referee 2: Email".
void tellReferees(FillerState& state, std::vector<Control>& controls) {
  History& history = state.History;
  std::set<std::string, std::less<>>& others = state.Neighbours.Others;
  const bool apart = history.Referee && history.Form;  // a dialog may not say again what it asks for
  std::map<std::string, size_t> asked;
  std::vector<std::pair<Control*, size_t>> all;
  history.Beside = 0;
  for (Control& control : controls) {
    const std::string label = answers::CleanLabel(control.Label);
    if (!apart && !(others.contains(label) && answers::NamesReferees(text::cut(label, ": ").before))) continue;
    all.emplace_back(&control, ++asked[label]);
    history.Beside = std::max(history.Beside, all.back().second);
    history.OfReferees.insert(control.ID);
  }
  if (!history.Referee && history.Beside < 2) return;
  for (const auto& [control, place] : all) {
    control->Label = answers::AskedOfReferee(control->Label, history.Referees + place);
    others.insert(answers::CleanLabel(control->Label));
  }
}

// Each of his languages has a place of its own, once the page takes more than one.
void tellLanguages(History& history, const profile::Profile& profile, std::vector<Control>& controls) {
  std::vector<std::pair<Control*, size_t>> all;
  size_t beside = 0;
  std::string_view heading;
  for (Control& control : controls) {
    const auto asks = control.About ? answers::OfLanguage::Nothing : answers::AskedOfLanguage(control);
    if (asks == answers::OfLanguage::Name) {
      ++beside;
      heading = control.Heading;
    }
    if (asks != answers::OfLanguage::Nothing && beside > 0 && heading == control.Heading)
      all.emplace_back(&control, beside - 1);
  }
  history.LanguagesBeside = beside;
  if (!history.Language && all.size() < 2) return;  // "Language" alone may ask in which one he is written to
  for (const auto& [control, place] : all) {
    control->Language = history.Languages + place;
    if (*control->Language >= std::max(profile.Languages.size(), size_t(1))) control->Required = false;
    history.OfLanguages.insert(control->ID);
  }
}

// Which of his jobs and schools each block is about: what it names, or the first that is told nowhere yet.
void placeBlocks(const History& history, const profile::Profile& profile, std::span<Block> blocks) {
  std::set<HistoryEntry> taken;
  std::vector<Block*> blank;
  for (Block& block : blocks) {
    const std::vector<int> named = namedIn(block.Text, block.About.Job, profile);
    std::optional<size_t> best;
    for (size_t i = 0; i < named.size(); ++i)
      if (named[i] > (best ? named[*best] : 0) && !taken.contains({block.About.Job, i})) best = i;
    if (best)
      taken.insert(block.About = {block.About.Job, *best});
    else
      blank.push_back(&block);
  }
  // One that is asked for by its kind is of that kind, or blank.
  std::erase_if(blank, [&](Block* const block) {
    const auto kind = block->About.Job ? answers::SchoolKind::None : schoolKindOf(*block);
    if (kind == answers::SchoolKind::None) return false;
    const size_t place = answers::SchoolOfKind(profile, kind).value_or(profile.Education.size());
    taken.insert(block->About = {false, place});
    return true;
  });
  for (Block* const block : blank) {
    const bool job = block->About.Job;
    const bool begun = history.Written && history.Written->Job == job && !taken.contains(*history.Written);
    std::set<HistoryEntry> told = taken;
    if (!begun) told.merge(historyThere(history));
    taken.insert(block->About = begun ? *history.Written : HistoryEntry{job, firstFree(job, told)});
  }
}

}  // namespace

bool isSpare(const HistoryEntry& about, const profile::Profile& profile) {
  return about.Place > 0 && about.Place >= countOf(about.Job, profile);
}

void tellEntries(const Filler& filler, FillerState& state, std::vector<Control>& controls) {
  History& history = state.History;
  tellReferees(state, controls);
  const profile::Profile& profile = filler.Known().Profile();
  // What stands over a dialog is the page's last heading, and may be about the others.
  if (history.Form && history.Written)
    for (Control& control : controls) control.Heading = history.Written->Job ? "Employment" : "Education";
  nameEntries(filler, controls);
  std::vector<Block> blocks = blocksOf(filler, controls);
  std::erase_if(blocks, [&](const Block& block) { return asksWhereHeLives(filler, block); });
  shareOthers(filler, controls, blocks);
  for (auto from = blocks.begin(); from != blocks.end();) {
    const auto to = std::find_if(from + 1, blocks.end(), [](const Block& block) { return block.Begins; });
    placeBlocks(history, profile, {from, to});
    from = to;
  }
  for (const Block& block : blocks) tellBlock(filler, history, block);
  tellLanguages(history, profile, controls);
  if (!history.Form || blocks.size() != 1) return;
  // A dialog asks of one alone, also what stands before the first question that says so.
  for (Control& control : controls)
    if (!control.About) control.About = history.Of[control.ID] = blocks[0].About;
}

answers::Value anotherEntry(const Filler& filler, const FillerState& state, const Control& control) {
  static const Pattern offers(
      R"((?i)\b(?:add|enter|adicionar|incluir|cadastrar|a[ñn]adir|agregar|hinzuf[üu]gen) (?:another|more|(?:mais )?outr[ao]s?|mais|otr[ao]s?|m[áa]s|weitere[nrs]?) ([^?]+)\?)");
  const auto asked = control.Options.size() == 2 ? offers.find(control.Label) : std::nullopt;
  const auto job = asked ? answers::NamesHistory((*asked)[1]) : std::nullopt;
  if (!job) return {};
  const bool more = firstFree(*job, historyThere(state.History)) < countOf(*job, filler.Known().Profile());
  return {.Text = more ? "Yes" : "No", .Source = "profile"};
}

void keepEntries(const Filler& filler, FillerState& state) {
  std::set<HistoryEntry> there;
  for (const auto& [id, about] : state.History.Of)
    if (!state.History.Saved.contains(about) && !there.contains(about)) {
      if (filler.Element(id))
        there.insert(about);
      else
        state.History.Saved.insert(about);
    }
  state.History.Kept = toldOn(filler);
}

}  // namespace quillon::forms
