#define BEYOND
#define FAR
#include "terrain"
