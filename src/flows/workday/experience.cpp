// The step with the candidate's jobs, schools and links: lists of small forms that are added one by one. Each is made
// to match the profile, in its order. What stands there from an older draft stays only where it is the same job, school
// or link: a place or a description that the profile doesn't have would else stand under another employer's name.
#include "answers/intents.h"
#include "answers/options.h"
#include "answers/wording.h"
#include "base/text.h"
#include "flows/scripts_internal.h"
#include "flows/workday/workday_internal.h"

namespace quillon::flows::workday {

using answers::Labels;
using forms::Filler;

namespace {

constexpr Duration itemAppears = 5s, partGoes = 3s;
constexpr Duration anyPart = 8s, knownPart = 30s;
const Error foreign("an item the profile doesn't have could not be deleted");

// ---- what the profile says ----------------------------------------------------------------------------------------

struct WdField {
  std::string_view Meta, Label;  // Workday's word for it, and ours where the page shows none
  std::string Value;
  bool Names = false;  // it tells one item from another
};
using Entry = std::vector<WdField>;

std::vector<Entry> workEntries(const profile::Profile& profile) {
  std::vector<Entry> entries;
  for (const auto& job : profile.Experience) {
    const bool current = job.Current || text::isBlank(job.End);
    const std::string description = job.Highlights.empty() ? "" : "• " + text::join(job.Highlights, "\n• ");
    entries.push_back({{"jobTitle", "Job Title", job.Title, true},
                       {"companyName", "Company", job.Company, true},
                       {"location", "Location", job.Location},
                       {"currentlyWorkHere", "I currently work here", current ? "Yes" : "No"},
                       {"startDate", "From", job.Start},
                       {"endDate", "To", current ? "" : job.End},
                       {"roleDescription", "Role Description", description}});
  }
  return entries;
}

std::vector<Entry> schoolEntries(const profile::Profile& profile) {
  const auto year = [](const std::string& date) { return std::string(text::firstCharacters(date, 4)); };
  std::vector<Entry> entries;
  for (const auto& school : profile.Education)
    entries.push_back({{"school", "School or University", school.School, true},      // a search on some sites,
                       {"schoolName", "School or University", school.School, true},  // free text on others
                       {"degree", "Degree", school.Degree},
                       {"fieldOfStudy", "Field of Study", school.Field},
                       {"firstYearAttended", "From", year(school.Start)},
                       {"lastYearAttended", "To (Actual or Expected)", year(school.End)}});
  return entries;
}

std::vector<Entry> siteEntries(const profile::Profile& profile) {
  std::vector<Entry> entries;
  for (const auto& link : profile.Basics.Links)
    if (const auto address = text::trim(link.URL); !address.empty())
      entries.push_back({{"url", "URL", std::string(address), true}});
  return entries;
}

struct Section {
  std::string_view Name, Origin, Heading;  // for records; patterns for its items' names and for its heading
  std::vector<Entry> (*Entries)(const profile::Profile&);
};
constexpr Section sections[] = {{"Work Experience", "workExperience", words::Experience, workEntries},
                                {"Education", "education", words::Education, schoolEntries},
                                {"Websites", "websites?|webAddress", words::Websites, siteEntries}};

// ---- what the page shows ------------------------------------------------------------------------------------------

struct SectionInfo {
  std::string add;
  std::vector<std::string> items;
  static void fields(auto& self, auto&& field) {
    field("add", self.add);
    field("items", self.items);
  }
};

// A part by the button that adds to it, whatever the employer calls it.
struct UnknownPart {
  std::string add, name, panel;  // how its items are called, and the last one's panel; empty without any
  static void fields(auto& self, auto&& field) {
    field("add", self.add);
    field("name", self.name);
    field("panel", self.panel);
  }
};

std::vector<UnknownPart> partsOf(const forms::Run& run) {
  static const std::string script = wdScript(scripts::workdayParts);
  using Parts = std::vector<UnknownPart>;
  return LookAt<Parts>(run, script).value_or(Parts());
}

struct ItemField {
  std::string id, kind, label, value;  // what a box to tick shows isn't among it
  bool required = false;
  int64_t maxLength = 0;
  static void fields(auto& self, auto&& field) {
    field("id", self.id);
    field("kind", self.kind);
    field("label", self.label);
    field("value", self.value);
    field("required", self.required);
    field("maxLength", self.maxLength);
  }
  std::string_view type() const {
    if (kind == "date") return "text";
    return kind == "text" || kind == "textarea" || kind == "checkbox" ? std::string_view(kind) : "select";
  }
};

// A profile with which every part has an entry.
profile::Profile oneOfEach() {
  profile::Profile profile;
  profile.Experience.resize(1);
  profile.Education.resize(1);
  profile.Basics.Links = {{.URL = "https://"}};
  return profile;
}

std::string numbered(const Section& section, size_t item) { return fmt::format("{} {}", section.Name, item + 1); }

// What people call an entry by: "Backend Engineer, Globex".
std::string nameOf(const Entry& entry) {
  std::vector<std::string> names;
  for (const WdField& field : entry)
    if (field.Names && !text::isBlank(field.Value) && std::ranges::find(names, field.Value) == names.end())
      names.push_back(field.Value);
  return text::join(names, ", ");
}

// Whether the user saw a field filled in when he looked at the dry run, by the beginning of its label.
bool wasReviewed(const forms::Run& run, std::string_view label) {
  return run.Permit && std::ranges::any_of((*run.Permit)->Reviewed, [&](const FieldResult& field) {
           return field.Label.starts_with(label) && !text::isBlank(field.Value);
         });
}

// ---- filling ------------------------------------------------------------------------------------------------------

class SectionFiller {
 public:
  SectionFiller(WdRun& work, const Section& section)
      : work(work), run(work.Run), filler(work.Filler), section(section) {}

