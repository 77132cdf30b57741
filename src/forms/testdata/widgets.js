// Controls as employers' sites draw them, each with the habit that makes it hard to fill in.

const make = (html) => Object.assign(document.createElement('template'), {innerHTML: html.trim()}).content.firstElementChild;

// A searchable select: opens on mouse down only, its list exists only while it is open, and its input is empty after a
// choice. With `delay`, the list comes from a server.
customElements.define('x-select', class extends HTMLElement {
  connectedCallback() {
    const id = this.getAttribute('for-id'), delay = Number(this.getAttribute('delay') || 0);
    const all = this.getAttribute('options').split('|'), searched = this.hasAttribute('searched');
    this.innerHTML = `<div class="select__control"><div class="select__value-container"><div class="select__placeholder">
      Select...</div><div><input id="${id}" class="select__input" role="combobox" aria-autocomplete="list"
      aria-expanded="false" size="2"></div></div></div><input type="hidden" name="${id}">`;
    const [input, hidden] = this.querySelectorAll('input'), box = this.firstElementChild;
    const value = this.querySelector('.select__placeholder');
    let menu = null, asked = 0;
    const close = () => { menu?.remove(); menu = null; input.value = ''; input.removeAttribute('aria-controls'); };
    const open = () => {
      menu?.remove();
      menu = make(`<div class="select__menu"><div role="listbox" id="${id}-list"></div></div>`);
      this.append(menu);
      input.setAttribute('aria-controls', `${id}-list`);
      const mine = ++asked, list = menu.firstElementChild, words = input.value.toLowerCase();
      const draw = () => {
        if (mine !== asked) return;
        for (const option of searched && !words ? [] : all.filter(each => each.toLowerCase().includes(words))) {
          const entry = make(`<div role="option" class="select__option"></div>`);
          entry.textContent = option;
          entry.onclick = () => { hidden.value = option; value.textContent = option; close(); };
          list.append(entry);
        }
      };
      delay ? setTimeout(draw, delay) : draw();
    };
    box.addEventListener('mousedown', () => menu ? close() : open());
    input.addEventListener('input', open);
    input.addEventListener('keydown', event => {
      if (event.key === 'ArrowDown' && !menu) open();
      if (event.key === 'Escape') close();
    });
  }
});

// Two buttons and a hidden box that follows them.
customElements.define('x-yesno', class extends HTMLElement {
  connectedCallback() {
    this.innerHTML = `<div class="_yesno_x2"><button type="button">Yes</button><button type="button">No</button>
      <input type="checkbox" name="${this.getAttribute('name')}" tabindex="-1" style="opacity:0;position:absolute"></div>`;
    const box = this.querySelector('input');
    for (const button of this.querySelectorAll('button'))
      button.onclick = () => {
        for (const each of this.querySelectorAll('button')) each.className = each === button ? '_option_x3 _active_x3' : '_option_x3';
        box.checked = button.textContent === 'Yes';
        this.dataset.chosen = button.textContent;
      };
  }
});

// Takes the file to its storage at once, and then shows its name in place of the buttons.
customElements.define('x-upload', class extends HTMLElement {
  connectedCallback() {
    const id = this.getAttribute('for-id');
    this.innerHTML = `<div role="group" aria-labelledby="label-${id}"><div id="label-${id}">${this.getAttribute('label')}</div>
      <div class="buttons"><button type="button">Attach</button><label for="${id}" class="hidden">Attach</label>
      <input id="${id}" type="file" class="hidden"><button type="button">Enter manually</button></div></div>`;
    const input = this.querySelector('input');
    input.onchange = () => {
      const name = input.files[0].name;
      uploads.push(name);
      setTimeout(() => { this.querySelector('.buttons').textContent = `${name} ×`; }, 50);
    };
  }
});
const uploads = [];

// Suggests places some time after one has typed; only a picked one counts.
customElements.define('x-place', class extends HTMLElement {
  connectedCallback() {
    this.innerHTML = `<label>Current location<input class="location-input" name="location"></label>
      <input type="hidden" name="selectedLocation"><div class="dropdown-results"></div>`;
    const [input, picked] = this.querySelectorAll('input'), results = this.querySelector('.dropdown-results');
    let timer;
    input.oninput = () => {
      clearTimeout(timer);
      timer = setTimeout(() => {
        results.replaceChildren();
        for (const place of ['São Paulo, ON, Canada', 'São Paulo, State of São Paulo, Brazil']) {
          const entry = make('<div class="dropdown-location"></div>');
          entry.textContent = place;
          entry.onclick = () => { input.value = picked.value = place; results.replaceChildren(); };
          results.append(entry);
        }
      }, 200);
    };
  }
});

// Writes a number with its own signs.
const mask = (input, shape) => {
  input.addEventListener('input', () => {
    const digits = input.value.replace(/\D/g, '');
    let at = 0, text = '';
    for (const sign of shape) {
      if (at >= digits.length) break;
      text += sign === '0' ? digits[at++] : sign;
    }
    input.value = text;
  });
};

// Everything that would be sent.
window.held = () => {
  const all = {};
  for (const form of document.forms)
    for (const [name, value] of new FormData(form))
      all[name] = [all[name], typeof value === 'string' ? value : value.name].filter(Boolean).join(' + ');
  for (const choice of document.querySelectorAll('x-yesno')) all[choice.getAttribute('name')] = choice.dataset.chosen || '';
  return all;
};
