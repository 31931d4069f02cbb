/*
 * Sells offers that end at a set time, alone or as chains of steps, in a popup, on a page of the
 * market and from home. OfferPages::Buy is the way to pay for both the popup and the market: one
 * request purchases and a second claims the rewards. The popup keeps the id of a chain, copies the
 * held offer in Refresh and draws a step of it in Select. A decorator of a menu state fetches
 * offers and rewards that were paid but not given. Seen offers are marked by chain in the account
 * preferences, which decide the dot at home and the popup that opens by itself.
 */
#include "game/menu/store/offers.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "engine/time/clock.h"
#include "framework/runtime/localization.h"
#include "framework/runtime/static_configuration.h"
#include "framework/ui/screens/ui_manager.h"
#include "framework/ui/widgets/provide.h"
#include "game/common/analytics.h"
#include "game/common/formats.h"
#include "game/economy/hangar/tiers.h"
#include "game/menu/base/currency_info.h"
#include "game/menu/base/home_button.h"
#include "game/menu/base/main_menu.h"
#include "game/menu/base/need_currency.h"
#include "game/menu/base/price_sign.h"
#include "game/menu/base/reward_cards.h"
#include "game/menu/base/rewards_screen.h"
#include "game/menu/base/sticker.h"
#include "game/menu/base/unasked.h"
#include "game/menu/store/market.h"
#include "game/meta/events/event_words.h"
#include "game/player/account_preferences.h"
#include "game/player/application_context.h"
#include "game/player/pending_rewards.h"
#include "game/player/statistics.h"
#include "game/publisher/game_services.h"
#include "game/publisher/tamblor.h"
#include "game/requests/functions/store.h"
#include "game/requests/scheduled_requests.h"
#include "game/results/store/offer_results.h"
#include "game/titledata/store/offers.h"

