/*
 * Decodes the pictures of an Ogg Theora file held in memory into RGBA frames. Bytes go in pieces
 * to libogg, which yields pages and from these packets; three head packets set up the decoder, and
 * each later one gives a frame. Stream notes whether the data was damaged or properly ended, and
 * Next turns that into an error text. Film itself only checks the head and shares the bytes, so
 * that several readers can each keep their own position.
 */
#include "engine/media/film.h"

#include "engine/text/log.h"

#include <fmt/format.h>
#include <theora/theoradec.h>

#include <algorithm>
#include <cstring>

namespace engine {

static constexpr int c_LargestSide = 2048; // more is no film of ours, and its memory would be wasted

// The pages of the file, the packets in them, and who decodes these.
struct FilmReader::Stream {
    // The destructor clears these three unconditionally, so they must be initialised here, before
    // anything can fail.
    explicit Stream(FilmBytes i_Bytes) : bytes(std::move(i_Bytes)) {
        ogg_sync_init(&sync);
        th_info_init(&info);
        th_comment_init(&comment);
    }
    ~Stream() {
        if (decoder) th_decode_free(decoder);
        if (setup) th_setup_free(setup);
        // The stream is initialised only by TakeFirstPage, hence the test.
        if (bFound) ogg_stream_clear(&stream);
        th_comment_clear(&comment);
        th_info_clear(&info);
        ogg_sync_clear(&sync);
    }
    // Feeds the file until a page is whole. A file of 40000 bytes goes in as 16384, 16384 and
    // 7232.
    bool ReadPage(ogg_page& o_Page) {
        constexpr size_t c_Piece = 16384;
        for (;;) {
            const int found = ogg_sync_pageout(&sync, &o_Page);
            if (found > 0) return true;
            if (found < 0) bDamaged = true; // bytes that belong to no whole page
            // The end of the file sets no flag here; Next tells a proper end from a break by
            // bEnded.
            if (bDamaged || at == bytes->size()) return false;
            const size_t size = std::min(c_Piece, bytes->size() - at);
            std::memcpy(ogg_sync_buffer(&sync, long(size)), bytes->data() + at, size);
            ogg_sync_wrote(&sync, long(size));
            at += size;
        }
    }
    // The next packet of the pictures; those of a sound that lies between them are passed over.
    bool ReadPacket(ogg_packet& o_Packet) {
        for (;;) {
            // Takes out the packets already there before reading on: a page can hold several, or
            // only a part of one.
            const int found = bFound ? ogg_stream_packetout(&stream, &o_Packet) : 0;
            if (found > 0) return true;
            if (found < 0) bDamaged = true; // a page is missing in between
            ogg_page page;
            if (bDamaged || !ReadPage(page)) return false;
            if (ogg_page_bos(&page) && !bFound) TakeFirstPage(page);
            // Pages of other streams carry another serial number.
            if (!bFound || ogg_page_serialno(&page) != int(stream.serialno)) continue;
            bEnded = ogg_page_eos(&page) != 0;
            ogg_stream_pagein(&stream, &page);
        }
    }
    void TakeFirstPage(ogg_page& i_Page) {
        // The identification header of Theora starts with these seven bytes.
        if (i_Page.body_len < 7 || std::memcmp(i_Page.body, "\x80theora", 7) != 0) return;
        ogg_stream_init(&stream, ogg_page_serialno(&i_Page));
        bFound = true;
    }
    // bFound and the serial number stay, so the first page, when it comes again, does not
    // initialise the stream a second time.
    void Rewind() {
        ogg_sync_reset(&sync);
        if (bFound) ogg_stream_reset(&stream);
        at = 0;
        bDamaged = bEnded = false;
    }

