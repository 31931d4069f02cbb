/*
 * Ticks the enabled pages twice a frame, keeps groups of pages that are shown together, and makes
 * or destroys pages. Pages enter and leave the manager's list by themselves, and both passes run
 * over it by index, so the list must keep its places until a pass has ended. The late pass also
 * finishes pages newly created. The groups only ask pages to open or close; how far a page has
 * come is the page's own matter.
 */
#include "framework/ui/screens/page_manager.h"

#include "engine/objects/loop.h"
#include "engine/ui/image.h"

#include <algorithm>

namespace framework {

ZoNGUIPageManager* ZoNGUIPageManager::Ready() {
    ZoNGUIPageManager* manager = instance();
    if (manager) manager->Initialize();
    return manager;
}
void ZoNGUIPageManager::Initialize() {
    // A second call must not hook the two passes into the loop again, or pages would tick twice.
    if (std::exchange(m_bInitialized, true)) return;
    Loop::On(FrameSlot::Pages, this, &ZoNGUIPageManager::OnPages);
    Loop::On(FrameSlot::PagesLate, this, &ZoNGUIPageManager::OnPagesLate);
}

void ZoNGUIPageManager::RegisterUIPage(ZoNGUIPage* i_Page) {
    if (m_bInitialized && i_Page) m_UIPages.push_back(i_Page);
}
bool ZoNGUIPageManager::UnregisterUIPage(ZoNGUIPage* i_Page) {
    auto it = m_bInitialized && i_Page ? std::find(m_UIPages.begin(), m_UIPages.end(), i_Page) : m_UIPages.end();
    if (it == m_UIPages.end()) return false;
    // Erasing would move the rest: if the page at place 0 of three left during its tick, the one
    // from place 1 would be skipped and the last step would read past the end.
    if (m_bInPass)
        *it = nullptr; // the pass still counts by places
    else
        m_UIPages.erase(it);
    return true;
}
void ZoNGUIPageManager::NotifyUIPageCreation(ZoNGUIPage* i_Page) {
    if (m_bInitialized && i_Page) m_NewUIPages.push_back(i_Page);
}

// Pages that come meanwhile wait for the next pass. A page's error costs that page one tick.
template <class F>
void ZoNGUIPageManager::Pass(F i_Each) {
    m_bInPass = true;
    // An index survives a page that registers during the pass, where push_back may move the
    // storage and leave an iterator dangling.
    for (size_t i = 0, count = m_UIPages.size(); i < count; ++i)
        if (ZoNGUIPage* page = m_UIPages[i].get()) try {
                i_Each(*page);
            } catch (const std::exception& error) {
                Log::Exception(error, "a page");
            }
    m_bInPass = false;
    std::erase_if(m_UIPages, [](const auto& page) { return !page; });
}
void ZoNGUIPageManager::OnPages() {
    Pass([](ZoNGUIPage& page) { page.Tick(); });
}
void ZoNGUIPageManager::OnPagesLate() {
    Pass([](ZoNGUIPage& page) { page.LateTick(); });
    if (m_NewUIPages.empty()) return;
    // The list is taken out first, so pages created during this loop go to a fresh one and are
    // finished in the next late pass.
    for (const auto& page : std::exchange(m_NewUIPages, {}))
        if (page) page->PostCreated();
}

// --- groups ---

void ZoNGUIPageGroupManager::SwitchPages(UIGroup i_Group, const Pages& i_Pages, bool i_bImmediate) {
    // Turns away GroupsCount itself, and negative values too, which become huge as size_t.
    if (size_t(i_Group) >= m_OpenedPages.size()) return;
    auto& opened = m_OpenedPages[size_t(i_Group)];
    auto isWanted = [&](const Ref<ZoNGUIPage>& page) {
        return std::find(i_Pages.begin(), i_Pages.end(), page.get()) != i_Pages.end();
    };
    // Runs over a copy, since a page without an animation closes within the call and its listeners
    // may switch this very group.
    for (const auto& page : std::vector(opened))
        if (page && !isWanted(page)) i_bImmediate ? page->CloseImmediate() : page->Close();
    std::erase_if(opened, [&](const auto& page) { return !page || !isWanted(page); });
    for (ZoNGUIPage* page : i_Pages) {
        if (!page) continue;
        i_bImmediate ? page->OpenImmediate() : page->Open(); // nothing new to one that is open or on its way there
        // Keeps a page listed once, though it stays wanted over several switches or is named twice
        // in one.
        if (std::find(opened.begin(), opened.end(), page) == opened.end()) opened.push_back(page);
    }
}
void ZoNGUIPageGroupManager::ClearGroup(UIGroup i_Group, bool i_bImmediate) {
    if (size_t(i_Group) >= m_OpenedPages.size()) return;
    for (const auto& page : std::exchange(m_OpenedPages[size_t(i_Group)], {}))
        if (page) i_bImmediate ? page->CloseImmediate() : page->Close();
}
void ZoNGUIPageGroupManager::ClearAll(bool i_bImmediate) {
    for (int group = 0; group < int(UIGroup::GroupsCount); ++group) ClearGroup(UIGroup(group), i_bImmediate);
}

// --- making them ---

bool ZoNGUIFunctionLibrary::DestroyPage(ZoNGUIPage* p) {
    if (p) Destroy(&p->object());
    return p != nullptr;
}
Visual* ZoNGUIFunctionLibrary::GetOrAddUIWidget(SceneObject* i_Object, bool* o_Added) {
    Visual* found = i_Object ? i_Object->GetComponent<Visual>() : nullptr;
    // Reports true only when a frame is about to be added, so neither for a null object nor for
    // one that has a visual.
    if (o_Added) *o_Added = i_Object && !found;
    return found || !i_Object ? found : i_Object->AddComponent<Frame>();
}

} // namespace framework

template struct engine::Class<framework::ZoNGUIPageManager>;
