// The picture of a piece of news. It covers its place whatever its own shape is, and what stands beside it gives way only once it is
// there: a picture that cannot be had leaves no gap.
#pragma once

#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"

namespace game {

class UIElement_PostPicture : public UIElementBase {
public:
    void Show(const std::string& i_Url); // an empty address shows no picture
    void Visit(Fields& v) override;

private:
    void Present(Texture* i_Texture);
    void Place(bool i_bThere);
    Ref<TextureImage> m_Image;
    std::vector<Ref<Visual>> m_Beside;
    int32_t m_FromLeft = 0, m_FromTop = 0; // how far they give way
    Ref<TextLabel> m_Text;                 // one that needs the whole room has no picture beside it
    std::string m_Url;
    bool m_bThere = false;
};

} // namespace game
