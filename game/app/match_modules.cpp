/*
 * Instantiates engine::Class explicitly for the eight module types, as nothing else in this unit
 * would make the compiler do it; a further module needs its own line.
 */
#include "game/app/match_modules.h"

// The start scene lists them by name.
template struct engine::Class<game::ConsumablesModule>;
template struct engine::Class<game::GameResultsModule>;
template struct engine::Class<game::GameServerInfoModule>;
template struct engine::Class<game::LoadingGameModule>;
template struct engine::Class<game::OfflineMatchGameModeModule>;
template struct engine::Class<game::OfflineMatchMapModule>;
template struct engine::Class<game::OfflineMatchTeamsModule>;
template struct engine::Class<game::RestartAppModule>;
