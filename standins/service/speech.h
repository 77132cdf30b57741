#pragma once
// What the stand-in says, in English or Brazilian Portuguese, and how it reads texts.
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "server/server.h"

namespace quillon::standins {

class Speech {
 public:
  explicit Speech(bool portuguese) : portuguese_(portuguese) {}
  // "pt-BR" and the like; everything else is English.
  static Speech of(std::string_view language);
  static Speech of(const Request& request) { return of(request.header("Accept-Language")); }
  // The language that a text is written in.
  static Speech ofText(std::string_view text);

  bool portuguese() const { return portuguese_; }
  std::string operator()(std::string_view english, std::string_view portuguese) const {
    return std::string(portuguese_ ? portuguese : english);
  }
  std::string list(const std::vector<std::string>& items, size_t most = 6) const;  // "Go, SQL and Docker"

 private:
  bool portuguese_;
};

// A text prepared for asking which words and phrases it holds, whatever their letter case and accents. "C++" and "C#"
// are words of their own.
class Words {
 public:
  explicit Words(std::string_view text);
  bool has(std::string_view phrase) const;  // in any spelling
  // Any phrase of a list apart by ",", small and without accents; "*" stands for the rest of a word.
  bool names(std::string_view phrases) const;
  // Where one of them begins in text(), npos when it isn't there, and where it ends.
  size_t find(std::string_view phrase, size_t* end = nullptr) const;
  std::string without(std::string_view phrase) const;  // text() with it taken out, wherever it stands
  size_t shared(const Words& other) const;             // how many different words of weight both hold
  const std::string& text() const { return plain_; }   // a blank at both ends

 private:
  std::string plain_;
};

// The language that a text is written in, "english" or "german"; English when its words don't tell.
std::string_view WrittenIn(std::string_view text);

// The beginnings of a text's words of weight: "reporting" and "reports" begin alike.
std::set<std::string> Beginnings(std::string_view text);

// Notes as a document says them: "i rebuilt the ledger" is "Rebuilt the ledger."
std::string AsSentence(std::string_view note);

// A refusal as the service words it.
Reply refusal(int status, std::string message, std::string code = {});

}  // namespace quillon::standins
