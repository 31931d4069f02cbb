/*
 * Lets the player look through the items that fit one place of an aircraft, and buy, upgrade or
 * mount one of them. SetData has to come first: it stores the aircraft and the place and makes the
 * first selection. UpdateUI rereads the entries, fills the cards and goes through Select, which
 * settles the target level, to ShowSelected and ShowPrice, which draw the right side. Clicks
 * change m_Selected or m_Target and redraw from there. OnBuy only starts a request; new levels are
 * read when the documents event calls UpdateUI again.
 */
#include "game/menu/aircraft/equipment_screen.h"

#include "engine/audio/audio_clip.h"
#include "engine/objects/asset.h"
#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "engine/ui/tween.h"
#include "framework/audio/sfx_player.h"
#include "framework/backend/balances.h"
#include "framework/runtime/localization.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/asset_refs.h"
#include "game/common/formats.h"
#include "game/economy/hangar/aircraft_currencies.h"
#include "game/menu/aircraft/fitted_items.h"
#include "game/menu/aircraft/item_widgets.h"
#include "game/menu/aircraft/level_steps.h"
#include "game/menu/base/aircraft_texts.h"
#include "game/menu/base/need_currency.h"
#include "game/menu/base/price_sign.h"
#include "game/menu/hangar/aircraft_stage.h"
#include "game/meta/hangar/suggestions.h"
#include "game/player/application_context.h"
#include "game/player/user.h"
#include "game/requests/equipment_calls.h"
#include "game/visuals/widgets/suggestion_mark.h"

