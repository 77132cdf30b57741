#pragma once
// For those who read both a candidate's degrees and his languages.
#include "profile/degrees.h"
#include "profile/languages.h"
