/*
 * Pairs a job with the adapter that fills in its form. The job's address is checked first, then
 * the refusals, and only then are the adapters asked, in the order of the list. Whether a job can
 * be filled in or sent automatically is decided by running the same choice again and adding
 * conditions, so a job that is refused here is refused there too. Nothing is remembered between
 * calls.
 */
#include "apply/choose.h"

#include <algorithm>

#include "adapters/outcomes.h"
#include "apply/owner.h"
#include "apply/page.h"
#include "base/pattern.h"
#include "base/text.h"
#include "jobs/listed.h"
#include "sites/postings.h"

namespace quillon::apply {
namespace {

Result<Url> addressOf(const jobs::Job& job) {
  const std::string& given = job.ApplyURL.empty() ? job.URL : job.ApplyURL;
  const auto parsed = Url::parse(text::trim(given));
  const bool web = parsed && (parsed->Scheme == "https" || parsed->Scheme == "http") && !parsed->hostName().empty();
  if (!web || parsed->HasUser) return fail("apply: bad apply url {}", text::quoted(given));
  const std::string written = parsed->text(), posting = sites::InhirePostingURL(written, job.Title);
  return posting == written ? parsed : Url::parse(posting);
}

Result<void> allowed(const jobs::Job& job, const Url& address) {
  TRY(OffLimits(address));
  if (job.Source == "recrutei") return fail(adapters::ErrRecrutei);
  if (IsOthers(job, address)) return fail(adapters::ErrOthersForm);
  return {};
}

}  // namespace

Result<Choice> PickAdapter(const Adapters& adapters, const jobs::Job& job) {
  Url address = TRY(addressOf(job));
  TRY(allowed(job, address));
  // Both searches also demand that the adapter authorizes the address. An adapter of the job's own
  // source is therefore passed over when the address isn't one of its destinations, and the second
  // search may still find another by address.
  const auto first = [&](const auto& fits) {
    return std::ranges::find_if(
        adapters, [&](const auto& adapter) { return fits(*adapter) && adapter->AuthorizesDestination(address); });
  };
  auto found = adapters.end();
  if (!job.Source.empty()) found = first([&](const Adapter& adapter) { return adapter.Source() == job.Source; });
  if (found == adapters.end()) found = first([&](const Adapter& adapter) { return adapter.Match(address); });
  if (found == adapters.end()) return fail(adapters::ErrNoAdapter);
  return Choice{*found, std::move(address)};
}

bool CanAutoFill(const Adapters& adapters, const jobs::Job& job) {
  const auto choice = PickAdapter(adapters, job);
  return choice && !choice->Adapter->Source().empty();
}
bool CanTryFill(const Adapters& adapters, const jobs::Job& job) { return bool(PickAdapter(adapters, job)); }
static bool sendsAlone(const Adapter& adapter) { return !adapter.Source().empty() && !adapter.Beta(); }
std::vector<std::string> AutoSources(const Adapters& adapters) {
  std::vector<std::string> sources;
  for (const auto& adapter : adapters)
    if (sendsAlone(*adapter)) sources.push_back(adapter->Source());
  return sources;
}
bool AutoReady(const Adapters& adapters, const jobs::Job& job) {
  const auto choice = PickAdapter(adapters, job);
  if (!choice || !sendsAlone(*choice->Adapter) || !jobs::IsListed(job)) return false;
  // Asked as for a run that nobody watches, as Engine::fill does. Without a reach or a Navigate
  // rule there is no further limit.
  const auto reach = choice->Adapter->Reach(choice->Address, true);
  return !reach || !reach->Navigate || reach->Navigate(&choice->Address);
}

std::string ReviewedMismatch(const adapters::Identity& reviewed, const AdapterInfo& selected) {
  std::string differences;
  const auto compare = [&](std::string_view name, std::string_view before, std::string_view now) {
    // A field that the review left empty counts as equal. Ids "a" and "b" with versions "1" and
    // "2" give: reviewed id "a" (selected "b"), version "1" (selected "2").
    if (before.empty() || before == now) return;
    differences += fmt::format("{}{} {} (selected {})", differences.empty() ? "reviewed " : ", ", name,
                               text::quoted(before), text::quoted(now));
  };
  compare("id", reviewed.AdapterID, selected.AdapterID);
  compare("version", reviewed.AdapterVersion, selected.AdapterVersion);
  compare("digest", reviewed.AdapterDigest, selected.AdapterDigest);
  if (!selected.VariantDeferred) compare("variant", reviewed.AdapterVariant, selected.AdapterVariant);
  compare("policy", reviewed.AdapterPolicy, selected.AdapterPolicy);
  return differences;
}

}  // namespace quillon::apply
