#define BEYOND
#include "terrain"
