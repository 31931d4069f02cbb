/*
 * Keeps the list of market pages and draws the screen that sells from them. A MarketPage enters
 * itself in that list when it is constructed, and MarketPage::Open picks those that are enabled
 * and have goods. The screen turns these into tabs, ShowPage settles the current one, and
 * ShowGoods fills reusable cards with its goods; the cards send their clicks back as events. While
 * visible, the screen draws again when the data version changes or half a second has passed, so
 * the goods callbacks run often. Other menus come in through MarketUtility, which brings up the
 * screen first and then chooses the page.
 */
#include "game/menu/store/market.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "engine/time/clock.h"
#include "framework/backend/data_version.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/common/analytics.h"
#include "game/common/formats.h"
#include "game/economy/store/price_utility.h"
#include "game/economy/store/shops.h"
#include "game/menu/base/home_button.h"
#include "game/menu/base/need_currency.h"
#include "game/menu/base/price_sign.h"
#include "game/meta/store/reward_display.h"
#include "game/meta/store/vip.h"
#include "game/publisher/ads.h"
#include "game/publisher/tamblor.h"

#include <algorithm>

namespace game {

// --- pages ---

// Pages that are not named here stand last.
static constexpr const char* c_Order[] = {"offers", "chests", "consumables", "gold",
                                          "silver", "vip",    "conversion",  "fame"};
// The list is a static inside the function because pages are static objects of several sources,
// whose order of construction the language leaves open. Whichever page comes first makes the list.
static std::vector<const MarketPage*>& Pages() {
    static std::vector<const MarketPage*> s_Pages;
    return s_Pages;
}
static constexpr Feature c_OpenTheMarket[] = {Feature::ChestsShop, Feature::SilverShop, Feature::Offers, Feature::Vip};
// A page without a feature of its own depends on the same group of features that the home button
// of the market is given.
static bool IsPageOpen(Feature i_Feature) {
    return i_Feature == Feature::Unknown ? FeaturesFlagsUtility::IsGroupEnabled(c_OpenTheMarket)
                                         : FeaturesFlagsUtility::IsEnabled(i_Feature);
}
// The list keeps the address, so a page has to stay where it was constructed for the whole run. A
// copy of a page would not be in the list.
MarketPage::MarketPage(Options i_Options) : m_Options(i_Options) {
    Pages().push_back(this);
}
// Builds the goods of each enabled page just to see whether there are some. A goods callback must
// therefore not ask for the open pages itself: that would recurse without end.
std::vector<const MarketPage*> MarketPage::Open() {
    std::vector<const MarketPage*> open;
    for (const MarketPage* page : Pages())
        if (IsPageOpen(page->m_Options.feature) && !page->m_Options.goods().empty()) open.push_back(page);
    // The place is a pointer into c_Order: "gold" gives the fourth entry, and an unknown name
    // gives the end, which is greater than every entry. The string_view makes the search compare
    // letters instead of addresses.
    auto place = [](const MarketPage* i_Page) {
        return std::find(std::begin(c_Order), std::end(c_Order), std::string_view(i_Page->m_Options.name));
    };
    // Stable, so that pages missing from c_Order, which all compare equal, keep the order in which
    // they were registered.
    std::stable_sort(open.begin(), open.end(),
                     [&](const MarketPage* a, const MarketPage* b) { return place(a) < place(b); });
    return open;
}

// --- a card ---

void UIElement_MarketGood::Visit(Fields& v) {
    v("icon", m_Icon);
    v("title", m_Title);
    v("text", m_Text);
    v("note", m_Note);
    v("price", m_Price);
    v("priceState", m_PriceState);
    v("currency", m_Currency);
    v("button", m_Button);
    v("action", m_Action);
    v("actionButton", m_ActionButton);
    v("countRow", m_CountRow);
    v("count", m_Count);
    v("lessButton", m_LessButton);
    v("moreButton", m_MoreButton);
    v("banner", m_Banner);
    v("background", m_Background);
    v("foreground", m_Foreground);
    v("tint", m_Tint);
}
// Both buttons raise the same event, since SetData shows one of them at a time. The card passes
// itself along, and the listener reads from it the good that it holds at the moment of the click.
void UIElement_MarketGood::OnEnabled() {
    for (const auto& button : {m_Button, m_ActionButton})
        m_WhileEnabled.To(button, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnBuyEvent.Raise(*this); });
    m_WhileEnabled.To(m_LessButton, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnCountEvent.Raise(*this, -1); });
    m_WhileEnabled.To(m_MoreButton, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnCountEvent.Raise(*this, 1); });
}
Transform* UIElement_MarketGood::picture() const {
    return m_Icon ? &m_Icon->transform() : nullptr;
}
void UIElement_MarketGood::SetData(const MarketGood& i_Good) {
    m_Good = i_Good;
    PriceSign::Put(m_Icon.get(), i_Good.icon, i_Good.color);
    Bind(m_Title, i_Good.title);
    // Each in a line, or one after the other where there are more than lines: small print helps nobody.
    const std::vector<std::string> contents = RewardDisplay::GetNamesAndAmounts(i_Good.contents);
    // With 2 lines of text, 3 contents and a label of 4 lines, 5 do not fit, so the contents share
    // one line with commas and 3 lines are left. A maximum below 1 counts as no limit.
    const size_t lines = contents.size() + (i_Good.text.empty() ? 0 : Split(i_Good.text, '\n').size());
    const bool bInLines = !m_Text || m_Text->maxLines() < 1 || lines <= size_t(m_Text->maxLines());
    std::string text = Join(contents, bInLines ? "\n" : ", ");
    if (!i_Good.text.empty()) text = i_Good.text + (text.empty() ? "" : "\n") + text;
    Bind(m_Text, text);
    Bind(m_Note, i_Good.note);
    // The word goes into the card's own copy, from which the choice of button below and the
    // screen's Buy read. A free good thus gets the action button and skips the check for missing
    // currency.
    if (i_Good.price.amount < 1 && m_Good.action.empty()) m_Good.action = QLocalization::Get("offers_price_free");
    PriceSign::Show(m_Good.price, m_Price.get(), m_Currency.get());
    // This changes the look of the price alone. The button stays usable, because the click is what
    // tells the player which currency is missing.
    Bind(m_PriceState, "default", PriceUtility::CanPay(m_Good.price) ? "enough" : "missing");
    Bind(m_Action, m_Good.action);
    BindActive(m_Button, m_Good.action.empty());
    BindActive(m_ActionButton, !m_Good.action.empty());
    for (const auto& button : {m_Button, m_ActionButton})
        if (button) button->SetIsEnabled(i_Good.bAvailable);
    // Cards are reused for other goods, so one without a look gets an empty look, which clears the
    // banner and hides the pictures of its predecessor.
    ShowLook(i_Good.look.value_or(MarketGood::Look()));
    BindActive(m_CountRow, i_Good.count.has_value());
    if (!i_Good.count) return;
    Bind(m_Count, i_Good.count->text);
    if (m_LessButton) m_LessButton->SetIsEnabled(i_Good.count->bLess);
    if (m_MoreButton) m_MoreButton->SetIsEnabled(i_Good.count->bMore);
}

