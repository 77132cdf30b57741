// Checks a site description, and publishes it through the local service, so that an update can be tried by hand.
#include <cstdio>

#include "adapters/authority.h"
#include "base/files.h"
#include "base/text.h"
#include "net/http.h"

using namespace quillon;

namespace {

constexpr std::string_view usage = R"(Usage: quillon-recipe check FILE...
       quillon-recipe publish FILE [--beta] [--notes TEXT] [--service ADDRESS]

check    says whether the program accepts these site descriptions, and why not
publish  lists one in the catalog of the local service (http://localhost:8080); its
         version must be new
)";

// What the program would do with it; false when it refuses.
bool check(const std::string& file) {
  // Complaints go to stderr and the verdict to stdout. In the returns below, the comma operator
  // prints first and then yields false.
  const auto document = files::read(file);
  if (!document) return fmt::print(stderr, "{}\n", document.error()), false;
  const auto recipe = adapters::LoadRecipe(*document);
  // A loading error is passed on as the result of binding, so one branch reports both. Binding as
  // Downloaded is also what Publisher::Publish() does, so a file refused here would be refused
  // there. Past that branch the recipe is known to have loaded.
  const auto bound = recipe ? adapters::BindRecipe(*recipe, adapters::Origin::Downloaded) : fail(recipe.error());
  if (!bound) return fmt::print(stderr, "{}: {}\n", file, bound.error()), false;
  fmt::print("{}: fine. {} {} for {}, {}; permission policy {}\n", file, (*recipe)->ID(), (*recipe)->Version(),
             text::join((*recipe)->Document().Match.Hosts, ", "),
             bound->AutoSubmit() ? "may send by itself" : "never sends by itself",
             adapters::RecipePolicy(bound->Authority));
  return true;
}

// Returns the exit code: 0 once published, 1 when the file is refused, the service can't be
// reached or it answers with anything but 200. The local check comes first, so a bad file is never
// sent.
int publish(const std::string& file, const std::string& channel, const std::string& notes, const std::string& service) {
  if (!check(file)) return 1;
  json::Writer body;
  body.open('{');
  // The member names here and below are those that Publisher::News::fields() lists; the two have
  // to change together.
  body.member("document", *files::read(file));
  body.member("channel", channel);
  body.member("notes", notes);
  body.close('}');
  const auto answer = net::Client::shared().Send(Context(), {.Method = "POST",
                                                             .Url = service + "/stand-in/recipes",
                                                             .Headers = {{"Content-Type", "application/json"}},
                                                             .Body = body.out,
                                                             .Timeout = 30s});
  if (!answer) return fmt::print(stderr, "{}: {}\n", service, answer.error()), 1;
  if (answer->Status != 200) {
    // A refusal is expected as JSON with a member "error", whose text is shown. A body that isn't
    // JSON is printed as it came.
    const auto refusal = json::read<json::Value>(answer->Body);
    return fmt::print(stderr, "not published: {}\n", refusal ? (*refusal)["error"].string() : answer->Body), 1;
  }
  fmt::print("published. The program finds it when you check for updates in its settings.\n");
  return 0;
}

}  // namespace

// Exit codes: 2 for a wrong command line, 1 for a file or publication that failed, 0 for success.
// Both commands need at least one argument after their name.
int main(int argc, char** argv) {
  const std::vector<std::string> given(argv + 1, argv + argc);
  if (given.size() < 2 || (given[0] != "check" && given[0] != "publish")) return fmt::print(stderr, "{}", usage), 2;
  if (given[0] == "check") {
    bool fine = true;
    // `&=` calls check() for each file even after one has failed, so a single run reports them
    // all; `&&` would stop calling it at the first refusal.
    for (size_t i = 1; i < given.size(); ++i) fine &= check(given[i]);
    return fine ? 0 : 1;
  }
  std::string channel = "stable", notes, service = "http://localhost:8080";
  // Starts at 2 because given[1] is the file, so options must follow it. An option's value is
  // taken by stepping `i` once more; `--notes` as the last word has no value, fails the bounds
  // test and ends in the usage text.
  for (size_t i = 2; i < given.size(); ++i) {
    if (given[i] == "--beta")
      channel = "beta";
    else if (given[i] == "--notes" && i + 1 < given.size())
      notes = given[++i];
    else if (given[i] == "--service" && i + 1 < given.size())
      service = given[++i];
    else
      return fmt::print(stderr, "{}", usage), 2;
  }
  return publish(given[1], channel, notes, service);
}
