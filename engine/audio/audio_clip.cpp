/*
 * Turns Ogg Vorbis and WAV files into interleaved 16-bit samples in one or two channels, and
 * writes such samples back as WAV. The loader at the end goes through DecodeLater, which decodes a
 * WAV at once but reads just the head of an Ogg file and leaves the rest to m_Ahead. The first
 * call of samples() then takes that result, so code that needs the sound must ask samples() and
 * not the member.
 */
#include "engine/audio/audio_clip.h"

#include "engine/audio/audio.h"

#include <vorbis/vorbisfile.h>

#include <cstring>
#include <iterator>

namespace engine {

namespace {
constexpr size_t c_MostSamples = 60'000'000; // ten minutes in stereo; more is no sound of ours

struct Bytes {
    std::span<const uint8_t> all;
    size_t at = 0;
};
// Works like fread for vorbisfile: it returns whole items, and 0 at the end. The place never
// passes the end, so the subtraction cannot wrap around.
size_t ReadBytes(void* o_To, size_t i_Size, size_t i_Count, void* i_From) {
    auto& bytes = *static_cast<Bytes*>(i_From);
    size_t count = std::min(i_Size * i_Count, bytes.all.size() - bytes.at);
    std::memcpy(o_To, bytes.all.data() + bytes.at, count);
    bytes.at += count;
    return i_Size ? count / i_Size : 0;
}

// Reads a stream once from front to back. The decoder keeps a pointer to m_Bytes, so the object
// must neither be copied nor moved.
class OggFile {
public:
    // Does not copy the bytes; they must outlive this object. The other constructor keeps them
    // itself.
    explicit OggFile(std::span<const uint8_t> i_Bytes) : m_Bytes{i_Bytes} { Open(); }
    explicit OggFile(std::vector<uint8_t> i_Bytes) : m_Kept(std::move(i_Bytes)), m_Bytes{m_Kept} { Open(); }
    OggFile(const OggFile&) = delete;
    ~OggFile() {
        if (m_bOpen) ov_clear(&m_File);
    }
    bool IsGood() const { return m_bOpen && (channels == 1 || channels == 2) && frequency > 0; }
    std::vector<int16_t> Read() {
        std::vector<int16_t> samples;
        // The limit is checked before each part, so the result can exceed it by less than one
        // part, which is 8192 samples.
        for (int section = 0; samples.size() < c_MostSamples;) {
            char part[16384];
            const long size = ov_read(&m_File, part, sizeof part, 0, 2, 1, &section);
            // A gap in the data is skipped. Any other error ends the reading like the end of the
            // file does, and what was decoded so far is kept.
            if (size == OV_HOLE) continue;
            if (size <= 0) break;
            if (ov_info(&m_File, -1)->channels != channels) break; // a chain of different streams
            const auto* from = reinterpret_cast<const int16_t*>(part);
            samples.insert(samples.end(), from, from + size / 2);
        }
        return samples;
    }
    int channels = 0, frequency = 0;

private:
    void Open() {
        // Without a seek function the decoder treats the bytes as a plain stream.
        m_bOpen = ov_open_callbacks(&m_Bytes, &m_File, nullptr, 0, {ReadBytes, nullptr, nullptr, nullptr}) == 0;
        if (!m_bOpen) return;
        const vorbis_info* info = ov_info(&m_File, -1);
        channels = info->channels;
        frequency = int(info->rate);
    }
    // Must stand before m_Bytes, which is initialised from it.
    std::vector<uint8_t> m_Kept;
    Bytes m_Bytes;
    OggVorbis_File m_File;
    bool m_bOpen = false;
};

std::unique_ptr<AudioClip> DecodeOgg(std::span<const uint8_t> i_Bytes) {
    OggFile file(i_Bytes);
    if (!file.IsGood()) return nullptr;
    std::vector<int16_t> samples = file.Read();
    return samples.empty() ? nullptr : std::make_unique<AudioClip>(std::move(samples), file.channels, file.frequency);
}

template <class T>
T At(std::span<const uint8_t> i_Bytes, size_t i_Place) {
    T value;
    // Copied because a number in the file need not be aligned. The caller checks the range, and
    // the machine must be little-endian as the file is.
    std::memcpy(&value, i_Bytes.data() + i_Place, sizeof value);
    return value;
}

std::unique_ptr<AudioClip> DecodeWav(std::span<const uint8_t> i_Bytes) {
    int channels = 0, frequency = 0;
    // The chunks begin after the 12 bytes of the RIFF head, each with a name and a size of 4
    // bytes.
    for (size_t at = 12; at + 8 <= i_Bytes.size();) {
        std::string_view kind(reinterpret_cast<const char*>(i_Bytes.data()) + at, 4);
        // A size beyond the end is cut to what is there, so a file that breaks off still gives the
        // sound it has.
        size_t size = std::min<size_t>(At<uint32_t>(i_Bytes, at + 4), i_Bytes.size() - at - 8);
        at += 8;
        if (kind == "fmt " && size >= 16) {
            channels = At<uint16_t>(i_Bytes, at + 2);
            frequency = At<int32_t>(i_Bytes, at + 4);
            // Only plain PCM (format 1) with 16 bits is taken.
            if (At<uint16_t>(i_Bytes, at) != 1 || At<uint16_t>(i_Bytes, at + 14) != 16) return nullptr;
        }
        if (kind == "data" && (channels == 1 || channels == 2) && frequency > 0 && size >= 4) {
            // Rounded down to whole frames: 11 bytes in stereo give 4 samples. A data chunk that
            // comes before the format is passed over.
            std::vector<int16_t> samples(size / 2 / size_t(channels) * size_t(channels));
            std::memcpy(samples.data(), i_Bytes.data() + at, samples.size() * 2);
            return std::make_unique<AudioClip>(std::move(samples), channels, frequency);
        }
        // Chunks are padded to an even length: one of 5 bytes takes up 6.
        at += size + (size & 1);
    }
    return nullptr;
}
} // namespace

AudioClip::AudioClip(std::vector<int16_t> i_Samples, int i_Channels, int i_Frequency)
    : m_Samples(std::move(i_Samples)), m_Channels(i_Channels), m_Frequency(i_Frequency) {}
AudioClip::~AudioClip() {
    // Frees the device's buffer and stops the voices that still play it.
    Audio::Forget(*this);
}

std::unique_ptr<AudioClip> AudioClip::Decode(std::span<const uint8_t> i_Bytes) {
    if (i_Bytes.size() < 12) return nullptr;
    if (std::memcmp(i_Bytes.data(), "OggS", 4) == 0) return DecodeOgg(i_Bytes);
    if (std::memcmp(i_Bytes.data(), "RIFF", 4) == 0) return DecodeWav(i_Bytes);
    return nullptr;
}

std::unique_ptr<AudioClip> AudioClip::DecodeLater(std::vector<uint8_t> i_Bytes) {
    if (i_Bytes.size() < 12 || std::memcmp(i_Bytes.data(), "OggS", 4) != 0) return Decode(i_Bytes);
    // The closure below shares the file and so keeps it, with its bytes, until it has been read.
    auto file = std::make_shared<OggFile>(std::move(i_Bytes));
    // A bad head is reported here; damage further on shows only in samples().
    if (!file->IsGood()) return nullptr;
    auto clip = std::make_unique<AudioClip>(std::vector<int16_t>(), file->channels, file->frequency);
    clip->m_Ahead.Begin([file] { return file->Read(); });
    return clip;
}
const std::vector<int16_t>& AudioClip::samples() const {
    if (m_Ahead.IsBegun()) {
        m_Samples = m_Ahead.Take();
        // One silent frame, so that the clip is not empty.
        if (m_Samples.empty()) m_Samples.resize(size_t(m_Channels)); // damaged behind its head: silence
    }
    return m_Samples;
}

std::vector<uint8_t> AudioClip::ToWav() const {
    struct Head {
        char riff[4] = {'R', 'I', 'F', 'F'};
        uint32_t size;
        char wave[8] = {'W', 'A', 'V', 'E', 'f', 'm', 't', ' '};
        uint32_t formatSize = 16;
        uint16_t format = 1, channels;
        uint32_t frequency, bytesPerSecond;
        uint16_t bytesPerFrame, bits = 16;
        char data[4] = {'d', 'a', 't', 'a'};
        uint32_t dataSize;
    } head;
    static_assert(sizeof head == 44);
    head.dataSize = uint32_t(samples().size() * 2);
    // The size leaves out the first 8 bytes of the 44. One second of stereo at 44100 Hz has 176400
    // bytes of data and a size of 176436.
    head.size = head.dataSize + 36;
    head.channels = uint16_t(m_Channels);
    head.frequency = uint32_t(m_Frequency);
    head.bytesPerFrame = uint16_t(m_Channels * 2);
    head.bytesPerSecond = head.frequency * head.bytesPerFrame;
    std::vector<uint8_t> bytes(sizeof head + head.dataSize);
    std::memcpy(bytes.data(), &head, sizeof head);
    std::memcpy(bytes.data() + sizeof head, samples().data(), head.dataSize);
    return bytes;
}

static const Assets::Loader<AudioClip> s_AudioClipLoader([](const std::string& path) -> Asset* {
    for (const char* ending : {".ogg", ".wav"}) {
        std::string file;
        // An ending that cannot be read as a file leads to the next one, but a file that is there
        // and cannot be decoded throws, even if a .wav stands beside a bad .ogg.
        if (!Assets::ReadFile(path + ending, file)) continue;
        if (auto clip = AudioClip::DecodeLater({file.begin(), file.end()})) return clip.release();
        throw std::runtime_error("no sound that can be read");
    }
    return nullptr;
});

} // namespace engine
