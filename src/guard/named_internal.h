#pragma once
// A page can send what it reads by writing it into the address of a picture or a script. So once the candidate's
// answers stand in a page of an unknown site, the tab only loads addresses that the page knew before. This class
// remembers what it knew.
//
//   Named named;
//   named.Ask(address);                  // before his first answer: the page asks for this
//   named.Hear(body);                    // … and has received this
//   named.Type("São Paulo");             // he searches for this himself
//   if (!named.Says(url)) refuse(…);     // the address contains something new
#include <set>
#include <string>
#include <string_view>

#include "base/time.h"
#include "base/url.h"

namespace quillon::guard {

class Named {
 public:
  void Ask(const Url& address);
  void Hear(std::string_view text);
  void Type(std::string_view text);
  // Whether the address is known, or is made of known parts, as when a page loads the next step of its form. A page
  // could also reveal something by choosing and ordering known words, so these are counted, and their number is
  // limited.
  bool Says(const Url& address);
  bool SaysHost(const Url& address) const;  // only looks at the host
  // The same for a line that is sent with a request, such as a header that the page has written.
  void AskWith(std::string_view line) { asked_.emplace(line); }
  bool SaysWith(std::string_view line);
  // whether the address asks for something that he has typed into a search, for the first time
  bool LooksUp(const Url& address);
  // The address without the present time, which many pages add.
  static std::string Timeless(const Url& address);
  // Whether the address was asked for before; from now on it was. A page that repeats a few addresses in different
  // orders could spell something with them.
  bool Repeats(const Url& address) { return !once_.insert(Timeless(address)).second; }

 private:
  size_t newWords(std::string_view text, std::string& shape) const;
  using Writings = std::set<std::string>;  // one text as it may be written: with blanks and signs, and without
  static size_t typedAt(const Writings& typed, std::string_view text, size_t at);
  bool pays(std::string_view text, std::string shape);

  std::string heard_;
  std::set<Writings> typed_;
  std::set<std::string, std::less<>> lookedUp_, asked_, once_, hosts_;
  size_t words_ = 0;
};

}  // namespace quillon::guard
