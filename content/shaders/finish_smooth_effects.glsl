#define EFFECTS
#include "finish_smooth"
