/** The words by which forms mark their questions, from form_scripts.cpp. */
declare const MARKS: Marks;
