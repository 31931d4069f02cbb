#define BEYOND
#define FAR
#define FLAT
#include "terrain"
