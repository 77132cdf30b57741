// What judging costs: stored postings against a changed profile, and markup into text, also markup made to be slow.
#include <benchmark/benchmark.h>

#include <random>

#include "judge/eligibility.h"
#include "judge/markup.h"
#include "judge/normalise.h"
#include "judge/relevance.h"
#include "judge/screening.h"

namespace quillon::judge {
namespace {

// Many sentences come close to a rule without setting a job aside for candidate(): "Spanish is a
// plus", "We only hire people who care", a role open to Latin America. A new paragraph must keep
// to this, or screen() throws.
constexpr std::string_view paragraphs[] = {
    "About the role\nWe are looking for a Senior Backend Engineer to join our growing platform team. You will design, "
    "build "
    "and operate services that millions of people rely on every day, and you will work closely with product managers "
    "and "
    "designers to ship features that matter.",
    "Requirements\n• 5+ years of experience with Go, Java or Python\n• Solid knowledge of PostgreSQL, Redis and "
    "Kafka\n• "
    "Experience with Kubernetes, Docker and AWS\n• You must have strong communication skills and advanced English",
    "Nice to have\n• Experience with Terraform\n• Knowledge of GraphQL\n• Spanish is a plus",
    "Sobre a vaga\nBuscamos uma pessoa desenvolvedora para atuar no time de plataforma, com foco em serviços de alta "
    "disponibilidade. Você vai participar de todo o ciclo de desenvolvimento, da concepção à operação em produção.",
    "Requisitos e qualificações\n• Experiência com Node.js, TypeScript e React\n• Conhecimento em bancos de dados "
    "relacionais\n• "
    "Inglês avançado para leitura e conversação\n• Deve ter boa comunicação e espírito de equipe",
    "Benefícios\n• Vale alimentação e refeição\n• Plano de saúde e odontológico\n• Auxílio home office\n• Gympass\n• "
    "Horário "
    "flexível",
    "Our benefits include health insurance, a remote work stipend, 25 days of paid vacation, stock options and a "
    "learning "
    "budget. We only hire people who care, and we have offices in Berlin, Lisbon and São Paulo.",
    "Equal opportunity\nWe are an equal opportunity employer and value diversity. All qualified applicants will "
    "receive "
    "consideration for employment without regard to race, color, religion, sex, sexual orientation, gender identity, "
    "national "
    "origin, veteran or disability status.",
    "Todas as nossas vagas são abertas também para pessoas com deficiência. Valorizamos a diversidade e acreditamos "
    "que times "
    "diversos constroem produtos melhores.",
    "How we work\nWe are a distributed company. Our team meets twice a year, and you can choose where you live. This "
    "role is "
    "open to candidates based in Latin America, and you should have at least four hours of overlap with Eastern Time.",
    "What you will do\n• Own services from design to production\n• Review code and mentor other engineers\n• Improve "
    "the "
    "observability, performance and reliability of our systems\n• Take part in the on-call rotation one week each "
    "month",
    "The salary range for this position is $120,000 - $160,000 a year, depending on experience and location. You need "
    "to be "
    "available for occasional travel. Candidates must be authorized to work in the country where they live."};

// The same count gives the same jobs in each run, because the seed is fixed and the numbers are
// reduced with % instead of a library distribution, whose results differ between implementations.
std::vector<jobs::Job> postings(size_t count) {
  std::mt19937 random(7);
  constexpr std::string_view titles[] = {"Senior Backend Engineer",       "Desenvolvedor Full Stack Pleno",
                                         "Data Analyst (LATAM)",          "Site Reliability Engineer - Platform",
                                         "Account Executive, Mid-Market", "Product Designer"};
  // Each place is remote or fits one of the locations in candidate(); the two lists must be
  // changed together.
  constexpr std::string_view places[] = {"São Paulo, SP, Brazil", "Remote",     "Remote - LATAM",
                                         "Berlin, Germany",       "Austin, TX", "Lisbon; Porto"};
  std::vector<jobs::Job> jobs(count);
  for (size_t i = 0; i < count; ++i) {
    jobs::Job& job = jobs[i];
    // The index makes the ID unique, while the 900 company names repeat among 40,000 jobs.
    job.ID = "google_jobs:acme:" + std::to_string(i);
    job.Source = "google_jobs";
    job.Company = "Company " + std::to_string(random() % 900);
    job.Title = titles[random() % std::size(titles)];
    job.Location = places[random() % std::size(places)];
    // About two jobs in three are remote, the others leave the mode open.
    job.WorkMode = random() % 3 ? "remote" : "unknown";
    // Days 1 to 28 exist in every month, and all of them lie before the 1st of March that screen()
    // and rate() take as the present.
    job.PostedAt = Time::fromCivil(2026, 2, 1 + int(random() % 28));
    // A lower limit of 5,000 to 9,999 bytes. Whole paragraphs are added until it is reached, so
    // most descriptions are somewhat longer.
    const size_t size = 5000 + random() % 5000;
    while (job.DescriptionText.size() < size)
      job.DescriptionText.append(paragraphs[random() % std::size(paragraphs)]).append("\n\n");
  }
  return jobs;
}

profile::Profile candidate() {
  profile::Profile profile;
  profile.Basics.Location = "Curitiba, PR, Brazil";
  // Some skills occur in the paragraphs, such as Go and Kubernetes. Others, such as Haskell and
  // COBOL, don't, so a search for them finds nothing before the end of the text.
  profile.Skills = {"Go",      "PostgreSQL", "Kubernetes",      "Rust", "Terraform", "Event sourcing",
                    "Haskell", "COBOL",      "Machine learning"};
  // These cover the advanced English that some paragraphs ask for; without it the jobs could be
  // set aside.
  profile.Languages = {{"Inglês", "avançado"}, {"Português", "nativo"}};
  profile.Preferences.TargetRoles = {"Backend Engineer", "Data Analyst", "Site Reliability Engineer",
                                     "Product Designer", "Account Executive"};
  profile.Preferences.Locations = {"Brazil", "Berlin", "Austin", "Lisbon"};
  profile.Preferences.WorkMode = "remote";
  profile.Preferences.PCD = "no";
  // No job in postings() has this company, so the rule has a name to compare but sets nothing
  // aside.
  profile.Preferences.ExcludedCompanies = {"Acme"};
  return profile;
}

// 40,000 jobs that all pass the listing's rules, so that every description is read to its end.
template <class Judge>
void judgeStored(benchmark::State& state, Judge&& judge) {
  // The library may call this function several times to settle the number of iterations, and the
  // jobs, some 300 MB of text, are made only the first time. screen and rate have the same type,
  // so both use the same instance and the same jobs.
  static const std::vector<jobs::Job> jobs = postings(40000);
  size_t bytes = 0;
  // Only descriptions are counted, so the speed shown is that of reading them; titles and other
  // fields are left out.
  for (const jobs::Job& job : jobs) bytes += job.DescriptionText.size();
  for (auto _ : state) judge(jobs);
  state.SetBytesProcessed(int64_t(bytes * state.iterations()));
}
// The profile and the Screening are made within the measured call, since a changed profile needs
// them anew before the stored jobs are judged.
void screen(const std::vector<jobs::Job>& jobs) {
  const profile::Profile profile = candidate();
  const Screening screening(profile, profile.Preferences, nullptr);
  // A job that is set aside may leave its description unread, which would make the result look too
  // fast. The exception ends the run instead of giving such a number.
  for (const jobs::Job& job : jobs)
    if (!screening.Reason(job, Time::fromCivil(2026, 3, 1)).empty()) throw std::logic_error("a job was set aside");
}
void rate(const std::vector<jobs::Job>& jobs) {
  const profile::Profile profile = candidate();
  const Relevance relevance(nullptr, profile, profile.Preferences);
  // The score isn't used, and without DoNotOptimize the compiler might drop the work.
  for (const jobs::Job& job : jobs) benchmark::DoNotOptimize(relevance.Score(job, Time::fromCivil(2026, 3, 1)));
}
// One pass over all jobs takes long, so two seconds at least are measured to get a steadier mean.
BENCHMARK_CAPTURE(judgeStored, screen, screen)->Unit(benchmark::kMillisecond)->MinTime(2);
BENCHMARK_CAPTURE(judgeStored, rate, rate)->Unit(benchmark::kMillisecond)->MinTime(2);

void judgeListings(benchmark::State& state) {
  const std::vector<jobs::Job> jobs = postings(4000);
  const profile::Profile profile = candidate();
  // Here the profile is made outside the loop, and the speed is counted in jobs instead of bytes.
  for (auto _ : state) benchmark::DoNotOptimize(PrefilterAt(jobs, Time(), nullptr, profile.Preferences));
  state.SetItemsProcessed(int64_t(jobs.size() * state.iterations()));
}
BENCHMARK(judgeListings)->Unit(benchmark::kMillisecond);

// Repeats the text until it has at least `size` bytes, 8 MiB by default. The last copy stays
// whole: "<b>" gives 2,796,203 copies and 8,388,609 bytes, one more than asked for. The text must
// not be empty, or the loop never ends.
std::string repeated(std::string_view text, size_t size = 8 << 20) {
  std::string out;
  while (out.size() < size) out += text;
  return out;
}

// The markup is built before the loop begins and so isn't measured. The speed refers to the bytes
// of markup, not to those of the text that comes out.
void markupIntoText(benchmark::State& state, const std::string& html) {
  for (auto _ : state) benchmark::DoNotOptimize(HTMLToText(html));
  state.SetBytesProcessed(int64_t(html.size() * state.iterations()));
}

std::string ordinaryMarkup() {
  std::string html;
  for (const std::string_view paragraph : paragraphs)
    html += fmt::format(
        "<div class=\"content-intro\"><p><strong>About&nbsp;us</strong> &amp; you</p>\n<p>{}</p><ul><li>One <a "
        "href=\"#\">link</a></li><li>Two</li></ul></div>",
        paragraph);
  return repeated(html);
}
BENCHMARK_CAPTURE(markupIntoText, ordinary, ordinaryMarkup());
// Both halves have 4 MiB, but a closing tag is a byte longer: 838,861 elements are opened and
// 699,051 closed, so many are still open at the end.
BENCHMARK_CAPTURE(markupIntoText, nested, repeated("<div>", 4 << 20) + repeated("</div>", 4 << 20));
BENCHMARK_CAPTURE(markupIntoText, shortTags, repeated("<b>"));
BENCHMARK_CAPTURE(markupIntoText, opening, repeated("<"));
// No ">" ever comes. Looking for it up to the end from each of the 2.8 million tags would take
// time that grows with the square of the length; the next two cases do the same with the ends of
// comments and scripts.
BENCHMARK_CAPTURE(markupIntoText, unclosed, repeated("<a "));
BENCHMARK_CAPTURE(markupIntoText, unclosedComments, repeated("<!--"));
BENCHMARK_CAPTURE(markupIntoText, unclosedScripts, repeated("<script>"));
// Text in a script ends only at its own closing tag, so each "</" may be that end and has to be
// looked at.
BENCHMARK_CAPTURE(markupIntoText, closings, "<script><style><head><title>" + repeated("</"));
BENCHMARK_CAPTURE(markupIntoText, ampersands, repeated("&"));
BENCHMARK_CAPTURE(markupIntoText, references, repeated("&lt;"));
// HTML knows "&not" without a semicolon, so the name has to be found as the beginning of a longer
// word.
BENCHMARK_CAPTURE(markupIntoText, bareReferences, repeated("&notit"));
BENCHMARK_CAPTURE(markupIntoText, unknownReferences, repeated("&abcdef"));
BENCHMARK_CAPTURE(markupIntoText, numericReferences, repeated("&#9;"));
BENCHMARK_CAPTURE(markupIntoText, emptyLines, repeated("\n"));
BENCHMARK_CAPTURE(markupIntoText, bullets, repeated("•\n"));
BENCHMARK_CAPTURE(markupIntoText, items, repeated("<li>"));
BENCHMARK_CAPTURE(markupIntoText, blanks, repeated("a "));
// U+3000 is a blank of three bytes in UTF-8, which a test of single bytes doesn't recognise.
BENCHMARK_CAPTURE(markupIntoText, wideBlanks, repeated("\u3000x"));

// Descriptions that are made to keep the rules busy.
void judgeHostile(benchmark::State& state, const std::string& text) {
  const profile::Profile profile = candidate();
  const Screening screening(profile, profile.Preferences, nullptr);
  const Relevance relevance(nullptr, profile, profile.Preferences);
  jobs::Job job;
  job.DescriptionText = text;
  for (auto _ : state) {
    benchmark::DoNotOptimize(screening.Reason(job, Time()));
    benchmark::DoNotOptimize(relevance.Score(job, Time()));
    benchmark::DoNotOptimize(EligibilityDoubt(job, profile.Preferences));
  }
  state.SetBytesProcessed(int64_t(text.size() * state.iterations()));
}
// Without a full stop, the 52,429 copies form one sentence. In the next case each copy is a
// sentence of its own.
BENCHMARK_CAPTURE(judgeHostile, residence, repeated("must live in Brazil ", 1 << 20))->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(judgeHostile, residences, repeated("Must live in Brazil. ", 1 << 20))->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(judgeHostile, onlyPlaces, repeated("A B C D only ", 1 << 20))->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(judgeHostile, languages, repeated("german x fluent ", 1 << 20))->Unit(benchmark::kMillisecond);
// All 104,858 mentions form one run of languages. Clause::missing goes on behind the run; starting
// again at its second language would make the time grow with the square of the length.
BENCHMARK_CAPTURE(judgeHostile, languageRun, repeated("german or ", 1 << 20))->Unit(benchmark::kMillisecond);
// Here each line is an item with a clause of its own, so the cost lies in the number of lines and
// not in one long run.
BENCHMARK_CAPTURE(judgeHostile, languageItems, repeated("- german\n", 1 << 20))->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(judgeHostile, pcd, repeated("aberta somente para pcd ", 1 << 20))->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(judgeHostile, places, repeated("remote in New York, NY, ", 1 << 20))->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(judgeHostile, stops, repeated(".", 1 << 20))->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(judgeHostile, abbreviations, repeated("U.S.", 1 << 20))->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace quillon::judge
