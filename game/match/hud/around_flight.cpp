/*
 * Fills the pages that surround a flight: choosing an aircraft, the report after being shot down,
 * watching others, and the result. Each page reads the client's view of the match when it opens,
 * and those that must keep up read it again in OnTick. What the player picks goes to the client as
 * a request, and a page shows the outcome only once the client's view has changed. The hangar page
 * makes one card for each slot of the player and hands every card its data whole, so a card
 * decides nothing about the match by itself.
 */
#include "game/match/hud/around_flight.h"

#include "engine/objects/fields.h"
#include "engine/render/camera.h"
#include "engine/render/texture.h"
#include "engine/text/text.h"
#include "engine/time/clock.h"
#include "framework/runtime/localization.h"
#include "framework/ui/widgets/localized_label.h"
#include "game/common/aircraft_picture.h"
#include "game/common/formats.h"
#include "game/common/game_input.h"
#include "game/economy/features.h"
#include "game/economy/hangar/power_score.h"
#include "game/economy/hangar/tiers.h"
#include "game/economy/hangar/upgrades.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/combat/places/group_objective.h"
#include "game/match/combat/places/unit.h"
#include "game/match/rules/client_states.h"
#include "game/meta/store/consumables.h"
#include "game/startup/hint_viewer.h"
#include "game/titledata/client_settings.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/titledata/hangar/hangar.h"

#include <cmath>

namespace game {

using Action = GameInput::Action;

// --- which aircraft ---

void UIElement_Aircraft::Visit(Fields& v) {
    v("button", m_MainButton);
    v("switch", m_Switch);
    v("picture", m_Thumb);
    v("name", m_Name);
    v("description", m_Description);
    v("tier", m_Tier);
    v("rarity", m_Rarity);
    v("lives", m_Lives);
    v("key", m_Key);
    v("power", m_PowerScore);
    v("hint", m_Hint);
    v("wep", m_WEP);
    v("roll", m_EvasiveManeuver);
    v("upgrades", m_ProgressBar);
    v("upgradesColor", m_ProgressBar_DefaultColor);
    v("upgradedColor", m_ProgressBar_MaxedColor);
}
void UIElement_Aircraft::OnEnabled() {
    m_WhileEnabled.To(m_MainButton, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnSelectedEvent.Raise(); });
}
// i_Part is a share of the whole: 0.99 still has the default colour, and from 1 on the bar takes
// the colour for fully upgraded.
void UIElement_Aircraft::ShowUpgrades(float i_Part) {
    Bind(m_ProgressBar, i_Part);
    if (m_ProgressBar)
        Bind(m_ProgressBar->foreground, i_Part < 1 ? m_ProgressBar_DefaultColor : m_ProgressBar_MaxedColor);
}
void UIElement_Aircraft::SetData(const Data& i_Data) {
    // Without an aircraft the card is left as it was, not emptied.
    if (!i_Data.aircraft) return;
    const std::string& id = i_Data.aircraft->aircraftId;
    const auto match = GamePlayFab::Get<PTD_AircraftsMatch>()->GetEntryById(id);
    const auto purchase = GamePlayFab::Get<PTD_AircraftsPurchase>()->GetEntryById(id);
    // Also holds the null check: bRarity is true only with a purchase entry, so the lines below
    // may read purchase->rarity. Without an entry, tier and rarity become empty text.
    const bool bRarity = purchase && AircraftRarityUtility::IsRaritySystemActive();
    Bind(m_Name, ShortNameOfAircraft(id));
    Bind(m_Description, match ? UILocalizationUtils::GetLocalizedAircraftTag(match->tag) : std::string());
    Bind(m_Tier, purchase ? AircraftTierUtility::GetTierRomanNumber(purchase->tier) : std::string());
    Bind(m_Rarity, bRarity ? AircraftRarityUtility::GetRarityName(purchase->rarity) : std::string());
    if (bRarity) Bind(m_Rarity, AircraftRarityUtility::GetAircraftRarityColor(id));
    // Three lives read "x3"; a single one, or none, leaves the label empty.
    Bind(m_Lives, i_Data.lives > 1 ? "x" + std::to_string(i_Data.lives) : std::string());
    Bind(m_Key, std::to_string(i_Data.key));
    const float power = i_Data.aircraft->powerScore;
    const bool bPower = power > 0 && PowerScoreUtility::IsShown();
    BindActive(m_PowerScore, bPower);
    if (bPower) Bind(m_PowerScore, AppUtils::PrettyPrintValue(int(std::nearbyint(power))));
    BindActive(m_Hint, i_Data.bHint && i_Data.lives > 0);
    BindActive(m_WEP, i_Data.active.bWep);
    BindActive(m_EvasiveManeuver, i_Data.active.bEvasiveManeuver);
    ShowUpgrades(UpgradesUtility::GetUpgradePercentage(id));
    if (m_Thumb) m_Thumb->SetTexture(AircraftPicture::Load(id, i_Data.aircraft->skinId).get());
    if (m_MainButton) m_MainButton->SetIsEnabled(i_Data.lives > 0);
    // Lives are asked first, so a selected aircraft that has none left shows as locked and not as
    // selected.
    if (m_Switch)
        m_Switch->SetLayerState("default", i_Data.lives < 1 ? "locked" : i_Data.bSelected ? "selected" : "normal");
}

