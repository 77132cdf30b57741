import type { fields as en } from '../en/fields'
import { num } from './counts'

export const fields: typeof en = {
  optional: 'opcional',
  goToField: 'Ir para o campo',
  undo: 'Desfazer',
  resumePreview: 'Prévia do currículo adaptado',
  nouns: {
    item: 'item',
    role: 'cargo',
    location: 'localização',
    company: 'empresa',
    skill: 'competência',
    certification: 'certificação',
  },
  chips: {
    placeholder: 'Digite e tecle Enter',
    added: (values) => `Adicionado: ${values}`,
    removed: (value) => `Removido: ${value}`,
    remove: (noun, value) => `Remover ${noun} ${value}`,
    suggestions: 'Sugestões:',
    add: (noun, value) => `Adicionar ${noun} ${value}`,
  },
  list: {
    item: 'Item',
    add: 'Adicionar',
    row: (noun, position) => `${noun} ${num(position)}`,
    moveUp: (noun, position) => `Mover ${noun.toLowerCase()} ${num(position)} para cima`,
    moveDown: (noun, position) => `Mover ${noun.toLowerCase()} ${num(position)} para baixo`,
    remove: (noun, position) => `Remover ${noun.toLowerCase()} ${num(position)}`,
    moveUpTitle: 'Mover para cima',
    moveDownTitle: 'Mover para baixo',
    removeTitle: (noun) => `Remover ${noun.toLowerCase()}`,
    removed: (noun, position) => `Removido: ${noun.toLowerCase()} ${num(position)}`,
    undoRemove: (noun, position) => `Desfazer: recolocar ${noun.toLowerCase()} ${num(position)}`,
  },
  seniority: {
    intern: 'Estágio',
    junior: 'Júnior',
    mid: 'Pleno',
    senior: 'Sênior',
    staff: 'Staff / especialista',
    lead: 'Liderança / gerência',
    director: 'Diretoria',
    executive: 'VP / executivo',
  },
  answer: {
    tickIt: 'Marcar',
    rememberConsent: 'Marcar esse tipo de caixa nos próximos formulários',
    choose: 'Escolha…',
    salaryPlaceholder: 'ex.: 60000',
  },
  charCount: {
    over: (count) => `· ${num(count)} acima do limite do LinkedIn`,
    hidden: 'caracteres, limite do LinkedIn',
  },
}
