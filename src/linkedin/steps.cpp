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

constexpr Duration clickLimit = 3s;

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
  bool Open = false, Typed = false;
  bool Sent = false, Noted = false;  // with its note
  std::string Box, Send, Value;
  static void fields(auto& self, auto&& field) {
    field("Open", self.Open);
    field("Box", self.Box);
    field("Send", self.Send);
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
  static void fields(auto& self, auto&& field) {
    field("Box", self.Box);
    field("Send", self.Send);
    field("Value", self.Value);
    field("Typed", self.Typed);
    field("Said", self.Said);
    field("Sent", self.Sent);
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

 private:
  // A dialog is sometimes drawn anew, or followed by the next one: only one that stays away was closed.
  static constexpr int grace = 4;

  Result<void> pause() const { return context_.sleep(options_.Poll); }
  Result<void> go(std::string_view place);
  // Asks until the answer is one, as long as a box may take to appear; then the last answer.
  template <class T>
  Result<T> await(const std::function<Result<T>()>& ask, const std::function<bool(const T&)>& found);
  Result<Outcome> fallback();
  Result<void> pointOut(std::string_view id) const;
  Result<void> erase(std::string_view id) const;
  // Whether the box took the whole text. Pages turn line ends into paragraphs.
  bool holdsAll(std::string_view value) const { return text::squash(value) == text::squash(task_.Text); }
  Result<std::string> position(std::string_view own);
  Result<bool> fillExtra(const places::EditForm& form);
  Result<bool> saveForHim(const places::EditForm& form, const FormState& filled);
  Result<PersonView> person();
  Result<std::optional<PersonView>> visit();  // none: the step can't go on here
  Result<Outcome> confirmInvitation(bool withNote);

  const Context& context_;
  const Page& page_;
  const Task& task_;
  const Progress& progress_;
  const AssistantOptions& options_;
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
    TRY(page_.Check(context_));
    T answer = TRY(ask());
    if (found(answer) || Clock::now() >= until) return answer;
    TRY(pause());
  }
}

