/*
 * Puts signs on aircraft and ground objectives, at their place on the screen or at its edge, and
 * adds names and distances where there is room. UpdateObjectives drives it: it picks the prey,
 * lets Mark fill the signs from two pools, and only then places the words, because they compete
 * for space and need all signs in position. A second path comes from the damage event, which
 * leaves an attacker and a timer for Mark to read.
 */
#include "game/match/hud/objectives_page.h"

#include "engine/objects/fields.h"
#include "engine/time/clock.h"
#include "game/common/measures.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/combat/places/group_objective.h"
#include "game/titledata/match/match_rules.h"
#include "game/titledata/match/waves.h"

namespace game {

void UIElement_Objective::Visit(Fields& v) {
    v("referenceDistance", m_ReferenceDistance);
    v("inside", m_InScreenLayoutRoot);
    v("outside", m_OutScreenLayoutRoot);
    v("insideAlpha", m_InScreenAlpha);
    v("insideScale", m_InScreenScale);
    v("outsideAlpha", m_OutScreenAlpha);
    v("outsideScale", m_OutScreenScale);
    v("colored", m_ColoredWidgets);
}
// Distances become a part from 0 to 1, on which the curves and thresholds below work. With a
// reference of 4000 and a scale of 2, a distance of 2000 gives 0.25, so a larger scale treats a
// thing as nearer. The lower bound prevents a division by zero.
float UIElement_Objective::PartOf(float i_Distance) const {
    return Clamp01(i_Distance / std::max(m_ReferenceDistance * m_ReferenceDistanceScale, 0.001f));
}
void UIElement_Objective::SetIsInScreen(bool i_bInside) {
    m_bInside = i_bInside;
    BindActive(m_InScreenLayoutRoot, i_bInside);
    BindActive(m_OutScreenLayoutRoot, !i_bInside);
}
void UIElement_Objective::SetDistance(float i_Distance) {
    const float part = PartOf(i_Distance);
    // Scale and alpha are set outright here. The aircraft's sign multiplies them afterwards, and
    // because they start afresh with each call nothing piles up.
    const float scale = (m_bInside ? m_InScreenScale : m_OutScreenScale).Evaluate(part);
    transform().SetLocalScale(Vector3::One() * scale);
    if (auto* widget = GetComponent<Visual>())
        widget->SetAlpha((m_bInside ? m_InScreenAlpha : m_OutScreenAlpha).Evaluate(part));
}

void UIElement_AircraftObjective::Visit(Fields& v) {
    UIElement_Objective::Visit(v);
    v("skull", m_Skull);
    v("group", m_Group);
    v("friend", m_Friend);
    v("above", m_Above);
    v("names", m_Names);
    v("namesHeight", m_NamesHeight);
    v("friendAside", m_FriendAside);
    v("enemyAside", m_EnemyAside);
    v("playerName", m_PlayerName);
    v("modelName", m_ModelName);
    v("distance", m_Distance);
    v("attack", m_Attack);
    v("note", m_Note);
    v("preyScale", m_PreyScale);
    v("othersScale", m_OthersScale);
    v("othersAlpha", m_OthersAlpha);
    v("target", m_Target);
    v("far", m_Far);
    v("health", m_HealthBar);
    v("skullDistance", m_SkullDistance);
    v("playerNameDistance", m_PlayerNameDistance);
    v("modelNameDistance", m_ModelNameDistance);
    v("distanceDistance", m_DistanceDistance);
    v("healthDistance", m_HealthDistance);
    v("targetDistances", m_TargetDistanceInterval);
    v("targetFullDistance", m_TargetMaxAlphaDistance);
    v("minTarget", m_MinTargetSize);
    v("maxTarget", m_MaxTargetSize);
    v("targetSize", m_TargetSizeCurve);
}
void UIElement_AircraftObjective::SetLook(const Look& i_Look) {
    if (m_Look == i_Look) return;
    m_Look = i_Look;
    // A health of -1 is clamped to 0 here; SetDistance hides the bar by the raw value.
    Bind(m_HealthBar, Clamp01(i_Look.health));
    BindActive(m_FriendAside, i_Look.bFriend);
    BindActive(m_EnemyAside, !i_Look.bFriend);
    BindActive(m_Attack, i_Look.bAttacker);
}
void UIElement_AircraftObjective::SetNames(const PlayerInstance* i_Player, const std::string& i_AircraftId) {
    m_Player = i_Player;
    m_AircraftId = i_AircraftId;
    // Without a pilot's name the model moves into the first line and the second is emptied, or it
    // would be read twice.
    const std::string pilot = i_Player ? i_Player->competitor().playerName : "", model = NameWithKind(i_AircraftId);
    Bind(m_PlayerName, pilot.empty() ? model : pilot);
    Bind(m_ModelName, pilot.empty() ? "" : model);
}
void UIElement_AircraftObjective::SetDistance(float i_Distance) {
    UIElement_Objective::SetDistance(i_Distance);
    m_DistanceNow = i_Distance;
    const float t = PartOf(i_Distance);
    // An attacker stands out only inside the screen, the prey also at its edge. A friend who is
    // not the prey keeps what the curves gave him.
    const bool bStandsOut = m_Look.bPrey || (m_Look.bAttacker && m_bInside);
    if (!m_Look.bFriend || m_Look.bPrey) { // a friend is the prey of an enemy whom one watches
        if (!m_bInside)
            transform().SetLocalScale(transform().localScale() * (bStandsOut ? m_PreyScale : m_OthersScale));
        if (auto* widget = GetComponent<Visual>()) widget->SetAlpha(bStandsOut ? 1 : widget->alpha() * m_OthersAlpha);
    }
    BindActive(m_Friend, m_Look.bFriend);
    BindActive(m_Skull, m_Look.bBoss && t < m_SkullDistance);
    BindActive(m_Group, m_Look.bGroup && t < m_SkullDistance);
    BindActive(m_HealthBar, m_Look.health >= 0 && t < m_HealthDistance);
    // Three bands for an enemy: up to x neither sign, between x and y the box, from y on the far
    // sign. As t ends at 1, a y above 1 would keep the far sign away altogether.
    const bool bTarget = !m_Look.bFriend && t > m_TargetDistanceInterval.x && t < m_TargetDistanceInterval.y;
    BindActive(m_Target, bTarget);
    BindActive(m_Far, !m_Look.bFriend && t >= m_TargetDistanceInterval.y);
    if (bTarget && m_Target) {
        const float way = m_TargetMaxAlphaDistance - m_TargetDistanceInterval.x;
        m_Target->SetAlpha(way > 0 ? Clamp01((t - m_TargetDistanceInterval.x) / way) : 1);
    }
    // Cut to a whole number, so that ApplyTargetSize has work only when the side changes by a full
    // unit. PlaceWords measures from the side set here.
    ApplyTargetSize(int(Lerp(m_MinTargetSize, m_MaxTargetSize, Clamp01(m_TargetSizeCurve.Evaluate(t)))));
    // Texts are laid out anew: only when another one is read.
    if (std::exchange(m_ShownDistance, int(i_Distance / 100)) != m_ShownDistance)
        Bind(m_Distance, UnitConversionUtils::GetNauticalLengthString(i_Distance, true, "F1"));
}
void UIElement_AircraftObjective::PlaceNote(WordSpace& io_Space) {
    const bool bNote = !m_bInside && m_Look.bPrey;
    BindActive(m_Note, bNote);
    if (!bNote || !m_Note) return;
    Bind(m_Note, m_Distance ? m_Distance->text() : "");
    const float scale = std::max(transform().localScale().x, 0.01f);
    const Vector2 size = m_Note->printedSize(), place = transform().localPosition().xy(), out = place.normalized();
    // Pushed from the edge towards the middle by half its size and a gap: a note 60 wide at the
    // right edge moves 30 + 30 = 60 to the left.
    const Vector2 inwards = {-out.x * (size.x / 2 + 30), -out.y * (size.y / 2 + 26)};
    m_Note->transform().SetLocalPosition({inwards.x, inwards.y, 0});
    const Vector2 corner = place + (inwards - size / 2) * scale;
    io_Space.Take({corner.x, corner.y, size.x * scale, size.y * scale}); // it goes before the names of others
}
void UIElement_AircraftObjective::PlaceWords(WordSpace& io_Space) {
    PlaceNote(io_Space);
    const float t = PartOf(m_DistanceNow), scale = transform().localScale().x, half = float(m_Side) / 2;
    const bool bPilot = t < m_PlayerNameDistance || m_Look.bAttacker,
               bModel = !m_Look.bFriend && t < m_ModelNameDistance;
    const Vector3 place = transform().localPosition();
    auto widthOf = [](const Ref<TextLabel>& i_Label) { return i_Label ? i_Label->printedSize().x : 0; };
    // Who is shown keeps his words until they really meet others, or they would flicker.
    auto take = [&](float i_Middle, float i_Width, float i_From, float i_To, bool i_bShown) {
        // At a scale of 0.5 a label 80 wide asks for 40 if it is shown already and for 40 + 16 if
        // not. The spare is in units of the screen and is not scaled.
        const float spare = i_bShown ? 0.f : 8.f, width = i_Width * scale + 2 * spare;
        return io_Space.Take(
            {i_Middle - width / 2, place.y + i_From * scale - spare, width, (i_To - i_From) * scale + 2 * spare});
    };
    // All above the box: below it is where one aims.
    m_bDistanceShown = m_bInside && !m_Look.bFriend && (t < m_DistanceDistance || m_Look.bPrey) &&
                       take(place.x, widthOf(m_Distance), half + 14, half + 34, m_bDistanceShown);
    // Friends show no distance, so their names leave no room for it. The 8 / scale below makes up
    // for the spare of hidden names: scaled it lifts them by 8, the spare reaches 8 down, and the
    // lower edge is the same in both cases.
    const float height = m_Look.bFriend ? 0 : m_NamesHeight;
    // They stand right above the own distance, and must not keep away from it as from those of others.
    const float names = half + 5 + height + (m_bNamesShown ? 0 : 8 / std::max(scale, 0.01f));
    const float width = std::max(bPilot ? widthOf(m_PlayerName) : 0, bModel ? widthOf(m_ModelName) : 0);
    const float middle = io_Space.MoveInside(place.x, width * scale);
    m_bNamesShown =
        m_bInside && (bPilot || bModel) && take(middle, width, names, names + (bPilot ? 42 : 22), m_bNamesShown);
    // MoveInside may have shifted the block sideways. The shift is in units of the screen and is
    // divided by the scale, because the names hang in the scaled sign.
    if (m_Names) m_Names->transform().SetLocalPosition({(middle - place.x) / std::max(scale, 0.01f), height, 0});
    BindActive(m_PlayerName, bPilot && m_bNamesShown);
    BindActive(m_ModelName, bModel && m_bNamesShown);
    BindActive(m_Distance, m_bDistanceShown);
}
void UIElement_AircraftObjective::ApplyTargetSize(int i_Side) {
    if (std::exchange(m_Side, i_Side) == i_Side) return;
    if (m_Target) m_Target->SetSize(i_Side, i_Side);
    if (m_Above) m_Above->transform().SetLocalPosition({0, float(i_Side) / 2, 0});
}

void UIElement_GroundObjective::Visit(Fields& v) {
    UIElement_Objective::Visit(v);
    v("pin", m_Pin);
}

void UIPage_Objectives::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("aircraft", m_AircraftObjectiveTemplate);
    v("ground", m_GroundObjectiveTemplate);
    v("maxAircrafts", m_MaxAircraftObjectives);
    v("maxGround", m_MaxGroundObjectives);
    v("groundShift", m_GroundShift);
    v("bossScale", m_BossReferenceDistanceScale);
    v("bossColor", m_BossColor);
    v("edge", m_EdgeMargin);
}
void UIPage_Objectives::OnAwakeCallback() {
    m_AircraftObjectives.Make(m_AircraftObjectiveTemplate, m_MaxAircraftObjectives);
    m_GroundObjectives.Make(m_GroundObjectiveTemplate, m_MaxGroundObjectives);
    m_bHealthbars = GamePlayFab::Get<PTD_GameplaySettings>()->ui_AircraftsHealthBarsVisible;
}

