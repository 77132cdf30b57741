#include "browser/tab.h"

#include <functional>
#include <mutex>
#include <set>

#include "base/files.h"
#include "base/task.h"
#include "base/text.h"
#include "browser/page_script.h"
#include "browser/page_script_internal.h"
#include "browser/scripts_internal.h"

namespace quillon::browser {
namespace detail {

// What is remembered for each document.
struct Document {
  const std::string global;  // the id of its window object
  std::mutex mutex;
  std::string library;            // the id of the page scripts' library; empty until the first script is called
  std::set<std::string> scripts;  // the scripts that the library keeps
};

struct Handle {
  Session session;
  std::string id;
  std::shared_ptr<Document> document;
  Handle(Session session, std::string id, std::shared_ptr<Document> document = std::make_shared<Document>())
      : session(std::move(session)), id(std::move(id)), document(std::move(document)) {}
  Handle(const Handle&) = delete;
  ~Handle() { session.Post("Runtime.releaseObject", Object("objectId", id)); }
};

struct Page {
  Session session;
  std::mutex mutex;
  std::shared_ptr<Document> document;  // the one that was used last
};

}  // namespace detail

namespace {

constexpr Duration ElementWait = 5s, InputLimit = 2s, PressComes = 10s, ChooserComes = 250ms, ScreenshotLimit = 15s,
                   DocumentLimit = 5s, AddressWait = 15s;

struct Remote {
  std::string subtype, objectId;
  json::Raw value;
  static void fields(auto& self, auto&& field) {
    field("subtype", self.subtype);
    field("objectId", self.objectId);
    field("value", self.value);
  }
};
struct Thrown {
  std::string description;
  json::Value value;  // set when a script throws a text: `throw "text"`
  static void fields(auto& self, auto&& field) {
    field("description", self.description);
    field("value", self.value);
  }
};
struct Exception {
  std::string text;
  Thrown exception;
  static void fields(auto& self, auto&& field) {
    field("text", self.text);
    field("exception", self.exception);
  }
};
struct Reply {
  Remote result;
  std::optional<Exception> exceptionDetails;
  static void fields(auto& self, auto&& field) {
    field("result", self.result);
    field("exceptionDetails", self.exceptionDetails);
  }
};

bool says(const Error& error, std::string_view words) {
  const auto* protocol = error.as<ProtocolError>();
  return protocol && text::contains(protocol->Message, words);
}
bool isStale(const Error& error) {
  return says(error, "Cannot find context with specified id") || says(error, "Could not find object with given id");
}
Error withoutPage(const Error& error) {
  const bool moved = isStale(error) || says(error, "Inspected target navigated or closed") ||
                     says(error, "Execution context was destroyed") ||
                     says(error, "Cannot find default execution context");
  return moved ? ErrNavigated : error;
}

const json::Raw none{"[]"};

// Calls one page function on an object of the page. Errors of the protocol are returned as they are.
Result<Remote> callOn(const Context& context, const Session& session, std::string_view object,
                      std::string_view function, const json::Raw& arguments, bool byValue, bool userGesture = false) {
  auto reply = TRY(session.Ask<Reply>(
      context, "Runtime.callFunctionOn",
      Object("functionDeclaration", function, "objectId", object, "arguments", arguments.empty() ? none : arguments,
             "returnByValue", byValue, "awaitPromise", true, "userGesture", userGesture)));
  if (const auto& thrown = reply.exceptionDetails) {
    // The rest is a stack trace, which means nothing to users.
    std::string_view words = text::cut(thrown->exception.description, "\n").before;
    if (words.empty()) words = thrown->exception.value.string();
    return fail("page script: {}", words.empty() ? std::string_view(thrown->text) : words);
  }
  return std::move(reply.result);
}

// The same for functions that may be page scripts, which get the library as their first argument.
Result<Remote> callIn(const Context& context, const Session& session, detail::Document& document,
                      std::string_view object, std::string_view function, const json::Raw& arguments, bool byValue) {
  if (!isPageScript(function)) return callOn(context, session, object, function, arguments, byValue);
  const std::string name = fmt::format("{:x}", std::hash<std::string_view>()(function));
  std::string library;
  bool isKept;
  {
    std::lock_guard lock(document.mutex);
    library = document.library;
    isKept = document.scripts.contains(name);
  }
  if (library.empty()) {
    library = TRY(callOn(context, session, object, libraryFunction(), {}, false)).objectId;
    std::lock_guard lock(document.mutex);
    document.library = library;
  }
  json::Raw all{fmt::format("[{}", Object("objectId", library).text)};
  const std::string_view given = arguments.empty() ? none.text : arguments.text;
  if (given != none.text) all.text += ',';
  all.text += given.substr(1);
  if (isKept) return callOn(context, session, object, callKept(name), all, byValue);
  auto result = TRY(callOn(context, session, object, keepAndCall(name, function), all, byValue));
  std::lock_guard lock(document.mutex);
  document.scripts.insert(name);
  return result;
}

std::optional<std::shared_ptr<const detail::Handle>> handleOf(const Session& session, const Remote& result,
                                                              const std::shared_ptr<detail::Document>& document) {
  if (result.objectId.empty()) return std::nullopt;
  auto handle = std::make_shared<const detail::Handle>(session, result.objectId, document);
  if (result.subtype != "node") return std::nullopt;
  return handle;
}

// The point at which an element can be clicked, in its own document.
struct Aim {
  double X = 0, Y = 0;
  bool Free = false;    // no other element lies there
  bool Framed = false;  // the document is inside a frame
  bool Drawn = false;
  bool Calm = false;  // the element isn't moving
  static void fields(auto& self, auto&& field) {
    field("x", self.X);
    field("y", self.Y);
    field("free", self.Free);
    field("framed", self.Framed);
    field("drawn", self.Drawn);
    field("calm", self.Calm);
  }
};
}  // namespace

Key Digit(int digit) {
  static constexpr std::string_view names[] = {"0", "1", "2", "3", "4", "5", "6", "7", "8", "9"};
  static constexpr std::string_view codes[] = {"Digit0", "Digit1", "Digit2", "Digit3", "Digit4",
                                               "Digit5", "Digit6", "Digit7", "Digit8", "Digit9"};
  const int index = std::clamp(digit, 0, 9);
  return {names[index], codes[index], 48 + index, names[index]};
}

// ---- elements -----------------------------------------------------------------------------------------------------

Result<json::Raw> Element::call(const Context& context, std::string_view function, const json::Raw& arguments) const {
  auto result = callIn(context, handle_->session, *handle_->document, handle_->id, function, arguments, true);
  if (!result) return fail(withoutPage(result.error()));
  return std::move(result->value);
}

Result<std::optional<Element>> Element::callElement(const Context& context, std::string_view function,
                                                    const json::Raw& arguments) const {
  const auto result = callIn(context, handle_->session, *handle_->document, handle_->id, function, arguments, false);
  if (!result) return fail(withoutPage(result.error()));
  if (auto handle = handleOf(handle_->session, *result, handle_->document)) return Element(std::move(*handle));
  return std::nullopt;
}

Result<bool> Element::Matches(const Context& context, std::string_view selector) const {
  return Call<bool>(context, "function(selector) { return this.matches(selector) }", selector);
}
Result<bool> Element::Visible(const Context& context) const {
  return Call<bool>(context, R"js(function() {
    const box = this.getBoundingClientRect();
    return this.isConnected && box.width > 0 && box.height > 0 && getComputedStyle(this).visibility === 'visible';
  })js");
}
Result<std::optional<std::string>> Element::Attribute(const Context& context, std::string_view name) const {
  return Call<std::optional<std::string>>(context, "function(name) { return this.getAttribute(name) }", name);
}
Result<std::string> Element::FormAction(const Context& context) const {
  // Not `form.action`: a field with that name would hide the property.
  return Call<std::string>(context, R"js(function() {
    const form = this.form || this.closest('form');
    const action = form && (this.getAttribute('formaction') || form.getAttribute('action'));
    return action ? new URL(action, form.baseURI).href : '';
  })js");
}

