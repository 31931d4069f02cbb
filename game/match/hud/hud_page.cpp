/*
 * Answers what the pages over the flight ask in common: where a point of the world falls on the
 * screen, whose side something is on, what it is called, and which aircraft and units are alive. A
 * point goes through PlaceOnScreen into units from the middle of the window, and InsideOf then
 * keeps it off the edges and the covers. Sides are relative to ownTeam, which may come from the
 * followed aircraft. WordSpace hands out room for words: Begin collects what is taken, then each
 * successful Take adds its box. A missing camera, team or player gives a default place, a neutral
 * side or an empty name.
 */
#include "game/match/hud/hud_page.h"

#include "engine/render/camera.h"
#include "framework/runtime/localization.h"
#include "framework/ui/widgets/localized_label.h"
#include "game/common/game_definitions.h"
#include "game/economy/hangar/tiers.h"
#include "game/match/aircraft/aircraft_manager.h"
#include "game/match/aircraft/prediction.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/combat/places/control_point.h"
#include "game/match/combat/places/ground_target.h"
#include "game/match/combat/places/unit.h"
#include "game/match/combat/places/unit_groups.h"
#include "game/match/combat/teams.h"
#include "game/match/hud/sign_cover.h"
#include "game/records/mode_assets.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/titledata/match/units.h"
#include "game/titledata/squadrons/lobby.h"

