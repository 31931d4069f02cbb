// In the template of a page: its info button tells what the page is about, and so does the page itself at the first visit, where
// "once" names the preference that remembers it.
//
//   <UIContentDecorator_Explanation button="Info" title="squadrons_tab_chest" text="squadrons_chest_explanation"/>
#include "engine/objects/fields.h"
#include "framework/ui/screens/content_decorator.h"
#include "framework/ui/widgets/handles.h"
#include "game/app/common_popups.h"
#include "game/player/account_preferences.h"

namespace game {

class UIContentDecorator_Explanation : public UIContentDecorator {
public:
    void Visit(Fields& v) override {
        v("button", m_Button);
        v("title", m_Title);
        v("text", m_Text);
        v("once", m_Once);
    }

protected:
    void OnDidAppear() override {
        m_WhileShown.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, [this] { Explain(); });
        if (!m_Once.empty() && AccountPreferences::GetInt(m_Once) < 1) Explain();
    }
    void OnWillDisappear() override { m_WhileShown.Stop(); }

private:
    void Explain() {
        if (!m_Once.empty()) AccountPreferences::SetInt(m_Once, 1);
        CommonPopups::ShowInformationPopupKeysProceed(m_Title, m_Text, {});
    }
    Ref<ZoNGUIButtonHandle> m_Button;
    std::string m_Title, m_Text, m_Once;
    Listening m_WhileShown;
};

} // namespace game

template struct engine::Class<game::UIContentDecorator_Explanation>;
