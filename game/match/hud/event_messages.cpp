#include "game/match/hud/event_messages.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "engine/time/clock.h"
#include "framework/runtime/localization.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/modes/dogfight.h"
#include "game/match/modes/total_defense.h"

namespace game {

static const EventMessageKind c_Kinds[] = {
    {"hud_message_wave_boss_destroyed", false, 0},
    {"hud_message_objective_conquered", false, 1},
    {"hud_message_objective_lost", false, 2},
    {"hud_message_objective_almost_conquered", false, 3},
    {"hud_message_objective_almost_lost", false, 4},
    {"hud_message_ground_target_destroyed", false, 5},
    {"hud_message_ground_target_lost", false, 6},
    {"hud_message_ground_target_almost_destroyed", false, 7},
    {"hud_message_ground_target_almost_lost", false, 8},
    {"hud_message_dogfight_almost_win", false, 10},
    {"hud_message_dogfight_almost_lost", false, 11},
    {"hud_message_dogfight_half_kills_reached", false, 12},
    {"hud_message_dogfight_half_kills_reached_opponents", false, 13},
    {"hud_message_dogfight_victory_conditions", false, 14},
    {"hud_message_final_wave_incoming", false, 20},
    {"", false, 21}, // what only a mode knows
    {"hud_message_boss_wave_incoming", false, 22},
    {"hud_message_wave_incoming", false, 23},
    {"bomb", true, 0},
    {"gun", true, 1},
};

const EventMessageKind& EventMessageSlots::Find(std::string_view i_Key) {
    const EventMessageKind* own = nullptr;
    for (const EventMessageKind& kind : c_Kinds) {
        if (kind.key == i_Key) return kind;
        if (kind.key.empty()) own = &kind;
    }
    return *own;
}
bool EventMessageSlots::Offer(const EventMessageKind& i_Kind, std::string i_Text,
                              std::optional<ObjectiveLook> i_Place) {
    Slot& slot = m_Slots[i_Kind.bHit];
    if (slot.priority >= 0 && slot.priority < i_Kind.priority) return false;
    slot = {std::move(i_Text), std::move(i_Place), i_Kind.priority, i_Kind.bHit ? hitDuration : duration};
    return true;
}
void EventMessageSlots::Step(float i_DeltaTime) {
    for (Slot& slot : m_Slots) {
        if (slot.priority < 0) continue;
        slot.time -= i_DeltaTime;
        if (slot.time <= 0) slot = {};
    }
}
void EventMessageSlots::Clear() {
    for (Slot& slot : m_Slots) slot = {};
}

void UIPage_EventMessage::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("message", m_Message);
    v("hit", m_HitMessage);
    v("pin", m_Pin);
    v("pinGap", m_PinGap);
    v("source", m_AudioSource);
    v("hitSound", m_HitSound);
    v("destroyedSound", m_DestroyedSound);
    v("duration", m_Slots.duration);
    v("hitDuration", m_Slots.hitDuration);
}
void UIPage_EventMessage::OnAwakeCallback() {
    WordSpace::Reserve(m_Message);
    WordSpace::Reserve(m_HitMessage);
}
void UIPage_EventMessage::Offer(std::string_view i_Key, int i_Number, std::optional<ObjectiveLook> i_Place) {
    if (i_Key.empty()) return;
    m_Slots.Offer(EventMessageSlots::Find(i_Key), SafeFormat(QLocalization::Get(std::string(i_Key)), i_Number),
                  std::move(i_Place));
}
void UIPage_EventMessage::OnOpen() {
    m_bOpened = true;
    m_Slots.Clear();
    Follow();
    auto* dogfight = dynamic_cast<DogfightGameMode*>(gameMode());
    if (dogfight && !std::exchange(m_bBegun, true))
        Offer("hud_message_dogfight_victory_conditions", dogfight->killsToWin());
}
void UIPage_EventMessage::OnClose() {
    m_bOpened = false;
    m_WhileOpen.Stop();
    m_Slots.Clear();
}
void UIPage_EventMessage::OnReferencesChanged() {
    if (m_bOpened) Follow();
}
void UIPage_EventMessage::Follow() {
    m_WhileOpen.Stop();
    using Health = EntityHealth;
    using Source = EntityHealthDamageSource;
    using Params = EntityDamagedEventParams;
    if (GameMode* mode = gameMode()) {
        m_WhileOpen.To(mode->combat().aircrafts.onDamagedEvent(),
                       [this](Health&, const Source& s, const Params& p) { OnHit(s, p, true); });
        m_WhileOpen.To(mode->combat().units.onDamagedEvent(),
                       [this](Health&, const Source& s, const Params& p) { OnHit(s, p, false); });
        m_WhileOpen.To(mode->onAnnouncedEvent(),
                       [this](const std::string& i_Key, int i_Number) { Offer(i_Key, i_Number); });
        m_WhileOpen.To(mode->onAircraftLostEvent(),
                       [this](PlayerInstance& i_Player, const Source&) { OnAircraftLost(i_Player); });
    }
    if (auto* points = ControlPointManager::instance()) {
        for (int i = 0; i < points->count(); ++i)
            if (ControlPoint* point = points->GetByIndex(i)) FollowPoint(*point);
        m_WhileOpen.To(points->onRegisteredEvent(), this, &UIPage_EventMessage::FollowPoint);
    }
    if (auto* targets = GroundTargetManager::instance()) {
        for (int i = 0; i < targets->count(); ++i)
            if (GroundTarget* target = targets->GetByIndex(i)) FollowTarget(*target);
        m_WhileOpen.To(targets->onRegisteredEvent(), this, &UIPage_EventMessage::FollowTarget);
    }
}

