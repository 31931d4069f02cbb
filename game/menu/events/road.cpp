/*
 * Converts values into places along the road, places into positions on the track, and the visible
 * part of the track back into station indices. SetStations has to come before SetProgress and
 * SetFill, because both measure against its line. A small set of station objects is handed from
 * index to index by Arrange whenever the view moves, and the fill callback writes the content each
 * time an object gets a new index.
 */
#include "game/menu/events/road.h"

#include "engine/objects/fields.h"

#include <algorithm>
#include <cmath>

namespace game {

float RoadLine::PlaceOfValue(int32_t i_Value) const {
    // Finds the first station that asks for at least this value, which needs the rising order. Of
    // several with the same need it is the first.
    const auto next = std::lower_bound(needed.begin(), needed.end(), i_Value);
    if (next == needed.end()) return length();
    const float place = PlaceOf(int(next - needed.begin()));
    const int32_t before = next == needed.begin() ? 0 : *(next - 1);
    // A first station that asks for 0 has no way before it, and the step below would divide by
    // zero.
    if (place <= 0 || *next <= before) return place;
    // For 300 on {100, 250, 500} the next station is 500 at place 3 and the one before asks for
    // 250, so 3 - 200 / 250 = 2.2. A negative value counts as 0 here.
    return place - float(*next - std::max(i_Value, before)) / float(*next - before);
}

void UIElement_Road::Visit(Fields& v) {
    v("area", m_Area);
    v("track", m_Track);
    v("station", m_Station);
    v("currentBar", m_CurrentBar);
    v("highestBar", m_HighestBar);
    v("thumb", m_Thumb);
    v("thumbText", m_ThumbText);
    v("leftButton", m_LeftButton);
    v("rightButton", m_RightButton);
    v("distance", m_Distance);
    v("margin", m_Margin);
}

void UIElement_Road::SetStations(std::vector<int32_t> i_Needed) {
    m_Line.needed = std::move(i_Needed);
    if (m_Track) {
        // With a margin of 160 and a distance of 240, {100, 250, 500} has length 3 and gives 320 +
        // 720 = 1040.
        m_Track->SetWidth(std::max(2, int(2 * m_Margin + m_Line.length() * m_Distance)));
        UpdateHierarchyAnchors(&m_Track->transform(), false);
    }
    if (m_Area) {
        m_Area->InvalidateBounds();
        m_Area->RestrictWithinBounds(true);
    }
    Refresh();
}

// --- how far one is ---

void UIElement_Road::SetProgress(int32_t i_Current, int32_t i_Highest) {
    SetFill(m_Line.PlaceOfValue(i_Current), m_Line.PlaceOfValue(i_Highest));
}
void UIElement_Road::SetFill(float i_Current, float i_Highest) {
    // At least 1, so that an empty road, or one with a single station at 0, does not divide by
    // zero.
    const float length = std::max(m_Line.length(), 1.f);
    m_Current = Clamp(i_Current, 0, m_Line.length());
    Bind(m_CurrentBar, m_Current / length);
    // The highest bar never falls behind the current one, so a caller may leave the highest value
    // out.
    Bind(m_HighestBar, Clamp01(std::max(i_Highest, i_Current) / length));
    if (m_Thumb) m_Thumb->SetLocalPosition({XOf(m_Current), m_Thumb->localPosition().y, 0});
}

// --- the view ---

void UIElement_Road::ShowGoal(bool i_bAtOnce) {
    if (!m_Area || !m_Area->pane()) return;
    const Vector4 view = m_Area->pane()->finalClipRegion();
    const float before = m_Area->transform().localPosition().x;
    const Vector3 goal =
        m_Area->transform().InverseTransformPoint(m_Track->transform().TransformPoint({GoalX(), 0, 0}));
    // Left-over scrolling would carry the view away from the goal again.
    m_Area->momentum = {};
    // Puts the goal in the middle of the view; the restriction then pulls back at the ends of the
    // road, where the middle cannot be reached.
    m_Area->MoveRelative({view.x - goal.x, 0});
    m_Area->RestrictWithinBounds(true);
    if (i_bAtOnce) return;
    // The end position is known only after the restricted move above. So the area is put back and
    // glides there: from 0 to -480, it first moves by +480 and then has -480 as its target.
    constexpr float c_Strength = 8;
    const float after = m_Area->transform().localPosition().x;
    m_Area->MoveRelative({before - after, 0}); // and now there in sight of the player
    Vector3 target = m_Area->transform().localPosition();
    target.x = after;
    GlideTo::Begin(m_Area->object(), target, c_Strength);
}
void UIElement_Road::OnUpdate() {
    if (!m_Area || !m_Area->pane() || !m_Track) return;
    constexpr float c_Half = 60; // of what stands there, in units: out of view only as a whole
    const Vector4 view = m_Area->pane()->finalClipRegion();
    const Vector3 goal =
        m_Area->transform().InverseTransformPoint(m_Track->transform().TransformPoint({GoalX(), 0, 0}));
    BindActive(m_LeftButton, goal.x + c_Half < view.x - view.z / 2);
    BindActive(m_RightButton, goal.x - c_Half > view.x + view.z / 2);
}

// --- stations: those that leave the view at one end come back at the other ---

void UIElement_Road::OnCreated() {
    BindActive(m_Station, false);
}
void UIElement_Road::OnEnabled() {
    for (const auto& button : {m_LeftButton, m_RightButton})
        m_WhileEnabled.To(button, &ZoNGUIButtonHandle::onClickEvent, [this] { ShowGoal(false); });
    if (auto* pane = m_Area ? m_Area->GetComponent<Pane>() : nullptr)
        m_WhileEnabled.To(pane->onClipMoved(), [this](Pane&) { Arrange(); });
    Arrange();
}
void UIElement_Road::Refresh() {
    // Frees every object, so that Arrange fills all visible stations again, including those whose
    // index stays the same.
    for (Station& station : m_Stations) station.index = -1;
    Arrange();
}
void UIElement_Road::Arrange() {
    if (!m_Station || !m_Track || !m_Area || !m_Area->pane()) return;
    const Vector4 view = m_Area->pane()->finalClipRegion();
    auto placeAt = [&](float i_X) { // of a point of the view, on the road
        const Vector3 world = m_Area->transform().TransformPoint({i_X, 0, 0});
        const float start = m_Line.needed.empty() ? 0 : m_Line.PlaceOf(0);
        // The reverse of XOf and PlaceOf. Subtracting the start turns a place into an index: on a
        // road that begins with an empty distance, place 1 is station 0.
        return (m_Track->transform().InverseTransformPoint(world).x - m_Margin) / m_Distance - start;
    };
    // Rounded outwards, so a station partly in view at the edge is included: edges at 1.3 and 4.2
    // give stations 1 to 5. An empty road gives a last index of -1, and nothing is placed.
    const int first = std::max(0, int(std::floor(placeAt(view.x - view.z / 2))));
    const int last = std::min(int(m_Line.needed.size()) - 1, int(std::ceil(placeAt(view.x + view.z / 2))));
    auto isShown = [&](int i_Index) {
        return std::any_of(m_Stations.begin(), m_Stations.end(), [&](const Station& s) { return s.index == i_Index; });
    };
    // Frees objects before the loop looks for idle ones, so that they are reused instead of
    // copied.
    for (Station& station : m_Stations)
        if (station.index < first || station.index > last) station.index = -1;
    for (int index = first; index <= last; ++index) {
        if (isShown(index)) continue;
        auto idle = std::find_if(m_Stations.begin(), m_Stations.end(), [](const Station& s) { return s.index < 0; });
        // The insertion can move the vector's storage, so the iterator is taken anew from its
        // result.
        if (idle == m_Stations.end()) idle = m_Stations.insert(idle, {CopyBelow(*m_Station, &m_Track->transform())});
        idle->index = index;
        idle->object->transform().SetLocalPosition({XOf(m_Line.PlaceOf(index)), 0, 0});
        idle->object->SetActive(true);
        // May still be unset when the stations are given first; Fill then refreshes them.
        if (m_OnFill) m_OnFill(*idle->object, index);
    }
    for (const Station& station : m_Stations) BindActive(station.object, station.index >= 0);
}

} // namespace game

template struct engine::Class<game::UIElement_Road>;
