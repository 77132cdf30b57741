#pragma once
// The one JSON codec. A record lists its members once, and that list serves reading and writing:
//
//   struct Board {
//     std::string Source, Slug, Company;
//     static void fields(auto& self, auto&& field) {
//       field("source", self.Source);
//       field("slug", self.Slug);
//       field("company", self.Company, json::omitEmpty);   // left out when empty, zero, false or absent
//     }
//     bool operator==(const Board&) const = default;
//   };
//
//   Board board = TRY(json::read<Board>(text));
//   std::string text = json::write(board);
//
// Members may be bool, integers, double, std::string, Time, records, std::vector, List (absent is null),
// std::optional, std::shared_ptr, std::map with text keys, json::Raw and json::Value. A type with a form of its own has
//   static void readJson(json::Reader&, T&);  static void writeJson(json::Writer&, const T&);
//   bool isEmptyJson() const;                 // only needed for omitEmpty
//
// Reading is lenient: keys without regard to ASCII letter case (an exact one wins), unknown keys ignored, null leaves a
// plain value as it is and clears lists, optionals and references; reading over a record keeps what the text lacks;
// half an emoji and broken UTF-8 read as U+FFFD. Wrong types are failures, but the rest of the record is still read.
// Written text is stable to the byte: members in listed order, maps in byte order, <, >, &, U+2028, U+2029 escaped.
//
// Only the members' list is compiled for each record; everything else is shared code behind a table, so that a file
// with a hundred records in reach still compiles quickly.
#include <concepts>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "base/error.h"
#include "base/list.h"
#include "base/time.h"

namespace quillon::json {

class Reader;
class Writer;

enum Option : uint8_t { always = 0, omitEmpty = 1 };
enum class Mode {
  lenient,
  strict,  // for signed documents: exact keys, no unknown ones, no duplicates
};
enum class Kind { null, boolean, number, string, array, object, bad };

// A value kept as its text, exactly as it stood.
struct Raw {
  std::string text;
  bool empty() const { return text.empty(); }
  static void readJson(Reader& reader, Raw& value);
  static void writeJson(Writer& writer, const Raw& value);  // an empty one is null
  bool isEmptyJson() const { return text.empty(); }
  bool operator==(const Raw&) const = default;
};

// A value of any shape, for answers whose form isn't known beforehand. Numbers keep their digits.
class Value {
 public:
  Kind kind() const { return kind_; }
  bool isNull() const { return kind_ == Kind::null; }
  bool boolean() const { return kind_ == Kind::boolean && text_ == "true"; }
  std::string_view string() const { return kind_ == Kind::string ? std::string_view(text_) : std::string_view(); }
  std::string_view number() const { return kind_ == Kind::number ? std::string_view(text_) : std::string_view(); }
  const std::vector<Value>& items() const { return items_; }      // of an array or an object
  const std::vector<std::string>& keys() const { return keys_; }  // of an object, beside items()
  const Value& operator[](std::string_view key) const;            // an exact key's (last) value, or null
  const Value& operator[](size_t index) const;                    // or null
  static void readJson(Reader& reader, Value& value);
  static void writeJson(Writer& writer, const Value& value);
  bool isEmptyJson() const { return isNull(); }

 private:
  Kind kind_ = Kind::null;
  std::string text_;
  std::vector<Value> items_;
  std::vector<std::string> keys_;
};

// ---- shared tables ------------------------------------------------------------------------------------------------

struct Operations {  // what the codec must know of a type
  void (*read)(Reader&, void*);
  void (*write)(Writer&, const void*);
  bool (*empty)(const void*);
};
struct Member {
  std::string_view key;
  size_t offset;
  const Operations* operations;
  Option option;
};
using Members = std::vector<Member>;

// ---- reading ------------------------------------------------------------------------------------------------------

// Walks over one text. After a syntax error every operation does nothing and failed() is true.
class Reader {
 public:
  explicit Reader(std::string_view text, Mode mode = Mode::lenient)
      : start_(text.data()), at_(text.data()), end_(text.data() + text.size()), mode_(mode) {}

