// Reads the fields of a request: forms in both encodings, and JSON at any depth.
#include "base/json.h"
#include "base/text.h"
#include "base/url.h"
#include "guard/expected_answers.h"

namespace quillon::guard {
namespace {

// Pieces beyond the first 5000 aren't kept, and walk stops at paths of more than 12 steps, which
// also bounds its recursion.
constexpr size_t MostPieces = 5000, MostDepth = 12;

// "job[answers][0][text]" and "job.answers.0.text" are four steps.
std::vector<std::string> steps(std::string_view name) {
  std::vector<std::string> path;
  for (const auto part :
       text::splitWhere(name, [](char32_t rune) { return rune == '[' || rune == ']' || rune == '.'; }))
    path.emplace_back(part);
  return path;
}

// Looks only at the outer signs, so parsing must still confirm it: "[draft]" passes here, fails in
// json::read and is then kept by add as plain text.
bool isJson(std::string_view text) {
  text = text::trim(text);
  return text.size() > 1 &&
         ((text.front() == '{' && text.back() == '}') || (text.front() == '[' && text.back() == ']'));
}

// walk takes JSON apart and gives its plain values to add, and add gives a text that is itself
// JSON back to walk. Both write into the caller's Content, which must outlive this object.
class Reading {
 public:
  explicit Reading(Content& content) : content(content) {}

  void add(std::vector<std::string> path, std::string value) {
    // Some pages put the whole application as JSON into one field.
    if (path.size() < MostDepth && isJson(value))
      if (const auto inside = json::read<json::Value>(value)) return walk(path, *inside);
    // Once set, the mark stays. Only the first 100 bytes are searched, because a data URL names
    // its encoding before the contents. The value is still kept as a piece.
    content.HoldsFile |= value.starts_with("data:") && text::contains(value.substr(0, 100), ";base64,");
    if (content.Pieces.size() < MostPieces) content.Pieces.push_back({std::move(path), std::move(value)});
  }

  void walk(const std::vector<std::string>& path, const json::Value& value) {
    if (path.size() > MostDepth) return;
    switch (value.kind()) {
      case json::Kind::object: return object(path, value);
      case json::Kind::array:
        for (const auto& item : value.items()) {
          // Plain items share the path of their array, so {"skills": ["a", "b"]} gives "skills"
          // twice. Objects and arrays get the step "0" whatever their position, so the same field
          // has one path in each of them.
          const bool plain = item.kind() != json::Kind::object && item.kind() != json::Kind::array;
          walk(plain ? path : below(path, "0"), item);
        }
        return;
      case json::Kind::string: return add(path, std::string(value.string()));
      case json::Kind::number: return add(path, std::string(value.number()));
      case json::Kind::boolean: return add(path, value.boolean() ? "true" : "false");
      default: return;
    }
  }

 private:
  static std::vector<std::string> below(std::vector<std::string> path, std::string_view step) {
    path.emplace_back(step);
    return path;
  }
  // In {"question": "phone", "value": "…"} one member names the field and another one holds its value.
  void object(const std::vector<std::string>& path, const json::Value& value) {
    static constexpr std::string_view values[] = {"value", "values",  "answer",  "response",
                                                  "text",  "content", "selected"};
    const json::Value* answer = nullptr;
    // The first name in the list that isn't null wins, so "value" goes before "text".
    for (const auto name : values)
      if (!answer && !value[name].isNull()) answer = &value[name];
    for (size_t i = 0; i < value.keys().size(); ++i) {
      const json::Value& item = value.items()[i];
      // The example gives three pieces: "phone" with the value, then "question" and "value" as
      // they stand. The answer is recognised by its address, not its text, since another member
      // may hold the same text.
      if (answer && &item != answer && item.kind() == json::Kind::string && !item.string().empty())
        walk({std::string(item.string())}, *answer);
      walk(below(path, value.keys()[i]), item);
    }
  }
  Content& content;
};

// A parameter from the header of a form's part: "resume" for name="resume".
std::string_view parameter(std::string_view head, std::string_view name) {
  // The "; " before the name keeps "name" from matching inside "filename".
  const auto after = text::cut(head, fmt::format("; {}=\"", name));
  return after.found ? text::cut(after.after, "\"").before : std::string_view();
}

// The parts of a multipart form. The browser leaves out the bytes of files.
void readParts(std::string_view body, Content& content) {
  // The border is taken from the body's first line, so the request's header isn't needed.
  const std::string border(text::cut(body, "\r\n").before);
  if (border.empty()) return;  // no parts
  Reading reading(content);
  for (std::string_view rest = body; rest.starts_with(border);) {
    const auto part = text::cut(rest.substr(border.size()), border);
    const auto piece = text::cut(part.before, "\r\n\r\n");
    const std::string_view name = parameter(piece.before, "name"), file = parameter(piece.before, "filename");
    const bool answers =
        // some pages send JSON as a part that looks like a file
        text::contains(text::lower(piece.before), "application/json");
    // A file input left empty sends filename="" and is neither a file nor an answer.
    if (!file.empty() && !answers)
      content.HoldsFile = true;
    else if (piece.found && (answers || !text::contains(piece.before, "; filename=\"")))
      reading.add(steps(name), std::string(text::withoutSuffix(piece.after, "\r\n")));
    // After the closing border no other one follows, which ends the loop.
    if (!part.found) return;
    // Leaves the next border at the front, as the loop's condition expects.
    rest.remove_prefix(border.size() + part.before.size());
  }
}

}  // namespace

Content ReadContent(std::string_view type, std::string_view body) {
  Content content;
  const std::string kind = text::lower(type);
  // The border of Chromium's forms tells a multipart body even if the type is missing.
  if (kind.starts_with("multipart/form-data") || body.starts_with("------WebKitFormBoundary")) {
    content.IsForm = true;
    readParts(body, content);
  } else if (kind.starts_with("application/x-www-form-urlencoded") && !isJson(body)) {
    content.IsForm = true;
    const Query form = Query::parse(body);
    // Each field gets its own Reading, but all of them add to the same Content.
    for (const auto& [name, value] : form.items()) Reading(content).add(steps(name), value);
  } else if (isJson(body)) {
    // JSON sent under a form's type also comes here and isn't marked as a form. If it can't be
    // parsed, the Content stays empty.
    if (const auto value = json::read<json::Value>(body)) Reading(content).walk({}, *value);
  } else {
    // A body of another named type, such as "image/png", counts as a file. Without a type nothing
    // is assumed.
    content.HoldsFile = !kind.empty() && !kind.starts_with("text/") && !text::contains(kind, "json");
  }
  return content;
}

}  // namespace quillon::guard
