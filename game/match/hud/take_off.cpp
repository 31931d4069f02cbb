/*
 * Fills the panel that tells what an aircraft brings along, and runs the page that explains
 * flying. The first page waits until it is open and follows the player's own aircraft, picks the
 * hangar entry behind it, hands the shares to its entries and the traits to theirs, then fits its
 * width to the entries that stayed on; its tick fades it in and out. The second only mirrors what
 * the client's view says and reports back when the player confirms.
 */
#include "game/match/hud/take_off.h"

#include "engine/objects/fields.h"
#include "engine/render/texture.h"
#include "engine/render/window.h"
#include "engine/time/clock.h"
#include "framework/runtime/localization.h"
#include "game/common/aircraft_picture.h"
#include "game/common/game_input.h"
#include "game/common/measures.h"
#include "game/economy/features.h"
#include "game/economy/hangar/aircraft_traits.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/hud/consumables.h"
#include "game/publisher/tamblor.h"
#include "game/titledata/client_settings.h"

namespace game {

void UIElement_AircraftPowerEntry::Visit(Fields& v) {
    v("bar", m_ProgressBar);
    v("label", m_ProgressLabel);
    v("lock", m_Lock);
    v("segments", m_Segments);
    v("color", m_DefaultColor);
    v("reachedColor", m_ReachedColor);
    v("maxedColor", m_MaxedColor);
}
void UIElement_AircraftPowerEntry::SetData(const Data& i_Data) {
    object().SetActive(i_Data.bVisible);
    if (!i_Data.bVisible) return;
    BindActive(m_Lock, i_Data.bLocked);
    BindActive(m_ProgressBar, i_Data.segments == 0);
    // Only the bar is held within 0..1. The label takes the value as it came: 0.456 reads as 46,
    // and 1.2 would read as 120 beside a full bar.
    const float value = Clamp01(i_Data.value);
    Bind(m_ProgressBar, value);
    if (m_ProgressBar) Bind(m_ProgressBar->foreground, value < 1 ? m_ReachedColor : m_MaxedColor);
    Bind(m_ProgressLabel, UnitConversionUtils::WithPercentSign(int(std::nearbyint(i_Data.value * 100))));
    for (size_t i = 0; i < m_Segments.size(); ++i) {
        BindActive(m_Segments[i], int(i) < i_Data.segments);
        // With 2 of 3 reached, two segments take the reached colour and the third the default one;
        // with 3 of 3 all three take the maxed colour. Segments past the count are switched off
        // above, so their colour does not matter.
        Bind(m_Segments[i], int(i) >= i_Data.reached            ? m_DefaultColor
                            : i_Data.reached >= i_Data.segments ? m_MaxedColor
                                                                : m_ReachedColor);
    }
}

void UIElement_AircraftAddOn_Trait::Visit(Fields& v) {
    v("icon", m_Icon);
    v("name", m_Name);
    v("value", m_Value);
    v("medal", m_Medal);
}
void UIElement_AircraftAddOn_Trait::SetData(const std::string& i_TraitId, float i_Value) {
    const auto trait = GamePlayFab::Get<PTD_AircraftTraits>()->GetEntryById(i_TraitId);
    // Set in both directions, as the same entry is filled again for the next aircraft.
    object().SetActive(trait != nullptr);
    if (!trait) return;
    if (m_Icon) m_Icon->SetShape("icon " + trait->assetKey);
    Bind(m_Name, QLocalization::Get(trait->nameKey));
    using namespace AircraftTraitsUtility;
    Bind(m_Value, "+" + DisplayValue(i_Value));
    Bind(m_Medal, "default", NameOfMedal(GetTraitTier(*trait, i_Value)));
}

void UIPage_AircraftPowerFeaturing::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("content", m_Content);
    v("power", m_Power);
    v("table", m_Table);
    v("picture", m_AircraftSprite);
    v("upgrades", m_Upgrades);
    v("skills", m_SkillTree);
    v("traits", m_Traits);
    v("consumables", m_Consumables);
    v("learnedTable", m_LearnedTable);
    v("learnedTraits", m_LearnedTraits);
    v("time", m_ShowTime);
}
void UIPage_AircraftPowerFeaturing::OnOpen() {
    // Has to be set before the call below, which does nothing for a closed page.
    m_bOpened = true;
    BindActive(m_Content, false);
    OnReferencesChanged();
}
// Keeps m_ShownFor, so that opening the page again in the same life does not show the panel twice.
void UIPage_AircraftPowerFeaturing::OnClose() {
    m_bOpened = false;
    m_Shown.Reset();
    BindActive(m_Content, false);
}
void UIPage_AircraftPowerFeaturing::OnReferencesChanged() {
    const auto& settings = GamePlayFab::Get<PTD_ClientSettings>()->gameSettings;
    const PlayerInstance* player = PlayerOf(referenceGo());
    if (!m_bOpened || !player || !IsOwnAircraft() || m_ShownFor.get() == referenceGo()) return;
    // Noted only after the checks above: a call that came too early leaves the aircraft open for a
    // later one. It is noted even if nothing is shown below, so the battles are looked at once for
    // each aircraft.
    m_ShownFor = referenceGo();
    // With the feature off the panel comes in any case, but without its power part. With it on,
    // the player needs enough battles: for a minimum of 5, nothing is shown after 4 and the whole
    // panel after 5.
    if (!settings.bUsePowerFeaturing || playedBattles() >= settings.powerFeaturingMinPlayedBattles)
        ShowStats(*player, settings.bUsePowerFeaturing);
}
// The caller has made sure that there is a followed object and that the page is open.
void UIPage_AircraftPowerFeaturing::ShowStats(const PlayerInstance& i_Player, bool i_bWithPower) {
    const auto* aircraft = referenceGo()->GetComponent<Aircraft>();
    const CompetitorData& pilot = i_Player.competitor().data;
    const InGameAircraft* brought = pilot.hangar.GetAircraftByIndex(aircraft ? aircraft->settings().hangarIndex : 0);
    if (!brought) return;
    m_Shown.SetTimeLimit(m_ShowTime).Start();
    BindActive(m_Content, true);
    BindActive(m_Power, i_bWithPower);
    // Entries that depend on a feature go through here: an invisible feature drops its entry, a
    // locked one keeps it under a lock. Without a count there are 0 segments, which makes the
    // entry a bar.
    auto show = [](const Ref<UIElement_AircraftPowerEntry>& o_Entry, Feature i_Feature, float i_Value,
                   ConsumableCount i_Count = {}) {
        const FeatureState state = FeaturesFlagsUtility::ComputeState(i_Feature);
        if (o_Entry)
            o_Entry->SetData({state.IsVisible(), !state.IsUnlocked(), i_Value, i_Count.active, i_Count.possible});
    };
    const ConsumableCount count = ConsumableCount::Of(pilot, *brought);
    if (m_Upgrades) m_Upgrades->SetData({.bVisible = true, .value = brought->progressEquip});
    show(m_SkillTree, Feature::SkillTrees, brought->progressTierSkills);
    show(m_Traits, Feature::Traits, brought->progressTraits);
    ShowTraits(aircraft);
    // 2 active of 4 possible give 0.5 and four segments, two of them lit. The divisor is at least
    // 1, as there may be no place for consumables; that entry then falls back to an empty bar.
    show(m_Consumables, Feature::Consumables, float(count.active) / float(std::max(count.possible, 1)), count);
    if (m_AircraftSprite)
        m_AircraftSprite->SetTexture(AircraftPicture::Load(brought->aircraftId, brought->skinId).get());
    // Must follow the entries above, since it counts those that SetData has left on.
    FitToEntries();
}
// As wide as what there is to tell: a beginner has two entries, and others four.
void UIPage_AircraftPowerFeaturing::FitToEntries() {
    constexpr int c_Picture = 150, c_Entry = 214; // with the room at both of its sides
    int entries = 0;
    for (const auto* entry : {&m_Upgrades, &m_SkillTree, &m_Traits, &m_Consumables})
        entries += *entry && (*entry)->object().activeSelf();
    // Two entries give 150 + 2 * 214 = 578, so the content reaches 289 to both sides and the table
    // starts at 150 - 289 = -139, right after the picture. Four give 503 and -353.
    const int half = (c_Picture + c_Entry * entries) / 2;
    if (!m_Content || !m_Table) return;
    m_Content->leftAnchor.absolute = -half;
    m_Content->rightAnchor.absolute = half;
    m_Table->transform().SetLocalPosition({float(c_Picture - half), 0, 0});
    m_Table->Reposition();
    // The anchors were only written above; this carries them through to the content and what hangs
    // on it.
    UpdateHierarchyAnchors(&m_Content->transform(), false);
}
void UIPage_AircraftPowerFeaturing::ShowTraits(const Aircraft* i_Aircraft) {
    for (size_t i = 0; i < m_LearnedTraits.size(); ++i) {
        const InGameTrait* trait = i_Aircraft ? i_Aircraft->GetTraitByIndex(int(i)) : nullptr;
        if (m_LearnedTraits[i]) m_LearnedTraits[i]->SetData(trait ? trait->traitId : "", trait ? trait->value : 0);
    }
    if (m_LearnedTable) m_LearnedTable->Reposition();
}
void UIPage_AircraftPowerFeaturing::OnTick() {
    if (!m_Shown.bStarted() || m_Shown.bEnded()) return;
    m_Shown.Update(Clock::deltaTime);
    BindActive(m_Content, !m_Shown.bEnded());
    // Rises over the first 0.3 s and falls over the last 0.4 s. With 4 s in all, alpha is 0.5 at
    // 0.15 s and again at 3.8 s, and 1 between the two slopes.
    if (m_Content) m_Content->SetAlpha(Clamp01(m_Shown.timeLeft() / 0.4f) * Clamp01(m_Shown.time() / 0.3f));
}

