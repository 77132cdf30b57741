#pragma once
// The document of a site description, as it is written.
//
// Texts called selector are CSS selectors. Patterns are regular expressions; those that are looked for in a page by the
// browser demand literal words and repeat nothing but white space at both ends. Limits of 0 ms mean the usual ones.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "adapters/versions.h"
#include "base/json.h"

namespace quillon::adapters {

inline const Error ErrInvalidRecipe{"apply: invalid recipe"};

struct RecipeMatch {
  std::vector<std::string> Hosts;        // these and the hosts under them
  std::vector<std::string> QueryParams;  // whose presence marks a posting that another site embeds
  static void fields(auto& self, auto&& field) {
    field("hosts", self.Hosts);
    field("queryParams", self.QueryParams, json::omitEmpty);
  }
};

struct RecipeApplicationPath {
  std::vector<std::string> Hosts;
  std::string Suffix;  // of the application page's path: "/apply"
  static void fields(auto& self, auto&& field) {
    field("hosts", self.Hosts);
    field("suffix", self.Suffix);
  }
};

struct RecipeNavigation {
  std::string Iframe;  // selector of the frame that holds the form
  std::optional<RecipeApplicationPath> ApplicationPath;
  static void fields(auto& self, auto&& field) {
    field("iframe", self.Iframe, json::omitEmpty);
    field("applicationPath", self.ApplicationPath, json::omitEmpty);
  }
};

struct RecipeOpener {
  std::string CSS;   // selector
  std::string Text;  // pattern of the visible text; may be empty
  static void fields(auto& self, auto&& field) {
    field("css", self.CSS);
    field("text", self.Text, json::omitEmpty);
  }
};

struct RecipeAutocomplete {
  std::string Input, Options;  // selectors of the box and of the suggestions that it opens
  static void fields(auto& self, auto&& field) {
    field("input", self.Input);
    field("options", self.Options);
  }
};

struct RecipeAfterFiles {
  std::vector<std::string> WaitSelectors;  // that must appear once an upload is done
  int64_t TimeoutMs = 0;
  static void fields(auto& self, auto&& field) {
    field("waitSelectors", self.WaitSelectors);
    field("timeoutMs", self.TimeoutMs, json::omitEmpty);
  }
};

struct RecipeWizard {
  std::vector<std::string> Next;     // selectors of the control that leads on
  std::string NextText, ReviewText;  // patterns of its text and of the last step's
  int64_t MaxSteps = 0;              // 0: the usual limit
  int64_t StepTimeoutMs = 0;
  static void fields(auto& self, auto&& field) {
    field("next", self.Next, json::omitEmpty);
    field("nextText", self.NextText, json::omitEmpty);
    field("reviewText", self.ReviewText, json::omitEmpty);
    field("maxSteps", self.MaxSteps, json::omitEmpty);
    field("stepTimeoutMs", self.StepTimeoutMs, json::omitEmpty);
  }
};

struct RecipeForm {
  std::vector<std::string> Roots;  // selectors of what holds the fields
  std::vector<RecipeOpener> Openers;
  std::string ChoiceButtons;  // selector of buttons that are choices
  std::vector<RecipeAutocomplete> Autocomplete;
  std::optional<RecipeAfterFiles> AfterFiles;
  bool KeepFilled = false;  // what holds a value keeps it unless there is an answer for just this field
  std::optional<RecipeWizard> Wizard;
  static void fields(auto& self, auto&& field) {
    field("roots", self.Roots, json::omitEmpty);
    field("openers", self.Openers, json::omitEmpty);
    field("choiceButtons", self.ChoiceButtons, json::omitEmpty);
    field("autocomplete", self.Autocomplete, json::omitEmpty);
    field("afterFiles", self.AfterFiles, json::omitEmpty);
    field("keepFilled", self.KeepFilled, json::omitEmpty);
    field("wizard", self.Wizard, json::omitEmpty);
  }
};

struct RecipeSubmit {
  std::vector<std::string> Buttons;     // selectors
  std::string ButtonText;               // pattern
  std::vector<std::string> Success;     // selectors of what proves that the application was received
  std::vector<std::string> SuccessURL;  // parts of the address that prove it
  std::string SuccessText;              // pattern of the text that proves it; compiled in Recipe::SuccessText
  std::string Errors;                   // selector of the site's own error messages
  int64_t TimeoutMs = 0;
  static void fields(auto& self, auto&& field) {
    field("buttons", self.Buttons, json::omitEmpty);
    field("buttonText", self.ButtonText, json::omitEmpty);
    field("success", self.Success, json::omitEmpty);
    field("successUrl", self.SuccessURL, json::omitEmpty);
    field("successText", self.SuccessText, json::omitEmpty);
    field("errors", self.Errors, json::omitEmpty);
    field("timeoutMs", self.TimeoutMs, json::omitEmpty);
  }
};

// When a variant is the one that the page shows: everything given must hold.
struct RecipeVariantWhen {
  std::string PathPrefix, PathSuffix;
  std::vector<std::string> Selectors;
  static void fields(auto& self, auto&& field) {
    field("pathPrefix", self.PathPrefix, json::omitEmpty);
    field("pathSuffix", self.PathSuffix, json::omitEmpty);
    field("selectors", self.Selectors, json::omitEmpty);
  }
  bool empty() const { return PathPrefix.empty() && PathSuffix.empty() && Selectors.empty(); }
};

struct RecipeVariant {
  std::string Name;
  bool Default = false;  // shown when no other is
  RecipeVariantWhen When;
  RecipeForm Form;
  RecipeSubmit Submit;
  static void fields(auto& self, auto&& field) {
    field("name", self.Name);
    field("default", self.Default, json::omitEmpty);
    field("when", self.When);
    field("form", self.Form);
    field("submit", self.Submit);
  }
};

struct RecipeFile {
  int64_t Schema = 0;
  std::string ID, Version, Variant, Source;
  RecipeMatch Match;
  RecipeNavigation Navigation;
  RecipeForm Form;  // both empty when there are variants
  RecipeSubmit Submit;
  bool AutoReady = false;  // good enough to apply without the user
  List<RecipeVariant> Variants;
  static void fields(auto& self, auto&& field) {
    field("schema", self.Schema);
    field("id", self.ID);
    field("version", self.Version);
    field("variant", self.Variant);
    field("source", self.Source);
    field("match", self.Match);
    field("navigation", self.Navigation);
    field("form", self.Form);
    field("submit", self.Submit);
    field("autoReady", self.AutoReady, json::omitEmpty);
    field("variants", self.Variants, json::omitEmpty);
  }
};

// Strict versions without build metadata.
Result<adapters::Version> ParseRecipeVersion(std::string_view text);
int CompareRecipeVersions(std::string_view a, std::string_view b);  // byte by byte when one can't be read

}  // namespace quillon::adapters
