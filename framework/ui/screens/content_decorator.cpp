/*
 * Finds the screen component on the same object at creation and passes its four appear and
 * disappear events to virtual hooks; without a screen nothing is subscribed and the hooks are not
 * called.
 */
#include "framework/ui/screens/content_decorator.h"

#include "engine/objects/scene_object.h"

namespace framework {

void UIContentDecorator::OnCreated() {
    m_Content = GetComponent<UIContent>();
    if (!m_Content) return;
    m_Content->onWillAppearEvent().Subscribe(this, [this] { OnWillAppear(); });
    m_Content->onDidAppearEvent().Subscribe(this, [this] { OnDidAppear(); });
    m_Content->onWillDisappearEvent().Subscribe(this, [this] { OnWillDisappear(); });
    m_Content->onDidDisappearEvent().Subscribe(this, [this] { OnDidDisappear(); });
}
std::string UIContentDecorator::ContentName() const {
    return m_Content ? m_Content->name() : name();
}

} // namespace framework