Result<void> Step::pointOut(std::string_view id) const {
  static const std::string script = PageScript(scripts::pointOut);
  return page_.Ask(context_, script, id, task_.Hint);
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

// ---- his own profile ----------------------------------------------------------------------------------------------

Result<std::string> Step::position(std::string_view own) {
  if (!task_.PositionID.empty()) return task_.PositionID;
  static const std::string script = PageScript(scripts::findPosition);
  TRY(go(fmt::format("{}{}", own, places::Experience)));
  return await<std::string>([&] { return page_.Ask<std::string>(context_, script, task_.Company, task_.Title); },
                            [](const std::string& id) { return !id.empty(); });
}

// Boxes besides the main one, which all forms call the same.
Result<bool> Step::fillExtra(const places::EditForm& form) {
  static const std::string find = PageScript(scripts::findBox), fill = PageScript(scripts::fillBox);
  places::Form extra = form.Main;
  extra.Labels = form.Description;
  for (const Task::Box& box : task_.Extra) {
    if (text::trim(box.Text).empty()) continue;
    if (extra.Labels.empty()) return false;
    const auto id = TRY(page_.Ask<std::string>(context_, find, extra));
    const auto value = TRY(page_.Ask<std::optional<std::string>>(context_, fill, extra, id, box.Text));
    if (!value || text::squash(*value) != text::squash(box.Text)) return false;
  }
  return true;
}

// False when he has changed the text meanwhile, or the button can't be reached: then the click is his.
Result<bool> Step::saveForHim(const places::EditForm& form, const FormState& filled) {
  static const std::string state = PageScript(scripts::stepState), element = PageScript("id => byId(id)");
  TRY(context_.sleep(options_.SaveDelay));
  TRY(page_.Check(context_));
  const auto now = TRY(page_.Ask<FormState>(context_, state, form.Main, filled.ID));
  if (now.ID.empty() || now.Saves > 0 || now.Value != filled.Value || now.Save.empty()) return false;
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
  static const std::string begin = PageScript(scripts::beginStep), find = PageScript(scripts::findBox),
                           fill = PageScript(scripts::fillBox), state = PageScript(scripts::stepState),
                           fields = PageScript(scripts::fieldsShow);
  const places::EditForm& form = *places::EditFormOf(task_.Kind);
  std::string own(places::Own);
  if (!form.Address.starts_with("edit/")) {  // only these are known to work below /in/me/
    TRY(go(places::Own));
    const std::string slug = SlugFromURL(TRY(page_.Path(context_)));
    if (slug.empty() || slug == "me") return fallback();
    own = places::Person(slug);
  }
  std::string place(form.Address);
  if (task_.Kind == TaskExperience) {
    const std::string id = TRY(position(own));
    if (id.empty()) return fallback();
    place = text::replaceAll(place, "{}", pathEscaped(id));
  }
  TRY(go(own + place));
  TRY(page_.Ask(context_, begin, std::vector<std::string>()));
  const std::string id = TRY(await<std::string>([&] { return page_.Ask<std::string>(context_, find, form.Main); },
                                                [](const std::string& found) { return !found.empty(); }));
  if (id.empty()) return fallback();
  if (task_.Kind == TaskExperience && !TRY(page_.Ask<bool>(context_, fields, id, places::PositionFields(task_))))
    return fallback();
  if (!TRY(fillExtra(form))) return fallback();
  FormState now = TRY(page_.Ask<FormState>(context_, state, form.Main, id));
  if (RuleOf(task_.Kind)->NeedsText) {
    const auto value = TRY(page_.Ask<std::optional<std::string>>(context_, fill, form.Main, id, task_.Text));
    if (!value) return fallback();
    if (!holdsAll(*value)) {
      TRY(page_.Ask<std::optional<std::string>>(context_, fill, form.Main, id, now.Value));  // as it was
      return fallback();
    }
    now = TRY(page_.Ask<FormState>(context_, state, form.Main, id));
  }
  TRY(pointOut(now.Save));
  progress_(PhaseWaiting, "");

  const bool clicked = task_.Save && TRY(saveForHim(form, now));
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
  if (SlugFromURL(TRY(page_.Path(context_))).empty() || view.Name.empty()) return std::nullopt;
  std::vector<std::string> names{view.Name};
  if (const auto name = text::trim(task_.Name); !name.empty()) names.emplace_back(name);
  TRY(page_.Ask(context_, begin, names));
  return view;
}

// LinkedIn may still refuse what he sent. Where nothing tells that it did, his click counts.
Result<Outcome> Step::confirmInvitation(bool withNote) {
  TRY(await<PersonView>([&] { return person(); }, [](const PersonView& one) { return one.Pending; }));
  Outcome outcome = ended(OutcomeSubmitted);
  outcome.WithoutNote = !withNote;
  return outcome;
}

Result<Outcome> Step::invite() {
  static const std::string script = PageScript(scripts::invitation);
  const bool note = task_.Kind == TaskInvite;
  const auto view = TRY(visit());
  if (!view) return fallback();
  if (view->Pending) return ended(OutcomeAlready);
  if (view->Degree == "1st" && view->Connect.empty()) return fail(connected);
  if (view->Connect.empty() && view->More.empty()) return fallback();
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
    if (now.Open && now.Send != outlined && (typed || !note)) {
      TRY(pointOut(outlined = now.Send));
      if (!seen) progress_(PhaseWaiting, "");
      seen = true;
    }
    away = now.Open ? 0 : away + 1;
    if (!now.Open && now.Sent) return confirmInvitation(now.Noted);
    if (!now.Open && TRY(person()).Pending) return confirmInvitation(false);  // it went at his first click
    if (seen && away >= grace) return ended(OutcomeDismissed);
    TRY(pause());
  }
  return ended(OutcomeTimedOut);
}

Result<Outcome> Step::message() {
  static const std::string script = PageScript(scripts::conversation);
  const auto view = TRY(visit());
  if (!view || view->Message.empty()) return fallback();
  const std::string slug = SlugFromURL(TRY(page_.Path(context_)));
  TRY(pointOut(view->Message));
  progress_(PhaseNeedsOpen, i18n::T("Click the outlined button", "Clique no botão destacado"));

  bool typed = false;
  int away = 0;
  for (const auto until = Clock::now() + options_.StepTimeout; Clock::now() < until;) {
    TRY(page_.Check(context_));
    const auto now = TRY(page_.Ask<Conversation>(context_, script, slug, task_.Text, !typed));
    if (now.Typed) {
      typed = true;
      if (!holdsAll(now.Value)) {
        TRY(erase(now.Box));
        return fallback();
      }
      TRY(pointOut(now.Send));
      progress_(PhaseWaiting, "");
    } else if (!typed && !now.Box.empty()) {
      return fallback();  // he has begun to write something himself
    }
    away = typed && now.Box.empty() ? away + 1 : 0;
    const bool empty = text::trim(now.Value).empty();
    if (typed && empty && (now.Sent > 0 || now.Said)) return ended(OutcomeSubmitted);
    if (away >= grace) return ended(OutcomeDismissed);
    TRY(pause());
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
  return task.Kind == TaskMessage ? step.message() : step.invite();
}

}  // namespace quillon::linkedin