    FilmBytes bytes;
    size_t at = 0;
    ogg_sync_state sync;
    ogg_stream_state stream;
    th_info info;
    th_comment comment;
    th_setup_info* setup = nullptr;
    th_dec_ctx* decoder = nullptr;
    bool bFound = false, bDamaged = false, bEnded = false;
};

FilmReader::FilmReader(FilmBytes i_Bytes) : m_Stream(std::make_unique<Stream>(std::move(i_Bytes))) {
    m_Error = ReadHead();
}
FilmReader::~FilmReader() = default;

std::string FilmReader::ReadHead() {
    Stream& s = *m_Stream;
    ogg_packet packet;
    // Theora puts three head packets before the pictures. th_decode_headerin gives 0 at the first
    // picture, so a missing head fails here too.
    for (int heads = 0; heads < 3; ++heads)
        if (!s.ReadPacket(packet) || th_decode_headerin(&s.info, &s.comment, &s.setup, &packet) <= 0)
            return "no film that can be read";
    const th_info& info = s.info;
    // A rate of 0 would spoil the frame time, and TakePicture relies on 4:2:0, where colour has
    // half the resolution both ways.
    if (info.pic_width == 0 || info.pic_height == 0 || info.frame_width > c_LargestSide ||
        info.frame_height > c_LargestSide || info.fps_numerator == 0 || info.fps_denominator == 0 ||
        info.pixel_fmt != TH_PF_420)
        return "a film of a kind that is not played";
    s.decoder = th_decode_alloc(&info, s.setup);
    if (!s.decoder) return "no film that can be read";
    m_Width = int(info.pic_width);
    m_Height = int(info.pic_height);
    m_FrameTime = double(info.fps_denominator) / double(info.fps_numerator);
    return {};
}
void FilmReader::Rewind() {
    if (!m_Stream->decoder) return; // it was no film from the beginning
    // The decoder is kept: the first picture of a Theora stream is a key frame and needs no
    // earlier one.
    m_Stream->Rewind();
    m_Frames = 0;
    m_Error.clear();
}

std::optional<FilmReader::Frame> FilmReader::Next() {
    Stream& s = *m_Stream;
    if (!m_Error.empty() || !s.decoder) return {};
    // Multiplied rather than summed up, so rounding errors do not grow with the length of the
    // film.
    const double time = m_Frames * m_FrameTime;
    for (;;) {
        ogg_packet packet;
        if (!s.ReadPacket(packet)) {
            // Damage goes first, as a damaged film usually lacks its end too. At a proper end the
            // error stays empty.
            if (s.bDamaged)
                m_Error = fmt::format("the film is damaged after {:.1f} s", time);
            else if (!s.bEnded)
                m_Error = fmt::format("the film breaks off after {:.1f} s", time);
            return {};
        }
        // Head packets have the top bit of their first byte set. Empty packets are valid and
        // repeat the last picture, so they must go on to the decoder.
        if (packet.bytes > 0 && (packet.packet[0] & 0x80)) continue; // the head, which comes again after a rewind
        if (th_decode_packetin(s.decoder, &packet, nullptr) < 0) {
            m_Error = fmt::format("the film is damaged after {:.1f} s", time);
            return {};
        }
        ++m_Frames;
        return Frame{time, TakePicture()}; // one that repeats the last picture is decoded to the same
    }
}

// Brightness and two colours, each of these for four pixels, by the usual weights of television.
std::vector<uint8_t> FilmReader::TakePicture() const {
    th_ycbcr_buffer planes;
    th_decode_ycbcr_out(m_Stream->decoder, planes);
    // The visible picture can be a part of the coded frame, whose sides are multiples of 16.
    const int left = int(m_Stream->info.pic_x), top = int(m_Stream->info.pic_y);
    std::vector<uint8_t> pixels(size_t(m_Width) * size_t(m_Height) * 4);
    for (int y = 0; y < m_Height; ++y) {
        const uint8_t* light = planes[0].data + (top + y) * planes[0].stride + left;
        // Two rows share one row of colour: 6 and 7 both read row 3.
        const uint8_t* blue = planes[1].data + (top + y) / 2 * planes[1].stride;
        const uint8_t* red = planes[2].data + (top + y) / 2 * planes[2].stride;
        // Theora's rows come from the top, the result starts at the bottom: y = 0 goes to the last
        // row.
        uint8_t* to = &pixels[size_t(m_Height - 1 - y) * size_t(m_Width) * 4];
        for (int x = 0; x < m_Width; ++x, to += 4) {
            // Whole numbers scaled by 256, with 128 added for rounding. Light 16 gives 128 >> 8 =
            // 0, and 235 gives 65390 >> 8 = 255.
            const int l = (light[x] - 16) * 298 + 128, b = blue[(left + x) / 2] - 128, r = red[(left + x) / 2] - 128;
            // Strong colours can land outside a byte and would wrap round without the clamp.
            to[0] = uint8_t(std::clamp((l + 409 * r) >> 8, 0, 255));
            to[1] = uint8_t(std::clamp((l - 100 * b - 208 * r) >> 8, 0, 255));
            to[2] = uint8_t(std::clamp((l + 516 * b) >> 8, 0, 255));
            to[3] = 255;
        }
    }
    return pixels;
}

std::unique_ptr<Film> Film::Open(std::vector<uint8_t> i_Bytes, std::string& o_Error) {
    auto film = std::make_unique<Film>();
    film->m_Bytes = std::make_shared<const std::vector<uint8_t>>(std::move(i_Bytes));
    // This reader serves only to check the head and goes away at the end of the function.
    const FilmReader head(film->m_Bytes);
    o_Error = head.error();
    if (!o_Error.empty()) return nullptr;
    film->m_Width = head.width();
    film->m_Height = head.height();
    return film;
}

static const Assets::Loader<Film> s_FilmLoader([](const std::string& path) -> Asset* {
    std::string file, error;
    // A missing file is passed over silently; one that is no playable film is logged. On success,
    // release() hands the ownership to the caller.
    if (!Assets::ReadFile(path + ".ogv", file)) return nullptr;
    if (auto film = Film::Open({file.begin(), file.end()}, error)) return film.release();
    Log::Error("{}.ogv: {}", path, error);
    return nullptr;
});

} // namespace engine
