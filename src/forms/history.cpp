// Finds out to which job, school or other entry each part of a form belongs.
#include <numeric>
#include <span>

#include "answers/entry_kinds.h"
#include "answers/intent_names.h"
#include "answers/options.h"
#include "answers/school_kinds.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "forms/files_internal.h"
#include "forms/form_maps.h"
#include "forms/history_internal.h"
#include "judge/form_texts.h"

namespace quillon::forms {

using answers::Entry;
using answers::EntryKind;

std::vector<int> namedIn(std::string_view text, EntryKind kind, const profile::Profile& profile) {
  std::vector<answers::EntryNames> all = answers::EntriesOf(kind, profile);
  for (answers::EntryNames& one : all) {
    one.Name = answers::Normalize(one.Name);
    for (std::string& part : one.Parts) part = answers::Normalize(part);
  }

  // The longest name goes first, so that "Intensive care nursing" isn't taken for the course "Nursing".
  std::vector<size_t> order(all.size());
  std::iota(order.begin(), order.end(), size_t(0));
  std::ranges::stable_sort(order, std::greater(),
                           [&](size_t i) { return all[i].Parts.empty() ? 0 : all[i].Parts.front().size(); });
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
    const answers::EntryNames& entry = all[i];
    if (entry.Name.empty() || !text::contains(whole, fmt::format(" {} ", entry.Name))) continue;
    const bool once = std::ranges::count(all, entry.Name, &answers::EntryNames::Name) == 1;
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

ToldOnPage pageOf(const Filler& filler) {
  static const std::string script = browser::PageScript(scripts::keptEntries);
  return filler.Run.Tab.Call<ToldOnPage>(filler.Run.Life, script, filler.Spec.Root).value_or(ToldOnPage());
}

// The entries that a page lists. With `listed`, only those that can be changed or deleted there.
std::set<Entry> toldOn(const ToldOnPage& page, const Filler& filler, bool listed) {
  std::set<Entry> told;
  for (const EntryKind kind :
       {EntryKind::Job, EntryKind::School, EntryKind::Certificate, EntryKind::Language, EntryKind::Referee}) {
    const std::vector<int> sure = listed ? std::vector<int>() : namedIn(page.All, kind, filler.Known().Profile());
    for (size_t i = 0; i < sure.size(); ++i)
      if (sure[i] > 1) told.insert({kind, i});
    for (const std::string& entry : page.Entries) {
      const std::vector<int> named = namedIn(entry, kind, filler.Known().Profile());
      const auto best = std::ranges::max_element(named);
      if (best != named.end() && *best > 0) told.insert({kind, size_t(best - named.begin())});
    }
  }
  return told;
}

}  // namespace

std::set<Entry> toldOn(const Filler& filler) { return toldOn(pageOf(filler), filler, false); }

Entry firstFree(EntryKind kind, const std::set<Entry>& taken) {
  Entry one{kind, 0};
  while (taken.contains(one)) ++one.Place;
  return one;
}

size_t countOf(EntryKind kind, const profile::Profile& profile) { return answers::EntriesOf(kind, profile).size(); }

bool leavesOutLatest(std::string_view heading) {
  static const Pattern earlier(
      R"((?i)\b(?:previous|past|former|earlier|prior|other|anterior(?:es)?|previ[oa]s|pasad[oa]s|outr[oa]s|otr[oa]s|pr[ée]c[ée]dente?s?|fr[üu]here?n?|vorherige?n?|bisherige?n?)\b)");
  return earlier.matches(heading);
}

namespace {

// All entries that the page has.
std::set<Entry> historyThere(const History& history) {
  std::set<Entry> all = history.Saved;
  all.insert(history.Kept.begin(), history.Kept.end());
  return all;
}

// Questions side by side about the same entry.
struct Block {
  Entry About;
  std::string First;     // the first question; when it is asked again, the next entry begins
  bool Begins = false;   // the block begins a part of the form that asks for all entries, including those above
  bool Earlier = false;  // it asks for jobs before the present one, which has a place of its own
  bool Latest = false;   // it asks only for the present job, whatever the page has entered there
  std::string Text;      // the answers that its fields show
  std::vector<Control*> Asked, Others;
};

// The words by which a block asks for a certain kind of school: in its row, or above it.
std::string_view schoolKindIn(const Block& block) {
  if (block.About.Kind != EntryKind::School) return {};
  for (const Control* const control : block.Asked)
    for (const std::string_view words : {text::cut(control->Label, ": ").before, std::string_view(control->Over)})
      if (answers::SchoolKindNamed(words) != answers::SchoolKind::None) return words;
  return {};
}

// Whether a text is about his present job: "Present employer", "Are you currently employed?".
bool namesPresentJob(std::string_view text) {
  static const Pattern employed(R"((?i)\b(?:(?:present|current)(?:ly)? (?:employed|working|supervisor|manager)|)"
                                R"((?:atualmente|actualmente) (?:\w+ )?(?:empregad|trabalha|emplead|trabaja)\w*)\b)");
  return answers::NamesPresentJob(text) || employed.matches(text);
}

// Whether the form asks for the present job in another place than for those before. That place may appear only later.
bool asksOfPresentJob(const std::vector<Control>& controls) {
  static const Pattern contacts(R"((?i)\b(?:contact\w*|contat\w*|may we|podemos|d[üu]rfen wir|pouvons-nous)\b)");
  return std::ranges::any_of(controls, [&](const Control& control) {
    return !contacts.matches(control.Label) && (namesPresentJob(control.Label) || namesPresentJob(control.Heading));
  });
}

// "Current or latest job" above a single job: a site that has read the résumé may have entered another one there.
bool asksForLatest(std::string_view heading) {
  static const Pattern latest(
      R"((?i)\b(?:(?:latest|last|most recent) (?:employ(?:er|ment)|job|position|role)|)"
      R"(letzte[nrs]? (?:arbeitgeber|anstellung|besch[äa]ftigung|position|stelle|t[äa]tigkeit)|)"
      R"((?:emprego|trabalho|empresa|cargo|empleo|trabajo|puesto) (?:mais recente|m[áa]s reciente))\b)");
  return (namesPresentJob(heading) || latest.matches(heading)) && !leavesOutLatest(heading);
}

answers::OfHistory askedOf(const Filler& filler, const Control* control) {
  return filler.Known().AskedOfHistory(*control).value_or(answers::OfHistory());
}

// "I currently work here", in the block of a job
bool saysThatItGoesOn(const Filler& filler, const Control* control) {
  const answers::OfHistory asked = askedOf(filler, control);
  return asked.Told.Text == "Yes" && !asked.OfEach;
}
bool asksWhetherItGoesOn(const Filler& filler, const Block& block) {
  return std::ranges::any_of(block.Asked, [&](const Control* one) { return saysThatItGoesOn(filler, one); });
}

// "E-mail" as the last question of a job is the employer's, if the form asks for his own as well.
bool asksAgain(const Filler& filler, const Control& control, const std::vector<Control>& controls) {
  const std::string intent = filler.Known().Describe(control).Intent;
  return (intent == answers::IntentEmail || intent == answers::IntentPhone) &&
         std::ranges::any_of(controls, [&](const Control& other) {
           return !filler.Known().AskedOfHistory(other) && filler.Known().Describe(other).Intent == intent;
         });
}

// Divides the questions about his jobs, schools and the like into blocks, one for each entry.
class Dividing {
 public:
  Dividing(const Filler& filler, const std::vector<Control>& controls) : filler_(filler), controls_(controls) {
    const auto latest = answers::JobsLatestFirst(filler.Known().Profile());
    presentApart_ = !latest.empty() && latest.front()->Current && asksOfPresentJob(controls);
  }
  void Add(Control& control, const answers::OfHistory& asked) {
    if (asked.Part.empty()) {
      if (open_ && blocks_.back().About.Kind == asked.Kind) between_.push_back(&control);
      return;
    }
    static const Pattern numbers(R"(\d+)");
    const std::string question =
        fmt::format("{} {}", asked.Part,
                    text::trim(numbers.replaceAll(answers::Normalize(answers::WithoutSchoolKind(control.Label)), "")));
    if (!open_ || blocks_.back().About.Kind != asked.Kind || blocks_.back().First == question ||
        named_.contains(asked.Part))
      begin(control, asked, question);
    if (asked.Identifies) named_.insert(asked.Part);
    Block& block = blocks_.back();
    block.Others.insert(block.Others.end(), between_.begin(), between_.end());
    between_.clear();
    block.Asked.push_back(&control);
    block.Text += control.Value + "\n";
  }
  void Close() {  // what follows is about something else
    for (Control* const behind : between_)
      if (asksAgain(filler_, *behind, controls_)) blocks_.back().Others.push_back(behind);
    between_.clear();
    open_ = false;
  }
  std::vector<Block> Take() {
    Close();
    return std::move(blocks_);
  }

