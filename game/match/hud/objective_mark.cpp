/*
 * Draws the marks of places that are fought over and runs the strip that lines them up. LookOf
 * boils an objective down to a small value, and SetLook touches the widgets only when that value
 * differs from the last. The strip refreshes at intervals but blinks on every tick. Refresh counts
 * the points before it places the marks, as the urgency of each depends on the totals.
 */
#include "game/match/hud/objective_mark.h"

#include "engine/objects/fields.h"
#include "engine/time/clock.h"
#include "game/match/combat/places/control_point.h"
#include "game/match/combat/places/ground_target.h"
#include "game/match/combat/places/unit.h"

namespace game {

void UIElement_ObjectiveBase::Visit(Fields& v) {
    v("label", m_Label);
    v("round", m_Round);
    v("angular", m_Angular);
    v("roundBar", m_RoundBar);
    v("angularBar", m_AngularBar);
    v("ownPart", m_BarOutL);
    v("enemyPart", m_BarOutR);
    v("destroyed", m_Destruction);
    v("blink", m_Blink);
    v("minSection", m_MinSection);
    v("blinkDuration", m_BlinkDuration);
    v("blinkColor", m_BlinkColor);
}
void UIElement_ObjectiveBase::SetLook(const ObjectiveLook& i_Look, const Color& i_Own, const Color& i_Enemy) {
    // The first look gets through because m_Look starts with a name of its own. The colours are
    // not compared: new ones take effect only together with a changed look.
    if (m_Look == i_Look) return;
    m_Look = i_Look;
    const bool bEnemy = i_Look.side == Side::Enemy, bNeutral = i_Look.side == Side::Neutral;
    const Color color = bNeutral ? Color(1, 1, 1) : bEnemy ? i_Enemy : i_Own;
    Bind(m_Label, i_Look.name);
    BindActive(m_Round, !bEnemy);
    BindActive(m_Angular, bEnemy);
    BindActive(m_Destruction, i_Look.bDestroyed);
    for (const auto& bar : {m_RoundBar, m_AngularBar}) {
        if (!bar) continue;
        // A neutral place on its way to being taken has an empty bar, since the two parts below
        // show its state. Otherwise at least m_MinSection is filled: 0.01 left still shows as
        // 0.05.
        const bool bEmpty = i_Look.bDestroyed || (bNeutral && !i_Look.bWhole);
        bar->SetFillAmount(bEmpty ? 0 : i_Look.bWhole ? 1 : std::max(i_Look.left, m_MinSection));
        bar->SetColor(color.WithAlpha(bar->color().a));
    }
    auto part = [&](const Ref<UIBasicSprite>& i_Bar, float i_Part, const Color& i_Color) {
        BindActive(i_Bar, bNeutral && i_Part > 0);
        if (!i_Bar) return;
        i_Bar->SetFillAmount(i_Part / 2); // who has the half of it takes it
        i_Bar->SetColor(i_Color.WithAlpha(i_Bar->color().a));
    };
    part(m_BarOutL, i_Look.ownPart, i_Own);
    part(m_BarOutR, i_Look.enemyPart, i_Enemy);
}
void UIElement_ObjectiveBase::SetBlinkMode(BlinkMode i_Mode) {
    // The strip sets the mode with each refresh; without this return the blinking would start over
    // each time.
    if (!m_Blink || m_BlinkMode == i_Mode) return;
    m_BlinkMode = i_Mode;
    m_BlinkFactor = 0;
    m_Blink->SetColor(m_BlinkColor.WithAlpha(0));
}
void UIElement_ObjectiveBase::UpdateBlink(float i_DeltaTime) {
    if (m_BlinkMode == BlinkMode::None || !m_Blink) return;
    const float period = std::max(m_BlinkDuration * (m_BlinkMode == BlinkMode::HighSpeed ? 0.5f : 1), 0.01f);
    m_BlinkFactor = std::fmod(m_BlinkFactor + i_DeltaTime / period, 1.f);
    // A parabola over the period: the alpha is 0 at the start, 0.75 at a quarter, 1 in the middle
    // and 0 again at the end.
    const float away = 2 * m_BlinkFactor - 1;
    m_Blink->SetColor(m_BlinkColor.WithAlpha(Clamp01(1 - away * away)));
}

void ObjectivePage::ForEachObjective(const std::function<void(const Seen&)>& i_Call) {
    for (int i = 0; i < ControlPointManager::controlPointCountMain(); ++i) {
        if (const ControlPoint* point = ControlPointManager::GetControlPointByIndexMain(i)) i_Call({point, false});
    }
    for (int i = 0; i < GroundTargetManager::groundTargetCountMain(); ++i) {
        if (const GroundTarget* target = GroundTargetManager::GetGroundTargetByIndexMain(i)) i_Call({target, true});
    }
}
ObjectiveLook ObjectivePage::LookOf(const Seen& i_Seen) const {
    ObjectiveLook look{.name = i_Seen.objective->displayName(), .side = SideOf(i_Seen.objective->referenceTeam())};
    float total, current;
    i_Seen.objective->ComputeTotalAndCurrentHealth(total, current);
    // Rounded to hundredths, so that tiny changes give an equal look and SetLook has nothing to
    // do. A total of 0 counts as nothing left.
    auto part = [=](float i_Value) { return total > 0 ? std::round(Clamp01(i_Value / total) * 100) / 100 : 0; };
    // This flag alone decides the casts below, so whoever builds a Seen must set it to match the
    // type.
    if (i_Seen.bTarget) {
        look.bDestroyed = !static_cast<const GroundTarget*>(i_Seen.objective)->bIsAlive();
        look.left = look.bDestroyed ? 0 : part(current);
        return look;
    }
    const auto* point = static_cast<const ControlPoint*>(i_Seen.objective);
    auto valueOf = [&](const Team* i_Team) {
        const ControlPoint::TeamData* data = point->GetTeamDataByTeam(i_Team);
        return data ? part(data->teamValue()) : 0;
    };
    look.ownPart = valueOf(ownTeam());
    look.enemyPart = valueOf(opponentTeam());
    // What the other side has gained is missing from the hold: an own point of which the enemy has
    // 0.3 has 0.7 left.
    look.left = 1 - (look.side == Side::Own ? look.enemyPart : look.ownPart);
    return look;
}
ObjectiveLook ObjectivePage::LookOf(const Unit& i_Unit) const {
    ObjectiveLook look;
    if (const auto* point = ControlPointManager::GetControlPointByUnitGroupIdMain(i_Unit.unitGroupId()))
        look = LookOf(Seen{point, false});
    else if (const auto* target = GroundTargetManager::GetGroundTargetByUnitGroupIdMain(i_Unit.unitGroupId()))
        look = LookOf(Seen{target, true});
    // Asked through a unit, neutral means whole. A place that was not found keeps the default
    // look, which is neutral, too.
    look.bWhole = look.side == Side::Neutral;
    return look;
}
void ObjectivePage::Show(UIElement_ObjectiveBase& o_Mark, const Seen& i_Seen) const {
    o_Mark.SetLook(LookOf(i_Seen), ColorOf(Side::Own), ColorOf(Side::Enemy));
}

void UIPage_Objectives_Strip::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("mark", m_Template);
    v("count", m_PoolSize);
    v("step", m_Step);
    v("interval", m_Interval);
}
void UIPage_Objectives_Strip::OnAwakeCallback() {
    m_Marks.Make(m_Template, m_PoolSize);
}
BlinkMode UIPage_Objectives_Strip::BlinkOf(int i_Points, int i_Enemys) {
    // Of 5 points, 3 with the enemy blink normally, 4 or 5 fast. Of 2 points a single one is
    // already fast.
    return i_Enemys >= i_Points - 1   ? BlinkMode::HighSpeed
           : i_Enemys == i_Points - 2 ? BlinkMode::Normal
                                      : BlinkMode::None;
}
void UIPage_Objectives_Strip::OnTick() {
    m_Wait -= Clock::deltaTime;
    if (m_Wait <= 0) Refresh();
    for (size_t i = 0; i < m_Marks.size(); ++i)
        if (m_Marks.At(i)->object().activeSelf()) m_Marks.At(i)->UpdateBlink(Clock::deltaTime);
}
void UIPage_Objectives_Strip::Refresh() {
    m_Wait = m_Interval;
    std::vector<std::pair<Seen, Side>> shown;
    int points = 0, enemys = 0;
    ForEachObjective([&](const Seen& i_Seen) {
        const Side side = SideOf(i_Seen.objective->referenceTeam());
        shown.emplace_back(i_Seen, side);
        points += !i_Seen.bTarget;
        enemys += !i_Seen.bTarget && side == Side::Enemy;
    });
    if (points == 0) // points keep their places, of targets one's own are on the left
        std::stable_partition(shown.begin(), shown.end(),
                              [](const auto& i_Entry) { return i_Entry.second == Side::Own; });
    m_Marks.Begin();
    for (size_t i = 0; i < shown.size(); ++i) {
        const auto& [seen, side] = shown[i];
        UIElement_ObjectiveBase* mark = m_Marks.Show(seen.objective);
        // When there is no mark to be had, the remaining objectives are left out.
        if (!mark) break;
        // Centred: with a step of 52, three marks stand at -52, 0 and 52, four at -78, -26, 26 and
        // 78.
        mark->transform().SetLocalPosition({(float(i) - float(shown.size() - 1) / 2) * m_Step, 0, 0});
        Show(*mark, seen);
        mark->SetBlinkMode(!seen.bTarget && side == Side::Enemy ? BlinkOf(points, enemys) : BlinkMode::None);
    }
    m_Marks.End();
}

} // namespace game

template struct engine::Class<game::UIElement_ObjectiveBase>;
template struct engine::Class<game::UIPage_Objectives_Strip>;
