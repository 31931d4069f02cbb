/*
 * Tests JSON from text to value and back: the parser and writer alone, then records read and
 * written through their Visit methods, then boxed values. Expected results are mostly compared as
 * written text, so key order and the form of numbers count as well as the values.
 */
#include "engine/json/boxed.h"
#include "engine/json/json_fields.h"
#include "engine/text/date_time.h"
#include "engine/text/errors.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Json, KeepsKindsOrderAndExactIds) {
    const char* text =
        R"({"b":1,"a":-2,"c":1.5,"id":18446744073709551615,"e":1e3,"t":"\u00e9\n","n":null,"l":[true,{}]})";
    // 18446744073709551615 is the largest uint64_t; passing it through a double would round it up
    // to 2^64. 1e3 is a Double although its value is whole, and it is written as 1000.0 so that it
    // does not look like an integer.
    Json json = Json::Parse(text);
    EXPECT_EQ(json["b"].kind(), Json::Kind::UInt);
    EXPECT_EQ(json["a"].kind(), Json::Kind::Int);
    EXPECT_EQ(json["e"].kind(), Json::Kind::Double);
    EXPECT_EQ(json["id"].AsUInt64(), 18446744073709551615u);
    EXPECT_EQ(json.Write(),
              R"({"b":1,"a":-2,"c":1.5,"id":18446744073709551615,"e":1000.0,"t":"é\n","n":null,"l":[true,{}]})");
    EXPECT_EQ(Json::Parse(json.Write()), json);
}

TEST(Json, ARepeatedKeyKeepsItsPlaceAndTakesTheLastValue) {
    EXPECT_EQ(Json::Parse(R"({"a":1,"b":2,"a":3})").Write(), R"({"a":3,"b":2})");
}

TEST(Json, BadTextsAreRefused) {
    // The 100000 open brackets must end in a FormatError and not in an exhausted stack.
    for (std::string text :
         {std::string(""), std::string("{"), std::string("{\"a\":}"), std::string("[1,]"), std::string(100000, '[')})
        EXPECT_THROW(Json::Parse(text), FormatError) << text.substr(0, 10);
}

namespace {
// One Visit serves both directions: a reader fills the fields, a writer puts them out in the order
// of these calls.
struct Part {
    std::string id;
    float weight = 0;
    std::vector<int> numbers;
    Vector3 place;
    void Visit(Fields& v) {
        v("id", id);
        // The third argument is the value for a missing key: "wing" has no weight and gets 2.5.
        v("weight", weight, 2.5f);
        v("numbers", numbers);
        v("place", place);
    }
};
struct Whole {
    std::vector<Part> parts;
    // Starts as true so that the test can tell a field set to zero by a missing key from one left
    // alone.
    bool bOn = true;
    void Visit(Fields& v) {
        v("parts", parts);
        v("on", bOn);
    }
};
} // namespace

TEST(JsonFields, RecordsComeBack) {
    Whole whole = FromJson<Whole>(
        Json::Parse(R"({"parts":[{"id":"wing","numbers":[1,2],"place":"1 2 3"},{"id":"tail","weight":0.1}]})"));
    ASSERT_EQ(whole.parts.size(), 2u);
    EXPECT_FALSE(whole.bOn) << "a missing key is zero";
    EXPECT_EQ(whole.parts[0].weight, 2.5f);
    EXPECT_EQ(whole.parts[0].place, Vector3(1, 2, 3));
    EXPECT_EQ(
        ToJson(whole).Write(),
        R"({"parts":[{"id":"wing","weight":2.5,"numbers":[1,2],"place":"1 2 3"},{"id":"tail","weight":0.1,"numbers":[],"place":"0 0 0"}],"on":false})");
}

TEST(Boxed, KnowsItsExactType) {
    struct Base : BoxedRecord {};
    struct Derived : Base {};
    // Numbers must match exactly: an int32_t is got neither as float nor as int64_t. A record may
    // be got as a pointer to its base, and a null record pointer counts as empty, so Get returns
    // its fallback.
    Boxed number(7), record(std::make_shared<Derived>()), none(std::shared_ptr<Base>{});
    EXPECT_EQ(number.Get<int32_t>(), 7);
    EXPECT_THROW(number.Get<float>(), CastError);
    EXPECT_EQ(number.GetIf<int64_t>(-1), -1);
    EXPECT_TRUE(record.Get<std::shared_ptr<Base>>());
    EXPECT_EQ(none.Get<std::string>("-"), "-") << "an absent record is nothing";
}

TEST(Boxed, BecomesJson) {
    std::map<std::string, Boxed, std::less<>> table{{"a", uint64_t(18446744073709551615u)},
                                                    {"b", std::vector<Boxed>{0.1f, true, Boxed()}},
                                                    {"c", BoxedMap{"Int", "String", {{2, "x"}, {1, "y"}}}},
                                                    {"d", DateTime(2026, 12, 22, 9, 5, 0, 7, DateTime::Kind::Utc)},
                                                    {"e", std::vector<std::string>{"p"}},
                                                    {"f", Json::Object({{"g", 1}})}};
    // Map keys turn into strings and keep their order, 2 before 1. The float 0.1 is written short,
    // without the digits a double would add, and 7 milliseconds are padded to .007.
    EXPECT_EQ(
        Boxed(table).ToJson().Write(),
        R"({"a":18446744073709551615,"b":[0.1,true,null],"c":{"2":"x","1":"y"},"d":"2026-12-22T09:05:00.007Z","e":["p"],"f":{"g":1}})");
    struct Unknown {};
    EXPECT_THROW(Boxed(Unknown()).ToJson(), ArgumentError);
}
