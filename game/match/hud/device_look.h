// These three small helpers stand in templates, so that no page has to know which device the player holds, or what is
// news:
//
//   <object name="Boost">
//     <DeviceLook/>                                  sets the object's UISwitch to "finger", "keys" or "pad"
//     <StepsBack><watches><w value="Ring"/><w value="Value"/></watches></StepsBack>
//     <object name="Key"><TextLabel/><KeyName action="Gameplay/WEP"/></object>
//   </object>
#pragma once

#include "engine/input/input.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"

namespace game {

class DeviceLook : public Component {
protected:
    void OnEnabled() override { OnUpdate(); }
    void OnUpdate() override;
};

// Fades its object while nothing of what it watches has changed for some time; a change brings it back at once. Below a
// limit of a watched bar it stays. On a chip only the plate has one: its sign and key must be read over snow, too.
class StepsBack : public Component {
public:
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnUpdate() override;

private:
    size_t Look() const; // changes with what is seen
    bool IsUrgent() const;
    std::vector<Ref<Visual>> m_Watches;
    Ref<Gauge> m_Bar;
    float m_Limit = 0.4f, m_After = 4, m_Alpha = 0.75f, m_FadeTime = 0.5f; // s
    size_t m_Seen = 0;
    float m_Quiet = 0;
};

// Writes what does an action on the device that is used: "E" for keys, "Y" for a gamepad, nothing for fingers. With the key of
// a text it writes that with the name in it: "Hold {0} to fire", and for fingers the text of the key with "_finger".
class KeyName : public Component {
public:
    static std::string Of(std::string_view i_Action, int i_MouseButton, InputDevice i_Device);
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnUpdate() override;

private:
    std::string m_Action, m_Text;
    int32_t m_Mouse = -1; // the button of the mouse that does it, when it is the handier one
    InputDevice m_Shown = InputDevice::Finger;
};

} // namespace game
