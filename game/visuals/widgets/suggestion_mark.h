// Points at the button on which it sits as long as that is the next step of a beginner. The template names the step and the side:
//
//   <SuggestionMark step="upgrade_item" side="Left"/>
//   <SuggestionMark step="upgrade_item|buy_item" meant="false"/>     one of many rows: their owner says which one is meant
//   <SuggestionMark meant="false"/>                                  no step: whenever its owner means it
//
// It comes once for each visit to the page, and never again after the player has followed it there.
#pragma once

#include "engine/ui/pointer.h"
#include "game/app/click_hint.h"

namespace game {

class SuggestionMark : public Component, public PointerHandler {
public:
    // Nothing for a row without a mark. Where one row wants two clicks at different times, the second has a name of its own.
    static void Mean(const SceneObject& i_Row, bool i_bMeant, std::string_view i_Click = "");
    void SetStep(const std::string& i_Step);
    void OnPress(bool i_bDown) override;
    void OnDragStart() override { m_Pressed.clear(); }
    void OnClick() override { Follow(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnUpdate() override;

private:
    std::string Remembered() const;
    bool IsWanted() const;
    void Show(bool i_bShown);
    void Follow();
    std::string m_Steps; // parted by "|"
    std::string m_Click;
    HintPosition m_Side = HintPosition::None;
    bool m_bMeant = true, m_bShown = false;
    bool m_bOver = false;  // for this visit
    std::string m_Pressed; // as it will be remembered, if this becomes a click
    uint64_t m_SeenVersion = 0;
};

} // namespace game
