// All kinds of unit side by side, whole in front and wrecked behind: a place to look at them.
#pragma once

#include "engine/objects/component.h"
#include "game/common/namespace.h"

namespace game {

class UnitParade : public Component {
public:
    void Visit(Fields& v) override;

protected:
    void OnStart() override;

private:
    Routine Run();
    float m_Gap = 12; // between two of them
};

} // namespace game
