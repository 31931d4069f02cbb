// This setting decides when the screen may go dark because nobody touches mouse and keys. Who flies with a stick does not;
// who has left the game open in the hangar wants it dark. A scene says so as it begins, and that holds until another one
// does:
//
//   <SetScreenTimeout mode="Never"/>                    it stays on
//   <SetScreenTimeout mode="System"/>                   as on the desktop, which knows nothing of gamepads
//   <SetScreenTimeout mode="Custom" seconds="300"/>     it stays on for so long after the last touch of anything, gamepads too
#pragma once

#include "engine/objects/component.h"
#include "engine/text/enum.h"

namespace engine {

enum class ScreenTimeout : int32_t { Never, System, Custom };
ENUM_NAMES(ScreenTimeout)

class SetScreenTimeout : public Component {
public:
    void Visit(Fields& v) override;

protected:
    void OnStart() override;
    void OnUpdate() override;

private:
    void KeepOn(bool i_bOn);
    ScreenTimeout m_Mode = ScreenTimeout::System;
    int32_t m_CustomValue = 60; // s
    bool m_bKeptOn = false;
};

} // namespace engine
