/*
 * Five pages read the state of the match on every tick and write it into labels, bars and dots. On
 * opening, each runs its own tick at once, so it does not start with what stood there before. Some
 * texts and shapes are kept behind a remembered value that starts at -1; this forces the first
 * write and afterwards saves needless ones. A missing team, player or client is an ordinary case
 * and ends in a default or a hidden widget.
 */
#include "game/match/hud/match_top.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "engine/time/clock.h"
#include "framework/runtime/localization.h"
#include "framework/ui/widgets/provide.h"
#include "game/match/combat/teams.h"
#include "game/match/modes/annihilation.h"
#include "game/match/modes/dogfight.h"
#include "game/match/network/connection_status_tracker.h"
#include "game/meta/match/summary.h"
#include "game/titledata/client_settings.h"

namespace game {

// --- the clock ---

void UIPage_Timer::Visit(Fields& v) {
    // The base class goes first, then each field is paired with the name it has in a layout tag,
    // like the one shown in move_arrows.h. Such a name is a contract of its own, apart from that
    // of the field.
    MatchPage::Visit(v);
    v("timer", m_Timer);
    v("source", m_AudioSource);
    v("expiring", m_ExpiringTimer);
    v("color", m_Color);
    v("lateColor", m_LateColor);
    v("pulse", m_PulseTime);
}
// The nearest limit wins, and one that the match was never longer than is left out: a match of 90
// s warns at 60 and at 10, one of exactly 60 s only at 10.
UIPage_Timer::Warning UIPage_Timer::WarningAt(int t, float i_Duration) {
    if (i_Duration <= 0) return Warning::None; // nobody has said yet how long it lasts
    if (t <= 10) return Warning::TenSeconds;
    if (t <= 60 && i_Duration > 60) return Warning::OneMinute;
    return t > 60 && t <= 120 && i_Duration > 120 ? Warning::TwoMinutes : Warning::None;
}
void UIPage_Timer::OnTick() {
    if (!m_Timer) return;
    const int seconds = gameMode() ? int(gameMode()->remainingGameTime()) : 0;
    // 125 s read 02:05. This runs on every tick, so the text is bound only when the whole second
    // changes.
    if (std::exchange(m_Shown, seconds) != seconds) Bind(m_Timer, Format("{0:00}:{1:00}", seconds / 60, seconds % 60));
    const Warning now = gameMode() ? WarningAt(seconds, gameMode()->gameDuration()) : Warning::None;
    // The order of the enum counts: a warning is raised only if it is later than the last one. Who
    // joins a long match with 45 s left gets the one-minute warning alone, and a clock that goes
    // up again repeats nothing.
    if (now > m_Warned) { // each of them once
        m_Warned = now;
        m_Pulse = m_PulseTime;
        if (m_AudioSource && now != Warning::TenSeconds) m_AudioSource->PlayOneShot(m_ExpiringTimer);
    }
    m_Pulse -= Clock::deltaTime;
    // In the last ten seconds the pulse starts again as soon as it has run out, so the beat
    // follows m_PulseTime and not the seconds.
    if (m_Pulse <= 0 && now == Warning::TenSeconds && seconds > 0) m_Pulse = m_PulseTime;
    // The beat falls from 1 to 0 while the pulse runs down: with 0.3 s left of 0.6 it is 0.5, and
    // the label has 1.125 times its size.
    const float beat = std::max(m_Pulse, 0.f) / m_PulseTime;
    m_Timer->transform().SetLocalScale(Vector3::One() * (1 + 0.25f * beat));
    Bind(m_Timer, now == Warning::TenSeconds ? m_LateColor : m_Color);
}

// --- scores ---

void UIPage_TeamScores::Score::Visit(Fields& v) {
    v("label", label);
    v("bar", bar);
    v("colored", colored);
    v("single", single);
    v("twofold", twofold);
    v("countdown", countdown);
}
void UIPage_TeamScores::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("own", m_Own);
    v("enemy", m_Enemy);
    v("leader", m_Leader);
}
void UIPage_TeamScores::Show(Score& o_Score, const Team* i_Team, Side i_Side) {
    // -1 stands for no progress to show. The raw value is tested for it, since Clamp01 turns it
    // into a plain 0.
    const float progress = gameMode() && i_Team ? gameMode()->Progress(*i_Team) : -1;
    Bind(o_Score.label, gameMode() && i_Team ? gameMode()->DescribeScore(*i_Team) : std::string());
    BindActive(o_Score.bar, progress >= 0);
    Bind(o_Score.bar, Clamp01(progress));
    Bind(o_Score.colored, ColorOf(i_Side));
    // A lead of 1 lights the single arrow, 2 or more the double one; at 0 or less both are off.
    const int lead = gameMode() && i_Team ? gameMode()->Lead(*i_Team) : 0;
    BindActive(o_Score.single, lead == 1);
    BindActive(o_Score.twofold, lead > 1);
    // A negative time hides the countdown and leaves its text alone. The fraction is cut off, so
    // 12.9 s are told as 12.
    const float victory = gameMode() && i_Team ? gameMode()->TimeToVictory(*i_Team) : -1;
    BindActive(o_Score.countdown, victory >= 0);
    if (victory >= 0) Bind(o_Score.countdown, QLocalization::Format("hud_wins_by_points", int(victory)));
}
static std::string DescribeLead(const std::string& i_Who, const DogfightGameMode::Leader& i_Leader) {
    // With equal kills the text is the one about damage, which takes no numbers. For one's own
    // side the keys are hud_leader_own_kills and hud_leader_own_damage.
    const bool bByKills = i_Leader.kills > i_Leader.otherKills;
    const std::string text = bByKills ? QLocalization::Format(i_Who + "kills", i_Leader.kills, i_Leader.otherKills)
                                      : QLocalization::Get(i_Who + "damage");
    return i_Leader.bAgainstScore ? SummaryUtility::WithoutCrashes(text) : text;
}
void UIPage_TeamScores::ShowLeader() {
    constexpr float c_LastMinute = 60;
    // Outside the last minute of a running game both pointers below stay null, and the label is
    // hidden.
    const bool bTold = gameMode() && gameMode()->IsGameRunning() && gameMode()->remainingGameTime() <= c_LastMinute;
    const auto* dogfight = bTold ? dynamic_cast<const DogfightGameMode*>(gameMode()) : nullptr;
    const auto* annihilation = bTold ? dynamic_cast<const AnnihilationGameMode*>(gameMode()) : nullptr;
    const auto byKills = dogfight ? dogfight->FindLeader() : std::nullopt;
    const auto byTargets = annihilation ? annihilation->FindHiddenLeader() : std::nullopt;
    BindActive(m_Leader, byKills || byTargets);
    if (!byKills && !byTargets) return;
    const std::string& leader = byKills ? byKills->teamName : byTargets->teamName;
    // Without a team of one's own, whoever leads counts as the enemy.
    const Side side = ownTeam() && ownTeam()->teamName() == leader ? Side::Own : Side::Enemy;
    const std::string who = side == Side::Own ? "hud_leader_own_" : "hud_leader_enemy_";
    Bind(m_Leader, byKills ? DescribeLead(who, *byKills)
                           : QLocalization::Get(who + (byTargets->bByTargets ? "targets" : "targets_tie")));
    Bind(m_Leader, ColorOf(side));
}
void UIPage_TeamScores::OnTick() {
    ShowLeader();
    Show(m_Own, ownTeam(), Side::Own);
    Show(m_Enemy, opponentTeam(), Side::Enemy);
}

