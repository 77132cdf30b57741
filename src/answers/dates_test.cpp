/*
 * Pins down how dates, spans and times of the day are read from text and written back, largely
 * through tables of texts and expected results. Many checks feed one function's result to another,
 * such as a form found by DateShapeIn to Date::Written, or Plain to ReadPlain, so these pairs have
 * to stay in step. Where reading depends on the present, that is fixed at a day in December 2026.
 * The last test tells questions that want a day from those that don't.
 */
#include "answers/dates.h"

#include <gtest/gtest.h>

#include "answers/spans.h"
#include "answers/times.h"

namespace quillon::answers {
namespace {

TEST(Dates, AreReadAsPeopleWriteThem) {
  // Fixes what "Today" gives, and the limit for years of two digits: 2026 + 10 = 2036.
  const Time now = Time::fromLocal(2026, 12, 25, 12);
  // An empty optional marks text that must not be read, such as a day that doesn't exist, a time
  // behind a month without a day, or a word that is no month.
  const struct {
    std::string_view text;
    std::optional<Date> date;
  } cases[] = {
      {"2021-03-15", Date{2021, 3, 15}},
      {" 2021-03 ", Date{2021, 3, 0}},
      {"2021", Date{2021, 0, 0}},
      {"2021/3/05", Date{2021, 3, 5}},
      {"03/15/2021", Date{2021, 3, 15}},
      {"3/4/2021", Date{2021, 3, 4}},
      {"15/3/2021", Date{2021, 3, 15}},
      {"3/2021", Date{2021, 3, 0}},
      {"mar 2021", Date{2021, 3, 0}},
      {"March 15, 2021", Date{2021, 3, 15}},
      {"15 de março de 2021", Date{2021, 3, 15}},
      {"1º de Fevereiro de 2021", Date{2021, 2, 1}},
      {"setembro de 2021", Date{2021, 9, 0}},
      {"15. März 2021", Date{2021, 3, 15}},
      {"15 March 2021", Date{2021, 3, 15}},
      {"9 mei 1992", Date{1992, 5, 9}},
      {"1er août 2021", Date{2021, 8, 1}},
      {"12 września 2021", Date{2021, 9, 12}},
      {"Today", Date{2026, 12, 25}},
      {"March 8 2027", Date{2027, 3, 8}},
      {"Tuesday, March 9th, 2027", Date{2027, 3, 9}},
      {"terça-feira, 9 de março de 2027", Date{2027, 3, 9}},
      {"12 January 2027, 17:30", Date{2027, 1, 12, 17 * 60 + 30}},
      {"Tue 12 January 2027 at 5:30 pm", Date{2027, 1, 12, 17 * 60 + 30}},
      {"12.01.2027 um 9 Uhr", Date{2027, 1, 12, 9 * 60}},
      {"2027-01-12T17:30", Date{2027, 1, 12, 17 * 60 + 30}},
      {"January 2027, 17:30", std::nullopt},
      {"2021-02-30", std::nullopt},
      {"30 February 2021", std::nullopt},
      {"13/13/2021", std::nullopt},
      {"Immediately", std::nullopt},
      {"2021-00-01", std::nullopt},
      {"Marchy 2021", std::nullopt},
      {"", std::nullopt},
  };
  // Read with the month first, the default: 3/4/2021 is 4 March, while 15/3/2021 can only be 15
  // March.
  for (const auto& [text, date] : cases) EXPECT_EQ(ReadDate(text, now), date) << text;
  // With the day first the same text moves to 3 April, but 3/14/2021 stays in March for want of a
  // month 14.
  EXPECT_EQ(ReadDate("3/4/2021", now, true), (Date{2021, 4, 3}));
  EXPECT_EQ(ReadDate("3/14/2021", now, true), (Date{2021, 3, 14}));
  // 2079 lies beyond 2036, so 79 falls back to 1979, while 22 stays 2022.
  EXPECT_EQ(ReadDate("14/3/79", now, true), (Date{1979, 3, 14}));
  EXPECT_EQ(ReadDate("14.03.22", now, true), (Date{2022, 3, 14}));
  EXPECT_EQ((Date{2021, 3, 4}).Written("DD/MM/YYYY"), "04/03/2021");
  EXPECT_EQ((Date{2021, 3, 4}).Written("mm-dd-yyyy"), "03-04-2021");
  EXPECT_EQ((Date{2021, 3, 4}).Written("aaaa.mm.dd"), "2021.03.04");
  EXPECT_EQ((Date{2021, 3, 4}).Written("Pick date..."), "");
  EXPECT_EQ((Date{2021, 3, 0}).Written("DD/MM/YYYY"), "");
  // A missing day does no harm where the form asks for none.
  EXPECT_EQ((Date{2021, 3, 0}).Written(DateShapeIn("", "De (mm/aaaa)")), "03/2021");
  EXPECT_EQ((Date{2021, 3, 4}).Written(DateShapeIn("MMM YYYY", "From")), "Mar 2021");
  EXPECT_EQ((Date{2021, 3, 4}).Written("D MMMM YYYY"), "4 March 2021");
  // MON is cut to three letters of the month's name, as MMM is.
  EXPECT_EQ((Date{2021, 3, 4}).Written(DateShapeIn("", "Start Date", "DD-MON-YYYY")), "04-Mar-2021");
  EXPECT_EQ(ReadWritten("DD-MON-YYYY", "04-Mar-2021"), (Date{2021, 3, 4}));
  EXPECT_EQ((Date{2021, 3, 4}).Written(DateShapeIn("MMM/YYYY", "From")), "Mar/2021");
  EXPECT_EQ(ReadWritten("MMM/YYYY", "Mar/2021"), (Date{2021, 3, 0}));
  // The form names a day that the date lacks, so nothing is written, just as with numeric forms.
  EXPECT_EQ((Date{2021, 3, 0}).Written("MMM DD, YYYY"), "");
  EXPECT_EQ(ReadWritten("MMM YYYY", "Mar 2021"), (Date{2021, 3, 0}));
  EXPECT_EQ(ReadWritten("YYYY-MM", "2021-03"), (Date{2021, 3, 0}));
  EXPECT_EQ((Date{2021, 3, 4}).ForInput("date"), "2021-03-04");
  EXPECT_EQ((Date{2021, 3, 0}).ForInput("date"), "");
  EXPECT_EQ((Date{2021, 3, 0}).ForInput("month"), "2021-03");
  // No time was said, and midnight isn't assumed.
  EXPECT_EQ((Date{2027, 3, 4}).ForInput("datetime-local"), "");
  // Around New Year the week's year can differ from the date's: 31 December 2024 is a Tuesday
  // whose Thursday is 2 January 2025, hence 2025-W01.
  for (const auto& [day, week, monday] : {std::tuple(Date{2027, 3, 10}, "2027-W10", Date{2027, 3, 8}),
                                          std::tuple(Date{2027, 1, 1}, "2026-W53", Date{2026, 12, 28}),
                                          std::tuple(Date{2024, 12, 31}, "2025-W01", Date{2024, 12, 30})}) {
    EXPECT_EQ(day.ForInput("week"), week);
    // A week keeps no weekday, so reading it back gives its Monday and not the day that it was
    // made from.
    EXPECT_EQ(ReadDate(week, Time()), monday);
  }
  const Date moment{2027, 1, 12, 17 * 60 + 30};
  // Without letters for morning or afternoon the time is written in 24 hours, although "hh" is
  // small here.
  EXPECT_EQ(moment.Written(DateShapeIn("tt.mm.jjjj hh:mm", "")), "12.01.2027 17:30");
  EXPECT_EQ(moment.Written(DateShapeIn("MM/DD/YYYY hh:mm aa", "")), "01/12/2027 05:30 PM");
  EXPECT_EQ(moment.Written("DD/MM/YYYY"), "12/01/2027");
  EXPECT_EQ(ReadWritten("MM/DD/YYYY hh:mm aa", "01/12/2027 05:30 PM"), moment);
  EXPECT_EQ(moment.ForInput("datetime-local"), "2027-01-12T17:30");
  EXPECT_EQ(ReadPlain(moment.Plain()), moment);
  EXPECT_EQ(DateShapeIn("Pick one", "Start (TT.MM.JJJJ) *"), "TT.MM.JJJJ");
  EXPECT_EQ(DateShapeIn("", "Date started", "For example, 03/2019"), "MM/YYYY");
  EXPECT_EQ(DateShapeIn("31/03/2019", "Date started"), "DD/MM/YYYY");
  EXPECT_EQ(DateShapeIn("", "Date started", "For example, 03/04/2019"), "") << "which is the day?";
  // No words announce this date as an example, so it says nothing about the field's form.
  EXPECT_EQ(DateShapeIn("", "Date started", "We were founded in 03/2019"), "");
  EXPECT_EQ(DateShapeIn("", "Start (DD slash MM slash YYYY)"), "DD/MM/YYYY");
  // Parts named by words come out in small letters, while those already known keep their case:
  // "ÅÅÅÅ-MM" gives "yyyy-MM". The last two must give nothing, as "and" is no sign between parts
  // and "night" is no part of a date.
  for (const auto& [label, shape] :
       {std::pair("Admissão (mês/ano)", "mm/yyyy"), std::pair("Ingreso (mes/año)", "mm/yyyy"),
        std::pair("From month/year", "mm/yyyy"), std::pair("To (mo/yr)", "mm/yyyy"),
        std::pair("Born (day/month/year)", "dd/mm/yyyy"), std::pair("Började (ÅÅÅÅ-MM)", "yyyy-MM"),
        std::pair("Data urodzenia (DD.MM.RRRR)", "DD.MM.yyyy"), std::pair("Dal (GG/MM/AAAA)", "dd/MM/AAAA"),
        std::pair("Van (maand/jaar)", "mm/yyyy"), std::pair("Started (month and year)", ""),
        std::pair("Day/night shift", "")})
    EXPECT_EQ(DateShapeIn("", label), shape) << label;
  EXPECT_EQ((Date{2021, 3, 4}).Written("TT.MM.JJJJ"), "04.03.2021");
  // What was reviewed stands there in the field's form, wherever the candidate lives.
  EXPECT_EQ(ReadWritten("DD/MM/YYYY", "01/02/2027"), (Date{2027, 2, 1}));
  for (const char* const said : {"Please enter a valid date", "Use DD/MM/YYYY", "Insira uma data válida",
                                 "Introduce una fecha", "Bitte ein gültiges Datum eingeben"})
    EXPECT_TRUE(WantsDate(said)) << said;
  // The words "data" and "date" alone don't make an objection ask for a date.
  for (const char* const said : {"Invalid data", "Keep this up to date", "Please enter a number"})
    EXPECT_FALSE(WantsDate(said)) << said;
  // The same text as above under another form is another day, so the form alone settles the order.
  EXPECT_EQ(ReadWritten("MM/DD/YYYY", "01/02/2027"), (Date{2027, 1, 2}));
  EXPECT_EQ(ReadWritten("MM/DD/YYYY", "2027-02-01"), std::nullopt);
}

TEST(Dates, TwoOfThemAreASpan) {
  const Time now = Time::fromLocal(2026, 12, 25, 12);
  const Date first{2027, 3, 15}, last{2027, 3, 26};
  // An end may leave out what the other one says: in "15 to 26 March 2027" the first day shares
  // the month and year of the last.
  for (const std::string_view text :
       {"15 March 2027 to 26 March 2027", "March 15, 2027 – March 26, 2027", "15 to 26 March 2027",
        "15 March to 26 March 2027", "vom 15. bis 26. März 2027", "15/03/2027 - 26/03/2027",
        "de 15 de março de 2027 a 26 de março de 2027", "du 15 au 26 mars 2027", "between 15 and 26 March 2027",
        "2027-03-15 – 2027-03-26"})
    EXPECT_EQ(DaysIn(text, now, true), std::pair(first, last)) << text;
  // None of these is a span of days: an end is missing, the order is reversed, the ends are
  // lengths of time, or "and" stands without "between".
  for (const std::string_view text : {"15 March 2027", "26 March 2027 to 15 March 2027", "from 15 March 2027",
                                      "2027-03-15", "3 days to 5 days", "15 March 2027 and 26 March 2027"})
    EXPECT_EQ(DaysIn(text, now, true), std::nullopt) << text;
  // SpanIn gives the ends as they were written, with currency signs and commas. It wants exactly
  // two, so "1 to 2 to 3" gives nothing.
  EXPECT_EQ(SpanIn("$54,000 to $60,000"), std::pair(std::string("$54,000"), std::string("$60,000")));
  EXPECT_EQ(SpanIn("3-5"), std::pair(std::string("3"), std::string("5")));
  EXPECT_EQ(SpanIn("54000 a year"), std::nullopt);
  EXPECT_EQ(SpanIn("1 to 2 to 3"), std::nullopt);
}

TEST(Dates, TimesOfTheDay) {
  // In minutes after midnight: 7:15 is 7 * 60 + 15 = 435. A bare 7, 24:00, 13 pm and other words
  // behind the time are refused, while seconds are accepted and dropped.
  const std::pair<std::string_view, std::optional<int>> cases[] = {
      {"7:15 AM", 435}, {"07:15", 435},     {"7.15 Uhr", 435},     {"às 19h30", 1170}, {"8 pm", 1200},
      {"12 a.m.", 0},   {"12:30 pm", 750},  {"noon", 720},         {"24:00", {}},      {"7", {}},
      {"13 pm", {}},    {"7:15 or so", {}}, {"15 March 2027", {}}, {"7.5", {}},        {"07:15:00", 435}};
  for (const auto& [text, time] : cases) EXPECT_EQ(ReadTime(text), time) << text;
  // The order matters, since dates.cpp picks a writing by its place: 24 hours first, then 12 hours
  // with a short and with a padded hour.
  EXPECT_EQ(TimeWritings(435), (std::vector<std::string>{"07:15", "7:15 AM", "07:15 AM"}));
  EXPECT_EQ(TimeWritings(0), (std::vector<std::string>{"00:00", "12:00 AM", "12:00 AM"}));
}

TEST(Dates, AreWantedWhereAQuestionNamesADay) {
  // Notice is a length of time, and a bare "Disponibilité" doesn't say that a day is wanted, so
  // both expect false.
  for (const auto& [question, day] : {std::pair("Earliest start date", true),
                                      {"Available from", true},
                                      {"Verfügbar ab *", true},
                                      {"Frühestmöglicher Eintrittstermin", true},
                                      {"Disponible à partir du", true},
                                      {"Beschikbaar vanaf", true},
                                      {"How much notice do you have to give?", false},
                                      {"Kündigungsfrist", false},
                                      {"Disponibilité", false}})
    EXPECT_EQ(AsksForDay(question), day) << question;
}

}  // namespace
}  // namespace quillon::answers
