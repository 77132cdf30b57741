#include "window/binding.h"

namespace quillon::window {

const Bindings::Method* Bindings::Find(std::string_view name) const {
  const auto place = methods_.find(name);
  return place == methods_.end() ? nullptr : &place->second;
}

// A missing argument reads as the empty value, one too many is ignored, one of a wrong type refuses the call.
Result<void> Bindings::readList(const std::string& name, std::string_view text,
                                const json::Operations* const* operations, void* const* places, size_t count) {
  json::Reader reader(text);
  size_t index = 0;
  std::optional<std::string> wrong;
  reader.readArray([&] {
    if (index >= count) return void(reader.skip());
    const std::string_view argument = reader.skip();
    json::Reader one(argument);
    operations[index]->read(one, places[index]);
    ++index;
    if (!wrong && one.typeFailure()) wrong = fmt::format("argument {}: {}", index, *one.typeFailure());
  });
  if (reader.typeFailure()) wrong = reader.typeFailure()->text();
  if (reader.syntaxFailure()) wrong = reader.syntaxFailure()->text();
  if (wrong) return fail(Error::of(WrongArguments{fmt::format("{}: {}", name, *wrong)}));
  return {};
}

}  // namespace quillon::window
