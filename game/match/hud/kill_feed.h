// The kill feed tells who shot down whom: a line for each lost aircraft, the newest at the top. A line leaves after a
// while, or when there are too many. It goes on listening while the menu hides it: whoever fell meanwhile is there
// afterwards.
#pragma once

#include "engine/ui/label.h"
#include "game/match/hud/objective_mark.h"

namespace game {

struct GameLog {
    enum class Kind : int32_t { AircraftDestroyedByAircraft, AircraftDestroyedByUnit, AircraftCrashed };
    Kind kind = Kind::AircraftDestroyedByAircraft;
    struct Who {
        std::string name, aircraft; // a wave's aircraft have no name, units no aircraft
        Color color;
        std::string InWords(bool i_bWithAircraft = true) const; // "Ironside (Fulmar)"
    };
    Who killer, killed;
    ObjectiveLook place; // that the shooting unit belongs to
    bool bWater = false; // where it crashed
    bool bOwn = false;   // the player has a part in it
};

class UIElement_GameLog : public Component, protected UIBinder {
public:
    void SetData(const GameLog& i_Log, const Color& i_Own, const Color& i_Enemy); // the sides' colours
    void Visit(Fields& v) override;

private:
    void WriteNames(const GameLog& i_Log, bool i_bWithAircraft);
    float RoomForText() const;
    void Arrange();
    Ref<Visual> m_Room; // from the scores to the edge
    Ref<Visual> m_Plate, m_KillIcon;
    Ref<TextLabel> m_Killer, m_Killed;
    Ref<UIElement_ObjectiveBase> m_Pin;
    float m_PinWidth = 30;
    Color m_PlateColor, m_OwnPlateColor;
    float m_Gap = 10;
};

class UIPage_GameLog : public ObjectivePage {
public:
    void AddNewLog(const GameLog& i_Log);
    int lineCount() const { return int(m_LogEntries.size()); }
    void Visit(Fields& v) override;

protected:
    void OnAwakeCallback() override;
    void OnReferencesChanged() override;
    void OnTick() override;

private:
    struct LogEntry { // oldest first
        Ref<UIElement_GameLog> line;
        double end = 0;  // when it leaves
        float place = 0; // where it is on its way down, in lines
    };
    void OnAircraftDestroyed(EntityHealth& i_Health, const EntityHealthDamageSource& i_Source,
                             const EntityDamagedEventParams& i_Params);
    Color ColorOfAircraft(const SceneObject& i_Aircraft) const;
    void Release(size_t i_Index);
    Ref<UIElement_GameLog> m_Template;
    int32_t m_MaxConcurrentLog = 5;
    Vector2 m_LogDuration{5, 7}; // s: fades from the first, gone with the second
    float m_LogShiftTime = 0.2f, m_LineHeight = 38;
    Color m_BossColor{1, 1, 1};
    std::vector<Ref<UIElement_GameLog>> m_Free;
    std::vector<LogEntry> m_LogEntries;
    Ref<GameMode> m_HeardFrom;
    Listening m_InMatch;
};

} // namespace game
