/*
 * Walks a JSON document before it is decoded and refuses one that could be read in two ways.
 * Checks on the whole text come first, then a recursive walk hands each value the schema that
 * belongs to it. The walk shares one reader and one slot for the first failure, and recording a
 * failure also stops the reader. Whether a value fits its field is left to the decoder.
 */
#include "adapters/strict_json.h"

#include "base/text.h"

namespace quillon::adapters::detail {
namespace {

constexpr int maxDepth = 64;

std::string folded(std::string_view key) {
  std::string out(key);
  // ASCII letters are enough, since other keys are refused before they get here. Setting bit 0x20
  // turns 'A' (0x41) into 'a' (0x61).
  for (char& c : out)
    if (c >= 'A' && c <= 'Z') c = char(c | 0x20);
  return out;
}

class Structure {
 public:
  explicit Structure(std::string_view document) : reader_(document) {}

  Result<void> check(const Schema* schema) {
    value(0, schema);
    // This must come before the reader's own failure: refuse leaves an empty syntax failure there,
    // which would hide the reason.
    if (failure_) return fail(*failure_);
    if (reader_.syntaxFailure()) return fail(*reader_.syntaxFailure());
    if (reader_.atEnd()) return {};
    const json::Kind next = reader_.kind();
    // Reading a scalar tells a malformed rest from a second value.
    if (next != json::Kind::array && next != json::Kind::object) reader_.skip();
    if (reader_.syntaxFailure()) return fail("document contains trailing data: {}", *reader_.syntaxFailure());
    return fail("document contains a trailing JSON value");
  }

 private:
  void refuse(Error error) {
    if (!failure_) failure_ = std::move(error);
    reader_.syntaxError("");  // nothing more is read
  }

  void value(int depth, const Schema* schema) {
    // Scalars count too: under one key, 64 nested arrays pass when the innermost is empty, but a 1
    // inside it is at depth 65.
    if (depth > maxDepth) return refuse(errorf("document nesting exceeds {} levels", maxDepth));
    switch (reader_.kind()) {
      case json::Kind::array: {
        // When the kinds don't match, the entries go on without a schema; duplicates, key
        // characters and depth are still checked.
        const Schema* entry = schema && schema->kind == Schema::list ? schema->inner : nullptr;
        return reader_.readArray([&] { value(depth + 1, entry); });
      }
      case json::Kind::object: return members(depth, schema);
      default: reader_.skip();
    }
  }

  void members(int depth, const Schema* schema) {
    std::unordered_set<std::string> seen;
    reader_.readObject([&](std::string_view key) {
      if (!std::ranges::all_of(key, [](char c) { return c >= 0x20 && c <= 0x7e; }))
        return refuse(errorf("JSON object key {} must be printable ASCII", text::quoted(key)));
      // Comes before the name check, so "ID" after "id" is called a duplicate and not a wrong
      // name.
      if (!seen.insert(folded(key)).second)
        return refuse(errorf("duplicate JSON object key {} (keys are compared case-insensitively)", text::quoted(key)));
      const Schema* inner = nullptr;
      if (schema && schema->kind == Schema::map) {
        inner = schema->inner;
      } else if (schema && schema->kind == Schema::record) {
        const auto member = std::ranges::find(schema->members, key, &Schema::Member::key);
        if (member == schema->members.end())
          return refuse(errorf("JSON object key {} is not an exact field name", text::quoted(key)));
        inner = member->schema;
      }
      value(depth + 1, inner);
    });
  }

  json::Reader reader_;
  std::optional<Error> failure_;
};

}  // namespace

Result<void> checkStructure(std::string_view document, size_t most, const Schema* schema) {
  if (document.empty()) return fail("document is empty");
  if (document.size() > most) return fail("document is {} bytes; the maximum is {}", document.size(), most);
  if (!text::valid(document)) return fail("document is not valid UTF-8");
  return Structure(document).check(schema);
}

}  // namespace quillon::adapters::detail
