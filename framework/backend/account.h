// The logged-in player's facts, and every operation of the backend as one short function. Results are the backend's own
// records; nothing is tried again here.
#pragma once

#include "engine/objects/asset.h"
#include "engine/text/date_time.h"
#include "framework/backend/client.h"

#include <vector>

namespace framework {

// A list of named backend titles, stored as an asset. Initialize of the manager picks one by name
// and takes its title id, so builds can switch between titles without new code.
class ZoPlayFabManagerConfig : public SettingsAsset {
public:
    // configName is the key that is searched for, titleId what the search is for.
    struct Entry {
        std::string configName, titleId;
        void Visit(Fields& v);
    };
    // Names are not checked for being unique: with two entries of one name, the first is used.
    std::vector<Entry> m_Entries;
    int entryCount() const { return int(m_Entries.size()); }
    int FindEntryIndexByName(std::string_view i_Name) const;
    // An index outside the list gives null, and this includes the -1 of a failed search. The
    // pointer leads into m_Entries, so it lasts only while the list is unchanged and the asset is
    // alive.
    const Entry* GetEntryByIndex(int i_Index) const {
        return i_Index < 0 || i_Index >= entryCount() ? nullptr : &m_Entries[size_t(i_Index)];
    }
    // With entries "dev" and "live", "live" is found at 1 and gives the second entry; "test" gives
    // -1 and so null.
    const Entry* GetEntryByName(std::string_view i_Name) const { return GetEntryByIndex(FindEntryIndexByName(i_Name)); }
    void Visit(Fields& v) override;
};

// One group the backend has sorted the player into, as GetPlayerSegments last reported it.
struct ZoPlayFabPlayerSegment {
    std::string segmentId, segmentName;
};
// One news item, either built from a record of the backend's answer or handed in by the game
// through AddTitleNews.
struct ZoPlayFabTitleNews {
    std::string newsId, title, body;
    DateTime date;
    static ZoPlayFabTitleNews BuildFromJson(const Json& i_JsonObject);
};

// ExecuteCloudScript sends the name of the enumerator, not its number, so renaming one changes the
// request. The values have to stay without gaps, since the range check there looks only at the
// first and the last.
enum class ZoCloudScriptRevision : int32_t { Live = 0, Latest = 1, Specific = 2 };
ENUM_NAMES(ZoCloudScriptRevision)

class ZoPlayFabManager : public ZoSingleton<ZoPlayFabManager> {
public:
    static constexpr const char* s_PlayFabManagerConfigPath = "PlayFab/PlayFabManagerConfig";
    // Hands the title id to the client, so it belongs before the first call to the backend.
    void Initialize(const std::string& i_ConfigName);
    void Restart(); // calls under way never answer; nobody is logged in
    // Drops the client's tokens only; the player's id, payload and account info stay readable,
    // unlike after ForgetClientCredentials.
    void InvalidateLoginToken() { PlayFabClient::InvalidateTokens(); }
    void ForgetClientCredentials();

    const std::string& titleId() const { return m_TitleId; }
    // Empty before the first login and after the credentials are forgotten.
    const std::string& currentUserPlayFabId() const { return m_CurrentUserPlayFabId; }
    // Tells whether the last login created the account.
    bool isNewUser() const { return m_IsNewUser; }
    bool isClientLoggedIn() const { return PlayFabClient::IsClientLoggedIn(); }
    // The payload of the last login, with the country code perhaps changed by
    // SetCurrentUserCountryCode. What it holds depends on the info the login asked for. The
    // reference is to the member itself, so the next login or a restart changes what the caller
    // sees through it.
    const Json& currentPlayerCombinedInfoResultPayload() const { return m_Payload; }
    const Json& currentUserAccountInfo() const { return m_CurrentUserAccountInfo; } // links are patched into it
    // Does nothing while there is no account info, that is before a login or after one that
    // brought none.
    void NoteLink(const char* i_Info, const Json& i_Link) { // one that was changed by other means than the calls below
        if (m_CurrentUserAccountInfo.IsObject()) m_CurrentUserAccountInfo.Set(i_Info, i_Link);
    }
    // False when the login brought no profile or the profile has no location. Ask this before
    // using the getters below, which do not check it themselves.
    bool bCurrentUserHasLocation() const { return Location().IsObject(); }
    float currentUserLatitude() const { return Location()["Latitude"].AsFloat(); }
    float currentUserLongitude() const { return Location()["Longitude"].AsFloat(); }
    std::string currentUserContinentCode() const { return Location()["ContinentCode"].AsText(); }
    std::string currentUserCountryCode() const { return Location()["CountryCode"].AsText(); }
    // Adds a location if there is none, so bCurrentUserHasLocation is true afterwards even though
    // latitude and longitude may be missing.
    void SetCurrentUserCountryCode(const std::string& i_Code); // chosen, or told by the machine
    // To be asked before currentUserLastLogin, which reads the date without checking that it is
    // there.
    bool bCurrentUserHasLastLogin() const { return m_Payload["PlayerProfile"].Has("LastLogin"); }
    DateTime currentUserLastLogin() const;

