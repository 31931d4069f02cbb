// A player's state as the rules of the economy take it, for the time of one call. Documents are read when a rule first asks
// for them, and written at the end when they have changed.
#pragma once

#include "backend/content/content.h"
#include "backend/player/player.h"

namespace backend {

class Ledger final : public game::PlayerState {
public:
    Ledger(Player& i_Player, const Content& i_Content) : m_Player(i_Player), m_Content(i_Content) {}
    void Save();

    int32_t Balance(Currency::Kind i_Currency) override { return m_Player.Balance(i_Currency); }
    void ChangeBalance(Currency::Kind i_Currency, int64_t i_Difference) override {
        if (i_Difference) m_Player.ChangeBalance(i_Currency, i_Difference);
    }
    int32_t Statistic(const char* i_Name) override { return m_Player.Statistic(i_Name); }
    void SetStatistic(const char* i_Name, int32_t i_Value) override { m_Player.SetStatistic(i_Name, i_Value); }

private:
    framework::ZoGamePlayFabPlayerDataEntry& Document(const std::string& i_Key, MakeDocument i_Make) override;
    const framework::ZoGamePlayFabTitleDataEntry& TitleDocument(const std::string& i_Key,
                                                                MakeTitleDocument i_Make) override;
    struct Held {
        std::unique_ptr<framework::ZoGamePlayFabPlayerDataEntry> document;
        std::string written; // as it is stored
    };
    Player& m_Player;
    const Content& m_Content;
    std::map<std::string, Held> m_Documents;
    std::map<std::string, std::unique_ptr<framework::ZoGamePlayFabTitleDataEntry>> m_Delayed; // with dates of his own
};

} // namespace backend
