// The window comes back as the player left it: its size, and whether it fills the screen. That belongs to the machine, so it lies
// beside the folders of its players and hosts. Whoever starts with --size gets that, and nothing is kept.
#pragma once

#include "engine/objects/ref.h"
#include "engine/render/window.h"

class KeptWindow : public engine::Tracked {
public:
    KeptWindow(); // before another folder is chosen for the player
    void Restore(engine::WindowSettings& io_Settings) const;
    void WatchFullScreen(); // which is kept at once
    void Keep();            // at the end: a size is pulled at for a while

private:
    std::string m_File; // empty: nothing is kept
    bool m_bFullScreen = false;
};
