// The program as a user installed it, with that user before it: what he clicks stands in QUILLON_ROAD. A restart of the
// program passes that on.
#include "app/test_user.h"

using namespace quillon;

int main() {
  app::RunWithUser(std::getenv("QUILLON_ROAD"), [] {
    // The copy before this one has named itself, and must be gone before anything is opened.
    const files::fs::path file = std::getenv("QUILLON_ROAD_OPEN");
    const auto before = text::integer(files::read(file).value_or(""));
    if (before && processExists(pid_t(*before))) app::User().Tell("two copies at once");
    (void)files::writeAtomic(file, std::to_string(::getpid()));
  });
}
