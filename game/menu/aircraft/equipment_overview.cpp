/*
 * Lists what is fitted to an aircraft: the parts of its frame in one list and, depending on the
 * tab, its guns or its armaments in another. SetAircraft sorts the places into three vectors, and
 * UpdateUI fills the lists from them in the same order, so a clicked row's number is an index into
 * the vector behind it. About makes each card from the fitted item and the player's progress.
 * Clicks are passed on as events. After a change to the fitted items SetAircraft has to be called
 * again, because the vectors are not renewed otherwise.
 */
#include "game/menu/aircraft/equipment_overview.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "engine/ui/layout.h"
#include "framework/runtime/localization.h"
#include "game/economy/hangar/aircraft_traits.h"
#include "game/economy/hangar/upgrades.h"
#include "game/menu/aircraft/fitted_items.h"
#include "game/menu/aircraft/item_widgets.h"
#include "game/menu/base/aircraft_texts.h"
#include "game/menu/base/hear.h"
#include "game/meta/hangar/suggestions.h"
#include "game/player/application_context.h"
#include "game/titledata/datasets.h"
#include "game/visuals/widgets/suggestion_mark.h"

namespace game {

void UIElement_AircraftEquipment_Overview::Visit(Fields& v) {
    v("frame", m_FrameList);
    v("weapons", m_WeaponList);
    v("tabs", m_Tabs);
    v("armamentsTab", m_ArmamentsTab);
    v("gunsMark", m_GunsMark);
    v("armamentsMark", m_ArmamentsMark);
}
void UIElement_AircraftEquipment_Overview::OnEnabled() {
    m_WhileEnabled.To(m_Tabs, &UIElement_Tabs::onSelectedEvent, [this](int) { UpdateUI(); });
    // A copy of the place is raised, since a listener that calls SetAircraft would clear the
    // vector under a reference.
    m_WhileEnabled.To(m_FrameList, &ListView::onRowClick,
                      [this](int i) { m_OnItemSelectedEvent.Raise(ItemLine(m_Frame[size_t(i)])); });
    m_WhileEnabled.To(m_WeaponList, &ListView::onRowClick, [this](int i) {
        // One list serves both tabs, so the tab decides what the row number means. The choice must
        // be the same as in UpdateUI, or a click would open another item than the one shown.
        const std::vector<ItemLine>& shown = selectedTab() == Tab::Guns ? m_Guns : m_Armaments;
        m_OnItemSelectedEvent.Raise(ItemLine(shown[size_t(i)]));
    });
}

void UIElement_AircraftEquipment_Overview::SetAircraft(const std::string& i_AircraftId) {
    // Another aircraft starts with its guns, as it may have no armaments and then no tab for them.
    // The same aircraft keeps the tab, so a refresh doesn't move the player. If selecting sets off
    // UpdateUI, the old id and the old places still belong together.
    if (m_AircraftId != i_AircraftId && m_Tabs) m_Tabs->Select(int(Tab::Guns));
    m_AircraftId = i_AircraftId;
    m_Frame.clear();
    m_Guns.clear();
    m_Armaments.clear();
    for (ItemLine& place : FittedItems::Places(m_AircraftId)) {
        const bool bGun = place.type == ItemData::ItemType::GUN;
        // The socket is asked first: a place without one belongs to the frame, whatever its type.
        // Of those with a socket, all that are not guns count as armaments.
        std::vector<ItemLine>& kind = place.socketId.empty() ? m_Frame : bGun ? m_Guns : m_Armaments;
        // The place is moved from here on, so its type and socket had to be read before.
        kind.push_back(std::move(place));
    }
    UpdateUI();
}
UIElement_AircraftEquipment_Overview::Tab UIElement_AircraftEquipment_Overview::selectedTab() const {
    // Without tabs, or with any other selection, the guns are shown.
    return m_Tabs && m_Tabs->selected() == int(Tab::Armaments) ? Tab::Armaments : Tab::Guns;
}

void UIElement_AircraftEquipment_Overview::UpdateUI() {
    const Tab tab = selectedTab();
    Fill(m_FrameList, m_Frame);
    Fill(m_WeaponList, tab == Tab::Guns ? m_Guns : m_Armaments);
    BindActive(m_ArmamentsTab, !m_Armaments.empty());
    // Only after the tab was shown or hidden, so that the row is laid out with the tabs that are
    // there now.
    if (auto* row = m_Tabs ? m_Tabs->GetComponent<FlowTable>() : nullptr) row->Reposition();
    // Only the tab that is not open gets a mark; in the open one the cards themselves show what
    // can be improved.
    BindActive(m_GunsMark, tab != Tab::Guns && CanImprove(Tab::Guns));
    BindActive(m_ArmamentsMark, tab != Tab::Armaments && CanImprove(Tab::Armaments));
}
bool UIElement_AircraftEquipment_Overview::CanImprove(Tab i_Tab) const {
    const std::vector<ItemLine>& places = i_Tab == Tab::Guns ? m_Guns : m_Armaments;
    return std::any_of(places.begin(), places.end(), [this](const ItemLine& i_Place) {
        // The call needs somewhere to put the action, but here only its answer counts.
        UpgradesUtility::AircraftItemAction action;
        return UpgradesUtility::HasFeasibleAction(m_AircraftId, i_Place.type, i_Place.socketId, action);
    });
}

// Those that make this place better.
static std::vector<int> LearnedFor(const std::string& i_AircraftId, const ItemLine& i_Place,
                                   ItemData::ItemType i_Type) {
    std::vector<int> traits;
    if (!AircraftTraitsUtility::IsAccessible()) return traits;
    const auto kind = KindOf(i_Type, FittedItems::IsTurret(i_AircraftId, i_Place));
    const auto line = AircraftTraitsUtility::GetAircraftTraitsLine(i_AircraftId);
    // Collects the positions of the keypoints, not the ids of the traits. An aircraft without a
    // line gives an empty list.
    for (size_t i = 0; line && i < line->keypoints.size(); ++i) {
        const std::string& id = line->keypoints[i].traitId;
        const auto trait = GamePlayFab::Get<PTD_AircraftTraits>()->GetEntryById(id);
        // A trait counts if it is still known, the player has unlocked it for this aircraft, and
        // its effects touch this kind of item; a turret may be another kind than a fixed gun.
        if (trait && AircraftTraitsUtility::GetUnlockedTrait(i_AircraftId, id) &&
            TouchedItems::DoesAffect(trait->effects, kind))
            traits.push_back(int(i));
    }
    return traits;
}
static UIElement_ItemCard::Data About(const std::string& i_AircraftId, const ItemLine& i_Place) {
    using Action = UpgradesUtility::AircraftItemAction;
    // This may be empty: the card then says that nothing is fitted, but still shows the name and
    // icon of the place.
    const FittedItems::Item item = FittedItems::In(i_AircraftId, i_Place);
    UIElement_ItemCard::Data card{
        .title = item ? AircraftTexts::ItemName(*item) : QLocalization::Get("equipment_nothing"),
        .line = FittedItems::PlaceName(i_AircraftId, i_Place),
        .icon = FittedItems::PlaceIcon(i_AircraftId, i_Place)};
    if (item) {
        // The line already holds the name of the place and is wrapped together with the level.
        card.line = QLocalization::Format("item_and_level", card.line, AircraftTexts::ItemLevel(*item));
        ApplicationContext::datasetsMain()->GetItemMarkInfo(item.get(), card.markIndex, card.maxMarkIndex);
        card.aircraftId = i_AircraftId;
        card.traits = LearnedFor(i_AircraftId, i_Place, item->itemType);
    }
    // Only an owned aircraft has a status. Others return here with item and traits but without
    // status and tip.
    if (!ApplicationContext::userMain()->IsOwnedAircraft(i_AircraftId)) return card;
    Action action;
    // What can be done now goes before "maxed", and action is read only when the call has answered
    // yes.
    if (UpgradesUtility::HasFeasibleAction(i_AircraftId, i_Place.type, i_Place.socketId, action))
        card.status = action == Action::Promote ? "promotion" : "upgrade";
    else if (FittedItems::IsComplete(i_AircraftId, i_Place))
        card.status = "maxed";
    // The text's key is built from the status, as in "tooltip_item_upgrade", so a new status needs
    // a text of that name.
    if (card.status != "none") card.tip = QLocalization::Get("tooltip_item_" + card.status);
    return card;
}
void UIElement_AircraftEquipment_Overview::Fill(const Ref<ListView>& i_List, const std::vector<ItemLine>& i_Places) {
    if (!i_List) return;
    // The places are captured by value, so the row builder doesn't depend on the vector, which
    // SetAircraft clears.
    i_List->Fill<UIElement_ItemCard>(int(i_Places.size()), [this, places = i_Places](UIElement_ItemCard& card, int i) {
        card.SetData(About(m_AircraftId, places[size_t(i)]));
        const auto& next = TutorialSuggestions::GetCurrent();
        // The empty socket is ruled out because frame parts have none: a suggestion without a
        // socket would otherwise mark all of them.
        const bool bNext =
            next.IsAbout(m_AircraftId) && !next.socketId.empty() && next.socketId == places[size_t(i)].socketId;
        SuggestionMark::Mean(card.object(), bNext);
        Hear(&UIElement_ItemCard::onTraitSelectedEvent, card, this, &UIElement_AircraftEquipment_Overview::SelectTrait);
    });
}

} // namespace game

template struct engine::Class<game::UIElement_AircraftEquipment_Overview>;