// --- dots ---

void UIPage_Aircrafts::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("own", m_Own);
    v("enemy", m_Enemy);
    v("step", m_Step);
    v("room", m_Room);
    v("waitingAlpha", m_DefaultSlotAlpha);
}
void UIPage_Aircrafts::MakeDots(Dots& io_Dots, int i_Count) const { // those of a large team move together
    if (!Provide(io_Dots, size_t(i_Count))) return;
    const Vector3 first = io_Dots.front()->transform().localPosition();
    // Ten dots stand 24 apart, fourteen only 280 / 14 = 20. The first keeps its place, and the
    // sign of its x sends the others further out on that side.
    const float step = std::min(m_Step, m_Room / float(i_Count)) * (first.x < 0 ? -1.f : 1.f);
    for (int i = 1; i < i_Count; ++i)
        io_Dots[size_t(i)]->transform().SetLocalPosition(first + Vector3(step * float(i), 0, 0));
}
void UIPage_Aircrafts::ShowTeam(const Team* i_Team, Side i_Side, Dots& io_Dots) {
    MakeDots(io_Dots, i_Team ? i_Team->competitorCount() : 0);
    // The loop runs over the dots, not the pilots, so a dot without a player is switched off, too.
    // Without a team that is all of them.
    for (size_t i = 0; i < io_Dots.size(); ++i) {
        const Ref<Visual>& dot = io_Dots[i];
        const Competitor* pilot = i_Team ? i_Team->GetCompetitorByIndex(int(i)) : nullptr;
        const PlayerInstance* player = gameMode() && pilot ? gameMode()->GetPlayerInstanceByCompetitor(pilot) : nullptr;
        BindActive(dot, player && (player->currentAircraftGo() || !player->bIsHangarEmpty()));
        if (player) Bind(dot, ColorOf(i_Side).WithAlpha(player->currentAircraftGo() ? 1 : m_DefaultSlotAlpha));
    }
}
void UIPage_Aircrafts::OnTick() {
    ShowTeam(ownTeam(), Side::Own, m_Own);
    ShowTeam(opponentTeam(), Side::Enemy, m_Enemy);
}

