/*
 * Decides whether a decoded recipe is acceptable and says what is wrong with the first part that
 * isn't. ValidateRecipe walks the document from its names and hosts down to its forms, either the
 * top-level one or those of the variants, and ends with the extra rules for sites with a flow of
 * their own. Small checks return an Error through invalid, and TRY passes it up at once, so later
 * checks can rely on earlier ones. CompileTextPattern serves the checks here and also LoadRecipe,
 * which keeps the compiled result.
 */
#include "adapters/application_sites.h"
#include "adapters/pattern_shape_internal.h"
#include "adapters/recipe_rules_internal.h"
#include "base/text.h"

namespace quillon::adapters {
namespace {

using Shape = PatternShape;

constexpr size_t maxHosts = 16, maxVariants = 16, maxRoots = 16, maxOpeners = 24, maxAutocomplete = 16,
                 maxWaitSelectors = 8, maxNext = 16, maxButtons = 24, maxEvidence = 16, maxWhenSelectors = 8,
                 maxSelector = 512, maxPattern = 1024, maxSuccessURL = 2048;
constexpr int64_t maxTimeoutMs = 300000, maxSteps = 64;
// maxNodes and maxOptional are totals for one whole pattern, not limits per level of nesting.
constexpr int minAddressLetters = 4, minSuccessLetters = 8, maxNodes = 128, maxOptional = 4;

// Puts ErrInvalidRecipe in front of the message, which is how failures found here keep the promise
// made at LoadRecipe.
template <class... Args>
std::unexpected<Error> invalid(fmt::format_string<const Args&...> format, const Args&... args) {
  return fail("{}: {}", ErrInvalidRecipe, fmt::format(format, args...));
}

// ---- names and addresses ------------------------------------------------------------------------------------------

bool validName(std::string_view name, size_t most) {
  static const Pattern safe("^[a-z0-9][a-z0-9._-]*$");
  return !name.empty() && name.size() <= most && safe.matches(name);
}

// A label has 1 to 63 characters (1 + 61 + 1) and neither starts nor ends with a hyphen. The last
// group must occur at least once, so "example.com" passes while "localhost" fails, as do capitals,
// ports and a trailing dot.
bool validHost(std::string_view host) {
  static const Pattern bare(R"(^[a-z0-9](?:[a-z0-9-]{0,61}[a-z0-9])?(?:\.[a-z0-9](?:[a-z0-9-]{0,61}[a-z0-9])?)+$)");
  return !host.empty() && host.size() <= 253 && bare.matches(host);
}

bool validSuffix(std::string_view path) {
  using namespace std::string_view_literals;
  // The sv literal carries its length, so the leading NUL belongs to the refused characters. As a
  // plain C string the set would end at that NUL and refuse nothing.
  return path.starts_with('/') && path.size() <= 128 && path.find_first_of("\0\r\n?#"sv) == path.npos &&
         !text::contains(path, "://");
}

Result<void> validateHosts(std::string_view field, const std::vector<std::string>& hosts) {
  if (hosts.empty()) return invalid("{} is empty", field);
  if (hosts.size() > maxHosts) return invalid("{} has {} entries (max {})", field, hosts.size(), maxHosts);
  for (const auto& host : hosts)
    if (!validHost(host)) return invalid("{} entry {} is not a safe bare host", field, text::quoted(host));
  return {};
}

// 0 passes because it stands for the usual limit; the upper bound is five minutes.
Result<void> validateTimeout(std::string_view field, int64_t milliseconds) {
  if (milliseconds >= 0 && milliseconds <= maxTimeoutMs) return {};
  return invalid("{} {} is out of bounds (0..{})", field, milliseconds, maxTimeoutMs);
}

// ---- selectors ----------------------------------------------------------------------------------------------------

Result<void> validateSelector(std::string_view field, std::string_view selector) {
  if (selector.empty()) return invalid("{} is empty", field);
  if (selector.size() > maxSelector) return invalid("{} is {} bytes (max {})", field, selector.size(), maxSelector);
  // Compared in small letters so that "JavaScript:" is found as well.
  const std::string small = text::lower(selector);
  // The NUL needs its explicit length: without it the fragment would be an empty text, which every
  // selector contains.
  for (const auto fragment : {std::string_view("\0", 1), std::string_view("javascript:"), std::string_view("<script"),
                              std::string_view("expression("), std::string_view("behavior:")})
    if (text::contains(small, fragment)) return invalid("{} contains {}", field, text::quoted(fragment));
  // Goes by characters, not bytes: the UTF-8 form of "À" is C3 80, and its second byte alone would
  // look like a control character.
  for (const char32_t c : text::runes(selector))
    if (c < 0x20 || (c >= 0x7f && c <= 0x9f)) return invalid("{} contains a control character", field);
  return {};
}

// Walks over a selector and calls `plain` with each character that stands in no quotes, and how many round and square
// brackets are open there.
template <class Plain>
void outsideQuotes(std::string_view selector, Plain plain) {
  // A quote is closed only by the same sign that opened it, so an apostrophe inside double quotes
  // changes nothing. Brackets inside quotes are not counted.
  char quote = 0;
  int round = 0, square = 0;
  for (size_t i = 0; i < selector.size(); ++i) {
    const char c = selector[i];
    if (quote) {
      if (c == quote) quote = 0;
      continue;
    }
    if (c == '"' || c == '\'') {
      quote = c;
      continue;
    }
    if (c == '(') ++round;
    if (c == ')') --round;
    if (c == '[') ++square;
    if (c == ']') --square;
    // The counts are updated first, so an opening bracket is reported as already inside itself:
    // "(" comes with round 1 and its ")" with round 0.
    plain(i, round, square);
  }
}

// Splits at commas outside quotes and brackets: `:is(a, b), [x="1,2"]` gives two members. The
// members are views into the argument and must not outlive it. An empty member is kept, as in
// "a,", and validateEvidenceSelector then refuses it for naming nothing.
std::vector<std::string_view> splitSelectorList(std::string_view selectors) {
  std::vector<std::string_view> members;
  size_t from = 0;
  outsideQuotes(selectors, [&](size_t at, int round, int square) {
    if (selectors[at] != ',' || round != 0 || square != 0) return;
    members.push_back(text::trim(selectors.substr(from, at - from)));
    from = at + 1;
  });
  members.push_back(text::trim(selectors.substr(from)));
  return members;
}

// What proves that an application was received must name an id, a class or an attribute.
Result<void> validateEvidenceSelector(std::string_view field, std::string_view selector) {
  // A selector list matches as soon as one member does, so the weakest member decides: "#done,
  // div" is refused because of "div".
  for (const auto member : splitSelectorList(selector)) {
    bool specific = false;
    // Signs inside round brackets don't count, so "div:not(.x)" is still a bare tag. The square
    // depth is left out on purpose, because "[" itself arrives with square 1.
    outsideQuotes(member, [&](size_t at, int round, int) {
      specific |= round == 0 && (member[at] == '#' || member[at] == '.' || member[at] == '[');
    });
    if (!specific)
      return invalid(
          "{} entry {} is a bare tag or universal selector; confirmation evidence must name an id, class or attribute",
          field, text::quoted(text::firstCharacters(member, 60)));
  }
  return {};
}

Result<void> validateSelectors(std::string_view field, const std::vector<std::string>& selectors) {
  for (const auto& selector : selectors) TRY(validateSelector(field, selector));
  return {};
}

// ---- patterns -----------------------------------------------------------------------------------------------------

// Judges a pattern that the browser will look for in a page.
struct BrowserPattern {
  std::string_view field;
  // Running totals over the whole recursion, so a new BrowserPattern is needed for each pattern.
  int nodes = 0, optional = 0;

