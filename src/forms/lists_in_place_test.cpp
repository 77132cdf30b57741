// Lists that a page draws over a select, or that come up in the place of the box that opened them.
#include "answers/scopes.h"
#include "forms/test_discover.h"

namespace quillon::forms {
namespace {

using testing::ElementsAre;

// What can be clicked, is drawn like a field and ends with an arrow is a list, whatever it shows and says of itself.
constexpr std::string_view boxes =
    R"(<style>.box { display: flex; align-items: center; width: 300px; height: 34px; border: 1px solid; cursor: pointer }
    .box:after { content: ""; border: 5px solid transparent; border-top-color: #888; margin: 5px 8px 0 auto } .away { position: fixed; visibility: hidden }</style>)";

// Opens small handwritten pages in which the list is drawn by markup of the page's own, and checks
// how the form code deals with them. Some tests compare the controls that read() reports, written
// as text in page order; the others store an answer in the profile, run FillForm and then ask the
// page through held() what it has kept. The state they share is run, whose profile has to be set
// before the form is filled. Pages that test discovery by looks put the boxes style in front,
// since without it their buttons and links would have no border, arrow or pointer to be known by.
struct ListsInPlace : Discovers {};

// Region's select has one blank prompt and nothing to choose, so the drawn link is reported in its
// place as a combobox. Degree's select has two real options, so it is reported itself and the box
// drawn beside it is not. The button that adds a language looks the same as the others, yet is
// missing from the expected list, and ElementsAre fails on any extra entry.
TEST_F(ListsInPlace, AreFoundByTheirLooksBesideASelectThatHoldsNothing) {
  EXPECT_THAT(
      read(std::string(boxes) + R"(<form><label>Name <input></label>
      <div><label for=a id=la>Region *</label><select id=a class=away><option value="">— Make a selection —</select><a href="#" role=button
        aria-haspopup=true aria-labelledby="la sa" class=box><span id=sa>— Make a selection —</span></a></div>
      <div><label>Country</label><div><input type=hidden name=country value=1><button type=button class=box><span>United States</span></button></div></div>
      <div><label for=b>Degree</label><select id=b class=away><option value="">Select<option>Bachelor<option>Master</select><div class=box>Select</div></div>
      <p>Languages</p><button type=button class=box>Add a language</button></form>)",
           {.Root = "form", .ByLooks = true}),
      ElementsAre("text: Name", "combobox: Region * *", "combobox: Country", "select: Degree [Bachelor, Master]"));
}

// The wrapper is transparent and has no height, so neither the box in it nor the required select
// can be seen, though the box can take the focus and both questions have words.
TEST_F(ListsInPlace, AreNotAskedWhereNobodySeesThem) {
  EXPECT_THAT(
      read(std::string(boxes) + R"(<form><label>Name <input></label><div style="opacity:0;max-height:0;overflow:hidden">
      <p>Which school? *</p><div class=box tabindex=0>Select an option</div><label>Course <select required><option value=""><option>Law</select></label></div></form>)",
           {.Root = "form", .ByLooks = true}),
      ElementsAre("text: Name"));
  // The page that read() put up is filled as it stands. With the name given, nothing may be left
  // over: the unseen select is required, and would turn up in Unfilled if it counted.
  run.Applicant.Profile.Basics.Name = "Ana Souza";
  EXPECT_THAT(FillForm(run, {.Root = "form", .ByLooks = true}).Unfilled, testing::IsEmpty());
}

// The box goes, and a search field and the choices come in its place.
TEST_F(ListsInPlace, AreAnsweredWhereTheBoxGivesWayToASearch) {
  // The page asks the same with a star behind it, so the stored key must match in spite of that
  // mark.
  const std::string question = "How did you hear about us?";
  run.Applicant.Profile.Answers = {{.Key = answers::OwnKey(question), .Question = question, .Text = "Career fair"}};
  // A click on the box sets the class "open", which hides the box itself and shows the search
  // field and the choices. Whoever still looks for the element that was clicked finds it gone.
  // Typing hides the rows that don't contain the text, and a click outside of the list folds it up
  // again without a choice.
  open(
      R"js(<style>.open .shows, .search, .all { display: none } .open .search, .open .all { display: block } .shows, li { cursor: pointer }
      .shows { border: 1px solid; width: 300px; height: 30px }</style><form><p>How did you hear about us? *</p><div id=list><div class=shows><span id=text>Select an
      option</span><input type=hidden name=source></div><div class=search><input id=search placeholder=Search></div><div class=all><ul>
      <li>Company website<li>Career fair<li>LinkedIn</ul></div></div></form><script>
      document.querySelector('.shows').onclick = () => { list.className = 'open'; search.focus(); };
      search.oninput = () => { for (const one of document.querySelectorAll('li')) one.hidden = !one.textContent.toLowerCase().includes(search.value.toLowerCase()); };
      document.onclick = ({target}) => list.contains(target) || (list.className = '');
      document.querySelector('ul').onclick = ({target}) => {
        text.textContent = document.querySelector('[name=source]').value = target.textContent.trim();
        list.className = '';
      };</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  // The hidden input is written by the click on a row and by nothing else, so this value proves a
  // choice and not merely a typed search.
  EXPECT_EQ(held()["source"], "Career fair") << json::write(outcome.Fields);
}

// What another question shows all the time is nothing that a choice has opened.
TEST_F(ListsInPlace, AreNotTakenForOneThatAlwaysShowsItsChoices) {
  // The second answer names two machines in one text, and each has to be pressed by itself.
  run.Applicant.Profile.Answers = {{.Key = answers::OwnKey("Discipline"), .Question = "Discipline", .Text = "Welding"},
                                   {.Key = answers::OwnKey("Which machines have you used?"),
                                    .Question = "Which machines have you used?",
                                    .Text = "Lathe, Press"}};
  // The combobox fills its panel when it is clicked and empties it after the choice, while the
  // list of machines is on the page from the start. Taken for what the click opened, that list
  // would offer Lathe, Mill and Press to someone who looks for Welding.
  open(
      R"js(<style>#panel { position: absolute; background: #fff } [role=combobox] { border: 1px solid; width: 200px; height: 24px }</style><form>
      <label>Name <input></label><div><span id=l>Discipline *</span><div role=combobox id=box tabindex=0 aria-haspopup=listbox aria-expanded=false
      aria-labelledby=l></div></div><div id=m>Which machines have you used?</div><div role=listbox aria-multiselectable=true aria-labelledby=m id=all></div>
      </form><div id=panel></div><script>
      all.innerHTML = ['Lathe', 'Mill', 'Press'].map(one => `<button type=button role=option aria-selected=false>${one}</button>`).join(' ');
      all.onclick = ({target}) => target.matches('button') && target.setAttribute('aria-selected', target.getAttribute('aria-selected') !== 'true');
      const show = open => {
        box.setAttribute('aria-expanded', open);
        panel.innerHTML = open ? '<div role=listbox><div role=option>Carpentry</div><div role=option>Welding</div></div>' : '';
      };
      box.onclick = () => show(true);
      panel.onclick = ({target}) => { box.textContent = target.textContent; show(false); };
      window.held = () => ({discipline: box.textContent, machines: [...all.children].filter(one => one.ariaSelected === 'true').map(one => one.textContent).join()});
      </script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  auto got = held();
  // Both answers are compared in one string. The page joins the machines with a bare comma, hence
  // no blank after "Lathe".
  EXPECT_EQ(got["discipline"] + "; " + got["machines"], "Welding; Lathe,Press") << json::write(outcome.Fields);
}

// "###" below a box says how it is filled in.
TEST_F(ListsInPlace, ANumberInThreeBoxesHasOneQuestion) {
  // Without its country code the number has ten digits, which the boxes of 3, 3 and 4 take as 512,
  // 555 and 0148.
  run.Applicant.Profile.Basics.Phone = "+1 512 555 0148";
  run.Applicant.Profile.Basics.Location = "Austin, Texas, United States";
  std::string page = "<h2>Acme Inc.</h2><form><p><label>E-mail <input></label></p><p><label for=a>Phone *</label>";
  // The first box gets two labels this way, "Phone *" and "###", and the other two have nothing
  // but their hashes. The limit on length is the same as the number of hashes.
  for (const auto& [id, size] : {std::pair('a', 3), std::pair('b', 3), std::pair('c', 4)})
    page += fmt::format("<span><input id={0} name={0} maxlength={1} size={1}><label for={0}>{2}</label></span> - ", id,
                        size, std::string(size_t(size), '#'));
  open(page + "</p></form>");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  auto got = held();
  // A box that took the whole number would be cut off by its maxlength, so all three parts are
  // checked, the leading zero of the last one too.
  EXPECT_THAT((std::vector{got["a"], got["b"], got["c"]}), ElementsAre("512", "555", "0148"))
      << json::write(outcome.Fields);
}

}  // namespace
}  // namespace quillon::forms
