/*
 * Shows the paints of one aircraft as rows of a list and lets the player wear, try on or ask to
 * buy one. SetAircraft has to run before the screen appears: it fills m_Skins, and the rows, the
 * chosen paint and the buy button are all read from that copy. A click goes to Choose, which puts
 * an owned paint on and only tries another one on; the purchase is left to whoever listens to the
 * buy event. When the skins of the player or a currency change, Refresh draws all again from the
 * same m_Skins.
 */
#include "game/menu/aircraft/paints_screen.h"

#include "engine/objects/fields.h"
#include "framework/backend/balances.h"
#include "framework/runtime/localization.h"
#include "game/common/asset_refs.h"
#include "game/common/formats.h"
#include "game/menu/base/aircraft_skins.h"
#include "game/menu/base/aircraft_texts.h"
#include "game/menu/base/price_sign.h"
#include "game/menu/hangar/aircraft_stage.h"
#include "game/player/notifications.h"
#include "game/player/novelties.h"
#include "game/titledata/hangar/masteries.h"
#include "game/userdata/hangar/aircraft.h"

namespace game {

void UIElement_Aircraft_Skin::Visit(Fields& v) {
    v("switch", m_Switch);
    v("picture", m_Picture);
    v("name", m_Name);
    v("line", m_Line);
    v("price", m_Price);
    v("sign", m_Sign);
    v("new", m_New);
}
void UIElement_Aircraft_Skin::SetData(const std::string& i_AircraftId, const PTD_AircraftsSkin::Skin& i_Skin,
                                      bool i_bChosen) {
    const bool bOwned = SkinsUtility::IsSkinOwned(i_AircraftId, i_Skin.id);
    // Ownership is asked first, so a paint that was bought is never "purchasable" although it
    // still has a price. The word is both the layer of the switch and, below, the end of a text
    // key.
    const char* state = bOwned         ? SkinsUtility::GetEquipped(i_AircraftId) == i_Skin.id ? "equipped" : "owned"
                        : i_Skin.price ? "purchasable"
                                       : "locked";
    Bind(m_Switch, "availability", state);
    Bind(m_Switch, "chosen", i_bChosen ? "yes" : "no");
    if (m_Picture) m_Picture->LoadSprite(AircraftSkins::ThumbnailIn(i_AircraftId, i_Skin.id));
    Bind(m_Name, QLocalization::Get("paint_" + i_Skin.id + "_name"));
    // A price of 0 is still a price: the state stays "purchasable", but the line says that it is
    // free and the price is hidden. With 300 the price is shown.
    const bool bFree = !bOwned && i_Skin.price && i_Skin.price->amount == 0;
    // One that can only be won says how; for a mastery one needs to know with how many trophies.
    const auto* masteries = GamePlayFab::Get<PTD_AircraftMasteries>();
    const auto mastery = masteries->GetEntryByIndex(masteries->FindEntryIndexById(i_AircraftId));
    // The order matters: free comes first, then what has no price and names its source, then the
    // text of the state. Without a mastery entry the source text gets 0 trophies.
    Bind(m_Line, bFree ? QLocalization::Get("paint_free")
                 : !bOwned && !i_Skin.price
                     ? QLocalization::Format("skins_source_" + i_Skin.source,
                                             AppUtils::PrintAmount(mastery ? mastery->lastTrophies : 0))
                     : QLocalization::Get(std::string("paint_") + state));
    const bool bPrice = !bOwned && i_Skin.price && !bFree; // an owned one has nothing left to buy
    BindActive(m_Price, bPrice);
    if (bPrice) PriceSign::Show(*i_Skin.price, m_Price.get(), m_Sign.get());
    BindActive(m_New.get(), NewPaints::IsNew(i_AircraftId, i_Skin.id));
}

void UIContent_Aircraft_Skins::Visit(Fields& v) {
    UIContent_Screen::Visit(v);
    v("list", m_List);
    v("buyButton", m_BuyButton);
    v("price", m_Price);
    v("priceSign", m_PriceSign);
}
// A hidden paint stays in the list when the player owns it, so he does not lose sight of what he
// has. One whose bundle is missing is left out even then.
std::vector<PTD_AircraftsSkin::Skin> UIContent_Aircraft_Skins::PaintsOf(const std::string& i_AircraftId) {
    std::vector<PTD_AircraftsSkin::Skin> paints;
    const auto skins = GamePlayFab::Get<PTD_AircraftsSkins>()->GetEntryById(i_AircraftId);
    // The conditional yields a copy of the list, which the loop keeps alive to its end. For an
    // unknown aircraft it is empty and so is the result.
    for (const auto& skin : skins ? skins->skins : std::vector<PTD_AircraftsSkin::Skin>())
        if ((skin.bVisible || SkinsUtility::IsSkinOwned(i_AircraftId, skin.id)) &&
            framework::AssetUtility::DoesBundleExist(AssetRefUtility::GetSkinAircraftRef(i_AircraftId, skin.id).bundle))
            paints.push_back(skin); // nobody pays for one that can't be seen
    return paints;
}
// Lists each currency once, in the order in which the paints first ask for it. Two paints for the
// same event currency give one entry.
std::vector<Currency> UIContent_Aircraft_Skins::Currencies(const std::string& i_AircraftId) {
    std::vector<Currency> currencies;
    for (const auto& paint : PaintsOf(i_AircraftId)) {
        const Currency currency = paint.price ? paint.price->currency : Currency();
        const bool bShownAnyway =
            currency == Currency::None || currency == Currency::Silver || currency == Currency::Gold;
        if (!bShownAnyway && !std::ranges::count(currencies, currency)) currencies.push_back(currency);
    }
    return currencies;
}
// The choice begins with the paint that is worn. Nothing is drawn here, and pointers that
// FindChosen gave before are no longer valid, because m_Skins is replaced.
void UIContent_Aircraft_Skins::SetAircraft(const std::string& i_AircraftId) {
    m_AircraftId = i_AircraftId;
    m_ChosenId = SkinsUtility::GetEquipped(i_AircraftId);
    m_Skins = PaintsOf(i_AircraftId);
}
// The pointer leads into m_Skins and holds until the next SetAircraft. It is null when the chosen
// paint is not in the list, for example a worn one without a bundle.
const PTD_AircraftsSkin::Skin* UIContent_Aircraft_Skins::FindChosen() const {
    for (const auto& skin : m_Skins)
        if (skin.id == m_ChosenId) return &skin;
    return nullptr;
}

void UIContent_Aircraft_Skins::ContentWillAppear() {
    UIContent_Screen::ContentWillAppear();
    SetTitle(QLocalization::Format("paints_title", AircraftTexts::ShortName(m_AircraftId)));
    AircraftStage::Show(m_AircraftId);
    // The rows must be filled before the list is scrolled to one of them.
    Refresh();
    if (!m_List) return;
    m_List->Show(0);
    const PTD_AircraftsSkin::Skin* worn = FindChosen();
    // The elements of a vector lie side by side, so the distance from the first is the row: the
    // third paint gives 2.
    if (worn) m_List->Reveal(int(worn - m_Skins.data()));
}
void UIContent_Aircraft_Skins::ContentDidAppear() {
    UIContent_Screen::ContentDidAppear();
    m_WhileShown.To(m_List, &ListView::onRowClick, [this](int i) { Choose(i); });
    // The id is passed as a copy, as a listener may call PutOn, which writes m_ChosenId while the
    // event is still being raised.
    m_WhileShown.To(m_BuyButton, &ZoNGUIButtonHandle::onClickEvent,
                    [this] { m_OnBuyEvent.Raise(std::string(m_ChosenId)); });
    // It takes whatever arguments an event brings, so one lambda serves both events.
    auto refresh = [this](const auto&...) { Refresh(); };
    m_WhileShown.To(GamePlayFab::Get<PUD_AircraftsSkins>()->onChangedEvent(), refresh);
    m_WhileShown.To(ZoPlayFabEconomy::instance()->onCurrencyChangedEvent(), refresh);
}
void UIContent_Aircraft_Skins::ContentDidDisappear() {
    AircraftStage::Dress(); // what was only tried on comes off
    UIContent_Screen::ContentDidDisappear();
}

void UIContent_Aircraft_Skins::Choose(int i_Index) {
    if (i_Index < 0 || i_Index >= int(m_Skins.size())) return;
    const std::string id = m_Skins[size_t(i_Index)].id;
    if (SkinsUtility::IsSkinOwned(m_AircraftId, id)) return PutOn(id);
    m_ChosenId = id;
    AircraftStage::TryOn(id);
    Refresh();
}
// The backend is told only when the paint differs from the worn one, so a click on the worn paint
// just ends a try-on. Refresh comes last because the rows ask for the equipped paint again.
void UIContent_Aircraft_Skins::PutOn(const std::string& i_SkinId) {
    m_ChosenId = i_SkinId;
    NewPaints::MarkAsSeen(m_AircraftId, i_SkinId);
    if (SkinsUtility::GetEquipped(m_AircraftId) != i_SkinId) BeNotificationUtility::SkinChanged(m_AircraftId, i_SkinId);
    AircraftStage::Dress();
    Refresh();
}
void UIContent_Aircraft_Skins::Refresh() {
    if (!m_List) return;
    m_List->Fill<UIElement_Aircraft_Skin>(int(m_Skins.size()), [this](UIElement_Aircraft_Skin& row, int i) {
        const auto& skin = m_Skins[size_t(i)];
        row.SetData(m_AircraftId, skin, skin.id == m_ChosenId);
    });
    const PTD_AircraftsSkin::Skin* chosen = FindChosen();
    // A paint that can only be won may be tried on, but it has no price and so gets no button.
    const bool bForSale = chosen && chosen->price && !SkinsUtility::IsSkinOwned(m_AircraftId, chosen->id);
    UIBinder::BindActive(m_BuyButton, bForSale);
    if (!bForSale) return;
    const bool bFree = chosen->price->amount == 0;
    // This writes the label and the sign, so the changes for a free paint have to follow it: the
    // sign is hidden and the amount replaced by the text for taking it.
    PriceSign::Show(*chosen->price, m_Price.get(), m_PriceSign.get());
    UIBinder::BindActive(m_PriceSign, !bFree);
    if (bFree) UIBinder::Bind(m_Price, QLocalization::Get("paint_take"));
}

} // namespace game

template struct engine::Class<game::UIElement_Aircraft_Skin>;
template struct engine::Class<game::UIContent_Aircraft_Skins>;
