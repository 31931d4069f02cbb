// Offers and chests under a real hand: what a click at home leads to, and what a film that was cut short or not paid leaves behind.
#include "backend/hands_on_menu.h"
#include "game/common/game_time.h"
#include "game/menu/base/home_button.h"
#include "game/menu/base/rewards_screen.h"
#include "game/menu/base/top_bar.h"
#include "game/menu/home/chests_screen.h"
#include "game/menu/store/film_screen.h"
#include "game/menu/store/market.h"
#include "game/menu/store/offers.h"
#include "game/titledata/store/offers.h"
#include "game/userdata/store/offers.h"

namespace backend {
namespace {
using namespace framework;
using namespace game;

struct MarketHands : HandsOnMenu {
    void OpenOffersFromHome() {
        HomeButton::Find("offers")->options().open(*Menu());
        world.Run(5);
    }
};

TEST_F(MarketHands, TheOffersAtHomeHideNoneOfThem) {
    GoHome();
    const DateTime now = GameTime::utcNowMain();
    auto offer = [&](int64_t i_Id, const char* i_Kind, double i_Hours) {
        Offer made{.offerId = i_Id, .chainId = i_Id, .translationKey = i_Kind};
        made.priceTag = PTD_OfferPrices::c_Free;
        made.startTime = now.AddSeconds(-60);
        made.endTime = now.AddSeconds(i_Hours * 3600);
        return made;
    };
    GamePlayFab::Get<PUD_Offers>()->Update({.list = {offer(901, "vip", 300), offer(902, "cards", 20)}});
    for (int64_t expected : {902, 901}) { // the one that can't wait comes first
        OpenOffersFromHome();
        auto* popup = UIManager::GetVisibleContentMain<UIContent_Offers_Popup_Advanced>(true);
        ASSERT_TRUE(popup);
        EXPECT_TRUE(AccountPreferences::IsMarked("offers_seen", std::to_string(expected)));
        popup->ContentBackNavigation();
        world.Run(5);
    }
    OpenOffersFromHome();
    EXPECT_EQ(MarketUtility::ShownPage(), "offers") << "both were kept for later: there he chooses";
}

} // namespace
} // namespace backend
