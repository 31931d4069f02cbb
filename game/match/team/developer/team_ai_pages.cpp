/*
 * Shows the state of the team minds without giving orders. The base page finds the minds through
 * the game mode and turns a team, or a squad's index, into a colour; the list page and the map
 * page build on that and gather their content anew on each tick. The map keeps its markers from
 * tick to tick and hides those it doesn't need. The shape drawing stands apart and goes straight
 * to the behaviour trees of living aircraft.
 */
#include "game/match/team/developer/team_ai_pages.h"

#include "engine/objects/fields.h"
#include "engine/ui/label.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/match/ai/aircraft_ai.h"
#include "game/match/ai/aircraft_ai_utils.h"
#include "game/match/aircraft/aircraft_manager.h"
#include "game/match/combat/places/control_point.h"
#include "game/match/team/match_team_ais.h"

namespace game {

void UIElement_DebugAircraftAi::Visit(Fields& v) {
    v("model", m_Model);
    v("action", m_Action);
    v("background", m_Background);
}
void UIElement_DebugAircraftAi::Set(const std::string& i_Model, const std::string& i_Action, const Color& i_TeamColor) {
    UIBinder::Bind(m_Model, i_Model);
    UIBinder::Bind(m_Action, i_Action);
    m_Background->SetColor(i_TeamColor);
}

void PilotShapes::OnLateUpdate() {
    for (int i = 0; i < AircraftManager::aircraftCountMain(); ++i) {
        const Aircraft* aircraft = AircraftManager::GetAircraftMain(i);
        const AircraftAI* ai = AircraftAIUtils::IsAlive(aircraft) ? aircraft->GetComponent<AircraftAI>() : nullptr;
        if (ai && ai->aiModeEntry() && ai->aiModeEntry()->behaviorTree())
            ai->aiModeEntry()->behaviorTree()->DrawShapes();
    }
}

void DebugTeamAiPage::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("ownColor", m_OwnColor);
    v("opponentColor", m_OpponentColor);
    v("neutralColor", m_NeutralColor);
}
const std::vector<std::unique_ptr<MatchTeamAi>>& DebugTeamAiPage::teamAis() const {
    // The result is a reference, so the empty list has to outlive the call.
    static const std::vector<std::unique_ptr<MatchTeamAi>> s_None;
    const auto* minds = gameMode() ? gameMode()->GetComponent<MatchTeamAis>() : nullptr;
    return minds ? minds->teamAis() : s_None;
}
const Color& DebugTeamAiPage::ColorOf(const Team* i_Team) const {
    if (!i_Team) return m_NeutralColor;
    return i_Team == referenceTeam() ? m_OwnColor : m_OpponentColor;
}
Color DebugTeamAiPage::ColorOfSquad(const MatchTeamAi& i_Mind, int i_Index) const {
    constexpr int c_Shades = 5;
    constexpr float c_LightestPart = 0.45f;
    // Blends the team's colour towards the neutral one in five shades, then begins again: index 0
    // is the plain colour, 3 goes 0.45 * 3 / 5 = 0.27 of the way, 4 goes 0.36, and 5 is plain
    // again. Staying below 0.45 keeps the team's own colour dominant.
    return Lerp(ColorOf(&i_Mind.refTeam()), m_NeutralColor, c_LightestPart * float(i_Index % c_Shades) / c_Shades);
}

// --- the squads ---

void UIPage_DebugTeamAi::Visit(Fields& v) {
    DebugTeamAiPage::Visit(v);
    v("teamLists", m_TeamLists);
}
void UIPage_DebugTeamAi::Describe(const SquadAi& i_Squad, const Color& i_Color, std::vector<Line>& o_Lines) const {
    const std::string mission = i_Squad.mission()->GetDescription();
    // The mission is a heading: its action stays empty, and it is highlighted to stand out from
    // its bots.
    o_Lines.push_back({i_Squad.bIsTemporary() ? "[TEMP] " + mission : mission, "", i_Color, true});
    for (int i = 0; i < i_Squad.botCount(); ++i) {
        const BotAi& bot = *i_Squad.GetBotByIndex(i);
        const Aircraft* aircraft = bot.aircraft();
        const std::string name = bot.playerInstance() ? bot.playerInstance()->competitor().playerName : "";
        // A bot without an aircraft keeps its row, with an empty id and the action of value 0. Of
        // the bots, the one this page follows is highlighted.
        o_Lines.push_back({(aircraft ? aircraft->entityId() : "") + " [" + name + "]", NameOf(bot.GetSelectedAction()),
                           i_Color, aircraft && &aircraft->object() == referenceGo()});
    }
}
void UIPage_DebugTeamAi::OnTick() {
    // Stops at the shorter of the two, so with two lists and three minds the third team isn't
    // shown.
    for (size_t team = 0; team < m_TeamLists.size() && team < teamAis().size(); ++team) {
        const MatchTeamAi& mind = *teamAis()[team];
        std::vector<Line> lines;
        // Counts on through both kinds of squad, so the temporary ones continue the shades where
        // the lasting ones end.
        int index = 0;
        for (const auto* squads : {&mind.squads(), &mind.temporarySquads()})
            for (const auto& squad : *squads) Describe(*squad, ColorOfSquad(mind, index++), lines);
        // The callback holds its own copy of the lines, so it doesn't depend on the local list,
        // which ends with this turn of the loop.
        m_TeamLists[team]->Fill<UIElement_DebugAircraftAi>(int(lines.size()),
                                                           [lines](UIElement_DebugAircraftAi& o_Row, int i_Index) {
                                                               const Line& line = lines[size_t(i_Index)];
                                                               o_Row.Set(line.text, line.action, line.color);
                                                               o_Row.SetHighlighted(line.bHighlighted);
                                                           });
        m_TeamLists[team]->Refresh();
    }
}

