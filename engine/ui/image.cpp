/*
 * Turns three kinds of picture source into the outer and inner texture rectangles that FillSprite
 * needs to draw a bordered sprite. The atlas image asks for its shape at its size on the screen,
 * the sprite image takes pixels from a shared Sprite asset, and the texture image uses its own
 * coordinates and border. Each Fill leaves the geometry alone when its source is not there. The
 * loader makes a Sprite even from a bare texture, so a plain picture can be used wherever a sprite
 * is named.
 */
#include "engine/ui/image.h"

#include "engine/objects/fields.h"
#include "engine/render/texture.h"
#include "engine/ui/stage.h"

#include <algorithm>

namespace engine {

void AtlasImage::Visit(Fields& v) {
    UIBasicSprite::Visit(v);
    v("shape", m_Shape);
}
const ShapeSprite& AtlasImage::Shape() const {
    // The longer side in screen pixels picks the shape, so the choice changes with the screen's
    // scale as well as with the widget's size.
    return Atlas::Shape(m_Shape, float(std::max(width(), height())) * Box::pixelScale());
}
Vector4 AtlasImage::border() const {
    float b = Shape().border;
    return {b, b, b, b};
}
void AtlasImage::Fill(Geometry& g) {
    const ShapeSprite& shape = Shape();
    if (!shape.bValid) return;
    Vector4 outer = shape.region.uv(), inner = outer;
    // The border is in pixels of the region and becomes a share of its texture coordinates: 8 of
    // 32 pixels move the inner edge by a quarter of the region's width.
    float bx = (outer.z - outer.x) * shape.border / float(shape.region.width),
          by = (outer.w - outer.y) * shape.border / float(shape.region.height);
    inner = {outer.x + bx, outer.y + by, outer.z - bx, outer.w - by};
    if (m_Shape == "white") { // from the middle, so that neighbours in the atlas never shine in
        Vector2 middle((outer.x + outer.z) / 2, (outer.y + outer.w) / 2);
        outer = inner = {middle.x, middle.y, middle.x, middle.y};
    }
    FillSprite(g, outer, inner);
}

Asset* ReadSettings(const std::string& i_Path); // template.cpp
// One that nobody described is a whole picture.
static const Assets::Loader<Sprite> s_SpriteLoader([](const std::string& path) -> Asset* {
    // A description wins over the picture. Without one the path itself is loaded as a texture, and
    // null comes back only if that fails too.
    if (Asset* authored = ReadSettings(path)) return authored;
    Ref<Texture> texture = Assets::Load<Texture>(path);
    if (!texture) return nullptr;
    auto* sprite = new Sprite;
    sprite->texture = texture;
    return sprite;
});

void Sprite::Visit(Fields& v) {
    v("texture", texture);
    v("rect", rect);
    v("border", border);
    v("padding", padding);
    v("pivot", pivot);
}

void SpriteImage::Visit(Fields& v) {
    UIBasicSprite::Visit(v);
    v("sprite", m_Sprite);
}
void SpriteImage::Fill(Geometry& g) {
    Texture* texture = mainTexture();
    // This also covers a widget without a sprite, since mainTexture is null then; below it
    // m_Sprite can be used without a test.
    if (!texture) return;
    float w = float(texture->width()), h = float(texture->height());
    Vector4 r = m_Sprite->rect, b = m_Sprite->border;
    // A rectangle without width or height stands for the whole texture. This has to come before
    // the division, which makes pixels into parts of the texture.
    if (r.z <= 0 || r.w <= 0) r = {0, 0, w, h};
    FillSprite(g, {r.x / w, r.y / h, (r.x + r.z) / w, (r.y + r.w) / h},
               {(r.x + b.x) / w, (r.y + b.y) / h, (r.x + r.z - b.z) / w, (r.y + r.w - b.w) / h});
}

void TextureImage::SetTexture(Texture* i_Texture) {
    m_Texture = i_Texture;
    MarkAllChanged();
}
void TextureImage::Visit(Fields& v) {
    UIBasicSprite::Visit(v);
    v("texture", m_Texture);
    v("uv", uv);
    v("border", borderPixels);
}
void TextureImage::Fill(Geometry& g) {
    if (!m_Texture) return;
    float w = float(m_Texture->width()), h = float(m_Texture->height());
    const Vector4& b = borderPixels;
    // The outer rectangle is already in parts of the texture, the border in pixels of the whole
    // one. A border of 16 in a texture 64 wide moves the inner edge by 0.25, even if uv shows only
    // a part.
    FillSprite(g, uv, {uv.x + b.x / w, uv.y + b.y / h, uv.z - b.z / w, uv.w - b.w / h});
}

} // namespace engine

template struct engine::Class<engine::Frame>;
template struct engine::Class<engine::AtlasImage>;
template struct engine::Class<engine::Sprite>;
template struct engine::Class<engine::SpriteImage>;
template struct engine::Class<engine::TextureImage>;
