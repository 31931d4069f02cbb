// The game's way to the backend's functions: one queue, one call at a time, never more than the backend wants within a
// while, and slower after failures. With each call ride the facts that every function wants to know.
//
//   ZoGamePlayFabManager::ExecuteCloudScriptMain("BuyItem", parameters, false, onSuccess, onFail, "hangar");
//   ZoGamePlayFabManager::CancelCloudScriptRequestMain("hangar");
#pragma once

#include "framework/backend/account.h"
#include "framework/backend/call_limits.h"
#include "framework/backend/statistics.h"

#include <deque>

namespace framework {

// Read once, in Initialize. SetCloudScriptRevision can later choose another revision in the
// manager without touching this asset.
class ZoGamePlayFabManagerConfig : public SettingsAsset {
public:
    ZoCloudScriptRevision m_CloudScriptRevision = ZoCloudScriptRevision::Live;
    int32_t m_CloudScriptSpecificRevision = 0;
    void Visit(Fields& v) override;
};

// One call on its way through the queue, shared by m_Pending, m_Current and the closures that wait
// for the answer, so it outlives a restart that drops it from the manager. A cancellation cannot
// be undone.
class ZoGamePlayFabCloudScriptExecutionRequest {
public:
    std::string m_FunctionName;
    Json m_Parameters; // an object or null; what rides along is added when the request is sent
    bool m_GeneratePlayStreamEvent = false;
    OnResult m_OnSuccess;
    OnError m_OnFail;
    // The context is the caller's own label, by which CancelCloudScriptRequest and IsSent find the
    // call. The group is written by ExecuteCloudScript from the limits, over anything set before.
    std::string m_Context, m_BackoffGroup;
    bool bSent = false; // the backend may have done it
    bool isCanceled() const { return m_Canceled; }
    // Only the mark: m_OnCanceled is raised by the manager, so a request canceled directly makes
    // no event.
    void Cancel() { m_Canceled = true; }
    // A request without a context matches nothing, not even an empty one, so it cannot be canceled
    // this way.
    bool CheckContext(const std::string& i_Context) const { return !m_Context.empty() && m_Context == i_Context; }

private:
    bool m_Canceled = false;
};

// Values that go with every call, in the order in which they were first set.
template <class V>
class SharedParameters {
public:
    // Without i_bOverrideExisting the first value stays: after Set("a", 1, true), a Set("a", 2,
    // false) still leaves 1. An empty key is ignored.
    void Set(const std::string& i_Key, V i_Value, bool i_bOverrideExisting) {
        if (i_Key.empty() || (!i_bOverrideExisting && m_Values.ContainsKey(i_Key))) return;
        m_Values.Set(i_Key, std::move(i_Value));
    }
    void Delete(const std::string& i_Key) { m_Values.Remove(i_Key); }
    V Get(const std::string& i_Key) const { return m_Values.GetValue(i_Key); }
    bool Has(const std::string& i_Key) const { return m_Values.ContainsKey(i_Key); }
    int count() const { return m_Values.count(); }
    void Clear() { m_Values.Clear(); }
    const std::vector<std::string>& keys() const { return m_Values.keys(); }

private:
    ZoDictionaryList<std::string, V> m_Values;
};

// Owns the stores of title data, player data and statistics, and the queue of calls. Its routine
// runs only while it is enabled, so nothing is sent at other times. The members ending in Main
// reach the same methods without an instance at hand.
class ZoGamePlayFabManager : public ZoSingleton<ZoGamePlayFabManager> {
public:
    using Request = std::shared_ptr<ZoGamePlayFabCloudScriptExecutionRequest>;
    using RealtimeParameter = std::function<Json()>; // asked when a call is sent; null sends nothing
    static constexpr const char *s_DefaultBackoffGroup = "Default",
                                *s_ZoGamePlayFabManagerConfigPath = "PlayFab/GamePlayFabManagerConfig";

    void Initialize();
    void Restart(); // nothing of this player stays but the persistent parameters
    bool initialized() const { return m_Initialized; }
    ZoGamePlayFabTitleData* titleData() const { return m_TitleData.get(); }
    ZoGamePlayFabPlayerData* playerData() const { return m_PlayerData.get(); }
    ZoGamePlayFabStatistics* statistics() const { return m_Statistics.get(); }

