/** Whether the page tells that its form has steps to come: "step 2 of 4", a list of them. */
() =>
  deepAll(document, '[aria-current=step], [class*="stepper" i], :is(ol, ul)[class*="step" i], [class*="progress" i] li').some(
    shown,
  ) ||
  /\b(step|page|etapa|passo|paso|p[áa]gina|schritt|[ée]tape|stap)\s*(\d+)\s*(of|de|\/|von|sur|van)\s*(?!\2\b)\d+/i.test(
    linesOn(document).slice(0, 20000),
  );
