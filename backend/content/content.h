// The title data that the backend works with, and the same file as the game downloads it.
#pragma once

#include "backend/content/calendar.h"
#include "engine/json/json.h"
#include "framework/backend/documents.h"

#include <map>
#include <memory>

namespace backend {
using namespace engine;

class Content {
public:
    // Reads content/documents: a file for each document, in folders of any depth, and the tables. Throws with the file's name for a bad one.
    // Those of a second folder join them, or take the place of one with the same name.
    explicit Content(const std::string& i_Folder, const std::string& i_MoreFolder = {});
    // Rewrites what the calendar decides when another day of the game has begun; true: it has. Documents that somebody holds
    // are read again in place, so never call it while a function runs.
    bool Renew(DateTime i_Now);
    const Calendar& calendar() const { return m_Calendar; }
    const std::map<std::string, std::string>& texts() const { return m_Texts; } // by key
    std::string TitleDataFile() const;                                          // one object, key to text
    const Json& newAccount() const { return m_NewAccount; }
    const Json& chestCycles() const { return m_ChestCycles; } // which chests victories bring, in order
    const Json& letters() const { return m_Letters; }         // that the game itself writes
    const Json& giftCodes() const { return m_GiftCodes; }     // those that come with the game
    const Json& experiments() const { return m_Experiments; } // that some players take part in
    const Json& service() const { return m_Service; }         // when the backend is closed, in Unix seconds
    Json Document(const std::string& i_Key) const;
    // For what changes while a host runs. Who asks for it by name hears of it; the version stays.
    void ChangeDocument(const std::string& i_Key, const Json& i_Document);
    // What a developer tries, by key, in place of what ships; none: all is as it was. What the calendar writes stays its own.
    void Try(const std::map<std::string, std::string>& i_Others);
    void SetExperiments(const Json& i_Experiments);
    // As this player has it. It holds until the next call is answered.
    const Content& For(const std::string& i_Account) const;
    const Content& ofMost() const { return m_OfMost ? *m_OfMost : *this; } // of those in no experiment

    // A document as the game's own class reads it: content.Get<game::PTD_Maps>(). One of several that share a class is
    // asked for by its key.
    template <class T>
    const T& Get() const {
        return Get<T>(T::c_Key);
    }
    template <class T>
    const T& Get(const std::string& i_Key) const {
        return static_cast<const T&>(
            Entry(i_Key, []() -> std::unique_ptr<TitleEntry> { return std::make_unique<T>(); }));
    }
    using TitleEntry = framework::ZoGamePlayFabTitleDataEntry;
    const TitleEntry& Entry(const std::string& i_Key, std::unique_ptr<TitleEntry> (*i_Make)()) const {
        auto& entry = m_Entries[i_Key];
        if (!entry) {
            entry = i_Make();
            entry->Parse(Document(i_Key));
        }
        return *entry;
    }

private:
    Content() = default;
    const Content* m_OfMost = nullptr; // none: this is it
    void ReadFolder(const std::string& i_Folder, bool i_bReplace);
    std::map<std::string, std::string> m_Texts;
    Json m_NewAccount, m_Service, m_ChestCycles, m_GiftCodes, m_Letters, m_Experiments;
    Calendar m_Calendar;
    std::map<std::string, std::string> m_Files;   // the texts before the calendar changed them
    std::map<std::string, std::string> m_Shipped; // those before a developer tried others; empty: he has not
    DateTime m_Today;
    mutable std::map<std::string, std::unique_ptr<framework::ZoGamePlayFabTitleDataEntry>> m_Entries;
    mutable std::map<std::vector<std::string>, std::unique_ptr<Content>> m_Variants; // by experiments
};

} // namespace backend
