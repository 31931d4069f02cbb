/*
 * Loads the hangar scene and then makes the screens, while the bar of the login page moves on. The
 * hangar fills the bar's remaining part up to 0.6 and the screens the rest. Both steps give frames
 * back while they work, so that the page can be drawn.
 */
#include "game/menu/flow/menu_loading.h"

#include "engine/objects/scenes.h"
#include "engine/render/camera.h"
#include "framework/core/tags.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/app/game_gc.h"
#include "game/common/game_definitions.h"
#include "game/menu/hangar/hangar_environment.h"
#include "game/menu/hangar/hangar_slots.h"
#include "game/startup/initialization.h"
#include "game/startup/loading_pages.h"

namespace game {

static void SetProgress(float i_Share) { // of what the login has left of the bar
    // Maps 0 to 1 onto the part of the bar after the login. Had the login taken 0.5, a share of
    // 0.6 would show as 0.8. If the page is gone, nothing happens.
    if (auto* page = ZoTagSystem::GetObjectOfTypeWithTagMain<UIPage_LoadingLogin>(ZoName(LoadingPages::c_Login)))
        page->SetProgress(Initialization::c_ShareOfProgress + i_Share * (1 - Initialization::c_ShareOfProgress));
}

Routine Menu_Setup::Run() {
    // Has nothing to wait for; it gives the machine a state to start in.
    co_return;
}

Routine Menu_LoadHangar::Run() {
    const std::string scene = GameSceneUtility::GetSceneName(GameScene::Client_Hangar);
    auto load = Scenes::Load(scene, true);
    while (!load->bDone) co_await NextFrame{};
    // Comes after the wait, since the scene has to be loaded before it can be the active one. The
    // frame after it lets the scene's objects begin before they are looked up below.
    Scenes::SetActive(scene);
    co_await NextFrame{};
    SetProgress(0.2f);
    if (auto* summary = HangarEnvironment::GetHangarSummarySet()) summary->SetVisible(false);
    if (auto* slots = HangarEnvironment::GetHangarSlotsManager()) {
        engine::Answer<bool> parked;
        slots->Init([parked] { parked(true); });
        // Holds the step until the slots report back, so Init has to call its callback, or the
        // menu would stay on the loading page. Without a slots manager the wait is skipped.
        co_await parked;
    }
    GameGC::Run("the hangar is loaded", {true, true}); // and has taken what the last match may have left
    // The hangar's camera arm is switched on late, after the slots are done and the collection has
    // run; the camera for models is switched off.
    if (auto* arm = HangarEnvironment::GetHangarCameraArm()) arm->object().SetActive(true);
    if (auto* camera = HangarEnvironment::GetModelCamera()) camera->object().SetActive(false);
    SetProgress(0.6f);
}

// The screens that are made while the menu loads, in the order in which players come to them.
static constexpr const char* c_Screens[] = {"UIContent_Hangar",
                                            "UIContent_MainMenu",
                                            "UIContent_TopBar",
                                            "UIContent_Matchmaking",
                                            "UIContent_Offers_Popup_Advanced",
                                            "UIContent_Aircraft",
                                            "UIContent_TradeShop",
                                            "UIContent_AircraftEquipment",
                                            "UIContent_AircraftSelection",
                                            "UIContent_Tasks",
                                            "UIContent_Chests",
                                            "UIContent_TechTree",
                                            "UIContent_Market",
                                            "UIContent_Rewards",
                                            "UIContent_Tooltip",
                                            "UIContent_Events",
                                            "UIContent_MilestoneEvent_Notification",
                                            "UIContent_Summary",
                                            "UIContent_Scoreboard",
                                            "UIContent_RankUpCelebration"};

Routine Menu_LoadUI::Run() {
    constexpr double c_FrameBudget = 0.01; // s: the loading page goes on moving
    double begin = Clock::realtime();
    for (size_t i = 0; i < std::size(c_Screens); ++i) {
        const ClassInfo* type = Classes::Find(c_Screens[i]);
        // A name without a class is passed over together with its progress; the call after the
        // loop still fills the bar.
        if (!type) continue;
        UIManager::GetOrLoadContentByTypeMain(type);
        // Counts from 0.6 to 1 over the 20 names: after the fifth it is 0.6 + 0.4 * 5 / 20 = 0.7.
        SetProgress(0.6f + 0.4f * float(i + 1) / float(std::size(c_Screens)));
        // The time is looked at after each screen, so at least one is made per frame, even one
        // that takes longer than the budget. At 4 ms each, three are made (4, 8, 12) before the
        // next frame is awaited.
        if (Clock::realtime() - begin < c_FrameBudget) continue;
        co_await NextFrame{};
        begin = Clock::realtime();
    }
    SetProgress(1);
}

} // namespace game
