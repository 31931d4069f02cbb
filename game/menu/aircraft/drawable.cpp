/*
 * Shows one skill or trait and plays its draws on the wheel. SetData stores what is to be shown
 * and UpdateUI writes it, but while the wheel turns only the sign, names, wheel and prices change;
 * its finished event runs UpdateUI again for the rest. Clicks merely raise events: the listener
 * buys, then calls ShowDraw and hands over new data. ShowDraw has to come first unless the wheel
 * already spins, or the bar would give the result away.
 */
#include "game/menu/aircraft/drawable.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "framework/runtime/localization.h"
#include "game/app/common_popups.h"
#include "game/economy/hangar/ladder.h"
#include "game/menu/base/currency_info.h"
#include "game/menu/base/price_sign.h"

#include <cmath>

namespace game {

// Indexed by the number of State, so the order must be that of the enum. UpdateUI adds a sixth
// name, "free", on its own.
static constexpr const char* c_StateNames[] = {"locked", "open", "dear", "unlocked", "best"};

void UIElement_Drawable::DrawButton::Visit(Fields& v) {
    v("button", button);
    v("count", count);
    v("price", price);
    v("sign", sign);
}
void UIElement_Drawable::Visit(Fields& v) {
    v("icon", m_Icon);
    v("picture", m_Picture);
    v("name", m_Name);
    v("about", m_About);
    v("whom", m_Whom);
    v("note", m_Note);
    v("bar", m_Bar);
    v("wheel", m_Wheel);
    v("switch", m_Switch);
    v("unlock", m_UnlockButton);
    v("learn", m_LearnButton);
    v("unlockPrice", m_UnlockPrice);
    v("unlockSign", m_UnlockSign);
    v("once", m_Once);
    v("several", m_Several);
}
void UIElement_Drawable::OnEnabled() {
    // Both raise the same event; whether unlocking costs anything is told by the unlock price in
    // data().
    for (const auto& button : {m_UnlockButton, m_LearnButton})
        m_WhileEnabled.To(button, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnUnlockEvent.Raise(*this); });
    for (int i : {0, 1})
        m_WhileEnabled.To((i ? m_Several : m_Once).button, &ZoNGUIButtonHandle::onClickEvent, [this, i] {
            // The offer is copied, so a listener may call SetData on this widget while it still
            // reads the offer.
            if (const auto offer = m_Data.offers[i]) m_OnDrawEvent.Raise(*this, *offer);
        });
    // The bar tells how good it is, and must not run ahead of the wheel.
    m_WhileEnabled.To(m_Wheel, &UIElement_ValueWheel::onFinishedEvent, [this] {
        UpdateUI();
        // The exchange empties m_Kept before the popup is shown, so neither a later finish nor
        // OnDisabled tells of the same price again.
        TellWhatWasKept(std::exchange(m_Kept, {}));
    });
}
Price UIElement_Drawable::Offer::KeptAfter(const DrawResult& i_Result) const {
    const Price& spent = i_Result.spentPrice;
    // The number of draws decides, not the money alone: 5 offered for 100 and 2 made for 40 keep
    // 60, but 5 made for 98 keep nothing, as that is no draw left out. Amounts in different
    // currencies can't be subtracted, so they give none as well.
    const bool bFewer = int(i_Result.values.size()) < quantity;
    return bFewer && spent.currency == price.currency ? Price{price.currency, price.amount - spent.amount} : Price();
}
void UIElement_Drawable::SetData(Data i_Data) {
    const bool bAnother = m_Data.id != i_Data.id || m_Data.owner != i_Data.owner;
    // Done before m_Data is replaced, so whatever the finish sets off still works with the data it
    // belongs to.
    if (m_Wheel && bAnother) m_Wheel->Finish(); // it turned for the one before
    // Relies on the order of State: Locked, Open and Dear all lie below Unlocked. The first data
    // ever set normally counts as another one, so it starts no rest.
    const bool bUnlocked = !bAnother && m_Data.state < State::Unlocked && i_Data.state >= State::Unlocked;
    if (bUnlocked) RestDrawing(); // a second click on "Unlock" would buy a draw
    m_Data = std::move(i_Data);
    UpdateUI();
}
void UIElement_Drawable::RestDrawing() {
    for (const DrawButton* button : {&m_Once, &m_Several})
        if (button->button) button->button->Rest();
}
void UIElement_Drawable::ShowDraw(const std::vector<float>& i_Values, const Price& i_Kept) {
    // m_Kept is replaced only after this call: should the wheel end an earlier turn here, its
    // handler still finds the price kept from that turn.
    if (m_Wheel) m_Wheel->Turn(i_Values);
    m_Kept = i_Kept; // the turn before it, if there was one, is over
    RestDrawing();   // who wants another one presses again, also while it turns; a double click is one draw
    // The last value stands for the whole draw and is judged by the ladder in m_Data, which must
    // still be that of the thing drawn. The check for empty has to precede back().
    if (i_Values.empty() || !Ladder::IsBest(m_Data.ladder, i_Values.back())) return;
    // They stay disabled through SetData during the turn, because UpdateUI returns before it
    // enables them.
    for (const DrawButton* button : {&m_Once, &m_Several}) // it can't get any better
        if (button->button) button->button->SetIsEnabled(false);
}
void UIElement_Drawable::TellWhatWasKept(const Price& i_Kept) {
    if (i_Kept.amount <= 0) return;
    CommonPopups::ShowInformationPopupProceed(
        QLocalization::Get("draw_kept_title"),
        QLocalization::Format("draw_kept", AppUtils::PrintAmount(i_Kept.amount), CurrencyInfo::NameOf(i_Kept.currency)),
        {});
}
void UIElement_Drawable::ShowSign(const Data& i_Data, const Ref<AtlasImage>& i_Icon,
                                  const Ref<framework::UIElement_ABSprite>& i_Picture) {
    // Just one of the two is shown, and only that one gets its image; the hidden one keeps what it
    // had.
    const bool bPicture = !i_Data.picture.IsNull();
    BindActive(i_Icon, !bPicture);
    BindActive(i_Picture, bPicture);
    if (i_Icon && !bPicture) i_Icon->SetShape("icon " + i_Data.icon);
    if (i_Picture && bPicture) i_Picture->LoadSprite(i_Data.picture);
}
std::string UIElement_Drawable::Odds() {
    // Rounded and not cut off, since a product of floats may end just below the whole number. The
    // first number of the text is "one in so many": a chance of 0.25 gives 4.
    auto percent = [](float i_Part) { return int(std::lround(100 * i_Part)); };
    return QLocalization::Format("draw_odds", int(std::lround(1 / Ladder::c_Better)), percent(Ladder::c_TwoSteps),
                                 percent(Ladder::c_ToEnd), Ladder::c_SureWith);
}