    // At most one of the two callbacks is called, and neither once the request was canceled or a
    // restart or disabling took it out of m_Current. A call that cannot be queued fails at once,
    // without an error object.
    void ExecuteCloudScript(const std::string& i_FunctionName, const Json& i_Parameters, bool i_GeneratePlayStreamEvent,
                            OnResult i_OnSuccess, OnError i_OnFail, const std::string& i_Context);
    void ExecuteCloudScript(Request i_Request);
    int CancelCloudScriptRequest(const std::string& i_Context);
    // Tells whether a cancellation may come too late. A canceled call still counts until its
    // answer is there, as the backend may be doing it.
    bool IsSent(const std::string& i_Context) const { // and not yet answered
        return m_Current && m_Current->bSent && !m_bCurrentAnswered && m_Current->CheckContext(i_Context);
    }
    // Written just before a call goes out. Old entries are dropped only when a later call is taken
    // up, so after a quiet time some older than the limit's window can still be here.
    struct HistoryEntry {
        std::string functionName;
        DateTime timestamp;
    };
    const std::deque<HistoryEntry>& cloudScriptHistory() const { return m_CloudScriptHistory; }
    // Raised after the parameters were added, so a listener sees m_Parameters as they are sent.
    // Success and failure are raised before the request's own callback runs.
    auto& onCloudScriptExecutionStartedEvent() { return m_OnStarted.port(); }
    auto& onCloudScriptExecutionFailedEvent() { return m_OnFailed.port(); }
    auto& onCloudScriptExecutionSucceededEvent() { return m_OnSucceeded.port(); }
    auto& onCloudScriptExecutionCanceledEvent() { return m_OnCanceled.port(); }

    void SetCloudScriptRevision(ZoCloudScriptRevision i_Revision, int32_t i_SpecificRevision);
    ZoCloudScriptRevision cloudScriptRevision() const { return m_CloudScriptRevision; }
    int32_t cloudScriptSpecificRevision() const { return m_CloudScriptSpecificRevision; }

    // Shared values end with a restart, persistent ones stay. A value of the same name in the call itself is replaced.
    void SetSharedParameter(const std::string& i_Key, const Json& i_Value, bool i_bOverrideExisting);
    // Takes away the plain shared value only; a realtime or persistent parameter of the same name
    // is still sent.
    void DeleteSharedParameter(const std::string& i_Key) { m_Shared.Delete(i_Key); }
    Json GetSharedParameter(const std::string& i_Key) const { return m_Shared.Get(i_Key); }
    void SetSharedRealtimeParameter(const std::string& i_Key, RealtimeParameter i_Value, bool i_bOverrideExisting);
    void SetSharedPersistentParameter(const std::string& i_Key, const Json& i_Value, bool i_bOverrideExisting);

    std::string forcedCustomId() const { return m_ForcedCustomId; }
    void SetForcedCustomId(const std::string& i_Id) { m_ForcedCustomId = i_Id; }
    void SetRandomCustomId(bool i_bRandom);
    std::string BuildCustomId() const; // the machine's id: the key to the account, never to be logged
    std::string userDisplayName() const { return m_UserDisplayName; }
    void SetUserDisplayName(const std::string& i_DisplayName, OnDone i_OnSuccess, OnError i_OnFail);

    static constexpr Main<&ZoGamePlayFabManager::Initialize> InitializeMain{};
    static constexpr Main<&ZoGamePlayFabManager::Restart> RestartMain{};
    static constexpr Main<&ZoGamePlayFabManager::initialized> initializedMain{};
    static constexpr Main<&ZoGamePlayFabManager::titleData> titleDataMain{};
    static constexpr Main<&ZoGamePlayFabManager::playerData> playerDataMain{};
    static constexpr Main<&ZoGamePlayFabManager::statistics> statisticsMain{};
    // Without an instance i_OnFail is called at once, as it is by a manager that is not
    // initialized, so the caller gets an answer in both cases.
    static void ExecuteCloudScriptMain(const std::string& i_FunctionName, const Json& i_Parameters,
                                       bool i_GeneratePlayStreamEvent, OnResult i_OnSuccess, OnError i_OnFail,
                                       const std::string& i_Context) {
        if (auto* self = instance())
            return self->ExecuteCloudScript(i_FunctionName, i_Parameters, i_GeneratePlayStreamEvent, i_OnSuccess,
                                            i_OnFail, i_Context);
        i_OnFail.CallWithoutError();
    }
    static constexpr Main<&ZoGamePlayFabManager::CancelCloudScriptRequest> CancelCloudScriptRequestMain{};
    static constexpr Main<&ZoGamePlayFabManager::IsSent> IsSentMain{};
    static constexpr Main<&ZoGamePlayFabManager::SetCloudScriptRevision> SetCloudScriptRevisionMain{};
    static constexpr Main<&ZoGamePlayFabManager::cloudScriptRevision> cloudScriptRevisionMain{};
    static constexpr Main<&ZoGamePlayFabManager::cloudScriptSpecificRevision> cloudScriptSpecificRevisionMain{};
    static constexpr Main<&ZoGamePlayFabManager::SetSharedParameter> SetSharedParameterMain{};
    static constexpr Main<&ZoGamePlayFabManager::GetSharedParameter> GetSharedParameterMain{};
    static constexpr Main<&ZoGamePlayFabManager::BuildCustomId> BuildCustomIdMain{};

protected:
    void OnEnabled() override;
    void OnUpdate() override;
    void OnDisabled() override;

private:
    struct BackoffGroup {
        int index = -1; // failures since the last success, less one
        float timer = 0;
    };
    // Lives in a shared pointer of the routine and both closures: an answer can arrive after the
    // routine was stopped, and must still find something to write to.
    struct Sent { // a call under way; its answer counts only while the request is the current one
        bool bFinished = false, bSuccess = false;
    };
    Routine ProcessCloudScriptRequests_Routine();
    int CountSent(TimeSpan i_Window) const;
    void StartProcessing();
    void StopProcessing();
    void AppendParameters(ZoGamePlayFabCloudScriptExecutionRequest& io_Request) const;
    void OnAnswer(Request i_Request, Sent& o_Sent, const Json& i_Result);
    void OnTransportError(Request i_Request, Sent& o_Sent, PlayFabErrorPtr i_Error);
    void Fail(const Request& i_Request, PlayFabErrorPtr i_Error);
    static PlayFabErrorPtr GetErrorFromLogs(const Json& i_Result, bool i_IsRecoverable);
    const ZoGameTDCloudScriptConfig* Config() const;

