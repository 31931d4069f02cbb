#include "game/menu/aircraft/aircraft_card.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "framework/runtime/localization.h"
#include "game/common/formats.h"
#include "game/common/measures.h"
#include "game/economy/hangar/tiers.h"
#include "game/economy/hangar/upgrades.h"
#include "game/menu/base/aircraft_skins.h"
#include "game/menu/base/aircraft_texts.h"
#include "game/meta/hangar/suggestions.h"
#include "game/meta/hangar/tech_tree.h"
#include "game/player/application_context.h"
#include "game/titledata/hangar/hangar.h"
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
    v("hangarMark", m_HangarMark);
    v("tip", m_Tip);
}
void UIElement_TechTree_Aircraft::OnEnabled() {
    m_WhileEnabled.To(m_Button, &ZoNGUIButtonHandle::onClickEvent,
                      [this] { m_OnAircraftSelectedEvent.Raise(std::string(m_AircraftId)); });
}

void UIElement_TechTree_Aircraft::SetAircraft(const std::string& i_AircraftId) {
    m_AircraftId = i_AircraftId;
    object().SetActive(!i_AircraftId.empty());
    if (i_AircraftId.empty()) return;
    Bind(m_Name, AircraftTexts::ShortName(m_AircraftId));
    Bind(m_Tag, AircraftTexts::Kind(m_AircraftId));
    if (m_Picture) m_Picture->LoadSprite(AircraftSkins::Thumbnail(m_AircraftId));
    UpdateAircraftStatus();
}

void UIElement_TechTree_Aircraft::SetIsHangar(bool i_bInHangar) {
    m_bInHangar = i_bInHangar;
    BindActive(m_HangarMark, i_bInHangar);
    UpdateTip();
}
// Says what the marks on the card mean.
void UIElement_TechTree_Aircraft::UpdateTip() {
    std::vector<std::string> lines;
    if (m_bInHangar) lines.push_back(QLocalization::Get("tooltip_in_hangar"));
    if (m_bUpgradable) lines.push_back(QLocalization::Get("tooltip_item_upgrade"));
    if (!m_HowToGetIt.empty()) lines.push_back(m_HowToGetIt);
    if (m_Tip) m_Tip->SetText(Join(lines, "\n"));
}

void UIElement_TechTree_Aircraft::UpdateAircraftStatus() {
    if (m_AircraftId.empty()) return;
    const bool bOwned = ApplicationContext::userMain()->IsOwnedAircraft(m_AircraftId);
    const bool bLocked = !bOwned && TechTreeUtility::IsAircraftLocked(m_AircraftId);
    m_bComingSoon = !bOwned && TechTreeUtility::IsAircraftComingSoon(m_AircraftId);

    const char* state = bLocked ? "locked" : m_bComingSoon ? "soon" : "blueprints";
    std::string progress;
    m_HowToGetIt.clear();
    float part = 0;
    if (bOwned) {
        part = UpgradesUtility::GetUpgradePercentage(m_AircraftId);
        state = part >= 1 ? "maxed" : "upgrades";
        progress = part >= 1 ? "" : UnitConversionUtils::WithPercentSign(int(part * 100));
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

    const Color rarity = AircraftRarityUtility::GetAircraftRarityColor(m_AircraftId);
    Bind(m_Rarity, rarity);
    BindActive(m_NewMark, TechTreeUtility::IsNewlyUnlocked(m_AircraftId));
    m_bUpgradable = bOwned && UpgradesUtility::HasFeasibleAction(m_AircraftId);
    BindActive(m_UpgradableMark, m_bUpgradable);
    SuggestionMark::Mean(object(), TutorialSuggestions::GetCurrent().IsAbout(m_AircraftId));
    UpdateTip();
    const bool bHidden = m_bComingSoon && TechTreeUtility::IsAircraftDetailsHidden(m_AircraftId);
    BindActive(m_Details, !bHidden);
    if (m_Button) m_Button->SetIsEnabled(!bHidden);
    OnUpdate();
}

void UIElement_TechTree_Aircraft::OnUpdate() {
    if (m_bComingSoon && m_Timer)
        Bind(m_Timer,
             TimeUtility::GetToFutureFormattedDifference(TechTreeUtility::GetAircraftComingSoonTimer(m_AircraftId)));
}

} // namespace game

template struct engine::Class<game::UIElement_TechTree_Aircraft>;