  Kind kind();                        // of the next value, without reading it
  bool readNull();                    // reads it when the next value is null
  std::string_view skip();            // passes over the next value and answers its text
  void readString(std::string& out);  // the next value must be a string (see kind())
  std::string_view readNumber();      // its digits as written
  // Calls `element()` before each entry, which must read or skip it.
  template <class Element>
  void readArray(Element element) {
    if (!open('[')) return;
    while (next(']')) element();
  }
  // Calls `member(key)` before each value, which must read or skip it. The key lives until the next call.
  template <class MemberFunction>
  void readObject(MemberFunction member) {
    if (!open('{')) return;
    std::string scratch;
    std::string_view key;
    while (nextKey(key, scratch)) member(key);
  }
  template <class T>
  void read(T& value);

  // The next value has the wrong type: passes over it, remembers the first such failure, goes on.
  void mismatch(std::string_view expected);
  void refuse(Error error);  // the value just read can't be accepted; remembered like a mismatch
  void syntaxError(std::string_view what);

  bool failed() const { return at_ == nullptr; }
  bool strict() const { return mode_ == Mode::strict; }
  bool atEnd();  // nothing but white space is left
  const std::optional<Error>& syntaxFailure() const { return syntax_; }
  const std::optional<Error>& typeFailure() const { return type_; }

  void readRecord(const Members& members, void* record);  // for the templates below

 private:
  bool open(char bracket);
  bool next(char bracket);
  bool nextKey(std::string_view& key, std::string& scratch);
  bool skipKey();
  bool colon();
  void space() {
    while (at_ != end_ && (*at_ == ' ' || *at_ == '\n' || *at_ == '\t' || *at_ == '\r')) ++at_;
  }
  const char* skipString(const char* from);
  bool readStringInto(std::string& out, std::string_view* plain);

  const char* start_;
  const char* at_;
  const char* end_;
  Mode mode_;
  int depth_ = 0;
  bool first_ = false;
  std::string_view key_;  // of the member being read, for messages
  std::optional<Error> syntax_, type_;
};

// ---- writing ------------------------------------------------------------------------------------------------------

class Writer {
 public:
  explicit Writer(bool absentListsAsEmpty = false) : page_(absentListsAsEmpty) {}
  std::string out;

  void null() { out += "null"; }
  void boolean(bool value) { out += value ? "true" : "false"; }
  void number(int64_t value);
  void number(uint64_t value);
  void number(double value);  // what is no number becomes null
  void string(std::string_view value);
  void raw(std::string_view json) { out += json; }
  // An object or array piece by piece: open, then for each entry `item()` or `key()` and the value, then close.
  void open(char bracket) {
    out += bracket;
    fresh_ = true;
  }
  void item() {
    if (!fresh_) out += ',';
    fresh_ = false;
  }
  void key(std::string_view key) {
    item();
    string(key);
    out += ':';
  }
  void close(char bracket) {
    out += bracket;
    fresh_ = false;
  }
  template <class T>
  void write(const T& value);
  template <class T>
  void member(std::string_view name, const T& value) {
    key(name);
    write(value);
  }

  bool absentListsAsEmpty() const { return page_; }
  void writeRecord(const Members& members, const void* record);

