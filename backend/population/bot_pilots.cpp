/*
 * Chooses pilots of the population for a match and turns each into an MmBot. Find ranks the living
 * by how far tier and level lie from the order, draws at random from the nearest and gives rivals
 * up to half of the places. For each one chosen it picks aircraft out of his hangar with
 * ChooseAircraft and lets Armoury equip, teach and paint them, in this order, since the later
 * steps read the id that Equip has filled in. Aircraft prescribed by the order are only equipped.
 * Shuffles come before the selections by misfit, so equals are decided by chance.
 */
#include "backend/population/bot_pilots.h"

#include "engine/random/random.h"
#include "game/economy/hangar/aircraft_data_utility.h"
#include "game/economy/hangar/skill_trees.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/titledata/hangar/equipment.h"
#include "game/titledata/hangar/hangar.h"
#include "game/titledata/hangar/paints.h"
#include "game/userdata/hangar/aircraft.h"

#include <algorithm>
#include <climits>

namespace backend {

using namespace game;

namespace {

class Armoury { // what hangs on an aircraft
public:
    explicit Armoury(const Content& i_Content) : m_Content(i_Content) {}

    // An aircraft that the purchase table does not know comes back with the default skin and
    // nothing else. All parts are asked for the same level, but Raise stops each at its own
    // maximum, so INT_MAX means the best of everything.
    MmAircraft Equip(const std::string& i_Aircraft, int i_ItemLevel) const {
        MmAircraft equipped;
        equipped.skinId = PUD_AircraftsSkins::c_DefaultSkin;
        const auto aircraft = m_Content.Get<PTD_AircraftsPurchase>().GetEntryById(i_Aircraft);
        if (!aircraft) return equipped;
        AircraftEquip& equip = equipped.equip.equip;
        equip = AircraftDataUtility::MakeEquip(AircraftDataUtility::MakeBaseDepot(
            *aircraft, m_Content.Get<PTD_GunSockets>(), m_Content.Get<PTD_ArmamentSockets>()));
        Raise<PTD_EnginesPurchase>(equip.engine, i_ItemLevel);
        Raise<PTD_FuselagesPurchase>(equip.fuselage, i_ItemLevel);
        Raise<PTD_ArmorsPurchase>(equip.armor, i_ItemLevel);
        for (auto& gun : equip.guns) Raise<PTD_GunsPurchase>(gun, i_ItemLevel);
        return equipped;
    }

    // As much as the player has learned, beginning with the first: whoever gets better meets better ones.
    void Teach(MmAircraft& io_Aircraft, const BotOrder& i_Order) const {
        // Reads the id out of the equipment, so Equip must have run. Without a purchase or a match
        // entry the aircraft stays untaught.
        const std::string& id = io_Aircraft.equip.equip.id;
        const auto aircraft = m_Content.Get<PTD_AircraftsPurchase>().GetEntryById(id);
        const auto match = m_Content.Get<PTD_AircraftsMatch>().GetEntryById(id);
        if (!aircraft || !match) return;
        const auto tier = m_Content.Get<PTD_AircraftTiers>().GetAircraftTierById(aircraft->tier);
        const auto tree = tier ? m_Content.Get<PTD_SkillTrees>().GetEntryById(tier->skillTreeId) : nullptr;
        io_Aircraft.skills.progress = i_Order.skills;
        if (tree) {
            const auto skills = SkillTreeUtility::Choose(*tree, *match);
            // Progress counted in whole skills: 0.5 of 5 skills gives 2.5, so the first two are
            // learned fully, the third by half, and the rest fall below zero and are clamped to
            // nothing.
            float left = i_Order.skills * float(skills.size());
            for (const auto* skill : skills)
                Learn(io_Aircraft.skills, skill->id, skill->maxValue * std::clamp(left--, 0.f, 1.f));
        }
        const auto line = m_Content.Get<PTD_AircraftTraitsLines>().GetEntryById(aircraft->traitsLine);
        io_Aircraft.traits.progress = i_Order.traits;
        // The same count along the keypoints of the line. One whose trait is not in the table does
        // not lower the count, so its share goes to the next. Trait maxima are multiplied by 100
        // because Learn takes percent.
        float left = line ? i_Order.traits * float(line->keypoints.size()) : 0;
        for (size_t i = 0; line && i < line->keypoints.size(); ++i)
            if (const auto trait = m_Content.Get<PTD_AircraftTraits>().GetEntryById(line->keypoints[i].traitId))
                Learn(io_Aircraft.traits, trait->id, 100 * trait->maxValue * std::clamp(left--, 0.f, 1.f));
    }