// --- whom to chase, and who has hit ---

float UIPage_Objectives::WayTo(const Transform& i_Own, const Vector3& i_Enemy) {
    const Vector3 way = i_Enemy - i_Own.position();
    const float distance = way.magnitude();
    constexpr float c_HalfTurn = 1500; // m that one flies meanwhile
    // This is the cosine of the angle: 1 in front, 0 abeam and -1 behind add 0, 750 and 1500.
    // Someone 1000 behind counts as 2500 and loses to someone 2000 in front. At distance 0 there
    // is no direction, and nothing is added.
    const float ahead = distance > 0 ? Dot(i_Own.forward(), way) / distance : 1;
    return distance + c_HalfTurn * (1 - ahead) / 2;
}
void UIPage_Objectives::ChoosePrey() {
    constexpr float c_Better = 0.7f; // another one has to be that much nearer, or the sign would jump about
    SceneObject* best = nullptr;
    float least = 0;
    ForEachAircraft([&](Aircraft& i_Aircraft) {
        if (!IsAgainstFollowed(i_Aircraft.object())) return;
        float way = WayTo(referenceGo()->transform(), i_Aircraft.transform().position());
        // The present prey at 1000 counts as 700: one at 800 does not replace it, one at 650 does.
        if (&i_Aircraft.object() == m_Prey.get()) way *= c_Better;
        if (best && way >= least) return;
        best = &i_Aircraft.object();
        least = way;
    });
    m_Prey = best;
}
void UIPage_Objectives::Listen() {
    // The old subscription ends first, so a change of the followed aircraft does not leave two.
    // The timer is cleared as well, since the attacker had hit the one before.
    m_WhileOpen.Stop();
    m_AttackerTimer = 0;
    auto* health = m_bOpened && referenceGo() ? referenceGo()->GetComponent<EntityHealth>() : nullptr;
    if (health) m_WhileOpen.To(health->onEntityDamagedEvent(), this, &UIPage_Objectives::OnEntityDamaged);
}
void UIPage_Objectives::OnEntityDamaged(EntityHealth&, const EntityHealthDamageSource& i_Source,
                                        const EntityDamagedEventParams&) {
    SceneObject* source = i_Source.GetSourceGo();
    // Hits without a source, by oneself or by anything but an aircraft mark nobody. Any other
    // starts the time anew, and the latest names the attacker.
    if (!source || source == referenceGo() || !source->GetComponent<Aircraft>()) return;
    m_Attacker = source;
    constexpr float c_Marked = 4; // s: long enough to turn to him
    m_AttackerTimer = c_Marked;
}
void UIPage_Objectives::OnReferencesChanged() {
    Listen();
}
void UIPage_Objectives::OnOpen() {
    // Set before Listen, which reads it: here it allows the subscription, in OnClose it prevents
    // it.
    m_bOpened = true;
    Listen();
    UpdateObjectives();
}
void UIPage_Objectives::OnClose() {
    m_bOpened = false;
    Listen();
}

