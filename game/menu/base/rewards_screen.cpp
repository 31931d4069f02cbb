/*
 * Shows rewards, both as single cards and as a screen that holds them until the player takes them.
 * A card first gets its plain data, which hides each special part, and then the parts that suit
 * its reward are switched on again. The screen keeps one set of rewards with its callbacks:
 * ShowRewards fills it, ContentWillAppear lays the cards out, and ContentDidAppear plays a sound
 * or starts the routine of the chest. Taking hides the screen and calls back once. A new set first
 * completes the one before it.
 */
#include "game/menu/base/rewards_screen.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "engine/ui/pointer.h"
#include "engine/ui/tween.h"
#include "framework/audio/sfx_player.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/common/analytics.h"
#include "game/common/formats.h"
#include "game/common/sentences.h"
#include "game/economy/hangar/paints.h"
#include "game/economy/store/rewards.h"
#include "game/menu/base/aircraft_skins.h"
#include "game/menu/base/avatar.h"
#include "game/menu/base/currency_info.h"
#include "game/menu/base/reward_cards.h"
#include "game/meta/hangar/tech_tree.h"
#include "game/meta/store/chests.h"
#include "game/meta/store/consumables.h"
#include "game/meta/store/reward_display.h"
#include "game/player/application_context.h"
#include "game/player/statistics.h"
#include "game/titledata/hangar/hangar.h"
#include "game/titledata/store/goods.h"

