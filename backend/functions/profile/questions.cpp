// Takes a player's question to whoever runs the host.
#include "backend/letters/questions.h"

namespace backend {

static const Function s_Ask("Support.ask", [](Call& call) {
    Questions::Ask(call.parameters["text"].AsText(), call.parameters["machine"].AsText(), call);
});

} // namespace backend