  // The items that are settled now; nothing when the step doesn't show this part.
  std::optional<std::vector<std::string>> fill() {
    const auto entries = section.Entries(run.Applicant.Profile);
    if (auto shown = info())
      page = std::move(*shown);
    else
      return std::nullopt;
    if (entries.empty()) {
      for (size_t i = 0; i < page.items.size(); ++i) noteBlank(i);
      return page.items;
    }
    // The whole part is one question, however many jobs there are by now.
    if (!wasReviewed(run, numbered(section, 0) + ":"))
      if (auto late = filler.AskedLate({}, {.Label = numbered(section, 0),
                                            .FieldType = "text",
                                            .Value = nameOf(entries[0]),
                                            .Source = "profile",
                                            .Required = !page.items.empty()})) {
        filler.Fields.push_back(*std::move(late));
        return page.items;
      }
    removeOthers(entries);
    std::vector<std::string> items = page.items;
    const size_t kept = items.size();
    for (size_t i = 0; i < entries.size() && !run.Life.ended(); ++i) {
      if (i >= kept) {
        auto added = add();
        if (!added) {
          problem(i, added.error());
          break;
        }
        items.push_back(std::move(*added));
      }
      fillItem(i, items[i], entries[i]);
    }
    for (size_t i = entries.size(); i < kept; ++i) problem(i, foreign);
    return items;
  }

  const std::string& addButton() const { return page.add; }

  // Workday may go on reading the résumé for a while, and add what it finds.
  void removeLate(const std::vector<std::string>& settled) {
    const auto shown = info();
    if (!shown || section.Entries(run.Applicant.Profile).empty()) return;
    const auto has = [](const std::vector<std::string>& items, const std::string& item) {
      return std::ranges::find(items, item) != items.end();
    };
    // After a part was drawn anew nobody can tell the items apart.
    if (!std::ranges::all_of(settled, [&](const auto& item) { return has(shown->items, item); })) return;
    for (size_t i = shown->items.size(); i > 0; --i)
      if (const auto& item = shown->items[i - 1]; !has(settled, item) && !deletePart(work, item))
        problem(i - 1, foreign);
  }

 private:
  // Some employers want at least one, and the profile has none: the user shall see what is missing.
  void noteBlank(size_t item) {
    const Entry asked = section.Entries(oneOfEach())[0];
    const ItemFields fields = fieldsOf(page.items[item], asked);
    for (size_t i = 0; i < asked.size(); ++i)
      if (const auto& shown = fields[i]; shown && shown->required && shown->value.empty() && shown->kind != "checkbox")
        filler.Fields.push_back(Filler::Skipped(recordOf(item, *shown, asked[i])));
  }