 private:
  void begin(const Control& control, const answers::OfHistory& asked, const std::string& question) {
    // The same question with other words below another heading: "Present employer", followed by a list of his jobs.
    const bool elsewhere = !blocks_.empty() && blocks_.back().About.Kind == asked.Kind &&
                           blocks_.back().First != question && named_.contains(asked.Part) &&
                           blocks_.back().Asked.back()->Heading != control.Heading;
    Close();
    open_ = true;
    named_.clear();
    const bool job = asked.Kind == EntryKind::Job;
    const bool earlier = leavesOutLatest(control.Heading) || leavesOutLatest(control.Over);
    blocks_.push_back({.About = {.Kind = asked.Kind},
                       .First = question,
                       .Begins = elsewhere && !leavesOutLatest(control.Heading),
                       .Earlier = presentApart_ && job && earlier,
                       .Latest = job && (asksForLatest(control.Heading) || asksForLatest(control.Over))});
  }

  const Filler& filler_;
  const std::vector<Control>& controls_;
  bool presentApart_ = false, open_ = false;
  std::vector<Block> blocks_;
  std::set<std::string_view> named_;  // the questions of the last block
  std::vector<Control*> between_;     // questions that may belong to the last block or to the next one
};

std::vector<Block> blocksOf(const Filler& filler, const std::set<EntryKind>& begun, std::vector<Control>& controls) {
  Dividing form(filler, controls);
  for (Control& control : controls) {
    const auto asked = filler.Known().AskedOfHistory(control);
    if (!asked || (asked->Kind == EntryKind::Certificate && !begun.contains(EntryKind::Certificate))) form.Close();
    // "May we contact your present employer?" stands behind all jobs.
    else if (!asked->OfEach || !namesPresentJob(control.Label))
      form.Add(control, *asked);
  }
  std::vector<Block> blocks = form.Take();
  // If a block asks whether he still works there, the one before it was only about his present occupation.
  for (size_t i = 1; i < blocks.size(); ++i)
    blocks[i].Begins |= blocks[i].About.Kind == blocks[i - 1].About.Kind && asksWhetherItGoesOn(filler, blocks[i]) &&
                        !asksWhetherItGoesOn(filler, blocks[i - 1]) && blocks[i].First != blocks[i - 1].First;
  return blocks;
}

// A question that is repeated for each entry belongs to these, even if only a person can answer it.
void shareOthers(const Filler& filler, std::vector<Control>& controls, std::vector<Block>& blocks) {
  for (const EntryKind kind : answers::ofHistory) {
    std::vector<Block*> ofKind;
    for (Block& block : blocks)
      if (block.About.Kind == kind) ofKind.push_back(&block);
    std::map<std::string_view, std::vector<Control*>> unknown;
    for (Control& control : controls)
      if (const auto asked = filler.Known().AskedOfHistory(control);
          asked && asked->Kind == kind && asked->Part.empty())
        unknown[control.Label].push_back(&control);
    for (const auto& [label, all] : unknown)
      for (size_t i = 0; i < all.size() && all.size() > 1 && all.size() == ofKind.size(); ++i)
        ofKind[i]->Others.push_back(all[i]);
  }
}

// Whether the place of a block is where he lives. The place of a job stands beside its company or title.
bool asksWhereHeLives(const Filler& filler, const Block& block) {
  return std::ranges::all_of(block.Asked, [&](const Control* one) { return askedOf(filler, one).IsPlace; });
}

// A single day below "The job" is the day on which he could begin the job that he applies for.
bool asksForDayAlone(const Filler& filler, const Block& block) {
  return block.About.Kind == EntryKind::Job && block.Asked.size() == 1 && askedOf(filler, block.Asked.front()).IsDate;
}

// Tells the controls of a block to which entry they belong.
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
  // "Level 3 Diploma" alone doesn't name a subject.
  const auto& schools = filler.Known().Profile().Education;
  if (whole && block.About.Kind == EntryKind::School && block.About.Place < schools.size()) {
    const std::string& course = schools[block.About.Place].Field;
    const bool apart = std::ranges::any_of(all, [&](const Control* one) { return asked(one).Told.Text == course; });
    for (Control* const control : all) control->CourseWithDegree = !apart && control->Kind.starts_with("text");
  }
  const auto goesOn =
      whole ? std::ranges::find_if(all, [&](const Control* one) { return saysThatItGoesOn(filler, one); }) : all.end();
  if (goesOn == all.end()) return;
  // Without "I currently work here", the form asks when he left.
  (*goesOn)->Required = true;
  for (Control* const control : all)
    if (control != *goesOn && asked(control).Ends) control->Required = false;
}

// The entry for a block that has `before` others of its kind in front of it.
Entry nextFree(const History& history, EntryKind kind, size_t before) {
  std::set<Entry> taken = history.Saved;
  for (; before > 0; --before) taken.insert(firstFree(kind, taken));
  return firstFree(kind, taken);
}

// How many referees the page asks for, if it takes them one by one.
size_t refereesWanted(const Filler& filler) {
  static const std::string script = browser::PageScript(R"js(root => {
    const form = formBox(root), buttons = deepAll(form, 'button, [role=button], a, input[type=submit], input[type=button]');
    return buttons.some(button => addingWords(button).length) ? linesAround(form) : '';
  })js");
  return answers::RefereesWanted(
      filler.Run.Tab.Call<std::string>(filler.Run.Life, script, filler.Spec.Root).value_or(""));
}

