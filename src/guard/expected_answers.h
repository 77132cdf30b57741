#pragma once
// Whether a request says something else than what was put into the form. Sites name their fields and write their values
// in ways of their own, so only what can't mean the same is another answer: what isn't there is none, and neither is a
// number that stands for an option or an upload.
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

// One answer, as it is put into the form.
struct Answer {
  std::string ID;                  // of the control: what is told last of it counts
  std::string Label;               // by which the user knows it
  std::vector<std::string> Names;  // by which a request may call it, beside the label
  enum Kind { Text, Phone, Day, Place, Choice, File } Kind = Text;
  std::string Value;  // of a day: 2027-02-01; of a file: its name
  struct Option {
    std::string Label, Value;
    bool Chosen = false;
    std::optional<bool> Yes = {};  // whether it says yes or no
  };
  std::vector<Option> Options;  // of a choice, as far as they are known
  bool Several = false;         // can be chosen
};

// What a request holds, whatever its encoding.
struct Content {
  struct Piece {
    std::vector<std::string> Path;  // "person[phones][0]" and {"person":{"phones":["…"]}} are person, phones, 0
    std::string Value;
  };
  std::vector<Piece> Pieces;
  bool HoldsFile = false;
  bool IsForm = false;  // pages tell other things too, and hardly ever as a form
};
Content ReadContent(std::string_view type, std::string_view body);

class ExpectedAnswers {
 public:
  void Put(Answer answer);
  bool Empty() const { return answers_.empty(); }
  const std::vector<Answer>& Answers() const { return answers_; }

  struct Found {
    std::vector<std::string> Others;  // labels of the answers that it contradicts
    std::vector<std::string> Same;    // ids of those that it holds
    std::vector<std::string> Named;   // ids of those that it names, with whatever value
    // Whether it is the application, or a good part of it, without the file that belongs to it.
    bool LacksFile = false;
  };
  // `single`: the request is known to hold an answer, even if it holds but one.
  Found Look(const Content& content, bool single = false) const;

  // Ids of the texts he has written that stand in this one, wherever, plainly or in a common writing of bytes: for an
  // address, in hex, in base64. Short ones stand anywhere by chance.
  std::set<std::string> Told(std::string_view text) const;
  size_t Telling() const;  // how many such texts there are

 private:
  std::vector<Answer> answers_;
};

}  // namespace quillon::guard
