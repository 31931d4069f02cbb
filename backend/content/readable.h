// What a host has written by hand, without what can't be read. One slip in a file must not keep everybody out, and whoever
// mends it wants to hear of all the others at once.
#pragma once

#include <string>
#include <vector>

namespace backend {

struct ReadableDocuments {
    std::string documents, hosting;    // the folders to read instead
    std::vector<std::string> mistakes; // a line for each, with the file and the line where it stands
    std::string goesOnWith;            // until they are mended, in words for the host
};
// Copies both folders into i_Kept. Instead of a file that can't be read stands the one that was kept there when it could; the
// first time it is left out, and of a table only its bad lines. Where that doesn't fit to what is new, all tables stay as they
// were kept, or all documents. Throws FormatError, with all mistakes, where no game is left.
ReadableDocuments KeepReadable(const std::string& i_Documents, const std::string& i_Hosting, const std::string& i_Kept);

} // namespace backend
