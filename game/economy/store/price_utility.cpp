#include "game/economy/store/price_utility.h"

#include "framework/backend/balances.h"
#include "game/common/documents.h"
#include "game/economy/hangar/skill_tokens.h"
#include "game/titledata/configs.h"
#include "game/userdata/store/currencies.h"
#include "game/userdata/store/fame.h"

namespace game {

int32_t CurrencyUtility::ConvertSoftToPremium(int32_t i_Soft, int32_t i_Rate) {
    int64_t rate = std::max(i_Rate, 1);
    return int32_t((std::max(i_Soft, 0) + rate - 1) / rate);
}
int32_t CurrencyUtility::ConvertPremiumToSoft(int32_t i_Premium, int32_t i_Rate) {
    int64_t soft = int64_t(i_Premium) * std::max(i_Rate, 1);
    return int32_t(std::clamp<int64_t>(soft, INT32_MIN, INT32_MAX));
}
static int32_t Rate() {
    int32_t rate = GamePlayFab::Get<PTD_Configs>()->vcpToVcs;
    if (rate <= 0)
        Log::Warning(
            "[Currency] Vcp To Vcs value in PTD_Config is less or equal to zero. 1 will be used but you should "
            "adjust the value.");
    return rate;
}
int32_t CurrencyUtility::ConvertSoftToPremium(int32_t i_Soft) {
    return ConvertSoftToPremium(i_Soft, Rate());
}
int32_t CurrencyUtility::ConvertPremiumToSoft(int32_t i_Premium) {
    return ConvertPremiumToSoft(i_Premium, Rate());
}

Price PriceUtility::OnePrice(int32_t i_Soft, int32_t i_Premium) {
    return i_Soft > 0 ? Price{Price::Type::Currency, PriceIds::VCS, i_Soft}
                      : Price{Price::Type::Currency, PriceIds::VCP, i_Premium};
}
const char* PriceUtility::BackendCode(const Price& i_Price) {
    return IsCurrencySoft(i_Price)         ? "CS"
           : IsCurrencyPremium(i_Price)    ? "CP"
           : IsCurrencyConversion(i_Price) ? "CC"
                                           : nullptr;
}
int32_t PriceUtility::Missing(const Price& i_Price, int32_t i_Held) {
    return std::max(i_Price.amount - i_Held, 0);
}

static bool IsKnown(const Price& i_Price) {
    return PriceUtility::BackendCode(i_Price) || PriceUtility::IsCurrencyCustom(i_Price) ||
           i_Price.type == Price::Type::Fame || SkillTokensUtility::TierFromPrice(i_Price) >= 0;
}
int32_t PriceUtility::Held(const Price& i_Price, PlayerState& p) {
    if (const char* code = BackendCode(i_Price)) return p.Balance(code);
    if (IsCurrencyCustom(i_Price)) return p.Get<PUD_CustomCurrencies>().GetAmount(i_Price.id);
    if (i_Price.type == Price::Type::Fame) return p.Get<PUD_Fame>().value;
    return SkillTokensUtility::GetAmount(SkillTokensUtility::TierFromPrice(i_Price), p);
}
bool PriceUtility::CanPay(const Price& i_Price, int32_t* o_Missing, PlayerState& p) {
    const bool bKnown = IsKnown(i_Price);
    const int32_t held = bKnown ? Held(i_Price, p) : 0;
    if (o_Missing) *o_Missing = bKnown ? Missing(i_Price, held) : 0;
    return bKnown && held >= i_Price.amount;
}
void PriceUtility::Pay(const Price& i_Price, PlayerState& p) {
    Expect(i_Price.amount >= 0 && CanPay(i_Price, nullptr, p), "The player cannot pay this");
    const int32_t difference = -i_Price.amount;
    if (const char* code = BackendCode(i_Price))
        p.ChangeBalance(code, difference);
    else if (IsCurrencyCustom(i_Price))
        p.Get<PUD_CustomCurrencies>().ChangeAmount(i_Price.id, difference);
    else if (i_Price.type == Price::Type::Fame)
        p.Get<PUD_Fame>().Change([&](Fame& o_Fame) { o_Fame.value += difference; });
    else
        SkillTokensUtility::ChangeAmount(SkillTokensUtility::TierFromPrice(i_Price), difference, p);
}

static bool IsCurrency(const Price& i_Price, std::string_view i_Id) {
    return i_Price.type == Price::Type::Currency && i_Price.id == i_Id;
}
bool PriceUtility::IsCurrencySoft(const Price& i_Price) {
    return IsCurrency(i_Price, PriceIds::VCS);
}
bool PriceUtility::IsCurrencyPremium(const Price& i_Price) {
    return IsCurrency(i_Price, PriceIds::VCP);
}
bool PriceUtility::IsCurrencyConversion(const Price& i_Price) {
    return IsCurrency(i_Price, PriceIds::VCC);
}
bool PriceUtility::IsCurrencyCustom(const Price& i_Price) {
    return i_Price.type == Price::Type::Currency && Price::IsCustomCurrencyId(i_Price.id);
}
std::optional<Reward> PriceUtility::ToReward(const Price& i_Price) {
    if (i_Price.type != Price::Type::Currency || i_Price.id.empty() || i_Price.amount <= 0) return {};
    return Reward(ToLower(i_Price.id), Reward::Type::Currency, i_Price.amount);
}

} // namespace game
