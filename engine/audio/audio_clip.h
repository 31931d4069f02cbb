// A recorded sound. Long ones are held decoded too: the game has no track of more than a few minutes.
#pragma once

#include "engine/objects/asset.h"
#include "engine/time/ahead.h"

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

namespace engine {

class AudioClip : public Asset {
public:
    // Samples of all channels, interleaved.
    AudioClip(std::vector<int16_t> i_Samples, int i_Channels, int i_Frequency);
    ~AudioClip() override;

    // OGG Vorbis and 16-bit WAV; none when the bytes are neither. Safe for what comes from the network.
    static std::unique_ptr<AudioClip> Decode(std::span<const uint8_t> i_Bytes);
    // The same on another thread; whoever wants its samples before it is done waits.
    static std::unique_ptr<AudioClip> DecodeLater(std::vector<uint8_t> i_Bytes);
    std::vector<uint8_t> ToWav() const;

    const std::vector<int16_t>& samples() const;
    int channels() const { return m_Channels; }
    int frequency() const { return m_Frequency; }
    int frames() const { return int(samples().size()) / m_Channels; }
    float length() const { return float(frames()) / float(m_Frequency); } // in seconds

private:
    friend class Audio;
    mutable std::vector<int16_t> m_Samples;
    mutable Ahead<std::vector<int16_t>> m_Ahead; // they come from another thread
    int m_Channels, m_Frequency;
    unsigned m_Buffer = 0; // on the device
    int m_Device = 0;      // the one it was sent to
};

} // namespace engine
