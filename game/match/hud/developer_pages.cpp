#include "game/match/hud/developer_pages.h"

#include "engine/input/input.h"
#include "engine/objects/fields.h"
#include "engine/time/clock.h"
#include "game/app/game_gc.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/aircraft/physics_utils.h"
#include "game/match/combat/guns/guns.h"
#include "game/match/combat/teams.h"
#include "game/match/network/network.h"
#include "game/match/rules/game_mode_client.h"

#include <fmt/format.h>

namespace game {

void UIPage_Cameras::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("background", m_Background);
    v("name", m_LabelTop);
    v("kind", m_LabelBottom);
    v("prev", m_Prev);
    v("next", m_Next);
}
void UIPage_Cameras::OnOpen() {
    m_WhileOpen.Stop();
    m_WhileOpen.To(m_Prev, &ZoNGUIButtonHandle::onClickEvent, [this] {
        if (client()) client()->Spectator_RequestPrev();
    });
    m_WhileOpen.To(m_Next, &ZoNGUIButtonHandle::onClickEvent, [this] {
        if (client()) client()->Spectator_RequestNext();
    });
    OnTick();
}
void UIPage_Cameras::OnTick() {
    if (client() && Input::IsKeyPressed("PageUp")) client()->Spectator_RequestPrev(); // in flight the mouse steers
    if (client() && Input::IsKeyPressed("PageDown")) client()->Spectator_RequestNext();
    const PlayerInstance* player = PlayerOf(referenceGo());
    const auto* aircraft = referenceGo() ? referenceGo()->GetComponent<Aircraft>() : nullptr;
    std::string name = player ? NameOfPilot(player->playerId()) : "";
    if (name.empty() && aircraft) name = ShortNameOfAircraft(aircraft->entityId());
    Bind(m_LabelTop, name);
    Bind(m_LabelBottom, !referenceGo() ? "" : player && !player->competitor().bIsAI ? "Human" : "AI");
    if (m_Background)
        m_Background->SetColor(
            ColorOf(aircraft ? SideOf(*referenceGo()) : Side::Neutral).WithAlpha(m_Background->color().a));
}

std::string UIPage_Statistics::OfApplication() {
    return fmt::format("{:.0f} frames/s\n{:.0f} ms to the server\n{} in memory\n{}\n\n",
                       Clock::unscaledDeltaTime > 0 ? 1 / Clock::unscaledDeltaTime : 0, Network::ping() * 1000,
                       GameGC::PrettyBytes(GameGC::GetAllocatedBytes()), GameGC::lastPass());
}
std::string UIPage_Statistics::OfTeams(const GameMode& i_Mode) {
    std::string text = "aircraft left\n";
    for (int i = 0; i < TeamManager::teamCountMain(); ++i) {
        const Team& team = *TeamManager::GetTeamByIndexMain(i);
        int left = 0, all = 0;
        for (const auto& player : i_Mode.players()) {
            if (player->team() != &team) continue;
            left += player->CalculateNumAircrafts();
            all += player->competitor().CalculateNumAircrafts();
        }
        text += fmt::format("{}: {}/{}\n", team.teamName(), left, all);
    }
    return text + "\n";
}
std::string UIPage_Statistics::OfAircraft(const SceneObject& i_Aircraft) {
    using namespace AircraftPhysicsUtils;
    const auto* aircraft = i_Aircraft.GetComponent<Aircraft>();
    if (!aircraft || !aircraft->aircraftPhysics() || !aircraft->aircraftSimulationParams()) return {};
    const Aircraft::Settings& s = aircraft->settings();
    const AircraftSimulationParams& p = *aircraft->aircraftSimulationParams();
    const AircraftValues& now = aircraft->aircraftPhysics()->aircraftState();
    const auto& damages = now.inputExtra.damages;
    std::string text = "nominal (as it flies)\n";
    for (const auto& [name, nominal, real, unit] : {std::tuple{"speed", s.maxSpeed, EstimateMaxSpeed(p) * 3.6f, "km/h"},
                                                    {"climb", s.rateOfClimb, EstimateRateOfClimb(p), "m/s"},
                                                    {"ceiling", s.maxAltitude, p.aeroAltitude, "m"},
                                                    {"turn", s.turnTime, EstimateTurnTime(p), "s"},
                                                    {"roll", s.rollTime, EstimateRollTime(p), "s"}})
        text += fmt::format("{} {:.2f} ({:.2f}) {}\n", name, nominal, real, unit);
    const Vector3& control = now.input.control;
    text += fmt::format("control {:.2f} {:.2f} {:.2f}, throttle {:.2f}\n", control.x, control.y, control.z,
                        now.input.throttle);
    text += fmt::format("air {:.2f}, torque {:.2f}, height {:.2f}, load {:.2f}\n", now.simulation.aeroFactor,
                        now.simulation.aeroFactorTorque, now.simulation.altitudeFactor, now.simulation.loadFactor);
    text += fmt::format("damage: wings {:.2f}, tail {:.2f}, engine {:.2f}\n", Clamp01(1 - damages.horizontalEfficiency),
                        Clamp01(1 - damages.verticalEfficiency), Clamp01(1 - damages.thrustEfficiency));
    const auto* wep = aircraft->aircraftWepParams();
    const auto* roll = aircraft->aircraftRollParams();
    return text + fmt::format("emergency power {}, now {}\nroll {}, now {}\n\n", wep && wep->bEnabled,
                              now.inputExtra.bWepActive, roll && roll->bEnabled, now.inputExtra.bRollActive);
}
std::string UIPage_Statistics::OfWeapons(const SceneObject& i_Aircraft) {
    const auto* guns = i_Aircraft.GetComponent<Guns>();
    std::string text;
    if (!guns) return text;
    for (const auto* mounted : {&guns->machineGuns(), &guns->turrets()})
        for (const auto& place : *mounted)
            text += place.gun ? fmt::format("{} ({}): {:.2f} damage/s\n", place.gun->gunId(), place.gun->level(),
                                            place.gun->ComputeDamagePerSecond())
                              : "no gun\n";
    return text;
}
void UIPage_Statistics::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("text", m_Text);
}
void UIPage_Statistics::OnTick() {
    if (!client()) return;
    const MatchView::Overlays& shown = client()->view().overlays;
    std::string text = shown.bApplication ? OfApplication() + OfTeams(client()->mode()) : "";
    if (shown.bAircraft && referenceGo()) text += OfAircraft(*referenceGo());
    if (shown.bWeapons && referenceGo()) text += OfWeapons(*referenceGo());
    Bind(m_Text, text);
}

} // namespace game

template struct engine::Class<game::UIPage_Cameras>;
template struct engine::Class<game::UIPage_Statistics>;
