/*
 * Gets the picture of a land's ground from the cache, or has it painted and kept there. The file's
 * name carries a hash of the land, so a changed land finds no picture and is painted anew.
 * Looking, decoding and painting happen in the function handed to MakeLater; clearing out and
 * writing follow in a job of their own, so the texture does not wait for the disk.
 */
#include "engine/render/ground_look.h"

#include "engine/files/files.h"
#include "engine/json/json_fields.h"
#include "engine/objects/fields.h"
#include "engine/render/land_shape.h"
#include "engine/text/log.h"
#include "engine/time/jobs.h"

#include <fmt/format.h>
#include <stb_image_write.h>

#include <algorithm>
#include <limits>
#include <string>

namespace engine {

void GroundWay::Visit(Fields& v) {
    v("points", points);
    v("width", width);
    v("color", color);
}
float GroundWay::Distance(Vector2 i_Place) const {
    return DistanceToWay(points, i_Place);
}
void GroundLook::Visit(Fields& v) {
    v("fields", fields);
    v("fieldSize", fieldSize);
    v("border", border);
    v("borderColor", borderColor);
    v("wild", wild);
    v("scrub", scrub);
    v("bare", bare);
    v("bareness", bareness);
    v("ripples", ripples);
    v("tree", tree);
    v("trees", trees);
    v("rock", rock);
    v("strata", strata);
    v("layers", layers);
    v("steep", steep);
    v("sand", sand);
    v("dust", dust);
    v("turf", turf);
    v("gardens", gardens);
    v("road", road);
    v("tar", tar);
    v("shore", shore);
    v("seabed", seabed);
    v("weed", weed);
    v("low", low);
    v("lowTo", lowTo);
    v("shading", shading);
    v("snow", snow);
    v("snowFrom", snowFrom);
    v("crack", crack);
    v("cracks", cracks);
    v("ways", ways);
    v("gravel", gravel);
    v("bright", bright);
}

namespace {

constexpr int c_Painter = 16; // raise it when the painting changes, or players keep the old pictures

// FNV-1a, wrapping at 64 bits. The result goes into the next call as its start, so the order of
// the calls in CacheName is part of the name.
uint64_t Mix(uint64_t i_Hash, const void* i_Bytes, size_t i_Count) {
    const auto* bytes = static_cast<const uint8_t*>(i_Bytes);
    for (size_t i = 0; i < i_Count; ++i) i_Hash = (i_Hash ^ bytes[i]) * 1099511628211u;
    return i_Hash;
}
std::string FirstPart(const LandShape& i_Land) { // of its name in the cache: each land has a seed of its own
    return fmt::format("ground_{}_", i_Land.seed);
}
// Of all that the picture depends on.
std::string CacheName(const LandShape& i_Land) {
    uint64_t hash = 14695981039346656037u;
    hash = Mix(hash, &c_Painter, sizeof c_Painter);
    const std::string text = ToJson(i_Land).Write();
    hash = Mix(hash, text.data(), text.size());
    // Takes the heights at 0, 97, 194 and so on, a sample instead of the whole grid.
    for (size_t i = 0; i < i_Land.heights().size(); i += 97) hash = Mix(hash, &i_Land.heights()[i], sizeof(float));
    return FirstPart(i_Land) + fmt::format("{:016x}.jpg", hash);
}
// Has to run before Keep, whose new file begins with the same part. The underscore at its end
// keeps seed 1 from matching the files of seed 12.
void ForgetOlder(const std::string& i_FirstPart) { // the land, or the painter, has changed since
    for (const std::string& name : Files::List(Files::cache()))
        if (name.starts_with(i_FirstPart)) Files::Delete(Files::Join(Files::cache(), name));
}
void Keep(const std::string& i_Path, const std::vector<uint8_t>& i_Pixels, int i_Size) {
    const size_t row = size_t(i_Size) * 4, rows = size_t(i_Size);
    std::vector<uint8_t> turned(i_Pixels.size()); // files begin with the upper row
    for (size_t y = 0; y < rows; ++y) std::copy_n(&i_Pixels[y * row], row, &turned[(rows - 1 - y) * row]);
    std::string packed;
    // The writer hands over the file in pieces, which are strung together here.
    auto append = [](void* o_Text, void* i_Bytes, int i_Count) {
        static_cast<std::string*>(o_Text)->append(static_cast<const char*>(i_Bytes), size_t(i_Count));
    };
    stbi_write_jpg_to_func(append, &packed, i_Size, i_Size, 4, turned.data(), 78);
    if (!Files::Write(i_Path, packed)) Log::Warning("The ground's picture could not be kept in {}", i_Path);
}

} // namespace

std::unique_ptr<Texture> GroundPicture(const LandShape& i_Land, int i_Size) {
    const std::string path = Files::Join(Files::cache(), CacheName(i_Land));
    return Texture::MakeLater(i_Size, i_Size, [&i_Land, path, i_Size] {
        std::string packed;
        if (Files::Exists(path) && Files::Read(path, packed)) {
            // The size is not part of the file's name, so a picture of another width is turned
            // down here. One that cannot be decoded is painted again, too.
            if (auto kept = Texture::Decode(packed.data(), packed.size()); kept && kept->width() == i_Size)
                return kept->TakePixels();
        }
        std::vector<uint8_t> pixels = PaintGround(i_Land, i_Size);
        // The job has its own copy of the pixels, 64 MiB at a size of 4096, since the texture
        // takes the original. The name's first part is made now, so that the job needs nothing of
        // the land.
        Jobs::Start([path, pixels, i_Size, older = FirstPart(i_Land)] {
            ForgetOlder(older);
            Keep(path, pixels, i_Size);
        });
        return pixels;
    });
}

} // namespace engine