    // Stays true through a restart. Whatever queues a call or sets a parameter asks it first.
    bool m_Initialized = false;
    std::unique_ptr<ZoGamePlayFabTitleData> m_TitleData;
    std::unique_ptr<ZoGamePlayFabPlayerData> m_PlayerData;
    std::unique_ptr<ZoGamePlayFabStatistics> m_Statistics;
    // Canceled requests stay in here until their turn, so its size is not the number of calls
    // still to be made.
    std::deque<Request> m_Pending;
    Request m_Current;
    // True between an answer that was passed on and the routine's next step. In that span the call
    // counts neither as sent nor as one that can be canceled.
    bool m_bCurrentAnswered = false;
    RoutineHandle m_Routine;
    // By group name. A missing group is made on first use with no failures and no wait, so
    // clearing the map resets them all.
    std::map<std::string, BackoffGroup> m_BackoffGroups;
    std::deque<HistoryEntry> m_CloudScriptHistory;
    ZoCloudScriptRevision m_CloudScriptRevision = ZoCloudScriptRevision::Live;
    int32_t m_CloudScriptSpecificRevision = 0;
    SharedParameters<Json> m_Shared, m_Persistent;
    SharedParameters<RealtimeParameter> m_Realtime;
    std::string m_ForcedCustomId, m_UserDisplayName;
    bool m_RandomCustomId = false;
    int32_t m_RandomCustomIdIndex = 0;
    Event<const Request&> m_OnStarted, m_OnFailed, m_OnSucceeded, m_OnCanceled;
};

// Keeps no balance of its own: everything is passed on to ZoPlayFabEconomy, and a change by 0 is
// dropped on the way.
class ZoGamePlayFabEconomy : public ZoSingleton<ZoGamePlayFabEconomy> { // the balances, for the game's own code
public:
    void Initialize() { m_Initialized = true; }
    bool initialized() const { return m_Initialized; }
    void RefreshInventory(OnDone i_OnSuccess, OnError i_OnFail);
    bool CanSpend(const std::string& i_CurrencyCode, int32_t i_Amount) const;
    void AddCurrency(const std::string& i_CurrencyCode, int32_t i_Amount);
    void SubtractCurrency(const std::string& i_CurrencyCode, int32_t i_Amount);
    static constexpr Main<&ZoGamePlayFabEconomy::Initialize> InitializeMain{};
    static constexpr Main<&ZoGamePlayFabEconomy::initialized> initializedMain{};
    static constexpr Main<&ZoGamePlayFabEconomy::RefreshInventory> RefreshInventoryMain{};
    static constexpr Main<&ZoGamePlayFabEconomy::CanSpend> CanSpendMain{};
    static constexpr Main<&ZoGamePlayFabEconomy::AddCurrency> AddCurrencyMain{};
    static constexpr Main<&ZoGamePlayFabEconomy::SubtractCurrency> SubtractCurrencyMain{};

private:
    // Until it is set, CanSpend answers no and changes of the balances are dropped;
    // RefreshInventory does not ask it.
    bool m_Initialized = false;
};

} // namespace framework
