// Options that open further ones: trees, cascading lists, and lists side by side.
#include "answers/options.h"
#include "answers/wording.h"
#include "forms/combobox_internal.h"

namespace quillon::forms {

static auto isOf(const std::vector<Option>& list) {
  return [&](const Option& one) { return offers(list, one.Label); };
}

// Lists side by side may contain the same words: the city "São Paulo" is in the state with that name.
std::vector<Option> Combobox::beyond(std::vector<Option> now) const {
  if (!std::ranges::all_of(options, isOf(now))) {
    std::erase_if(now, isOf(options));
    return now;
  }
  for (const Option& one : options)
    if (const auto found = std::ranges::find(now, one.Label, &Option::Label); found != now.end()) now.erase(found);
  return now;
}

// The options that have appeared beside the first ones, or in their place.
std::vector<Option> Combobox::opened() const {
  std::vector<Option> now = filler.WaitOptions(control.ID, "", ChoiceShows);
  std::vector<Option> fresh = beyond(now);
  return fresh.empty() ? now : fresh;
}

// Some branches open when the mouse is over them, and a click would close them again.
bool Combobox::press(const Option& row, const std::function<bool()>& opens) const {
  if (const auto place = filler.Element(row.Click)) (void)place->Hover(filler.Run.Life.withTimeout(1s));
  if (ComesOfIt(filler.Run, KeyShows, opens)) return true;
  return filler.Click(row.Click) && ComesTrue(filler.Run, ChoiceShows, opens);
}

// The options behind an option. They replace the first list or appear beside it.
std::vector<Option> Combobox::behind(const Option& choice) const {
  auto shown = inView(choice.Label);
  if (!shown) {  // the list may have been replaced by the last one that was opened
    filler.CloseCombo(element, control);
    (void)filler.OpenCombo(element, control);
    shown = inView(choice.Label);
  }
  if (!shown) return {};
  std::vector<Option> further;
  // The options behind the last option may still be visible.
  const std::vector<std::string> before = answers::Labels(filler.WaitOptions(control.ID, "", 0s));
  const auto opens = [&] {
    further = filler.WaitOptions(control.ID, "", 0s);
    if (answers::Labels(further) == before) further.clear();
    if (std::ranges::all_of(options, isOf(further))) std::erase_if(further, isOf(options));
    return !further.empty() && !std::ranges::all_of(further, isOf(options));
  };
  (void)press(*shown, opens);
  // An option that opens nothing was simply chosen, so that must be undone.
  if (further.empty() && control.Multiple && isTaken(*shown)) (void)filler.Click(shown->Click);
  return further;
}

void Combobox::reach(const std::string& label) const {
  const auto way = above.find(label);
  if (way == above.end() || way->second == label) return;
  const std::vector<std::string> before = answers::Labels(filler.WaitOptions(control.ID, "", 0s));
  if (std::ranges::find(before, label) != before.end()) return;
  const std::string last = lastOf(label);
  const auto shows = [&] {
    const std::vector<std::string> now = answers::Labels(filler.WaitOptions(control.ID, "", 0s));
    return now != before && std::ranges::find(now, last) != now.end();
  };
  if (const auto row = inViewAgain(way->second)) (void)press(*row, shows);
}

// The option's name in the list that contains it: "Other" for "Internet / Other".
std::string Combobox::lastOf(const std::string& label) const {
  const auto way = above.find(label);
  const std::string start = way == above.end() ? "" : way->second + std::string(Below);
  return !start.empty() && label.starts_with(start) ? label.substr(start.size()) : label;
}

void Combobox::openAnew() {
  filler.CloseCombo(element, control);
  options = filler.OpenCombo(element, control);
}

std::vector<Combobox::Opener> Combobox::openers(const std::vector<Option>& choices) const {
  static const std::string script = browser::PageScript(browser::Looking(scripts::opensMore));
  using Openers = std::vector<Opener>;
  std::vector<std::string> ids;
  for (const Option& choice : choices) ids.push_back(choice.ID);
  return filler.Run.Tab.Call<Openers>(filler.Run.Life, script, ids).value_or(Openers());
}

bool Combobox::unfold() const {
  constexpr int most = 30;
  std::set<std::string> tried;
  const auto next = [&]() -> std::string {
    if (tried.size() >= most || !filler.Spec.ByLooks) return "";
    for (const Opener& one : openers(filler.WaitOptions(control.ID, "", 0s)))
      if (one.Unfolds && tried.insert(one.Click).second) return one.Click;
    return "";
  };
  for (std::string sign = next(); !sign.empty();) {
    const size_t before = filler.WaitOptions(control.ID, "", 0s).size();
    if (!filler.Click(sign)) break;
    (void)ComesTrue(filler.Run, ChoiceShows, [&] { return filler.WaitOptions(control.ID, "", 0s).size() != before; });
    sign.clear();  // the next one may still be moving down
    (void)ComesTrue(filler.Run, KeyShows, [&] { return !(sign = next()).empty(); });
  }
  return !tried.empty();
}

bool Combobox::lookBehind() {
  constexpr size_t most = 12;
  const std::vector<Opener> opening = openers(options);
  if (opening.empty() || opening.size() > most) return false;
  std::vector<std::pair<std::string, Option>> found;
  for (const Option& choice : options) {
    const bool opens = std::ranges::find(opening, choice.ID, &Opener::ID) != opening.end();
    const std::vector<Option> further = opens ? behind(choice) : std::vector{choice};
    if (further.empty()) return false;
    for (const Option& one : further) found.emplace_back(choice.Label, one);
  }
  options.clear();
  for (const auto& [choice, one] : found) {
    options.push_back(one);
    // several options may contain one called "Other"
    if (std::ranges::count(found, one.Label, [](const auto& other) { return other.second.Label; }) > 1)
      options.back().Label = fmt::format("{}{}{}", choice, Below, one.Label);
    above[options.back().Label] = choice;
  }
  return true;
}

// Whether the list no longer shows any of its first options.
bool Combobox::opensOthers(const std::vector<Option>& now) const {
  return !control.Multiple && options.size() > 1 && !now.empty() &&
         std::ranges::none_of(now, [&](const Option& one) { return offers(options, one.Label); });
}

// Whether further options have appeared without a search: then they are lists side by side that open one another.
bool Combobox::opensBeside(const std::vector<Option>& now) const {
  return !control.Multiple && !searched && !beyond(now).empty();
}

}  // namespace quillon::forms
