// Work that goes along with a screen's coming and going, without its code: a component beside the screen in its template.
#pragma once

#include "framework/ui/screens/ui_content.h"

namespace framework {

class UIContentDecorator : public Component {
protected:
    void OnCreated() override;
    UIContent* content() const { return m_Content.get(); }
    std::string ContentName() const; // its object's, without a screen
    virtual void OnWillAppear() {}
    virtual void OnDidAppear() {}
    virtual void OnWillDisappear() {}
    virtual void OnDidDisappear() {}

private:
    Ref<UIContent> m_Content;
};

} // namespace framework
