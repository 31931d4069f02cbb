/*
 * Draws the waves of a match from the title data with one seeded generator, and answers how many
 * aircraft they have, how much they withstand and how many must fall. Setup goes from the director
 * to its groups, their waves and the aircraft in them, leaving out ids without a record. Within a
 * wave, fighters, bombers and bosses take their places from one shrinking list of slots. The draws
 * share m_Random, so one that is added, dropped or moved changes those after it, and peers that
 * differ in this would see different waves.
 */
#include "game/match/modes/waves.h"

#include "engine/text/log.h"
#include "game/common/game_time.h"
#include "game/economy/hangar/aircraft_data_utility.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/titledata/hangar/equipment.h"
#include "game/titledata/match/maps.h"

#include <algorithm>
#include <cmath>

namespace game {

// --- what is known of them ---

int WaveAircraft::GetHp() const {
    // Modifiers of one kind add up before they are applied: 1000 with 0.2 and 0.1 gives 1300, not
    // 1320. An unknown armor or level counts as 0, and then modifiers add nothing either.
    auto armor = GamePlayFab::Get<PTD_ArmorsMatch>()->GetByIdAndLevel(aircraft.armor.id, aircraft.armor.level);
    const int survivability = armor ? armor->survivability : 0;
    float more = 0;
    for (const Modifier& modifier : modifiers) {
        if (modifier.targetProperty == TargetProperty::AirplaneArmor) more += modifier.value;
    }
    return survivability + int(std::nearbyint(float(survivability) * more));
}
int WaveGroup::GetAircraftCount() const {
    int count = 0;
    for (const Wave& wave : waves) count += int(wave.aircrafts.size());
    return count;
}
bool WaveGroup::HasBoss() const {
    return std::ranges::any_of(waves, [](const Wave& wave) {
        return std::ranges::any_of(wave.aircrafts, [](const WaveAircraft& aircraft) { return aircraft.bBoss; });
    });
}
int WaveDirector::waveAircraftCount() const {
    int count = 0;
    for (const WaveGroup& group : m_WaveGroups) count += group.GetAircraftCount();
    return count;
}
int WaveDirector::GetWavesTeamTotalHp() const {
    // Counts the raiders of all groups, also of those that have not come yet.
    int hp = 0;
    ForAllAircrafts([&](const WaveAircraft& aircraft, int, int, int) { hp += aircraft.GetHp(); });
    return hp;
}
WaveDirector::Progress WaveDirector::GetWaveAircraftToDestroyCount(int i_CurrentIndex, float i_Part) const {
    Progress progress;
    // The index is a position in m_WaveGroups, not WaveGroup::index. For -1 the loop does not
    // start, and past the last group the second condition stops it at once, so both give zeros.
    for (int i = i_CurrentIndex; i >= 0 && i_CurrentIndex < waveGroupCount(); --i) {
        const int count = m_WaveGroups[size_t(i)].GetAircraftCount();
        progress.released += count;
        // Rounded for each group, not for the sum, with halves to the even side. Groups of 10 and
        // 6 at 0.75 give 8 and 4, so 12 of 16.
        progress.toDestroy += int(std::nearbyint(float(count) * i_Part));
    }
    return progress;
}

// --- how they are drawn: one statement for each draw, or compilers would choose the order ---

void WaveDirector::Setup(const std::string& i_DirectorId, int i_Tier, int i_Seed, std::vector<Vector3> i_SpawnPoints) {
    m_Tier = i_Tier;
    // Seeding anew lets a repeated Setup start from the same sequence, however much was drawn
    // before.
    m_Random = Random(i_Seed);
    m_SpawnPoints = std::move(i_SpawnPoints);
    // Cleared before the lookup, so that an unknown director leaves no groups of an earlier Setup
    // behind. NoMoreWaves(-1) is then true, as the count is 0.
    m_WaveGroups.clear();
    auto director = GamePlayFab::Get<PTD_WaveDirectors>()->GetEntryById(i_DirectorId);
    if (!director) return Log::Error("[WaveDirector] There is no director '{}': no waves will come.", i_DirectorId);
    for (size_t i = 0; i < director->waveGroups.size(); ++i) {
        const PTD_WaveDirector::WaveGroupData& entry = director->waveGroups[i];
        auto group = GamePlayFab::Get<PTD_WaveGroups>()->GetEntryById(entry.waveGroup);
        // A missing group draws nothing, and its time is not added to that of the next.
        if (!group) continue;
        WaveGroup& made = m_WaveGroups.emplace_back(CreateWaveGroup(*group));
        // Keeps the place in the document: of three entries with the middle one missing, the
        // indices are 0 and 2 at the positions 0 and 1. Pilots are known by the index, while
        // GetWaveGroupByIndex takes the position.
        made.index = int(i);
        made.spawnTimeOffset = entry.time;
    }
}
WaveGroup WaveDirector::CreateWaveGroup(const PTD_WaveGroup& i_Group) {
    WaveGroup group;
    group.id = i_Group.id;
    std::vector<Vector3> free = m_SpawnPoints; // no two waves of a group come from one place
    for (const std::string& id : i_Group.waves) {
        auto wave = GamePlayFab::Get<PTD_Waves>()->GetEntryById(id);
        if (!wave) continue;
        // Drawn before it is known whether a place is left, so the calls to the generator follow
        // the same order either way.
        const int place = Draw(free.size());
        // Used once the places run out: with two points, the third wave comes from the last one,
        // which another wave of the group has already taken. Without any points it is the origin.
        Vector3 point = m_SpawnPoints.empty() ? Vector3() : m_SpawnPoints.back();
        if (free.empty()) {
            Log::Warning("[WaveDirector] The group '{}' has more waves than there are places to come from.", group.id);
        } else {
            point = free[size_t(place)];
            free.erase(free.begin() + place);
        }
        group.waves.push_back(CreateWave(*wave, point));
    }
    return group;
}
Wave WaveDirector::CreateWave(const PTD_Wave& i_Wave, const Vector3& i_SpawnPoint) {
    // Caps the slots at the number of aircraft wanted. With 8 positions in the layout and 3
    // aircraft, just the first 3 are drawn from, so the wave keeps to the front of the layout.
    const int count = i_Wave.numFighters + i_Wave.numBombers + i_Wave.CalculateNumBosses(m_Tier + i_Wave.tierOffset);
    Slots slots;
    if (auto layout = GamePlayFab::Get<PTD_SpawnPointsLayouts>()->GetEntryById(i_Wave.teamLayout)) {
        for (int i = 0; i < std::min(int(layout->spawnPoints.size()), count); ++i)
            slots.push_back(i_SpawnPoint + layout->spawnPoints[size_t(i)].position);
    }
    Wave wave{i_SpawnPoint, {}};
    // The order fixes both who draws first from the shared slots and the aircraft's index in the
    // wave, which becomes part of the pilot's id.
    AddAircrafts(wave, i_Wave, false, slots);
    AddAircrafts(wave, i_Wave, true, slots);
    AddBosses(wave, i_Wave, slots);
    return wave;
}
Vector3 WaveDirector::DrawSlot(Slots& io_Slots) {
    const int slot = Draw(io_Slots.size());
    // Reached when the layout is unknown or has fewer positions than there are aircraft. Those
    // left over get this same place, wherever the wave's own spawn point is.
    if (io_Slots.empty()) return {0, 500, 0}; // over the middle of the map
    const Vector3 place = io_Slots[size_t(slot)];
    io_Slots.erase(io_Slots.begin() + slot);
    return place;
}

static std::vector<WaveAircraft::Modifier> FindModifiers(const std::vector<std::string>& i_Ids) {
    std::vector<WaveAircraft::Modifier> modifiers;
    for (const std::string& id : i_Ids) {
        // An unknown modifier is left out; nothing is drawn here, so the waves stay as they are.
        if (auto modifier = GamePlayFab::Get<PTD_Modifiers>()->GetEntryById(id))
            modifiers.push_back({modifier->targetProperty, modifier->amount});
    }
    return modifiers;
}
// Of the wave's tier, or of the next lower one that has any.
std::vector<std::string> WaveDirector::SelectAircraftIds(const PTD_Wave& i_Wave, bool i_bBombers) const {
    const std::vector<std::string> tags =
        i_bBombers ? std::vector<std::string>{"b"} : std::vector<std::string>{"f", "lf", "m", "a"};
    // For tier 2 with an offset of 1 the search goes 3, 2, 1, 0. A sum below 0 finds nothing.
    for (int tier = m_Tier + i_Wave.tierOffset; tier >= 0; --tier) {
        auto ids = AircraftDataUtility::GetAllAircraftIdsByTierAndTag(GameTime::utcNowMain(), tier, tags);
        // Banned aircraft go before the check for empty, so a tier with nothing but banned ones
        // falls through to the next lower.
        std::erase_if(ids, [&](const std::string& id) { return i_Wave.IsAircraftBanned(id); });
        if (!ids.empty()) return ids;
    }
    return {};
}
void WaveDirector::AddAircrafts(Wave& io_Wave, const PTD_Wave& i_Wave, bool i_bBombers, Slots& io_Slots) {
    const int count = i_bBombers ? i_Wave.numBombers : i_Wave.numFighters;
    if (count < 1) return;
    const auto* modifiers =
        PTD_Wave::GetByTier(i_bBombers ? i_Wave.bomberModifiers : i_Wave.fighterModifiers, m_Tier + i_Wave.tierOffset);
    const std::vector<std::string> ids = SelectAircraftIds(i_Wave, i_bBombers);
    // Without a fitting aircraft the wave goes without this kind and leaves its slots to those
    // that come after.
    for (int i = 0; i < count && !ids.empty(); ++i) {
        // Three stages in a fixed order: the kind, the place, then the parts inside
        // CreateWaveAircraft. The place is kept in a variable because the aircraft it belongs to
        // does not exist yet.
        const std::string& id = ids[size_t(Draw(ids.size()))];
        const Vector3 place = DrawSlot(io_Slots);
        WaveAircraft& made = io_Wave.aircrafts.emplace_back(CreateWaveAircraft(i_Wave, id));
        made.spawnPosition = place;
        if (modifiers) made.modifiers = FindModifiers(modifiers->ids);
    }
}

std::string WaveDirector::DrawId(const std::vector<std::string>& i_Ids) {
    const int index = Draw(i_Ids.size());
    return i_Ids.empty() ? "" : i_Ids[size_t(index)];
}
std::string WaveDirector::DrawItem(const std::vector<std::string>& i_Supported, const std::string& i_Socket) {
    // An entry "*" fits nothing and is drawn again below. Without one real id that loop would not
    // end, so such a list, or an empty one, returns here before any draw.
    const bool bAny = std::ranges::any_of(i_Supported, [](const std::string& id) { return id != "*"; });
    if (!bAny) {
        Log::Warning("[WaveDirector] Nothing fits into the socket '{}': it stays empty.", i_Socket);
        return "";
    }
    // Each "*" costs one more draw. The number of draws thus varies with the seed, but is the same
    // for equal seeds and lists.
    std::string id = DrawId(i_Supported);
    while (id == "*") id = DrawId(i_Supported);
    return id;
}
static void LeaveOutWhatPartsLack(WaveAircraft& io_Aircraft) {
    const InGameAircraft& parts = io_Aircraft.aircraft;
    auto engine = GamePlayFab::Get<PTD_EnginesMatch>()->GetByIdAndLevel(parts.engine.id, parts.engine.level);
    auto fuselage = GamePlayFab::Get<PTD_FuselagesMatch>()->GetByIdAndLevel(parts.fuselage.id, parts.fuselage.level);
    // Can switch a consumable off but not on, and a part without a record switches it off. Parts
    // and consumables must both be set before this is called.
    io_Aircraft.consumables[ConsumableType::Wep] &= engine && engine->IsWepEnabled();
    io_Aircraft.consumables[ConsumableType::EvasiveManeuver] &= fuselage && fuselage->IsEvasiveManeuverEnabled();
}
WaveAircraft WaveDirector::CreateWaveAircraft(const PTD_Wave& i_Wave, const std::string& i_AircraftId) {
    WaveAircraft made;
    InGameAircraft& aircraft = made.aircraft;
    aircraft.aircraftId = i_AircraftId;
    aircraft.availability = 1;
    if (const auto* consumables = PTD_Wave::GetByTier(i_Wave.consumables, m_Tier + i_Wave.tierOffset))
        made.consumables = *consumables;
    constexpr size_t c_Levels = 5;
    // Takes two draws, id then level, even when the list is empty. Draw(5) gives 0 to 4, so the
    // level is 1 to 5.
    auto drawPart = [&](const std::vector<std::string>& i_Supported, InGameAircraft::Part& o_Part) {
        o_Part.id = DrawId(i_Supported);
        o_Part.level = 1 + Draw(c_Levels);
        if (o_Part.id.empty()) Log::Warning("[WaveDirector] '{}' lacks a part.", i_AircraftId);
    };
    if (auto purchase = GamePlayFab::Get<PTD_AircraftsPurchase>()->GetEntryById(i_AircraftId)) {
        drawPart(purchase->supportedEngines, aircraft.engine);
        drawPart(purchase->supportedFuselages, aircraft.fuselage);
        drawPart(purchase->supportedArmors, aircraft.armor);
        LeaveOutWhatPartsLack(made);
    }
    for (const auto socket : GamePlayFab::Get<PTD_GunSockets>()->GetSocketsByAircraft(i_AircraftId)) {
        const std::string gun = DrawItem(socket->supportedGuns, socket->id);
        // A socket that stays empty draws no level, unlike a missing part above.
        if (gun.empty()) continue;
        const int32_t level = 1 + Draw(c_Levels);
        aircraft.guns.push_back({gun, socket->id, level});
    }
    for (const auto socket : GamePlayFab::Get<PTD_ArmamentSockets>()->GetSocketsByAircraft(i_AircraftId)) {
        const std::string armament = DrawItem(socket->supportedArmaments, socket->id);
        if (armament.empty()) continue;
        const int32_t level = 1 + Draw(c_Levels);
        aircraft.armaments.push_back({armament, socket->id, level});
    }
    return made;
}

// --- bosses: nothing of them is drawn but which, and where ---

static WaveAircraft CreateWaveBossAircraft(const PTD_WaveBoss& i_Boss) {
    WaveAircraft made;
    made.bBoss = true;
    made.aircraft.aircraftId = i_Boss.aircraftId;
    made.aircraft.availability = 1;
    made.aircraft.engine = i_Boss.engine;
    made.aircraft.fuselage = i_Boss.fuselage;
    made.aircraft.armor = i_Boss.armor;
    made.aircraft.guns = i_Boss.guns;
    made.aircraft.armaments = i_Boss.armaments;
    made.modifiers = FindModifiers(i_Boss.modifiers);
    made.consumables = i_Boss.consumables;
    LeaveOutWhatPartsLack(made);
    return made;
}
static const PTD_WaveBoss* FindBoss(const std::string& i_Id, const TierRange& i_Tiers) {
    const auto& tiers = *GamePlayFab::Get<PTD_WaveBosses>();
    // Looks from the highest tier of the range down, so a boss listed in several comes in his
    // highest version: for 1 to 3 the order is 3, 2, 1. Null if none has the id.
    for (int tier = i_Tiers.to; tier >= std::max(i_Tiers.from, 0); --tier) {
        auto record = tiers.GetTier(tier);
        if (!record) continue;
        for (const PTD_WaveBoss& boss : record->bosses) {
            if (boss.bossId == i_Id) return &boss; // the document keeps it
        }
    }
    return nullptr;
}
void WaveDirector::AddBosses(Wave& io_Wave, const PTD_Wave& i_Wave, Slots& io_Slots) {
    auto add = [&](const PTD_WaveBoss* i_Boss) {
        // A boss that was not found or has no aircraft takes no slot, so the others keep a better
        // choice of places.
        if (!i_Boss || i_Boss->aircraftId.empty()) return;
        const Vector3 place = DrawSlot(io_Slots);
        io_Wave.aircrafts.emplace_back(CreateWaveBossAircraft(*i_Boss)).spawnPosition = place;
    };
    const int waveTier = m_Tier + i_Wave.tierOffset;
    // Overrides replace the number of bosses altogether, even when none of their ids is found.
    // Which ones come is then fixed, and only their places are drawn.
    if (const auto* wanted = PTD_Wave::GetByTier(i_Wave.bossOverrides, waveTier)) {
        for (const std::string& id : wanted->ids) add(FindBoss(id, wanted->tierRange));
        return;
    }
    if (i_Wave.numBosses < 1) return;
    for (int tier = waveTier; tier >= 0; --tier) {
        auto record = GamePlayFab::Get<PTD_WaveBosses>()->GetTier(tier);
        if (!record || record->bosses.empty()) continue;
        // The first tier with any bosses supplies them all. The list does not shrink, so one boss
        // may come twice. He is drawn before add draws his place.
        for (int i = 0; i < i_Wave.numBosses; ++i) add(&record->bosses[size_t(Draw(record->bosses.size()))]);
        return;
    }
}

} // namespace game