// --- the signs ---

void UIPage_Objectives::UpdateObjectives() {
    m_AttackerTimer = std::max(m_AttackerTimer - Clock::deltaTime, 0.f);
    m_AircraftObjectives.Begin();
    m_GroundObjectives.Begin();
    // Without a camera or a followed aircraft nothing is marked, yet both pools still pass through
    // Begin and End. ChoosePrey relies on this test and does not repeat it.
    if (camera() && referenceGo()) {
        ChoosePrey();
        ForEachAircraft([&](Aircraft& i_Aircraft) { Mark(i_Aircraft); });
        ForEachObjective([&](const Seen& i_Seen) { Mark(i_Seen); });
    }
    PlaceWords();
    m_AircraftObjectives.End();
    m_GroundObjectives.End();
}
void UIPage_Objectives::PlaceWords() { // enemies before friends, the near before the far
    m_Words.Begin(transform(), windowSize());
    m_InOrder.clear();
    m_AircraftObjectives.ForShown([this](UIElement_AircraftObjective& i_Marker) { m_InOrder.push_back(&i_Marker); });
    // The first in the order claim their space first, so it decides who goes without a name in a
    // crowd.
    std::ranges::sort(m_InOrder, {}, &UIElement_AircraftObjective::rank);
    for (UIElement_AircraftObjective* marker : m_InOrder) marker->PlaceWords(m_Words);
}
float UIPage_Objectives::HealthOf(const Aircraft& i_Aircraft, Side i_Side) const {
    const EntityHealth* health = i_Aircraft.entityHealthComponent();
    const bool bWave = i_Aircraft.settings().waveGroupIndex >= 0;
    const TotalDefenseGameModeSettings& waves = *GamePlayFab::Get<PTD_TotalDefenseGameModeSettings>();
    // Bosses are asked for first, so a bomber that is a boss follows the setting for bosses.
    // Outside the waves one's own side has no bar.
    const bool bTold = !bWave                                                     ? m_bHealthbars && i_Side != Side::Own
                       : i_Aircraft.settings().bIsWaveBoss                        ? waves.bHealthbarOnBosses
                       : i_Aircraft.entityRole() == IEntityAircraft::Role::Bomber ? waves.bHealthbarOnBombers
                                                                                  : waves.bHealthbarOnFighters;
    // -1 says that there is no bar to show. Steps of 2 % keep the look equal through small
    // changes: 0.733 becomes 37 / 50 = 0.74.
    return bTold && health ? std::round(health->currentHealthPercentage() * 50) / 50 : -1;
}
void UIPage_Objectives::Mark(const Aircraft& i_Aircraft) {
    UIElement_AircraftObjective* marker = m_AircraftObjectives.Show(&i_Aircraft);
    if (!marker) return;
    const Aircraft::Settings& settings = i_Aircraft.settings();
    const Side side = SideOf(i_Aircraft.object());
    const bool bBoss = settings.bIsWaveBoss;
    const PlayerInstance* player = PlayerOf(&i_Aircraft.object());
    const UIElement_AircraftObjective::Look look{
        .bFriend = side == Side::Own,
        .bBoss = bBoss,
        .bGroup = IsOfOwnLobby(player),
        .bPrey = &i_Aircraft.object() == m_Prey.get(),
        .bAttacker = m_AttackerTimer > 0 && &i_Aircraft.object() == m_Attacker.get(),
        .health = HealthOf(i_Aircraft, side),
    };
    const ScreenPlace seen = InsideOf(PlaceOnScreen(i_Aircraft.transform().position()), m_EdgeMargin);
    marker->SetLook(look);
    if (!marker->IsNamed(player, settings.aircraftId)) marker->SetNames(player, settings.aircraftId);
    // From here the order counts: SetDistance uses the look, the reference scale and the inside
    // state, so all three are set before it.
    marker->SetReferenceDistanceScale(bBoss ? m_BossReferenceDistanceScale : 1);
    marker->SetIsInScreen(seen.bInside);
    marker->transform().SetLocalPosition(seen.place);
    marker->SetDistance(DistanceTo(i_Aircraft.transform().position()));
    marker->SetColor(bBoss ? m_BossColor : ColorOfPilot(player, side));
}
void UIPage_Objectives::Mark(const Seen& i_Seen) {
    UIElement_GroundObjective* marker = m_GroundObjectives.Show(i_Seen.objective);
    if (!marker) return;
    const Vector3 place = i_Seen.objective->transform().position();
    // The sign floats m_GroundShift above the place, while the distance is measured to the place
    // itself.
    const ScreenPlace seen = InsideOf(PlaceOnScreen(place + Vector3(0, m_GroundShift, 0)), m_EdgeMargin);
    marker->SetIsInScreen(seen.bInside);
    marker->transform().SetLocalPosition(seen.place);
    marker->SetDistance(DistanceTo(place));
    if (marker->pin()) Show(*marker->pin(), i_Seen);
}

} // namespace game

template struct engine::Class<game::UIElement_Objective>;
template struct engine::Class<game::UIElement_AircraftObjective>;
template struct engine::Class<game::UIElement_GroundObjective>;
template struct engine::Class<game::UIPage_Objectives>;
