/*
 * Tells whether players live too far from each other or from a machine, measuring between the
 * places of their countries. Both questions go through IsTooFar, where an unknown place on either
 * side means not too far.
 */
#include "game/meta/squadrons/lobby_distance.h"

#include "game/common/geo_map.h"
#include "game/titledata/match/matchmaking.h"
#include "game/titledata/squadrons/lobby.h"
#include "game/titledata/squadrons/squadrons.h"

namespace game {

using MaybePlace = std::optional<GeoMapCoord>;

static double Kilometres(GeoMapCoord i_From, GeoMapCoord i_To) {
    return GeoMapMathUtility::DistanceOnSphere(i_From.lat, i_From.lon, i_To.lat, i_To.lon) / 1000;
}
static MaybePlace PlaceOf(const std::string& i_Country, PlayerState& p) {
    const auto country = p.Title<PTD_SquadronsCountries>().GetEntryById(i_Country);
    return country ? country->coords : std::nullopt;
}
static MaybePlace NearestMachine(GeoMapCoord i_From, PlayerState& p) {
    MaybePlace nearest;
    for (const AwsGameLiftSetup::Location& location : p.Title<PTD_AwsGameLiftSetup>().locations) {
        if (!location.bEnabled) continue;
        // The empty result makes IsTooFar say no. Disabled machines are passed over first, so a
        // missing place among them changes nothing.
        if (!location.coords) return {}; // it may be the nearest of all
        if (!nearest || Kilometres(i_From, *location.coords) < Kilometres(i_From, *nearest)) nearest = location.coords;
    }
    return nearest;
}
static bool IsTooFar(const MaybePlace& i_From, const MaybePlace& i_To, float i_Limit) {
    // A limit of 0 turns the check off, and a distance of exactly the limit is too far already:
    // 500 km at a limit of 500.
    return i_Limit > 0 && i_From && i_To && Kilometres(*i_From, *i_To) >= i_Limit;
}

bool LobbyDistance::MayOpen(const std::string& i_Country, PlayerState& p) {
    const MaybePlace own = PlaceOf(i_Country, p);
    return !own || !IsTooFar(own, NearestMachine(*own, p), p.Title<PTD_PlayWithSquadronConfig>().serverDistance);
}
CannotInviteLobbyReason LobbyDistance::WhyNotInvite(const std::string& i_Country, const std::string& i_Comrade,
                                                    PlayerState& p) {
    const auto& limits = p.Title<PTD_PlayWithSquadronConfig>();
    const MaybePlace own = PlaceOf(i_Country, p), comrade = PlaceOf(i_Comrade, p);
    // The machine is the one nearest to the host, and the distance runs from there to the comrade.
    // When both limits are broken, ServerDistance is the answer.
    if (own && IsTooFar(NearestMachine(*own, p), comrade, limits.serverDistance))
        return CannotInviteLobbyReason::ServerDistance;
    return IsTooFar(own, comrade, limits.playerDistance) ? CannotInviteLobbyReason::PlayerDistance
                                                         : CannotInviteLobbyReason::None;
}

} // namespace game
