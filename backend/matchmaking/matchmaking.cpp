/*
 * Puts waiting players together into matches and looks for servers to play them on. Tickets hold
 * who is searching and stay alive as long as their players keep asking through Describe. Step sets
 * the clock m_Now that the other methods measure by, drops what has gone silent, forms matches and
 * hands them to servers waiting in m_Ready, so nothing is matched or expires unless it is called
 * regularly. A match is shared by m_Matches and its tickets, which can therefore still tell the
 * address after the list has let go of it. Sessions outlast that list too and mark their servers
 * as taken.
 */
#include "backend/matchmaking/matchmaking.h"

#include "backend/content/content.h"
#include "engine/random/random.h"
#include "engine/text/date_time.h"
#include "engine/text/household.h"
#include "engine/text/log.h"
#include "engine/web/web_server.h"
#include "game/titledata/match/game_modes.h"
#include "game/titledata/match/match_rules.h"

#include <algorithm>

namespace backend {

using namespace game;

// Ticket::ended points to one of these or is null while the search goes on; Describe sends the
// text as the status.
static constexpr const char *c_Cancelled = "CANCELLED", *c_NoServer = "TIMED_OUT"; // as players are told

// --- players

const Matchmaking::Seat* Matchmaking::Ticket::Find(const std::string& i_PlayerId) const {
    for (const Seat& seat : seats)
        if (seat.player.playerId == i_PlayerId) return &seat;
    return nullptr;
}
// Time of the latest question from anybody on the ticket. With seats last heard at 100 and 112
// this is 112, so one player who still asks keeps the ticket from being erased. Needs at least one
// seat.
double Matchmaking::Ticket::LastAsked() const {
    double last = seats.front().asked;
    for (const Seat& seat : seats) last = std::max(last, seat.asked);
    return last;
}
// The counterpart of LastAsked: with seats last heard at 100 and 112 this is 100, so a single
// silent player is enough to stop the search for all of them.
double Matchmaking::Ticket::FirstSilent() const {
    double first = seats.front().asked;
    for (const Seat& seat : seats) first = std::min(first, seat.asked);
    return first;
}

std::vector<Traveller> Matchmaking::Ticket::Travellers() const {
    std::vector<Traveller> travellers;
    for (const Seat& seat : seats) travellers.push_back(seat.from);
    return travellers;
}

std::string Matchmaking::Start(MmHuman i_Player, bool i_bPvp, Latencies i_Latencies) {
    return StartTogether({std::move(i_Player)}, i_bPvp, {std::move(i_Latencies)});
}
// A player is on one ticket at most: an older one that names any of these players goes as a whole,
// including the seats of others on it. The list must not be empty, because a ticket is read
// through its first seat.
std::string Matchmaking::StartTogether(std::vector<MmHuman> i_Players, bool i_bPvp,
                                       std::vector<Latencies> i_Latencies) {
    for (const MmHuman& player : i_Players)
        std::erase_if(m_Tickets, [&](const Ticket& ticket) { return ticket.Find(player.playerId) != nullptr; });
    Ticket& ticket = m_Tickets.emplace_back();
    ticket.id = SecretHex(12);
    // Players without latencies get empty ones and surplus entries are dropped, so the loop below
    // can index both lists alike.
    i_Latencies.resize(i_Players.size());
    // Only the first player counts as having come. The others, who for now share the address of
    // the asker, must call Describe themselves before Looks lets the ticket be matched.
    for (size_t i = 0; i < i_Players.size(); ++i)
        ticket.seats.push_back({std::move(i_Players[i]), {asker, std::move(i_Latencies[i])}, m_Now, i == 0});
    ticket.bPvp = i_bPvp;
    // Two clocks: began is compared with m_Now, while beganAt is the calendar time shown to
    // players.
    ticket.began = m_Now;
    ticket.beganAt = DateTime::UtcNow().unixSeconds();
    return ticket.id;
}
// Lets a player find the search that the leader of his lobby has started. It is no longer offered
// once he has heard the server address or the ticket has ended; the result is then empty.
std::string Matchmaking::TicketOfLobby(const std::string& i_Lobby, const std::string& i_PlayerId) const {
    for (const Ticket& ticket : m_Tickets) {
        const Seat* seat = ticket.Find(i_PlayerId);
        const bool bWaits = seat && !seat->bHeard && !ticket.ended;
        if (bWaits && ticket.leader().playerData.additionalData.lobbyId == i_Lobby) return ticket.id;
    }
    return "";
}
// Tickets that already have a match are left alone, as in Stop. The others are marked rather than
// erased, so that their players still learn of it from Describe.
void Matchmaking::StopLobby(const std::string& i_Lobby) {
    for (Ticket& ticket : m_Tickets)
        if (!ticket.match && ticket.leader().playerData.additionalData.lobbyId == i_Lobby) ticket.ended = c_Cancelled;
}
// Both the id and a seat on the ticket are needed, so knowing an id alone gives no access. The
// pointer holds only until tickets are added or erased.
Matchmaking::Ticket* Matchmaking::Find(const std::string& i_Ticket, const std::string& i_PlayerId) {
    auto found = std::find_if(m_Tickets.begin(), m_Tickets.end(),
                              [&](const Ticket& ticket) { return ticket.id == i_Ticket && ticket.Find(i_PlayerId); });
    return found == m_Tickets.end() ? nullptr : &*found;
}
std::string Matchmaking::OwnerOf(const std::string& i_Ticket) const {
    for (const Ticket& ticket : m_Tickets)
        if (ticket.id == i_Ticket) return ticket.leader().playerId;
    return "";
}
// Anybody on the ticket may stop it for all, but not once a match has been made, since the teams
// already count on these players.
Matchmaking::Outcome Matchmaking::Stop(const std::string& i_Ticket, const std::string& i_PlayerId) {
    Ticket* ticket = Find(i_Ticket, i_PlayerId);
    if (!ticket) return Outcome::Unknown;
    if (ticket->match) return Outcome::TooLate;
    if (ticket->seats.size() > 1)
        ticket->ended = c_Cancelled; // the others hear it when they ask
    else
        std::erase_if(m_Tickets, [&](const Ticket& other) { return &other == ticket; });
    return Outcome::Done;
}
// Asking is also the sign of life: it renews the seat's time, marks the player as come and takes
// over his present address. An unknown ticket or player gets an empty answer and changes nothing.
Json Matchmaking::Describe(const std::string& i_Ticket, const std::string& i_PlayerId) {
    Ticket* ticket = Find(i_Ticket, i_PlayerId);
    if (!ticket) return {};
    // Find returns a const seat; its distance from the start of the array gives the index of the
    // same seat for writing.
    Seat& seat = ticket->seats[size_t(ticket->Find(i_PlayerId) - ticket->seats.data())];
    seat.asked = m_Now;
    seat.bCame = true;
    seat.from.address = asker;
    const Match* match = ticket->match.get();
    // The order matters: an ended ticket reports its end before anything else, and a match counts
    // as COMPLETED only after its server has confirmed it through MatchIsActive.
    Json answer = Json::Object({{"TicketId", ticket->id},
                                {"Status", ticket->ended    ? ticket->ended
                                           : !match         ? "SEARCHING"
                                           : match->bActive ? "COMPLETED"
                                                            : "PLACING"},
                                {"StartTime", ticket->beganAt},
                                {"EstimatedWaitTime", int(c_Patience)}});
    if (!match || !match->bActive) return answer;
    // From here on TicketOfLobby no longer returns this ticket to the player.
    seat.bHeard = true;
    const Json session =
        Json::Object({{"PlayerId", i_PlayerId}, {"PlayerSessionId", match->playerSessions.at(i_PlayerId)}});
    // The place may have been forgotten since the match was given; then the general address stands
    // in for it.
    const Place* place = places.Find(match->server->place);
    answer.Set("GameSessionConnectionInfo",
               Json::Object({{"IpAddress", place && !place->addresses.empty() ? place->AddressFor(asker) : address},
                             {"Port", match->server->port},
                             {"MatchedPlayerSessions", Json::Array({session})}}));
    return answer;
}

// --- servers

std::vector<std::string> Matchmaking::Hear(const Place& i_Place) {
    // The answer names those of the reported servers that still hold a session here.
    places.Hear(i_Place, m_Now);
    std::vector<std::string> taken;
    for (const std::string& server : i_Place.servers)
        if (IsTaken(server)) taken.push_back(server);
    return taken;
}
// An earlier entry of the same name is released first, so a server waits in m_Ready at most once
// and its old callback is still answered.
void Matchmaking::ServerIsReady(Server i_Server, Bring i_Bring) {
    ServerIsGone(i_Server.name);
    m_Ready.push_back({std::move(i_Server), std::move(i_Bring), m_Now});
}
void Matchmaking::ServerIsGone(const std::string& i_Name) {
    Release([&](const ReadyServer& ready) { return ready.server.name == i_Name; });
}
// Each released server gets its answer through bring: an empty object if its place still runs it,
// otherwise a default Json. This happens while m_Ready is being filtered, so the callback must not
// change that list.
void Matchmaking::Release(const std::function<bool(const ReadyServer&)>& i_Which) {
    std::erase_if(m_Ready, [&](const ReadyServer& ready) {
        const bool bReleased = i_Which(ready);
        if (bReleased) ready.bring(places.Runs(ready.server.place, ready.server.name) ? Json::Object() : Json());
        return bReleased;
    });
}
// The match leaves m_Matches at the end of the next Step, but the session stays and keeps the
// server taken.
void Matchmaking::MatchIsActive(const std::string& i_GameSession) {
    for (const auto& match : m_Matches)
        if (match->gameSession == i_GameSession) match->bActive = true;
    for (Session& session : m_Sessions) session.bActive |= session.id == i_GameSession;
}
// Besides clearing earlier misses, this lets the player be matched again at once, since Looks
// passes over those still expected on a server.
void Matchmaking::HasCome(const std::string& i_PlayerId) {
    m_Expected.erase(i_PlayerId);
    m_Missed.erase(i_PlayerId);
}
// The first miss is only remembered, with its time. A second one while it is remembered puts the
// player into m_Absent and clears the memory, so a third would count as a first again.
void Matchmaking::CountMissed(const std::string& i_PlayerId) {
    if (m_Missed.erase(i_PlayerId))
        m_Absent.push_back(i_PlayerId);
    else
        m_Missed[i_PlayerId] = m_Now;
}

// --- matches

int Matchmaking::TeamSize(const std::string& i_GameModeId) const {
    // A mode that is unknown or has no positive size takes the general setting. The result is at
    // least 1, so Gather never works with a match of no places.
    const auto mode = m_Content.Get<PTD_GameModes>().GetEntryById(i_GameModeId);
    const int size = mode ? mode->teamSize : 0;
    return std::max(size > 0 ? size : m_Content.Get<PTD_GameplaySettings>().onlineFixedTeamSize, 1);
}

// The order counts: silent tickets and lost servers go first, then matches are formed, then
// servers are given, so a new match can get its server within the same step.
void Matchmaking::Step(double i_Now) {
    m_Now = i_Now;
    std::erase_if(m_Tickets, [&](const Ticket& ticket) { return m_Now - ticket.LastAsked() > c_Forgetting; });
    for (Ticket& ticket : m_Tickets) // one of several is gone
        if (!ticket.match && m_Now - ticket.FirstSilent() > c_Forgetting) ticket.ended = c_Cancelled;
    places.Step(m_Now);
    // A session frees its server after c_Longest or as soon as the place no longer runs it.
    std::erase_if(m_Sessions, [this](const Session& session) {
        return m_Now - session.given > c_Longest || !places.Runs(session.server.place, session.server.name);
    });
    // A new one may be quicker than the report of its place; one that nobody reports was left behind.
    Release([&](const ReadyServer& ready) {
        return m_Now - ready.since > c_ServerWait || !places.Find(ready.server.place);
    });
    std::erase_if(m_Missed, [&](const auto& entry) { return m_Now - entry.second > c_Longest; });
    // CountMissed touches m_Missed and m_Absent but not m_Expected, so it may be called during
    // this erase.
    std::erase_if(m_Expected, [&](const auto& entry) {
        const bool bMissed = m_Now - entry.second.since > c_Missed;
        if (bMissed) CountMissed(entry.first);
        return bMissed;
    });
    Gather();
    // Who found no server in time plays at home; a match that nobody waits for would only keep a server from others.
    std::erase_if(m_Matches, [this](const auto& match) { return !match->server && !IsAwaited(*match); });
    EndSearchesInVain();
    for (const auto& match : m_Matches) {
        // A match that gets its server here has waited zero seconds for it, so the checks below
        // leave it alone as long as the place runs that server.
        if (!match->server && MayHaveServer(*match)) Give(*match);
        if (!match->server || match->bActive) continue;
        if (m_Now - match->given < c_ServerTime && places.Runs(match->server->place, match->server->name)) continue;
        Log::Warning("The server {} did not take its match: another one will", match->server->name);
        // The match keeps its teams and looks for another server in the next step. Removing the
        // expectations directly, not through CountMissed, spares the players a miss that was not
        // theirs.
        match->server.reset();
        for (const auto& [player, address] : match->addresses) m_Expected.erase(player); // there was nothing to come to
    }
    std::erase_if(m_Matches, [](const auto& match) { return match->bActive; }); // its players still hold it
}

// Who came alone has gone home long before. Those who came together have no other way out.
void Matchmaking::EndSearchesInVain() {
    // Time runs from the later of the two moments: a match begun at 100 and last given a server at
    // 130 is measured from 130, so a failed server does not use up the wait.
    std::erase_if(m_Matches, [this](const auto& match) {
        if (match->server || m_Now - std::max(match->began, match->given) < c_LongestPlacing) return false;
        Log::Warning("No match server is free: {} players have waited in vain", match->data.AllPlayerCount());
        for (Ticket& ticket : m_Tickets)
            if (ticket.match == match) {
                // Without the end mark, a ticket freed of its match would count as searching again
                // in Looks.
                ticket.match = nullptr;
                ticket.ended = c_NoServer;
            }
        return true;
    });
}

// One player who asked within c_Silence is enough, on whichever ticket of the match.
bool Matchmaking::IsAwaited(const Match& i_Match) const {
    return std::any_of(m_Tickets.begin(), m_Tickets.end(), [&](const Ticket& ticket) {
        return ticket.match.get() == &i_Match && m_Now - ticket.LastAsked() <= c_Silence;
    });
}
// A ticket can be matched only as a whole: everybody on it has come, has asked lately and is not
// still expected on a server from an earlier match.
bool Matchmaking::Looks(const Ticket& i_Ticket) const {
    return !i_Ticket.match && !i_Ticket.ended && m_Now - i_Ticket.FirstSilent() <= c_Silence &&
           std::none_of(i_Ticket.seats.begin(), i_Ticket.seats.end(),
                        [this](const Seat& seat) { return !seat.bCame || m_Expected.contains(seat.player.playerId); });
}

// Who waits longest decides for whom: the same mode, tiers that all of them may meet, and aircraft of neighbouring tiers. What
// somebody has unlocked says nothing about what he flies today. Who came together finds room in one team.
void Matchmaking::Gather() {
    // Tickets stand in order of arrival, so the first one that looks is the oldest. Those that
    // MakeMatch takes get a match and are passed over when the loop reaches them.
    for (size_t i = 0; i < m_Tickets.size(); ++i) {
        const Ticket& oldest = m_Tickets[i];
        if (!Looks(oldest)) continue;
        const std::string& mode = oldest.leader().segments.gameModeId;
        // With a team size of 3, a PvP match has 6 places and any other has 3.
        const size_t size = size_t(TeamSize(mode)), teams = oldest.bPvp ? 2 : 1, most = size * teams;
        int least = 0, highest = INT32_MAX; // tiers unlocked
        int lowestFlown = oldest.leader().tier, highestFlown = lowestFlown;
        std::vector<Ticket*> tickets;
        std::vector<Traveller> travellers = oldest.Travellers(); // where he cannot get they need not meet
        size_t players = 0, pairs = 0;
        // Starts with the oldest itself, which must pass the same checks as the rest. If it does
        // not, the list may stay empty, hence the test before MakeMatch.
        for (size_t k = i; k < m_Tickets.size() && players < most; ++k) {
            Ticket& ticket = m_Tickets[k];
            const MmHuman& leader = ticket.leader();
            if (!Looks(ticket) || ticket.bPvp != oldest.bPvp || leader.segments.gameModeId != mode) continue;
            const size_t count = ticket.seats.size();
            // Free places alone are not enough for those who came together. With two teams of 3
            // there is room for 2 * (3 / 2) = 2 pairs; a third would have to be split, although
            // six places would hold it.
            const bool bFits = count == 1 || (players + count <= most && pairs < teams * (size / 2));
            // The unlocked ranges are narrowed to what all share: 1 to 4 and 3 to 6 leave 3 to 4,
            // and a ticket of 5 to 7 is then refused because 5 > 4.
            const int from = std::max(least, leader.matchingUnlockedTierMin),
                      to = std::min(highest, leader.matchingUnlockedTierMax);
            // With tiers 4 and 5 flown so far, a 3 would stretch the span to 2 and is refused.
            const int lowest = std::min(lowestFlown, leader.tier), best = std::max(highestFlown, leader.tier);
            if (from > to || best - lowest > 1 || !bFits) continue;
            // The oldest ticket's travellers are in the list from the start and must not be added
            // twice. A ticket that cannot meet the others is taken out again before the next is
            // tried.
            if (k > i) {
                const size_t before = travellers.size();
                for (const Seat& seat : ticket.seats) travellers.push_back(seat.from);
                if (!places.CanMeet(travellers)) {
                    travellers.resize(before);
                    continue;
                }
            }
            // The limits change only now, after every check, so that a refused ticket does not
            // narrow the choice for later ones.
            least = from;
            highest = to;
            lowestFlown = lowest;
            highestFlown = best;
            players += count;
            pairs += count > 1;
            tickets.push_back(&ticket);
        }
        // A full match starts at once; after c_Patience the oldest ticket starts with whoever has
        // been found, even alone.
        if (!tickets.empty() && (players == most || m_Now - oldest.began >= c_Patience)) MakeMatch(tickets);
    }
}

void Matchmaking::MakeMatch(const std::vector<Ticket*>& i_Tickets) {
    auto match = std::make_shared<Match>();
    match->data.matchId = SecretHex(16);
    match->began = m_Now;
    match->data.teams = {{"Fleet_1", {}}};
    if (i_Tickets.front()->bPvp) match->data.teams.push_back({"Fleet_2", {}});
    // Those who came together first, as long as there is room for them. Then the best and the fourth against the second and the
    // third, and so on.
    std::vector<Ticket*> tickets = i_Tickets;
    // The sort is stable, so among equal tickets the one that has waited longer stays ahead.
    std::stable_sort(tickets.begin(), tickets.end(), [](const Ticket* a, const Ticket* b) {
        return std::pair(a->seats.size(), a->leader().tier) > std::pair(b->seats.size(), b->leader().tier);
    });
    int players = 0, turn = 0;
    for (Ticket* ticket : tickets) {
        auto& teams = match->data.teams;
        // Turns 0 to 5 give sides 0, 1, 1, 0, 0, 1; with a single team the last remainder makes it
        // 0 throughout.
        size_t side = size_t(turn++ + 1) / 2 % 2 % teams.size();
        // Unequal teams override the turn. After a pair has gone to the first team, the next two
        // single players go to the second, and only then does the turn decide again.
        if (teams.size() > 1 && teams[0].players.size() != teams[1].players.size())
            side = teams[0].players.size() < teams[1].players.size() ? 0 : 1;
        for (const Seat& seat : ticket->seats) {
            const std::string& id = seat.player.playerId;
            teams[side].players.push_back(seat.player);
            // Made once per match and kept if the server changes: GiveTo sends the same value to
            // the server that Describe later gives the player.
            match->playerSessions[id] = id + "_" + SecretHex(16);
            match->addresses[id] = HouseholdOf(seat.from.address);
            match->travellers.push_back(seat.from);
            ++players;
        }
        ticket->match = match;
    }
    Log::Info("{} meet in {}", players, i_Tickets.front()->leader().segments.gameModeId);
    m_Matches.push_back(std::move(match));
}

// One player from elsewhere is enough: the server is not kept for nothing.
bool Matchmaking::MayHaveServer(const Match& i_Match) const {
    // A household with c_MostMissing or more players still expected does not count. If that holds
    // for all households of the match, it waits until players come or their expectations run out.
    return std::any_of(i_Match.addresses.begin(), i_Match.addresses.end(), [this](const auto& player) {
        const std::string& address = player.second;
        return address == WebServer::c_Home ||
               std::count_if(m_Expected.begin(), m_Expected.end(),
                             [&](const auto& entry) { return entry.second.address == address; }) < c_MostMissing;
    });
}

// Goes by sessions, not matches, because a match leaves its list as soon as it is active while its
// server is still in use.
bool Matchmaking::IsTaken(const std::string& i_Server) const {
    return std::any_of(m_Sessions.begin(), m_Sessions.end(),
                       [&](const Session& session) { return session.server.name == i_Server; });
}
bool Matchmaking::HasRoom(const Place& i_Place) const {
    return std::count_if(i_Place.servers.begin(), i_Place.servers.end(),
                         [this](const std::string& server) { return IsTaken(server); }) < i_Place.most;
}

void Matchmaking::Give(Match& io_Match) {
    // Places are tried in the order of BestFor, and a waiting server counts only if its place
    // reports it as running.
    for (const Place* place : places.BestFor(io_Match.travellers)) {
        const auto found = std::find_if(m_Ready.begin(), m_Ready.end(), [&](const ReadyServer& ready) {
            return ready.server.place == place->name && places.Runs(place->name, ready.server.name);
        });
        if (found != m_Ready.end()) {
            // Taken out of m_Ready before its callback runs, so the same server cannot be given to
            // two matches.
            const ReadyServer ready = std::move(*found);
            m_Ready.erase(found);
            return GiveTo(ready, io_Match);
        }
        // The last match has taken the one that waited there, and the next is on its way.
        if (HasRoom(*place) && m_Now - io_Match.began < c_Starting) return;
    }
}
// Each attempt gets a new game session id, so a late report about an earlier server cannot make
// this match active.
void Matchmaking::GiveTo(const ReadyServer& i_Ready, Match& io_Match) {
    io_Match.server = i_Ready.server;
    io_Match.given = m_Now;
    io_Match.gameSession = SecretHex(16);
    Json sessions = Json::Array();
    for (const auto& [player, session] : io_Match.playerSessions) {
        sessions.Append(Json::Object({{"id", session}, {"playerId", player}}));
        // Starts the wait for each player: HasCome ends it, or Step counts a miss after c_Missed.
        m_Expected[player] = {io_Match.addresses[player], m_Now};
    }
    m_Sessions.push_back({io_Match.gameSession, io_Match.data.GetSegments()->gameModeId, i_Ready.server,
                          io_Match.data.AllPlayerCount(), m_Now, DateTime::UtcNow().unixSeconds()});
    // Comes last, when match, expectations and session are all recorded, so whatever the callback
    // sets off finds the server already taken.
    i_Ready.bring(Json::Object(
        {{"id", io_Match.gameSession}, {"matchmakerData", io_Match.data.Write()}, {"playerSessions", sessions}}));
}

} // namespace backend
