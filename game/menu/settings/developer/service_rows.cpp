// The services around the game that nothing in it calls yet, each with a button to try it. Where they have no address they stay
// silent (client --publisher FILE).
#include "engine/services/services.h"
#include "game/menu/settings/developer/developer_screen.h"
#include "game/player/application_context.h"
#include "game/player/statistics.h"
#include "game/publisher/acquisition.h"
#include "game/publisher/advertising_id.h"
#include "game/publisher/attribution_names.h"
#include "game/publisher/cross_promotion.h"
#include "game/publisher/event_pile.h"
#include "game/publisher/tamblor.h"

namespace game::ServiceRows {

// Builds buttons for the "developer_files" tab, each of which runs one small function that calls a
// service outside the game. The function is a template argument of ButtonRow, so the lambda behind
// the button can call it without capturing anything. The functions take no input and use what
// belongs to the current player, such as his user id or level.
template <void (*Do)()>
static constexpr Setting ButtonRow(const char* i_Name) {
    return {.name = i_Name, .selected = [] { return std::string("Try"); }, .choose = [](const std::string&) { Do(); }};
}
// Whether the desktop took the message is known only in the callback, and it goes to the log and
// not to the page.
static void ShowMessage() {
    Services::Get<LocalNotifications>().Show("test", "A message", "This is for test purposes.", [](bool i_bShown) {
        Log::Info("[Notifications] The desktop {}", i_bShown ? "shows it" : "shows no messages");
    });
}
// Without an instance of CrossPromotion the button does nothing.
static void ShowPromotion() {
    if (auto* promotion = CrossPromotion::instance()) promotion->Show("Another game");
}
static void TellAdvertisingId() {
    AdvertisingId::Track(std::to_string(Tamblor::UserId()));
}
// Reports the level the player has now, so pressing again reports the same level once more.
static void CountLevel() {
    UserAcquisition::Report(AttributionNames::LevelUp(ApplicationContext::userMain()->statistics().Level()));
}

static constexpr const char* c_Tab = "developer_files";
static const SettingsRow s_Message(c_Tab, ButtonRow<&ShowMessage>("Message on the desktop"), 10),
    s_Promotion(c_Tab, ButtonRow<&ShowPromotion>("Icon of another game"), 11),
    s_Advertising(c_Tab, ButtonRow<&TellAdvertisingId>("Advertising number"), 12),
    s_Level(c_Tab, ButtonRow<&CountLevel>("Count this level"), 13),
    s_Login(c_Tab, ButtonRow<&CountLogin>("Count this login"), 14);

} // namespace game::ServiceRows