    // A third of the pilots have painted theirs, each in the way he likes.
    void Paint(MmAircraft& io_Aircraft, int64_t i_Pilot) const {
        constexpr int64_t c_Painted = 3;
        const auto skins = m_Content.Get<PTD_AircraftsSkins>().GetEntryById(io_Aircraft.equip.equip.id);
        // Fewer than two skins leave nothing to choose, and with exactly one the modulo below
        // would divide by zero.
        if (!skins || i_Pilot % c_Painted != 0 || skins->skins.size() < 2) return;
        // Follows from the number alone, so a pilot keeps his choice while the list of skins stays
        // the same. Pilot 12 with 4 skins: 12 / 3 = 4, 4 % 3 = 1, so he takes skins[2].
        const size_t liked = size_t(i_Pilot / c_Painted) % (skins->skins.size() - 1);
        io_Aircraft.skinId = skins->skins[liked + 1].id; // the first is the factory's
    }

private:
    static void Learn(MmTraits& o_Learned, const std::string& i_Id, float i_Percent) {
        // What has not been begun is left out of the list instead of being entered with 0.
        if (i_Percent > 0) o_Learned.data.push_back({i_Id, i_Percent});
    }
    template <class Levels, class Item>
    void Raise(Item& io_Item, int i_Level) const {
        // The inner max keeps the upper bound at 1 or more, because std::clamp must not get an
        // upper bound below the lower one.
        io_Item.level = std::clamp(i_Level, 1, std::max(m_Content.Get<Levels>().GetMaxLevelFor(io_Item.id), 1));
    }
    // Only a reference: the content must outlive the Armoury, which Find builds for a single call.
    const Content& m_Content;
};

// One for each aircraft of the order: of its tier or the nearest below, and no aircraft twice as long as there are others.
std::vector<PilotAircraft> ChooseAircraft(std::vector<PilotAircraft> i_Hangar, const BotOrder& i_Order) {
    std::vector<PilotAircraft> chosen;
    // min_element takes the first of equals, so without this the same aircraft would win each tie.
    // The hangar must not be empty when tiers are asked for, since the result is dereferenced.
    Random::Shared().Shuffle(i_Hangar);
    for (size_t slot = 0; slot < i_Order.tiers.size(); ++slot) {
        auto misfit = [&](const PilotAircraft& i_Aircraft) {
            // For an order of tier 3, tier 3 costs 0, tier 2 costs 10, tier 1 costs 20 and tier 4
            // costs 1000. In the first slot a bomber pays 100 more, so a fighter several tiers
            // lower goes before it. Being taken costs just 1 and so decides only between aircraft
            // that are otherwise equal.
            const int above = i_Aircraft.tier - i_Order.tiers[slot];
            const bool bTaken = std::any_of(chosen.begin(), chosen.end(),
                                            [&](const PilotAircraft& other) { return other.id == i_Aircraft.id; });
            // Nobody meets what his own hangar cannot stand up to, and the first of all is no bomber.
            return (above > 0 ? 1000 * above : -10 * above) + (slot == 0 && !i_Aircraft.bFighter ? 100 : 0) + bTaken;
        };
        chosen.push_back(*std::min_element(i_Hangar.begin(), i_Hangar.end(),
                                           [&](const auto& a, const auto& b) { return misfit(a) < misfit(b); }));
    }
    return chosen;
}

// Ids that are not those of pilots, such as people's, simply drop out.
std::vector<int64_t> NumbersOf(const std::vector<std::string>& i_Ids) {
    std::vector<int64_t> numbers;
    for (const std::string& id : i_Ids)
        if (auto number = Population::NumberOf(id)) numbers.push_back(*number);
    return numbers;
}
bool IsIn(const std::vector<int64_t>& i_Numbers, const PilotFigures& i_Pilot) {
    return std::find(i_Numbers.begin(), i_Numbers.end(), i_Pilot.number) != i_Numbers.end();
}

} // namespace

float BotPilots::SkillOfLevel(int i_Level) {
    // A straight line from level 1 to level 20: level 10 gives 0.35 + 0.35 * 9 / 19, about 0.52.
    // Levels beyond either end are clamped.
    constexpr float c_First = 0.35f, c_Last = 0.7f, c_LastLevel = 20;
    return std::clamp(c_First + (c_Last - c_First) * float(i_Level - 1) / (c_LastLevel - 1), c_First, c_Last);
}

BotPilots::Sides BotPilots::SkillsForBeginner(int i_Defeats) {
    // Two defeats give the comrades 0.4, and from the fifth on they stay at 1, while the opponents
    // remain at 0.
    constexpr float c_EachDefeat = 0.2f;
    return {std::clamp(c_EachDefeat * float(i_Defeats), 0.f, 1.f), 0};
}

std::vector<MmBot> BotPilots::Find(const Population& i_Population, const Content& i_Content, DateTime i_Now,
                                   const BotOrder& i_Order) {
    const int tier = i_Order.tiers.empty() ? 0 : *std::max_element(i_Order.tiers.begin(), i_Order.tiers.end());
    auto misfit = [&](const PilotFigures& i_Pilot) {
        // One tier weighs as much as 100 levels. For level 12 and tier 3, a pilot of level 9 and
        // tier 3 is off by 3, one of level 12 and tier 2 by 100.
        return 100 * std::abs(i_Pilot.tier - tier) + std::abs(i_Pilot.level - i_Order.level);
    };
    std::vector<PilotFigures> fitting = i_Population.Living(i_Now);
    Random::Shared().Shuffle(fitting); // of those who suit alike anybody may come
    const std::vector<int64_t> excluded = NumbersOf(i_Order.excluded), rivals = NumbersOf(i_Order.rivals);
    // Done before the circle is measured, so that the excluded do not use up places in it.
    std::erase_if(fitting, [&](const PilotFigures& i_Pilot) { return IsIn(excluded, i_Pilot); });
    constexpr size_t c_Circle = 60; // as many as each level has at least
    // Never smaller than the order while there are enough pilots: 12 bots are drawn from 60, 80
    // from 80. A negative count is taken as 0.
    const size_t circle = std::min(fitting.size(), std::max(c_Circle, size_t(std::max(i_Order.count, 0))));
    std::partial_sort(fitting.begin(), fitting.begin() + long(circle), fitting.end(),
                      [&](const PilotFigures& a, const PilotFigures& b) { return misfit(a) < misfit(b); });
    // partial_sort orders only the circle and leaves the rest in no particular order, so rivals
    // are sought in the whole list and measured against its outermost member. One who ties with
    // that member still suits.
    const int widest = circle ? misfit(fitting[circle - 1]) : 0;

    std::vector<PilotFigures> chosen;
    for (const PilotFigures& pilot : fitting)
        if (int(chosen.size()) < i_Order.count / 2 && IsIn(rivals, pilot) && misfit(pilot) <= widest)
            chosen.push_back(pilot);
    const std::vector<int64_t> met = [&] {
        std::vector<int64_t> numbers;
        for (const PilotFigures& pilot : chosen) numbers.push_back(pilot.number);
        return numbers;
    }();
    // Cut only now, because the search for rivals needed those outside as well. From here on each
    // in the circle has the same chance.
    fitting.resize(circle);
    Random::Shared().Shuffle(fitting);
    for (const PilotFigures& pilot : fitting)
        if (int(chosen.size()) < i_Order.count && !IsIn(met, pilot)) chosen.push_back(pilot);
    // The prescribed hangars go by place, so without this the rivals would be the first to get
    // them.
    Random::Shared().Shuffle(chosen);

    const Armoury armoury(i_Content);
    std::vector<MmBot> bots;
    for (const PilotFigures& figures : chosen) {
        const Pilot pilot = i_Population.At(figures.number, i_Now);
        MmBot& bot = bots.emplace_back();
        bot.playerId = pilot.id;
        MmPlayerAdditionalData& more = bot.playerData.additionalData;
        more.name = pilot.name;
        more.countryCode = pilot.countryCode;
        more.level = pilot.level;
        more.avatarId = pilot.avatarId;
        more.botAiParams = MmBotAiParams{i_Order.skill, i_Order.performance};
        const std::vector<PilotAircraft> own = ChooseAircraft(i_Population.HangarOf(figures), i_Order);
        // The bot has already been added, so his place is the size less one. An empty id takes one
        // of the aircraft just chosen for the tiers, not any of the whole hangar.
        if (const size_t place = bots.size() - 1; place < i_Order.hangars.size() && !i_Order.hangars[place].empty()) {
            for (const BotOrder::Aircraft& aircraft : i_Order.hangars[place]) {
                const std::string& id =
                    aircraft.id.empty() ? own[size_t(Random::Shared().Range(0, int(own.size())))].id : aircraft.id;
                bot.playerData.aircrafts.push_back(armoury.Equip(id, aircraft.bBest ? INT_MAX : 1));
            }
            continue;
        }
        for (const PilotAircraft& aircraft : own) {
            MmAircraft& brought = bot.playerData.aircrafts.emplace_back(armoury.Equip(aircraft.id, i_Order.itemLevel));
            armoury.Teach(brought, i_Order);
            armoury.Paint(brought, figures.number);
        }
    }
    return bots;
}

} // namespace backend
