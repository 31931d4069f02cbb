// For developers: what the minds of the teams think, over a running match that is decided here. One page lists the squads
// with their missions and what each bot does, the other shows all of them from above.
#pragma once

#include "engine/ui/scroll.h"
#include "game/match/rules/match_page.h"
#include "game/match/team/match_team_ai.h"

namespace game {

// A row of the page: a mission, or a bot below its own.
class UIElement_DebugAircraftAi : public Component {
public:
    void Set(const std::string& i_Model, const std::string& i_Action, const Color& i_TeamColor);
    void SetHighlighted(bool i_bHighlighted) { m_Background->SetAlpha(i_bHighlighted ? 1 : 0.5f); }
    void Visit(Fields& v) override;

private:
    Ref<TextLabel> m_Model, m_Action;
    Ref<Visual> m_Background;
};

// Draws where every bot steers, and whom it is after.
class PilotShapes : public Component {
protected:
    void OnLateUpdate() override;
};

class DebugTeamAiPage : public MatchPage {
public:
    void Visit(Fields& v) override;

protected:
    const std::vector<std::unique_ptr<MatchTeamAi>>& teamAis() const; // none on a client
    const Color& ColorOf(const Team* i_Team) const;
    Color ColorOfSquad(const MatchTeamAi& i_Mind, int i_Index) const; // lighter from one to the next

private:
    Color m_OwnColor, m_OpponentColor, m_NeutralColor;
};

class UIPage_DebugTeamAi : public DebugTeamAiPage {
public:
    void Visit(Fields& v) override;

protected:
    void OnTick() override;

private:
    struct Line {
        std::string text, action;
        Color color;
        bool bHighlighted;
    };
    void Describe(const SquadAi& i_Squad, const Color& i_Color, std::vector<Line>& o_Lines) const;
    std::vector<Ref<ListView>> m_TeamLists;
};

class UIPage_DebugMapTeamAi : public DebugTeamAiPage {
public:
    void Visit(Fields& v) override;

protected:
    void OnTick() override;

private:
    SceneObject& NextMarker(const SceneObject& i_Original, std::vector<Ref<SceneObject>>& io_Markers, size_t& io_Shown,
                            const Transform& i_Place, const Color& i_Color);
    float m_MapRadius = 10000; // m from the middle to the rim
    Ref<Visual> m_MapObjectivesRoot;
    Ref<SceneObject> m_AircraftPrefab, m_ControlPointPrefab;
    std::vector<Ref<SceneObject>> m_Aircrafts, m_ControlPoints;
};

} // namespace game
