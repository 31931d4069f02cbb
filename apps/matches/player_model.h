// Flies an aircraft as a person would: through the stick, the trigger and the help that the game gives, never through its
// pilots' own ways in. These are models, to compare one state of the game with another. Whoever changes their hands has to
// measure everything anew.
#pragma once

#include "game/match/ai/autopilot.h"
#include "game/match/ai/game_behavior_manager.h"
#include "game/match/aircraft/aircraft.h"

#include <string>
#include <vector>

class PlayerModel {
public:
    enum class Kind {
        Off,    // touches nothing
        Chaser, // knows nothing but the red marks: pushes the stick after them, never lets go of the trigger
        Clumsy, // chases the nearest enemy where he was, wanders, never leads, and holds the trigger when it is about right
        Average, // knows what to do, but sees and acts late
        Good     // the same with faster eyes and hands
    };
    ENUM_NAMES_FRIEND(Kind, {Kind::Off, "off"}, {Kind::Chaser, "chaser"}, {Kind::Clumsy, "clumsy"},
                      {Kind::Average, "average"}, {Kind::Good, "good"})

    PlayerModel(Kind i_Kind, int i_Seed) : m_Kind(i_Kind), m_Seed(float(i_Seed)) {}
    void Fly(game::Aircraft* i_Aircraft); // once a frame; none: he waits for one

    enum class Doing { Nothing, Evading, Raiding, Hunting, Patrolling }; // of those who know what they do
    static constexpr int c_Doings = int(Doing::Patrolling) + 1;
    Doing doing() const;

private:
    static void LetGo();
    void ChaseMarks(const game::Aircraft& i_Own);
    void FlyClumsily(game::Aircraft& i_Own);
    game::Aircraft* ChooseNearest(const game::Aircraft& i_Own);
    void FlyKnowingly(game::Aircraft& i_Own);
    void TakeSeat(game::Aircraft& i_Own);
    void SeeLate(game::AircraftAutoPilotInput& io_Wish);
    bool IsSomebodyAhead(const game::Aircraft& i_Own) const;
    bool bIsGood() const { return m_Kind == Kind::Good; }

    Kind m_Kind;
    float m_Seed;

    engine::Ref<game::Aircraft> m_Prey;                        // of the chaser and the clumsy one
    float m_UntilNextLook = 0, m_Flown = 0, m_TriggerHeld = 0; // s
    std::vector<engine::Vector3> m_Seen;                       // where it was, the oldest first

    engine::Ref<game::Aircraft> m_Seat; // of those who know
    engine::Ref<game::BehaviorTree> m_Mind;
    engine::Ref<engine::Template> m_MindTemplate;
    engine::Ref<game::AircraftAutoPilotParams> m_Tuning;
    game::AircraftAutoPilot m_Pilot;
    std::vector<engine::Vector3> m_Marks; // where the enemy was
    struct Hands {
        float x = 0, y = 0;
        bool bFires = false;
    };
    std::vector<Hands> m_Hands; // what they were told, the oldest first
};
