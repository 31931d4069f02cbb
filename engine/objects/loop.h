// One frame, and the order of everything in it. The order is the list of slots below, not the accident of who
// registered first; within a slot, callbacks run in the order in which they were added.
//
//   Loop::On(FrameSlot::Cameras, this, &CameraManager::Tick);
#pragma once

#include "engine/objects/event.h"

#include <functional>

namespace engine {

enum class FrameSlot {
    Input,         // sample devices
    PointerEvents, // clicks and drags reach widgets
    Jobs,          // what workers posted
    Network,       // sockets and match messages are polled
    Update,        // component updates have just run
    Tweens,
    Routines,   // they have just run
    Pages,      // in-match pages write the raw flight input
    FixedTick,  // once for each fixed tick, after the component hooks
    Simulation, // once a frame: the stepped physics of the match
    Entities,   // late updates begin here
    NetworkState,
    Cameras,
    PagesLate, // markers project with the new camera
    Lists,     // wrapping, scrolling and dropdown steps
    Anchors,
    Draw,
    EndOfFrame, // routines that waited for the picture have just run
    Count
};

class Loop {
public:
    static EventPort<>& On(FrameSlot i_Slot);
    template <class T, class M>
    static void On(FrameSlot i_Slot, T* i_Owner, M i_Method) {
        On(i_Slot).Subscribe(i_Owner, i_Method);
    }

    // One frame after i_Seconds of real time. The program's main loop and tests call it.
    static void Frame(double i_Seconds = 0.02);
    static void Frames(int i_Count, double i_Seconds = 0.02);

    static void Post(std::function<void()> i_Job); // from any thread: runs on the main thread in the next frame

    // "Paused" means suspended by the system, not an unfocused window. Time does not pass meanwhile.
    static void SetAppPaused(bool i_bPaused);
    static void RequestQuit(); // code after it still runs; the program ends after the frame
    static bool IsQuitRequested();

    static void RunGuiPass(); // the debug GUI draws in it

    static void ResetForTests();             // destroys every object and starts the clocks anew
    static void AtReset(void (*i_Forget)()); // what else must be as in a new process
};

// A fresh, empty world for a test: TestWorld world; world.Run(3);
struct TestWorld {
    TestWorld() { Loop::ResetForTests(); }
    ~TestWorld() { Loop::ResetForTests(); }
    void Run(int i_Frames = 1, double i_Seconds = 0.02) { Loop::Frames(i_Frames, i_Seconds); }
};

} // namespace engine
