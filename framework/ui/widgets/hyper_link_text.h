// Makes the web addresses in a text clickable, with a touch area on the label's object. Where a click on one leads is up to
// who listens; OpensLinks beside it shows the page that asks before the browser opens, which is what most texts want:
//
//   <object name="Text"><TextLabel .../><TouchArea/><HyperLinkText color="$premium"/><OpensLinks/></object>
#pragma once

#include "engine/ui/label.h"
#include "engine/ui/pointer.h"
#include "framework/core/namespace.h"

namespace framework {

class HyperLinkText : public Component, public PointerHandler {
public:
    EventPort<const std::string&>& onHyperLinkSelectedEvent() { return m_OnHyperLinkSelectedEvent.port(); }
    void OnClick() override;
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;

private:
    Ref<TextLabel> m_TextComponent;
    Color m_Color;
    Event<const std::string&> m_OnHyperLinkSelectedEvent;
};

class OpensLinks : public Component {
protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    Listening m_WhileEnabled;
};

} // namespace framework
