#pragma once
// Checks whether a request contradicts the answers that were put into the form. Sites have their own names for fields
// and their own ways to write values, so a value only counts as different when it can't mean the same. Missing answers
// don't contradict, and neither do ids of options or uploads.
//
//   ExpectedAnswers expected;
//   expected.Put({.ID = "7", .Label = "Phone", .Kind = Answer::Phone, .Value = "+55 11 98765-4321"});
//   expected.Look(ReadContent(type, body)).Others;  // {"Phone"}, when it holds another number under such a name
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace quillon::guard {

// One answer in the form.
struct Answer {
  std::string ID;                  // the control's id; a later answer with the same id replaces an earlier one
  std::string Label;               // as the user reads it
  std::vector<std::string> Names;  // further names that the field may have in a request
  enum Kind { Text, Phone, Day, Place, Choice, File } Kind = Text;
  std::string Value;  // a day as 2027-02-01, a file as its name
  struct Option {
    std::string Label, Value;
    bool Chosen = false;
    std::optional<bool> Yes = {};  // for options that mean yes or no
  };
  std::vector<Option> Options;  // of a choice, as far as the page shows them
  bool Several = false;         // more than one option can be chosen
};

// The fields of a request, whatever its encoding.
struct Content {
  struct Piece {
    std::vector<std::string> Path;  // "person[phones][0]" and {"person":{"phones":["…"]}} are person, phones, 0
    std::string Value;
  };
  std::vector<Piece> Pieces;
  bool HoldsFile = false;
  bool IsForm = false;  // encoded as an HTML form; scripts that send statistics hardly ever do so
};
Content ReadContent(std::string_view type, std::string_view body);

class ExpectedAnswers {
 public:
  void Put(Answer answer);
  const std::vector<Answer>& Answers() const { return answers_; }

  struct Found {
    std::vector<std::string> Others;  // labels of the answers that the request contradicts
    std::vector<std::string> Same;    // ids of the answers that it contains
    std::vector<std::string> Named;   // ids of the answers for which it has a field, with any value
    // it contains the application or a good part of it, but not the file
    bool LacksFile = false;
  };
  // `single`: the request is known to contain an answer, though perhaps only one.
  Found Look(const Content& content, bool single = false) const;

  // The ids of his answers that a text contains anywhere: in plain writing, or encoded for an address, in hex or in
  // base64. Short answers aren't looked for, because they occur in any text.
  std::set<std::string> Told(std::string_view text) const;
  size_t Telling() const;  // the number of answers that are long enough for that
  size_t Written() const;  // how long all typed answers are together

  // How much of the application a site has when it was told these answers (ids from Told). With half of them it may
  // have the application, so that counts as sent. Only more proves it: half may have been for a newsletter.
  enum class Share { Little, Half, Most };
  Share ShareOf(const std::set<std::string>& told) const { return shareOf(told.size(), Telling()); }
  bool IsGoodPart(const std::set<std::string>& told) const { return ShareOf(told) != Share::Little; }

 private:
  static Share shareOf(size_t some, size_t all);
  std::vector<Answer> answers_;
};

}  // namespace quillon::guard