void UIPage_InGameHangar::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("card", m_Slot);
    v("title", m_TitleLabel);
    v("description", m_DescriptionLabel);
    v("timerTitle", m_TimerTitle);
    v("timer", m_Timer);
    v("consumables", m_Consumables);
    v("lesson", m_Lesson);
    v("step", m_Step);
}
// The blur is fetched or added on the first soft call that finds a camera, and is kept from then
// on, so later calls only switch it. Turning it off before there was one does nothing.
void UIPage_InGameHangar::Soften(bool i_bSoft) {
    if (i_bSoft && !m_Blur && camera()) m_Blur = camera()->object().GetOrAddComponent<BlurEffect>();
    if (m_Blur) m_Blur->SetEnabled(i_bSoft);
}
void UIPage_InGameHangar::OnOpen() {
    const PlayerInstance* player = client() ? client()->referencePlayerInstance() : nullptr;
    Soften(true);
    if (!player || !m_Slot) return;
    // The card from the layout serves only as the pattern: it is hidden, and its copies are
    // switched on one by one.
    m_Slot->object().SetActive(false);
    // Adds only the cards that are missing. Opening the page again with 3 slots and 3 cards makes
    // none, and so does not subscribe a second time to those that are there.
    while (int(m_AircraftSlots.size()) < player->hangarSlotCount()) {
        const int index = int(m_AircraftSlots.size());
        SceneObject* made = Instantiate(m_Slot->object(), m_Slot->object().parent());
        made->SetActive(true);
        auto& card = m_AircraftSlots.emplace_back(made->GetComponent<UIElement_Aircraft>());
        m_WhileThere.To(card->onSelectedEvent(), [this, index] { Choose(index); });
    }
    const std::string id = ToLower(gameMode()->gameModeId());
    Bind(m_TitleLabel, QLocalization::Get("gamemodes_" + id + "_name"));
    Bind(m_DescriptionLabel, QLocalization::Get("gamemodes_" + id + "_description"));
    ShowConsumables();
    if (m_Lesson) m_Lesson->SetHints(UIElement_HintViewer::LessonFor(id, playedBattles()));
    Refresh();
}
// Needs a client with a player; OnOpen has checked both before it calls.
void UIPage_InGameHangar::ShowConsumables() {
    const CompetitorData& pilot = client()->referencePlayerInstance()->competitor().data;
    std::vector<std::string> lines;
    for (const ConsumableKind& kind : ConsumableKind::All())
        if (pilot.consumables[kind.type]) lines.push_back(ConsumablesUtility::GetActiveInfo(kind));
    const bool bOpen = FeaturesFlagsUtility::IsEnabled(Feature::Consumables);
    // A feature that is switched off leaves the line blank, while an open feature with nothing
    // active says so in words.
    Bind(m_Consumables, !bOpen          ? ""
                        : lines.empty() ? QLocalization::Get("hangar_no_consumables")
                                        : Join(lines, "   ·   "));
}
// Lays out and fills all cards anew. The client must be there, which both callers make sure of; a
// missing player only makes the count 0.
void UIPage_InGameHangar::Refresh() {
    const PlayerInstance* player = client()->referencePlayerInstance();
    m_Shown = client()->view().selectedAircraftIndex;
    // The smaller of the two counts, so neither a slot without a card nor a card without a slot is
    // touched.
    const int count = player ? std::min(player->hangarSlotCount(), int(m_AircraftSlots.size())) : 0;
    const int hintTier = GamePlayFab::Get<PTD_ClientSettings>()->gameSettings.aircraftSelectionHintMaxTier;
    // The hint is for beginners who have chosen nothing yet. With a limit of 2, a player whose
    // highest unlocked tier is 3 no longer gets it, and a negative limit turns it off for
    // everybody.
    const bool bHint = m_Shown < 0 && hintTier >= 0 && AircraftTierUtility::GetHighestUnlockedTier() <= hintTier;
    for (int i = 0; i < count; ++i) {
        UIElement_Aircraft& card = *m_AircraftSlots[size_t(i)];
        // Centres the row on x 0: with a step of 200, three cards stand at -200, 0 and 200, and
        // two at -100 and 100.
        card.transform().SetLocalPosition({(float(i) - float(count - 1) / 2) * m_Step, 0, 0});
        const PlayerHangarSlotData* slot = player->GetHangarSlotData(i);
        const InGameAircraft& aircraft = player->hangar().aircrafts[size_t(i)];
        const CompetitorData& pilot = player->competitor().data;
        const AircraftAbilities can = AircraftAbilities::Of(aircraft);
        // An aircraft that cannot be chosen now is passed on with 0 lives, which locks its card
        // and disables its button whatever its availability. The abilities light up only if the
        // aircraft has them and the pilot carries the consumable.
        card.SetData({.aircraft = &aircraft,
                      .lives = client()->CanChoose(i) ? slot->availability : 0,
                      .key = i + 1,
                      .bSelected = i == m_Shown,
                      .bHint = bHint,
                      .active = {can.bWep && pilot.consumables[ConsumableType::Wep],
                                 can.bEvasiveManeuver && pilot.consumables[ConsumableType::EvasiveManeuver]}});
    }
}
void UIPage_InGameHangar::Choose(int i_Index) {
    if (client()) client()->AircraftSelection_SelectAircraft(i_Index);
}
void UIPage_InGameHangar::OnTick() {
    if (!client()) return;
    // Not while closing, or every tick would switch the blur on again.
    if (isOpen() && !isClosing()) Soften(true); // the camera may have come later
    // Key "1" picks index 0, matching the number that Refresh prints on the card.
    for (int i = 0; i < int(m_AircraftSlots.size()); ++i)
        if (Input::IsKeyPressed(std::to_string(i + 1))) Choose(i);
    // Choose only asks the client. The cards change here, when the selected index in the view
    // differs from the one last drawn.
    if (m_Shown != client()->view().selectedAircraftIndex) Refresh();
    const float start = client()->GetTimeToMatchStart(), launch = client()->GetTimeToLaunch();
    // Rounded up, so 0.2 seconds still read 1 and the label goes blank only at zero. The launch
    // time counts once the match start has passed.
    const int time = int(std::ceil(start > 0 ? start : launch));
    Bind(m_TimerTitle, QLocalization::Get(start > 0 ? "hangar_battle_timer" : "hangar_select_aircraft"));
    Bind(m_Timer, time > 0 ? std::to_string(time) : std::string());
}

