import type { resumeReview as en } from '../en/resumeReview'
import { num, plural } from './counts'

export const resumeReview: typeof en = {
  title: 'Revise as mudanças do seu currículo',
  compared: (file) => `${file} comparado com seu perfil. Nada muda até você aplicar.`,
  hidden: (n) =>
    plural(n, {
      one: '{n} diferença que você já recusou não é mostrada.',
      other: '{n} diferenças que você já recusou não são mostradas.',
    }),
  changedMeanwhile: 'Seu perfil mudou durante a revisão. A lista está atualizada: confira e aplique de novo.',
  differences: (n) => plural(n, { one: '{n} diferença', other: '{n} diferenças' }),
  acceptAll: 'Aceitar todas',
  rejectAll: 'Recusar todas',
  sections: { basics: 'Dados básicos', experience: 'Experiência', education: 'Formação', skills: 'Competências' },
  none: 'Nenhuma diferença: seu perfil já diz tudo o que este currículo diz.',
  couldntApply: (error) => `Não foi possível aplicar as mudanças: ${error}`,
  accepted: (accepted, total) => `${num(accepted)} de ${num(total)} aceitas. O resto fica como está.`,
  noneAccepted: 'Nada aceito ainda: ao aplicar, seu perfil fica como está.',
  apply: 'Aplicar',
  accept: 'Aceitar',
  reject: 'Recusar',
  yourVersion: 'Sua versão',
  yourVersionIs: 'Sua versão:',
  useThis: 'Usar esta',
  stillThere: 'Ainda estou lá',
  dateHint: 'MM/AAAA ou AAAA.',
  beforeAndAfter: 'Antes e depois',
  before: 'Antes',
  after: 'Depois',
  skillsInRole: 'Competências:',
  applied: (n) =>
    plural(n, {
      one: '{n} mudança do seu novo currículo foi aplicada.',
      other: '{n} mudanças do seu novo currículo foram aplicadas.',
    }),
  appliedNone: 'Seu novo currículo foi salvo. Seu perfil ficou como estava.',
  discarded: 'Nada mudou: o novo currículo não foi salvo.',
  undone: 'Desfeito: seu perfil voltou a ser como era.',
  couldntUndo: (error) => `Não foi possível desfazer: ${error}`,
  undoLabel: 'Desfazer a importação do currículo',
  leftOut: 'Isto também está no seu currículo, mas não tem lugar em um perfil:',
  tellInBank: 'Projetos e outras coisas que você fez vão para o banco de experiências. Os currículos adaptados também usam o que está lá.',
  everyChange: 'Você revisa cada mudança antes de ela ser salva.',
  explain: {
    name: {
      added: (name) => `Adiciona seu nome: ${name}.`,
      changed: (old, now) => `Seu nome muda de ${old} para ${now}.`,
    },
    email: {
      added: (email) => `Adiciona seu e-mail: ${email}.`,
      changed: (old, now) => `Seu e-mail muda de ${old} para ${now}.`,
      removed: (email) => `O e-mail ${email} não está no novo currículo. Se você aceitar, ele será removido.`,
    },
    phone: {
      added: (phone) => `Adiciona seu telefone: ${phone}.`,
      changed: (old, now) => `Seu telefone muda de ${old} para ${now}.`,
      removed: (phone) => `O telefone ${phone} não está no novo currículo. Se você aceitar, ele será removido.`,
    },
    location: {
      added: (place) => `Adiciona onde você mora: ${place}.`,
      changed: (old, now) => `Onde você mora muda de ${old} para ${now}.`,
      removed: (place) => `Sua localização ${place} não está no novo currículo. Se você aceitar, ela será removida.`,
    },
    headline: { added: 'Adiciona um título profissional.', changed: 'O título profissional tem outra redação.' },
    summary: { added: 'Adiciona um resumo.', changed: 'O resumo tem outra redação.' },
    link: {
      added: (link) => `Adiciona o link ${link}.`,
      removed: (link) => `O link ${link} não está no novo currículo. Se você aceitar, ele será removido.`,
    },
    education: {
      added: (entry) => `Adiciona ${entry} à sua formação.`,
      removed: (entry) => `${entry} não está no novo currículo. Se você aceitar, sai da sua formação.`,
    },
    skill: {
      added: (skill) => `Adiciona a competência ${skill}.`,
      removed: (skill) => `A competência ${skill} não está no novo currículo. Se você aceitar, ela será removida.`,
    },
    certification: {
      added: (name) => `Adiciona a certificação ${name}.`,
      removed: (name) => `A certificação ${name} não está no novo currículo. Se você aceitar, ela será removida.`,
    },
    role: {
      added: (role, dates) => `Adiciona o cargo ${role}${dates ? ` (${dates})` : ''}.`,
      removed: (role) => `${role} não está no novo currículo. Se você aceitar, sai do seu perfil.`,
    },
    language: {
      added: (language, level) => `Adiciona o idioma ${language}${level ? ` (${level})` : ''}.`,
      removed: (language) => `O idioma ${language} não está no novo currículo. Se você aceitar, ele será removido.`,
    },
    company: {
      changed: (role, old, now) => `${role}: a empresa muda de ${old} para ${now}.`,
      added: (role, company) => `${role}: adiciona a empresa ${company}.`,
    },
    title: {
      changed: (role, old, now) => `${role}: o cargo muda de ${old} para ${now}.`,
      added: (role, title) => `${role}: adiciona o cargo ${title}.`,
    },
    roleLocation: {
      added: (role, place) => `${role}: adiciona a localização ${place}.`,
      changed: (role, old, now) => `${role}: a localização muda de ${old} para ${now}.`,
      removed: (role, place) =>
        `${role}: a localização ${place} não está no novo currículo. Se você aceitar, ela será removida.`,
    },
    degree: {
      added: (school, degree) => `${school}: adiciona o grau ${degree}.`,
      changed: (school, old, now) => `${school}: o grau muda de ${old} para ${now}.`,
      removed: (school, degree) =>
        `${school}: o grau ${degree} não está no novo currículo. Se você aceitar, ele será removido.`,
    },
    field: {
      added: (school, field) => `${school}: adiciona a área ${field}.`,
      changed: (school, old, now) => `${school}: a área muda de ${old} para ${now}.`,
      removed: (school, field) =>
        `${school}: a área ${field} não está no novo currículo. Se você aceitar, ela será removida.`,
    },
    dates: {
      added: (role, dates) => `${role}: adiciona as datas ${dates}.`,
      changed: (role, old, now) => `${role}: as datas mudam de ${old} para ${now}.`,
    },
    eduDates: {
      added: (school, dates) => `${school}: adiciona as datas ${dates}.`,
      changed: (school, old, now) => `${school}: as datas mudam de ${old} para ${now}.`,
    },
    languageLevel: {
      added: (language, level) => `${language}: adiciona o nível ${level}.`,
      changed: (language, old, now) => `${language}: o nível muda de ${old} para ${now}.`,
    },
    highlight: {
      added: (role) => `${role}: adiciona uma realização.`,
      changed: (role) => `${role}: uma realização tem outra redação.`,
      removed: (role) => `${role}: uma realização não está no novo currículo. Se você aceitar, ela será removida.`,
    },
    roleSkill: {
      added: (role, skill) => `${role}: adiciona a competência ${skill}.`,
      removed: (role, skill) =>
        `${role}: a competência ${skill} não está no novo currículo. Se você aceitar, ela será removida.`,
    },
    school: {
      changed: (old, now) => `A instituição muda de ${old} para ${now}.`,
    },
    other: 'Uma diferença no seu perfil.',
  },
}
