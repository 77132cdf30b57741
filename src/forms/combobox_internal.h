#pragma once
// A list that the page draws itself: it shows its options only when it is opened, or only when one searches.
#include "answers/statements.h"
#include "forms/filler_internal.h"

namespace quillon::forms {

constexpr Duration AfterClearing = 1500ms;
constexpr Duration KeyShows = 300ms;

// What stands between the choices of lists that open one another: "Ireland / Cork".
constexpr std::string_view Below = " / ";

// A choice that shows further ones, one of which is to be chosen as well.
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
  std::vector<Option> others = {};      // choices of other questions, which showed while it was closed
  std::vector<std::string> first = {};  // what it offered before anything was typed
  std::string held = {};                // what it showed before it was opened
  bool taken = false;                   // the key that searches has chosen what was typed
  bool searched = false;                // something was typed into it
  std::string sought = {};              // what was typed last to find an answer
  bool endless = false;  // a search has brought up what it didn't show at first: nobody knows all that it holds
  // After lookBehind: by choice, the one of the first list that opens it.
  std::map<std::string, std::string> above = {};

  // ---- the list in the page ----

  void open();
  // Opens it as well. Whether there is no list behind it, but a calendar: then it is closed again, and marked as what
  // asks for a day.
  bool opensDays();
  void clear() const;  // in an empty field the key would take a chosen entry away
  void clearAndClose() const;
  // Where it takes text. A list behind a button takes none: it would go into whatever field has the focus.
  std::optional<browser::Element> searchField() const;
  void comeToSearch() const;
  // Types what is wanted, and waits for an option that fits: its position, or -1.
  int search(std::string_view value);
  // Whether it is endless. Where no search has told, one for what would come after its last choice does.
  bool showsOnlySome();
  // Many lists give up a choice that is chosen once more.
  bool has(const Option& option) const;
  // Whether it shows the country with this dialling code before a phone number, also by a flag alone.
  bool showsCode(std::string_view code) const;
  Result<void> choose(const std::string& label, bool again = true) const;
  std::vector<Option> opened() const;  // after ErrBranch
  // Unfolds the choices of a tree, so that all of them show.
  bool unfold() const;
  // Opens each choice that says by a sign that it has further ones, which take its place in `options`: only then can
  // what is known be found among them, or he be asked. False where there are none, or too many.
  bool lookBehind();
  void openAnew();
  void reach(const std::string& label) const;          // shows a choice that stands behind another one
  std::string lastOf(const std::string& label) const;  // what it is called there
  // Whether its question is put like one that has several answers: the list itself may never tell.
  bool asksForSeveral() const;
  // Whether the open list says of each that it is chosen, or offers it no more. Once it is closed it may only tell how
  // many are.
  bool ticks(const std::vector<std::string>& labels) const;

  // ---- which of its options is the answer: a position, or -1 ----

  // What is known now that the options show: "I live outside the U.S.", or what he said to these very options.
  int knownNow(const FieldResult& field, answers::Value& known) const;
  int fitting(std::string_view value) const;
  // All that he has named, of a list that takes several.
  std::vector<int> several(std::string_view value) const;
  // Whether a choice would agree to something: the list shows only now what it offers.
  bool agrees(int pick) const { return pick >= 0 && statement().SaidBy(size_t(pick)); }
  answers::Statement statement() const { return answers::StatementIn(offering()); }
  // What he has named himself and a list that takes several doesn't offer: many take new entries.
  std::vector<std::string> unlisted(const FieldResult& field, const answers::Value& known) const;
  // Types such an entry, and takes it: from what the list finds or offers to add, or by the key. Whether it did.
  bool add(const std::string& entry);
  void expect(const FieldResult& field, const std::vector<int>& picks,
              const std::vector<std::string>& added = {}) const;
  Control offering() const;  // with the options that it shows

 private:
  // A button or a field shows the choice itself, and around it stands the question.
  struct Shown {
    std::string Around, Own;
    static void fields(auto& self, auto&& field) {
      field("around", self.Around);
      field("own", self.Own);
    }
  };
  Shown shown() const;
  bool takesSeveral() const;
  // Whether it offers all that it did but what was chosen.
  bool hides(const std::string& label, const std::vector<Option>& now) const;
  bool chooseByKeys(const std::string& label) const;
  void gather();
  std::vector<Option> drawnNext() const;
  std::vector<Option> behind(const Option& choice) const;
  bool press(const Option& row, const std::function<bool()>& opens) const;
  struct Opener {  // a choice with further ones
    std::string ID, Click;
    bool Unfolds = false;  // where it stands, by a sign of its own
    static void fields(auto& self, auto&& field) {
      field("id", self.ID);
      field("click", self.Click);
      field("unfolds", self.Unfolds);
    }
  };
  std::vector<Opener> openers(const std::vector<Option>& choices) const;
  std::optional<Option> inView(const std::string& label) const;
  // The same, opened or searched for once more where the list shows it no longer.
  std::optional<Option> inViewAgain(const std::string& label) const;
  std::string typed() const;  // what stands where it is searched
  int searchFor(std::string_view text, std::string_view value);
  void compare(std::string_view typed);
  bool holds(std::string_view value) const;
  bool isTaken(const Option& option) const;
  std::vector<Option> beyond(std::vector<Option> now) const;  // what it shows more than it offered
  bool opensOthers(const std::vector<Option>& now) const;
  bool opensBeside(const std::vector<Option>& now) const;
};

}  // namespace quillon::forms