void UIElement_Drawable::UpdateUI() {
    const Data& data = m_Data;
    ShowSign(data, m_Icon, m_Picture);
    Bind(m_Name, data.name);
    Bind(m_Whom, data.whom);
    if (m_Wheel) m_Wheel->Show(data.ladder, data.held);
    ShowPrices();            // the next draw may cost something else: the vouchers are used up
    if (IsTurning()) return; // the rest would tell what comes out
    Bind(m_About, data.about);
    Bind(m_Note, data.note);
    // Only an open one can be free. A locked one without a price still has to look locked.
    const bool bFree = data.state == State::Open && data.unlockPrice.currency == Currency::None;
    Bind(m_Switch, "default", bFree ? "free" : c_StateNames[int(data.state)]);
    Bind(m_Bar, data.held > 0 ? Ladder::ShareOf(data.ladder, data.held) : 0.f);
    Bind(m_UnlockPrice, AppUtils::PrintAmount(data.unlockPrice.amount));
    if (m_UnlockSign)
        m_UnlockSign->SetShape(CurrencyInfo::SignOf(data.unlockPrice.currency)); // as dark as its button's words
    for (int i : {0, 1}) {
        const DrawButton& button = i ? m_Several : m_Once;
        BindActive(button.button, data.offers[i].has_value());
        // Takes back what ShowDraw disabled when the best came out, as the widget may show
        // something else by now.
        if (button.button) button.button->SetIsEnabled(true);
    }
}
void UIElement_Drawable::ShowPrices() {
    for (int i : {0, 1}) {
        const DrawButton& button = i ? m_Several : m_Once;
        const auto& offer = m_Data.offers[i];
        if (!offer) continue;
        std::string count = QLocalization::Format("draw_times", offer->quantity);
        if (offer->discount > 0)
            count += "  \u00B7  " + QLocalization::Format("offers_ribbon_discount", offer->discount);
        Bind(button.count, count);
        PriceSign::Show(offer->price, button.price.get(), button.sign.get());
        // Overwrites the label that PriceSign::Show was given, so it must come after it. Three
        // free draws read like "Free (3)", without a sign.
        if (offer->price.currency == Currency::None)
            Bind(button.price, Format("{0} ({1})", QLocalization::Get("draw_free"), offer->freeLeft));
        BindActive(button.sign, offer->price.currency != Currency::None);
    }
}

} // namespace game

template struct engine::Class<game::UIElement_Drawable>;