namespace game {

static constexpr const char* c_SeenOffers = "offers_seen";

static std::string TimeLeftOf(const Offer& i_Offer) {
    return TimeUtility::GetToFutureFormattedDifference(i_Offer.endTime);
}
// No price and a price of 0 are two cases: the first leaves the label empty, the second says that
// the offer is free.
static std::string PriceInWords(const Offer& i_Offer) {
    const auto price = OffersUtility::GetPrice(i_Offer);
    return !price               ? ""
           : price->amount == 0 ? QLocalization::Get("offers_price_free")
                                : AppUtils::PrintAmount(price->amount);
}
// What is saved, how much more there is, or what it is worth: the first that the offer says.
static std::string StickerOf(int32_t i_Value, int32_t i_Percentage, int32_t i_Discount) {
    return i_Value > 0        ? QLocalization::Format("offers_ribbon_value", i_Value)
           : i_Percentage > 0 ? QLocalization::Format("offers_ribbon_percentage", i_Percentage)
           : i_Discount > 0   ? QLocalization::Format("offers_ribbon_discount", i_Discount)
                              : "";
}
// An offer carries two sets of these numbers: this one for the large sticker and the market card,
// the other for the button and the steps.
static std::string StickerOf(const Offer& i_Offer) {
    return StickerOf(i_Offer.offerValue, i_Offer.offerPercentage, i_Offer.offerDiscount);
}
static std::string StickerOfButton(const Offer& i_Offer) {
    return StickerOf(i_Offer.stickerValue, i_Offer.stickerPercentage, i_Offer.stickerDiscount);
}

// --- buying ---

bool OfferPages::Buy(const Offer& i_Offer, const PurchasePage& i_Page, std::function<void()> i_OnEnded) {
    const auto price = OffersUtility::GetPrice(i_Offer);
    // False means that no purchase was begun: there is no price at all, or the player has been
    // shown what is missing. A price of 0 passes without a look at the currency.
    if (!price || (price->amount > 0 && NeedCurrency::ShowIfMissing(*price))) return false;
    GA::NewDesignEventMain({"OFFERS", "Choose", i_Offer.ostrelItemId, GAUtility::GetPlayerLevel()});
    const Json parameters = Json::Object({{"offerId", i_Offer.offerId}});
    GameServices::Tell(PlayerAction::StartBuyingOffer);
    // The wrapper pairs the start told above with an end, and then calls whatever the caller gave.
    // It goes to the purchase as well as to the claim. The old function is moved into the new one
    // before the variable is assigned, so reusing the name is fine.
    i_OnEnded = [ended = std::move(i_OnEnded)] {
        GameServices::Tell(PlayerAction::EndBuyingOffer);
        if (ended) ended();
    };
    // Runs once the purchase has succeeded and fetches what was paid for. It holds copies of the
    // parameters and the title, since the offer passed to Buy may be gone when the server answers.
    auto claim = [parameters, title = i_Offer.GetNameKey(), ended = i_OnEnded](const OffersPurchaseResult&,
                                                                               std::weak_ptr<const void> i_Here) {
        Purchase::Start<OffersClaimResult>(std::move(i_Here),
                                           {.function = &PlayFabHandlers::Main::OffersClaim,
                                            .parameters = parameters,
                                            .title = title,
                                            .rewards = [](const OffersClaimResult& r) { return r.rewards; },
                                            .onEnded = ended,
                                            .source = Reward::SourceType::Offers});
    };
    return Purchase::Begin<OffersPurchaseResult>(i_Page, {.function = &PlayFabHandlers::Main::OffersPurchase,
                                                          .parameters = parameters,
                                                          .onEnded = i_OnEnded,
                                                          .then = claim});
}

// --- a step of a chain ---

void UIElement_OfferStep::Visit(Fields& v) {
    v("number", m_Number);
    v("price", m_Price);
    v("state", m_State);
    v("selected", m_Selected);
    v("button", m_Button);
    v("sticker", m_Sticker);
}
// The step reports its index, which is the very number that the popup's Select takes.
void UIElement_OfferStep::OnEnabled() {
    m_WhileEnabled.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnSelectedEvent.Raise(m_Index); });
}
// With i_Current at 1, step 0 is "done" and shows neither price nor sticker, step 1 is "current"
// and step 2 is "future". Being selected is separate: the player may look at any of them.
void UIElement_OfferStep::SetData(int i_Index, int i_Current, bool i_bSelected, const Offer& i_Step) {
    m_Index = i_Index;
    Bind(m_Number, AircraftTierUtility::GetTierRomanNumber(i_Index));
    Bind(m_Price, i_Index < i_Current ? "" : PriceInWords(i_Step));
    Bind(m_State, "default", i_Index < i_Current ? "done" : i_Index == i_Current ? "current" : "future");
    BindActive(m_Selected, i_bSelected);
    if (m_Sticker) m_Sticker->SetText(i_Index < i_Current ? "" : StickerOfButton(i_Step));
}

// --- the popup ---