// Whether the page asks for this referee: "List three people who know your work" asks for the first three, whatever is
// marked as required.
bool isWantedReferee(const Control& control, size_t place) {
  static const Pattern free(fmt::format("{}|{}", judge::WordsOfForms().Optional, judge::WordsOfForms().Conditional)),
      most(R"(\b(?:up to|at most|maximum|max|ate|no maximo|hasta|como maximo|bis zu|hochstens|jusqua|tot)\b)");
  const std::string heading = answers::Normalize(control.Heading);
  return place < answers::RefereesWanted(control.Heading) && !control.Free && !free.matches(heading) &&
         !most.matches(heading);
}

// "May we contact this referee now?"
bool speaksOfThisReferee(std::string_view label) {
  static const Phrases one{"this",   "diese",  "diesen", "dieser", "este", "esta", "esa", "ese",   "ce",   "cette",
                           "questa", "questo", "deze",   "den",    "det",  "ten",  "tej", "denna", "denne"};
  return one.in(answers::Normalize(label)) && answers::NamesReferees(label);
}

// Finds out which referee each question is about. Their number is in the question: "Referee 2: Email".
void tellReferees(const Filler& filler, FillerState& state, std::vector<Control>& controls) {
  History& history = state.History;
  std::set<std::string, std::less<>>& others = state.Neighbours.Others;
  // A dialog may not repeat what it asks for.
  const bool apart = history.Form && history.Written && history.Written->Kind == EntryKind::Referee;
  std::map<std::string, size_t> asked;
  std::vector<Control*> all;
  bool several = history.Begun.contains(EntryKind::Referee);
  for (Control& control : controls) {
    const std::string label = answers::CleanLabel(control.Label);
    if (!apart && !speaksOfThisReferee(label) &&
        !(others.contains(label) && answers::NamesReferees(text::cut(label, ": ").before)))
      continue;
    const size_t before = asked[label]++;
    several = several || before > 0;
    history.Of[control.ID] = nextFree(history, EntryKind::Referee, before);
    all.push_back(&control);
  }
  const size_t wanted = all.empty() || apart ? 0 : refereesWanted(filler);
  for (Control* const control : all) {
    if (!several && wanted < 2) return;
    if (wanted > 0 && history.Of[control->ID].Place >= wanted) {  // the page has as many as it asks for
      control->Required = false;
      control->About = history.Of[control->ID];
    }
    if (isWantedReferee(*control, history.Of[control->ID].Place)) control->Required = true;
    control->Label = answers::AskedOfReferee(control->Label, history.Of[control->ID].Place + 1);
    others.insert(answers::CleanLabel(control->Label));
  }
}

