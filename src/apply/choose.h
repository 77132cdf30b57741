#pragma once
// Which adapter fills in a job's form, or why nobody does.
#include "apply/adapter.h"

namespace quillon::apply {

struct Choice {
  std::shared_ptr<const apply::Adapter> Adapter;
  Url Address;  // of the form, or of the page that leads to it
};

// The adapter of the job's source, else the first that serves the address. Sites that are never automated are refused
// before any adapter is asked. Quick and without a browser: lists of jobs are judged by it.
Result<Choice> PickAdapter(const Adapters& adapters, const jobs::Job& job);

bool CanAutoFill(const Adapters& adapters, const jobs::Job& job);  // by an adapter that knows the site
bool CanTryFill(const Adapters& adapters, const jobs::Job& job);   // or by the generic one
// And without the user: only what a board itself has listed, whose form tells that it is this posting's.
bool AutoReady(const Adapters& adapters, const jobs::Job& job);
std::vector<std::string> AutoSources(const Adapters& adapters);  // the job sources whose forms are sent like that

// How the adapter differs from the one whose dry run was reviewed: `reviewed version "1" (selected "2")`. Empty when it
// doesn't. What wasn't recorded isn't compared.
std::string ReviewedMismatch(const adapters::Identity& reviewed, const AdapterInfo& selected);

}  // namespace quillon::apply
