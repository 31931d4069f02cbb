// HostNews is what whoever hosts tells all his players, beside the game's own news. Each piece is a text file in the
// folder "news": its first line is the title, its second what is seen in the list, and the rest the text. It appears a
// minute after it was written, and is read for 30 days. Another language has a file of its own beside it:
//
//   news/tournament.txt         news/tournament.German.txt         news/tournament.jpg
//
// A JPEG or PNG of the same name is its picture.
#pragma once

#include "backend/embedded_backend.h"

namespace backend::HostNews {

Json Read(const std::string& i_Folder); // as the title data has them
// A file of the folder, if it is a picture that players can be sent.
bool ReadPicture(const std::string& i_Folder, const std::string& i_Name, std::string& o_Bytes);
// Looks into the folder, and changes the title data when something is new there, or when another day has made it anew. Players see it
// when their games start next: nobody is interrupted.
void Publish(const std::string& i_Folder, const std::string& i_BundlesFolder, EmbeddedBackend& io_Backend);

} // namespace backend::HostNews
