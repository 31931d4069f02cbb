// Fills what the menu hands over to a match that is played alone (match_modules.h). The scene "Client_Game" reads it.
//
//   OfflineMatchPreparation::PrepareFirstMatch();                 // at once, without the backend
//   m_Preparation = OfflineMatchPreparation::Populate("gm_koth", [] { Scenes::Load("Client_Game"); },
//                                                     [](const std::string& i_Error) { ... });
#pragma once

#include "game/common/namespace.h"

#include <functional>
#include <memory>
#include <string>

namespace game::OfflineMatchPreparation {

// A new player flies at once, in the first aircraft there is, against others in the same one.
void PrepareFirstMatch();

// Asks the backend who flies along and who against. One of the callbacks comes, once, as long as somebody keeps what this
// returns. What the player has won so far may fix mode and map.
[[nodiscard]] std::shared_ptr<void> Populate(const std::string& i_GameModeId, std::function<void()> i_OnCompleted,
                                             std::function<void(const std::string& i_Error)> i_OnFailed);

} // namespace game::OfflineMatchPreparation
