/*
 * Arranges groups of aircraft as rows of cards in a list. The width of the list decides how many
 * cards fit in a row; Add cuts each group into such rows, and Show gives all of them the same gap
 * and margin before the list fills its line elements through SetData. An element can be filled
 * repeatedly, so it keeps its cards and renews their contents.
 */
#include "game/menu/aircraft/aircraft_lines.h"

#include "engine/objects/fields.h"

#include <algorithm>
namespace game {

void UIElement_AircraftLine::Visit(Fields& v) {
    v("head", m_Head);
    v("lock", m_Lock);
    v("arrow", m_Arrow);
    v("title", m_Title);
    v("text", m_Text);
    v("power", m_Power);
    v("link", m_Link);
    v("linkLabel", m_LinkLabel);
    v("card", m_CardTemplate);
}

void UIElement_AircraftLine::SetData(const Data& i_Data, const Placed& i_Placed, const OnSelected& i_OnSelected) {
    BindActive(m_Head, i_Data.head.has_value());
    if (m_Head) m_Head->transform().SetLocalPosition({i_Data.left, 0, 0});
    // A row without a head continues the group above it. The empty Head hides lock, arrow, power
    // and link, which may be left over from an earlier filling.
    const Head head = i_Data.head.value_or(Head());
    BindActive(m_Lock, head.bLocked);
    BindActive(m_Arrow, head.bLeadsOn);
    Bind(m_Title, head.title);
    Bind(m_Text, head.text);
    BindActive(m_Power, head.power > 0);
    if (m_Power) m_Power->SetData({PowerScoreLayout::None, 0, head.power});
    // Drops the listeners of the previous filling; otherwise one click would also reach the old
    // ones.
    m_WhileFilled.Stop();
    BindActive(m_Link, !head.link.empty());
    Bind(m_LinkLabel, head.link);
    if (head.onLink) m_WhileFilled.To(m_Link, &ZoNGUIButtonHandle::onClickEvent, head.onLink);
    if (!m_CardTemplate) return;
    // Cards are added when a row needs more and are not removed again. After a row of five, a row
    // of three gives the last two an empty id, which hides them.
    while (m_Cards.size() < i_Data.aircraftIds.size()) {
        SceneObject* made = CopyBelow(m_CardTemplate->object(), &transform());
        m_Cards.emplace_back(made->GetComponent<UIElement_TechTree_Aircraft>());
    }
    for (size_t i = 0; i < m_Cards.size(); ++i) {
        UIElement_TechTree_Aircraft& card = *m_Cards[i];
        card.transform().SetLocalPosition(m_CardTemplate->transform().localPosition() +
                                          Vector3(i_Data.left + (c_CardWidth + i_Data.gap) * float(i), 0, 0));
        const std::string id = i < i_Data.aircraftIds.size() ? i_Data.aircraftIds[i] : "";
        card.SetAircraft(id);
        // Comes after SetAircraft, which writes the kind of aircraft to the same label.
        if (i < i_Data.notes.size()) card.SetNote(i_Data.notes[i]);
        card.SetPlace(std::ranges::count(i_Placed.ids, id) ? i_Placed.place : UIElement_TechTree_Aircraft::Place::None);
        m_WhileFilled.To(card.onAircraftSelectedEvent(), i_OnSelected);
    }
}

AircraftLines::AircraftLines(ListView& i_List) : m_List(i_List) {
    using Line = UIElement_AircraftLine;
    constexpr float c_ScrollBar = 24;
    const auto* frame = i_List.GetComponent<Visual>();
    m_Room = (frame ? float(frame->width()) : 0) - c_ScrollBar - Line::c_HeadWidth;
    // A row of n cards has n - 1 gaps, so one gap is added to the room before dividing. If cards
    // were 200 wide and gaps 10, a room of 620 would give 630 / 210 = 3. At least one card goes in
    // a row, even if the list has no width.
    m_PerLine = size_t(std::max(1, int((m_Room + Line::c_Gap) / (Line::c_CardWidth + Line::c_Gap))));
}
void AircraftLines::Add(const UIElement_AircraftLine::Head& i_Head, const std::vector<std::string>& i_AircraftIds,
                        const std::vector<std::string>& i_Notes) {
    // With five to a row, twelve aircraft become rows of 5, 5 and 2, and the first carries the
    // head. An empty group adds nothing, not even its head. Notes are cut at the same places, so
    // there must be none at all or one for each aircraft.
    for (size_t i = 0; i < i_AircraftIds.size(); i += m_PerLine) {
        const size_t end = std::min(i + m_PerLine, i_AircraftIds.size());
        UIElement_AircraftLine::Data line;
        if (i == 0) line.head = i_Head;
        line.aircraftIds.assign(i_AircraftIds.begin() + std::ptrdiff_t(i), i_AircraftIds.begin() + std::ptrdiff_t(end));
        if (!i_Notes.empty())
            line.notes.assign(i_Notes.begin() + std::ptrdiff_t(i), i_Notes.begin() + std::ptrdiff_t(end));
        m_Lines.push_back(std::move(line));
    }
}
int AircraftLines::Find(const std::string& i_AircraftId) const {
    for (size_t i = 0; i < m_Lines.size(); ++i)
        if (std::ranges::count(m_Lines[i].aircraftIds, i_AircraftId)) return int(i);
    return -1;
}
void AircraftLines::Show(UIElement_AircraftLine::Placed i_Placed, UIElement_AircraftLine::OnSelected i_OnSelected) {
    // On a wide screen the columns stand further apart, and on a very wide one in its middle: where the usual five would begin, also
    // when there are fewer.
    using Line = UIElement_AircraftLine;
    constexpr float c_WidestGap = 90;
    constexpr size_t c_Usual = 5;
    // Starts at 2 because the gap is divided by most - 1, which would be zero for single cards.
    size_t most = 2;
    for (const Line::Data& line : m_Lines) most = std::max(most, line.aircraftIds.size());
    const float free = m_Room - float(most) * Line::c_CardWidth;
    const float gap = Clamp(free / float(most - 1), Line::c_Gap, c_WidestGap);
    const auto columns = float(std::max(most, c_Usual));
    // Suppose a room of 1500, cards of 200 and three in the longest row: the gap reaches its limit
    // of 90, and five columns take 1000 + 360, which leaves 140 and a margin of 70. Where five do
    // not fit, the margin is 0.
    const float left = std::max(0.f, m_Room - columns * Line::c_CardWidth - (columns - 1) * gap) / 2;
    for (Line::Data& line : m_Lines) {
        line.gap = gap;
        line.left = left;
    }
    // The rows are copied into the function, so the list can go on filling lines after this object
    // is gone. Rows added later appear after another Show.
    auto fill = [lines = m_Lines, placed = std::move(i_Placed), onSelected = std::move(i_OnSelected)](
                    UIElement_AircraftLine& line, int i) { line.SetData(lines[size_t(i)], placed, onSelected); };
    m_List.Fill<UIElement_AircraftLine>(count(), std::move(fill));
}

} // namespace game

template struct engine::Class<game::UIElement_AircraftLine>;
