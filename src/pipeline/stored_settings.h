#pragma once
// The settings as they lie in the database: the user's boards and all searches, without the boards that the program
// adds by itself.
#include "store/run_records.h"

namespace quillon::store {
class Store;
}

namespace quillon::pipeline {

store::Settings DefaultSettings();                            // before the user or the program has changed anything
Result<store::Settings> StoredSettings(store::Store& store);  // over the defaults

}  // namespace quillon::pipeline
