#define MARKED
#include "terrain_near"
