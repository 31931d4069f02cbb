#define MARKED
#include "sea"
