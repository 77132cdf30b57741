#include "store/store.h"

#include <fcntl.h>
#include <sys/file.h>

#include "base/files.h"
#include "base/process.h"
#include "i18n/i18n.h"
#include "store/files_internal.h"
#include "store/job_rows_internal.h"
#include "store/looked_at_internal.h"
#include "store/schema_internal.h"

namespace quillon::store {

Store::Store(std::filesystem::path folder, std::unique_ptr<Connection> connection, std::unique_ptr<Connection> reading)
    : folder_(std::move(folder)),
      connection_(std::move(connection)),
      reading_(std::move(reading)),
      looked_(std::make_unique<LookedAt>()) {}
Store::~Store() = default;

Result<std::unique_ptr<Store>> Store::Open(const std::filesystem::path& folder) {
  auto opened = open(folder);
  if (opened) return opened;
  const Error& cause = opened.error();
  if (cause.is(ErrNewerData))
    return i18n::Errorf(
        "A newer version of Quillon has used your data in {}. Open them with that version, or install the newest one. "
        "({})",
        "Uma versão mais nova do Quillon usou seus dados em {}. Abra-os com ela ou instale a versão mais recente. ({})",
        folder.string(), cause);
  if (cause.is(ErrDamagedData))
    return i18n::Errorf(
        "Your data in {} are damaged: Quillon can't read the file quillon.db. Put a copy of that folder in its place. "
        "If you have none, move the file away to start anew. ({})",
        "Seus dados em {} estão danificados: o Quillon não consegue ler o arquivo quillon.db. Coloque uma cópia dessa "
        "pasta no lugar dela. Se não tiver nenhuma, tire o arquivo dali para começar de novo. ({})",
        folder.string(), cause);
  if (cause.is(ErrDiskFull))
    return i18n::Errorf(
        "The disk is full: there is no room to open your data in {}. They are unharmed: free some space, then try "
        "again. "
        "({})",
        "O disco está cheio: não há espaço para abrir seus dados em {}. Eles estão intactos: libere espaço e tente de "
        "novo. ({})",
        folder.string(), cause);
  return opened;
}

Result<std::unique_ptr<Store>> Store::open(const std::filesystem::path& folder) {
  TRY(files::makeFolders(folder, 0700));
  const std::filesystem::path file = folder / "quillon.db";
  auto connection = Connection::open(file);
  if (!connection) return fail("migrate: {}", connection.error());
  // What is done here is done again should the power fail now. So the disk needn't confirm each step, only their order;
  // the first write after it confirms them all.
  TRY(Session(**connection).script("PRAGMA synchronous = NORMAL"));
  {
    // Two programs that start at once: the second one finds all done.
    const Descriptor turn(::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC));
    (void)::flock(turn.get(), LOCK_EX);
    if (auto done = keepCopy(**connection, folder); !done) return fail("keep a copy: {}", done.error());
    if (auto done = migrate(**connection); !done) return fail("migrate: {}", done.error());
  }
  if (auto done = prepareJobList(**connection); !done) return fail("migrate: {}", done.error());
  if (auto done = backfillDedupeKeys(**connection); !done) return fail("backfill dedupe keys: {}", done.error());
  TRY(removeRemaining(**connection, folder));
  TRY(Session(**connection).script("PRAGMA synchronous = FULL"));
  auto reading = TRY(Connection::openForReading(file));
  return std::unique_ptr<Store>(new Store(folder, std::move(*connection), std::move(reading)));
}

Result<void> Store::Close() {
  const Result<void> read = reading_->close();
  TRY(connection_->close());  // last: it leaves one whole file behind
  return read;
}

// A time only knows its offset. When that is the computer's own, the computer's calendar counts: where the clock
// changes at midnight the day begins later.
Time StartOfDay(const Time& time) {
  if (time.offset() == time.local().offset()) return time.startOfDay();
  const Time::Civil day = time.civil();
  return Time::fromCivil(day.year, day.month, day.day, 0, 0, 0, 0, time.offset());
}

}  // namespace quillon::store
