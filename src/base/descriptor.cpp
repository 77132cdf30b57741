/*
 * Closes an owned number once; -1 marks that nothing is owned.
 */
#include "base/descriptor.h"

#include <unistd.h>

namespace quillon {

void Descriptor::close() {
  if (number_ >= 0) ::close(number_);
  number_ = -1;
}

}  // namespace quillon
