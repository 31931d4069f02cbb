/*
 * Keeps what the backend told about the logged-in player and sends the requests that change it.
 * Each request goes through Call to PlayFabClient. Where an answer touches the kept facts, the
 * caller's ok is wrapped: the facts are updated first, so the caller already sees them when ok
 * runs. Login fills the payload and the account info, Link and Unlink patch the account info, and
 * ForgetClientCredentials empties both. A failure goes straight to the caller's fail and changes
 * nothing here.
 */
#include "framework/backend/account.h"

#include "engine/objects/fields.h"
#include "engine/services/device.h"
#include "framework/backend/document_values.h"

namespace framework {

void ZoPlayFabManagerConfig::Entry::Visit(Fields& v) {
    v("name", configName);
    v("titleId", titleId);
}
void ZoPlayFabManagerConfig::Visit(Fields& v) {
    v("entries", m_Entries);
}
// The comparison is exact and the first match wins. The -1 for an unknown name is turned into null
// by GetEntryByIndex.
int ZoPlayFabManagerConfig::FindEntryIndexByName(std::string_view i_Name) const {
    for (int i = 0; i < entryCount(); ++i)
        if (m_Entries[size_t(i)].configName == i_Name) return i;
    return -1;
}

ZoPlayFabTitleNews ZoPlayFabTitleNews::BuildFromJson(const Json& j) {
    return {j["NewsId"].AsText(), j["Title"].AsText(), j["Body"].AsText(),
            ZoPlayFabUtils::ReadDate(j, "Timestamp", true)};
}

void ZoPlayFabManager::Initialize(const std::string& i_ConfigName) {
    auto config = Assets::Load<ZoPlayFabManagerConfig>(s_PlayFabManagerConfigPath);
    // A config that does not load, or has no entry of this name, leaves m_TitleId as it was, and
    // that value still goes to the client below.
    if (const auto* entry = config ? config->GetEntryByName(i_ConfigName) : nullptr) m_TitleId = entry->titleId;
    PlayFabClient::titleId = m_TitleId;
}
void ZoPlayFabManager::Restart() {
    // Calls are stopped before the facts are cleared, so that a late answer cannot fill them
    // again.
    PlayFabClient::AbortAll();
    m_PlayerSegments.clear();
    m_TitleNews.clear();
    ForgetClientCredentials();
}
// Ends the login and drops what came with it. The title id, the segments and the news stay;
// Restart clears the latter two itself.
void ZoPlayFabManager::ForgetClientCredentials() {
    PlayFabClient::ForgetAllCredentials();
    m_CurrentUserPlayFabId.clear();
    m_IsNewUser = false;
    m_Payload = m_CurrentUserAccountInfo = {};
}
DateTime ZoPlayFabManager::currentUserLastLogin() const {
    return ZoPlayFabUtils::ReadDate(m_Payload["PlayerProfile"], "LastLogin", true);
}
// Changes only the local copy of the profile; nothing is sent. Whatever is missing on the way is
// created: with an empty payload, "DE" gives
// {"PlayerProfile":{"Locations":[{"CountryCode":"DE"}]}}. Other fields of the first location, such
// as the latitude, are kept, but the new array holds just this one location.
void ZoPlayFabManager::SetCurrentUserCountryCode(const std::string& i_Code) {
    Json location = bCurrentUserHasLocation() ? Location().Clone() : Json::Object();
    location.Set("CountryCode", i_Code);
    Json profile = m_Payload["PlayerProfile"].IsObject() ? m_Payload["PlayerProfile"].Clone() : Json::Object();
    profile.Set("Locations", Json::Array({location}));
    if (!m_Payload.IsObject()) m_Payload = Json::Object();
    m_Payload.Set("PlayerProfile", profile);
}

// Answers from the last downloaded list, so it is false for every id until GetPlayerSegments has
// been answered.
bool ZoPlayFabManager::IsInSegmentById(const std::string& i_SegmentId) const {
    return std::any_of(m_PlayerSegments.begin(), m_PlayerSegments.end(),
                       [&](const auto& s) { return s.segmentId == i_SegmentId; });
}
bool ZoPlayFabManager::IsInSegmentByName(const std::string& i_SegmentName) const {
    return std::any_of(m_PlayerSegments.begin(), m_PlayerSegments.end(),
                       [&](const auto& s) { return s.segmentName == i_SegmentName; });
}

void ZoPlayFabManager::Call(const char* i_Name, std::vector<Json::Member> i_Request, OnResult ok, OnError fail) {
    PlayFabClient::Call(i_Name, Json::Object(std::move(i_Request)), std::move(ok), std::move(fail));
}

static Json Tags() {
    return Json::Object({{"appVersion", Device::applicationVersion()}});
}
// The common path of all kinds of login: i_Call is the backend's call and i_Field the member that
// carries the credential. A null i_Info leaves InfoRequestParameters out.
void ZoPlayFabManager::Login(const char* i_Call, const char* i_Field, const std::string& i_Credential,
                             bool i_CreateAccount, OnResult ok, OnError fail, const Json& i_Info) {
    std::vector<Json::Member> request{
        {i_Field, i_Credential}, {"CreateAccount", i_CreateAccount}, {"CustomTags", Tags()}};
    if (!i_Info.IsNull()) request.emplace_back("InfoRequestParameters", i_Info);
    Call(
        i_Call, std::move(request),
        [this, ok](const Json& i_Result) {
            // The client takes the login before ok runs, so the caller can send calls that need it
            // from there.
            PlayFabClient::TakeLogin(i_Result);
            m_CurrentUserPlayFabId = i_Result["PlayFabId"].AsText();
            m_IsNewUser = i_Result["NewlyCreated"].AsBool();
            // Assigned whether or not the answer has a payload, so facts of an earlier login do
            // not linger.
            m_Payload = i_Result["InfoResultPayload"];
            m_CurrentUserAccountInfo = m_Payload["AccountInfo"];
            if (ok) ok(i_Result);
        },
        std::move(fail));
}
// What the game asks the account info for is which accounts are linked: it is kept right without another download.
void ZoPlayFabManager::Link(const char* i_Call, const char* i_Field, const std::string& i_Credential, bool i_ForceLink,
                            const char* i_Info, const char* i_InfoId, OnResult ok, OnError fail) {
    Call(
        i_Call, {{i_Field, i_Credential}, {"ForceLink", i_ForceLink}, {"CustomTags", Tags()}},
        [=, this](const Json& i_Result) {
            // Without account info from a login there is nothing to patch, and no partial record
            // is made up. With a name in i_InfoId the credential is noted: linking custom id "c"
            // sets CustomIdInfo to {"CustomId":"c"}. With an empty name an empty object just marks
            // the link as there.
            if (m_CurrentUserAccountInfo.IsObject())
                m_CurrentUserAccountInfo.Set(i_Info,
                                             *i_InfoId ? Json::Object({{i_InfoId, i_Credential}}) : Json::Object());
            if (ok) ok(i_Result);
        },
        std::move(fail));
}
void ZoPlayFabManager::Unlink(const char* i_Call, const char* i_Field, const std::string& i_Credential,
                              const char* i_Info, OnResult ok, OnError fail) {
    std::vector<Json::Member> request{{"CustomTags", Tags()}};
    // Without a credential the field is left out, so the backend is not asked to look for an empty
    // id.
    if (!i_Credential.empty()) request.emplace_back(i_Field, i_Credential);
    Call(
        i_Call, std::move(request),
        [=, this](const Json& i_Result) {
            // The whole entry goes, whichever credential was named in the request.
            m_CurrentUserAccountInfo.Remove(i_Info);
            if (ok) ok(i_Result);
        },
        std::move(fail));
}

void ZoPlayFabManager::DownloadTitleNews(int32_t i_MaxNews, OnResult ok, OnError fail) {
    Call(
        "GetTitleNews", {{"Count", i_MaxNews}},
        [this, ok](const Json& i_Result) {
            // The old list stays until the answer is here, then goes as a whole, together with
            // items put in by AddTitleNews. Pointers from GetTitleNews end with it.
            m_TitleNews.clear();
            for (const Json& item : i_Result["News"].elements())
                if (item.IsObject()) m_TitleNews.push_back(ZoPlayFabTitleNews::BuildFromJson(item));
            if (ok) ok(i_Result);
        },
        std::move(fail));
}
void ZoPlayFabManager::GetPlayerSegments(OnResult ok, OnError fail) {
    Call(
        "GetPlayerSegments", {},
        [this, ok](const Json& i_Result) {
            // Replaced as a whole on success; after a failure the older segments remain.
            m_PlayerSegments.clear();
            for (const Json& item : i_Result["Segments"].elements())
                if (item.IsObject()) m_PlayerSegments.push_back({item["Id"].AsText(), item["Name"].AsText()});
            if (ok) ok(i_Result);
        },
        std::move(fail));
}
void ZoPlayFabManager::PurchaseItem(const std::string& i_ItemId, const std::string& i_VirtualCurrency, int32_t i_Price,
                                    const std::string& i_CatalogVersion, const std::string& i_StoreId, OnResult ok,
                                    OnError fail) {
    std::vector<Json::Member> request{{"ItemId", i_ItemId},
                                      {"VirtualCurrency", i_VirtualCurrency},
                                      {"Price", i_Price},
                                      {"CatalogVersion", i_CatalogVersion}};
    // The store is optional and left out when empty, while the catalog version is sent even then.
    if (!i_StoreId.empty()) request.emplace_back("StoreId", i_StoreId);
    Call("PurchaseItem", std::move(request), std::move(ok), std::move(fail));
}
void ZoPlayFabManager::ExecuteCloudScript(const std::string& i_FunctionName, const Json& i_Parameters,
                                          bool i_GeneratePlayStreamEvent, ZoCloudScriptRevision i_CloudScriptRevision,
                                          int32_t i_SpecificRevision, OnResult ok, OnError fail) {
    std::vector<Json::Member> request{{"FunctionName", i_FunctionName},
                                      {"FunctionParameter", i_Parameters},
                                      {"GeneratePlayStreamEvent", i_GeneratePlayStreamEvent},
                                      {"SpecificRevision", i_SpecificRevision}};
    // A value outside the enum, for example one cast from a number, sends no RevisionSelection.
    // The check relies on Live and Specific being the lowest and highest values, so a new
    // enumerator must lie between them or widen it. SpecificRevision is sent in every case.
    if (i_CloudScriptRevision >= ZoCloudScriptRevision::Live &&
        i_CloudScriptRevision <= ZoCloudScriptRevision::Specific)
        request.emplace_back("RevisionSelection", NameOf(i_CloudScriptRevision));
    Call("ExecuteCloudScript", std::move(request), std::move(ok), std::move(fail));
}

} // namespace framework

template struct engine::Class<framework::ZoPlayFabManagerConfig>;
