#include "backend/letters/questions.h"

namespace backend {

static const Function s_Ask("Support.ask", [](Call& call) { Questions::Ask(call.parameters["text"].AsText(), call); });

} // namespace backend