void UIContent_Offers_Popup_Advanced::Visit(Fields& v) {
    UIContent::Visit(v);
    v("title", m_Title);
    v("banner", m_Banner);
    v("background", m_Background);
    v("foreground", m_Foreground);
    v("timer", m_Timer);
    v("leftSticker", m_LeftSticker);
    v("rightSticker", m_RightSticker);
    v("buttonSticker", m_ButtonSticker);
    v("tint", m_Tint);
    v("colors", m_Colors);
    v("rewards", m_Rewards);
    v("steps", m_Steps);
    v("stepsTable", m_StepsTable);
    v("price", m_Price);
    v("currency", m_Currency);
    v("buyButton", m_BuyButton);
    v("closeButton", m_CloseButton);
}
void UIContent_Offers_Popup_Advanced::Open(int64_t i_OfferId) {
    const Offer* offer = GamePlayFab::Get<PUD_Offers>()->GetById(i_OfferId);
    auto* popup = offer ? UIManager::GetOrLoadContentByTypeMain<UIContent_Offers_Popup_Advanced>() : nullptr;
    if (!popup) return;
    // Marked by chain, so that the later steps of a chain that was opened once do not count as new
    // offers.
    AccountPreferences::Mark(c_SeenOffers, std::to_string(offer->chainId));
    // Has to be set before the popup is shown, because Refresh finds the offer by this id when the
    // content appears.
    popup->m_ChainId = offer->chainId;
    popup->ShowImmediate();
}
void UIContent_Offers_Popup_Advanced::ContentWillAppear() {
    UIContent::ContentWillAppear();
    m_Page.Open();
    Refresh();
}
void UIContent_Offers_Popup_Advanced::ContentDidAppear() {
    UIContent::ContentDidAppear();
    m_WhileShown.To(m_CloseButton, &ZoNGUIButtonHandle::onClickEvent, [this] { HideImmediate(); });
    m_WhileShown.To(m_BuyButton, &ZoNGUIButtonHandle::onClickEvent, this, &UIContent_Offers_Popup_Advanced::Buy);
    HearSteps();
}
// Called when the popup has appeared and again when steps were added. It drops the old listening
// first; otherwise the earlier steps would report each click twice.
void UIContent_Offers_Popup_Advanced::HearSteps() {
    m_WhileStepsAreThese.Stop();
    for (const auto& step : m_Steps)
        m_WhileStepsAreThese.To(step, &UIElement_OfferStep::onSelectedEvent, this,
                                &UIContent_Offers_Popup_Advanced::Select);
}
void UIContent_Offers_Popup_Advanced::ContentWillDisappear() {
    UIContent::ContentWillDisappear();
    m_WhileStepsAreThese.Stop();
    m_Page.Close();
}
bool UIContent_Offers_Popup_Advanced::ContentBackNavigation() {
    HideImmediate();
    return true;
}
void UIContent_Offers_Popup_Advanced::Refresh() {
    // Looked up by chain instead of by offer, so that after a purchase the same popup finds the
    // next step.
    const Offer* offer = GamePlayFab::Get<PUD_Offers>()->GetByChainId(m_ChainId);
    if (!offer || offer->bBought()) return HideImmediate(); // to its end, or what it brings is on its way
    // A copy, because the list of held offers can be renewed while the popup is open.
    m_Offer = *offer;
    // An offer without a place in a chain has a negative index, which becomes 0 here and wherever
    // the current step is computed.
    Select(std::max(m_Offer.IndexInChain(), 0));
}
// An empty path stays empty, which the market card takes as a sign to hide the picture.
static std::string PictureOf(const std::string& i_Path) { // as whoever made the offer wants
    return i_Path.empty() ? "" : framework::RemoteStaticConf::BuildPath(i_Path);
}
static std::string BannerOf(const Offer& i_Offer) {
    return i_Offer.bannerTranslationKey.empty() ? "" : QLocalization::Get(i_Offer.bannerTranslationKey);
}
void UIContent_Offers_Popup_Advanced::ShowStickers(const Offer& i_Offer) {
    const float scale = i_Offer.stickerScale > 0 ? i_Offer.stickerScale : 1; // a host may leave it out
    auto show = [&](UIElement_Sticker* o_Sticker, OfferStickerPosition i_Position) {
        // The sticker at the other place gets an empty text, which removes what an earlier step
        // may have left there.
        if (o_Sticker) o_Sticker->SetText(i_Offer.stickerPosition == i_Position ? StickerOf(i_Offer) : "", scale);
    };
    show(m_LeftSticker.get(), OfferStickerPosition::Left);
    show(m_RightSticker.get(), OfferStickerPosition::Right);
    if (m_ButtonSticker) m_ButtonSticker->SetText(StickerOfButton(i_Offer));
}
// Draws one step without changing which one is on sale. Words, pictures, rewards and price come
// from the chosen step; the time left comes from m_Offer, the one that is held.
void UIContent_Offers_Popup_Advanced::Select(int i_Step) {
    // A negative step becomes a huge number in the cast and fails the test, so the chain is not
    // read outside its range. The held offer is shown instead.
    const bool bChain = m_Offer.HasChain() && size_t(i_Step) < m_Offer.chain.size();
    const Offer& shown = bChain ? m_Offer.chain[size_t(i_Step)] : m_Offer;
    const int current = std::max(m_Offer.IndexInChain(), 0);
    m_Selected = i_Step;
    UIBinder::Bind(m_Title, QLocalization::Get(shown.GetNameKey()));
    UIBinder::Bind(m_Banner, BannerOf(shown));
    if (m_Background) m_Background->Set(PictureOf(shown.backgroundUrl));
    if (m_Foreground) m_Foreground->Set(PictureOf(shown.foregroundUrl));
    UIBinder::Bind(m_Timer, TimeLeftOf(m_Offer));
    ShowStickers(shown);
    if (m_Tint) m_Tint->SetColor(shown.color.WithAlpha(m_Tint->color().a));
    if (m_Rewards) m_Rewards->SetRewards(shown.rewards, true, shown.bIsFirstRewardHighlighted);
    // New steps have no listener yet, so the listening is set up again before they are filled.
    if (Provide(m_Steps, m_Offer.chain.size())) HearSteps();
    for (size_t i = 0; i < m_Steps.size(); ++i) {
        const bool bThere = m_Offer.HasChain() && i < m_Offer.chain.size();
        UIBinder::BindActive(m_Steps[i], bThere);
        if (bThere) m_Steps[i]->SetData(int(i), current, int(i) == i_Step, m_Offer.chain[i]);
    }
    if (m_StepsTable) FitIntoPlace(*m_StepsTable);
    const auto price = OffersUtility::GetPrice(shown);
    // A step out of turn gets a gray button that still takes clicks: Buy then leads back to the
    // current step instead of paying.
    const bool bItsTurn = !bChain || i_Step == current;
    if (m_Colors)
        m_Colors->Apply(!bItsTurn                     ? "button_gray"
                        : price && price->amount <= 0 ? "button_accent"
                                                      : shown.buttonColorSetId);
    UIBinder::BindActive(m_BuyButton, price.has_value()); // what has no price cannot be taken
    UIBinder::Bind(m_Price, PriceInWords(shown));
    UIBinder::BindActive(m_Currency, price && price->amount > 0);
    if (price) PriceSign::Put(m_Currency.get(), CurrencyInfo::SignOf(price->currency));
    constexpr float c_BesideSign = 22; // both together stand in the middle
    // With a currency sign the number moves 22 to the right to make room. Without one, as for a
    // free offer, it stands in the middle.
    if (m_Price) m_Price->transform().SetLocalPosition({price && price->amount > 0 ? c_BesideSign : 0, 0, 0});
}
void UIContent_Offers_Popup_Advanced::Buy() {
    const int current = std::max(m_Offer.IndexInChain(), 0);
    if (m_Selected != current) return Select(current); // one looks at another step: first back to the one on sale
    // When the purchase ends, Refresh either moves on to the next step or closes the popup because
    // the offer is bought or no longer held.
    const bool bBegun = OfferPages::Buy(m_Offer, m_Page, [this] { Refresh(); });
    // A purchase that is already running keeps the popup open, as its result is still to come.
    if (!bBegun && !Purchase::IsRunning()) HideImmediate(); // what is missing may be had elsewhere
}
void UIContent_Offers_Popup_Advanced::OnUpdate() {
    UIContent::OnUpdate();
    if (currentTargetState() != TargetState::Visible || Clock::realtime() < m_NextLook) return;
    // The clock and the checks below run twice a second, not in each frame.
    m_NextLook = Clock::realtime() + 0.5;
    UIBinder::Bind(m_Timer, TimeLeftOf(m_Offer));
    // A running purchase can itself change the held offer, so the popup is not closed under it;
    // Refresh decides when the purchase ends.
    if (Purchase::IsRunning()) return;
    const Offer* held = GamePlayFab::Get<PUD_Offers>()->GetByChainId(m_ChainId);
    if (!held || held->bBought() || !OffersUtility::IsActive(m_Offer)) HideImmediate();
}

