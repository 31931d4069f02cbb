// Things that are authored or loaded once and shared: textures, sounds, settings, templates. They are watched like
// objects: after an unload every reference to one reads as absent.
//
//   Ref<Texture> texture = Assets::Load<Texture>("textures/sea_normal");    // none when there is no such file
//
// A settings asset is a class with fields, filled from an XML file whose root element is the class's name.
// Each kind of asset registers how it is read, in its own source file:
//   static Assets::Loader<Texture> s_Loader([](const std::string& path) -> Texture* { ... });
#pragma once

#include "engine/objects/class.h"
#include "engine/objects/ref.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Fields;

class Asset : public Tracked {
public:
    const std::string& path() const { return m_Path; } // without ending; empty for one made at run time
    const std::string& name() const { return m_Name; } // the last part of the path
    void SetName(std::string i_Name) { m_Name = std::move(i_Name); }

private:
    friend class Assets;
    std::string m_Path, m_Name;
};

class SettingsAsset : public Asset {
public:
    virtual void Visit(Fields& v) = 0;
    virtual void OnLoaded() {}
};

class Assets {
public:
    // Paths are relative to content/ and have no ending. Names from data or peers go through an index, never in here.
    template <class T>
    static Ref<T> Load(std::string_view i_Path) {
        return dynamic_cast<T*>(Load(typeid(T), i_Path));
    }
    static Asset* Load(const std::type_info& i_Type, std::string_view i_Path);
    static std::vector<std::string> List(std::string_view i_Folder, std::string_view i_Ending); // paths without ending
    static void Unload(Asset* i_Asset);
    static void UnloadAll();

    static const std::string& root(); // the content folder
    static void SetRoot(std::string i_Folder);

    // Content that arrived later: one block of bytes with the files in it, by their paths inside content/ with their endings.
    struct Bundle {
        std::string bytes;
        std::map<std::string, std::string_view, std::less<>> files; // in the bytes
    };
    static void Add(std::shared_ptr<const Bundle> i_Bundle);
    static void Remove(const Bundle* i_Bundle); // what was loaded from it stays
    // What ships comes first, then what was added, the first of them first.
    static bool ReadFile(const std::string& i_Path, std::string& o_Bytes);
    static std::vector<std::string> ListFiles(const std::string& i_Folder); // sorted, with their folders and endings
    static int changes();                                                   // grows when files came or went

    using Read = std::function<Asset*(const std::string& i_Path)>; // path inside content/, without ending
    static void Register(const std::type_info& i_Type, Read i_Read);
    template <class T>
    struct Loader {
        explicit Loader(Read i_Read) { Register(typeid(T), std::move(i_Read)); }
    };
};

} // namespace engine
