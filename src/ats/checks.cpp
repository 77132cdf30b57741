// Whether saved postings are still open, with as few requests as possible: a board's listing answers for all its
// postings, and only what it doesn't show is asked for alone, where that is cheap.
#include "ats/client.h"
#include "ats/readers_internal.h"
#include "base/pattern.h"
#include "base/task.h"
#include "base/text.h"
#include "base/url.h"
#include "jobs/sources.h"
#include "sites/hosts.h"
#include "sites/postings.h"
#include "sites/services.h"
#include "sites/slugs.h"

namespace quillon::ats {

// What one read of a board showed.
struct BoardListing {
  // Both sets hold ids as normID writes them, so look them up in that form only. The unlisted ones
  // exist on the board without being shown there.
  std::set<std::string> ids, unlisted;
  std::map<std::string, int> links;  // how many listed postings carry each
  bool whole = false;                // every open posting of the board is in it
  Time at;
};

namespace {

// A source that isn't in the table counts as one that can't be checked.
jobs::Checked howChecked(std::string_view source) {
  const auto* known = jobs::FindSource(source);
  return known ? known->How : jobs::Checked::no;
}
bool isCheckable(std::string_view source) { return howChecked(source) != jobs::Checked::no; }
// Ashby's answer also holds the postings that exist but aren't listed.
bool tellsUnlisted(std::string_view source) { return source == "ashby"; }

// Saved and listed ids may differ in case or outer spaces; " AA " and "aa" both become "aa".
std::string normID(std::string_view id) { return text::lower(text::trim(id)); }

// A link without what doesn't tell postings apart; employers' own sites name the posting in the query.
std::string linkKey(std::string_view link) {
  const auto url = Url::parse(text::trim(link));
  // An unusable link gives an empty key, which linkKeys removes; otherwise all jobs without a link
  // would seem to share one.
  if (!url || url->hostName().empty()) return {};
  std::string key = text::lower(url->hostName() + std::string(text::trimRightOf(url->RawPath, "/")));
  const Query query = url->query();
  for (const char* name : {"gh_jid", "ashby_jid"})
    if (const auto value = text::trim(query.get(name)); !value.empty())
      key += fmt::format("?{}={}", name, queryEscaped(text::lower(value)));
  return key;
}

// Being a set, it holds a key once even if both links are the same. readListing relies on that
// when it counts how many postings carry a link.
std::set<std::string> linkKeys(const jobs::Job& job) {
  std::set<std::string> keys{linkKey(job.URL), linkKey(job.ApplyURL)};
  keys.erase("");
  return keys;
}

// One saved job prepared for comparison: externalID and links are in the same normal form as those
// of a BoardListing, while job keeps the id as written, for requests.
struct Target {
  std::string id;  // of the saved job
  jobs::Job job;   // what is checked: the saved job, or one made of its link
  bool native;     // found by reading its board
  std::string externalID;
  std::set<std::string> links;
};
struct Group {
  jobs::Board board;
  std::vector<Target> targets;
};

// The target, or why the job can't be checked.
std::expected<Target, std::string> targetOf(const jobs::Job& saved) {
  static const std::string european = "an EU-hosted board this app doesn't read";
  const auto target = [&](const jobs::Job& job, bool native) -> std::expected<Target, std::string> {
    if (sites::IsEUHosted(job)) return std::unexpected(european);
    return Target{saved.ID, job, native, normID(job.ExternalID), linkKeys(job)};
  };
  // A job that names its own checkable board is checked there, and its links aren't consulted. If
  // it was made from a link, it isn't native, so its absence from a listing proves less.
  if (isCheckable(saved.Source) && !text::isBlank(saved.BoardSlug)) return target(saved, !saved.FromLink);
  // These sources end here, before their links are tried.
  if (const auto* known = jobs::FindSource(saved.Source); known && known->OpenOnly && !isCheckable(saved.Source))
    return std::unexpected(saved.Source + " has no way to check one posting");
  // The apply link goes first, and the first link that leads to a checkable board wins.
  for (const auto* link : {&saved.ApplyURL, &saved.URL}) {
    const auto posting = sites::ResolveURL(*link);
    if (!posting || !isCheckable(posting->Source) || posting->Slug.empty()) continue;
    jobs::Job job;
    job.ID = saved.ID;
    job.Company = saved.Company;
    job.Source = posting->Source;
    job.BoardSlug = posting->Slug;
    // The id may be empty where the link names only a board; the check then answers that the link
    // names no posting, unless the link itself is found in the listing.
    job.ExternalID = posting->ID;
    job.URL = job.ApplyURL = *link;
    return target(job, false);
  }
  if (saved.Source == "manual") return std::unexpected("a pasted job without a link to an ATS");
  if (saved.Source == "linkedin") return std::unexpected("a LinkedIn job without a link to an ATS");
  // A blank source reads as "a job posting".
  const auto source = text::trim(saved.Source);
  return std::unexpected(fmt::format("no way to check a {} posting", source.empty() ? "job" : source));
}

bool isRateLimit(const Error& error) {
  const auto* status = error.as<StatusError>();
  return status && status->Code == 429;
}

// Sources whose single postings cost one small request.
bool isConfirmable(const jobs::Job& job) {
  static const Pattern greenhouse("^[0-9]{1,20}$");
  if (job.Source == "greenhouse") return greenhouse.matches(job.ExternalID);
  if (job.Source == "lever" || job.Source == "inhire") return sites::IsUUID(job.ExternalID);
  return job.Source == "recrutei" && sites::IsRecruteiID(job.ExternalID);
}

// A posting's own answer; only that it has an id matters.
struct NumberedPosting {
  int64_t ID = 0;
  static void fields(auto& self, auto&& field) { field("id", self.ID); }
};
// Lever's id is text, where Greenhouse's is a number, hence two types.
struct NamedPosting {
  std::string ID;
  static void fields(auto& self, auto&& field) { field("id", self.ID); }
};

// One call of CheckPostings.
class Check {
 public:
  // Only references are kept, so all four arguments must outlive the Check.
  Check(Core& core, const Context& context, const CheckOptions& options,
        const std::function<void(const PostingCheck&)>& report)
      : core_(core), context_(context), options_(options), report_(report) {}

