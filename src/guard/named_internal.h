#pragma once
// What a page knew before the candidate's data stood in its form. Until he sends it, the tab asks for nothing that says
// more: a page can write into an address whatever it reads.
//
//   Named named;
//   named.Ask(address);                  // for as long as it has nothing of his
//   named.Hear(body);                    // whatever comes
//   named.Type("São Paulo");             // what he looks up there himself
//   if (!named.Says(url)) refuse(…);     // an address of nothing else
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
  // Whether the address was heard of, or is put together from what was, as pages do that load the next step of a form.
  // Words alone can tell something too, by their choice and order: they are counted, and there are few of them.
  bool Says(const Url& address);
  bool SaysHost(const Url& address) const;  // without the rest
  // The same for a line that goes along with a request, such as a header that the page has written.
  void AskWith(std::string_view line) { asked_.emplace(line); }
  bool SaysWith(std::string_view line);
  bool LooksUp(const Url& address);  // what he has typed, and for the first time
  // What an address asks for, whenever it does: many have the time in them.
  static std::string Timeless(const Url& address);
  // Whether it was asked for before. From now on it was: whoever asks for the same few addresses again and again spells
  // with them.
  bool Repeats(const Url& address) { return !once_.insert(Timeless(address)).second; }

 private:
  size_t newWords(std::string_view text, std::string& shape) const;
  using Writings = std::set<std::string>;  // of one text
  static size_t typedAt(const Writings& typed, std::string_view text, size_t at);
  bool pays(std::string_view text, std::string shape);

  std::string heard_;
  std::set<Writings> typed_;
  std::set<std::string, std::less<>> lookedUp_, asked_, once_, hosts_;
  size_t words_ = 0;
};

}  // namespace quillon::guard
