/*
 * Pins the wire format down byte by byte and checks that a reader refuses what cannot be true. The
 * first test writes values, compares the bytes in hexadecimal and reads them back; the second
 * feeds a reader short, overlong or impossible input and expects WireError. Peers depend on these
 * bytes, so a changed expectation means a changed protocol.
 */
#include "engine/udp/wire.h"

#include <gtest/gtest.h>

#include <fmt/format.h>

#include <limits>

using namespace engine;

namespace {

struct Shot { // a record that writes itself
    int32_t gun = 0;
    std::string skin;
    // Lets EXPECT_EQ compare whole lists of records after the way there and back.
    bool operator==(const Shot&) const = default;
    template <class Wire, class Self>
    static void Travel(Wire& w, Self& s) {
        w(s.gun, s.skin);
    }
};

std::string Hex(const NetDataWriter& i_Writer) {
    std::string text;
    for (uint8_t byte : i_Writer.bytes()) text += fmt::format("{:02X}", byte);
    return text;
}

// What is written is these bytes, and reads back as the same.
template <class T>
void Check(const T& i_Value, const char* i_Bytes) {
    NetDataWriter writer;
    writer.Put(i_Value);
    EXPECT_EQ(Hex(writer), i_Bytes);
    NetDataReader reader(writer.bytes());
    EXPECT_EQ(reader.Get<T>(), i_Value) << i_Bytes;
    // Nothing may be left over: a read that stops short would shift every field behind it.
    EXPECT_EQ(reader.remaining(), 0u);
}
template <class T>
void CheckArray(const std::vector<T>& i_Value, const char* i_Bytes) {
    NetDataWriter writer;
    writer.PutArray(i_Value);
    EXPECT_EQ(Hex(writer), i_Bytes);
    NetDataReader reader(writer.bytes());
    EXPECT_EQ(reader.GetArray<T>(), i_Value) << i_Bytes;
}

} // namespace

TEST(Wire, EveryEncodingAsBytes) {
    Check(uint8_t(200), "C8");
    Check(int8_t(-2), "FE");
    Check(true, "01");
    Check(char16_t(0x20AC), "AC20");
    Check(int16_t(-2), "FEFF");
    Check(int32_t(-2), "FEFFFFFF");
    Check(uint32_t(0x01020304), "04030201");
    Check(int64_t(1) << 40, "0000000000010000");
    Check(1.5f, "0000C03F");
    Check(-2.0, "00000000000000C0");
    Check(std::string(), "0000");
    // The length in front is one more than the number of bytes, and 0 stands for the empty text:
    // three letters give 4, the two bytes of the next text give 3.
    Check(std::string("abc"), "0400616263");
    Check(std::string("é"), "0300C3A9");
    Check(Vector2(1, 2), "0000803F00000040");
    Check(Vector3(1, 2, 3), "0000803F0000004000004040");
    Check(Vector4(0, 0, 0, 1), "0000000000000000000000000000803F");
    Check(Quaternion(), "0000000000000000000000000000803F");
    Check(DateTime(2, DateTime::Kind::Utc), "0200000000000040");
    Check(std::vector<Vector2>{{1, 2}}, "010000000000803F00000040");
    Check(std::vector<DateTime>{}, "00000000");
    // Count 2, then gun 1 with length 2 and the letter 61, then gun 2 with length 0.
    Check(std::vector<Shot>{{1, "a"}, {2, ""}}, "0200000001000000020061020000000000");
    CheckArray<int8_t>({1, -1}, "020001FF");
    CheckArray<bool>({true, false}, "02000100");
    CheckArray<int32_t>({1}, "010001000000");
    CheckArray<std::string>({"a", ""}, "02000200610000");

    NetDataWriter characters;
    characters.PutArray(u"AB");
    EXPECT_EQ(Hex(characters), "020041004200");
    EXPECT_EQ(NetDataReader(characters.bytes()).GetCharArray(), u"AB");

    const uint8_t two = 2;
    EXPECT_FALSE(NetDataReader({&two, 1}).Get<bool>()) << "only 1 is true";
    // 65535 bytes would need the length 65536, which no longer fits in 16 bits.
    EXPECT_THROW(characters.Put(std::string(65535, 'x')), WireError);
    EXPECT_THROW(characters.PutArray(std::vector<uint8_t>(65536)), WireError);
}

TEST(Wire, LyingMessagesAreRefused) {
    auto refuses = [](std::vector<uint8_t> i_Bytes, auto i_Read) {
        NetDataReader reader(i_Bytes); // on the heap at its exact size: the sanitizer sees a byte too many
        EXPECT_THROW(i_Read(reader), WireError);
    };
    refuses({1, 2, 3}, [](auto& r) { r.template Get<int32_t>(); });
    // Length 5 promises four bytes, but only one follows.
    refuses({5, 0, 'a'}, [](auto& r) { r.template Get<std::string>(); });
    refuses({255, 255, 1}, [](auto& r) { r.template GetArray<int64_t>(); });
    refuses({255, 255, 255, 255}, [](auto& r) { r.template Get<std::vector<Vector3>>(); });
    refuses({255, 255, 255, 127, 1, 2, 3, 4}, [](auto& r) { r.template Get<std::vector<Vector3>>(); });
    // A record counts as one byte at least, so 2147483647 of them cannot follow in four bytes.
    refuses({255, 255, 255, 127, 1, 2, 3, 4}, [](auto& r) { r.template Get<std::vector<Shot>>(); });

    // Numbers that would never end a loop, or spread to all that is reckoned with them.
    auto refusesValue = [](auto i_Value) {
        NetDataWriter writer;
        writer.Put(i_Value);
        NetDataReader reader(writer.bytes());
        EXPECT_THROW(reader.Get<decltype(i_Value)>(), WireError);
    };
    refusesValue(std::numeric_limits<float>::quiet_NaN());
    refusesValue(-std::numeric_limits<double>::infinity());
    // Finite, yet too large for any place or speed.
    refusesValue(Vector3(0, 1e30f, 0));
    refusesValue(std::vector<Vector2>{{0, std::numeric_limits<float>::quiet_NaN()}});
    refusesValue(Quaternion(0, 0, 0, 0));

    // Length 3 covers two bytes. C3 opens a sequence that the letter does not continue, so it
    // alone is replaced and the letter stays.
    std::vector<uint8_t> broken{3, 0, 0xC3, 'a'};
    EXPECT_EQ(NetDataReader(broken).Get<std::string>(), "\uFFFDa");
}
