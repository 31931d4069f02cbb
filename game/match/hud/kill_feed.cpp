/*
 * Turns the loss of an aircraft into a line of text and lets it slide down, fade and go.
 * OnAircraftDestroyed fills a GameLog, AddNewLog takes a widget from the free ones and has it
 * write, measure and arrange itself, and OnTick then moves and fades it. A widget is either in
 * m_Free or in m_LogEntries, and Release brings it back. The lines belong to one game mode: with
 * another one they are cleared and the listening starts anew.
 */
#include "game/match/hud/kill_feed.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "engine/time/clock.h"
#include "framework/runtime/localization.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/combat/places/control_point.h"
#include "game/match/combat/places/ground_target.h"
#include "game/match/combat/places/unit.h"

namespace game {

std::string GameLog::Who::InWords(bool i_bWithAircraft) const {
    // Without a name the aircraft is given even if i_bWithAircraft is false, so that the shorter
    // form is not blank.
    if (name.empty()) return aircraft;
    return aircraft.empty() || !i_bWithAircraft ? name : name + " (" + aircraft + ")";
}

void UIElement_GameLog::Visit(Fields& v) {
    v("room", m_Room);
    v("plate", m_Plate);
    v("icon", m_KillIcon);
    v("killer", m_Killer);
    v("killed", m_Killed);
    v("pin", m_Pin);
    v("pinWidth", m_PinWidth);
    v("color", m_PlateColor);
    v("ownColor", m_OwnPlateColor);
    v("gap", m_Gap);
}
static float WidthOf(const Ref<TextLabel>& i_Label) {
    return i_Label && i_Label->object().activeSelf() ? i_Label->printedSize().x : 0;
}
static void CutToFit(const Ref<TextLabel>& i_First, const Ref<TextLabel>& i_Second, float i_Room) {
    const float first = WidthOf(i_First), second = WidthOf(i_Second);
    if (first + second <= i_Room) return;
    // With room for 300, widths 200 and 180 are both cut to 150. Widths 250 and 80 become 220 and
    // 80: the short second leaves its rest to the first. Widths 100 and 260 become 100 and 200,
    // the other way round.
    const float mostOfFirst = std::max(i_Room / 2, i_Room - second); // what one leaves is the other's
    for (const auto& [label, most] :
         {std::pair(i_First, mostOfFirst), {i_Second, i_Room - std::min(first, mostOfFirst)}}) {
        if (WidthOf(label) <= most) continue;
        label->SetOverflow(Overflow::Cut);
        label->SetWidth(int(most));
    }
}
void UIElement_GameLog::SetData(const GameLog& i_Log, const Color& i_Own, const Color& i_Enemy) {
    const bool bCrashed = i_Log.kind == GameLog::Kind::AircraftCrashed;
    const bool bUnit = i_Log.kind == GameLog::Kind::AircraftDestroyedByUnit;
    // What is shown has to be settled before anything is measured, because WidthOf and RoomForText
    // count active parts alone.
    BindActive(m_Pin, bUnit);
    if (m_Pin && bUnit) m_Pin->SetLook(i_Log.place, i_Own, i_Enemy);
    BindActive(m_Killer, !bCrashed);
    BindActive(m_KillIcon, !bCrashed);
    WriteNames(i_Log, true);
    // Space is won in two steps: first both lose the aircraft in brackets, and if that is not
    // enough the names are cut or, after a crash, the sentence shrinks.
    if (WidthOf(m_Killer) + WidthOf(m_Killed) > RoomForText()) WriteNames(i_Log, false);
    if (bCrashed)
        m_Killed->SetMaxWidth(int(RoomForText())); // a sentence gets smaller: its end says what happened
    else
        CutToFit(m_Killer, m_Killed, RoomForText());
    Bind(m_Killer, i_Log.killer.color);
    Bind(m_Killed, i_Log.killed.color);
    Bind(m_KillIcon, i_Log.killed.color);
    Bind(m_Plate, i_Log.bOwn ? m_OwnPlateColor : m_PlateColor);
    Arrange();
}
void UIElement_GameLog::WriteNames(const GameLog& i_Log, bool i_bWithAircraft) {
    std::string killed = i_Log.killed.InWords(i_bWithAircraft);
    if (i_Log.kind == GameLog::Kind::AircraftCrashed) {
        const std::string key = i_Log.bWater ? "water" : "ground";
        // The name goes into the translated sentence, so after a crash the label of the killed
        // holds all the text there is.
        killed = SafeFormat(QLocalization::Get("ingame_message_log_crashed_" + key), killed);
    }
    // This has to come before the new text, or WidthOf would measure the old limit and not the
    // natural width.
    for (const auto& label : {m_Killer, m_Killed}) { // which may have been cut for another line
        label->SetOverflow(Overflow::Grow);
        label->SetMaxWidth(0);
    }
    Bind(m_Killer, i_Log.killer.InWords(i_bWithAircraft));
    Bind(m_Killed, killed);
}
// Has to take off the same gaps that Arrange puts in. With a room of 500, a gap of 10, an icon of
// 40 and a pin of 30 it is 480 - 60 - 40 = 380; the five gaps are those around and between the
// four parts.
float UIElement_GameLog::RoomForText() const {
    float room = float(m_Room->width()) - 2 * m_Gap;
    if (m_KillIcon->object().activeSelf()) room -= float(m_KillIcon->width()) + 2 * m_Gap;
    if (m_Pin->object().activeSelf()) room -= m_PinWidth + m_Gap;
    return room;
}
void UIElement_GameLog::Arrange() { // from the right: killed, sign, killer, the place he stands at
    // x is the right edge of the next part and runs to the left. With a gap of 10, killed 100,
    // icon 40 and killer 120 it goes from -10 to -120, -170 and -300, so the plate gets a width of
    // 300, margins included.
    float x = -m_Gap;
    auto put = [&](Visual* i_Part, float i_Width) {
        if (!i_Part || !i_Part->object().activeSelf()) return;
        i_Part->transform().SetLocalPosition({x, 0, 0});
        x -= i_Width + m_Gap;
    };
    put(m_Killed.get(), WidthOf(m_Killed));
    put(m_KillIcon.get(), m_KillIcon ? float(m_KillIcon->width()) : 0);
    put(m_Killer.get(), WidthOf(m_Killer));
    if (m_Pin && m_Pin->object().activeSelf()) {
        // The pin is placed by its middle, the other parts by their right edge.
        m_Pin->transform().SetLocalPosition({x - m_PinWidth / 2, 0, 0});
        x -= m_PinWidth + m_Gap;
    }
    if (m_Plate) m_Plate->SetWidth(int(-x));
}

void UIPage_GameLog::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("line", m_Template);
    v("count", m_MaxConcurrentLog);
    v("duration", m_LogDuration);
    v("shiftTime", m_LogShiftTime);
    v("lineHeight", m_LineHeight);
    v("bossColor", m_BossColor);
}
void UIPage_GameLog::OnAwakeCallback() {
    if (!m_Template) return;
    m_Template->object().SetActive(false);
    // One more than may be seen, since AddNewLog takes a new line before it releases the oldest:
    // for 5 lines there are 6 widgets.
    for (int i = 0; i <= m_MaxConcurrentLog; ++i) {
        SceneObject* made = Instantiate(m_Template->object(), m_Template->object().parent());
        made->SetActive(false);
        m_Free.emplace_back(made->GetComponent<UIElement_GameLog>());
    }
}
void UIPage_GameLog::OnReferencesChanged() {
    // Other references may change while the mode stays; then the lines are kept.
    if (m_HeardFrom.get() == gameMode()) return;
    m_HeardFrom = gameMode();
    m_InMatch.Stop();
    while (!m_LogEntries.empty()) Release(0);
    if (gameMode())
        m_InMatch.To(gameMode()->combat().aircrafts.onDestroyedEvent(), this, &UIPage_GameLog::OnAircraftDestroyed);
}
void UIPage_GameLog::Release(size_t i_Index) {
    BindActive(m_LogEntries[i_Index].line, false);
    m_Free.push_back(m_LogEntries[i_Index].line);
    m_LogEntries.erase(m_LogEntries.begin() + std::ptrdiff_t(i_Index));
}
void UIPage_GameLog::AddNewLog(const GameLog& i_Log) {
    if (m_Free.empty() || !m_Free.front()) return;
    // A place of -1 is one line above the top, from where the new line slides in. The reference
    // holds until Release erases from the vector, so that comes last.
    LogEntry& entry = m_LogEntries.emplace_back(LogEntry{m_Free.front(), Clock::time + double(m_LogDuration.y), -1});
    m_Free.erase(m_Free.begin());
    BindActive(entry.line, true);
    entry.line->SetData(i_Log, ColorOf(Side::Own), ColorOf(Side::Enemy));
    if (int(m_LogEntries.size()) > m_MaxConcurrentLog) Release(0);
}
void UIPage_GameLog::OnTick() {
    // With a duration of 5 and 7 the fading takes 2 s: a line with 3 s left is opaque, with 1 s
    // left it has an alpha of 0.5.
    const float fading = m_LogDuration.y - m_LogDuration.x;
    // Backwards, because Release erases the entry and moves up those behind it, which have been
    // dealt with by then.
    for (size_t i = m_LogEntries.size(); i-- > 0;) {
        LogEntry& entry = m_LogEntries[i];
        const auto left = float(entry.end - Clock::time);
        if (left <= 0) {
            Release(i);
            continue;
        }
        if (auto* widget = entry.line->GetComponent<Visual>())
            widget->SetAlpha(fading > 0 ? Clamp01(left / fading) : 1);
    }
    for (size_t i = 0; i < m_LogEntries.size(); ++i) {
        LogEntry& entry = m_LogEntries[i];
        // The newest is last in the vector and wants place 0; of three lines the oldest wants 2.
        // When the oldest goes, size and index both fall by one, so the others stay where they
        // are.
        const float wanted = float(m_LogEntries.size() - 1 - i);
        // A shift time of 0.2 s means five lines a second, or half a line in 0.1 s; the lower
        // limit keeps a time of zero from dividing.
        entry.place = std::min(wanted, entry.place + Clock::deltaTime / std::max(m_LogShiftTime, 0.01f));
        if (entry.place > wanted) entry.place = wanted;
        entry.line->transform().SetLocalPosition({0, -entry.place * m_LineHeight, 0});
    }
}

