/*
 * Draws the pieces of the wheel and turns the disc to the angle that WheelMotion computes.
 * SetSlices() lays out the pieces, Spin() starts the turning, StopAt() queues where to halt, and
 * OnUpdate() moves the disc and raises the events. m_Stops holds slice numbers in the same order
 * as the angles queued in m_Motion, so whatever clears or shortens one must do so to the other.
 */
#include "game/menu/store/wheel_disc.h"

#include "engine/audio/audio_clip.h"
#include "engine/objects/fields.h"
#include "engine/random/random.h"
#include "engine/time/clock.h"
#include "framework/audio/sfx_player.h"
#include "framework/core/value_remapper.h"
#include "game/economy/store/reward_worth.h"
#include "game/menu/base/rewards_screen.h"
#include "game/meta/store/reward_display.h"

namespace game {

void UIElement_WheelOfFortune::Visit(Fields& v) {
    v("pie", m_Pie);
    v("slice", m_SlicePattern);
    v("common", m_Common);
    v("otherCommon", m_OtherCommon);
    v("rare", m_Rare);
    v("epic", m_Epic);
    v("jackpot", m_Jackpot);
}

Color UIElement_WheelOfFortune::ColorOf(WheelRewardRarity i_Rarity) const {
    return i_Rarity == WheelRewardRarity::Jackpot ? m_Jackpot
           : i_Rarity == WheelRewardRarity::Epic  ? m_Epic
           : i_Rarity == WheelRewardRarity::Rare  ? m_Rare
                                                  : m_Common;
}
void UIElement_WheelOfFortune::SetSlices(const std::vector<PTD_WheelRewardsEntry::Slice>& i_Slices) {
    if (!m_Pie || !m_SlicePattern) return;
    std::vector<Color> colors;
    bool bOther = false;
    for (const auto& slice : i_Slices) {
        const bool bCommon = slice.rarity == WheelRewardRarity::Common;
        // Common pieces take two colours in turn, counted among themselves: Common, Rare, Common,
        // Common become m_Common, m_Rare, m_OtherCommon, m_Common.
        colors.push_back(bCommon && bOther ? m_OtherCommon : ColorOf(slice.rarity));
        if (bCommon) bOther = !bOther;
    }
    // The pieces must be set before the pictures are placed, because PieceAngle() divides by the
    // pie's count. Pictures are reused between calls, and those left over are hidden.
    m_Pie->SetPieces(std::move(colors));
    while (m_Pictures.size() < i_Slices.size())
        m_Pictures.emplace_back(CopyBelow(*m_SlicePattern, &m_Pie->transform()));
    for (size_t i = 0; i < m_Pictures.size(); ++i) {
        m_Pictures[i]->SetActive(i < i_Slices.size());
        if (i >= i_Slices.size()) continue;
        m_Pictures[i]->transform().SetLocalRotation(Quaternion::Euler({0, 0, -PieceAngle() * float(i)}));
        const std::vector<Reward> shown = RewardWorth::ForPlayer(i_Slices[i].reward);
        if (auto* reward = m_Pictures[i]->GetComponentInChildren<UIElement_Reward>(true))
            reward->SetPossibleReward(UIReward(shown.size() == 1 ? shown.front() : i_Slices[i].reward));
    }
    Turn();
}
Transform* UIElement_WheelOfFortune::GetPictureOf(int i_Slice) const {
    if (i_Slice < 0 || size_t(i_Slice) >= m_Pictures.size()) return nullptr;
    auto* reward = m_Pictures[size_t(i_Slice)]->GetComponentInChildren<UIElement_Reward>(true);
    return reward ? &reward->transform() : nullptr;
}

void UIElement_WheelOfFortune::Spin() {
    if (m_Pie) m_Pie->Highlight(-1);
    m_Stops.clear();
    m_Motion.Start();
}
// Call it after Spin(), which empties the queue. Slice 3 of 8 has its picture at -135 degrees, so
// turning the disc to 135 brings it up; the random part adds at most 16.2 either way, short of the
// line at 22.5.
void UIElement_WheelOfFortune::StopAt(const std::vector<int>& i_Slices) {
    constexpr float c_Room = 0.36f; // of a piece's width on both sides of its middle: never on a line
    for (const int slice : i_Slices) {
        m_Stops.push_back(slice);
        m_Motion.StopAt(PieceAngle() * (float(slice) + Random::Shared().Range(-c_Room, c_Room)));
    }
}
void UIElement_WheelOfFortune::Hurry() {
    if (m_Stops.empty()) return;
    // The motion keeps only its last stop, then Stopped() is called for each skipped one, so
    // listeners still hear of them all, in order. The last is left for the next OnUpdate(), which
    // also raises the final event.
    m_Motion.Hurry();
    while (m_Stops.size() > 1) Stopped();
}
void UIElement_WheelOfFortune::Reset() {
    m_Motion.Reset();
    m_Stops.clear();
    if (m_Pie) m_Pie->Highlight(-1);
    Turn();
}
void UIElement_WheelOfFortune::Stopped() {
    const int slice = m_Stops.front();
    m_Stops.pop_front();
    if (m_Pie) m_Pie->Highlight(slice);
    m_OnStoppedEvent.Raise(slice);
}

void UIElement_WheelOfFortune::Turn() {
    if (!m_Pie) return;
    m_Pie->transform().SetLocalRotation(Quaternion::Euler({0, 0, m_Motion.angle()}));
    // The half moves the change to the lines between pieces: with pieces of 45 degrees the number
    // goes from 0 to 1 at 22.5, not at the middle of a picture.
    const int tick = int(std::floor(m_Motion.angle() / PieceAngle() + 0.5f)); // a line passes the pointer
    if (tick != m_LastTick && m_Motion.IsTurning()) {
        constexpr ValueRemapper c_Loudness{{60, 700}, {0.7f, 0.3f}}; // the last ones, which decide, are the loudest
        ZoSFXPlayer::PlayMain(Assets::Load<AudioClip>("sounds/wheel_tick").get(),
                              c_Loudness.Evaluate(m_Motion.speed()));
    }
    m_LastTick = tick;
}
void UIElement_WheelOfFortune::OnUpdate() {
    if (!m_Motion.IsTurning()) return;
    const bool bStopped = m_Motion.Step(Clock::unscaledDeltaTime);
    // The disc is turned before the events are raised, so listeners find it and its pictures in
    // their final place.
    Turn();
    if (!bStopped || m_Stops.empty()) return;
    Stopped();
    if (m_Stops.empty()) m_OnAllStoppedEvent.Raise();
}

} // namespace game

template struct engine::Class<game::UIElement_WheelOfFortune>;
