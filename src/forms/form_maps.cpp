#include "forms/form_maps.h"

#include "answers/intents.h"
#include "answers/wording.h"
#include "base/digest.h"
#include "base/text.h"
#include "base/url.h"
#include "browser/page_script.h"
#include "forms/scripts_internal.h"

namespace quillon::forms {
namespace {

constexpr size_t MostFields = 60, MostControls = 30, MostOptions = 15, Characters = 160;
constexpr Duration Limit = 30s;

std::string cut(std::string_view text) { return std::string(text::firstCharacters(text::trim(text), Characters)); }

// The position in a list from an id: "f12" is the thirteenth field.
std::optional<size_t> placeOf(std::string_view id, char prefix, size_t count) {
  if (!id.starts_with(prefix)) return std::nullopt;
  const auto place = text::integer(id.substr(1));
  if (!place || *place < 0 || static_cast<size_t>(*place) >= count) return std::nullopt;
  return static_cast<size_t>(*place);
}

// A key that is the same for the same form, even if its ids differ: the host, and a digest of the questions and
// buttons.
std::string keyOf(const std::string& host, const std::vector<answers::Control>& fields,
                  const std::vector<PageControl>& controls) {
  constexpr char end = '\0';
  Sha256 digest;
  for (const auto& field : fields)
    digest.add(std::string("f") + end + field.Kind + end + answers::CleanLabel(field.Label) + end + field.Placeholder +
               end + text::join(answers::OptionLabels(field.Options), "\x01") + '\n');
  for (const auto& control : controls) digest.add(std::string("c") + end + control.Tag + end + control.Text + '\n');
  return host + " " + text::hex(digest.finish()).substr(0, 32);
}

StepMap mapOf(const FormMaps::Entry& entry, const std::vector<answers::Control>& fields,
              const std::vector<PageControl>& controls) {
  StepMap map;
  for (size_t i = 0; i < std::min(entry.Fields.size(), fields.size()); ++i)
    if (!entry.Fields[i].empty() && entry.Fields[i] != "question") map.Intents[fields[i].ID] = entry.Fields[i];
  for (size_t i = 0; i < std::min(entry.Controls.size(), controls.size()); ++i)
    if (!entry.Controls[i].empty() && entry.Controls[i] != "other") map.Roles[controls[i].ID] = entry.Controls[i];
  return map;
}

tasks::MapFormRequest requestFor(std::string_view heading, const std::vector<answers::Control>& fields,
                                 const std::vector<std::string>& unclear, const std::vector<PageControl>& controls) {
  tasks::MapFormRequest request;
  request.Heading = cut(heading);
  if (!unclear.empty()) request.Want.push_back("fields");
  if (!controls.empty()) request.Want.push_back("controls");
  for (size_t i = 0; i < fields.size(); ++i) {
    const answers::Control& field = fields[i];
    tasks::MapFormField asked{.ID = fmt::format("f{}", i), .Kind = field.Kind};
    if (field.Type != field.Kind) asked.Type = field.Type;
    asked.Label = cut(answers::CleanLabel(field.Label));
    asked.Name = cut(answers::Humanize(field.Name));
    asked.Placeholder = cut(field.Placeholder);
    if (std::ranges::find(unclear, field.ID) != unclear.end())
      asked.Near = cut(field.Help.empty() ? field.Heading : field.Help);
    asked.Required = field.Required;
    for (const std::string& option : answers::OptionLabels(field.Options))
      if (asked.Options.size() < MostOptions) asked.Options.push_back(cut(option));
    request.Fields.push_back(std::move(asked));
  }
  for (size_t i = 0; i < controls.size(); ++i) {
    request.Controls.push_back(controls[i]);
    request.Controls.back().ID = fmt::format("c{}", i);
    request.Controls.back().Text = cut(controls[i].Text);
  }
  return request;
}

}  // namespace

// ---- the file -----------------------------------------------------------------------------------------------------

void FormMaps::load() {
  if (std::exchange(loaded_, true) || file_.empty()) return;
  if (const auto text = files::read(file_))
    if (auto entries = json::read<std::map<std::string, Entry>>(*text)) entries_ = std::move(*entries);
}

std::optional<FormMaps::Entry> FormMaps::Find(const std::string& key) {
  std::lock_guard lock(mutex_);
  load();
  const auto found = entries_.find(key);
  return found == entries_.end() ? std::nullopt : std::optional(found->second);
}

void FormMaps::Put(const std::string& key, Entry entry) {
  std::lock_guard lock(mutex_);
  load();
  entries_.insert_or_assign(key, std::move(entry));
  while (entries_.size() > Most)
    entries_.erase(std::ranges::min_element(entries_, {}, [](const auto& each) { return each.second.At; }));
  if (file_.empty()) return;
  (void)files::makeFolders(file_.parent_path());
  (void)files::writeAtomic(file_, json::write(entries_));  // if this fails, the service is asked again later
}

// ---- pages --------------------------------------------------------------------------------------------------------

std::string PageHost(const Run& run) {
  const auto address = run.Tab.Address(run.Life);
  const auto parsed = address ? Url::parse(*address) : fail(address.error());
  return parsed ? text::lower(parsed->hostName()) : "";
}

int FormsHeldBack(const Run& run) {
  static constexpr std::string_view script = R"js(() => {
    const held = page => {
      try {
        let all = Number(page.__qlHeld) || 0;
        for (let i = 0; i < page.length; ++i) all += held(page[i]);
        return all;
      } catch {
        return 0;  // a frame of another site
      }
    };
    return held(window);
  })js";
  return run.Tab.Call<int>(run.Life.withTimeout(5s), script).value_or(0);
}

