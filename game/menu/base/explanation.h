// In the template of a page: its info button tells what the page is about, and so does the page itself at the first visit, where
// "once" names the preference that remembers it. What needs more than a few words has a popup of its own.
//
//   <UIContentDecorator_Explanation button="Info" title="squadrons_tab_chest" text="squadrons_chest_explanation"/>
//   <UIContentDecorator_Explanation button="Info" popup="UIContent_Leagues_ExplanationPopup" once="Leagues_InfoPopupAlreadyOpened"/>
//
// A page that can tell that its player knows all this says so before it appears:
//
//   if (auto* explanation = GetComponent<UIContentDecorator_Explanation>()) explanation->SetKnown(bHasLearned);
#pragma once

#include "framework/ui/screens/content_decorator.h"
#include "framework/ui/widgets/handles.h"
#include "game/common/namespace.h"

namespace game {

class UIContentDecorator_Explanation : public UIContentDecorator {
public:
    void SetKnown(bool i_bKnown) { m_bKnown = i_bKnown; } // then only the button tells it
    void Visit(Fields& v) override;

protected:
    void OnDidAppear() override;
    void OnWillDisappear() override { m_WhileShown.Stop(); }

private:
    bool IsFirstVisit() const;
    void Explain();
    Ref<ZoNGUIButtonHandle> m_Button;
    std::string m_Title, m_Text, m_Popup, m_Once;
    bool m_bKnown = false;
    Listening m_WhileShown;
};

} // namespace game
