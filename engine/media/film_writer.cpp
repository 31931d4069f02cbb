/*
 * Turns RGBA pictures into a Theora video in an Ogg stream, held in memory. The constructor writes
 * the headers, Add converts a picture to planes and keeps it back, and the next Add or Finish
 * encodes the one kept. The encoder has to be told with a picture's packets whether it is the
 * last, hence the delay. Packets go into the Ogg stream, and finished pages are appended to the
 * bytes that Finish hands over.
 */
#include "engine/media/film_writer.h"

#include <theora/theoraenc.h>

#include <algorithm>
#include <stdexcept>

namespace engine {

struct FilmWriter::Stream {
    Settings settings;
    ogg_stream_state stream;
    th_enc_ctx* encoder = nullptr;
    std::vector<uint8_t> planes[3]; // of the next picture, which waits until it is known whether another one follows
    bool bWaiting = false;
    std::vector<uint8_t> file;

    // This also runs when the constructor throws, since m_Stream is complete by then; the encoder
    // may still be null.
    ~Stream() {
        if (encoder) th_encode_free(encoder);
        ogg_stream_clear(&stream);
    }
    // Theora codes blocks of 16 by 16, so both sizes are rounded up: 270 rows become 285 / 16 * 16
    // = 272, while 480 columns stay 480.
    int frameWidth() const { return (settings.width + 15) / 16 * 16; }
    int frameHeight() const { return (settings.height + 15) / 16 * 16; }
    void TakePages(bool i_bAll) {
        ogg_page page;
        // pageout gives a page only once enough data has gathered, flush gives a part-filled one
        // too. Both return 0 when there is nothing to give.
        while (i_bAll ? ogg_stream_flush(&stream, &page) : ogg_stream_pageout(&stream, &page)) {
            file.insert(file.end(), page.header, page.header + page.header_len);
            file.insert(file.end(), page.body, page.body + page.body_len);
        }
    }
};

FilmWriter::FilmWriter(const Settings& i_Settings) : m_Stream(std::make_unique<Stream>()) {
    Stream& s = *m_Stream;
    s.settings = i_Settings;
    ogg_stream_init(&s.stream, 2); // a sound beside it has another number
    th_info info;
    th_info_init(&info);
    info.frame_width = ogg_uint32_t(s.frameWidth());
    info.frame_height = ogg_uint32_t(s.frameHeight());
    info.pic_width = ogg_uint32_t(i_Settings.width);
    info.pic_height = ogg_uint32_t(i_Settings.height);
    info.fps_numerator = ogg_uint32_t(i_Settings.framesPerSecond);
    info.fps_denominator = 1;
    info.pixel_fmt = TH_PF_420;
    info.quality = i_Settings.quality;
    info.keyframe_granule_shift = 8; // nobody jumps about in a film of seconds: few pictures need to be whole
    s.encoder = th_encode_alloc(&info);
    th_info_clear(&info);
    if (!s.encoder) throw std::runtime_error("there is no film of this size");
    // 256 is 1 << 8, the distance between whole pictures that the granule shift above leaves room
    // for.
    ogg_uint32_t farthest = 256;
    th_encode_ctl(s.encoder, TH_ENCCTL_SET_KEYFRAME_FREQUENCY_FORCE, &farthest, sizeof farthest);
    th_comment comment;
    th_comment_init(&comment);
    ogg_packet packet;
    while (th_encode_flushheader(s.encoder, &comment, &packet) > 0) {
        ogg_stream_packetin(&s.stream, &packet);
        if (packet.b_o_s) s.TakePages(true); // what a file holds is said by its first page alone
    }
    th_comment_clear(&comment);
    // The other headers end their page here, because the first picture has to begin on a fresh
    // one.
    s.TakePages(true);
}
FilmWriter::~FilmWriter() = default;

void FilmWriter::Add(const std::vector<uint8_t>& i_Pixels) {
    Stream& s = *m_Stream;
    const int width = s.settings.width, height = s.settings.height;
    if (i_Pixels.size() != size_t(width) * size_t(height) * 4) throw std::runtime_error("a picture of another size");
    // The kept picture has a follower now, so it is not the last. It must be encoded before its
    // planes are overwritten below.
    if (s.bWaiting) Encode(false);
    const int columns = s.frameWidth(), rows = s.frameHeight();
    s.planes[0].resize(size_t(columns) * size_t(rows));
    for (int i : {1, 2}) s.planes[i].resize(s.planes[0].size() / 4);
    auto at = [&](int x, int y) { // what lies outside repeats the edge, which costs least
        // The input has its lowest row first and the film its highest, so y = 0 reads row height -
        // 1. With 270 rows in a frame of 272, y = 270 and 271 both read row 0.
        return &i_Pixels[(size_t(height - 1 - std::min(y, height - 1)) * size_t(width) +
                          size_t(std::min(x, width - 1))) *
                         4];
    };
    for (int y = 0; y < rows; ++y)
        for (int x = 0; x < columns; ++x) {
            const uint8_t* p = at(x, y);
            // Video range, not 0 to 255: black gives 16, and white gives 16 + (56228 >> 8) = 235.
            s.planes[0][size_t(y * columns + x)] = uint8_t(16 + ((66 * p[0] + 129 * p[1] + 25 * p[2] + 128) >> 8));
        }
    for (int y = 0; y < rows; y += 2)
        for (int x = 0; x < columns; x += 2) {
            int sum[3] = {};
            // Adds up a block of 2 by 2 pixels for each colour: i = 7 is green (7 % 3 = 1) in the
            // left column (7 / 3 % 2 = 0) of the lower row (7 / 6 = 1).
            for (int i = 0; i < 12; ++i) sum[i % 3] += at(x + i / 3 % 2, y + i / 6)[i % 3];
            const size_t place = size_t(y / 2 * (columns / 2) + x / 2);
            // The sums hold four pixels, so the shift is 10 instead of 8. Pure blue has sum[2] =
            // 1020 and gives 128 + 112 = 240.
            s.planes[1][place] = uint8_t(128 + ((-38 * sum[0] - 74 * sum[1] + 112 * sum[2] + 512) >> 10));
            s.planes[2][place] = uint8_t(128 + ((112 * sum[0] - 94 * sum[1] - 18 * sum[2] + 512) >> 10));
        }
    s.bWaiting = true;
}
void FilmWriter::Encode(bool i_bLast) {
    Stream& s = *m_Stream;
    th_ycbcr_buffer picture;
    for (int i = 0; i < 3; ++i) {
        const int part = i == 0 ? 1 : 2;
        picture[i] = {s.frameWidth() / part, s.frameHeight() / part, s.frameWidth() / part, s.planes[i].data()};
    }
    th_encode_ycbcr_in(s.encoder, picture);
    ogg_packet packet;
    while (th_encode_packetout(s.encoder, i_bLast, &packet) > 0) ogg_stream_packetin(&s.stream, &packet);
    s.TakePages(false);
}
std::vector<uint8_t> FilmWriter::Finish() {
    // Without any picture nothing is encoded, and the file holds the headers alone.
    if (m_Stream->bWaiting) Encode(true);
    m_Stream->bWaiting = false;
    m_Stream->TakePages(true);
    return std::move(m_Stream->file);
}

} // namespace engine
