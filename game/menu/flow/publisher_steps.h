// What a publisher hears when a player comes into the menu, and which windows he opens there.
#pragma once

#include "framework/runtime/singleton.h"
#include "game/publisher/tamblor.h"

#include <optional>

namespace framework {
class UIContent;
}

namespace game {

void TellPublisherOfLogin(); // asks the player first, and once; with each entry into the menu

class OpenedWindows : public QSingleton<OpenedWindows> { // counts them, whoever opens them
protected:
    void OnCreated() override;
    void OnLateUpdate() override;

private:
    struct Left { // the window that has gone last
        int64_t frame = -1;
        std::string name, currency; // the second one only if that was missing
    };
    void Open(const framework::UIContent& i_Window);
    static void Tell(UiClickWindow i_Window);
    Left m_Left;
    std::optional<std::string> m_Market; // has just been opened, for want of this
};

} // namespace game