  // Jobs are first grouped by board, so that one listing serves all of a board's jobs, and then
  // the boards are worked on in parallel. Jobs that can't be checked get their verdict before any
  // request.
  void run(const std::vector<jobs::Job>& jobs) {
    std::vector<Group> groups;
    std::map<std::string, size_t> byBoard;
    for (const auto& job : jobs) {
      auto target = targetOf(job);
      if (!target) {
        tell(job.ID, Unknown, target.error());
        continue;
      }
      const auto& checked = target->job;
      // The value offered is the index that a new group would get: with two groups present, a
      // third board gets 2. For a board already known, nothing is inserted and place leads to its
      // earlier index. Slugs that differ only in case share a group.
      const auto [place, fresh] = byBoard.try_emplace(boardKey(checked.Source, checked.BoardSlug), groups.size());
      if (fresh) groups.push_back({{checked.Source, checked.BoardSlug, checked.Company}, {}});
      // The move comes last because checked refers into target.
      groups[place->second].targets.push_back(std::move(*target));
    }
    // Zero stands for the default of 60 seconds. A negative value sets no limit per board, and
    // only the caller's context can end the work.
    const Duration limit = options_.BoardTimeout == Duration::zero() ? Duration(60s) : options_.BoardTimeout;
    const size_t atOnce = options_.Concurrency < 1 ? 4 : size_t(options_.Concurrency);
    inParallel(context_, "posting check", groups.size(), atOnce, [&](size_t at) {
      const Group& group = groups[at];
      const Context board = limit > Duration::zero() ? context_.withTimeout(limit) : context_.child();
      // A fault costs the verdicts of its own board only.
      (void)guarded("posting check", [&] {
        howChecked(group.board.Source) == jobs::Checked::oneByOne ? checkEach(board, group)
                                                                  : checkListing(board, group);
      });
    });
  }

 private:
  // Serves both to group jobs and as the key of the ListingCache, so a change here affects both.
  static std::string boardKey(std::string_view source, std::string_view slug) {
    return fmt::format("{}:{}", source, text::lower(slug));
  }

  // Looks at the caller's context, not the board's: a board that runs out of time still reports
  // its jobs as unknown, but once the whole check has ended nothing more is reported. The lock is
  // needed because boards run in parallel, and it spares the callback its own.
  void tell(const std::string& id, std::string_view state, std::string why) {
    std::lock_guard lock(mutex_);  // one verdict at a time
    if (!context_.ended()) report_({id, std::string(state), std::move(why)});
  }

