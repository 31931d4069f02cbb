// A panel inside a page: shown and hidden at once, without the manager of screens. It begins closed, and closes whenever it is
// disabled. Its close button only asks: the page decides.
//
//   <object name="Details"><UIContent_Details root="Body" closeButton="Body/Close"/> ...    a class derived from ZoNGUISubPanel
//
//   ZoNGUISubPanel::OpenMain(m_Details.get());
//   m_WhileShown.To(m_Details, &ZoNGUISubPanel::onCloseSelectedEvent, [this] { ZoNGUISubPanel::CloseMain(m_Details.get()); });
#pragma once

#include "framework/ui/widgets/handles.h"

namespace framework {

class ZoNGUISubPanel : public Component {
public:
    void Open();
    void Close();
    bool isOpened() const { return m_IsOpen; }
    bool isClosed() const { return !m_IsOpen; }
    // For panels that a template may leave out.
    static void OpenMain(ZoNGUISubPanel* i_Panel);
    static void CloseMain(ZoNGUISubPanel* i_Panel);
    static void ToggleMain(ZoNGUISubPanel* i_Panel);

    EventPort<>& onCloseSelectedEvent() { return m_OnCloseSelectedEvent.port(); }
    void Visit(Fields& v) override;

protected:
    virtual void OnOpen() {}
    virtual void OnStep() {} // in each frame while it is open
    virtual void OnClose() {}
    void RaiseCloseSelectedEvent() { m_OnCloseSelectedEvent.Raise(); }

    // Panels that override these call the base: first when they are enabled, last when they are disabled.
    void OnCreated() override;
    void OnEnabled() override;
    void OnUpdate() override;
    void OnDisabled() override;

private:
    void Show(bool i_bOpen);
    Ref<SceneObject> m_Root;
    Ref<ZoNGUIButtonHandle> m_CloseButton;
    bool m_IsOpen = false;
    Listening m_WhileEnabled;
    Event<> m_OnCloseSelectedEvent;
};

} // namespace framework
