/*
 * Fills a card for an item and a row for one of its stats, and fits a panel to the rows in it. The
 * SetData methods set the widget's parts anew from what they are given, so that one widget can
 * show another item later. The card passes clicks on its trait buttons on as its own event. In a
 * stat row SetData decides whether there is a gain text, and OnUpdate moves it for as long as it
 * is not empty.
 */
#include "game/menu/aircraft/item_widgets.h"

#include "engine/objects/fields.h"
#include "engine/text/player_culture.h"
#include "engine/time/clock.h"
#include "framework/ui/widgets/provide.h"
#include "game/menu/base/hear.h"

#include <cmath>

namespace game {

void UIElement_ItemCard::Visit(Fields& v) {
    v("title", m_Title);
    v("line", m_Line);
    v("icon", m_Icon);
    v("marks", m_Marks);
    v("allMarks", m_AllMarks);
    v("switch", m_Switch);
    v("fitted", m_Fitted);
    v("forTokens", m_ForTokens);
    v("picture", m_Picture);
    v("tip", m_Tip);
    v("trait", m_Traits);
}
// Indices count from 0, so index 1 gives two strokes. A maximum of 0 means that there is only one
// mark, and the text stays empty.
static std::string Strokes(int i_MarkIndex, int i_MaxMarkIndex) {
    std::string strokes;
    for (int i = 0; i <= i_MarkIndex && i_MaxMarkIndex > 0; ++i) strokes += "I ";
    return strokes;
}
void UIElement_ItemCard::SetData(const Data& i_Data) {
    Bind(m_Title, i_Data.title);
    Bind(m_Line, i_Data.line);
    if (m_Icon) m_Icon->SetShape("icon " + i_Data.icon);
    Bind(m_Marks, Strokes(i_Data.markIndex, i_Data.maxMarkIndex));
    Bind(m_AllMarks, Strokes(i_Data.maxMarkIndex, i_Data.maxMarkIndex));
    Bind(m_Switch, "default", i_Data.state);
    Bind(m_Switch, "status", i_Data.status);
    BindActive(m_Fitted, i_Data.bFitted);
    BindActive(m_ForTokens, i_Data.bForTokens);
    // Without a path the picture object is hidden, so that a sprite loaded for an earlier item
    // does not stay in view.
    const bool bPicture = !framework::AssetUtility::FindPath(i_Data.picture).empty();
    BindActive(m_Picture, bPicture);
    if (m_Picture && bPicture) m_Picture->LoadSprite(i_Data.picture);
    if (m_Tip) m_Tip->SetText(i_Data.tip);
    ShowTraits(i_Data);
}
void UIElement_ItemCard::ShowTraits(const Data& i_Data) {
    if (m_Traits.empty()) return;
    const size_t count = i_Data.traits.size();
    Provide(m_Traits, count);
    constexpr float c_Pitch = 32; // three of them are as high as the card
    // Buttons beyond the count are hidden and not removed, so a card can go from three traits to
    // one and back.
    for (size_t i = 0; i < m_Traits.size(); ++i) {
        BindActive(m_Traits[i], i < count);
        if (i >= count) continue;
        Hear(&UIElement_Aircraft_TraitButton::onSelectedEvent, *m_Traits[i], this, &UIElement_ItemCard::PickTrait);
        m_Traits[i]->Set(i_Data.aircraftId, i_Data.traits[i]);
        if (auto* box = m_Traits[i]->GetComponent<Box>()) {
            const float height = box->size().y;
            // Centres the column: three buttons get the offsets 32, 0 and -32, two get 16 and -16.
            // Half the height is added because the top edge is set, not the middle.
            box->topAnchor.absolute = height / 2 + (float(count - 1) / 2 - float(i)) * c_Pitch;
            box->UpdateAnchors();
        }
    }
    constexpr float c_Alone = -54, c_Beside = -134;
    // Both cases are written each time, or a card that loses its traits would keep the shortened
    // labels.
    for (const auto& label : {m_Title, m_Line})
        if (label) {
            label->rightAnchor.absolute = count ? c_Beside : c_Alone;
            label->UpdateAnchors();
        }
}

void UIElement_ItemStat::Visit(Fields& v) {
    v("label", m_Label);
    v("value", m_Value);
    v("gain", m_Gain);
    v("bar", m_Bar);
    v("gainBar", m_GainBar);
    v("switch", m_Switch);
}
// The white bar is what stays in both cases; the coloured one behind it is what would be gained, or lost.
void UIElement_ItemStat::SetData(const ItemStat& i_Now, const ItemStat* i_Then) {
    const float change = i_Then ? i_Then->value - i_Now.value : 0;
    // Less than 0.05 would be printed as 0 with one decimal, so it counts as no change. The flag
    // also guards i_Then below: without a second item the change is 0 and the pointer is not read.
    const bool bChanges = std::abs(change) >= 0.05f;
    if (m_Label) { // a gain needs room
        m_Label->rightAnchor.absolute = bChanges ? -210 : -130;
        m_Label->UpdateAnchors();
    }
    Bind(m_Label, i_Now.label);
    Bind(m_Value, i_Now.text);
    // A reload time that goes from 5 to 4 has a change of -1 in a row where less is more, which
    // makes it "better".
    Bind(m_Switch, "default", (change > 0) != i_Now.bLessIsMore ? "better" : "worse");
    // A loss brings its own minus sign, so only the plus is added.
    Bind(m_Gain, bChanges ? PlayerCulture::Current().Format("{0}{1:0.#}", change > 0 ? "+" : "", change) : "");
    // Parts of 0.4 now and 0.6 then give a white bar of 0.4 and a coloured one of 0.6. The way
    // back from 0.6 to 0.4 gives the same two lengths, and the switch tells them apart.
    Bind(m_Bar, bChanges ? std::min(i_Now.part, i_Then->part) : i_Now.part);
    Bind(m_GainBar, bChanges ? std::max(i_Now.part, i_Then->part) : 0);
}

// What would be gained moves a little, in all rows alike.
void UIElement_ItemStat::OnUpdate() {
    constexpr double c_Seconds = 1.6;
    constexpr float c_Height = 2.5f;
    if (!m_Gain || m_Gain->text().empty()) return;
    // Puts the label back to its anchored place first; otherwise the offsets would add up from
    // frame to frame.
    m_Gain->UpdateAnchors();
    // The shared clock keeps the rows in step. At 4 seconds there have been 2.5 turns, and the
    // remaining half gives a phase of pi. The fraction is taken in double, so precision holds when
    // the clock has run for long.
    const double turns = Clock::realtime() / c_Seconds;
    const float phase = float(turns - std::floor(turns)) * 2 * c_Pi;
    m_Gain->transform().SetLocalPosition(m_Gain->transform().localPosition() +
                                         Vector3(0, c_Height * std::sin(phase), 0));
}

void FitPanelToRows(const Ref<Box>& i_Panel, const Ref<ListView>& i_Rows) {
    const Box* room = i_Panel ? i_Panel->above() : nullptr;
    const Box* view = i_Rows ? i_Rows->GetComponent<Box>() : nullptr;
    if (!room || !view) return;
    // Rows are never less than nothing high, so a panel that was too low for all around them tells too little at first.
    for (int round = 0; round < 2; ++round) {
        const float now = i_Panel->size().y;
        // What surrounds the rows is the panel's height less the view's. A panel of 300 with a
        // view of 200 and five rows of 50 needs 350.
        const float needed = now - view->size().y + float(i_Rows->count()) * i_Rows->rowHeight;
        const int change = int(std::min(needed, room->size().y) - now);
        // A top edge that hangs on the bottom side is raised to make the panel higher; otherwise
        // the bottom edge is lowered, hence the minus.
        if (i_Panel->topAnchor.relative == 0)
            i_Panel->topAnchor.absolute += change;
        else
            i_Panel->bottomAnchor.absolute -= change;
        // The second round reads both sizes again, so the anchors have to be up to date by then.
        UpdateHierarchyAnchors(&i_Panel->transform(), false);
    }
}

} // namespace game

template struct engine::Class<game::UIElement_ItemCard>;
template struct engine::Class<game::UIElement_ItemStat>;
