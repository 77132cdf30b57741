// Whether LinkedIn stops the user on this page, and with what.
() => {
  const path = location.pathname;
  const answer = (/** @type {string} */ Warning, /** @type {string} */ Mark, Weekly = false) => ({Warning, Mark, Weekly});
  if (/^\/(login|uas\/login|authwall|checkpoint\/lg|signup)(\/|$)/.test(path)) return answer('signed_out', 'address');
  const puzzle = deepAll(
    document,
    'iframe[title*="captcha" i], iframe[src*="captcha" i], iframe[id*="captcha" i], iframe[src*="arkoselabs"]',
  ).find(frame => liDrawn(frame) && frame.clientHeight > 60);
  const heard = liVoice();
  if (puzzle) return answer('captcha', 'frame');
  for (const [kind, phrases] of liWarnings)
    for (const {text, where} of heard)
      if (liHolds(text, phrases))
        return answer(
          kind,
          where,
          heard.some(each => each.where === where && liHolds(each.text, liWeekly)),
        );
  if (path.startsWith('/checkpoint/')) return answer('checkpoint', 'address');
  if (/^\/(404|in\/unavailable)(\/|$)/.test(path)) return answer('unavailable', 'address');
  return answer('', '');
};
