/*
 * Checks how single values and lists of values turn into bytes and back: exact bytes for a few
 * kinds, a round trip that must keep the type of what it carries, and malformed input that must be
 * refused with WireError. What the Put functions write is read back in the same order by the
 * matching Get functions. Random and damaged messages then run through the same readers, where
 * WireError is the one exception that is accepted.
 */
#include "engine/udp/wire_values.h"
#include "engine/random/random.h"
#include "engine/text/log.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

using namespace NetworkSerializationUtility;

class TestRecord : public NetworkRecord {
public:
    static constexpr const char* c_TypeName = "TestRecord";
    int32_t number = 0;
    const char* typeName() const override { return c_TypeName; }
    void Serialize(NetDataWriter& w) const override { w.Put(number); }
    void Deserialize(NetDataReader& r) override { number = r.Get<int32_t>(); }
};

std::vector<uint8_t> Bytes(const Boxed& i_Value) {
    NetDataWriter w;
    PutObj(w, i_Value);
    return {w.bytes().begin(), w.bytes().end()};
}

// The kind byte comes first, then the content with its low byte first: 5 becomes 7, then 5 0 0 0.
// The two-byte length of a string is one more than its characters, 4 for "abc", while the empty
// string has 0.
TEST(WireValues, EachKindHasItsBytes) {
    EXPECT_EQ(Bytes(5), (std::vector<uint8_t>{7, 5, 0, 0, 0}));
    EXPECT_EQ(Bytes("abc"), (std::vector<uint8_t>{13, 4, 0, 'a', 'b', 'c'}));
    EXPECT_EQ(Bytes(""), (std::vector<uint8_t>{13, 0, 0}));
    EXPECT_EQ(Bytes(std::vector<bool>{true, false}), (std::vector<uint8_t>{21, 2, 0, 1, 0}));
    EXPECT_EQ(Bytes(std::vector<Vector3>{{}}).size(), 1 + 4 + 12);
}

TEST(WireValues, NestedValuesComeBackWithTheirTypes) {
    // The reader builds a record through this factory, so it must be registered before GetObjArray
    // meets one.
    NetworkRecords::Register(TestRecord::c_TypeName, [] { return std::shared_ptr<NetworkRecord>(new TestRecord); });
    auto record = std::make_shared<TestRecord>();
    record->number = 41;
    std::vector<Boxed> values{5,
                              "x",
                              2.5f,
                              record,
                              BoxedList{"Int", {1, 2}},
                              BoxedMap{"String", "Float", {{"a", 1.f}}},
                              std::vector<Boxed>{true}};
    NetDataWriter w;
    PutObjArray(w, values);
    NetDataReader r(w.bytes());
    auto back = GetObjArray(r);
    ASSERT_EQ(back.size(), 7u);
    EXPECT_EQ(back[0].Get<int32_t>(), 5);
    // Get does not convert: an int32 asked for as a float throws.
    EXPECT_THROW(back[0].Get<float>(), CastError);
    EXPECT_EQ(back[3].Get<std::shared_ptr<TestRecord>>()->number, 41);
    EXPECT_EQ(back[4].Get<BoxedList>().elements[1].Get<int32_t>(), 2);
    EXPECT_EQ(back[5].Get<BoxedMap>().entries[0].second.Get<float>(), 1.f);
    EXPECT_EQ(r.remaining(), 0u);
}

TEST(WireValues, WhatCannotTravelLeavesNoBytesAndLiesAreRefused) {
    LogCapture log;
    EXPECT_TRUE(Bytes({}).empty());
    EXPECT_TRUE(Bytes(DateTime::Epoch()).empty());
    EXPECT_EQ(log.Count(LogType::Warning), 2);
    // The first claims 2147483647 values (255 255 255 127, low byte first) and holds none, the
    // second names a record type that is not registered here, and the last repeats one kind byte
    // 5000 times.
    std::vector<uint8_t> manyValues{40, 255, 255, 255, 127}, strangeRecord{19, 4, 0, 'Z', 'Z', 'Z'}, deep(5000, 40);
    for (const auto& bytes : {manyValues, strangeRecord, deep}) {
        NetDataReader r(bytes);
        EXPECT_THROW(GetObj(r), WireError);
    }
}

TEST(WireValues, ListsOfKnownTypes) {
    NetDataWriter w;
    PutList(w, std::vector<int32_t>{1, 2});
    PutDictionary(w, std::map<std::string, float>{{"a", 1.f}, {"b", 2.f}});
    PutList(w, std::vector<std::string>{"x"});
    NetDataReader r(w.bytes());
    EXPECT_EQ(GetList<int32_t>(r), (std::vector<int32_t>{1, 2}));
    EXPECT_EQ((GetDictionary<std::string, float>(r)), (std::map<std::string, float>{{"a", 1.f}, {"b", 2.f}}));
    EXPECT_THROW(GetList<int32_t>(r), WireError);
}

TEST(WireValues, RandomBytesDoNoHarm) {
    LogCapture log;
    Random random(1);
    NetDataWriter good;
    PutObjArray(good, {5, "text", std::vector<float>{1, 2}, BoxedList{"Int", {1, 2}},
                       BoxedMap{"String", "Int", {{"a", 1}}}, Vector3()});
    for (int i = 0; i < 20000; ++i) {
        std::vector<uint8_t> bytes(size_t(random.Range(0, 60)));
        for (uint8_t& byte : bytes) byte = uint8_t(random.Range(0, random.Range(0, 2) ? 256 : 42)); // often a kind
        // Odd rounds replace the random bytes with the good message, less 0 to 8 bytes at its end
        // and with up to 3 bytes overwritten.
        if (i & 1) { // or a real message with a few bytes changed, and cut
            bytes.assign(good.bytes().begin(), good.bytes().end() - random.Range(0, 9));
            for (int n = random.Range(1, 4); n > 0; --n)
                bytes[size_t(random.Range(0, int32_t(bytes.size())))] = uint8_t(random.Next());
        }
        NetDataReader r(bytes);
        // An odd i is never a multiple of 4, so damaged messages go to GetObjArray, the partner of
        // the call that wrote them; even rounds alternate between both readers.
        try {
            while (r.remaining() > 0) i % 4 ? void(GetObjArray(r)) : void(GetObj(r));
        } catch (const WireError&) {
        }
    }
}

} // namespace
} // namespace engine
