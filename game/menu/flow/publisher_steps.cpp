/*
 * Reports to the game services and the publisher that the player has reached the menu, and later
 * which windows he opens. TellPublisherOfLogin leads: it names the player, sends the load times,
 * tells the login if consent is given, and otherwise may ask for it and try again. What was
 * already told is remembered, so entering the menu again does not repeat it. At a restart the
 * player is reset and the recording ends.
 */
#include "game/menu/flow/publisher_steps.h"

#include "engine/files/files.h"
#include "framework/backend/account.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/common/load_times.h"
#include "game/player/application_context.h"
#include "game/player/user.h"
#include "game/publisher/acquisition.h"
#include "game/publisher/consent.h"
#include "game/publisher/game_services.h"
#include "game/publisher/outbox.h"
#include "game/publisher/properties.h"
#include "game/publisher/public_events.h"
#include "game/publisher/publisher.h"
#include "game/publisher/recording.h"
#include "game/publisher/tamblor.h"
#include "game/startup/benchmark.h"
#include "game/startup/restarter.h"

namespace game {

static void TellLoadTimes() {
    for (const LoadTimes::Time& time : LoadTimes::Take())
        (time.bDetail ? &Tamblor::SendLoadingInitDetailsEvent : &Tamblor::SendLoadingInitStepEvent)(time.step,
                                                                                                    time.seconds);
    // Taking the level puts -1 in its place, so a measurement is sent once. Level 0 is a valid
    // one; a negative number means that nothing was measured.
    if (const int level = std::exchange(Benchmark::s_MeasuredLevel, -1); level >= 0)
        Tamblor::SendQualitySettingsEvent(true, level);
}
// The last lines before a crash of the game are sent once, and stay beside the player's data.
static void TellCrash() {
    const std::string file = Files::Join(Files::persistentData(), "crash.txt"), told = file + ".told";
    std::string report;
    // The order matters. Without the service the file stays for another time, and it is moved
    // before it is sent: if the move fails nothing goes out, so the same report cannot be sent at
    // every start.
    if (!Publisher::Get("crashes") || !Files::Read(file, report) || !Files::Move(file, told)) return;
    Outbox::Send("crashes", Json::Object({{"method", "reportCrash"}, {"params", Json::Object({{"report", report}})}}));
}
// Once for each player and process. He sees the menu meanwhile: nobody waits for a service.
static void TellLogin() {
    const std::string& player = ApplicationContext::userMain()->playerPlayFabId();
    static std::string s_Told;
    // Consent is tested first, and without it s_Told stays as it was. A call before the yes
    // therefore does not use up the one that follows it. With consent the exchange stores the
    // player and gives back the one before; if they are equal, he has been told already.
    if (Publisher::GetConsent() != PublisherConsent::Given || std::exchange(s_Told, player) == player) return;
    TellCrash();
    PublicEvents::SendTrackingStatus();
    if (framework::ZoPlayFabManager::isNewUserMain())
        UserAcquisition::ReportRegistration("registration_method_default");
    UserAcquisition::ReportLogin();
    const std::string language(NameOf(framework::ApplicationLanguage::GetCurrentLanguage()));
    Tamblor::SendLanguageChangedEvent(language, language);
    if (auto* properties = PropertiesOfPlayer::instance()) properties->Refresh();
}

void TellPublisherOfLogin() {
    const User& user = *ApplicationContext::userMain();
    if (GameServices::ShouldConnect()) GameServices::instance()->Begin(user.playerPlayFabId());
    GameServices::Tell(PlayerAction::EnterMainMenu);
    // With no address nothing can be sent, so the gathered times are dropped and do not pile up
    // from match to match.
    if (!Publisher::HasAddress()) return LoadTimes::s_Times.clear();
    // The result is not needed: asking for the instance brings it to life, and OnCreated then
    // subscribes to the windows.
    OpenedWindows::instance();
    // Has to come before the sending below, so that the events belong to this player.
    Tamblor::SetPlayer(user.userId(), user.playerPlayFabId());
    TellLoadTimes(); // what came before his yes is nobody's business
    TellLogin();
    // Nothing left to ask: the login was dealt with in the line above, and the recording may
    // begin.
    if (!Publisher::MustAsk()) return Recording::BeginIfWanted();
    AskForConsent([begin = Clock::realtime()] {
        Tamblor::SendLoadingInitDetailsEvent(LoadTimes::c_Consent, Clock::realtime() - begin);
        // The second try, now that he has answered. TellLogin looks at the consent again, so after
        // a no it returns without telling anything.
        TellLogin();
    });
}

// The next player has his own number, and may not have allowed to be recorded.
[[maybe_unused]] static const bool s_bForgets = ApplicationUtils::AtRestart([] {
    Tamblor::SetPlayer(0, "");
    Recording::End();
    if (auto* services = GameServices::existing()) services->Restart();
});

// --- windows

static UiClickWindow WindowOf(std::string_view i_Class, std::string_view i_Left) {
    struct Window {
        std::string_view name, from; // the page that he has left for it; none: any
        UiClickWindow number;
    };
    // A row that names the page before must stand above the row for the same window without one,
    // or it would not be reached. UIContent_Aircraft after UIContent_TechTree gives
    // AircraftUpgradesFromPlanes, after any other page AircraftUpgradesFromHangar.
    static constexpr Window c_Windows[] = {
        // the first that fits
        {"UIContent_TechTree", "", UiClickWindow::PlanesFromHangar},
        {"UIContent_AircraftSelection", "", UiClickWindow::PlanesFromSlot},
        {"UIContent_Aircraft", "UIContent_TechTree", UiClickWindow::AircraftUpgradesFromPlanes},
        {"UIContent_Aircraft", "", UiClickWindow::AircraftUpgradesFromHangar},
        {"UIContent_Settings", "", UiClickWindow::Settings},
        {"UIContent_Help", "", UiClickWindow::Tutorials},
        {"UIContent_Inbox_News", "", UiClickWindow::News},
        {"UIContent_Tasks", "", UiClickWindow::Missions},
        {"UIContent_Leagues_Trophies", "", UiClickWindow::Leagues},
        {"UIContent_Leagues_Ranks", "", UiClickWindow::LeaguesMainA},
        {"UIContent_Leagues_Leaderboards_Main", "", UiClickWindow::LeaguesMainB},
        {"UIContent_Offers_Popup_Advanced", "", UiClickWindow::OfferPopup},
        {"UIContent_Matchmaking", "", UiClickWindow::BattleFromHangar},
        {"UIContent_Events", "", UiClickWindow::Events},
        {"UIContent_Squadrons_Info", "", UiClickWindow::Squadrons},
        {"UIContent_WheelOfFortune", "", UiClickWindow::WheelOfFortune},
        {"UIContent_Popup_RetentionCalendar", "", UiClickWindow::RetentionCalendar},
        {"UIContent_TradeShop", "", UiClickWindow::TradeShopPreview},
        {"UIContent_BattlePass", "", UiClickWindow::BattlePass}};
    for (const Window& window : c_Windows)
        if (window.name == i_Class && (window.from.empty() || window.from == i_Left)) return window.number;
    // A window that is not in the table gives None, for which Open sends nothing.
    return UiClickWindow::None;
}

void OpenedWindows::OnCreated() {
    QSingleton<OpenedWindows>::OnCreated();
    auto* manager = UIManager::instance();
    // Without a manager there is nothing to subscribe to, and no window is reported.
    if (!manager) return;
    manager->onContentDidAppearEvent().Subscribe(this, [this](UIContent* i_Window) {
        if (i_Window) Open(*i_Window);
    });
    manager->onContentWillDisappearEvent().Subscribe(this, [this](UIContent* i_Window) {
        if (!i_Window) return;
        // Keeps the latest window to go, with its frame. If several go in one frame, the last one
        // counts.
        m_Left = {Clock::frame, Classes::Find(typeid(*i_Window))->simple};
    });
}
void OpenedWindows::Open(const UIContent& i_Window) {
    // The page before counts just when it went in this very frame. If the tech tree goes in frame
    // 100 and the aircraft page appears in 100, he came from the tree; if it appears in 101, the
    // name is left empty and the general row fits.
    const std::string left = m_Left.frame == Clock::frame ? m_Left.name : ""; // else he has not come from there
    const UiClickWindow window = WindowOf(Classes::Find(typeid(i_Window))->simple, left);
    if (window != UiClickWindow::None) Tamblor::SendUiClickWindowEvent(window);
}

} // namespace game

template struct engine::Class<game::OpenedWindows>;
