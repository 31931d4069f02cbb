// Options are what the program was asked to do.
#pragma once

#include "engine/text/date_time.h"
#include "game/common/geo_map.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

struct Options {
    enum class Doing {
        Host,
        Ask,
        Chat,
        CloseChat,
        Letter,
        Refund,
        TakePaint,
        Reports
    }; // all but the first have a switch of that name
    Doing doing = Doing::Host;
    int port = 0, firstMatchPort = 0, matches = 0;
    std::vector<std::string> addresses;      // numeric, as players see this machine
    std::string bundles;                     // content that their game lacks
    std::optional<game::GeoMapCoord> at;     // where this machine stands
    std::string host, place;                 // whose matches it leads, and how he calls it; empty: it is a host itself
    std::function<engine::DateTime()> clock; // none: it is today
    std::vector<std::string> question;       // for a host that runs; or the words of a talk

    // None: something was wrong, and the log says what.
    static std::optional<Options> Read(int i_Count, char** i_Words);
};
