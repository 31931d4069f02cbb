// These functions choose whose backend the game plays with.
#pragma once

#include "engine/text/date_time.h"

#include <functional>
#include <string>

// Opens the player's own. False: the file is damaged, and nobody said that a new one may begin. Without a clock it is today.
bool StartBackend(bool i_bBeginAnew, std::function<engine::DateTime()> i_Clock);

// From now on the game keeps everything in a folder inside the player's own, and begins there with his options. Before anything
// is read from the player's folder.
void MoveInto(const std::string& i_Folder);

// Somebody's host: an account of its own, and a folder of its own for what the game remembers of it.
void JoinHost(const std::string& i_Host);
