/*
 * Keeps a line to the game services open for one player and passes on what comes over it. OnUpdate
 * drives it: while m_bOn is set, it pings a connected line and tries to connect one that is not.
 * Begin sets the player and the switch, Restart turns it off and forgets status and offers. Tell
 * reports the player's status, and offers arrive in TakeOffersFrom, which publishes them on m_Hub.
 */
#include "game/publisher/game_services.h"

#include "engine/text/log.h"
#include "engine/time/clock.h"
#include "game/common/documents.h"
#include "game/records/cloudscript_response.h"
#include "game/titledata/profile/account.h"

namespace game {

bool GameServices::ShouldConnect() {
    return GamePlayFab::Get<PTD_KvVexConfig>()->bConnect;
}
void GameServices::OnCreated() {
    QSingleton<GameServices>::OnCreated();
    // OnUpdate, Restart and Tell use m_Line without asking whether it exists, so there must be one
    // from the start.
    SetLine(std::make_unique<ServicesLine>());
    m_Hub.Subscribe<UpdateRevision>(this, [this](const UpdateRevision& i_Message, bool) {
        m_Line->Notify("SetSpecificRevision", i_Message.revision);
        return HubAction::Consumed;
    });
}
void GameServices::SetLine(std::unique_ptr<ServicesLine> i_Line) {
    m_Line = std::move(i_Line);
    // The events belong to the line, so each new line needs its own subscriptions. A full
    // m_Reconnect lets the next OnUpdate try at once instead of waiting.
    m_Line->onLost.port().Subscribe(this, [this] { m_Reconnect = c_Reconnect; });
    m_Line->onOffers.port().Subscribe(this, &GameServices::TakeOffersFrom);
}
void GameServices::Begin(const std::string& i_Player, bool i_bOn) {
    m_Player = i_Player;
    m_bOn = i_bOn;
}
void GameServices::Restart() {
    m_bOn = false;
    m_Status = PlayerStatus::Unknown;
    m_Offers = {};
    m_Line->Disconnect();
    // Once Begin has switched it on again, the first OnUpdate connects without a pause.
    m_Reconnect = c_Reconnect;
}

void GameServices::Tell(PlayerAction i_Action) {
    GameServices* services = existing();
    if (!services || !services->m_bOn || i_Action == PlayerAction::None) return;
    // Any action other than entering a game or starting to buy an offer makes the player available
    // again.
    services->m_Status = i_Action == PlayerAction::EnterGame          ? PlayerStatus::InGame
                         : i_Action == PlayerAction::StartBuyingOffer ? PlayerStatus::Busy
                                                                      : PlayerStatus::Available;
    services->m_Line->Notify("AlnOpsChangeStatus", int32_t(services->m_Status));
}

void GameServices::OnUpdate() {
    if (!m_bOn) return;
    m_KeepAlive += Clock::deltaTime;
    if (m_KeepAlive >= c_KeepAlive) {
        m_KeepAlive = 0;
        if (m_Line->IsConnected())
            m_Line->Ping([](bool i_bAnswered) {
                if (!i_bAnswered) Log::Warning("[GameServices] A ping was not answered");
            });
    }
    if (m_Line->IsConnected()) return;
    m_Reconnect += Clock::deltaTime;
    if (m_Reconnect < c_Reconnect) return;
    m_Reconnect = 0;
    if (!m_Player.empty()) m_Line->Connect(m_Player);
}

// The envelope is that of a function of the backend; one that tells of a failure changes nothing.
void GameServices::TakeOffersFrom(const std::string& i_Answer) {
    Json answer;
    CloudScriptGenericResponse response;
    if (!Json::TryParse(i_Answer, answer) || !CloudScriptGenericResponse::TryParse(answer, response)) return;
    if (response.result != CloudScriptGenericResponse::ExecutionResult::OK || response.exception ||
        !response.resObject.IsObject())
        return;
    // Stored only after all checks, so a bad answer leaves the former offers in place, and before
    // publishing, so that m_Offers already matches the message.
    m_Offers = response.resObject;
    m_Hub.Publish(OffersRefreshed{m_Offers});
}

} // namespace game

template struct engine::Class<game::GameServices>;