  // What Workday read out of a résumé, or kept from an older draft: from the first item on that isn't the profile's.
  void removeOthers(const std::vector<Entry>& entries) {
    size_t own = 0;
    while (own < std::min(entries.size(), page.items.size()) && takes(page.items[own], entries[own])) ++own;
    for (size_t i = page.items.size(); i > own && !run.Life.ended(); i = std::min(i - 1, page.items.size()))
      if (deletePart(work, page.items[i - 1]))
        if (auto now = info()) page = std::move(*now);
  }
  // Whether this item is the entry's, or blank.
  bool takes(const std::string& item, const Entry& entry) const {
    bool blank = true, same = true;
    const ItemFields fields = fieldsOf(item, entry);
    for (size_t i = 0; i < entry.size(); ++i) {
      const WdField& wanted = entry[i];
      const auto& shown = fields[i];
      if (!shown) continue;
      blank = blank && shown->value.empty();
      if (wanted.Names || text::isBlank(wanted.Value))
        same = same && answers::Normalize(shown->value) == answers::Normalize(wanted.Value);
    }
    return blank || same;
  }

  // The new item: most sites put it at the end.
  Result<std::string> add() {
    const std::vector<std::string> before = page.items;
    if (page.add.empty() || !filler.Click(page.add)) return fail("could not add an item");
    const bool added = forms::ComesTrue(run, itemAppears, [&] {
      if (auto now = info()) page = std::move(*now);
      return page.items.size() > before.size();
    });
    if (!added) return fail("the added item did not show");
    std::vector<std::string> fresh;
    std::ranges::copy_if(page.items, std::back_inserter(fresh),
                         [&](const auto& item) { return std::ranges::find(before, item) == before.end(); });
    return fresh.size() == 1 ? fresh[0] : page.items.back();
  }

  std::optional<SectionInfo> info() const {
    static const std::string script = wdScript(scripts::workdayPart);
    return LookAt<std::optional<SectionInfo>>(run, script, section.Origin, section.Heading).value_or(std::nullopt);
  }

  void problem(size_t item, const Error& reason) {
    filler.Fields.push_back(Filler::Skipped({.Label = numbered(section, item), .FieldType = "text"}, reason));
  }

  // One for each of these. Not every site asks for everything.
  using ItemFields = std::vector<std::optional<ItemField>>;
  ItemFields fieldsOf(const std::string& panel, std::span<const WdField> asked) const {
    static const std::string script = wdScript(scripts::workdayPartFields);
    std::vector<std::string_view> metas;
    for (const WdField& field : asked) metas.push_back(field.Meta);
    auto fields = LookAt<ItemFields>(run, script, panel, metas, words::Unchosen).value_or(ItemFields());
    fields.resize(asked.size());
    return fields;
  }

  FieldResult recordOf(size_t item, const ItemField& shown, const WdField& wanted) const {
    return {.Label = fmt::format("{}: {}", numbered(section, item),
                                 shown.label.empty() ? std::string(wanted.Label) : shown.label),
            .FieldType = std::string(shown.type()),
            .Source = "profile",
            .Required = shown.required};
  }

  void fillItem(size_t item, const std::string& panel, const Entry& entry) {
    ItemFields fields = fieldsOf(panel, entry);
    for (size_t i = 0; i < entry.size(); ++i) {
      if (!fields[i]) continue;
      fillField(item, panel, entry[i], *fields[i]);
      // A choice may bring other fields and take some away; a text changes no other one.
      if (fields[i]->type() != "text" && fields[i]->type() != "textarea") fields = fieldsOf(panel, entry);
    }
  }

