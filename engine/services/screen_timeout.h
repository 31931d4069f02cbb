// This setting decides whether the screen may go dark because nobody touches mouse and keys. Who flies with a stick
// does not; who has left the game open in the hangar wants it dark. A scene says so as it begins, and that holds until
// another one does:
//
//   <SetScreenTimeout mode="Never"/>
#pragma once

#include "engine/objects/component.h"
#include "engine/text/enum.h"

namespace engine {

enum class ScreenTimeout : int32_t { Never, System };
ENUM_NAMES(ScreenTimeout)

class SetScreenTimeout : public Component {
public:
    void Visit(Fields& v) override;

protected:
    void OnStart() override;

private:
    ScreenTimeout m_Mode = ScreenTimeout::System;
};

} // namespace engine