// --- points and targets ---

void UIPage_EventMessage::FollowPoint(ControlPoint& i_Point) {
    m_WhileOpen.To(i_Point.onControlValuesChangedEvent(),
                   [this](ControlPoint& i_Changed, const EntityHealthDamageSource&) { OnValuesChanged(i_Changed); });
    m_WhileOpen.To(i_Point.onControlChangedEvent(),
                   [this](ControlPoint& p, float, const EntityHealthDamageSource&, Team* i_Before, Team* i_Now) {
                       OnControlChanged(p, i_Before, i_Now);
                   });
}
void UIPage_EventMessage::FollowTarget(GroundTarget& i_Target) {
    m_WhileOpen.To(i_Target.onGroundTargetDamagedEvent(),
                   [this](GroundTarget& i_Damaged, const EntityHealthDamageSource&, const EntityDamagedEventParams& p) {
                       OnTargetDamaged(i_Damaged, p);
                   });
    m_WhileOpen.To(
        i_Target.onGroundTargetDestroyedEvent(), [this](GroundTarget& i_Lost, const EntityHealthDamageSource&) {
            const Side side = SideOf(i_Lost.referenceTeam());
            if (side == Side::Neutral) return;
            Offer(side == Side::Enemy ? "hud_message_ground_target_destroyed" : "hud_message_ground_target_lost", 0,
                  LookOf(Seen{&i_Lost, true}));
        });
}
static bool HasPassedHalf(float i_Total, float i_Before, float i_Now) {
    return i_Total > 2 * i_Before && i_Total <= 2 * i_Now;
}
void UIPage_EventMessage::OnValuesChanged(ControlPoint& i_Point) {
    const Side holder = SideOf(i_Point.referenceTeam());
    if (holder == Side::Neutral) return;
    const bool bEnemys = holder == Side::Enemy;
    const ControlPoint::TeamData* attacker = i_Point.GetTeamDataByTeam(bEnemys ? ownTeam() : opponentTeam());
    float total, current;
    i_Point.ComputeTotalAndCurrentHealth(total, current);
    if (attacker && HasPassedHalf(total, attacker->prevTeamValue(), attacker->teamValue()))
        Offer(bEnemys ? "hud_message_objective_almost_conquered" : "hud_message_objective_almost_lost", 0,
              LookOf(Seen{&i_Point, false}));
}
void UIPage_EventMessage::OnControlChanged(const ControlPoint& i_Point, Team* i_Before, Team* i_Now) {
    if (SideOf(i_Now) == Side::Own)
        Offer("hud_message_objective_conquered", 0, LookOf(Seen{&i_Point, false}));
    else if (SideOf(i_Before) == Side::Own && SideOf(i_Now) == Side::Enemy)
        Offer("hud_message_objective_lost", 0, LookOf(Seen{&i_Point, false}));
}
void UIPage_EventMessage::OnTargetDamaged(GroundTarget& i_Target, const EntityDamagedEventParams& p) {
    const Side side = SideOf(i_Target.referenceTeam());
    float total, current;
    i_Target.ComputeTotalAndCurrentHealth(total, current);
    const float before = current + p.prevEntityHealth - p.currEntityHealth;
    if (side == Side::Neutral || !HasPassedHalf(total, total - before, total - current)) return;
    Offer(side == Side::Enemy ? "hud_message_ground_target_almost_destroyed" : "hud_message_ground_target_almost_lost",
          0, LookOf(Seen{&i_Target, true}));
}

// --- hits ---