// --- the map ---

// How far each team that does not hold the place is with taking it.
static std::string DescribeShares(const ControlPoint& i_Point) {
    float total = 0, current = 0;
    i_Point.ComputeTotalAndCurrentHealth(total, current);
    std::string text;
    for (int i = 0; i < i_Point.teamDataCount(); ++i) {
        const ControlPoint::TeamData& team = *i_Point.GetTeamDataByIndex(i);
        const bool bHolds = i_Point.referenceTeam() && i_Point.referenceTeam()->teamName() == team.teamName();
        // A total below 1 counts as 1, which avoids dividing by zero. With a total of 200, a team
        // value of 50 gives 25%, and one of 300 is held at 100%.
        const float share = Clamp(team.teamValue() / std::max(total, 1.f), 0, 1);
        if (!bHolds && share > 0) text += Format(" {0} {1}%", team.teamName(), int(std::lround(share * 100)));
    }
    return text;
}
void UIPage_DebugMapTeamAi::Visit(Fields& v) {
    DebugTeamAiPage::Visit(v);
    v("mapRadius", m_MapRadius);
    v("mapObjectivesRoot", m_MapObjectivesRoot);
    v("aircraftPrefab", m_AircraftPrefab);
    v("controlPointPrefab", m_ControlPointPrefab);
}
SceneObject& UIPage_DebugMapTeamAi::NextMarker(const SceneObject& i_Original, std::vector<Ref<SceneObject>>& io_Markers,
                                               size_t& io_Shown, const Transform& i_Place, const Color& i_Color) {
    // A new marker is made once those at hand are used up. The caller starts io_Shown at 0 on each
    // tick, and it ends as the number in use.
    if (io_Shown == io_Markers.size())
        io_Markers.emplace_back(CopyBelow(i_Original, &m_MapObjectivesRoot->transform()));
    SceneObject& marker = *io_Markers[io_Shown++];
    marker.SetActive(true);
    const Vector3& place = i_Place.position();
    const Vector2 onMap = Vector2(place.x, place.z) / std::max(m_MapRadius, 0.01f);
    const float distance = onMap.magnitude();
    // Half the root's width is the rim. With a radius of 10000 and a root 400 wide, a place 5000 m
    // out lands 100 from the middle; one 20000 m out has distance 2, and 2 * 200 / 2 puts it on
    // the rim at 200, in its true direction.
    const Vector2 onDisc = onMap * (m_MapObjectivesRoot->size().x / 2 / std::max(distance, 1.f)); // far ones on the rim
    marker.transform().SetLocalPosition({onDisc.x, onDisc.y, 0});
    if (auto* sign = marker.GetComponentInChildren<Visual>()) sign->SetColor(i_Color);
    return marker;
}
void UIPage_DebugMapTeamAi::OnTick() {
    size_t aircrafts = 0;
    for (const auto& mind : teamAis()) {
        // Begins with the lasting squads as the list page does, so a squad has the same shade on
        // both.
        int index = 0;
        for (const auto& squad : mind->squads()) {
            const Color color = ColorOfSquad(*mind, index++);
            for (int i = 0; i < squad->botCount(); ++i) {
                const Aircraft* aircraft = squad->GetBotByIndex(i)->aircraft();
                if (!AircraftAIUtils::IsAlive(aircraft)) continue;
                const bool bFollowed = &aircraft->object() == referenceGo();
                SceneObject& marker =
                    NextMarker(*m_AircraftPrefab, m_Aircrafts, aircrafts, aircraft->transform(), color);
                constexpr float c_FollowedSize = 1.5f;
                // Set on each tick, as the marker may have stood for the followed aircraft the
                // last time.
                marker.transform().SetLocalScale(Vector3(1, 1, 1) * (bFollowed ? c_FollowedSize : 1));
                const Vector3 heading = aircraft->transform().forward();
                // World x runs to the right on the map and z upwards, so flying along z needs no
                // turn and flying along x one of -90 degrees.
                marker.transform().SetLocalRotation(
                    Quaternion::Euler(0, 0, -std::atan2(heading.x, heading.z) * c_RadToDeg));
            }
        }
    }
    size_t points = 0;
    for (int i = 0; i < ControlPointManager::controlPointCountMain(); ++i)
        if (const ControlPoint* point = ControlPointManager::GetControlPointByIndexMain(i)) {
            SceneObject& marker = NextMarker(*m_ControlPointPrefab, m_ControlPoints, points, point->transform(),
                                             ColorOf(point->referenceTeam()));
            if (auto* name = marker.GetComponentInChildren<TextLabel>())
                name->SetText(point->controlPointName() + DescribeShares(*point));
        }
    // Markers from a tick with more aircraft or points are switched off and kept for later.
    for (size_t i = aircrafts; i < m_Aircrafts.size(); ++i) m_Aircrafts[i]->SetActive(false);
    for (size_t i = points; i < m_ControlPoints.size(); ++i) m_ControlPoints[i]->SetActive(false);
}

} // namespace game

template struct engine::Class<game::PilotShapes>;
template struct engine::Class<game::UIElement_DebugAircraftAi>;
template struct engine::Class<game::UIPage_DebugTeamAi>;
template struct engine::Class<game::UIPage_DebugMapTeamAi>;
