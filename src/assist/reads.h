#pragma once
// Reading LinkedIn: in the user's window, or behind it. Each read ends after three minutes at the latest, and a warning
// that it meets is kept before anybody else opens a page.
#include "assist/sign_ins.h"

namespace quillon::assist {

class Reads {
 public:
  Reads(const Outside& outside, linkedin::Assistant& assistant, Warnings& warnings, Steps& steps, SignIns& signIns)
      : outside_(outside), assistant_(assistant), warnings_(warnings), steps_(steps), signIns_(signIns) {}

  // read(context, assistant) answers a Result<T>, and so does this.
  template <class Read>
  auto InWindow(const Read& read) {
    return held(read, [this](const Work& work) { return inWindow(work); });
  }
  // Fails with ErrSignInFirst while the user has to sign in again. A read that found something before it failed keeps
  // that where its caller finds it.
  template <class Read>
  auto Behind(const Read& read) {
    return held(read, [this](const Work& work) { return behind(work); });
  }

  // Reads until the page shows what is wanted; what it shows after ten seconds is the answer.
  template <class Read, class Done>
  auto Await(const Context& context, const Read& read, const Done& done) const -> std::invoke_result_t<Read> {
    const Time limit = outside_.now() + 10s;
    for (;;) {
      auto found = read();
      const bool notYet =
          !found && (found.error().is(linkedin::ErrOtherPage) || found.error().is(linkedin::ErrNoCompanyID));
      if ((!found && !notYet) || (found && done(*found)) || outside_.now() > limit) return found;
      TRY(outside_.Clock->sleep(context, 500ms));
    }
  }

 private:
  using Work = std::function<Result<void>(const Context&, linkedin::Assistant&)>;
  template <class Read, class Way>
  static auto held(const Read& read, const Way& way)
      -> std::invoke_result_t<Read, const Context&, linkedin::Assistant&> {
    using Answer = std::invoke_result_t<Read, const Context&, linkedin::Assistant&>;
    std::optional<Answer> answer;
    TRY(way([&](const Context& context, linkedin::Assistant& assistant) -> Result<void> {
      answer.emplace(read(context, assistant));
      if (!*answer) return fail(answer->error());
      return {};
    }));
    return *std::move(answer);
  }
  Result<void> inWindow(const Work& work);
  Result<void> behind(const Work& work);
  Error explained(const Error& error);

  const Outside& outside_;
  linkedin::Assistant& assistant_;
  Warnings& warnings_;
  Steps& steps_;
  SignIns& signIns_;
};

}  // namespace quillon::assist
