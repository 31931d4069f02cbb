// Small choices of the player: they count at once here, wait in a file, and ride on the next call of the backend. Until it has
// confirmed them they are made again at each login, so a killed game loses none.
//
//   BeNotificationUtility::EngineChanged("fumk2", "fumk2_engine_2");
#pragma once

#include "engine/json/json.h"
#include "engine/text/enum.h"
#include "game/common/namespace.h"

#include <vector>

namespace game {

struct BeNotificationResult;

enum class BeNotificationType : int32_t {
    None,
    AvatarChanged,
    EquipsChanged,
    HangarChanged,
    SkinsChanged,
    AcesChanged,
    PublicProfileChanged,
};
ENUM_NAMES(BeNotificationType)

struct BeNotification {
    int64_t notificationId = 0;
    BeNotificationType type = BeNotificationType::None;
    // What was chosen. Lists hold one element for each thing, which the element's first member names: a later choice for the
    // same thing takes the place of the earlier one.
    Json body = Json::Object();
    bool bSent = false; // takes in no later choice: the answer would confirm what was never sent
    Json ToJson() const;
};

class BeNotifications {
public:
    int count() const { return int(m_Notifications.size()); }
    const BeNotification& operator[](int i_Index) const { return m_Notifications[size_t(i_Index)]; }

    // Makes the choice and keeps it. What the player may not choose is left out.
    void PushNotification(BeNotificationType i_Type, Json i_Body);
    void MakeAgain();   // here, after the backend's state of the documents has come
    Json TakeEntries(); // all of them, for a call; null when there are none
    void Process(const BeNotificationResult& i_Result);
    // The backend has decided otherwise meanwhile: a bought engine is mounted already.
    void DropEquipChange(const std::string& i_AircraftId, const std::string& i_Role, const std::string& i_Socket = "");

    void Load(); // of the player who is logged in; makes the choices again
    void Restart() { m_Notifications.clear(); }
    static std::string Folder(); // a file for each player

private:
    void Save() const;
    std::vector<BeNotification> m_Notifications;
};

namespace BeNotificationUtility {
void AvatarChanged(const std::string& i_AvatarId);
void SkinChanged(const std::string& i_AircraftId, const std::string& i_SkinId);
void EngineChanged(const std::string& i_AircraftId, const std::string& i_EngineId);
void FuselageChanged(const std::string& i_AircraftId, const std::string& i_FuselageId);
void ArmorChanged(const std::string& i_AircraftId, const std::string& i_ArmorId);
void GunChanged(const std::string& i_AircraftId, const std::string& i_SocketId, const std::string& i_GunId);
void ArmamentChanged(const std::string& i_AircraftId, const std::string& i_SocketId, const std::string& i_ArmamentId);
void HangarChanged(int32_t i_SlotIndex, const std::string& i_AircraftId);
void AcesChanged(int32_t i_Place, const std::string& i_AircraftId); // an empty id empties the place
void ProfileVisibilityChanged(bool i_bPublic);

void DeleteEngineChange(const std::string& i_AircraftId);
void DeleteFuselageChange(const std::string& i_AircraftId);
void DeleteArmorChange(const std::string& i_AircraftId);
void DeleteGunChange(const std::string& i_AircraftId, const std::string& i_SocketId);
void DeleteArmamentChange(const std::string& i_AircraftId, const std::string& i_SocketId);
int GetNumEquipChanges(); // aircraft whose equipment waits to be confirmed
} // namespace BeNotificationUtility

} // namespace game
