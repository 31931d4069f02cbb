// The page managers tick the pages of a match, know which of them belong together, and make them.
#pragma once

#include "engine/objects/scene_object.h"
#include "framework/runtime/singleton.h"
#include "framework/ui/screens/page.h"

#include <array>
#include <initializer_list>

namespace framework {

class ZoNGUIPageManager : public ZoSingleton<ZoNGUIPageManager> {
public:
    static ZoNGUIPageManager* Ready(); // initialised if it was not; none once it has gone

    void Initialize();
    bool bInitialized() const { return m_bInitialized; }
    int uiPageCount() const { return m_bInitialized ? int(m_UIPages.size()) : 0; }
    void RegisterUIPage(ZoNGUIPage* i_Page);
    bool UnregisterUIPage(ZoNGUIPage* i_Page);
    void NotifyUIPageCreation(ZoNGUIPage* i_Page);

    static constexpr Main<&ZoNGUIPageManager::Initialize> InitializeMain{};
    static constexpr Main<&ZoNGUIPageManager::uiPageCount> uiPageCountMain{};

private:
    template <class F>
    void Pass(F i_Each);
    void OnPages();
    void OnPagesLate();
    bool m_bInitialized = false, m_bInPass = false;
    std::vector<Ref<ZoNGUIPage>> m_UIPages, m_NewUIPages;
};

enum class UIGroup : int32_t { Group0, Group1, Group2, Group3, Group4, Group5, Group6, Group7, GroupsCount };

// Eight groups of pages, each showing what it was last told. The mode of a match owns one.
class ZoNGUIPageGroupManager {
public:
    using Pages = std::vector<ZoNGUIPage*>;
    void Initialize() {}
    void SwitchPages(UIGroup i_Group, const Pages& i_Pages, bool i_bImmediate);
    void SwitchPages(UIGroup i_Group, ZoNGUIPage* i_Page, bool i_bImmediate) {
        SwitchPages(i_Group, Pages{i_Page}, i_bImmediate);
    }
    void SwitchPages(UIGroup i_Group, ZoNGUIPage* i_First, ZoNGUIPage* i_Second, bool i_bImmediate) {
        SwitchPages(i_Group, Pages{i_First, i_Second}, i_bImmediate);
    }
    void ClearGroup(UIGroup i_Group, bool i_bImmediate);
    void ClearAll(bool i_bImmediate);
    const std::vector<Ref<ZoNGUIPage>>& openedPages(UIGroup i_Group) const { return m_OpenedPages[size_t(i_Group)]; }

private:
    std::array<std::vector<Ref<ZoNGUIPage>>, size_t(UIGroup::GroupsCount)> m_OpenedPages;
};

struct ZoNGUIFunctionLibrary {
    static bool IsOpen(const ZoNGUIPage* p) { return p && p->isOpen(); }
    static bool IsClose(const ZoNGUIPage* p) { return p && !p->isOpen(); }
    // These act on a page at rest only; its own Open and Close turn one around on its way.
    static void OpenPage(ZoNGUIPage* p, ZoNGUIPage::Callback i_OnCompleted = {}) {
        if (IsClose(p)) p->Open(std::move(i_OnCompleted));
    }
    static void OpenPageImmediate(ZoNGUIPage* p) {
        if (IsClose(p)) p->OpenImmediate();
    }
    static void ClosePage(ZoNGUIPage* p, ZoNGUIPage::Callback i_OnCompleted = {}) {
        if (IsOpen(p)) p->Close(std::move(i_OnCompleted));
    }
    static void ClosePageImmediate(ZoNGUIPage* p) {
        if (IsOpen(p)) p->CloseImmediate();
    }
    static bool DestroyPage(ZoNGUIPage* p);
    template <class T>
    static T* InstantiatePage(const T* i_Template) { // closed and hidden when it returns
        if (!i_Template) return nullptr;
        T* page = Instantiate(i_Template->object())->template GetComponent<T>();
        if (page) page->PostCreated();
        return page;
    }
    static Visual* GetOrAddUIWidget(SceneObject* i_Object, bool* o_Added = nullptr);
    static Visual* GetOrAddUIWidget(Transform* i_Transform, bool* o_Added = nullptr) {
        return GetOrAddUIWidget(i_Transform ? &i_Transform->object() : nullptr, o_Added);
    }
};

} // namespace framework
