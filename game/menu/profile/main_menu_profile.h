// The player's own pages in the menu. The name in the top bar leads here.
#pragma once

#include "framework/runtime/fsm.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/menu/profile/profile_page.h"
#include "game/requests/scheduler.h"

namespace game {

class MainMenu_PlayerProfile : public ZoFsmState {
public:
    static constexpr const char *s_StateName_Main = "Main", *s_StateName_Aces = "Aces",
                                *s_StateName_Letters = "Letters", *s_StateName_News = "News",
                                *s_StateName_Talk = "Talk";
    std::string startingStateName() const override { return StateOf(m_FirstTab); }
    void SetFirstTab(ProfilePage::Tab i_Tab) { m_FirstTab = i_Tab; } // of the next visit
    void OpenTab(ProfilePage::Tab i_Tab) { PushState(StateOf(i_Tab)); }
    void ArrangeAces(int i_Place) { // beginning with this one
        m_FirstAce = i_Place;
        PushState(s_StateName_Aces);
    }
    int firstAce() const { return m_FirstAce; }

protected:
    void OnInitializeState() override;
    void OnEnterState() override;
    void OnExitState() override;

private:
    static const char* StateOf(ProfilePage::Tab i_Tab);
    ProfilePage::Tab m_FirstTab = ProfilePage::Tab::Profile;
    int m_FirstAce = 0;
};

// Shows one of the player's own pages.
class ProfileState : public ZoFsmState {
protected:
    MainMenu_PlayerProfile& feature() const { return static_cast<MainMenu_PlayerProfile&>(*ownerFsm()); }
    template <class T>
    T* Enter() { // none: the page is missing, and he is on his way home
        T* page = UIManager::GetOrLoadContentByTypeMain<T>();
        if (!page) {
            feature().Return();
            return nullptr;
        }
        m_WhileHere.To(page->onBackEvent(), [this] { feature().Return(); });
        m_WhileHere.To(page->onTabEvent(), [this](ProfilePage::Tab i_Tab) { feature().OpenTab(i_Tab); });
        return page;
    }
    Listening m_WhileHere;
};

class PlayerProfile_Main : public ProfileState {
protected:
    void OnEnterState() override;
    void OnExitState() override;

private:
    void TakePicture();
    Routine SavePicture();
    RoutineHandle m_Picture;
};

// Lets the player choose which aircraft stand on his page.
class Aces_DisplayArrangement : public ProfileState {
protected:
    void OnEnterState() override;
    void OnExitState() override;

private:
    void Confirm(const std::vector<std::string>& i_Planned);
    RequestsScheduler::Pause m_Pause;
};

} // namespace game
