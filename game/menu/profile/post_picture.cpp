/*
 * Loads a picture by its address and crops it to the shape of its place. Show empties the place at
 * once, Present fills it when the texture comes, and Place moves the neighbours aside or back.
 */
#include "game/menu/profile/post_picture.h"

#include "engine/objects/fields.h"
#include "engine/render/texture.h"
#include "framework/runtime/url_dispatcher.h"

namespace game {

void UIElement_PostPicture::Visit(Fields& v) {
    v("image", m_Image);
    v("beside", m_Beside);
    v("fromLeft", m_FromLeft);
    v("fromTop", m_FromTop);
    v("text", m_Text);
}
void UIElement_PostPicture::Show(const std::string& i_Url) {
    // Set even when empty, so a late answer for the former address no longer matches.
    m_Url = i_Url;
    Place(false);
    if (i_Url.empty()) return;
    Ref<UIElement_PostPicture> self = this; // it may be gone, or show something else, when the picture comes
    framework::ZoURLDispatcher::TextureCallMain(
        i_Url,
        [self, i_Url](const Ref<Texture>& i_Texture) {
            if (self && self->m_Url == i_Url) self->Present(i_Texture.get());
        },
        nullptr, "news");
}
void UIElement_PostPicture::Present(Texture* i_Texture) {
    if (!i_Texture || !m_Image) return;
    Place(true);
    constexpr float c_Whole = 0.95f; // letters have whole pixels, so a little is always lost
    // Measured after Place(true), when the text has its narrower room; if it had to shrink below
    // 0.95, the picture yields.
    if (m_Text && m_Text->shrunk() < c_Whole) return Place(false);
    m_Image->UpdateAnchors(); // it may never have been seen before, and has no size yet
    const Vector2 place = m_Image->size();
    const float wide = place.x * float(i_Texture->height()), high = place.y * float(i_Texture->width());
    if (wide <= 0 || high <= 0) return;
    // A place of 200x100 and a texture of 400x400 give 80000 and 40000, so x is 0.5 and y 0.25:
    // full width, middle half of the height.
    const float x = std::min(wide / high, 1.f) / 2, y = std::min(high / wide, 1.f) / 2;
    m_Image->uv = {0.5f - x, 0.5f - y, 0.5f + x, 0.5f + y};
    m_Image->SetTexture(i_Texture);
}
void UIElement_PostPicture::Place(bool i_bThere) {
    BindActive(m_Image, i_bThere);
    // Offsets are added, so a repeated call must not shift them again.
    if (std::exchange(m_bThere, i_bThere) == i_bThere) return;
    const int sign = i_bThere ? 1 : -1;
    for (const auto& widget : m_Beside) {
        if (!widget) continue;
        widget->leftAnchor.absolute += sign * m_FromLeft;
        widget->topAnchor.absolute -= sign * m_FromTop;
        widget->UpdateAnchors();
    }
}

} // namespace game

template struct engine::Class<game::UIElement_PostPicture>;