 private:
  bool page_;
  bool fresh_ = true;
};

// ---- types --------------------------------------------------------------------------------------------------------

template <class T>
const Operations& operationsOf();

template <class T>
concept CustomJson = requires(Reader& reader, Writer& writer, T& value) {
  T::readJson(reader, value);
  T::writeJson(writer, value);
};

namespace detail {
struct Ignore {
  template <class M>
  void operator()(std::string_view, M&, Option = always) const {}
};
template <class T>
concept Record = requires(T& value, Ignore ignore) {
  T::fields(value, ignore);
};

template <class T>
struct IsVector : std::false_type {};
template <class T>
struct IsVector<std::vector<T>> : std::true_type {};
template <class T>
struct IsList : std::false_type {};
template <class T>
struct IsList<List<T>> : std::true_type {};
template <class T>
struct IsOptional : std::false_type {};
template <class T>
struct IsOptional<std::optional<T>> : std::true_type {};
template <class T>
struct IsShared : std::false_type {};
template <class T>
struct IsShared<std::shared_ptr<T>> : std::true_type {};
template <class T>
struct IsMap : std::false_type {};
template <class V, class C>
struct IsMap<std::map<std::string, V, C>> : std::true_type {};

template <class T>
const Members& membersOf() {
  static const Members members = [] {
    Members list;
    static T sample{};  // only its layout is used
    T::fields(sample, [&]<class M>(std::string_view key, M& member, Option option = always) {
      list.push_back({key, size_t(reinterpret_cast<char*>(&member) - reinterpret_cast<char*>(&sample)),
                      &operationsOf<M>(), option});
    });
    return list;
  }();
  return members;
}

void readBool(Reader& reader, bool& value);
void readDouble(Reader& reader, double& value);
void readText(Reader& reader, std::string& value);
void readTime(Reader& reader, Time& value);
void readSigned(Reader& reader, int64_t& value, int64_t least, int64_t most);
void readUnsigned(Reader& reader, uint64_t& value, uint64_t most);

template <class T>
void readValue(Reader& reader, T& value) {
  if constexpr (CustomJson<T>) {
    T::readJson(reader, value);
  } else if constexpr (Record<T>) {
    reader.readRecord(membersOf<T>(), &value);
  } else if constexpr (std::is_same_v<T, bool>) {
    readBool(reader, value);
  } else if constexpr (std::is_floating_point_v<T>) {
    double number = value;
    readDouble(reader, number);
    value = T(number);
  } else if constexpr (std::is_integral_v<T> && std::is_signed_v<T>) {
    int64_t number = value;
    readSigned(reader, number, std::numeric_limits<T>::min(), std::numeric_limits<T>::max());
    value = T(number);
  } else if constexpr (std::is_integral_v<T>) {
    uint64_t number = value;
    readUnsigned(reader, number, std::numeric_limits<T>::max());
    value = T(number);
  } else if constexpr (std::is_same_v<T, std::string>) {
    readText(reader, value);
  } else if constexpr (std::is_same_v<T, Time>) {
    readTime(reader, value);
  } else if constexpr (IsVector<T>::value || IsList<T>::value) {
    if (reader.readNull()) {
      value = T();
    } else if (reader.kind() != Kind::array) {
      reader.mismatch("a list");
    } else {
      value.clear();
      if constexpr (IsList<T>::value) value.makePresent();
      reader.readArray([&] {
        if constexpr (std::is_same_v<typename T::value_type, bool>) {
          bool entry = false;
          readBool(reader, entry);
          value.push_back(entry);
        } else {
          readValue(reader, value.emplace_back());
        }
      });
    }
  } else if constexpr (IsOptional<T>::value) {
    if (reader.readNull()) return value.reset();
    if (!value) value.emplace();
    readValue(reader, *value);
  } else if constexpr (IsShared<T>::value) {
    if (reader.readNull()) return value.reset();
    // A copy, because other records may share the old one.
    using Target = std::remove_const_t<typename T::element_type>;
    auto fresh = value ? std::make_shared<Target>(*value) : std::make_shared<Target>();
    readValue(reader, *fresh);
    value = std::move(fresh);
  } else {
    static_assert(IsMap<T>::value, "this type has no JSON form");
    if (reader.readNull()) return value.clear();
    if (reader.kind() != Kind::object) return reader.mismatch("an object");
    reader.readObject([&](std::string_view key) {
      auto [place, fresh] = value.try_emplace(std::string(key));
      if (!fresh && reader.strict()) reader.syntaxError("a key stands twice");
      readValue(reader, place->second);
    });
  }
}

template <class T>
void writeValue(Writer& writer, const T& value) {
  if constexpr (CustomJson<T>) {
    T::writeJson(writer, value);
  } else if constexpr (Record<T>) {
    writer.writeRecord(membersOf<T>(), &value);
  } else if constexpr (std::is_same_v<T, bool>) {
    writer.boolean(value);
  } else if constexpr (std::is_floating_point_v<T>) {
    writer.number(double(value));
  } else if constexpr (std::is_integral_v<T> && std::is_signed_v<T>) {
    writer.number(int64_t(value));
  } else if constexpr (std::is_integral_v<T>) {
    writer.number(uint64_t(value));
  } else if constexpr (std::is_convertible_v<const T&, std::string_view>) {
    writer.string(value);
  } else if constexpr (std::is_same_v<T, Time>) {
    writer.string(value.rfc3339());
  } else if constexpr (IsVector<T>::value || IsList<T>::value) {
    if constexpr (IsList<T>::value)
      if (!value.present() && !writer.absentListsAsEmpty()) return writer.null();
    writer.open('[');
    for (const auto& entry : value) {
      writer.item();
      writeValue<typename T::value_type>(writer, entry);
    }
    writer.close(']');
  } else if constexpr (IsOptional<T>::value || IsShared<T>::value) {
    if (value)
      writeValue<std::remove_cvref_t<decltype(*value)>>(writer, *value);
    else
      writer.null();
  } else {
    static_assert(IsMap<T>::value, "this type has no JSON form");
    writer.open('{');
    for (const auto& [key, entry] : value) {
      writer.key(key);
      writeValue(writer, entry);
    }
    writer.close('}');
  }
}

template <class T>
bool isEmptyValue(const T& value) {
  if constexpr (requires { value.isEmptyJson(); })
    return value.isEmptyJson();
  else if constexpr (std::is_arithmetic_v<T>)
    return value == T{};
  else if constexpr (requires { value.empty(); })
    return value.empty();
  else if constexpr (IsOptional<T>::value || IsShared<T>::value)
    return !value;
  else
    return false;  // records and times are always written
}
}  // namespace detail

template <class T>
const Operations& operationsOf() {
  static constexpr Operations operations{
      [](Reader& reader, void* value) { detail::readValue(reader, *static_cast<T*>(value)); },
      [](Writer& writer, const void* value) { detail::writeValue(writer, *static_cast<const T*>(value)); },
      [](const void* value) { return detail::isEmptyValue(*static_cast<const T*>(value)); }};
  return operations;
}

template <class T>
void Reader::read(T& value) {
  detail::readValue(*this, value);
}
template <class T>
void Writer::write(const T& value) {
  detail::writeValue(*this, value);
}

// ---- the usual calls ----------------------------------------------------------------------------------------------

namespace detail {
Result<void> readWhole(std::string_view text, Mode mode, void* value, const Operations& operations, bool* syntaxFailed);
std::string indented(std::string_view json, std::string_view indent);
}  // namespace detail

// The whole text is one value. A wrong type anywhere is a failure.
template <class T>
Result<T> read(std::string_view text, Mode mode = Mode::lenient) {
  T value{};
  if (auto done = detail::readWhole(text, mode, &value, operationsOf<T>(), nullptr); !done) return fail(done.error());
  return value;
}

// Reads over a record that has values already. After a syntax error it is unchanged; after a wrong type everything
// else was read, and the failure is still answered.
template <class T>
Result<void> readOver(T& record, std::string_view text, Mode mode = Mode::lenient) {
  T copy = record;
  bool syntaxFailed = false;
  auto done = detail::readWhole(text, mode, &copy, operationsOf<T>(), &syntaxFailed);
  if (!syntaxFailed) record = std::move(copy);
  return done;
}

template <class T>
std::string write(const T& value) {
  Writer writer;
  writer.write(value);
  return std::move(writer.out);
}

// For the interface: absent lists are [] too.
template <class T>
std::string writeForPage(const T& value) {
  Writer writer(true);
  writer.write(value);
  return std::move(writer.out);
}

template <class T>
std::string writeIndented(const T& value, std::string_view indent = "  ") {
  return detail::indented(write(value), indent);
}

// A JSON string of this text, quotes included.
std::string quoted(std::string_view text);

}  // namespace quillon::json
