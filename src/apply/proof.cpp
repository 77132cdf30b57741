/*
 * Compares a page as it was before a click with the same page afterwards, and turns the difference
 * into a proof, a refusal or nothing. SeeBefore has to run ahead of the click, because most later
 * answers rest on news(), which drops the sentences its snapshot already holds. ConfirmedBy looks
 * for a proof, gives it up if the page contradicts it, and adds what is left to do; Accept then
 * writes it into the outcome or fails. AnswerOf judges separately, by the requests alone.
 * SecondOpinion and Combine come last and can take a confirmation back.
 */
#include "apply/proof.h"

#include "answers/wording.h"
#include "apply/page_internal.h"
#include "apply/site_words.h"
#include "base/text.h"
#include "base/url.h"
#include "i18n/i18n.h"

namespace quillon::apply {
namespace {

// Skips blank lines, so "\n \nThank you" gives "Thank you". Empty when the text has no words.
std::string_view firstLine(std::string_view text) {
  for (const std::string_view line : text::split(text, "\n"))
    if (const auto words = text::trim(line); !words.empty()) return words;
  return {};
}
// Widens a match to its whole line, or to several if it spans them. In "Hi\nThanks, Ann\nBye" a
// match from 3 to 9 has its newline before at 2 and the next one at 14, which gives "Thanks, Ann".
std::string lineAt(std::string_view text, const Match& match) {
  const size_t before = text.substr(0, match.start).rfind('\n');
  const size_t start = before == text.npos ? 0 : before + 1;
  // Without a newline behind the match, find returns npos; the length is then far too large, and
  // substr stops at the end of the text.
  return std::string(text::trim(text.substr(start, text.find('\n', match.end) - start)));
}
// What was stored through this function must be compared with text that went through it, too, or
// long texts would always differ.
std::string shortened(std::string_view text) { return std::string(text::firstCharacters(text::trim(text), 200)); }

// Whether the words only announce something: "Once your application has been submitted, …".
bool isPromise(std::string_view text, const Match& match) {
  // Judges the words between the start of the sentence and the match. In "Thanks! Once your
  // application has been submitted" with a match from "application" on, the "!" is at 6, so
  // PutsOff gets " Once your ".
  const size_t end = text.substr(0, match.start).find_last_of(".!?\n");
  const size_t start = end == text.npos ? 0 : end + 1;
  return PutsOff(text.substr(start, match.start - start));
}
// Used for the count before the click and for the matches after it. Both must leave out promises
// in the same way, or the counts can't be compared.
std::vector<Match> said(const Pattern& pattern, std::string_view text) {
  std::vector<Match> matches = pattern.findAll(text);
  std::erase_if(matches, [&](const Match& match) { return isPromise(text, match); });
  return matches;
}

// The sentences that the page didn't show before the click.
std::vector<std::string_view> news(const PageView& after, const PageBefore& before) {
  std::vector<std::string_view> sentences = SentencesOf(after.Body);
  std::set<std::string_view> said;
  // A sentence that stands twice on the page is kept once, at its first place: insert reports
  // false for the repetition. The order of the page is kept, which callers need when they quote
  // everything behind a sentence.
  std::erase_if(sentences, [&](std::string_view sentence) {
    return before.Sentences.contains(sentence) || !said.insert(sentence).second;
  });
  return sentences;
}
// The first of them with this meaning, or empty.
std::string_view newsThat(Says says, const PageView& after, const PageBefore& before) {
  for (const std::string_view sentence : news(after, before))
    if (WhatItSays(sentence) == says) return sentence;
  return {};
}

// Whether the page thanks on its button: "✓ got it". Many pages leave the form as it was.
bool thanksOnButton(const PageView& after) {
  static const Pattern tick("[✓✔☑✅]");
  const Says says = WhatItSays(after.Button);
  // A tick alone isn't enough. EndingIn must also find something in the button's words, which it
  // gets as an exclamation and without a name.
  const std::string cheer = after.Button + "!";
  return says == Says::Arrived || says == Says::Thanks ||
         (tick.matches(after.Button) && !EndingIn({cheer}, "").empty());
}

// Tries the signs one after the other, and the first hit wins: the description's selectors, its
// text, its address, the button, then the page's own sentences. The earlier ones leave General
// false.
std::optional<Proof> proofOf(const PageView& after, const SubmitSpec& spec, const PageBefore& before) {
  const bool moved = after.URL != before.URL;
  // Position i means the same selector in both lists. One that already had text before the click
  // proves nothing; one beyond the end of SuccessShown counts as not shown.
  for (size_t i = 0; i < after.Success.size(); ++i)
    if (!after.Success[i].empty() && !(i < before.SuccessShown.size() && before.SuccessShown[i]))
      return Proof{.Text = std::string(firstLine(after.Success[i]))};
  // The number of hits must have grown: with one before the click, one afterwards proves nothing,
  // but two do. A pattern that can't be parsed is passed over.
  if (!spec.SuccessText.empty())
    if (const auto pattern = Pattern::parse(spec.SuccessText))
      if (const auto matches = said(*pattern, after.Body); matches.size() > before.SuccessTextHits)
        // on a new page the first match is the news, on the same page the last one
        return Proof{.Text = lineAt(after.Body, moved ? matches.front() : matches.back())};

  const std::string_view first = firstLine(after.Body);
  // An empty page has no words to quote, so its address stands in for them.
  const std::string words(first.empty() ? std::string_view(after.URL) : first);
  // The address must have gained the part: going from /jobs/7 to /jobs/7/thanks counts for
  // "/thanks", going from /thanks?a=1 to /thanks?a=2 doesn't. A page that opens with the old
  // heading doesn't count either, whatever its address.
  if (moved && (first.empty() || first != before.Heading))
    for (const auto& part : spec.SuccessURL)
      if (text::contains(after.URL, part) && !text::contains(before.URL, part)) return Proof{.Text = words};
  if (thanksOnButton(after)) return Proof{.Text = after.Button};
  // Without a Root in the description nobody can tell whether the form has gone, so this stays
  // false and the weaker signs below aren't tried.
  const bool gone = !spec.Root.empty() && (!after.Root || after.Spent);
  std::string_view thanks = newsThat(Says::Arrived, after, before);
  // A page that only thanks may still have questions left.
  if (thanks.empty() && gone && !after.Aside && SaidInstead(after, before).empty()) {
    std::vector<std::string_view> ending = news(after, before);
    for (const std::string_view around : SentencesOf(after.Around)) std::erase(ending, around);
    // The title before the click was stored shortened, so this one is shortened for the
    // comparison. An unchanged title is no news, even if it sounds like a confirmation.
    if (shortened(after.Title) != before.Title && WhatItSays(after.Title) == Says::Arrived) thanks = after.Title;
    // The weakest sign comes last, and not on a page with a button to apply, which may be just
    // another posting.
    if (thanks.empty() && !after.Offers) thanks = EndingIn(ending, before.Name, !after.Awaits.empty());
  }
  if (thanks.empty()) return std::nullopt;
  // The words count as general if the description is a specific one and the form wasn't seen to
  // go.
  return Proof{.Text = std::string(thanks), .General = !spec.Generic && !gone};
}

// Whether the page says that the site doesn't have the application, whatever else it says.
bool contradicts(const PageView& after, const PageBefore& before) {
  // A visible form speaks against the proof unless something covers it, it is spent, or its button
  // gives thanks. Errors count if they differ from those before the click, whereas a way on counts
  // even if it was there already.
  return (after.Root && !after.Covered && !after.Spent && !thanksOnButton(after)) || !after.WayOn.empty() ||
         !RefusedWith(after, before).empty() || (!after.Errors.empty() && after.Errors != before.Errors) ||
         !TroubleIn(after, before).empty();
}

}  // namespace

// ---- the page before and after ------------------------------------------------------------------------------------

std::optional<PageView> ViewPage(const forms::Run& run, const SubmitSpec& spec, bool beforeClick) {
  static const std::string script = browser::PageScript(browser::Looking(scripts::viewPage));
  const std::string waysOn = AnyOf({spec.ButtonText, SubmitText, NextText, ReviewText,
                                    "^\\W*(yes|sim|s[ií])\\b.*(submit|send|appl|enviar|candidat|postul)"});
  // The fallback is an element's id, not a selector, so it is wrapped into one: "7" becomes
  // [data-ql-id="7"].
  std::vector<std::string> final = spec.Buttons;
  if (!spec.Fallback.empty()) final.push_back(fmt::format("[data-ql-id=\"{}\"]", spec.Fallback));
  auto view = LookAt<PageView>(run, script, spec.Success, spec.Root, spec.Errors, waysOn, SendWords, OfferText,
                               run.Applicant.Profile.Basics.Email, beforeClick, text::join(final, ", "));
  // Success is read by position, here and in SuccessShown. An answer of another length can't be
  // matched to the selectors and counts as no view.
  if (!view || view->Success.size() != spec.Success.size()) return std::nullopt;
  // The script doesn't deliver Closed. It stays empty in a view from before the click.
  if (!beforeClick) view->Closed = SaysClosed(run, view->Body, true);
  return view;
}

Result<PageBefore> SeeBefore(const forms::Run& run, const SubmitSpec& spec) {
  std::optional<PageView> view;
  // Looks at most three times, with a pause of 500 ms before the second and the third look.
  for (int tries = 0; !view; ++tries) {
    if (tries == 3)
      return i18n::Errorf("apply: not submitting: the page doesn't answer",
                          "apply: não enviado: a página não responde");
    if (tries > 0) TRY(run.Sleep(500ms));
    view = ViewPage(run, spec, true);
  }
  // Body and Success aren't moved out here, since they are still read below. The name is cut at
  // its first space before it is normalized: of "Ana Maria Silva", "Ana" is used.
  PageBefore before{.URL = std::move(view->URL),
                    .Name = answers::Normalize(text::cut(run.Applicant.Profile.Basics.Name, " ").before),
                    .Title = shortened(view->Title),
                    .Heading = shortened(firstLine(view->Heading)),
                    .Errors = std::move(view->Errors),
                    .WayOn = std::move(view->WayOn),
                    .Objections = TextOf(run, spec.Root, spec.Errors),
                    .Code = view->Code};
  // Without a guard both counts stay 0.
  if (run.Guard) {
    before.Sends = run.Guard->Sends();
    before.Blocked = run.Guard->Blocked().size();
  }
  for (const auto& shown : view->Success) before.SuccessShown.push_back(!shown.empty());
  if (!spec.SuccessText.empty())
    if (const auto pattern = Pattern::parse(spec.SuccessText))
      before.SuccessTextHits = said(*pattern, view->Body).size();
  // The set needs copies of its own, because the view ends with this function.
  for (const std::string_view sentence : SentencesOf(view->Body)) before.Sentences.emplace(sentence);
  return before;
}

// Reads the form's messages anew. General ones come first, then those of the fields; a field
// without a message is named by its label alone.
std::vector<std::string> ObjectionsSince(const forms::Run& run, const SubmitSpec& spec, const PageBefore& before) {
  const StepErrors news = TextOf(run, spec.Root, spec.Errors).Since(before.Objections);
  std::vector<std::string> texts = news.General;
  for (const auto& field : news.Fields)
    texts.push_back(answers::CleanLabel(field.Label) + (field.Message.empty() ? "" : ": " + field.Message));
  return texts;
}

// Collects refusals and troubles in the order of the page, but returns them only if at least one
// sentence refuses. A trouble alone gives an empty text here and is left to TroubleIn.
std::string RefusedWith(const PageView& after, const PageBefore& before) {
  bool refused = false;
  std::vector<std::string_view> against;  // "We couldn't submit your application" stands before the reason
  for (const std::string_view sentence : news(after, before)) {
    const Says says = WhatItSays(sentence);
    const auto isIn = [&](const std::string& closing) { return text::contains(sentence, closing); };
    // A sentence also refuses if it contains one of those that ViewPage found to close the
    // posting, whatever WhatItSays makes of it.
    const bool refuses = says == Says::Refused || std::ranges::any_of(after.Closed, isIn);
    refused |= refuses;
    if (refuses || says == Says::Trouble) against.push_back(sentence);
  }
  return refused ? shortened(text::join(against, " ")) : "";
}

std::string AllNewsIn(const PageView& after, const PageBefore& before) { return text::join(news(after, before), "\n"); }
std::string NewsIn(const PageView& after, const PageBefore& before) {
  return shortened(text::join(news(after, before), " "));
}

// Takes no less than Says::Arrived. Mere Says::Thanks, which is enough on a button, isn't enough
// here.
bool Thanks(const PageView& after, const PageBefore& before) { return !newsThat(Says::Arrived, after, before).empty(); }

std::string TroubleIn(const PageView& after, const PageBefore& before) {
  return shortened(newsThat(Says::Trouble, after, before));
}

std::string SaidInstead(const PageView& after, const PageBefore& before, bool asks) {
  const std::vector<std::string_view> said = news(after, before);
  // The kind of sentence decides before its place. If the page says sorry first and names a
  // trouble later, the quotation begins at the trouble, and the sorry is dropped.
  for (const Says says : {Says::Trouble, Says::Left, Says::Otherwise, Says::Sorry}) {
    if (asks && says == Says::Left) continue;
    const auto first = std::ranges::find(said, says, WhatItSays);
    // the reason follows behind this sentence
    if (first != said.end()) return shortened(text::join(std::vector(first, said.end()), " "));
  }
  return {};
}

std::string LeftToDo(const PageView& after, const PageBefore& before) {
  const std::string_view sentence = newsThat(Says::Left, after, before);
  if (sentence.empty()) return {};
  // The subtraction is valid because the sentence is a view into after.Body itself. It would break
  // if news() returned views of copies.
  const size_t at = size_t(sentence.data() - after.Body.data());
  const std::string line = lineAt(after.Body, {.start = at, .end = at + sentence.size()});
  return line.size() < 500 ? line : std::string(sentence);  // the rest of the line may tell where to find the link
}

std::string PageBefore::Summary() const {
  std::vector<std::string> parts;
  if (!Title.empty()) parts.push_back("title: " + Title);
  if (!Heading.empty()) parts.push_back("heading: " + Heading);
  parts.emplace_back("an application form, filled in, before its submit button was clicked");
  return text::join(parts, "; ");
}

// A step left to do doesn't cancel the proof. It travels along in Left, and Accept turns it into
// an error.
std::optional<Proof> ConfirmedBy(const PageView& after, const SubmitSpec& spec, const PageBefore& before) {
  // A page that is still empty says nothing.
  if (!after.URL.starts_with("http") || after.Ready == "loading") return std::nullopt;
  auto proof = proofOf(after, spec, before);
  if (proof && contradicts(after, before)) return std::nullopt;
  if (proof) proof->Left = LeftToDo(after, before);
  return proof;
}

// There is no snapshot to compare with, so all sentences of the page count, old ones included.
// Quotes from the first that ends the session; empty if the page can't be read.
std::string EndedSession(const forms::Run& run) {
  const auto view = ViewPage(run, {.Generic = true});
  const std::vector<std::string_view> said = view ? SentencesOf(view->Body) : std::vector<std::string_view>();
  const auto first = std::ranges::find_if(said, EndsSession);
  return first == said.end() ? "" : shortened(text::join(std::vector(first, said.end()), " "));
}

// The empty PageBefore makes every sentence news, so a confirmation anywhere on the page means
// false. So does a page that can't be read or is still loading: false doesn't show that the form
// is finished.
bool StepsToCome(const forms::Run& run) {
  const auto view = ViewPage(run, {.Generic = true});
  return view && view->Ready != "loading" && !view->WayOn.empty() && !Thanks(*view, PageBefore());
}

std::unexpected<Error> NotConfirmed(std::string_view words) {
  if (words.empty()) return fail(adapters::ErrNoConfirmation);
  return i18n::Errorf("{}: the page says: {}", "{}: a página diz: {}", adapters::ErrNoConfirmation, words);
}

// On failure the outcome is left as it was.
Result<void> Accept(forms::Outcome& outcome, Proof proof) {
  if (!proof.Left.empty()) return fail("{}: {}", adapters::ErrLeftToFinish, proof.Left);
  outcome.Submitted = true;
  outcome.Confirmation = std::move(proof.Text);
  return {};
}

// ---- what went out ------------------------------------------------------------------------------------------------

namespace {

// Whether an address only counts visits, clicks and the like.
bool countsVisits(std::string_view address) {
  // The word must be the last part of the path, or analytics or telemetry a folder in it:
  // /v1/track.gif and /analytics/v2/x count, /track/apply doesn't.
  static const Pattern counter(
      R"((?i)/(track(er|ing)?|analytics|collect|beacons?|pixels?|metrics?|telemetry|stats?|events?|logs?|clicks?|)"
      R"(count(er)?s?|rum|ping|heartbeat|impressions?)(\.\w+)?/?$|/(analytics|telemetry)/)");
  const auto url = Url::parse(address);
  return url && counter.matches(url->Path);
}
// A request that only reads counts as sent only if its address can contain the whole form.
bool isCounter(const guard::SentRequest& send) {
  // A marked or unread request is never a counter, whatever its address. A beacon that isn't long
  // is one even at an ordinary address.
  return !send.Marked && !send.Unread && send.Method != "GET" &&
         ((send.Beacon && !send.Long) || countsVisits(send.URL));
}

}  // namespace

std::vector<std::string> HeldBackSince(const forms::Run& run, size_t since) {
  std::vector<std::string> held = run.Guard ? run.Guard->Blocked() : std::vector<std::string>();
  // Must come before the counters are removed, because `since` was taken from the full list. The
  // minimum keeps the range valid if the list is shorter than that.
  held.erase(held.begin(), held.begin() + ptrdiff_t(std::min(since, held.size())));
  std::erase_if(held, [](const std::string& request) { return countsVisits(text::cut(request, " ").after); });
  return held;
}

std::vector<std::string> StepsHeldBackSince(const forms::Run& run, size_t since) {
  std::vector<std::string> held = HeldBackSince(run, since);
  const std::string host = held.empty() ? "" : forms::PageHost(run);
  std::erase_if(held,
                [&](const auto& request) { return !guard::SameSite(HostOf(text::cut(request, " ").after), host); });
  return held;
}

// Works on its own copy, in a fixed order: drop counters, judge all attempts, drop refused
// attempts that were repeated, then pick the request that decides.
Answered AnswerOf(std::vector<guard::SentRequest> sends) {
  std::erase_if(sends, isCounter);
  Answered answered{.Sent = !sends.empty()};
  const bool anyMarked = std::ranges::any_of(sends, &guard::SentRequest::Marked);
  // Requests that can't be read may have been the application, even if the site has refused the others.
  const auto all = [&](bool taken) {
    return answered.Sent && std::ranges::all_of(sends, [&](const guard::SentRequest& send) {
             // Beside a marked request, an unmarked one is ignored, except that an unread one
             // still counts for Declined. If the marked one is declined and an unread one taken,
             // Settled is true but Declined false.
             const bool isOther = !send.Marked && anyMarked && (taken || !send.Unread);
             return isOther || send.IsDeclined() || (taken && send.IsTaken());
           });
  };
  // Both are worked out before repeated requests are dropped: an earlier attempt that was neither
  // taken nor declined may have arrived, even if a later one got a clear answer.
  answered.Settled = all(true);
  answered.Declined = all(false);
  // If a request was sent several times, only the last answer counts.
  for (size_t i = 0; i < sends.size();) {
    const auto same = [&](const guard::SentRequest& later) {
      return later.Method == sends[i].Method && later.URL == sends[i].URL && later.Marked == sends[i].Marked;
    };
    // After erasing, i stays, as the next request has moved into its place. An attempt is dropped
    // even if the later one has no answer yet.
    if (sends[i].IsRefused() && std::any_of(sends.begin() + ptrdiff_t(i) + 1, sends.end(), same))
      sends.erase(sends.begin() + ptrdiff_t(i));
    else
      ++i;
  }
  const guard::SentRequest* marked = nullptr;  // the last request that contains the candidate's data
  for (const guard::SentRequest& send : sends) {
    answered.Accepted |= send.IsTaken();
    answered.Waiting |= send.Status == 0;
    if (send.IsRefused() && !answered.AnyRefused) answered.AnyRefused = send;
    // When a page goes on to its thanks, the answers to its statistics never arrive.
    const bool passing = send.Beacon && send.Status == 0 && marked && marked->IsTaken();
    if (send.Marked && !passing) marked = &send;
  }
  // The last marked request overrules what the loop gathered. If it was refused while an unmarked
  // one was taken, Accepted goes from true back to false.
  if (marked) {
    answered.Accepted = marked->IsTaken();
    if (marked->IsRefused()) answered.Refused = *marked;
  } else if (!answered.Accepted) {
    // Without a marked request, a refusal counts only if no request was taken.
    answered.Refused = answered.AnyRefused;
  }
  return answered;
}

// ---- the second opinion -------------------------------------------------------------------------------------------

forms::Verdict SecondOpinion(const forms::Run& run, const forms::Permit& permit, const PageView& after,
                             const PageBefore& before) {
  // An empty verdict means no opinion, and Combine then leaves the result as it was. The same goes
  // for a failed check, which is reported as progress and not as an error.
  if (!permit->Confirm) return {};
  const bool moved = !after.URL.empty() && after.URL != before.URL;
  auto verdict = permit->Confirm(run.Life.withTimeout(20s), after.Body, before.Summary(), moved);
  if (!verdict) {
    run.Progress("submitting", "confirmation check unavailable: " + verdict.error().text());
    return {};
  }
  // An answer outside these four words is dropped whole, so that Combine needn't deal with unknown
  // ones.
  for (const std::string_view known : {"confirmed", "error", "needs_more_input", "unclear"})
    if (verdict->Text == known) return *verdict;
  return {};
}

Judgement Combine(bool found, const forms::Verdict& verdict) {
  // Rounds halves to the even number.
  const std::string sure = fmt::format("{}%", int(std::nearbyint(verdict.Confidence * 100)));
  // Two answers speak against a confirmation. With "confirmed", "unclear" or no answer this stays
  // empty, and what was found stands.
  const std::string_view read = verdict.Text == "error"              ? "an error"
                                : verdict.Text == "needs_more_input" ? "asking for more input"
                                                                     : "";
  if (found && read.empty()) return {true, ""};
  if (found)
    return {false, fmt::format("the page looks like a confirmation, but an AI check reads it as {} ({})", read, sure)};
  if (!read.empty()) return {false, fmt::format("an AI check reads the page as {} ({})", read, sure)};
  if (verdict.Text != "confirmed") return {};
  // Even a sure "confirmed" leaves Confirmed false when the page gave no proof; it just adds a
  // note.
  return {false,
          fmt::format("an AI check reads the page as a confirmation ({}), but the app could not confirm it", sure)};
}

}  // namespace quillon::apply
