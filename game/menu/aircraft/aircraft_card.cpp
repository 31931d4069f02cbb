/*
 * Turns an aircraft's id into what its card shows. SetAircraft switches the card on or off, sets
 * name, kind and picture, and passes on to UpdateAircraftStatus, which settles on one state and
 * derives progress, marks and figures from it. The tip is put together last, from what the status
 * and SetPlace have left in the fields, so either of them can renew it without knowing of the
 * other. A click does nothing here but raise the id for whoever listens.
 */
#include "game/menu/aircraft/aircraft_card.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "framework/runtime/localization.h"
#include "game/common/formats.h"
#include "game/common/measures.h"
#include "game/economy/hangar/aircraft_traits.h"
#include "game/economy/hangar/power_score.h"
#include "game/economy/hangar/tiers.h"
#include "game/economy/hangar/upgrades.h"
#include "game/menu/base/aircraft_skins.h"
#include "game/menu/base/aircraft_texts.h"
#include "game/meta/events/leagues.h"
#include "game/meta/hangar/suggestions.h"
#include "game/meta/hangar/tech_tree.h"
#include "game/player/application_context.h"
#include "game/titledata/hangar/hangar.h"
#include "game/userdata/match/results.h"
#include "game/visuals/widgets/suggestion_mark.h"