  // For sources whose listing isn't used. After the first rate limit, the board's remaining jobs
  // are reported as unknown without further requests.
  void checkEach(const Context& context, const Group& group) {
    bool limited = false;
    for (const auto& target : group.targets) {
      if (const auto going = context.check(); !going) {
        tell(target.id, Unknown, "timed out: " + going.error().text());
      } else if (limited) {
        tell(target.id, Unknown, "the board is rate limiting");
      } else if (target.job.ExternalID.empty()) {
        tell(target.id, Unknown, "the link names no posting");
      } else if (const auto read = readAlone(context, target.job); read) {
        tell(target.id, Open, "the posting is open");
      } else if (read.error().is(ErrPostingClosed)) {
        tell(target.id, Expired, "the posting is gone or closed");
      } else {
        // Reached only while limited is false, so the assignment can't undo an earlier limit.
        limited = isRateLimit(read.error());
        tell(target.id, Unknown, read.error().text());
      }
    }
  }

  // A cached listing may settle jobs as open; the rest wait for a fresh one. If the cache answers
  // for all, no request is made.
  void checkListing(const Context& context, const Group& group) {
    const std::string key = boardKey(group.board.Source, group.board.Slug);
    // Points into group.targets, which must not change while these are in use.
    std::vector<const Target*> left;
    const auto known = options_.Listings ? options_.Listings->Get(key, core_.now()) : nullptr;
    for (const auto& target : group.targets) {
      if (known && isListed(target, *known))
        tell(target.id, Open, "listed on its board");
      else
        left.push_back(&target);  // an older listing never proves that a posting is gone
    }
    if (left.empty()) return;

    const auto listing = readListing(context, group.board);
    if (!listing) {
      // How Sólides answers for a company that it doesn't know has never been seen.
      const bool gone = listing.error().is(ErrBoardNotFound) && group.board.Source != "solides";
      for (const auto* target : left) {
        // A job known only from a link stays unknown even if its board is missing.
        if (gone && target->native)
          tell(target->id, Expired, "the board is gone");
        else
          tell(target->id, Unknown, listing.error().text());
      }
      return;
    }
    // Partial listings are stored too. That does no harm, as a cached listing is only used to show
    // that a posting is open.
    if (options_.Listings) options_.Listings->Put(key, *listing);
    // Shared by all calls of decide for this board, so one rate limit stops the single requests of
    // the jobs that follow.
    bool limited = false;
    for (const auto* target : left) decide(context, *target, **listing, limited);
  }

  // The order matters: being listed settles it, then the posting is asked for alone where that is
  // cheap, and only then does absence count. Absence closes a posting only if the whole board was
  // read.
  void decide(const Context& context, const Target& target, const BoardListing& listing, bool& limited) {
    if (isListed(target, listing)) return tell(target.id, Open, "listed on its board");
    if (target.externalID.empty()) return tell(target.id, Unknown, "the link names no posting");
    if (isConfirmable(target.job)) {
      if (limited || context.ended())
        return tell(target.id, Unknown, "the board is rate limiting, or the check timed out");
      return confirm(context, target, limited);
    }
    if (!listing.whole) return tell(target.id, Unknown, "not in the part of the board that was read");
    // Ashby names its unlisted postings as well, so there absence closes even a job that came from
    // a link.
    if (!target.native && !tellsUnlisted(target.job.Source))
      return tell(target.id, Unknown, "not listed on its board, but it came from a link: it may be open there");
    tell(target.id, Expired, "no longer listed on its board");
  }

  void confirm(const Context& context, const Target& target, bool& limited) {
    const auto read = readAlone(context, target.job);
    if (read) return tell(target.id, Open, "the posting is open, though not listed");
    const Error& error = read.error();
    // For a job made from a Lever link, not found isn't proof of closing, so this has to come
    // before the general case below.
    if (target.job.Source == "lever" && target.job.FromLink && error.is(ErrBoardNotFound))
      return tell(target.id, Unknown, "Lever doesn't list this posting and won't show it alone");
    // Direct reads report a missing posting as ErrBoardNotFound, while details turns that into
    // ErrPostingClosed; both mean the same here.
    if (error.is(ErrBoardNotFound) || error.is(ErrPostingClosed))
      return tell(target.id, Expired, "no longer listed, and the posting is gone or closed");
    limited = isRateLimit(error);
    tell(target.id, Unknown, error.text());
  }

