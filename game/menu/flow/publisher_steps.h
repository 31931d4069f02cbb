// What a publisher hears when a player comes into the menu, and which windows he opens there.
#pragma once

#include "framework/runtime/singleton.h"
#include "game/common/namespace.h"

namespace framework {
class UIContent;
}

namespace game {

void TellPublisherOfLogin(); // asks the player first, and once; with each entry into the menu

class OpenedWindows : public QSingleton<OpenedWindows> { // counts them, whoever opens them
protected:
    void OnCreated() override;

private:
    void Tell(const framework::UIContent& i_Window) const;
};

} // namespace game