namespace {

struct Computed {
  json::Value value;
  static void fields(auto& self, auto&& field) { field("value", self.value); }
  std::string text() const { return value.kind() == json::Kind::string ? std::string(value.string()) : std::string(); }
};
struct Property {
  std::string name;
  Computed value;
  static void fields(auto& self, auto&& field) {
    field("name", self.name);
    field("value", self.value);
  }
};
struct Accessible {
  Computed role, name;
  std::vector<Property> properties;
  static void fields(auto& self, auto&& field) {
    field("role", self.role);
    field("name", self.name);
    field("properties", self.properties);
  }
};
struct Inside {
  std::string shadowRootType;
  int64_t backendNodeId = 0;
  static void fields(auto& self, auto&& field) {
    field("shadowRootType", self.shadowRootType);
    field("backendNodeId", self.backendNodeId);
  }
};

}  // namespace

Result<Spoken> Element::Spoken(const Context& context) const {
  const json::Raw reply = TRY(handle_->session.Send(context, "Accessibility.getPartialAXTree",
                                                    Object("objectId", handle_->id, "fetchRelatives", false)));
  const auto nodes = Member<std::vector<Accessible>>(reply, "nodes");
  if (nodes.empty()) return browser::Spoken();
  const Accessible& own = nodes.front();
  return browser::Spoken{.Role = own.role.text(),
                         .Name = own.name.text(),
                         .Checked = std::ranges::any_of(own.properties, [](const Property& property) {
                           return property.name == "checked" && property.value.text() == "true";
                         })};
}

