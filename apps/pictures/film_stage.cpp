/*
 * Plays a film scene in the real game, offline, and draws it frame by frame. The constructor
 * starts the managers, builds the world and puts in aircraft and things; Begin then runs time up
 * to the start of the film and lays the camera's path, after which Step and Draw take turns. In
 * each physics step the deeds come first, then the world runs, then Lead puts the aircraft back on
 * their planned flights. m_Now is the one clock for all of this, and m_PathBegin turns it into a
 * frame number.
 */
#include "apps/pictures/film_stage.h"

#include "engine/math/smoothing.h"
#include "engine/physics/body.h"
#include "engine/render/land.h"
#include "engine/render/renderer.h"
#include "game/common/asset_refs.h"
#include "game/match/combat/armaments/armaments.h"
#include "game/match/combat/guns/gun_effect.h"
#include "game/match/combat/places/altimetry.h"
#include "game/match/combat/places/map_render.h"
#include "game/match/combat/places/unit_group_spawner.h"
#include "game/match/combat/teams.h"
#include "game/match/network/network_client.h"
#include "game/records/spawn_data.h"
#include "game/titledata/match/units.h"

using namespace engine;
using namespace framework;
using namespace game;

namespace pictures {

// A picture is taken after every second physics step; the fixed time step is derived from this.
static constexpr int c_StepsPerFrame = 2;

// The folder carries the process id, so films made side by side don't share a database.
FilmStage::FilmStage(const FilmScene& i_Scene)
    : m_Scene(i_Scene),
      m_Heading(Quaternion::Euler(0, i_Scene.heading, 0)),
      m_Folder(std::filesystem::temp_directory_path() / ("films_" + std::to_string(getpid()))) {
    std::filesystem::create_directories(m_Folder);
    Clock::fixedDeltaTime = 1.f / float(c_FramesPerSecond * c_StepsPerFrame);
    Network::Init();
    Network::SetOfflineMode(true);
    ZoPlayFabData::InitializeMain();
    ZoGamePlayFabManager::InitializeMain();
    {
        // Lives for this block alone: it serves to read the title data, which is loaded before the
        // managers below are started. Its database lies in m_Folder.
        backend::EmbeddedBackend documents(m_Folder + "/player.db", Files::Join(Assets::root(), "documents"));
        CurrentTitleData()->LoadDataFrom(Json::Parse(documents.content().TitleDataFile()));
    }
    ZoTimeScaleManager::InitializeMain();
    ZoPhysicsManager::InitializeMain();
    // The same random numbers each time give the same film.
    Random::Shared() = Random(7);
    // Set fills m_Flights with places on the map, so it must come before they are computed and
    // before aircraft are added.
    Set();
    ComputeFlights(m_Flights, i_Scene.seconds);
    // Actor and flight belong together by position in their lists; whichever list is longer, its
    // surplus is ignored.
    for (size_t i = 0; i < std::min(i_Scene.actors.size(), m_Flights.size()); ++i)
        AddAircraft(i_Scene.actors[i], m_Flights[i]);
    for (const FilmScene::Thing& thing : i_Scene.things) AddThing(thing);
    Lead();
}
FilmStage::~FilmStage() {
    // With an error code a failed removal is passed over; the other form could throw out of a
    // destructor.
    std::error_code error;
    std::filesystem::remove_all(m_Folder, error);
}

void FilmStage::Set() {
    SceneObject* world = Instantiate("maps/" + m_Scene.land + "/world");
    if (auto* render = world->GetComponent<MapRenderSettings>(); render && !m_Scene.sky.empty()) {
        render->CacheMapRenderAsset(MapRenderUtility::FindMapRenderAsset(m_Scene.land, m_Scene.sky));
        render->ApplyMapRenderSettings();
    }
    Instantiate("match/managers");
    Instantiate("match/network");
    m_Pools =
        ReadTemplate(R"(<object name="Pools"><ZoObjectPoolController list="effects/flight_pools"/></object>)", "films");
    Instantiate(m_Pools->root())->GetComponent<ZoObjectPoolController>()->LoadAll();
    for (const char* name : {"west", "east"}) TeamManager::instance()->AddTeam(std::make_unique<Team>(name));
    TestWorld::Run(3, double(Clock::fixedDeltaTime));
    AltimetryManager::TakeFromMapMain();

    m_Middle = m_Scene.middle;
    m_Flights = m_Scene.flights;
    // Turns the flights from the scene's own directions to those of the map. At a scene heading of
    // 90, a start 100 m ahead of the middle lies 100 m along x.
    for (StagedFlight& flight : m_Flights) {
        flight.start = m_Middle + m_Heading * flight.start;
        flight.heading += m_Scene.heading;
    }
}
// Adds an aircraft where its flight is c_Preparation seconds before time zero, so it is already
// under way when the film begins.
void FilmStage::AddAircraft(const FilmScene::Actor& i_Actor, const StagedFlight& i_Flight) {
    auto data = Aircraft::StandardSpawnData(i_Actor.aircraft);
    data->teamName = i_Actor.team;
    data->skinId = i_Actor.skin;
    data->startSpeed = i_Flight.speed;
    // Needed for the deed Boost, which asks for this power.
    data->consumables[ConsumableType::Wep] = true;
    const StagedFlight::Pose pose = i_Flight.At(-c_Preparation);
    SceneObject* object = Network::InstantiateObject(
        AssetRefUtility::GetBaseAircraftPrefabRef(i_Actor.aircraft).ToString(), pose.place, pose.rotation, {data});
    if (!object) throw std::runtime_error("there is no aircraft " + i_Actor.aircraft);
    auto* aircraft = object->GetComponent<Aircraft>();
    // Shots do 2% of their damage; Do lifts this for the hits that the scene asks for.
    aircraft->SetDamageScale(0.02f); // nobody falls before his time
    aircraft->SetHighlighted(i_Actor.bVapour);
    for (auto* effect : object->GetComponentsInChildren<GunEffect>(true))
        for (auto* sparks : effect->GetComponentsInChildren<ParticleSystem>(true))
            if (sparks->shape == ParticleShape::Spark) { // in a small picture some of them would be none
                sparks->rate *= 3;
                sparks->maximum *= 3;
                sparks->size = sparks->size * 1.7f;
            }
    // Keeps the address of an element of m_Flights, so that list must not grow or be replaced from
    // here on.
    m_Flying[i_Actor.name] = {&i_Flight, aircraft};
}
void FilmStage::AddThing(const FilmScene::Thing& i_Thing) {
    const auto unit = GamePlayFab::Get<PTD_Units>()->GetEntryById(i_Thing.unit);
    if (!unit) throw std::runtime_error("there is no unit " + i_Thing.unit);
    Vector3 place = m_Middle + m_Heading * i_Thing.place;
    // The height given in the scene is overwritten: things stand on the land, or on the water
    // where the land lies below 0.
    place.y = std::max(Land::Current()->shape->Height(place.x, place.z), 0.f);
    SceneObject* object = UnitGroupSpawner::SpawnUnit(*unit, {.unitGroupId = 1},
                                                      {place, m_Heading * Quaternion::Euler(0, i_Thing.heading, 0)});
    // A unit that can't be spawned is left out without an error, and PlaceOf then answers with the
    // middle of the scene.
    if (!object) return;
    if (auto* team = object->GetComponent<TeamComponent>()) team->SetTeam(i_Thing.team);
    m_Things[i_Thing.name] = object;
}

// ------------------------------------------------------------------------------------------------------------ camera

Vector3 FilmStage::PlaceOf(const std::string& i_Name, float i_Time) const {
    // An aircraft's place comes from its plan, so it can be asked for times to come. A thing
    // answers with where it is now, whatever the time, and an unknown or empty name with the
    // middle.
    if (const auto found = m_Flying.find(i_Name); found != m_Flying.end())
        return found->second.flight->At(i_Time).place;
    if (const auto found = m_Things.find(i_Name); found != m_Things.end() && found->second)
        return found->second->transform().position() + Vector3::Up() * 5;
    return m_Middle;
}
// The way of the camera is laid before it moves: from frame to frame beside whom it follows, with every corner rounded off.
void FilmStage::LayCameraPath() {
    const float frame = 1.f / c_FramesPerSecond;
    // Leaves a point beyond the last frame, because Step looks at the next point as well.
    const int count = int((m_Scene.seconds - m_PathBegin) / frame) + 2;
    std::vector<Vector3> offsets, ways, places;
    std::vector<Vector3> looks; // how far across, and the field of view
    for (int i = 0; i < count; ++i) {
        const float now = m_PathBegin + float(i) * frame;
        const auto& views = m_Scene.views;
        size_t next = 0;
        while (next < views.size() && views[next].time <= now) ++next;
        // a is the last view that has begun and b the one after it; before the first and after the
        // last they are the same, and part is 0. Between views at 2 s and 6 s, part is 0.25 at 3
        // s. The scene needs at least one view.
        const FilmView &a = views[next > 0 ? next - 1 : 0], &b = views[std::min(next, views.size() - 1)];
        const float part = b.time > a.time ? std::clamp((now - a.time) / (b.time - a.time), 0.f, 1.f) : 0;
        offsets.push_back(Lerp(a.offset, b.offset, part));
        looks.push_back({Lerp(a.across, b.across, part), Lerp(a.fieldOfView, b.fieldOfView, part), 0});
        // The direction is taken over 0.2 s and kept level, so the camera doesn't tip over when
        // its subject climbs. If that hardly moves, the heading of the scene is used.
        const Vector3 way = PlaceOf(m_Scene.follows, now + 0.1f) - PlaceOf(m_Scene.follows, now - 0.1f);
        ways.push_back(way.magnitude() > 0.01f ? Vector3(way.x, 0, way.z).normalized()
                                               : m_Heading * Vector3::Forward());
    }
    const float second = c_FramesPerSecond;
    // The widths are counted in frames, hence the factor. Rounding off here, before the places are
    // worked out, takes the corners out of offset, view and direction separately.
    Smooth(offsets, second * 1.4f);
    Smooth(looks, second * 1.2f);
    Smooth(ways, second * 1.6f);

    ZoSpline path;
    const LandShape& land = *Land::Current()->shape;
    m_Sights.clear();
    m_FieldsOfView.clear();
    for (int i = 0; i < count; ++i) {
        const float now = m_PathBegin + float(i) * frame;
        const Vector3 from = PlaceOf(m_Scene.follows, now);
        const std::string& seen = m_Scene.seen.empty() ? m_Scene.follows : m_Scene.seen;
        // The offset is meant as right, up and ahead of whom it follows, so it is turned into the
        // direction of flight.
        Vector3 place = from + Quaternion::LookRotation(ways[size_t(i)]) * offsets[size_t(i)];
        // Keeps the camera at least 3 m above land and water.
        place.y = std::max(place.y, std::max(land.Height(place.x, place.z), 0.f) + 3);
        places.push_back(place);
        // Blends the directions to the two subjects. If nobody else is to be seen, both are the
        // same and "across" has no effect.
        m_Sights.push_back(
            Lerp((from - place).normalized(), (PlaceOf(seen, now) - place).normalized(), looks[size_t(i)].x));
        m_FieldsOfView.push_back(looks[size_t(i)].y);
    }
    // One point for each frame, so the index of a point is the number of a frame; Step relies on
    // that.
    for (const Vector3& place : places) path.AddPoint(place);
    Smooth(m_Sights, second * 0.4f);

    SceneObject* rail = SceneObject::Make("Rail");
    rail->SetActive(false);
    auto* spline = rail->AddComponent<ZoSplineComponent>();
    spline->m_Spline = path;
    m_Rail = rail->AddComponent<ZoSplineAnimator>();
    m_Rail->SetSpline(spline);
    // Step sets the speed anew in each physics step. The rail moves the camera but doesn't turn
    // it; Draw does that from m_Sights.
    m_Rail->m_IsSpeedControlledByExternalSource = true;
    m_Rail->m_FollowSplineRotation = false;
    m_Camera = SceneObject::Make("Camera")->AddComponent<Camera>();
    m_Camera->farPlane = 60000;
    m_Rail->m_Target = &m_Camera->transform();
    rail->SetActive(true);
    m_Rail->StartMovement();
}

// -------------------------------------------------------------------------------------------------------------- play

void FilmStage::Lead() {
    for (auto& [name, flying] : m_Flying) {
        if (flying.bFalls || !flying.aircraft) continue;
        const StagedFlight::Pose pose = flying.flight->At(m_Now);
        AircraftPhysics& physics = *flying.aircraft->aircraftPhysics();
        physics.ResetRigidbody(pose.place, pose.rotation, pose.velocity.magnitude());
        // The call above takes only a speed; this one adds its direction and the turning, so the
        // body moves as the plan says.
        physics.aircraftRigidBody().SetPose(pose.place, pose.rotation, pose.velocity, pose.angularVelocity);
        flying.aircraft->GetComponent<Body>()->bInterpolate = false;
        flying.aircraft->transform().SetPose(pose.place, pose.rotation);
        physics.rawActions().SetThrottle(1);
    }
    // Things go straight ahead by speed times the time step: each call moves them one step
    // further.
    for (const FilmScene::Thing& thing : m_Scene.things)
        if (SceneObject* object = m_Things[thing.name].get(); object && thing.speed > 0)
            object->transform().SetPosition(object->transform().position() +
                                            object->transform().forward() * (thing.speed * Clock::fixedDeltaTime));
}
// Called for each deed in each step, and finds out for itself whether its time has come.
void FilmStage::Do(const FilmDeed& i_Deed) {
    const auto found = m_Flying.find(i_Deed.who);
    Aircraft* aircraft = found == m_Flying.end() ? nullptr : found->second.aircraft.get();
    const float step = Clock::fixedDeltaTime;
    // True in a single step, the first that reaches the time, so a hit or a bomb doesn't repeat.
    const bool bNow = m_Now >= i_Deed.at && m_Now - step < i_Deed.at;
    using What = FilmDeed::What;
    if (i_Deed.what == What::Fire && aircraft) {
        // Runs one step beyond "until"; that last call passes false and releases the trigger.
        if (m_Now >= i_Deed.at && m_Now - step < i_Deed.until)
            aircraft->gunsComponent()->rawActions().SetMachineGunsFire(m_Now < i_Deed.until);
        return;
    }
    if (!bNow) return;
    if (i_Deed.what == What::Boost && aircraft) aircraft->aircraftPhysics()->rawActions().bWepRequested = true;
    if (i_Deed.what == What::Drop && aircraft) {
        aircraft->armamentsComponent()->SelectNextArmament(Armament::Type::Bomb);
        aircraft->armamentsComponent()->SetLaunchSelectedArmamentAction();
    }
    if (i_Deed.what != What::Hit && i_Deed.what != What::Fall) return;
    // The victim may be an aircraft or a thing; without an object that has health, nothing
    // happens.
    SceneObject* object = aircraft ? &aircraft->object() : m_Things[i_Deed.who].get();
    auto* health = object ? object->GetComponent<EntityHealth>() : nullptr;
    if (!health) return;
    // If the one named isn't flying in this film, the damage has no source.
    const auto by = m_Flying.find(i_Deed.by);
    const auto source = by != m_Flying.end() && by->second.aircraft
                            ? EntityHealthDamageSource::Of(&by->second.aircraft->object())
                            : EntityHealthDamageSource();
    const float scale = health->damageScale();
    // At the aircraft's usual 0.02 a hit of 0.4 would take just 0.008 of its health. The old scale
    // returns afterwards, so stray shots stay weak.
    health->SetDamageScale(1);
    // A fall deals twice the whole health, whatever amount the deed gives.
    const float amount = i_Deed.what == What::Fall ? 2 : i_Deed.amount;
    health->AddDamage(source,
                      EntityHealthUtils::BuildDamage(i_Deed.part, amount * health->totalHealth(), DamageType::Bullet));
    health->SetDamageScale(scale);
    // From now on Lead lets go of the aircraft, and physics brings it down.
    if (i_Deed.what == What::Fall && aircraft) found->second.bFalls = true;
}
// Runs the scene up to i_Time without pictures, deeds included. Must be called before Step and
// Draw, which use the path laid here.
void FilmStage::Begin(float i_Time) {
    m_PathBegin = i_Time;
    // Half a step of margin keeps the rounding of the added steps from causing one too many.
    while (m_Now < i_Time - 0.5f * Clock::fixedDeltaTime) {
        m_Now += Clock::fixedDeltaTime;
        for (const FilmDeed& deed : m_Scene.deeds) Do(deed);
        TestWorld::Run(1, double(Clock::fixedDeltaTime));
        Lead();
    }
    // Comes last, because things that move are asked for their place at this moment.
    LayCameraPath();
}
// Goes on by one frame of the film. The speed of the rail has to be set before the world runs,
// since that is when the camera moves.
void FilmStage::Step() {
    for (int i = 0; i < c_StepsPerFrame; ++i) {
        m_Now += Clock::fixedDeltaTime;
        for (const FilmDeed& deed : m_Scene.deeds) Do(deed);
        // The small addition keeps a value just under a whole number from falling back to the
        // frame before; the clamp below catches the slightly negative part this can give.
        const int next = int((m_Now - m_PathBegin) * c_FramesPerSecond + 0.01f); // a place on the rail for each frame
        const auto* from = m_Rail->m_Spline->m_Spline.GetPointInfoAtIndex(next);
        const auto* to = m_Rail->m_Spline->m_Spline.GetPointInfoAtIndex(next + 1);
        const float part = (m_Now - m_PathBegin) * c_FramesPerSecond - float(next);
        // Chooses the speed that brings the camera to its metre by the end of this step: 0.5 m to
        // go in 0.02 s makes 25 m/s. As it counts from where the rail really is, errors don't add
        // up.
        m_Rail->SetSpeed((Lerp(from->meter, to->meter, std::clamp(part, 0.f, 1.f)) - m_Rail->currentMeter()) /
                         Clock::fixedDeltaTime);
        TestWorld::Run(1, double(Clock::fixedDeltaTime));
        Lead();
    }
}
// Turns the camera, draws larger by i_Fine in both directions and averages down. Returns four
// bytes per pixel, with the rows in the order in which the picture is read.
std::vector<uint8_t> FilmStage::Draw(int i_Width, int i_Height, int i_Fine) {
    // Made at the first call and kept, so later calls must ask for the same sizes.
    if (!m_Picture) m_Picture = std::make_unique<RenderTexture>(i_Width * i_Fine, i_Height * i_Fine);
    // Rounded to the nearest frame and held within the path, so a call past the end repeats the
    // last sight.
    const size_t frame =
        std::min(size_t(std::max(std::lround((m_Now - m_PathBegin) * c_FramesPerSecond), 0l)), m_Sights.size() - 1);
    m_Camera->transform().SetRotation(Quaternion::LookRotation(m_Sights[frame]));
    m_Camera->fieldOfView = m_FieldsOfView[frame];
    m_Camera->target = m_Picture.get();
    Picture::Draw(*m_Camera);
    const std::vector<uint8_t> seen = m_Picture->Read();
    std::vector<uint8_t> pixels(size_t(i_Width) * size_t(i_Height) * 4);
    for (int y = 0; y < i_Height; ++y)
        for (int x = 0; x < i_Width; ++x)
            for (int part = 0; part < 4; ++part) {
                int sum = 0;
                // i counts through a block of i_Fine by i_Fine samples, row by row. With i_Fine =
                // 2, pixel x = 3, y = 1 is the mean of columns 6 and 7 in rows 2 and 3.
                for (int i = 0; i < i_Fine * i_Fine; ++i)
                    sum += seen[size_t((y * i_Fine + i / i_Fine) * i_Width * i_Fine + x * i_Fine + i % i_Fine) * 4 +
                                size_t(part)];
                pixels[size_t(y * i_Width + x) * 4 + size_t(part)] = uint8_t(sum / (i_Fine * i_Fine));
            }
    return pixels;
}

} // namespace pictures
