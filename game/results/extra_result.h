// ExtraResult rides on each answer, with what the call changed: the player's balances and documents, rewards that wait
// to be shown. The execution layer hands it over, once for every answer, before whoever asked hears of it. Each feature
// takes the part that it knows, by one line in its own source:
//
//   static const ExtraResultPart s_BattlePass("BattlePass", [](const Json& i_Part) { ...->Parse(i_Part); });
//
// A part is handed over when it has the shape that the list in extra_result.cpp gives for it, in the order of that list.
#pragma once

#include "game/results/cloudscript_result.h"

namespace game {

class ExtraResultPart {
public:
    using Take = void (*)(const Json& i_Part);
    ExtraResultPart(const char* i_Key, Take i_Take);
};

namespace ExtraResult {

// The context names the caller in the log.
void Apply(const Json& i_Block, const std::string& i_Context = "");

// Do leaderboards and squadrons work? What the answer does not mention does.
bool AreOnlineServicesAvailable(const CloudScriptResult& i_Result);

void CombineTo(Json& io_Block, const Json& i_Other); // see CloudScriptResult::CombineTo

} // namespace ExtraResult

} // namespace game
