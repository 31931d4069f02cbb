// Whose backend the game plays with.
#pragma once

#include <string>

// Opens the player's own. False: the file is damaged, and nobody said that a new one may begin.
bool StartBackend(bool i_bBeginAnew);

// Somebody's host: an account of its own, and a folder of its own for what the game remembers of it. Before anything is read
// from the player's folder.
void JoinHost(const std::string& i_Host);
