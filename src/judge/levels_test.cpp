/*
 * Checks how levels are read from job titles, and how the levels of a whole posting are compared
 * with those the candidate chose. The first test passes single titles to TitleLevels, including
 * ones where a level word has another meaning. The second passes whole jobs to OtherLevels, which
 * tries the title, then a labelled line in the description, then the employment type, and stops at
 * the first that names a level. Both join the names into one string, so an empty string stands for
 * an empty result.
 */
#include "judge/levels.h"

#include <gtest/gtest.h>

#include "base/text.h"

namespace quillon::judge {
namespace {

// Many rows differ from another row in one neighbouring word, which decides the result. "Staff
// Backend Engineer" keeps its level because a technical job follows "staff", while "Staff Nurse"
// loses it. "PL/SQL" is split at the slash and then joined again to "plsql", so its "PL" isn't
// read as the "Pl" of "Jr/Pl/Sr". A final number counts only if no word gave a level and the word
// before it names a role: "Enfermeiro II" is "mid", "Tier 2" is nothing.
TEST(Levels, ThatTitlesName) {
  // Several expected levels stand in the fixed order from "intern" to "executive", whatever their
  // order in the title, with one space between them. A row for "Staff/Senior Engineer" would thus
  // also expect "senior staff".
  for (const auto& [title, levels] :
       std::vector<std::pair<std::string, std::string>>{{"Junior Backend Developer (Python)", "junior"},
                                                        {"Jr. Software Engineer", "junior"},
                                                        {"Desenvolvedor(a) Backend Júnior", "junior"},
                                                        {"Entry-Level Data Analyst", "junior"},
                                                        {"New Grad Software Engineer, 2027", "junior"},
                                                        {"Associate Product Manager", "junior"},
                                                        {"Enfermeiro Jr", "junior"},
                                                        {"Backend Engineer", ""},
                                                        {"Mid-Level Frontend Engineer", "mid"},
                                                        {"Analista de Dados Pleno", "mid"},
                                                        {"Desarrollador Backend Semi Senior", "mid"},
                                                        {"Intermediate Java Developer", "mid"},
                                                        {"Middle Python Developer", "mid"},
                                                        {"Senior Backend Engineer", "senior"},
                                                        {"Sr. Backend Engineer - Remote", "senior"},
                                                        {"Enfermeira Sênior", "senior"},
                                                        {"Analista Sr", "senior"},
                                                        {"Backend Engineer (Senior)", "senior"},
                                                        {"Staff Backend Engineer", "staff"},
                                                        {"Senior Staff Engineer", "staff"},
                                                        {"Principal Software Architect", "staff"},
                                                        {"Desenvolvedor(a) Python Especialista", "staff"},
                                                        {"Tech Lead", "lead"},
                                                        {"Lead Nurse", "lead"},
                                                        {"Líder Técnico", "lead"},
                                                        {"Director of Nursing", "director"},
                                                        {"Senior Director, Platform", "director"},
                                                        {"Diretora de Enfermagem", "director"},
                                                        {"VP of Engineering", "executive"},
                                                        {"Chief Nursing Officer", "executive"},
                                                        {"Software Engineering Intern", "intern"},
                                                        {"Summer Internship - Data", "intern"},
                                                        {"Estágio em Enfermagem", "intern"},
                                                        {"Estagiário(a) de TI", "intern"},
                                                        {"Jovem Aprendiz", "intern"},
                                                        // Open to several.
                                                        {"Senior/Staff Backend Engineer", "senior staff"},
                                                        {"Backend Engineer (Mid/Senior)", "mid senior"},
                                                        {"Pessoa Desenvolvedora Pleno ou Sênior", "mid senior"},
                                                        {"Programa de Trainee 2027", "intern junior"},
                                                        {"Analista Contábil Jr/Pl/Sr", "junior mid senior"},
                                                        {"Desarrollador Semi-Sr", "mid"},
                                                        {"Software Engineer, Senior", "senior"},
                                                        {"PL/SQL Developer", ""},
                                                        {"IT Support, Tier 2", ""},
                                                        {"Support Engineer Tier 2", ""},
                                                        {"Enfermeiro UTI 2", ""},
                                                        {"Engineer I", "junior"},
                                                        {"Enfermeiro II", "mid"},
                                                        {"Analista de Sistemas III", "senior"},
                                                        // These words name the work, or those it is for.
                                                        {"Staff Nurse", ""},
                                                        {"Staff Accountant", ""},
                                                        {"Chief of Staff", ""},
                                                        {"Lead Generation Specialist", ""},
                                                        {"Middle School Nurse", ""},
                                                        {"Mid-Market Account Executive", ""},
                                                        {"Senior Living Nurse", ""},
                                                        {"Junior High School Teacher", ""},
                                                        {"School Principal", ""},
                                                        {"Intermediate Care Nurse", ""},
                                                        {"Art Director", ""},
                                                        {"Diretor de Arte", ""},
                                                        {"Internal Auditor", ""},
                                                        {"Internship Program Manager", ""},
                                                        {"Executive Assistant to the CEO", ""},
                                                        {"Especialista em Marketing", ""},
                                                        {"Account Executive", ""},
                                                        {"Leadership Coach", ""},
                                                        {"", ""}}) {
    // The title is printed on failure because all rows share this line. EXPECT_EQ lets the loop go
    // on, so one run reports every row that fails.
    EXPECT_EQ(text::join(TitleLevels(title), " "), levels) << title;
  }
}

// The steps build on each other: `wanted` keeps its last value until it is assigned again, so
// moving a line can change what it checks.
TEST(Levels, OneThatWasNotChosen) {
  profile::Preferences wanted;
  // Captures `wanted` by reference, so each call sees the latest choice. The description comes
  // before the employment type here, though the job's fields are set in the opposite order.
  const auto other = [&](const char* title, const char* description = "", const char* type = "") {
    const jobs::Job job{.Title = title, .EmploymentType = type, .DescriptionText = description};
    return text::join(OtherLevels(job, wanted), " ");
  };
  EXPECT_EQ(other("Junior Developer"), "") << "he chose none";
  // "Senior" is lowered before it is looked up among the level names, so capitals don't matter.
  wanted.Seniority = {"Senior", "lead"};
  EXPECT_EQ(other("Junior Developer"), "junior");
  // One shared level is enough: the title gives junior and senior, and senior was chosen, so
  // nothing is returned, not even "junior".
  EXPECT_EQ(other("Junior/Senior Developer"), "");
  // A posting that names no level is never reported, whatever was chosen.
  EXPECT_EQ(other("Developer"), "");
  EXPECT_EQ(other("Tech Lead"), "");
  // Title and description name nothing here, so the employment type decides. Only "intern" is ever
  // taken from it.
  EXPECT_EQ(other("Care Team, Summer", "", "Internship"), "intern");
  // The label must begin a line, and only the text behind it is read, here "Entry level".
  EXPECT_EQ(other("Developer", "About us\nSeniority level: Entry level\nYou write Go."), "junior");
  EXPECT_EQ(other("Enfermeira", "Nível de experiência: Pleno/Sênior"), "");
  // Level words in running text don't count without such a label: here they describe colleagues,
  // not the job.
  EXPECT_EQ(other("Developer", "You mentor junior developers and report to a staff engineer."), "");
  // "entry" isn't one of the level names, so it is read like a title, as "entry level", which
  // gives junior.
  wanted.Seniority = {"entry"};
  EXPECT_EQ(other("Analista de RH Pleno"), "mid");
  EXPECT_EQ(other("Junior Developer"), "");
  // A choice that can't be read as a level switches the comparison off, even if other choices
  // beside it are known.
  wanted.Seniority = {"something of his own"};
  EXPECT_EQ(other("Junior Developer"), "");
}

}  // namespace
}  // namespace quillon::judge
