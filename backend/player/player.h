// Player is what the backend keeps of one player. Everything happens inside the transaction of the call that needs it.
#pragma once

#include "backend/storage/database.h"
#include "engine/json/json.h"
#include "framework/backend/documents.h"
#include "game/economy/player_state.h"

namespace backend {
using namespace engine;

using game::Currency;
using game::RuleBroken;

class Content;

class Player {
public:
    Player(Database& i_Database, std::string i_Id) : m_Database(i_Database), m_Id(std::move(i_Id)) {}
    const std::string& id() const { return m_Id; }
    Database& database() { return m_Database; }

    bool HasDocument(const std::string& i_Key);
    Json Document(const std::string& i_Key); // null when there is none
    void Write(const std::string& i_Key, const Json& i_Document) { WriteText(i_Key, i_Document.Write()); }
    std::optional<std::string> Text(const std::string& i_Key); // as it is stored
    void WriteText(const std::string& i_Key, const std::string& i_Text);
    void Drop(const std::string& i_Key);
    // Lists that get one more with each match, and of which only the newest are kept. They lie entry by entry, so that adding
    // one costs the same however long they are; read they are documents like the others, but they are never written whole.
    static constexpr const char* c_GrowingLists[] = {"Redeems", "FightStatsUncompressed"};
    void Append(const std::string& i_Key, const Json& i_Entry, int i_Kept);
    // Whom the player belongs to others decide, too: this document is made when it is read, and rides on every answer.
    static constexpr const char* c_CurrentSquadron = "CurrentSquadron";
    void ChangeEntry(const std::string& i_Key, const char* i_IdPath, const std::string& i_Id, const Json& i_Entry);
    void EachDocument(const std::function<void(const std::string& i_Key, const std::string& i_Text)>& i_Take);
    // As the game's own class reads it:   auto hangar = player.Read<game::PUD_Hangar>();   ...   player.Write(*hangar);
    template <class T>
    std::unique_ptr<T> Read() {
        return Read<T>(T::c_Key);
    }
    template <class T>
    void Write(const T& i_Entry) {
        Write(T::c_Key, i_Entry.ToJson());
    }
    template <class T>
    std::unique_ptr<T> Read(const std::string& i_Key) {
        auto entry = std::make_unique<T>();
        entry->Parse(Document(i_Key));
        return entry;
    }
    void Write(const std::string& i_Key, const framework::ZoGamePlayFabPlayerDataEntry& i_Entry) {
        Write(i_Key, i_Entry.ToJson());
    }

    int32_t Balance(Currency::Kind i_Currency);                          // one of Currency::c_Balances
    void ChangeBalance(Currency::Kind i_Currency, int64_t i_Difference); // RuleBroken: there is too little
    int32_t Statistic(const char* i_Name);
    void SetStatistic(const char* i_Name, int32_t i_Value);
    // Every document and figure remembers when it last changed, counted in changes of this player. So the game hears in each
    // answer what is newer than what it knows, whoever changed it, and also when an earlier answer was lost.
    int64_t ChangesSoFar();
    int64_t CountChange(); // the number of a new one
    // Documents by key, as text, and figures. Growing lists are left out: functions answer what is new in them.
    void EachChangeSince(int64_t i_Change,
                         const std::function<void(const std::string&, const std::string&)>& i_Document,
                         const std::function<void(const std::string&, int32_t)>& i_Statistic);
    static constexpr const char* c_Statistics[] = {
        "Exp", "MaxDamage", "MaxKill", "MaxVictory", "CurrentVictory", "TotalWonMatches", "TotPlayedBattles"};

    // A repeated call gets the answer of the first: nothing is granted or charged twice. Only the latest answers are kept: who
    // repeats a call does so soon.
    std::optional<std::string> AnswerOfCall(const std::string& i_CallId);
    void RememberCall(const std::string& i_CallId, const std::string& i_Answer);

    // Whatever a player must have and this one lacks: a new account gets all of it.
    void CreateMissingDocuments(const Content& i_Content);

private:
    std::string ListText(const std::string& i_Key);
    std::string SquadronText();
    Database& m_Database;
    std::string m_Id;
};

} // namespace backend
