/*
 * Describes the greeting's commands in readable text; the authorization is masked, because knowing
 * it is enough to pass as the player.
 */
#include "game/match/network/session_commands.h"

#include <fmt/format.h>

namespace game {

std::string NC_Auth::Stringify() const {
    return fmt::format(
        "playerId: {}, authorization: ***, titleDataVersion: {}, titleDataVersionMinor: {}, abVersion: {}", m_PlayerId,
        m_TitleDataVersion, m_TitleDataVersionMinor, m_AbVersion);
}
std::string NC_ClientAccept::Stringify() const {
    // The reason is printed for an accepted client too; Travel does not carry it then, so it keeps
    // its default, Unknown.
    return fmt::format("CLIENT_ACCEPT: {}({}{}{})", m_bAccepted ? "True" : "False", NameOf(m_RejectionReason),
                       m_CustomMessage.empty() ? "" : ": ", m_CustomMessage);
}
std::string NC_AircraftRequestReject::Stringify() const {
    return fmt::format("AIRCRAFT REQUEST REJECT: {} ({}, {})", NameOf(m_Reason), m_RequestAircraftIndex, m_AircraftId);
}

} // namespace game