namespace game {

void UIElement_TechTree_Aircraft::Visit(Fields& v) {
    v("button", m_Button);
    v("picture", m_Picture);
    v("name", m_Name);
    v("tag", m_Tag);
    v("progress", m_Progress);
    v("timer", m_Timer);
    v("bar", m_ProgressBar);
    v("rarity", m_Rarity);
    v("switch", m_Switch);
    v("details", m_Details);
    v("newMark", m_NewMark);
    v("upgradableMark", m_UpgradableMark);
    v("placeMark", m_PlaceMark);
    v("power", m_Power);
    v("powerRoot", m_PowerRoot);
    v("trophies", m_Trophies);
    v("trophiesRoot", m_TrophiesRoot);
    v("tip", m_Tip);
}
void UIElement_TechTree_Aircraft::OnEnabled() {
    // The listening ends when the card is disabled. A copy of the id is raised, so a listener may
    // give this card another aircraft without changing the string it is still reading.
    m_WhileEnabled.To(m_Button, &ZoNGUIButtonHandle::onClickEvent,
                      [this] { m_OnAircraftSelectedEvent.Raise(std::string(m_AircraftId)); });
}

// With an empty id the card is switched off and keeps its former texts, as nothing below could be
// looked up. The kind is written to the same label as a note, so SetNote has to come after this
// call. The place is not reset either.
void UIElement_TechTree_Aircraft::SetAircraft(const std::string& i_AircraftId) {
    m_AircraftId = i_AircraftId;
    object().SetActive(!i_AircraftId.empty());
    if (i_AircraftId.empty()) return;
    Bind(m_Name, AircraftTexts::ShortName(m_AircraftId));
    Bind(m_Tag, AircraftTexts::Kind(m_AircraftId));
    if (m_Picture) m_Picture->LoadSprite(AircraftSkins::Thumbnail(m_AircraftId));
    UpdateAircraftStatus();
}

void UIElement_TechTree_Aircraft::SetPlace(Place i_Place) {
    m_Place = i_Place;
    BindActive(m_PlaceMark, i_Place != Place::None);
    if (m_PlaceMark) m_PlaceMark->SetShape(i_Place == Place::Aces ? "icon star" : "icon plane");
    UpdateTip();
}
// Says what the marks on the card mean.
void UIElement_TechTree_Aircraft::UpdateTip() {
    // Lines stand in a fixed order, and what does not apply leaves no gap: an upgradable aircraft
    // in the hangar gets rarity, place and upgrade, in three lines.
    std::vector<std::string> lines;
    if (const auto rarity = AircraftRarityUtility::GetAircraftRarity(m_AircraftId))
        lines.push_back(AircraftRarityUtility::GetRarityName(rarity->id));
    if (m_Place != Place::None)
        lines.push_back(QLocalization::Get(m_Place == Place::Aces ? "tooltip_is_ace" : "tooltip_in_hangar"));
    if (m_bUpgradable) lines.push_back(QLocalization::Get("tooltip_item_upgrade"));
    if (!m_HowToGetIt.empty()) lines.push_back(m_HowToGetIt);
    if (m_Tip) m_Tip->SetText(Join(lines, "\n"));
}

void UIElement_TechTree_Aircraft::UpdateFigures(bool i_bOwned) {
    const bool bPower = i_bOwned && PowerScoreUtility::IsShown();
    BindActive(m_PowerRoot, bPower);
    if (bPower) Bind(m_Power, AppUtils::PrettyPrintValue(int32_t(PowerScoreUtility::GetPowerScore(m_AircraftId))));
    const bool bTrophies = i_bOwned && LeaguesUtility::AreLeagueAccessible();
    BindActive(m_TrophiesRoot, bTrophies);
    // An aircraft that has won nothing may have no record, which counts as 0 trophies.
    const auto* won = GamePlayFab::Get<PUD_Trophies>()->GetAircraftTrophiesByAircraftId(m_AircraftId);
    if (bTrophies) Bind(m_Trophies, AppUtils::PrettyPrintValue(int32_t(won ? won->value : 0)));
}
void UIElement_TechTree_Aircraft::UpdateAircraftStatus() {
    if (m_AircraftId.empty()) return;
    // Owning rules out the other two states. Locked and coming soon can both be true: the card
    // then shows "locked", but the timer and the hiding of details still follow m_bComingSoon.
    const bool bOwned = ApplicationContext::userMain()->IsOwnedAircraft(m_AircraftId);
    const bool bLocked = !bOwned && TechTreeUtility::IsAircraftLocked(m_AircraftId);
    m_bComingSoon = !bOwned && TechTreeUtility::IsAircraftComingSoon(m_AircraftId);

    const char* state = bLocked ? "locked" : m_bComingSoon ? "soon" : "blueprints";
    std::string progress;
    // Cleared first, or the hint of the aircraft shown before would stay in the tip of one that is
    // owned or coming soon.
    m_HowToGetIt.clear();
    float part = 0;
    if (bOwned) {
        part = UpgradesUtility::GetUpgradePercentage(m_AircraftId);
        // Complete means fully upgraded with no trait left to learn. With part at 1 and a trait
        // open, the state stays "upgrades" and reads 100%. The percentage is cut, not rounded, so
        // 0.999 shows as 99%.
        const bool bDone = part >= 1 && !AircraftTraitsUtility::HasMoreToLearn(m_AircraftId);
        state = bDone ? "maxed" : "upgrades";
        progress = bDone ? "" : UnitConversionUtils::WithPercentSign(int(part * 100));
    } else if (bLocked) {
        m_HowToGetIt =
            TechTreeUtility::GetTierUnlockRequirementsStr(AircraftTierUtility::GetAircraftTier(m_AircraftId));
    } else if (!m_bComingSoon) {
        const TechTreeUtility::Blueprints blueprints = TechTreeUtility::GetBlueprintInfo(m_AircraftId);
        part = blueprints.part();
        progress = Format("{0}/{1}", blueprints.current, blueprints.needed);
        m_HowToGetIt = QLocalization::Get("tooltip_blueprints_requirement");
    }
    Bind(m_Switch, "default", state);
    Bind(m_Progress, progress);
    Bind(m_ProgressBar, part);
    UpdateFigures(bOwned);

    const Color rarity = AircraftRarityUtility::GetAircraftRarityColor(m_AircraftId);
    Bind(m_Rarity, rarity);
    BindActive(m_NewMark, TechTreeUtility::IsNewlyUnlocked(m_AircraftId));
    m_bUpgradable = bOwned && UpgradesUtility::HasFeasibleAction(m_AircraftId);
    BindActive(m_UpgradableMark, m_bUpgradable);
    SuggestionMark::Mean(object(), TutorialSuggestions::GetCurrent().IsAbout(m_AircraftId));
    // Has to follow the lines that set m_bUpgradable and m_HowToGetIt, as the tip reads both.
    UpdateTip();
    const bool bHidden = m_bComingSoon && TechTreeUtility::IsAircraftDetailsHidden(m_AircraftId);
    BindActive(m_Details, !bHidden);
    if (m_Button) m_Button->SetIsEnabled(!bHidden);
    // Fills in the timer at once instead of leaving the old text until the next update.
    OnUpdate();
}

void UIElement_TechTree_Aircraft::OnUpdate() {
    if (m_bComingSoon && m_Timer)
        Bind(m_Timer,
             TimeUtility::GetToFutureFormattedDifference(TechTreeUtility::GetAircraftComingSoonTimer(m_AircraftId)));
}

} // namespace game

template struct engine::Class<game::UIElement_TechTree_Aircraft>;
