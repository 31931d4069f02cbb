/*
 * Keeps the loaded assets in one table, by type and path, and reads content files from a folder
 * first and from added bundles after it. Load returns what the table already has; otherwise it
 * calls the reader registered for the type, or ReadSettings for a class derived from
 * SettingsAsset. The table owns its assets, so unloading destroys them. A counter beside them
 * moves when the root or the bundles change, but that unloads nothing.
 */
#include "engine/objects/asset.h"

#include "engine/files/files.h"
#include "engine/objects/twins.h"
#include "engine/objects/unused_assets.h"
#include "engine/text/log.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <set>
#include <typeindex>

namespace engine {

namespace {

// content/ stands beside the program or above it; a test may name another folder.
std::string FindContent() {
    namespace fs = std::filesystem;
    // With an error code nothing throws here: a link that cannot be read gives an empty path, the
    // loop is skipped and the relative "content" is returned.
    std::error_code error;
    for (fs::path at = fs::read_symlink("/proc/self/exe", error).parent_path(); !at.empty(); at = at.parent_path()) {
        if (fs::is_directory(at / "content", error)) return at / "content";
        // The parent of the root is the root itself, so the loop would not end without this.
        if (at == at.root_path()) break;
    }
    return "content";
}

struct AssetTable {
    std::string root = FindContent();
    std::vector<std::shared_ptr<const Assets::Bundle>> bundles;
    int changes = 0;
    std::map<std::type_index, Assets::Read> readers;
    std::map<std::pair<std::type_index, std::string>, std::unique_ptr<Asset>> loaded;
};
AssetTable& TheAssets() {
    // Made on first use, because loaders register from the static initialisers of other source
    // files in no fixed order. It is never deleted, so it can still be used while the program
    // ends.
    static AssetTable* table = new AssetTable;
    return *table;
}
} // namespace

const std::string& Assets::root() {
    return TheAssets().root;
}
void Assets::SetRoot(std::string i_Folder) {
    TheAssets().root = std::move(i_Folder);
    ++TheAssets().changes;
}
void Assets::Add(std::shared_ptr<const Bundle> i_Bundle) {
    if (!i_Bundle) return;
    TheAssets().bundles.push_back(std::move(i_Bundle));
    ++TheAssets().changes;
}
void Assets::Remove(const Bundle* i_Bundle) {
    // erase_if returns how many entries went, so the counter stays put when the bundle was not
    // there.
    TheAssets().changes += int(std::erase_if(TheAssets().bundles, [&](const auto& b) { return b.get() == i_Bundle; }));
}
int Assets::changes() {
    return TheAssets().changes;
}
bool Assets::ReadFile(const std::string& i_Path, std::string& o_Bytes) {
    if (Files::Read(Files::Join(root(), i_Path), o_Bytes)) return true;
    for (const auto& bundle : TheAssets().bundles)
        if (auto file = bundle->files.find(i_Path); file != bundle->files.end()) {
            // The view points into the bundle; the copy stays valid after the bundle has gone.
            o_Bytes = file->second;
            return true;
        }
    return false;
}
std::vector<std::string> Assets::ListFiles(const std::string& i_Folder) {
    // The slash keeps "sea" from also matching files in "seaside/".
    const std::string folder = i_Folder + (i_Folder.ends_with('/') ? "" : "/");
    std::set<std::string> paths;
    for (const std::string& file : Files::ListTree(Files::Join(root(), folder))) paths.insert(folder + file);
    // Paths in a bundle are sorted, so those of one folder stand side by side from lower_bound on.
    // The set drops a path that the disk or another bundle has named already.
    for (const auto& bundle : TheAssets().bundles)
        for (auto file = bundle->files.lower_bound(folder);
             file != bundle->files.end() && file->first.starts_with(folder); ++file)
            paths.insert(file->first);
    return {paths.begin(), paths.end()};
}
void Assets::Register(const std::type_info& i_Type, Read i_Read) {
    TheAssets().readers[i_Type] = std::move(i_Read);
}

Asset* ReadSettings(const std::string& i_Path); // template.cpp

Asset* Assets::Load(const std::type_info& i_Type, std::string_view i_Path) {
    std::string path(i_Path);
    // A path leads down from the content folder and nowhere else.
    if (path.empty() || path.front() == '/' || path.find("..") != path.npos || path.find('\\') != path.npos)
        return nullptr;
    AssetTable& table = TheAssets();
    // The type belongs to the key: one path loaded as two types makes two assets.
    auto key = std::make_pair(std::type_index(i_Type), path);
    if (auto it = table.loaded.find(key); it != table.loaded.end()) return it->second.get();
    Asset* asset = nullptr;
    try {
        if (auto reader = table.readers.find(i_Type); reader != table.readers.end())
            asset = reader->second(path);
        else if (const ClassInfo* info = Classes::Find(i_Type); info && info->DerivesFrom(typeid(SettingsAsset)))
            asset = ReadSettings(path);
    } catch (const std::exception& error) {
        Log::Error("{} could not be loaded: {}", path, error.what());
    }
    // A failure is not remembered, so the next Load of this path tries again.
    if (!asset) return nullptr;
    asset->m_Path = path;
    // "textures/sea_normal" gives "sea_normal". Without a slash rfind returns npos, npos + 1 is 0,
    // and the whole path is the name.
    asset->m_Name = path.substr(path.rfind('/') + 1);
    table.loaded[key].reset(asset);
    return asset;
}

std::vector<std::string> Assets::List(std::string_view i_Folder, std::string_view i_Ending) {
    std::vector<std::string> paths;
    for (const std::string& file : ListFiles(std::string(i_Folder)))
        if (file.ends_with(i_Ending) && file.find("$id") == file.npos)
            paths.push_back(file.substr(0, file.size() - i_Ending.size()));
    if (i_Ending == ".xml")
        for (const auto& [path, twin] : AllTwins())
            if (path.starts_with(i_Folder)) paths.push_back(path);
    // The twins were appended behind the files, so the list has to be sorted again.
    std::sort(paths.begin(), paths.end());
    return paths;
}

void Assets::Unload(Asset* i_Asset) {
    std::erase_if(TheAssets().loaded, [&](const auto& entry) { return entry.second.get() == i_Asset; });
}
std::vector<std::string> UnloadUnused(const std::function<bool(const Asset&)>& i_bMayGo) {
    std::vector<std::string> gone;
    // Starting with before one above the size forces a first pass. Passes repeat until one removes
    // nothing.
    for (size_t before = gone.size() + 1; before != gone.size();) { // what goes may have held others
        before = gone.size();
        std::vector<std::unique_ptr<Asset>> going; // not while the table is changing: they may look into it
        auto& loaded = TheAssets().loaded;
        for (auto it = loaded.begin(); it != loaded.end();)
            if (it->second->IsWatched() || !i_bMayGo(*it->second))
                ++it;
            else {
                gone.push_back(it->second->path());
                // The path is noted before the pointer moves away, and erase then drops an entry
                // that holds null. The assets themselves die at the end of the pass, before the
                // next one asks IsWatched again.
                going.push_back(std::move(it->second));
                it = loaded.erase(it);
            }
    }
    return gone;
}
void Assets::UnloadAll() {
    // The table is already empty when the old assets are destroyed, so a destructor that looks
    // into it does not meet a map in the middle of being cleared.
    std::exchange(TheAssets().loaded, {});
}

} // namespace engine
