# Writes an assembler file that packs every file of FOLDER into the program, with a table of their names:
#   struct { const char* name; const char* begin; const char* end; } quillon_page_files[];  ended by a null name.
file(GLOB_RECURSE files RELATIVE ${FOLDER} ${FOLDER}/*)
set(data "  .section .rodata\n")
set(table "  .section .data.rel.ro,\"aw\"\n  .balign 8\n  .globl quillon_page_files\nquillon_page_files:\n")
set(number 0)
foreach(file IN LISTS files)
  # The sample data serves the preview in an ordinary browser, the notices whoever gets the program; the window never asks
  # for them.
  if(NOT file MATCHES "^(assets/preview[^/]*\\.js|notices\\.txt)$")
    string(APPEND data "name${number}: .asciz \"${file}\"\n  .balign 16\nbegin${number}: .incbin \"${FOLDER}/${file}\"\nend${number}:\n")
    string(APPEND table "  .quad name${number}, begin${number}, end${number}\n")
    math(EXPR number "${number} + 1")
  endif()
endforeach()
string(APPEND table "  .quad 0, 0, 0\n")
file(WRITE ${OUT} "${data}${table}  .section .note.GNU-stack,\"\",@progbits\n")
