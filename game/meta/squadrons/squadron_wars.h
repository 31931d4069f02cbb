// Wars between squadrons. Two of them push a front from both ends; three targets lie along it, and whoever has pushed so far holds them.
// Backend and pages decide by the same rules, and both squadrons see one front: what is left for the one is right for the other.
#pragma once

#include "game/economy/player_state.h"
#include "game/titledata/events/milestone_event.h"
#include "game/titledata/squadrons/wars.h"
#include "game/userdata/events/milestone_events.h"

namespace game::SquadronWarsUtility {

enum class Result : int32_t { None, Win, Lose, Draw };
enum class Owner : int32_t { Nobody, Mine, Opponent };

// --- rules

struct Score {
    int32_t total = 0, mine = 0,
            opponent = 0; // the front is as long as all points, and never shorter than a war's least
};
Score ComputeScore(const SquadronWarProgress& i_War, const MilestoneEvent::SquadronWar& i_Rules);
Result GetResult(const SquadronWarProgress& i_War, const MilestoneEvent::SquadronWar& i_Rules);
Owner GetOwner(const SquadronWarProgress& i_War, size_t i_Target, const MilestoneEvent::SquadronWar& i_Rules);
// From my end of the front. Of two squadrons one is the first, and both agree who.
std::vector<SquadronWarProgress::Target> MakeTargets(int32_t i_Total, bool i_bFirst,
                                                     const MilestoneEvent::SquadronWar& i_Rules);

// --- of the player

bool AreEnabled();
std::shared_ptr<const PUD_MilestoneEvent> GetWar(); // of the squadron in which he is: that runs, else the last one
std::shared_ptr<const PUD_MilestoneEvent> GetRunningWar();
bool IsLadderMoving(); // the last matches of a war are paid after its end, so the ladder changes for a while
std::string GetScoreText(const PUD_MilestoneEvent& i_War);      // "486 : 368"
std::string GetNamedScoreText(const PUD_MilestoneEvent& i_War); // the same between the names of both
const MilestoneEvent::SquadronWar* GetRules(const std::string& i_WarId);
std::shared_ptr<const PTD_SquadronWarSeason> GetSeason(); // that runs now
bool IsSeasonNew();                                       // the player has not looked at its ladder yet
void MarkSeasonSeen();

std::string GetDivisionName(const std::string& i_DivisionId);
std::string GetTargetName(const std::string& i_TargetId);
std::string GetResultText(const PUD_MilestoneEvent& i_War); // "Won", once it is over

} // namespace game::SquadronWarsUtility
