#include "crash/report.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/manual_clock.h"
#include "base/text.h"

namespace quillon {
namespace {

using crashreport::Fingerprint;
using crashreport::Report;
using crashreport::Scrub;

TEST(Scrub, TakesSecretsAndPeopleOutOfText) {
  const std::vector<std::string> candidate{"Ana Souza", " ana.souza ", "+55 11 91234-5678", "de", "São Paulo"};
  struct {
    std::string_view text, scrubbed;
  } cases[] = {
      {"", ""},
      {"GET https://ana:p4ss@jobs.example.com/apply/7?token=abc#top failed",
       "GET https://jobs.example.com/apply/7 failed"},
      {"see HTTPS://example.com?x=1, then go on", "see HTTPS://example.com then go on"},
      {"jwt eyJhbGciOiJIUzI1NiJ9.eyJzdWIiOiIxMjM0In0.dozjgNryP4J3jVmN end", "jwt <redacted> end"},
      {"key ql_live_9fJ2kQ8xZ1 and ql_rt_a-b_c9d8e7", "key ql_live_<redacted> and ql_rt_<redacted>"},
      {"Authorization: Bearer 9a8b7c6d5e4f", "Authorization: <redacted> <redacted>"},
      {R"({"Authorization":"Bearer 9a8b7c6d5e4f","n":1})", R"({"Authorization":"<redacted> <redacted>","n":1})"},
      {"used sk-proj-AbCdEfGhIjKlMnOpQr today", "used <redacted> today"},
      {"api_key=K3y&next=1 refreshToken: 'zz9', ok", "api_key=<redacted>&next=1 refreshToken: '<redacted>', ok"},
      // Passwords hold blanks, quotes and punctuation; JSON stands inside quoted texts.
      {R"({"password":"correct horse, battery; \"staple\" & co","page":2})", R"({"password":"<redacted>","page":2})"},
      {R"(bad body "{\"newPassword\":\"x;9 y\",\"id\":4}" (400))",
       R"(bad body "{\"newPassword\":\"<redacted>\",\"id\":4}" (400))"},
      {"password: \"cut off in the mid\nnext line", "password: \"<redacted>\nnext line"},
      {R"(token="" stays)", R"(token="" stays)"},
      {"Set-Cookie: sid=a1; HttpOnly; uid=ana; theme=dark\nHost: x", "Set-Cookie: <redacted>\nHost: x"},
      {"mail maria.silva+jobs@mail.example.com.br now", "mail <email> now"},
      {R"(C:\Users\Sam Smith\AppData\x and C:\Users\Sam)", R"(~\AppData\x and ~)"},
      {"/home/sam/projects/x", "~/projects/x"},
      {"open \"/var/home/sam/.config/quillon\", file:///Users/sam/cv.pdf",
       "open \"~/.config/quillon\", file://~/cv.pdf"},
      {"id 0123456789abcdef0123456789ABCDEF", "id <redacted>"},
      {"abcdefghijabcdefghijabcdefghijabcdefghij", "abcdefghijabcdefghijabcdefghijabcdefghij"},
      {"abcdefghijabcdefghijabcdefghijabcdefghi7", "<redacted>"},
      {"name: ANA SOUZA (Ana.Souza) de SÃO PAULO, +55 11 91234-5678",
       "name: <redacted> (<redacted>) de <redacted>, <redacted>"},
      {"fill 11 91234-5678, (11)91234-5678 and 912345678: refused",
       "fill <redacted>, <redacted> and <redacted>: refused"},
      {"CPF 529.982.247-25 or 52998224725", "CPF <redacted> or <redacted>"},
      {"call (415) 555-2671, 415-555-2671 or +44 20 7946 0958", "call <redacted>, <redacted> or <redacted>"},
      {"2026-12-26 10:31:32 job greenhouse:acme:4567890123 took 1766745092123 ns at 10.0.0.138",
       "2026-12-26 10:31:32 job greenhouse:acme:4567890123 took 1766745092123 ns at 10.0.0.138"},
      {"broken \xff byte", "broken \xef\xbf\xbd byte"},
  };
  for (const auto& [text, scrubbed] : cases) {
    EXPECT_EQ(Scrub(text, candidate), scrubbed);
    EXPECT_EQ(Scrub(scrubbed, candidate), scrubbed) << "a second time";  // reports are scrubbed again before they leave
  }
}

TEST(Scrub, LeavesAStackWhole) {
  const std::string stack =
      "thread 7 [failed]:\nquillon.auth.Session.refresh(std.string "
      "const&)\n\tsrc/auth/session.cpp:214\nlibc.so.6+0x1a2b3c\n\tbuild 1cde03942ee35585";
  EXPECT_EQ(Scrub(stack), stack);
}

TEST(Scrub, IsQuickOnTheLongestReport) {
  std::string text;
  while (text.size() < 128 << 10) text += "quillon.apply.Filler.fill(int) token session /ho/x a@b 0x12 José ";
  std::vector<std::string> literals;
  for (int i = 0; i < 60; ++i) literals.push_back(fmt::format("Literal Number {}", i));
  literals.emplace_back("josé");
  std::string clean;
  EXPECT_LT(processorTime([&] { clean = Scrub(text, literals); }), 5s) << "a fraction of that in a plain build";
  EXPECT_FALSE(text::contains(clean, "José"));
}

TEST(Report, IsCutToWhatValidateAccepts) {
  Report report{.InstallID = "0f8b-11aa", .OS = "linux", .Arch = "amd64", .Kind = "panic"};
  report.Version.assign(70, 'v');
  report.Context.assign(127, 'c').append("é");
  report.Message.assign(4095, 'm').append("é");
  report.Stack.assign(140'000, 's').append("\xc3");
  for (int i = 0; i < 250; ++i) report.Logs.push_back(fmt::format("{} {}", i, std::string(1100, 'l')));
  EXPECT_FALSE(report.Validate());
  report.Truncate();
  EXPECT_TRUE(report.Validate()) << report.Validate().error().text();
  EXPECT_EQ(report.Context.size(), 127u);
  EXPECT_EQ(report.Message.size(), 4095u);
  ASSERT_EQ(report.Logs.size(), 200u);
  EXPECT_TRUE(report.Logs.front().starts_with("50 "));

  const Report broken{
      .InstallID = "x", .Version = "", .OS = "Linux", .Arch = "", .Kind = "oops", .Message = " \n", .Logs = {"\xff"}};
  EXPECT_EQ(broken.Validate().error().text(),
            "installId must be 8 to 64 letters, digits or dashes; version must be 1 to 64 printable characters; os is "
            "invalid; arch is invalid; "
            "kind must be one of panic, fatal, frontend, breakage, run_error; message or stack is required; "
            "log lines must be valid UTF-8 of at most 1024 bytes");
}

TEST(Fingerprint, IsEqualForTheSameFault) {
  const auto stack = [](std::string_view top) {
    return fmt::format(
        "thread 12 [failed]:\n__cxa_throw()\n\tx\nstd.vector<int>.at(unsigned "
        "long)\n\t/usr/x:1\n{}\nquillon.run(std.function<void ()>)\n\tsrc/r.cpp:9\n\nthread 13 [x]:\nother()\n",
        top);
  };
  const std::string refresh = stack("quillon.auth.refresh(int)\n\tsrc/auth/a.cpp:10");
  struct {
    std::string_view kind, message;
    std::string stack;
    std::string_view otherMessage;
    std::string otherStack;
    bool same;
  } cases[] = {
      {"panic", "a", refresh, "b", stack("quillon.auth.refresh(long)\n\tsrc/auth/a.cpp:99"), true},
      {"panic", "a", refresh, "a", stack("quillon.auth.renew(int)\n\tsrc/auth/a.cpp:10"), false},
      {"panic", "row 17 of 0xff\nmore", "", " row 3 of 9", "no frames here", true},
      {"panic", "row", "", "column", "", false},
      {"frontend", "x is 3", "at load (quillon://app/assets/app-Ab3dE6_h.js:1:22)", "x is 4",
       "load@quillon://app/assets/app-ZZ3dE6_9.js:7:1", true},
      {"frontend", "x", "at load (app.js:1:2)", "x", "at save (app.js:1:2)", false},
      {"run_error", "lever:acme:77: GET https://a.co/x/1: 503", "", "lever:acme:abc: GET https://a.co/y?z: 504", "",
       true},
      {"run_error", "scan 0b8fd1a2-0000-4000-8000-00000000000a: 1", "", "scan 1b8fd1a2-0000-4000-8000-0000000000ff: 2",
       "", true},
      {"run_error", "lever:acme:77: x", "", "lever:other:77: x", "", false},
      {"breakage", "no field 3", "outline", "no field 4", "another", true},
  };
  for (const auto& [kind, message, dump, otherMessage, otherDump, same] : cases)
    EXPECT_EQ(Fingerprint(kind, message, dump) == Fingerprint(kind, otherMessage, otherDump), same)
        << kind << ": " << message;
}

}  // namespace
}  // namespace quillon
