#pragma once
// Stacks of threads: where an exception was thrown, where a thread is now, where a fatal signal struck.
//
// A stack is written in two steps. The first may run while the process dies: it only writes bytes, a header for the
// thread and for each function its module, the place in it and the module's build:
//
//   thread 4711 [failed]:
//   quillon+0x1a2b3c
//   	build 1cde03942ee35585
//
// The second puts names in the place of these, in this process or in a later one of the same build:
//
//   thread 4711 [failed]:
//   quillon.auth.Session.refresh(int)
//   	src/auth/session.cpp:214
#include <sys/types.h>

#include <array>
#include <cstdint>
#include <exception>
#include <optional>
#include <string>
#include <string_view>

namespace quillon::crash {

struct Frames {
  pid_t thread = 0;
  int count = 0;
  std::array<uintptr_t, 48> places;  // inside the calling instructions, innermost function first
};

Frames framesHere();                                               // begins with the caller
std::optional<Frames> framesOf(const std::exception_ptr& thrown);  // of the throw; none when it was long ago

// True the first time it is asked for a thrown exception. One that passes several borders makes one report.
bool claimReport(const std::exception_ptr& thrown);
bool wasReported(const std::exception_ptr& thrown);

// What a thrown thing says of itself.
std::string exceptionText(const std::exception_ptr& thrown);

// Where the first step writes to. Everything in a signal's way must be safe there: no memory, no locks.
class Out {
 public:
  virtual void write(const char* bytes, size_t count) = 0;

 protected:
  ~Out() = default;
};
void put(Out& out, const char* text);
void putNumber(Out& out, uintptr_t value, unsigned base);
void putFrames(Out& out, const Frames& frames);
void putSignalFrames(Out& out, const void* signalContext);  // from within a signal's handler
void prepareFrames();                                       // once, before putSignalFrames can be needed

// The address at which this process has loaded the module of this build.
std::optional<uintptr_t> baseOf(std::string_view build);

// The second step. What belongs to another build, or has no name, stays as it is.
std::string named(std::string_view dump);
std::string dumpOf(const Frames& frames);  // both steps

// "int quillon::auth::(anonymous namespace)::parse<int>(std::string const&) const" reads
// "quillon.auth.parse<int>(std.string const&)": with "::" the scrubber would take "Session::refresh" for a secret
// field.
std::string readableFunction(const char* symbol);

}  // namespace quillon::crash
