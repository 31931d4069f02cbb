// The shapes that the player's documents have. As with title data a document is a record with its list of fields, a class
// with its key. Copying, merging what a function of the backend
// answered, and telling about changes are done here for all of them.
//
//   struct PUD_Profile final : UserRecord<PublicProfile> { static constexpr const char* c_Key = "Profile"; };  // one record
//   struct PUD_Hangar final : UserList<PUD_Slot> { static constexpr const char* c_Key = "Hangar"; };           // an array
//
//   GamePlayFab::Get<PUD_Hangar>()->onChangedEvent().Subscribe(this, &HangarScene::OnSlotChanged);
#pragma once

#include "engine/json/json_fields.h"
#include "engine/objects/event.h"
#include "framework/backend/data_version.h"
#include "framework/backend/document_values.h"
#include "game/common/documents.h"
#include "game/records/collection.h"

#include <algorithm>

namespace game {

// One record, which the entry is itself. Events carry it as it was and as it is.
template <class T>
class UserRecord : public ZoGamePlayFabPlayerDataEntry, public T {
public:
    const T& record() const { return *this; }
    void Clear() override { Take(T()); }
    Json ToJson() const override { return engine::ToJson(record()); }
    std::function<void()> Renew(const Json& i_Newer) override {
        const T before = record();
        Parse(i_Newer);
        return [this, before] {
            if (!(record() == before)) m_OnChangedEvent.Raise(before, *this);
        };
    }
    void CopyFrom(const T& i_Other) { Take(i_Other); }

    void Update(const T& i_Newer) { // an equal one changes nothing and tells nobody
        if (record() == i_Newer) return;
        const T before = record();
        Take(i_Newer);
        m_OnChangedEvent.Raise(before, *this);
    }
    template <class F>
    void Change(F i_Change) { // Change([](auto& profile) { profile.bIsPublic = true; })
        T changed = record();
        i_Change(changed);
        Update(changed);
    }
    auto& onChangedEvent() { return m_OnChangedEvent.port(); }

private:
    void ParseValue(const Json& i_Value) override { Take(i_Value.IsObject() ? FromJson<T>(i_Value) : T()); }
    void Take(const T& i_Record) {
        static_cast<T&>(*this) = i_Record;
        DataVersion::Move();
    }
    Event<const T&, const T&> m_OnChangedEvent;
};

class UserListDocument : public ZoGamePlayFabPlayerDataEntry {
public:
    int count() const { return m_List.count(); }
    void Clear() override { m_List.Clear(); }
    Json ToJson() const final;

protected:
    void ParseValue(const Json& i_Value) final;
    virtual void Read(const Json& i_Element) = 0;
    virtual Json Write(const AnyRecord& i_Record) const = 0;
    RecordList m_List;
};

// An array of records, which only Change and its relatives alter: whoever holds one sees it as it was. Of two records with
// one id both stay, and the first is found. A record with IsKept() says whether it belongs here at all; one with
// Merge(newer) says itself what it takes of a newer copy.
template <class T>
class UserList : public UserListDocument {
public:
    using Entry = std::shared_ptr<const T>;
    Entry GetByIndex(int i_Index) const { return std::static_pointer_cast<const T>(m_List.At(i_Index)); }
    Entry GetById(std::string_view i_Id) const { return GetByIndex(m_List.FirstIndexOf(i_Id)); }
    auto begin() const { return RecordsOf<T>(m_List.all()).begin(); }
    auto end() const { return RecordsOf<T>(m_List.all()).end(); }

    Entry Add(T i_Record) {
        if constexpr (requires { i_Record.IsKept(); })
            if (!i_Record.IsKept()) return nullptr;
        auto record = std::make_shared<const T>(std::move(i_Record));
        m_List.Add(IdentifierOf(*record), record);
        return record;
    }
    void CopyFrom(const UserList& i_Other) { // records never change, so both may hold them
        m_List = i_Other.m_List;
        DataVersion::Move();
    }
    std::function<void()> Renew(const Json& i_Newer) override {
        const RecordList before = m_List;
        Parse(i_Newer);
        return [this, before] { TellChangesSince(before); };
    }

    // Takes what is newer, adds what is new, and removes nothing.
    void Update(const UserList& i_Newer) {
        for (const Entry newer : i_Newer) {
            const std::string id = IdentifierOf(*newer);
            if constexpr (requires(T & o_Record) { o_Record.Merge(*newer); })
                Change(id, [&](T& o_Record) { o_Record.Merge(*newer); });
            else if (!id.empty())
                Put(m_List.FirstIndexOf(id), id, *newer);
        }
    }
    // Changes the record of this id, made anew when there is none; one that is left as it was made is not kept.
    template <class F>
    void Change(const std::string& i_Id, F i_Change) {
        if (i_Id.empty()) return;
        const int index = m_List.FirstIndexOf(i_Id);
        T record = Before(index, i_Id);
        i_Change(record);
        SetIdentifierOf(record, i_Id);
        if (index >= 0 || !(record == Before(index, i_Id))) Put(index, i_Id, record);
    }
    // Carries the id, the record before (one with nothing but its id when it is new) and after (the same for one that is
    // gone). What changes nothing tells nobody.
    auto& onChangedEvent() { return m_OnChangedEvent.port(); }

private:
    void Read(const Json& i_Element) override { Add(FromJson<T>(i_Element)); }
    Json Write(const AnyRecord& i_Record) const override {
        return engine::ToJson(*std::static_pointer_cast<const T>(i_Record));
    }
    static T Blank(const std::string& i_Id) {
        T record;
        SetIdentifierOf(record, i_Id);
        return record;
    }
    T Before(int i_Index, const std::string& i_Id) const { return i_Index >= 0 ? *GetByIndex(i_Index) : Blank(i_Id); }
    void TellChangesSince(const RecordList& i_Before) {
        const RecordList now = m_List; // whoever hears of one change may make another
        auto find = [](const RecordList& i_List, const std::string& i_Id) {
            return std::static_pointer_cast<const T>(i_List.At(i_List.FirstIndexOf(i_Id)));
        };
        for (const Entry after : RecordsOf<T>(now.all())) {
            const std::string id = IdentifierOf(*after);
            const Entry before = find(i_Before, id);
            if (!id.empty() && (!before || !(*before == *after)))
                m_OnChangedEvent.Raise(id, before ? *before : Blank(id), *after);
        }
        for (const Entry before : RecordsOf<T>(i_Before.all()))
            if (const std::string id = IdentifierOf(*before); !id.empty() && !find(now, id))
                m_OnChangedEvent.Raise(id, *before, Blank(id));
    }
    void Put(int i_Index, const std::string& i_Id, const T& i_Record) {
        const T before = Before(i_Index, i_Id);
        if (i_Index >= 0 && before == i_Record) return;
        if (i_Index >= 0)
            m_List.Replace(i_Index, std::make_shared<const T>(i_Record));
        else if (!Add(i_Record))
            return;
        DataVersion::Move();
        m_OnChangedEvent.Raise(i_Id, before, i_Record);
    }
    Event<const std::string&, const T&, const T&> m_OnChangedEvent;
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
    Json ToJson() const override { return engine::ToJson(m_Texts); }

private:
    void ParseValue(const Json& i_Value) override;
    std::vector<std::string> m_Texts;
};

} // namespace game
