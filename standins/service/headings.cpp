// Which section of a résumé a heading names.
#include <algorithm>

#include "base/pattern.h"
#include "base/text.h"
#include "service/dates.h"
#include "service/names.h"
#include "service/resume_internal.h"
#include "service/speech.h"

namespace quillon::standins {
namespace {

// A heading is made of such words alone. The first one that names a section decides, those of `other` and `works`
// before all.
struct SectionWords {
  Section section;
  // Lower-case entries without accents, separated by commas. One of several words can't equal a
  // single word of a line; `sectionNamed` finds those by the whole line, its ending or
  // `Words::names`.
  std::string_view words;
};
// Searches walk the table from the top, so its order settles which section wins when two could
// match. A word added here also joins those that a heading may be made of.
constexpr SectionWords headings[] = {
    {Section::other,
     "interests,interesses,hobbies,references,referees,referencias,recommendations,recomendacoes,additional,adicionais,"
     "complementares informacoes,outras informacoes,disponibilidade"},
    {Section::works,
     "projects,projetos,publications,publicacoes,awards,premios,honors,honours,volunteering,volunteer,voluntariado,"
     "voluntario,voluntaria,voluntarios,activity,activities,atividades,community,grants,bolsas,talks,presentations,"
     "palestras,exhibitions,memberships,affiliations,afiliacoes,patents,patentes,extracurricular,achievements,"
     "conquistas,extracurriculares"},
    {Section::contact,
     "contact,contacts,contato,contatos,contacto,contactos,details,dados pessoais,personal data,reach me,get in "
     "touch,find "
     "me,let "
     "s talk,fale comigo"},
    {Section::summary,
     "summary,about,profile,resumo,sobre,perfil,objetivo,objetivos,objective,overview,apresentacao,sintese,statement,"
     "qualificacoes,who i am,hello,quem sou,quem sou eu"},
    {Section::experience,
     "experience,experiences,employment,career,work history,historico profissional,experiencia,experiencias,trajetoria,"
     "professional background,carreira,where i worked,where i have worked,where i ve worked,onde trabalhei"},
    {Section::education,
     "education,formacao,educacao,escolaridade,academic background,studies,qualifications,where "
     "i studied,where i learned,onde estudei"},
    {Section::skills,
     "skills,competencias,competencies,habilidades,competences,conhecimentos,tecnologias,technologies,ferramentas,"
     "knowledge,methods,metodos,"
     "tools,software,"
     "softwares,toolbox,toolkit,tech "
     "stack,expertise,strengths,informatica,aptidoes,systems,sistemas,programs,programas,good at,what i do "
     "well,what i do best,what i can do,what i know,o que sei fazer,o que faco bem"},
    {Section::languages,
     "languages,language,idiomas,idioma,linguas,tongues,i speak,linguisticas,linguistica,linguistic"},
    {Section::certificates,
     "certifications,certification,certificates,licenses,licences,licensure,license,licence,certificacoes,certificacao,"
     "certificados,licencas,"
     "cursos,courses,training,treinamentos,registrations,registration,registros,registro,accreditations"}};
// Words that a heading may hold beside those of a section. One that stands in neither list makes
// the line ordinary text: “Key skills” names skills, “Key marketing skills” nothing.
constexpr std::string_view fillers =
    "and,e,of,de,do,da,em,in,my,me,mim,the,info,information,informacoes,personal,pessoal,pessoais,professional,"
    "profissional,profissionais,work,working,trabalho,relevant,relevante,relevantes,key,core,top,main,principais,"
    "principal,technical,tecnicas,tecnicos,tecnica,academic,academica,academico,complementary,complementar,"
    "complementares,history,historico,background,areas,other,outros,outras,spoken,clinical,international,internacional,"
    "previous,anterior,anteriores,selected,development,desenvolvimento,links,soft,hard,digital,digitais,it,computer,"
    "programming,office,s,job,related,educational,events,eventos,congressos,teaching,research,industry,industrial,"
    "leadership,military,materna,maternas,mother,native";

// Compares whole entries exactly, without the `*` endings that `Words::names` takes.
bool isIn(std::string_view list, std::string_view word) {
  const auto words = text::split(list, ",");
  return std::ranges::find(words, word) != words.end();
}

}  // namespace

// Goes from the surest evidence to the weakest: the whole line, a known phrase at its end, then
// words within it, which count only if the line holds nothing but known ones. `Section::head`
// stands for no section.
Section sectionNamed(std::string_view line) {
  // Has to go before the test for digits, which would refuse “2. Experience”. A blank or bar must
  // follow the number, so “2019” isn't cut in half.
  static const Pattern number(R"(^(?:\d{1,2}|[IVX]{1,4})[.)]?[ |]+)");  // "2. Experience"
  if (const auto match = number.find(line)) line.remove_prefix(match->end);
  if (line.size() > 60 || text::contains(line, ",") ||
      std::ranges::any_of(line, [](char c) { return c >= '0' && c <= '9'; }))
    return Section::head;
  const Words words(line);
  const auto single = text::fields(words.text());
  if (single.empty() || single.size() > 6) return Section::head;
  const bool only = std::ranges::all_of(single, [&](std::string_view word) {
    return isIn(fillers, word) ||
           std::ranges::any_of(headings, [&](const SectionWords& heading) { return isIn(heading.words, word); });
  });
  const std::string_view whole = text::trim(words.text());
  // Words that say much less beside others
  if (isIn("work,earlier work,previous work,other work,recent work,roles,previous roles,earlier roles,posts "
           "held,jobs,job history,emprego,empregos,trabalho,trabalhos",
           whole))
    return Section::experience;
  // “it” and “computer” are fillers, as is “teaching” below, and would end as `head` if the whole
  // line weren't compared first.
  if (isIn("computer,computers,computador,it", whole)) return Section::skills;
  if (whole == "teaching") return Section::works;
  if (isIn("learning,school,schools,schooling,college,estudos,school and university,university and school", whole))
    return Section::education;
  for (const SectionWords& heading : headings)
    if (isIn(heading.words, whole)) return heading.section;
  for (const SectionWords& heading : headings)  // "Things I am good at"
    for (const std::string_view phrase : text::split(heading.words, ","))
      if (text::contains(phrase, " ") && whole.ends_with(phrase)) return heading.section;
  if (!only) return Section::head;
  // These three win wherever they stand: “Experience and projects” is works, where the loop over
  // single words would stop at “experience”.
  for (const Section section : {Section::other, Section::works, Section::languages})
    for (const SectionWords& heading : headings)
      if (heading.section == section && words.names(heading.words)) return section;
  // “Training and education” would otherwise become certificates, since “training” is met first
  // below.
  if (words.names("formacao,education,studies,escolaridade") && words.names("cursos,courses,training,certificacoes"))
    return Section::education;  // whichever comes first
  // The line's order decides here and not the table's: “Skills and qualifications” is skills,
  // although education stands higher in the table.
  for (const std::string_view word : single)
    for (const SectionWords& heading : headings)
      if (isIn(heading.words, word))  // "Career summary"
        return heading.section == Section::experience && words.names("summary,resumo,profile,perfil,objective,objetivo")
                   ? Section::summary
                   : heading.section;
  // Finds phrases inside a line of fillers: “Work history and background” is experience through
  // “work history”.
  for (const SectionWords& heading : headings)
    if (words.names(heading.words)) return heading.section;
  // “Other information” ends here as `other`; “Key areas” names nothing.
  return words.names("informacoes,information") ? Section::other : Section::head;
}

// A looser guess than `sectionNamed`: length, commas and unknown words don't matter, and the first
// word found in the table decides. Entries of several words can't match, as one word at a time is
// compared.
Section sectionHinted(std::string_view line) {
  if (RoleIn(line) > 1 || IsHouse(line) || SpanOf(line)) return Section::head;
  const Words words(line);
  for (const std::string_view word : text::fields(words.text()))
    for (const SectionWords& heading : headings)
      if (isIn(heading.words, word)) return heading.section;
  return Section::head;
}

// Also true for “Professional background”, which `sectionNamed` does place as a phrase. An empty
// heading gives false, which `all_of` alone would not.
bool saysNothing(std::string_view heading) {
  const Words words(heading);
  const auto single = text::fields(words.text());
  return !single.empty() && std::ranges::all_of(single, [](std::string_view word) { return isIn(fillers, word); });
}

}  // namespace quillon::standins
