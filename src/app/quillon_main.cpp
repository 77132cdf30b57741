// The program. It takes no options: a second launch only shows the window that is open already.
#include "app/program.h"

int main() { quillon::app::RunProgram(); }
