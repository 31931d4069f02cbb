// The battles of a day that bring skill tokens: they are counted with each match that is paid, and begin anew in the morning.
#include "game/meta/match/skill_battles.h"
#include "backend/activities/activity_kinds.h"
#include "backend/rewards/draw.h"
#include "backend/tasks/tasks.h"
#include "game/economy/hangar/skill_trees.h"

namespace backend {

using namespace game;

static const TaskBook s_SkillBattles("skill_battles", [](const Deeds& i_Deeds, Call& call) {
    if (!i_Deeds.bMatch || !SkillTreeUtility::IsAccessible(call.state)) return;
    GrantAndTell(SkillBattlesUtility::Renew(call.state, i_Deeds.when, call.now), call);
    PUD_SkillBattleRewards& battles = call.state.Get<PUD_SkillBattleRewards>();
    const TimeSpan day = TimeSpan::FromSeconds(call.state.Title<PTD_SkillBattleRewards>().secondsToReset);
    const bool bToday = i_Deeds.when >= battles.resetDateTime - day; // one may be paid days later
    for (const Deed& deed : i_Deeds.list)
        if (bToday && deed.word == "WinBattle" && deed.amount > 0)
            battles.Change([](SkillBattles& o_Battles) { ++o_Battles.progress; });
});

static const ActivityKind s_Morning("skill_battles", [](ActivityNews& io_News, Call& call) {
    if (!SkillTreeUtility::IsAccessible(call.state)) return;
    const PUD_SkillBattleRewards& battles = call.state.Get<PUD_SkillBattleRewards>();
    if (io_News.MayEnd(battles.resetDateTime, call))
        GrantAndTell(SkillBattlesUtility::Renew(call.state, call.now, call.now), call);
    if (battles.resetDateTime > call.now) io_News.ChangesAt(battles.resetDateTime);
});

} // namespace backend
