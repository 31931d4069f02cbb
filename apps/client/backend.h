#pragma once

// Opens the player's own backend. False: the file is damaged, and nobody said that a new one may begin.
bool StartBackend(bool i_bBeginAnew);
