// This part of the menu tells a publisher when a player comes into the menu, and which windows he opens there.
#pragma once

#include "framework/runtime/singleton.h"
#include "game/publisher/tamblor.h"

#include <string>

namespace framework {
class UIContent;
}

namespace game {

void TellPublisherOfLogin(); // asks the player first, and once; with each entry into the menu

// Counts the windows that the player opens, whoever opens them. Where the reason matters, as with the market, the one who opens
// counts.
class OpenedWindows : public QSingleton<OpenedWindows> {
protected:
    void OnCreated() override;

private:
    struct Left { // the window that has gone last
        int64_t frame = -1;
        std::string name;
    };
    void Open(const framework::UIContent& i_Window);
    Left m_Left;
};

} // namespace game
