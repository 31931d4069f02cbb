/*
 * Packs one-byte coverage pictures in rows into a single 2048 by 2048 texture and draws named
 * shapes into it on demand. Shape looks in a table by size and name; on a miss Draw computes the
 * coverage from a distance to the shape's edge and hands it to Add, which finds a place and copies
 * the pixels. They reach the GPU later, when gpuId is asked for. All of this shares one
 * AtlasState; when it is full, Add empties it and raises the generation, after which earlier
 * regions no longer hold their pictures.
 */
#include "engine/ui/atlas.h"

#include "engine/math/text_forms.h"
#include "engine/render/gl.h"
#include "engine/render/texture.h"
#include "engine/text/log.h"
#include "engine/ui/icons.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <map>
#include <memory>
#include <vector>

namespace engine {

namespace {
constexpr int c_AtlasSize = 2048;

// One byte a pixel: with four, the loading page would wait for most of the memory that it needs.
class CoverTexture : public Texture {
public:
    // The base is built as 1 by 1 and the true size is set afterwards; the pixels are the 4194304
    // bytes of m_Cover.
    CoverTexture() : Texture(1, 1), m_Cover(size_t(c_AtlasSize) * c_AtlasSize) { m_Width = m_Height = c_AtlasSize; }
    void Clear() {
        std::fill(m_Cover.begin(), m_Cover.end(), uint8_t(0));
        Change(0, c_AtlasSize);
    }
    // The source rows are packed without gaps. Nothing is checked here: the region must lie inside
    // the atlas, which Add sees to.
    void Set(const AtlasRegion& i_Region, const uint8_t* i_Cover) {
        for (int y = 0; y < i_Region.height; ++y)
            std::copy_n(i_Cover + size_t(y) * size_t(i_Region.width), i_Region.width, Row(i_Region.y + y) + i_Region.x);
        Change(i_Region.y, i_Region.y + i_Region.height);
    }
    // Uploads only when asked. Without a ready GL it returns 0 and keeps the span of changed rows,
    // so nothing is lost for a later call. The first upload sends everything, later ones send the
    // changed rows in full width.
    unsigned gpuId() override {
        if (!gl::IsReady()) return 0;
        if (m_ChangedFrom == m_ChangedTo) return m_GpuId;
        const bool bNew = !m_GpuId;
        if (bNew) glGenTextures(1, &m_GpuId);
        glActiveTexture(GL_TEXTURE15); // nobody draws with this one
        glBindTexture(GL_TEXTURE_2D, m_GpuId);
        glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
        if (bNew) {
            glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, m_Width, m_Height, 0, GL_RED, GL_UNSIGNED_BYTE, m_Cover.data());
            // Shaders read white with the coverage as alpha, so multiplying by a widget's colour
            // tints the shape.
            const GLint white[] = {GL_ONE, GL_ONE, GL_ONE, GL_RED};
            glTexParameteriv(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_RGBA, white);
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
        } else
            glTexSubImage2D(GL_TEXTURE_2D, 0, 0, m_ChangedFrom, m_Width, m_ChangedTo - m_ChangedFrom, GL_RED,
                            GL_UNSIGNED_BYTE, Row(m_ChangedFrom));
        m_ChangedFrom = m_ChangedTo = 0;
        return m_GpuId;
    }

private:
    uint8_t* Row(int i_Row) { return &m_Cover[size_t(i_Row) * c_AtlasSize]; }
    // Keeps one half-open span of rows, where equal ends mean that nothing changed. Rows 1 to 20
    // and then 100 to 110 become 1 to 110, so the rows between them are uploaded too.
    void Change(int i_From, int i_To) {
        const bool bNone = m_ChangedFrom == m_ChangedTo;
        m_ChangedFrom = bNone ? i_From : std::min(m_ChangedFrom, i_From);
        m_ChangedTo = bNone ? i_To : std::max(m_ChangedTo, i_To);
    }
    std::vector<uint8_t> m_Cover;
};

// The next free place is x, y, and row is the height of the tallest picture in the current row.
// Starting at 1 leaves an empty pixel along the edge. The tables compare with std::less<> so that
// a string_view can be looked up without making a string.
struct AtlasState {
    CoverTexture texture;
    int x = 1, y = 1, row = 0, generation = 0;
    std::map<int, std::map<std::string, ShapeSprite, std::less<>>> shapes; // by size, where that matters
};
AtlasState& TheAtlas() {
    static auto* atlas = new AtlasState;
    return *atlas;
}

// How much of a pixel lies inside a rounded box, from its distance to the edge.
float Cover(float i_Distance) {
    // The distance must be in pixels: the edge itself gives one half, half a pixel inside gives 1
    // and half a pixel outside gives 0.
    return Clamp01(0.5f - i_Distance);
}
// Negative inside, zero on the edge. With half 10 and radius 4, the point (10, 0) gives 4 - 4 = 0,
// while the square's corner (10, 10) gives 5.66 - 4 = 1.66 and so lies outside the rounding.
float BoxDistance(float x, float y, float i_Half, float i_Radius) {
    float qx = std::fabs(x) - i_Half + i_Radius, qy = std::fabs(y) - i_Half + i_Radius;
    return std::min(std::max(qx, qy), 0.f) +
           std::sqrt(std::max(qx, 0.f) * std::max(qx, 0.f) + std::max(qy, 0.f) * std::max(qy, 0.f)) - i_Radius;
}

constexpr float c_Fine = 2; // pixels a unit of what is stretched between its borders: sharp on large screens too

// Pictures without a border, of any size: how far a place (-1..1) lies outside of it.
bool PictureDistance(std::string_view i_Kind, std::string_view i_Rest, float x, float y, float& o_Distance) {
    float radius = std::sqrt(x * x + y * y) - 1, line = 10;
    if (i_Kind == "circle") {
        o_Distance = radius;
        return true;
    }
    if (i_Kind == "hoop") {
        ReadNumbers(i_Rest, &line, 1);
        // Outside either the outer or the inner circle counts as outside. "hoop 10" keeps the band
        // between 0.9 and 1 of the radius.
        o_Distance = std::max(radius, -radius - line / 100);
        return true;
    }
    return i_Kind == "icon" && IconDistance(i_Rest, x, y, o_Distance);
}

ShapeSprite Draw(std::string_view i_Name, int i_Pixels) {
    // A name without a blank is all kind and leaves the rest empty; the limits keep substr from
    // throwing.
    size_t blank = std::min(i_Name.find(' '), i_Name.size());
    std::string_view kind = i_Name.substr(0, blank), rest = i_Name.substr(std::min(blank + 1, i_Name.size()));
    float n[2] = {0, 0}, distance = 0;
    if (kind != "icon") ReadNumbers(rest, n, 2);
    ShapeSprite shape;
    shape.bValid = true;
    shape.pixelSize = 1 / c_Fine;
    // Samples the alpha at pixel centres, measured from the middle of the picture.
    auto fill = [&](int size, auto i_Alpha) {
        std::vector<uint8_t> pixels(size_t(size) * size_t(size));
        for (int y = 0; y < size; ++y)
            for (int x = 0; x < size; ++x)
                pixels[size_t(y) * size_t(size) + size_t(x)] = uint8_t(
                    Clamp01(i_Alpha(float(x) + 0.5f - float(size) / 2, float(y) + 0.5f - float(size) / 2)) * 255 +
                    0.5f);
        shape.region = Atlas::Add(size, size, pixels.data());
    };
    float radius = n[0] * c_Fine;
    // For "round 12" the radius is 24 pixels, the picture 54 and the border 26, which leaves 2
    // pixels in the middle to stretch. The box ends one pixel before the picture does, so its soft
    // edge has room.
    int s = int(radius) * 2 + 6;
    if (kind == "white")
        fill(4, [](float, float) { return 1.f; });
    else if (kind == "fade")
        fill(64, [](float, float y) { return Clamp01((y + 31.5f) / 63); });
    else if (PictureDistance(kind, rest, 0, 0, distance)) {
        // Distances come in units of the picture's half size; multiplying by half turns them into
        // the pixels that Cover needs.
        float half = float(i_Pixels) / 2 - 0.5f;
        fill(i_Pixels, [&](float x, float y) {
            PictureDistance(kind, rest, x / half, y / half, distance);
            return Cover(distance * half);
        });
    } else if (kind == "round") {
        fill(s, [&](float x, float y) { return Cover(BoxDistance(x, y, float(s) / 2 - 1, radius)); });
        shape.border = radius + 2;
    } else if (kind == "ring") {
        float line = n[1] * c_Fine;
        fill(s, [&](float x, float y) {
            float d = BoxDistance(x, y, float(s) / 2 - 1, radius);
            // The whole box minus the same box shrunk by the line leaves only the rim.
            return Cover(d) - Cover(d + line);
        });
        shape.border = std::max(radius, line) + 2;
    } else if (kind == "glow") {
        float soft = n[1] * c_Fine;
        s = int(radius + soft) * 2 + 6;
        fill(s, [&](float x, float y) {
            // Full inside the box, then falling to 0 at soft pixels outside it; the curve below
            // flattens both ends of that slope.
            float t = Clamp01(1 - std::max(0.f, BoxDistance(x, y, float(s) / 2 - soft, radius)) / soft);
            return t * t * (3 - 2 * t);
        });
        shape.border = radius + soft + 2;
    } else {
        // Shape keeps the invalid result as well, so the error is not logged again for that name
        // and size until the atlas begins anew.
        Log::Error("There is no shape '{}'", i_Name);
        shape.bValid = false;
    }
    return shape;
}
} // namespace

