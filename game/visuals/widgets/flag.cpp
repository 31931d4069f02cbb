#include "game/visuals/widgets/flag.h"

#include "engine/objects/fields.h"
#include "framework/runtime/asset_bundles.h"
#include "framework/ui/ui_element.h"
#include "game/common/asset_refs.h"

namespace game {

void UIElement_Flag::Visit(Fields& v) {
    v("flag", m_Flag);
}
void UIElement_Flag::Set(const std::string& i_CountryCode) {
    Ref<Sprite> flag = AssetUtility::GetAsset<Sprite>(AssetRefUtility::GetFlagRef(i_CountryCode));
    if (!flag) flag = AssetUtility::GetAsset<Sprite>(AssetRefUtility::GetFlagRef());
    UIBinder::Bind(m_Flag, flag.get());
}
void UIElement_Flag::Clear() {
    UIBinder::Bind(m_Flag, static_cast<Sprite*>(nullptr));
}

} // namespace game

template struct engine::Class<game::UIElement_Flag>;
