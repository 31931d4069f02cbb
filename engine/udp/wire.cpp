/*
 * Turns values into the bytes of a message and back. The writer appends to one growing vector and
 * refuses what its length fields cannot hold. The reader trusts nothing in a message: bytes leave
 * it through Take, and a length, number or nesting that cannot be right throws WireError.
 */
#include "engine/udp/wire.h"

#include "engine/text/text.h"

#include <cmath>
#include <limits>

namespace engine {

namespace {
// The length is sent plus one in 16 bits, and 65534 + 1 is the most that fits.
constexpr size_t c_LongestText = 65534;

// Broken bytes become U+FFFD here, so that nothing further in ever meets them.
std::string Mended(std::string_view i_Text) {
    bool bPlain = true;
    for (char c : i_Text) bPlain = bPlain && uint8_t(c) < 0x80;
    if (bPlain) return std::string(i_Text);
    std::string text;
    text.reserve(i_Text.size());
    while (!i_Text.empty()) AppendUtf8(text, NextCharacter(i_Text));
    return text;
}
} // namespace

void NetDataWriter::PutBytes(const void* i_Data, size_t i_Size) {
    auto* from = static_cast<const uint8_t*>(i_Data);
    m_Bytes.insert(m_Bytes.end(), from, from + i_Size);
}

void NetDataWriter::Put(std::string_view i_Text) {
    if (i_Text.size() > c_LongestText)
        throw WireError("a text of " + std::to_string(i_Text.size()) + " bytes is too long to send");
    // "abc" goes out as 4 and three bytes, an empty text as 0 alone. GetInto takes the one off
    // again.
    Put(uint16_t(i_Text.empty() ? 0 : i_Text.size() + 1));
    PutBytes(i_Text.data(), i_Text.size());
}

void NetDataWriter::PutCount(size_t i_Count) {
    if (i_Count > size_t(std::numeric_limits<int32_t>::max())) throw WireError("too many elements to send");
    Put(int32_t(i_Count));
}
void NetDataWriter::PutShortCount(size_t i_Count) {
    if (i_Count > 65535) throw WireError(std::to_string(i_Count) + " elements are too many for one array");
    Put(uint16_t(i_Count));
}
void NetDataWriter::PutArray(const std::vector<std::string>& i_Texts) {
    PutShortCount(i_Texts.size());
    for (const std::string& text : i_Texts) Put(text);
}

const uint8_t* NetDataReader::Take(size_t i_Size) {
    if (i_Size > m_Bytes.size()) throw WireError("the message ends too early");
    // Points into the message itself, so it is good only as long as those bytes are.
    const uint8_t* taken = m_Bytes.data();
    m_Bytes = m_Bytes.subspan(i_Size);
    return taken;
}

// Each of these compares so that what is no number fails.
void NetDataReader::Check(double i_Number) {
    if (!std::isfinite(i_Number)) throw WireError("a number that is none");
}
void NetDataReader::Check(const Vector4& v) {
    constexpr float c_Farthest = 1e7f; // m: who flies straight on for half a day is still nearer
    for (float part : {v.x, v.y, v.z, v.w})
        if (!(std::abs(part) <= c_Farthest)) throw WireError("a place or a speed that nothing can have");
}
void NetDataReader::Check(const Quaternion& q) {
    // This is the length squared, so real lengths from about 0.995 to 1.005 pass.
    const float length = q.x * q.x + q.y * q.y + q.z * q.z + q.w * q.w;
    if (!(std::abs(length - 1) < 0.01f)) throw WireError("a rotation that is none");
}

void NetDataReader::GetInto(std::string& o_Text) {
    size_t length = Get<uint16_t>();
    if (length > 0) --length;
    o_Text = Mended({reinterpret_cast<const char*>(Take(length)), length});
}

std::u16string NetDataReader::GetCharArray() {
    size_t count = GetShortCount(2);
    std::u16string text(count, 0);
    // Copied, as the bytes may lie at an odd address where char16_t must not be read.
    if (count) std::memcpy(text.data(), Take(count * 2), count * 2);
    return text;
}

size_t NetDataReader::GetCount(size_t i_MinimumBytes) {
    int32_t count = Get<int32_t>();
    if (count < 0) throw WireError("the message says that a list has " + std::to_string(count) + " elements");
    // Checked before the caller makes room: a count of 1000 with at least 4 bytes each needs 4000
    // bytes still to come.
    if (size_t(count) * i_MinimumBytes > remaining()) throw WireError("the message ends inside a list");
    return size_t(count);
}
size_t NetDataReader::GetShortCount(size_t i_MinimumBytes) {
    size_t count = Get<uint16_t>();
    if (count * i_MinimumBytes > remaining()) throw WireError("the message ends inside an array");
    return count;
}

NetDataReader::Nesting::Nesting(NetDataReader& i_Reader) : m_Reader(i_Reader) {
    // Must come before the increment: when a constructor throws, its destructor does not run, and
    // nothing would take the level back.
    if (m_Reader.m_Depth >= 16) throw WireError("the message nests too deeply");
    ++m_Reader.m_Depth;
}

} // namespace engine
