/*
 * Applies the choices that a player's game reports, from the avatar to the visibility of the
 * profile, to his stored documents, and answers each with Ack or Rejected. ProcessNotifications
 * finds the function for the type, looks up by digest whether this very choice was answered
 * before, and otherwise runs it inside a savepoint and keeps the answer. The functions read a
 * document, check the rules with Expect and write it back. A broken rule takes back that one entry
 * and no other, and entries are applied in their order, so a later one sees what an earlier one
 * wrote.
 */
#include "backend/notifications.h"

#include "engine/text/digest.h"
#include "game/economy/player_choices.h"
#include "game/records/cloudscript_response.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/hangar/slots.h"
#include "game/userdata/profile/player.h"

#include <set>
#include <utility>

namespace backend {

using namespace game;

static void ChangeAvatar(Call& call, const Json& i_Body) {
    auto avatars = call.player.Read<PUD_Avatars>();
    Expect(PlayerChoices::ShowAvatar(i_Body, *avatars), "this avatar is locked");
    call.player.Write(*avatars);
}

static void ChangeEquips(Call& call, const Json& i_Body) {
    // Each change is written before the next is read, so two changes to the same aircraft build on
    // each other. If a later one is refused, the savepoint in Apply takes the earlier ones back
    // too. The depot is only read, to check against it, and never written.
    for (const Json& change : i_Body["changes"].elements()) {
        const std::string& id = change["id"].AsText();
        auto depot = call.player.Read<PUD_AircraftDepot>(id + PUD_AircraftDepot::DATA_SUFFIX_DEPOT);
        auto equip = call.player.Read<PUD_AircraftEquip>(id + PUD_AircraftEquip::DATA_SUFFIX_EQUIP);
        Expect(PlayerChoices::Equip(change, *depot, *equip), "this aircraft or item is not the player's");
        call.player.Write(id + PUD_AircraftEquip::DATA_SUFFIX_EQUIP, *equip);
    }
}

// Two aircraft may change places, so only the end counts.
static void ChangeHangar(Call& call, const Json& i_Body) {
    auto hangar = call.player.Read<PUD_Hangar>();
    auto owned = call.player.Read<PUD_OwnedAircraftsInfo>();
    for (const Json& change : i_Body["changes"].elements())
        Expect(PlayerChoices::PlaceAircraft(change, *owned, *hangar), "this slot or aircraft is not the player's");
    // With A in slot 0 and B in slot 1, a swap puts B in both after its first change and is right
    // after its second. Empty slots are left out of the set, so there may be several of them, and
    // the set stays empty only if no slot holds an aircraft.
    std::set<std::string> seen;
    for (const auto& slot : *hangar)
        Expect(slot->aircraft.empty() || seen.insert(slot->aircraft).second, "an aircraft cannot stand in two slots");
    Expect(!seen.empty(), "the hangar cannot be empty");
    call.player.Write(*hangar);
}

static void ChangeSkins(Call& call, const Json& i_Body) {
    auto skins = call.player.Read<PUD_AircraftsSkins>();
    for (const Json& change : i_Body["changes"].elements())
        Expect(PlayerChoices::PutOnSkin(change, *skins), "this skin is not the player's");
    call.player.Write(*skins);
}

static void ChangeAces(Call& call, const Json& i_Body) {
    Json aces = call.player.Document("AircraftsAces"), places = aces["aces"].Clone();
    auto owned = call.player.Read<PUD_OwnedAircraftsInfo>();
    for (const Json& change : i_Body["changes"].elements()) {
        // An entry without an index gets -1 and is refused. The sign is tested before the cast,
        // which would turn -1 into a huge number. An empty aircraft is allowed and clears the
        // place.
        int index = change["index"].AsInt(-1);
        const std::string& aircraft = change["aircraftId"].AsText();
        Expect(index >= 0 && size_t(index) < places.size(), "there is no such place");
        Expect(aircraft.empty() || owned->GetById(aircraft), "this aircraft is not the player's");
        places.SetElement(size_t(index), Json::Object({{"id", aircraft}}));
    }
    std::set<std::string> seen; // two may change places, so only the end counts
    for (const Json& place : places.elements())
        Expect(place["id"].AsText().empty() || seen.insert(place["id"].AsText()).second,
               "an aircraft cannot stand in two places");
    aces.Set("aces", places);
    call.player.Write("AircraftsAces", aces);
}

static void ChangeProfile(Call& call, const Json& i_Body) {
    // The document is replaced as a whole, and the flag is all it holds afterwards.
    call.player.Write("Profile", Json::Object({{"isPublic", i_Body["isPublic"].AsBool()}}));
}

namespace {

// What became of the latest choices, by their digests: who did not hear the answer sends them again.
struct Remembered {
    Player& player;
    std::optional<std::string> Find(const std::string& i_Digest) const {
        return player.database().Text("SELECT answer FROM choice WHERE account = ? AND digest = ?", player.id(),
                                      i_Digest);
    }
    void Add(const std::string& i_Digest, BeNotificationStatus i_Answer) const {
        constexpr int c_Kept = 200;
        player.database().Run("INSERT INTO choice (account, digest, answer) VALUES (?, ?, ?)", player.id(), i_Digest,
                              NameOf(i_Answer));
        // The inner query finds the 201st newest row of this account, and that one goes with
        // everything older. With 200 rows or fewer it finds none, the comparison is with NULL and
        // nothing is deleted.
        player.database().Run(
            "DELETE FROM choice WHERE account = ?1 AND number <= (SELECT number FROM choice WHERE account = ?1 "
            "ORDER BY number DESC LIMIT 1 OFFSET ?2)",
            player.id(), c_Kept);
    }
};

using Change = void (*)(Call&, const Json&);
Change FindKind(const std::string& i_Type) {
    static const std::map<std::string, Change> s_Kinds{
        {"AvatarChanged", &ChangeAvatar}, {"EquipsChanged", &ChangeEquips}, {"HangarChanged", &ChangeHangar},
        {"SkinsChanged", &ChangeSkins},   {"AcesChanged", &ChangeAces},     {"PublicProfileChanged", &ChangeProfile}};
    const auto kind = s_Kinds.find(i_Type);
    return kind == s_Kinds.end() ? nullptr : kind->second;
}

// Runs one change so that it counts entirely or not at all. Only a broken rule becomes Rejected;
// other exceptions go on to the caller.
BeNotificationStatus Apply(Call& call, Change i_Change, const Json& i_Entry, bool& io_bTold) {
    auto status = BeNotificationStatus::Ack;
    call.player.database().Run("SAVEPOINT notification");
    try {
        i_Change(call, i_Entry["body"]);
    } catch (const RuleBroken& rule) {
        call.player.database().Run("ROLLBACK TO notification");
        // The flag is shared by all entries of one call, so the first refusal is logged and the
        // later ones are not.
        if (!std::exchange(io_bTold, true)) // who tries hundreds at once fills no log
            Log::Warning("A change of the player's was refused: {} {}", i_Entry["type"].AsText(), rule.what());
        status = BeNotificationStatus::Rejected;
    }
    // Needed on both ways: ROLLBACK TO undoes the writes but leaves the savepoint open.
    call.player.database().Run("RELEASE notification");
    return status;
}

} // namespace

std::vector<BeNotificationResult> ProcessNotifications(Call& call, const Json& i_Entries) {
    std::vector<BeNotificationResult> results;
    const Remembered remembered{call.player};
    constexpr size_t c_Most = 500; // choices in one call: no hangar asks for more, and everybody waits meanwhile
    size_t count = 0;
    bool bTold = false;
    for (const Json& entry : i_Entries.elements()) {
        // Each entry gets its answer in the same order, and it is Rejected until something better
        // is known. The reference holds only until the next emplace_back, which comes with the
        // next entry.
        BeNotificationResult& result =
            results.emplace_back(BeNotificationResult{entry["id"].AsInt64(), BeNotificationStatus::Rejected});
        const Change change = FindKind(entry["type"].AsText());
        // An entry counts as one plus its changes, so one with 499 changes just fits and whatever
        // follows it is refused. The sum never falls, and unknown types and repetitions add to it
        // as well.
        count += 1 + entry["body"]["changes"].size();
        if (!change || count > c_Most) continue; // it may be as long as its sender likes: nothing of it is kept
        // The game adds later choices to a change that it has not heard of yet: only the same one again is a repetition.
        const std::string digest =
            Digest(std::to_string(result.notificationId) + entry["type"].AsText() + entry["body"].Write());
        // A repetition gets the answer of the first time and is not applied again, so it cannot
        // undo a choice made since then.
        if (auto earlier = remembered.Find(digest)) {
            FromName(*earlier, result.notificationStatus);
            continue;
        }
        result.notificationStatus = Apply(call, change, entry, bTold);
        // Kept after the savepoint is closed, so a refusal is remembered too and is not rolled
        // back with its change.
        remembered.Add(digest, result.notificationStatus);
    }
    return results;
}

} // namespace backend
