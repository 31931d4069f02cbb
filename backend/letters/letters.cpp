/*
 * Puts letters into players' inboxes, clears old ones away, and lets the host give back currency
 * or take a paint. WriteDue and NoteReturn compare a player with the letters of the content and
 * hand those that are due to WriteOnce, which notes the id in the letter table and posts into the
 * state of the call. Write reads the host's words instead, finds the accounts and posts into the
 * database. Both paths end in the same Post, which stamps the date, appends and prunes through
 * DropOld. Refund and TakePaint share the search for accounts but send no letter.
 */
#include "backend/letters/letters.h"

#include "backend/letters/questions.h"
#include "backend/storage/schema.h"
#include "engine/random/random.h"
#include "engine/text/characters.h"
#include "engine/text/log.h"
#include "engine/text/text.h"
#include "game/economy/features.h"
#include "game/economy/hangar/paints.h"
#include "game/economy/store/rewards.h"
#include "game/meta/profile/inbox.h"
#include "game/records/squadron_texts.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/hangar/tiers.h"

#include <algorithm>
#include <set>

namespace backend {

using namespace game;

// Which letters of the game have been written to whom: they outlive the letters.
static const Schema s_Letters("letters", {R"(
    CREATE TABLE letter (account TEXT NOT NULL REFERENCES account ON DELETE CASCADE, id TEXT NOT NULL, PRIMARY KEY (account, id)) WITHOUT ROWID;
)"});

// --- the box

// Older letters named chests that only matches bring, and handed out none: a letter that was taken has its chest left.
static void MendChests(InboxMessage& io_Letter) {
    // A taken letter with 50 vcp and a chest_small comes out untaken and with reward_small alone,
    // so the currency is not paid twice. An untaken one keeps all its rewards.
    std::vector<Reward> chests;
    for (Reward& reward : io_Letter.rewards) {
        const bool bSmall = reward.id == "chest_small", bBig = reward.id == "chest_big";
        if (reward.type != Reward::Type::Chest || (!bSmall && !bBig)) continue;
        // The new name no longer matches above, so the next run does not open the letter again.
        reward.id = bBig ? "reward_big" : "reward_small";
        chests.push_back(reward);
    }
    if (io_Letter.bClaimed && !chests.empty()) {
        io_Letter.rewards = std::move(chests);
        io_Letter.bClaimed = false;
    }
}
// Mending comes first because it can make a taken letter untaken, which moves it to the longer
// term and to the other count. A taken letter of 40 days with an old chest therefore stays.
void Letters::DropOld(Inbox& io_Inbox, DateTime i_Now) {
    constexpr int c_Kept = 50, c_Days = 30, c_DaysWithRewards = 90;
    for (InboxMessage& letter : io_Inbox.messages) MendChests(letter);
    auto& letters = io_Inbox.messages; // the oldest first
    std::erase_if(letters, [&](const InboxMessage& m) {
        return m.date.AddSeconds(86400. * (m.HasRewardsToClaim() ? c_DaysWithRewards : c_Days)) < i_Now;
    });
    for (const bool bFull : {false, true}) { // counted apart: no flood of notes carries somebody's rewards away
        auto isOne = [&](const InboxMessage& m) { return m.HasRewardsToClaim() == bFull; };
        // Signed, and below zero when there are fewer than c_Kept, so nothing goes. With 53 of a
        // kind it is 3, and the first three of that kind go. isOne stands first in the condition
        // below, so that letters of the other kind do not count down.
        auto tooMany = std::count_if(letters.begin(), letters.end(), isOne) - c_Kept;
        std::erase_if(letters, [&](const InboxMessage& m) { return isOne(m) && tooMany-- > 0; });
    }
}
void Letters::Post(Inbox& io_Inbox, InboxMessage i_Letter, DateTime i_Now) {
    if (i_Letter.id.empty()) i_Letter.id = SecretHex(8);
    if (i_Letter.rewards.empty()) i_Letter.bClaimed = true; // there is nothing to take
    // The date is that of posting, whatever the caller filled in. Appending then keeps the oldest
    // first, which the count in DropOld builds on.
    i_Letter.date = i_Now;
    io_Inbox.messages.push_back(std::move(i_Letter));
    DropOld(io_Inbox, i_Now);
}
// Opens no transaction of its own, so a caller with many accounts, such as Write, puts one around
// it.
void Letters::Post(Database& io_Database, const std::string& i_Account, const InboxMessage& i_Letter, DateTime i_Now) {
    Player player(io_Database, i_Account);
    const auto inbox = player.Read<PUD_Inbox>();
    inbox->Change([&](Inbox& o_Inbox) { Post(o_Inbox, i_Letter, i_Now); });
    player.Write(*inbox);
}

// --- what the game writes

static void WriteOnce(const Json& i_Letter, const std::string& i_Id, const std::set<std::string>& i_Written,
                      Call& call) {
    if (i_Written.count(i_Id)) return;
    InboxMessage letter{.id = i_Id, .type = InboxMessage::Type::Reward, .message = "letter_" + i_Letter["id"].AsText()};
    for (const Json& reward : i_Letter["rewards"].elements()) {
        letter.rewards.push_back(FromJson<Reward>(reward));
        // Rewards are tried before anything is noted. Leaving here writes neither row nor letter,
        // so a later call can try again.
        if (RewardUtility::CanBeGiven(letter.rewards.back(), call.state)) continue;
        Log::Warning("The letter {} waits until there is a reward {}", i_Id, reward.Write());
        return;
    }
    call.player.database().Run("INSERT INTO letter (account, id) VALUES (?, ?)", call.player.id(), i_Id);
    call.state.Get<PUD_Inbox>().Change([&](Inbox& o_Inbox) { Letters::Post(o_Inbox, letter, call.now); });
}
static std::set<std::string> WrittenTo(Call& call) {
    std::set<std::string> written;
    call.player.database().Each(
        "SELECT id FROM letter WHERE account = ?", [&](const Database::Row& i_Row) { written.insert(i_Row.Text(0)); },
        call.player.id());
    return written;
}
void Letters::WriteDue(Call& call) {
    if (!FeaturesFlagsUtility::IsEnabled(Feature::Inbox, call.state)) return;
    const int level = call.content.Get<PTD_Levels>().NumberFor(call.state.Statistic("Exp"));
    const int tier = call.state.Get<PUD_UnlockedTiers>().highestUnlockedTier;
    const int battles = call.state.Statistic("TotPlayedBattles");
    const auto season = call.content.calendar().At("league", call.now);
    // The game shows what lies here and asks for nothing: a letter whose time is over must not wait for the next one.
    call.state.Get<PUD_Inbox>().Change([&](Inbox& o_Inbox) { DropOld(o_Inbox, call.now); });
    const std::set<std::string> written = WrittenTo(call);
    const Json letters = call.content.letters();
    const bool bSeasons = FeaturesFlagsUtility::IsEnabled(Feature::Leagues, call.state);
    for (const Json& letter : letters.elements()) {
        const std::string &id = letter["id"].AsText(), &occasion = letter["for"].AsText();
        const int at = letter["at"].AsInt();
        // Being past the mark counts as well: who is at level 8 when a letter for level 5 is added
        // still gets it. The table remembers the id from the content, so a letter with a changed
        // id would go out again to players past its mark.
        if ((occasion == "level" && level >= at) || (occasion == "tier" && tier >= at) ||
            (occasion == "battles" && battles >= at))
            WriteOnce(letter, id, written, call);
        // The season's id is noted instead of the letter's, so the next season brings it again.
        if (occasion == "season" && season && bSeasons) WriteOnce(letter, "season_" + season->id, written, call);
    }
}
void Letters::NoteReturn(DateTime i_LastLogin, Call& call) {
    if (i_LastLogin <= DateTime::Epoch() || !FeaturesFlagsUtility::IsEnabled(Feature::Inbox, call.state)) return;
    const std::set<std::string> written = WrittenTo(call);
    const Json letters = call.content.letters();
    // The absence must be longer than the mark: for 30 days, more than 2592000 seconds. The id
    // carries the day number since the epoch, such as away_20000, so a second login on that day
    // writes nothing, and a later absence can bring a letter again.
    for (const Json& letter : letters.elements())
        if (letter["for"].AsText() == "away" && (call.now - i_LastLogin).totalSeconds() > 86400. * letter["at"].AsInt())
            WriteOnce(letter, "away_" + std::to_string(call.now.unixSeconds() / 86400), written, call);
}

// --- what the host writes

// An id comes before a name: whoever calls himself by somebody's id gets none of his letters.
static std::vector<std::string> FindAccounts(Database& io_Database, const std::string& i_Name) {
    // Only "all" in lower case means everybody. Names ignore case, which in SQLite's NOCASE holds
    // for ASCII letters alone.
    std::vector<std::string> accounts;
    io_Database.Each(
        "SELECT id FROM account WHERE match_server = 0 AND (?1 = 'all' OR id = ?1 OR "
        "(name = ?1 COLLATE NOCASE AND NOT EXISTS (SELECT 1 FROM account WHERE id = ?1)))",
        [&](const Database::Row& i_Row) { accounts.push_back(i_Row.Text(0)); }, i_Name);
    return accounts;
}

static std::optional<Reward> FindReward(const std::string& i_Id, int i_Amount, PlayerState& p) {
    using Type = Reward::Type;
    // The order decides: an id that can be given as a currency is not tried as a chest.
    for (const Type type : {Type::Currency, Type::Chest, Type::Consumable})
        if (Reward reward(i_Id, type, i_Amount); RewardUtility::CanBeGiven(reward, p)) return reward;
    return {};
}
// "vcp:50" for gold, "reward_small:1" for a chest, and the name of a consumable with its number. "20:30" is none of these, but when
// the squadrons meet. What begins with a reward is meant as one, too, and must not be sent as a word.
static bool NamesReward(const std::string& i_Word, std::string& o_Id, int& o_Amount, PlayerState& p) {
    // True means that the word is meant as a reward, not that there is one. "rewrd_small:1" passes
    // by its shape, and Write refuses it if FindReward knows no such id.
    const size_t colon = i_Word.find(':');
    if (colon == i_Word.npos) return false;
    o_Id = i_Word.substr(0, colon);
    const auto isOfId = [](char c) { return (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9') || c == '_'; };
    if (!o_Id.empty() && o_Id[0] >= 'a' && std::ranges::all_of(o_Id, isOfId) &&
        ReadNumber(i_Word.substr(colon + 1), o_Amount))
        return true;
    // For words that miss the shape, such as "VCP:50" or "vcp:lots": the id is looked up in lower
    // case, and if it is known, the word counts as a reward with amount 0. o_Id keeps its
    // spelling.
    o_Amount = 0;
    return FindReward(ToLower(o_Id), 1, p).has_value();
}

static constexpr const char* c_HowToWrite =
    "--letter PLAYER|all WORDS [vcp:50] [vcs:1000] [reward_small:1] [turbo:1 (a pack)]\n";

bool Letters::Write(Database& io_Database, const Content& i_Content, const std::vector<std::string>& i_Words,
                    DateTime i_Now, std::string& o_Text) {
    InboxMessage letter{.type = InboxMessage::Type::Reward};
    Player anybody(io_Database, ""); // what exists is the same for all
    Ledger titles(anybody, i_Content);
    for (size_t i = 1; i < i_Words.size(); ++i) {
        std::string id;
        int amount = 0;
        if (!NamesReward(i_Words[i], id, amount, titles)) {
            // Rewards may stand anywhere between the words: "ben Thanks vcp:50 friend" gives the
            // message "Thanks friend" and one reward.
            letter.message += (letter.message.empty() ? "" : " ") + i_Words[i];
        } else if (const auto reward = FindReward(id, amount, titles)) {
            letter.rewards.push_back(*reward);
        } else {
            o_Text = "There is no reward '" + i_Words[i] + "', and nothing was written.\n" + c_HowToWrite;
            return false;
        }
    }
    constexpr size_t c_Longest = 1000;
    // Measured after cleaning, since that is the text the letter carries, and in UTF-16 units, of
    // which an emoji takes two or more. Rewards without words are refused.
    letter.message = SquadronTexts::CleanMessage(letter.message);
    if (letter.message.empty() || Utf16Length(letter.message) > c_Longest) {
        o_Text = c_HowToWrite;
        return false;
    }
    Database::Transaction transaction(io_Database);
    const std::vector<std::string> accounts = FindAccounts(io_Database, i_Words[0]);
    for (const std::string& account : accounts) Post(io_Database, account, letter, i_Now);
    // A letter to all answers nobody in particular, so open questions stay on the list.
    if (i_Words[0] != "all")
        for (const std::string& account : accounts) Questions::NoteAnswer(io_Database, account);
    transaction.Commit();
    o_Text = accounts.empty() ? "No player is called '" + i_Words[0] + "'\n"
                              : "Written to " + std::to_string(accounts.size()) + ", with " +
                                    std::to_string(letter.rewards.size()) + " rewards: " + letter.message + "\n";
    return !accounts.empty();
}
bool Letters::Refund(Database& io_Database, const std::vector<std::string>& i_Words, std::string& o_Text) {
    int amount = 0;
    // The count comes first, as i_Words[1] may not exist. The next condition relies on BalanceCode
    // giving nothing for Currency::None: only then does it stop before it reads i_Words[2].
    const Currency::Kind currency = i_Words.size() == 3 ? Currency::InReward(i_Words[1]).kind() : Currency::None;
    if (!Currency::BalanceCode(currency) || !ReadNumber(i_Words[2], amount) || amount < 1 || i_Words[0] == "all") {
        o_Text = "--refund PLAYER vcp|vcs|vcc AMOUNT\n";
        return false;
    }
    Database::Transaction transaction(io_Database);
    const std::vector<std::string> accounts = FindAccounts(io_Database, i_Words[0]);
    for (const std::string& account : accounts) Player(io_Database, account).ChangeBalance(currency, amount);
    transaction.Commit(); // the next answer of his tells the balance
    o_Text = accounts.empty() ? "No player is called '" + i_Words[0] + "'\n" : "Given back\n";
    return !accounts.empty();
}
bool Letters::TakePaint(Database& io_Database, const std::vector<std::string>& i_Words, std::string& o_Text) {
    const auto [aircraft, skin] =
        i_Words.size() == 2 ? SkinsUtility::Parse(i_Words[1]) : SkinsUtility::SkinnedAircraft();
    if (skin.empty() || skin == PUD_AircraftsSkins::c_DefaultSkin) {
        o_Text = "--take-paint PLAYER|all AIRCRAFT.PAINT\n";
        return false;
    }
    int taken = 0;
    Database::Transaction transaction(io_Database);
    for (const std::string& account : FindAccounts(io_Database, i_Words[0])) {
        Player player(io_Database, account);
        const auto skins = player.Read<PUD_AircraftsSkins>();
        const auto held = skins->GetById(aircraft);
        // Accounts without the paint are neither written nor counted, so the same command run
        // twice finds nobody the second time.
        if (!held || !held->Owns(skin)) continue;
        skins->Change(aircraft, [&](PUD_AircraftsSkin& o_Skins) { o_Skins.Remove(skin); });
        player.Write(*skins);
        ++taken;
    }
    transaction.Commit();
    o_Text = taken ? "Taken from " + std::to_string(taken) + "\n" : "Nobody of this name has this paint\n";
    return taken > 0;
}

} // namespace backend
