#include "answers/another_entry_internal.h"
#include "answers/entry_kinds.h"
#include "answers/numbers_internal.h"
#include "answers/options_internal.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/text.h"

namespace quillon::answers {
namespace {

// "Another job", in a question that asks for one more.
std::string thingAsked(std::string_view question) {
  static const Pattern more(
      R"((?i)\b(?:add|enter|include|adicionar|incluir|informar|cadastrar|a[ñn]adir|agregar|incluir|registrar)\s+)"
      R"((?:another|an? (?:other|further)|outr[oa]|mais uma?|otr[oa]|una? m[áa]s)\s+([^?(]+?)\s*[?(])");
  const auto found = more.find(question);
  return found ? std::string((*found)[1]) : "";
}

// "You have added 2 jobs"
std::optional<size_t> countAdded(std::string_view heading) {
  static const Pattern number("(?i)\\b(" + anyNumber() + ")\\b");
  const std::vector<Match> found = number.findAll(heading);
  if (found.size() != 1) return std::nullopt;
  const std::string named = text::lower(found[0][1]);
  return size_t(text::integer(named).value_or(numberNamed(named)));
}

}  // namespace

std::string hasAnother(const Asked& asked) {
  const std::string thing = isYesOrNo(Labels(asked.control.Options)) ? thingAsked(asked.question) : "";
  const auto own = EntriesNamed(thing);
  const auto added = countAdded(fmt::format("{} {}", asked.control.Heading, asked.control.Help));
  return own && added ? (*added < EntriesOf(*own, asked.profile()).size() ? "Yes" : "No") : "";
}

}  // namespace quillon::answers
