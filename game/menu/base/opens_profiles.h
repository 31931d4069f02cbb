// A click on somebody's name opens his page, wherever he is listed: in tables, in squadrons, after a match. Who lists people need not
// know how a page is opened; who has pages registers that:
//
//   static const OpensProfiles s_Profiles({.open = &ProfileUtility::ShowOtherPlayerProfileIfAvailable, ...});
//
//   OpensProfiles::Of(entry.player, ProfileSource::Leaderboard_League, row);
#pragma once

#include "engine/objects/component.h"
#include "engine/text/enum.h"
#include "game/records/player_info.h"

namespace game {

// Where a page was opened.
enum class ProfileSource : int32_t {
    None,
    Squadron_Mine,
    Squadron_Other,
    Leaderboard_League,
    Leaderboard_AllLeagues,
    Leaderboard_Aircrafts,
    Leaderboard_MilestoneEvent,
    Leaderboard_SquadronWar,
    Scoreboard,
};
ENUM_NAMES(ProfileSource)

struct ProfileOpener {
    // The row is where a word about a closed page stands.
    void (*open)(const PlayerInfo& i_Player, ProfileSource i_Source, Component* i_Row) = nullptr;
    bool (*bHasPage)(const std::string& i_PlayerId) = nullptr; // for rows that know nothing but an id
};
class OpensProfiles {
public:
    using Options = ProfileOpener;
    explicit OpensProfiles(Options i_Options) { s_Options = i_Options; }
    ~OpensProfiles() { s_Options = {}; }
    static void Of(const PlayerInfo& i_Player, ProfileSource i_Source, Component* i_Row) {
        if (s_Options.open) s_Options.open(i_Player, i_Source, i_Row);
    }
    static bool HasPage(const std::string& i_PlayerId) { return s_Options.bHasPage && s_Options.bHasPage(i_PlayerId); }

private:
    static inline Options s_Options;
};

} // namespace game
