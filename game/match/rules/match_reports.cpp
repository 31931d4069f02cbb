/*
 * Turns moments of a match into analytics events. TookOff, Went and Did each pick a word and hand
 * it to Tell, which joins it with the mode's event root, the aircraft and the player's level.
 * ChangedInputMethod sends an event of its own that names no mode, and ReadLesson goes to Tamblor
 * instead.
 */
#include "game/match/rules/match_reports.h"

#include "game/common/analytics.h"
#include "game/common/game_options.h"
#include "game/match/combat/places/unit.h"
#include "game/match/rules/game_mode_client.h"
#include "game/meta/events/event_words.h"
#include "game/publisher/publisher.h"
#include "game/publisher/tamblor.h"

namespace game::MatchReports {

static std::string LevelOf(const PlayerInstance* i_Player) {
    // Without a player instance the level is reported as 1, so an event can still be sent.
    return std::to_string(i_Player ? i_Player->competitor().playerLevel : 1);
}
static void Tell(const GameModeClient& i_Client, const char* i_What, const std::string& i_AircraftId) {
    GA::NewDesignEventMain({GAUtility::GetGameModeEventRoot(i_Client.mode().gameModeId()), i_What, i_AircraftId,
                            LevelOf(i_Client.referencePlayerInstance())});
}

void TookOff(const GameModeClient& i_Client) {
    const PlayerInstance* player = i_Client.referencePlayerInstance();
    const InGameAircraft* aircraft =
        player ? player->hangar().GetAircraftByIndex(player->currentAircraftIndex()) : nullptr;
    if (!aircraft) return;
    // The instance's sum drops by one in LoseCurrentAircraft. While it equals the competitor's
    // count this is a first plane; at 2 against 3 it is another one.
    const bool bLostNone = player->CalculateNumAircrafts() == player->competitor().CalculateNumAircrafts();
    Tell(i_Client, bLostNone ? "FirstPlane" : "OtherPlane", aircraft->aircraftId);
}
void Went(const GameModeClient& i_Client, const EntityHealthDamageSource& i_Destroyer,
          const std::string& i_AircraftId) {
    const SceneObject* object = i_Destroyer.GetSourceGo();
    // The order decides the word: a null source is a crash, then a valid player id means a plane,
    // and only then is the source object searched for a Unit. A source that fits none of these
    // sends nothing.
    if (i_Destroyer.IsNull())
        Tell(i_Client, "DeathbyCrash", i_AircraftId);
    else if (i_Destroyer.bValidSourcePlayerId)
        Tell(i_Client, "DeathbyPlane", i_AircraftId);
    else if (object && object->GetComponent<Unit>())
        Tell(i_Client, "DeathbyGround", i_AircraftId);
}
void Did(const GameModeClient& i_Client, const char* i_What, const EntityHealthDamageSource& i_Source) {
    const PlayerInstance* player = i_Client.referencePlayerInstance();
    // The flag is tested before the id, so the id of a source without a valid player is not
    // compared.
    if (player && i_Source.bValidSourcePlayerId && i_Source.sourcePlayerId == player->playerId())
        Tell(i_Client, i_What, i_Source.GetSourceAircraftId());
}
void ChangedInputMethod(const GameModeClient& i_Client) {
    GA::NewDesignEventMain({"CONTROL", "Changed", NameOf(GameOptions::option_FlightInputMethodMain()),
                            LevelOf(i_Client.referencePlayerInstance())});
}
void ReadLesson() {
    if (Publisher::Get("tracking")) Tamblor::SendUiClickWindowEvent(UiClickWindow::AdvancedTutorial_Step0);
}

} // namespace game::MatchReports
