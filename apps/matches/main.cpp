// Bots fight each other without a window, many times faster than real time, and the outcome is printed: to tune pilots and
// aircraft, and to see that they got no worse. Or one aircraft shoots at what stands on the ground.
//
//   ./build/matches --duel                          one line: Fulmars and I-16s, five against five
//   ./build/matches --duel --aircraft p51d --against yak3 mosfb6 --matches 300    who wins
//   ./build/matches --duel --tournament --aircraft p51d yak3 mosfb6 --matches 40  all against each other
//   ./build/matches --duel --table                  one for each of six skills
//   ./build/matches --raid --aircraft ju87d1 b25c   each against targets on the ground
//   ./build/matches --duel --skill 0.5 0.6 --matches 20 --aircraft bf109f4 --map malta-small
//   ./build/matches --mode gm_koth --map gibraltar:sunset    over one land, in one kind of weather
//   ./build/matches --duel --tree --matches 500     what a finished skill tree is worth
//   ./build/matches --duel --upgrades engine        or an engine of the best level
//   ./build/matches --mode gm_koth --count 40       whole matches, and what players would feel of them
//   ./build/matches --mode gm_totaldefense --level 5     as players of that level find it
//   ./build/matches --mode                          one of each mode: an error when one does not end
//   ./build/matches --players --level 12 --count 8  what a clumsy, an average and a good player get out of each mode
//   ./build/matches --players clumsy --level 1      the first battle of all
//   ./build/matches --players chaser --level 1 --defeats 2   the third one of somebody who has not won yet
#include "apps/matches/duel.h"
#include "apps/matches/mode_matches.h"
#include "apps/matches/player_matches.h"
#include "apps/matches/strafe.h"

#include "engine/text/log.h"

#include <cstdio>
#include <cstring>

int main(int argc, char** argv) {
    DuelSettings settings;
    bool bDuel = false;
    bool bTable = false;
    bool bTournament = false;
    bool bModes = false;
    ModeMatchesSettings modes;
    bool bPlayers = false;
    PlayerMatchesSettings players;
    StrafeSettings strafe;
    bool bStrafe = false;
    bool bRaid = false;
    for (int i = 1; i < argc; ++i) {
        auto is = [&](const char* i_Option) { return !std::strcmp(argv[i], i_Option); };
        auto hasValue = [&] { return i + 1 < argc && argv[i + 1][0] != '-'; };
        auto pair = [&](float(&o_Values)[2]) { // one for both sides, or one for each
            if (hasValue()) o_Values[0] = o_Values[1] = float(std::atof(argv[++i]));
            if (hasValue()) o_Values[1] = float(std::atof(argv[++i]));
        };
        if (is("--duel"))
            bDuel = true;
        else if (is("--mode")) {
            bModes = true;
            while (hasValue()) players.modes.push_back(modes.mode = argv[++i]);
        } else if (is("--players")) {
            bPlayers = true;
            while (hasValue()) players.players.push_back(argv[++i]);
        } else if (is("--count") && hasValue())
            modes.count = players.count = std::max(std::atoi(argv[++i]), 1);
        else if (is("--seed") && hasValue())
            modes.seed = players.seed = std::atoi(argv[++i]);
        else if (is("--level") && hasValue())
            modes.level = players.level = std::atoi(argv[++i]);
        else if (is("--defeats") && hasValue())
            players.defeats = std::atoi(argv[++i]);
        else if (is("--processes") && hasValue())
            modes.processes = players.processes = std::atoi(argv[++i]);
        else if (is("--strafe")) {
            bStrafe = true;
            if (hasValue()) strafe.height = float(std::atof(argv[++i]));
        } else if (is("--held"))
            strafe.bHeld = true;
        else if (is("--table"))
            bTable = true;
        else if (is("--tournament"))
            bTournament = true;
        else if (is("--raid"))
            bDuel = bRaid = true;
        else if (is("--tree") || is("--traits") || is("--upgrades")) {
            settings.learned = argv[i] + 2;
            if (hasValue()) settings.learned = argv[++i];
        } else if (is("--skill")) {
            pair(settings.skill);
            std::copy(settings.skill, settings.skill + 2, modes.skill);
        } else if (is("--performance"))
            pair(settings.performance);
        else if (is("--matches") && hasValue())
            settings.matches = std::atoi(argv[++i]);
        else if (is("--seconds") && hasValue())
            settings.seconds = float(std::atof(argv[++i]));
        else if (is("--map") && hasValue())
            settings.map = modes.map = players.map = argv[++i];
        else if (is("--aircraft")) {
            for (settings.aircraft.clear(); hasValue();) settings.aircraft.push_back(argv[++i]);
            modes.aircraft = settings.aircraft;
        } else if (is("--against")) {
            while (hasValue()) settings.against.push_back(argv[++i]);
        } else {
            bDuel = false;
            break;
        }
    }
    if (bPlayers) return RunPlayerMatches(players) ? 0 : 1;
    if (bModes) return RunModeMatches(modes) ? 0 : 1;
    if (bStrafe && !settings.aircraft.empty()) {
        engine::LogCapture silence;
        strafe.map = settings.map;
        strafe.aircraft = settings.aircraft.front();
        Strafe(strafe);
        return 0;
    }
    if (!bDuel || settings.aircraft.empty()) {
        std::puts(
            "matches --duel | --raid [--table | --tournament] [--matches N] [--skill A [B]] [--performance A [B]] "
            "[--seconds S]\n"
            "        [--aircraft ID...] [--against ID...] [--map NAME] [--tree [SKILL] | --traits | --upgrades "
            "[PART]]\n"
            "matches --mode [MODE] [--count N] [--processes N] [--seed N] [--skill A [B]] [--aircraft ID...]\n"
            "        [--level N] [--map LAND[:WEATHER]]\n"
            "matches --players [off] [chaser] [clumsy] [average] [good] [--mode MODE...] [--level N] "
            "[--defeats N]\n"
            "        [--count N] [--processes N] [--seed N] [--map LAND[:WEATHER]]\n"
            "matches --strafe [HEIGHT] [--held] [--aircraft ID] [--map NAME]");
        return 2;
    }
    engine::LogCapture silence;
    Duels duels(settings);
    if (bRaid) {
        duels.PrintRaids();
        return 0;
    }
    if (bTournament) {
        duels.PrintTournament();
        return 0;
    }
    if (!settings.against.empty()) {
        duels.PrintRivals();
        return 0;
    }
    if (!bTable) {
        duels.Print(duels.Run());
        return 0;
    }
    for (float good : {0.2f, 0.35f, 0.5f, 0.65f, 0.8f, 1.f}) {
        for (int side = 0; side < 2; ++side) duels.settings.skill[side] = duels.settings.performance[side] = good;
        duels.Print(duels.Run());
        std::printf("   one who only flies about lives %.0f s\n", duels.RunChase());
        std::fflush(stdout);
    }
}
