#define SMOOTH
#include "finish"
