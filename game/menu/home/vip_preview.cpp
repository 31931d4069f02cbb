/*
 * Shows the title, tip and picture of a home button on a card, and hides the whole card while
 * OpenButton yields none.
 */
#include "game/menu/home/vip_preview.h"

#include "engine/objects/fields.h"
#include "game/common/asset_refs.h"
#include "game/common/documents.h"
#include "game/menu/base/home_button.h"
#include "game/titledata/store/vips.h"

namespace game {

void UIElement_VipPreview::Visit(Fields& v) {
    UIElement_HomeCard::Visit(v);
    v("title", m_Title);
    v("benefits", m_Benefits);
}
void UIElement_VipPreview::Refresh() {
    const HomeButton* button = OpenButton();
    BindActive(this, button != nullptr);
    if (!button) return;
    Bind(m_Title, button->GetTitle());
    Bind(m_Benefits, button->options().tip());
    // The asset key comes from the title data, so the offer's picture can change without touching
    // the button's texts.
    const std::string& key = GamePlayFab::Get<PTD_VIPData>()->offerAssetKey;
    ShowPicture(key, DynamicSprite::Build(AssetRefUtility::GetVipPreviewRef(key)));
}

} // namespace game

template struct engine::Class<game::UIElement_VipPreview>;
