// What others learn of a player, and his letters: two people and the pilots of the game, through the functions of the backend.
#include "game/meta/profile/profile.h"
#include "backend/hosting/host_news.h"
#include "backend/letters/letters.h"
#include "backend/many_players.h"
#include "backend/squadrons/host_talk.h"
#include "engine/files/files.h"
#include "game/meta/profile/inbox.h"
#include "game/userdata/squadrons/squadron.h"

#include <unistd.h>
#include <filesystem>

namespace backend {
namespace {

// People who are logged in to one backend and ask it for pages and letters by the names of its
// functions.
struct Profiles : ManyPlayers {
    // A refusal comes back like any other answer, with "refused" and "rule" in it, so a test can
    // look at either.
    Json PageOf(const Someone& i_Reader, const std::string& i_Id) {
        return Ask(i_Reader, "PublicPlayerProfile.getPublicProfile", Json::Object({{"playFabPlayerId", i_Id}}));
    }
    // Sends a choice in the form in which the game reports it: a list of notifications, here with
    // one entry. The ids count up, so no two entries of a test share one.
    void Choose(const Someone& i_Who, const char* i_Type, const Json& i_Body) {
        const Json entry = Json::Object({{"id", ++choices}, {"type", i_Type}, {"body", i_Body}});
        Ask(i_Who, "Handlers.forceProcessNotifications",
            Json::Object({{"notifications", Json::Object({{"entries", Json::Array({entry})}})}}));
    }
    int64_t choices = 0;
};

TEST_F(Profiles, ClosedPageIsReadByItsOwnerAlone) {
    const Someone anna = Login("anna"), ben = Login("ben");
    Fly(anna, true);
    Ask(anna, "CollectBattle");
    // Nobody has chosen anything yet, so a new page is closed.
    EXPECT_EQ(PageOf(ben, anna.id)["rule"].AsText(), BrokenRules::ProfileNotPublic);
    const Json own = PageOf(anna, anna.id);
    EXPECT_EQ(own["totalWonBattles"].AsInt(), 1);
    EXPECT_EQ(own["aircraftsAces"]["aces"].size(), PUD_Aces::c_Places);
    EXPECT_FALSE(own["playerInfo"].Has("lastLogin")) << "when he was here last is for his comrades";
    Choose(anna, "PublicProfileChanged", Json::Object({{"isPublic", true}}));
    EXPECT_EQ(PageOf(ben, anna.id)["totalWonBattles"].AsInt(), 1);
    EXPECT_FALSE(PageOf(ben, anna.id)["playerInfo"].Has("lastLogin"));
    // The number of fights is compared before and after a second match. That one is not collected,
    // and still has to be in the list.
    EXPECT_EQ(PageOf(ben, anna.id)["fightStats"].size(), 1u);
    Fly(anna, false);
    EXPECT_EQ(PageOf(ben, anna.id)["fightStats"].size(), 2u) << "the last match is missing";
    Choose(anna, "PublicProfileChanged", Json::Object({{"isPublic", false}}));
    EXPECT_EQ(PageOf(ben, anna.id)["rule"].AsText(), BrokenRules::ProfileNotPublic);
    // Empty, unknown, negative, with leading zeros, and the largest number that 64 bits with a
    // sign can hold, where adding anything would overflow. Each has to be refused and not answered
    // with some other pilot.
    for (const char* nobody : {"", "nobody", "pilot-1", "pilot007", "pilot9223372036854775807"})
        EXPECT_TRUE(PageOf(ben, nobody).Has("refused")) << nobody;
}

TEST_F(Profiles, PilotsOfTheGameHavePagesAndGetOn) {
    const Someone anna = Login("anna");
    int open = 0;
    // Counts the pages that are not refused. Two of the first twenty pilots keep theirs closed, so
    // a change of the rule for that shows here.
    for (int pilot = 0; pilot < 20; ++pilot) open += !PageOf(anna, Population::IdOf(pilot)).Has("refused");
    EXPECT_EQ(open, 18);
    // A population of the test's own. It names the same pilots as the one in the backend, because
    // they follow from number, date and content.
    const Population population(backend.content());
    std::string keen; // who goes on flying
    // The last one who fits is kept. More than 20 matches in the next 30 days make sure that his
    // career goes on and his figures move.
    for (const PilotFigures& pilot : population.Living(now))
        if (pilot.number % 10 == 7 && population.Flown(pilot.number, now, now.AddSeconds(30 * 86400)) > 20)
            keen = Population::IdOf(pilot.number);
    const auto read = [&] { return CloudScriptResult::Build<GetPublicProfileResult>(PageOf(anna, keen)).value(); };
    const GetPublicProfileResult before = read(), again = read();
    EXPECT_FALSE(before.fightStats.items.empty());
    // The fights of a pilot are not stored either, so two readings at one moment have to give the
    // same list.
    EXPECT_EQ(before.fightStats, again.fightStats);
    now = now.AddSeconds(30 * 86400);
    const GetPublicProfileResult after = read();
    EXPECT_EQ(after.playerInfo.playerName, before.playerInfo.playerName);
    EXPECT_GT(after.totalPlayedBattles, before.totalPlayedBattles);
    // A record may stand for a month, so equal is enough here, while the matches played have to
    // grow.
    EXPECT_GE(after.maxKills, before.maxKills);
    EXPECT_FALSE(after.aces.aces.front().id.empty());
    EXPECT_TRUE(after.StatisticsOf(after.aces.aces.front().id));
}

TEST(ProfileFigures, AreRoundedToTheNearest) {
    const auto fights = [](std::initializer_list<PUD_FightStatsItem> i_Items) {
        FightStats stats;
        stats.items = i_Items;
        return ProfileUtility::Summarize(stats);
    };
    using Figures = ProfileUtility::RecentFights;
    // Without a fight everything is 0; nothing is divided by the number of fights.
    EXPECT_EQ(fights({}), Figures());
    // The means are 33 / 3 = 11 and 5 / 3 = 1.67, which becomes 2. One of three is won: 33
    // percent.
    EXPECT_EQ(fights({{10, 1, 0, true}, {11, 2, 0, false}, {12, 2, 0, false}}), (Figures{3, 11, 2, 33}));
    // The kills are the second figure: (1 + 4) / 2 = 2.5 becomes 2.
    EXPECT_EQ(fights({{0, 1}, {0, 4}}).kills, 2) << "a half goes to the even number";
    // 3 of 8 are 37.5 percent, and the even neighbour is 38.
    EXPECT_EQ(ProfileUtility::WonPercent({.matches = 8, .wonMatches = 3}), 38);
    EXPECT_EQ(ProfileUtility::WonPercent({}), 0);
}

TEST_F(Profiles, LettersAreWrittenOnceAndClaimedOnce) {
    const Someone anna = Login("anna", 5);
    const Json letters = Ask(anna, "Inbox.getMessages")["messages"];
    ASSERT_EQ(letters.size(), 2u) << "for levels 3 and 5";
    // Letters for levels are written when somebody asks for them, so asking again must not write
    // them twice.
    EXPECT_EQ(Ask(anna, "Inbox.getMessages")["messages"].size(), 2u);
    const Json first = Json::Object({{"id", letters[0]["id"]}});
    EXPECT_EQ(Ask(anna, "Inbox.claimRewardMessage", first)["grantedRewards"][0]["id"].AsText(), "vcp");
    EXPECT_TRUE(Ask(anna, "Inbox.claimRewardMessage", first).Has("refused"));

    // The first letter is claimed and counts as empty after that, so 40 days are too long for it.
    // The one for level 5 still holds its reward and stays.
    now = now.AddSeconds(40 * 86400); // longer than a letter lies, and less than one with something in it
    EXPECT_EQ(Ask(anna, "Inbox.claimRewardMessage", first)["rule"].AsText(), BrokenRules::RewardMessageExpired);
    Ask(anna, "InitPlayer"); // he was away for a month
    std::vector<std::string> texts;
    const Json after = Ask(anna, "Inbox.getMessages");
    for (const Json& letter : after["messages"].elements()) texts.push_back(letter["content"]["message"].AsText());
    // The claimed letter is gone, the unclaimed one is left, and the return after the absence has
    // added one.
    EXPECT_EQ(texts, (std::vector<std::string>{"letter_level_5", "letter_away"}));
}

TEST_F(Profiles, LettersGoWhenTheirTimeIsOverAndNoNotePushesOutAReward) {
    const Someone anna = Login("anna", 5);
    // Looks into the stored document instead of asking Inbox.getMessages, which may itself write
    // letters.
    const auto count = [&] {
        size_t letters = 0;
        backend.ChangePlayer(anna.id, [&](PlayerState& p) { letters = p.Get<PUD_Inbox>().messages.size(); });
        return letters;
    };
    Ask(anna, "Inbox.getMessages");
    backend.ChangePlayer(anna.id, [&](PlayerState& p) {
        p.Get<PUD_Inbox>().Change([&](Inbox& o_Inbox) {
            // With the two for the levels this makes 72 letters. Of the 70 without a reward the
            // oldest 20 have to go, and the two at the front must survive although they are older
            // than all of these.
            for (int i = 0; i < 70; ++i)
                Letters::Post(o_Inbox, {.type = InboxMessage::Type::SquadronPromotion, .squadronName = "Terns"}, now);
            EXPECT_TRUE(o_Inbox.messages.front().HasRewardsToClaim());
        });
    });
    EXPECT_EQ(count(), 52u) << "two with rewards, and the newest 50 of the others";
    // Longer than even a letter with a reward lies. They go when the player's next call tidies up,
    // so one is made before counting.
    now = now.AddSeconds(100 * 86400);
    Ask(anna, "Activities.refresh"); // the game asks for this after each login
    EXPECT_EQ(count(), 0u);
}

TEST_F(Profiles, TheTalkWithTheHostBeginsWhenThePlayerAccepts) {
    const Someone anna = Login("anna");
    EXPECT_TRUE(Ask(anna, "VipChat.accept").Has("refused")) << "nobody has opened one";
    // Puts the host's invitation straight into the document. Until the player accepts it, he can't
    // write.
    backend.ChangePlayer(anna.id, [](PlayerState& p) { p.Get<PUD_VipChat>().Update({VipChatStatus::Requested, 5}); });
    EXPECT_TRUE(Ask(anna, "VipChat.sendMessage", Json::Object({{"message", "Hello"}})).Has("refused"));
    EXPECT_EQ(Ask(anna, "VipChat.accept")["status"].AsText(), "Accepted");
    const Json talk = Ask(anna, "VipChat.sendMessage", Json::Object({{"message", "Hello"}}));
    EXPECT_EQ(talk["chatMessages"][0]["message"].AsText(), "Hello");
}

TEST(Letters, OfAHostReachAllAndSayWhatIsWrong) {
    const Content content("content/documents");
    Database database(":memory:");
    const DateTime now = DateTime(2027, 3, 3, 12);
    // The first value serves as id and as name. The publisher is the code of the first letter, 65
    // and 66, so the two differ.
    for (const char* name : {"Anna", "Ben"})
        database.Run("INSERT INTO account (id, publisher, name, created) VALUES (?1, ?2, ?1, 0)", name, int(name[0]));
    std::string text;
    // The first word is the receiver. The others become the text, except those that name a reward
    // with its amount; 20:30 has a colon too and has to stay text.
    EXPECT_TRUE(
        Letters::Write(database, content, {"all", "We", "fly", "at", "20:30", "vcs:100", "turbo:2"}, now, text));
    // Written small, and still Anna's.
    EXPECT_TRUE(Letters::Write(database, content, {"anna", "Thank", "you"}, now, text));
    EXPECT_FALSE(Letters::Write(database, content, {"Carl", "Hello"}, now, text));
    EXPECT_FALSE(Letters::Write(database, content, {"all", "vcs:100"}, now, text)) << "without a word";
    EXPECT_FALSE(Letters::Write(database, content, {"all", "Hello", "reward_smal:1"}, now, text)) << "misspelt";
    // No number, no amount, capitals, a dot in the number, a second colon: what looks like a
    // reward but can't be read stops the whole letter, instead of going out as text.
    for (const char* reward : {"vcp:abc", "vcp:", "VCP:50", "vcs:1.000", "turbo:1:2"})
        EXPECT_FALSE(Letters::Write(database, content, {"all", "Hello", reward}, now, text)) << reward;
    // The one to all and her own. None of the refused ones has left anything.
    const auto inbox = Player(database, "Anna").Read<PUD_Inbox>();
    ASSERT_EQ(inbox->messages.size(), 2u);
    EXPECT_EQ(inbox->messages[0].message, "We fly at 20:30");
    EXPECT_EQ(inbox->messages[0].rewards.size(), 2u);
    EXPECT_TRUE(inbox->messages[1].bClaimed) << "there is nothing in it";
    // vcp is the gold of the balances.
    EXPECT_TRUE(Letters::Refund(database, {"Ben", "vcp", "50"}, text));
    EXPECT_EQ(Player(database, "Ben").Balance(Currency::Gold), 50);
    EXPECT_FALSE(Letters::Refund(database, {"Ben", "vcp", "-5"}, text));
    // Now Anna bears the name Ben, and Ben is called Carla. "Ben" fits the id of one and the name
    // of the other, and the id has to win.
    database.Run("UPDATE account SET name = CASE id WHEN 'Anna' THEN 'Ben' ELSE 'Carla' END");
    EXPECT_TRUE(Letters::Refund(database, {"Ben", "vcp", "50"}, text));
    EXPECT_EQ(Player(database, "Anna").Balance(Currency::Gold), 0) << "she calls herself by his id";

    // Emptied because the next comparison is with the whole text, and the calls before have used
    // the same string.
    text.clear();
    EXPECT_TRUE(HostTalk::Run(database, {"Ben", "Thank", "you"}, now, text));
    EXPECT_EQ(text, "host: Thank you\n");
    EXPECT_EQ(Player(database, "Ben").Read<PUD_VipChat>()->lastAnswer, now.unixMilliseconds());
    // Closing ends the talk and also removes what was said in it.
    EXPECT_TRUE(HostTalk::Close(database, {"Ben"}, text));
    EXPECT_EQ(Player(database, "Ben").Read<PUD_VipChat>()->status, VipChatStatus::Disabled);
    EXPECT_EQ(HostTalk::Messages(database, "Ben").size(), 0u);
}
TEST(Letters, WhoeverLosesAPaintWearsTheFactorysAgain) {
    Database database(":memory:");
    database.Run("INSERT INTO account (id, publisher, name, created) VALUES ('Anna', 1, 'Anna', 0)");
    Player anna(database, "Anna");
    const auto skins = anna.Read<PUD_AircraftsSkins>();
    skins->AddAircraftSkin("spmk5b", "arctic");
    // The paint is added to the document in memory; this brings it into the database, where
    // TakePaint looks.
    anna.Write(*skins);
    std::string text;
    EXPECT_FALSE(Letters::TakePaint(database, {"Anna", "spmk5b"}, text)) << "the factory's stays";
    EXPECT_TRUE(Letters::TakePaint(database, {"Anna", "spmk5b.arctic"}, text));
    EXPECT_FALSE(Letters::TakePaint(database, {"Anna", "spmk5b.arctic"}, text));
    // Read through a new Player, so it is what the database holds and not what the object above
    // remembers. The entry of the aircraft stays, though no paint is left in it.
    const auto left = Player(database, "Anna").Read<PUD_AircraftsSkins>()->GetById("spmk5b");
    ASSERT_TRUE(left);
    EXPECT_EQ(left->equipped, PUD_AircraftsSkins::c_DefaultSkin);
    EXPECT_TRUE(left->ownedSkins.empty());
}

TEST(HostNews, AreInEnglishForWhoeverHasNoTextOfHisOwn) {
    // The process id keeps test runs at the same time out of each other's folder.
    const std::string folder = std::filesystem::temp_directory_path() / ("host_news_" + std::to_string(getpid()));
    // Written first, and first by its name as well. The text without a language has to come to the
    // front all the same.
    Files::Write(Files::Join(folder, "show.German.txt"), "Flugtag\nAm Sonntag\nKommt alle!");
    Files::Write(Files::Join(folder, "show.txt"), "Air show\nOn Sunday\nCome, all of you!");
    const Json news = HostNews::Read(folder);
    // Removed before the first check, so a failure leaves nothing behind.
    std::filesystem::remove_all(folder);
    // Two files that differ in the language make one piece of news with two texts.
    ASSERT_EQ(news.size(), 1u);
    ASSERT_EQ(news[0]["texts"].size(), 2u);
    EXPECT_EQ(news[0]["texts"][0]["title"].AsText(), "Air show") << "the first counts where no language fits";
}
TEST(HostNews, HavePicturesThatPlayersCanBeSent) {
    const std::string folder = std::filesystem::temp_directory_path() / ("host_pictures_" + std::to_string(getpid()));
    std::string picture, bytes;
    ASSERT_TRUE(Assets::ReadFile("maps/desert/picture.jpg", picture));
    // A good picture next to the folder and not in it. It exists and can be read, so when it is
    // refused below, its place is the reason.
    Files::Write(folder + ".jpg", picture);
    for (const char* name : {"air show", "fake", "large"})
        Files::Write(Files::Join(folder, name + std::string(".txt")), name);
    Files::Write(Files::Join(folder, "air show.jpg"), picture);
    // The ending says picture and the content does not.
    Files::Write(Files::Join(folder, "fake.png"), "no picture");
    // Begins as a good picture and goes on with 2 MiB of blanks, so what is wrong with it is the
    // size.
    Files::Write(Files::Join(folder, "large.jpg"), picture + std::string(2 << 20, ' '));
    const Json news = HostNews::Read(folder);
    ASSERT_EQ(news.size(), 3u);
    // The blank is escaped in the address, while ReadPicture below takes the name as it is on the
    // disk.
    EXPECT_EQ(news[0]["picture"].AsText(), "assets/news/air%20show.jpg");
    // Joined, the two are empty only if each is. The news themselves stay, without a picture.
    EXPECT_EQ(news[1]["picture"].AsText() + news[2]["picture"].AsText(), "");
    EXPECT_TRUE(HostNews::ReadPicture(folder, "air show.jpg", bytes) && bytes == picture);
    // A way up and back to the picture outside, the same one by its full path, and a file in the
    // folder that is no picture.
    for (const std::string& name :
         {"../" + folder.substr(folder.rfind('/') + 1) + ".jpg", folder + ".jpg", std::string("fake.txt")})
        EXPECT_FALSE(HostNews::ReadPicture(folder, name, bytes)) << name;
    std::filesystem::remove_all(folder);
    std::filesystem::remove(folder + ".jpg");
}

} // namespace
} // namespace backend