// If the page takes several languages, each one of his gets a place of its own.
void tellLanguages(History& history, const profile::Profile& profile, std::vector<Control>& controls) {
  std::vector<Control*> all;
  size_t named = 0;
  std::string_view heading;
  for (Control& control : controls) {
    const auto asks = control.About ? answers::OfLanguage::Nothing : answers::AskedOfLanguage(control);
    if (asks == answers::OfLanguage::Name) {
      ++named;
      heading = control.Heading;
    }
    if (asks == answers::OfLanguage::Nothing || named == 0 || heading != control.Heading) continue;
    history.Of[control.ID] = nextFree(history, EntryKind::Language, named - 1);
    all.push_back(&control);
  }
  // "Language" alone may ask in which language to write to him.
  if (!history.Begun.contains(EntryKind::Language) && all.size() < 2) return;
  for (Control* const control : all) {
    control->About = history.Of[control->ID];
    if (isSpare(*control->About, profile)) control->Required = false;
  }
}

// For blocks that ask for one kind of school each ("Secondary", "College", "University"): each gets a school of its
// kind or stays blank, and no school is entered twice.
void placeSchoolsOfKinds(const profile::Profile& profile, std::vector<Block*>& blocks, std::set<Entry>& taken) {
  std::vector<Block*> asked;
  std::erase_if(blocks, [&](Block* const block) {
    const bool byKind = !schoolKindIn(*block).empty();
    if (byKind) asked.push_back(block);
    return byKind;
  });
  using answers::SchoolFit;
  // "College" only means schools with that name if there is also a block for "University". Otherwise it means the
  // latest of both.
  const auto kindOf = [](const Block* block) { return answers::SchoolKindNamed(schoolKindIn(*block)); };
  std::map<answers::SchoolKind, int> rows;
  for (const Block* const block : asked) ++rows[kindOf(block)];
  const auto fitOf = [&](size_t place, const Block* block) {
    const SchoolFit fit = answers::FitOf(profile.Education[place], schoolKindIn(*block));
    return fit == SchoolFit::Both && rows[kindOf(block)] == 1 ? SchoolFit::Kind : fit;
  };
  for (const SchoolFit best : {SchoolFit::Both, SchoolFit::Kind, SchoolFit::Name})
    std::erase_if(asked, [&](Block* const block) {
      for (size_t place = 0; place < profile.Education.size(); ++place)
        if (const Entry school{EntryKind::School, place}; fitOf(place, block) == best && taken.insert(school).second) {
          block->About = school;
          return true;
        }
      return false;
    });
  for (Block* const block : asked) block->About = {EntryKind::School, profile.Education.size()};
}

