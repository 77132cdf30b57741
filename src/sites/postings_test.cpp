/*
 * Checks how addresses of job postings are read and how hosts are told apart, by feeding in
 * literal text and comparing the result as text. The address tables go through shown(), which
 * flattens a resolver's answer to one string, so a row is a link and what it should tell. Later
 * tests call the Workday, InHire and host functions directly. The tests share nothing but two
 * constants, so they can run in any order.
 */
#include "sites/postings.h"

#include <gtest/gtest.h>

#include "sites/hosts.h"

namespace quillon::sites {
namespace {

// One id in two spellings: rows that put the capitals in a link expect the small letters back, so
// the resolver must fold the case.
constexpr std::string_view UUID = "0A1B2C3D-0000-4000-8000-00000000000f", uuid = "0a1b2c3d-0000-4000-8000-00000000000f";

// Joins source, slug and id with single spaces, so an empty part still shows: "greenhouse  77" has
// no board and "lever acme " has no id. A trailing space in an expected value is therefore
// meaningful. "-" stands for no result at all.
std::string shown(std::string_view link, std::optional<PostingAddress> (*resolve)(std::string_view) = ResolveURL) {
  const auto found = resolve(link);
  return found ? found->Source + " " + found->Slug + " " + found->ID : "-";
}

// A form may resolve with parts missing where a plain link may not: the embed address with only
// token=77 gives "greenhouse  77" here and "-" in the next test. A gh_jid on a company's own host
// is not enough to name a source.
TEST(Postings, FormsTellLess) {
  const std::pair<std::string, std::string> cases[] = {
      {"https://boards.greenhouse.io/embed/job_app?for=acme&token=77", "greenhouse acme 77"},
      {"https://boards.greenhouse.io/embed/job_app?token=77", "greenhouse  77"},
      {"https://jobs.smartrecruiters.com/oneclick-ui/company/Acme/publication/0a1b", "smartrecruiters Acme "},
      {"https://acme.gupy.io/candidates/jobs/123/apply", "gupy acme 123"},
      {"https://auth.vagas.solides.com.br/sign-in", "solides  "},
      {"https://www.acme.example/careers?gh_jid=77", "-"}};
  for (const auto& [link, told] : cases) EXPECT_EQ(shown(link, ResolveForm), told) << link;
}

TEST(Postings, LinksNameTheirBoardAndPosting) {
  // A string_view can't be joined to a literal with +, so both spellings become strings first.
  const std::string capital(UUID), small(uuid);
  // A bad id costs only the id: "/acme/engineer" on Lever still names the board, and "0123" is no
  // Recrutei number, while "77x" is cut to 77. Whether a slug keeps its capitals depends on the
  // source: Recrutei keeps "MinhaEmpresa", Quickin turns "Acme" into "acme". "%20" is unescaped,
  // "%E9" alone is not valid UTF-8 and stays as written, and the malformed "%zz" makes the whole
  // link fail.
  const std::pair<std::string, std::string> cases[] = {
      {"https://boards.greenhouse.io/acme/jobs/4012345?gh_src=x", "greenhouse acme 4012345"},
      {" HTTPS://Job-Boards.Greenhouse.io:443/acme/jobs/4012345 ", "greenhouse acme 4012345"},
      {"https://job-boards.eu.greenhouse.io/acme", "greenhouse acme "},
      {"https://boards.greenhouse.io/embed/job_app?for=acme&token=77x", "greenhouse acme 77"},
      {"https://boards.greenhouse.io/embed/job_app?token=77", "-"},
      {"https://boards.greenhouse.io/", "-"},
      {"https://jobs.lever.co/acme/" + capital + "/apply", "lever acme " + small},
      {"https://jobs.lever.co/acme/engineer", "lever acme "},
      {"https://jobs.eu.lever.co/acme/" + small, "lever acme " + small},
      {"https://jobs.ashbyhq.com/Acme%20Labs/" + small + "/application", "ashby Acme Labs " + small},
      {"https://apply.workable.com/acme/j/ABC123DEF4/apply", "workable acme ABC123DEF4"},
      {"https://apply.workable.com/j/ABC123DEF4", "-"},  // names no account
      {"https://apply.workable.com/api/v1/x", "-"},
      {"https://acme.workable.com/j/ABC123DEF4", "workable acme ABC123DEF4"},
      {"https://jobs.workable.com/view/1", "-"},
      {"https://acme.wd5.myworkdayjobs.com/en-US/External/job/Berlin/Senior-Engineer_R-123/apply",
       "workday acme.wd5/External R-123"},
      {"https://acme.wd5.myworkdayjobs.com/External/details/Senior-Engineer_R-123", "workday acme.wd5/External R-123"},
      {"https://acme.wd5.myworkdayjobs.com/External", "workday acme.wd5/External "},
      {"https://wd3.myworkdaysite.com/pt-BR/recruiting/Acme/Jobs/job/Rio/Dev_R9", "workday acme.wd3/Jobs R9"},
      {"https://wd3.myworkdaysite.com/acme/Jobs/job/Rio/Dev_R9", "-"},
      {"https://acme.myworkdayjobs.com/External/job/X/Y_R1", "-"},
      {"https://jobs.smartrecruiters.com/Acme/743999912345678-engineer?oga=true",
       "smartrecruiters Acme 743999912345678"},
      {"https://careers.smartrecruiters.com/Acme", "smartrecruiters Acme "},
      {"https://jobs.smartrecruiters.com/oneclick-ui/company/Acme/publication/" + small, "-"},
      {"https://acme.recruitee.com/o/engineer", "recruitee acme "},
      {"https://acme.vagas.solides.com.br/vaga/123456", "solides acme 123456"},
      {"https://api.vagas.solides.com.br/vaga/123456", "-"},
      {"https://acme.inhire.app/vagas/" + capital + "/dev", "inhire acme " + small},
      {"https://acme.inhire.app/vagas/dev", "inhire acme "},
      {"https://www.inhire.app/vagas/" + small, "-"},
      {"https://jobs.quickin.io/Acme/jobs/5F0000000000000000000001", "quickin acme 5f0000000000000000000001"},
      {"https://jobs.quickin.io/acme/jobs/zz", "quickin acme "},
      {"https://jobs.recrutei.com.br/MinhaEmpresa/vacancy/123-analista-de-dados", "recrutei MinhaEmpresa 123"},
      {"https://jobs.recrutei.com.br/acme/vacancy/0123", "recrutei acme "},
      {"https://jobs.recrutei.com.br/embed/acme", "-"},
      {"https://acme.teamtailor.com/pt-BR/jobs/4567-engenheiro", "teamtailor acme 4567"},
      {"https://acme.na.teamtailor.com/jobs", "teamtailor acme.na "},
      {"https://career.teamtailor.com/jobs/1-x", "-"},
      {"https://acme.gupy.io/job/abc", "-"},
      {"https://example.com/jobs/1", "-"},
      {"ftp://jobs.lever.co/acme", "-"},
      {"mailto:jobs@jobs.lever.co", "-"},
      {"/acme/jobs/1", "-"},
      {"https://jobs.lever.co/a%zz", "-"},
      {"https://jobs.smartrecruiters.com/Caf%E9/743999-chef", "smartrecruiters Caf%E9 743999"},
      {"https://apply.workable.com/acme/j/Caf%E9", "workable acme Caf%E9"},
      {"https://acme.wd5.myworkdayjobs.com/Jobs/job/Caf%E9/Chef_R%E9", "workday acme.wd5/Jobs R%E9"},
      {"", "-"},
  };
  // The link is printed on failure because all rows share this one line.
  for (const auto& [link, want] : cases) EXPECT_EQ(shown(link), want) << link;
}

TEST(Postings, WorkdayAddressesReadTheSameHoweverTheyWereCopied) {
  // The three differ in host form, capitals, language, trailing "apply" steps, query and fragment.
  // The last one also has a raw "ã" where the others have "%C3%A3".
  for (const char* link : {"https://acme.wd5.myworkdayjobs.com/External/job/S%C3%A3o-Paulo/Dev_R1",
                           "https://Acme.WD5.myworkdayjobs.com/pt-BR/External/job/S%C3%A3o-Paulo/Dev_R1/apply/"
                           "autofillWithResume?source=x#top",
                           "https://wd5.myworkdaysite.com/en-US/recruiting/acme/External/job/São-Paulo/Dev_R1"}) {
    const auto posting = ReadWorkdayURL(link);
    // ASSERT leaves the test here, so the lines below never dereference an empty optional.
    ASSERT_TRUE(posting) << link;
    EXPECT_EQ(posting->Tenant + " " + posting->Label + " " + posting->Site, "acme wd5 External");
    // The escaped spelling is the common form: a raw "ã" is escaped and an escaped one is left
    // alone, not escaped twice.
    EXPECT_EQ(posting->Path, "/job/S%C3%A3o-Paulo/Dev_R1") << link;
  }
  // "details" is rewritten to "job", so both kinds of link give a path of the same shape, even
  // with no place in it.
  EXPECT_EQ(ReadWorkdayURL("https://acme.wd5.myworkdayjobs.com/External/details/Dev_R1")->Path, "/job/Dev_R1");
  // The last segment has no "_" with an id after it, so the fallback is used, trimmed.
  EXPECT_EQ(WorkdayExternalID("/job/Berlin/Senior-Engineer", " R7 "), "R7");
  // Nothing follows the underscore and there is no fallback, so the whole last segment is
  // returned, underscore included.
  EXPECT_EQ(WorkdayExternalID("/job/Berlin/Engineer_"), "Engineer_");
}

TEST(Postings, InhireAddressesGetTheirTitle) {
  const std::string posting = "https://acme.inhire.app/vagas/" + std::string(uuid);
  // Brackets vanish without leaving a hyphen, so "Desenvolvedor(a)" becomes "desenvolvedora";
  // spaces become hyphens and "ê" becomes "e".
  EXPECT_EQ(InhirePostingURL(posting, "Desenvolvedor(a) Back-end Sênior"), posting + "/desenvolvedora-back-end-senior");
  // A title with no usable characters still needs a last segment, and "vaga" fills it.
  EXPECT_EQ(InhirePostingURL(posting, "???"), posting + "/vaga");
  // The title goes at the end of the path, before the query, and a company segment ahead of
  // "vagas" is kept.
  EXPECT_EQ(InhirePostingURL("https://acme.inhire.app/acme/vagas/" + std::string(uuid) + "?x=1", "C"),
            "https://acme.inhire.app/acme/vagas/" + std::string(uuid) + "/c?x=1");
  // Each of these must come back byte for byte: a title already there, a port, a user name, the
  // www host, and text that is no address.
  for (const std::string& address :
       {posting + "/dev", std::string("https://acme.inhire.app:8443/vagas/") + std::string(uuid),
        "https://me@acme.inhire.app/vagas/" + std::string(uuid), "https://www.inhire.app/vagas/" + std::string(uuid),
        std::string("no address")})
    EXPECT_EQ(InhirePostingURL(address, "Dev"), address);
}

TEST(Hosts, AreToldApart) {
  // Capitals, a final dot, subdomains and country endings make no difference.
  for (const char* host : {"indeed.com", "br.indeed.com", "Indeed.co.uk.", "www.linkedin.com.", "google.com",
                           "remoteok.io", "www.weworkremotely.com"})
    EXPECT_TRUE(IsAggregatorHost(host)) << host;
  // A known name counts only as whole labels at the end of the host: "notindeed.com" merely ends
  // in the same letters, and "indeed.example.com" belongs to example.com.
  for (const char* host : {"notindeed.com", "indeed.example.com", "jobs.lever.co", "himalayas.app.example.com", ""})
    EXPECT_FALSE(IsAggregatorHost(host)) << host;
  EXPECT_TRUE(IsIndeedHost("uk.indeed.com"));
  EXPECT_FALSE(IsIndeedHost("www.linkedin.com"));
  // Exactly one label must stand before the portal's domain; none or two fail below.
  EXPECT_TRUE(IsSolidesHost("Acme.vagas.solides.com.br."));
  EXPECT_FALSE(IsSolidesHost("a.b.vagas.solides.com.br"));
  EXPECT_FALSE(IsSolidesHost("vagas.solides.com.br"));
  // Takes a whole link, not a host, so port, spaces and a final dot have to be dealt with first.
  EXPECT_TRUE(IsEUHosted("https://job-boards.eu.greenhouse.io/acme/jobs/1"));
  EXPECT_TRUE(IsEUHosted("https://jobs.eu.lever.co:443/acme"));
  EXPECT_TRUE(IsEUHosted(" https://jobs.eu.lever.co./acme\n")) << "read like every other link";
  // The EU name stands in the path here, and only the host decides.
  EXPECT_FALSE(IsEUHosted("https://jobs.lever.co/eu.lever.co"));
}

}  // namespace
}  // namespace quillon::sites
