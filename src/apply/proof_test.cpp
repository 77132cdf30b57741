// What counts as sent, by how the site has answered each request since the click.
#include "apply/proof.h"

#include <gtest/gtest.h>

#include "base/text.h"

namespace quillon::apply {
namespace {

using Send = guard::SentRequest;

// Puts the flags that hold into one string, so a single comparison also catches a flag that is set
// unexpectedly. The words follow the order of the calls below, and expected strings must keep to
// it. If no flag holds, the result is empty.
std::string told(const Answered& answer) {
  std::vector<std::string> words;
  const auto add = [&](bool holds, const char* word) {
    if (holds) words.emplace_back(word);
  };
  add(answer.Sent, "sent");
  add(answer.Accepted, "accepted");
  add(answer.Refused.has_value(), "refused");
  // Told only if the application itself wasn't refused: a marked 200 followed by a 404 elsewhere
  // gives "aside refused", while a lone 422 gives just "refused".
  add(answer.AnyRefused && !answer.Refused, "aside refused");
  add(answer.Waiting, "waiting");
  add(answer.Settled, "settled");
  add(answer.Declined, "declined");
  return text::join(words, ", ");
}

TEST(Answered, IsWhatTheSiteSaysToTheApplication) {
  const auto application = [](int status) {
    return Send{.Method = "POST", .URL = "https://acme.example/apply", .Status = status, .Marked = true};
  };
  // Leaves Marked unset, so these cases show what is concluded from a request that isn't known to
  // be the application.
  const auto other = [](int status, std::string path = "settings") {
    return Send{.Method = "POST", .URL = "https://acme.example/" + path, .Status = status};
  };
  Send objects = application(200), packed = other(200, "rpc"), seen = other(204, "seen"), leaving = application(0);
  // Sets one flag on each of the four requests: `objects` keeps its status of 200 and must still
  // count as declined.
  objects.Objects = packed.Unread = seen.Beacon = leaving.Beacon = true;
  // Status 0 stands for a request without an answer yet, -1 for one that failed. Earlier tries
  // matter too: 422 alone is settled and declined, but after a 503 it is only refused.
  const std::tuple<const char*, std::vector<Send>, const char*> cases[] = {
      {"nothing", {}, ""},
      {"what counts clicks", {seen, other(200, "analytics/collect")}, ""},
      {"taken", {application(201)}, "sent, accepted, settled"},
      {"under way", {application(0)}, "sent, waiting"},
      {"declined", {application(422)}, "sent, refused, settled, declined"},
      {"errors under a friendly status", {objects}, "sent, refused, settled, declined"},
      {"a site that broke down may have it", {application(500)}, "sent, refused"},
      {"no answer at all", {application(-1)}, "sent, refused"},
      {"declined, whatever else went well", {application(422), other(200)}, "sent, refused, settled, declined"},
      {"taken, whatever else went wrong", {application(200), other(404)}, "sent, accepted, aside refused, settled"},
      {"the second try counts", {application(503), application(200)}, "sent, accepted"},
      {"and so does its refusal", {application(503), application(422)}, "sent, refused"},
      {"noted in passing by a page that leaves", {application(200), leaving}, "sent, accepted, waiting"},
      {"what nobody can read may be the application", {application(422), packed}, "sent, refused, settled"},
      {"without a word of his", {other(200)}, "sent, accepted, settled"}};
  for (const auto& [what, sends, expected] : cases) EXPECT_EQ(told(AnswerOf(sends)), expected) << what;
}

}  // namespace
}  // namespace quillon::apply
