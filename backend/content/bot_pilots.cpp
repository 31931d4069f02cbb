/*
 * Fills a match with computed pilots. Find shuffles the numbers below c_Count, passes over the
 * excluded ids and has MakePilot build a pilot from each number it takes, until the order is met.
 * Name, country and id hang on the number alone, while level, aircraft and equipment also follow
 * the order. Armoury looks up the aircraft and holds a reference to the content, so it may not
 * outlive it; Find makes one for each call.
 */
#include "backend/content/bot_pilots.h"

#include "engine/random/random.h"
#include "game/economy/aircraft_data_utility.h"
#include "game/records/pilot_names.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/titledata/hangar/equipment.h"

#include <algorithm>
#include <numeric>

namespace backend {

using namespace game;

namespace {

std::string IdOf(int i_Number) {
    return "bot" + std::to_string(i_Number);
}
bool IsFighter(const std::string& i_Tag) {
    return i_Tag == "f" || i_Tag == "lf" || i_Tag == "m";
}

class Armoury { // the aircraft to choose from
public:
    explicit Armoury(const Content& i_Content)
        : m_Content(i_Content),
          m_Aircrafts(i_Content.Get<PTD_AircraftsPurchase>(), i_Content.Get<PTD_AircraftsMatch>()) {}

    MmAircraft Choose(int i_Tier, bool i_bFighter, int i_ItemLevel, Random& io_Random) const {
        std::vector<std::shared_ptr<const PTD_Aircraft>> fitting;
        // Where nothing fits, the search goes down tier by tier to 0: an order for tier 3 may end
        // with an aircraft of tier 2, never with one of tier 4. A negative tier counts as 0.
        for (int tier = std::max(i_Tier, 0); tier >= 0 && fitting.empty(); --tier) {
            for (const auto& aircraft : m_Aircrafts) {
                if (aircraft->tier == tier && (!i_bFighter || IsFighter(aircraft->tag))) fitting.push_back(aircraft);
            }
        }
        MmAircraft chosen;
        chosen.skinId = PUD_AircraftsSkins::c_DefaultSkin;
        // Without any aircraft down to tier 0 the result has a skin but no equipment, and nothing
        // is drawn from io_Random.
        if (fitting.empty()) return chosen;
        const auto& aircraft = fitting[size_t(io_Random.Range(0, int(fitting.size())))];
        AircraftEquip& equip = chosen.equip.equip;
        equip = AircraftDataUtility::MakeEquip(AircraftDataUtility::MakeBaseDepot(
            *aircraft, m_Content.Get<PTD_GunSockets>(), m_Content.Get<PTD_ArmamentSockets>()));
        Raise<PTD_EnginesPurchase>(equip.engine, i_ItemLevel);
        Raise<PTD_FuselagesPurchase>(equip.fuselage, i_ItemLevel);
        Raise<PTD_ArmorsPurchase>(equip.armor, i_ItemLevel);
        for (auto& gun : equip.guns) Raise<PTD_GunsPurchase>(gun, i_ItemLevel);
        return chosen;
    }

private:
    template <class Levels, class Item>
    void Raise(Item& io_Item, int i_Level) const {
        // The inner max keeps the upper bound at 1 or more, since std::clamp is undefined when its
        // bounds are crossed. Level 9 for an item that ends at 5 becomes 5.
        io_Item.level = std::clamp(i_Level, 1, std::max(m_Content.Get<Levels>().GetMaxLevelFor(io_Item.id), 1));
    }
    const Content& m_Content;
    PTD_Aircrafts m_Aircrafts;
};

MmBot MakePilot(const Armoury& i_Armoury, int i_Number, const BotOrder& i_Order) {
    Random random(i_Number + 1); // the same for ever
    const PilotName name = PilotName::Of(i_Number);
    MmBot bot;
    bot.playerId = IdOf(i_Number);
    MmPlayerAdditionalData& more = bot.playerData.additionalData;
    more.name = name.name;
    more.countryCode = name.countryCode;
    // Range leaves out its upper end, so this adds -2 to 2, and a level below 1 becomes 1. It is
    // the first draw from the seeded row; another one before the aircraft are chosen would change
    // them for all pilots.
    more.level = std::max(i_Order.level + random.Range(-2, 3), 1);
    more.botAiParams = MmBotAiParams{i_Order.skill, i_Order.performance};
    // Numbers 3, 7, 11 and so on ask for one tier less; Choose lifts a -1 back to 0. Only the
    // first slot insists on a fighter.
    const int lower = i_Number % 4 == 3 ? 1 : 0; // every fourth comes with older aircraft
    for (size_t slot = 0; slot < i_Order.tiers.size(); ++slot)
        bot.playerData.aircrafts.push_back(
            i_Armoury.Choose(i_Order.tiers[slot] - lower, slot == 0, i_Order.itemLevel, random));
    return bot;
}

} // namespace

float BotPilots::SkillOfLevel(int i_Level) {
    constexpr float c_First = 0.2f, c_Last = 0.8f, c_LastLevel = 20;
    // A straight line from level 1 to level 20, flat outside: level 1 gives 0.2, level 10 gives
    // 0.2 + 0.6 * 9 / 19, about 0.48, and level 20 or more gives 0.8.
    return std::clamp(c_First + (c_Last - c_First) * float(i_Level - 1) / (c_LastLevel - 1), c_First, c_Last);
}
std::vector<MmBot> BotPilots::Find(const Content& i_Content, const BotOrder& i_Order) {
    static_assert(PilotName::c_Count >= c_Count, "two pilots would share a name");
    std::vector<int> numbers(c_Count);
    std::iota(numbers.begin(), numbers.end(), 0);
    Random::Shared().Shuffle(numbers);
    const Armoury armoury(i_Content);
    std::vector<MmBot> bots;
    // Each number comes once, so no pilot is in a match twice. If too many are excluded, fewer
    // than i_Order.count come back.
    for (int number : numbers) {
        if (int(bots.size()) >= i_Order.count) break;
        if (std::find(i_Order.excluded.begin(), i_Order.excluded.end(), IdOf(number)) == i_Order.excluded.end())
            bots.push_back(MakePilot(armoury, number, i_Order));
    }
    return bots;
}

} // namespace backend
