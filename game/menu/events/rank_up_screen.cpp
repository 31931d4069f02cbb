/*
 * Shows one new rank and hides it again after a fixed time or on the player's wish. Celebrate owns
 * the whole course: it shows the screen, fills it, and waits frame by frame. A tap or the back key
 * only clears m_bOpen; the waiting routine sees that and does the hiding itself through Dismiss.
 */
#include "game/menu/events/rank_up_screen.h"

#include "engine/objects/fields.h"
#include "engine/time/clock.h"
#include "engine/ui/tween.h"
#include "framework/audio/sfx_player.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/meta/events/trophies.h"

namespace game {

void UIContent_RankUpCelebration::Visit(Fields& v) {
    UIContent::Visit(v);
    v("button", m_Button);
    v("rankLabel", m_RankLabel);
    v("medal", m_Medal);
    v("sparks", m_Sparks);
}

Routine UIContent_RankUpCelebration::Celebrate(std::string i_RankId) {
    constexpr double c_Time = 4.5; // s
    Ref<UIContent_RankUpCelebration> screen = UIManager::GetOrLoadContentByTypeMain<UIContent_RankUpCelebration>();
    if (!screen) co_return;
    screen->ShowImmediate();
    screen->Show(i_RankId);
    // The limit counts from here in real time. The loop below tests the reference too, because the
    // screen can be destroyed between two frames.
    const double end = Clock::realtime() + c_Time;
    while (screen && screen->m_bOpen && Clock::realtime() < end) co_await NextFrame{};
    Dismiss();
}
void UIContent_RankUpCelebration::Dismiss() {
    // Looks for the screen without loading it, so with none there this does nothing.
    if (auto* screen = UIManager::GetContentMain<UIContent_RankUpCelebration>(true)) screen->HideImmediate();
}

void UIContent_RankUpCelebration::Show(const std::string& i_RankId) {
    constexpr float c_Growing = 0.45f; // s
    // Must be set before Celebrate reaches its loop, or the wait would end at the first test.
    m_bOpen = true;
    const auto rank = GamePlayFab::Get<PTD_LeaguesRanks>()->GetEntryById(i_RankId);
    UIBinder::Bind(m_RankLabel,
                   QLocalization::Format("rank_celebration_new_rank", TrophiesUtility::GetLeaguesRankName(i_RankId)));
    UIBinder::Bind(m_Medal, "default", rank ? rank->assetKey : "");
    // The medal starts at 2.2 times its size and shrinks to normal in 0.45 s; the start value is
    // put in after the tween has been created.
    if (m_Medal) ScaleTween::Begin(m_Medal->object(), c_Growing, Vector3::One())->from = Vector3::One() * 2.2f;
    if (m_Sparks) m_Sparks->Play();
    ZoSFXPlayer::PlayMain(Assets::Load<AudioClip>("sounds/ui_rank_up").get(), 0.8f);
}

void UIContent_RankUpCelebration::ContentDidAppear() {
    UIContent::ContentDidAppear();
    m_WhileShown.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, [this] { m_bOpen = false; });
}
void UIContent_RankUpCelebration::ContentDidDisappear() {
    if (m_Sparks) m_Sparks->StopAndClear();
    // Ends the wait in Celebrate also when something else has hidden the screen.
    m_bOpen = false;
    UIContent::ContentDidDisappear();
}
bool UIContent_RankUpCelebration::ContentBackNavigation() { // it is not for the screen below
    m_bOpen = false;
    return true;
}

} // namespace game

template struct engine::Class<game::UIContent_RankUpCelebration>;