void UIPage_EventMessage::OnHit(const EntityHealthDamageSource& i_Source, const EntityDamagedEventParams& p,
                                bool i_bAircraft) {
    if (p.damageType == DamageType::HealthRegen || p.prevEntityHealth <= 0)
        return; // units that heal say so in every step
    if (!referenceGo() || i_Source.GetSourceGo() != referenceGo()) return;
    const bool bDestroyed = p.currEntityHealth <= 0;
    if (!i_bAircraft && p.damageType == DamageType::Bomb) {
        ++(bDestroyed ? m_Hits.bombDestroyed : m_Hits.bombed);
        return;
    }
    m_Hits.bGun = true;
    m_Hits.bAircraft = i_bAircraft;
    m_Hits.bDestroyed = bDestroyed;
}
void UIPage_EventMessage::ShowHits() {
    auto text = [](const char* i_Key) { return QLocalization::Get(std::string("hud_message_") + i_Key); };
    const Hits hits = std::exchange(m_Hits, {});
    if (m_AudioSource && (hits.bGun || hits.bombed + hits.bombDestroyed > 0))
        m_AudioSource->PlayOneShot(hits.bDestroyed || hits.bombDestroyed > 0 ? m_DestroyedSound : m_HitSound);
    std::string bombs;
    if (hits.bombed > 0) bombs = text("hit") + " x" + std::to_string(hits.bombed);
    if (hits.bombDestroyed > 0)
        bombs += (bombs.empty() ? "" : " - ") + text("destroyed") + " x" + std::to_string(hits.bombDestroyed);
    if (!bombs.empty()) m_Slots.Offer(EventMessageSlots::Find("bomb"), text("unit") + " " + bombs);
    if (hits.bGun)
        m_Slots.Offer(EventMessageSlots::Find("gun"),
                      text(hits.bAircraft ? "aircraft" : "unit") + " " + text(hits.bDestroyed ? "destroyed" : "hit"));
}

// --- kills ---

static int HalfOf(int i_KillsToWin) {
    return (i_KillsToWin + 1) / 2;
}
std::string_view UIPage_EventMessage::KillMessage(Side i_Side, int i_Lost, int i_KillsToWin) {
    const bool bEnemy = i_Side == Side::Enemy;
    if (i_Lost == i_KillsToWin - 1)
        return bEnemy ? "hud_message_dogfight_almost_win" : "hud_message_dogfight_almost_lost";
    if (i_Lost != HalfOf(i_KillsToWin)) return "";
    return bEnemy ? "hud_message_dogfight_half_kills_reached" : "hud_message_dogfight_half_kills_reached_opponents";
}
void UIPage_EventMessage::OnAircraftLost(PlayerInstance& i_Player) {
    auto* dogfight = dynamic_cast<DogfightGameMode*>(gameMode());
    if (!dogfight || !i_Player.team()) return;
    const int kills = dogfight->killsToWin();
    Offer(KillMessage(SideOf(i_Player.team()), dogfight->ComputeLostAircrafts(*i_Player.team()), kills),
          kills - HalfOf(kills));
}

// --- waves ---

void UIPage_EventMessage::TellWave() {
    const auto* defense = dynamic_cast<const TotalDefenseGameMode*>(gameMode());
    if (!defense || defense->currentWaveIndex() <= m_LastWave) return;
    m_LastWave = defense->currentWaveIndex();
    Offer(defense->WaveMessage(), m_LastWave + 1);
}

void UIPage_EventMessage::OnLateTick() {
    m_Slots.Step(Clock::deltaTime);
    TellWave();
    ShowHits();
    for (bool bHit : {false, true}) {
        const EventMessageSlots::Slot& slot = m_Slots.slot(bHit);
        const Ref<TextLabel>& label = bHit ? m_HitMessage : m_Message;
        BindActive(label, slot.priority >= 0);
        if (slot.priority < 0 || !label) continue;
        Bind(label, slot.text);
        label->SetAlpha(Clamp01(slot.time / 0.4f)); // goes softly
    }
    const EventMessageSlots::Slot& slot = m_Slots.slot(false);
    BindActive(m_Pin, slot.place.has_value());
    if (!slot.place || !m_Pin || !m_Message) return;
    m_Pin->SetLook(*slot.place, ColorOf(Side::Own), ColorOf(Side::Enemy));
    m_Pin->transform().SetLocalPosition(m_Message->transform().localPosition() -
                                        Vector3(m_Message->printedSize().x / 2 + m_PinGap, 0, 0));
}

} // namespace game

template struct engine::Class<game::UIPage_EventMessage>;