// Assigns an entry to each block: the one that it names, or the first that isn't in the form yet.
void placeBlocks(const History& history, const profile::Profile& profile, std::span<Block> blocks) {
  std::set<Entry> taken;
  std::vector<Block*> blank;
  for (Block& block : blocks) {
    if (const Entry latest{block.About.Kind, 0};
        block.Latest && !historyThere(history).contains(latest) && taken.insert(latest).second)
      continue;  // its block is the first one
    const std::vector<int> named = namedIn(block.Text, block.About.Kind, profile);
    std::optional<size_t> best;
    for (size_t i = 0; i < named.size(); ++i)
      if (named[i] > (best ? named[*best] : 0) && !taken.contains({block.About.Kind, i})) best = i;
    if (best) {
      block.About.Place = *best;
      taken.insert(block.About);
    } else
      blank.push_back(&block);
  }
  placeSchoolsOfKinds(profile, blank, taken);
  for (Block* const block : blank) {
    const EntryKind kind = block->About.Kind;
    const bool begun = history.Written && history.Written->Kind == kind && !taken.contains(*history.Written);
    std::set<Entry> told = taken;
    if (!begun) told.merge(historyThere(history));
    if (block->Earlier) told.insert({kind, 0});
    const auto leavesOut = [&](const profile::Education& school) {
      return std::ranges::any_of(block->Asked,
                                 [&](const Control* one) { return answers::LeavesOut(one->Label, school); });
    };
    for (size_t i = 0; kind == EntryKind::School && i < profile.Education.size(); ++i)
      if (leavesOut(profile.Education[i])) told.insert({kind, i});
    taken.insert(block->About = begun ? *history.Written : firstFree(kind, told));
  }
}

}  // namespace

