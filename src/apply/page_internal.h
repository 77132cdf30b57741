#pragma once
// Scripts and helpers for the files of this folder that look at pages.
#include "apply/page.h"
#include "apply/scripts_internal.h"
#include "browser/page_script.h"

namespace quillon::apply {

// The address of the tab's page; an empty one when it doesn't answer.
inline Url pageAddress(const forms::Run& run) {
  return Url::parse(run.Tab.Address(run.Life.withTimeout(PageLimit)).value_or("")).value_or(Url());
}

// ErrFormNotFound without a more precise reason, such as a sign-in page.
inline bool isBareNotFound(const Error& error) { return error.is(adapters::ErrFormNotFound) && error.causes().empty(); }

}  // namespace quillon::apply
