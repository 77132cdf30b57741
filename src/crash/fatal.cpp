#include <signal.h>
#include <sys/mman.h>
#include <ucontext.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>

#include "base/task.h"
#include "crash/fatal_internal.h"
#include "crash/report.h"
#include "crash/stack_internal.h"

namespace quillon::crash {
namespace {

constexpr int signals[] = {SIGSEGV, SIGBUS, SIGABRT, SIGILL, SIGFPE, SIGTRAP};
struct sigaction before[std::size(signals)];

std::atomic<int> sessionFile{-1};
std::atomic<pid_t> writer{0};      // the thread whose text is written; one text for one death
std::atomic<bool> written{false};  // the whole of it

class FatalOut final : public Out {
 public:
  explicit FatalOut(bool toSession) : session_(toSession ? sessionFile.load() : -1) {}
  void write(const char* bytes, size_t count) override {
    for (const int file : {session_, STDERR_FILENO})
      if (file >= 0) (void)!::write(file, bytes, count);
  }

 private:
  int session_;
};

// Whether this thread may write. Another thread that fails at the same time waits for the process to end.
bool mayWrite() {
  pid_t nobody = 0;
  if (writer.compare_exchange_strong(nobody, ::gettid())) return true;
  if (nobody == ::gettid()) return !written;  // the abort behind an uncaught exception, or a fault while writing
  for (int i = 0; i < 50 && !written; ++i) {
    const timespec pause{0, 100'000'000};
    ::nanosleep(&pause, nullptr);
  }
  return false;
}

void putSignal(Out& out, int signal, const siginfo_t& info, const void* context) {
  const uintptr_t address = reinterpret_cast<uintptr_t>(info.si_addr);
  switch (signal) {
    case SIGSEGV:
    case SIGBUS: {
      put(out, signal == SIGSEGV ? "SIGSEGV: " : "SIGBUS: ");
#ifdef __x86_64__
      const uintptr_t stack = uintptr_t(static_cast<const ucontext_t*>(context)->uc_mcontext.gregs[REG_RSP]);
      if (info.si_code > 0 && address + 65536 > stack && address < stack + 65536) put(out, "stack overflow, ");
#endif
      put(out, "invalid memory access at 0x");
      putNumber(out, address, 16);
      break;
    }
    case SIGABRT: put(out, "fatal error: SIGABRT: aborted"); break;
    case SIGILL: put(out, "fatal error: SIGILL: illegal instruction"); break;
    case SIGFPE: put(out, "fatal error: SIGFPE: arithmetic error"); break;
    default: put(out, "fatal error: SIGTRAP: trap"); break;
  }
  put(out, "\n");
}

void onSignal(int signal, siginfo_t* info, void* context) {
  const int error = errno;
  if (mayWrite()) {
    FatalOut out(true);
    putSignal(out, signal, *info, context);
    putSignalFrames(out, context);
    written = true;
  }
  // Whoever was there before us comes next: the system, which ends the process, or a sanitizer. A fault strikes again
  // when we return; what was only sent, or a trap, must be sent again.
  for (size_t i = 0; i < std::size(signals); ++i)
    if (signals[i] == signal) ::sigaction(signal, &before[i], nullptr);
  if (info->si_code <= 0 || signal == SIGTRAP) (void)::tgkill(::getpid(), ::gettid(), signal);
  errno = error;
}

[[noreturn]] void onTerminate() {
  const std::exception_ptr thrown = std::current_exception();
  // An exception that a report exists for already must not make a second one at the next start.
  if (mayWrite()) {
    FatalOut out(!wasReported(thrown));
    put(out, "panic: ");
    try {
      std::string message = thrown ? crashreport::Scrub(exceptionText(thrown)) : "terminated without an exception";
      std::ranges::replace(message, '\n', ' ');
      put(out, message.c_str());
    } catch (...) { put(out, "unknown exception"); }
    put(out, "\n");
    putFrames(out, framesOf(thrown).value_or(framesHere()));
    written = true;
  }
  std::abort();
}

// A stack of its own for the handlers: without it, a thread that has used up its stack dies without a word.
class SignalStack {
 public:
  SignalStack() {
    stack_t current{};
    if (::sigaltstack(nullptr, &current) != 0 || !(current.ss_flags & SS_DISABLE)) return;  // somebody gave it one
    void* memory =
        ::mmap(nullptr, size, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS | MAP_STACK | MAP_NORESERVE, -1, 0);
    if (memory == MAP_FAILED) return;
    const stack_t own{.ss_sp = memory, .ss_flags = 0, .ss_size = size};
    if (::sigaltstack(&own, nullptr) == 0)
      memory_ = memory;
    else
      ::munmap(memory, size);
  }
  ~SignalStack() {
    if (!memory_) return;
    const stack_t none{.ss_sp = nullptr, .ss_flags = SS_DISABLE, .ss_size = 0};
    ::sigaltstack(&none, nullptr);
    ::munmap(memory_, size);
  }
  SignalStack(const SignalStack&) = delete;
  SignalStack& operator=(const SignalStack&) = delete;

 private:
  static constexpr size_t size = 64 << 10;
  void* memory_ = nullptr;
};

// The web view's script engine puts handlers of its own before ours as soon as it runs a script. It hands on what isn't
// meant for it, but its handlers don't ask for the signal stack.
void keepSignalStacks() {
  for (const int signal : {SIGSEGV, SIGBUS}) {
    struct sigaction current {};
    if (::sigaction(signal, nullptr, &current) != 0 || (current.sa_flags & SA_ONSTACK) ||
        !(current.sa_flags & SA_SIGINFO))
      continue;
    current.sa_flags |= SA_ONSTACK;
    ::sigaction(signal, &current, nullptr);
  }
}

void onBorder() {
  thread_local const SignalStack stack;
  keepSignalStacks();
}

}  // namespace

void directFatalTo(int file) {
  static std::once_flag once;
  if (file >= 0) {
    std::call_once(once, [] {
      prepareFrames();
      struct sigaction action {};
      action.sa_sigaction = onSignal;
      action.sa_flags = SA_SIGINFO | SA_ONSTACK;
      ::sigfillset(&action.sa_mask);
      for (size_t i = 0; i < std::size(signals); ++i) ::sigaction(signals[i], &action, &before[i]);
      std::set_terminate(onTerminate);
      setBorderHook(onBorder);
    });
    onBorder();
  }
  sessionFile = file;
}

bool dying() { return writer != 0; }

}  // namespace quillon::crash
