#define FLAT
#include "terrain"
