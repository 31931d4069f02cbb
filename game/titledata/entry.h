// The shapes that the documents of the title data have. A document is a record with its list of fields, and a class with its
// key; the game knows it as soon as somebody asks for it:
//
//   struct PTD_Map { std::string id, ...; void Visit(Fields& v); };
//   struct PTD_Maps final : TitleList<PTD_Map> { static constexpr const char* c_Key = "Maps"; };
//
//   if (auto map = GamePlayFab::Get<PTD_Maps>()->GetEntryById("map_02")) ...
//
// TitleList is an array of records, LevelLists an array of levels gathered by item, GroupedList an array gathered by
// something else, and TitleSettings one record: an object, or the first of an array. Reading never fails: what is no object,
// or raises while it is read, is left out, and the rest stays. A record that was handed out stays valid when its document is
// read again.
#pragma once

#include "engine/json/json_fields.h"
#include "game/common/documents.h"
#include "game/records/collection.h"

namespace game {

// What several kinds of record have in common: whether this version of the game is to see them.
bool IsAppVersionAtLeast(std::string_view i_MinAppVersion, std::string_view i_AppVersion);
struct AppVersionWindow {
    std::string minAppVersion, maxAppVersion; // both included; empty: no bound
    bool CheckAppVersion(std::string_view i_AppVersion) const {
        return IsAppVersionAtLeast(minAppVersion, i_AppVersion) &&
               (maxAppVersion.empty() || IsAppVersionAtLeast(i_AppVersion, maxAppVersion));
    }
};
std::string RunningAppVersion();

// An array of records. Its templates below say how an element is read.
class RecordsDocument : public ZoGamePlayFabTitleDataEntry {
protected:
    void ParseValue(const Json& i_Value) final;

    struct Element {
        std::string id;               // under which it is found
        std::shared_ptr<void> record; // none: it takes no part
        int32_t* level = nullptr;     // inside the record, where levels are counted anew
    };
    virtual Element Read(const Json& i_Element) const = 0;
    virtual void Take(std::vector<Element> i_Elements) = 0;

    // A record with IsKept() says itself whether it takes part.
    template <class T>
    static std::shared_ptr<T> Make(const Json& i_Element) {
        auto record = std::make_shared<T>();
        ReadJson(i_Element, *record);
        if constexpr (requires { record->IsKept(); })
            if (!record->IsKept()) return nullptr;
        return record;
    }
};

class TitleListDocument : public RecordsDocument {
public:
    int entriesCount() const { return m_List.count(); }
    int FindEntryIndexById(std::string_view i_Id) const { return m_List.FirstIndexOf(i_Id); }
    void Clear() override { m_List.Clear(); }

protected:
    void Take(std::vector<Element> i_Elements) override;
    RecordList m_List;
};
template <class T>
class TitleList : public TitleListDocument {
public:
    using Record = std::shared_ptr<const T>;
    Record GetEntryByIndex(int i_Index) const { return std::static_pointer_cast<const T>(m_List.At(i_Index)); }
    Record GetEntryById(const std::string& i_Id) const { return std::static_pointer_cast<const T>(m_List.Find(i_Id)); }
    auto begin() const { return RecordsOf<T>(m_List.all()).begin(); }
    auto end() const { return RecordsOf<T>(m_List.all()).end(); }

protected:
    template <class F>
    void ChangeAll(F i_Change) { // those who hold the old records keep them as they were
        for (int i = 0; i < entriesCount(); ++i) {
            auto changed = std::make_shared<T>(*GetEntryByIndex(i));
            i_Change(*changed);
            m_List.Replace(i, changed);
        }
    }

private:
    Element Read(const Json& i_Element) const override {
        auto record = Make<T>(i_Element);
        return record ? Element{IdentifierOf(*record), record} : Element();
    }
};

// Records gathered by something that several share: sockets by their aircraft. The record says by what in GetGroup().
class GroupedDocument : public RecordsDocument {
public:
    const std::vector<std::string>& GetIdList() const { return m_Groups.ids(); }
    void Clear() override { m_Groups.Clear(); }

protected:
    void Take(std::vector<Element> i_Elements) override;
    RecordGroups m_Groups;
};
template <class T>
class GroupedList : public GroupedDocument {
public:
    using Record = std::shared_ptr<const T>;
    RecordsOf<T> GetGroup(const std::string& i_Id) const { return RecordsOf<T>(m_Groups.Get(i_Id)); }

private:
    Element Read(const Json& i_Element) const override {
        auto record = Make<T>(i_Element);
        return record ? Element{record->GetGroup(), record} : Element();
    }
};

// The levels of each item, 1 to n without gaps: "lv" only orders them. A record with c_bLevelsAsWritten keeps both.
class LevelsDocument : public GroupedDocument {
public:
    int itemCount() const { return int(m_Groups.ids().size()); }
    int GetMaxLevelFor(const std::string& i_Id) const { return int(m_Groups.Get(i_Id).size()); }

protected:
    void Take(std::vector<Element> i_Elements) override;
    const AnyRecord& At(const std::string& i_Id, int i_Level) const; // none when there is no such level
};
template <class T>
class LevelLists : public LevelsDocument {
public:
    using Record = std::shared_ptr<const T>;
    RecordsOf<T> GetItemsByID(const std::string& i_Id) const { return RecordsOf<T>(m_Groups.Get(i_Id)); }
    Record GetByIdAndLevel(const std::string& i_Id, int i_Level) const {
        return std::static_pointer_cast<const T>(At(i_Id, i_Level));
    }

private:
    Element Read(const Json& i_Element) const override {
        auto record = Make<T>(i_Element);
        if (!record) return {};
        constexpr bool bAsWritten = requires {
            T::c_bLevelsAsWritten;
        };
        return {record->id, record, bAsWritten ? nullptr : &record->level};
    }
};

// One record, which the entry is itself: GamePlayFab::Get<PTD_GunsConfig>()->minPrecision.
class SettingsDocument : public ZoGamePlayFabTitleDataEntry {
protected:
    static const Json& SettingsIn(const Json& i_Value, bool i_bFirstOfArray); // null when it is of another shape
};
template <class T>
class TitleSettings : public SettingsDocument, public T {
public:
    void Clear() override { static_cast<T&>(*this) = T(); }

protected:
    void ParseValue(const Json& i_Value) override {
        Clear();
        constexpr bool bFirstOfArray = requires {
            T::c_bFirstOfArray;
        };
        if (const Json& settings = SettingsIn(i_Value, bFirstOfArray); settings.IsObject())
            ReadJson(settings, static_cast<T&>(*this));
    }
};

} // namespace game