Result<bool> Element::CallClosedRoot(const Context& context, std::string_view function) const {
  const json::Raw reply = TRY(
      handle_->session.Send(context, "DOM.describeNode", Object("objectId", handle_->id, "depth", 1, "pierce", true)));
  for (const Inside& root : Member<std::vector<Inside>>(Member<json::Raw>(reply, "node"), "shadowRoots")) {
    if (root.shadowRootType != "closed") continue;
    const auto object = Member<Remote>(
        TRY(handle_->session.Send(context, "DOM.resolveNode", Object("backendNodeId", root.backendNodeId))), "object");
    const detail::Handle inside(handle_->session, object.objectId);
    TRY(callOn(context, inside.session, inside.id, function, {}, true));
    return true;
  }
  return false;
}

namespace {

using Place = std::pair<double, double>;

// The position of a frame's document in the tab, because mouse events use the tab's coordinates.
Result<Place> cornerOf(const Context& context, const detail::Handle& element) {
  const auto found = TRY(callOn(context, element.session, element.id,
                                "function() { return this.ownerDocument.documentElement }", {}, false));
  const detail::Handle page(element.session, found.objectId);
  const auto inFrame = json::read<std::vector<double>>(
      TRY(callOn(context, page.session, page.id,
                 "function() { const box = this.getBoundingClientRect(); return [box.left, box.top] }", {}, true))
          .value.text);
  const auto model =
      Member<json::Raw>(TRY(page.session.Send(context, "DOM.getBoxModel", Object("objectId", page.id))), "model");
  const auto inTab = Member<std::vector<double>>(model, "border");
  if (!inFrame || inFrame->size() != 2 || inTab.size() != 8) return fail(ErrCovered);
  return Place(inTab[0] - inFrame->at(0), inTab[1] - inFrame->at(1));
}

// The point at which a click reaches the element. It waits while the element moves or is covered.
Result<Place> aim(const Context& context, const Element& element, const detail::Handle& handle, bool presses) {
  static const std::string script = PageScript(scripts::aim);
  Aim aim;
  for (int tries = 0; !aim.Free || !aim.Calm; ++tries) {
    if (tries) TRY(context.sleep(20ms));
    aim = TRY(element.Call<Aim>(context, script, tries, presses));
    if (!aim.Drawn) return fail(ErrCovered);
  }
  const Place corner = aim.Framed ? TRY(cornerOf(context, handle)) : Place();
  return Place(corner.first + aim.X, corner.second + aim.Y);
}

}  // namespace

