/*
 * Builds tracking events as JSON messages and hands them to the outbox. Each public Send method
 * adds its own columns to a row that the shared Send has begun with player, table and time. The
 * player's two ids are state of this file: events made before they are known carry 0 and an empty
 * text. SetPlayer fills these gaps in the waiting messages and only then lets the outbox begin.
 */
#include "game/publisher/tamblor.h"

#include "engine/services/device.h"
#include "engine/text/date_time.h"
#include "framework/runtime/localization.h"
#include "game/common/game_time.h"
#include "game/economy/hangar/aircraft_currencies.h"
#include "game/economy/hangar/tiers.h"
#include "game/player/application_context.h"
#include "game/player/statistics.h"
#include "game/player/user.h"
#include "game/publisher/outbox.h"
#include "game/publisher/publisher.h"
#include "game/userdata/hangar/aircraft.h"

#include <cmath>

namespace game {

// Searches the columns one by one, which keeps them in the order in which they were first set. An
// empty name is ignored.
void TamblorEventOperation::SetColumn(const std::string& i_Name, Json i_Value) {
    if (i_Name.empty()) return;
    for (auto& [name, value] : m_Columns)
        if (name == i_Name) {
            value = std::move(i_Value);
            return;
        }
    m_Columns.emplace_back(i_Name, std::move(i_Value));
}
// A column step_index of 3 becomes {"n": "step_index", "v": 3} in the array "col", beside the
// operation, the schema and the table.
Json TamblorEventOperation::ToJson(const std::string& i_Schema) const {
    Json columns = Json::Array();
    for (const auto& [name, value] : m_Columns) columns.Append(Json::Object({{"n", name}, {"v", value}}));
    return Json::Object({{"op", m_Operation}, {"sch", i_Schema}, {"tbl", m_Table}, {"col", columns}});
}

static constexpr const char* c_Service = "tracking";
static int64_t s_UserId = 0; // 0: not known yet
static std::string s_PlayFabId;

// Events that were made before the player was known are his.
static bool NameTheirPlayer(Json& io_Message) {
    // Only ids of 0 or less and empty PlayFab ids are filled in, so an event that already names a
    // player keeps him when another one logs in. The result tells whether the message was changed.
    bool bChanged = false;
    const Json& params = io_Message["params"]; // a public event has him among its columns
    for (Json row : {params, params["columns"]})
        if (row.Has("player_id") && row["player_id"].AsInt64() <= 0) {
            row.Set("player_id", s_UserId);
            bChanged = true;
        }
    for (const Json& operation : io_Message["params"]["event"].elements())
        for (Json column : operation["col"].elements()) { // which is shared with the message
            const std::string& name = column["n"].AsText();
            if (name == "player_id" && column["v"].AsInt64() <= 0) {
                column.Set("v", s_UserId);
                bChanged = true;
            } else if (name == "playfab_id" && column["v"].AsText().empty()) {
                column.Set("v", s_PlayFabId);
                bChanged = true;
            }
        }
    return bChanged;
}
void Tamblor::SetPlayer(int64_t i_UserId, const std::string& i_PlayFabId) {
    // A negative id counts as not known. With either id missing the outbox is told to wait, so -5
    // has the same effect as 0.
    s_UserId = std::max<int64_t>(i_UserId, 0);
    s_PlayFabId = i_PlayFabId;
    if (s_UserId == 0 || s_PlayFabId.empty()) return Outbox::Wait();
    // Has to come before Begin, or waiting events could leave with player 0.
    Outbox::ChangeEach(&NameTheirPlayer);
    Outbox::Begin();
}

int64_t Tamblor::UserId() {
    return s_UserId;
}

// Makes one message of two operations: the player's own row first, then the event's row, both with
// the same player_id. i_AddColumns runs at once, inside this call, so the lambdas may capture
// their arguments by reference. It runs after the common columns are set; a column that it names
// again would replace the common value in its place.
template <class F>
static void Send(const char* i_Table, F i_AddColumns) {
    const PublisherEnvironment* service = Publisher::Get(c_Service);
    // Without an environment for the service the event is dropped, not queued, and i_AddColumns
    // does not run.
    if (!service) return;
    TamblorEventOperation player("ensure", "playfab_player");
    player.SetColumn("player_id", s_UserId);
    player.SetColumn("playfab_id", s_PlayFabId);
    TamblorEventOperation row("insert", i_Table);
    row.SetColumn("player_id", s_UserId);
    row.SetColumn("event_type", i_Table);
    // Whole seconds, rounded, taken when the event is made. Time spent waiting in the outbox does
    // not shift it.
    row.SetColumn("ts", int64_t(std::nearbyint((DateTime::UtcNow() - DateTime::Epoch()).totalSeconds())));
    i_AddColumns(row);
    const std::string& app = service->appName;
    Outbox::Send(
        c_Service,
        Json::Object(
            {{"method", "trackEvent"},
             {"params", Json::Object({{"app", app}, {"event", Json::Array({player.ToJson(app), row.ToJson(app)})}})}}));
}
// 1.2346 seconds give 1235, and a negative time gives 0. The clamp comes before the cast because
// 2e9 still fits into int32_t: 3000000 seconds would be 3e9 milliseconds and become 2000000000.
static int32_t Milliseconds(double i_Seconds) {
    return int32_t(std::clamp(std::nearbyint(i_Seconds * 1000), 0., 2e9));
}

void Tamblor::SendUiClickWindowEvent(UiClickWindow i_Window) {
    Send("ui_click_window_event", [&](TamblorEventOperation& o_Row) {
        PlayerState& p = LivePlayer();
        const auto& owned = p.Get<PUD_OwnedAircraftsInfo>();
        std::string last;
        // Runs to the end to keep the id of the last aircraft in the list's own order; with no
        // aircraft the text stays empty.
        for (const auto aircraft : owned) last = aircraft->id;
        o_Row.SetColumn("premium_currency", p.Balance(Currency::Gold));
        o_Row.SetColumn("research_points", p.Balance(Currency::Silver));
        o_Row.SetColumn("keys", 0);
        o_Row.SetColumn("tokens_balance", AircraftCurrencyUtility::GetTokens());
        // These columns are sent as a constant 0, like keys above and the two false connection
        // flags below; no state of the player stands behind them.
        for (const char* unused : {"pc_delta", "rs_delta", "keys_delta", "tokens_delta"}) o_Row.SetColumn(unused, 0);
        o_Row.SetColumn("last_unlocked_plane_id", last);
        o_Row.SetColumn("highest_unlocked_tier", AircraftTierUtility::GetHighestUnlockedTier());
        o_Row.SetColumn("number_owned_aircrafts", ApplicationContext::userMain()->GetOwnedAircraftsCount());
        o_Row.SetColumn("rank", ApplicationContext::userMain()->statistics().Level());
        o_Row.SetColumn("fb_connected", false);
        o_Row.SetColumn("google_connected", false);
        o_Row.SetColumn("ui_click_window_id", int32_t(i_Window));
    });
}
// The two loading events differ only in their table and in which steps they let through.
static void SendLoading(const char* i_Table, int i_Step, double i_Seconds) {
    Send(i_Table, [&](TamblorEventOperation& o_Row) {
        o_Row.SetColumn("app_version", Device::applicationVersion());
        o_Row.SetColumn("step_index", i_Step);
        o_Row.SetColumn("time_ms", Milliseconds(i_Seconds));
    });
}
void Tamblor::SendLoadingInitStepEvent(int i_Step, double i_Seconds) {
    SendLoading("loading_init_step_event", i_Step, i_Seconds);
}
void Tamblor::SendLoadingInitDetailsEvent(int i_Step, double i_Seconds) {
    // Negative steps end here, while SendLoadingInitStepEvent passes them on, as its step -1 has a
    // meaning.
    if (i_Step >= 0) SendLoading("loading_init_details_event", i_Step, i_Seconds);
}
void Tamblor::SendPingEstimationEvent(int i_Ping, TrackedConnection i_Connection, bool i_bAllowedOnline) {
    // A negative ping or a missing connection sends nothing. As None is gone after this, use_wifi
    // being false below stands for Cellular.
    if (i_Ping < 0 || i_Connection == TrackedConnection::None) return;
    Send("ping_estimation_event", [&](TamblorEventOperation& o_Row) {
        o_Row.SetColumn("estimated_ping", i_Ping);
        o_Row.SetColumn("use_wifi", i_Connection == TrackedConnection::WiFi);
        o_Row.SetColumn("endpoint", "deprecated");
        o_Row.SetColumn("allowed_online", i_bAllowedOnline);
    });
}
void Tamblor::SendQualitySettingsEvent(bool i_bBenchmark, int i_Level) {
    // A negative level sends no event; level 0 is sent.
    if (i_Level < 0) return;
    Send("quality_settings_event", [&](TamblorEventOperation& o_Row) {
        o_Row.SetColumn("app_version", Device::applicationVersion());
        o_Row.SetColumn("benchmark", i_bBenchmark);
        o_Row.SetColumn("quality_level", i_Level);
    });
}
void Tamblor::SendLanguageChangedEvent(const std::string& i_Language, const std::string& i_Before) {
    Send("language_changed_event", [&](TamblorEventOperation& o_Row) {
        o_Row.SetColumn("language", i_Language);
        o_Row.SetColumn("prev_language", i_Before);
        // The two languages above are the caller's texts, while this one and the next are looked
        // up as the event is made and sent by their enum names.
        o_Row.SetColumn("original_language", std::string(NameOf(ApplicationLanguage::GetOriginalLanguage())));
        o_Row.SetColumn("system_language", std::string(NameOf(ApplicationLanguage::GetSystemLanguage())));
        o_Row.SetColumn("device_id", ""); // the service need not know the machine
    });
}

} // namespace game