  // Whether every matching text has a character that is no white space.
  Result<bool> requiresText(const Shape& shape) {
    // Counted before going deeper, which also limits how deep the recursion gets.
    if (++nodes > maxNodes) return invalid("{} is too complex", field);
    switch (shape.kind) {
      // Refused at any depth. The white space allowed at both ends has been cut off by
      // validateBrowserPattern before the shape gets here.
      case Shape::anyNumber:
      case Shape::some:
      case Shape::counted:
        return invalid("{} contains unsupported repetition; only optional outer whitespace may repeat", field);
      case Shape::maybe:
        if (++optional > maxOptional) return invalid("{} has too many optional branches", field);
        // The part is visited for its own violations, but its answer is dropped: what may be left
        // out can't be required.
        TRY(requiresText(shape.parts.front()));
        return false;
      // An empty literal gives false too, since all_of holds for no characters.
      case Shape::literal: return !std::ranges::all_of(shape.text, text::isSpace);
      case Shape::choice: {
        // A text may match through whichever alternative is weakest, so each must require
        // something. &= doesn't stop at the first false, so a forbidden repetition in a later
        // alternative is still reported.
        bool all = true;
        for (const Shape& part : shape.parts) all &= TRY(requiresText(part));
        return all;
      }
      default: {
        // One part that requires text is enough, since the parts of a sequence must all match. A
        // node without parts gives false, so a character set doesn't count as literal text.
        bool any = false;
        for (const Shape& part : shape.parts) any |= TRY(requiresText(part));
        return any;
      }
    }
  }
};

Result<void> validateBrowserPattern(std::string_view field, std::string_view pattern) {
  // Compiles the pattern as written first. An empty one comes back as no pattern and passes, so
  // callers can hand over optional fields unchecked.
  const auto compiled = TRY(CompileTextPattern(field, pattern));
  if (!compiled) return {};
  if (compiled->matches("")) return invalid("{} can match empty text", field);
  // Leaves "apply" of `^\s*apply\s*$`, so that the ban on repetition applies to what lies between.
  const auto inner = text::withoutSuffix(text::withoutPrefix(pattern, R"(^\s*)"), R"(\s*$)");
  // ShapeOf needs a pattern that compiles, and the cut can break one: `a\\s*$` ends in an escaped
  // backslash and s*, but loses `\s*$` and is left as `a\`.
  if (const auto rest = Pattern::parse(inner); !rest) return invalid("{}: {}", field, rest.error());
  if (!TRY((BrowserPattern{field}.requiresText(ShapeOf(inner)))))
    return invalid("{} must require literal non-whitespace text", field);
  return {};
}

// Counts characters rather than bytes, so an accented letter is one.
int64_t alnumCount(std::string_view text) {
  return std::ranges::count_if(text::runes(text), [](char32_t c) { return text::isLetter(c) || text::isDigit(c); });
}

// ---- the parts of a document --------------------------------------------------------------------------------------

Result<void> validateForm(const RecipeForm& form) {
  // Roots must be given in every form, while the lists of openers, autocomplete pairs and next
  // controls may be empty.
  if (form.Roots.empty() || form.Roots.size() > maxRoots)
    return invalid("form.roots has {} entries (want 1..{})", form.Roots.size(), maxRoots);
  TRY(validateSelectors("form.roots", form.Roots));
  if (form.Openers.size() > maxOpeners)
    return invalid("form.openers has {} entries (max {})", form.Openers.size(), maxOpeners);
  for (const auto& opener : form.Openers) {
    TRY(validateSelector("form.openers.css", opener.CSS));
    TRY(validateBrowserPattern("form.openers.text", opener.Text));
  }
  // Skipped when empty, because validateSelector takes an empty selector for an error.
  if (!form.ChoiceButtons.empty()) TRY(validateSelector("form.choiceButtons", form.ChoiceButtons));
  if (form.Autocomplete.size() > maxAutocomplete)
    return invalid("form.autocomplete has {} entries (max {})", form.Autocomplete.size(), maxAutocomplete);
  for (const auto& pair : form.Autocomplete) {
    TRY(validateSelector("form.autocomplete.input", pair.Input));
    TRY(validateSelector("form.autocomplete.options", pair.Options));
  }
  if (const auto& files = form.AfterFiles) {
    // The whole block may be missing, but once it is there it must name something to wait for.
    if (files->WaitSelectors.empty() || files->WaitSelectors.size() > maxWaitSelectors)
      return invalid("form.afterFiles.waitSelectors has {} entries (want 1..{})", files->WaitSelectors.size(),
                     maxWaitSelectors);
    TRY(validateSelectors("form.afterFiles.waitSelectors", files->WaitSelectors));
    TRY(validateTimeout("form.afterFiles.timeoutMs", files->TimeoutMs));
  }
  if (const auto& wizard = form.Wizard) {
    if (wizard->Next.size() > maxNext)
      return invalid("form.wizard.next has {} entries (max {})", wizard->Next.size(), maxNext);
    TRY(validateSelectors("form.wizard.next", wizard->Next));
    TRY(validateBrowserPattern("form.wizard.nextText", wizard->NextText));
    TRY(validateBrowserPattern("form.wizard.reviewText", wizard->ReviewText));
    // 0 passes and stands for the usual limit.
    if (wizard->MaxSteps < 0 || wizard->MaxSteps > maxSteps)
      return invalid("form.wizard.maxSteps {} is out of bounds", wizard->MaxSteps);
    TRY(validateTimeout("form.wizard.stepTimeoutMs", wizard->StepTimeoutMs));
  }
  return {};
}

// Doesn't apply the browser rules, so repetition is allowed here. What counts instead is how much
// literal text a match guarantees.
Result<void> validateSuccessText(std::string_view pattern) {
  const auto compiled = TRY(CompileTextPattern("submit.successText", pattern));
  if (!compiled) return {};
  if (compiled->matches(""))
    return invalid("submit.successText can match an empty page; confirmation evidence must be specific");
  // The shortest alternative decides: "application received|thanks" guarantees just the 6 letters
  // of "thanks" and is refused, since 8 are wanted. ShapeOf may be called because the pattern has
  // compiled above.
  if (MinLiteralRunes(ShapeOf(pattern)) < minSuccessLetters)
    return invalid("submit.successText must require at least {} literal characters in every alternative",
                   minSuccessLetters);
  return {};
}

Result<void> validateSubmit(const RecipeSubmit& submit) {
  if (submit.Buttons.size() > maxButtons)
    return invalid("submit.buttons has {} entries (max {})", submit.Buttons.size(), maxButtons);
  TRY(validateSelectors("submit.buttons", submit.Buttons));
  TRY(validateBrowserPattern("submit.buttonText", submit.ButtonText));
  if (submit.Success.size() > maxEvidence)
    return invalid("submit.success has {} entries (max {})", submit.Success.size(), maxEvidence);
  // Proof has to pass both checks: the general one for form and size, then the one that asks for
  // an id, class or attribute.
  for (const auto& selector : submit.Success) {
    TRY(validateSelector("submit.success", selector));
    TRY(validateEvidenceSelector("submit.success", selector));
  }
  if (submit.SuccessURL.size() > maxEvidence)
    return invalid("submit.successUrl has {} entries (max {})", submit.SuccessURL.size(), maxEvidence);
  for (const auto& part : submit.SuccessURL) {
    // Trimmed and shortened for the message alone; the checks below look at the part as it was
    // given.
    const std::string shown = text::quoted(text::firstCharacters(text::trim(part), 40));
    if (part.empty() || part.size() > maxSuccessURL)
      return invalid("submit.successUrl entry {} is empty or too long", shown);
    // Punctuation doesn't count: "/ok" has 2 letters and fails, "/thanks" has 6 and passes.
    if (alnumCount(part) < minAddressLetters)
      return invalid("submit.successUrl entry {} is too unspecific (at least {} letters or digits)", shown,
                     minAddressLetters);
  }
  TRY(validateSuccessText(submit.SuccessText));
  if (!submit.Errors.empty()) TRY(validateSelector("submit.errors", submit.Errors));
  // Buttons and their text can stand in for one another, and so can the three kinds of proof
  // below, but one of each group must be there. Without proof there would be nothing to tell a
  // received application by.
  if (submit.Buttons.empty() && submit.ButtonText.empty()) return invalid("submit needs buttons or buttonText");
  if (submit.Success.empty() && submit.SuccessURL.empty() && submit.SuccessText.empty())
    return invalid("submit needs confirmation evidence (success, successUrl or successText)");
  return validateTimeout("submit.timeoutMs", submit.TimeoutMs);
}

Result<void> validateVariantWhen(size_t index, const std::string& name, const RecipeVariantWhen& when) {
  // The prefix follows the same rules as a suffix, so both must begin with "/" and contain neither
  // a query nor a fragment.
  if (!when.PathPrefix.empty() && !validSuffix(when.PathPrefix))
    return invalid("variants[{}] {} when.pathPrefix {} is invalid", index, text::quoted(name),
                   text::quoted(when.PathPrefix));
  if (!when.PathSuffix.empty() && !validSuffix(when.PathSuffix))
    return invalid("variants[{}] {} when.pathSuffix {} is invalid", index, text::quoted(name),
                   text::quoted(when.PathSuffix));
  if (when.Selectors.size() > maxWhenSelectors)
    return invalid("variants[{}] {} when.selectors has {} entries (max {})", index, text::quoted(name),
                   when.Selectors.size(), maxWhenSelectors);
  // Holds views into when.Selectors, which stays unchanged during the loop. Texts are compared
  // exactly, so a different spelling of the same selector is no duplicate.
  std::set<std::string_view> seen;
  for (const auto& selector : when.Selectors) {
    TRY(validateSelector("variants[" + name + "].when.selectors", selector));
    if (!seen.insert(selector).second)
      return invalid("variants[{}] {} when.selectors duplicates {}", index, text::quoted(name), text::quoted(selector));
  }
  return {};
}

// Equal for conditions that hold on the same pages.
std::vector<std::string> whenKey(const RecipeVariantWhen& when) {
  // Sorts a copy, so the order of the selectors makes no difference. The two path parts go in
  // front after sorting and keep fixed places: a prefix "/a" gives {"/a", ""}, a suffix "/a" gives
  // {"", "/a"}.
  std::vector<std::string> key = when.Selectors;
  std::ranges::sort(key);
  key.insert(key.begin(), {when.PathPrefix, when.PathSuffix});
  return key;
}

// Checks the variants in order and stops at the first fault. Names must be unique, and so must
// conditions, as two variants with equal conditions could not be told apart on a page. Having no
// default is allowed; more than one is not.
Result<void> validateVariants(const std::vector<RecipeVariant>& variants) {
  static const Pattern variantName("^[a-z][a-z0-9_-]{0,63}$");
  if (variants.empty() || variants.size() > maxVariants)
    return invalid("variants has {} entries (want 1..{})", variants.size(), maxVariants);
  std::set<std::string_view> names;
  std::map<std::vector<std::string>, std::string_view> conditions;
  int defaults = 0;
  for (size_t i = 0; i < variants.size(); ++i) {
    const RecipeVariant& variant = variants[i];
    const std::string name = text::quoted(variant.Name);
    if (!variantName.matches(variant.Name))
      return invalid("variants[{}].name {} is not a safe catalog variant name", i, name);
    if (!names.insert(variant.Name).second) return invalid("variants[{}].name {} is duplicated", i, name);
    if (variant.Default) {
      if (!variant.When.empty())
        return invalid("variants[{}] {} is default and must not also declare when conditions", i, name);
      ++defaults;
    } else {
      if (variant.When.empty()) return invalid("variants[{}] {} needs when conditions (or default: true)", i, name);
      // try_emplace leaves an existing entry alone, so on a clash `earlier` still holds the name
      // of the variant that came first.
      const auto [earlier, fresh] = conditions.try_emplace(whenKey(variant.When), variant.Name);
      if (!fresh)
        return invalid("variants[{}] {} duplicates the routing conditions of {}", i, name,
                       text::quoted(earlier->second));
    }
    TRY(validateVariantWhen(i, variant.Name, variant.When));
    // Wrapped rather than passed on with TRY, because validateForm speaks of "form.roots" without
    // knowing which variant it belongs to.
    if (const auto form = validateForm(variant.Form); !form)
      return invalid("variants[{}] {} form: {}", i, name, form.error());
    if (const auto submit = validateSubmit(variant.Submit); !submit)
      return invalid("variants[{}] {} submit: {}", i, name, submit.error());
  }
  if (defaults > 1) return invalid("variants has {} default entries (max 1)", defaults);
  return {};
}

// Sites with a flow of their own: the program itself reaches and steps through their forms, and a recipe only adds to
// what it knows.
Result<void> validateNative(const RecipeFile& recipe) {
  const ApplicationSite* site = FindApplicationSite(recipe.ID);
  // Sites that are unknown or have no CheckForm are bound by the general rules alone.
  if (!site || !site->CheckForm) return {};
  if (!recipe.Navigation.Iframe.empty() || recipe.Navigation.ApplicationPath)
    return invalid("native-flow recipes use mandatory host-owned navigation");
  // Pointers into the recipe, collected so that the rules below treat variants and a single form
  // alike. The top-level form is left out when there are variants, as it is empty then.
  std::vector<const RecipeForm*> forms;
  for (const auto& variant : recipe.Variants) forms.push_back(&variant.Form);
  if (!recipe.Variants.present()) forms.push_back(&recipe.Form);
  for (const RecipeForm* form : forms) {
    if (!form->Openers.empty()) return invalid("native-flow recipes use mandatory host-owned openers");
    if (form->Wizard && !form->Wizard->ReviewText.empty())
      return invalid("native-flow recipes use mandatory native review classification");
  }
  // A loop of its own, so that CheckForm runs after every form has passed the common rules.
  for (const RecipeForm* form : forms) TRY(site->CheckForm(recipe, *form));
  return {};
}

// Must name every field of RecipeForm: one that is left out could be set beside variants without
// being noticed.
bool isEmpty(const RecipeForm& form) {
  return form.Roots.empty() && form.Openers.empty() && form.ChoiceButtons.empty() && form.Autocomplete.empty() &&
         !form.AfterFiles && !form.KeepFilled && !form.Wizard;
}
// The same holds here for the fields of RecipeSubmit.
bool isEmpty(const RecipeSubmit& submit) {
  return submit.Buttons.empty() && submit.ButtonText.empty() && submit.Success.empty() && submit.SuccessURL.empty() &&
         submit.SuccessText.empty() && submit.Errors.empty() && submit.TimeoutMs == 0;
}

}  // namespace

Result<std::optional<Pattern>> CompileTextPattern(std::string_view field, std::string_view pattern) {
  // No pattern is different from an empty one, which would match every text.
  if (pattern.empty()) return std::nullopt;
  if (pattern.size() > maxPattern) return invalid("{} pattern is {} bytes (max {})", field, pattern.size(), maxPattern);
  auto compiled = Pattern::parse(pattern);
  if (!compiled) return invalid("{}: {}", field, compiled.error());
  return std::optional(*std::move(compiled));
}

// The order matters in two places: the version and names are settled before any form is looked at,
// and validateNative comes last so that CheckForm sees a recipe that already keeps the general
// rules.
Result<void> ValidateRecipe(const RecipeFile& recipe) {
  static const Pattern queryParameter("^[a-z0-9_]{1,32}$");
  if (recipe.Schema != 1) return invalid("unsupported schema {} (want {})", recipe.Schema, 1);
  if (!validName(recipe.ID, 128)) return invalid("id {} is not a safe adapter ID", text::quoted(recipe.ID));
  if (!validName(recipe.Variant, 64)) return invalid("variant {} is not a safe variant", text::quoted(recipe.Variant));
  // Called for its failure; the parsed version itself is not kept.
  TRY(ParseRecipeVersion(recipe.Version));
  if (!validName(recipe.Source, 64)) return invalid("source {} is not a safe source", text::quoted(recipe.Source));
  TRY(validateHosts("match.hosts", recipe.Match.Hosts));
  if (recipe.Match.QueryParams.size() > maxHosts)
    return invalid("match.queryParams has {} entries (max {})", recipe.Match.QueryParams.size(), maxHosts);
  for (const auto& parameter : recipe.Match.QueryParams)
    if (!queryParameter.matches(parameter))
      return invalid("match.queryParams entry {} is not a safe query parameter", text::quoted(parameter));
  if (!recipe.Navigation.Iframe.empty()) TRY(validateSelector("navigation.iframe", recipe.Navigation.Iframe));
  if (const auto& path = recipe.Navigation.ApplicationPath) {
    TRY(validateHosts("navigation.applicationPath.hosts", path->Hosts));
    if (!validSuffix(path->Suffix))
      return invalid("navigation.applicationPath.suffix {} is invalid", text::quoted(path->Suffix));
  }
  // present() decides here, not the number of entries; validateVariants refuses a list without
  // any.
  if (recipe.Variants.present()) {
    // LoadRecipe compiles the top-level text as well as those of the variants, so allowing both
    // would leave two answers to what proves success.
    if (!isEmpty(recipe.Form) || !isEmpty(recipe.Submit))
      return invalid("a multi-variant recipe must declare form and submit inside each variant, not at the top level");
    TRY(validateVariants(recipe.Variants));
  } else {
    TRY(validateForm(recipe.Form));
    TRY(validateSubmit(recipe.Submit));
  }
  return validateNative(recipe);
}

}  // namespace quillon::adapters
