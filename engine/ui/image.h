// Images: a shape of the atlas, a part of a picture, or a whole texture.
#pragma once

#include "engine/objects/asset.h"
#include "engine/ui/atlas.h"
#include "engine/ui/basic_sprite.h"

#include <string>

namespace engine {

// A widget that only holds others together: a size, an alpha, and nothing drawn. What fades a group belongs here, since
// the transparency of a widget goes down to all below it.
class Frame : public Visual {
public:
    void Fill(Geometry&) override {}
};

// Rounded boxes, rings, shadows and other shapes that need no picture: see Atlas.
class AtlasImage : public UIBasicSprite {
public:
    const std::string& shape() const { return m_Shape; }
    void SetShape(std::string i_Shape) {
        m_Shape = std::move(i_Shape);
        MarkAllChanged();
    }
    Texture* mainTexture() const override { return &Atlas::texture(); }
    Vector4 border() const override;
    float pixelSize() const override { return Shape().pixelSize; }
    void Fill(Geometry& o_Geometry) override;
    void Visit(Fields& v) override;

private:
    const ShapeSprite& Shape() const;
    std::string m_Shape = "white";
};

// A part of a picture with its border, authored once and used by many widgets.
class Sprite : public SettingsAsset {
public:
    Ref<Texture> texture;
    Vector4 rect, border, padding; // pixels; an empty rectangle means the whole texture
    Pivot pivot = Pivot::Center;
    void Visit(Fields& v) override;
};

class SpriteImage : public UIBasicSprite {
public:
    Sprite* sprite() const { return m_Sprite.get(); }
    void SetSprite(Sprite* i_Sprite) {
        m_Sprite = i_Sprite;
        MarkAllChanged();
    }
    Texture* mainTexture() const override { return m_Sprite ? m_Sprite->texture.get() : nullptr; }
    Vector4 border() const override { return m_Sprite ? m_Sprite->border : Vector4(); }
    Vector4 padding() const override { return m_Sprite ? m_Sprite->padding : Vector4(); }
    void Fill(Geometry& o_Geometry) override;
    void Visit(Fields& v) override;

private:
    Ref<Sprite> m_Sprite;
};

class TextureImage : public UIBasicSprite {
public:
    Texture* texture() const { return m_Texture.get(); }
    void SetTexture(Texture* i_Texture);
    Vector4 uv{0, 0, 1, 1}, borderPixels;
    Texture* mainTexture() const override { return m_Texture.get(); }
    Vector4 border() const override { return borderPixels; }
    void Fill(Geometry& o_Geometry) override;
    void Visit(Fields& v) override;

private:
    Ref<Texture> m_Texture;
};

} // namespace engine
