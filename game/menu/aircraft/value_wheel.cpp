/*
 * Animates a cyclic column of labels over the places of a ValueLadder. Spin runs freely until Turn
 * supplies the drawn values or StopSpinning ends it; OnUpdate then takes m_Stops from the back,
 * alternating between a turn and a pause in Hold. Positions are fractional places that may exceed
 * the ladder, and Place wraps them. m_Held is the best place reached so far, m_Next the one to
 * rest on. Each end goes through Finish, which raises the event once per run.
 */
#include "game/menu/aircraft/value_wheel.h"

#include "engine/audio/audio_clip.h"
#include "engine/objects/asset.h"
#include "engine/objects/fields.h"
#include "engine/time/clock.h"
#include "framework/audio/sfx_player.h"
#include "game/economy/hangar/aircraft_traits.h"

#include <cmath>

namespace game {

static constexpr int c_RowsAside = 2;     // above and below the middle
static constexpr float c_Turning = 0.8f;  // s
static constexpr float c_Standing = 0.6f; // s
static constexpr const char* c_Names[] = {"worse", "equal", "better"};

void UIElement_ValueWheel::Visit(Fields& v) {
    v("pattern", m_Pattern);
    v("switch", m_Switch);
    v("rowHeight", m_RowHeight);
}
void UIElement_ValueWheel::Show(const ValueLadder& i_Ladder, float i_Held) {
    m_Ladder = i_Ladder;
    // A negative answer from the ladder becomes place 0. During a run only m_Next changes, and
    // Finish settles on it later.
    m_Next = std::max(m_Ladder.NearestTo(i_Held), 0);
    if (IsTurning()) return;
    m_Held = m_Next;
    Bind(m_Switch, "default", "none");
    Place(float(m_Held));
}
void UIElement_ValueWheel::Spin() {
    // Has to come first: it ends an earlier run and clears m_bSpins.
    Finish();
    m_bSpins = true;
    m_From = m_Position = float(m_Held);
    m_Time = 0;
}
void UIElement_ValueWheel::StopSpinning() {
    if (m_bSpins) Finish();
}
void UIElement_ValueWheel::Turn(const std::vector<float>& i_Drawn) {
    const bool bSpun = std::exchange(m_bSpins, false);
    if (!bSpun) Finish();
    int held = m_Held;
    for (float value : i_Drawn) {
        const int place = std::max(m_Ladder.NearestTo(value), 0);
        // Inserted at the front so that the first draw ends up at the back, where OnUpdate pops.
        // With place 2 held and 1, 4, 4 drawn, the marks are -1, 1 and 0, since the second 4 is
        // compared with the first; m_Next becomes 4.
        m_Stops.insert(m_Stops.begin(), {place, place > held ? 1 : place < held ? -1 : 0});
        held = std::max(held, place);
    }
    m_Next = held;
    // Drops the full rounds of the spin, which changes nothing on the wheel: with 5 values,
    // position 23.5 becomes 3.5.
    m_From = bSpun ? std::fmod(m_Position, float(m_Ladder.last() + 1)) : float(m_Held);
    m_Time = 0;
    m_bHolding = false;
}
void UIElement_ValueWheel::Hold(const Stop& i_Stop) {
    m_bHolding = true;
    m_Time = 0;
    Place(float(i_Stop.place));
    // Shifts -1, 0, 1 to the indices 0, 1, 2 of c_Names.
    Bind(m_Switch, "default", c_Names[i_Stop.better + 1]);
    // Raised before the sound is chosen, because the medal is for an improvement that reaches the
    // top of the ladder.
    m_Held = std::max(m_Held, i_Stop.place);
    const char* clip = i_Stop.better <= 0          ? "sounds/ui_tick"
                       : m_Held == m_Ladder.last() ? "sounds/ui_medal"
                                                   : "sounds/ui_better";
    ZoSFXPlayer::PlayMain(Assets::Load<AudioClip>(clip).get(), 0.7f);
}
void UIElement_ValueWheel::Finish() {
    if (!IsTurning()) return;
    m_bSpins = false;
    // Cleared before Place, which blanks the rows beyond the ends only when IsTurning is false.
    m_Stops.clear();
    m_Held = m_Next;
    Bind(m_Switch, "default", "none");
    Place(float(m_Held));
    m_OnFinishedEvent.Raise();
}
// Each value that passes is heard, but never more of them than one can tell apart.
void UIElement_ValueWheel::Tick() {
    constexpr double c_Shortest = 0.06; // s
    const int middle = int(std::lround(m_Position));
    // At full spin a value passes every 0.033 s, less than the 0.06 s gap, so some stay silent.
    if (middle == m_Heard || Clock::realtime() < m_HeardAt + c_Shortest) return;
    m_Heard = middle;
    m_HeardAt = Clock::realtime();
    ZoSFXPlayer::PlayMain(Assets::Load<AudioClip>("sounds/ui_tick").get(), 0.2f);
}
void UIElement_ValueWheel::OnUpdate() {
    if (!IsTurning()) return;
    m_Time += Clock::unscaledDeltaTime;
    Tick();
    if (m_bSpins) {
        constexpr float c_ValuesASecond = 30, c_SpeedsUp = 0.4f; // s
        // Speed grows evenly for 0.4 s and then stays. Both formulas give 0.2 at the change, that
        // is 6 values, so the wheel doesn't jump.
        const float fast = m_Time < c_SpeedsUp ? m_Time * m_Time / (2 * c_SpeedsUp) : m_Time - c_SpeedsUp / 2;
        return Place(m_From + fast * c_ValuesASecond);
    }
    const Stop& stop = m_Stops.back();
    if (m_bHolding) {
        if (m_Time < c_Standing) return;
        // Read before pop_back, since stop refers to that very element.
        m_From = float(stop.place);
        m_Stops.pop_back();
        m_bHolding = false;
        m_Time = 0;
        Bind(m_Switch, "default", "none");
        if (m_Stops.empty()) {
            m_Stops.push_back({m_Next, 0}); // only so that it counts as turning until all is told
            Finish();
        }
        return;
    }
    if (m_Time >= c_Turning) return Hold(stop);
    // Whole turns more than the way to the next value, and slower towards the end.
    const auto count = float(m_Ladder.last() + 1);
    // The rounds add up to at least 12 values and at least one full ladder, so the way is always
    // forward. With 5 values, from 4 to 1, it is 15 + 1 - 4 = 12 steps.
    const float way = std::ceil(12 / count) * count + float(stop.place) - m_From, left = 1 - m_Time / c_Turning;
    Place(m_From + way * (1 - left * left * left));
}

void UIElement_ValueWheel::Place(float i_Position) {
    m_Position = i_Position;
    const int count = m_Ladder.last() + 1;
    if (!m_Pattern || count <= 0) return;
    while (int(m_Rows.size()) < 2 * c_RowsAside + 1) {
        m_Rows.emplace_back(CopyBelow(m_Pattern->object(), m_Pattern->transform().parent())->GetComponent<TextLabel>());
        BindActive(m_Rows.back(), true);
    }
    BindActive(m_Pattern, false);
    const int middle = int(std::lround(i_Position));
    for (int i = -c_RowsAside; i <= c_RowsAside; ++i) {
        TextLabel& row = *m_Rows[size_t(i + c_RowsAside)];
        // The remainder of a negative number is negative in C++, so count is added: with 5 values,
        // -2 becomes 3.
        const int place = ((middle + i) % count + count) % count;
        const float above = float(middle + i) - i_Position;
        const bool bWraps = !IsTurning() && (middle + i < 0 || middle + i >= count); // at rest the ladder has its ends
        Bind(&row, bWraps ? "" : AircraftTraitsUtility::DisplayValue(m_Ladder.At(place) / 100));
        row.transform().SetLocalPosition({0, above * float(m_RowHeight), 0});
        // The middle row has full size and alpha. One row away near is about 0.57, giving scale
        // 0.8 and alpha 0.32; two rows away it has almost faded.
        const float near = std::clamp(1 - std::fabs(above) / (float(c_RowsAside) + 0.3f), 0.f, 1.f);
        row.transform().SetLocalScale(Vector3::One() * (0.55f + 0.45f * near));
        row.SetAlpha(near * near);
    }
}

} // namespace game

template struct engine::Class<game::UIElement_ValueWheel>;
