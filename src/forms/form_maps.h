#pragma once
// What the service says of forms that nobody here knows: which answer a field wants, and what a button does. It is
// asked once for each form; the answers are kept in a file.
#include <map>
#include <mutex>

#include "base/files.h"
#include "forms/run.h"

namespace quillon::forms {

// Something to click, as the page shows it: its element id, words and box.
using PageControl = tasks::MapFormControl;

struct StepMap {
  std::map<std::string, std::string> Intents;  // of fields, by element id
  std::map<std::string, std::string> Roles;    // of buttons, by element id: "apply", "next", "review" or "submit"
};

// Shared by all runs, from any thread. The file is read when it is first needed and written after every new answer;
// losing it costs nothing but new questions.
class FormMaps {
 public:
  struct Entry {
    List<std::string> Fields, Controls;  // in the form's order; empty where the service knew nothing
    Time At;
    static void fields(auto& self, auto&& field) {
      field("fields", self.Fields);
      field("controls", self.Controls);
      field("at", self.At);
    }
    bool operator==(const Entry&) const = default;
  };
  static constexpr size_t Most = 2000;  // then the oldest goes

  explicit FormMaps(files::fs::path file = {}) : file_(std::move(file)) {}  // without a file: memory only
  std::optional<Entry> Find(const std::string& key);
  void Put(const std::string& key, Entry entry);

 private:
  void load();
  const files::fs::path file_;
  std::mutex mutex_;
  bool loaded_ = false;
  std::map<std::string, Entry> entries_;
};

// The host of the run's tab, in lower case and without port; empty when it can't be told.
std::string PageHost(const Run& run);

// Where the form with this root, a selector, stands: a page may show it in a frame, whose address tells then whose it
// is. Several when its fields do.
Result<std::vector<std::string>> FormAddresses(const Run& run, std::string_view root);
// How many forms the page has left to the browser to send, which the guard held back.
int FormsHeldBack(const Run& run);
// Sends such a form, once the guard lets it.
Result<void> SendHeldForm(const Run& run, const browser::Element& form);

// At most 30 buttons and links that a person can see, those inside the form first. The root is a selector and may be
// empty. None when the page can't be read.
std::vector<PageControl> PageControls(const Run& run, std::string_view root);

// Whether only the service can tell what a field is for: its words gave no intent, and they are no question either.
bool Unclear(std::string_view intent, const answers::Control& control);

// What the fields and buttons of a step mean, from the file or from the service. `unclear` are the ids of the fields
// that nobody could classify; the service reads what stands near them too. Empty when nobody can be asked, and after a
// failure: then the next visit asks again.
StepMap MapStep(const Run& run, std::string_view heading, const std::vector<answers::Control>& fields,
                const std::vector<std::string>& unclear, const std::vector<PageControl>& controls);

}  // namespace quillon::forms