Color UIPage_GameLog::ColorOfAircraft(const SceneObject& i_Aircraft) const {
    const auto* aircraft = i_Aircraft.GetComponent<Aircraft>();
    return aircraft && aircraft->settings().bIsWaveBoss ? m_BossColor : ColorOf(SideOf(i_Aircraft));
}
void UIPage_GameLog::OnAircraftDestroyed(EntityHealth& i_Health, const EntityHealthDamageSource& i_Source,
                                         const EntityDamagedEventParams& i_Params) {
    const auto* victim = i_Health.GetComponent<Aircraft>();
    if (!victim) return;
    GameLog log{.killed = {NameOfPilot(victim->settings().ownerPlayerId),
                           ShortNameOfAircraft(victim->settings().aircraftId), ColorOfAircraft(victim->object())}};
    log.bOwn = &i_Health.object() == referenceGo();
    // Asked before the source, so a crash names no killer, whatever the source says. bOwn is
    // already set, and the player's own crash gets his plate.
    if (i_Params.damageType == DamageType::Collision || i_Params.damageType == DamageType::Water) {
        log.kind = GameLog::Kind::AircraftCrashed;
        log.bWater = i_Params.damageType == DamageType::Water;
        AddNewLog(log);
        return;
    }
    const SceneObject* source = i_Source.GetSourceGo(); // none: it has gone before its bullets arrived
    log.bOwn |= source && source == referenceGo();
    if (i_Source.sourceEntityCategory == IEntity::Category::Aircraft) {
        // Names come from the ids in the source, which are there even when the object has gone.
        // The colour then falls back to the team's, also for a boss.
        log.killer = {NameOfPilot(i_Source.sourcePlayerId), ShortNameOfAircraft(i_Source.sourceEntityId),
                      source ? ColorOfAircraft(*source) : ColorOf(SideOf(i_Source.GetTeam()))};
    } else if (i_Source.sourceEntityCategory == IEntity::Category::Unit) { // also one of a point that is nobody's
        const auto* unit = source ? source->GetComponent<Unit>() : nullptr;
        log.kind = GameLog::Kind::AircraftDestroyedByUnit;
        // Without the unit its place is unknown, and a default look stands in, which also gives
        // the killer's colour.
        log.place = unit ? LookOf(*unit) : ObjectiveLook{.bWhole = true};
        log.killer = {NameOfUnit(i_Source.sourceEntityId), "", ColorOf(log.place.side)};
    } else {
        return;
    }
    AddNewLog(log);
}

} // namespace game

template struct engine::Class<game::UIElement_GameLog>;
template struct engine::Class<game::UIPage_GameLog>;
