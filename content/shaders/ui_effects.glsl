#define EFFECTS
#include "ui"