namespace game {

// Gives the name under which the switch of a card finds its look. Random and specific rewards of a
// sort share one name. What has no case here, VIP days among them, becomes "other", and Explain
// then picks an icon for it.
static const char* KindOf(const UIReward& i_Reward) {
    switch (i_Reward.type) {
        case Reward::Type::Currency:
            return Currency::InReward(i_Reward.id) == Currency::Silver ? "silver"
                   : Currency::InReward(i_Reward.id) == Currency::Gold ? "gold"
                   : i_Reward.id == ChestsUtility::c_VoucherCurrency   ? "voucher"
                                                                       : "other";
        case Reward::Type::Consumable:
            return "consumable";
        case Reward::Type::RandomAircraftCards:
        case Reward::Type::SpecificAircraftCard:
            return "cards";
        case Reward::Type::RandomAircraftBlueprints:
        case Reward::Type::SpecificAircraftBlueprint:
            return "blueprints";
        case Reward::Type::RandomSkillTokens:
        case Reward::Type::SpecificSkillToken:
            return "tokens";
        case Reward::Type::Chest:
            return "chest";
        case Reward::Type::Avatar:
            return "avatar";
        case Reward::Type::AircraftSkin:
            return "paint";
        case Reward::Type::PremiumBattlePass:
        case Reward::Type::ExtendedPremiumBattlePass:
            return "pass";
        default:
            return "other";
    }
}

void UIElement_Reward::Visit(Fields& v) {
    v("switch", m_Switch);
    v("icon", m_Icon);
    v("aircraft", m_Aircraft);
    v("rarity", m_Rarity);
    v("avatar", m_Avatar);
    v("picture", m_Picture);
    v("amount", m_Amount);
    v("name", m_Name);
    v("blueprints", m_Blueprints);
    v("blueprintsCount", m_BlueprintsCount);
    v("blueprintsBar", m_BlueprintsBar);
    v("blueprintsGain", m_BlueprintsGain);
    v("tooltip", m_Tooltip);
    v("bonus", m_Bonus);
    v("drop", m_Drop);
}
// SetData has to come first: it hides the blueprints, the aircraft and the other special parts,
// which Explain and ShowBlueprints then turn on as needed. The amount gets a plus here, unlike in
// SetPossibleReward.
void UIElement_Reward::SetReward(const Reward& i_Reward, bool i_bOffered) {
    const UIReward shown(i_Reward);
    const bool bInName = i_Reward.type == Reward::Type::Vip && i_Reward.amount == 1; // "1 day as VIP" says how much
    SetData(KindOf(shown), bInName ? "" : "+" + AppUtils::PrintAmount(RewardDisplay::CountPieces(shown).first),
            RewardDisplay::GetName(shown));
    Explain(shown);
    Bind(m_Bonus, "default", std::string(NameOf(RewardUtility::BonusOf(i_Reward))));
    ShowBlueprints(i_Reward, i_bOffered);
}
// The bar tells how much comes with this reward: above what the player holds, or as the last part of it.
void UIElement_Reward::ShowBlueprints(const Reward& i_Reward, bool i_bOffered) {
    if (i_Reward.type != Reward::Type::SpecificAircraftBlueprint) return;
    const TechTreeUtility::Blueprints held = TechTreeUtility::GetBlueprintInfo(i_Reward.id);
    // Without a number to reach there is nothing to measure against, and the bar stays hidden as
    // SetData left it.
    if (held.needed <= 0) return;
    // The wide bar shows the state after the reward and the other one the state before, so that
    // the difference between them is the gain. With 20 blueprints, 100 needed and 30 held, an
    // offer shows 30 and 50. Once they are granted, 50 are held, and taking off the 20 gives the
    // same 30 and 50. The first sum stops at what is needed, the second at zero.
    TechTreeUtility::Blueprints before = held, after = held;
    if (i_bOffered)
        after.current = std::min(held.current + i_Reward.amount, held.needed);
    else
        before.current = std::max(held.current - i_Reward.amount, 0);
    BindActive(m_Blueprints, true);
    Bind(m_BlueprintsGain, after.part());
    Bind(m_BlueprintsCount, Format("{0}/{1}", after.current, after.needed));
    Bind(m_BlueprintsBar, before.part());
}
// For a reward whose amount is still open: one number when the least and the most agree, otherwise
// a range. There is no bar of blueprints, as no certain amount is known to come.
void UIElement_Reward::SetPossibleReward(const UIReward& i_Reward) {
    const auto [least, most] = RewardDisplay::CountPieces(i_Reward);
    SetData(KindOf(i_Reward), least == most ? AppUtils::PrintAmount(least) : RewardDisplay::PrettifyAmount(least, most),
            RewardDisplay::GetName(i_Reward));
    Explain(i_Reward);
}
// What has no kind of its own may have a picture all the same, and each consumable has one.
static std::string SignOf(const UIReward& i_Reward) {
    if (i_Reward.type == Reward::Type::Consumable) return ConsumablesUtility::SignOfPack(i_Reward.id);
    if (i_Reward.type == Reward::Type::Currency) return CurrencyInfo::SignOf(Currency::InReward(i_Reward.id));
    return i_Reward.type == Reward::Type::Vip      ? "icon crown"
           : i_Reward.type == Reward::Type::Avatar ? "icon pilot"
                                                   : "icon plus";
}
// Turns on what SetData has turned off, so it must run after it. The parts are optional in a
// layout, which is why the pointers are tested before use.
void UIElement_Reward::Explain(const UIReward& i_Reward) {
    AtlasImage* icon = m_Icon ? m_Icon->GetComponent<AtlasImage>() : nullptr;
    const std::string_view kind = KindOf(i_Reward);
    // The other kinds get their picture from the switch. These two cover many different things, so
    // the shape is set for each reward.
    if (icon && (kind == "other" || kind == "consumable")) icon->SetShape(SignOf(i_Reward));
    const DropMode drop = RewardDisplay::GetDropMode(i_Reward);
    const std::string chosen = RewardDisplay::GetDropModeName(drop), about = RewardDisplay::GetTooltip(i_Reward);
    Bind(m_Drop, "default", std::string(NameOf(drop)));
    // How the aircraft is chosen, if there is anything to say about it, stands on a line of its
    // own above the description.
    if (m_Tooltip) m_Tooltip->SetText(chosen.empty() ? about : chosen + "\n" + about);
    const bool bPaint = i_Reward.type == Reward::Type::AircraftSkin;
    const bool bAircraft = bPaint || i_Reward.type == Reward::Type::SpecificAircraftCard ||
                           i_Reward.type == Reward::Type::SpecificAircraftBlueprint;
    // A layout without an avatar part keeps the icon instead of showing nothing.
    const bool bAvatar = i_Reward.type == Reward::Type::Avatar && m_Avatar;
    // The icon gives way to an aircraft or an avatar, but not to a downloaded picture: should the
    // download bring nothing, the icon is still there.
    BindActive(m_Icon, !bAircraft && !bAvatar);
    BindActive(m_Avatar, bAvatar);
    if (bAvatar) m_Avatar->Set(i_Reward.id);
    BindActive(m_Aircraft, bAircraft);
    const std::string picture = RewardDisplay::GetRemotePicture(i_Reward);
    BindActive(m_Picture, !picture.empty());
    if (m_Picture && !picture.empty()) m_Picture->Set(picture);
    if (!bAircraft || !m_Aircraft) return;
    const auto [aircraft, skin] = SkinsUtility::ShownOn(i_Reward.id);
    const Color rarity = AircraftRarityUtility::GetAircraftRarityColor(
        bPaint ? SkinsUtility::Parse(i_Reward.id).aircraftId : i_Reward.id); // none for a paint of any aircraft
    // A colour without alpha means no rarity, and the stroke is hidden.
    BindActive(m_Rarity, rarity.a > 0);
    Bind(m_Rarity, rarity);
    // A paint is shown on the aircraft that ShownOn names, which also covers paints that belong to
    // no certain one. Cards and blueprints carry the aircraft's id themselves.
    m_Aircraft->LoadSprite(bPaint ? AircraftSkins::ThumbnailIn(aircraft, skin) : AircraftSkins::Thumbnail(i_Reward.id));
}
// Cards are used again for other rewards, so each special part is put back to its resting state
// here. Whoever needs one turns it on after this call, not before.
void UIElement_Reward::SetData(const char* i_Kind, const std::string& i_Amount, const std::string& i_Name) {
    Bind(m_Switch, "default", i_Kind);
    BindActive(m_Icon, true);
    BindActive(m_Aircraft, false);
    BindActive(m_Rarity, false);
    BindActive(m_Avatar, false);
    BindActive(m_Picture, false);
    BindActive(m_Blueprints, false);
    Bind(m_Drop, "default", "None");
    const std::string_view kind = i_Kind;
    Bind(m_Amount, kind == "paint" || kind == "avatar" ? "" : i_Amount); // there is only one of it
    Bind(m_Name, WithLargeInitial(i_Name));
}

void UIContent_Rewards::Visit(Fields& v) {
    UIContent::Visit(v);
    v("title", m_Title);
    v("message", m_Message);
    v("rewards", m_Cards);
    v("button", m_Button);
    v("film", m_FilmButton);
    v("filmDot", m_FilmDot);
    v("veil", m_Veil);
    v("chest", m_Chest);
    v("converted", m_Converted);
}

void UIContent_Rewards::OnCreated() {
    UIContent::OnCreated();
    // Kept from the layout at the start, because OpenChest recolours the image and the first
    // colour could not be read back later.
    if (const auto* chest = m_Chest ? m_Chest->GetComponent<AtlasImage>() : nullptr) m_ChestColor = chest->color();
}
// Replaces what the screen holds and shows it. With no rewards or no screen, i_OnDone runs at
// once, so a caller who waits for it is not left hanging.
void UIContent_Rewards::ShowRewards(const std::string& i_Title, std::vector<Reward> i_Rewards,
                                    std::function<void()> i_OnDone, const Options& i_Options) {
    auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_Rewards>();
    if (!screen || i_Rewards.empty()) return i_OnDone ? i_OnDone() : void(); // theirs all the same
    // Must come before the members are filled below: it hides the screen and runs the former
    // callback, which would otherwise be overwritten and lost.
    screen->Take();                                                          // those of before
    UIBinder::Bind(screen->m_Title, i_Title);
    UIBinder::Bind(screen->m_Message, i_Options.message);
    // Reported before the list is moved into the screen a few lines below, after which i_Rewards
    // must not be read.
    for (const Reward& reward : i_Rewards)
        if (reward.type == Reward::Type::Consumable || reward.type == Reward::Type::Vip)
            GA::NewDesignEventMain({reward.type == Reward::Type::Vip ? "VIP" : "CONSUMABLES", "Unknown", reward.id,
                                    std::to_string(ApplicationContext::userMain()->statistics().Level())});
    screen->m_Rewards = std::move(i_Rewards);
    screen->m_OnDone = std::move(i_OnDone);
    screen->m_From = i_Options.chest;
    screen->m_OnFilm = i_Options.onFilm;
    UIBinder::BindActive(screen->m_FilmDot, i_Options.bFilmDot);
    if (auto* chest = screen->m_Chest ? screen->m_Chest->GetComponent<AtlasImage>() : nullptr)
        chest->SetShape(i_Options.chestSign.empty() ? "icon chest" : i_Options.chestSign);
    screen->ShowImmediate();
}
// Does nothing unless the screen is up or on its way up. The callback of the set stays as it is,
// so the added rewards are taken together with the others.
void UIContent_Rewards::AddRewards(const std::vector<Reward>& i_Rewards) {
    auto* screen = UIManager::GetContentMain<UIContent_Rewards>(true);
    if (!screen || screen->currentTargetState() != TargetState::Visible) return;
    screen->m_Rewards.insert(screen->m_Rewards.end(), i_Rewards.begin(), i_Rewards.end());
    RewardUtility::MergeRewards(screen->m_Rewards);
    if (screen->m_Cards) screen->m_Cards->SetRewards(screen->m_Rewards);
}
// Sets a new callback and brings the button back, which a click hides.
void UIContent_Rewards::OfferFilm(std::function<void()> i_OnFilm) {
    auto* screen = UIManager::GetContentMain<UIContent_Rewards>(true);
    if (!screen || screen->currentTargetState() != TargetState::Visible) return;
    screen->m_OnFilm = std::move(i_OnFilm);
    UIBinder::BindActive(screen->m_FilmButton, true);
}
void UIContent_Rewards::Dismiss() {
    if (auto* screen = UIManager::GetContentMain<UIContent_Rewards>(true)) {
        // Cleared before hiding, so that no later Take can report these rewards as taken.
        screen->m_OnDone = nullptr;
        screen->HideImmediate();
    }
}
// Hides first and calls back afterwards, as the callback may well show the next rewards, and
// hiding after it would close those. The callback leaves m_OnDone before it runs: a ShowRewards
// inside it calls Take again, finds nothing to run, and can store its own callback without losing
// it.
void UIContent_Rewards::Take() {
    if (currentTargetState() == TargetState::Visible) HideImmediate();
    if (auto done = std::exchange(m_OnDone, nullptr)) done();
}

// At its end everything is seen, however it began.
void UIContent_Rewards::ShowAll() {
    UIBinder::BindActive(m_Chest, false);
    UIBinder::BindActive(m_Cards, true);
    UIBinder::BindActive(m_Button, true);
    UIBinder::BindActive(m_FilmButton, m_OnFilm != nullptr);
    UIBinder::BindActive(m_Converted, std::any_of(m_Rewards.begin(), m_Rewards.end(), &RewardUtility::IsConverted));
}

void UIContent_Rewards::ContentWillAppear() {
    UIContent::ContentWillAppear();
    ShowAll(); // what is hidden has no size, and the cards would lie on one another
    // The cards are measured while everything is active. Only after that are they hidden for the
    // chest, which has to bring them out.
    if (m_Cards) m_Cards->SetRewards(m_Rewards);
    if (!m_From || !m_Chest) return;
    UIBinder::BindActive(m_Cards, false);
    UIBinder::BindActive(m_Button, false);
    UIBinder::BindActive(m_FilmButton, false);
    UIBinder::BindActive(m_Converted, false);
}
// Money alone rings as coins do.
static void PlayFor(const std::vector<Reward>& i_Rewards) {
    // The test for an empty list is needed because all_of is true when there is nothing to look
    // at.
    const bool bMoney = !i_Rewards.empty() && std::all_of(i_Rewards.begin(), i_Rewards.end(), [](const Reward& r) {
        return r.currency() == Currency::Silver || r.currency() == Currency::Gold;
    });
    ZoSFXPlayer::PlayMain(Assets::Load<AudioClip>(bMoney ? "sounds/ui_coins" : "sounds/ui_reward").get(), 0.8f);
}
void UIContent_Rewards::ContentDidAppear() {
    UIContent::ContentDidAppear();
    m_WhileShown.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, this, &UIContent_Rewards::Take);
    // The button is hidden and the callback taken out before it runs, so an OfferFilm from within
    // it can set both anew and they stay.
    m_WhileShown.To(m_FilmButton, &ZoNGUIButtonHandle::onClickEvent, [this] {
        UIBinder::BindActive(m_FilmButton, false);
        if (auto onFilm = std::exchange(m_OnFilm, nullptr)) onFilm();
    });
    if (m_From && m_Chest)
        StartRoutine(OpenChest(), m_Opening);
    else
        PlayFor(m_Rewards);
}
void UIContent_Rewards::ContentDidDisappear() {
    // Otherwise the routine would go on moving the chest and showing cards on a screen that has
    // gone.
    m_Opening.Stop();
    m_From = nullptr;
    UIContent::ContentDidDisappear();
}
bool UIContent_Rewards::ContentBackNavigation() {
    // While the chest is opening, going back does nothing, but true is returned all the same. The
    // rewards cannot be taken before they are seen.
    if (!IsOpening()) Take();
    return true;
}

