/*
 * Moves the records of a match to and from the wire, and finds, replaces and shuffles the
 * competitors of a team. One Visit for each record serves both directions: Serialize and
 * Deserialize start at the team, whose fields lead down to the competitors and their data. A field
 * that is added or moved therefore changes reading and writing together. Visit takes numbers as
 * they come; bringing them into range is left to Bound.
 */
#include "game/records/teams.h"

#include "engine/random/random.h"
#include "engine/udp/wire_fields.h"

#include <algorithm>
#include <cmath>

namespace game {

// The order is that of the wire.
void CompetitorData::Visit(Fields& v) {
    v("hangar", hangar);
    v("activeModifiers", activeModifiers);
    consumables.Visit(v);
}
void CompetitorDescriptor::Visit(Fields& v) {
    v("playerId", playerId);
    v("playerName", playerName);
    v("hangarTier", hangarTier);
    v("unlockedTier", unlockedTier);
    v("minMatchingUnlockedTier", minMatchingUnlockedTier);
    v("maxMatchingUnlockedTier", maxMatchingUnlockedTier);
    v("countryCode", countryCode);
    v("playerLevel", playerLevel);
    v("winBalance", winBalance);
    v("aiAggressivity", aiAggressivity);
    v("allyAiSkill", allyAiSkill);
    v("allyAiPerformance", allyAiPerformance);
    v("enemyAiSkill", enemyAiSkill);
    v("enemyAiPerformance", enemyAiPerformance);
    v("avatarId", avatarId);
    v("hostId", hostId);
    v("lobbyId", lobbyId);
    v("data", data);
    v("aiSkill", aiSkill);
    v("aiPerformance", aiPerformance);
    v("networkClientId", networkClientId);
    v("isAI", bIsAI);
    v("segments", segments);
    // Only after reading: while writing, the record has to stay as it is.
    if (v.IsReading()) std::erase(segments, "");
}

void CompetitorDescriptor::Bound() {
    auto bound = [](float& io_Value, float i_Least, float i_Most) { // NaN too
        // Every comparison with NaN is false, so NaN takes the least value: 0 for a tier, -1 for
        // winBalance. std::clamp would hand it back unchanged.
        io_Value = io_Value > i_Least ? std::min(io_Value, i_Most) : i_Least;
    };
    for (float* tier : {&hangarTier, &unlockedTier, &minMatchingUnlockedTier, &maxMatchingUnlockedTier})
        bound(*tier, 0, INFINITY);
    for (float* value : {&winBalance, &aiAggressivity}) bound(*value, -1, 1);
    for (float* share :
         {&allyAiSkill, &allyAiPerformance, &enemyAiSkill, &enemyAiPerformance, &aiSkill, &aiPerformance})
        bound(*share, 0, 1);
    // A descriptor that was never filled has level 0 and comes out with 1.
    playerLevel = std::max(playerLevel, 1);
    std::erase(segments, "");
    for (InGameAircraft& aircraft : data.hangar.aircrafts) {
        for (auto* part : {&aircraft.engine, &aircraft.fuselage, &aircraft.armor})
            part->level = std::max(part->level, 1);
        for (auto& gun : aircraft.guns) gun.level = std::max(gun.level, 1);
        for (auto& armament : aircraft.armaments) armament.level = std::max(armament.level, 1);
    }
}

// The pointer leads into the vector, so it holds only until competitors are added, removed or
// shuffled.
CompetitorDescriptor* TeamDescriptor::GetCompetitorDescriptorByPlayerId(std::string_view i_PlayerId) {
    auto found =
        std::find_if(competitors.begin(), competitors.end(), [&](const auto& c) { return c.playerId == i_PlayerId; });
    return found == competitors.end() ? nullptr : &*found;
}
bool TeamDescriptor::ReplaceCompetitorDescriptor(CompetitorDescriptor i_Descriptor) {
    // An empty id is not looked up, since it would match the first competitor that has none. The
    // one found is overwritten whole and keeps its place; when there is none, nothing is added and
    // the answer is false.
    auto* found = i_Descriptor.playerId.empty() ? nullptr : GetCompetitorDescriptorByPlayerId(i_Descriptor.playerId);
    if (found) *found = std::move(i_Descriptor);
    return found;
}
void TeamDescriptor::ShuffleCompetitors() {
    Random::Shared().Shuffle(competitors);
}
void TeamDescriptor::Visit(Fields& v) {
    v("teamName", teamName);
    v("competitors", competitors);
}
void TeamDescriptor::Serialize(NetDataWriter& io_Writer) const {
    TravelFields(io_Writer, *this);
}
void TeamDescriptor::Deserialize(NetDataReader& io_Reader) {
    TravelFields(io_Reader, *this);
}

} // namespace game