    int playerSegmentCount() const { return int(m_PlayerSegments.size()); }
    // Null for an index out of range. The pointer leads into the list, so it must not be kept
    // beyond the next answer to GetPlayerSegments or a restart.
    const ZoPlayFabPlayerSegment* GetPlayerSegment(int i_Index) const {
        return i_Index < 0 || i_Index >= playerSegmentCount() ? nullptr : &m_PlayerSegments[size_t(i_Index)];
    }
    bool IsInSegmentById(const std::string& i_SegmentId) const;
    bool IsInSegmentByName(const std::string& i_SegmentName) const;
    int titleNewsCount() const { return int(m_TitleNews.size()); }
    // Null for an index out of range. Downloading, clearing or adding news can each make an
    // earlier pointer invalid, as adding may move the list.
    const ZoPlayFabTitleNews* GetTitleNews(int i_Index) const {
        return i_Index < 0 || i_Index >= titleNewsCount() ? nullptr : &m_TitleNews[size_t(i_Index)];
    }
    void ClearTitleNews() { m_TitleNews.clear(); }
    // Goes to the end of the list and lasts until the next successful download replaces the whole
    // of it.
    void AddTitleNews(ZoPlayFabTitleNews i_TitleNews) { m_TitleNews.push_back(std::move(i_TitleNews)); }

    // Accounts: a login, a link and an unlink for each kind of credential.
#define ZO_ACCOUNT_KIND(Kind, LoginName, LinkName, Field, LinkField, Info, InfoId)                                     \
    void LoginWith##LoginName(const std::string& i_Credential, bool i_CreateAccount, OnResult ok, OnError fail,        \
                              Json i_Info) {                                                                           \
        Login(Kind, Field, i_Credential, i_CreateAccount, std::move(ok), std::move(fail), i_Info);                     \
    }                                                                                                                  \
    void Link##LinkName(const std::string& i_Credential, bool i_ForceLink, OnResult ok, OnError fail) {                \
        Link("Link" LinkField, Field, i_Credential, i_ForceLink, Info, InfoId, std::move(ok), std::move(fail));        \
    }                                                                                                                  \
    void Unlink##LinkName(const std::string& i_Credential, OnResult ok, OnError fail) {                                \
        Unlink("Unlink" LinkField, Field, i_Credential, Info, std::move(ok), std::move(fail));                         \
    }                                                                                                                  \
    static void LoginWith##LoginName##Main(const std::string& c, bool b, OnResult ok, OnError fail, Json i = {}) {     \
        detail::Forward<ZoPlayFabManager, void>([](auto& t, auto&&... a) { t.LoginWith##LoginName(std::move(a)...); }, \
                                                c, b, ok, fail, i);                                                    \
    }                                                                                                                  \
    static void Link##LinkName##Main(const std::string& c, bool b, OnResult ok, OnError fail) {                        \
        detail::Forward<ZoPlayFabManager, void>([](auto& t, auto&&... a) { t.Link##LinkName(std::move(a)...); }, c, b, \
                                                ok, fail);                                                             \
    }                                                                                                                  \
    static void Unlink##LinkName##Main(const std::string& c, OnResult ok, OnError fail) {                              \
        detail::Forward<ZoPlayFabManager, void>([](auto& t, auto&&... a) { t.Unlink##LinkName(std::move(a)...); }, c,  \
                                                ok, fail);                                                             \
    }
    // Each use yields a login, a link and an unlink, plus a static Main form of each that goes to
    // the singleton. Here LoginWithCustomId("c", ...) sends LoginWithCustomID with CustomId "c".
    // LinkCustomId joins "Link" and "CustomID" to the call's name and notes CustomIdInfo
    // {"CustomId":"c"} when it succeeds. The last argument is empty where the credential is a
    // token or a code: then only the fact of the link is noted, not the credential. Names of calls
    // and fields must match the backend's spelling, which differs from that of the functions.
    ZO_ACCOUNT_KIND("LoginWithCustomID", CustomId, CustomId, "CustomId", "CustomID", "CustomIdInfo", "CustomId")
    ZO_ACCOUNT_KIND("LoginWithAndroidDeviceID", AndroidDeviceId, AndroidDeviceId, "AndroidDeviceId", "AndroidDeviceID",
                    "AndroidDeviceInfo", "AndroidDeviceId")
    ZO_ACCOUNT_KIND("LoginWithIOSDeviceID", iOSDeviceId, iOSDeviceId, "DeviceId", "IOSDeviceID", "IosDeviceInfo",
                    "IosDeviceId")
    ZO_ACCOUNT_KIND("LoginWithFacebook", Facebook, FacebookAccount, "AccessToken", "FacebookAccount", "FacebookInfo",
                    "")
    ZO_ACCOUNT_KIND("LoginWithApple", Apple, AppleAccount, "IdentityToken", "Apple", "AppleAccountInfo", "")
    ZO_ACCOUNT_KIND("LoginWithGoogleAccount", Google, GoogleAccount, "ServerAuthCode", "GoogleAccount", "GoogleInfo",
                    "")
    ZO_ACCOUNT_KIND("LoginWithGooglePlayGamesServices", GooglePlayGamesServices, GooglePlayGamesServices,
                    "ServerAuthCode", "GooglePlayGamesServicesAccount", "GooglePlayGamesInfo", "")