Result<void> Element::Click(const Context& context, const std::function<bool()>& mayLetGo) const {
  static const std::string met =
      PageScript("over => { if (over || press.met !== null) press.end(); return press.met }");
  Context limit = context.withTimeout(InputLimit);
  for (;;) {
    const auto place = aim(limit, *this, *handle_, true);
    if (!place)
      return fail(place.error().is(ErrDeadline) && !context.ended() ? ErrCovered : withoutPage(place.error()));
    const auto mouse = [&](std::string_view type, std::string_view button, int pressed, int clicks) {
      return Object("type", type, "x", place->first, "y", place->second, "button", button, "buttons", pressed,
                    "clickCount", clicks);
    };
    // A tab behind another one never answers a mouse move. A click that opens a dialog or starts long work is answered
    // late. So no reply is required.
    const auto moved = mouse("mouseMoved", "none", 0, 0), pressed = mouse("mousePressed", "left", 1, 1),
               released = mouse("mouseReleased", "left", 0, 1);
    if (mayLetGo) {
      TRY(handle_->session.SendTogether(limit,
                                        {{"Input.dispatchMouseEvent", moved}, {"Input.dispatchMouseEvent", pressed}}));
      const bool lets = mayLetGo();
      const auto away = Object("type", "mouseReleased", "x", 0, "y", 0, "button", "left", "buttons", 0);
      (void)handle_->session.SendTogether(context.withTimeout(InputLimit),
                                          {{"Input.dispatchMouseEvent", lets ? released : away}});
      if (!lets) return {};
    } else {
      TRY(handle_->session.SendTogether(limit, {{"Input.dispatchMouseEvent", moved},
                                                {"Input.dispatchMouseEvent", pressed},
                                                {"Input.dispatchMouseEvent", released}}));
    }
    // On a busy computer the click arrives late, and only then the page knows which element it has met.
    const bool late = limit.ended();
    const Context coming = context.withTimeout(PressComes);
    Result<std::optional<bool>> told;
    do told = Call<std::optional<bool>>(context.withTimeout(InputLimit), met, !late);
    while (late && told && !*told && coming.sleep(20ms));
    // A page that doesn't answer has gone on to another one, or is busy with the click.
    if (!told || *told != false) return {};
    if (late) limit = context.withTimeout(InputLimit);
  }
}

Result<void> Element::Hover(const Context& context) const {
  const Context limit = context.withTimeout(InputLimit);
  const Place place = TRY(aim(limit, *this, *handle_, false));
  return handle_->session.SendTogether(
      limit, {{"Input.dispatchMouseEvent", Object("type", "mouseMoved", "x", place.first, "y", place.second)}});
}

Result<void> Element::Drag(const Context& context, const std::function<std::optional<double>()>& next) const {
  Place place = TRY(aim(context.withTimeout(InputLimit), *this, *handle_, false));
  const double start = place.first;
  const auto mouse = [&](std::string_view type, int pressed) {
    return handle_->session.SendTogether(
        context.withTimeout(InputLimit),
        {{"Input.dispatchMouseEvent", Object("type", type, "x", place.first, "y", place.second, "button", "left",
                                             "buttons", pressed, "clickCount", 1)}});
  };
  TRY(mouse("mouseMoved", 0));
  TRY(mouse("mousePressed", 1));
  Result<void> moved;
  while (moved) {
    const std::optional<double> side = next();
    if (!side) break;
    place.first = start + *side;
    moved = mouse("mouseMoved", 1);
  }
  const auto released = mouse("mouseReleased", 0);
  return moved ? released : moved;
}

Result<void> Element::ClickByScript(const Context& context) const {
  TRY(context.check());
  // The innermost element is clicked, because the page may listen there.
  constexpr std::string_view click = R"js(function () {
    let part = this;
    while (part.childElementCount === 1 && !part.matches('select, label') && part.firstElementChild.click) part = part.firstElementChild;
    part.click();
  })js";
  // If this didn't count as the user's click, the browser would block a window that it opens.
  const auto done = callOn(context.withTimeout(InputLimit), handle_->session, handle_->id, click, {}, true, true);
  if (done) return {};
  const Error& error = done.error();  // a missing answer is no error here, as explained above
  if (error.is(ErrDeadline) || error.is(ErrCancelled) || says(error, "Inspected target navigated or closed")) return {};
  return fail(withoutPage(error));
}

