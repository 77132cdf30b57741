#pragma once
// A tab, pop-up or frame, and the elements in it. Copies refer to the same one. Every function may be called from any
// thread and ends with its Context; those that wait for the page say for how long.
//
// Page functions are JavaScript functions that run in the page. Texts are passed to them as arguments, and never put
// into their source.
#include <filesystem>

#include "browser/session.h"

namespace quillon::browser {

// The page has loaded another document in the meantime, or the element belongs to an earlier one.
inline const Error ErrNavigated = i18n::E("the page has moved on", "a página já mudou");
inline const Error ErrNoPage{"the browser can't open the page"};
inline const Error ErrNoElement = i18n::E("the page has no such element", "a página não tem esse elemento");
// Another element lies over this one and would get the click.
inline const Error ErrCovered = i18n::E("the element can't be clicked", "não dá para clicar no elemento");

struct Key {
  std::string_view Name, Code;
  int Number;
  std::string_view Text;  // the character that the key types
};
inline constexpr Key Enter{"Enter", "Enter", 13, "\r"};
inline constexpr Key Escape{"Escape", "Escape", 27, ""};
inline constexpr Key Backspace{"Backspace", "Backspace", 8, ""};
inline constexpr Key ArrowDown{"ArrowDown", "ArrowDown", 40, ""};
Key Digit(int digit);  // 0 to 9

struct Cookie {
  std::string Name, Value, Domain, Path;
  double Expires = -1;  // seconds since 1970; -1 for a cookie that is deleted when the browser ends
  bool HttpOnly = false, Secure = false;
  static void fields(auto& self, auto&& field) {
    field("name", self.Name);
    field("value", self.Value);
    field("domain", self.Domain);
    field("path", self.Path);
    field("expires", self.Expires);
    field("httpOnly", self.HttpOnly);
    field("secure", self.Secure);
  }
};

namespace detail {
// Converts the arguments of a page function for the protocol.
template <class... Args>
json::Raw arguments(const Args&... args) {
  json::Writer writer;
  writer.open('[');
  ((writer.item(), writer.write(Object("value", args))), ...);
  writer.close(']');
  return {std::move(writer.out)};
}
template <class T>
Result<T> resultOf(Result<json::Raw> value) {
  if (!value) return fail(std::move(value).error());
  if constexpr (std::is_void_v<T>)
    return {};
  else if (value->empty())
    return T{};  // the function returned undefined
  else
    return json::read<T>(value->text);
}
struct Handle;  // an object in the page, which is released together with its last owner
struct Page;
}  // namespace detail

inline const Error ErrNoChooser{"the page asked for no file"};

// What the browser tells screen readers about an element.
struct Spoken {
  std::string Role, Name;  // "checkbox", "textbox", …
  bool Checked = false;
};

class Element {
 public:
  // Calls `function(...) {...}` with the element as `this`, and waits for its result; a promise is waited for too.
  template <class T = void, class... Args>
  Result<T> Call(const Context& context, std::string_view function, const Args&... args) const {
    return detail::resultOf<T>(call(context, function, detail::arguments(args...)));
  }
  // The same for functions that return an element or null.
  template <class... Args>
  Result<std::optional<Element>> CallElement(const Context& context, std::string_view function,
                                             const Args&... args) const {
    return callElement(context, function, detail::arguments(args...));
  }

  Result<bool> Matches(const Context& context, std::string_view selector) const;
  Result<bool> Visible(const Context& context) const;
  Result<std::optional<std::string>> Attribute(const Context& context, std::string_view name) const;
  // The full address to which the element's form is sent. Empty when there is no form or the form names no address.
  Result<std::string> FormAction(const Context& context) const;

  // The element's role and name, also where no attribute contains them.
  Result<browser::Spoken> Spoken(const Context& context) const;
  // Calls a function with the element's closed shadow root as `this`, which scripts can't reach otherwise. False when
  // there is none.
  Result<bool> CallClosedRoot(const Context& context, std::string_view function) const;

