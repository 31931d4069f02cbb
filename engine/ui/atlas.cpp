#include "engine/ui/atlas.h"

#include "engine/math/text_forms.h"
#include "engine/render/texture.h"
#include "engine/text/log.h"
#include "engine/ui/icons.h"

#include <algorithm>
#include <map>
#include <memory>
#include <vector>

namespace engine {

namespace {
constexpr int c_AtlasSize = 2048;
struct AtlasState {
    std::unique_ptr<Texture> texture;
    int x = 1, y = 1, row = 0, generation = 0;
    std::map<int, std::map<std::string, ShapeSprite, std::less<>>> shapes; // by size, where that matters
};
AtlasState& TheAtlas() {
    static auto* atlas = new AtlasState;
    return *atlas;
}

// How much of a pixel lies inside a rounded box, from its distance to the edge.
float Cover(float i_Distance) {
    return Clamp01(0.5f - i_Distance);
}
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
        o_Distance = std::max(radius, -radius - line / 100);
        return true;
    }
    return i_Kind == "icon" && IconDistance(i_Rest, x, y, o_Distance);
}

ShapeSprite Draw(std::string_view i_Name, int i_Pixels) {
    size_t blank = std::min(i_Name.find(' '), i_Name.size());
    std::string_view kind = i_Name.substr(0, blank), rest = i_Name.substr(std::min(blank + 1, i_Name.size()));
    float n[2] = {0, 0}, distance = 0;
    if (kind != "icon") ReadNumbers(rest, n, 2);
    ShapeSprite shape;
    shape.bValid = true;
    shape.pixelSize = 1 / c_Fine;
    auto fill = [&](int size, auto i_Alpha) {
        std::vector<uint8_t> pixels(size_t(size) * size_t(size) * 4, 255);
        for (int y = 0; y < size; ++y)
            for (int x = 0; x < size; ++x)
                pixels[(size_t(y) * size_t(size) + size_t(x)) * 4 + 3] = uint8_t(
                    Clamp01(i_Alpha(float(x) + 0.5f - float(size) / 2, float(y) + 0.5f - float(size) / 2)) * 255 +
                    0.5f);
        shape.region = Atlas::Add(size, size, pixels.data());
    };
    float radius = n[0] * c_Fine;
    int s = int(radius) * 2 + 6;
    if (kind == "white")
        fill(4, [](float, float) { return 1.f; });
    else if (kind == "fade")
        fill(64, [](float, float y) { return Clamp01((y + 31.5f) / 63); });
    else if (PictureDistance(kind, rest, 0, 0, distance)) {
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
            return Cover(d) - Cover(d + line);
        });
        shape.border = std::max(radius, line) + 2;
    } else if (kind == "glow") {
        float soft = n[1] * c_Fine;
        s = int(radius + soft) * 2 + 6;
        fill(s, [&](float x, float y) {
            float t = Clamp01(1 - std::max(0.f, BoxDistance(x, y, float(s) / 2 - soft, radius)) / soft);
            return t * t * (3 - 2 * t);
        });
        shape.border = radius + soft + 2;
    } else {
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
    auto& texture = TheAtlas().texture;
    if (!texture) {
        texture = std::make_unique<Texture>(c_AtlasSize, c_AtlasSize);
        texture->bColor = false;
    }
    return *texture;
}
int Atlas::generation() {
    return TheAtlas().generation;
}

AtlasRegion Atlas::Add(int i_Width, int i_Height, const uint8_t* i_Rgba) {
    AtlasState& atlas = TheAtlas();
    if (i_Width + 2 > c_AtlasSize || i_Height + 2 > c_AtlasSize) return {};
    if (atlas.x + i_Width + 1 > c_AtlasSize) {
        atlas.x = 1;
        atlas.y += atlas.row + 1;
        atlas.row = 0;
    }
    if (atlas.y + i_Height + 1 > c_AtlasSize) { // full: everybody asks again
        atlas.x = atlas.y = 1;
        atlas.row = 0;
        atlas.shapes.clear();
        ++atlas.generation;
        texture().SetPixels({});
    }
    AtlasRegion region{atlas.x, atlas.y, i_Width, i_Height};
    atlas.x += i_Width + 1;
    atlas.row = std::max(atlas.row, i_Height);
    texture().SetPixels(region.x, region.y, i_Width, i_Height, i_Rgba);
    return region;
}

const ShapeSprite& Atlas::Shape(std::string_view i_Name, float i_Pixels) {
    // Pictures are drawn in the size in which they are seen: scaling them down would fray their edges.
    bool bPicture = i_Name.starts_with("icon") || i_Name.starts_with("circle") || i_Name.starts_with("hoop");
    int pixels = bPicture ? std::clamp((int(std::ceil(i_Pixels)) + 1) / 2 * 2, 16, 256) : 0;
    auto& shapes = TheAtlas().shapes[pixels];
    auto it = shapes.find(i_Name);
    if (it != shapes.end()) return it->second;
    ShapeSprite shape = Draw(i_Name, pixels);
    return TheAtlas().shapes[pixels][std::string(i_Name)] = shape; // drawing may have emptied the table
}

} // namespace engine
