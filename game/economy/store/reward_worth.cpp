#include "game/economy/store/reward_worth.h"

#include "game/economy/store/rewards.h"
#include "game/economy/store/shops.h"

namespace game {

using Type = Reward::Type;

std::vector<Reward> RewardWorth::ForPlayer(const Reward& i_Reward, PlayerState& p) {
    std::vector<Reward> rewards;
    RewardUtility::Explode(i_Reward, rewards, p);
    for (Reward& reward : rewards) {
        reward.bGrows = true; // whoever wrote it
        reward = Shops::Grown(reward, p);
    }
    return rewards;
}

// The market's chests hold silver, cards and blueprints for their price: what the silver leaves is shared by the others.
// A blueprint counts for two cards, also between the chests with blueprints and those with cards alone.
static double Each(const Reward& i_Reward, PlayerState& p) {
    constexpr double c_SilverForGold = 100, c_Card = 0.6, c_Blueprint = 1.2, c_Voucher = 2, c_Ticket = 15;
    switch (i_Reward.type) {
        case Type::Currency:
            return i_Reward.currency() == Currency::Gold     ? 1
                   : i_Reward.currency() == Currency::Silver ? 1 / (c_SilverForGold * Shops::SilverFactor(p))
                   : i_Reward.id == "battlechestvoucher"     ? c_Voucher
                   : i_Reward.id == "wheelticket"            ? c_Ticket
                                                             : 0;
        case Type::Consumable: {
            const PTD_ConsumablesStore& store = p.Title<PTD_ConsumablesStore>();
            const auto pack = store.GetEntryByIndex(store.FindEntryIndexById(i_Reward.id));
            constexpr double c_Piece = 10.0 / 3; // one by one, as packs of three cost 10
            double pieces = 0;
            for (const ConsumableKind& kind : ConsumableKind::All()) pieces += pack ? pack->counts[kind.type] : 0;
            return c_Piece * pieces;
        }
        case Type::AircraftToken:
        case Type::RandomAircraftCards:
        case Type::SpecificAircraftCard:
            return c_Card;
        case Type::RandomAircraftBlueprints:
        case Type::SpecificAircraftBlueprint:
            return c_Blueprint;
        default:
            return 0;
    }
}
double RewardWorth::InGold(const Reward& i_Reward, PlayerState& p) {
    return i_Reward.amount * Each(i_Reward, p);
}

} // namespace game