// --- what the player has achieved ---

void UIPage_KillCounters::Row::Visit(Fields& v) {
    v("sign", sign);
    v("slot", slot);
}
std::string UIPage_KillCounters::ShapeOf(int i_Count, int i_Slot) {
    // With 7 counted, slot 0 has 7, cut to 5, slot 1 has 2, and slot 2 has -3, raised to 0 and so
    // without a shape. Seven slots show at most 35.
    const int marks = std::clamp(i_Count - i_Slot * c_Marks, 0, c_Marks);
    return marks > 0 ? "icon tally" + std::to_string(marks) : "";
}
void UIPage_KillCounters::Row::Show(int i_Count) {
    BindActive(sign, i_Count > 0);
    if (std::exchange(shown, i_Count) == i_Count) return;
    for (size_t i = 0; i < slots.size(); ++i) {
        const std::string shape = ShapeOf(i_Count, int(i));
        BindActive(slots[i], !shape.empty());
        if (!shape.empty()) slots[i]->SetShape(shape);
    }
}
void UIPage_KillCounters::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("aircrafts", m_Aircrafts);
    v("objectives", m_Objectives);
    v("slots", m_NumCounters);
    v("step", m_Step);
}
void UIPage_KillCounters::OnAwakeCallback() {
    for (Row* row : {&m_Aircrafts, &m_Objectives}) {
        // The slot in the layout is a pattern: it is switched off, and its copies stand in a row
        // that begins at its own place. Without one, Show has only the sign to switch.
        if (!row->slot) continue;
        row->slot->object().SetActive(false);
        for (int i = 0; i < m_NumCounters; ++i) {
            SceneObject* made = Instantiate(row->slot->object(), row->slot->object().parent());
            made->transform().SetLocalPosition(row->slot->transform().localPosition() +
                                               Vector3(m_Step * float(i), 0, 0));
            row->slots.emplace_back(made->GetComponent<AtlasImage>());
        }
    }
}
void UIPage_KillCounters::OnTick() {
    const PlayerInstance* player = PlayerOf(referenceGo());
    const PlayerStats* stats = player ? gameMode()->statistics().GetPlayer(player->playerId()) : nullptr;
    // Without a player or statistics the default counts go the same way, so the rows do not keep
    // those of somebody followed before.
    const CombatCounts counts = stats ? stats->counts : CombatCounts();
    m_Aircrafts.Show(counts.destroyedAircrafts);
    m_Objectives.Show(gameMode() ? gameMode()->CountObjectives(counts) : 0);
}

// --- the line ---

void UIPage_ConnectionStatus::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("label", m_Label);
    v("good", m_GoodColor);
    v("fair", m_FairColor);
    v("bad", m_BadColor);
}
void UIPage_ConnectionStatus::OnAwakeCallback() {
    const auto& limits = GamePlayFab::Get<PTD_ClientSettings>()->networkSettings.uiConnectionStatusSettings;
    // Limits below 1 count as not set and leave the defaults of the class, 80, 160 and 200 ms, in
    // force.
    auto take = [](int32_t& o_Limit, int32_t i_Value) {
        if (i_Value >= 1) o_Limit = i_Value;
    };
    take(m_LowThreshold, limits.lowThreshold);
    take(m_HighThreshold, limits.highThreshold);
    take(m_Limit, limits.limit);
}
void UIPage_ConnectionStatus::OnTick() {
    const auto* line = client() ? client()->connectionStatusTracker() : nullptr;
    BindActive(m_Label, line != nullptr);
    if (!line || !m_Label) return;
    const int ping = line->pingInMs();
    if (std::exchange(m_Shown, ping) != ping) Bind(m_Label, std::to_string(ping) + "ms");
    // A limit itself belongs to the worse side: with the defaults 79 is good, 80 fair and 160 bad.
    m_Label->SetColor(ping < m_LowThreshold ? m_GoodColor : ping < m_HighThreshold ? m_FairColor : m_BadColor);
    // The cosine moves the alpha between 0.1 and 1 about once a second (2 pi / 6 = 1.05 s), so the
    // label does not vanish entirely.
    m_Label->SetAlpha(ping > m_Limit ? 0.55f + 0.45f * float(std::cos(Clock::time * 6)) : 1);
}

} // namespace game

template struct engine::Class<game::UIPage_Timer>;
template struct engine::Class<game::UIPage_TeamScores>;
template struct engine::Class<game::UIPage_Aircrafts>;
template struct engine::Class<game::UIPage_KillCounters>;
template struct engine::Class<game::UIPage_ConnectionStatus>;
