#include "backend/player/function.h"
#include "game/userdata/store/currencies.h"

namespace backend {

using namespace game;

// The answer is what every answer carries: all that the player holds now.
static const Function s_AddCurrency(
    "Currencies.Debug.add",
    [](Call& call) {
        const std::string id = engine::ToLower(call.parameters["currencyId"].AsText());
        const int32_t amount = call.parameters["amount"].AsInt();
        const std::pair<const char*, const char*> balances[] = {{"vcs", "CS"}, {"vcp", "CP"}, {"vcc", "CC"}};
        for (const auto& [known, code] : balances)
            if (id == known) return call.state.ChangeBalance(code, amount);
        Expect(!id.empty(), "A currency has a name");
        call.state.Get<PUD_CustomCurrencies>().ChangeAmount(id, amount);
    },
    Function::Caller::Developer);

} // namespace backend