Result<void> Element::Focus(const Context& context) const {
  auto done = handle_->session.Send(context, "DOM.focus", Object("objectId", handle_->id));
  if (!done) return fail(withoutPage(done.error()));
  return {};
}
Result<void> Element::Blur(const Context& context) const { return Call(context, "function() { this.blur() }"); }
Result<void> Element::SelectText(const Context& context) const {
  return Call(context, R"js(function() {
    if (this.select) return this.select();
    const range = this.ownerDocument.createRange();
    range.selectNodeContents(this);
    const selection = this.ownerDocument.defaultView.getSelection();
    selection.removeAllRanges();
    selection.addRange(range);
  })js");
}

namespace {

Result<std::vector<std::string>> pathsOf(const std::vector<std::filesystem::path>& files) {
  std::vector<std::string> paths;
  for (const auto& file : files) {  // the browser itself doesn't check this
    if (!files::isRegular(file)) return fail("open {}: {}", file.string(), files::ErrNotFound);
    std::error_code ignored;
    paths.push_back(std::filesystem::absolute(file, ignored).string());
  }
  return paths;
}

}  // namespace

Result<void> Element::SetFiles(const Context& context, const std::vector<std::filesystem::path>& files) const {
  const auto paths = TRY(pathsOf(files));
  auto done = handle_->session.Send(context, "DOM.setFileInputFiles", Object("files", paths, "objectId", handle_->id));
  if (!done) return fail(withoutPage(done.error()));
  return {};
}

Result<Element> Element::ChooseFiles(const Context& context, const std::vector<std::filesystem::path>& files,
                                     const std::function<bool()>& instead) const {
  const auto paths = TRY(pathsOf(files));
  const Session& session = handle_->session;
  Events asked(session, {"Page.fileChooserOpened"});
  const auto intercept = [&](bool on) { session.Post("Page.setInterceptFileChooserDialog", Object("enabled", on)); };
  intercept(true);
  const Finally left([&] { intercept(false); });
  TRY(Click(context));
  const auto until = std::chrono::steady_clock::now() + InputLimit;
  Result<Event> event = asked.Next(context.withTimeout(instead ? ChooserComes : InputLimit));
  while (!event) {
    if (!event.error().is(ErrDeadline) || context.ended()) return fail(event.error());
    if (std::chrono::steady_clock::now() >= until || (instead && instead())) return fail(ErrNoChooser);
    event = asked.Next(context.withTimeout(ChooserComes));
  }
  const auto input = Member<int64_t>(event->Params, "backendNodeId");
  TRY(session.Send(context, "DOM.setFileInputFiles", Object("files", paths, "backendNodeId", input)));
  const auto node = TRY(session.Send(context, "DOM.resolveNode", Object("backendNodeId", input)));
  return Element(std::make_shared<const detail::Handle>(
      session, Member<std::string>(Member<json::Raw>(node, "object"), "objectId")));
}

// ---- tabs ---------------------------------------------------------------------------------------------------------

namespace {

Result<std::shared_ptr<detail::Document>> documentOf(const Context& context, detail::Page& page,
                                                     const std::shared_ptr<detail::Document>& stale) {
  {
    std::lock_guard lock(page.mutex);
    if (page.document && page.document != stale) return page.document;
  }
  const auto reply = TRY(page.session.Ask<Reply>(context, "Runtime.evaluate", Object("expression", "globalThis")));
  if (reply.result.objectId.empty()) return fail(ErrNavigated);
  std::lock_guard lock(page.mutex);
  return page.document = std::make_shared<detail::Document>(reply.result.objectId);
}

struct Answer {
  Remote Value;
  std::shared_ptr<detail::Document> From;
};
// A call to a document that has gone has never run, so it is made again in the new one.
Result<Answer> callOnPage(const Context& context, detail::Page& page, std::string_view function,
                          const json::Raw& arguments, bool byValue) {
  std::shared_ptr<detail::Document> stale;
  for (int tries = 0;; ++tries) {
    const auto document = documentOf(context, page, stale);
    if (!document) return fail(withoutPage(document.error()));
    auto result = callIn(context, page.session, **document, (*document)->global, function, arguments, byValue);
    if (result) return Answer{std::move(*result), *document};
    if (tries == 3 || !isStale(result.error())) return fail(withoutPage(result.error()));
    stale = *document;
  }
}

// Repeats the search, also while the page loads another document.
Result<Element> awaited(const Context& context, const std::function<Result<std::optional<Element>>()>& find) {
  const auto until = std::chrono::steady_clock::now() + ElementWait;
  for (;;) {
    auto found = find();
    if (!found && !found.error().is(ErrNavigated)) return fail(found.error());
    if (found && *found) return std::move(**found);
    if (std::chrono::steady_clock::now() >= until) return fail(ErrNoElement);
    TRY(context.sleep(50ms));
  }
}

constexpr std::string_view FindFunction = "selector => document.querySelector(selector)";
constexpr std::string_view FindTextFunction = R"js((selector, pattern) => {
  const fits = new RegExp(pattern);
  return [...document.querySelectorAll(selector)].find(e => fits.test(e.value || e.innerText || '')) || null;
})js";

}  // namespace

