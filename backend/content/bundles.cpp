/*
 * Sorts the packs into bundles and writes them with a manifest. WriteBundles gathers the paths in
 * a sorted set and gives each file to Packer, which puts it into the bundle of its folder and
 * follows the references in its XML. Files from outside the packs belong to the first bundle that
 * reaches them, so the sorted order decides who owns and who depends. The manifest comes after the
 * bundles, as it holds their digests.
 */
#include "backend/content/bundles.h"

#include "engine/files/files.h"
#include "engine/objects/twins.h"
#include "engine/text/digest.h"
#include "engine/text/text.h"
#include "framework/runtime/bundle_file.h"

#include <set>

namespace backend {
using namespace engine;

namespace {

struct Packer {
    std::map<std::string, std::map<std::string, std::string>> files; // bundle, path inside content/, bytes
    std::map<std::string, std::set<std::string>> dependencies;
    std::map<std::string, std::string> owner; // of what lies outside of the packs

    void Add(const std::string& i_Path, const std::string& i_Bytes) {
        const size_t begin = std::string_view("packs/").size();
        // The folder without "packs/" is the bundle: "packs/aircrafts/fumk2/arf_fumk2_main/a.xml"
        // goes into "aircrafts/fumk2/arf_fumk2_main".
        const std::string bundle = i_Path.substr(begin, i_Path.rfind('/') - begin);
        files[bundle][i_Path] = i_Bytes;
        const auto parts = Split(bundle, '/'); // "aircrafts/fumk2/arf_fumk2_main"
        // The second part names the thing itself, here "/fumk2/". Shallower bundles have no such
        // part, and their references are not followed.
        if (parts.size() > 2 && i_Path.ends_with(".xml")) AddWhatItUses(bundle, "/" + parts[1] + "/", i_Bytes);
    }
    void AddWhatItUses(const std::string& i_Bundle, const std::string& i_Own, const std::string& i_Xml) {
        const auto texts = Split(i_Xml, '"'); // each second one is an attribute's value
        for (size_t i = 1; i < texts.size(); i += 2)
            for (const char* ending : {".xml", ".png", ".jpg", ".ogg", ".wav"}) {
                // References are written without an ending, so each known one is tried, and one
                // value can bring in several files.
                const std::string path = texts[i] + ending;
                std::string bytes;
                if (texts[i].find(i_Own) == std::string::npos || !Assets::ReadFile(path, bytes)) continue;
                const auto [first, bNew] = owner.try_emplace(path, i_Bundle);
                if (!bNew && first->second != i_Bundle) {
                    dependencies[i_Bundle].insert(first->second);
                    // What the owner needs is needed here too. The set is copied first because
                    // merge moves elements out of its source, and the owner would lose its own
                    // dependencies.
                    dependencies[i_Bundle].merge(std::set(dependencies[first->second]));
                }
                // A path that has an owner is not read again. This also ends the recursion when
                // two files refer to each other.
                if (!bNew) continue;
                files[i_Bundle][path] = bytes;
                if (path.ends_with(".xml")) AddWhatItUses(i_Bundle, i_Own, bytes);
            }
    }
};

} // namespace

int WriteBundles(const std::string& i_Folder) {
    Packer packer;
    std::set<std::string> paths;
    for (const std::string& file : Assets::ListFiles("packs"))
        if (file.find("$id") == file.npos) paths.insert(file);
    for (const auto& [path, twin] : AllTwins()) paths.insert(path + ".xml");
    for (const std::string& path : paths) {
        std::string bytes;
        // A twin may have no file of its own. Then its text comes from ReadAuthored, which wants
        // the path without the four characters of ".xml".
        if (!Assets::ReadFile(path, bytes)) bytes = ReadAuthored(path.substr(0, path.size() - 4)).value_or("");
        packer.Add(path, bytes);
    }
    framework::BundleManifest manifest;
    const std::string folder = Files::Join(i_Folder, "Linux");
    bool bGood = true;
    for (const auto& [name, files] : packer.files) {
        const std::string bytes = framework::WriteBundle(files);
        const auto& needed = packer.dependencies[name];
        manifest.bundles.push_back({name, Digest(bytes), {needed.begin(), needed.end()}});
        // With &= a failed write does not keep the later ones from being tried, but the result is
        // 0 all the same.
        bGood &= Files::Write(Files::Join(folder, name), bytes);
    }
    bGood &= Files::Write(Files::Join(folder, "Linux"), manifest.Write());
    // An existing prerequisites.txt stays as it is, so what the host has entered survives the next
    // run.
    bGood &= Files::Exists(Files::Join(i_Folder, "prerequisites.txt")) ||
             Files::Write(Files::Join(i_Folder, "prerequisites.txt"), "");
    return bGood ? int(manifest.bundles.size()) : 0;
}

} // namespace backend
