// Conduct tells what the aircraft of one side do with their time, who shoots them down, and where they hit something:
// to see those who fly about for nothing, never meet anybody, or end in the same slope again and again.
#pragma once

#include "game/match/ai/tasks/aircraft_action.h"

#include <array>

namespace game {
class Aircraft;
struct EntityDamagedEventParams;
struct EntityHealthDamageSource;
} // namespace game

// What was counted. It is plain bytes, since it comes from another process.
struct Conduct {
    static constexpr int c_Orders = int(game::AircraftAction::Defend) + 1, c_Places = 6;
    struct Place { // m
        float x = 0, height = 0, z = 0;
        int order = 0;
    };
    int samples = 0;                           // one a second for each aircraft in the air
    std::array<int, c_Orders> orders{};        // of them, by what its team wants
    int fighting = 0, firing = 0, lonely = 0;  // an enemy aircraft is near; its guns shoot; there is nobody within 3 km
    int byAircraft = 0, byUnits = 0;           // how many were shot down
    int crashed = 0, strayed = 0;              // into something; beyond the border
    std::array<Place, c_Places> crashPlaces{}; // of the first ones

    void Look(const game::Aircraft& i_Aircraft);
    void Lose(const game::Aircraft& i_Aircraft, const game::EntityHealthDamageSource& i_By,
              const game::EntityDamagedEventParams& i_Hit);
    void Add(const Conduct& i_Other);
    void Print(const char* i_Who, int i_Matches) const;
};
