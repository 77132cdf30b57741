#pragma once
// Lists that the page draws itself. They show their options only when they are opened, or only when somebody searches.
#include "answers/statements.h"
#include "forms/filler_internal.h"

namespace quillon::forms {

constexpr Duration AfterClearing = 1500ms;
constexpr Duration KeyShows = 300ms;

// Stands between an option and the one of the next list that it opens: "Ireland / Cork".
constexpr std::string_view Below = " / ";

// The chosen option has opened further ones, one of which must be chosen too.
inline const Error ErrBranch{"the choice opened further ones"};

// Whether a list has a choice with this label.
inline bool offers(const std::vector<Option>& list, std::string_view label) {
  return std::ranges::find(list, label, &Option::Label) != list.end();
}

struct Combobox {
  Filler& filler;
  Control control;
  const browser::Element element;
  const std::string intent;
  std::vector<Option> options = {};
  std::vector<Option> others = {};      // options of other questions that were visible while this list was closed
  std::vector<std::string> first = {};  // the options that it showed before anything was typed
  std::string held = {};                // the text that it showed before it was opened
  bool taken = false;                   // Enter, pressed to start a search, has chosen the typed text instead
  bool searched = false;                // something was typed into it
  std::string sought = {};              // the last text that was typed to find an answer
  bool endless = false;  // a search has found options that weren't in the list at first, so nobody knows all of them
  // Set by lookBehind: for each option, the one of the first list that opens it.
  std::map<std::string, std::string> above = {};

  // ---- the list in the page ----

  void open();
  // Opens the list as well. True if a calendar opens instead: it is then closed again, and the field is marked as one
  // for a date.
  bool opensDays();
  void clear() const;  // in an empty field the key would remove a chosen option
  void clearAndClose() const;
  // The field for a search, if there is one. A list behind a button has none: text would go into whatever field has the
  // focus.
  std::optional<browser::Element> searchField() const;
  void comeToSearch() const;
  // Types the value and waits for an option that fits. Returns its position, or -1.
  int search(std::string_view value);
  // Whether the list may have more options than it shows. If no search has told, it searches for what would follow its
  // last option.
  bool showsOnlySome();
  // Whether an option is chosen already. In many lists a second click would remove it again.
  bool has(const Option& option) const;
  // Whether it shows the country with this dialling code in front of a phone number, perhaps only by its flag.
  bool showsCode(std::string_view code) const;
  Result<void> choose(const std::string& label, bool again = true) const;
  std::vector<Option> opened() const;  // the options that opened after ErrBranch
  // Opens all branches of a tree, so that all options are visible.
  bool unfold() const;
  // Opens each option that has a sign for further ones, and replaces it in `options` by these, so that an answer can be
  // found among them. False if there are none, or too many.
  bool lookBehind();
  void openAnew();
  void reach(const std::string& label) const;          // opens the lists behind which the option stands
  std::string lastOf(const std::string& label) const;  // the option's name in the last of these lists
  // Whether the question is worded as one with several answers, which the list itself may not tell.
  bool asksForSeveral() const;
  // Whether the open list marks all of these as chosen, or no longer offers them. Once it is closed, it may only show
  // how many are chosen.
  bool ticks(const std::vector<std::string>& labels) const;

  // ---- which of its options is the answer: a position, or -1 ----

  // The answer that can be found only now that the options are visible: a fact such as "I live outside the U.S.", or
  // what he has said to exactly these options.
  int knownNow(const FieldResult& field, answers::Value& known) const;
  int fitting(std::string_view value) const;
  // The positions of all options that he has named, for a list that takes several.
  std::vector<int> several(std::string_view value) const;
  // Whether the option would make him agree to something. This can be told only now that the list shows its options.
  bool agrees(int pick) const { return pick >= 0 && statement().SaidBy(size_t(pick)); }
  answers::Statement statement() const { return answers::StatementIn(offering()); }
  // Answers that he has named and that a list for several answers doesn't offer. Many such lists take new entries.
  std::vector<std::string> unlisted(const FieldResult& field, const answers::Value& known) const;
  // Types a new entry and adds it, with an option of the list or with Enter. Returns whether that has worked.
  bool add(const std::string& entry);
  void expect(const FieldResult& field, const std::vector<int>& picks,
              const std::vector<std::string>& added = {}) const;
  Control offering() const;  // the control with the options that it shows now

 private:
  // The text of a list, which may contain its question as well as the chosen option.
  struct Shown {
    std::string Around, Own;
    static void fields(auto& self, auto&& field) {
      field("around", self.Around);
      field("own", self.Own);
    }
  };
  Shown shown() const;
  bool takesSeveral() const;
  // Whether only the chosen option has gone from those that it offered.
  bool hides(const std::string& label, const std::vector<Option>& now) const;
  bool chooseByKeys(const std::string& label) const;
  void gather();
  std::vector<Option> drawnNext() const;
  std::vector<Option> behind(const Option& choice) const;
  bool press(const Option& row, const std::function<bool()>& opens) const;
  struct Opener {  // an option that opens further ones
    std::string ID, Click;
    bool Unfolds = false;  // it has a sign that opens them in place
    static void fields(auto& self, auto&& field) {
      field("id", self.ID);
      field("click", self.Click);
      field("unfolds", self.Unfolds);
    }
  };
  std::vector<Opener> openers(const std::vector<Option>& choices) const;
  std::optional<Option> inView(const std::string& label) const;
  // The same, but opens or searches the list again if it no longer shows the option.
  std::optional<Option> inViewAgain(const std::string& label) const;
  std::string typed() const;  // the text in the list's search field
  int searchFor(std::string_view text, std::string_view value);
  void compare(std::string_view typed);
  bool holds(std::string_view value) const;
  bool isTaken(const Option& option) const;
  std::vector<Option> beyond(std::vector<Option> now) const;  // the options that weren't offered before
  bool opensOthers(const std::vector<Option>& now) const;
  bool opensBeside(const std::vector<Option>& now) const;
};

FieldResult fillCombo(Filler& filler, FillerState& state, const Control& control, FieldResult field);
// Chooses the first option of a drawn list that fits.
Result<void> chooseInList(Filler& filler, const std::string& id, const std::function<bool(std::string_view)>& fits);

}  // namespace quillon::forms
