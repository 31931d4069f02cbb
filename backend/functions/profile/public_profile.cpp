// Somebody's page. What others may see of it is decided here, and nowhere else.
#include "backend/functions/function.h"
#include "backend/functions/profile/pilot_profile.h"
#include "backend/squadrons/pilot_squadrons.h"
#include "backend/squadrons/show.h"
#include "backend/standings/people.h"
#include "game/meta/profile.h"

namespace backend {

using namespace game;

static std::optional<SquadronMinimalInfo> SquadronOf(const std::optional<Squadron>& i_Squadron, int64_t i_Player) {
    const Member* member = i_Squadron ? i_Squadron->Find(i_Player) : nullptr;
    if (!member) return {};
    const SquadronConfig& config = i_Squadron->config;
    return SquadronMinimalInfo{.id = i_Squadron->id,
                               .name = config.name,
                               .countryCode = config.countryCode,
                               .badgeId = config.badgeId,
                               .role = member->role,
                               .divisionId = i_Squadron->division};
}

static const Function s_GetPublicProfile("PublicPlayerProfile.getPublicProfile", [](Call& call) {
    call.bRepeatable = true;
    Database& database = call.player.database();
    const std::string& id = call.parameters["playFabPlayerId"].AsText();
    const bool bSelf = id == call.player.id();
    PlayerInfo who;
    GetPublicProfileResult profile;
    const auto pilot = Population::NumberOf(id);
    if (pilot) {
        who.Parse(call.pilotTables.InfoOf(*pilot, call.now));
    } else {
        const auto person = People::Find(database, id);
        Expect(person.has_value(), "There is no such player");
        who = person->player;
    }
    if (!bSelf && !who.bIsProfilePublic) throw RuleBroken("His page is closed", BrokenRules::ProfileNotPublic);

    const auto member = Squadrons::FindMember(database, who.playerId);
    auto squadron = member ? Squadrons::Find(database, member->squadron) : std::nullopt;
    if (pilot) {
        profile = DescribePilot(call.population, *pilot, call.now);
        if (!member) squadron = PilotSquadrons::Of(*pilot, call);
    } else {
        Player player(database, id);
        Ledger state(player, call.content); // only read
        profile = ProfileUtility::Describe(state);
    }
    profile.squadron = SquadronOf(squadron, who.playerId);
    profile.playerInfo = People::ForStrangers(who);
    call.result = ToJson(profile);
});

} // namespace backend
