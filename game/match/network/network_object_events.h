// The events of networked objects, one byte each, and who may fire which. The server asks CanClientFire before it does
// or passes on anything.
#pragma once

#include "engine/json/boxed.h"
#include "engine/text/enum.h"
#include "game/common/namespace.h"

namespace game {

enum class NetworkObjectEventRight : uint8_t {
    Master,  // what is decided is announced by who decides
    Owner,   // a player tells of the own aircraft, which everybody may hear
    Request, // a player asks for something for the own aircraft: only the deciding side hears it
    Player,  // an admitted player asks the game mode, for itself
};

// Name, number, who may fire it besides the deciding side.
#define NETWORK_OBJECT_EVENTS(X)                        \
    X(GUN_SOCKET_SET_OPERATING_FLAG, 0, Master)         \
    X(MACHINE_GUN_REQUEST_START_FIRE, 1, Request)       \
    X(MACHINE_GUN_REQUEST_STOP_FIRE, 2, Request)        \
    X(MACHINE_GUN_START_FIRE, 3, Master)                \
    X(MACHINE_GUN_STOP_FIRE, 4, Master)                 \
    X(MACHINE_GUNS_REQUEST_START_FIRE, 5, Request)      \
    X(MACHINE_GUNS_REQUEST_STOP_FIRE, 6, Request)       \
    X(MACHINE_GUNS_START_FIRE, 7, Master)               \
    X(MACHINE_GUNS_STOP_FIRE, 8, Master)                \
    X(TURRET_REQUEST_START_FIRE, 9, Request)            \
    X(TURRET_REQUEST_STOP_FIRE, 10, Request)            \
    X(TURRET_START_FIRE, 11, Master)                    \
    X(TURRET_STOP_FIRE, 12, Master)                     \
    X(ARMAMENT_SOCKET_SET_OPERATING_FLAG, 13, Master)   \
    X(REQUEST_LAUNCH_ARMAMENT, 14, Request)             \
    X(LAUNCH_ARMAMENT, 15, Master)                      \
    X(AIRCRAFT_REQUEST, 16, Player)                     \
    X(ADD_DAMAGE, 17, Master)                           \
    X(RESPAWN, 18, Master)                              \
    X(HELPER_ADD_DAMAGE, 19, Master)                    \
    X(AI_STATE_CHANGED, 20, Owner)                      \
    X(CONTROL_CHANGED, 21, Master)                      \
    X(CONTROL_VALUES_CHANGED, 22, Master)               \
    X(ARMAMENTS_BOMB_EXPLODE, 23, Master)               \
    X(ARMAMENTS_ROCKET_EXPLODE, 24, Master)             \
    X(ARMAMENTS_FLAK_EXPLODE, 25, Master)               \
    X(AIRCRAFT_GROUND_COLLISION, 26, Owner)             \
    X(AIRCRAFT_SEA_COLLISION, 27, Owner)                \
    X(ORDERS_NEW_ORDER, 28, Master)                     \
    X(TUTORIAL_PHASE_STARTED, 29, Master)               \
    X(TUTORIAL_PHASE_ENDED, 30, Master)                 \
    X(TUTORIAL_CLIENT_PHASE_STARTED, 31, Master)        \
    X(TUTORIAL_CLIENT_PHASE_ENDED, 32, Master)          \
    X(REQUEST_AIRCRAFT_WEP, 34, Request)                \
    X(AIRCRAFT_WEP, 35, Master)                         \
    X(REQUEST_AIRCRAFT_ROLL_MANEUVER, 36, Request)      \
    X(AIRCRAFT_ROLL_MANEUVER, 37, Master)               \
    X(KOTH_WIN_TIMER_STARTED, 38, Master)               \
    X(KOTH_WIN_TIMER_STOPPED, 39, Master)               \
    X(TOTALDEFENSE_NEXT_WAVE_TIMER_REACHED, 40, Master) \
    X(TOTALDEFENSE_NEXT_WAVE_TIME_UPDATED, 41, Master)

struct NetworkObjectEventId {
#define X(name, number, right) static constexpr uint8_t name = number;
    NETWORK_OBJECT_EVENTS(X)
#undef X
    static constexpr NetworkObjectEventRight RightOf(uint8_t i_EventId) {
        switch (i_EventId) {
#define X(name, number, right) \
    case number:               \
        return NetworkObjectEventRight::right;
            NETWORK_OBJECT_EVENTS(X)
#undef X
            default:
                return NetworkObjectEventRight::Master;
        }
    }
};

// What a listener is told.
struct NetworkObjectEvent {
    uint8_t id;
    const std::vector<Boxed>& params; // what each event carries is its feature's affair
    bool bIsLocal;                    // fired by this process
    int sender;                       // on the deciding side: the client that fired it, -1 for that side itself

    template <class T>
    T Get(size_t i_Index, T i_Default = {}) const { // the default for a missing one, and for one of another type
        return i_Index < params.size() ? params[i_Index].GetIf<T>(std::move(i_Default)) : i_Default;
    }
};

} // namespace game
