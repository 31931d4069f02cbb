/*
 * Gives each unit in view that is not on one's own side a marker, and decides which of them also
 * carry words and a lesson. UpdateUnitMarkers runs when the page opens and in every late tick. It
 * first fills the markers between Begin and End, then sorts those shown by distance, lets them
 * claim room for their words, and lastly chooses the one to teach about. The order matters: the
 * words need the places and distances that Show has stored, and Teach needs the sorted list and
 * the result of PlaceWords.
 */
#include "game/match/hud/unit_markers.h"

#include "engine/objects/fields.h"
#include "engine/time/clock.h"
#include "game/common/measures.h"
#include "game/match/combat/armaments/armaments.h"
#include "game/match/combat/guns/guns.h"
#include "game/match/combat/places/unit.h"

#include <algorithm>

namespace game {

void UIElement_UnitMarker::Visit(Fields& v) {
    v("referenceDistance", m_ReferenceDistance);
    v("root", m_Root);
    v("icon", m_Icon);
    v("alpha", m_Alpha);
    v("scale", m_Scale);
    v("name", m_UnitName);
    v("distance", m_Distance);
    v("lesson", m_Lesson);
    v("wordsDistance", m_NameVisibilityThreshold);
    v("pulseColor", m_PulseColor);
}
void UIElement_UnitMarker::Show(const ScreenPlace& i_Place, const std::string& i_UnitId, float i_Distance,
                                const Color& i_Color, float i_Pulse) {
    m_DistanceNow = i_Distance;
    transform().SetLocalPosition(i_Place.place);
    // A marker can pass to another unit, so the name is looked up again only when the id differs
    // from the one shown.
    if (std::exchange(m_ShownId, i_UnitId) != i_UnitId) Bind(m_UnitName, NameOfUnit(i_UnitId));
    if (std::exchange(m_ShownDistance, int(i_Distance / 100)) != m_ShownDistance)
        Bind(m_Distance, UnitConversionUtils::GetNauticalLengthString(i_Distance, true, "F1"));
    // Runs from 0 at the unit to 1 at the reference distance and stays there: with 3000, a
    // distance of 1500 gives 0.5 and 6000 gives 1. Both curves are read with it.
    const float t = Clamp01(i_Distance / std::max(m_ReferenceDistance, 0.001f));
    if (m_Root) {
        m_Root->transform().SetLocalScale(Vector3::One() * m_Scale.Evaluate(t));
        m_Root->SetAlpha(m_Alpha.Evaluate(t));
    }
    Bind(m_UnitName, i_Color);
    Bind(m_Distance, i_Color);
    // Only the icon pulses towards the other colour; name and distance keep that of the side.
    Bind(m_Icon, Lerp(i_Color, m_PulseColor, i_Pulse));
}
void UIElement_UnitMarker::PlaceWords(bool i_bInReach, WordSpace& io_Space) {
    // Words that are hidden must find 8 units more on every side than words already shown, so that
    // they do not flicker at the edge of a gap. A name 60 wide needs 76 by 104 to appear, but 60
    // by 88 to stay.
    const float width = std::max(m_UnitName ? m_UnitName->printedSize().x : 0, 60.f), spare = m_bWords ? 0.f : 8.f;
    const Vector3 place = transform().localPosition();
    // Take comes last, so a marker out of reach or too far away claims no room from others. With a
    // threshold of 0.4 and a reference distance of 3000, words end at 1200.
    m_bWords = i_bInReach && m_DistanceNow < m_NameVisibilityThreshold * m_ReferenceDistance &&
               io_Space.Take({place.x - width / 2 - spare, place.y - 44 - spare, width + 2 * spare, 88 + 2 * spare});
    BindActive(m_UnitName, m_bWords);
    BindActive(m_Distance, m_bWords);
}

void UIPage_UnitMarkers::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("marker", m_Template);
    v("count", m_MaxUnitMarkers);
    v("lessonBattles", m_LessonBattles);
    v("rangeFactor", m_VisibilityRangeFactor);
    v("rangeOffset", m_VisibilityRangeOffset);
    v("pulse", m_PulseTime);
}
void UIPage_UnitMarkers::UpdateUnitMarkers() {
    const Guns* guns = referenceGo() ? referenceGo()->GetComponent<Guns>() : nullptr;
    // A zero-damage distance of 1000 with a factor of 1.2 and an offset of 50 reaches 1250.
    // Without guns it is 0, which below means no limit by reach.
    const float reach =
        guns ? guns->ComputeMachineGunZeroDamageDistance() * m_VisibilityRangeFactor + m_VisibilityRangeOffset : 0;
    // One phase for all markers, so they beat together. It climbs to 1 and starts over; a pulse
    // time of 0 holds it at 0.
    m_Pulse = m_PulseTime > 0 ? std::fmod(m_Pulse + Clock::deltaTime / m_PulseTime, 1.f) : 0;
    m_Markers.Begin();
    if (camera()) {
        ForEachUnit([&](Unit& i_Unit) {
            const Side side = SideOf(i_Unit.object()); // who wants a place that is nobody's has to shoot there, too
            if (side == Side::Own) return;
            const Vector3 place = i_Unit.transform().position();
            const ScreenPlace seen = PlaceOnScreen(place);
            UIElement_UnitMarker* marker = seen.bInside ? m_Markers.Show(&i_Unit) : nullptr;
            if (marker) marker->Show(seen, i_Unit.unitId(), DistanceTo(place), ColorOf(side), m_Pulse);
        });
    }
    m_Words.Begin(transform(), windowSize());
    m_InOrder.clear();
    m_Markers.ForShown([this](UIElement_UnitMarker& i_Marker) { m_InOrder.push_back(&i_Marker); });
    // Nearest first, so that where words would overlap the nearer unit has the first claim. Teach
    // relies on this order, too.
    std::ranges::sort(m_InOrder, {}, &UIElement_UnitMarker::distance);
    for (UIElement_UnitMarker* marker : m_InOrder)
        marker->PlaceWords(reach <= 0 || marker->distance() <= reach, m_Words);
    Teach();
    m_Markers.End();
}
void UIPage_UnitMarkers::Teach() {
    UIElement_UnitMarker *nearest = nullptr, *taught = nullptr;
    // The first marker with words is the nearest one. The one taught last time counts only if it
    // is still shown with its words.
    for (UIElement_UnitMarker* marker : m_InOrder) {
        if (!marker->bHasWords()) continue;
        if (!nearest) nearest = marker;
        if (marker == m_Taught.get()) taught = marker;
    }
    const bool bTeaches =
        client() && IsOwnAircraft() && !client()->view().bOutOfBounds && playedBattles() < m_LessonBattles;
    m_Taught = bTeaches ? TargetToTeach(taught, nearest) : nullptr;
    const auto* armaments = referenceGo() ? referenceGo()->GetComponent<Armaments>() : nullptr;
    const bool bBombs = armaments && armaments->HasArmamentsOfType(Armament::Type::Bomb);
    // Goes through all shown markers, so that the one taught before loses its lesson. Bombs on
    // board take precedence over the guns.
    for (UIElement_UnitMarker* marker : m_InOrder)
        marker->Teach(marker != m_Taught.get() ? TargetLesson::None : bBombs ? TargetLesson::Bomb : TargetLesson::Fire);
}

} // namespace game

template struct engine::Class<game::UIElement_UnitMarker>;
template struct engine::Class<game::UIPage_UnitMarkers>;
