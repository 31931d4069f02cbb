#include "game/match/network/session_commands.h"

#include <fmt/format.h>

namespace game {

// The flag before a text says "empty" in NC_Auth and "a text follows" in NC_ClientAccept: peers expect it so.
void NC_Auth::Serialize(NetDataWriter& w) const {
    for (const std::string* text : {&m_PlayerId, &m_Authorization}) {
        w(text->empty());
        if (!text->empty()) w(*text);
    }
    w(m_TitleDataVersion, m_TitleDataVersionMinor, m_AbVersion);
}
void NC_Auth::Deserialize(NetDataReader& r) {
    for (std::string* text : {&m_PlayerId, &m_Authorization})
        *text = r.Get<bool>() ? std::string() : r.Get<std::string>();
    r(m_TitleDataVersion, m_TitleDataVersionMinor, m_AbVersion);
}
std::string NC_Auth::Stringify() const {
    return fmt::format(
        "playerId: {}, authorization: ***, titleDataVersion: {}, titleDataVersionMinor: {}, abVersion: {}", m_PlayerId,
        m_TitleDataVersion, m_TitleDataVersionMinor, m_AbVersion);
}

void NC_ClientAccept::Serialize(NetDataWriter& w) const {
    w(m_bAccepted);
    if (m_bAccepted)
        w(m_bShouldWaitForSyncCommand, m_bWasAlreadyAccepted);
    else
        w(m_RejectionReason);
    w(!m_CustomMessage.empty());
    if (!m_CustomMessage.empty()) w(m_CustomMessage);
}
void NC_ClientAccept::Deserialize(NetDataReader& r) {
    *this = {};
    r(m_bAccepted);
    if (m_bAccepted)
        r(m_bShouldWaitForSyncCommand, m_bWasAlreadyAccepted);
    else
        r(m_RejectionReason);
    if (r.Get<bool>()) r(m_CustomMessage);
}
std::string NC_ClientAccept::Stringify() const {
    return fmt::format("CLIENT_ACCEPT: {}({}{}{})", m_bAccepted ? "True" : "False", NameOf(m_RejectionReason),
                       m_CustomMessage.empty() ? "" : ": ", m_CustomMessage);
}

} // namespace game
