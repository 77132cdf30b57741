#pragma once
// Which adapter fills in a job's form, or why nobody does.
#include "apply/adapter.h"

namespace quillon::apply {

struct Choice {
  std::shared_ptr<const apply::Adapter> Adapter;
  Url Address;  // of the form, or of the page that leads to the form
};

// The adapter of the job's source, or else the first one that serves the address. Sites that must never be automated
// are refused first. It is quick and needs no browser, so that lists of jobs can call it.
Result<Choice> PickAdapter(const Adapters& adapters, const jobs::Job& job);

// whether an adapter that was made for the site fills it in
bool CanAutoFill(const Adapters& adapters, const jobs::Job& job);
bool CanTryFill(const Adapters& adapters, const jobs::Job& job);  // the same, or the generic one that fills in any form
// Whether automatic mode may send it: only for postings that a board has listed itself, and whose form carries their
// number.
bool AutoReady(const Adapters& adapters, const jobs::Job& job);
// the job sources whose postings automatic mode may apply to
std::vector<std::string> AutoSources(const Adapters& adapters);

// Tells how the adapter differs from the one that made the reviewed dry run: `reviewed version "1" (selected "2")`.
// Empty when they are the same. Only what was recorded then is compared.
std::string ReviewedMismatch(const adapters::Identity& reviewed, const AdapterInfo& selected);

}  // namespace quillon::apply
