/*
 * Shows posts as a list beside the card of the selected one, and feeds that frame from two
 * sources, letters and news. Refresh takes a new list from GetItems, finds the selected post in it
 * and hands its index to Select, which fills the rows and the card; a click on a row goes through
 * Select too. The selection is kept as an id, not as an index, so it holds when posts are added or
 * removed. The two pages differ in the posts they give, in when these count as seen, and in that
 * only letters carry rewards.
 */
#include "game/menu/profile/post_page.h"

#include "engine/objects/fields.h"
#include "framework/runtime/localization.h"
#include "framework/ui/widgets/widget_materials.h"
#include "game/common/formats.h"
#include "game/economy/features.h"
#include "game/menu/base/reward_cards.h"
#include "game/menu/profile/post_picture.h"
#include "game/meta/profile/inbox.h"
#include "game/meta/profile/news.h"
#include "game/requests/functions/profile.h"
#include "game/results/events/task_results.h"

#include <algorithm>

namespace game {

void UIElement_PostRow::Visit(Fields& v) {
    v("title", m_Title);
    v("preview", m_Preview);
    v("age", m_Age);
    v("newMark", m_NewMark);
    v("rewardMark", m_RewardMark);
    v("picture", m_Picture);
    v("switch", m_Switch);
}
void UIElement_PostRow::SetData(const PostItem& i_Item, bool i_bSelected) {
    Bind(m_Title, i_Item.title);
    // The whole text stands in for a missing preview; either way the markup is taken out first.
    Bind(m_Preview, WithoutMarkup(i_Item.preview.empty() ? i_Item.text : i_Item.preview));
    Bind(m_Age, TimeUtility::GetFromPastFormattedDifference(i_Item.date));
    BindActive(m_NewMark, i_Item.bNew);
    BindActive(m_RewardMark, !i_Item.rewards.empty() && !i_Item.bClaimed);
    if (m_Picture) m_Picture->Show(i_Item.pictureUrl);
    Bind(m_Switch, "default", i_bSelected ? "highlighted" : "default");
}

void PostPage::Visit(Fields& v) {
    ProfilePage::Visit(v);
    v("layout", m_Layout);
    v("list", m_List);
    v("cardTitle", m_Title);
    v("age", m_Age);
    v("text", m_Text);
    v("picture", m_Picture);
    v("rewards", m_Rewards);
    v("rewardsLook", m_RewardsLook);
    v("done", m_Done);
    v("claimButton", m_ClaimButton);
}
void PostPage::ContentWillAppear() {
    // The exchange uses the wish up, so the visit after this one begins at the top again. It has
    // to come before the base call, which refreshes the page and already looks for this id.
    m_SelectedId = std::exchange(m_BeginWith, "");
    ProfilePage::ContentWillAppear();
}
void PostPage::ContentDidAppear() {
    ProfilePage::ContentDidAppear();
    m_WhileShown.To(m_List, &ListView::onRowClick, this, &PostPage::Select);
    if (m_List) m_List->Show(IndexOfSelected()); // not where the last visit left it
    // OnClaim takes a reference, so it gets a copy: a refresh that selects another letter
    // overwrites m_SelectedId, but not the id being claimed.
    m_WhileShown.To(m_ClaimButton, &ZoNGUIButtonHandle::onClickEvent, [this] { OnClaim(std::string(m_SelectedId)); });
}
void PostPage::Refresh() {
    m_Items = GetItems();
    UIBinder::Bind(m_Layout, "layout", m_Items.empty() ? "empty" : "default");
    // Rows, card and selected id stay as they were; only the layout tells that there is nothing.
    if (m_Items.empty()) return;
    Select(IndexOfSelected());
}
int PostPage::IndexOfSelected() const { // the newest when it is gone
    // An empty list gives 0 as well, an index that Select turns down by its range check.
    const auto selected =
        std::find_if(m_Items.begin(), m_Items.end(), [this](const PostItem& i) { return i.id == m_SelectedId; });
    return selected == m_Items.end() ? 0 : int(selected - m_Items.begin());
}
void PostPage::Select(int i_Index) {
    if (i_Index < 0 || i_Index >= int(m_Items.size())) return;
    // Compared before the id is overwritten, so a refresh that finds the same post again does not
    // report it as read once more. On a first visit the id is empty, and the post at the top
    // counts as opened.
    const bool bOther = m_SelectedId != m_Items[size_t(i_Index)].id;
    m_SelectedId = m_Items[size_t(i_Index)].id;
    if (bOther) OnRead(m_SelectedId);
    // The rows are filled anew with each selection, because the highlight leaves one and goes to
    // another. Their new marks come from m_Items as last fetched, so OnRead above does not take
    // the mark away before the next refresh.
    if (m_List)
        m_List->Fill<UIElement_PostRow>(int(m_Items.size()), [this](UIElement_PostRow& row, int i) {
            row.SetData(m_Items[size_t(i)], m_Items[size_t(i)].id == m_SelectedId);
        });
    ShowCard(m_Items[size_t(i_Index)]);
}
void PostPage::ShowCard(const PostItem& i_Item) {
    UIBinder::Bind(m_Title, i_Item.title);
    UIBinder::Bind(m_Age, TimeUtility::GetFromPastFormattedDifference(i_Item.date));
    if (m_Text) { // long news need the room that rewards have in a letter
        constexpr int c_Margin = 40;
        // The template's own offset is read before it is first overwritten; 0 means not read yet.
        // With 220 in the template, a post without rewards sets 40, and the next letter with
        // rewards gets 220 back. Reading it each time would find the 40.
        if (!m_RoomOfRewards) m_RoomOfRewards = m_Text->bottomAnchor.absolute;
        m_Text->bottomAnchor.absolute = i_Item.rewards.empty() ? c_Margin : m_RoomOfRewards;
        m_Text->UpdateAnchors();
    }
    UIBinder::Bind(m_Text, i_Item.text);
    if (m_Picture) m_Picture->Show(i_Item.pictureUrl);
    if (m_Rewards) m_Rewards->SetRewards(i_Item.rewards);
    if (m_RewardsLook) m_RewardsLook->SetFloatParameter(UIShaderParameterController::c_Gray, i_Item.bClaimed);
    // At most one of the button and the done mark is shown, and neither for a post without
    // rewards.
    UIBinder::BindActive(m_ClaimButton, !i_Item.rewards.empty() && !i_Item.bClaimed);
    UIBinder::BindActive(m_Done, !i_Item.rewards.empty() && i_Item.bClaimed);
}

// --- letters

void UIContent_Inbox_Inbox::ContentWillAppear() {
    // Must come before the base call, whose refresh runs GetItems and compares the letters with
    // this date. The copy is needed because ContentDidAppear moves the stored date on, and a later
    // refresh would then find nothing new.
    m_SeenBefore = InboxUtility::GetLastViewDate();
    PostPage::ContentWillAppear();
}
void UIContent_Inbox_Inbox::ContentDidAppear() {
    PostPage::ContentDidAppear();
    // OnClaim begins its purchases on m_Page, which stays open until the page starts to disappear.
    m_Page.Open();
    InboxUtility::UpdateLastViewDate();
}
void UIContent_Inbox_Inbox::ContentWillDisappear() {
    PostPage::ContentWillDisappear();
    m_Page.Close();
    InboxUtility::UpdateLastViewDate(); // of what came while he was here, too
}
std::vector<PostItem> UIContent_Inbox_Inbox::GetItems() const {
    std::vector<PostItem> items;
    // Letters give neither preview nor picture address, so their rows show the text and the place
    // for a picture stays empty.
    for (const InboxMessage& letter : InboxUtility::GetLetters())
        items.push_back({.id = letter.id,
                         .title = InboxUtility::GetTitle(letter),
                         .text = InboxUtility::GetMessage(letter),
                         .date = letter.date,
                         .bNew = letter.date > m_SeenBefore,
                         .rewards = letter.rewards,
                         .bClaimed = letter.bClaimed});
    return items;
}
void UIContent_Inbox_Inbox::OnClaim(const std::string& i_Id) {
    // Only the id is sent; the rewards to be shown are taken from the answer, not from the letter.
    // Nothing in m_Items is changed here: the letter shows as claimed once GetItems brings it so.
    Purchase::Begin<GrantedRewardsResult>(m_Page,
                                          {.function = &PlayFabHandlers::Main::ClaimInboxRewardMessage,
                                           .parameters = Json::Object({{"id", i_Id}}),
                                           .title = "inbox_rewards_popup_title",
                                           .rewards = [](const GrantedRewardsResult& r) { return r.grantedRewards; }});
}
// The object is there for its constructor, which enters the tab in the register of ProfilePage;
// nothing refers to it afterwards.
static const ProfilePage::Register s_Letters({.tab = ProfilePage::Tab::Letters,
                                              .bThere = [] { return FeaturesFlagsUtility::IsEnabled(Feature::Inbox); },
                                              .countUnread = &InboxUtility::GetNotificationCounter});

// --- news

std::vector<PostItem> UIContent_Inbox_News::GetItems() const {
    std::vector<PostItem> items;
    // No rewards are set, so the card of a piece of news has neither claim button nor done mark,
    // and its text reaches down to the margin.
    for (const auto& news : NewsfeedUtility::GetCurrent())
        items.push_back({.id = news->id,
                         .title = NewsfeedUtility::GetTitle(*news),
                         .text = NewsfeedUtility::GetText(*news),
                         .preview = NewsfeedUtility::GetPreview(*news),
                         .pictureUrl = NewsfeedUtility::GetPictureUrl(*news),
                         .date = news->published,
                         .bNew = !NewsfeedUtility::IsSeen(news->id)});
    return items;
}
void UIContent_Inbox_News::ContentWillDisappear() {
    PostPage::ContentWillDisappear();
    // Done on leaving and not on arrival, so that unopened news keep their mark through the
    // refreshes of this visit.
    for (const auto& news : NewsfeedUtility::GetCurrent()) NewsfeedUtility::MarkSeen(news->id);
}
void UIContent_Inbox_News::OnRead(const std::string& i_Id) {
    // What is opened is marked at once, the rest on leaving. Opened news are therefore marked
    // twice if they are still current by then.
    NewsfeedUtility::MarkSeen(i_Id);
}
static const ProfilePage::Register s_News({.tab = ProfilePage::Tab::News,
                                           .bThere = &NewsfeedUtility::IsNewsfeedAccessible,
                                           .countUnread = &NewsfeedUtility::CountUnseen});

} // namespace game

template struct engine::Class<game::UIElement_PostRow>;
template struct engine::Class<game::PostPage>;
template struct engine::Class<game::UIContent_Inbox_Inbox>;
template struct engine::Class<game::UIContent_Inbox_News>;
