#pragma once
// The language that the program speaks: the user's choice, else the computer's, else the one that the page shows.
#include "app/preferences.h"

namespace quillon::app {

void InitLanguage(const Preferences& preferences);

// These answer at any time, also while the program starts or ends.
class Language {
 public:
  explicit Language(app::Preferences& preferences) : preferences_(preferences) {}
  std::string GetLanguage();  // the user's choice, or empty
  Result<void> SetLanguage(std::string language);
  void UseLanguage(std::string language);  // what the page shows; counts only while the user hasn't chosen

 private:
  Preferences& preferences_;
};

}  // namespace quillon::app