bool isSpare(const Entry& about, const profile::Profile& profile) {
  return about.Place > 0 && about.Place >= countOf(about.Kind, profile);
}

void tellEntries(const Filler& filler, FillerState& state, std::vector<Control>& controls) {
  History& history = state.History;
  tellReferees(filler, state, controls);
  const profile::Profile& profile = filler.Known().Profile();
  // The last heading of the page may stand above a dialog, though it is about other entries.
  if (history.Form && history.Written)
    for (Control& control : controls) control.Heading = answers::HeadingOf(history.Written->Kind);
  nameEntries(filler, controls);
  std::vector<Block> blocks = blocksOf(filler, history.Begun, controls);
  std::erase_if(blocks, [&](const Block& block) {
    if (!asksForDayAlone(filler, block)) return asksWhereHeLives(filler, block);
    block.Asked.front()->Heading.clear();
    return true;
  });
  shareOthers(filler, controls, blocks);
  for (auto from = blocks.begin(); from != blocks.end();) {
    const auto to = std::find_if(from + 1, blocks.end(), [](const Block& block) { return block.Begins; });
    placeBlocks(history, profile, {from, to});
    from = to;
  }
  for (const Block& block : blocks) tellBlock(filler, history, block);
  tellLanguages(history, profile, controls);
  if (blocks.size() != 1) return;
  // All questions of a dialog belong to one entry, also those before the first that says so. The same holds for a page
  // that follows another one of this kind.
  const std::string heading = blocks[0].Asked.front()->Heading;
  const auto isBelow = [&](const Control& control) { return control.Heading == heading; };
  const bool later = history.Saved.contains({blocks[0].About.Kind, 0}) && std::ranges::all_of(controls, isBelow);
  if (!history.Form && !later) return;
  const auto isHis = [&](const Control& control) {  // "Notice period" behind all jobs
    return !history.Form && !filler.Known().Describe(control).Intent.empty();
  };
  for (Control& control : controls)
    if (!control.About && !isHis(control)) control.About = history.Of[control.ID] = blocks[0].About;
}

