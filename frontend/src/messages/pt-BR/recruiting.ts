import type { recruiting as en } from '../en/recruiting'
import { num } from './counts'

export const recruiting: typeof en = {
  interviewKind: {
    '': 'Entrevista',
    phone_screen: 'Conversa inicial',
    technical: 'Técnica',
    system_design: 'Arquitetura de sistemas',
    behavioral: 'Comportamental',
    onsite: 'Presencial',
    hiring_manager: 'Com o gestor da vaga',
    final: 'Etapa final',
    other: 'Outra',
  },
  outcome: { pending: 'Marcada', passed: 'Aprovada', failed: 'Não passou', cancelled: 'Cancelada' },
  upcoming: {
    title: 'Próximas entrevistas',
    with: (interviewer) => ` com ${interviewer}`,
    applications: 'Candidaturas',
  },
  rounds: {
    title: 'Etapas de entrevista',
    add: 'Adicionar etapa',
    none: 'Nenhuma etapa ainda.',
    dateNotSet: 'sem data',
    roundN: (n) => ` etapa ${num(n)}`,
    editRound: 'Editar a etapa',
    when: 'Quando',
    type: 'Tipo',
    interviewer: 'Com quem',
    interviewerPlaceholder: 'Nome, função',
    outcome: 'Resultado',
    notes: 'Anotações',
    notesPlaceholder: 'Assuntos, perguntas feitas, o que preparar para a próxima',
    save: 'Salvar etapa',
    saveFailed: (error) => `Não foi possível salvar a etapa: ${error}`,
    deleteFailed: (error) => `Não foi possível excluir: ${error}`,
  },
}
