// The plain pages of a match: which aircraft to take, how the fight stands, what has just happened, and the menu.
#pragma once

#include "engine/ui/label.h"
#include "framework/ui/handles.h"
#include "framework/ui/ui_element.h"
#include "game/match/rules/match_page.h"

namespace game {

class UIPage_InGameHangar : public MatchPage, protected UIBinder { // one button for each aircraft that is left
public:
    void Visit(Fields& v) override;

protected:
    void OnOpen() override;
    void OnTick() override;

private:
    void OnClicked(ZoNGUIButtonHandle& i_Button);
    Ref<SceneObject> m_Slot; // the template of a button
    Ref<TextLabel> m_Title;
    std::vector<Ref<SceneObject>> m_Slots;
};

class UIPage_MatchNotes : public MatchPage, protected UIBinder { // two lines that say what matters now
public:
    void Visit(Fields& v) override;

protected:
    void OnOpen() override { OnTick(); }
    void OnTick() override;

private:
    void LaunchArmaments() const;
    Ref<TextLabel> m_Title, m_Text;
};

class UIPage_InGameMenu : public MatchPage { // fly on, or leave
public:
    void Visit(Fields& v) override;

protected:
    void OnOpen() override;
    void OnTick() override;
    void OnClose() override;

private:
    void OnResume();
    void OnLeave();
    Ref<ZoNGUIButtonHandle> m_Resume, m_Leave;
};

} // namespace game
