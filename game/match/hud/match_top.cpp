#include "game/match/hud/match_top.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "engine/time/clock.h"
#include "game/match/combat/teams.h"

namespace game {

// --- the clock ---

void UIPage_Timer::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("timer", m_Timer);
    v("source", m_AudioSource);
    v("expiring", m_ExpiringTimer);
    v("color", m_Color);
    v("lateColor", m_LateColor);
    v("pulse", m_PulseTime);
}
UIPage_Timer::Warning UIPage_Timer::WarningAt(int t, float i_Duration) {
    if (t <= 10) return Warning::TenSeconds;
    if (t <= 60 && i_Duration > 60) return Warning::OneMinute;
    return t > 60 && t <= 120 && i_Duration > 120 ? Warning::TwoMinutes : Warning::None;
}
void UIPage_Timer::OnTick() {
    if (!m_Timer) return;
    const int seconds = gameMode() ? int(gameMode()->remainingGameTime()) : 0;
    Bind(m_Timer, Format("{0:00}:{1:00}", seconds / 60, seconds % 60));
    const Warning now = gameMode() ? WarningAt(seconds, gameMode()->gameDuration()) : Warning::None;
    if (now > m_Warned) { // each of them once
        m_Warned = now;
        m_Pulse = m_PulseTime;
        if (m_AudioSource && now != Warning::TenSeconds) m_AudioSource->PlayOneShot(m_ExpiringTimer);
    }
    m_Pulse -= Clock::deltaTime;
    if (m_Pulse <= 0 && now == Warning::TenSeconds && seconds > 0) m_Pulse = m_PulseTime;
    const float beat = std::max(m_Pulse, 0.f) / m_PulseTime;
    m_Timer->transform().SetLocalScale(Vector3::One() * (1 + 0.25f * beat));
    Bind(m_Timer, now == Warning::TenSeconds ? m_LateColor : m_Color);
}

// --- scores ---

void UIPage_TeamScores::Score::Visit(Fields& v) {
    v("label", label);
    v("bar", bar);
    v("colored", colored);
}
void UIPage_TeamScores::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("own", m_Own);
    v("enemy", m_Enemy);
}
void UIPage_TeamScores::Show(Score& o_Score, const Team* i_Team, Side i_Side) {
    const float progress = gameMode() && i_Team ? gameMode()->Progress(*i_Team) : -1;
    Bind(o_Score.label, gameMode() && i_Team ? gameMode()->DescribeScore(*i_Team) : std::string());
    BindActive(o_Score.bar, progress >= 0);
    Bind(o_Score.bar, Clamp01(progress));
    Bind(o_Score.colored, ColorOf(i_Side));
}
void UIPage_TeamScores::OnTick() {
    Show(m_Own, ownTeam(), Side::Own);
    Show(m_Enemy, opponentTeam(), Side::Enemy);
}

// --- dots ---

void UIPage_Aircrafts::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("own", m_Aircrafts0);
    v("enemy", m_Aircrafts1);
    v("waitingAlpha", m_DefaultSlotAlpha);
}
void UIPage_Aircrafts::ShowTeam(const Team* i_Team, Side i_Side, std::vector<Ref<Visual>>& o_Dots) {
    for (size_t i = 0; i < o_Dots.size(); ++i) {
        const Competitor* pilot = i_Team ? i_Team->GetCompetitorByIndex(int(i)) : nullptr;
        const PlayerInstance* player = gameMode() && pilot ? gameMode()->GetPlayerInstanceByCompetitor(pilot) : nullptr;
        BindActive(o_Dots[i], player && (player->currentAircraftGo() || !player->bIsHangarEmpty()));
        if (player) Bind(o_Dots[i], ColorOf(i_Side).WithAlpha(player->currentAircraftGo() ? 1 : m_DefaultSlotAlpha));
    }
}
void UIPage_Aircrafts::OnTick() {
    ShowTeam(ownTeam(), Side::Own, m_Aircrafts0);
    ShowTeam(opponentTeam(), Side::Enemy, m_Aircrafts1);
}

// --- what the player has achieved ---

void UIPage_KillCounters::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("aircrafts", m_Aircrafts);
    v("objectives", m_Objectives);
    v("aircraftsLabel", m_AircraftsLabel);
    v("objectivesLabel", m_ObjectivesLabel);
}
void UIPage_KillCounters::OnTick() {
    const PlayerInstance* player = client() ? client()->referencePlayerInstance() : nullptr;
    const PlayerStats* stats = player ? gameMode()->statistics().GetPlayer(player->playerId()) : nullptr;
    const CombatCounts counts = stats ? stats->counts : CombatCounts();
    const int objectives = counts.groundTargetsDestroyed + counts.controlPointsConquered;
    auto show = [](const Ref<SceneObject>& i_Mark, const Ref<TextLabel>& i_Label, int i_Count) {
        BindActive(i_Mark, i_Count > 0);
        Bind(i_Label, std::to_string(i_Count));
    };
    show(m_Aircrafts, m_AircraftsLabel, counts.destroyedAircrafts);
    show(m_Objectives, m_ObjectivesLabel, objectives);
}

} // namespace game

template struct engine::Class<game::UIPage_Timer>;
template struct engine::Class<game::UIPage_TeamScores>;
template struct engine::Class<game::UIPage_Aircrafts>;
template struct engine::Class<game::UIPage_KillCounters>;