// --- who it was ---

void UIPage_DeathReport::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("caption", m_MainLabel);
    v("name", m_SourceLabel);
    v("aircraft", m_AircraftLabel);
    v("pin", m_Pin);
    v("pinGap", m_PinGap);
}
// Looks for somebody to name in this order: a player, then a unit, then nobody, which is shown as
// a crash.
void UIPage_DeathReport::OnOpen() {
    if (!client()) return;
    const EntityHealthDamageSource& by = client()->view().destroyer;
    const SceneObject* source = by.GetSourceGo(); // none: it has gone before its bullets arrived
    const Unit* unit = source ? source->GetComponent<Unit>() : nullptr;
    const bool bUnit = by.sourceEntityCategory == IEntity::Category::Unit;
    std::string name, aircraft;
    Side side = Side::Enemy;
    if (by.bValidSourcePlayerId) {
        name = NameOfPilot(by.sourcePlayerId);
        aircraft = NameWithTier(by.GetSourceAircraftId());
    } else if (bUnit) {
        // The unit may have gone since it fired. Its name comes from the id in the damage source,
        // and a plain whole look stands in for its state.
        const ObjectiveLook place = unit ? LookOf(*unit) : ObjectiveLook{.bWhole = true};
        name = NameOfUnit(by.sourceEntityId);
        side = place.side;
        if (m_Pin) m_Pin->SetLook(place, ColorOf(Side::Own), ColorOf(Side::Enemy));
    }
    // If only the aircraft is known, it moves up into the loud line. If both are empty the swap
    // changes nothing, and the name stays empty for the check below.
    if (name.empty()) std::swap(name, aircraft);
    const bool bCrash = name.empty(); // nobody is to blame: what happened is the loud line, and below it what helps
    Bind(m_MainLabel, bCrash ? "" : QLocalization::Get("hud_killed_by"));
    Bind(m_SourceLabel, bCrash ? QLocalization::Get("hud_death_crash") : name);
    Bind(m_AircraftLabel, bCrash ? QLocalization::Get("hud_death_crash_tip") : aircraft);
    Bind(m_SourceLabel, ColorOf(bCrash ? Side::Neutral : side));
    BindActive(m_Pin, bUnit);
    // Has to follow the binding of the name, as it measures the printed text. With a width of 200
    // and a gap of 10 the pin sits 110 to the left of the label's position.
    if (m_Pin && m_SourceLabel)
        m_Pin->transform().SetLocalPosition(m_SourceLabel->transform().localPosition() -
                                            Vector3(m_SourceLabel->printedSize().x / 2 + m_PinGap, 0, 0));
}

