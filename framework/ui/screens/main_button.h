// The return key presses the loud button of a page: whoever keeps his hands on the keyboard goes on as with a click. It has
// to be in reach of the mouse, and the only one: where several lie in view, nobody knows which is meant.
#pragma once

#include "engine/objects/component.h"
#include "framework/core/namespace.h"

namespace framework {

class MainButton : public Component {
public:
    bool IsMain() const { return m_bMain; }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnUpdate() override;

private:
    bool IsInReach() const;
    void Click();
    bool m_bMain = true; // quieter buttons are made of it, too
};

} // namespace framework
