#pragma once
// A tab, pop-up or frame, and the elements in it. Copies are the same one. Every operation may be called from any
// thread and ends with its Context; those that wait for the page say how long at most.
//
// Page functions are JavaScript functions in the page's own world. Texts reach them as arguments, never inside the
// source.
#include <filesystem>

#include "browser/session.h"

namespace quillon::browser {

// The page went on to another document while it was asked, or the element belongs to an earlier one.
inline const Error ErrNavigated = i18n::E("the page has moved on", "a página já mudou");
inline const Error ErrNoPage{"the browser can't open the page"};
inline const Error ErrNoElement = i18n::E("the page has no such element", "a página não tem esse elemento");
// Something else lies over the element, so that a click would hit that.
inline const Error ErrCovered = i18n::E("the element can't be clicked", "não dá para clicar no elemento");

struct Key {
  std::string_view Name, Code;
  int Number;
  std::string_view Text;  // what the key types
};
inline constexpr Key Enter{"Enter", "Enter", 13, "\r"};
inline constexpr Key Escape{"Escape", "Escape", 27, ""};
inline constexpr Key Backspace{"Backspace", "Backspace", 8, ""};
inline constexpr Key ArrowDown{"ArrowDown", "ArrowDown", 40, ""};
Key Digit(int digit);  // 0 to 9

struct Cookie {
  std::string Name, Value, Domain, Path;
  double Expires = -1;  // seconds since 1970; -1 for a cookie that ends with the browser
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
// The arguments of a page function as the protocol wants them.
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
    return T{};  // undefined
  else
    return json::read<T>(value->text);
}
struct Handle;  // an object of the page, let go when its last user is gone
struct Page;
}  // namespace detail

inline const Error ErrNoChooser{"the page asked for no file"};

// What the browser tells screen readers of an element.
struct Spoken {
  std::string Role, Name;  // "checkbox", "textbox", …
  bool Checked = false;
};

class Element {
 public:
  // Calls `function(...) {...}` with the element as `this` and waits for its result, and for a promise's outcome.
  template <class T = void, class... Args>
  Result<T> Call(const Context& context, std::string_view function, const Args&... args) const {
    return detail::resultOf<T>(call(context, function, detail::arguments(args...)));
  }
  // The same for a function that answers an element or null.
  template <class... Args>
  Result<std::optional<Element>> CallElement(const Context& context, std::string_view function,
                                             const Args&... args) const {
    return callElement(context, function, detail::arguments(args...));
  }

  Result<bool> Matches(const Context& context, std::string_view selector) const;
  Result<bool> Visible(const Context& context) const;
  Result<std::optional<std::string>> Attribute(const Context& context, std::string_view name) const;
  // Where the element's form sends to, as a whole address; empty when it has no form or the form doesn't say.
  Result<std::string> FormAction(const Context& context) const;

  // Its role and name as the browser computes them, also where they stand in no attribute.
  Result<browser::Spoken> Spoken(const Context& context) const;
  // The root that the page keeps closed to scripts, as `this` of a function that answers nothing; false when it has
  // none.
  Result<bool> CallClosedRoot(const Context& context, std::string_view function) const;

  // Scrolls it into view and clicks it once with the left button, within 2 seconds. A failure means that no button went
  // down; one that did comes up again, and then nothing counts as a failure, so that nobody clicks a second time.
  // While it is down, the page may be looked at: on "no" it comes up elsewhere, which is no click.
  Result<void> Click(const Context& context, const std::function<bool()>& mayLetGo = nullptr) const;
  Result<void> Hover(const Context& context) const;  // the pointer comes there, and presses nothing
  // Takes hold of it with the mouse and moves it to the side, as far as `next` says, until that says nothing any more.
  Result<void> Drag(const Context& context, const std::function<std::optional<double>()>& next) const;
  // The element's own click, for what the mouse can't reach. Within 2 seconds; once it was sent it counts as done.
  Result<void> ClickByScript(const Context& context) const;
  Result<void> Focus(const Context& context) const;
  Result<void> Blur(const Context& context) const;
  Result<void> SelectText(const Context& context) const;  // all of it
  // The files of a file input, also a hidden one. A missing file is an error, and then nothing is set.
  Result<void> SetFiles(const Context& context, const std::vector<std::filesystem::path>& files) const;
  // Clicks what makes the page ask for files, and gives it these: the file input may stand anywhere, or be made only
  // then. It is the answer. ErrNoChooser when the page asks for none within 2 seconds, or has brought up something else
  // instead, which is looked for from time to time.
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
  Tab();                                   // none: every operation fails
  explicit Tab(browser::Session session);  // of a page or a frame

