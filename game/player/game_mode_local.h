// The game mode in which the player will fight next, as he chose it in the menu. Nothing chosen is the empty text.
#pragma once

#include "engine/objects/event.h"
#include "game/common/namespace.h"

#include <string>

namespace game {

class GameModeLocal {
public:
    const std::string& gameModeId() const { return m_GameModeId; }
    void UpdateSelectedGameMode(std::string i_GameModeId) { // tells also when it is the same again
        m_GameModeId = std::move(i_GameModeId);
        m_OnSelectedGameModeUpdatedEvent.Raise();
    }
    void Clear() {
        m_GameModeId.clear();
        followedPromotion.clear();
    }
    void Restart() { Clear(); }
    auto& onSelectedGameModeUpdatedEvent() { return m_OnSelectedGameModeUpdatedEvent.port(); }
    std::string followedPromotion; // the promoted mode that was last selected for him

private:
    std::string m_GameModeId;
    Event<> m_OnSelectedGameModeUpdatedEvent;
};

} // namespace game
