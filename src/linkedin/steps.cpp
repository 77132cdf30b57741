// Steps up to the user's click, and what became of them. What goes to other people is sent by him alone; Save is
// clicked for him only in the forms of his own profile that ask for nothing else, and only when he wants that.
#include "base/text.h"
#include "linkedin/people.h"
#include "linkedin/scripts_internal.h"
#include "linkedin/task_internal.h"
#include "linkedin/window_internal.h"

namespace quillon::linkedin {
namespace {

using Clock = std::chrono::steady_clock;

constexpr Duration clickLimit = 3s, clickPoll = 100ms;

const Error connected = i18n::E("you're already connected with this person on LinkedIn",
                                "você já está conectado com esta pessoa no LinkedIn");

struct FormState {
  std::string ID, Value, Save;
  int64_t Saves = 0;   // how often Save was pressed
  bool Saved = false;  // nothing was written or pressed after that
  static void fields(auto& self, auto&& field) {
    field("ID", self.ID);
    field("Value", self.Value);
    field("Save", self.Save);
    field("Saves", self.Saves);
    field("Saved", self.Saved);
  }
};

struct Suggested {
  std::string ID;  // of the suggestion that says just the text
  int64_t Shown = 0;
  static void fields(auto& self, auto&& field) {
    field("ID", self.ID);
    field("Shown", self.Shown);
  }
};

struct PersonView {
  std::string Name, Degree, Connect, Message, More;
  bool Pending = false;
  static void fields(auto& self, auto&& field) {
    field("Name", self.Name);
    field("Degree", self.Degree);
    field("Pending", self.Pending);
    field("Connect", self.Connect);
    field("Message", self.Message);
    field("More", self.More);
  }
};

struct Invitation {
  bool Here = false;  // the page is still this person's
  bool Open = false, Typed = false;
  bool Sent = false, Noted = false;  // with its note
  std::string Box, Next, Value;      // what he is to click next
  static void fields(auto& self, auto&& field) {
    field("Here", self.Here);
    field("Open", self.Open);
    field("Box", self.Box);
    field("Next", self.Next);
    field("Value", self.Value);
    field("Typed", self.Typed);
    field("Sent", self.Sent);
    field("Noted", self.Noted);
  }
};

struct Conversation {
  std::string Box, Send, Value;
  bool Typed = false, Said = false;
  int64_t Sent = 0;
  bool Opened = false, Unsure = false;  // by this person's own button; a box opened in another way
  static void fields(auto& self, auto&& field) {
    field("Box", self.Box);
    field("Send", self.Send);
    field("Value", self.Value);
    field("Typed", self.Typed);
    field("Said", self.Said);
    field("Sent", self.Sent);
    field("Opened", self.Opened);
    field("Unsure", self.Unsure);
  }
};

Outcome ended(std::string_view kind) { return {.Kind = std::string(kind)}; }

class Step {
 public:
  Step(const Context& context, const Page& page, const Task& task, const Progress& progress,
       const AssistantOptions& options)
      : context_(context), page_(page), task_(task), progress_(progress), options_(options) {}

  Result<Outcome> edit();
  Result<Outcome> invite();
  Result<Outcome> message();
  // What the step came to when it was cut off after his click on Send.
  const std::optional<Outcome>& Perhaps() const { return perhaps_; }

 private:
  // A dialog is sometimes drawn anew, or followed by the next one: only one that stays away was closed.
  static constexpr int grace = 4;

  Result<void> pause() const { return context_.sleep(options_.Poll); }
  // While his click on Send is due: he may close the window right after it.
  Result<void> watch() const { return context_.sleep(std::min(options_.Poll, clickPoll)); }
  Result<void> go(std::string_view place);
  // Asks until the answer is one, as long as a box may take to appear; then the last answer.
  template <class T>
  Result<T> await(const std::function<Result<T>()>& ask, const std::function<bool(const T&)>& found);
  Result<Outcome> fallback();
  Result<Outcome> looksDifferent();
  Result<void> pointOut(std::string_view id) const;
  Result<void> erase(std::string_view id) const;
  // Whether the box took the whole text. Pages turn line ends into paragraphs.
  bool holdsAll(std::string_view value) const { return text::squash(value) == text::squash(task_.Text); }
  Result<std::string> position(const std::string& list);
  Result<std::string> openForm(const places::EditForm& form, const std::string& own);
  Result<bool> pick();
  Result<bool> fillExtra(const places::EditForm& form);
  Result<bool> saveForHim(const places::EditForm& form, const FormState& filled);
  Result<PersonView> person();
  Result<std::optional<PersonView>> visit();  // none: the step can't go on here
  Result<Outcome> confirm(Outcome sent, const std::function<Result<bool>()>& shows);
  Result<Outcome> confirmInvitation(bool withNote);

