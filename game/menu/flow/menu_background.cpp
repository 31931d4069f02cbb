/*
 * Runs three loops beside the open menu: one asks for the server's time, one collects garbage, one
 * fetches bundles. Each starts when its state is entered and is stopped through its handle on
 * leaving. The bundle queue outlasts that, so the next entry goes on where the last one ended.
 */
#include "game/menu/flow/menu_background.h"

#include "framework/backend/server_time.h"
#include "framework/runtime/asset_ref.h"
#include "game/app/game_gc.h"
#include "game/common/asset_refs.h"
#include "game/player/application_context.h"
#include "game/player/hangar.h"
#include "game/startup/bundle_behaviors.h"
#include "game/titledata/configs.h"
#include "game/titledata/datasets.h"
#include "game/titledata/match/maps.h"
#include "game/titledata/match/units.h"
#include "game/userdata/hangar/tiers.h"

namespace game {

void FsmStateDecorator_SyncTime::OnStateEnter() {
    StartRoutine(Run(), m_Routine);
}
Routine FsmStateDecorator_SyncTime::Run() {
    constexpr double c_AtLeast = 30;           // s
    // Static, so the count goes on over leaving and entering again. It starts with the first run,
    // which therefore waits a full pause before it asks.
    static double s_Asked = Clock::realtime(); // by the login; who plays match after match is never here for long
    for (;;) {
        const double pause = std::max<double>(GamePlayFab::Get<PTD_Configs>()->getTimeCooldown, c_AtLeast);
        // Waits for what is left of the pause. With a cooldown of 20 the floor of 30 holds: 12 s
        // after the last request it waits 18 more, and after 50 s the difference is negative, is
        // cut to 0, and the request goes out at once.
        co_await RealSeconds{std::max(0.0, s_Asked + pause - Clock::realtime())};
        s_Asked = Clock::realtime();
        framework::ZoPlayFabTime::SyncTimeMain({}, {}); // who has no answer goes on with the time of before
    }
}

void FsmStateDecorator_Memory::OnStateEnter() {
    StartRoutine(Run(), m_Routine);
}
Routine FsmStateDecorator_Memory::Run() {
    const auto settings = GamePlayFab::Get<PTD_ClientSettings>();
    // An interval of 0 or less means no collecting at all. It is tested before each wait, so the
    // loop cannot spin without a pause.
    while (settings->gcSettings.mainMenuContinuous.interval > 0) {
        co_await RealSeconds{settings->gcSettings.mainMenuContinuous.interval};
        GameGC::Run("the menu is open", settings->gcSettings.mainMenuContinuous);
    }
}

std::vector<std::string> FsmStateDecorator_BundleQueue::FindBundles() {
    std::vector<std::string> names, ids;
    auto add = [&](const std::string& i_Aircraft) {
        // The first mention of an aircraft wins. One that the player owns keeps its early place
        // when its tier is added later.
        if (std::find(ids.begin(), ids.end(), i_Aircraft) != ids.end()) return;
        ids.push_back(i_Aircraft);
        AddBundlesOfAircraft(names, i_Aircraft, EquippedSkin(i_Aircraft));
    };
    const int32_t highest = GamePlayFab::Get<PUD_UnlockedTiers>()->highestUnlockedTier;
    auto addTier = [&](int32_t i_Tier) {
        for (const auto& aircraft : *ApplicationContext::datasetsMain()->GetAircrafts())
            if (aircraft->tier == i_Tier) add(aircraft->id);
    };
    for (const data::Aircraft* aircraft : ApplicationContext::userMain()->hangar().GetOwnedAircrafts())
        add(aircraft->GetAircraftId());
    // With 3 as the highest unlocked tier the order is: owned aircraft, tiers 3, 2, 1 and 0, maps,
    // units, then tiers 4 and 5, which are not unlocked yet. Names of maps and units may repeat;
    // Run loads just what is neither here nor cached.
    for (int32_t tier = highest; tier >= 0; --tier) addTier(tier);
    for (const auto& map : *GamePlayFab::Get<PTD_Maps>())
        for (const std::string& condition : map->conditions)
            names.push_back(AssetRefUtility::GetMapRenderAssetRef(map->assetName, condition).bundle);
    for (const auto& unit : *GamePlayFab::Get<PTD_Units>())
        names.push_back(AssetRefUtility::GetUnitPrefabRef(unit->dataId).bundle);
    addTier(highest + 1);
    addTier(highest + 2);
    return names;
}
void FsmStateDecorator_BundleQueue::OnStateEnter() {
    if (!GamePlayFab::Get<PTD_Configs>()->bBundleQueueEnabled) return;
    // Filled once for each decorator, so a later entry finds the rest of the queue and does not
    // begin anew.
    if (!std::exchange(m_bFilled, true)) {
        m_Queue = FindBundles();
        // Turned round so that Run can take the soonest needed from the end, where removing is
        // cheap: A, B, C becomes C, B, A, and A goes first.
        std::reverse(m_Queue.begin(), m_Queue.end());
    }
    StartRoutine(Run(), m_Routine);
}
void FsmStateDecorator_BundleQueue::OnStateExit() {
    // The routine stops first, so nobody waits for the answer when the request is cancelled. The
    // bundle was not yet popped and is tried again on the next entry.
    m_Routine.Stop();
    m_Request.Cancel();
}
Routine FsmStateDecorator_BundleQueue::Run() {
    constexpr double c_BeforeNextTry = 1; // s
    auto* bundles = AssetBundleManager::instance();
    while (bundles && !m_Queue.empty()) {
        const std::string next = m_Queue.back();
        engine::Answer<bool> answer;
        if (!AssetUtility::IsHere(next) && !bundles->IsAssetBundleCached(next)) {
            m_Request = bundles->LoadAssetBundle(
                next, [answer] { answer(true); }, [answer](BundleRequestError, const std::string&) { answer(false); },
                AssetBundleManager::Haste::Background);
            co_await answer;
            if (!answer.value()) {
                co_await RealSeconds{c_BeforeNextTry};
                // Leaves the name in the queue, so the same bundle is asked for again after the
                // pause and those behind it wait.
                continue;
            }
        }
        m_Queue.pop_back();
    }
}

} // namespace game

template struct engine::Class<game::FsmStateDecorator_SyncTime>;
template struct engine::Class<game::FsmStateDecorator_BundleQueue>;