Result<void> SendHeldForm(const Run& run, const browser::Element& form) {
  // a frame has its own guard script
  return form.Call(run.Life,
                   "function () { this.ownerDocument.defaultView.HTMLFormElement.prototype.submit.call(this) }");
}

Result<std::vector<std::string>> FormAddresses(const Run& run, std::string_view root) {
  static const std::string script = browser::PageScript(scripts::formAddresses);
  const std::string page = TRY(run.Tab.Address(run.Life));
  if (root.empty()) return std::vector{page};
  auto addresses = run.Tab.Call<std::vector<std::string>>(run.Life, script, root);
  return addresses && !addresses->empty() ? std::move(*addresses) : std::vector{page};
}

std::vector<PageControl> PageControls(const Run& run, std::string_view root) {
  static const std::string script = browser::PageScript(scripts::pageControls);
  auto controls = run.Tab.Call<std::vector<PageControl>>(run.Life, script, root, MostControls);
  return controls ? std::move(*controls) : std::vector<PageControl>();
}

bool Unclear(std::string_view intent, const answers::Control& control) {
  if (!intent.empty()) return false;
  if (control.Kind == "file") return true;
  const std::string_view written = text::isBlank(control.Label) ? control.Placeholder : control.Label;
  const std::string label = answers::CleanLabel(written);
  if (text::contains(label, "?") || text::contains(label, "¿")) return false;
  return text::fields(label).size() < 6;
}

StepMap MapStep(const Run& run, std::string_view heading, const std::vector<answers::Control>& allFields,
                const std::vector<std::string>& unclear, const std::vector<PageControl>& allControls) {
  const std::vector fields(allFields.begin(), allFields.begin() + std::min(allFields.size(), MostFields));
  const std::vector controls(allControls.begin(), allControls.begin() + std::min(allControls.size(), MostControls));
  const std::string key = keyOf(PageHost(run), fields, controls);
  if (run.Maps)
    if (const auto known = run.Maps->Find(key);
        known && known->Fields.size() == fields.size() && known->Controls.size() == controls.size())
      return mapOf(*known, fields, controls);
  if (!run.Offers.MapForm) return {};

  const auto request = requestFor(heading, fields, unclear, controls);
  run.Progress("filling", i18n::T("reading the form", "lendo o formulário"));
  const auto answer = run.Offers.MapForm(run.Life.withTimeout(Limit), request);
  if (!answer) return {};

  FormMaps::Entry entry{.At = run.Clock->now()};
  entry.Fields.assign(fields.size(), "");
  entry.Controls.assign(controls.size(), "");
  for (const auto& [id, intent] : answer->Fields)
    if (const auto place = placeOf(id, 'f', fields.size());
        place && (intent == "question" || answers::KnownIntent(intent)))
      entry.Fields[*place] = intent;
  static constexpr std::string_view roles[] = {"apply", "next", "review", "submit", "other"};
  for (const auto& [id, role] : answer->Controls)
    if (const auto place = placeOf(id, 'c', controls.size());
        place && std::ranges::find(roles, role) != std::end(roles))
      entry.Controls[*place] = role;
  if (run.Maps) run.Maps->Put(key, entry);
  return mapOf(entry, fields, controls);
}

}  // namespace quillon::forms
