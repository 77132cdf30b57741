/** Whether the page tells that its form has several steps: "step 2 of 4", a list of them. */
() =>
  deepAll(document, '[aria-current=step], [class*="stepper" i], [class*="progress" i] li, ol[class*="step" i]').some(
    shown,
  ) ||
  /\b(step|page|etapa|passo|paso|p[áa]gina|schritt|[ée]tape|stap)\s*\d+\s*(of|de|\/|von|sur|van)\s*\d+/i.test(
    linesOn(document).slice(0, 20000),
  );
