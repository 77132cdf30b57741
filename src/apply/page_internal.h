#pragma once
// Scripts and helpers for the files of this folder that look at pages.
#include "apply/page.h"
#include "apply/scripts_internal.h"
#include "browser/page_script.h"

namespace quillon::apply {

// ErrFormNotFound without a more precise reason, such as a sign-in page.
inline bool isBareNotFound(const Error& error) { return error.is(adapters::ErrFormNotFound) && error.causes().empty(); }

}  // namespace quillon::apply
