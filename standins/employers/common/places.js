// The states that forms offer, and the towns that they look up.
const states = {
  Brazil: [
    "Acre", "Alagoas", "Amapá", "Amazonas", "Bahia", "Ceará", "Distrito Federal", "Espírito Santo", "Goiás",
    "Maranhão", "Mato Grosso", "Mato Grosso do Sul", "Minas Gerais", "Pará", "Paraíba", "Paraná", "Pernambuco",
    "Piauí", "Rio de Janeiro", "Rio Grande do Norte", "Rio Grande do Sul", "Rondônia", "Roraima",
    "Santa Catarina", "São Paulo", "Sergipe", "Tocantins"
  ],
  "United States of America": [
    "Alabama", "Alaska", "Arizona", "Arkansas", "California", "Colorado", "Connecticut", "Delaware",
    "District of Columbia", "Florida", "Georgia", "Hawaii", "Idaho", "Illinois", "Indiana", "Iowa", "Kansas",
    "Kentucky", "Louisiana", "Maine", "Maryland", "Massachusetts", "Michigan", "Minnesota", "Mississippi",
    "Missouri", "Montana", "Nebraska", "Nevada", "New Hampshire", "New Jersey", "New Mexico", "New York",
    "North Carolina", "North Dakota", "Ohio", "Oklahoma", "Oregon", "Pennsylvania", "Rhode Island",
    "South Carolina", "South Dakota", "Tennessee", "Texas", "Utah", "Vermont", "Virginia", "Washington",
    "West Virginia", "Wisconsin", "Wyoming"
  ],
};

// Where people live, as a search for places finds it, a little later. The real sites know every town: what isn't listed
// here is offered as it was typed. Only Marfa is unknown, to show what happens then.
const towns = [
  ["United States", `
    Albany, New York; Albuquerque, New Mexico; Anchorage, Alaska; Ann Arbor, Michigan; Asheville, North Carolina;
    Atlanta, Georgia; Austin, Minnesota; Austin, Texas; Baltimore, Maryland; Baton Rouge, Louisiana; Berlin, New
    Hampshire; Birmingham, Alabama; Boise, Idaho; Boston, Massachusetts; Boulder, Colorado; Buffalo, New York;
    Charleston, South Carolina; Charlotte, North Carolina; Chicago, Illinois; Cincinnati, Ohio; Cleveland, Ohio;
    Columbus, Ohio; Dallas, Texas; Denver, Colorado; Des Moines, Iowa; Detroit, Michigan; El Paso, Texas; Fort Worth,
    Texas; Honolulu, Hawaii; Houston, Texas; Indianapolis, Indiana; Jacksonville, Florida; Kansas City, Missouri; Las
    Vegas, Nevada; Lisbon, Ohio; Little Rock, Arkansas; Los Angeles, California; Louisville, Kentucky; Madison,
    Wisconsin; Memphis, Tennessee; Miami, Florida; Milwaukee, Wisconsin; Minneapolis, Minnesota; Nashville, Tennessee;
    New Orleans, Louisiana; New York, New York; Oakland, California; Oklahoma City, Oklahoma; Omaha, Nebraska; Orlando,
    Florida; Philadelphia, Pennsylvania; Phoenix, Arizona; Pittsburgh, Pennsylvania; Portland, Maine; Portland, Oregon;
    Providence, Rhode Island; Raleigh, North Carolina; Richmond, Virginia; Sacramento, California; Salt Lake City, Utah;
    San Antonio, Texas; San Diego, California; San Francisco, California; San Jose, California; Seattle, Washington; St.
    Louis, Missouri; Tampa, Florida; Tucson, Arizona; Washington, District of Columbia`],
  ["Brazil", `
    Aracaju, Sergipe; Belém, Pará; Belo Horizonte, Minas Gerais; Blumenau, Santa Catarina; Brasília, Distrito Federal;
    Campina Grande, Paraíba; Campinas, São Paulo; Campo Grande, Mato Grosso do Sul; Caxias do Sul, Rio Grande do Sul;
    Cuiabá, Mato Grosso; Curitiba, Paraná; Florianópolis, Santa Catarina; Fortaleza, Ceará; Goiânia, Goiás; Guarulhos,
    São Paulo; João Pessoa, Paraíba; Joinville, Santa Catarina; Juiz de Fora, Minas Gerais; Londrina, Paraná; Maceió,
    Alagoas; Manaus, Amazonas; Maringá, Paraná; Natal, Rio Grande do Norte; Niterói, Rio de Janeiro; Osasco, São Paulo;
    Porto Alegre, Rio Grande do Sul; Recife, Pernambuco; Ribeirão Preto, São Paulo; Rio de Janeiro, Rio de Janeiro;
    Salvador, Bahia; Santo André, São Paulo; Santos, São Paulo; São Bernardo do Campo, São Paulo; São José dos Campos,
    São Paulo; São Luís, Maranhão; São Paulo, São Paulo; Sorocaba, São Paulo; Teresina, Piauí; Uberlândia, Minas Gerais;
    Vitória, Espírito Santo`],
  ["", `
    Amsterdam, Netherlands; Athens, Greece; Barcelona, Spain; Berlin, Germany; Bogotá, Colombia; Braga, Portugal;
    Bristol, United Kingdom; Brussels, Belgium; Buenos Aires, Argentina; Coimbra, Portugal; Copenhagen, Denmark;
    Córdoba, Argentina; Dublin, Ireland; Edinburgh, United Kingdom; Faro, Portugal; Guadalajara, Jalisco, Mexico;
    Hamburg, Germany; Lima, Peru; Lisbon, Portugal; London, Ontario, Canada; London, United Kingdom; Madrid, Spain;
    Manchester, United Kingdom; Mexico City, Mexico; Milan, Italy; Montevideo, Uruguay; Montreal, Quebec, Canada;
    Munich, Germany; Paris, France; Porto, Portugal; Prague, Czechia; Rome, Italy; Santiago, Chile; Seville, Spain;
    Stockholm, Sweden; Toronto, Ontario, Canada; Valencia, Spain; Vancouver, British Columbia, Canada; Vienna, Austria;
    Warsaw, Poland; Zurich, Switzerland`],
].flatMap(([country, names]) =>
  names.split(";").map((name) => name.trim().replace(/\s+/g, " ") + (country && `, ${country}`))).sort();

async function findPlaces(text) {
  const plain = (words) => words.normalize("NFKD").replace(/\p{M}/gu, "").toLowerCase();
  await new Promise((done) => setTimeout(done, 400));
  const typed = text.trim();
  if (typed.length < 2) return [];
  const found = towns.filter((town) => plain(town).startsWith(plain(typed).split(",")[0].trim()));
  return found.length || plain(typed).startsWith("marfa") ? found : [typed.replace(/(^|[\s-])\p{L}/gu, (first) => first.toUpperCase())];
}
