/*
 * Shows the address of a web page and hands it to the system's browser when the player asks for
 * it. The screen passes an address to the page, which checks it, fills the labels and reports
 * opening and closing through events. Closing runs the other way: the page's close event makes the
 * screen hide. A page counts as open while its current address isn't empty.
 */
#include "framework/ui/screens/web_view.h"

#include "engine/objects/fields.h"
#include "engine/text/log.h"
#include "engine/web/browser.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"

namespace framework {

// --- the page

void NGUIWebView::Visit(Fields& v) {
    v("root", m_Root);
    v("title", m_Title);
    v("host", m_Host);
    v("address", m_Address);
    v("note", m_Note);
    v("closeButton", m_CloseButton);
    v("openButton", m_OpenButton);
    v("copyButton", m_CopyButton);
}
void NGUIWebView::OnCreated() {
    if (m_Root) m_Root->SetActive(false);
}
void NGUIWebView::OnEnabled() {
    m_WhileEnabled.To(m_CloseButton, &ZoNGUIButtonHandle::onClickEvent, this, &NGUIWebView::Close);
    m_WhileEnabled.To(m_OpenButton, &ZoNGUIButtonHandle::onClickEvent, this, &NGUIWebView::GoThere);
    m_WhileEnabled.To(m_CopyButton, &ZoNGUIButtonHandle::onClickEvent, this, &NGUIWebView::CopyAddress);
}
void NGUIWebView::OnDisabled() {
    m_WhileEnabled.Stop();
    // Disabling ends an open page as well, so listeners of the close event hear of it and the next
    // opening counts as new.
    if (!m_CurrentUrl.empty()) Close();
}

static void Write(const Ref<TextLabel>& i_Label, const std::string& i_Text) {
    if (i_Label) i_Label->SetText(i_Text);
}
void NGUIWebView::OpenUrl(const std::string& i_Url, const std::string& i_PanelTitle) {
    const WebAddress address = FindWebAddress(i_Url);
    if (!address) {
        Log::Warning("'{}' is no web address", i_Url);
        return Close();
    }
    Write(m_Title, i_PanelTitle.empty() ? QLocalization::Get("web_page_title") : i_PanelTitle);
    Write(m_Host, address.host);
    Write(m_Address, address.text);
    Write(m_Note, "");
    // The address is compared in the form the check returned, not as it was passed in. Opening the
    // same page again rewrites the title and clears the note, but raises no event and leaves a
    // pending browser request valid.
    const bool bNew = std::exchange(m_CurrentUrl, address.text) != address.text;
    if (m_Root) m_Root->SetActive(true);
    if (!bNew) return;
    BeginVisit();
    // Listeners get a copy, because one of them may close the page or open another, which changes
    // the member during the call.
    m_OnOpenEvent.Raise(std::string(m_CurrentUrl));
}
void NGUIWebView::BeginVisit() {
    ++m_Visit;
    m_bOnItsWay = false;
}
void NGUIWebView::Close() {
    // The address is emptied before anything else, so a second Close from within the event, or
    // from OnDisabled as the screen hides, ends here and the event is raised once.
    if (std::exchange(m_CurrentUrl, {}).empty()) return;
    BeginVisit();
    if (m_Root) m_Root->SetActive(false);
    m_OnCloseEvent.Raise();
}

void NGUIWebView::GoThere() {
    if (std::exchange(m_bOnItsWay, true)) return;
    Write(m_Note, QLocalization::Get("web_page_opening"));
    // The answer may come after the page is gone or shows something else. If visit 3 asked and the
    // page was closed since, the count is 4 and the answer is ignored.
    OpenInBrowser(FindWebAddress(m_CurrentUrl), [self = Ref<NGUIWebView>(this), visit = m_Visit](bool bOpened) {
        if (!self || self->m_Visit != visit) return;
        self->m_bOnItsWay = false;
        if (bOpened)
            self->Close();
        else
            Write(self->m_Note, QLocalization::Get("web_page_failed"));
    });
}
void NGUIWebView::CopyAddress() {
    CopyText(m_CurrentUrl);
    Write(m_Note, QLocalization::Get("web_page_copied"));
}

// --- its screen

void UIContent_WebView::Visit(Fields& v) {
    UIContent_Popup::Visit(v);
    v("webView", m_WebView);
}
bool UIContent_WebView::Open(const std::string& i_Url, const std::string& i_PanelTitle) {
    // The address is checked before the screen is fetched, so a bad one loads nothing.
    auto* screen = FindWebAddress(i_Url) ? UIManager::GetOrLoadContentByTypeMain<UIContent_WebView>() : nullptr;
    if (!screen) return false;
    // Show comes first: the page only counts as showing when its whole hierarchy is active, and
    // OpenUrl hides the screen again if it isn't.
    screen->Show();
    screen->OpenUrl(i_Url, i_PanelTitle);
    return true;
}
void UIContent_WebView::OpenUrl(const std::string& i_Url, const std::string& i_PanelTitle) {
    if (m_WebView) m_WebView->OpenUrl(i_Url, i_PanelTitle);
    // A refused address on a page that wasn't open raises no close event, so the screen has to
    // hide itself here.
    if (!m_WebView || !m_WebView->bIsShowing()) Hide();
}
void UIContent_WebView::OnEnabled() {
    UIContent_Popup::OnEnabled();
    if (m_WebView) m_WhileEnabled.To(m_WebView->onCloseEvent(), [this] { Hide(); });
}
void UIContent_WebView::OnDisabled() {
    m_WhileEnabled.Stop();
    UIContent_Popup::OnDisabled();
}
void UIContent_WebView::ContentWillAppear() {
    UIContent_Popup::ContentWillAppear();
    SetBackgroundClickable(true, [this] { CloseOrHide(); });
}
bool UIContent_WebView::ContentBackNavigation() {
    CloseOrHide();
    return true;
}
void UIContent_WebView::CloseOrHide() {
    if (m_WebView && m_WebView->bIsShowing())
        m_WebView->Close(); // which hides this
    else
        Hide();
}

} // namespace framework

template struct engine::Class<framework::NGUIWebView>;
template struct engine::Class<framework::UIContent_WebView>;
