// The shapes that the documents of the title data have. A document is a record with its list of fields, and one line:
//
//   struct PTD_Map { std::string id, ...; void Visit(Fields& v); };
//   class PTD_Maps final : public TitleList<PTD_Map> {};                    // an array of records
//   class PTD_EnginesMatch final : public LevelLists<PTD_EngineMatch> {};   // an array of levels, gathered by item
//   class PTD_GunsConfig final : public TitleSettings<GunsConfig> {};       // one record: an object, or the first of an array
//
// Its key, getter and class then stand in one row of game_playfab.h. Reading never fails: what is no object, or raises while
// it is read, is left out, and the rest stays. A record that was handed out stays valid when its document is read again.
#pragma once

#include "engine/json/json_fields.h"
#include "framework/backend/data_stores.h"
#include "framework/backend/playfab_utils.h"
#include "game/records/collection.h"

#include <functional>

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

// Calls with every element that is an object; one that raises is left out with an error line.
void EachElement(const Json& i_Document, const std::function<void(const Json& i_Element)>& i_Take);

// A record with IsKept() says itself whether it takes part.
template <class T>
class TitleList : public ZoGamePlayFabTitleDataEntry {
public:
    using Record = std::shared_ptr<const T>;
    int entriesCount() const { return m_List.entriesCount(); }
    Record GetEntryByIndex(int i_Index) const { return m_List.GetEntryByIndex(i_Index); }
    Record GetEntryById(const std::string& i_Id) const { return m_List.GetEntryById(i_Id); }
    int FindEntryIndexById(std::string_view i_Id) const { return m_List.FindIndexById(i_Id); }
    auto begin() const { return m_List.begin(); }
    auto end() const { return m_List.end(); }

    void Clear() override { m_List.Clear(); }
    void Parse(const Json& i_Document) override {
        Clear();
        EachElement(i_Document, [this](const Json& i_Element) {
            auto record = std::make_shared<const T>(FromJson<T>(i_Element));
            if constexpr (requires { record->IsKept(); })
                if (!record->IsKept()) return;
            m_List.AddEntry(std::move(record));
        });
    }

protected:
    template <class F>
    void ChangeAll(F i_Change) { // those who hold the old records keep them as they were
        IdentifiableCollection<const T> changed;
        for (const Record& record : m_List) {
            auto copy = std::make_shared<T>(*record);
            i_Change(*copy);
            changed.AddEntry(std::move(copy));
        }
        m_List = std::move(changed);
    }

private:
    IdentifiableCollection<const T> m_List;
};

// Records gathered under an id, in the order in which ids appear first.
template <class T>
class Grouped {
public:
    using Record = std::shared_ptr<const T>;
    using List = std::vector<Record>;
    int count() const { return m_Groups.count(); }
    const std::vector<std::string>& ids() const { return m_Groups.keys(); }
    const List& Get(const std::string& i_Id) const { // an empty list for an unknown id
        static const List s_None;
        auto found = m_Groups.GetValue(i_Id);
        return found ? *found : s_None;
    }
    void Add(const std::string& i_Id, Record i_Record) {
        if (!m_Groups.ContainsKey(i_Id)) m_Groups.Add(i_Id, std::make_shared<List>());
        m_Groups.GetValue(i_Id)->push_back(std::move(i_Record));
    }
    void Clear() { m_Groups.Clear(); }

private:
    ZoDictionaryList<std::string, std::shared_ptr<List>> m_Groups;
};

// The levels of each item, 1 to n without gaps: "lv" only orders them. A record with c_bLevelsAsWritten keeps both.
template <class T>
class LevelLists : public ZoGamePlayFabTitleDataEntry {
public:
    using Record = std::shared_ptr<const T>;
    using List = std::vector<Record>;
    int itemCount() const { return m_Items.count(); }
    const std::vector<std::string>& GetIdList() const { return m_Items.ids(); }
    const List& GetItemsByID(const std::string& i_Id) const { return m_Items.Get(i_Id); }
    Record GetByIdAndLevel(const std::string& i_Id, int i_Level) const {
        const List& levels = GetItemsByID(i_Id);
        return i_Level < 1 || i_Level > int(levels.size()) || i_Id.empty() ? nullptr : levels[size_t(i_Level - 1)];
    }
    int GetMaxLevelFor(const std::string& i_Id) const { return int(GetItemsByID(i_Id).size()); }

    void Clear() override { m_Items.Clear(); }
    void Parse(const Json& i_Document) override {
        Clear();
        ZoDictionaryList<std::string, std::vector<std::shared_ptr<T>>> read;
        EachElement(i_Document, [&](const Json& i_Element) {
            auto record = std::make_shared<T>(FromJson<T>(i_Element));
            auto levels = read.GetValue(record->id);
            levels.push_back(record);
            read.Set(record->id, std::move(levels));
        });
        for (const std::string& id : read.keys()) {
            auto levels = read.GetValue(id);
            if constexpr (!requires { T::c_bLevelsAsWritten; }) {
                for (size_t i = 0; i + 1 < levels.size(); ++i) // the order of equal levels is part of the format
                    for (size_t j = i + 1; j < levels.size(); ++j)
                        if (levels[j]->level < levels[i]->level) std::swap(levels[i], levels[j]);
                for (size_t i = 0; i < levels.size(); ++i) levels[i]->level = int32_t(i + 1);
            }
            for (auto& level : levels) m_Items.Add(id, std::move(level));
        }
    }

private:
    Grouped<T> m_Items;
};

// One record, which the entry is itself: GetGunsConfig()->minPrecision.
template <class T>
class TitleSettings : public ZoGamePlayFabTitleDataEntry, public T {
public:
    void Clear() override { static_cast<T&>(*this) = T(); }
    void Parse(const Json& i_Document) override {
        Clear();
        Json document = ZoPlayFabUtils::ConvertObject(i_Document);
        const Json& settings = document.IsArray() ? document[0] : document;
        constexpr bool bFirstOfArray = requires {
            T::c_bFirstOfArray;
        };
        if (settings.IsObject() && document.IsArray() == bFirstOfArray) ReadJson(settings, static_cast<T&>(*this));
    }
};

} // namespace game
