// For tests: the running menu of a player of level 20 with enough of everything, under a mouse that clicks where widgets are. Whatever lies
// over a button takes the click, as for a real hand.
#pragma once

#include "backend/simulated_game.h"
#include "engine/render/camera.h"
#include "engine/ui/stage.h"
#include "framework/ui/screens/main_button.h"
#include "framework/ui/screens/screen.h"
#include "game/menu/base/main_menu.h"
#include "game/menu/home/chests_screen.h"

namespace backend {

class HandsOnMenu : public SimulatedGame {
protected:
    using Menu_MainMenu = game::Menu_MainMenu;
    HandsOnMenu() : SimulatedGame("Client_Menu", true) {
        server->AllowDevelopers();
        Preferences::SetInt("first_battle_already_done", 1);
        EXPECT_FALSE(RunToPopup());
        KnowAllFeatures();
        Do("PlayerLevel.Debug.levelUpTo", Json::Object({{"targetLevel", 20}}));
        for (const char* currency : {"vcp", "vcs", "vcc"})
            Do("Currencies.Debug.add", Json::Object({{"currencyId", currency}, {"amount", 50000}}));
        for (Patience patience(60); patience.IsLeft();) world.Run(1); // a season begins now, not under the hands later
    }
    bool IsThere() override { return framework::UIManager::GetVisibleContentMain<UIContent>(false) && Menu(); }
    static Menu_MainMenu* Menu() {
        auto* menu = FindComponent<Menu_MainMenu>();
        return menu && menu->object().activeSelf() && menu->bRunning() ? menu : nullptr;
    }
    template <class T>
    T* Await() {
        for (Patience patience(100); !framework::UIManager::GetVisibleContentMain<T>(true) && patience.IsLeft();)
            world.Run(1);
        world.Run(20); // until the hands may go on
        return framework::UIManager::GetVisibleContentMain<T>(true);
    }

    game::UIContent_Chests* StartChest() { // at home, in the first place: it is being unlocked
        Do("DebugReceiveChest", Json::Object({{"chestId", "chest_big"}}));
        GoHome();
        auto* chests = framework::UIManager::GetVisibleContentMain<game::UIContent_Chests>(true);
        if (!chests) return nullptr;
        Press(*chests, "A");
        Press(*chests, "Start");
        world.Run(30); // a quicker click on it would be the second half of a double click
        return chests;
    }

    // --- a mouse

    static Vector2 PlaceOf(const Component& i_Widget) {
        const auto* box = i_Widget.GetComponent<Box>();
        const auto corners = box->localCorners();
        const Vector3 middle = i_Widget.transform().TransformPoint((corners[0] + corners[2]) / 2);
        const Vector3 seen = box->stage()->camera()->WorldToScreen(middle);
        return {seen.x, seen.y};
    }
    void ClickAt(Vector2 i_Place) { // takes five frames
        Input::SetMouse(i_Place, true);
        world.Run(3);
        Input::SetMouse(i_Place, false);
        world.Run(2);
    }
    template <class T>
    void Click(UIContent& i_Screen, const char* i_Name) {
        for (T* widget : i_Screen.GetComponentsInChildren<T>(false))
            if (widget->name() == i_Name) return ClickAt(PlaceOf(*widget));
        ADD_FAILURE() << "the screen has no " << i_Name;
    }
    static std::vector<Vector2> LoudButtons() { // which a hand can reach now
        std::vector<Vector2> places;
        for (framework::MainButton* button : FindComponents<framework::MainButton>()) {
            const auto* control = button->GetComponent<PushButton>();
            if (!button->IsMain() || !button->IsActiveAndEnabled() || !control || !control->IsEnabled()) continue;
            const Vector2 place = PlaceOf(*button);
            if (Pointer::HitAt(place) == &button->object()) places.push_back(place);
        }
        return places;
    }
    static std::vector<UIContent*> Pages() {
        std::vector<UIContent*> pages;
        for (int i = 0; i < framework::UIManager::visibleContentCountMain(); ++i)
            if (auto* page = framework::UIManager::GetVisibleContentByIndexMain<UIContent>(i); page && page->IsPage())
                pages.push_back(page);
        std::sort(pages.begin(), pages.end());
        return pages;
    }
    void GoHome() {
        if (!Menu()) { // a battle has begun
            game::ApplicationUtils::RestartApp();
            world.Run(2);
            EXPECT_FALSE(RunToPopup());
        }
        for (int i = 0; i < 20; ++i) {
            world.Run(20);
            UIContent* above = nullptr; // whatever lies over the hangar goes by the back key
            for (UIContent* page : Pages())
                if (page->orderInLayer() >= 30 || dynamic_cast<framework::UIContent_Screen*>(page)) above = page;
            if (!above) break;
            if (!above->ContentBackNavigation() || i > 10) above->HideImmediate();
        }
        if (Menu()) Menu()->PushState(Menu_MainMenu::s_StateName_Hangar);
        world.Run(20);
    }
};

} // namespace backend
