/*
 * Lists the aircraft tier by tier and explains the tags in a popup. UpdateUI rebuilds the whole
 * list: it reads the tiers, gives each a head and its aircraft ids, and passes them to an
 * AircraftLines that fills the list view at the end. It runs before the screen appears, on a
 * change of resolution while visible, and on the data events that ContentDidAppear listens to.
 * Clicks leave as events with an aircraft id or a tier number, so the screen itself opens nothing.
 */
#include "game/menu/aircraft/tech_tree_screen.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "framework/backend/balances.h"
#include "framework/runtime/localization.h"
#include "game/common/formats.h"
#include "game/common/measures.h"
#include "game/economy/hangar/aircraft_currencies.h"
#include "game/economy/hangar/power_score.h"
#include "game/economy/hangar/skill_trees.h"
#include "game/economy/hangar/tiers.h"
#include "game/menu/aircraft/aircraft_lines.h"
#include "game/menu/base/explanation.h"
#include "game/meta/hangar/tech_tree.h"
#include "game/player/application_context.h"
#include "game/player/hangar.h"
#include "game/userdata/hangar/aircraft.h"

namespace game {

// A locked tier tells what it asks for. An open one tells four numbers in the order the text
// expects: aircraft owned, aircraft in the tier, upgrades done, upgrades in total.
// GetUpgradesByTier fills the total first and the done ones second, the reverse of how they are
// passed on.
static std::string AboutTier(int i_Tier, bool i_bLocked) {
    if (i_bLocked) return TechTreeUtility::GetTierUnlockRequirementsStr(i_Tier);
    int total = 0, done = 0;
    AircraftTierUtility::GetUpgradesByTier(i_Tier, total, done);
    return QLocalization::Format("tech_tier_progress", AircraftTierUtility::GetNumOwnedAircraftsByTier(i_Tier),
                                 AircraftTierUtility::GetNumAircraftsByTier(i_Tier), done, total);
}

void UIContent_TechTree::Visit(Fields& v) {
    UIContent_Screen::Visit(v);
    v("lines", m_Lines);
    v("count", m_Count);
}

void UIContent_TechTree::UpdateUI() {
    if (!m_Lines) return;
    AircraftLines lines(*m_Lines);
    const std::vector<TechTreeTier> tree = TechTreeUtility::GetTechTree();
    // A default DateTime stands for no timer, so then nothing is announced.
    const bool bMoreComes = TechTreeUtility::GetFirstAircraftComingSoonTimer() != DateTime();
    for (const TechTreeTier& tier : tree) {
        const bool bLocked = AircraftTierUtility::IsTierLocked(tier.id);
        std::vector<std::string> ids;
        // The rows of a tier are joined into one list, in their order.
        for (const TechTreeTierRow& row : tier.rows)
            ids.insert(ids.end(), row.aircraftIds.begin(), row.aircraftIds.end());
        UIElement_AircraftLine::Head head{TechTreeUtility::GetLongTierString(tier.id), AboutTier(tier.id, bLocked),
                                          bLocked, bMoreComes || &tier != &tree.back()};
        if (!bLocked && PowerScoreUtility::IsShown()) head.power = PowerScoreUtility::GetTierPowerScore(tier.id);
        if (!bLocked && SkillTreeUtility::IsAccessible() && SkillTreeUtility::GetTree(tier.id)) {
            head.link = Format("{0}  {1}", QLocalization::Get("main_menu_skill_tree"),
                               UnitConversionUtils::WithPercentSign(int(100 * SkillTreeUtility::GetProgress(tier.id))));
            // The id is copied into the handler, since the tier belongs to a local list that is
            // gone when the click comes.
            head.onLink = [this, id = tier.id] { m_OnSkillTreeSelectedEvent.Raise(int(id)); };
        }
        lines.Add(head, ids);
    }
    if (bMoreComes) // nobody waits for what nobody builds
        lines.AddHead({QLocalization::Get("tech_tree_coming_soon_title"), QLocalization::Get("tech_tree_coming_soon")});
    // Heads and ids have been gathered up to here; this call hands them over with the ids in the
    // hangar and the click handler, so it has to follow every Add and AddHead.
    lines.Show({ApplicationContext::userMain()->hangar().GetHangarAircraftIDs()},
               [this](const std::string& i_Id) { m_OnAircraftSelectedEvent.Raise(i_Id); });
    UIBinder::Bind(m_Count, Format("{0}/{1}", ApplicationContext::userMain()->GetOwnedAircraftsCount(),
                                   TechTreeUtility::GetTotalAircraftsCount()));
}
void UIContent_TechTree::ResetScroll() {
    if (m_Lines) m_Lines->Show(0);
}

void UIContent_TechTree::ContentWillAppear() {
    UIContent_Screen::ContentWillAppear();
    if (auto* explanation = GetComponent<UIContentDecorator_Explanation>())
        explanation->SetKnown(AircraftTierUtility::GetHighestUnlockedTier() > 1);
    UpdateUI();
}
void UIContent_TechTree::OnScreenResolutionChanged() {
    UIContent_Screen::OnScreenResolutionChanged();
    // A hidden screen can skip this, because ContentWillAppear fills it anew anyway.
    if (currentTargetState() == TargetState::Visible) UpdateUI();
}

void UIContent_TechTree::ContentDidAppear() {
    UIContent_Screen::ContentDidAppear();
    // Takes whatever arguments an event brings and ignores them, so one handler fits events of
    // different shapes.
    auto refresh = [this](const auto&...) { UpdateUI(); };
    m_WhileShown.To(GamePlayFab::Get<PUD_AircraftCurrencies>()->onChangedEvent(), refresh);
    m_WhileShown.To(GamePlayFab::Get<PUD_OwnedAircraftsInfo>()->onChangedEvent(), refresh);
    m_WhileShown.To(AircraftTierUtility::onHighestUnlockedTierChangedEvent(), refresh);
    m_WhileShown.To(ZoPlayFabEconomy::instance()->onCurrencyChangedEvent(),
                    [this](const std::string& i_Code, const auto&...) {
                        // Salvage coins are the one currency whose change doesn't rebuild the
                        // list. The code is first translated to the name used in the balances, as
                        // the event brings the backend's.
                        if (Currency::InBalances(i_Code) != Currency::SalvageCoins) UpdateUI();
                    });
}

// --- the kinds of aircraft ---

void UIContent_TechTree_Popup::Visit(Fields& v) {
    UIContent::Visit(v);
    v("tags", m_Tags);
    v("background", m_Background);
    v("proceedButton", m_ProceedButton);
}
void UIContent_TechTree_Popup::ContentDidLoad() {
    UIContent::ContentDidLoad();
    const std::vector<std::string> tags = TechTreeUtility::GetTagList();
    if (m_Tags)
        m_Tags->Fill<UIElement_ListRow>(int(tags.size()), [tags](UIElement_ListRow& row, int i) {
            row.Set(QLocalization::Get("tag_" + tags[size_t(i)]), QLocalization::Get("tag_about_" + tags[size_t(i)]));
        });
}
void UIContent_TechTree_Popup::ContentDidAppear() {
    UIContent::ContentDidAppear();
    // A click beside the popup closes it just as the button does, and so does going back.
    for (const auto& button : {m_Background, m_ProceedButton})
        m_WhileShown.To(button, &ZoNGUIButtonHandle::onClickEvent, [this] { HideImmediate(); });
}
bool UIContent_TechTree_Popup::ContentBackNavigation() {
    HideImmediate();
    return true;
}

} // namespace game

template struct engine::Class<game::UIContent_TechTree>;
template struct engine::Class<game::UIContent_TechTree_Popup>;