namespace game {

// Takes a viewport point, 0 to 1 across the window with the depth in z, and gives its place from
// the middle of the window. A point out of view is put on the edge in its direction.
ScreenPlace PlaceOnScreen(const Vector3& v, Vector2 i_WindowSize) {
    ScreenPlace result;
    result.depth = v.z;
    result.bInside = v.z > 0 && v.x >= 0 && v.x < 1 && v.y >= 0 && v.y < 1;
    Vector2 out(v.x - 0.5f, v.y - 0.5f);
    if (!result.bInside) {
        if (v.z <= 0) out = out * -1.f; // behind the camera everything comes out mirrored
        // The larger part is brought to 0.5 and the other shrinks with it, which keeps the
        // direction. A viewport point (1.5, 0.75) is (1, 0.25) from the middle and becomes (0.5,
        // 0.125); in a window of 1000 by 600 that is (500, 75).
        const float reach = std::max(std::fabs(out.x), std::fabs(out.y));
        // A point exactly behind the camera has no direction, so it gets a fixed place on the
        // edge.
        out = reach > 0 ? out * (0.5f / reach) : Vector2(0, -0.5f);
    }
    result.place = {out.x * i_WindowSize.x, out.y * i_WindowSize.y, 0};
    return result;
}

Camera* HudPage::camera() {
    return Camera::main();
}
ScreenPlace HudPage::PlaceOnScreen(const Vector3& i_Point) const {
    return camera() ? game::PlaceOnScreen(camera()->WorldToViewport(i_Point), windowSize()) : ScreenPlace();
}
ScreenPlace HudPage::InsideOf(ScreenPlace i_Place, float i_Margin) const {
    // In a window of 1000 by 600, a margin of 40 leaves 460 to each side and 260 up and down.
    const Vector2 reach = windowSize() / 2 - Vector2(i_Margin, i_Margin);
    i_Place.place.x = Clamp(i_Place.place.x, -reach.x, reach.x);
    i_Place.place.y = Clamp(i_Place.place.y, -reach.y, reach.y);
    for (const SignCover* cover : SignCover::All()) {
        // A mark in view gives way just to covers that hide what is under them; a mark at the edge
        // gives way to each cover.
        if (i_Place.bInside && !cover->bHides()) continue;
        const Vector2 place = i_Place.place.xy(), free = SignCover::MoveOut(cover->In(transform()), place, i_Margin);
        if (free == place) continue;
        i_Place.place = free;
        // Once moved, the mark no longer lies on its target, so it counts as outside, and the
        // covers that follow push it whether they hide or not.
        i_Place.bInside = false;
    }
    return i_Place;
}
float HudPage::DistanceTo(const Vector3& i_Point) const {
    return Distance(referenceGo() ? referenceGo()->transform().position() : Vector3(), i_Point);
}
Team* HudPage::ownTeam() const {
    // A team set for the page goes before that of the followed object, so the two can differ.
    if (referenceTeam() || !referenceGo()) return referenceTeam();
    auto* team = referenceGo()->GetComponent<TeamComponent>();
    return team ? team->team() : nullptr;
}
Team* HudPage::opponentTeam() const {
    for (int i = 0; i < TeamManager::teamCountMain(); ++i) {
        // With more than two teams this is the first other one by index; with no own team known,
        // simply the first.
        if (Team* team = TeamManager::GetTeamByIndexMain(i); team && team != ownTeam()) return team;
    }
    return nullptr;
}
Side HudPage::SideOf(const Team* i_Team) const {
    // Null has to be asked first: with no own team known, a null team would equal it and count as
    // own.
    return !i_Team ? Side::Neutral : i_Team == ownTeam() ? Side::Own : Side::Enemy;
}
// Falls back to the name kept in the component while it has no team object, so sides can be told
// by name even then.
static std::string TeamNameOf(const SceneObject* i_Entity) {
    const auto* member = i_Entity ? i_Entity->GetComponent<TeamComponent>() : nullptr;
    return !member ? "" : member->team() ? member->team()->teamName() : member->teamName();
}
Side HudPage::SideOf(const SceneObject& i_Entity) const {
    const std::string name = TeamNameOf(&i_Entity);
    if (name.empty()) return Side::Neutral;
    // With neither an own team nor a named followed object, the right side is empty, and an entity
    // with a team counts as an enemy.
    return name == (ownTeam() ? ownTeam()->teamName() : TeamNameOf(referenceGo())) ? Side::Own : Side::Enemy;
}
// Measured against the followed object itself and not ownTeam. Without one, an entity of any named
// team is against it.
bool HudPage::IsAgainstFollowed(const SceneObject& i_Entity) const {
    const std::string name = TeamNameOf(&i_Entity);
    return !name.empty() && name != TeamNameOf(referenceGo());
}
Color HudPage::ColorOf(Side i_Side) {
    if (i_Side == Side::Neutral) return Color(1, 1, 1);
    using namespace GameData::AssetId::TeamInfo;
    const auto* info = GameDataManager::Get<TeamInfoDataAsset>(GameData::AssetType::TEAMS_INFO,
                                                               i_Side == Side::Own ? PLAYER_TEAM : OPPONENT_TEAM);
    return info ? info->mainColor() : Color(1, 1, 1);
}
bool HudPage::IsOfOwnLobby(const PlayerInstance* i_Player) const {
    const PlayerInstance* own = client() ? client()->referencePlayerInstance() : nullptr;
    // Players without a lobby all have an empty id; without this check they would count as one
    // lobby.
    return own && i_Player && !own->competitor().lobbyId.empty() &&
           own->competitor().lobbyId == i_Player->competitor().lobbyId;
}
Color HudPage::ColorOfPilot(const PlayerInstance* i_Player, Side i_Side) const {
    const PlayWithSquadronConfig& lobbies = *GamePlayFab::Get<PTD_PlayWithSquadronConfig>();
    // Both switches must be on. The colour then replaces that of the side, also for the player
    // himself if he is in a lobby.
    const bool bOwnColor = lobbies.bEnabled && lobbies.bInGameCustomColor && IsOfOwnLobby(i_Player);
    return bOwnColor ? lobbies.inGameCustomColor : ColorOf(i_Side);
}
std::string HudPage::NameOfPilot(const std::string& i_PlayerId) const {
    const PlayerInstance* player = gameMode() ? gameMode()->GetPlayerInstanceByPlayerId(i_PlayerId) : nullptr;
    return player ? player->competitor().playerName : "";
}
const PlayerInstance* HudPage::PlayerOf(const SceneObject* i_Aircraft) const {
    return gameMode() && i_Aircraft ? gameMode()->GetPlayerInstanceByAircraftGo(i_Aircraft) : nullptr;
}
void HudPage::ForEachAircraft(const std::function<void(Aircraft&)>& i_Call) const {
    for (int i = 0; i < AircraftManager::aircraftCountMain(); ++i) {
        Aircraft* aircraft = AircraftManager::GetAircraftMain(i);
        if (aircraft && &aircraft->object() != referenceGo() && EntityHealth::IsAlive(&aircraft->object()))
            i_Call(*aircraft);
    }
}
void HudPage::ForEachUnit(const std::function<void(Unit&)>& i_Call) {
    for (int i = 0; i < UnitManager::unitGroupCountMain(); ++i) {
        const UnitGroup* group = UnitManager::GetUnitGroupByIndexMain(i);
        if (!group) continue;
        // Units of all sides come through; a caller that wants enemies sorts them out, as
        // HasTargetAhead does.
        group->ForAll([&](Unit& i_Unit) {
            if (i_Unit.bIsAlive()) i_Call(i_Unit);
        });
    }
}

bool HudPage::HasTargetAhead(const SceneObject& i_Aircraft, float i_Reach) {
    constexpr float c_Ahead = 0.87f; // within 30 degrees
    const std::string own = TeamNameOf(&i_Aircraft);
    Vector3 ahead = i_Aircraft.transform().forward();
    // Height is left out of both directions, so a ship far below still counts as ahead, and
    // i_Reach is a distance over the ground.
    ahead.y = 0;
    bool bFound = false;
    ForEachUnit([&](Unit& i_Unit) {
        Vector3 way = i_Unit.transform().position() - i_Aircraft.transform().position();
        way.y = 0;
        const std::string team = TeamNameOf(&i_Unit.object());
        // ForEachUnit cannot be stopped early, so a find is kept with |=. A unit 400 ahead and 200
        // aside gives 0.89 and counts; at 300 aside it gives 0.8 and does not.
        bFound |= !team.empty() && team != own && way.magnitude() < i_Reach &&
                  Dot(way.normalized(), ahead.normalized()) > c_Ahead;
    });
    return bFound;
}

Vector3 PlaceToAimAt(const SceneObject& i_Shooter, const SceneObject& i_Target, float i_TimeForNone) {
    auto* predictor = i_Target.GetComponent<AircraftPredictorComponent>();
    float time = 0;
    // A target without a predictor is aimed at where it stands.
    if (!predictor) return i_Target.transform().position();
    // If no useful time can be computed, the caller's own time leads the target instead.
    if (!AircraftPredictionUtils::ComputeMachineGunsPredictionTime(&i_Shooter, &i_Target, time) || time <= 0)
        time = i_TimeForNone;
    Vector3 place;
    predictor->Predict(time, place);
    return place;
}
std::string ShortNameOfAircraft(const std::string& i_AircraftId) {
    return QLocalization::Get(i_AircraftId + "_name_short");
}
static std::string NameWithNote(const std::string& i_AircraftId, const std::string& i_BeforeTier) {
    if (i_AircraftId.empty()) return "";
    const auto entry = GamePlayFab::Get<PTD_AircraftsPurchase>()->GetEntryById(i_AircraftId);
    // An aircraft of tier 4 gets " (IV)" after its name, and the note, if there is one, stands
    // before the number. Without an entry in the purchase table the whole bracket falls away, note
    // included.
    return ShortNameOfAircraft(i_AircraftId) +
           (entry ? " (" + i_BeforeTier + AircraftTierUtility::GetTierRomanNumber(entry->tier) + ")" : "");
}
std::string NameWithTier(const std::string& i_AircraftId) {
    return NameWithNote(i_AircraftId, "");
}
std::string NameWithKind(const std::string& i_AircraftId) {
    const auto match = GamePlayFab::Get<PTD_AircraftsMatch>()->GetEntryById(i_AircraftId);
    return NameWithNote(i_AircraftId,
                        match ? UILocalizationUtils::GetLocalizedAircraftTagShort(match->tag) + " " : std::string());
}
std::string NameOfUnit(const std::string& i_UnitId) {
    const auto unit = GamePlayFab::Get<PTD_Units>()->GetEntryById(i_UnitId); // a small freighter is a freighter, too
    // A unit that is not in the table is looked up by its own id.
    return QLocalization::Get("unit-" + (unit ? unit->dataId : i_UnitId));
}
const GroupObjective* PlaceOf(const Unit& i_Unit) {
    // The control point goes first if a group belongs to both kinds of place.
    if (const auto* point = ControlPointManager::GetControlPointByUnitGroupIdMain(i_Unit.unitGroupId())) return point;
    return GroundTargetManager::GetGroundTargetByUnitGroupIdMain(i_Unit.unitGroupId());
}

// Shared by all WordSpace objects, so a sign reserved once is kept free in each of them.
std::vector<Ref<Visual>> WordSpace::s_Reserved;

void WordSpace::Reserve(const Ref<Visual>& i_Sign) {
    // Drops the signs that are gone, or the list would grow with each new page that reserves some.
    std::erase_if(s_Reserved, [](const Ref<Visual>& i_Old) { return !i_Old; });
    if (i_Sign) s_Reserved.push_back(i_Sign);
}
float WordSpace::MoveInside(float i_Middle, float i_Width) const {
    // Leaves 4 units at the edge: in a window of 1000, a word 200 wide can have its middle up to
    // 396 from the centre. A word wider than the window gets a reach of 0 and is centred. The
    // width comes from Begin, which must have run.
    const float reach = std::max((m_Width - i_Width) / 2 - 4, 0.f);
    return Clamp(i_Middle, -reach, reach);
}
// Must run before each new round of Take, as it forgets the boxes of the last one.
void WordSpace::Begin(const Transform& i_Page, Vector2 i_WindowSize) {
    m_Width = i_WindowSize.x;
    m_Taken.clear();
    for (const SignCover* cover : SignCover::All()) m_Taken.push_back(cover->In(i_Page));
    for (const Ref<Visual>& sign : s_Reserved) {
        if (!sign || !sign->object().activeInHierarchy()) continue;
        const auto* label = dynamic_cast<const TextLabel*>(sign.get());
        if (label && label->text().empty()) continue;
        const Vector3 place = i_Page.InverseTransformPoint(sign->transform().position());
        // A label counts with the size of its printed words, and an empty one was skipped above;
        // other signs count with their full widget.
        const Vector2 size = label ? label->printedSize() : Vector2(float(sign->width()), float(sign->height()));
        // The box is built around the position, which is taken as the middle of the sign.
        m_Taken.push_back({place.x - size.x / 2, place.y - size.y / 2, size.x, size.y});
    }
}
// Whoever asks first gets the room, so the most important words should be offered first. A refused
// box is not remembered and blocks nobody.
bool WordSpace::Take(const Rect& i_Box) {
    if (std::ranges::any_of(m_Taken, [&](const Rect& i_Taken) { return i_Taken.Overlaps(i_Box); })) return false;
    m_Taken.push_back(i_Box);
    return true;
}

} // namespace game
