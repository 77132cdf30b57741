/*
 * Reads a Greenhouse board with a single request and turns each posting into a job as it is handed
 * over. The work mode is taken from the board's own metadata fields where they tell it, and
 * otherwise from the location, title and offices. The pay comes from the structured ranges, and
 * from the markup of the description when those give none. Several ranges of one posting are
 * merged into one that spans them all.
 */
#include "ats/readers_internal.h"
#include "ats/records_internal.h"
#include "ats/values_internal.h"
#include "base/url.h"
#include "judge/markup.h"
#include "judge/pay.h"
#include "judge/work_mode.h"
#include "sites/services.h"
#include "sites/slugs.h"

namespace quillon::ats {
namespace {

struct Metadata {
  std::string Name;
  json::Raw Value;  // of any kind
  static void fields(auto& self, auto&& field) {
    field("name", self.Name);
    field("value", self.Value);
  }
};
struct PayRange {
  int64_t MinCents = 0, MaxCents = 0;
  std::string Currency, Title;
  static void fields(auto& self, auto&& field) {
    field("min_cents", self.MinCents);
    field("max_cents", self.MaxCents);
    field("currency_type", self.Currency);
    field("title", self.Title);
  }
};
// Only what jobOf uses is named here. `Extra` holds fields that each employer names itself, so
// they are recognised by words in their names.
struct Posting {
  int64_t ID = 0;
  std::string Title, URL, Company, Content, FirstPublished, Updated;
  Named Location;
  Few<Named> Departments, Offices;
  Few<Metadata> Extra;
  Few<PayRange> Pay;
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("title", self.Title);
    field("absolute_url", self.URL);
    field("company_name", self.Company);
    field("first_published", self.FirstPublished);
    field("updated_at", self.Updated);
    field("location", self.Location);
    field("metadata", self.Extra);
    field("departments", self.Departments);
    field("offices", self.Offices);
    field("content", self.Content);
    field("pay_input_ranges", self.Pay);
  }
};
// Postings go through the `use` callback that fetchGreenhouse sets before the request; this struct
// is not read as a list afterwards.
struct Response {
  Each<Posting> Postings;
  static void fields(auto& self, auto&& field) { field("jobs", self.Postings); }
};

// A text, or a list of texts joined; empty for anything else.
std::string metaString(const json::Raw& value) {
  if (auto text = json::read<std::string>(value.text)) return std::move(*text);
  if (const auto texts = json::read<std::vector<std::string>>(value.text)) return text::join(*texts, ", ");
  return {};
}

// Stretches `pay` to cover `range` too: 100-120 and 110-150 in one currency give 100-150. The
// first range sets the currency, and a range in another one is ignored, as its numbers can't be
// compared.
void widen(std::optional<jobs::Compensation>& pay, const jobs::Compensation& range) {
  if (!pay) {
    pay = range;
  } else if (text::equalFold(pay->Currency, range.Currency)) {
    pay->Min = std::min(pay->Min, range.Min);
    pay->Max = std::max(pay->Max, range.Max);
  }
}

// The pay that the description shows: <div class="title">Annual Salary</div><div class="pay-range">…</div>
std::optional<jobs::Compensation> shownPay(std::string_view content) {
  constexpr std::string_view marker = "class=\"pay-range\"";
  std::optional<jobs::Compensation> pay;
  size_t at = 0;
  for (;;) {
    // Each round handles one pay-range element: its text runs from the end of the opening tag to
    // the next </div>, or to the end of the content if none follows. The search goes on from
    // there, so it moves forward in every round.
    const size_t found = content.find(marker, at);
    const size_t open = found == content.npos ? content.npos : content.find('>', found);
    if (open == content.npos) return pay;
    const size_t close = std::min(content.find("</div>", open + 1), content.size());
    if (auto range = judge::ParseMoneyRange(judge::HTMLToText(content.substr(open + 1, close - open - 1)))) {
      // The label stands before the range, so up to 300 bytes in front are looked at, but never
      // further back than the end of the previous range, whose title would otherwise be taken for
      // this one.
      const size_t from = std::max(at, found - std::min<size_t>(found, 300));
      std::string_view label = content.substr(from, found - from);
      // Narrows the label to the last pay-input block, leaving out other text that happens to
      // stand within the 300 bytes.
      if (const size_t input = label.rfind("pay-input"); input != label.npos) label.remove_prefix(input);
      range->Max = std::max(range->Max, range->Min);  // "$120,000 - $150,000 plus 10% bonus" ends with 10
      range = judge::PaidFor(judge::HTMLToText(label), *range, "year");
      if (!pay || pay->Currency == range->Currency) widen(pay, *range);
    }
    at = close;
  }
}

// Structured ranges go first, and the description is searched only if none of them counted. A
// range without a positive maximum is passed over.
std::optional<jobs::Compensation> ghPay(std::string_view content, const Posting& posting) {
  std::optional<jobs::Compensation> pay;
  for (const auto& range : posting.Pay) {
    if (range.MaxCents <= 0) continue;
    // Cents become whole units and the rest is dropped: 12,000,000 cents are 120,000 and 1,850
    // cents are 18.
    widen(pay, judge::PaidFor(range.Title, {range.MinCents / 100, range.MaxCents / 100, text::upper(range.Currency)},
                              "year"));
  }
  return pay ? pay : shownPay(content);
}

bool containsAny(std::string_view text, std::initializer_list<std::string_view> words) {
  return std::any_of(words.begin(), words.end(), [&](std::string_view word) { return text::contains(text, word); });
}

jobs::Job jobOf(const jobs::Board& board, const Posting& posting) {
  const std::string content = judge::DecodeReferences(posting.Content);  // markup that was escaped once more
  jobs::Job job = newJob("greenhouse", board.Slug, std::to_string(posting.ID));
  job.Company = firstFilled({board.Company, posting.Company, board.Slug});
  job.Title = trimmed(posting.Title);
  job.Location = trimmed(posting.Location.Name);
  job.DescriptionText = judge::HTMLToText(content);
  // The first publication is preferred, so that a later edit doesn't make an old posting look new.
  job.PostedAt = parseTime(firstFilled({posting.FirstPublished, posting.Updated}));
  job.URL = job.ApplyURL = posting.URL;
  if (!posting.Departments.empty()) job.Department = trimmed(posting.Departments[0].Name);

  std::vector<std::string> hints;
  // The words for the work mode are tried first: a field called "Remote job type" becomes a hint
  // and doesn't set the employment type. Of several employment fields the last one stays.
  for (const auto& extra : posting.Extra) {
    const std::string name = text::lower(extra.Name);
    if (containsAny(name, {"workplace", "remote", "location type", "work type", "work mode"}))
      hints.push_back(metaString(extra.Value));
    else if (containsAny(name, {"employment type", "time type", "job type"}))
      job.EmploymentType = metaString(extra.Value);
  }
  // All hints are judged together. If they say nothing that is understood, such as an empty text,
  // the location takes their place.
  std::string hint = text::join(hints, " ");
  if (judge::NormalizeWorkMode(hint) == judge::UnknownMode) hint = job.Location;
  std::vector<std::string_view> texts{job.Location, job.Title};
  // An office may name a work mode that neither location nor title shows, so the offices are
  // judged too.
  for (const auto& office : posting.Offices) texts.push_back(office.Name);
  job.WorkMode = judge::InferWorkMode(hint, texts);
  job.Pay = ghPay(content, posting);
  return job;
}

}  // namespace

Result<Jobs> fetchGreenhouse(Core& core, const Context& context, const jobs::Board& board, const Listing&) {
  Jobs jobs;
  Response response;
  // Has to be set before the request, which hands the postings over while it fills `response`. The
  // lambda refers to `jobs` and `board`, both of which outlive the call.
  response.Postings.use = [&](const Posting& posting) { jobs.push_back(jobOf(board, posting)); };
  TRY(core.getJSON(context, core.hostBase("greenhouse") + filled(sites::greenhouse::Listing, {{"slug", board.Slug}}),
                   response));
  return jobs;
}

}  // namespace quillon::ats