namespace game {

void UIContent_AircraftEquipment::Visit(Fields& v) {
    UIContent_Screen::Visit(v);
    v("items", m_Items);
    v("panel", m_Panel);
    v("steps", m_Steps);
    v("stats", m_Stats);
    v("name", m_Name);
    v("level", m_Level);
    v("cards", m_Cards);
    v("cardsState", m_CardsState);
    v("tokens", m_Tokens);
    v("tokensState", m_TokensState);
    v("price", m_Price);
    v("priceState", m_PriceState);
    v("currency", m_Currency);
    v("buyButton", m_BuyButton);
    v("fitButton", m_FitButton);
    v("minusButton", m_MinusButton);
    v("plusButton", m_PlusButton);
}

void UIContent_AircraftEquipment::SetData(const std::string& i_AircraftId, const ItemLine& i_Line) {
    m_AircraftId = i_AircraftId;
    m_Line = i_Line;
    // Forgets the level chosen earlier, so that Select starts at the next level even if the same
    // item is shown again.
    m_TargetOf = {};
    // Has to be set before ReadEntries, which locks marks only on an aircraft that is owned.
    m_bOwned = ApplicationContext::userMain()->IsOwnedAircraft(m_AircraftId);
    m_Entries = ReadEntries();
    m_Selected = 0;
    const auto fitted = FittedItems::In(m_AircraftId, m_Line);
    for (size_t i = 0; i < m_Entries.size(); ++i) {
        if (!fitted || m_Entries[i].id != fitted->itemId) continue;
        // A fitted item at its last level hands the selection on to its next mark: owned 5 of 5
        // selects i + 1, owned 4 of 5 stays at i. With nothing fitted, the first entry stays
        // selected.
        const bool bNextMark = i + 1 < m_Entries.size() && IsNextMark(m_Entries[i], m_Entries[i + 1]);
        const bool bReadyForIt = bNextMark && m_bOwned && m_Entries[i].owned >= m_Entries[i].maxLevel;
        m_Selected = int(bReadyForIt ? i + 1 : i);
    }
}

// Meant for neighbours, so the ids of a line have to list the marks of a group in order. A mark
// with index 0 is never a next one. Both items must be non-null, which ReadEntries ensures by
// dropping entries without one.
bool UIContent_AircraftEquipment::IsNextMark(const Entry& i_Before, const Entry& i_Entry) {
    return i_Entry.item->markIndex > 0 && i_Entry.item->markGroup == i_Before.item->markGroup;
}
std::vector<UIContent_AircraftEquipment::Entry> UIContent_AircraftEquipment::ReadEntries() const {
    std::vector<Entry> entries;
    const PUD_AircraftDepot* depot = User::GetAircraftDepot(m_AircraftId);
    for (const std::string& id : m_Line.ids) {
        Entry entry{id};
        if (depot) entry.owned = ItemLines::OwnedLevel(*depot, m_Line.type, id, m_Line.socketId);
        // Owned 0 means not having the item, so its data is then taken from level 1.
        entry.item = FittedItems::Find(m_Line, id, std::max(1, entry.owned));
        if (!entry.item) continue; // "nothing" is no item, and neither is one of a later version
        entry.maxLevel = ItemLines::MaxLevel(m_Line.type, id);
        const Entry* before = entries.empty() ? nullptr : &entries.back();
        // With the mark before it at 3 of 5 this one is locked; at 5 of 5 it is for sale.
        entry.bLocked =
            m_bOwned && !entry.owned && before && IsNextMark(*before, entry) && before->owned < before->maxLevel;
        // The shown level counts on through the marks, the record's own level does not: level 2
        // shown as 7 gives 5 levels before.
        entry.levelsBefore = AircraftTexts::ItemLevel(*entry.item) - entry.item->Level;
        entries.push_back(std::move(entry));
    }
    // Needs a second pass, because an entry becomes outdated through the one after it, which the
    // first loop has not read yet.
    for (size_t i = 0; i + 1 < entries.size(); ++i)
        entries[i].bOutdated = entries[i + 1].owned && IsNextMark(entries[i], entries[i + 1]);
    return entries;
}
// Null if the index is outside the list, as when the list is empty. The pointer leads into
// m_Entries and must not be kept across UpdateUI, which replaces the vector.
const UIContent_AircraftEquipment::Entry* UIContent_AircraftEquipment::selected() const {
    return m_Selected >= 0 && m_Selected < int(m_Entries.size()) ? &m_Entries[size_t(m_Selected)] : nullptr;
}
// Covers the way from the owned level to m_Target: owned 3 and target 5 pay for two levels at
// once. The target has to be settled by Select before.
ItemCost UIContent_AircraftEquipment::Cost() const {
    const Entry* entry = selected();
    return entry ? ItemLines::Cost(m_Line.type, entry->id, entry->owned, m_Target) : ItemCost();
}

bool UIContent_AircraftEquipment::IsSuggested(const Entry& i_Entry) const {
    const auto& next = TutorialSuggestions::GetCurrent();
    return next.IsAbout(m_AircraftId) && next.itemId == i_Entry.id && next.socketId == m_Line.socketId;
}

std::string UIContent_AircraftEquipment::LineOf(const Entry& i_Entry, bool i_bFirst) const {
    if (i_Entry.owned) {
        const int levels = i_Entry.levelsBefore;
        return QLocalization::Format("item_level_of", levels + i_Entry.owned, levels + i_Entry.maxLevel);
    }
    if (!m_bOwned) return QLocalization::Get(i_bFirst ? "item_comes_with_it" : "item_later");
    return QLocalization::Get(i_Entry.bLocked ? "item_locked_short" : "item_for_sale");
}
void UIContent_AircraftEquipment::UpdateUI() {
    AircraftStage::Show(m_AircraftId);
    SetTitle(AircraftTexts::ShortName(m_AircraftId) + " · " + FittedItems::PlaceName(m_AircraftId, m_Line));
    m_Entries = ReadEntries();
    const auto fitted = FittedItems::In(m_AircraftId, m_Line);
    // fitted is copied when the list is filled, while m_Selected is read when the callback runs.
    // So Select gets by with Refresh, but a newly fitted item needs this whole method again.
    m_Items->Fill<UIElement_ItemCard>(int(m_Entries.size()), [this, fitted](UIElement_ItemCard& card, int i) {
        const Entry& entry = m_Entries[size_t(i)];
        const char* state = entry.bLocked ? "locked" : "normal";
        if (i == m_Selected) state = "selected";
        card.SetData({.title = AircraftTexts::ItemName(*entry.item),
                      .line = LineOf(entry, i == 0),
                      .state = state,
                      .bFitted = fitted && fitted->itemId == entry.id,
                      .bForTokens = ItemLines::Cost(m_Line.type, entry.id, 0, entry.maxLevel).tokens > 0,
                      .picture = AssetRefUtility::GetItemThumbnailRef(entry.item->thumbId),
                      .tip = entry.bLocked ? QLocalization::Get("item_locked") : ""});
        SuggestionMark::Mean(card.object(), i != m_Selected && IsSuggested(entry));
    });
    // Goes through Select and not straight to ShowSelected, since the owned level may have risen
    // and the target has to follow.
    Select(m_Selected);
}

void UIContent_AircraftEquipment::Select(int i_Index) {
    const bool bOther = i_Index != m_Selected;
    m_Selected = i_Index;
    if (const Entry* entry = selected()) {
        // At the last level there is no next one: owned 5 of 5 gives 5, not 6. This also keeps the
        // lower bound of the clamp from passing the upper.
        const int next = std::min(entry->owned + 1, entry->maxLevel);
        // What the player chose stays, however often the page is drawn anew, until it is another item or another level.
        const bool bSame = m_TargetOf == std::pair(entry->id, entry->owned);
        const bool bBought = !bSame && m_TargetOf.first == entry->id;
        if (bBought && m_BuyButton) m_BuyButton->Rest(); // it costs more now
        // Owned 3 of 6 with 5 chosen: a mere redraw keeps 5. Once 5 is owned, m_TargetOf no longer
        // matches and the target becomes 6.
        m_Target = bSame ? std::clamp(m_Target, next, entry->maxLevel) : next;
        m_TargetOf = {entry->id, entry->owned};
    }
    if (bOther) m_Items->Refresh();
    ShowSelected();
}
// Minus, plus and the steps all end here. Levels out of range are pulled in: with 3 of 5 owned, 2
// becomes 4 and 9 becomes 5. An item that is not owned keeps its target, the first level.
void UIContent_AircraftEquipment::SetTarget(int i_Level) {
    const Entry* entry = selected();
    if (!entry || !entry->owned) return;
    m_Target = std::clamp(i_Level, std::min(entry->owned + 1, entry->maxLevel), entry->maxLevel);
    ShowSelected();
}

void UIContent_AircraftEquipment::ShowSelected() {
    const Entry* entry = selected();
    if (!entry) return;
    const bool bDone = entry->owned >= entry->maxLevel;
    const auto fitted = FittedItems::In(m_AircraftId, m_Line);
    // What is owned is held against its next levels; what is for sale against what it would replace.
    const auto now = entry->owned || !fitted ? entry->item : fitted;
    // For an item that is not owned m_Target is 1, so its first level is held against what is
    // fitted.
    const auto then = FittedItems::Find(m_Line, entry->id, std::max(m_Target, 1));
    const std::vector<ItemStat> before = StatsOf(*now), after = then ? StatsOf(*then) : before;
    std::vector<std::pair<ItemStat, std::optional<ItemStat>>> rows;
    // Stats are matched by position; where the second list is shorter, the row gets no value to
    // compare with.
    for (size_t i = 0; i < before.size(); ++i)
        if (before[i].bHas) rows.emplace_back(before[i], i < after.size() ? std::optional(after[i]) : std::nullopt);
    m_Stats->Fill<UIElement_ItemStat>(int(rows.size()), [rows](UIElement_ItemStat& row, int i) {
        const auto& [now, then] = rows[size_t(i)];
        row.SetData(now, then ? &*then : nullptr);
    });

    UIBinder::Bind(m_Name, AircraftTexts::ItemName(*entry->item));
    const int first = entry->levelsBefore;
    UIBinder::Bind(m_Level, bDone ? QLocalization::Get("item_level_last")
                            : entry->owned
                                ? QLocalization::Format("item_level_from_to", first + entry->owned, first + m_Target)
                                : QLocalization::Format("item_level", first + 1));
    if (m_Steps)
        m_Steps->SetData({.before = first,
                          .count = entry->maxLevel,
                          .reached = m_bOwned ? entry->owned : 1,
                          .target = m_Target,
                          .bLocked = !m_bOwned || entry->bLocked});
    CelebrateLevel(*entry);
    UIBinder::BindActive(m_MinusButton, entry->owned && !bDone);
    UIBinder::BindActive(m_PlusButton, entry->owned && !bDone);
    if (m_MinusButton) m_MinusButton->SetIsEnabled(m_Target > entry->owned + 1);
    if (m_PlusButton) m_PlusButton->SetIsEnabled(m_Target < entry->maxLevel);
    ShowPrice(*entry);
}

// Runs on every draw but acts once per purchase: OnBuy notes the item and its level, and the first
// draw of that item at a higher level clears the note. Draws of other items leave it waiting.
void UIContent_AircraftEquipment::CelebrateLevel(const Entry& i_Entry) {
    if (m_BoughtId != i_Entry.id || i_Entry.owned <= m_LevelBefore) return;
    m_BoughtId.clear();
    constexpr float c_Settles = 0.4f, c_Larger = 1.2f;
    if (m_Steps) ScaleTween::Begin(m_Steps->object(), c_Settles, Vector3::One())->from = Vector3::One() * c_Larger;
    ZoSFXPlayer::PlayMain(Assets::Load<AudioClip>("sounds/ui_better").get(), 0.7f);
}

// What can be done stands at the lower right, one above the other; the panel reaches as high as it needs to.
void UIContent_AircraftEquipment::ShowPrice(const Entry& i_Entry) {
    const auto fitted = FittedItems::In(m_AircraftId, m_Line);
    const bool bForSale = m_bOwned && i_Entry.owned < i_Entry.maxLevel && !i_Entry.bLocked;
    const bool bCanFit = i_Entry.owned && !i_Entry.bOutdated && (!fitted || fitted->itemId != i_Entry.id);
    const ItemCost cost = Cost();
    const int cards = AircraftCurrencyUtility::GetAircraftCards(m_AircraftId);
    const int tokens = AircraftCurrencyUtility::GetTokens();
    // Only one price is shown. Silver goes before gold, and tokens take the place of money only
    // when neither is asked for.
    const bool bForTokens = cost.soft == 0 && cost.premium == 0 && cost.tokens > 0; // and for no money at all
    const int64_t balance =
        bForTokens ? tokens : LivePlayer().Balance(cost.soft > 0 ? Currency::Silver : Currency::Gold);
    const int64_t price = bForTokens ? cost.tokens : cost.soft > 0 ? cost.soft : cost.premium;
    // Both are false when nothing is for sale, which empties the two lines and takes their room
    // out of the height below.
    const bool bCards = bForSale && cost.cards > 0, bTokens = bForSale && cost.tokens > 0;
    UIBinder::Bind(m_Cards, bCards ? QLocalization::Format("item_cards", AppUtils::PrintAmount(cost.cards),
                                                           AppUtils::PrintAmount(cards))
                                   : "");
    UIBinder::Bind(m_CardsState, "default", cards < cost.cards ? "missing" : "enough");
    UIBinder::Bind(m_Tokens, bTokens ? Format("{0}: {1} / {2}", QLocalization::Get("aircraft_tokens"),
                                              AppUtils::PrintAmount(tokens), AppUtils::PrintAmount(cost.tokens))
                                     : "");
    UIBinder::Bind(m_TokensState, "default", tokens < cost.tokens ? "missing" : "enough");
    UIBinder::Bind(m_Price, AppUtils::PrintAmount(price));
    UIBinder::Bind(m_PriceState, "default", balance < price ? "missing" : "enough");
    PriceSign::Put(m_Currency.get(), bForTokens                           ? "icon star"
                                     : cost.soft > 0 || cost.premium == 0 ? "icon coin"
                                                                          : "icon gold");
    UIBinder::BindActive(m_BuyButton, bForSale);
    if (m_BuyButton) SuggestionMark::Mean(m_BuyButton->object(), IsSuggested(i_Entry));
    UIBinder::BindActive(m_FitButton, bCanFit);

    constexpr int c_Edge = 28, c_Button = 76, c_Line = 40, c_FirstLine = 100;
    // For sale with cards and tokens: 28 + 76 + 40 + 40 = 184, where the fit button begins; with
    // that button the stats begin at 260. If the item can only be fitted, the button is at 28 and
    // the stats at 104.
    int height = c_Edge + (bForSale ? c_Button : 0) + (bCards ? c_Line : 0) + (bTokens ? c_Line : 0);
    if (auto* line = m_Tokens ? m_Tokens->GetComponent<Box>() : nullptr) {
        // Without cards the tokens move into the first line, at 100 instead of 140.
        line->bottomAnchor.absolute = c_FirstLine + (bCards ? c_Line : 0);
        line->UpdateAnchors();
    }
    if (auto* fit = m_FitButton ? m_FitButton->GetComponent<Box>() : nullptr) fit->bottomAnchor.absolute = height;
    if (bCanFit) height += c_Button;
    if (auto* stats = m_Stats->GetComponent<Box>()) {
        stats->bottomAnchor.absolute = height;
        stats->UpdateAnchors();
    }
    FitPanelToRows(m_Panel, m_Stats);
}

// Returns true at the first thing that is missing, after telling of it, in the order cards,
// tokens, silver, gold. With 120 cards needed and 100 there, it asks for 20.
bool UIContent_AircraftEquipment::TellWhatIsMissing(const ItemCost& i_Cost) const {
    const int64_t cards = i_Cost.cards - AircraftCurrencyUtility::GetAircraftCards(m_AircraftId);
    const int64_t tokens = i_Cost.tokens - AircraftCurrencyUtility::GetTokens();
    if (cards > 0) return NeedCurrency::ShowCards(cards), true;
    if (tokens > 0) return NeedCurrency::ShowTokens(tokens), true;
    auto price = [](Currency i_Currency, int64_t i_Amount) {
        // The amount comes in 64 bits and leaves in 32, so larger ones stop at INT32_MAX instead
        // of wrapping.
        return Price{std::move(i_Currency), int32_t(std::min<int64_t>(i_Amount, INT32_MAX))};
    };
    return NeedCurrency::ShowIfMissing(price(Currency::Silver, i_Cost.soft)) ||
           NeedCurrency::ShowIfMissing(price(Currency::Gold, i_Cost.premium));
}

void UIContent_AircraftEquipment::OnBuy() {
    const Entry* entry = selected();
    // While a request is running, further clicks are ignored, so the same level is not ordered
    // twice.
    if (!entry || entry->bLocked || entry->owned >= entry->maxLevel || ResponseUtils::IsRunning(m_Request)) return;
    if (TellWhatIsMissing(Cost())) return;
    m_BoughtId = entry->id;
    m_LevelBefore = entry->owned;
    const ItemPlace item{m_AircraftId, entry->item->itemType, entry->id, m_Line.socketId};
    // An owned item goes up to m_Target in one request. One that is not owned is promoted if it is
    // a later mark, and otherwise simply bought.
    m_Request = entry->owned                 ? ItemsPlayfabAPI::Upgrade(item, m_Target)
                : entry->item->markIndex > 0 ? ItemsPlayfabAPI::PromoteItem(item)
                                             : ItemsPlayfabAPI::BuyItem(item);
}

void UIContent_AircraftEquipment::OnFit() {
    const Entry* entry = selected();
    if (!entry || !entry->owned || entry->bOutdated) return;
    FittedItems::Fit(m_AircraftId, m_Line, entry->id);
    // The model and the cards are both drawn anew at once, without waiting for an answer from the
    // backend.
    AircraftStage::Dress();
    UpdateUI();
}

void UIContent_AircraftEquipment::ContentWillAppear() {
    UIContent_Screen::ContentWillAppear();
    UpdateUI();
    m_Items->Show(0);
    m_Items->Reveal(m_Selected);
    m_Stats->Show(0);
}
void UIContent_AircraftEquipment::ContentDidAppear() {
    UIContent_Screen::ContentDidAppear();
    m_WhileShown.To(m_Items->onRowClick(), this, &UIContent_AircraftEquipment::Select);
    m_WhileShown.To(m_BuyButton, &ZoNGUIButtonHandle::onClickEvent, this, &UIContent_AircraftEquipment::OnBuy);
    m_WhileShown.To(m_FitButton, &ZoNGUIButtonHandle::onClickEvent, this, &UIContent_AircraftEquipment::OnFit);
    m_WhileShown.To(m_MinusButton, &ZoNGUIButtonHandle::onClickEvent, [this] { SetTarget(m_Target - 1); });
    m_WhileShown.To(m_Steps, &UIElement_LevelSteps::onStepSelectedEvent, this, &UIContent_AircraftEquipment::SetTarget);
    m_WhileShown.To(m_PlusButton, &ZoNGUIButtonHandle::onClickEvent, [this] { SetTarget(m_Target + 1); });
    // A new balance changes neither the entries nor the target, so drawing the right side is
    // enough.
    m_WhileShown.To(ZoPlayFabEconomy::instance()->onCurrencyChangedEvent(), [this](const auto&...) { ShowSelected(); });
    // Reads the entries again, which brings a bought level onto the screen and gives
    // CelebrateLevel its chance.
    m_WhileShown.To(ApplicationContext::userMain()->onDocumentsTakenEvent(), [this] { // what was bought is mounted, too
        AircraftStage::Dress();
        UpdateUI();
    });
}

} // namespace game

// Explicit instantiation: the members of engine::Class for this screen are generated in this
// translation unit.
template struct engine::Class<game::UIContent_AircraftEquipment>;
