#define SHADOWS
#include "terrain"
