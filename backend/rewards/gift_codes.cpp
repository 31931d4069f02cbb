/*
 * Takes gift codes that players type and later hands out what they are worth. Redeem checks the
 * limit on wrong tries, earlier use by the same player, whether the code exists and can be given,
 * and last its end date and number of uses. Only then does it count the use and store the rewards
 * with the account. Claim turns the stored rows into rewards and marks them, and CountToClaim
 * counts those still unmarked.
 */
#include "backend/rewards/gift_codes.h"

#include "engine/files/files.h"
#include "engine/text/characters.h"
#include "game/economy/store/rewards.h"
#include "game/records/gift_code.h"

#include <algorithm>

namespace backend {

using namespace game;

// gift_code_use counts over all players and outlives their accounts; the other two tables lose
// their rows with the account. The key of account and code allows each player one row per code.
static const Schema s_Tables("gift_codes", {R"(
    CREATE TABLE gift_code_use (code TEXT PRIMARY KEY, uses INTEGER NOT NULL) WITHOUT ROWID;
    CREATE TABLE gift_code (account TEXT NOT NULL REFERENCES account ON DELETE CASCADE, code TEXT NOT NULL, rewards TEXT NOT NULL,
                            claimed INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (account, code)) WITHOUT ROWID;
    CREATE TABLE gift_code_guess (account TEXT NOT NULL REFERENCES account ON DELETE CASCADE, moment INTEGER NOT NULL);
    CREATE INDEX guess_of_account ON gift_code_guess (account, moment);
)"});

std::string GiftCodes::HostsFile() {
    return Files::Join(Files::persistentData(), "gift_codes.json");
}

// Typed and written codes must both pass through here, or they wouldn't match.
static std::string Plain(const std::string& i_Code) {
    return ToUpper(game::GiftCode::Clean(i_Code));
}
static std::optional<Json> Find(const std::string& i_Code, const Content& i_Content) {
    std::string text;
    Json hosts;
    if (Files::Read(GiftCodes::HostsFile(), text) && !Json::TryParse(text, hosts))
        Log::Warning("{} is no list of codes", GiftCodes::HostsFile());
    // The host's list comes first, so his code wins over one of the same name that comes with the
    // game.
    for (const Json* list : std::initializer_list<const Json*>{&hosts, &i_Content.giftCodes()})
        for (const Json& code : list->elements())
            if (Plain(code["code"].AsText()) == i_Code) return code;
    return {};
}
static bool IsOver(const Json& i_Code, DateTime i_Now) {
    DateTime last;
    // The last day counts in full: 2027-03-14 ends at midnight UTC as the 15th begins. A date that
    // can't be read makes the code count as over.
    return i_Code.Has("lastDay") && (!DateTime::Parse(i_Code["lastDay"].AsText(), "yyyy-MM-dd", last) ||
                                     i_Now >= last.As(DateTime::Kind::Utc) + TimeSpan::FromSeconds(86400));
}

// Hosts write them by hand: a code whose rewards nobody could give would be used up for nothing.
static bool CanBeGiven(const Json& i_Code, PlayerState& p) {
    auto isKnown = [&](const Json& i_Reward) { return RewardUtility::CanBeGiven(FromJson<Reward>(i_Reward), p); };
    const auto& rewards = i_Code["rewards"].elements();
    const bool bAll = std::all_of(rewards.begin(), rewards.end(), isKnown);
    if (!bAll) Log::Warning("The gift code {} has a reward that does not exist", i_Code["code"].AsText());
    // all_of is true for an empty list, so that needs a test of its own.
    return bAll && !rewards.empty();
}

std::string GiftCodes::Redeem(const std::string& i_Code, Call& call) {
    constexpr int c_Guesses = 5;
    constexpr int64_t c_Hour = 3600;
    Database& db = call.player.database();
    const std::string &me = call.player.id(), code = Plain(i_Code);
    const int64_t now = call.now.unixSeconds();
    const int64_t guesses =
        db.Int("SELECT COUNT(*) FROM gift_code_guess WHERE account = ? AND moment > ? AND moment <= ?", me,
               now - c_Hour, now) // a wrong clock may have written later ones
            .value_or(0);
    // Five wrong tries within an hour hold up a good code too, until the oldest is an hour old.
    if (guesses >= c_Guesses) return "wait";
    if (db.Int("SELECT 1 FROM gift_code WHERE account = ? AND code = ?", me, code)) return "used";

    // A code with nothing left after cleaning would match any entry that also cleans to nothing.
    const auto found = code.empty() ? std::nullopt : Find(code, call.content);
    if (!found || !CanBeGiven(*found, call.state)) {
        // Tries that no longer count are cleared away whenever a new one is written.
        db.Run("DELETE FROM gift_code_guess WHERE account = ? AND moment <= ?", me, now - c_Hour);
        db.Run("INSERT INTO gift_code_guess (account, moment) VALUES (?, ?)", me, now);
        return "wrong";
    }
    const int64_t uses = db.Int("SELECT uses FROM gift_code_use WHERE code = ?", code).value_or(0);
    if (IsOver(*found, call.now) || (found->Has("uses") && uses >= (*found)["uses"].AsInt64())) return "over";
    db.Run("INSERT INTO gift_code_use (code, uses) VALUES (?, 1) ON CONFLICT (code) DO UPDATE SET uses = uses + 1",
           code);
    // The rewards are stored as text, so a later change to the host's file doesn't touch what is
    // already redeemed.
    db.Run("INSERT INTO gift_code (account, code, rewards) VALUES (?, ?, ?)", me, code, (*found)["rewards"].Write());
    return "";
}
int GiftCodes::CountToClaim(Player& i_Player) {
    return int(i_Player.database()
                   .Int("SELECT COUNT(*) FROM gift_code WHERE account = ? AND claimed = 0", i_Player.id())
                   .value_or(0));
}
// This grants nothing itself: the rows are marked as claimed, so the caller has to grant what is
// returned.
std::vector<Reward> GiftCodes::Claim(Call& call) {
    std::vector<Reward> rewards;
    Database& db = call.player.database();
    db.Each(
        "SELECT rewards FROM gift_code WHERE account = ? AND claimed = 0",
        [&](const Database::Row& r) {
            const Json all = Json::Parse(r.Text(0));
            for (const Json& reward : all.elements()) rewards.push_back(FromJson<Reward>(reward));
        },
        call.player.id());
    // Must follow the reading, which looks for the same unclaimed rows. They are kept, so that
    // Redeem still answers "used".
    db.Run("UPDATE gift_code SET claimed = 1 WHERE account = ? AND claimed = 0", call.player.id());
    return rewards;
}

} // namespace backend