  // Asks for the posting itself.
  Result<void> readAlone(const Context& context, jobs::Job job) {
    const Core core = core_.of(job.Source, job.BoardSlug);
    const auto address = [&](std::string_view path, const std::string& id) {
      return core.hostBase(job.Source) + filled(path, {{"slug", job.BoardSlug}, {"id", id}});
    };
    if (job.Source == "greenhouse") {
      NumberedPosting posting;
      return core.getJSON(context, address(sites::greenhouse::Posting, job.ExternalID), posting);
    }
    if (job.Source == "lever") {
      NamedPosting posting;
      return core.getJSON(context, address(sites::lever::Posting, text::lower(job.ExternalID)), posting);
    }
    // Without this, details would return the job unchanged and send no request, and any posting
    // would seem open.
    job.DetailsPending = true;
    TRY(details(core_, context, job));
    return {};
  }

  // Unlisted ids count as well, since such a posting still exists. If the id doesn't match, a link
  // will do, provided that exactly one listed posting carries it.
  static bool isListed(const Target& target, const BoardListing& listing) {
    if (!target.externalID.empty() &&
        (listing.ids.contains(target.externalID) || listing.unlisted.contains(target.externalID)))
      return true;
    return std::any_of(target.links.begin(), target.links.end(), [&](const auto& link) {
      const auto found = listing.links.find(link);
      return found != listing.links.end() && found->second == 1;  // a link that several postings share proves nothing
    });
  }

  Result<std::shared_ptr<const BoardListing>> readListing(const Context& context, const jobs::Board& board) {
    auto read = std::make_shared<BoardListing>();
    // Taken before the request, so the listing's age includes the time spent reading it.
    read->at = core_.now();
    std::optional<bool> ended;
    Listing listing;
    // The reader may set this through the pointer to tell whether it reached the end of the board.
    listing.Ended = &ended;
    listing.Unlisted = [&](std::string_view id) {
      if (std::string tidy = normID(id); !tidy.empty()) read->unlisted.insert(std::move(tidy));
    };
    const Jobs jobs = TRY(list(core_, context, board, listing));
    for (const auto& job : jobs) {
      if (std::string id = normID(job.ExternalID); !id.empty()) read->ids.insert(std::move(id));
      for (const auto& link : linkKeys(job)) ++read->links[link];
    }
    // An empty answer may also mean that something is wrong with the board.
    read->whole = ended.value_or(howChecked(board.Source) == jobs::Checked::byListing) &&
                  !(jobs.empty() && read->unlisted.empty());
    return read;
  }

  Core& core_;
  const Context& context_;
  const CheckOptions& options_;
  const std::function<void(const PostingCheck&)>& report_;
  // Held while report_ runs, so a slow callback holds up the verdicts of the other boards.
  std::mutex mutex_;
};

}  // namespace

// An entry is good while younger than timeToLive_: with 10 minutes, it serves at 9 and is dropped
// at exactly 10. One dated after now, as when the clock was set back, is dropped too.
std::shared_ptr<const BoardListing> ListingCache::Get(const std::string& board, Time now) {
  std::lock_guard lock(mutex_);
  const auto found = listings_.find(board);
  if (found == listings_.end()) return nullptr;
  const Time at = found->second->at;
  if (now >= at && now - at < timeToLive_) return found->second;
  listings_.erase(found);
  return nullptr;
}

void ListingCache::Put(const std::string& board, std::shared_ptr<const BoardListing> listing) {
  std::lock_guard lock(mutex_);
  // Clears out entries that are too old compared with the new one, so boards no longer asked for
  // don't pile up. It must run before the move below, as it reads listing->at.
  std::erase_if(listings_, [&](const auto& entry) { return listing->at - entry.second->at >= timeToLive_; });
  listings_[board] = std::move(listing);
}

void Client::CheckPostings(const Context& context, const std::vector<jobs::Job>& jobs, const CheckOptions& options,
                           const std::function<void(const PostingCheck&)>& report) {
  Check(*core_, context, options, report).run(jobs);
}

}  // namespace quillon::ats
