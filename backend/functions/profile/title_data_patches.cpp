// Title data that differs for some players. Nobody is in an experiment here, so there is never a patch.
#include "backend/functions/function.h"

namespace backend {

static const Function s_GetRefreshedPatchedTitleData("GetRefreshedPatchedTitleData", [](Call&) {});

} // namespace backend