// "Do you want to add another job?"
static const Pattern& offersAnother() {
  static const Pattern offers(
      R"((?i)\b(?:add|enter|adicionar|incluir|cadastrar|a[ñn]adir|agregar|hinzuf[üu]gen) (?:another|more|(?:mais )?outr[ao]s?|mais|otr[ao]s?|m[áa]s|weitere[nrs]?) ([^?]+)\?)");
  return offers;
}

// The answer to that depends on the entries that the form already has.
static answers::Value anotherEntry(const Filler& filler, const FillerState& state, const Control& control) {
  const auto asked = control.Options.size() == 2 ? offersAnother().find(control.Label) : std::nullopt;
  const auto kind = asked ? answers::HistoryNamed((*asked)[1]) : std::nullopt;
  if (!kind) return {};
  const bool more = firstFree(*kind, historyThere(state.History)).Place < countOf(*kind, filler.Known().Profile());
  return {.Text = more ? "Yes" : "No", .Source = "profile"};
}

answers::Value ofWhatItGets(const Filler& filler, const FillerState& state, const Control& control) {
  const answers::Value more = anotherEntry(filler, state, control);
  return more ? more : kindOfPaper(filler, state, control);
}

// The entries that a page shows again with his answers because it has refused the step.
static std::set<Entry> shownAgain(Filler& filler, const FillerState& state) {
  const auto shown = filler.Discover();
  std::set<Entry> again;
  for (const Control& control : shown.value_or(std::vector<Control>())) {
    const auto of = state.History.Of.find(control.ID);
    const bool same = std::ranges::any_of(state.Seen, [&](const Control& left) {
      return left.Label == control.Label && left.Kind == control.Kind && left.Value == control.Value;
    });
    if (of != state.History.Of.end() && control.Kind == "text" && !text::isBlank(control.Value) && same)
      again.insert(of->second);
  }
  return again;
}

// Entries whose fields were all left blank don't count as being in the form.
static void forgetBlank(FillerState& state) {
  std::map<Entry, bool> told;
  for (const Control& control : state.Seen)
    if (const auto of = state.History.Of.find(control.ID); of != state.History.Of.end())
      told[of->second] |= !text::isBlank(control.Value) || std::ranges::any_of(control.Options, &Option::Checked);
  std::erase_if(state.History.Of, [&](const auto& one) {
    const auto about = told.find(one.second);
    return about != told.end() && !about->second;
  });
}

void keepEntries(Filler& filler, FillerState& state) {
  const auto isGone = [&](const auto& one) {
    return !state.History.Saved.contains(one.second) && !filler.Element(one.first);
  };
  std::set<Entry> there;
  if (std::ranges::any_of(state.History.Of, isGone)) there = shownAgain(filler, state);
  forgetBlank(state);
  for (const auto& [id, about] : state.History.Of)
    if (!state.History.Saved.contains(about) && !there.contains(about)) {
      if (filler.Element(id))
        there.insert(about);
      else
        state.History.Saved.insert(about);
    }
  const ToldOnPage page = pageOf(filler);
  state.History.Kept = toldOn(page, filler, false);
  // The next page may ask for another entry without listing the earlier ones.
  const auto another = [](const FieldResult& field) {
    return offersAnother().matches(field.Label) && !text::isBlank(field.Value) &&
           answers::PolarityOf(answers::Normalize(field.Value)) != answers::Polarity::No;
  };
  // If a form is continued, its records begin anew.
  const size_t last = std::min(state.Records.StepStart(), filler.Fields.size());
  if (std::any_of(filler.Fields.begin() + ptrdiff_t(last), filler.Fields.end(), another))
    state.History.Saved.merge(state.History.Listed);
  state.History.Listed = toldOn(page, filler, true);
}

}  // namespace quillon::forms