Tab::Tab() : page_(std::make_shared<detail::Page>()) {}
Tab::Tab(browser::Session session) : Tab() { page_->session = std::move(session); }

Tab Tab::Adopt(browser::Session session) {
  // Without this command dialogs can't be answered and scripts can't be added.
  session.Post("Page.enable");
  // Lets the tab draw and answer while another one is in front of it. Such a tab draws only once a second unless
  // somebody records it: menus don't open, and a screenshot may never come. The pictures themselves aren't used.
  session.Post("Page.startScreencast", Object("format", "jpeg", "quality", 1, "maxWidth", 16, "maxHeight", 16));
  session.Post("Emulation.setFocusEmulationEnabled", Object("enabled", true));
  return Tab(std::move(session));
}
const browser::Session& Tab::Session() const { return page_->session; }

Result<json::Raw> Tab::call(const Context& context, std::string_view function, const json::Raw& arguments) const {
  return TRY(callOnPage(context, *page_, function, arguments, true)).Value.value;
}
Result<std::optional<Element>> Tab::callElement(const Context& context, std::string_view function,
                                                const json::Raw& arguments) const {
  const auto [result, document] = TRY(callOnPage(context, *page_, function, arguments, false));
  if (auto handle = handleOf(Session(), result, document)) return Element(std::move(*handle));
  return std::nullopt;
}

Result<std::string> Tab::Address(const Context& context) const { return AskAddress()(context); }

std::function<Result<std::string>(const Context&)> Tab::AskAddress() const {
  const auto ask = [root = Session().Root(), target = Object("targetId", ID())] {
    Events reply(root, {});
    reply.Post(root, "Target.getTargetInfo", target, "told");
    return reply;
  };
  return [ask, reply = ask()](const Context& context) mutable -> Result<std::string> {
    // While one document replaces another, the browser reports no address. That takes some 50 ms, or seconds on a busy
    // computer.
    const auto until = std::chrono::steady_clock::now() + AddressWait;
    for (;; reply = ask()) {
      const Event told = TRY(reply.Next(context));
      if (told.Err) return fail(*told.Err);
      auto address = Member<std::string>(Member<json::Raw>(told.Params, "targetInfo"), "url");
      if (!address.empty() || std::chrono::steady_clock::now() >= until) return address;
      TRY(context.sleep(5ms));
    }
  };
}

Result<void> Tab::AddScript(const Context& context, std::string_view source) const {
  // Without the first command the second one silently does nothing.
  Session().Post("Page.enable");
  TRY(Session().Send(context, "Page.addScriptToEvaluateOnNewDocument", Object("source", source)));
  return {};
}

