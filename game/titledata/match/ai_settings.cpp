/*
 * Ties the stored keys of the AI settings to their fields. Most groups lie directly under the
 * root, but evade is reached through agent and actions, for which two small wrappers stand in
 * without being part of AISettings.
 */
#include "game/titledata/match/ai_settings.h"

namespace game {

namespace {
struct Agent { // the document keeps the pilots' settings two levels deeper than the others
    // A reference, so that what is read through the wrappers lands in the settings themselves and
    // stays when the wrappers are gone.
    AISettings::Skill& evade;
    void Visit(Fields& v) {
        Actions actions{evade};
        v("actions", actions);
    }
    struct Actions {
        AISettings::Skill& evade;
        void Visit(Fields& v) { v("evade", evade); }
    };
};
} // namespace

void AISettings::Skill::Visit(Fields& v) {
    v("humanSkillFactor", humanSkillFactor);
    v("aiSkillFactor", aiSkillFactor);
}
void AISettings::Strategy::Visit(Fields& v) {
    v("opponentAircraftsSortDpsTime", opponentAircraftsSortDpsTime);
    v("computeMissionWaitingTime", computeMissionWaitingTime);
}
void AISettings::DestroyAircraftExecutor::Visit(Fields& v) {
    v("groupDetectionTime", groupDetectionTime);
    v("groupRadius", groupRadius);
    v("separationTime", separationTime);
    v("separationTargetReachThreshold", separationTargetReachThreshold);
    v("separationTargetOffset", separationTargetOffset);
}
void AISettings::Common::Visit(Fields& v) {
    v("overrideAircraftSelectionProbability", overrideAircraftSelectionProbability);
}
void AISettings::Visit(Fields& v) {
    // Exists just for this visit; the path to the skill is agent, actions, evade.
    Agent agent{evade};
    v("agent", agent);
    v("strategy", strategy);
    v("destroyAircraftExecutor", destroyAircraftExecutor);
    v("common", common);
}

} // namespace game
