/*
 * Fills the screen of one aircraft and passes on what the player clicks. ShowAircraft notes the
 * aircraft and a slot; UpdateUI then finds out whether the aircraft stands in a slot, is in
 * reserve or is not owned, and the partial updates choose what to show by that kind. While the
 * screen is up, changes to the hangar, the traits or the aircraft's own documents lead back to
 * UpdateUI, which reads everything anew. Clicks leave as events for whoever listens, except that
 * the blueprints button opens the store itself.
 */
#include "game/menu/aircraft/aircraft_screen.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "framework/backend/balances.h"
#include "framework/runtime/localization.h"
#include "game/common/formats.h"
#include "game/common/game_time.h"
#include "game/common/measures.h"
#include "game/economy/hangar/aircraft_currencies.h"
#include "game/economy/hangar/paints.h"
#include "game/economy/hangar/power_score.h"
#include "game/economy/hangar/salvage.h"
#include "game/economy/hangar/tiers.h"
#include "game/economy/hangar/upgrades.h"
#include "game/menu/aircraft/aircraft_slots.h"
#include "game/menu/aircraft/equipment_overview.h"
#include "game/menu/aircraft/item_widgets.h"
#include "game/menu/aircraft/paints_screen.h"
#include "game/menu/aircraft/trait_widgets.h"
#include "game/menu/aircraft/trophies_widget.h"
#include "game/menu/base/aircraft_texts.h"
#include "game/menu/base/market_utility.h"
#include "game/menu/hangar/aircraft_stage.h"
#include "game/menu/hangar/power_score.h"
#include "game/meta/hangar/suggestions.h"
#include "game/meta/hangar/tech_tree.h"
#include "game/player/application_context.h"

#include "game/player/hangar.h"
#include "game/player/novelties.h"
#include "game/publisher/tamblor.h"
#include "game/titledata/hangar/hangar.h"
#include "game/titledata/hangar/item_data.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/hangar/slots.h"
#include "game/visuals/widgets/suggestion_mark.h"

