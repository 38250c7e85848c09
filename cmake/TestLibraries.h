// The same for tests and benchmarks.
#include "Libraries.h"

#define GTEST_HAS_PTHREAD 1  // as its package tells the compiler
#include <gtest/gtest.h>
