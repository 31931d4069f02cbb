// These small documents are about the rest of a match: what two of the consumables change, what the scoreboard shows,
// and who is asked how he wants to steer.
#pragma once

#include "game/records/consumables.h"
#include "game/titledata/hangar/equipment.h"
#include "game/titledata/match/modifiers.h"

namespace game {

// Shield and turbo say like dexterity which modifiers they give the aircraft.
struct PTD_ShieldConfig final : TitleSettings<DexterityConfig> {
    static constexpr const char* c_Key = "ShieldConfig";
};
struct PTD_TurboConfig final : TitleSettings<DexterityConfig> {
    static constexpr const char* c_Key = "TurboConfig";
};

// What a kind changes on an aircraft. Emergency power and the evasive roll are the aircraft's own: none.
std::vector<std::shared_ptr<const PTD_Modifier>> ModifiersOf(ConsumableType i_Type);

struct ScoreboardConfig {
    static constexpr bool c_bFirstOfArray = true;
    bool bShowConsumables = false; // in a larger table
    void Visit(Fields& v);
};
struct PTD_ScoreboardConfig final : TitleSettings<ScoreboardConfig> {
    static constexpr const char* c_Key = "ScoreboardConfig";
};

// Who is asked before a match how he wants to steer.
struct InputModeSelection {
    static constexpr bool c_bFirstOfArray = true;
    int32_t maxUserLevel = 0;  // to players up to this level
    float damageThreshold = 0; // who did less had trouble
    int32_t maxViews = 0;      // 0: any number of times
    void Visit(Fields& v);
};
struct PTD_InputModeSelection final : TitleSettings<InputModeSelection> {
    static constexpr const char* c_Key = "InputModeSelection";
};

} // namespace game