#undef ZO_ACCOUNT_KIND
    static void LoginWithDeviceIdMain(const std::string& i_DeviceId, bool i_CreateAccount, OnResult ok, OnError fail,
                                      Json i_Info = {}) {
        // The id goes out as an Android device id on every platform, so linking and unlinking such
        // an id is the business of the AndroidDeviceId functions.
        LoginWithAndroidDeviceIdMain(i_DeviceId, i_CreateAccount, std::move(ok), std::move(fail), std::move(i_Info));
    }

    // Everything else. A hosted backend knows these by the same names.
    void GetTitleData(const Json& i_Keys, OnResult ok, OnError fail) {
        // As with most calls below, the answer goes only to ok and is not kept here. i_Keys is
        // sent as it is, without a check that it is a list.
        Call("GetTitleData", {{"Keys", i_Keys}}, ok, fail);
    }
    void DownloadTitleNews(int32_t i_MaxNews, OnResult ok, OnError fail);
    void UpdateUserTitleDisplayName(const std::string& i_Name, OnResult ok, OnError fail) {
        Call("UpdateUserTitleDisplayName", {{"DisplayName", i_Name}}, ok, fail);
    }
    void GetUserData(const Json& i_Keys, const std::string& i_PlayFabId, OnResult ok, OnError fail) {
        // The id is sent even when it is empty; it is not replaced by that of the logged-in
        // player.
        Call("GetUserData", {{"Keys", i_Keys}, {"PlayFabId", i_PlayFabId}}, ok, fail);
    }
    void SetUserData(const Json& i_Data, OnResult ok, OnError fail) {
        // The backend's name for this is UpdateUserData: it changes the keys that are given and
        // leaves the others alone.
        Call("UpdateUserData", {{"Data", i_Data}}, ok, fail);
    }
    void GetPlayerStatistics(const Json& i_StatisticNames, OnResult ok, OnError fail) {
        Call("GetPlayerStatistics", {{"StatisticNames", i_StatisticNames}}, ok, fail);
    }
    void UpdatePlayerStatistics(const Json& i_Statistics, OnResult ok, OnError fail) {
        // Anything but an array is replaced by an empty one, so the request has a list in every
        // case.
        Call("UpdatePlayerStatistics", {{"Statistics", i_Statistics.IsArray() ? i_Statistics : Json::Array()}}, ok,
             fail);
    }
    void GetUserInventory(OnResult ok, OnError fail) {
        Call("GetUserInventory", {}, ok, fail);
    }
    void ConsumeItem(const std::string& i_ItemId, int32_t i_ConsumeCount, OnResult ok, OnError fail) {
        // i_ItemId goes out as ItemInstanceId: it means one item in the player's inventory, not
        // the catalog's id that PurchaseItem takes.
        Call("ConsumeItem", {{"ItemInstanceId", i_ItemId}, {"ConsumeCount", i_ConsumeCount}}, ok, fail);
    }
    // Does not update any inventory or balance here; a caller that shows them has to use the
    // answer or ask again.
    void PurchaseItem(const std::string& i_ItemId, const std::string& i_VirtualCurrency, int32_t i_Price,
                      const std::string& i_CatalogVersion, const std::string& i_StoreId, OnResult ok, OnError fail);
    void UnlockContainerItem(const std::string& i_CatalogVersion, const std::string& i_ContainerItemId, OnResult ok,
                             OnError fail) {
        // The container is named by its catalog id, not by an instance as in ConsumeItem.
        Call("UnlockContainerItem", {{"CatalogVersion", i_CatalogVersion}, {"ContainerItemId", i_ContainerItemId}}, ok,
             fail);
    }
    void ExecuteCloudScript(const std::string& i_FunctionName, const Json& i_Parameters, bool i_GeneratePlayStreamEvent,
                            ZoCloudScriptRevision i_CloudScriptRevision, int32_t i_SpecificRevision, OnResult ok,
                            OnError fail);
    void GetCatalogItems(const std::string& i_CatalogVersion, OnResult ok, OnError fail) {
        Call("GetCatalogItems", {{"CatalogVersion", i_CatalogVersion}}, ok, fail);
    }
    void GetStoreItems(const std::string& i_CatalogVersion, const std::string& i_StoreId, OnResult ok, OnError fail) {
        // The store is sent even when empty, while PurchaseItem leaves an empty one out.
        Call("GetStoreItems", {{"CatalogVersion", i_CatalogVersion}, {"StoreId", i_StoreId}}, ok, fail);
    }
    void AddUserVirtualCurrency(const std::string& i_Currency, int32_t i_Amount, OnResult ok, OnError fail) {
        // The amount is not checked here, and the new balance is found only in the answer.
        Call("AddUserVirtualCurrency", {{"VirtualCurrency", i_Currency}, {"Amount", i_Amount}}, ok, fail);
    }
    void SubtractUserVirtualCurrency(const std::string& i_Currency, int32_t i_Amount, OnResult ok, OnError fail) {
        // i_Amount is what is taken away, so it is given without a minus sign.
        Call("SubtractUserVirtualCurrency", {{"VirtualCurrency", i_Currency}, {"Amount", i_Amount}}, ok, fail);
    }
    void GetLeaderboard(const std::string& i_StatisticName, int32_t i_StartPosition, int32_t i_MaxResultCount,
                        OnResult ok, OnError fail) {
        // Positions count from 0: with start 10 and a maximum of 5 the answer holds up to five
        // records, from position 10 on.
        Call("GetLeaderboard",
             {{"StatisticName", i_StatisticName},
              {"StartPosition", i_StartPosition},
              {"MaxResultsCount", i_MaxResultCount}},
             ok, fail);
    }
    void GetLeaderboardAroundPlayer(const std::string& i_StatisticName, const std::string& i_PlayFabId,
                                    int32_t i_MaxResultCount, OnResult ok, OnError fail) {
        // There is no start position here, as the player's own place decides which records come
        // back.
        Call("GetLeaderboardAroundPlayer",
             {{"StatisticName", i_StatisticName}, {"PlayFabId", i_PlayFabId}, {"MaxResultsCount", i_MaxResultCount}},
             ok, fail);
    }
    void GetFriendsList(const Json& i_ExternalPlatformFriends, OnResult ok, OnError fail) {
        Call("GetFriendsList", {{"ExternalPlatformFriends", i_ExternalPlatformFriends}}, ok, fail);
    }
    void AddFriend(const std::string& i_PlayFabId, OnResult ok, OnError fail) {
        Call("AddFriend", {{"FriendPlayFabId", i_PlayFabId}}, ok, fail);
    }
    void RemoveFriend(const std::string& i_FriendPlayFabId, OnResult ok, OnError fail) {
        Call("RemoveFriend", {{"FriendPlayFabId", i_FriendPlayFabId}}, ok, fail);
    }
    void GetPlayerSegments(OnResult ok, OnError fail);
    void GetTime(OnResult ok, OnError fail) {
        Call("GetTime", {}, ok, fail);
    }

    // Each of these is called like a static function and forwards to the singleton, so a caller
    // needs no instance. A new operation is reachable this way only once it has a line here. The
    // account kinds have written-out functions instead, as a pointer to a method carries no
    // default argument like the one for the login's info.
    static constexpr Main<&ZoPlayFabManager::Initialize> InitializeMain{};
    static constexpr Main<&ZoPlayFabManager::Restart> RestartMain{};
    static constexpr Main<&ZoPlayFabManager::ForgetClientCredentials> ForgetClientCredentialsMain{};
    static constexpr Main<&ZoPlayFabManager::currentUserPlayFabId> currentUserPlayFabIdMain{};
    static constexpr Main<&ZoPlayFabManager::isNewUser> isNewUserMain{};
    static constexpr Main<&ZoPlayFabManager::isClientLoggedIn> isClientLoggedInMain{};
    static constexpr Main<&ZoPlayFabManager::currentUserAccountInfo> currentUserAccountInfoMain{};
    static constexpr Main<&ZoPlayFabManager::GetTitleData> GetTitleDataMain{};
    static constexpr Main<&ZoPlayFabManager::UpdateUserTitleDisplayName> UpdateUserTitleDisplayNameMain{};
    static constexpr Main<&ZoPlayFabManager::GetUserData> GetUserDataMain{};
    static constexpr Main<&ZoPlayFabManager::SetUserData> SetUserDataMain{};
    static constexpr Main<&ZoPlayFabManager::GetPlayerStatistics> GetPlayerStatisticsMain{};
    static constexpr Main<&ZoPlayFabManager::UpdatePlayerStatistics> UpdatePlayerStatisticsMain{};
    static constexpr Main<&ZoPlayFabManager::GetUserInventory> GetUserInventoryMain{};
    static constexpr Main<&ZoPlayFabManager::ConsumeItem> ConsumeItemMain{};
    static constexpr Main<&ZoPlayFabManager::PurchaseItem> PurchaseItemMain{};
    static constexpr Main<&ZoPlayFabManager::UnlockContainerItem> UnlockContainerItemMain{};
    static constexpr Main<&ZoPlayFabManager::ExecuteCloudScript> ExecuteCloudScriptMain{};
    static constexpr Main<&ZoPlayFabManager::GetCatalogItems> GetCatalogItemsMain{};
    static constexpr Main<&ZoPlayFabManager::GetStoreItems> GetStoreItemsMain{};
    static constexpr Main<&ZoPlayFabManager::AddUserVirtualCurrency> AddUserVirtualCurrencyMain{};
    static constexpr Main<&ZoPlayFabManager::SubtractUserVirtualCurrency> SubtractUserVirtualCurrencyMain{};
    static constexpr Main<&ZoPlayFabManager::GetTime> GetTimeMain{};

