/*
 * Each late tick, and once on opening, the page reads the defense mode afresh and fills its labels
 * from it. Two static questions decide the message: Find looks for a wave that is still to come,
 * CountToDestroy for one whose time has come but that is held up. They exclude each other, so both
 * can share one label. In any other mode the cast gives null and the page shows neither counters
 * nor message.
 */
#include "game/match/hud/waves_page.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "framework/runtime/localization.h"
#include "game/common/formats.h"
#include "game/common/game_definitions.h"
#include "game/match/modes/total_defense.h"
#include "game/match/rules/camera_styles.h"

#include <cmath>

namespace game {

IncomingWaves IncomingWaves::Find(const GameMode* i_Mode, float i_Ahead) {
    const auto* mode = dynamic_cast<const TotalDefenseGameMode*>(i_Mode);
    const WaveGroup* group = mode ? mode->waveDirector().GetWaveGroupByIndex(mode->nextWaveIndex()) : nullptr;
    // The game time runs down, so the request time is the smaller number until the wave is due:
    // with 100 s remaining and a request at 92 the wave is 8 s away, within the default 10. Zero
    // or less means due, which is the other function's case.
    const float seconds = group ? mode->remainingGameTime() - mode->nextWaveRequestTime() : 0;
    return seconds > 0 && seconds <= i_Ahead ? IncomingWaves{group, seconds} : IncomingWaves();
}

int IncomingWaves::CountToDestroy(const GameMode* i_Mode) {
    const auto* mode = dynamic_cast<const TotalDefenseGameMode*>(i_Mode);
    // The first wave is never held up: before it the current index is negative, and there is
    // nothing to destroy.
    const bool bIsDue = mode && mode->currentWaveIndex() >= 0 &&
                        mode->waveDirector().GetWaveGroupByIndex(mode->nextWaveIndex()) &&
                        mode->remainingGameTime() <= mode->nextWaveRequestTime();
    return bIsDue ? mode->CountToDestroyForNextWave() : 0;
}

void UIPage_Waves::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("message", m_Message);
    v("counter", m_Counter);
    v("aircrafts", m_Aircrafts);
    v("colored", m_EnemyColored);
    v("signal", m_Signal);
    v("signals", m_MaxSignals);
    v("ahead", m_Ahead);
    v("edge", m_EdgeMargin);
}
void UIPage_Waves::ShowCounts() {
    const auto* mode = dynamic_cast<const TotalDefenseGameMode*>(gameMode());
    const bool bBegun = mode && mode->currentWaveIndex() >= 0;
    Bind(m_EnemyColored, ColorOf(Side::Enemy));
    BindActive(m_Counter, bBegun);
    BindActive(m_Aircrafts, bBegun);
    // The labels are hidden by now, so their old text does not matter.
    if (!bBegun) return;
    Bind(m_Counter,
         std::to_string(mode->currentWaveIndex() + 1) + "/" + std::to_string(mode->waveDirector().waveGroupCount()));
    Bind(m_Aircrafts, "x" + std::to_string(mode->GetNumWavePlayerInstancesAlive()));
}
void UIPage_Waves::OnLateTick() {
    using GameData::AssetId::CameraSetEntryId::BOMBER;
    ShowCounts();
    const IncomingWaves next = IncomingWaves::Find(gameMode(), m_Ahead);
    const int toDestroy = IncomingWaves::CountToDestroy(gameMode());
    BindActive(m_Message, next.group || toDestroy > 0);
    if (toDestroy > 0)
        Bind(m_Message,
             SafeFormat(QLocalization::Get("totaldefense_destroy_aircraft_for_next_wave_message"), toDestroy));
    // Begin and End run even without a coming wave, so that such a tick closes the set with no
    // signal shown.
    m_Signals.Begin();
    if (next.group) {
        // Rounded up, so 7.2 s reads as 8 and the countdown does not reach zero while time is
        // left.
        Bind(m_Message, SafeFormat(QLocalization::Get("totaldefense_next_wave_spawn_timer_message"),
                                   AppUtils::FormatPrettyTime(int64_t(std::ceil(next.seconds)),
                                                              AppUtils::PrettyTimeFormat::Two_Major)));
        const bool bSight = referenceCamera() && referenceCamera()->currentCameraStyleId() == BOMBER;
        for (const Wave& wave : next.group->waves) {
            Visual* signal = bSight ? nullptr : m_Signals.Show(&wave); // there one aims at the ground
            if (signal)
                signal->transform().SetLocalPosition(InsideOf(PlaceOnScreen(wave.spawnPoint), m_EdgeMargin).place);
        }
    }
    m_Signals.End();
}

} // namespace game

template struct engine::Class<game::UIPage_Waves>;