Result<void> Tab::Navigate(const Context& context, std::string_view address) const {
  Session().Post("Page.enable");
  Events events(Session(), {"Page.frameNavigated"});
  std::string asked;
  int times = 0;
  const auto ask = [&] {
    asked = fmt::format("navigated {}", ++times);
    events.Post(Session(), "Page.navigate", Object("url", address), asked);
  };
  ask();
  std::optional<std::string> document;
  std::string failure;
  // The document arrives a moment after the reply. After a failure it is the browser's own error page. A download, or a
  // new fragment of the same page, brings no document.
  Context limit = context;
  while (!document || (!document->empty() && failure != "net::ERR_ABORTED")) {
    const auto event = events.Next(limit);
    if (!event && event.error().is(ErrDeadline) && !context.ended()) break;
    TRY(event);
    if (event->Method == asked) {
      if (event->Err) return fail(*event->Err);
      document = Member<std::string>(event->Params, "loaderId");
      failure = Member<std::string>(event->Params, "errorText");
      limit = context.withTimeout(DocumentLimit);
    } else if (event->Method == "Page.frameNavigated") {
      const auto frame = Member<json::Raw>(event->Params, "frame");
      if (document && Member<std::string>(frame, "loaderId") == *document) break;
      // A document from an earlier click has just arrived, and the browser may have forgotten this navigation.
      if (!document && Member<std::string>(frame, "parentId").empty()) ask();
    }
  }
  if (!failure.empty()) return fail(Error(failure, {ErrNoPage}));
  return {};
}

Result<void> Tab::WaitLoad(const Context& context) const {
  Events events(Session(), {"Page.loadEventFired"});
  for (;;) {
    const auto complete = Call<bool>(context, "() => document.readyState === 'complete'");
    if (complete && *complete) return {};
    if (!complete && !complete.error().is(ErrNavigated)) return fail(complete.error());
    // The event may be about the document before, so it only leads to an earlier check.
    const auto event = events.Next(context.withTimeout(250ms));
    if (!event && !event.error().is(ErrDeadline)) return fail(event.error());
    TRY(context.check());
  }
}

Result<void> Tab::BringToFront(const Context& context) const {
  TRY(Session().Send(context, "Page.bringToFront"));
  return {};
}

Result<std::string> Tab::Screenshot(const Context& context) const {
  const Context limit = context.withTimeout(ScreenshotLimit);
  const auto size = Member<json::Raw>(TRY(Session().Send(limit, "Page.getLayoutMetrics")), "cssContentSize");
  const double width = Member<double>(size, "width"), height = Member<double>(size, "height");
  const json::Raw whole = Object("format", "png", "captureBeyondViewport", true, "clip",
                                 Object("x", 0, "y", 0, "width", width, "height", height, "scale", 1));
  // A document that has only just begun has no size yet. Then the visible part is used.
  const bool sized = width >= 1 && height >= 1;
  const auto picture = TRY(Session().Send(limit, "Page.captureScreenshot", sized ? whole : Object("format", "png")));
  auto bytes = text::fromBase64(Member<std::string>(picture, "data"));
  if (!bytes || bytes->empty()) return fail("the browser gave no picture");
  return std::move(*bytes);
}

Result<std::vector<Cookie>> Tab::Cookies(const Context& context, const std::vector<std::string>& addresses) const {
  return Member<std::vector<Cookie>>(TRY(Session().Send(context, "Network.getCookies", Object("urls", addresses))),
                                     "cookies");
}

Result<void> Tab::Close(const Context& context) const {
  const auto close = Object("targetId", ID());
  const auto done = Session().Root().Send(context, "Target.closeTarget", close);
  if (done) return {};
  if (context.ended()) Session().Root().Post("Target.closeTarget", close);
  return fail(done.error());
}

Result<std::optional<Element>> Tab::Find(const Context& context, std::string_view selector) const {
  return CallElement(context, FindFunction, selector);
}
Result<std::optional<Element>> Tab::FindText(const Context& context, std::string_view selector,
                                             std::string_view pattern) const {
  return CallElement(context, FindTextFunction, selector, pattern);
}
Result<Element> Tab::Await(const Context& context, std::string_view selector) const {
  return awaited(context, [&] { return Find(context, selector); });
}

Result<void> Tab::InsertText(const Context& context, std::string_view text) const {
  TRY(Session().Send(context, "Input.insertText", Object("text", text)));
  return {};
}

Result<void> Tab::Press(const Context& context, const Key& key) const {
  const auto event = [&](std::string_view type, std::string_view text) {
    return Object("type", type, "key", key.Name, "code", key.Code, "windowsVirtualKeyCode", key.Number, "text", text);
  };
  return Session().SendTogether(
      context.withTimeout(InputLimit),
      {{"Input.dispatchKeyEvent", event("keyDown", key.Text)}, {"Input.dispatchKeyEvent", event("keyUp", "")}});
}

}  // namespace quillon::browser