// --- their page in the market ---

static const char* IconOf(const Offer& i_Offer) {
    static constexpr std::pair<std::string_view, const char*> c_Icons[] = {
        {"silver", "icon coin"}, {"cards", "icon cards"}, {"blueprints", "icon plane"}, {"vip", "icon crown"}};
    for (const auto& [kind, icon] : c_Icons)
        if (i_Offer.translationKey == kind) return icon;
    return "icon chest";
}
// Makes the market card for an offer. The click works on a copy, as the list of active offers is
// built anew for each drawing.
static MarketGood SellOffer(const Offer& i_Offer) {
    auto buy = [offer = i_Offer](const PurchasePage& i_Page, Transform*) {
        // A chain is opened for a look at its steps; a single offer is bought straight from its
        // card.
        if (offer.HasChain())
            UIContent_Offers_Popup_Advanced::Open(offer.offerId);
        else
            OfferPages::Buy(offer, i_Page);
    };
    const Price price = OffersUtility::GetPrice(i_Offer).value_or(Price());
    std::string text = StickerOf(i_Offer);
    // For a chain the step takes the place of the sticker's words: index 1 in a chain of 4 is
    // given as 2 and 4.
    if (i_Offer.HasChain())
        text = QLocalization::Format("offers_step", i_Offer.IndexInChain() + 1, int(i_Offer.chain.size()));
    // A chain sets bOpensPage, so the market does not stop players who cannot pay its current
    // step. The price is then checked in the popup.
    return {.icon = IconOf(i_Offer),
            .title = QLocalization::Get(i_Offer.GetNameKey()),
            .text = text,
            .contents = i_Offer.translationKey == "vip" ? std::vector<Reward>() : i_Offer.rewards, // its name says it
            .price = price,
            .action = price.amount > 0 ? "" : QLocalization::Get("offers_price_free"),
            .note = QLocalization::Format("events_time_left", TimeLeftOf(i_Offer)),
            .bOpensPage = i_Offer.HasChain(),
            .look = MarketGood::Look{PictureOf(i_Offer.backgroundUrl), PictureOf(i_Offer.foregroundUrl),
                                     BannerOf(i_Offer), i_Offer.color},
            .buy = buy};
}
// Showing this page marks all active offers as seen, so the dot at home goes out and none of them
// opens by itself any more.
static const MarketPage s_OffersPage({.name = "offers",
                                      .feature = Feature::Offers,
                                      .goods =
                                          [] {
                                              std::vector<MarketGood> goods;
                                              for (const Offer& offer : OffersUtility::GetActive())
                                                  goods.push_back(SellOffer(offer));
                                              return goods;
                                          },
                                      .onShown =
                                          [] {
                                              for (const Offer& offer : OffersUtility::GetActive())
                                                  AccountPreferences::Mark(c_SeenOffers, std::to_string(offer.chainId));
                                          }});

