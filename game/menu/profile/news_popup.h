// News that open by themselves: what they are about, with their picture, and a way to the whole text.
#pragma once

#include "framework/ui/screens/popups.h"
#include "game/common/namespace.h"
#include "game/titledata/profile/news.h"

namespace game {

class UIElement_PostPicture;

class UIContent_Popup_News : public UIContent_Popup_Message {
public:
    enum class Answer { None, Read, Later };
    static void Ask(const PTD_NewsEntry& i_News, std::function<void(Answer)> i_OnAnswer);
    void Visit(Fields& v) override;

private:
    Ref<UIElement_PostPicture> m_Picture;
};

} // namespace game