// A tap ends the flight and the shaking alike: m_bHurry is not reset between them, so one during
// the flight skips the shaking too. The time is unscaled, so a slowed or halted game does not hold
// up the chest.
bool UIContent_Rewards::IsPhaseOver() const {
    return m_bHurry || Clock::unscaledTime >= m_PhaseEnds;
}
// The chest flies to the middle, shakes, and bursts as the cards grow in its place; then ShowAll
// adds the buttons. Untouched, this takes 0.45 + 2 + 0.25 + 0.25 = 2.95 s. A tap shortens the
// first two phases, while the last two always run in full.
Routine UIContent_Rewards::OpenChest() {
    constexpr float c_Flight = 0.45f, c_Shaking = 2, c_Burst = 0.25f; // s
    constexpr float c_VeilAlpha = 0.92f;
    m_bHurry = false;
    // A local of the coroutine, so it listens as long as the routine lives and no longer.
    Listening touches;
    touches.To(PointerListener::Get(*m_Chest)->onClick(), [this](SceneObject&) { m_bHurry = true; });
    // The flying chest takes the colour of the one it comes from, or else that of the layout, so
    // that no colour remains from an earlier opening.
    auto *image = m_Chest->GetComponent<AtlasImage>(), *bought = m_From->object().GetComponent<AtlasImage>();
    if (image) image->SetColor(bought ? bought->color() : m_ChestColor);
    m_Chest->SetActive(true);
    Transform& chest = m_Chest->transform();
    const Vector3 middle; // of the screen
    // The burst of an earlier opening leaves the chest faded out, so it is made visible again at
    // once.
    FadeTween::Begin(*m_Chest, 0, 1);
    if (m_Veil) FadeTween::Begin(*m_Veil, c_Flight, c_VeilAlpha)->from = 0;
    // The starting point lies elsewhere in the hierarchy, so its world position is turned into the
    // space of the chest's parent, in which the tween moves.
    MoveTween::Begin(*m_Chest, c_Flight, middle)->from = chest.parent()->InverseTransformPoint(m_From->position());
    ScaleTween::Begin(*m_Chest, c_Flight, Vector3::One())->from = Vector3::One() * 0.25f;
    m_PhaseEnds = Clock::unscaledTime + c_Flight;
    while (!IsPhaseOver()) co_await NextFrame{};
    // After a tap the flight is unfinished. These tweens of no length put the chest at its goal,
    // in full size, before the next phase.
    MoveTween::Begin(*m_Chest, 0, middle);
    ScaleTween::Begin(*m_Chest, 0, Vector3::One());

    ZoSFXPlayer::PlayMain(Assets::Load<AudioClip>("sounds/ui_open").get(), 1);
    m_PhaseEnds = Clock::unscaledTime + c_Shaking;
    for (const double begin = Clock::unscaledTime; !IsPhaseOver();) { // ever harder
        const float time = float(Clock::unscaledTime - begin);
        // About four swings a second (26 / 2π), with a reach that grows from 2 at the start to 2 +
        // 5 * 2 = 12 after two seconds.
        chest.SetLocalRotation(Quaternion::Euler({0, 0, std::sin(time * 26) * (2 + 5 * time)}));
        co_await NextFrame{};
    }
    // The loop stops at whatever angle the last frame had.
    chest.SetLocalRotation({});

    ScaleTween::Begin(*m_Chest, c_Burst, Vector3::One() * 1.7f);
    FadeTween::Begin(*m_Chest, c_Burst, 0);
    // The chest has to be gone before the cards appear where it was.
    co_await RealSeconds{c_Burst};
    UIBinder::BindActive(m_Cards, true);
    PlayFor(m_Rewards);
    // The present scale is the goal, since it need not be one: a row at 0.5 grows from 0.3 to 0.5.
    const Vector3 full = m_Cards->transform().localScale();
    ScaleTween::Begin(m_Cards->object(), c_Burst, full)->from = full * 0.6f;
    co_await RealSeconds{c_Burst};
    ShowAll();
}

} // namespace game

template struct engine::Class<game::UIElement_Reward>;
template struct engine::Class<game::UIContent_Rewards>;