// --- where they come from ---

static void ShowClaimed(const std::vector<Reward>& i_Rewards) {
    PendingRewards& pending = ApplicationContext::userMain()->pendingRewards();
    for (Reward reward : i_Rewards) {
        reward.source.type = Reward::SourceType::Offers;
        pending.AddPendingReward(reward, false);
    }
    pending.NotifyChanges();
}
void OfferPages::TakePushed(const Json& i_Answer) {
    if (const auto result = CloudScriptResult::Build<GetOffersResult>(i_Answer)) ShowClaimed(result->rewards);
    // Rewards and offers are taken independently. An answer without offers leaves the held ones as
    // they are, instead of emptying the list. Renew returns a function, and the second pair of
    // brackets runs it.
    if (!i_Answer["offers"].IsNull()) GamePlayFab::Get<PUD_Offers>()->Renew(i_Answer["offers"])();
}
void FsmStateDecorator_GetOffers::OnStateStep(float) {
    if (Clock::realtime() < m_NextLook) return;
    // The state steps often, but one look per second is enough, even where the answer below is to
    // do nothing.
    m_NextLook = Clock::realtime() + 1;
    const PTD_OffersConfig& config = *GamePlayFab::Get<PTD_OffersConfig>();
    if (!OffersUtility::AreOffersAccessible()) return;
    // Where the client does not poll, it takes what the game services have received, and no
    // request is sent from here.
    if (!config.bClientPollsForOffers) return OfferPages::TakePushed(GameServices::instance()->TakeOffers());
    // The start value lies so far back that the first look asks at once.
    static double s_LastAsked = -1e9; // over all menus of this run: each match makes the menu anew
    static std::string s_Player;      // at this level: with the next one he may need something else
    // The answer brings what was paid and not given, as when the player gave up waiting for the line.
    const int unclaimed = Purchase::IsRunning() ? 0 : OffersUtility::CountPaid(LivePlayer());
    // Player, level and number of unclaimed offers form one key. A change in any of them, such as
    // from level 7 to 8, asks again without waiting for the interval.
    const std::string player = ApplicationContext::userMain()->playerPlayFabId() + " " + GAUtility::GetPlayerLevel() +
                               " " + std::to_string(unclaimed);
    if (player == s_Player && Clock::realtime() < s_LastAsked + config.minCheckIntervalInSeconds) return;
    s_Player = player;
    // The time is noted when asking, not when the answer comes, so a request that fails is not
    // repeated each second. With an interval of 300 s, one sent at 1000 is followed by the next at
    // 1300.
    s_LastAsked = Clock::realtime();
    auto request = std::make_shared<ScheduledCloudScriptRequest<GetOffersResult>>(PlayFabHandlers::Main::GetOffers);
    request->requestName = "GetOffers";
    request->bSilent = true; // nobody waits for it
    request->successCallback = [](const GetOffersResult& i_Result) { ShowClaimed(i_Result.rewards); };
    Queue(request);
}

