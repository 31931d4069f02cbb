// The questions by which a plan finds its way. All of them only read.
#pragma once

#include "game/match/team/strategy_input.h"
#include "game/titledata/match/team_plans.h"

#include <functional>

namespace game {

using StrategyCondition = std::function<bool(const StrategyTreeRuntimeInput&)>;

StrategyCondition BuildConditionRuntime(const ConditionConfig& i_Config); // none for a class that there is none of

// The keys that a condition has beside its class name, between spaces; null for a class that there is none of.
const char* NumbersOfCondition(std::string_view i_ClassName);

} // namespace game
