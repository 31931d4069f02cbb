/*
 * Feeds short JSON texts to records, title data documents and player data, and checks what can be
 * found in them afterwards. Many of the texts mix good elements with a bare number, an empty id or
 * a list that is too short, so the expectations tell what is left out and what stays. Some tests
 * read a second text while they hold a record of the first, because reading anew must not change
 * what was handed out. Where a record is written back, the exact text is often compared, which
 * makes the order of the fields part of the format.
 */
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "engine/text/log.h"
#include "engine/udp/wire_fields.h"
#include "game/common/asset_refs.h"
#include "game/records/prices.h"
#include "game/records/ranges.h"
#include "game/records/reward.h"
#include "game/records/stored_forms.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/titledata/hangar/item_data.h"
#include "game/titledata/hangar/traits.h"
#include "game/titledata/hangar/ui_settings.h"
#include "game/titledata/match/game_mode_rewards.h"
#include "game/titledata/store/chests.h"
#include "game/titledata/store/gift_codes.h"
#include "game/titledata/store/goods.h"
#include "game/titledata/store/place_rewards.h"
#include "game/userdata/hangar/aircraft.h"

#include <gtest/gtest.h>

namespace game {
namespace {

template <class T>
T Read(const char* i_Text) {
    // T stands in the return type alone, so each caller has to name it.
    return FromJson<T>(Json::Parse(i_Text));
}

TEST(Records, PricesAndRewardsReadWhatTheyWrite) {
    // Both spellings of the type lead to the same currency, with the id as the number of the token
    // kind. The price has to survive writing and reading; the text need not come back in the
    // spelling it had.
    for (const char* text :
         {R"({"type":"SkillToken","id":"2","amount":3})", R"({"type":"SKILL_TOKEN","id":"2","amount":3})"}) {
        Price price = Read<Price>(text);
        EXPECT_EQ(price.currency, Currency::SkillTokensOf(2));
        EXPECT_EQ(FromJson<Price>(ToJson(price)), price);
    }
    // An id that is no known currency becomes a currency of its own under its name in small
    // letters, while VCP is gold.
    EXPECT_EQ(Read<Price>(R"({"type":"currency","id":"GoldenEgg"})").currency, Currency::OfItsOwn("goldenegg"));
    EXPECT_EQ(Read<Price>(R"({"type":"Currency","id":"VCP"})").currency, Currency::Gold);

    // Short and long keys stand side by side: the 50 of "a" counts and not the 0 of "amount". The
    // "type" and "customData" inside "source" belong to the source and must not reach the reward.
    // The object in "d" is kept as its JSON text.
    Reward reward = Read<Reward>(
        R"({"t":"Currency","id":"VCS","amount":0,"a":50,"d":{"isVip":true},"source":{"type":"Leagues","customData":{}}})");
    EXPECT_EQ(reward.id + std::to_string(reward.amount) + reward.customData, R"(vcs50{"isVip":true})");
    EXPECT_EQ(FromJson<Reward>(ToJson(reward)), reward);
    // A customData that is there but null gives an empty text, even with an object in "d" beside
    // it.
    EXPECT_EQ(Read<Reward>(R"({"type":"currency","t":"Vip","customData":null,"d":{"x":1}})").customData, "");
}

TEST(Records, AssetsAreNamedByPackAndName) {
    AssetRef ref = AssetRefUtility::GetAircraft2DRef("fumk2");
    // The separator also opens and closes the text, and Build has to be given the same one to find
    // the parts again.
    EXPECT_EQ(ref.ToString(), "|aircrafts/fumk2/arf_fumk2_skin_default|arf_fumk2|");
    EXPECT_EQ(AssetRef::Build(ref.ToString(), '|'), ref);
    EXPECT_EQ(AssetRefUtility::GetFlagRef("").asset, "Flag_Default");
    std::string told; // one of the two answers, always
    // Both callbacks append to one text, so a second answer would show as clearly as a missing
    // one. The check follows at once, so for this pack the answer has to come before the call
    // returns.
    AssetUtility::GetOrLoadAsset<Template>(
        {"../../etc", "passwd"}, [&](Ref<Template>) { told += "there"; }, [&] { told += "absent"; });
    EXPECT_EQ(told, "absent");
}

TEST(Documents, AHostSaysToWhichVersionsGiftCodesAreOffered) {
    PTD_GiftCodesConfig config;
    // Before a document was read there are no rows, and nothing is offered.
    EXPECT_FALSE(config.AreVisibleFor("1.0"));
    config.Parse(R"([{"clientVersion":"1.0","visibleLinux":"True"},
        {"clientVersion":"1.5","visibleLinux":false,"visibleAndroid":"true"},
        {"clientVersion":"2.0","visibleAndroid":"true"}])");
    // A row holds from its version up to the next row: 1.4.9 falls under 1.0, and 1.9 under 1.5.
    // What lies before the first row, as 0.9 and the empty version do, sees nothing. In the row of
    // 1.5 the false for Linux outweighs the true for Android; the row of 2.0 does not mention
    // Linux and still shows the codes. The flags may be texts, in either case of letters, or
    // booleans.
    for (const auto& [version, bVisible] : std::map<std::string, bool>{{"0.9", false},
                                                                       {"1.4.9", true},
                                                                       {"1.5", false},
                                                                       {"1.9", false},
                                                                       {"2.0", true},
                                                                       {"3.1", true},
                                                                       {"", false}})
        EXPECT_EQ(config.AreVisibleFor(version), bVisible) << version;
}

TEST(Records, RangesIncludeBothEnds) {
    // The day comes before the month: this runs from the first to the second of March.
    DateRange range = Read<DateRange>(R"({"from":"01/03/2024 9:00","to":"02/03/2024 23:59"})");
    EXPECT_TRUE(range.IsCompatibleWith(DateTime(2024, 3, 2, 23, 59)));
    // The end is a moment and not a whole minute, so thirty seconds later is already outside.
    EXPECT_FALSE(range.IsCompatibleWith(DateTime(2024, 3, 2, 23, 59, 30)));
    // A missing "to" does not leave the range open: the day after the start is not in it.
    EXPECT_FALSE(Read<DateRange>(R"({"from":"01/03/2024 9:00"})").IsCompatibleWith(DateTime(2024, 3, 2)));
    EXPECT_EQ(FromJson<DateRange>(ToJson(range)), range);
    // The delay counts in seconds: -60 moves the end from 23:59 to 23:58.
    range.Delay(-60);
    EXPECT_EQ(range.toDate, DateTime(2024, 3, 2, 23, 58));
}

TEST(TitleData, LevelsAreOrderedAndCountedAnew) {
    PTD_EnginesPurchase engines;
    // Item "a" comes in three pieces with "b" and a bare 7 between them: the pieces are gathered
    // under one id, and the 7 is skipped.
    engines.Parse(R"([{"id":"a","lv":2,"c":1},{"id":"b","lv":9},{"id":"a","lv":2,"c":2},7,{"id":"a","lv":1,"c":3}])");
    std::string cards;
    for (const auto& level : engines.GetItemsByID("a"))
        cards += std::to_string(level->level) + ":" + std::to_string(level->cards) + " ";
    // The rows of "a" arrive with levels 2, 2, 1 and cards 1, 2, 3. The first pass swaps the first
    // row with the last, which leaves cards 3, 2, 1, and no later pass changes that. A stable sort
    // would give 3, 1, 2 and so put other cards on levels 2 and 3.
    EXPECT_EQ(cards, "1:3 2:2 3:1 "); // an exchange sort, as everybody's documents expect
    EXPECT_EQ(engines.GetIdList(), (std::vector<std::string>{"a", "b"}));
    // The single row of "b" was counted anew as level 1, so its written 9 finds nothing.
    EXPECT_FALSE(engines.GetByIdAndLevel("b", 9));

    auto held = engines.GetByIdAndLevel("a", 1);
    // An empty array empties the document, but the shared pointer keeps the old record alive with
    // its 3 cards.
    engines.Parse("[]");
    EXPECT_EQ(held->cards, 3);
    EXPECT_EQ(engines.itemCount(), 0);
}

// One field for each form that needs care: optional values, which can be absent as opposed to
// zero, a date in the backend's notation, and a list joined by bars.
struct Tiered {
    std::string id;
    std::optional<IntRange> tiers;
    std::optional<DateTime> until;
    std::vector<int32_t> amounts;
    void Visit(Fields& v) {
        v("id", id);
        v("tierRange", tiers);
        v("until", until, BackendDate{});
        v("amounts", amounts, Piped{});
    }
};
TEST(TitleData, AbsentIsNotZero) {
    // The range starts at 0, which has to be written all the same, since it is a value and not an
    // absence.
    const char* text =
        R"({"id":"a","tierRange":{"from":0,"to":3},"until":"05/03/2024 14:30:00.000","amounts":"5|7|12"})";
    Tiered all = Read<Tiered>(text);
    EXPECT_EQ(ToJson(all).Write(), text);
    EXPECT_EQ(all.amounts, (std::vector<int32_t>{5, 7, 12}));
    // A null counts as absent, just like the missing "until". On writing, both keys vanish,
    // whereas the empty list stays as an empty text.
    Tiered none = Read<Tiered>(R"({"id":"a","tierRange":null})");
    EXPECT_FALSE(none.tiers || none.until);
    EXPECT_EQ(ToJson(none).Write(), R"({"id":"a","amounts":""})");

    NetDataWriter writer; // and between peers, where fields have no names
    // The empty record goes first and is read into "all", which still holds the tiers from the
    // text above. So the reading has to reset an optional that was absent on the other side, not
    // just leave it alone.
    TravelFields(writer, none);
    TravelFields(writer, all);
    NetDataReader reader(writer.bytes());
    TravelFields(reader, all);
    EXPECT_FALSE(all.tiers);
    TravelFields(reader, all);
    EXPECT_EQ(all.tiers->to, 3);
}

// Reads itself through Parse instead of a list of fields, and raises when the id is already set,
// so a half-read record exists at that moment.
struct Raising {
    std::string id;
    void Parse(const Json& i_Json) {
        id = i_Json["id"].AsText();
        if (id == "bad") throw FormatError("bad");
    }
};
TEST(TitleData, AnElementThatRaisesCostsOnlyItself) {
    LogCapture log;
    TitleList<Raising> list;
    // Three of the four stay. The empty object is a record without an id: it counts and has an
    // index, but asking for the empty id does not find it.
    list.Parse(R"([{"id":"a"},{"id":"bad"},{},{"id":"a"}])");
    EXPECT_EQ(list.entriesCount(), 3);
    EXPECT_EQ(list.GetEntryById(""), nullptr);
    // Both records named "a" stay in the list, at 0 and 2, with the empty one between them.
    EXPECT_EQ(list.GetEntryById("a"), list.GetEntryByIndex(2)); // of two the later
    EXPECT_EQ(log.Count(LogType::Error), 1);
}

TEST(TitleData, AChestHoldsOnlyWholeLines) {
    PTD_ChestsContents contents;
    // Three types and three amounts meet two ids, so there are two whole lines and the third is
    // dropped. Ids are turned to small letters and types are not. An element without a tier is
    // found under tier 0.
    contents.Parse(
        R"([{"id":"a","rewardTypes":"Currency|Chest|Chest","rewardIds":"VCS|b","minAmounts":"1|2|3","maxAmounts":"1|2|3"}])");
    const auto content = contents.GetChestContentByIdAndTier("a", 0);
    ASSERT_TRUE(content);
    EXPECT_EQ(content->rewardTypes, (std::vector<std::string>{"Currency", "Chest"}));
    EXPECT_EQ(content->rewardIds, (std::vector<std::string>{"vcs", "b"}));
    EXPECT_EQ(content->rewardMinAmounts.size(), 2u);
}

TEST(TitleData, ItemsCountOnOverTheMarksOfTheirGroup) {
    PTD_GunsPurchase purchase;
    PTD_GunsMatch match;
    EXT_Guns info;
    // Group 1 holds "a" with two levels and, as the next mark, "b" with one; "c" is a group of its
    // own.
    purchase.Parse(
        R"([{"id":"a","lv":1,"mkG":1},{"id":"a","lv":2,"mkG":1},{"id":"b","lv":1,"mkG":1,"mkI":1},{"id":"c","lv":1,"mkG":2},{"id":"c","lv":2,"mkG":2}])");
    match.Parse(
        R"([{"id":"a","lv":1,"bD":10,"fR":12.5,"nB":4},{"id":"a","lv":2},{"id":"b","lv":1},{"id":"c","lv":1}])");
    GunsItemData guns(purchase, match, info);
    auto first = guns.GetItemByIdAndLevel("a", 1), next = guns.GetItemByIdAndLevel("b", 1);
    // 10 times 12.5 times 4 gives 500.
    EXPECT_EQ(first->Damage, 500);
    // The two levels of "a" come before the first level of "b", hence 3.
    EXPECT_EQ(guns.GetAdjustedItemLevel(next.get()), 3);
    EXPECT_EQ(guns.GetMaxLevelValue("c"), 1); // the match knows no second one
    EXPECT_FALSE(guns.GetItemByIdAndLevel("*", 1));
    int mark, marks;
    guns.GetItemMarksInfo("a", mark, marks);
    // One number checks both answers: mark 0, and 1 as the index of the last mark, not the count
    // of marks.
    EXPECT_EQ(mark * 10 + marks, 1);
}

TEST(UserData, NewerCopiesAreMergedAndTold) {
    TestWorld world;
    struct Listener : Tracked {
        std::string told;
        void OnSkins(const std::string& i_Aircraft, const PUD_AircraftsSkin& i_Before,
                     const PUD_AircraftsSkin& i_After) {
            told += i_Aircraft + ":" + i_Before.equipped + ">" + i_After.equipped + " ";
        }
    } listener;
    // "skins" is the copy that is kept, and "newer" stands for what arrives later.
    PUD_AircraftsSkins skins, newer;
    skins.onChangedEvent().Subscribe(&listener, &Listener::OnSkins);
    newer.Parse(R"([{"id":"fumk2","equipped":"night","ownedSkins":[{"id":"default"},{"id":"night"}]}])");
    skins.Update(newer);
    // The same content again is no change, so the listener hears of it once. What it got as the
    // state before was an empty record.
    skins.Update(newer);
    EXPECT_EQ(listener.told, "fumk2:>night ");
    auto held = skins.GetById("fumk2");
    EXPECT_TRUE(skins.GetById("fumk2")->Owns("default")); // the whole record, not only what is put on
    newer.Parse(R"([{"id":"fumk2","equipped":"sea","ownedSkins":[{"id":"sea"}]}])");
    skins.Update(newer);
    // What is put on is replaced, but the owned skins are united: "sea" joins the two that the
    // newer copy does not mention.
    EXPECT_EQ(ToJson(*skins.GetById("fumk2")).Write(),
              R"({"id":"fumk2","equipped":"sea","ownedSkins":[{"id":"default"},{"id":"night"},{"id":"sea"}]})");
    EXPECT_EQ(listener.told, "fumk2:>night fumk2:night>sea ");
    EXPECT_EQ(held->equipped, "night"); // who holds a record sees it as it was
    newer.Parse(R"([{"id":"","equipped":"sea"},{"id":"p51d"}])");
    skins.Update(newer);
    EXPECT_EQ(skins.count(), 1); // neither says anything about an aircraft
}

TEST(UserData, DepotsSkipWhatIsNoItemAndEquipmentKeepsItsPlace) {
    PUD_AircraftDepot depot;
    PUD_AircraftEquip equip;
    depot.Parse(R"({"id":"x","gs":[5,{"id":"g","sk":"g1"}]})");
    equip.Parse(R"({"id":"x","eL":3,"gs":[5,{"id":"g","sk":"g1","lv":2}]})");
    // The depot drops the 5, while the equipment keeps an empty gun for it, so that the real one
    // stays in second place.
    EXPECT_EQ(depot.guns.size(), 1u);
    EXPECT_EQ(equip.guns.size(), 2u);
    // A level without an id makes no engine.
    EXPECT_EQ(equip.engine, PUD_Engine());
    // Guns are matched by "id" and "sk" together: g1 is there and rises to 4 in its place, g2 is
    // new and goes behind it. The engine of level 0 is not entered at all.
    depot.UpdateGun({"g", "g2", 1});
    depot.UpdateGun({"g", "g1", 4});
    depot.UpdateEngine({"e", 0});
    EXPECT_EQ(
        depot.ToJson().Write(),
        R"({"id":"x","es":[],"fs":[],"as":[],"gs":[{"id":"g","sk":"g1","lv":4},{"id":"g","sk":"g2","lv":1}],"rs":[]})");
}

TEST(TitleData, TheLadderOfATraitEndsWhateverItsStepIs) {
    // Percentages become fractions, and the maximum is the last rung even when the steps miss it,
    // as with 32. A step of 0 would never arrive and one of 0.000001 would make twenty million
    // rungs, so both leave just the two ends.
    const std::pair<const char*, std::vector<float>> ladders[] = {
        {R"({"values":{"min":10,"max":30},"step":5})", {0.1f, 0.15f, 0.2f, 0.25f, 0.3f}},
        {R"({"values":{"min":10,"max":32},"step":10})", {0.1f, 0.2f, 0.3f, 0.32f}},
        {R"({"values":{"min":10,"max":30},"step":0})", {0.1f, 0.3f}},
        {R"({"values":{"min":10,"max":30},"step":0.000001})", {0.1f, 0.3f}},
        {R"({"values":{"min":20,"max":20},"step":5})", {0.2f}},
    };
    for (const auto& [text, values] : ladders) {
        const auto trait = Read<PTD_AircraftTrait>(text);
        // Ends the test when the lengths differ, because the loop below would read past the
        // shorter list.
        ASSERT_EQ(trait.ladder.values().size(), values.size()) << text;
        for (size_t i = 0; i < values.size(); ++i) EXPECT_NEAR(trait.ladder.values()[i], values[i], 1e-6) << text;
    }
    const auto trait = Read<PTD_AircraftTrait>(ladders[0].first);
    // IndexOf forgives a rounding error but does not round: 0.17 is no rung. NearestTo takes 0.15,
    // which is 0.02 away, before 0.2, which is 0.03 away.
    EXPECT_EQ(trait.ladder.IndexOf(0.2000001f), 2);
    EXPECT_EQ(trait.ladder.IndexOf(0.17f), -1);
    EXPECT_EQ(trait.ladder.NearestTo(0.17f), 1);

    PTD_AircraftTraitsConfig config;
    config.Parse(Json::Object()); // without medals
    EXPECT_FLOAT_EQ(config.bronze, 0.6f);
    config.Parse(R"({"medals":{"bronze":{"percentage":20},"silver":{"percentage":60}}})");
    // The cast cuts off, so a share that came out slightly below 0.2 would give 0 steps instead of
    // 1.
    EXPECT_EQ(int(config.bronze * 5), 1); // of five steps
    EXPECT_EQ(int(config.silver * 10), 6);
}

TEST(TitleData, ListsSideBySideGiveOnlyWholeCandidates) {
    PTD_CardsDrops drops;
    // Empty pieces fall out first, which pairs "b" and not an empty id with the weight 2. The
    // shortest list has two entries, so "c" goes. Weights below 0 become 0, and 250 and -10
    // percent are held to 1 and 0.
    drops.Parse(R"([{"id":"x","randomIds":"a||b|c","randomWeights":"-4|2|1","minPercentages":"250|-10"},{"id":""}])");
    ASSERT_EQ(drops.entriesCount(), 1);
    const std::vector<OldDrop::Candidate> candidates{{"a", 0, 1}, {"b", 2, 0}};
    EXPECT_EQ(drops.GetEntryById("x")->candidates, candidates);
}
TEST(TitleData, RowsAreFoundByPlaceAndLevel) {
    PTD_PlaceRewards places;
    // The first row has no range and matches no place. Place 3 lies in both of the others, and the
    // earlier one is taken; the 7 among its rewards is skipped.
    places.Parse(R"([{"id":"s","placeRewards":[{"rewards":[{"type":"Avatar","id":"never","amount":1}]},
        {"placeRange":{"from":1,"to":3},"rewards":[7,{"type":"Currency","id":"VCP","amount":5}]},
        {"placeRange":{"from":3,"to":9},"rewards":[]}]}])");
    const auto season = places.GetPlaceRewardsEntryById("s");
    ASSERT_TRUE(season && season->GetEntryValueByPlace(3));
    EXPECT_EQ(season->GetEntryValueByPlace(3)->rewards, (std::vector<Reward>{{Currency::Gold, 5}}));
    EXPECT_FALSE(season->GetEntryValueByPlace(0) || season->GetEntryValueByPlace(10));

    PTD_RewardConfigs levels;
    EXPECT_FALSE(levels.GetRewardConfigByLevel(1));
    // Level 3 reaches neither row and gets the first; 7 reaches just the row of 5; 12 reaches both
    // and gets the one written later.
    levels.Parse(R"([{"uL":10,"kV":1,"vP":"10|20|30"},{"uL":5,"kV":2}])");
    for (auto [level, kill] : {std::pair(3, 1), {7, 2}, {12, 2}})
        EXPECT_EQ(levels.GetRewardConfigByLevel(level)->killVcs, float(kill)) << level;
}
TEST(TitleData, BarsReadNumbersWhateverTheirForm) {
    LogCapture log;
    PTD_UISettings settings;
    // The number written as a text counts, "many" and the nested array do not, so three values
    // remain. They are ordered, which puts 100.5 at index 0 although it was written second.
    settings.Parse(R"({"aircraftStatistics":{"gun":{"dps":{"values":[300,"100.5",200,"many",[1]]}},"bomb":3}})");
    const auto& dps = settings.GetKeyValues("gun", "dps");
    ASSERT_EQ(dps.keyValueCount(), 3);
    EXPECT_EQ(dps.GetKeyValue(0), 100.5f);
    // An unknown key gives an empty list, so callers need no check before they count.
    EXPECT_EQ(settings.GetKeyValues("gun", "range").keyValueCount(), 0);
    EXPECT_EQ(log.Count(LogType::Error), 2);
}

} // namespace
} // namespace game
