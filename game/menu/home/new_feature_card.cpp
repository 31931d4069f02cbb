/*
 * Shows a card for features that have opened or for other news, and takes the player there if he
 * wants. Untold finds the features, Celebrate picks and marks them, and Announce fills the same
 * card with words from outside. Both then wait in ShowUntilClosed, which watches m_bOpen every
 * frame until ContentDidDisappear clears it. The buttons merely note the choice and hide the card;
 * the jump follows in the routine.
 */
#include "game/menu/home/new_feature_card.h"

#include "engine/objects/fields.h"
#include "engine/render/texture.h"
#include "engine/text/text.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/menu/base/main_menu.h"
#include "game/menu/base/market_utility.h"
#include "game/menu/base/sticker.h"
#include "game/menu/base/unasked.h"
#include "game/player/account_preferences.h"

#include <algorithm>

namespace game {

static constexpr const char* c_Told = "opened_features";

// The text starts out empty, and an empty sentence is what Untold takes as a sign to pass the
// feature over.
static std::string SentenceOf(Feature i_Feature) {
    std::string text;
    QLocalization::TryGet("feature_opened_" + ToLower(NameOf(i_Feature)), text);
    return text;
}
// Keeps the order of GetOpen. That counts, because Celebrate often shows just the first one and
// leaves the others for later.
std::vector<Feature> UIContent_NewFeature::Untold() {
    const std::vector<std::string> told = AccountPreferences::GetMarked(c_Told);
    std::vector<Feature> features;
    for (Feature feature : FeaturesFlagsUtility::GetOpen())
        if (feature != Feature::BattlePass && // each pass announces itself
            std::find(told.begin(), told.end(), NameOf(feature)) == told.end() && !SentenceOf(feature).empty())
            features.push_back(feature);
    return features;
}
void UIContent_NewFeature::KnowPageOf(const HomeButton& i_Button) {
    // A mark made here would also create the key, and Celebrate would then no longer recognise a
    // player who was never told anything.
    if (!AccountPreferences::Has(c_Told)) return; // he may have far more that is new to this machine
    for (Feature feature : i_Button.options().features)
        if (FeaturesFlagsUtility::IsEnabled(feature) &&
            MarketUtility::PageOf(feature).empty()) // that has one of its own
            AccountPreferences::Mark(c_Told, NameOf(feature));
}
// Takes the first visible button that names the feature, searching the places in the order given.
// With none, the card can only be closed.
static const HomeButton* ButtonOf(Feature i_Feature) {
    for (HomePlace place : {HomePlace::Own, HomePlace::Runs, HomePlace::Elsewhere})
        for (const HomeButton* button : HomeButton::All(place)) {
            const std::vector<Feature>& features = button->options().features;
            if (std::find(features.begin(), features.end(), i_Feature) != features.end() && button->IsVisible())
                return button;
        }
    return nullptr;
}

void UIContent_NewFeature::Visit(Fields& v) {
    UIContent::Visit(v);
    v("card", m_Card);
    v("icon", m_Icon);
    v("picture", m_Picture);
    v("name", m_Name);
    v("text", m_Text);
    v("lines", m_Lines);
    v("sticker", m_Sticker);
    v("goButton", m_GoButton);
    v("closeButton", m_CloseButton);
    v("goLabel", m_GoLabel);
    v("buttons", m_Buttons);
}
// The card is used again and again, so optional parts are also hidden or emptied here, or a
// picture or price from the last time would remain. The market page is cleared as well; whoever
// needs one sets it after this call.
void UIContent_NewFeature::Set(const std::string& i_Name, const std::string& i_Text, const HomeButton* i_Button,
                               const std::string& i_Picture, const Offer& i_Offer) {
    m_MarketPage.clear();
    UIBinder::BindActive(m_Picture, !i_Picture.empty());
    if (m_Picture && !i_Picture.empty()) m_Picture->SetTexture(Assets::Load<Texture>(i_Picture).get());
    // A button that has nothing to open still lends its icon, but does not count as a way.
    m_Way = i_Button && i_Button->options().open ? i_Button : nullptr;
    if (m_Icon) m_Icon->SetShape(i_Button ? i_Button->options().icon : "icon star");
    UIBinder::Bind(m_Name, i_Name);
    UIBinder::Bind(m_Text, i_Text);
    UIBinder::Bind(m_Lines, i_Offer.lines);
    if (m_Sticker) m_Sticker->SetText(i_Offer.sticker);
    constexpr int c_Height = 520, c_OfLines = 200;
    // The card is 520 high, or 720 when there are lines about an offer.
    if (m_Card) m_Card->SetHeight(c_Height + (i_Offer.lines.empty() ? 0 : c_OfLines));
    // Without a way one button is enough: the go button is then labelled as the closing one, and
    // the separate close button disappears.
    UIBinder::BindActive(m_CloseButton, m_Way != nullptr);
    UIBinder::Bind(m_GoLabel, QLocalization::Get(m_Way ? "new_feature_go" : "new_feature_close"));
}
void UIContent_NewFeature::Set(const std::vector<Feature>& i_Features) {
    if (i_Features.size() == 1) {
        const Feature feature = i_Features.front();
        Set(FeatureName::LocalizedNameOf(feature), SentenceOf(feature), ButtonOf(feature));
        // Must follow the Set above, which empties this field.
        m_MarketPage = MarketUtility::PageOf(feature);
        return;
    }
    std::vector<std::string> names;
    for (Feature feature : i_Features) names.push_back(FeatureName::LocalizedNameOf(feature));
    // Several features have no common page, so the names are joined on a card without a way.
    Set(QLocalization::Get("new_features_name"), Join(names, " · "), nullptr);
}
// Holds references that can be tested, because the card or the menu may be gone by the time a
// frame has passed. Both are checked again before the jump.
Routine UIContent_NewFeature::ShowUntilClosed(Ref<UIContent_NewFeature> i_Card, Ref<Menu_MainMenu> i_Menu) {
    i_Card->ShowImmediate();
    if (i_Card->m_Buttons) i_Card->m_Buttons->Reposition();
    i_Card->m_bOpen = true;
    // Forgets the choice made on an earlier card, so that closing this one by the back key does
    // not lead anywhere.
    i_Card->m_bGoes = false;
    while (i_Card && i_Card->m_bOpen) co_await NextFrame{};
    if (!i_Card || !i_Card->m_bGoes || !i_Menu) co_return;
    // A market page goes before the button's own target. The way is not null here, since m_bGoes
    // becomes true only when there is one.
    i_Card->m_MarketPage.empty() ? i_Card->m_Way->options().open(*i_Menu) : MarketUtility::Show(i_Card->m_MarketPage);
}
// The texts are taken by value, as a routine can outlive the caller's strings while it waits. The
// button is a bare pointer and has to last until the card is closed.
Routine UIContent_NewFeature::Announce(Menu_MainMenu& io_Menu, std::string i_Name, std::string i_Text,
                                       const HomeButton* i_Way, std::string i_Picture, Offer i_Offer) {
    Ref<Menu_MainMenu> menu = &io_Menu;
    Ref<UIContent_NewFeature> card = UIManager::GetOrLoadContentByTypeMain<UIContent_NewFeature>();
    if (!card) co_return;
    card->Set(i_Name, i_Text, i_Way, i_Picture, i_Offer);
    Routine shown = ShowUntilClosed(card, menu);
    co_await std::move(shown);
}
Routine UIContent_NewFeature::Celebrate(Menu_MainMenu& io_Menu) {
    std::vector<Feature> features = Untold();
    Ref<UIContent_NewFeature> card = UIManager::GetOrLoadContentByTypeMain<UIContent_NewFeature>();
    if (!card || features.empty()) co_return;
    // Whoever was never told anything, and has far more than a beginner, played before there were such cards.
    constexpr int c_Flood = 3;
    // Read before the marks below, which create the key.
    const bool bFirst = !AccountPreferences::Has(c_Told);
    // Five features at the very first time share one card. Two at the first time, or five later
    // on, are cut to one; the rest stay unmarked and get their turn in later calls.
    if (!bFirst || int(features.size()) < c_Flood) features.resize(1);
    card->Set(features);
    // Marked before the wait, so a game that ends while the card is open does not tell the same
    // again.
    for (Feature feature : features) AccountPreferences::Mark(c_Told, NameOf(feature));
    Routine shown = ShowUntilClosed(card, Ref<Menu_MainMenu>(&io_Menu));
    co_await std::move(shown);
}

void UIContent_NewFeature::ContentDidAppear() {
    UIContent::ContentDidAppear();
    m_WhileShown.To(m_GoButton, &ZoNGUIButtonHandle::onClickEvent, [this] {
        // Noted before the card hides, because the waiting routine reads it once the card is
        // closed.
        m_bGoes = m_Way != nullptr;
        HideImmediate();
    });
    m_WhileShown.To(m_CloseButton, &ZoNGUIButtonHandle::onClickEvent, [this] { HideImmediate(); });
}
void UIContent_NewFeature::ContentDidDisappear() {
    UIContent::ContentDidDisappear();
    // The go button, the close button and the back key all end here, so the routine has one flag
    // to watch.
    m_bOpen = false;
}
bool UIContent_NewFeature::ContentBackNavigation() {
    HideImmediate();
    return true;
}

// The condition works out the list anew at each call; the marks that Celebrate sets are what makes
// it turn false in the end.
static const OpensByItself s_NewFeature({.what = Unasked::Feature,
                                         .bWaits = [] { return !UIContent_NewFeature::Untold().empty(); },
                                         .show = &UIContent_NewFeature::Celebrate});

} // namespace game

template struct engine::Class<game::UIContent_NewFeature>;
