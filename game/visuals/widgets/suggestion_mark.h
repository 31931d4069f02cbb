// Points at the button on which it sits as long as that is the next step of a beginner. The template names the step and the side:
//
//   <SuggestionMark step="upgrade_item" side="Left"/>
//   <SuggestionMark step="upgrade_item|buy_item" meant="false"/>     one of many rows: their owner says which one is meant
//   <SuggestionMark meant="false"/>                                  no step: whenever its owner means it
//
// It stays until the step is done, however often the player has gone there and left again.
#pragma once

#include "game/app/click_hint.h"

namespace game {

class SuggestionMark : public Component {
public:
    static void Mean(const SceneObject& i_Row, bool i_bMeant); // nothing for a row without a mark
    void SetStep(const std::string& i_Step);
    void Visit(Fields& v) override;

protected:
    void OnDisabled() override;
    void OnUpdate() override;

private:
    bool IsWanted() const;
    std::string m_Steps; // parted by "|"
    HintPosition m_Side = HintPosition::None;
    bool m_bMeant = true, m_bShown = false;
};

} // namespace game