// --- whom one watches ---

void UIPage_Spectator::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("pilot", m_PilotName);
    v("aircraft", m_AircraftName);
    v("prev", m_Prev);
    v("next", m_Next);
    v("leave", m_Leave);
    v("colored", m_TeamColors);
}
void UIPage_Spectator::OnOpen() {
    // Drops the subscriptions of an earlier opening, so that one click does not send its command
    // twice.
    m_WhileOpen.Stop();
    auto to = [this](const Ref<ZoNGUIButtonHandle>& i_Button, void (GameModeClient::*i_Command)()) {
        m_WhileOpen.To(i_Button, &ZoNGUIButtonHandle::onClickEvent, [this, i_Command] {
            // The client is looked up at the time of the click, as it may have gone since the page
            // opened.
            if (client()) (client()->*i_Command)();
        });
    };
    to(m_Prev, &GameModeClient::Spectator_RequestPrev);
    to(m_Next, &GameModeClient::Spectator_RequestNext);
    to(m_Leave, &GameModeClient::RequestLeave);
    // Fills the page at once, without waiting for the next tick.
    OnTick();
}
void UIPage_Spectator::OnTick() {
    if (!client()) return;
    const SceneObject* followed = referenceGo();
    const SceneObject* next = gameMode() ? FindNextToWatch(*gameMode(), followed, 1) : nullptr;
    // Choosing makes sense only if the search finds somebody other than the one being followed,
    // and if the settings do not leave the choice to the game. The same flag rules the buttons and
    // the keys.
    const bool bChooses = followed && next && next != followed &&
                          !GamePlayFab::Get<PTD_ClientSettings>()->gameSettings.bAutomaticSpectatorMode;
    BindActive(m_Prev, bChooses);
    BindActive(m_Next, bChooses);
    if (bChooses && (GameInput::GetButtonDown(Action::ArmamentPrev) || Input::IsKeyPressed("Left")))
        client()->Spectator_RequestPrev();
    if (bChooses && (GameInput::GetButtonDown(Action::ArmamentNext) || Input::IsKeyPressed("Right")))
        client()->Spectator_RequestNext();
    // What is followed may be no aircraft, or nothing at all; both names are then emptied, so
    // those of the last pilot do not linger.
    const auto* aircraft = followed ? followed->GetComponent<Aircraft>() : nullptr;
    Bind(m_PilotName, aircraft ? NameOfPilot(aircraft->settings().ownerPlayerId) : std::string());
    Bind(m_AircraftName, aircraft ? ShortNameOfAircraft(aircraft->settings().aircraftId) : std::string());
    Bind(m_TeamColors, ColorOf(followed ? SideOf(*followed) : Side::Neutral));
}

