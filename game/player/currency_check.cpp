/*
 * Sets the balances that the backend last reported against those held here and logs what differs.
 * Run does nothing without bEvaluate, even where bResync is on.
 */
#include "game/player/currency_check.h"

#include "engine/text/log.h"
#include "game/economy/store/price_utility.h"
#include "game/player/application_context.h"
#include "game/userdata/store/currencies.h"

namespace game {

std::optional<std::vector<CurrencyCheck::Difference>> CurrencyCheck::Compare() {
    const std::shared_ptr<User> user = ApplicationContext::userMain();
    if (!user->bHasCurrencies()) return {};
    std::vector<Difference> all;
    for (int i = 0; i < user->currencies().currencyCount(); ++i) {
        const ReportedBalance& there = *user->currencies().GetCurrencyByIndex(i);
        const int32_t here = PriceUtility::Held(Currency::InReward(there.id));
        // A reported balance without an id is passed over, whatever its amount.
        if (!there.id.empty() && here != there.amount) all.push_back({there.id, here - there.amount});
    }
    return all;
}

void CurrencyCheck::Run(const ClientSettings::CurrenciesSettings::ResyncOptions& i_Options) {
    const auto differences = i_Options.bEvaluate ? Compare() : std::nullopt;
    for (const Difference& d : differences.value_or(std::vector<Difference>())) {
        Log::Warning("The backend counts otherwise: {} {}{} here", d.id, d.amount > 0 ? "+" : "", d.amount);
        if (!i_Options.bResync) continue;
        // Kinds with a balance code live in the player's state, the others in a document of their
        // own. Either way the difference is taken back: 120 here and 100 there make 20, so 20
        // goes.
        if (const Currency::Kind kind = Currency::InReward(d.id).kind(); Currency::BalanceCode(kind))
            LivePlayer().ChangeBalance(kind, -int64_t(d.amount));
        else
            GamePlayFab::Get<PUD_CustomCurrencies>()->Change(d.id, [&](auto& o) { o.amount -= d.amount; });
    }
}

} // namespace game
