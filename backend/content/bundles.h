// The packs of content/packs as bundles, for games in which one of them did not ship. A bundle holds the files of its pack and what
// those use of its own aircraft, unit or map, unless another bundle of the same thing has that already: then it depends on it.
#pragma once

#include <string>

namespace backend {

// Below the folder: prerequisites.txt (empty: whoever hosts names what everybody shall have before the menu), the manifest and the
// bundles, all of one version.
int WriteBundles(const std::string& i_Folder); // their number; 0: nothing could be written

} // namespace backend
