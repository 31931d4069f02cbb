#define MARKED
#include "house"
