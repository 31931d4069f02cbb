// The pages of aircraft under a player who owns them all.
#include "backend/hands_on_menu.h"
#include "engine/ui/scroll.h"
#include "framework/ui/widgets/toggles.h"
#include "game/menu/aircraft/aircraft_lines.h"
#include "game/menu/aircraft/hangar_setup_screen.h"

#include <gtest/gtest.h>

namespace backend {
namespace {
using namespace framework;
using namespace game;

// Opens the hangar setup for a player who was given all aircraft, and checks where its list stands
// after opening, after a change of tab and after opening for another place. The helpers judge by
// positions on the screen, so the world has to run some frames after each step before they are
// asked.
struct AircraftPages : HandsOnMenu {
    static bool IsSeen(const ListView& i_List, const std::string& i_AircraftId) {
        const Pane* pane = i_List.holder->GetComponentInParent<ScrollArea>(true)->pane();
        for (auto* card : i_List.GetComponentsInChildren<UIElement_TechTree_Aircraft>(false))
            if (card->aircraftId() == i_AircraftId) {
                const auto corners = card->GetComponent<Box>()->localCorners();
                // Corners 0 and 2 lie opposite each other, so their mean is the middle of the
                // card; a card that shows just an edge doesn't count.
                return pane->IsVisible(card->transform().TransformPoint((corners[0] + corners[2]) / 2));
            }
        return false;
    }
    static std::string FirstCard(const ListView& i_List) {
        const UIElement_TechTree_Aircraft* first = nullptr;
        for (auto* card : i_List.GetComponentsInChildren<UIElement_TechTree_Aircraft>(false)) {
            auto place = [](const auto* i_Card) { return i_Card->transform().position(); };
            // Heights within 1 of each other are one row, in which the leftmost card wins: at
            // heights 100 and 100.4, the card at x 50 goes before that at x 300.
            if (!first || place(card).y > place(first).y + 1 ||
                (place(card).y > place(first).y - 1 && place(card).x < place(first).x))
                first = card;
        }
        return first ? first->aircraftId() : "";
    }
};

TEST_F(AircraftPages, TheHangarSetupBeginsAtTheTopAndFindsTheAircraftOfAPlace) {
    Do("DebugUnlockAircraft", Json::Object({{"aircraftId", "all"}}));
    world.Run(10);
    auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_AircraftSelection>();
    ASSERT_TRUE(screen);
    const std::string first = "fumk2", last = "p51d";
    screen->SetPlan({first, last}, 0);
    screen->ShowImmediate();
    world.Run(5);
    auto* list = screen->object().Find("Screen/Room/Lines")->GetComponent<ListView>();
    auto* tabs = screen->object().Find("Screen/Room/Tabs")->GetComponent<UIElement_Tabs>();
    const std::string atTop = FirstCard(*list);
    EXPECT_TRUE(IsSeen(*list, first));

    list->Show(list->count());
    world.Run(2);
    // Without this, a list that never moved would pass the check after the change of tab.
    EXPECT_NE(FirstCard(*list), atTop);
    for (auto* tab : tabs->GetComponentsInChildren<UIElement_Tab>(false))
        if (tab->name() == "B") tab->GetComponent<PushButton>()->OnClick();
    world.Run(2);
    EXPECT_EQ(tabs->selected(), 1);
    EXPECT_TRUE(IsSeen(*list, first)) << FirstCard(*list) << ", not the aircraft of the selected place";

    screen->HideImmediate();
    // The plan is the same, but place 1 is selected now, so the list must open at the other
    // aircraft.
    screen->SetPlan({first, last}, 1);
    screen->ShowImmediate();
    world.Run(2);
    EXPECT_TRUE(IsSeen(*list, last));
    screen->HideImmediate();
}

} // namespace
} // namespace backend
