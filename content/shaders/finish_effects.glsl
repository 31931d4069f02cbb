#define EFFECTS
#include "finish"
