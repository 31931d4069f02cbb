#define MARKED
#include "terrain"
