#include "game/menu/home/vip_preview.h"

#include "engine/objects/fields.h"
#include "game/common/asset_refs.h"
#include "game/common/documents.h"
#include "game/menu/base/home_button.h"
#include "game/titledata/store/vips.h"

namespace game {

static constexpr const char* c_Button = "vip";

void UIElement_VipPreview::Visit(Fields& v) {
    v("title", m_Title);
    v("benefits", m_Benefits);
    v("picture", m_Picture);
    v("button", m_Button);
}
void UIElement_VipPreview::OnEnabled() {
    m_WhileEnabled.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, [this] {
        if (const HomeButton* button = HomeButton::Find(c_Button)) m_OnSelectedEvent.Raise(*button);
    });
}
void UIElement_VipPreview::Refresh() {
    const HomeButton* button = HomeButton::Find(c_Button);
    const bool bThere = button && button->IsVisible() && button->IsOpen();
    BindActive(this, bThere);
    if (!bThere) return;
    Bind(m_Title, button->GetTitle());
    Bind(m_Benefits, button->options().tip());
    const std::string& key = GamePlayFab::Get<PTD_VIPData>()->offerAssetKey;
    if (m_Picture && std::exchange(m_AssetKey, key) != key) m_Picture->Set(AssetRefUtility::GetVipPreviewRef(key));
}

} // namespace game

template struct engine::Class<game::UIElement_VipPreview>;
