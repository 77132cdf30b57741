#pragma once
// Child processes: they get no descriptor that isn't theirs, and SIGPIPE and the signal mask back as the system
// gives them.
#include <sys/types.h>

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/context.h"
#include "base/descriptor.h"

namespace quillon {

// What is written into one end comes out of the other.
struct Pipe {
  Descriptor read, write;
  static Result<Pipe> make();
};

class Process {
 public:
  struct Options {
    std::string Program;                                            // a path, or a name looked up in PATH
    std::vector<std::string> Arguments;                             // without the program itself
    std::map<std::string, std::optional<std::string>> Environment;  // changes to this process's own; none removes
    std::string Folder;                                             // empty: this process's own
    bool NewGroup = true;            // so that terminate() and kill() reach its children too
    std::map<int, int> Descriptors;  // number in the child -> descriptor of this process
    // 0, 1 and 2 are /dev/null unless Descriptors names them.
  };
  static Result<Process> start(const Options& options);
  Process(Process&& other) noexcept;
  Process& operator=(Process&& other) noexcept;
  ~Process();  // kills and reaps it when it still runs

  pid_t id() const { return id_; }
  bool running();
  // Waits for its end. The exit status, or 128 and the signal's number.
  Result<int> wait(const Context& context);
  void terminate();  // SIGTERM
  void kill();       // SIGKILL
  void release();    // lets it go on without us

 private:
  explicit Process(pid_t id, bool group) : id_(id), group_(group) {}
  pid_t id_ = 0;
  bool group_ = false;
  std::optional<int> status_;
};

// Runs a program to its end and answers what it printed. Killed when the context ends or the output passes `most`.
struct Output {
  int Status;
  std::string Out, Err;  // Err keeps its last 64 KiB
};
Result<Output> run(const Context& context, const Process::Options& options, std::string_view input = {},
                   size_t most = 64 << 20);

// True while a process with this id runs, whoever owns it.
bool processExists(pid_t id);
// Waits until it doesn't, looking every 100 ms; false when the limit passes first. For processes that aren't ours.
bool waitExit(pid_t id, Duration limit);

// The full path of a program in PATH, or empty.
std::string findProgram(std::string_view name);

}  // namespace quillon
