#pragma once
// The documents made for a job. For each job one tailoring runs at a time; whoever asks meanwhile gets its result.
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

// The documents couldn't be rendered or written, though the service had answered. Found with as<RenderError>().
struct RenderError {
  std::string Message;
  std::string text() const { return Message; }
};

std::string safeName(std::string_view id);  // a job's id as the name of a folder

// Puts the candidate's name and contact details as they are now in the place of those that a résumé still has. Answers
// whether there were any.
bool updateContacts(resume::Resume& resume, const profile::Profile& profile);

// What the profile and the achievements bank tell now, to hold documents against.
class ToldNow {
 public:
  ToldNow(const Brain& brain, const profile::Profile& profile);
  // Whether something that stands in the documents was changed or deleted since. Nobody knows it of documents of
  // earlier versions: of them only the name and contact details are compared.
  bool outdates(const store::Tailored& tailored) const;
  // Whether the service must write them anew for that; a changed résumé's head it needn't.
  bool rewrites(const std::optional<resume::Facts>& madeFrom) const;

 private:
  const profile::Profile& profile_;
  resume::Facts facts_;
  bool bankRead_ = false;
};
// Whether the documents don't tell what they were made from. The profile's own résumé does, by itself.
inline bool originUnknown(const store::Tailored& tailored) { return !tailored.MadeFrom && !tailored.Untailored; }

class Tailoring {
 public:
  Tailoring(const Common& common, const Brain& brain, Discoverer& discoverer, Renderer& renderer)
      : common_(common), brain_(brain), discoverer_(discoverer), renderer_(renderer) {}

  // New documents by the service.
  Result<store::Tailored> tailor(const Context& context, const profile::Profile& profile, const store::JobRecord& job,
                                 int64_t* aiCalls = nullptr);
  // The job's documents as they are, and tailored only when there are none or when the profile doesn't tell any more
  // what they say. They are rendered again when files are missing, and as new ones when only their head has changed.
  Result<store::Tailored> ensureTailored(const Context& context, const profile::Profile& profile,
                                         const store::JobRecord& job);
  // The same for documents that go out without anybody's look at them: those are made anew of which nobody knows what
  // they were made from.
  Result<store::Tailored> ensureCurrent(const Context& context, const profile::Profile& profile,
                                        const store::JobRecord& job);
  bool outdated(const profile::Profile& profile, const store::Tailored& tailored) const {
    return ToldNow(brain_, profile).outdates(tailored);
  }
  // The profile's own résumé as the job's document, because the user chose it.
  Result<store::Tailored> useDefaultResume(const Context& context, const profile::Profile& profile,
                                           const store::JobRecord& job);

  // Marks jobs as waiting for their documents or, with `active`, as being tailored, for as long as the mark lives. Both
  // ends tell the page; markQuietly leaves the first one to its caller, who holds a lock.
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
  [[nodiscard]] std::vector<Mark> trackWaiting(const std::vector<std::string>& ids);  // one event for all
  std::string tailorActivity(std::string_view id) const;                              // "tailoring", "queued" or empty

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
  mutable std::mutex mutex_;  // of the tables; never held while somebody tailors, waits or tells the page
  std::map<std::string, std::shared_ptr<Flight>, std::less<>> flights_;
  std::map<std::string, int, std::less<>> waiting_, active_;
};

}  // namespace quillon::pipeline
