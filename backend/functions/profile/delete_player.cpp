// An account goes some days after its owner has asked for it: nobody loses one by a slip, or to somebody at his machine.
#include "backend/functions/profile/delete_player.h"
#include "backend/squadrons/talk.h"
#include "backend/storage/schema.h"
#include "game/userdata/profile/account.h"

namespace backend {

// Few want to go, and each login asks for them.
static const Schema s_Deletions("deletions", {R"(
    CREATE INDEX document_of_deletion ON document (account) WHERE key = 'PlayerDeletion';
)"});

void Deletions::CarryOutDue(Database& io_Database, DateTime i_Now) {
    std::vector<std::string> asked;
    io_Database.Each("SELECT account FROM document WHERE key = 'PlayerDeletion'",
                     [&](const Database::Row& i_Row) { asked.push_back(i_Row.Text(0)); });
    for (const std::string& account : asked) {
        const auto deletion = Player(io_Database, account).Read<game::PUD_PlayerDeletion>();
        if (!deletion->IsDeletionRequested() || deletion->endDeletion > i_Now) continue;
        if (const auto member = Squadrons::MemberOf(io_Database, account)) // a leader is followed by another
            Squadrons::Leave(*member, io_Database, i_Now);
        io_Database.Run("DELETE FROM message WHERE room = ?", Talk::RoomOf(account)); // with the host
        io_Database.Run("DELETE FROM account WHERE id = ?", account);
    }
}

static constexpr double c_SecondsToThink = 14 * 86400;

static const Function s_StartDeletePlayer("StartDeletePlayer", [](Call& call) {
    call.bRepeatable = true;
    call.state.Get<game::PUD_PlayerDeletion>().Change([&](game::PlayerDeletion& o) {
        if (!o.IsDeletionRequested()) o = {call.now, call.now.AddSeconds(c_SecondsToThink)};
    });
});
static const Function s_CancelDeletePlayer("CancelDeletePlayer", [](Call& call) {
    call.bRepeatable = true;
    call.player.Drop(game::PUD_PlayerDeletion::c_Key);
});

} // namespace backend