Vector4 AtlasRegion::uv() const {
    constexpr float s = 1.f / c_AtlasSize;
    return {float(x) * s, float(y) * s, float(x + width) * s, float(y + height) * s};
}

Texture& Atlas::texture() {
    return TheAtlas().texture;
}
int Atlas::generation() {
    return TheAtlas().generation;
}

AtlasRegion Atlas::Add(int i_Width, int i_Height, const uint8_t* i_Cover) {
    AtlasState& atlas = TheAtlas();
    // Has to come before the atlas is emptied: a picture too large for the whole would otherwise
    // clear it for nothing.
    if (i_Width + 2 > c_AtlasSize || i_Height + 2 > c_AtlasSize) return {};
    // Each row starts below the tallest picture of the one before, with a pixel between them so
    // that linear filtering does not mix neighbours.
    if (atlas.x + i_Width + 1 > c_AtlasSize) {
        atlas.x = 1;
        atlas.y += atlas.row + 1;
        atlas.row = 0;
    }
    if (atlas.y + i_Height + 1 > c_AtlasSize) { // full: everybody asks again
        atlas.x = atlas.y = 1;
        atlas.row = 0;
        // This destroys the sprites that Shape returned by reference.
        atlas.shapes.clear();
        ++atlas.generation;
        atlas.texture.Clear();
    }
    AtlasRegion region{atlas.x, atlas.y, i_Width, i_Height};
    atlas.x += i_Width + 1;
    atlas.row = std::max(atlas.row, i_Height);
    atlas.texture.Set(region, i_Cover);
    return region;
}

// The reference stays good while other shapes are added, because map entries do not move, but not
// once Add empties the table.
const ShapeSprite& Atlas::Shape(std::string_view i_Name, float i_Pixels) {
    // Pictures are drawn in the size in which they are seen: scaling them down would fray their edges.
    bool bPicture = i_Name.starts_with("icon") || i_Name.starts_with("circle") || i_Name.starts_with("hoop");
    // Rounded up to an even number and kept within 16 to 256, so that nearby sizes share a
    // picture: 24.3 becomes 26, and 5 becomes 16.
    int pixels = bPicture ? std::clamp((int(std::ceil(i_Pixels)) + 1) / 2 * 2, 16, 256) : 0;
    auto& shapes = TheAtlas().shapes[pixels];
    auto it = shapes.find(i_Name);
    if (it != shapes.end()) return it->second;
    ShapeSprite shape = Draw(i_Name, pixels);
    return TheAtlas().shapes[pixels][std::string(i_Name)] = shape; // drawing may have emptied the table
}

} // namespace engine
