#pragma once
// The settings as they are stored: the user's boards and all searches, without the boards that the program adds by
// itself.
#include "store/run_records.h"

namespace quillon::store {
class Store;
}

namespace quillon::pipeline {

store::Settings DefaultSettings();  // used until the user or the program has changed something
Result<store::Settings> StoredSettings(store::Store& store);  // with defaults for what isn't stored

}  // namespace quillon::pipeline
