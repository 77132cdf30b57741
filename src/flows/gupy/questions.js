/**
 * Whether the step only announces the employer's questions.
 * @param {string} rootSelector
 */
rootSelector => {
  const root = formBox(rootSelector);
  return (
    /company.created questions|perguntas criadas pela empresa|preguntas creadas por la empresa/i.test(textOf(root)) &&
    !deepAll(root, 'input:not([type=hidden]), textarea, select, [role=combobox]').some(shown)
  );
};