void UIElement_MarketGood::ShowLook(const MarketGood::Look& i_Look) {
    Bind(m_Banner, i_Look.banner);
    for (const auto& [picture, url] : {std::pair(m_Background, i_Look.background), {m_Foreground, i_Look.foreground}}) {
        BindActive(picture, !url.empty());
        if (picture && picture->dynamicSprite().spriteUrl != url)
            picture->Set(url); // cards are drawn anew twice a second
    }
    BindActive(m_Tint, m_Good.look.has_value());
    // Just the hue comes from the good; how strongly it covers the card stays as set on the
    // visual.
    if (m_Tint) m_Tint->SetColor(i_Look.tint.WithAlpha(m_Tint->color().a));
}

// --- the screen ---

void UIContent_Market::Visit(Fields& v) {
    UIContent_Screen::Visit(v);
    v("tabs", m_Tabs);
    v("tab", m_TabTemplate);
    v("good", m_GoodTemplate);
    v("flatGood", m_FlatTemplate);
    v("grid", m_Grid);
    v("note", m_Note);
}
float UIContent_Market::RoomWidth() const {
    constexpr float c_Margins = 80;
    return mainPanelViewWidth() - c_Margins;
}
// Takes the open pages anew and fits the tabs to them. Tabs are added but not destroyed: those
// beyond the number of pages are switched off and serve again later. The pages are stored even
// where there are no tabs to show them.
void UIContent_Market::MakeTabs() {
    m_Pages = MarketPage::Open();
    if (!m_Tabs || !m_TabTemplate) return;
    while (m_MadeTabs.size() < m_Pages.size()) m_MadeTabs.emplace_back(CopyBelow(*m_TabTemplate, &m_Tabs->transform()));
    constexpr int c_TabWidth = 240, c_Gap = 8;
    // In a room 1000 wide, 8 pages get 1000 / 8 - 8 = 117 each, while 3 pages would get 325 and
    // are held to 240. The maximum with 1 avoids a division by zero when no page is open.
    const int tabWidth = std::min(c_TabWidth, int(RoomWidth()) / int(std::max<size_t>(m_Pages.size(), 1)) - c_Gap);
    for (size_t i = 0; i < m_MadeTabs.size(); ++i) {
        if (auto* tab = m_MadeTabs[i]->GetComponent<Visual>()) tab->SetWidth(tabWidth);
        m_MadeTabs[i]->SetActive(i < m_Pages.size());
        SceneObject* label = m_MadeTabs[i]->Find("Label");
        if (label && i < m_Pages.size())
            UIBinder::Bind(label->GetComponent<TextLabel>(),
                           QLocalization::Get(std::string("market_") + m_Pages[i]->options().name));
    }
    m_Tabs->SetEnabled(false); // it listens to those that it finds when it begins
    m_Tabs->SetEnabled(true);
    if (auto* row = m_Tabs->GetComponent<FlowTable>()) row->Reposition();
}
void UIContent_Market::ShowPage(const std::string& i_Name) {
    const auto found = std::find_if(m_Pages.begin(), m_Pages.end(),
                                    [&](const MarketPage* i_Page) { return i_Page->options().name == i_Name; });
    // A name that is not among the open pages, the empty one included, leads to the first tab.
    // Without open pages m_Page is null, and what follows has to bear that.
    m_Page = found != m_Pages.end() ? *found : m_Pages.empty() ? nullptr : m_Pages.front();
    if (m_Page) GA::NewDesignEventMain({"MARKET", m_Page->options().name, "View"});
    for (size_t i = 0; i < m_Pages.size(); ++i)
        if (m_Tabs && m_Pages[i] == m_Page) m_Tabs->Select(int(i));
    ShowGoods();
    ShowTopBar();
    if (m_Page && m_Page->options().onShown) m_Page->options().onShown();
}
void UIContent_Market::ShowTopBar() { // the same as before, but for the plus of this page
    auto* bar = UIManager::GetContentMain<UIContent_TopBar>(true);
    if (!bar) return;
    UIContent_TopBar::State state;
    if (MarketUtility::IsOpen("conversion")) state.others.push_back(Currency::SalvageCoins);
    if (MarketUtility::IsOpen("fame")) state.others.push_back(Currency::Fame);
    bar->SetState(state);
}
// What is over, sold out or for VIPs only may take its page with it.
void UIContent_Market::Refresh() {
    // Comparing pointers is enough, as each page is registered once and stays in place. If the set
    // has changed, the way through ShowPage counts as a new view and calls onShown again; if the
    // shown page has gone, the first one takes over.
    if (MarketPage::Open() == m_Pages) return ShowGoods();
    const std::string shown = shownPage();
    MakeTabs();
    ShowPage(shown);
}
void UIContent_Market::ShowGoods() {
    constexpr double c_Patience = 0.5; // s; times run on
    // Noted before the goods are read, so that a change of the data during the drawing leads to
    // another refresh.
    m_SeenVersion = DataVersion::Now();
    m_NextRefresh = Clock::realtime() + c_Patience;
    UIBinder::Bind(m_Note, m_Page && m_Page->options().note ? m_Page->options().note() : "");
    const std::vector<MarketGood> goods = m_Page ? m_Page->options().goods() : std::vector<MarketGood>();
    constexpr size_t c_MostUpright = 4;
    // Four goods stand upright and a fifth turns the page to flat cards. Each kind has its own
    // pool, so the cards of the other pool are hidden first.
    const bool bFlat = goods.size() > c_MostUpright;
    for (const auto& other : bFlat ? m_Goods : m_FlatGoods) UIBinder::BindActive(other, false);
    const Ref<UIElement_MarketGood>& pattern = bFlat ? m_FlatTemplate : m_GoodTemplate;
    std::vector<Ref<UIElement_MarketGood>>& cards = bFlat ? m_FlatGoods : m_Goods;
    // Cards are made as they are needed and kept. The subscriptions belong to the making, so a
    // reused card does not report a click twice.
    while (pattern && m_Grid && cards.size() < goods.size()) {
        SceneObject* made = CopyBelow(pattern->object(), &m_Grid->transform());
        auto* card = made->GetComponent<UIElement_MarketGood>();
        card->onBuyEvent().Subscribe(this, &UIContent_Market::Buy);
        // The goods are drawn at once, without waiting for the next refresh, so that count, price
        // and both buttons agree with the new choice. That drawing replaces the good on this card,
        // hence the copy of its count.
        card->onCountEvent().Subscribe(this, [this](UIElement_MarketGood& i_Good, int i_Difference) {
            if (const auto count = i_Good.good().count) count->change(i_Difference);
            ShowGoods();
        });
        cards.emplace_back(card);
    }
    for (size_t i = 0; i < cards.size(); ++i) {
        if (i < goods.size()) cards[i]->SetData(goods[i]);
        cards[i]->object().SetActive(i < goods.size());
    }
    // The cell takes its size from the pattern of the current kind. This has to come before
    // Arrange, which divides by these sizes.
    if (const Box* card = pattern ? pattern->GetComponent<Box>() : nullptr; card && m_Grid) {
        constexpr float c_Gap = 16;
        m_Grid->cellWidth = card->size().x + c_Gap;
        m_Grid->cellHeight = card->size().y + c_Gap;
    }
    Arrange(int(goods.size()));
    ShowNews();
}
// Tabs and pages share their index, but their numbers can differ: tabs may be left over from more
// pages, or be missing where there is no template.
void UIContent_Market::ShowNews() {
    for (size_t i = 0; i < m_Pages.size() && i < m_MadeTabs.size(); ++i) {
        SceneObject *dot = m_MadeTabs[i]->Find("News"), *label = m_MadeTabs[i]->Find("Label");
        UIBinder::BindActive(dot, m_Pages[i]->options().hasNews && m_Pages[i]->options().hasNews());
        const auto* words = label ? label->GetComponent<TextLabel>() : nullptr;
        if (!dot || !words) continue;
        constexpr float c_Beside = 12, c_Above = 14; // the word's end: at the edge it could be the next tab's
        // A word printed 90 wide puts the dot at 90 / 2 + 12 = 57 from the middle.
        dot->transform().SetLocalPosition({words->printedSize().x / 2 + c_Beside, c_Above, 0});
    }
}
// All of a page are in view at once: in one line, or in two where that leaves them larger.
void UIContent_Market::Arrange(int i_Goods) {
    const Box* room = m_Grid ? m_Grid->GetComponent<Box>() : nullptr; // between tabs and note
    if (!room || i_Goods < 1) return;
    constexpr float c_Largest = 1.25f; // a few goods fill the page as well
    float best = 0;
    for (int lines = 1; lines <= 2; ++lines) {
        // Rounded up, so that 5 goods in two lines stand as 3 and 2.
        const int perLine = (i_Goods + lines - 1) / lines;
        // Take 6 goods in cells of 200 by 150 and a room of 1000 by 400. One line allows 1000 /
        // 1200 = 0.83; two lines of 3 allow 1.67 across and 1.33 down, held to 1.25, so two lines
        // win.
        const float scale = std::min({c_Largest, room->size().x / (m_Grid->cellWidth * float(perLine)),
                                      room->size().y / (m_Grid->cellHeight * float(lines))});
        // On a tie the single line stays, as when a few goods reach the largest scale either way.
        if (scale <= best) continue;
        best = scale;
        m_Grid->perLine = perLine;
    }
    m_Grid->Reposition();
    m_Grid->transform().SetLocalScale({best, best, 1});
}
void UIContent_Market::Buy(UIElement_MarketGood& i_Good) {
    const MarketGood good = i_Good.good(); // buying may draw the card anew
    // The currency is checked just for goods that show a price and take it at the click. One that
    // opens a page lets the player look first, and one with a word on its button has nothing to
    // check here.
    if (good.action.empty() && !good.bOpensPage && NeedCurrency::ShowIfMissing(good.price)) return;
    good.buy(m_Purchases, i_Good.picture());
}