// --- at home: with the time of the one that the button opens; and once a day by itself, after a match ---

static bool IsUnseen(const Offer& i_Offer) {
    return !AccountPreferences::IsMarked(c_SeenOffers, std::to_string(i_Offer.chainId));
}
// Finds the active offer that ends soonest, on request among the unseen ones. Of two with the same
// end the earlier in the list stays; empty means that there is none.
static std::optional<Offer> FirstToEnd(bool i_bOnlyUnseen = false) {
    std::optional<Offer> first;
    for (const Offer& offer : OffersUtility::GetActive())
        if ((!i_bOnlyUnseen || IsUnseen(offer)) && (!first || offer.endTime < first->endTime)) first = offer;
    return first;
}
static std::optional<Offer> FirstUnseen() { // the others can wait longer
    return FirstToEnd(true);
}
// An unseen offer goes first even if a seen one ends sooner: with 5 hours left for the unseen and
// 1 for the seen, the button shows 5.
static std::optional<Offer> FirstAtHome() { // the dot is for the unseen one
    const auto unseen = FirstUnseen();
    return unseen ? unseen : FirstToEnd();
}
static void OpenFromHome(const std::optional<Offer>& i_Offer) {
    // An offer can end between the drawing of the button and the click; then nothing is reported
    // or opened.
    if (!i_Offer) return;
    Tamblor::SendUiClickWindowEvent(UiClickWindow::OfferPreview);
    UIContent_Offers_Popup_Advanced::Open(i_Offer->offerId);
}
// The time, the dot and the click all rest on FirstUnseen and FirstAtHome, so the button opens the
// offer whose time it shows. The exception is when all are seen and there are several.
static const HomeButton s_OfferButton({.name = "offers",
                                       .icon = "icon tag",
                                       .place = HomePlace::Runs,
                                       .features = {Feature::Offers},
                                       .ends = []() -> std::optional<DateTime> {
                                           const auto offer = FirstAtHome();
                                           return offer ? std::optional(offer->endTime) : std::nullopt;
                                       },
                                       .badge = [] { return HomeBadge{.unseen = FirstUnseen().has_value()}; },
                                       .event = "Offer",
                                       .open =
                                           [](Menu_MainMenu&) {
                                               if (!FirstUnseen() && OffersUtility::GetActive().size() > 1)
                                                   return MarketUtility::Show("offers"); // where he can choose
                                               OpenFromHome(FirstAtHome());
                                           }});
