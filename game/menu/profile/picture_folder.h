// This function finds the folder where the player keeps his pictures, so that he finds there what he saves from the
// game.
#pragma once

#include <string>

namespace game::PictureFolder {

std::string Get();                    // without a home it is a folder among the game's own data
bool Take(const std::string& i_Path); // a copy of this picture, named by the time

} // namespace game::PictureFolder
