// A film of the game: ten seconds of a staged scene, which the hints show. Who flies where, what happens when, and how the camera
// glides stands in apps/pictures/films/<name>.xml; the game itself draws it.
//
// All places of a scene count from its own middle, ahead and to the right as its heading says; all times are seconds of the film.
#pragma once

#include "apps/pictures/staged_flight.h"
#include "engine/objects/component.h"
#include "engine/text/enum.h"

namespace pictures {

// Something that happens in a film.
struct FilmDeed {
    enum class What : int32_t { Fire, Drop, Boost, Hit, Fall };
    ENUM_NAMES_FRIEND(What)
    What what = What::Fire;
    std::string who, by;
    float at = 0, until = 0; // s; the second one is for firing
    std::string part = "Engine";
    float amount = 0.4f; // of the health that a hit takes
    void Visit(engine::Fields& v);
};

// Where the camera is at a time. It glides from one view to the next.
struct FilmView {
    float time = 0;
    Vector3 offset;     // from whom it follows: right, up, ahead of him
    float across = 0.5; // 0: looks at him, 1: at the other one
    float fieldOfView = 40;
    void Visit(engine::Fields& v);
};

class FilmScene : public engine::Component {
public:
    struct Actor {
        std::string name, aircraft, skin, team = "west";
        bool bVapour = true; // at the tips of its wings, in turns
        void Visit(engine::Fields& v);
    };
    struct Thing { // a ship or a house, which stands on land or water
        std::string name, unit, team = "east";
        Vector3 place;
        float heading = 0, speed = 0; // m/s
        void Visit(engine::Fields& v);
    };
    std::string land = "malta-small", sky; // the condition, as in "day"
    Vector3 middle;                        // on the map
    float heading = 0;
    float seconds = 10;
    std::vector<Actor> actors;
    std::vector<StagedFlight> flights; // one for each aircraft
    std::vector<Thing> things;
    std::vector<FilmDeed> deeds;
    std::string follows,
        seen; // whom the camera goes with (nobody: it stands in the scene), and the other one it looks at
    std::vector<FilmView> views;
    void Visit(engine::Fields& v) override;
};

} // namespace pictures