// One that has a picture for it stands there by itself, too.
static const HomeButton s_OfferPreview({.name = "offer_preview",
                                        .icon = "icon tag",
                                        .place = HomePlace::Elsewhere, // a card with a picture
                                        .features = {Feature::Offers},
                                        .ends = []() -> std::optional<DateTime> {
                                            const auto offer = OffersUtility::GetPreviewed();
                                            return offer ? std::optional(offer->endTime) : std::nullopt;
                                        },
                                        .title =
                                            [] {
                                                const auto offer = OffersUtility::GetPreviewed();
                                                return offer ? QLocalization::Get(offer->GetNameKey()) : "";
                                            },
                                        .event = "OfferPreview",
                                        .open = [](Menu_MainMenu&) { OpenFromHome(OffersUtility::GetPreviewed()); }});

static constexpr const char *c_OfferDay = "offer_day", *c_OfferBattles = "offer_battles";
// Numbers the days with a change at 6:00 UTC: a second before that still belongs to the previous
// number. In seconds, 107999 gives 86399 / 86400 = 0 and 108000 gives 1.
static int64_t OfferDay() {
    constexpr int64_t c_DayLength = 86400, c_Begin = 6 * 3600; // s
    return (GameTime::utcNowMain().unixSeconds() - c_Begin) / c_DayLength;
}
static int64_t BattlesFlown() {
    return LivePlayer().Statistic("TotPlayedBattles");
}
// Day and battles are stored first, so this turn is used up even if the popup does not come up.
// Opening the popup marks the offer as seen. The routine then waits frame by frame until the popup
// has gone, and so ends after it.
static Routine ShowOffer(Menu_MainMenu&) {
    AccountPreferences::SetInt(c_OfferDay, OfferDay());
    AccountPreferences::SetInt(c_OfferBattles, BattlesFlown());
    if (const auto offer = FirstUnseen()) {
        GA::NewDesignEventMain({"OFFERS", "PopupAutomatic", offer->ostrelItemId});
        UIContent_Offers_Popup_Advanced::Open(offer->offerId);
    }
    while (UIManager::GetVisibleContentMain<UIContent_Offers_Popup_Advanced>(true)) co_await NextFrame{};
}
// Three things have to come together: another offer day than the stored one, another number of
// battles, and an unseen offer. A player stored with 12 battles who still has 12 is left alone,
// even on a new day.
static const OpensByItself s_OfferByItself({.what = Unasked::Offer,
                                            .bWaits =
                                                [] {
                                                    return AccountPreferences::GetInt(c_OfferDay) != OfferDay() &&
                                                           AccountPreferences::GetInt(c_OfferBattles) !=
                                                               BattlesFlown() &&
                                                           FirstUnseen().has_value();
                                                },
                                            .show = &ShowOffer});

} // namespace game

template struct engine::Class<game::UIElement_OfferStep>;
template struct engine::Class<game::UIContent_Offers_Popup_Advanced>;
template struct engine::Class<game::FsmStateDecorator_GetOffers>;
