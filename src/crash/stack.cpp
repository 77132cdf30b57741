#include <dlfcn.h>
#include <elf.h>
#include <link.h>
#include <ucontext.h>
#include <unistd.h>
#include <unwind.h>

#include <cstring>

#include "base/text.h"
#include "crash/stack_internal.h"

namespace quillon::crash {
namespace {

constexpr size_t buildLength = 16;  // digits; the scrubber takes 32 and more for a secret
char programName[64] = "program";

// The identity that the linker gave a loaded module, from its notes in memory. Safe in a signal's handler.
bool buildOf(uintptr_t base, const ElfW(Phdr) * headers, size_t count, char (&build)[buildLength + 1]) {
  for (size_t i = 0; i < count; ++i) {
    if (headers[i].p_type != PT_NOTE) continue;
    const char* at = reinterpret_cast<const char*>(base + headers[i].p_vaddr);
    const char* const end = at + headers[i].p_memsz;
    while (end - at > ptrdiff_t(sizeof(ElfW(Nhdr)))) {
      const auto* note = reinterpret_cast<const ElfW(Nhdr)*>(at);
      const char* name = at + sizeof *note;
      const char* bytes = name + (note->n_namesz + 3) / 4 * 4;
      at = bytes + (note->n_descsz + 3) / 4 * 4;
      if (note->n_type != NT_GNU_BUILD_ID || note->n_namesz != 4 || std::memcmp(name, "GNU", 4) != 0) continue;
      if (note->n_descsz * 2 < buildLength) return false;
      for (size_t digit = 0; digit < buildLength; ++digit)
        build[digit] = "0123456789abcdef"[static_cast<unsigned char>(bytes[digit / 2]) >> (digit % 2 ? 0 : 4) & 15];
      build[buildLength] = 0;
      return true;
    }
  }
  return false;
}

// One function of a stack, in one piece: other threads may write to the same file.
void putFrame(Out& out, uintptr_t place) {
  struct Piece final : Out {
    char bytes[256];
    size_t used = 0;
    void write(const char* from, size_t count) override {
      count = std::min(count, sizeof bytes - used);
      std::memcpy(bytes + used, from, count);
      used += count;
    }
  } piece;
  dl_find_object module{};
  if (::_dl_find_object(reinterpret_cast<void*>(place), &module) == 0) {
    const uintptr_t base = module.dlfo_link_map->l_addr;
    const char* path = module.dlfo_link_map->l_name;
    const char* slash = path ? std::strrchr(path, '/') : nullptr;
    const char* name = slash ? slash + 1 : path;
    char shortened[100] = {};
    std::strncpy(shortened, name && *name ? name : programName, sizeof shortened - 1);
    put(piece, shortened);
    put(piece, "+0x");
    putNumber(piece, place - base, 16);
    put(piece, "\n\tbuild ");
    char build[buildLength + 1];
    const auto* header = static_cast<const ElfW(Ehdr)*>(module.dlfo_map_start);
    const bool known =
        std::memcmp(header->e_ident, ELFMAG, SELFMAG) == 0 &&
        buildOf(base, reinterpret_cast<const ElfW(Phdr)*>(reinterpret_cast<const char*>(header) + header->e_phoff),
                header->e_phnum, build);
    put(piece, known ? build : "unknown");
    put(piece, "\n");
  } else {
    put(piece, "0x");
    putNumber(piece, place, 16);
    put(piece, "\n\toutside of every module\n");
  }
  out.write(piece.bytes, piece.used);
}

void putHeader(Out& out, pid_t thread) {
  put(out, "thread ");
  putNumber(out, uintptr_t(thread), 10);
  put(out, " [failed]:\n");
}

struct SignalWalk {
  Out& out;
  bool firstWritten = false;
  bool begun = false;
  int count = 0;
};

// The handler's own functions come first. What was interrupted is the first whose address is exact, no return address.
// Each function is written as it is found: the walk itself may fail on a damaged stack.
_Unwind_Reason_Code signalStep(_Unwind_Context* context, void* argument) {
  SignalWalk& walk = *static_cast<SignalWalk*>(argument);
  int exact = 0;
  const uintptr_t place = _Unwind_GetIPInfo(context, &exact);
  const bool first = !walk.begun && exact;
  walk.begun = walk.begun || exact;
  if (!walk.begun || (first && walk.firstWritten)) return _URC_NO_REASON;
  if (place == 0 || ++walk.count == 48) return _URC_END_OF_STACK;
  putFrame(walk.out, exact ? place : place - 1);
  return _URC_NO_REASON;
}

}  // namespace

void put(Out& out, const char* text) { out.write(text, std::strlen(text)); }

void putNumber(Out& out, uintptr_t value, unsigned base) {
  char digits[24];
  size_t at = sizeof digits;
  do digits[--at] = "0123456789abcdef"[value % base];
  while ((value /= base) != 0);
  out.write(digits + at, sizeof digits - at);
}

void putFrames(Out& out, const Frames& frames) {
  putHeader(out, frames.thread);
  for (int i = 0; i < frames.count; ++i) putFrame(out, frames.places[size_t(i)]);
}

void prepareFrames() {
  char path[4096];
  const ssize_t length = ::readlink("/proc/self/exe", path, sizeof path - 1);
  if (length > 0) {
    path[length] = 0;
    std::strncpy(programName, std::strrchr(path, '/') + 1, sizeof programName - 1);
  }
  (void)framesHere();  // whatever the unwinder sets up at its first use
}

void putSignalFrames(Out& out, const void* signalContext) {
  putHeader(out, ::gettid());
  SignalWalk walk{out};
#ifdef __x86_64__
  const auto& registers = static_cast<const ucontext_t*>(signalContext)->uc_mcontext.gregs;
  const uintptr_t place = uintptr_t(registers[REG_RIP]);
  putFrame(out, place);
  walk.firstWritten = true;
  // After a call to where no code is, nothing tells how to go on; but the caller's address lies on top of the stack.
  dl_find_object module{};
  if (::_dl_find_object(reinterpret_cast<void*>(place), &module) != 0)
    return putFrame(out, *reinterpret_cast<const uintptr_t*>(registers[REG_RSP]) - 1);
#endif
  _Unwind_Backtrace(signalStep, &walk);
}

std::string dumpOf(const Frames& frames) {
  struct Text final : Out {
    std::string text;
    void write(const char* bytes, size_t count) override { text.append(bytes, count); }
  } out;
  putFrames(out, frames);
  return named(out.text);
}

std::optional<uintptr_t> baseOf(std::string_view build) {
  struct Search {
    std::string_view build;
    std::optional<uintptr_t> base;
  } search{build, {}};
  ::dl_iterate_phdr(
      [](dl_phdr_info* info, size_t, void* argument) {
        Search& wanted = *static_cast<Search*>(argument);
        char found[buildLength + 1];
        if (!buildOf(info->dlpi_addr, info->dlpi_phdr, info->dlpi_phnum, found) || wanted.build != found) return 0;
        wanted.base = info->dlpi_addr;
        return 1;
      },
      &search);
  return search.base;
}

}  // namespace quillon::crash
