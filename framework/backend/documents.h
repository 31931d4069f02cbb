// Typed documents of the backend. Every key that the game understands has one entry object, registered under the key; what
// arrives under that key is parsed into it, again and again. Those who hold the entry see the new content.
//
// Title data is the game's configuration, user data the player's state. A document that one entry cannot read costs that
// entry, with an error line, and no other. A class with its key in c_Key registers itself as soon as anybody asks for it by
// its class. One that is only found by its key, as those of a mode are, needs a line in its own source:
//
//   template struct framework::Document<game::PTD_DogfightTeamPlan>;         // outside all namespaces
#pragma once

#include "engine/json/json.h"
#include "engine/objects/asset.h"
#include "engine/text/log.h"
#include "framework/core/class_reference.h"
#include "framework/core/containers.h"
#include "framework/core/name.h"

#include <functional>
#include <map>

namespace framework {

struct ZoPlayFabEntry;

class DocumentEntry : public Tracked {
public:
    virtual void Clear() = 0;
    void Parse(const Json& i_Document); // its text, as it arrives from the backend, or its value

protected:
    virtual void ParseValue(const Json& i_Value) = 0;
};
class ZoGamePlayFabTitleDataEntry : public DocumentEntry {};
class ZoGamePlayFabPlayerDataEntry : public DocumentEntry {
public:
    virtual Json ToJson() const = 0;
    // Takes the backend's newer state. What it returns tells those who watch this document what has changed; it is called
    // once all documents of the same answer have theirs, since who hears of one may look at another.
    virtual std::function<void()> Renew(const Json& i_Newer) {
        Parse(i_Newer);
        return {};
    }
    std::string Serialize() const { return ToJson().Write(); }
    Json ToJsonObject() const { return ToJson().IsObject() ? ToJson() : Json::Object(); }
    Json ToJsonArray() const { return ToJson().IsArray() ? ToJson() : Json::Array(); }
};

// Which keys there are and the class of each, as a settings asset.
class PlayFabDataConfig : public SettingsAsset {
public:
    struct Row {
        std::string entryId;
        ZoClassTypeReference entryType;
        void Visit(Fields& v);
    };
    std::vector<Row> m_Entries;
    void Visit(Fields& v) override;
};
class ZoGamePlayFabTitleDataConfig : public PlayFabDataConfig {};
class ZoGamePlayFabPlayerDataConfig : public PlayFabDataConfig {};

template <class Base>
class EntryStore {
public:
    // The classes that registered themselves, by key. Each store begins with one entry of each.
    static std::map<std::string, const ClassInfo*>& KnownClasses() {
        static std::map<std::string, const ClassInfo*> classes;
        return classes;
    }
    static bool AddKnownClass(const char* i_Key, const ClassInfo& i_Class) {
        if (!KnownClasses().emplace(i_Key, &i_Class).second)
            throw std::logic_error("Two documents have the key " + std::string(i_Key));
        return true;
    }
    Base* AddEntry(const std::string& i_EntryId, const ClassInfo* i_EntryType) {
        if (i_EntryId.empty() || !i_EntryType || i_EntryType->IsAbstract() || m_Entries.ContainsKey(ZoName(i_EntryId)))
            return nullptr;
        std::unique_ptr<Tracked> made(i_EntryType->make());
        auto* entry = dynamic_cast<Base*>(made.get());
        if (!entry) throw CastError(i_EntryType->name + " is no entry for '" + i_EntryId + "'");
        made.release();
        m_Entries.Add(ZoName(i_EntryId), std::shared_ptr<Base>(entry));
        return entry;
    }
    template <class T>
    T* AddEntry(const std::string& i_EntryId) {
        return static_cast<T*>(AddEntry(i_EntryId, &ClassOf<T>()));
    }
    template <class T = Base>
    T* GetEntry(ZoName i_Key, bool i_SafeTypeCheck = false) const {
        Base* entry = m_Entries.GetValue(i_Key).get();
        T* typed = dynamic_cast<T*>(entry);
        if (entry && !typed && !i_SafeTypeCheck) throw CastError("the entry is of another class");
        return typed;
    }
    Base* GetEntryByIndex(int i_Index) const { return m_Entries.GetItem(i_Index).get(); }
    int entryCount() const { return m_Entries.count(); }
    void ClearData() {
        for (const ZoName& key : m_Entries.keys()) m_Entries.GetValue(key)->Clear();
    }

protected:
    void Register(const PlayFabDataConfig* i_Config) {
        for (const auto& [key, type] : KnownClasses()) AddEntry(key, type);
        if (!i_Config) return;
        for (const auto& row : i_Config->m_Entries) AddEntry(row.entryId, row.entryType.type());
    }
    static void ParseInto(Base* i_Entry, const std::string& i_Name, const Json& i_Value) {
        if (i_Entry) try {
                i_Entry->Parse(i_Value);
            } catch (const std::exception& error) {
                Log::Error("The document '{}' could not be read: {}", i_Name, error.what());
            }
    }
    ZoDictionaryList<ZoName, std::shared_ptr<Base>> m_Entries;
};

class ZoGamePlayFabTitleData : public EntryStore<ZoGamePlayFabTitleDataEntry> {
public:
    static constexpr const char* s_ResourcePath_Config = "PlayFab/PlayFabTitleDataConfig";
    void Initialize();
    bool LoadDataFrom(const Json& i_KeysAndDocuments);              // one object, or its text
    void ParseTitleData(const std::vector<ZoPlayFabEntry>& i_Data); // in the order delivered
    void ParseLocalizations(const Json& i_Data);
};

class ZoGamePlayFabPlayerData : public EntryStore<ZoGamePlayFabPlayerDataEntry> {
public:
    static constexpr const char* s_ResourcePath_Config = "PlayFab/PlayFabPlayerDataConfig";
    void Initialize();
    void ParseData(const Json& i_Data);                              // {key: {Value}}
    void ParsePlayerData(const std::vector<ZoPlayFabEntry>& i_Data); // a key that reads as a number is a name id
    void Renew(const Json& i_Data); // {key: text}: those that are newer now, and whoever watches them is told
};

// Registered before the program begins, when any source names it: whoever hands a document out calls Wanted.
template <class T>
struct Document {
    static void Wanted() { [[maybe_unused]] static const bool* const s_pRegistered = &s_bRegistered; }
    static const bool s_bRegistered;
};
template <class T>
const bool Document<T>::s_bRegistered =
    EntryStore<std::conditional_t<std::is_base_of_v<ZoGamePlayFabTitleDataEntry, T>, ZoGamePlayFabTitleDataEntry,
                                  ZoGamePlayFabPlayerDataEntry>>::AddKnownClass(T::c_Key, ClassOf<T>());

// The stores of the running game; none before there is a backend.
ZoGamePlayFabTitleData* CurrentTitleData();
ZoGamePlayFabPlayerData* CurrentPlayerData();

// Title data and user data from anywhere; without a store the answers are none.
template <class Base, class Store, Store* (*Find)()>
struct DataHandle {
    static Base* AddEntry(const std::string& i_EntryId, const ClassInfo* i_Type) {
        return Find() ? Find()->AddEntry(i_EntryId, i_Type) : nullptr;
    }
    template <class T>
    static T* AddEntry(const std::string& i_EntryId) {
        return Find() ? Find()->template AddEntry<T>(i_EntryId) : nullptr;
    }
    template <class T>
    static T* GetEntry(ZoName i_Key, bool i_SafeTypeCheck = false) {
        return Find() ? Find()->template GetEntry<T>(i_Key, i_SafeTypeCheck) : nullptr;
    }
};
using ZoGamePlayFabTitleDataHandle = DataHandle<ZoGamePlayFabTitleDataEntry, ZoGamePlayFabTitleData, &CurrentTitleData>;
using ZoGamePlayFabPlayerDataHandle =
    DataHandle<ZoGamePlayFabPlayerDataEntry, ZoGamePlayFabPlayerData, &CurrentPlayerData>;

} // namespace framework
