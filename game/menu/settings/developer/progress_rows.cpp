// These rows give at once what otherwise takes a player weeks: his pass, his event, the chest of his squadron, what
// a tier has learnt, and the trade shop.
#include "game/common/formats.h"
#include "game/economy/hangar/skill_trees.h"
#include "game/economy/store/price_utility.h"
#include "game/menu/settings/developer/change_value_popup.h"
#include "game/menu/settings/developer/developer_screen.h"
#include "game/meta/events/battle_pass.h"
#include "game/meta/events/milestone_events.h"
#include "game/meta/store/trade_shop.h"
#include "game/player/application_context.h"
#include "game/player/squadron_local.h"
#include "game/records/squadron.h"

namespace game::ProgressRows {

// Puts rows on the "developer_player" tab that change a player's progress by passing the name of a
// debug function and a JSON object to DeveloperPages::Ask. Points of the pass and coins of the
// shop are typed as totals but sent as differences, whereas the chest and the skills take the
// typed value as it is. Where a dropdown entry stands for more than one key, its list function
// joins the ids with c_Between and the handler of the row takes them apart again, so the two must
// change together. The lists are built from the data the game holds at the moment they are asked
// for.
static constexpr const char* c_Tab = "developer_player";
using Popup = UIContent_Popup_DebugChangeValue;

// The popup asks for a total, but the function adds, so the difference is sent: with 250 held, 400
// sends 150 and 100 sends -150. The number held is copied when the popup opens, so the difference
// is counted from the number the developer saw. Typing that same number sends nothing.
static void AskForPassPoints(const std::string&) {
    constexpr int c_Most = 100000; // every few more are a chest, and all of them are drawn at once
    const int now = GamePlayFab::Get<PUD_BattlePass>()->points;
    Popup::AskForNumber(
        "Points of the pass (total)", now,
        [now](int i_Total) {
            if (i_Total != now)
                DeveloperPages::Ask("BattlePass.Debug.addPoints", Json::Object({{"pointsToAdd", i_Total - now}}));
        },
        "", {0, c_Most});
}
static const SettingsRow s_PassPoints(
    c_Tab,
    DeveloperPages::AtHome({.name = "Points of the pass",
                            .selected =
                                [] { return AppUtils::PrintAmount(GamePlayFab::Get<PUD_BattlePass>()->points); },
                            .choose = &AskForPassPoints}),
    20);

// Serves both the row that finishes a group and the one that begins it again, so groups are listed
// whatever their state. The first entry has an empty id and is only the prompt.
static std::vector<ButtonDropdownEntry> GroupsOfPass() {
    std::vector<ButtonDropdownEntry> entries{{"", "Choose", {}}};
    for (const BattlePass::TasksGroup& group : GamePlayFab::Get<PUD_BattlePass>()->tasksGroups)
        entries.push_back({group.id, {}, {}});
    return entries;
}
static const SettingsRow s_PassTasks(
    c_Tab,
    DeveloperPages::Choice(
        "Finish tasks of the pass", &GroupsOfPass,
        [](const std::string& i_Id) {
            // The id of the entry is the id of the group itself, so nothing has to be taken apart
            // here.
            DeveloperPages::Ask("BattlePass.Debug.completeTasksGroup", Json::Object({{"tasksGroupId", i_Id}}));
        }),
    21);

static const SettingsRow s_PassTasksAgain(
    c_Tab,
    DeveloperPages::Choice(
        "Begin tasks of the pass again", &GroupsOfPass,
        [](const std::string& i_Id) {
            DeveloperPages::Ask("BattlePass.Debug.resetTasksGroup", Json::Object({{"tasksGroupId", i_Id}}));
        }),
    21);
// No group is named in this call and no parameters go with it, unlike the two rows for tasks
// above.
static const SettingsRow s_PassRewards(
    c_Tab,
    DeveloperPages::AtHome({.name = "Claimed rewards of the pass",
                            .selected = [] { return std::string("Claim again"); },
                            .choose = [](const std::string&) { DeveloperPages::Ask("BattlePass.Debug.unclaimAll"); }}),
    21);

// Also stands between a group of the pass and its task. Pairs are split at the first one found, so
// the first id of a pair must not contain it, while the second may. The tasks of events are split
// at each one, so none of their three ids may contain it.
static constexpr char c_Between = '/'; // an event and its stage, a tier and its skill
// Stages of events that have ended are left out. A stage "s2" of the event "spring" becomes the id
// "spring/s2".
static std::vector<ButtonDropdownEntry> StagesOfEvents() {
    std::vector<ButtonDropdownEntry> entries{{"", "Choose", {}}};
    for (const auto& event : *GamePlayFab::Get<PUD_MilestoneEvents>())
        for (const PUD_MilestoneEvent::Stage& stage : event->stages)
            if (!event->bEnded) entries.push_back({event->id + c_Between + stage.id, {}, {}});
    return entries;
}
static const SettingsRow s_EventTasks(c_Tab,
                                      DeveloperPages::Choice("Finish tasks of an event", &StagesOfEvents,
                                                             [](const std::string& i_Id) {
                                                                 // For "spring/s2" the separator is found at 6, so
                                                                 // the event is the first 6 characters, "spring", and
                                                                 // the stage is what follows from 7 on, "s2".
                                                                 const size_t at = i_Id.find(c_Between);
                                                                 DeveloperPages::Ask(
                                                                     "MilestoneEvents.Debug.completeStage",
                                                                     Json::Object({{"eventId", i_Id.substr(0, at)},
                                                                                   {"stageId", i_Id.substr(at + 1)}}));
                                                             }),
                                      22);

// A part of one task, for what is seen before it is done.
static void AskForProgress(const char* i_Function, const std::string& i_TaskId, Json i_Where) {
    // Shared by the tasks of the pass and of events, which differ only in the function and in
    // i_Where, the keys that tell where the task belongs. The function's name is kept as a bare
    // pointer until the popup is answered, so callers must pass a literal or something else that
    // lives as long. From 1 to 1000 can be added at a time.
    Popup::AskForNumber("Progress to add", 1,
                        [i_Function, i_TaskId, i_Where](int i_Amount) {
                            // The lambda is not mutable, so its captured i_Where is const and the
                            // two further keys are set on an object of its own.
                            Json parameters = i_Where;
                            parameters.Set("taskId", i_TaskId);
                            parameters.Set("progressToApply", i_Amount);
                            DeveloperPages::Ask(i_Function, parameters);
                        },
                        "", {1, 1000});
}
// The player's data holds how far a task has come, and BattlePassUtility::GetTask gives the
// definition that can judge whether this completes it. A task without a definition is left out, as
// is one already completed. The null test has to stay in front of IsCompleted.
static std::vector<ButtonDropdownEntry> OpenTasksOfPass() {
    std::vector<ButtonDropdownEntry> entries{{"", "Choose", {}}};
    for (const BattlePass::TasksGroup& group : GamePlayFab::Get<PUD_BattlePass>()->tasksGroups)
        for (const BattlePass::Task& own : group.tasks)
            if (const auto* known = BattlePassUtility::GetTask(group.id, own.task.id);
                known && !known->task.IsCompleted(own.task))
                entries.push_back({group.id + c_Between + own.task.id, {}, {}});
    return entries;
}
static const SettingsRow s_PassTask(c_Tab,
                                    DeveloperPages::Choice("Advance a task of the pass", &OpenTasksOfPass,
                                                           [](const std::string& i_Id) {
                                                               // With "g1/t3" the task "t3" goes in as the id and
                                                               // "g1" as the place, so the call carries
                                                               // tasksGroupId, taskId and progressToApply.
                                                               const size_t at = i_Id.find(c_Between);
                                                               AskForProgress(
                                                                   "BattlePass.Debug.progressTask", i_Id.substr(at + 1),
                                                                   Json::Object(
                                                                       {{"tasksGroupId", i_Id.substr(0, at)}}));
                                                           }),
                                    21);

// Three ids are needed here, such as "spring/s2/t5", because a task is found through its event and
// its stage. The separator is handed over as a pointer with length 1, since a single char has no
// zero behind it. Completed tasks stay in this list, unlike in that of the pass.
static std::vector<ButtonDropdownEntry> TasksOfEvents() {
    std::vector<ButtonDropdownEntry> entries{{"", "Choose", {}}};
    for (const auto& event : *GamePlayFab::Get<PUD_MilestoneEvents>())
        for (const PUD_MilestoneEvent::Stage& stage : event->stages)
            for (const PlayerTaskState& task : stage.tasks)
                if (!event->bEnded) entries.push_back({Join({event->id, stage.id, task.id}, {&c_Between, 1}), {}, {}});
    return entries;
}
static const SettingsRow s_EventTask(c_Tab,
                                     DeveloperPages::Choice("Advance a task of an event", &TasksOfEvents,
                                                            [](const std::string& i_Id) {
                                                                const auto ids = Split(i_Id, c_Between, true);
                                                                // The empty id of the prompt does not yield three
                                                                // parts and ends here, before ids[2] is read.
                                                                if (ids.size() != 3) return;
                                                                AskForProgress("MilestoneEvents.Debug.progressTask",
                                                                               ids[2],
                                                                               Json::Object({{"eventId", ids[0]},
                                                                                             {"stageId", ids[1]}}));
                                                            }),
                                     22);

// Both chest functions answer with the whole squadron, which replaces the local one so that the
// change shows without another login. An answer that does not parse into a valid squadron leaves
// the local one as it was.
static void ShowSquadron(const Json& i_Result) {
    SquadronInfo squadron;
    squadron.Parse(i_Result["FullSquadronInfo"]);
    if (squadron.IsValid()) ApplicationContext::userMain()->squadron().UpdateInfo(squadron);
}
static bool HasSquadron() {
    return ApplicationContext::userMain()->squadron().IsInSquadron();
}
// The typed total is sent unchanged, with no difference worked out. The 1000 is just a proposal
// and not what the player has now.
static void AskForChest(const std::string&) {
    Popup::AskForNumber(
        "Own points in the squadron's chest (total)", 1000,
        [](int i_Total) {
            DeveloperPages::Ask("DebugSetCurrentSquadronChestContributedPoints", Json::Object({{"points", i_Total}}),
                                &ShowSquadron);
        },
        "A chest is filled at weekends");
}
static void EmptyChest(const std::string&) {
    DeveloperPages::Ask("DebugForceSquadronChestInitialization", Json::Object(), &ShowSquadron);
}
// Both chest rows get their text and their isOpen from the same HasSquadron, so a row that is not
// open also says why.
static constexpr Setting ChestRow(const char* i_Name, void (*i_Choose)(const std::string&)) {
    return {.name = i_Name,
            .selected = [] { return std::string(HasSquadron() ? "Change" : "In no squadron"); },
            .choose = i_Choose,
            .isOpen = &HasSquadron};
}
static const SettingsRow s_Chest(c_Tab, DeveloperPages::AtHome(ChestRow("Chest of the squadron", &AskForChest)), 23),
    s_EmptyChest(c_Tab, DeveloperPages::AtHome(ChestRow("Empty the squadron's chest", &EmptyChest)), 23);

// The loop ends at the first tier without a tree, so tiers must follow each other from 0 without a
// gap: with trees for 0, 1 and 2 it stops at 3. The tier is written in front of the skill, as in
// "2/armor", because the skill is looked up within the tree of its tier.
static std::vector<ButtonDropdownEntry> AllSkills() {
    std::vector<ButtonDropdownEntry> entries{{"", "Choose", {}}};
    for (int tier = 0; const auto tree = SkillTreeUtility::GetTree(tier); ++tier)
        for (const PTD_SkillTree::Node& skill : tree->nodes)
            entries.push_back({std::to_string(tier) + c_Between + skill.id, {}, {}});
    return entries;
}
// Undoes what AllSkills joined: "2/armor" gives the tier 2 and the node "armor" in its tree. If
// there is no such tree or node, no popup opens.
static void AskForSkill(const std::string& i_Id) {
    const size_t at = i_Id.find(c_Between);
    int32_t tier = 0;
    ReadNumber(i_Id.substr(0, at), tier);
    const auto tree = SkillTreeUtility::GetTree(tier);
    const PTD_SkillTree::Node* skill = tree ? tree->GetNodeById(i_Id.substr(at + 1)) : nullptr;
    if (!skill) return;
    // The highest value is proposed, and the bounds appear in the hint. The lambda takes a copy of
    // the id rather than the node pointer, because it runs after this function and its hold on the
    // tree have ended.
    Popup::AskForFigure(
        skill->id, skill->maxValue,
        [tier, id = skill->id](float i_Value) {
            DeveloperPages::Ask("SkillTrees.Debug.debugSetSkill",
                                Json::Object({{"tier", tier}, {"skill", id}, {"targetAbsValue", i_Value}}));
        },
        Format("From {0} to {1}", skill->minValue, skill->maxValue));
}
static const SettingsRow s_Skill(c_Tab, DeveloperPages::Choice("One skill", &AllSkills, &AskForSkill), 24);

// Apart from "coins", each id that is not empty is itself the name of the function to call. A new
// entry needs no code in ChangeShop as long as its function wants nothing but the eventId.
static std::vector<ButtonDropdownEntry> ThingsOfShop() {
    if (!TradeShopUtility::GetCurrent()) return {{"", "Closed", {}}};
    return {{"", "Choose", {}},
            {"coins", "Coins", {}},
            {"TradeShop.Debug.clearRewardsHistory", "Forget opened chests", {}},
            {"TradeShop.Debug.clearBattleHistory", "Forget coins from battles", {}}};
}
static void ChangeShop(const std::string& i_What) {
    const auto shop = TradeShopUtility::GetCurrent();
    // The shop is looked up again, as it may have closed since the list was built.
    if (!shop) return;
    if (i_What != "coins") return DeveloperPages::Ask(i_What.c_str(), Json::Object({{"eventId", shop->event->id}}));
    const Currency currency = Currency::OfItsOwn(shop->event->customCurrencyId);
    const int now = PriceUtility::Held(currency);
    // As with the points of the pass, a total is typed and a difference sent: with 50 held, 30
    // sends -20, and 50 sends nothing.
    Popup::AskForNumber("Coins of the trade shop (total)", now, [now, id = currency.rewardId()](int i_Total) {
        if (i_Total != now)
            DeveloperPages::Ask("Currencies.Debug.add", Json::Object({{"currencyId", id}, {"amount", i_Total - now}}));
    });
}
static const SettingsRow s_Shop(c_Tab, DeveloperPages::Choice("Trade shop", &ThingsOfShop, &ChangeShop), 25);

} // namespace game::ProgressRows