  void fillField(size_t item, const std::string& panel, const WdField& wanted, const ItemField& shown) {
    FieldResult field = recordOf(item, shown, wanted);
    const std::string value(text::trim(wanted.Value));
    if (value.empty()) {
      const auto isBlank = [&] { return fieldsOf(panel, {&wanted, 1})[0].value_or(shown).value.empty(); };
      const bool blank = shown.value.empty() || (clear(shown) && isBlank());
      field = Filler::Skipped(std::move(field), blank ? std::nullopt : std::optional(forms::NotCleared(shown.value)));
    } else if (auto filled = set(shown, wanted, value, field)) {
      field.Value = std::move(*filled);
    } else {
      field = Filler::Skipped(std::move(field), filled.error());
    }
    filler.Fields.push_back(std::move(field));
  }

  bool clear(const ItemField& shown) {
    if (shown.kind == "date") return clearDate(filler, shown.id);
    if (shown.kind == "prompt") return dropPicks(filler, shown.id, [](const std::string&) { return false; });
    if (shown.kind == "select") return WdList::Unchoose(filler, shown.id);
    const auto element = filler.Element(shown.id);
    return element && filler.TypeInto(*element, "", {.ID = shown.id, .Kind = shown.kind});
  }

  // Answers what the field holds then.
  Result<std::string> set(const ItemField& shown, const WdField& wanted, const std::string& value, FieldResult& field) {
    if (shown.kind == "date") {
      const auto date = filler.DateIn(value);
      if (!date) return fail(forms::NotDate(value));
      return typeDate(filler, shown.id, *date);
    }
    if (shown.kind == "prompt") {
      auto picked = promptPick(filler, shown.id, WdWanted::Of("", value));
      WdList::Close(filler);
      return picked;
    }
    if (shown.kind == "select") return choose(shown, wanted, value, field);
    if (shown.kind == "checkbox") {
      if (filler.Checked(shown.id) == (value == "Yes")) return value;
      TRY(filler.Click(shown.id));
      awaitStill(run);  // other fields come and go with it
      return value;
    }
    std::string text = answers::Truncate(value, shown.maxLength);
    TRY(filler.TypeInto(TRY(filler.Element(shown.id)), text, {.ID = shown.id, .Kind = shown.kind}));
    return text;
  }

  Result<std::string> choose(const ItemField& shown, const WdField& wanted, const std::string& value,
                             FieldResult& field) {
    const WdList list = TRY(WdList::Open(filler, shown.id));
    const auto labels = Labels(list.Options);
    field.Options = answers::OptionLabels(list.Options);
    int pick = answers::ChooseOption(value, labels);
    if (pick < 0 && wanted.Meta == "degree") pick = answers::Choose(answers::IntentEducationLevel, value, labels);
    if (pick < 0) {
      // The service may know which of the options means the same.
      pick = answers::ChooseOption(reviewedAnswer(run, field.Label, field.FieldType), labels);
      if (pick < 0 && !labels.empty()) {
        FieldResult question = field;
        question.Label += fmt::format(" ({})", value);
        pick =
            answers::ChooseOption(filler.Ask(question, labels, {.ID = shown.id, .Required = shown.required}), labels);
        if (pick >= 0) field.NeedsReview = question.NeedsReview;
      }
      if (pick >= 0) field.Source = "llm";
    }
    if (pick >= 0) return list.Pick(filler, pick);
    WdList::Close(filler);
    return fail(answers::NoOption(value));
  }

