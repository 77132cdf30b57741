#pragma once
// What the process writes when it dies of something that no border can stop: a fatal signal or an exception that nobody
// catches. The text goes to standard error and to the session log, where the next start finds it:
//
//   SIGSEGV: invalid memory access at 0x8
//   thread 4711 [failed]:
//   ...
#include <string_view>

namespace quillon::crash {

// With one of these a line of the session log begins that starts such a text.
inline constexpr std::string_view fatalMarkers[] = {
    "panic: ", "fatal error: ", "runtime: ", "unexpected fault", "SIGSEGV", "SIGBUS"};

// From now on such texts go to this file too; -1 ends that. The file must stay open until then.
void directFatalTo(int file);

// True as soon as such a text is being written: the log keeps out of the file then.
bool dying();

}  // namespace quillon::crash
