/*
 * Draws the skill tree of one tier, with a tab for each open tier, a panel for the chosen skill
 * and, in place of the tree, a list of the unlocked skills. Choose sets the tier and the skill,
 * and Refresh builds the view from them. OnUpdate calls Refresh when the data version has moved
 * on, and only places the tree again when its size has changed. Clicks leave as events; the
 * answers come back through ShowUnlocked and ShowDraw, which do nothing to the view if another
 * tier is shown by then.
 */
#include "game/menu/aircraft/skill_tree_screen.h"

#include "engine/objects/fields.h"
#include "engine/ui/layout.h"
#include "framework/backend/data_version.h"
#include "framework/runtime/localization.h"
#include "framework/ui/widgets/provide.h"
#include "game/economy/hangar/skill_tokens.h"
#include "game/economy/hangar/tiers.h"
#include "game/menu/aircraft/daily_battles.h"
#include "game/menu/aircraft/drawables.h"
#include "game/menu/aircraft/skill_layout.h"
#include "game/menu/base/explanation.h"
#include "game/menu/base/hear.h"
#include "game/visuals/widgets/notification_counter.h"

namespace game {

// --- the tab of a tier ---

void UIElement_SkillTree_Tier::Visit(Fields& v) {
    v("label", m_Label);
    v("bar", m_Bar);
    v("badge", m_Badge);
    v("switch", m_Switch);
}
// Each skill is held against the whole amount of tokens, not against what the others would leave.
// With 5 tokens and two open skills for 4 each the count is 2. A tier without a tree gives 0.
static int CountToUnlock(int i_Tier) {
    const auto tree = SkillTreeUtility::GetTree(i_Tier);
    int count = 0;
    for (size_t i = 0; tree && i < tree->nodes.size(); ++i)
        count += SkillTreeUtility::GetSkillStatus(i_Tier, *tree, tree->nodes[i]) == SkillStatus::ToBeUnlocked &&
                 tree->nodes[i].priceAmount <= SkillTokensUtility::GetAmount(i_Tier);
    return count;
}
void UIElement_SkillTree_Tier::Show(int i_Tier) {
    const float progress = SkillTreeUtility::GetProgress(i_Tier);
    Bind(m_Label, QLocalization::Format("tech_tier_title", AircraftTierUtility::GetTierRomanNumber(i_Tier)));
    Bind(m_Bar, progress);
    // The bound lies a little below 1, so a progress such as 0.9995 already counts as full.
    Bind(m_Switch, "default", progress > 0.999f ? "maxed" : "default");
    // The badge only says that something can be had: three affordable skills still show 1.
    if (m_Badge) m_Badge->SetCounters(CountToUnlock(i_Tier) > 0 ? 1 : 0, 0);
}

// --- the screen ---

void UIContent_SkillTree_Tree::Visit(Fields& v) {
    UIContent_Screen::Visit(v);
    v("tabs", m_Tabs);
    v("tierTabs", m_TierTabs);
    v("tree", m_Tree);
    v("lines", m_Lines);
    v("node", m_Pattern);
    v("panel", m_Panel);
    v("list", m_List);
    v("listEmpty", m_ListEmpty);
    v("listButton", m_ListButton);
    v("listLabel", m_ListLabel);
    v("tokens", m_Tokens);
    v("sparks", m_Sparks);
    v("dailyBattles", m_DailyBattles);
}
// The place of a tier in this list is also the number of its tab, so ShowTabs and the handler of
// the tabs must both use it.
std::vector<int> UIContent_SkillTree_Tree::TiersWithTree() {
    std::vector<int> tiers;
    for (const auto& tier : *GamePlayFab::Get<PTD_AircraftTiers>())
        if (AircraftTierUtility::IsTierUnlocked(tier->id) && SkillTreeUtility::GetTree(tier->id))
            tiers.push_back(tier->id);
    return tiers;
}
void UIContent_SkillTree_Tree::Choose(int i_Tier, const std::string& i_SkillId) {
    const auto tree = SkillTreeUtility::GetTree(i_Tier);
    m_Tier = i_Tier;
    m_SkillId = i_SkillId.empty() ? SkillTreeUtility::GetFirstUnlockableSkill(i_Tier) : i_SkillId;
    // An id that the tree lacks, an empty one included, falls back to the first skill. The tree
    // must have at least one.
    if (tree && !tree->GetNodeById(m_SkillId)) m_SkillId = tree->nodes.front().id;
    // Forgetting the seen version lets OnUpdate draw the new choice on a screen that is already
    // visible, as long as the current version is not 0 itself.
    m_SeenVersion = 0;
}

void UIContent_SkillTree_Tree::ContentWillAppear() {
    UIContent_Screen::ContentWillAppear();
    // Who has spent tokens in this tier counts as knowing the explanation.
    if (auto* explanation = GetComponent<UIContentDecorator_Explanation>())
        explanation->SetKnown(SkillTreeUtility::GetCost(m_Tier).spent > 0);
    ShowList(false);
    Refresh();
}
void UIContent_SkillTree_Tree::ContentDidAppear() {
    UIContent_Screen::ContentDidAppear();
    m_WhileShown.To(m_Tabs, &UIElement_Tabs::onSelectedEvent, [this](int i_Tab) {
        const std::vector<int> tiers = TiersWithTree();
        if (i_Tab < int(tiers.size())) Choose(tiers[size_t(i_Tab)], "");
        // The mode stays as it was, but the list has to be filled for the new tier and starts at
        // its top again.
        ShowList(m_bList);
        Refresh();
        m_OnTierSelectedEvent.Raise();
    });
    m_WhileShown.To(m_ListButton, &ZoNGUIButtonHandle::onClickEvent, [this] { ShowList(!m_bList); });
    m_WhileShown.To(m_DailyBattles, &UIElement_SkillTree_DailyBattles::onClaimRewardsSelectedEvent,
                    [this](int32_t i_Step) { m_OnClaimEvent.Raise(i_Step); });
    m_WhileShown.To(m_DailyBattles, &UIElement_SkillTree_DailyBattles::onBonusSelectedEvent,
                    [this](int32_t i_Step) { m_OnBonusEvent.Raise(i_Step); });
    if (m_Panel) Listen(*m_Panel);
}
// The handlers read the id from the widget at the time of the click, so a row or the panel may
// show another skill later and still report the right one.
void UIContent_SkillTree_Tree::Listen(UIElement_Drawable& i_Widget) {
    Hear(&UIElement_Drawable::onUnlockEvent, i_Widget, this, &UIContent_SkillTree_Tree::OnUnlock);
    Hear(&UIElement_Drawable::onDrawEvent, i_Widget, this, &UIContent_SkillTree_Tree::OnDraw);
}

void UIContent_SkillTree_Tree::ContentWillDisappear() {
    UIContent_Screen::ContentWillDisappear();
    // The hold is given back here too, in case the screen leaves while the sparks still play.
    m_Flourish = {};
}
void UIContent_SkillTree_Tree::OnUpdate() {
    UIContent_Screen::OnUpdate();
    // This stands before the test for visibility, so the hold ends with the sparks even when the
    // screen is on its way out.
    if (m_Flourish && !(m_Sparks && m_Sparks->IsPlaying())) m_Flourish = {};
    if (currentTargetState() != TargetState::Visible) return;
    // While the wheel of the panel turns the refresh waits. The seen version stays old meanwhile,
    // so it is made up for as soon as the wheel stands.
    if (m_SeenVersion != DataVersion::Now() && !(m_Panel && m_Panel->IsTurning())) Refresh();
    if (m_Tree && (m_Tree->width() != m_SeenWidth || m_Tree->height() != m_SeenHeight)) PlaceTree();
}
void UIContent_SkillTree_Tree::Refresh() {
    // Noted before the drawing starts, so a change that comes during it leads to another refresh.
    m_SeenVersion = DataVersion::Now();
    ShowTabs();
    UIBinder::Bind(m_Tokens, std::to_string(SkillTokensUtility::GetAmount(m_Tier)));
    if (m_DailyBattles) m_DailyBattles->Refresh();
    PlaceTree();
    ShowPanel();
    // m_Listed is not collected anew here: a skill that has just reached its best keeps its row
    // until the list is next filled.
    if (m_bList && m_List) m_List->Refresh();
}

void UIContent_SkillTree_Tree::ShowTabs() {
    const std::vector<int> tiers = TiersWithTree();
    if (!m_Tabs || m_TierTabs.empty()) return;
    if (Provide(m_TierTabs, tiers.size())) m_Tabs->Connect();
    constexpr int c_Widest = 170, c_Gap = 8;
    const auto* row = m_Tabs->GetComponent<Box>();
    // The tabs share the row, each giving up the gap. At a width of 800, five tiers get 800 / 5 -
    // 8 = 152 each; four would get 192 and are held at 170.
    const int room = row && !tiers.empty() ? int(row->size().x) / int(tiers.size()) - c_Gap : c_Widest;
    for (size_t i = 0; i < m_TierTabs.size(); ++i) {
        UIBinder::BindActive(m_TierTabs[i], i < tiers.size());
        // Tabs left over are hidden, not removed, and serve again when more tiers open.
        if (i >= tiers.size()) continue;
        if (auto* tab = m_TierTabs[i]->GetComponent<Visual>()) tab->SetWidth(std::min(c_Widest, room));
        m_TierTabs[i]->Show(tiers[i]);
        if (tiers[i] == m_Tier) m_Tabs->Select(int(i));
    }
    // Only now are the widths and the visible tabs settled, which the table needs to set them side
    // by side.
    if (auto* table = m_Tabs->GetComponent<FlowTable>()) table->Reposition();
}

void UIContent_SkillTree_Tree::PlaceTree() {
    const auto tree = SkillTreeUtility::GetTree(m_Tier);
    if (!tree || !m_Tree || !m_Pattern) return;
    const SkillLayout layout = LayOut(*tree);
    // OnUpdate compares with these sizes; without them it would place the tree in each frame.
    m_SeenWidth = m_Tree->width();
    m_SeenHeight = m_Tree->height();
    // A small tree keeps together: cells never drift apart to fill the page.
    constexpr float c_Widest = 250, c_Highest = 220;
    // At a width of 1000, five columns are 200 apart; three would be 333 apart and are held at
    // 250.
    const float across = std::min(float(m_SeenWidth) / float(layout.columns), c_Widest),
                down = std::min(float(m_SeenHeight) / float(layout.rows), c_Highest);
    // The middle of the grid lies at the origin. With three columns 200 apart they stand at -200,
    // 0 and 200. Height grows upwards, so the row is subtracted and row 0 is on top.
    auto place = [&](const SkillLayout::Cell& i_Cell) {
        return Vector2((float(i_Cell.column) - float(layout.columns - 1) / 2) * across,
                       (float(layout.rows - 1) / 2 - float(i_Cell.row)) * down);
    };
    // The pattern is only there to be copied and is never shown itself.
    UIBinder::BindActive(m_Pattern, false);
    // Nodes are only added and then used again for other tiers, so each one is subscribed to once.
    // That is why the handler asks the node for its present skill instead of keeping an id.
    while (m_Nodes.size() < tree->nodes.size()) {
        auto* made =
            CopyBelow(m_Pattern->object(), m_Pattern->transform().parent())->GetComponent<UIElement_SkillTree_Node>();
        m_Nodes.emplace_back(made);
        made->onSelectedEvent().Subscribe(this, [this](UIElement_SkillTree_Node& i_Node) {
            m_SkillId = i_Node.skillId();
            Refresh();
        });
    }
    for (size_t i = 0; i < m_Nodes.size(); ++i) {
        UIBinder::BindActive(m_Nodes[i], i < tree->nodes.size());
        if (i >= tree->nodes.size()) continue;
        const Vector2 at = place(layout.cells[i]);
        m_Nodes[i]->transform().SetLocalPosition({at.x, at.y, 0});
        m_Nodes[i]->Show(m_Tier, tree->nodes[i].id);
        m_Nodes[i]->SetChosen(tree->nodes[i].id == m_SkillId);
    }
    // The flag of a line depends on the skill where it starts: it is set once that one is
    // unlocked, whether or not the next one is.
    std::vector<UIElement_SkillTree_Lines::Line> lines;
    for (const SkillLayout::Line& line : layout.lines)
        lines.push_back({place(layout.cells[size_t(line.from)]), place(layout.cells[size_t(line.to)]),
                         SkillTreeUtility::GetUnlockedSkill(m_Tier, tree->nodes[size_t(line.from)].id) != nullptr});
    if (m_Lines) m_Lines->SetLines(std::move(lines), across);
}
void UIContent_SkillTree_Tree::ShowPanel() {
    if (m_Panel) m_Panel->SetData(Drawables::OfSkill(m_Tier, m_SkillId));
}

void UIContent_SkillTree_Tree::ShowList(bool i_bList) {
    m_bList = i_bList;
    UIBinder::BindActive(m_Tree, !i_bList);
    UIBinder::BindActive(m_Panel, !i_bList);
    UIBinder::BindActive(m_DailyBattles, !i_bList);
    UIBinder::BindActive(m_List, i_bList);
    UIBinder::Bind(m_ListLabel, QLocalization::Get(i_bList ? "skill_tree_show_tree" : "skill_tree_show_list"));
    // Needed in both modes: with the tree shown it empties m_Listed and hides the note for an
    // empty list.
    FillList();
    if (m_List) m_List->Show(0);
}
// Takes only skills with the status Unlocked, in the order of the tree. Those still to be unlocked
// are not among them.
void UIContent_SkillTree_Tree::FillList() {
    m_Listed.clear();
    const auto tree = SkillTreeUtility::GetTree(m_Tier);
    for (size_t i = 0; m_bList && tree && i < tree->nodes.size(); ++i)
        if (SkillTreeUtility::GetSkillStatus(m_Tier, *tree, tree->nodes[i]) == SkillStatus::Unlocked)
            m_Listed.push_back(tree->nodes[i].id);
    UIBinder::BindActive(m_ListEmpty, m_bList && m_Listed.empty());
    if (m_bList && m_List)
        m_List->Fill<UIElement_Drawable>(int(m_Listed.size()), [this](UIElement_Drawable& row, int i) {
            row.SetData(Drawables::OfSkill(m_Tier, m_Listed[size_t(i)]));
            Listen(row);
        });
}

void UIContent_SkillTree_Tree::ShowUnlocked(int i_Tier, const std::string& i_SkillId) {
    if (i_Tier != m_Tier) return;
    for (const auto& node : m_Nodes)
        if (node->skillId() == i_SkillId && m_Sparks) {
            // A local position is copied, so the sparks land on the node only if both are placed
            // within the same frame.
            m_Sparks->transform().SetLocalPosition(node->transform().localPosition());
            m_Sparks->Play();
            // Input stays locked until OnUpdate sees that the sparks have ended.
            m_Flourish = UIGameUtility::KeepLockInteraction();
        }
}
// In the list each row is a candidate, otherwise only the panel, which may be missing; hence the
// test for null in the loop.
UIElement_Drawable* UIContent_SkillTree_Tree::Find(const std::string& i_SkillId) const {
    const auto widgets = m_bList && m_List ? m_List->GetComponentsInChildren<UIElement_Drawable>(false)
                                           : std::vector<UIElement_Drawable*>{m_Panel.get()};
    for (UIElement_Drawable* widget : widgets)
        if (widget && widget->data().id == i_SkillId) return widget;
    return nullptr;
}
void UIContent_SkillTree_Tree::ShowDraw(int i_Tier, const std::string& i_SkillId, const std::vector<float>& i_Values,
                                        const Price& i_Kept) {
    // A draw for another tier, or for a skill without a widget, still tells the player what was
    // kept.
    UIElement_Drawable* widget = i_Tier == m_Tier ? Find(i_SkillId) : nullptr;
    if (!widget) return UIElement_Drawable::TellWhatWasKept(i_Kept); // no wheel turns for it
    widget->ShowDraw(i_Values, i_Kept);
    // Who draws on while the wheel turns begins with that.
    widget->SetData(Drawables::OfSkill(i_Tier, i_SkillId));
}

} // namespace game

template struct engine::Class<game::UIElement_SkillTree_Tier>;
template struct engine::Class<game::UIContent_SkillTree_Tree>;