namespace game {

// The quoted keys are separate from the member names, so renaming a member does not change what it
// is bound to. A Ref may stay empty, which is why the methods below test one before they call
// through it.
void UIContent_Aircraft::Visit(Fields& v) {
    UIContent_Screen::Visit(v);
    v("equipment", m_Equipment);
    v("stats", m_Stats);
    v("statsPanel", m_StatsPanel);
    v("slots", m_SlotList);
    v("line", m_Line);
    v("upgrades", m_Upgrades);
    v("upgradesBar", m_UpgradesBar);
    v("moveButton", m_MoveButton);
    v("moveLabel", m_MoveLabel);
    v("setupButton", m_SetupButton);
    v("salvageButton", m_SalvageButton);
    v("salvageLabel", m_SalvageLabel);
    v("rarity", m_Rarity);
    v("rarityTip", m_RarityTip);
    v("boostMark", m_BoostMark);
    v("evasiveMark", m_EvasiveMark);
    v("traits", m_Traits);
    v("paints", m_Paints);
    v("newPaint", m_NewPaint);
    v("trophies", m_Trophies);
    v("powerScore", m_PowerScore);
    v("store", m_Store);
    v("blueprints", m_Blueprints);
    v("blueprintsLabel", m_BlueprintsLabel);
    v("blueprintsBar", m_BlueprintsBar);
    v("storeText", m_StoreText);
    v("lockText", m_LockText);
    v("comingSoon", m_ComingSoon);
    v("blueprintsButton", m_BlueprintsButton);
}

// Can be called before the screen is up. Then it only notes what to show, and ContentWillAppear
// and ContentDidAppear make up for it with UpdateUI and Follow. On a screen that is already
// visible those two are not about to run, so both steps are done here.
void UIContent_Aircraft::ShowAircraft(const std::string& i_AircraftId, int i_SlotIndex) {
    m_AircraftId = i_AircraftId;
    m_Slot = i_SlotIndex;
    NewAircrafts::Forget(m_AircraftId);
    if (currentTargetState() != TargetState::Visible) return;
    Follow();
    UpdateUI();
}

// The order matters. The kind and the slot come first, because the partial updates read them.
// UpdateButtons and UpdateWays switch the buttons and the power score on or off, and UpdateStats
// must come after both, since FitStats measures whichever of them are active.
void UIContent_Aircraft::UpdateUI() {
    const std::shared_ptr<User> user = ApplicationContext::userMain();
    const std::optional<int> slot = user->hangar().GetSlotIdByAircraft(m_AircraftId);
    m_Kind = !user->IsOwnedAircraft(m_AircraftId) ? Kind::Store : slot ? Kind::Active : Kind::Inactive;
    // The aircraft's own slot wins over the one that was asked for: one that stands in slot 2 but
    // was opened with slot 0 shows slot 2. One in reserve keeps the slot that it was given, as the
    // place it would go to.
    if (slot) m_Slot = *slot;

    AircraftStage::Show(m_AircraftId);
    SetTitle(AircraftTexts::Name(m_AircraftId));
    UpdateHead();
    if (m_Equipment) m_Equipment->SetAircraft(m_AircraftId);
    UpdateButtons();
    UpdateWays();
    UpdateStats();
    UpdateStore();
}

void UIContent_Aircraft::UpdateHead() {
    UIBinder::Bind(m_Line, AircraftTexts::TierAndLevel(m_AircraftId));
    const auto rarity = AircraftRarityUtility::GetAircraftRarity(m_AircraftId);
    UIBinder::BindActive(m_Rarity, AircraftRarityUtility::IsRaritySystemActive());
    UIBinder::Bind(m_Rarity, AircraftRarityUtility::GetAircraftRarityColor(m_AircraftId));
    if (m_RarityTip) m_RarityTip->SetText(rarity ? AircraftRarityUtility::GetRarityName(rarity->id) : "");

    bool bBoost = false, bEvasive = false;
    // The marks depend on the items that are fitted now, not on the type of aircraft. An empty
    // place casts to null and changes neither mark, so both stay off unless a fitted engine or
    // fuselage turns them on.
    for (const ItemLine& place : FittedItems::Places(m_AircraftId)) {
        const FittedItems::Item item = FittedItems::In(m_AircraftId, place);
        if (const auto* engine = dynamic_cast<const EngineItemData*>(item.get())) bBoost = engine->bHasWEP;
        if (const auto* fuselage = dynamic_cast<const FuselageItemData*>(item.get()))
            bEvasive = fuselage->bHasEvasiveManeuver;
    }
    UIBinder::BindActive(m_BoostMark, bBoost);
    UIBinder::BindActive(m_EvasiveMark, bEvasive);
}

// An aircraft that can do much has lower rows, so that the buttons below cover none of them.
void UIContent_Aircraft::FitStats() {
    // Without rows there is nothing to fit, and the division at the end would be by zero.
    const Box* list = m_Stats ? m_Stats->GetComponent<Box>() : nullptr;
    const Box* room = m_StatsPanel ? m_StatsPanel->above() : nullptr;
    if (!list || !room || m_ShownStats.empty()) return;
    // The designed height is read once, before the first change to rowHeight. Read again later it
    // would be the reduced one, and the rows could never grow back for an aircraft with fewer
    // stats.
    if (m_StatHeight <= 0) m_StatHeight = m_Stats->rowHeight;
    float taken = 0;
    // Finds the highest upper edge among the widgets at the bottom. Hidden ones are passed over,
    // so the rows may use their room.
    for (const Component* below : std::initializer_list<const Component*>{m_SalvageButton.get(), m_PowerScore.get(),
                                                                          m_SetupButton.get(), m_MoveButton.get()})
        if (const Box* box = below && below->object().activeSelf() ? below->GetComponent<Box>() : nullptr)
            taken = std::max(taken, box->bottomAnchor.absolute + box->size().y);
    constexpr float c_Gap = 12;
    // What the panel needs besides its list, such as its margins. For example, with a room of 700,
    // 120 taken below and 60 around the list, 700 - 120 - 12 - 60 leaves 508. Ten rows could be
    // 50.8 high, so a designed height of 44 stays; fourteen rows are reduced to about 36.3.
    const float around = m_StatsPanel->size().y - list->size().y;
    const float left = room->size().y - taken - c_Gap - around;
    m_Stats->rowHeight = std::min(m_StatHeight, left / float(m_ShownStats.size()));
}
void UIContent_Aircraft::UpdateStats() {
    // Kept as a member because FitStats counts these rows and a click on a row is looked up here
    // by its index.
    m_ShownStats = FittedItems::StatsOfAircraft(m_AircraftId);
    FitStats();
    FittedItems::ShowStats(m_Stats, m_ShownStats);
    // Comes last, as the panel takes its size from rows whose height and number are settled by
    // now.
    FitPanelToRows(m_StatsPanel, m_Stats);

    const bool bOwned = m_Kind != Kind::Store;
    const float done = bOwned ? UpgradesUtility::GetUpgradePercentage(m_AircraftId) : 0;
    UIBinder::BindActive(m_UpgradesBar, bOwned);
    UIBinder::Bind(m_UpgradesBar, done);
    // The share is cut off, not rounded: 0.996 reads as 99%, so 100% does not appear too early.
    UIBinder::Bind(m_Upgrades, bOwned ? UnitConversionUtils::WithPercentSign(int(done * 100)) : "");
}

void UIContent_Aircraft::UpdateButtons() {
    const auto* hangar = GamePlayFab::Get<PUD_Hangar>();
    // May be nothing, when there is no such slot. The code below tells that apart from a slot that
    // is there but empty.
    const auto replaced = hangar->GetSlotById(m_Slot);
    UIBinder::BindActive(m_SlotList, m_Kind != Kind::Store);
    if (m_SlotList) {
        m_SlotList->SetSlots(ApplicationContext::userMain()->hangar().GetHangarAircraftIDs());
        m_SlotList->SelectSlot(m_Slot);
    }
    // Has to be asked before the move button is switched below: that it is still active while the
    // aircraft already has a slot shows that the last update was for one in reserve.
    const bool bJustMoved = m_Kind == Kind::Active && m_MoveButton && m_MoveButton->object().activeSelf();
    if (bJustMoved && m_SetupButton) m_SetupButton->Rest(); // it takes that one's place
    UIBinder::BindActive(m_SetupButton, m_Kind == Kind::Active);
    // Where salvage is not open yet, the count is taken as 0, which also hides the button.
    const int32_t extra = SalvageCoinsUtility::IsAccessible() ? SalvageCoinsUtility::GetAllExtraCards() : 0;
    UIBinder::BindActive(m_SalvageButton, extra > 0); // whoever of his aircraft has them
    UIBinder::Bind(m_SalvageLabel, QLocalization::Format("salvage_button", AppUtils::PrintAmount(extra)));
    UIBinder::BindActive(m_MoveButton, m_Kind == Kind::Inactive && replaced);
    // First the free place, then the way there.
    const bool bSuggested = TutorialSuggestions::GetCurrent().IsAbout(m_AircraftId) && m_Kind == Kind::Inactive;
    // For a suggested aircraft in reserve just one of the two hints shows. If slot 1 is chosen and
    // taken while slot 3 is free, the list points at slot 3; once slot 3 is the chosen one, the
    // mark moves to the button.
    const bool bFree = replaced && replaced->aircraft.empty();
    if (m_MoveButton) SuggestionMark::Mean(m_MoveButton->object(), bSuggested && bFree);
    if (m_SlotList) m_SlotList->PointAtFreeSlot(bSuggested && !bFree);
    UIBinder::Bind(m_MoveLabel,
                   !replaced || replaced->aircraft.empty()
                       ? QLocalization::Get("footer_move_to_hangar")
                       : QLocalization::Format("footer_replace", AircraftTexts::ShortName(replaced->aircraft)));
}

// An aircraft without a line of traits shows no preview, even when traits are open. One that is
// not owned shows its line at 0 percent, without asking for upgrades.
void UIContent_Aircraft::UpdateTraits(bool i_bShown) {
    const auto line = AircraftTraitsUtility::GetAircraftTraitsLine(m_AircraftId);
    UIBinder::BindActive(m_Traits, i_bShown && line);
    if (!m_Traits || !i_bShown || !line) return;
    UIElement_Aircraft_TraitsPreview::Data data;
    data.currentPercentage = m_Kind == Kind::Store ? 0 : UpgradesUtility::GetUpgradePercentage(m_AircraftId);
    data.bMaxed = AircraftTraitsUtility::IsMaxed(m_AircraftId);
    // Each keypoint gives the percentage at which it stands on the line and whether this aircraft
    // has its trait already.
    for (const auto& keypoint : line->keypoints)
        data.traits.push_back(
            {keypoint.percentage, AircraftTraitsUtility::GetUnlockedTrait(m_AircraftId, keypoint.traitId) != nullptr});
    m_Traits->Set(data);
}
void UIContent_Aircraft::UpdateWays() {
    const bool bOwned = m_Kind != Kind::Store;
    UpdateTraits(AircraftTraitsUtility::IsAccessible()); // also a reason to want one
    // With a single paint there is nothing to choose, so the button needs at least two.
    UIBinder::BindActive(m_Paints, bOwned && SkinsUtility::AreSkinsAccessible() &&
                                       UIContent_Aircraft_Skins::PaintsOf(m_AircraftId).size() > 1);
    UIBinder::BindActive(m_NewPaint.get(), NewPaints::HasNew(m_AircraftId));
    const bool bTrophies = bOwned && !MasteriesUtility::GetSteps(m_AircraftId).empty();
    UIBinder::BindActive(m_Trophies, bTrophies);
    if (m_Trophies && bTrophies) m_Trophies->SetData(MasteriesUtility::GetProgress(m_AircraftId));

    // Side by side, whichever of them are there, and the equipment leaves them the room that they need.
    constexpr float c_Gap = 7;
    // The left edge of the next widget. Widths of 200 and 180 put the three at 0, 207 and 394; if
    // the middle one is hidden, the third moves up to 207.
    float x = 0;
    for (Component* way : {static_cast<Component*>(m_Traits.get()), static_cast<Component*>(m_Paints.get()),
                           static_cast<Component*>(m_Trophies.get())})
        if (Frame* frame = way && way->object().activeSelf() ? way->GetComponent<Frame>() : nullptr) {
            frame->leftAnchor.absolute = x;
            engine::UpdateHierarchyAnchors(&frame->transform(), false);
            x += frame->width() + c_Gap;
        }
    if (Box* equipment = m_Equipment ? m_Equipment->GetComponent<Box>() : nullptr; equipment) {
        // Here x is above 0 as soon as one of the three is shown. The equipment then begins lower;
        // without them it moves up into their row.
        equipment->topAnchor.absolute = x > 0 ? -122 : -58;
        engine::UpdateHierarchyAnchors(&equipment->transform(), false);
    }
    const bool bScore = m_Kind != Kind::Store && PowerScoreUtility::IsShown();
    UIBinder::BindActive(m_PowerScore, bScore);
    if (m_PowerScore && bScore)
        m_PowerScore->SetData({PowerScoreLayout::Plane, 0, PowerScoreUtility::GetPowerScore(m_AircraftId)});
}

// Random blueprints count for any aircraft, specific ones only for this one. The callers take an
// empty result to mean that no page sells them.
static std::string PageWithBlueprints(const std::string& i_AircraftId) {
    return MarketUtility::PageThatSells([&](const Reward& i_Reward) {
        return i_Reward.type == Reward::Type::RandomAircraftBlueprints ||
               (i_Reward.type == Reward::Type::SpecificAircraftBlueprint && i_Reward.id == i_AircraftId);
    });
}
void UIContent_Aircraft::UpdateStore() {
    UIBinder::BindActive(m_Store, m_Kind == Kind::Store);
    // The rest is about getting the aircraft, so for an owned one hiding the store part is enough.
    if (m_Kind != Kind::Store) return;
    const int tier = AircraftTierUtility::GetAircraftTier(m_AircraftId);
    const bool bLocked = AircraftTierUtility::IsTierLocked(tier);
    // A locked tier goes before an announced aircraft, and that before the blueprints, so only one
    // of the three is explained at a time. An announced aircraft of a locked tier shows the tier's
    // requirements and no countdown.
    const bool bSoon = !bLocked && TechTreeUtility::IsAircraftComingSoon(m_AircraftId);
    const TechTreeUtility::Blueprints blueprints = TechTreeUtility::GetBlueprintInfo(m_AircraftId);
    UIBinder::BindActive(m_Blueprints, !bLocked && !bSoon);
    UIBinder::Bind(m_BlueprintsLabel, Format("{0}/{1}", blueprints.current, blueprints.needed));
    UIBinder::Bind(m_BlueprintsBar, blueprints.part());
    // Offered only while blueprints are still lacking and some page sells them, so that the click
    // has somewhere to lead.
    UIBinder::BindActive(m_BlueprintsButton, !bLocked && !bSoon && blueprints.current < blueprints.needed &&
                                                 !PageWithBlueprints(m_AircraftId).empty());
    UIBinder::BindActive(m_ComingSoon, bSoon);
    // When the time has come, UpdateUI asks anew whether the aircraft is still only announced, and
    // the countdown can give way to the blueprints.
    if (bSoon)
        m_Comes.SetData(TechTreeUtility::GetAircraftComingSoonTimer(m_AircraftId), [this](const auto&) { UpdateUI(); })
            .Start(GameTime::utcNowMain());
    UIBinder::Bind(
        m_StoreText,
        bLocked ? "" : QLocalization::Get(bSoon ? "store_airplane_coming_soon" : "tooltip_blueprints_requirement"));
    UIBinder::Bind(m_LockText, bLocked ? QLocalization::Format("store_airplane_tier_required",
                                                               AircraftTierUtility::GetTierRomanNumber(tier)) +
                                             "\n" + TechTreeUtility::GetTierUnlockRequirementsStr(tier)
                                       : "");
}
void UIContent_Aircraft::OnUpdate() {
    UIContent_Screen::OnUpdate();
    // The timer from UpdateStore is moved on only while its countdown shows, and by the same clock
    // with which it was started.
    if (!m_ComingSoon || !m_ComingSoon->IsActiveAndEnabled()) return;
    m_Comes.Update(GameTime::utcNowMain());
    m_ComingSoon->SetTimerText(TimeUtility::GetToFutureFormattedDifference(m_Comes.timeLimit()));
}

void UIContent_Aircraft::Follow() {
    // Lets go of the aircraft shown before; otherwise its changes would go on redrawing this
    // screen. For one that the player does not own there may be no document, and then nothing is
    // followed.
    m_WhileFollowed.Stop();
    if (data::Aircraft* aircraft = ApplicationContext::userMain()->hangar().GetAircraftById(m_AircraftId)) {
        m_WhileFollowed.To(aircraft->onEquipUpdated(), [this](const auto&) { UpdateUI(); });
        m_WhileFollowed.To(aircraft->onDepotUpdated(), [this](const auto&) { UpdateUI(); });
    }
}

void UIContent_Aircraft::ContentWillAppear() {
    UIContent_Screen::ContentWillAppear();
    UpdateUI();
}
void UIContent_Aircraft::ContentDidAppear() {
    UIContent_Screen::ContentDidAppear();
    // A click on the equipment and one on a stat both end in the same event, each with the place
    // that it is about.
    auto open = [this](const ItemLine& i_Place) { m_OnItemSelectedEvent.Raise(ItemLine(i_Place)); };
    m_WhileShown.To(m_Equipment, &UIElement_AircraftEquipment_Overview::onItemSelectedEvent, open);
    // The rows were made from m_ShownStats in its order, so the index of a row is also the index
    // there.
    m_WhileShown.To(m_Stats, &ListView::onRowClick, [this, open](int i) { open(m_ShownStats[size_t(i)].place); });
    m_WhileShown.To(m_SlotList, &UIElement_Aircraft_SlotList::onSlotSelectedEvent,
                    [this](int i) { m_OnSlotSelectedEvent.Raise(i); });
    m_WhileShown.To(m_MoveButton, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnMoveToHangarSelectedEvent.Raise(); });
    // The preview as a whole stands for no single trait, hence the empty id; the equipment
    // overview below names the one that was clicked.
    m_WhileShown.To(m_Traits, &UIElement_Aircraft_TraitsPreview::onSelectedEvent,
                    [this] { m_OnTraitsSelectedEvent.Raise(std::string()); });
    m_WhileShown.To(m_Equipment, &UIElement_AircraftEquipment_Overview::onTraitSelectedEvent,
                    [this](const std::string& i_Id) { m_OnTraitsSelectedEvent.Raise(std::string(i_Id)); });
    m_WhileShown.To(GamePlayFab::Get<PUD_AircraftsTraits>()->onChangedEvent(), [this](const auto&...) { UpdateUI(); });
    m_WhileShown.To(m_Paints, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnPaintsSelectedEvent.Raise(); });
    m_WhileShown.To(m_SalvageButton, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnSalvageSelectedEvent.Raise(); });
    m_WhileShown.To(m_Trophies, &UIElement_AircraftTrophiesInfo::onButtonClick,
                    [this] { m_OnTrophiesSelectedEvent.Raise(); });
    m_WhileShown.To(GamePlayFab::Get<PUD_AircraftMasteries>()->onChangedEvent(),
                    [this](const auto&...) { UpdateUI(); });
    // The page is looked up again at the click and not kept from the last update, so it fits the
    // aircraft and the offers of that moment.
    m_WhileShown.To(m_BlueprintsButton, &ZoNGUIButtonHandle::onClickEvent, [this] {
        MarketUtility::Show(PageWithBlueprints(m_AircraftId), UiClickWindow::StoreFromGetMoreBlueprints);
    });
    m_WhileShown.To(m_SetupButton, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnHangarSetupSelectedEvent.Raise(); });
    // This also covers the aircraft being moved into a slot: UpdateUI finds the slot, and the kind
    // goes from reserve to active.
    m_WhileShown.To(GamePlayFab::Get<PUD_Hangar>()->onChangedEvent(), [this](const auto&...) { UpdateUI(); });
    m_WhileShown.To(GamePlayFab::Get<PUD_AircraftCurrencies>()->onChangedEvent(),
                    [this](const auto&...) { UpdateUI(); });
    m_WhileShown.To(AircraftTierUtility::onHighestUnlockedTierChangedEvent(), [this](const auto&...) { UpdateUI(); });
    // A change of money redraws only the equipment, not the whole screen. Salvage coins are left
    // out even there.
    m_WhileShown.To(ZoPlayFabEconomy::instance()->onCurrencyChangedEvent(),
                    [this](const std::string& i_Code, const auto&...) {
                        if (m_Equipment && Currency::InBalances(i_Code) != Currency::SalvageCoins)
                            m_Equipment->UpdateUI();
                    });
    Follow();
}

} // namespace game

// Instantiates the engine's class template for this screen. It stands outside namespace game
// because C++ wants an explicit instantiation in a namespace that encloses the template.
template struct engine::Class<game::UIContent_Aircraft>;