  WdRun& work;
  forms::Run& run;
  Filler& filler;
  const Section& section;
  SectionInfo page;
};

}  // namespace

void Experience::Fill() {
  if (done_.empty()) {
    // A part that isn't drawn yet would be taken for one that the site doesn't have. Nearly every site has this one.
    const bool known = wasReviewed(work_.Run, resumeLabel);
    (void)forms::ComesTrue(work_.Run, known ? knownPart : anyPart, [&] { return showsResume(work_); });
    awaitStill(work_.Run);
  }
  if (!done_.contains(resumeLabel) && uploadResume(work_)) done_[resumeLabel];
  std::set<std::string> known;  // buttons that add to the parts that were found
  const auto fill = [&](const Section& section) {
    SectionFiller filler(work_, section);
    if (auto items = filler.fill()) done_[section.Name] = std::move(*items);
    known.insert(filler.addButton());
  };
  for (const Section& section : sections)
    if (!done_.contains(section.Name)) fill(section);

  // Employers name the parts as they like. What one is for shows when it has an item.
  const auto missing = [&](const Section& section) {
    return !done_.contains(section.Name) && !section.Entries(work_.Run.Applicant.Profile).empty();
  };
  for (const UnknownPart& part : partsOf(work_.Run)) {
    if (std::ranges::none_of(sections, missing) || work_.Run.Life.ended()) break;
    if (!part.name.empty() || known.contains(part.add) || !tried_.insert(part.add).second) continue;
    UnknownPart now;
    const bool added = work_.Filler.Click(part.add) && forms::ComesTrue(work_.Run, itemAppears, [&] {
                         for (UnknownPart& each : partsOf(work_.Run))
                           if (each.add == part.add) now = std::move(each);
                         return !now.name.empty();
                       });
    if (!added) continue;
    const auto found = std::ranges::find_if(sections, [&](const Section& section) {
      return missing(section) && Pattern(fmt::format("^({})$", section.Origin)).matches(now.name);
    });
    if (found != std::end(sections))
      fill(*found);
    else if (!deletePart(work_, now.panel))
      work_.Filler.Fields.push_back(Filler::Skipped({.Label = now.name, .FieldType = "text"}, foreign));
  }
  for (const auto& [part, items] : done_) work_.Placed.insert(part);
}

void Experience::Finish() {
  for (const Section& section : sections)
    if (const auto done = done_.find(section.Name); done != done_.end())
      SectionFiller(work_, section).removeLate(done->second);
  Fill();
  if (done_.contains(resumeLabel)) checkResume(work_);
  const auto demand = [&](std::string_view part, std::string_view seenAs, std::string_view type) {
    if (done_.contains(part) || !wasReviewed(work_.Run, seenAs)) return;
    work_.Placed.insert(part);
    work_.Filler.Fields.push_back(
        Filler::Skipped({.Label = std::string(part), .FieldType = std::string(type), .Required = true},
                        adapters::FieldError(adapters::FieldKind("gone"), "it did not show this time")));
  };
  demand(resumeLabel, resumeLabel, "file");
  for (const Section& section : sections) demand(section.Name, numbered(section, 0) + ":", "text");
  nameUnplaced(work_);
}

void nameUnplaced(WdRun& work) {
  const auto isPlaced = [&](std::string_view part) { return !work.Placed.insert(part).second; };  // named once
  const auto name = [&](std::string label, std::string_view type, std::string_view what) {
    FieldResult field{.Label = std::move(label), .FieldType = std::string(type), .Source = "skipped"};
    field.Fail(adapters::FieldError(adapters::FieldKind("no_place"),
                                    fmt::format("{} has no place in this form", text::quoted(what)), what));
    work.Filler.Fields.push_back(std::move(field));
  };
  const std::string resume = files::fs::path(work.Run.Applicant.ResumePath).filename().string();
  if (!resume.empty() && !isPlaced(resumeLabel)) name(std::string(resumeLabel), "file", resume);
  for (const Section& section : sections) {
    if (isPlaced(section.Name)) continue;
    const auto entries = section.Entries(work.Run.Applicant.Profile);
    for (size_t i = 0; i < entries.size(); ++i) name(numbered(section, i), "text", nameOf(entries[i]));
  }
}

bool deletePart(WdRun& work, std::string_view id) {
  static const std::string script = wdScript(scripts::workdayDelete);
  static const std::string exists = browser::PageScript("id => byId(id) !== null");
  const forms::Run& run = work.Run;
  const auto button = LookAt<std::string>(run, script, id, words::Delete);
  if (!button || button->empty() || !work.Filler.Click(*button)) return false;
  return forms::ComesTrue(run, partGoes, [&] { return !LookAt<bool>(run, exists, id).value_or(true); });
}

std::string reviewedAnswer(const forms::Run& run, std::string_view label, std::string_view type) {
  if (run.Permit)
    for (const FieldResult& field : (*run.Permit)->Reviewed)
      if (field.Label == label && field.FieldType == type && field.Source == "llm" && !field.NeedsReview &&
          !text::isBlank(field.Value))
        return field.Value;
  return {};
}

}  // namespace quillon::flows::workday
