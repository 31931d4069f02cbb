// A sticker on something for sale: a few words on why it is worth its price.
#pragma once

#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"

namespace game {

class UIElement_Sticker : public UIElementBase {
public:
    void SetText(const std::string& i_Text, float i_Scale = 1); // without words there is none
    void Visit(Fields& v) override;

private:
    Ref<TextLabel> m_Label;
};

} // namespace game
