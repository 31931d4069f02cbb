// Somebody's page. What others may see of it is decided here, and nowhere else.
#include "backend/functions/profile/pilot_profile.h"
#include "backend/player/function.h"
#include "backend/squadrons/pilot_squadrons.h"
#include "backend/squadrons/show.h"
#include "backend/standings/people.h"
#include "game/meta/profile/profile.h"

namespace backend {

using namespace game;

// Gives nothing if there is no squadron, or if the player is not among its members.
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

// They are most of a page, and only a match changes them: whoever buys something need not have them read again.
static Json FightsOf(Player& i_Player, Call& call) {
    // The number of the newest fight serves as revision, and 0 if there is none. The document is
    // read again only when that number has changed.
    const int64_t newest = call.player.database()
                               .Int("SELECT MAX(number) FROM entry WHERE account = ? AND key = ?", i_Player.id(),
                                    std::string(PUD_FightStats::c_Key))
                               .value_or(0);
    PilotTables::Whole& fights = call.pilotTables.GetWhole("fights of " + i_Player.id(), call.now);
    if (fights.revision != newest) {
        fights.entries = i_Player.Document(PUD_FightStats::c_Key);
        fights.revision = newest;
    }
    return fights.entries;
}

// What follows from his documents alone stands until one of them changes: a well-known page is opened by many.
static Json Describe(const std::string& i_Id, Call& call) {
    // A pilot has no documents that could change, so his revision is always 0, and his page is not
    // described again while the tables hold it.
    const auto pilot = Population::NumberOf(i_Id);
    Player player(call.player.database(), i_Id);
    const int64_t revision = pilot ? 0 : player.ChangesSoFar();
    // This reference is used again after FightsOf has asked the same tables for another entry, so
    // entries have to keep their place when others join them.
    PilotTables::Whole& page = call.pilotTables.GetWhole("page of " + i_Id, call.now);
    if (page.revision != revision) {
        Ledger state(player, call.content); // only read
        if (pilot) {
            page.entries = ToJson(DescribePilot(call.population, *pilot, call.now));
        } else {
            page.entries = ToJson(ProfileUtility::DescribeWithoutFights(state));
            page.entries.Set("fightStats", FightsOf(player, call));
        }
        // Set last: if describing throws, the old revision stays, and the next call tries again.
        page.revision = revision;
    }
    Json profile = Json::Object(); // the answer gets more, which is not kept
    for (const auto& [key, value] : page.entries.members()) profile.Set(key, value);
    return profile;
}

static const Function s_GetPublicProfile("PublicPlayerProfile.getPublicProfile", [](Call& call) {
    call.bRepeatable = true;
    Database& database = call.player.database();
    const std::string& id = call.parameters["playFabPlayerId"].AsText();
    // The owner sees his own page even if it is closed to others.
    const bool bSelf = id == call.player.id();
    PlayerInfo who;
    const auto pilot = Population::NumberOf(id);
    // Pilots have no row among the people, so what is known of them comes from the tables. An id
    // that is neither a pilot's nor a person's is refused.
    if (pilot) {
        who.Parse(call.pilotTables.InfoOf(*pilot, call.now));
    } else {
        const auto person = People::Find(database, id);
        Expect(person.has_value(), "There is no such player");
        who = person->player;
    }
    // This has to stand before anything of the page is put into the result.
    if (!bSelf && !who.bIsProfilePublic) throw RuleBroken("His page is closed", BrokenRules::ProfileNotPublic);

    // A stored membership goes first, for pilots too. Only a pilot without one is looked up in the
    // squadrons of pilots, while a person without one is shown with no squadron.
    const auto member = Squadrons::FindMember(database, who.playerId);
    auto squadron = member ? Squadrons::Find(database, member->squadron) : std::nullopt;
    if (pilot && !member) squadron = PilotSquadrons::Of(*pilot, call);
    // This replaces the whole result, so the fields below can only be set after it.
    call.result = Describe(id, call);
    // The info goes through ForStrangers even when the owner looks, so he sees what others see.
    call.result.Set("playerInfo", People::ForStrangers(who).ToJson());
    if (const auto minimal = SquadronOf(squadron, who.playerId))
        call.result.Set("minimalSquadronInfo", ToJson(*minimal));
});

} // namespace backend
