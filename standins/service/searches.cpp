// Job searches. The postings are invented, say so, and have a page at the stand-in's own address.
#include "base/digest.h"
#include "base/text.h"
#include "judge/work_mode.h"
#include "net/listener.h"
#include "service/judgement.h"

namespace quillon::standins {
namespace {

struct Employer {
  std::string_view name, english, portuguese;
};
constexpr Employer employers[] = {
    {"Marola Software", "We build planning tools for small ports.",
     "Criamos ferramentas de planejamento para pequenos portos."},
    {"Ipê Logística Digital", "We keep trucks and warehouses in step.",
     "Mantemos caminhões e armazéns no mesmo ritmo."},
    {"Norte Claro", "We help clinics run on time.", "Ajudamos clínicas a funcionar no horário."},
    {"Paper Lantern Labs", "We make bookkeeping bearable for small shops.",
     "Tornamos a contabilidade suportável para pequenas lojas."},
    {"Quatro Ventos Energia", "We plan wind farms with open data.", "Planejamos parques eólicos com dados abertos."},
};

// The posting that one search finds at one employer; everything about it stands in its id.
jobs::Job posting(size_t employer, const std::string& role, const std::string& location, bool portuguese) {
  const Employer& company = employers[employer];
  const Speech say(portuguese);
  const auto named = NamedSkills(role);
  const std::string skills =
      named.empty() ? "" : "\n• " + say("Good knowledge of ", "Bom conhecimento de ") + say.list(named);
  jobs::Job job{.Company = std::string(company.name),
                .Title = role,
                .Location = location.empty() ? say("Remote", "Remoto") : location};
  const bool remote = location.empty() || judge::InferWorkMode("", {location}) == judge::Remote;  // "Remote US"
  job.WorkMode = remote || employer % 2 == 0 ? judge::Remote : judge::Hybrid;
  job.DescriptionText = fmt::format(
      "{}\n\n{}\n\n{}\n• {}{}\n• {}",
      say("This posting was invented by the local stand-in for the Quillon service.",
          "Esta vaga foi inventada pelo substituto local do serviço Quillon."),
      say(company.english, company.portuguese), say("What you bring", "O que você traz"),
      say.portuguese() ? fmt::format("{} anos de experiência como {}", 2 + employer, role)
                       : fmt::format("{} years of experience as {}", 2 + employer, role),
      skills, say("Clear writing and a calm way of working", "Escrita clara e um jeito calmo de trabalhar"));
  return job;
}

std::string dashed(std::string_view name) {  // "Norte Claro" as in an address: "norte-claro"
  return text::replaceAll(text::trim(Words(name).text()), " ", "-");
}

}  // namespace

tasks::SearchJobsResponse SearchJobs(const sites::GoogleJobsSearch& search, const std::string& address, const Time& now,
                                     bool employersSites) {
  tasks::SearchJobsResponse response{
      .Jobs = List<jobs::Job>::given(), .Pages = std::max<int64_t>(1, search.Pages), .Searches = 1};
  std::string role = text::squash(search.Q);
  for (const std::string_view word : {" remote", " remoto", " remota", " jobs", " vagas"})
    if (role.size() > word.size() && text::equalFold(std::string_view(role).substr(role.size() - word.size()), word))
      role.erase(role.size() - word.size());
  if (role.empty()) return response;
  const bool portuguese = search.GL == "br" || search.HL.starts_with("pt");
  const std::string day = now.utc().fixed().substr(0, 10);
  for (size_t i = 0; i < std::size(employers); ++i) {
    jobs::Job job = posting(i, role, search.Location, portuguese);
    const std::string id =
        text::base64Url(fmt::format("{}\n{}\n{}\n{}", i, role, search.Location, portuguese ? "pt" : "en"));
    job.Source = "google_jobs";
    job.ExternalID = sha256Hex(id).substr(0, 16);
    job.BoardSlug = "stand-in";
    job.ID = fmt::format("{}:{}:{}", job.Source, job.BoardSlug, job.ExternalID);
    job.URL = job.ApplyURL = address + "/postings?id=" + id;
    if (employersSites)
      job.ApplyURL = fmt::format("https://careers.{}{}.example/jobs/{}", dashed(job.Company),
                                 portuguese ? "-brasil" : "", dashed(role));
    job.PostedAt = Time::parse(fmt::format("{}T00:00:00Z", day)).value_or(now) - std::chrono::hours(24 * (int(i) + 1));
    job.FetchedAt = now.utc();
    response.Jobs.push_back(std::move(job));
  }
  return response;
}

std::string PostingPage(std::string_view id) {
  const auto parts = text::fromBase64(id);
  if (!parts) return {};
  const auto lines = text::split(*parts, "\n");
  const auto employer = text::integer(lines[0]);
  if (lines.size() != 4 || !employer || *employer < 0 || *employer >= int64_t(std::size(employers))) return {};
  const jobs::Job job = posting(size_t(*employer), std::string(lines[1]), std::string(lines[2]), lines[3] == "pt");
  return fmt::format(
      R"(<!doctype html><html lang="{}"><meta charset="utf-8"><title>{}</title><h1>{}</h1><p>{} · {}</p><pre style="white-space:pre-wrap;font:inherit">{}</pre></html>)",
      lines[3] == "pt" ? "pt-BR" : "en", net::htmlEscaped(job.Title), net::htmlEscaped(job.Title),
      net::htmlEscaped(job.Company), net::htmlEscaped(job.Location), net::htmlEscaped(job.DescriptionText));
}

}  // namespace quillon::standins
