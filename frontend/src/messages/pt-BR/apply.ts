import type { apply as en } from '../en/apply'

export const apply: typeof en = {
  resumeChoice: {
    title: 'Escolha um currículo',
    body: 'Esta vaga ainda não tem um currículo pronto. Adapte um para ela ou use o currículo padrão, feito do seu perfil sem mudanças da IA.',
    waiting:
      'O currículo ainda está sendo preparado. Espere terminar e verifique de novo. Sua candidatura não foi enviada.',
    safe: 'Em seguida fazemos um teste. Nada é enviado até você revisar o resultado e confirmar o envio à parte.',
    default: 'Usar o currículo padrão',
    tailor: 'Adaptar para esta vaga',
    check: 'Verificar de novo',
  },
}
