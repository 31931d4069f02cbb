/*
 * Carries the player's choices to the backend without making him wait. A choice is first made in
 * the local documents, then kept in a list and on disk until the backend answers for it by id.
 * PushNotification joins it to an unsent one of the same type, TakeEntries hands out the list for
 * sending, and Process removes what was answered. Load brings the list back after a start and
 * makes the choices again, so the player's documents must be there before it runs.
 */
#include "game/player/notifications.h"

#include "engine/files/files.h"
#include "engine/text/base64.h"
#include "engine/text/log.h"
#include "framework/backend/client.h"
#include "game/common/game_time.h"
#include "game/economy/player_choices.h"
#include "game/player/application_context.h"
#include "game/player/hangar.h"
#include "game/records/cloudscript_response.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/hangar/slots.h"
#include "game/userdata/profile/aces.h"
#include "game/userdata/profile/player.h"

#include <algorithm>

namespace game {

Json BeNotification::ToJson() const {
    return Json::Object({{"id", notificationId}, {"type", NameOf(type)}, {"body", body}});
}

// --- one change

static bool Make(BeNotificationType i_Type, const Json& i_Change) {
    switch (i_Type) {
        case BeNotificationType::AvatarChanged:
            return PlayerChoices::ShowAvatar(i_Change, *GamePlayFab::Get<PUD_Avatars>());
        case BeNotificationType::SkinsChanged:
            return PlayerChoices::PutOnSkin(i_Change, *GamePlayFab::Get<PUD_AircraftsSkins>());
        case BeNotificationType::HangarChanged:
            return PlayerChoices::PlaceAircraft(i_Change, *GamePlayFab::Get<PUD_OwnedAircraftsInfo>(),
                                                *GamePlayFab::Get<PUD_Hangar>());
        case BeNotificationType::EquipsChanged: {
            const std::string& aircraft = i_Change["id"].AsText();
            const PUD_AircraftDepot* depot = User::GetAircraftDepot(aircraft);
            PUD_AircraftEquip* equip = User::GetAircraftEquip(aircraft);
            // Change takes a callback, so its outcome comes out through this flag. It stays false
            // when either document is missing.
            bool bMade = false;
            if (depot && equip)
                equip->Change([&](AircraftEquip& o_Equip) { bMade = PlayerChoices::Equip(i_Change, *depot, o_Equip); });
            return bMade;
        }
        case BeNotificationType::AcesChanged: {
            const std::string& aircraft = i_Change["aircraftId"].AsText();
            auto* aces = GamePlayFab::Get<PUD_Aces>();
            // A change without an index asks for place -1 here, so that it is not mistaken for a
            // real place.
            if (!aces->GetAce(i_Change["index"].AsInt(-1))) return false;
            // An empty aircraft id skips the check for ownership and is passed on to SetAce as it
            // is.
            if (!aircraft.empty() && !GamePlayFab::Get<PUD_OwnedAircraftsInfo>()->GetById(aircraft)) return false;
            aces->SetAce(i_Change["index"].AsInt(), aircraft);
            return true;
        }
        case BeNotificationType::PublicProfileChanged:
            GamePlayFab::Get<PUD_Profile>()->SetIsPublic(i_Change["isPublic"].AsBool());
            return true;
        default:
            return false;
    }
}
// Leaves in the body what could be done; false when nothing could.
static bool MakeAll(BeNotificationType i_Type, Json& io_Body) {
    // A body without a list of changes, such as that of an avatar, is one change by itself and
    // stays as it was.
    if (!io_Body["changes"].IsArray()) return Make(i_Type, io_Body);
    Json made = Json::Array();
    for (const Json& change : io_Body["changes"].elements()) {
        if (Make(i_Type, change))
            made.Append(change);
        else
            Log::Warning("[BeNotifications] {} cannot be: {}", NameOf(i_Type), change.Write());
    }
    // Only the changes that worked remain. Of three with one refused, two are stored and sent, and
    // the call still counts as a success.
    io_Body = Json::Object({{"changes", made}});
    return made.size() > 0;
}

static Json Merged(const Json& i_Older, const Json& i_Newer);
// Joins elements that speak of the same thing and appends the rest. Slots [1: A] with the newer
// [1: B, 2: A] become [1: B, 2: A].
static Json MergedLists(const Json& i_Older, const Json& i_Newer) {
    Json merged = i_Older.Clone();
    for (const Json& newer : i_Newer.elements()) {
        // The first member is what identifies an element, such as "slotIndex", "socket" or an
        // aircraft's id. Whoever builds a change has to put that member first, or unrelated
        // elements are joined or equal ones doubled.
        const std::string key = newer.members().empty() ? "" : newer.members().front().first;
        size_t at = 0;
        while (at < merged.size() && !(merged[at][key] == newer[key])) ++at;
        if (at < merged.size())
            merged.SetElement(at, Merged(merged[at], newer));
        else
            merged.Append(newer);
    }
    return merged;
}
// Newer values win, members that only the older has stay, and lists on both sides are joined
// element by element. An engine and later a gun for the same aircraft thus end up in one change
// that holds both.
static Json Merged(const Json& i_Older, const Json& i_Newer) {
    Json merged = i_Older.Clone();
    for (const auto& [key, value] : i_Newer.members())
        merged.Set(key, value.IsArray() && merged[key].IsArray() ? MergedLists(merged[key], value) : value);
    return merged;
}

// --- the store

// No id is given twice: two calls may carry the same choice, and the second answer must not confirm a newer one.
static int64_t s_LastId = 0;

void BeNotifications::PushNotification(BeNotificationType i_Type, Json i_Body) {
    // What cannot be done locally is neither stored nor sent.
    if (!MakeAll(i_Type, i_Body)) return;
    // Only an unsent one may still grow. The answer to one already sent covers what it held at
    // that time, and would remove a later choice along with it.
    auto waiting = std::find_if(m_Notifications.begin(), m_Notifications.end(),
                                [&](const BeNotification& n) { return n.type == i_Type && !n.bSent; });
    if (waiting != m_Notifications.end()) {
        waiting->body = Merged(waiting->body, i_Body);
    } else {
        // The id is the time in seconds, but at least one more than the last. If the last was 1005
        // and the clock says 1000, the next is 1006, so two in one second or a clock set back
        // repeat nothing.
        s_LastId = std::max(GameTime::playFabUtcNowMain().unixSeconds(), s_LastId + 1);
        m_Notifications.push_back({s_LastId, i_Type, std::move(i_Body)});
    }
    Save();
}

void BeNotifications::MakeAgain() {
    for (const BeNotification& notification : m_Notifications) {
        // MakeAll strikes out of the body what fails, so it works on a copy. The stored
        // notification keeps all its changes for the backend, even those that cannot be made at
        // the moment.
        Json body = notification.body.Clone();
        MakeAll(notification.type, body);
    }
}

Json BeNotifications::TakeEntries() {
    if (m_Notifications.empty()) return {};
    Json entries = Json::Array();
    for (BeNotification& notification : m_Notifications) {
        // Those sent before and not yet answered go out again under the same id, until Process
        // removes them. From here on new choices start a notification of their own.
        notification.bSent = true;
        // The copy keeps the entries as they were sent, whatever happens to the stored bodies
        // afterwards.
        entries.Append(notification.ToJson().Clone());
    }
    return entries;
}

void BeNotifications::Process(const BeNotificationResult& i_Result) {
    // A pending one is not settled, so it stays and goes along with the next entries.
    if (i_Result.notificationStatus == BeNotificationStatus::Pending) return;
    auto answered = std::find_if(m_Notifications.begin(), m_Notifications.end(),
                                 [&](const BeNotification& n) { return n.notificationId == i_Result.notificationId; });
    // Since unanswered ones are sent repeatedly, a second answer may come for an id that is
    // already gone.
    if (answered == m_Notifications.end()) return;
    if (i_Result.notificationStatus == BeNotificationStatus::Rejected)
        Log::Error("[BeNotifications] Notification rejected ({}).", NameOf(answered->type));
    // A rejected one leaves the list as well, or it would be sent forever. The local documents are
    // not touched here.
    m_Notifications.erase(answered);
    Save();
}

void BeNotifications::DropEquipChange(const std::string& i_AircraftId, const std::string& i_Role,
                                      const std::string& i_Socket) {
    // Takes one part of an aircraft out of the waiting changes, sent or not. It edits only the
    // list, and what the aircraft carries in the documents stays.
    for (BeNotification& notification : m_Notifications) {
        if (notification.type != BeNotificationType::EquipsChanged) continue;
        Json left = Json::Array();
        for (const Json& old : notification.body["changes"].elements()) {
            Json change = old.Clone();
            if (change["id"].AsText() == i_AircraftId) {
                Json others = Json::Array();
                // With guns waiting for two sockets, dropping one leaves the other in the list.
                // The role is taken out whole and set again only if something is left for it.
                for (const Json& item : change[i_Role].elements())
                    if (item["socket"].AsText() != i_Socket) others.Append(item);
                change.Remove(i_Role);
                if (others.size()) change.Set(i_Role, others);
            }
            if (change.size() > 1) left.Append(change); // more than the aircraft's name
        }
        notification.body = Json::Object({{"changes", left}});
    }
    // A notification whose last change was dropped has nothing more to tell and would only be sent
    // empty.
    std::erase_if(m_Notifications, [](const BeNotification& n) {
        return n.type == BeNotificationType::EquipsChanged && n.body["changes"].size() == 0;
    });
    Save();
}

// --- the file

std::string BeNotifications::Folder() {
    return Files::Join(Files::persistentData(), "LocalBeNotifications");
}
static std::string FilePath() {
    std::string name;
    // Title and player id together give each account its own file, so the player's id must be
    // known before anything is saved or loaded.
    for (char c : PlayFabClient::titleId + ApplicationContext::userMain()->playerPlayFabId())
        if (std::isalnum(static_cast<unsigned char>(c))) name += c; // a backend gives these out: no path may come of it
    return Files::Join(BeNotifications::Folder(), name);
}
void BeNotifications::Save() const {
    if (m_Notifications.empty()) {
        // An empty list leaves no file, otherwise the next start would bring back choices that
        // were already answered.
        Files::Delete(FilePath());
        return;
    }
    Json all = Json::Array();
    for (const BeNotification& notification : m_Notifications) all.Append(notification.ToJson());
    if (!Files::Write(FilePath(), ToBase64(all.Write())))
        Log::Warning("[BeNotifications] The choices cannot be kept for the next start: {}", FilePath());
}

void BeNotifications::Load() {
    m_Notifications.clear();
    std::string stored;
    // No file is the usual case and means that nothing was waiting.
    if (!Files::Read(FilePath(), stored)) return;
    Json all;
    // This text remains when the decoding fails, because the parse that would replace it is then
    // not tried.
    std::string text, error = "It is no Base64.";
    if (!FromBase64(stored, text) || !Json::TryParse(text, all, &error))
        Log::Warning("Unable to decode, file will be skipped. {}", error);
    for (const Json& element : all.elements()) {
        // Loaded ones count as sent, since they may have gone out before the game ended. New
        // choices are therefore never merged into them.
        BeNotification loaded{element["id"].AsInt64(), {}, element["body"].Clone(), true};
        if (!FromName(element["type"].AsText(), loaded.type)) continue;
        // This comes before the checks below, so that even the id of an entry that is dropped is
        // not given out again.
        s_LastId = std::max(s_LastId, loaded.notificationId);
        bool bKnown = std::any_of(m_Notifications.begin(), m_Notifications.end(),
                                  [&](const BeNotification& n) { return n.notificationId == loaded.notificationId; });
        // The order matters: a repeated id is skipped before MakeAll could apply it a second time.
        // An entry of which nothing can be done any more is not kept.
        if (!bKnown && MakeAll(loaded.type, loaded.body)) m_Notifications.push_back(std::move(loaded));
    }
}

// --- what the player does

static BeNotifications& Store() {
    return ApplicationContext::userMain()->beNotifications();
}
static void Push(BeNotificationType i_Type, Json i_Change) {
    // Even a single change is wrapped in a list, which lets Merged join it with others of its type
    // by aircraft, slot or place.
    Store().PushNotification(i_Type, Json::Object({{"changes", Json::Array({std::move(i_Change)})}}));
}
static void PushItem(const std::string& i_AircraftId, const char* i_Role, const std::string& i_ItemId) {
    // A part can only be replaced this way: an empty item id sends nothing and does not take the
    // part off.
    if (!i_AircraftId.empty() && !i_ItemId.empty())
        Push(BeNotificationType::EquipsChanged, Json::Object({{"id", i_AircraftId}, {i_Role, i_ItemId}}));
}
static void PushSocketItem(const std::string& i_AircraftId, const char* i_Role, const std::string& i_SocketId,
                           const std::string& i_ItemId) {
    if (i_AircraftId.empty() || i_SocketId.empty() || i_ItemId.empty()) return;
    Json item = Json::Object({{"socket", i_SocketId}, {"id", i_ItemId}});
    // The item sits in a list of its own, so that guns chosen for different sockets of one
    // aircraft add up instead of replacing each other.
    Push(BeNotificationType::EquipsChanged, Json::Object({{"id", i_AircraftId}, {i_Role, Json::Array({item})}}));
}

void BeNotificationUtility::AvatarChanged(const std::string& i_AvatarId) {
    // There is no list here, so a later avatar overwrites the one that still waits and only the
    // last choice is sent.
    Store().PushNotification(BeNotificationType::AvatarChanged, Json::Object({{"avatarId", i_AvatarId}}));
}
void BeNotificationUtility::SkinChanged(const std::string& i_AircraftId, const std::string& i_SkinId) {
    Push(BeNotificationType::SkinsChanged, Json::Object({{"aircraftId", i_AircraftId}, {"equippedSkinId", i_SkinId}}));
}
void BeNotificationUtility::EngineChanged(const std::string& i_AircraftId, const std::string& i_EngineId) {
    PushItem(i_AircraftId, "engineId", i_EngineId);
}
void BeNotificationUtility::FuselageChanged(const std::string& i_AircraftId, const std::string& i_FuselageId) {
    PushItem(i_AircraftId, "fuselageId", i_FuselageId);
}
void BeNotificationUtility::ArmorChanged(const std::string& i_AircraftId, const std::string& i_ArmorId) {
    PushItem(i_AircraftId, "armorId", i_ArmorId);
}
void BeNotificationUtility::GunChanged(const std::string& i_AircraftId, const std::string& i_SocketId,
                                       const std::string& i_GunId) {
    PushSocketItem(i_AircraftId, "guns", i_SocketId, i_GunId);
}
void BeNotificationUtility::ArmamentChanged(const std::string& i_AircraftId, const std::string& i_SocketId,
                                            const std::string& i_ArmamentId) {
    PushSocketItem(i_AircraftId, "armaments", i_SocketId, i_ArmamentId);
}
// One that stands in another slot already changes places with whoever stands in this one.
void BeNotificationUtility::HangarChanged(int32_t i_SlotIndex, const std::string& i_AircraftId) {
    const auto slot = GamePlayFab::Get<PUD_Hangar>()->GetSlotById(i_SlotIndex);
    // A slot that is not open is ignored, and so is an empty aircraft id, so nothing can be
    // cleared through this call.
    if (!slot || i_AircraftId.empty()) return;
    const auto change = [](int32_t i_Slot, const std::string& i_Aircraft) {
        return Json::Object({{"slotIndex", i_Slot}, {"aircraftId", i_Aircraft}});
    };
    // If A stands in slot 2 and B in slot 1, placing A in slot 1 gives two changes: A to 1 and B
    // to 2. If slot 1 was free, slot 2 gets the empty id. Both are put together before the push,
    // because the push alters the slots that they are read from.
    Json changes = Json::Array({change(i_SlotIndex, i_AircraftId)});
    if (const auto before = ApplicationContext::userMain()->hangar().GetSlotIdByAircraft(i_AircraftId);
        before && *before != i_SlotIndex)
        changes.Append(change(*before, slot->aircraft));
    Store().PushNotification(BeNotificationType::HangarChanged, Json::Object({{"changes", changes}}));
}
void BeNotificationUtility::AcesChanged(int32_t i_Place, const std::string& i_AircraftId) {
    Push(BeNotificationType::AcesChanged, Json::Object({{"index", i_Place}, {"aircraftId", i_AircraftId}}));
}
void BeNotificationUtility::ProfileVisibilityChanged(bool i_bPublic) {
    Store().PushNotification(BeNotificationType::PublicProfileChanged, Json::Object({{"isPublic", i_bPublic}}));
}

void BeNotificationUtility::DeleteEngineChange(const std::string& i_AircraftId) {
    // The role must be spelled as in the matching method that pushes it, or DropEquipChange finds
    // nothing to remove.
    Store().DropEquipChange(i_AircraftId, "engineId");
}
void BeNotificationUtility::DeleteFuselageChange(const std::string& i_AircraftId) {
    Store().DropEquipChange(i_AircraftId, "fuselageId");
}
void BeNotificationUtility::DeleteArmorChange(const std::string& i_AircraftId) {
    Store().DropEquipChange(i_AircraftId, "armorId");
}
void BeNotificationUtility::DeleteGunChange(const std::string& i_AircraftId, const std::string& i_SocketId) {
    Store().DropEquipChange(i_AircraftId, "guns", i_SocketId);
}
void BeNotificationUtility::DeleteArmamentChange(const std::string& i_AircraftId, const std::string& i_SocketId) {
    Store().DropEquipChange(i_AircraftId, "armaments", i_SocketId);
}
// Counts entries per aircraft, not parts. An engine and a gun merged for one aircraft are one
// change, but they are two if the first was already sent when the second was chosen.
int BeNotificationUtility::GetNumEquipChanges() {
    int changes = 0;
    for (int i = 0; i < Store().count(); ++i)
        if (Store()[i].type == BeNotificationType::EquipsChanged) changes += int(Store()[i].body["changes"].size());
    return changes;
}

} // namespace game
