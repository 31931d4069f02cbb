// Labels that write themselves: a number that counts to its new value, and the version of the game.
//
//   m_Silver->Set(balance, 0.8f);
#pragma once

#include "engine/ui/label.h"
#include "game/common/namespace.h"

namespace game {

class AnimatedNumberLabel : public Component {
public:
    enum class SetBehavior : int32_t { StartFromCurrent, StartFromTarget }; // the second finishes the last count first
    void Set(int32_t i_Value, float i_Time = 0, SetBehavior i_Behavior = SetBehavior::StartFromCurrent);
    int32_t shownValue() const { return m_CurrValue; }
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    void UpdateLabel();
    Ref<TextLabel> m_TargetLabel; // none: the one on the same object
    bool m_bPrettyFormat = false; // "12.34K"
    std::string m_StringFormat;   // "{0} kg"
    int32_t m_CurrValue = 0, m_InitialValue = 0, m_TargetValue = 0;
    float m_ElapsedTime = 0, m_AnimationTime = 0;
};

// Shows the version, which players read out when they report an error.
class DynamicBuildCodeNGUILabel : public Component {
protected:
    void OnEnabled() override;
};

} // namespace game
