// The shapes that the player's documents have. As with title data a document is a record with its list of fields; copying,
// merging what a function of the backend answered, and telling about changes are done here for all of them.
//
//   class PUD_Profile final : public UserRecord<PublicProfile> {};      // one record, which the entry is itself
//   class PUD_Hangar final : public UserList<PUD_Slot> {};              // an array of records
#pragma once

#include "engine/json/json_fields.h"
#include "engine/objects/event.h"
#include "framework/backend/data_stores.h"
#include "framework/backend/playfab_utils.h"
#include "game/records/collection.h"

#include <algorithm>

namespace game {

template <class T>
class UserRecord : public ZoGamePlayFabPlayerDataEntry, public T {
public:
    const T& record() const { return *this; }
    void Clear() override { Take(T()); }
    void Parse(const Json& i_Document) override {
        Clear();
        if (Json document = ZoPlayFabUtils::ConvertObject(i_Document); document.IsObject()) Take(FromJson<T>(document));
    }
    Json ToJson() const override { return engine::ToJson(record()); }
    void CopyFrom(const T& i_Other) { Take(i_Other); }

    void Update(const T& i_Newer) { // an equal one changes nothing and tells nobody
        if (record() == i_Newer) return;
        Take(i_Newer);
        m_OnChangedEvent.Raise(*this);
    }
    template <class F>
    void Change(F i_Change) { // Change([](auto& profile) { profile.bIsPublic = true; })
        T changed = record();
        i_Change(changed);
        Update(changed);
    }
    auto& onChangedEvent() { return m_OnChangedEvent.port(); }

private:
    void Take(const T& i_Record) { static_cast<T&>(*this) = i_Record; }
    Event<const T&> m_OnChangedEvent;
};

// Of two records with one id both stay, and the first is found. A record with IsKept() says whether it belongs here at all;
// one with Merge(newer) says itself what it takes of a newer copy.
template <class T>
class UserList : public ZoGamePlayFabPlayerDataEntry {
public:
    using Entry = std::shared_ptr<T>;
    int count() const { return int(m_Entries.size()); }
    Entry GetByIndex(int i_Index) const {
        return i_Index < 0 || i_Index >= count() ? nullptr : m_Entries[size_t(i_Index)];
    }
    Entry GetById(std::string_view i_Id) const {
        for (const Entry& entry : m_Entries)
            if (!i_Id.empty() && IdentifierOf(*entry) == i_Id) return entry;
        return nullptr;
    }
    auto begin() const { return m_Entries.begin(); }
    auto end() const { return m_Entries.end(); }

    Entry Add(T i_Record) {
        if constexpr (requires { i_Record.IsKept(); })
            if (!i_Record.IsKept()) return nullptr;
        m_Entries.push_back(std::make_shared<T>(std::move(i_Record)));
        return m_Entries.back();
    }
    void Clear() override { m_Entries.clear(); }
    void Parse(const Json& i_Document) override {
        Clear();
        Json document = ZoPlayFabUtils::ConvertObject(i_Document);
        for (const Json& element : document.elements())
            if (element.IsObject()) Add(FromJson<T>(element));
    }
    Json ToJson() const override {
        Json array = Json::Array();
        for (const Entry& entry : m_Entries) array.Append(engine::ToJson(*entry));
        return array;
    }
    void CopyFrom(const UserList& i_Other) { // records of its own
        std::vector<Entry> copies;
        for (const Entry& entry : i_Other.m_Entries) copies.push_back(std::make_shared<T>(*entry));
        m_Entries = std::move(copies);
    }

    // Takes what is newer, adds what is new, and removes nothing.
    void Update(const UserList& i_Newer) {
        for (const Entry& newer : i_Newer.m_Entries)
            if (std::string id = IdentifierOf(*newer); !id.empty())
                Change(id, [&](T& o_Record) {
                    if constexpr (requires { o_Record.Merge(*newer); })
                        o_Record.Merge(*newer);
                    else
                        o_Record = *newer;
                });
    }
    // Changes the record of this id, made anew when there is none, and tells about it when something did change.
    template <class F>
    void Change(const std::string& i_Id, F i_Change) {
        Entry entry = GetById(i_Id);
        T before = entry ? *entry : T(), after = before;
        i_Change(after);
        if (entry && before == after) return;
        entry ? void(*entry = after) : void(Add(after));
        m_OnChangedEvent.Raise(i_Id);
    }
    auto& onChangedEvent() { return m_OnChangedEvent.port(); }

private:
    std::vector<Entry> m_Entries;
    Event<const std::string&> m_OnChangedEvent;
};

// A document that is a list of texts.
class UserTexts : public ZoGamePlayFabPlayerDataEntry {
public:
    const std::vector<std::string>& texts() const { return m_Texts; }
    bool Contains(std::string_view i_Text) const {
        return std::find(m_Texts.begin(), m_Texts.end(), i_Text) != m_Texts.end();
    }
    void Add(std::string i_Text) {
        if (!i_Text.empty()) m_Texts.push_back(std::move(i_Text));
    }
    void Clear() override { m_Texts.clear(); }
    void Parse(const Json& i_Document) override {
        Clear();
        Json document = ZoPlayFabUtils::ConvertObject(i_Document);
        for (const Json& element : document.elements()) Add(element.AsText());
    }
    Json ToJson() const override { return engine::ToJson(m_Texts); }

private:
    std::vector<std::string> m_Texts;
};

} // namespace game
