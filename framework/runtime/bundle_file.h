// Content that does not ship with the game: a bundle is one file, with an index and the files of a folder in it. Which there are
// says the manifest; a bundle is known, kept and checked by the hash of its bytes.
#pragma once

#include "engine/objects/asset.h"
#include "framework/core/namespace.h"

namespace engine {
class Fields;
class Json;
} // namespace engine

namespace framework {

std::string WriteBundle(const std::map<std::string, std::string>& i_Files); // by their paths inside content/
std::shared_ptr<const Assets::Bundle> ReadBundle(std::string i_Bytes);      // none when it is damaged

struct BundleManifest {
    struct Entry {
        std::string name, hash;                // of its pack, and of its bytes
        std::vector<std::string> dependencies; // all of them, also those of its dependencies
        void Visit(Fields& v);
    };
    std::vector<Entry> bundles;

    void Visit(Fields& v);
    const Entry* Find(const std::string& i_Name) const;
    static bool Read(const std::string& i_Text,
                     BundleManifest& o_Manifest); // leaves out what no address can be made of
    std::string Write() const;
};

} // namespace framework
