#pragma once
// Makes the documents for a job. Only one tailoring runs for each job; further callers wait for it and get the same
// result.
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <optional>

#include "pipeline/common_internal.h"
#include "resume/facts.h"
#include "store/document_records.h"

namespace quillon::pipeline {

class Brain;

// The service has answered, but the documents couldn't be made or written. Found with as<RenderError>().
struct RenderError {
  std::string Message;
  std::string text() const { return Message; }
};

std::string safeName(std::string_view id);  // turns a job's id into a name for a folder

// Replaces the candidate's name and contact details in a résumé by the present ones. Returns whether anything has
// changed.
bool updateContacts(resume::Resume& resume, const profile::Profile& profile);

// What the profile and the achievements say now, for comparing documents with them.
class ToldNow {
 public:
  ToldNow(const Brain& brain, const profile::Profile& profile);
  // Whether a fact in the documents was changed or deleted since. Documents of earlier versions don't name their facts:
  // for these, only the name and contact details are compared.
  bool outdates(const store::Tailored& tailored) const;
  // Whether the service must write the documents again. That isn't necessary if only the contact details have changed.
  bool rewrites(const std::optional<resume::Facts>& madeFrom) const;

 private:
  const profile::Profile& profile_;
  resume::Facts facts_;
  bool bankRead_ = false;
};
// Whether it is unknown from which facts the documents were made. The profile's own résumé always counts as known.
inline bool originUnknown(const store::Tailored& tailored) { return !tailored.MadeFrom && !tailored.Untailored; }

class Tailoring {
 public:
  Tailoring(const Common& common, const Brain& brain, Discoverer& discoverer, Renderer& renderer)
      : common_(common), brain_(brain), discoverer_(discoverer), renderer_(renderer) {}

  // Has the service write new documents.
  Result<store::Tailored> tailor(const Context& context, const profile::Profile& profile, const store::JobRecord& job,
                                 int64_t* aiCalls = nullptr);
  // The job's documents. The service writes them only if there are none, or if they contain something that the profile
  // no longer says. Missing files are made again. If only the contact details have changed, they are replaced.
  Result<store::Tailored> ensureTailored(const Context& context, const profile::Profile& profile,
                                         const store::JobRecord& job);
  // The same for documents that are sent without anybody having looked at them. They are also written again if it is
  // unknown from which facts they were made.
  Result<store::Tailored> ensureCurrent(const Context& context, const profile::Profile& profile,
                                        const store::JobRecord& job);
  bool outdated(const profile::Profile& profile, const store::Tailored& tailored) const {
    return ToldNow(brain_, profile).outdates(tailored);
  }
  // Uses the profile's own résumé for this job, because the user has chosen it.
  Result<store::Tailored> useDefaultResume(const Context& context, const profile::Profile& profile,
                                           const store::JobRecord& job);

  // Marks jobs as waiting for their documents or, with `active`, as being tailored, until the object is destroyed. The
  // page is told at the beginning and at the end. markQuietly leaves the first message to its caller, who holds a lock.
  class Mark {
   public:
    Mark() = default;
    Mark(Mark&& other) noexcept
        : tailoring_(std::exchange(other.tailoring_, nullptr)), id_(std::move(other.id_)), active_(other.active_) {}
    Mark& operator=(Mark&& other) noexcept;
    ~Mark() { release(); }
    void release();

   private:
    friend class Tailoring;
    Tailoring* tailoring_ = nullptr;
    std::string id_;
    bool active_ = false;
  };
  [[nodiscard]] Mark markQuietly(std::string_view id, bool active);
  [[nodiscard]] Mark trackTailoring(std::string_view id, bool active);
  // sends only one event for all of them
  [[nodiscard]] std::vector<Mark> trackWaiting(const std::vector<std::string>& ids);
  std::string tailorActivity(std::string_view id) const;  // "tailoring", "queued" or empty

 private:
  using Work = std::function<Result<store::Tailored>()>;
  struct Flight;
  Result<store::Tailored> shareTailoring(const Context& context, std::string_view id, const Work& work);
  Result<store::Tailored> tailorOnce(const Context& context, const profile::Profile& profile, store::JobRecord job,
                                     int64_t* aiCalls);
  Result<store::Tailored> ensureTailoredOnce(const Context& context, const profile::Profile& profile,
                                             const store::JobRecord& job);
  Result<std::filesystem::path> folderFor(std::string_view id, const Time& created) const;
  Result<store::Tailored> renderTailored(const Context& context, const store::JobRecord& job,
                                         const resume::Resume& resume, std::string_view coverLetter,
                                         const Time& created);

  const Common& common_;
  const Brain& brain_;
  Discoverer& discoverer_;
  Renderer& renderer_;
  // protects the tables; never held while documents are made, a thread waits or the page is told something
  mutable std::mutex mutex_;
  std::map<std::string, std::shared_ptr<Flight>, std::less<>> flights_;
  std::map<std::string, int, std::less<>> waiting_, active_;
};

}  // namespace quillon::pipeline
