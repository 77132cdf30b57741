// What a browser's request carries: forms in either encoding, JSON, or anything else.
#include "base/text.h"
#include "employers/body_internal.h"

namespace quillon::standins {
namespace {

// The value of a part's header parameter: name="resume".
std::string parameter(std::string_view head, std::string_view name) {
  // The "; " in front keeps a search for name from finding the end of filename.
  const auto after = text::cut(head, fmt::format("; {}=\"", name));
  return after.found ? std::string(text::cut(after.after, "\"").before) : "";
}

void readMultipart(std::string_view body, std::string_view type, Received& into) {
  // Everything after "boundary=" is taken as the border, less any quotation marks, so it has to be
  // the last parameter of the type.
  const std::string border = "--" + std::string(text::trimOf(text::cut(type, "boundary=").after, "\""));
  std::string_view rest = text::cut(body, border).after;
  // A border is followed by a line break if another part comes and by "--" if it was the last,
  // which ends the loop.
  while (rest.starts_with("\r\n")) {
    // The line break before a border belongs to the border, so it isn't left at the end of the
    // content. If the body breaks off inside a part, that part is dropped and the earlier ones are
    // kept.
    const auto part = text::cut(rest.substr(2), "\r\n" + border);
    if (!part.found) return;
    const auto piece = text::cut(part.before, "\r\n\r\n");
    const std::string name = parameter(piece.before, "name");
    // A part with a file name is a file, even when it holds text. An empty file name is what a
    // browser sends for a file input that was left alone, and such a part is neither field nor
    // file.
    if (!text::contains(piece.before, "; filename=")) {
      into.Fields.push_back({name, std::string(piece.after)});
    } else if (const std::string file = parameter(piece.before, "filename"); !file.empty()) {
      const auto kind = text::cut(piece.before, "Content-Type: ");
      into.Files.push_back({name, file, std::string(text::cut(kind.after, "\r\n").before), std::string(piece.after)});
    }
    rest = part.after;
  }
}

}  // namespace

// Makes one field of each plain value, named by its path. {"a":{"b":1,"c":["x","y"]}} gives a.b=1,
// a.c=x and a.c=y, and {"a":[{"b":1}]} gives a.0.b=1. Null becomes an empty value, while an empty
// object or list leaves no field at all.
void flatten(const std::string& name, const json::Value& value, std::vector<Field>& into) {
  const auto below = [&](std::string_view key) {
    return name.empty() ? std::string(key) : fmt::format("{}.{}", name, key);
  };
  const auto& items = value.items();
  switch (value.kind()) {
    case json::Kind::object:
      for (size_t i = 0; i < items.size(); ++i) flatten(below(value.keys()[i]), items[i], into);
      break;
    case json::Kind::array:
      for (size_t i = 0; i < items.size(); ++i) {
        // Plain items share the name of their list, so that valueOf can join them; only nested
        // ones need the index to stay apart.
        const bool plain = items[i].kind() != json::Kind::object && items[i].kind() != json::Kind::array;
        flatten(plain ? name : below(std::to_string(i)), items[i], into);
      }
      break;
    case json::Kind::string: into.push_back({name, std::string(value.string())}); break;
    case json::Kind::number: into.push_back({name, std::string(value.number())}); break;
    case json::Kind::boolean: into.push_back({name, value.boolean() ? "true" : "false"}); break;
    default: into.push_back({name, ""});
  }
}

void readBody(const Request& request, Received& into) {
  if (request.Body.empty()) return;
  const std::string_view type = request.header("Content-Type");
  if (type.starts_with("multipart/form-data")) return readMultipart(request.Body, type, into);
  if (type.starts_with("application/x-www-form-urlencoded")) {
    const Query form = Query::parse(request.Body);
    for (const auto& [name, value] : form.items()) into.Fields.push_back({name, value});
    return;
  }
  // Scripts send JSON as plain text too, which spares them a question to the server beforehand.
  if (const auto value = json::read<json::Value>(request.Body);
      value && (value->kind() == json::Kind::object || value->kind() == json::Kind::array))
    return flatten("", *value, into.Fields);
  // Whatever is neither a form nor a JSON object or list, a bare JSON number included, is kept
  // whole under an empty name.
  into.Fields.push_back({"", request.Body});
}

// Fields of the same name are joined in their order, as "x, y". A name that doesn't occur gives
// the same empty text as an empty answer.
std::string valueOf(const std::vector<Field>& fields, std::string_view name) {
  std::vector<std::string_view> values;
  for (const auto& field : fields)
    if (field.Name == name) values.push_back(field.Value);
  return text::join(values, ", ");
}

bool Received::holds(std::string_view text) const {
  // The target is searched as it came and also unescaped, so a text with spaces or accents is
  // found in either form.
  if (text::contains(Target, text) || text::contains(queryUnescaped(Target).value_or(""), text)) return true;
  for (const auto& field : Fields)
    if (text::contains(field.Value, text) || text::contains(field.Name, text)) return true;
  for (const auto& file : Files)
    if (text::contains(file.Name, text) || text::contains(file.Content, text)) return true;
  return false;
}

std::string Application::value(std::string_view name) const { return valueOf(Fields, name); }

// The first file of the field, or null. The pointer is good only as long as Files isn't changed.
const File* Application::file(std::string_view field) const {
  for (const auto& file : Files)
    if (file.Field == field) return &file;
  return nullptr;
}

std::string Visit::value(std::string_view name) const { return valueOf(Content.Fields, name); }

std::string Visit::cookie(std::string_view name) const {
  // Pairs are parted by "; ", hence the trim. The first cookie of the name wins.
  for (const auto pair : text::split(Asked.header("Cookie"), ";"))
    if (const auto parts = text::cut(text::trim(pair), "="); parts.before == name) return std::string(parts.after);
  return {};
}

}  // namespace quillon::standins
