#pragma once
// For whoever calls the scripts of this folder.
#include "apply/page.h"
#include "apply/scripts_internal.h"
#include "browser/page_script.h"

namespace quillon::apply {

// A wall is one kind of a missing form; the sentinel itself names none.
inline bool isBareNotFound(const Error& error) { return error.is(adapters::ErrFormNotFound) && error.causes().empty(); }

}  // namespace quillon::apply