// --- how it ended ---

void UIPage_MatchResults::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("title", m_TitleLabel);
    v("description", m_DescriptionLabel);
    v("band", m_Band);
    v("victoryColor", m_VictoryColor);
    v("defeatColor", m_DefeatColor);
    v("victoryMusic", m_VictoryMusic);
    v("defeatMusic", m_DefeatMusic);
    v("source", m_AudioSource);
    v("growTime", m_GrowTime);
    v("showTime", m_ShowTime);
}
void UIPage_MatchResults::OnOpen() {
    // Reset before the check for a client, so the band grows from nothing each time the page
    // opens.
    m_Time = 0;
    if (!client()) return;
    const MatchView& view = client()->view();
    Bind(m_TitleLabel, view.endText.title);
    Bind(m_DescriptionLabel, view.endText.description);
    Bind(m_TitleLabel, view.bVictory ? m_VictoryColor : m_DefeatColor);
    if (m_AudioSource) m_AudioSource->PlayOneShot(view.bVictory ? m_VictoryMusic : m_DefeatMusic);
}
void UIPage_MatchResults::OnTick() {
    // Unscaled time, so the page moves on at the same pace if the game's time is slowed or
    // stopped.
    m_Time += Clock::unscaledDeltaTime;
    // Fast at first, then slowing down: at half of m_GrowTime eased is 1 - 0.5 * 0.5 = 0.75, the
    // band has three quarters of its height and the title has shrunk from 1.35 to about 1.09.
    // m_GrowTime is a divisor and must be above zero.
    const float grown = Clamp01(m_Time / m_GrowTime), eased = 1 - (1 - grown) * (1 - grown);
    if (m_Band) {
        m_Band->transform().SetLocalScale({1, eased, 1});
        m_Band->SetAlpha(eased);
    }
    if (m_TitleLabel) m_TitleLabel->transform().SetLocalScale(Vector3::One() * Lerp(1.35f, 1, eased));
    // From m_ShowTime on, each tick confirms the end again for as long as the page ticks and has a
    // client.
    if (m_Time >= m_ShowTime && client()) client()->ConfirmEnd();
}

} // namespace game

template struct engine::Class<game::UIElement_Aircraft>;
template struct engine::Class<game::UIPage_InGameHangar>;
template struct engine::Class<game::UIPage_DeathReport>;
template struct engine::Class<game::UIPage_Spectator>;
template struct engine::Class<game::UIPage_MatchResults>;
