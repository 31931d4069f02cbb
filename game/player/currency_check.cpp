#include "game/player/currency_check.h"

#include "engine/text/log.h"
#include "game/economy/player_state.h"
#include "game/player/application_context.h"
#include "game/userdata/store/currencies.h"

#include <map>

namespace game {

// As reports spell it, and as the balances do.
static const std::map<std::string, const char*> c_Codes{{"vcp", "CP"}, {"vcs", "CS"}, {"vcc", "CC"}};

std::optional<std::vector<CurrencyCheck::Difference>> CurrencyCheck::Compare() {
    const std::shared_ptr<User> user = ApplicationContext::userMain();
    if (!user->bHasCurrencies()) return {};
    std::vector<Difference> all;
    for (int i = 0; i < user->currencies().currencyCount(); ++i) {
        const Currency& there = *user->currencies().GetCurrencyByIndex(i);
        const auto code = c_Codes.find(there.id);
        const auto custom = GamePlayFab::Get<PUD_CustomCurrencies>()->GetById(there.id);
        const int32_t here = code != c_Codes.end() ? LivePlayer().Balance(code->second) : custom ? custom->amount : 0;
        if (!there.id.empty() && here != there.amount) all.push_back({there.id, here - there.amount});
    }
    return all;
}

void CurrencyCheck::Run(const ClientSettings::CurrenciesSettings::ResyncOptions& i_Options) {
    const auto differences = i_Options.bEvaluate ? Compare() : std::nullopt;
    for (const Difference& d : differences.value_or(std::vector<Difference>())) {
        Log::Warning("The backend counts otherwise: {} {}{} here", d.id, d.amount > 0 ? "+" : "", d.amount);
        if (!i_Options.bResync) continue;
        if (auto code = c_Codes.find(d.id); code != c_Codes.end())
            LivePlayer().ChangeBalance(code->second, -int64_t(d.amount));
        else
            GamePlayFab::Get<PUD_CustomCurrencies>()->Change(d.id, [&](auto& o) { o.amount -= d.amount; });
    }
}

} // namespace game
