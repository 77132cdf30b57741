#include "answers/shared_words_internal.h"
#include "answers/words/shared_internal.h"

namespace quillon::answers {

// What one may have worked as, a paragraph for each trade. Whether the candidate always did is for the resolver to say
// (tradesIn).
constexpr std::string_view trades = R"(
  accounting accountant accountants contabilidade contador contadora contabil contabilidad contable contables

  nursing nurse registered_nurse enfermagem enfermeiro enfermeira enfermeiro_a enfermeria enfermero enfermera

  software software_engineer software_engineering software_developer software_development developer programming
  programmer backend back_end backend_engineer backend_developer engenheiro_de_software engenharia_de_software
  desenvolvedor desenvolvedora desenvolvimento_de_software programador programadora ingeniero_de_software
  desarrollador desarrolladora desarrollo_de_software

  marketing

  sales selling vendas vendedor vendedora ventas

  teaching teacher docencia docente professor professora profesor profesora leciona lecionar lecionou sala_de_aula
  classroom da_aula da_aulas das_clases

  cook cooking chef kitchen kitchens cocina cocinas cocinero cocinera cozinha cozinhas cozinheiro cozinheira

  designer design diseno disenador disenadora

  lawyer attorney advogado advogada advocacia abogado abogada abogacia

  driver driving motorista conductor chofer
)";

std::string_view sharedWords(uint32_t list) {
  switch (list) {
    case 0: return words::harmless;
    case shared::now: return words::now;
    case shared::job: return words::job;
    case shared::willing: return words::willing;
    case shared::permission: return words::permission;
    case shared::office: return words::office;
    case shared::person: return words::person;
    case shared::survey: return words::survey;
    case shared::some: return words::some;
    case shared::papers: return words::papers;
    case shared::trade: return trades;
    case shared::plain: return words::plain;
    default: return {};
  }
}

}  // namespace quillon::answers