void UIPage_AdvancedTutorial::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("button", m_Button);
    v("content", m_Content);
}
void UIPage_AdvancedTutorial::OnOpen() {
    m_WhileOpen.Stop();
    m_WhileOpen.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, this, &UIPage_AdvancedTutorial::Confirm);
    // Sets the content at once instead of a tick later. It may also confirm right here, if one of
    // the ways to do so already applies.
    OnTick();
}
// Does not hide anything itself: the content goes when the client's view no longer explains, which
// OnTick reads.
void UIPage_AdvancedTutorial::Confirm() {
    if (!client()) return;
    Tamblor::SendUiClickWindowEvent(UiClickWindow::AdvancedTutorial_Step0);
    client()->ConfirmLesson();
}
void UIPage_AdvancedTutorial::OnTick() {
    const bool bExplains = client() && client()->view().bExplains;
    BindActive(m_Content, bExplains);
    // Without this, firing later in the flight would go on confirming the lesson.
    if (!bExplains) return;
    // Whoever holds no mouse starts with the trigger; where there is no display nobody does anything.
    if (GameInput::GetButtonDown(GameInput::Action::MachineGunFire) || Input::IsKeyPressed("Return") ||
        Input::IsActionPressed("Menu/Pause") || Window::IsOffscreen())
        Confirm();
}

} // namespace game

template struct engine::Class<game::UIElement_AircraftPowerEntry>;
template struct engine::Class<game::UIElement_AircraftAddOn_Trait>;
template struct engine::Class<game::UIPage_AircraftPowerFeaturing>;
template struct engine::Class<game::UIPage_AdvancedTutorial>;
