// These assets hold what is authored for each mode of the game and for each side of a match, as rows of the game data.
#pragma once

#include "engine/math/shapes.h"
#include "framework/core/class_reference.h"
#include "game/common/game_data.h"

namespace game {

// How a mode looks. It is found by the mode's asset key: "GM_DOGFIGHT".
class GameModeDataAsset : public GameDataAsset {
public:
    const std::string& gameModePrefab() const { return m_GameModePrefab; } // of the networked object "game_mode"
    int startDelay() const { return m_StartDelay; } // s between "everybody is there" and the start
    int minTeams() const { return m_MinTeams; }
    const ClassInfo* mapsTableType() const; // of the mode's document of maps; none when the class makes no sense
    bool IsPve() const { return m_MinTeams == 1; }
    bool IsPvp() const { return m_MinTeams > 1; }
    void Visit(Fields& v) override;

private:
    std::string m_GameModePrefab;
    int32_t m_StartDelay = 0, m_MinTeams = 0;
    ZoClassTypeReference m_MapsTableType;
};

// How a side of a match looks: "PlayerTeam" and "OpponentTeam", by the player's eyes and not by the team's name.
class TeamInfoDataAsset : public GameDataAsset {
public:
    const Color& mainColor() const { return m_MainColor; }
    int secondaryColorCount() const { return int(m_SecondaryColors.size()); }
    bool IsValidSecondaryColorIndex(int i_Index) const { return i_Index >= 0 && i_Index < secondaryColorCount(); }
    const Color& GetSecondaryColorByIndex(int i_Index) const { // the main one for an index that is none
        return IsValidSecondaryColorIndex(i_Index) ? m_SecondaryColors[size_t(i_Index)] : m_MainColor;
    }
    void Visit(Fields& v) override;

private:
    Color m_MainColor{1, 1, 1, 1};
    std::vector<Color> m_SecondaryColors;
};

} // namespace game