  const Context& context_;
  const Page& page_;
  const Task& task_;
  const Progress& progress_;
  const AssistantOptions& options_;
  std::string hint_ = task_.Hint;  // shown to him beside the form
  std::optional<Outcome> perhaps_;
};

Result<void> Step::go(std::string_view place) {
  progress_(PhaseOpening, "");
  TRY(page_.Go(context_, place));
  if (TRY(page_.Look(context_)).Warning == WarningSignedOut) {
    progress_(PhaseWaitingForLogin, "");
    TRY(AwaitSignIn(context_, page_, options_.LoginTimeout, options_.Poll));
    progress_(PhaseOpening, "");
    TRY(page_.Go(context_, place));
  }
  return page_.Check(context_);
}

template <class T>
Result<T> Step::await(const std::function<Result<T>()>& ask, const std::function<bool(const T&)>& found) {
  const auto until = Clock::now() + options_.FindTimeout;
  for (;;) {
    T answer = TRY(ask());
    TRY(page_.Check(context_));  // afterwards: a warning may come together with what is found
    if (found(answer) || Clock::now() >= until) return answer;
    TRY(pause());
  }
}

Result<void> Step::pointOut(std::string_view id) const {
  static const std::string script = PageScript(scripts::pointOut);
  return page_.Ask(context_, script, id, hint_);
}

Result<void> Step::erase(std::string_view id) const {
  static const std::string script = PageScript(scripts::erase);
  return page_.Ask(context_, script, id);
}

// He does it himself. The text goes onto the clipboard from here as well: some desktops only take it from the window in
// front.
Result<Outcome> Step::fallback() {
  static const std::string script = PageScript(scripts::offerCopy);
  if (!task_.Text.empty())
    if (const auto button = page_.Tab().CallElement(context_, script, task_.Text); button && *button)
      (void)(*button)->ClickByScript(context_);
  (void)pointOut("");
  progress_(PhaseFallback, TRY(page_.Address(context_)).text());
  for (const auto until = Clock::now() + options_.StepTimeout; Clock::now() < until;) {
    TRY(page_.Check(context_));
    TRY(pause());
  }
  return ended(OutcomeTimedOut);
}

// The page isn't the one that is known: nothing is typed, and he is told why.
Result<Outcome> Step::looksDifferent() {
  hint_ = text::trim(fmt::format("{} {}",
                                 i18n::T("LinkedIn looks different today, so nothing was typed: do this step yourself.",
                                         "O LinkedIn está diferente hoje, então nada foi digitado: faça este passo "
                                         "você mesmo."),
                                 hint_));
  return fallback();
}

// ---- his own profile ----------------------------------------------------------------------------------------------

// The address of the position's form.
Result<std::string> Step::position(const std::string& list) {
  static const std::string script = PageScript(scripts::findPosition);
  TRY(go(list));
  const auto find = [&](const std::string& id) {
    return page_.Ask<std::string>(context_, script, id, task_.Company, task_.Title);
  };
  return await<std::string>(
      [&]() -> Result<std::string> {
        std::string path = task_.PositionID.empty() ? "" : TRY(find(task_.PositionID));
        return path.empty() ? find("") : path;
      },
      [](const std::string& path) { return !path.empty(); });
}

// Opens the form at the first address that leads to it, and answers the id of its box; none when there is no such form.
Result<std::string> Step::openForm(const places::EditForm& form, const std::string& own) {
  static const std::string begin = PageScript(scripts::beginStep), find = PageScript(scripts::findBox);
  for (const std::string_view address : form.Addresses) {
    const bool last = address == form.Addresses.back();
    std::string place = own + std::string(address);
    if (task_.Kind == TaskExperience) place = TRY(position(place));
    if (place.empty()) return std::string();
    if (const auto opened = go(place); !opened) {
      const auto* warning = opened.error().as<BlockedError>();
      if (last || !warning || warning->Kind != WarningUnavailable) return fail(opened.error());
      continue;
    }
    TRY(page_.Ask(context_, begin, "", ""));
    const auto until = Clock::now() + (last ? options_.FindTimeout : options_.FindTimeout / 3);
    for (;;) {
      const std::string id = TRY(page_.Ask<std::string>(context_, find, form.Main));
      const auto checked = page_.Check(context_);  // as above
      const auto* warning = checked ? nullptr : checked.error().as<BlockedError>();
      if (!last && warning && warning->Kind == WarningUnavailable) break;
      TRY(checked);
      if (!id.empty()) return id;
      if (Clock::now() >= until) break;
      TRY(pause());
    }
  }
  return std::string();
}

// Picks the suggestion that says just the text. False when there is none: then the choice is his.
Result<bool> Step::pick() {
  static const std::string find = PageScript(scripts::findOption), element = PageScript("id => byId(id)");
  int others = 0;
  for (const auto until = Clock::now() + options_.FindTimeout / 3; Clock::now() < until && others < grace;) {
    const auto suggested = TRY(page_.Ask<Suggested>(context_, find, task_.Text));
    if (!suggested.ID.empty()) {
      const auto option = TRY(page_.Tab().CallElement(context_, element, suggested.ID));
      if (option && option->Click(context_)) return true;
    }
    others = suggested.Shown > 0 ? others + 1 : 0;
    TRY(pause());
  }
  return false;
}

// Boxes besides the main one, which all forms call the same.
Result<bool> Step::fillExtra(const places::EditForm& form) {
  static const std::string find = PageScript(scripts::findBox), fill = PageScript(scripts::fillBox);
  places::Form extra = form.Main;
  extra.Labels = form.Description;
  for (const Task::Box& box : task_.Extra) {
    if (text::isBlank(box.Text)) continue;
    if (extra.Labels.empty()) return false;
    const auto id = TRY(page_.Ask<std::string>(context_, find, extra));
    const auto value = TRY(page_.Ask<std::optional<std::string>>(context_, fill, extra, id, box.Text));
    if (!value || text::squash(*value) != text::squash(box.Text)) return false;
  }
  return true;
}

// False when he has changed the text meanwhile, or the button can't be reached: then the click is his.
Result<bool> Step::saveForHim(const places::EditForm& form, const FormState& filled) {
  static const std::string state = PageScript(scripts::stepState), element = PageScript("id => byId(id)"),
                           quiet = PageScript(scripts::quiet);
  TRY(context_.sleep(options_.SaveDelay));
  TRY(page_.Check(context_));
  const auto now = TRY(page_.Ask<FormState>(context_, state, form.Main, filled.ID));
  if (now.ID.empty() || now.Saves > 0 || now.Value != filled.Value || now.Save.empty()) return false;
  if (TRY(page_.Ask<bool>(context_, quiet, now.ID, false))) return false;
  const auto box = TRY(page_.Tab().CallElement(context_, element, now.ID));
  if (box) (void)box->Blur(context_);  // suggestions below the box may lie over the button
  const auto save = TRY(page_.Tab().CallElement(context_, element, now.Save));
  if (!save || !save->Click(context_)) return false;
  // A page that moves just then swallows the click.
  for (const auto until = Clock::now() + clickLimit; Clock::now() < until;) {
    const auto after = TRY(page_.Ask<FormState>(context_, state, form.Main, now.ID));
    if (after.Saves > 0 || after.ID.empty()) {
      progress_(PhaseSaving, "");
      return true;
    }
    TRY(context_.sleep(20ms));
  }
  return false;
}

Result<Outcome> Step::edit() {
  static const std::string fill = PageScript(scripts::fillBox), state = PageScript(scripts::stepState),
                           fields = PageScript(scripts::fieldsShow), quiet = PageScript(scripts::quiet);
  const places::EditForm& form = *places::EditFormOf(task_.Kind);
  std::string own(places::Own);
  if (!form.Addresses.front().starts_with("edit/")) {  // only these are known to work below /in/me/
    TRY(go(places::Own));
    const std::string slug = SlugFromURL(TRY(page_.Path(context_)));
    if (slug.empty() || slug == "me") return looksDifferent();
    own = places::Person(slug);
  }
  const std::string id = TRY(openForm(form, own));
  if (id.empty()) return looksDifferent();
  if (task_.Kind == TaskExperience && !TRY(page_.Ask<bool>(context_, fields, id, places::PositionFields(task_))))
    return looksDifferent();
  if (!TRY(fillExtra(form))) return fallback();
  FormState now = TRY(page_.Ask<FormState>(context_, state, form.Main, id));
  bool picked = true;
  if (RuleOf(task_.Kind)->NeedsText) {
    const auto value = TRY(page_.Ask<std::optional<std::string>>(context_, fill, form.Main, id, task_.Text));
    if (!value) return fallback();
    if (!holdsAll(*value)) {
      TRY(page_.Ask<std::optional<std::string>>(context_, fill, form.Main, id, now.Value));  // as it was
      return fallback();
    }
    if (form.Main.Picks && !TRY(pick())) {
      picked = false;
      hint_ = i18n::T("Pick it from LinkedIn's suggestions, then save.",
                      "Escolha entre as sugestões do LinkedIn e depois salve.");
    }
    now = TRY(page_.Ask<FormState>(context_, state, form.Main, id));
  }
  // He asked for a better text, not for news to everybody he knows.
  if (!now.ID.empty() && TRY(page_.Ask<bool>(context_, quiet, now.ID, true))) {
    TRY(pause());
    if (TRY(page_.Ask<bool>(context_, quiet, now.ID, false)))
      hint_ = i18n::T("LinkedIn would tell all your connections: switch “Notify network” off before you save.",
                      "O LinkedIn avisaria todas as suas conexões: desative “Notificar a rede” antes de salvar.");
  }
  TRY(pointOut(now.Save));
  progress_(PhaseWaiting, "");

  const bool clicked = task_.Save && picked && TRY(saveForHim(form, now));
  int away = 0;
  for (const auto until = Clock::now() + options_.StepTimeout; Clock::now() < until;) {
    TRY(page_.Check(context_));
    now = TRY(page_.Ask<FormState>(context_, state, form.Main, now.ID));
    away = now.ID.empty() ? away + 1 : 0;
    if (away > 0 && now.Saved) {
      Outcome outcome = ended(OutcomeSubmitted);
      if (clicked && now.Saves == 1) outcome.Via = "app";
      return outcome;
    }
    if (away >= grace) return ended(OutcomeDismissed);
    TRY(pause());
  }
  return ended(OutcomeTimedOut);
}

// ---- other people -------------------------------------------------------------------------------------------------

Result<PersonView> Step::person() {
  static const std::string script = PageScript(scripts::viewPerson);
  return page_.Ask<PersonView>(context_, script);
}

Result<std::optional<PersonView>> Step::visit() {
  static const std::string begin = PageScript(scripts::beginStep);
  TRY(go(places::Person(SlugFromURL(task_.ProfileURL))));
  PersonView view =
      TRY(await<PersonView>([&] { return person(); },
                            [](const PersonView& one) {
                              return one.Pending || !one.Connect.empty() || !one.Message.empty() || !one.More.empty();
                            }));
  const std::string slug = SlugFromURL(TRY(page_.Path(context_)));  // an older address leads to the one of today
  if (slug.empty() || view.Name.empty()) return std::nullopt;
  if (!SamePerson(task_.Name, view.Name))
    return i18n::Errorf(
        "this LinkedIn address leads to {} now, not to {}: check the address, and draft the note anew with the right "
        "one",
        "este endereço do LinkedIn agora leva a {}, não a {}: confira o endereço e escreva a nota de novo com o certo",
        view.Name, text::squash(task_.Name));
  // Conversations that were open come back a moment after the page.
  for (int i = 0; i < grace && task_.Kind == TaskMessage; ++i) TRY(pause());
  TRY(page_.Ask(context_, begin, slug, view.Name));
  return view;
}

// LinkedIn may still refuse what he sent. Where nothing tells that it did, his click counts.
Result<Outcome> Step::confirm(Outcome sent, const std::function<Result<bool>()>& shows) {
  sent.Unconfirmed = true;
  perhaps_ = sent;
  sent.Unconfirmed = !TRY(await<bool>(shows, [](const bool& yes) { return yes; }));
  return sent;
}

Result<Outcome> Step::confirmInvitation(bool withNote) {
  static const std::string script = PageScript(scripts::invitation);
  return confirm({.Kind = std::string(OutcomeSubmitted), .WithoutNote = !withNote}, [&]() -> Result<bool> {
    return TRY(page_.Ask<Invitation>(context_, script, "", false)).Here && TRY(person()).Pending;
  });
}

Result<Outcome> Step::invite() {
  static const std::string script = PageScript(scripts::invitation);
  const bool note = task_.Kind == TaskInvite;
  const auto view = TRY(visit());
  if (!view) return looksDifferent();
  if (view->Pending) return ended(OutcomeAlready);
  if (view->Degree == "1st" && view->Connect.empty()) return fail(connected);
  if (view->Connect.empty() && view->More.empty()) return looksDifferent();
  TRY(pointOut(view->Connect.empty() ? view->More : view->Connect));
  progress_(PhaseNeedsOpen, i18n::T("Click the outlined button", "Clique no botão destacado"));

  bool typed = false, seen = false;
  std::string outlined;
  int away = 0;
  for (const auto until = Clock::now() + options_.StepTimeout; Clock::now() < until;) {
    TRY(page_.Check(context_));
    const auto now = TRY(page_.Ask<Invitation>(context_, script, task_.Text, note && !typed));
    if (now.Typed) {
      typed = true;
      if (!holdsAll(now.Value)) {  // some accounts have fewer characters
        TRY(erase(now.Box));
        return fallback();
      }
    }
    if (now.Open && now.Next != outlined) TRY(pointOut(outlined = now.Next));
    if (now.Open && !seen && (typed || !note)) {
      progress_(PhaseWaiting, "");
      seen = true;
    }
    away = now.Open ? 0 : away + 1;
    if (!now.Open && now.Sent) return confirmInvitation(now.Noted);
    if (now.Here && !now.Open) {
      const PersonView shown = TRY(person());
      if (shown.Pending) return confirmInvitation(false);  // it went at his first click
      // The other one had invited him, and he accepted.
      if (shown.Degree == "1st" && shown.Connect.empty() && !shown.Message.empty()) return fail(connected);
    }
    if (seen && away >= grace) return ended(OutcomeDismissed);
    TRY(now.Open ? watch() : pause());
  }
  return ended(OutcomeTimedOut);
}

Result<Outcome> Step::message() {
  static const std::string script = PageScript(scripts::conversation);
  const auto view = TRY(visit());
  if (!view) return looksDifferent();
  if (view->Message.empty()) return fallback();
  TRY(pointOut(view->Message));
  progress_(PhaseNeedsOpen, i18n::T("Click the outlined button", "Clique no botão destacado"));

  bool typed = false;
  int away = 0, unsure = 0;
  std::optional<Clock::time_point> opened;
  for (const auto until = Clock::now() + options_.StepTimeout; Clock::now() < until;) {
    TRY(page_.Check(context_));
    const auto now = TRY(page_.Ask<Conversation>(context_, script, task_.Text, !typed, unsure >= grace));
    unsure = now.Unsure ? unsure + 1 : 0;
    if (now.Typed) {
      typed = true;
      if (!holdsAll(now.Value)) {
        TRY(erase(now.Box));
        return fallback();
      }
      TRY(pointOut(now.Send));
      progress_(PhaseWaiting, "");
    } else if (!typed && !text::isBlank(now.Value)) {
      return fallback();  // he has begun to write something himself
    } else if (!typed && now.Opened && now.Box.empty()) {
      // Nothing tells which of the conversations is this person's.
      if (!opened) opened = Clock::now();
      if (Clock::now() - *opened >= options_.FindTimeout) return fallback();
    }
    away = typed && now.Box.empty() ? away + 1 : 0;
    const bool empty = text::isBlank(now.Value);
    if (typed && now.Sent > 0) perhaps_ = {.Kind = std::string(OutcomeSubmitted), .Unconfirmed = true};
    if (typed && empty && (now.Sent > 0 || now.Said))
      return confirm({.Kind = std::string(OutcomeSubmitted)}, [&]() -> Result<bool> {
        return TRY(page_.Ask<Conversation>(context_, script, task_.Text, false, false)).Said;
      });
    if (away >= grace) return ended(OutcomeDismissed);
    TRY(typed ? watch() : pause());
  }
  return ended(OutcomeTimedOut);
}

}  // namespace

Result<Outcome> CarryOut(const Context& context, const Page& page, const Task& task, const Progress& progress,
                         const AssistantOptions& options) {
  Step step(context, page, task, progress, options);
  const Finally tidy([&] {
    static const std::string script = PageScript(scripts::endStep);
    (void)page.Ask(Context().withTimeout(2s), script);
  });
  if (!RuleOf(task.Kind)->ToPerson) return step.edit();
  auto outcome = task.Kind == TaskMessage ? step.message() : step.invite();
  if (!outcome && step.Perhaps() && !outcome.error().as<BlockedError>()) return *step.Perhaps();
  return outcome;
}

}  // namespace quillon::linkedin
