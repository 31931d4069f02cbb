// A second, standing line to a publisher's game services: he hears what the player does, and sends new offers at once. The line that
// ships is never connected, and the title data keeps it off ("KvVexConfig"). These are the rules over it:
//
//   GameServices::Tell(PlayerAction::EnterGame);
//
// While it is down, an attempt is made every 70 seconds, and at once after a loss; while it stands, a ping goes every 10 seconds.
#pragma once

#include "engine/json/json.h"
#include "framework/runtime/singleton.h"
#include "game/publisher/message_hub.h"

namespace game {

enum class PlayerAction : int32_t { None, EnterMainMenu, EnterGame, StartBuyingOffer, EndBuyingOffer };
enum class PlayerStatus : int32_t { Unknown = 0, Available = 1, InGame = 4, Busy = 5 };

// The line to the server.
struct ServicesLine {
    virtual ~ServicesLine() = default;
    virtual bool IsConnected() const { return false; }
    virtual void Connect(const std::string& i_Player) { (void)i_Player; } // onConnected or nothing
    virtual void Disconnect() {}
    virtual void Notify(const std::string& i_Kind, const Json& i_Value) { (void)i_Kind, (void)i_Value; }
    virtual void Ping(std::function<void(bool i_bAnswered)> i_Done) { i_Done(false); }
    Event<> onLost;
    Event<const std::string&> onOffers; // what the backend's function for offers would have answered
};

// Told over the hub when offers have changed.
struct OffersRefreshed {
    Json offers;
};
// Told when the backend runs other functions from now on.
struct UpdateRevision {
    int32_t revision = 0;
};

class GameServices : public QSingleton<GameServices> {
public:
    static void Tell(PlayerAction i_Action);                               // nothing while the line is off
    static bool ShouldConnect();                                           // as the title data has it
    void Begin(const std::string& i_Player, bool i_bOn = ShouldConnect()); // after a login
    void Restart();                                                        // off until the next login
    void SetLine(std::unique_ptr<ServicesLine> i_Line);

    MessageHub& hub() { return m_Hub; }
    PlayerStatus status() const { return m_Status; }
    Json TakeOffers() { return std::exchange(m_Offers, {}); } // null: none have come

protected:
    void OnCreated() override;
    void OnUpdate() override;

private:
    void TakeOffersFrom(const std::string& i_Answer);
    static constexpr float c_KeepAlive = 10, c_Reconnect = 70; // s
    bool m_bOn = false;
    float m_KeepAlive = 0, m_Reconnect = c_Reconnect;
    std::string m_Player;
    PlayerStatus m_Status = PlayerStatus::Unknown;
    Json m_Offers;
    std::unique_ptr<ServicesLine> m_Line;
    MessageHub m_Hub;
};

} // namespace game
