// A new rank: its medal, large, for a few seconds. A tap cuts that short.
#pragma once

#include "engine/ui/sparks.h"
#include "framework/ui/screens/ui_content.h"
#include "framework/ui/widgets/handles.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"

namespace game {

class UIContent_RankUpCelebration : public UIContent {
public:
    static Routine Celebrate(std::string i_RankId); // ends when it has gone
    static void Dismiss();

    void ContentDidAppear() override;
    void ContentDidDisappear() override;
    bool ContentBackNavigation() override;
    void Visit(Fields& v) override;

private:
    void Show(const std::string& i_RankId);
    Ref<ZoNGUIButtonHandle> m_Button; // the whole screen
    Ref<TextLabel> m_RankLabel;
    Ref<UISwitchController> m_Medal;
    Ref<Sparks> m_Sparks;
    bool m_bOpen = false;
};

} // namespace game
