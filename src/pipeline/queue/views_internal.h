/*
 * Turns stored job records into the views that the page shows, singly, in a list or for the whole
 * queue, with the help of the pipeline parts it refers to.
 */
#pragma once
// Completes jobs for the page with what only the pipeline knows.
#include "pipeline/common_internal.h"
#include "store/page_records.h"

namespace quillon::pipeline {

class Brain;
class FillableForms;
class Tailoring;
class ToldNow;
class Wishes;

class JobViews {
 public:
  JobViews(const Common& common, const Brain& brain, const FillableForms& forms, const Tailoring& tailoring,
           Wishes& wishes)
      : common_(common), brain_(brain), forms_(forms), tailoring_(tailoring), wishes_(wishes) {}

  std::vector<store::JobView> views(const std::vector<store::JobRecord>& jobs) const;
  store::JobView view(const store::JobRecord& job) const;
  Result<std::vector<store::JobView>> ListQueue() const;

 private:
  bool isReady(const store::JobView& view, const profile::Automation& rules) const;
  void describeDocuments(store::JobView& view, const ToldNow& told) const;
  void describeReview(store::JobView& view, const store::JobRecord& job, const profile::Profile& profile) const;

  // These are references, so the objects given to the constructor must outlive this one.
  const Common& common_;
  const Brain& brain_;
  const FillableForms& forms_;
  const Tailoring& tailoring_;
  // Not const, because Wishes::against() fills a cache. The const methods here can still call it
  // through the reference.
  Wishes& wishes_;
};

}  // namespace quillon::pipeline
