#include <backtrace.h>
#include <cxxabi.h>

#include <charconv>
#include <cstdlib>

#include "base/text.h"
#include "crash/stack_internal.h"

namespace quillon::crash {
namespace {

void ignoreError(void*, const char*, int) {}

struct Call {
  std::string function, file;  // as the compiler wrote it, then as readableFunction makes it
  int line = 0;
};

// Without what is long and tells nothing; empty when the symbol isn't a C++ one.
std::string demangled(const char* symbol) {
  int status = 0;
  const std::unique_ptr<char, decltype(&std::free)> whole(abi::__cxa_demangle(symbol, nullptr, nullptr, &status),
                                                          std::free);
  std::string name = whole ? whole.get() : "";
  for (const auto& [from, to] :
       {std::pair{"std::__cxx11::basic_string<char, std::char_traits<char>, std::allocator<char> >", "std::string"},
        std::pair{"std::basic_string_view<char, std::char_traits<char> >", "std::string_view"},
        std::pair{"(anonymous namespace)::", ""}, std::pair{"[abi:cxx11]", ""}, std::pair{"std::__cxx11::", "std::"}})
    name = text::replaceAll(name, from, to);
  return name;
}

// "start().{lambda()#1}" from the name of the std::function or thread that runs it, or nothing.
std::string_view lambdaIn(std::string_view name) {
  const size_t lambda = name.rfind("{lambda(");
  if (lambda == name.npos) return {};
  size_t begin = lambda;
  for (int depth = 0; begin > 0; --begin) {
    const char c = name[begin - 1];
    if (c == ')' || c == '>' || c == '}' || c == ']')
      ++depth;
    else if (depth == 0 && (c == '<' || c == ' ' || c == ','))
      break;
    else if (c == '(' || c == '<' || c == '{' || c == '[')
      --depth;
  }
  return name.substr(begin, name.find('}', lambda) + 1 - begin);
}

// Of an inlined function the debug information may hold the last part of its name only: two lambdas, or two functions
// named "read", would make two faults look like one. What runs the lambda tells which it is, for others it is the file.
std::string inlinedFunction(const Call& call, std::string_view runner) {
  if (call.function.starts_with("_Z")) return readableFunction(call.function.c_str());
  if (call.function == "operator()" && !runner.empty()) return fmt::format("{}.operator()()", runner);
  const std::string_view file = std::string_view(call.file).substr(call.file.rfind('/') + 1);
  return fmt::format("{}.{}()", file.substr(0, file.find('.')), call.function);
}

// The functions at an address: where calls were inlined there are several, the innermost first.
std::vector<Call> callsAt(uintptr_t place) {
  static std::mutex mutex;
  std::lock_guard lock(mutex);
  static backtrace_state* const state = backtrace_create_state(nullptr, 0, ignoreError, nullptr);
  std::vector<Call> calls;
  if (!state) return calls;
  backtrace_pcinfo(
      state, place,
      [](void* out, uintptr_t, const char* file, int line, const char* function) {
        if (function) static_cast<std::vector<Call>*>(out)->push_back({function, file ? file : "", line});
        return 0;
      },
      ignoreError, &calls);
  // The symbol table knows the whole name of a function that stands in the program, the debug information only its last
  // part for some.
  std::string symbol;
  backtrace_syminfo(
      state, place,
      [](void* out, uintptr_t, const char* name, uintptr_t, uintptr_t) {
        if (name) *static_cast<std::string*>(out) = name;
      },
      ignoreError, &symbol);
  if (!symbol.empty()) {
    if (calls.empty()) calls.emplace_back();
    calls.back().function = symbol;
  }
  if (calls.empty()) return calls;
  Call outermost = calls.back();
  calls.pop_back();
  // Small functions of the standard library, inlined, only hide who called them.
  std::erase_if(calls, [](const Call& call) { return call.file.starts_with("/usr/"); });
  const std::string whole = text::replaceAll(demangled(outermost.function.c_str()), "::", ".");
  for (Call& call : calls) call.function = inlinedFunction(call, &call == &calls.back() ? lambdaIn(whole) : "");
  outermost.function = readableFunction(outermost.function.c_str());
  calls.push_back(std::move(outermost));
  return calls;
}

// Sources of this program are named from the top of its tree.
std::string_view shownFile(std::string_view file) {
  if (const size_t at = file.rfind("/src/"); at != file.npos && !file.starts_with("/usr/")) return file.substr(at + 1);
  return file;
}

size_t closingOf(std::string_view name, size_t open) {
  int depth = 0;
  for (size_t at = open; at < name.size(); ++at) {
    depth += name[at] == '<' ? 1 : name[at] == '>' && name[at - 1] != '-' ? -1 : 0;
    if (depth == 0) return at;
  }
  return name.npos;
}

// Arguments of templates can be pages long.
std::string withShortTemplates(std::string_view name) {
  std::string out;
  for (size_t at = 0; at < name.size(); ++at) {
    out += name[at];
    if (name[at] != '<' || out.ends_with("operator<") || out.ends_with("operator<<")) continue;
    const size_t closing = closingOf(name, at);
    if (closing == name.npos || closing - at < 60) continue;
    out += "...>";
    at = closing;
  }
  return out;
}

}  // namespace

std::string readableFunction(const char* symbol) {
  std::string name = demangled(symbol);
  if (name.empty()) return std::string(symbol) + "()";
  name.resize(std::min(name.find(" [clone"), name.size()));
  // Behind the arguments stand only "const" and the like, before the name the type of what a template returns.
  const size_t end = name.rfind(')');
  if (end == name.npos) return text::replaceAll(withShortTemplates(name), "::", ".") + "()";
  name.resize(end + 1);
  size_t at = end;
  for (int depth = 0; at > 0; --at) {
    depth += name[at] == ')' ? 1 : name[at] == '(' ? -1 : 0;
    if (depth == 0) break;
  }
  if (const size_t sign = name.rfind("operator", at); sign != name.npos) at = sign;  // its name may hold "<" or a blank
  size_t begin = 0;
  for (int depth = 0; at > 0 && begin == 0; --at) {
    const char c = name[at - 1];
    if (c == ')' || c == '>' || c == '}' || c == ']')
      ++depth;
    else if (c == '(' || c == '<' || c == '{' || c == '[')
      depth = std::max(0, depth - 1);
    else if (c == ' ' && depth == 0)
      begin = at;
  }
  return text::replaceAll(withShortTemplates(std::string_view(name).substr(begin)), "::", ".");
}

std::string named(std::string_view dump) {
  std::string out;
  const auto lines = text::split(dump, "\n");
  for (size_t i = 0; i < lines.size(); ++i) {
    if (i > 0) out += '\n';
    const auto [module, offsetText, isPlace] = text::cutLast(lines[i], "+0x");
    const std::string_view next = i + 1 < lines.size() ? lines[i + 1] : std::string_view();
    std::vector<Call> calls;
    if (isPlace && next.starts_with("\tbuild ")) {
      uintptr_t offset = 0;
      const auto read = std::from_chars(offsetText.data(), offsetText.data() + offsetText.size(), offset, 16);
      if (read.ec == std::errc() && read.ptr == offsetText.data() + offsetText.size())
        if (const auto base = baseOf(text::withoutPrefix(next, "\tbuild "))) calls = callsAt(*base + offset);
    }
    if (calls.empty()) {
      out += lines[i];
      continue;
    }
    for (const Call& call : calls) {
      if (&call != &calls.front()) out += '\n';
      out += call.function + "\n\t";
      if (call.file.empty())
        out += lines[i];
      else
        out += fmt::format("{}:{}", shownFile(call.file), call.line);
    }
    ++i;
  }
  return out;
}

}  // namespace quillon::crash