void UIContent_Market::ContentWillAppear() {
    UIContent_Screen::ContentWillAppear();
    m_Purchases.Open();
    MakeTabs();
    // Remembered before ShowPage puts its own state on the bar; ContentWillDisappear gives it
    // back.
    if (auto* bar = UIManager::GetContentMain<UIContent_TopBar>(true)) m_TopBarBefore = bar->currentState();
}
void UIContent_Market::ContentDidAppear() {
    UIContent_Screen::ContentDidAppear();
    // The handler looks the page up at the click, since Refresh may have replaced the pages by
    // then. A negative tab becomes a huge number in the cast and fails the same test.
    m_WhileShown.To(m_Tabs, &UIElement_Tabs::onSelectedEvent, [this](int i_Tab) {
        if (size_t(i_Tab) < m_Pages.size()) ShowPage(m_Pages[size_t(i_Tab)]->options().name);
    });
}
void UIContent_Market::ContentWillDisappear() {
    UIContent_Screen::ContentWillDisappear();
    m_Purchases.Close();
    // From here on shownPage is empty, which tells callers of MarketUtility::ShownPage that no
    // page is in view.
    m_Page = nullptr;
    auto* bar = UIManager::GetContentMain<UIContent_TopBar>(true);
    if (bar && m_TopBarBefore) bar->SetState(*m_TopBarBefore);
    m_TopBarBefore.reset();
}
void UIContent_Market::OnUpdate() {
    UIContent_Screen::OnUpdate();
    if (currentTargetState() != TargetState::Visible) return;
    if (m_SeenVersion != DataVersion::Now() || Clock::realtime() >= m_NextRefresh) Refresh();
}

