// Rules of all matches, whatever their mode and map.
#pragma once

#include "game/titledata/entry.h"

#include <limits>

namespace game {

struct GameplaySettings {
    int32_t offlineFixedTeamSize = 0, onlineFixedTeamSize = 0; // where the mode says nothing
    float maxDistanceFromCombatXZ = std::numeric_limits<float>::max(),
          maxDistanceFromCombatY = std::numeric_limits<float>::max();
    float ui_TargetLockedMinWorldDistance = 0, ui_TargetLockedMaxWorldDistance = 0;
    float ui_TargetLockedThresholdAtMinDistance = 0, ui_TargetLockedThresholdAtMaxDistance = 0;
    bool ui_AircraftsHealthBarsVisible = false;
    float gunMinimumFireTime = 0; // s
    void Visit(Fields& v);
};
struct PTD_GameplaySettings final : TitleSettings<GameplaySettings> {
    static constexpr const char* c_Key = "GameplaySettings";
};

} // namespace game
