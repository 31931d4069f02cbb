// Notifications tell a player who has another window in front: that a match was found, that a chest is ready. Who looks
// at the game sees it there.
//
//   NotificationUtility::Tell("match_found");       // now; its texts are "local_notification_match_found_title" and "..._text"
//
// What comes due later follows from the player's record, whatever has changed it (PlanReminders). What came due while the game was
// closed, or where no desktop shows such things, waits for the hangar, which tells it in one line.
#pragma once

#include "framework/runtime/singleton.h"
#include "game/economy/player_state.h"

#include <optional>

namespace game {

struct NotificationContent {
    std::string title, text;
    void Visit(Fields& v);
};
struct Reminder {
    std::string id;
    int64_t due = 0; // s since 1970, of the game's clock
    NotificationContent content;
    void Visit(Fields& v);
    bool IsLike(const Reminder& o) const { // what is left of a time is counted in whole seconds
        return id == o.id && std::abs(due - o.due) <= 1 && content.text == o.content.text;
    }
};

std::vector<Reminder> PlanReminders(PlayerState& p, DateTime i_Now); // all that lies before the player

namespace NotificationUtility {

bool AreOn(); // the player's one switch
void SetOn(bool i_bOn);
NotificationContent BuildNotificationContent(const std::string& i_Id, const std::string& i_What = ""); // its {0}
void Tell(const std::string& i_Id);
void Tell(const std::string& i_Id, const NotificationContent& i_Content);
void LogInfo(); // whether anything can be shown now

} // namespace NotificationUtility

class NotificationManager : public QSingleton<NotificationManager> {
public:
    void Begin(); // with each entry into the menu: this player's, from now on
    size_t waitingCount() const { return m_Kept.waiting.size(); }
    bool HasMissed() const { return !m_Kept.missed.empty(); }
    NotificationContent TakeMissed(); // all of them as one
    // That a comrade waits for him in a lobby, as long as he does. The hangar tells it, since a number on a button says little.
    std::optional<NotificationContent> TakeInvitation();

protected:
    void OnUpdate() override;

private:
    bool IsPlayerHere() const;
    void Look(bool i_bWasClosed);
    void Plan();
    void TellInvitations();
    void Save();
    struct Kept { // by this machine, for this player
        std::vector<Reminder> waiting;
        std::vector<NotificationContent> missed;
        void Visit(Fields& v);
    } m_Kept;
    std::optional<std::string> m_Player; // none: nobody is in the menu yet
    std::vector<std::string> m_ToldLobbies;
    std::string m_NewLobby; // of which the hangar has not told yet
    double m_NextLook = 0;
    Listening m_WhileHere;
};

} // namespace game
