// Web pages. The game has no browser of its own: a page's address is shown, and opens in the system's browser once the player
// says so. Whatever leads to an address that comes from data goes this way.
//
//   UIContent_WebView::Open("https://example.org/privacy", QLocalization::Get("settings_privacy"));
#pragma once

#include "framework/ui/screens/popups.h"
#include "framework/ui/widgets/handles.h"

namespace framework {

// The page itself, and its frame.
class NGUIWebView : public Component {
public:
    bool bIsShowing() const { return m_Root && m_Root->activeInHierarchy(); }
    void OpenUrl(const std::string& i_Url) { OpenUrl(i_Url, {}); }
    void OpenUrl(const std::string& i_Url, const std::string& i_PanelTitle); // without a title it has a plain one
    void Close();
    EventPort<const std::string&>& onOpenEvent() {
        return m_OnOpenEvent.port();
    } // another page than the one that is open
    EventPort<>& onCloseEvent() { return m_OnCloseEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void BeginVisit();
    void GoThere();
    void CopyAddress();
    Ref<SceneObject> m_Root;
    Ref<TextLabel> m_Title, m_Host, m_Address;
    Ref<TextLabel> m_Note; // what came of the buttons
    Ref<ZoNGUIButtonHandle> m_CloseButton, m_OpenButton, m_CopyButton;
    std::string m_CurrentUrl; // empty: no page is open
    int m_Visit = 0;          // a page that is opened anew is another one to whoever answers late
    bool m_bOnItsWay = false; // the browser has been asked: a second click would open a second tab
    Listening m_WhileEnabled;
    Event<const std::string&> m_OnOpenEvent;
    Event<> m_OnCloseEvent;
};

class UIContent_WebView : public UIContent_Popup {
public:
    // Shows the page over whatever is seen. False, and nothing happens, for what is no address of http or https.
    static bool Open(const std::string& i_Url, const std::string& i_PanelTitle = {});

    void OpenUrl(const std::string& i_Url) { OpenUrl(i_Url, {}); }
    void OpenUrl(const std::string& i_Url, const std::string& i_PanelTitle);

    void ContentWillAppear() override;
    bool ContentBackNavigation() override;
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void CloseOrHide();
    Ref<NGUIWebView> m_WebView;
    Listening m_WhileEnabled;
};

} // namespace framework
