// Letters and news are read alike: a list at the left, and at the right the card of the one that was picked.
#pragma once

#include "engine/ui/scroll.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/menu/base/purchase.h"
#include "game/menu/profile/profile_page.h"
#include "game/records/reward.h"

namespace framework {
class UIShaderParameterController;
}

namespace game {

class UIElement_PostPicture;
class UIElement_Rewards;

struct PostItem {
    std::string id, title, text;
    std::string preview;    // empty: the text's beginning
    std::string pictureUrl; // empty: it has none
    DateTime date;
    bool bNew = false;
    std::vector<Reward> rewards;
    bool bClaimed = false;
};

class UIElement_PostRow : public UIElementBase {
public:
    void SetData(const PostItem& i_Item, bool i_bSelected);
    void Visit(Fields& v) override;

private:
    Ref<TextLabel> m_Title, m_Preview, m_Age;
    Ref<SceneObject> m_NewMark, m_RewardMark;
    Ref<UIElement_PostPicture> m_Picture;
    Ref<UISwitchController> m_Switch; // layer "default": "default", "highlighted"
};

class PostPage : public ProfilePage {
public:
    void BeginWith(const std::string& i_Id) { m_BeginWith = i_Id; } // the next visit, in place of the newest
    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void Visit(Fields& v) override;

protected:
    PostPage() = default;
    virtual std::vector<PostItem> GetItems() const = 0; // the newest first
    virtual void OnRead(const std::string&) {}          // one was opened
    virtual void OnClaim(const std::string&) {}
    void Refresh() override;

private:
    void Select(int i_Index);
    int IndexOfSelected() const;
    void ShowCard(const PostItem& i_Item);
    Ref<UISwitchController> m_Layout; // layer "layout": "default", "empty"
    Ref<ListView> m_List;
    Ref<TextLabel> m_Title, m_Age, m_Text;
    int m_RoomOfRewards = 0; // below the text
    Ref<UIElement_PostPicture> m_Picture;
    Ref<UIElement_Rewards> m_Rewards;
    Ref<UIShaderParameterController> m_RewardsLook; // grey once they were taken
    Ref<SceneObject> m_Done;                        // the rewards were taken
    Ref<ZoNGUIButtonHandle> m_ClaimButton;
    std::vector<PostItem> m_Items;
    std::string m_SelectedId, m_BeginWith;
};

// The page with the letters. What is claimed is granted once, and comes to the hangar when this page is gone.
class UIContent_Inbox_Inbox : public PostPage {
public:
    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void ContentWillDisappear() override;

protected:
    Tab tab() const override { return Tab::Letters; }
    std::vector<PostItem> GetItems() const override;
    void OnClaim(const std::string& i_Id) override;

private:
    DateTime m_SeenBefore; // what came since is marked as new during this visit
    PurchasePage m_Page;
};

class UIContent_Inbox_News : public PostPage {
public:
    void ContentWillDisappear() override; // he has seen them all, also those that he did not read

protected:
    Tab tab() const override { return Tab::News; }
    std::vector<PostItem> GetItems() const override;
    void OnRead(const std::string& i_Id) override;
};

} // namespace game
