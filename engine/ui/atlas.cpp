#include "engine/ui/atlas.h"

#include "engine/math/text_forms.h"
#include "engine/render/texture.h"
#include "engine/text/log.h"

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
    std::map<std::string, ShapeSprite, std::less<>> shapes;
};
AtlasState& TheAtlas() {
    static auto* atlas = new AtlasState;
    return *atlas;
}

// How much of a pixel lies inside a rounded box, from its distance to the edge.
float Cover(float i_Distance) { return Clamp01(0.5f - i_Distance); }
float BoxDistance(float x, float y, float i_Half, float i_Radius) {
    float qx = std::fabs(x) - i_Half + i_Radius, qy = std::fabs(y) - i_Half + i_Radius;
    return std::min(std::max(qx, qy), 0.f) + std::sqrt(std::max(qx, 0.f) * std::max(qx, 0.f) + std::max(qy, 0.f) * std::max(qy, 0.f)) - i_Radius;
}

ShapeSprite Draw(std::string_view i_Name) {
    size_t blank = std::min(i_Name.find(' '), i_Name.size());
    std::string_view kind = i_Name.substr(0, blank);
    float n[2] = {0, 0};
    if (blank < i_Name.size()) ReadNumbers(i_Name.substr(blank), n, 2);
    constexpr float c_Fine = 2; // pixels a unit: sharp on large screens too
    ShapeSprite shape;
    shape.bValid = true;
    shape.pixelSize = 1 / c_Fine;
    float radius = n[0] * c_Fine;
    int size = 4;
    auto alpha = [](float, float) { return 1.f; };
    std::vector<uint8_t> pixels;
    auto fill = [&](int i_Size, auto i_Alpha) {
        size = i_Size;
        pixels.resize(size_t(size) * size_t(size) * 4, 255);
        for (int y = 0; y < size; ++y)
            for (int x = 0; x < size; ++x)
                pixels[(size_t(y) * size_t(size) + size_t(x)) * 4 + 3] =
                    uint8_t(Clamp01(i_Alpha(float(x) + 0.5f - float(size) / 2, float(y) + 0.5f - float(size) / 2)) * 255 + 0.5f);
    };
    (void)alpha;
    if (kind == "white") {
        fill(4, [](float, float) { return 1.f; });
        shape.border = 0;
    } else if (kind == "round") {
        int s = int(radius) * 2 + 6;
        fill(s, [&](float x, float y) { return Cover(BoxDistance(x, y, float(s) / 2 - 1, radius)); });
        shape.border = radius + 2;
    } else if (kind == "ring") {
        int s = int(radius) * 2 + 6;
        float line = n[1] * c_Fine;
        fill(s, [&](float x, float y) {
            float d = BoxDistance(x, y, float(s) / 2 - 1, radius);
            return Cover(d) - Cover(d + line);
        });
        shape.border = std::max(radius, line) + 2;
    } else if (kind == "glow") {
        float soft = n[1] * c_Fine;
        int s = int(radius + soft) * 2 + 6;
        fill(s, [&](float x, float y) {
            float t = Clamp01(1 - std::max(0.f, BoxDistance(x, y, float(s) / 2 - soft, radius)) / soft);
            return t * t * (3 - 2 * t);
        });
        shape.border = radius + soft + 2;
    } else if (kind == "circle") {
        fill(256, [](float x, float y) { return Cover(std::sqrt(x * x + y * y) - 127); });
    } else if (kind == "hoop") { // a circle's line, n[0] of 100 thick
        float thick = (n[0] > 0 ? n[0] : 10) * 1.27f;
        fill(256, [&](float x, float y) {
            float d = std::sqrt(x * x + y * y) - 127;
            return Cover(d) - Cover(d + thick);
        });
    } else if (kind == "fade") {
        fill(64, [](float, float y) { return Clamp01((y + 31.5f) / 63); });
    } else if (kind == "triangle") { // pointing up
        fill(64, [](float x, float y) { return std::min(Cover(std::fabs(x) * 0.894f + (y - 30) * 0.447f), Cover(-y - 30)); });
    } else if (kind == "check") {
        fill(64, [](float x, float y) {
            auto segment = [&](Vector2 a, Vector2 b) {
                Vector2 p(x, y), ab = b - a;
                return Distance(p, a + ab * Clamp01(Dot(p - a, ab) / ab.sqrMagnitude())) - 5;
            };
            return Cover(std::min(segment({-22, 0}, {-7, -16}), segment({-7, -16}, {22, 18})));
        });
    } else if (kind == "cross") {
        fill(64, [](float x, float y) {
            float a = std::fabs(x + y) * 0.707f - 4.5f, b = std::fabs(x - y) * 0.707f - 4.5f;
            return std::min(Cover(std::min(a, b)), Cover(std::sqrt(x * x + y * y) - 27));
        });
    } else {
        Log::Error("There is no shape '{}'", i_Name);
        shape.bValid = false;
        return shape;
    }
    shape.region = Atlas::Add(size, size, pixels.data());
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
int Atlas::generation() { return TheAtlas().generation; }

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

const ShapeSprite& Atlas::Shape(std::string_view i_Name) {
    auto& shapes = TheAtlas().shapes;
    auto it = shapes.find(i_Name);
    if (it != shapes.end()) return it->second;
    ShapeSprite shape = Draw(i_Name);
    return shapes[std::string(i_Name)] = shape;
}

} // namespace engine
