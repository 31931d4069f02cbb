#include "game/titledata/squadrons/lobby.h"

namespace game {

void PlayWithSquadronConfig::Visit(Fields& v) {
    v("templateMessageVisibilityTime", templateMessageVisibilityTime);
    v("templateMessageBlockingTime", templateMessageBlockingTime);
}
void PTD_LobbyTemplateMessage::Visit(Fields& v) {
    v("id", id);
    v("assetKey", assetKey);
}

} // namespace game