private:
    // The one way out for the requests of this class. It wraps the members into an object and
    // hands everything on, keeping no state of its own.
    void Call(const char* i_Name, std::vector<Json::Member> i_Request, OnResult ok, OnError fail);
    void Login(const char* i_Call, const char* i_Field, const std::string& i_Credential, bool i_CreateAccount,
               OnResult ok, OnError fail, const Json& i_Info);
    // i_Info names the member of the account info to patch. i_InfoId may be empty but not null,
    // since its first character is read. Both are kept as bare pointers until the answer comes, so
    // they have to be literals or live as long; the credential is copied.
    void Link(const char* i_Call, const char* i_Field, const std::string& i_Credential, bool i_ForceLink,
              const char* i_Info, const char* i_InfoId, OnResult ok, OnError fail);
    // i_Info is kept as a pointer until the answer, as in Link.
    void Unlink(const char* i_Call, const char* i_Field, const std::string& i_Credential, const char* i_Info,
                OnResult ok, OnError fail);
    // Only the first location counts, and SetCurrentUserCountryCode writes to the same place. It
    // relies on Json letting a missing member be read through, so that a payload without a profile
    // ends in something that is no object. The reference must not outlive a change of the payload.
    const Json& Location() const {
        return m_Payload["PlayerProfile"]["Locations"][0];
    }

    // The title id survives a restart, the player's id does not.
    std::string m_TitleId, m_CurrentUserPlayFabId;
    bool m_IsNewUser = false;
    // m_CurrentUserAccountInfo starts as the AccountInfo of the payload; links and unlinks are
    // then written to this member, so it is the one to ask about linked accounts.
    Json m_Payload, m_CurrentUserAccountInfo;
    // Emptied by Restart but not by ForgetClientCredentials, so after the latter it still shows
    // the last download.
    std::vector<ZoPlayFabPlayerSegment> m_PlayerSegments;
    std::vector<ZoPlayFabTitleNews> m_TitleNews;
};

} // namespace framework