// --- from anywhere ---

bool MarketUtility::IsOpen(const std::string& i_Page) {
    // An empty name asks whether there is any open page at all.
    const std::vector<const MarketPage*> pages = MarketPage::Open();
    return std::any_of(pages.begin(), pages.end(),
                       [&](const MarketPage* page) { return i_Page.empty() || page->options().name == i_Page; });
}
void MarketUtility::Show(const std::string& i_Page, UiClickWindow i_Why) {
    auto* market = UIManager::GetOrLoadContentByTypeMain<UIContent_Market>();
    if (!market) return;
    // Reported before the screen is shown, because the test below asks whether it was visible
    // already. Changing the page of a visible market without a reason sends nothing.
    if (i_Why != UiClickWindow::None)
        Tamblor::SendUiClickWindowEvent(i_Why);
    else if (market->currentTargetState() != UIContent::TargetState::Visible)
        Tamblor::SendUiClickWindowEvent(UiClickWindow::StoreFromHangar);
    market->ShowImmediate();
    market->ShowPage(i_Page);
}
std::string MarketUtility::ShownPage() {
    const auto* market = UIManager::GetContentMain<UIContent_Market>(true);
    return market ? market->shownPage() : "";
}
// Searches in the order of the tabs and looks at the contents of goods alone. A good that
// describes itself by text and leaves its contents empty does not match.
std::string MarketUtility::PageThatSells(const std::function<bool(const Reward&)>& i_Wanted) {
    for (const MarketPage* page : MarketPage::Open())
        for (const MarketGood& good : page->options().goods())
            if (std::any_of(good.contents.begin(), good.contents.end(), i_Wanted)) return page->options().name;
    return "";
}
std::string MarketUtility::PageOf(Feature i_Feature) {
    for (const MarketPage* page : MarketPage::Open())
        if (page->options().feature == i_Feature) return page->options().name;
    return "";
}
void MarketUtility::Close() {
    if (auto* market = UIManager::GetContentMain<UIContent_Market>(true)) market->HideImmediate();
}

static std::string PageWithNews() { // empty: none
    for (const MarketPage* page : MarketPage::Open())
        if (page->options().hasNews && page->options().hasNews()) return page->options().name;
    return "";
}
// The badge and the click ask the same question, so the dot leads to the page that caused it.
// Without news the name is empty, and the market opens on its first page.
static const HomeButton s_Market({.name = "market",
                                  .icon = "icon coin",
                                  .place = HomePlace::Own,
                                  .features = {std::begin(c_OpenTheMarket), std::end(c_OpenTheMarket)},
                                  .badge = [] { return HomeBadge{.unseen = !PageWithNews().empty()}; },
                                  .event = "Market",
                                  .open = [](Menu_MainMenu&) { MarketUtility::Show(PageWithNews()); }});

} // namespace game

// An explicit instantiation has to stand in a namespace around its template, so these two are
// outside of namespace game.
template struct engine::Class<game::UIElement_MarketGood>;
template struct engine::Class<game::UIContent_Market>;
