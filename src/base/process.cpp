/*
 * Starts child processes, follows them to their end and collects what they print. Process::start()
 * prepares everything, forks, and learns through a pipe whether exec succeeded. From then on
 * running() is the one place that asks for the exit status and keeps it; wait(), terminate(),
 * kill() and the destructor go through it. run() puts three pipes around such a process and serves
 * them in one loop, and each early return there kills the child through the destructor.
 */
#include "base/process.h"

#include <fcntl.h>
#include <poll.h>
#include <signal.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <thread>

#include "base/environment.h"
#include "base/files.h"
#include "base/text.h"

extern char** environ;

namespace quillon {
Result<Pipe> Pipe::make() {
  int ends[2];
  if (::pipe2(ends, O_CLOEXEC) != 0) return fail("pipe: {}", files::systemMessage(errno));
  return Pipe{Descriptor(ends[0]), Descriptor(ends[1])};
}

bool processExists(pid_t id) {
  // EPERM means that the process is there but belongs to somebody else.
  if (id <= 0 || (::kill(id, 0) != 0 && errno != EPERM)) return false;
  // One that has ended keeps its number until its parent asks how.
  const auto told = files::read(files::fs::path("/proc") / std::to_string(id) / "stat");
  // The state follows the program's name, which stands in parentheses and may itself hold a ")",
  // hence the cut at the last one. A process whose stat can't be read counts as running.
  return !told || !text::cutLast(*told, ")").after.starts_with(" Z");
}

bool waitExit(pid_t id, Duration limit) {
  const auto until = std::chrono::steady_clock::now() + limit;
  while (processExists(id)) {
    if (std::chrono::steady_clock::now() >= until) return false;
    std::this_thread::sleep_for(100ms);
  }
  return true;
}

std::string findProgram(std::string_view name) {
  if (name.empty()) return {};
  if (text::contains(name, "/")) return ::access(std::string(name).c_str(), X_OK) == 0 ? std::string(name) : "";
  const std::string path = environmentValue("PATH").value_or("/usr/local/bin:/usr/bin:/bin");
  for (const auto folder : text::split(path, ":")) {
    if (folder.empty()) continue;
    const std::string candidate = std::string(folder) + "/" + std::string(name);
    // Folders usually carry the execute bit too, so access() alone would accept one.
    if (::access(candidate.c_str(), X_OK) == 0 && files::isRegular(candidate)) return candidate;
  }
  return {};
}

Result<Process> Process::start(const Options& options) {
  // Everything is prepared here: between fork and exec only calls that are safe after a fork from many threads.
  const std::string program = findProgram(options.Program);
  if (program.empty()) return fail("exec: {}: executable file not found in $PATH", text::quoted(options.Program));
  std::vector<std::string> arguments{options.Program};
  arguments.insert(arguments.end(), options.Arguments.begin(), options.Arguments.end());
  std::vector<char*> argv;
  // These pointers lead into the strings of `arguments`, which must not grow or move from here
  // until the fork. The same goes for envp and `variables`.
  for (auto& argument : arguments) argv.push_back(argument.data());
  argv.push_back(nullptr);

  std::vector<std::string> variables;
  for (char** entry = environ; entry && *entry; ++entry)
    if (!options.Environment.contains(std::string(text::cut(*entry, "=").before))) variables.emplace_back(*entry);
  for (const auto& [name, value] : options.Environment)
    if (value) variables.push_back(name + "=" + *value);
  std::vector<char*> envp;
  for (auto& variable : variables) envp.push_back(variable.data());
  envp.push_back(nullptr);

  std::map<int, int> wanted = options.Descriptors;
  const Descriptor nothing(::open("/dev/null", O_RDWR | O_CLOEXEC));
  if (!nothing) return fail(files::systemError("open", "/dev/null", errno));
  // Keeps what the caller named and fills only the gaps, so `highest` is at least 2.
  for (int standard = 0; standard < 3; ++standard) wanted.try_emplace(standard, nothing.get());
  const int highest = wanted.rbegin()->first;
  struct Place {
    int target, source;
  };
  std::vector<Place> places;
  for (const auto& [target, source] : wanted) places.push_back({target, source});

  // Both ends are close-on-exec. A successful exec closes the child's write end and the parent
  // reads nothing; a failure sends errno through it.
  Pipe report = TRY(Pipe::make());
  sigset_t all, before;
  sigfillset(&all);
  // No signal may arrive in the child before its handlers are reset, or a handler of this process
  // would run there. The parent gets its old mask back after the fork.
  pthread_sigmask(SIG_SETMASK, &all, &before);
  const pid_t child = ::fork();
  if (child == 0) {
    int own = report.write.get();
    const auto giveUp = [&own] {
      const int error = errno;
      (void)!::write(own, &error, sizeof error);
      ::_exit(127);
    };
    if (options.NewGroup) ::setpgid(0, 0);
    // An ignored signal would stay ignored across exec.
    for (int number = 1; number < NSIG; ++number) ::signal(number, SIG_DFL);
    // First out of the way of all targets, then into place; the copies lose the close-on-exec flag.
    const auto outOfTheWay = [&](int& descriptor) {
      // With 0 from 5 and 1 from 0, a plain dup2(5, 0) would overwrite the source of 1. Here
      // `highest` is 2, so all sources are first copied to 3 or above, where no target can hit
      // them. The report pipe moves along for the same reason.
      const int copy = ::fcntl(descriptor, F_DUPFD_CLOEXEC, highest + 1);
      if (copy < 0) giveUp();
      descriptor = copy;
    };
    outOfTheWay(own);
    for (auto& place : places) outOfTheWay(place.source);
    for (const auto& place : places)
      if (::dup2(place.source, place.target) < 0) giveUp();
    // Descriptors that some library opened without close-on-exec stay here.
    int next = 0;
    // Covers the gaps between targets: for 0, 1, 2 and 5 these are 3 to 4, then 6 and up. The
    // descriptors are only marked, not closed, so giveUp() can still write its report if exec
    // fails.
    for (const auto& place : places) {
      if (place.target > next) ::syscall(SYS_close_range, next, place.target - 1, 4 /* CLOSE_RANGE_CLOEXEC */);
      next = place.target + 1;
    }
    ::syscall(SYS_close_range, next, ~0u, 4);
    if (!options.Folder.empty() && ::chdir(options.Folder.c_str()) != 0) giveUp();
    sigset_t none;
    sigemptyset(&none);
    ::sigprocmask(SIG_SETMASK, &none, nullptr);
    ::execve(program.c_str(), argv.data(), envp.data());
    giveUp();
  }
  // Saved before the next call can change errno.
  const int forkError = errno;
  pthread_sigmask(SIG_SETMASK, &before, nullptr);
  if (child < 0) return fail("fork: {}", files::systemMessage(forkError));
  // While this copy is open the read below would never see the end of the pipe.
  report.write.close();
  int error = 0;
  ssize_t count;
  while ((count = ::read(report.read.get(), &error, sizeof error)) < 0 && errno == EINTR) {}
  if (count == sizeof error) {
    // The child has given up, and is reaped here because no Process will be made for it.
    while (::waitpid(child, nullptr, 0) < 0 && errno == EINTR) {}
    return fail("fork/exec {}: {}", program, files::systemMessage(error));
  }
  return Process(child, options.NewGroup);
}

// With id 0 the other one counts as not running, so its destructor leaves the child alone.
Process::Process(Process&& other) noexcept
    : id_(std::exchange(other.id_, 0)), group_(other.group_), status_(other.status_) {}

// The process held until now goes to `other`, whose destructor ends it if it still runs.
Process& Process::operator=(Process&& other) noexcept {
  std::swap(id_, other.id_);
  std::swap(group_, other.group_);
  std::swap(status_, other.status_);
  return *this;
}

Process::~Process() {
  if (!running()) return;
  kill();
  while (::waitpid(id_, nullptr, 0) < 0 && errno == EINTR) {}
}

// A successful waitpid() reaps the child, after which the system may give its number to another
// process. So the status is kept and the number isn't asked about or signalled again. Death by
// SIGKILL (9) gives 137; a failed waitpid() gives -1.
bool Process::running() {
  if (id_ == 0 || status_) return false;
  int status = 0;
  const pid_t ended = ::waitpid(id_, &status, WNOHANG);
  if (ended == 0) return true;
  status_ = ended < 0 ? -1 : WIFSIGNALED(status) ? 128 + WTERMSIG(status) : WEXITSTATUS(status);
  return false;
}

Result<int> Process::wait(const Context& context) {
  Duration pause = 1ms;
  // Looks again after 1, 2, 4, 8 and 16 ms, then every 20: short programs are noticed soon, long
  // ones cost little.
  while (running()) {
    TRY(context.sleep(pause));
    pause = std::min<Duration>(pause * 2, 20ms);
  }
  return status_.value_or(-1);
}

void Process::terminate() {
  // A negative number reaches the whole group, which has the child's id because start() made it
  // the leader.
  if (running()) ::kill(group_ ? -id_ : id_, SIGTERM);
}
void Process::kill() {
  if (running()) ::kill(group_ ? -id_ : id_, SIGKILL);
}
// Nobody waits for the child afterwards, and running() answers false.
void Process::release() { id_ = 0; }

Result<Output> run(const Context& context, const Process::Options& options, std::string_view input, size_t most) {
  Pipe in = TRY(Pipe::make()), out = TRY(Pipe::make()), err = TRY(Pipe::make());
  Process::Options wired = options;
  wired.Descriptors[0] = in.read.get();
  wired.Descriptors[1] = out.write.get();
  wired.Descriptors[2] = err.write.get();
  Process process = TRY(Process::start(wired));
  // The child has its own copies. If ours stayed open, the reads below would never come to an end
  // of output.
  in.read.close();
  out.write.close();
  err.write.close();
  ::fcntl(in.write.get(), F_SETFL, O_NONBLOCK);

  Output output{};
  std::string* const texts[] = {&output.Out, &output.Err};
  Descriptor* const ends[] = {&out.read, &err.read};
  if (input.empty()) in.write.close();
  // Input and both outputs take turns, because a child blocked on a full pipe would stop reading
  // its input, and the other way round. The loop ends when both outputs are closed, even if input
  // is left over.
  while (*ends[0] || *ends[1]) {
    // poll() returns after 20 ms at the latest, so the end of the context is noticed even while
    // the child is silent.
    TRY(context.check());
    pollfd waiting[] = {{ends[0]->get(), POLLIN, 0}, {ends[1]->get(), POLLIN, 0}, {in.write.get(), POLLOUT, 0}};
    ::poll(waiting, 3, 20);
    for (int i = 0; i < 2; ++i) {
      if (!waiting[i].revents) continue;
      char buffer[65536];
      const ssize_t count = ::read(ends[i]->get(), buffer, sizeof buffer);
      if (count > 0)
        texts[i]->append(buffer, size_t(count));
      else if (count == 0 || errno != EINTR)
        ends[i]->close();
    }
    if (output.Out.size() > most) return fail("{} printed more than {} bytes", options.Program, most);
    // Cutting to 64 KiB only beyond 128 spares moving the text on each read.
    if (output.Err.size() > 128 << 10) output.Err.erase(0, output.Err.size() - (64 << 10));
    if (in.write && waiting[2].revents) {
      const ssize_t count = ::write(in.write.get(), input.data(), std::min<size_t>(input.size(), 65536));
      if (count > 0)
        input.remove_prefix(size_t(count));
      else if (count < 0 && errno != EINTR && errno != EAGAIN)
        input = {};  // it doesn't want the rest
      if (input.empty()) in.write.close();
    }
  }
  output.Status = TRY(process.wait(context));
  return output;
}

}  // namespace quillon