  // Scrolls to the element and clicks it once with the left button, within 2 seconds. An error means that the mouse
  // button never went down. Once it did, it always comes up again and the call succeeds, so that nobody clicks a second
  // time. `mayLetGo` is called while the button is down; if it returns false, the button comes up beside the element,
  // which is no click.
  Result<void> Click(const Context& context, const std::function<bool()>& mayLetGo = nullptr) const;
  Result<void> Hover(const Context& context) const;  // moves the mouse pointer there
  // Presses the mouse button on the element and moves it sideways by the distances that `next` returns, until that
  // returns nothing.
  Result<void> Drag(const Context& context, const std::function<std::optional<double>()>& next) const;
  // Calls the element's click() function, for elements that the mouse can't reach. It takes 2 seconds at most, and
  // counts as done once it was sent.
  Result<void> ClickByScript(const Context& context) const;
  Result<void> Focus(const Context& context) const;
  Result<void> Blur(const Context& context) const;
  Result<void> SelectText(const Context& context) const;  // selects all of the element's text
  // Sets the files of a file input, which may be hidden. If a file is missing, it fails and sets none.
  Result<void> SetFiles(const Context& context, const std::vector<std::filesystem::path>& files) const;
  // Clicks a button that makes the page ask for files, and gives it these. Returns the page's file input, which may be
  // created only by the click. Fails with ErrNoChooser when the page asks for none within 2 seconds, or when `instead`,
  // which is called from time to time, finds that something else has opened.
  Result<Element> ChooseFiles(const Context& context, const std::vector<std::filesystem::path>& files,
                              const std::function<bool()>& instead = nullptr) const;

 private:
  friend class Tab;
  explicit Element(std::shared_ptr<const detail::Handle> handle) : handle_(std::move(handle)) {}
  Result<json::Raw> call(const Context& context, std::string_view function, const json::Raw& arguments) const;
  Result<std::optional<Element>> callElement(const Context& context, std::string_view function,
                                             const json::Raw& arguments) const;
  std::shared_ptr<const detail::Handle> handle_;
};

class Tab {
 public:
  Tab();                                   // a tab without a page, in which every function fails
  explicit Tab(browser::Session session);  // of a page or a frame

  // Makes a tab of a session to which the browser has attached by itself ("Target.attachedToTarget"), so that it
  // answers dialogs and works behind other tabs, like those of Browser::NewTab. It never waits, so a held tab can go on
  // right after it.
  static Tab Adopt(browser::Session session);

  const browser::Session& Session() const;
  const std::string& ID() const { return Session().TargetID(); }

  // The address that the browser reports; a page script could lie. Decisions about where data may go rely on it. After
  // a failed navigation it is the address that was asked for.
  Result<std::string> Address(const Context& context) const;
  // The same in two parts: the question is sent now, and the returned function waits for the answer.
  std::function<Result<std::string>(const Context&)> AskAddress() const;
  // Adds a script that runs before the page's own ones, in every new document of the tab and of its frames of the same
  // site.
  Result<void> AddScript(const Context& context, std::string_view source) const;
  // Loads an address and returns when the new document begins. ErrNoPage contains the browser's text, such as
  // "net::ERR_NAME_NOT_RESOLVED".
  Result<void> Navigate(const Context& context, std::string_view address) const;
  // Waits until the document is complete. A picture that never arrives delays that for ever, so give a limit.
  Result<void> WaitLoad(const Context& context) const;
  Result<void> BringToFront(const Context& context) const;
  Result<std::string> Screenshot(const Context& context) const;  // a PNG of the whole page, within 15 seconds
  Result<std::vector<Cookie>> Cookies(const Context& context, const std::vector<std::string>& addresses) const;
  // Closes the tab without the question "leave this page?", even if the context has ended.
  Result<void> Close(const Context& context) const;

  // Calls `(...) => ...` in the page and waits for its result; a promise is waited for too.
  template <class T = void, class... Args>
  Result<T> Call(const Context& context, std::string_view function, const Args&... args) const {
    return detail::resultOf<T>(call(context, function, detail::arguments(args...)));
  }
  // The same for functions that return an element or null.
  template <class... Args>
  Result<std::optional<Element>> CallElement(const Context& context, std::string_view function,
                                             const Args&... args) const {
    return callElement(context, function, detail::arguments(args...));
  }

  // The first element that fits a selector at this moment.
  Result<std::optional<Element>> Find(const Context& context, std::string_view selector) const;
  // The same, with a JavaScript pattern for the element's value or its visible text; upper and lower case differ.
  Result<std::optional<Element>> FindText(const Context& context, std::string_view selector,
                                          std::string_view pattern) const;
  // The same as Find, but waits up to 5 seconds and then fails with ErrNoElement. It waits longer while a dialog stops
  // the page.
  Result<Element> Await(const Context& context, std::string_view selector) const;

  // Types text where the focus is. The page gets the text, but no events for single keys.
  Result<void> InsertText(const Context& context, std::string_view text) const;
  // Presses and releases a key. As with Element::Click, an error means that the key never went down.
  Result<void> Press(const Context& context, const Key& key) const;

 private:
  Result<json::Raw> call(const Context& context, std::string_view function, const json::Raw& arguments) const;
  Result<std::optional<Element>> callElement(const Context& context, std::string_view function,
                                             const json::Raw& arguments) const;
  std::shared_ptr<detail::Page> page_;
};

}  // namespace quillon::browser