  // For a session that the browser attached by itself ("Target.attachedToTarget"): makes it a tab like those of
  // Browser::NewTab, which answers dialogs and works behind another one. Never waits, so that a held target can be let
  // run right after it.
  static Tab Adopt(browser::Session session);

  const browser::Session& Session() const;
  const std::string& ID() const { return Session().TargetID(); }

  // The address as the browser knows it, which decides where data may go: a page script could lie. After a failed
  // navigation it is the address that was asked for.
  Result<std::string> Address(const Context& context) const;
  // The same, asked now and told when it is called: something else may be asked meanwhile.
  std::function<Result<std::string>(const Context&)> AskAddress() const;
  // Runs before the page's own scripts in every new document of the tab and in its frames of the same site.
  Result<void> AddScript(const Context& context, std::string_view source) const;
  // Returns when the new document has begun; ErrNoPage has the browser's text: "net::ERR_NAME_NOT_RESOLVED".
  Result<void> Navigate(const Context& context, std::string_view address) const;
  // Until the document is complete, at once when it is. One picture that never arrives keeps it waiting: give a limit.
  Result<void> WaitLoad(const Context& context) const;
  Result<void> BringToFront(const Context& context) const;
  Result<std::string> Screenshot(const Context& context) const;  // the whole page as PNG, within 15 seconds
  Result<std::vector<Cookie>> Cookies(const Context& context, const std::vector<std::string>& addresses) const;
  // Asks no "leave this page?". It is closed also when the context has ended already.
  Result<void> Close(const Context& context) const;

  // Calls `(...) => ...` in the page and waits for its result, and for a promise's outcome.
  template <class T = void, class... Args>
  Result<T> Call(const Context& context, std::string_view function, const Args&... args) const {
    return detail::resultOf<T>(call(context, function, detail::arguments(args...)));
  }
  // The same for a function that answers an element or null.
  template <class... Args>
  Result<std::optional<Element>> CallElement(const Context& context, std::string_view function,
                                             const Args&... args) const {
    return callElement(context, function, detail::arguments(args...));
  }

  // The first element for a selector, now.
  Result<std::optional<Element>> Find(const Context& context, std::string_view selector) const;
  // The same among the elements whose value, or else rendered text, fits a JavaScript pattern; letter case counts.
  Result<std::optional<Element>> FindText(const Context& context, std::string_view selector,
                                          std::string_view pattern) const;
  // As Find, waiting up to 5 seconds; then ErrNoElement. A page that a dialog stops is waited for longer.
  Result<Element> Await(const Context& context, std::string_view selector) const;

  // Where the focus is. The page sees the text arrive, but no keys.
  Result<void> InsertText(const Context& context, std::string_view text) const;
  // One key down and up again, like Element::Click: a failure means that it wasn't touched.
  Result<void> Press(const Context& context, const Key& key) const;

 private:
  Result<json::Raw> call(const Context& context, std::string_view function, const json::Raw& arguments) const;
  Result<std::optional<Element>> callElement(const Context& context, std::string_view function,
                                             const json::Raw& arguments) const;
  std::shared_ptr<detail::Page> page_;
};

}  // namespace quillon::browser
