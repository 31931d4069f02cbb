/*
 * Shows what a tier brings and asks the backend for its rewards. Celebrate opens the screen and
 * waits until it has disappeared; SetTier fills three rows with copies of template cards through
 * FillRow, which records them in m_Shown for the next clearing. Claim sends the request, and its
 * outcome decides whether the screen closes. Leaving the screen cancels a request still under way.
 */
#include "game/menu/aircraft/unlocked_tier_screen.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/common/asset_refs.h"
#include "game/economy/hangar/tiers.h"
#include "game/match/rules/game_mode_maps_utility.h"
#include "game/menu/aircraft/aircraft_card.h"
#include "game/menu/base/rewards_screen.h"
#include "game/meta/hangar/tech_tree.h"
#include "game/requests/functions/hangar.h"
#include "game/requests/request_builder.h"
#include "game/results/store/chest_results.h"
#include "game/titledata/match/maps.h"

namespace game {

void UIElement_NewMap::Visit(Fields& v) {
    v("picture", m_Picture);
    v("name", m_Name);
    v("about", m_About);
}
// For an id without an entry the picture stays as it was, while both texts are still looked up by
// the id.
void UIElement_NewMap::SetMap(const std::string& i_MapId) {
    const auto map = GamePlayFab::Get<PTD_Maps>()->GetEntryById(i_MapId);
    if (m_Picture && map) m_Picture->LoadSprite(AssetRefUtility::GetMapThumbnailRef(map->assetName));
    Bind(m_Name, QLocalization::Get("land_" + i_MapId));
    Bind(m_About, QLocalization::Get("land_about_" + i_MapId));
}

void UIContent_UnlockedTier::Visit(Fields& v) {
    UIContent::Visit(v);
    v("title", m_Title);
    v("mapsTitle", m_MapsTitle);
    v("maps", m_Maps);
    v("map", m_MapTemplate);
    v("aircrafts", m_Aircrafts);
    v("aircraft", m_AircraftTemplate);
    v("rewards", m_Rewards);
    v("reward", m_RewardTemplate);
    v("claimButton", m_ClaimButton);
}

// Leaves at once if the screen can't be loaded. Otherwise it waits for m_bOpen to fall, which
// happens in ContentDidDisappear and not at the click on the claim button.
Routine UIContent_UnlockedTier::Celebrate(int i_Tier) {
    Ref<UIContent_UnlockedTier> screen = UIManager::GetOrLoadContentByTypeMain<UIContent_UnlockedTier>();
    if (!screen) co_return;
    screen->ShowImmediate();
    screen->SetTier(i_Tier);
    screen->m_bOpen = true;
    while (screen && screen->m_bOpen) co_await NextFrame{};
}

// One copy of a piece for each thing, in the middle of its row.
template <class T, class List, class F>
static void FillRow(const Ref<FlowTable>& i_Row, const Ref<T>& i_Template, const List& i_List,
                    std::vector<Ref<SceneObject>>& io_Shown, F i_Fill) {
    // A page without this row or its template just goes without these cards.
    if (!i_Row || !i_Template) return;
    for (const auto& thing : i_List) {
        SceneObject* made = CopyBelow(i_Template->object(), &i_Row->transform());
        // The copy is switched on explicitly, so the template itself can stay hidden in the page.
        made->SetActive(true);
        i_Fill(*made->template GetComponent<T>(), thing);
        io_Shown.emplace_back(made);
    }
    // Laid out once, after all cards are in place.
    i_Row->Reposition();
}

// Can run again on a screen that was filled before, so the old copies go first; otherwise the new
// tier's cards would join them.
void UIContent_UnlockedTier::SetTier(int i_Tier) {
    m_Tier = i_Tier;
    for (const auto& shown : m_Shown) {
        UIBinder::BindActive(shown.get(), false); // gone from the rows at once, and for good with the frame
        Destroy(shown);
    }
    m_Shown.clear();
    UIBinder::Bind(m_Title, TechTreeUtility::GetLongTierString(i_Tier));
    FillRow(m_Aircrafts, m_AircraftTemplate, AircraftTierUtility::GetTdAircraftsByTier(i_Tier), m_Shown,
            [](UIElement_TechTree_Aircraft& card, const auto& i_Aircraft) { card.SetAircraft(i_Aircraft->id); });
    FillRow(m_Rewards, m_RewardTemplate, AircraftTierUtility::ComputeRewardsForTier(i_Tier), m_Shown,
            [](UIElement_Reward& card, const Reward& i_Reward) { card.SetReward(i_Reward); });

    std::vector<std::string> maps = GameModeMapsUtility::ComputeNewMapIds(i_Tier);
    // Unknown maps are dropped before the heading is decided. Of two new ids with one unknown, one
    // card remains under the heading; with both unknown, the heading is hidden as well.
    std::erase_if(maps, [](const std::string& i_Id) { return !GamePlayFab::Get<PTD_Maps>()->GetEntryById(i_Id); });
    UIBinder::BindActive(m_MapsTitle, !maps.empty());
    FillRow(m_Maps, m_MapTemplate, maps, m_Shown,
            [](UIElement_NewMap& card, const std::string& i_Id) { card.SetMap(i_Id); });
}

void UIContent_UnlockedTier::Claim() {
    // A second click while the first request runs must not send another.
    if (ResponseUtils::IsRunning(m_Request)) return;
    // Only the tier is sent, not the rewards on show. The callback uses this screen, and a
    // cancelled request has neither result nor exception, so it leaves the screen open.
    m_Request = RequestBuilderHelper::BuildStandardRequest<ClaimTierRewardsResult>(
        PlayFabHandlers::Main::ClaimTierRewards, Json::Object({{"tier", m_Tier}}), [this](IRequest& i_Request) {
            // Refused: it was taken before, and the answer was lost. Cancelled: the player can try it again, or leave.
            if (ResponseUtils::GetResult<ClaimTierRewardsResult>(i_Request) || ResponseUtils::GetException(i_Request))
                HideImmediate();
        });
    m_Request->Execute();
}
void UIContent_UnlockedTier::ContentDidAppear() {
    UIContent::ContentDidAppear();
    m_WhileShown.To(m_ClaimButton, &ZoNGUIButtonHandle::onClickEvent, this, &UIContent_UnlockedTier::Claim);
}
void UIContent_UnlockedTier::ContentDidDisappear() {
    UIContent::ContentDidDisappear();
    // There is no request until the first claim, hence the check.
    if (m_Request) m_Request->Cancel();
    m_bOpen = false;
}

} // namespace game

template struct engine::Class<game::UIElement_NewMap>;
template struct engine::Class<game::UIContent_UnlockedTier>;
