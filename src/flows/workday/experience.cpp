// The step with the candidate's jobs, schools and links: lists of small forms that are added one by one. Each is made
// to match the profile, in its order.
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

constexpr Duration itemAppears = 5s, partGoes = 3s, look = 150ms;

// ---- what the profile says ----------------------------------------------------------------------------------------

struct WdField {
  std::string_view Meta, Label;  // Workday's word for it, and ours where the page shows none
  std::string Value;
  bool Date = false;
};
using Entry = std::vector<WdField>;

std::vector<Entry> workEntries(const profile::Profile& profile) {
  std::vector<Entry> entries;
  for (const auto& job : profile.Experience) {
    const bool current = job.Current || text::trim(job.End).empty();
    Entry entry{{"jobTitle", "Job Title", job.Title},
                {"companyName", "Company", job.Company},
                {"location", "Location", job.Location},
                {"currentlyWorkHere", "I currently work here", current ? "Yes" : "No"},
                {"startDate", "From", job.Start, true}};
    if (!current) entry.push_back({"endDate", "To", job.End, true});
    if (!job.Highlights.empty())
      entry.push_back({"roleDescription", "Role Description", "• " + text::join(job.Highlights, "\n• ")});
    entries.push_back(std::move(entry));
  }
  return entries;
}

std::vector<Entry> schoolEntries(const profile::Profile& profile) {
  const auto year = [](const std::string& date) { return std::string(text::firstCharacters(date, 4)); };
  std::vector<Entry> entries;
  for (const auto& school : profile.Education)
    entries.push_back({{"school", "School or University", school.School},      // a search on some sites,
                       {"schoolName", "School or University", school.School},  // free text on others
                       {"degree", "Degree", school.Degree},
                       {"fieldOfStudy", "Field of Study", school.Field},
                       {"firstYearAttended", "From", year(school.Start), true},
                       {"lastYearAttended", "To (Actual or Expected)", year(school.End), true}});
  return entries;
}

std::vector<Entry> siteEntries(const profile::Profile& profile) {
  std::vector<Entry> entries;
  for (const auto& link : profile.Basics.Links)
    if (const auto address = text::trim(link.URL); !address.empty())
      entries.push_back({{"url", "URL", std::string(address)}});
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

struct ItemField {
  std::string id, kind, label;
  bool required = false;
  int64_t maxLength = 0;
  static void fields(auto& self, auto&& field) {
    field("id", self.id);
    field("kind", self.kind);
    field("label", self.label);
    field("required", self.required);
    field("maxLength", self.maxLength);
  }
  std::string_view type() const {
    if (kind == "date") return "text";
    return kind == "text" || kind == "textarea" || kind == "checkbox" ? std::string_view(kind) : "select";
  }
};

std::string numbered(const Section& section, size_t item) { return fmt::format("{} {}", section.Name, item + 1); }

// ---- filling ------------------------------------------------------------------------------------------------------

class SectionFiller {
 public:
  SectionFiller(WdRun& work, const Section& section)
      : work(work), run(work.Run), filler(work.Filler), section(section) {}

  void fill() {
    const auto entries = section.Entries(run.Applicant.Profile);
    auto page = info();
    if (!page || entries.empty()) return;
    for (size_t i = 0; i < entries.size() && !run.Life.ended(); ++i) {
      if (i >= page->items.size()) {
        if (page->add.empty() || !filler.Click(page->add)) {
          problem(i, "could not add an item");
          break;
        }
        const bool added = forms::ComesTrue(
            run, itemAppears,
            [&] {
              if (auto now = info()) page = std::move(now);
              return page->items.size() > i;
            },
            look);
        if (!added) {
          problem(i, "the added item did not show");
          break;
        }
      }
      for (const WdField& field : entries[i]) fillField(i, page->items[i], field);
    }
    // What Workday read out of a résumé, or kept from an older draft.
    for (size_t i = page->items.size(); i > entries.size() && !run.Life.ended(); --i)
      if (!deletePart(work, page->items[i - 1]))
        problem(i - 1, "an item the profile doesn't have could not be deleted");
  }

 private:
  std::optional<SectionInfo> info() const {
    static const std::string script = wdScript(scripts::workdayPart);
    return LookAt<std::optional<SectionInfo>>(run, script, section.Origin, section.Heading).value_or(std::nullopt);
  }

  void problem(size_t item, std::string_view reason) {
    filler.Fields.push_back(Filler::Skipped({.Label = numbered(section, item), .FieldType = "text"}, reason));
  }

  // Not every site asks for everything.
  void fillField(size_t item, const std::string& panel, const WdField& wanted) {
    static const std::string script = wdScript(scripts::workdayPartField);
    const auto found = LookAt<std::optional<ItemField>>(run, script, panel, wanted.Meta);
    if (!found || !*found) return;
    const ItemField& shown = **found;
    FieldResult field{.Label = fmt::format("{}: {}", numbered(section, item),
                                           shown.label.empty() ? std::string(wanted.Label) : shown.label),
                      .FieldType = std::string(shown.type()),
                      .Source = "profile",
                      .Required = shown.required};
    const std::string value(text::trim(wanted.Value));
    if (value.empty()) {
      field = Filler::Skipped(std::move(field));
    } else if (auto filled = set(shown, wanted, value, field)) {
      field.Value = std::move(*filled);
    } else {
      field = Filler::Skipped(std::move(field), filled.error().text());
    }
    filler.Fields.push_back(std::move(field));
  }

  // Answers what the field holds then.
  Result<std::string> set(const ItemField& shown, const WdField& wanted, const std::string& value, FieldResult& field) {
    if (shown.kind == "date") {
      const auto date = filler.DateIn(value);
      if (!date) return fail("{} is not a date", text::quoted(value));
      return typeDate(filler, shown.id, *date);
    }
    if (shown.kind == "prompt") {
      auto picked = promptPick(filler, shown.id, WdWanted::Of("", value));
      WdList::Close(filler);
      return picked;
    }
    if (shown.kind == "select") return choose(shown, wanted, value, field);
    if (shown.kind == "checkbox") {
      if (filler.Checked(shown.id) != (value == "Yes")) TRY(filler.Click(shown.id));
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
    return fail("{} matches no option", text::quoted(value));
  }

  WdRun& work;
  forms::Run& run;
  Filler& filler;
  const Section& section;
};

}  // namespace

void experience(WdRun& work) {
  awaitStill(work.Run);  // a part that isn't drawn yet would be taken for one that the site doesn't have
  uploadResume(work);
  for (const Section& section : sections) SectionFiller(work, section).fill();
}

bool deletePart(WdRun& work, std::string_view id) {
  static const std::string script = wdScript(scripts::workdayDelete);
  static const std::string exists = browser::PageScript("id => byId(id) !== null");
  const forms::Run& run = work.Run;
  const auto button = LookAt<std::string>(run, script, id, words::Delete);
  if (!button || button->empty() || !work.Filler.Click(*button)) return false;
  return forms::ComesTrue(
      run, partGoes, [&] { return !LookAt<bool>(run, exists, id).value_or(true); }, look);
}

std::string reviewedAnswer(const forms::Run& run, std::string_view label, std::string_view type) {
  if (run.Permit)
    for (const FieldResult& field : (*run.Permit)->Reviewed)
      if (field.Label == label && field.FieldType == type && field.Source == "llm" && !field.NeedsReview &&
          !text::trim(field.Value).empty())
        return field.Value;
  return {};
}

}  // namespace quillon::flows::workday
