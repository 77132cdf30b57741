#pragma once
// Asks the service about unknown forms: which answer a field wants, and what a button does. It is asked once for each
// form, and its answers are kept in a file.
#include <map>
#include <mutex>

#include "base/files.h"
#include "forms/run.h"

namespace quillon::forms {

// A button or a link: its element id, text and position.
using PageControl = tasks::MapFormControl;

struct StepMap {
  std::map<std::string, std::string> Intents;  // of fields, by element id
  std::map<std::string, std::string> Roles;    // of buttons, by element id: "apply", "next", "review" or "submit"
};

// Shared by all runs and usable from any thread. The file is read when it is first needed, and written after every new
// answer. If it is lost, the service is asked again.
class FormMaps {
 public:
  struct Entry {
    List<std::string> Fields, Controls;  // in the form's order; empty where the service had no answer
    Time At;
    static void fields(auto& self, auto&& field) {
      field("fields", self.Fields);
      field("controls", self.Controls);
      field("at", self.At);
    }
    bool operator==(const Entry&) const = default;
  };
  static constexpr size_t Most = 2000;  // when there are more, the oldest one is deleted

  explicit FormMaps(files::fs::path file = {}) : file_(std::move(file)) {}  // without a file nothing is saved
  std::optional<Entry> Find(const std::string& key);
  void Put(const std::string& key, Entry entry);

 private:
  void load();
  const files::fs::path file_;
  std::mutex mutex_;
  bool loaded_ = false;
  std::map<std::string, Entry> entries_;
};

// The host of the run's tab, in lower case and without the port; empty when it can't be found out.
std::string PageHost(const Run& run);

// The addresses of the documents in which a form's fields stand. A form in a frame may belong to another company than
// its page.
Result<std::vector<std::string>> FormAddresses(const Run& run, std::string_view root);
// How many times the page has left it to the browser to send a form, and the guard has prevented it.
int FormsHeldBack(const Run& run);
// Sends such a form, after the guard has allowed it.
Result<void> SendHeldForm(const Run& run, const browser::Element& form);

// At most 30 visible buttons and links, those inside the form first. `root` is a selector and may be empty. Empty when
// the page can't be read.
std::vector<PageControl> PageControls(const Run& run, std::string_view root);

// Whether only the service can tell what a field is for, because its text is neither a known question nor a full one.
bool Unclear(std::string_view intent, const answers::Control& control);

// What the fields and buttons of a step mean, from the file or from the service. `unclear` are the ids of fields that
// no rule has understood; for these the service also gets the text nearby. Empty when nobody can be asked or the
// request has failed; then the next visit asks again.
StepMap MapStep(const Run& run, std::string_view heading, const std::vector<answers::Control>& fields,
                const std::vector<std::string>& unclear, const std::vector<PageControl>& controls);

}  // namespace quillon::forms
