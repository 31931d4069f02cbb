// Gives a developer as much of a currency as he asks for.
#include "backend/player/function.h"
#include "game/economy/store/price_utility.h"
#include "game/userdata/store/currencies.h"

namespace backend {

using namespace game;

// The answer is what every answer carries: all that the player holds now.
static const Function s_AddCurrency(
    "Currencies.Debug.add",
    [](Call& call) {
        const Currency currency = Currency::InReward(engine::ToLower(call.parameters["currencyId"].AsText()));
        const int32_t amount = call.parameters["amount"].AsInt();
        if (Currency::BalanceCode(currency.kind())) return call.state.ChangeBalance(currency.kind(), amount);
        Expect(PriceUtility::IsKnown(currency, call.state), "There is no such currency");
        call.state.Get<PUD_CustomCurrencies>().ChangeAmount(currency.ownId(), amount);
    },
    Function::Caller::Developer);

} // namespace backend
