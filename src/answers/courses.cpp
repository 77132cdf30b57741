#include <algorithm>
#include <map>

#include "answers/courses_internal.h"
#include "answers/wording.h"
#include "base/phrases.h"
#include "base/text.h"

namespace quillon::answers {
namespace {

constexpr Course courses[]{
    {"Computer Science", "Ciência da Computação", "Ciencias de la Computación",
     "ciencias da computacao,computing,cs,comp sci,compsci"},
    {"Information Systems", "Sistemas de Informação", "Sistemas de Información"},
    {"Information Technology", "Tecnologia da Informação", "Tecnologías de la Información"},
    {"Accounting", "Ciências Contábeis", "Contabilidad", "contabilidade,accountancy"},
    {"Business Administration", "Administração", "Administración de Empresas",
     "administracao de empresas,gestao de empresas"},
    {"Economics", "Economia", "Economía", "ciencias economicas"},
    {"Law", "Direito", "Derecho"},
    {"Nursing", "Enfermagem", "Enfermería"},
    {"Medicine", "Medicina", "Medicina"},
    {"Pharmacy", "Farmácia", "Farmacia"},
    {"Psychology", "Psicologia", "Psicología"},
    {"Civil Engineering", "Engenharia Civil", "Ingeniería Civil"},
    {"Mechanical Engineering", "Engenharia Mecânica", "Ingeniería Mecánica"},
    {"Electrical Engineering", "Engenharia Elétrica", "Ingeniería Eléctrica", "engenharia eletrotecnica"},
    {"Software Engineering", "Engenharia de Software", "Ingeniería de Software"},
    {"Industrial Engineering", "Engenharia de Produção", "Ingeniería Industrial", "engenharia e gestao industrial"},
    {"Mathematics", "Matemática", "Matemáticas", "maths"},
    {"Biology", "Biologia", "Biología"},
    {"Marketing", "Marketing", "Mercadotecnia"},
    {"Logistics", "Logística", "Logística"},
    {"Supply Chain Management", "Gestão da Cadeia de Suprimentos", "Gestión de la Cadena de Suministro"},
    {"Architecture", "Arquitetura", "Arquitectura", "arquitetura e urbanismo"},
    {"Veterinary Medicine", "Medicina Veterinária", "Medicina Veterinaria", "veterinaria,veterinary science"},
    {"Dentistry", "Odontologia", "Odontología"},
    {"Physiotherapy", "Fisioterapia", "Fisioterapia", "physical therapy"},
    {"Nutrition", "Nutrição", "Nutrición"},
    {"Social Work", "Serviço Social", "Trabajo Social"},
    {"Pedagogy", "Pedagogia", "Pedagogía"},
    {"Journalism", "Jornalismo", "Periodismo"},
    {"Graphic Design", "Design Gráfico", "Diseño Gráfico"},
    {"Chemistry", "Química", "Química"},
    {"Physics", "Física", "Física"},
    {"Statistics", "Estatística", "Estadística"},
    {"Chemical Engineering", "Engenharia Química", "Ingeniería Química"},
    {"Computer Engineering", "Engenharia da Computação", "Ingeniería Informática", "engenharia de computacao"},
    {"Environmental Engineering", "Engenharia Ambiental", "Ingeniería Ambiental"},
    {"Systems Analysis and Development", "Análise e Desenvolvimento de Sistemas", "Análisis y Desarrollo de Sistemas"},
    {"Data Science", "Ciência de Dados", "Ciencia de Datos"},
    {"Finance", "Finanças", "Finanzas"},
    {"Human Resources", "Recursos Humanos", "Recursos Humanos",
     "gestao de recursos humanos,human resources management"},
    {"International Relations", "Relações Internacionais", "Relaciones Internacionales"},
    {"Agronomy", "Agronomia", "Agronomía", "engenharia agronomica"},
    {"Tourism", "Turismo", "Turismo"},
    {"Hospitality Management", "Hotelaria", "Hotelería"},
};

std::vector<std::string> namesOf(const Course& course) {
  std::vector<std::string> names{Normalize(course.english), Normalize(course.portuguese), Normalize(course.spanish)};
  for (const std::string_view other : text::split(course.others, ","))
    if (!other.empty()) names.emplace_back(other);
  return names;
}

}  // namespace

const std::vector<std::pair<std::string, const Course*>>& courseNames() {
  static const auto names = [] {
    std::vector<std::pair<std::string, const Course*>> names;
    for (const Course& course : courses)
      for (const std::string& name : namesOf(course)) names.emplace_back(fmt::format(" {} ", name), &course);
    std::ranges::stable_sort(names, std::greater(), [](const auto& one) { return one.first.size(); });
    return names;
  }();
  return names;
}

const Course* courseNamed(std::string_view field) {
  static const std::map<std::string_view, const Course*> named(courseNames().begin(), courseNames().end());
  const auto course = named.find(fmt::format(" {} ", Normalize(field)));
  return course == named.end() ? nullptr : course->second;
}

const Course* courseIn(std::string_view text) {
  const std::string padded = fmt::format(" {} ", Normalize(text));
  const auto& all = courseNames();
  const auto found = std::ranges::find_if(all, [&](const auto& name) { return text::contains(padded, name.first); });
  return found == all.end() ? nullptr : found->second;
}

uint32_t areasIn(std::string_view normal) {
  static const Phrases areas{
      {area::computers,
       {"computer", "computing", "computacao", "computacion", "informatics", "informatica", "information systems",
        "information technology", "sistemas de informacao", "sistemas de informacion", "software", "it", "ti",
        "data science", "ciencia de dados", "analise e desenvolvimento de sistemas", "tecnologia da informacao",
        "cybersecurity", "programming"}},
      {1 << 1, {"law", "legal", "direito", "derecho", "juridica", "juridicas"}},
      {1 << 2,
       {"health", "medicine", "medical", "nursing", "pharmacy", "dentistry", "saude", "medicina", "enfermagem",
        "farmacia", "odontologia", "salud", "enfermeria", "nutricao", "fisioterapia", "psychology", "psicologia"}},
      {area::engineering, {"engineering", "engenharia", "engenharias", "ingenieria", "ingenierias"}},
      {1 << 4,
       {"business", "management", "administration", "administracao", "administracion", "negocios", "gestao", "gestion",
        "supply chain", "logistics", "logistica", "marketing", "commerce", "comercio", "human resources",
        "recursos humanos", "empresariales"}},
      {1 << 5,
       {"accounting", "contabilidade", "contabeis", "finance", "financas", "finanzas", "economics", "economia",
        "economicas", "contabilidad"}},
      {1 << 6, {"education", "teaching", "pedagogy", "educacao", "pedagogia", "educacion", "licenciaturas"}},
      {1 << 7,
       {"arts", "humanities", "history", "literature", "philosophy", "languages", "artes", "humanidades", "letras",
        "historia", "filosofia", "communication", "comunicacao", "comunicacion", "journalism", "jornalismo", "design",
        "media"}},
      {area::sciences,
       {"science", "sciences", "biology", "chemistry", "physics", "mathematics", "maths", "ciencias", "biologia",
        "quimica", "fisica", "matematica", "exatas"}}};
  return areas.in(normal);
}

}  // namespace quillon::answers
