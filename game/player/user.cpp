/*
 * Keeps together what belongs to the player and feeds it with what the backend says. The login
 * comes in through InitPlayerDataAndStatistics; later answers come in through the static parts at
 * the end, each of which pairs a key with the code that takes its value. They all work on the one
 * user of ApplicationContext. Restart empties the same objects in place, after which a login can
 * fill them again.
 */
#include "game/player/user.h"

#include "framework/backend/balances.h"
#include "framework/backend/function_queue.h"
#include "game/economy/features.h"
#include "game/player/activities.h"
#include "game/player/application_context.h"
#include "game/player/daily_tasks.h"
#include "game/player/debug_data.h"
#include "game/player/game_mode_local.h"
#include "game/player/hangar.h"
#include "game/player/notifications.h"
#include "game/player/novelties.h"
#include "game/player/pending_rewards.h"
#include "game/player/session_data.h"
#include "game/player/squadron_local.h"
#include "game/player/statistics.h"
#include "game/results/extra_result.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/profile/daily_tasks.h"

namespace game {

// Defined here and not in the header, so that those who include the header need not know all these
// classes. The accessors hand out references into this one object, which stays the same for the
// life of the user.
struct User::Parts {
    data::Hangar hangar;
    data::Statistics statistics;
    PendingRewards pendingRewards;
    DailyTasks dailyTasks;
    Activities activities;
    BeNotifications beNotifications;
    SessionData sessionData;
    GameModeLocal gameModeLocal;
    SquadronLocal squadron;
};

User::User() : m_Parts(std::make_unique<Parts>()) {}
// Has to stand here, after Parts is complete: a unique_ptr cannot delete a type that is merely
// declared, so defaulting it in the header would not compile.
User::~User() = default;
data::Hangar& User::hangar() {
    return m_Parts->hangar;
}
data::Statistics& User::statistics() {
    return m_Parts->statistics;
}
PendingRewards& User::pendingRewards() {
    return m_Parts->pendingRewards;
}
DailyTasks& User::dailyTasks() {
    return m_Parts->dailyTasks;
}
Activities& User::activities() {
    return m_Parts->activities;
}
BeNotifications& User::beNotifications() {
    return m_Parts->beNotifications;
}
SessionData& User::sessionData() {
    return m_Parts->sessionData;
}
GameModeLocal& User::gameModeLocal() {
    return m_Parts->gameModeLocal;
}
SquadronLocal& User::squadron() {
    return m_Parts->squadron;
}

// The guest name is made up on each call and not stored, so UserChangedName() stays false for it.
// Before the login there is no id to build on, and the answer is plain "Guest".
std::string User::PlayerName() const {
    if (!m_PlayerName.empty()) return m_PlayerName;
    std::string id = ZoPlayFabManager::instance() && PlayFabClient::IsClientLoggedIn()
                         ? ZoPlayFabManager::instance()->currentUserPlayFabId()
                         : "";
    return id.empty() ? "Guest" : "Guest-" + ToUpper(QStringFunctionLibrary::Truncate(id, 8));
}
// Raises the event even when the name is the same as before. InitProfileName sets the same field
// without telling anyone.
void User::SetPlayerName(std::string i_Name) {
    m_PlayerName = std::move(i_Name);
    m_OnPlayerNameChangedEvent.Raise();
}

// An empty id gives null at once; otherwise the suffix alone would be looked up as if it were a
// document. Callers have to check for null.
PUD_AircraftDepot* User::GetAircraftDepot(const std::string& i_AircraftId) {
    return i_AircraftId.empty()
               ? nullptr
               : GamePlayFab::Find<PUD_AircraftDepot>(ZoName(i_AircraftId + PUD_AircraftDepot::DATA_SUFFIX_DEPOT));
}
PUD_AircraftEquip* User::GetAircraftEquip(const std::string& i_AircraftId) {
    return i_AircraftId.empty()
               ? nullptr
               : GamePlayFab::Find<PUD_AircraftEquip>(ZoName(i_AircraftId + PUD_AircraftEquip::DATA_SUFFIX_EQUIP));
}

void User::InitPlayerDataAndStatistics(const Json& i_PlayerData, const Json& i_Statistics) {
    for (const auto& aircraft : *GamePlayFab::Get<PTD_AircraftsPurchase>()) { // those that are there already stay
        ZoGamePlayFabPlayerDataHandle::AddEntry<PUD_AircraftDepot>(aircraft->id + PUD_AircraftDepot::DATA_SUFFIX_DEPOT);
        ZoGamePlayFabPlayerDataHandle::AddEntry<PUD_AircraftEquip>(aircraft->id + PUD_AircraftEquip::DATA_SUFFIX_EQUIP);
    }
    // A null Json leaves what is there untouched, for the data and the statistics each on its own.
    if (auto* data = CurrentPlayerData(); data && !i_PlayerData.IsNull()) data->ParseData(i_PlayerData);
    if (auto* statistics = ZoGamePlayFabManager::statisticsMain(); statistics && !i_Statistics.IsNull())
        statistics->ParseStatisticData(i_Statistics);
    m_Parts->hangar.CacheData();
    Novelties::FindSinceLastTime();
    // Has to follow the parsing of the statistics. Aligned earlier, the marks would still stand at
    // 0 after a restart, and all the experience the login brought would look like growth and a new
    // level.
    m_Parts->statistics.AlignPreviousExp();
    m_Parts->dailyTasks.AlignDailyTasks();
}

// Without player data nothing is taken and no event is raised.
void User::TakeDocuments(const Json& i_Documents) {
    auto* data = CurrentPlayerData();
    if (!data) return;
    data->Renew(i_Documents);
    // The tasks are dealt again just when the answer carries their document; other answers leave
    // them alone.
    if (i_Documents.Has(PUD_DailyTasks::c_Key)) {
        // A copy, so the list stays the same during the update even if the document changes
        // meanwhile.
        const DailyTaskList dealt = *GamePlayFab::Get<PUD_DailyTasks>();
        m_Parts->dailyTasks.UpdateDailyTasks(dealt);
    }
    m_Parts->beNotifications.MakeAgain(); // what the player chose while the answer was on its way
    // Comes last, so that listeners find documents, tasks and notifications already brought up to
    // date.
    m_OnDocumentsTakenEvent.Raise();
}

// With five aircraft owned and one of them gone from the purchase table the count is 4.
// IsOwnedAircraft does not ask that table and still says true for the fifth.
int User::GetOwnedAircraftsCount() const {
    int count = 0; // a host may have taken some out of the game
    for (const auto& owned : *GamePlayFab::Get<PUD_OwnedAircraftsInfo>())
        count += GamePlayFab::Get<PTD_AircraftsPurchase>()->GetEntryById(owned->id) != nullptr;
    return count;
}
bool User::IsOwnedAircraft(const std::string& i_AircraftId) const {
    return GamePlayFab::Get<PUD_OwnedAircraftsInfo>()->GetById(i_AircraftId) != nullptr;
}

void User::SetHasFerrowActions(bool i_bHas) {
    // Setting the same value again tells nobody, so answers that repeat the part do not repeat the
    // event.
    if (m_bHasFerrowActions == i_bHas) return;
    m_bHasFerrowActions = i_bHas;
    m_OnHasFerrowActionsChangedEvent.Raise(i_bHas);
}
void User::Restart() {
    // Not reset below: whoever remembered an earlier number can tell that a restart came between.
    ++m_NumRestarts;
    FeaturesFlagsUtility::ForgetOpened();
    m_Parts->gameModeLocal.Restart();
    m_Parts->hangar.Restart();
    m_Parts->statistics.Restart();
    m_Parts->pendingRewards.Clear();
    m_Parts->dailyTasks.Restart();
    m_Parts->activities.Restart();
    m_ForcedCollectTimestamps.clear();
    m_PlayerName.clear();
    m_PlayerPlayFabId.clear();
    m_UserId = 0;
    DiscardCurrencies();
    // Back to none, as before a login. If the old count stayed, the next call would claim changes
    // that the emptied game no longer has, and the answer would leave them out.
    m_ChangesHeard = {};
    // Set directly and not through SetHasFerrowActions, so the restart itself raises no event.
    m_bHasFerrowActions = false;
    m_Parts->beNotifications.Restart();
    m_Parts->sessionData.Restart();
    m_Parts->squadron.Restart();
    DebugData::Get().Restart();
    m_OnHasFerrowActionsChangedEvent = {};
}

// These objects are built before main() runs, so each lambda looks up the user when it is called
// and not when it is registered.
static const ExtraResultPart s_Currencies("currencies", [](const Json& i_Part) {
    const auto balances = FromJson<Currencies>(i_Part);
    ApplicationContext::userMain()->UpdateCurrencies(balances);
    for (const Currency::Kind each : Currency::c_Balances) {
        const char* code = Currency::BalanceCode(each);
        const ReportedBalance* balance = balances.GetCurrencyById(Currency(each).rewardId());
        // A currency the answer does not name keeps its balance, and an equal amount is not set
        // again: with 500 held, a reported 450 is written and a reported 500 is not.
        if (balance && balance->amount != ZoPlayFabEconomy::GetCurrencyMain(code))
            ZoPlayFabEconomy::SetLocalCurrencyMain(code, balance->amount);
    }
});
// Parses and no more: growth of experience is told separately, by TellGrowth.
static const ExtraResultPart s_Statistics("statistics", [](const Json& i_Part) {
    if (auto* statistics = ZoGamePlayFabManager::statisticsMain()) statistics->ParseStatisticData(i_Part);
});
static const ExtraResultPart s_Documents("documents", [](const Json& i_Part) {
    ApplicationContext::userMain()->TakeDocuments(i_Part);
});
static const ExtraResultPart s_Changes("changes", [](const Json& i_Part) {
    ApplicationContext::userMain()->SetChangesHeard(i_Part.AsInt64());
});
// The content is ignored, as the presence of the key is the message. This part can switch the flag
// on but not off.
static const ExtraResultPart s_FerrowActions("FERROW_ACTIONS", [](const Json&) {
    ApplicationContext::userMain()->SetHasFerrowActions(true);
});

} // namespace game
