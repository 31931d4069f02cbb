/*
 * Runs the states for letters, news and the talk with the host, and opens the news popup from the
 * main menu. Each state shows its page on entry, and on exit drops its subscriptions and hides the
 * page. The talk also polls: polled and sent messages both come back through ShowMessages, and
 * m_NextPoll holds the time before which no new poll starts.
 */
#include "game/menu/profile/post_states.h"

#include "engine/time/clock.h"
#include "framework/runtime/localization.h"
#include "game/common/analytics.h"
#include "game/menu/base/hide_screen.h"
#include "game/menu/base/main_menu.h"
#include "game/menu/base/unasked.h"
#include "game/menu/profile/news_popup.h"
#include "game/menu/profile/post_page.h"
#include "game/menu/profile/talk_screen.h"
#include "game/meta/profile/news.h"
#include "game/requests/functions/profile.h"
#include "game/titledata/profile/vip_chat.h"

#include <algorithm>

namespace game {

void Inbox_Inbox::OnEnterState() {
    if (auto* page = Enter<UIContent_Inbox_Inbox>()) page->ShowImmediate();
}
void Inbox_Inbox::OnExitState() {
    m_WhileHere.Stop();
    Hide<UIContent_Inbox_Inbox>();
}
void Inbox_News::OnEnterState() {
    if (auto* page = Enter<UIContent_Inbox_News>()) page->ShowImmediate();
}
void Inbox_News::OnExitState() {
    m_WhileHere.Stop();
    Hide<UIContent_Inbox_News>();
}

// --- the talk with the host

static bool IsAccepted() {
    return GamePlayFab::Get<PUD_VipChat>()->status == VipChatStatus::Accepted;
}
static void ShowMessages(const VipChatResult& i_Result) {
    // The page is looked up when the answer arrives; without one the messages are dropped.
    if (auto* page = UIManager::GetContentMain<UIContent_Inbox_VipChat>(true)) page->SetMessages(i_Result.messages);
}
void Inbox_VipChat::OnInitializeState() {
    // Two requests, so that Send can cancel a running poll without touching an acceptance.
    m_Poll = AddDecorator<StateRequest>();
    m_Accept = AddDecorator<StateRequest>();
}
void Inbox_VipChat::OnEnterState() {
    m_NextPoll = 0;
    auto* page = Enter<UIContent_Inbox_VipChat>();
    if (!page) return;
    m_WhileHere.To(page->onAcceptEvent(), this, &Inbox_VipChat::Accept);
    m_WhileHere.To(page->onSendEvent(), this, &Inbox_VipChat::Send);
    page->ShowImmediate();
}
void Inbox_VipChat::OnExitState() {
    m_WhileHere.Stop();
    Hide<UIContent_Inbox_VipChat>();
}
void Inbox_VipChat::OnStepState(float) {
    constexpr int32_t c_Shortest = 1000; // ms
    auto* page = UIManager::GetContentMain<UIContent_Inbox_VipChat>(true);
    if (!ProfilePage::IsThere(ProfilePage::Tab::Talk)) // the host has closed it
        return feature().OpenTab(ProfilePage::Tab::Profile);
    // No poll starts while a line is being sent, since its answer could lack that line; one
    // already running is cancelled in Send.
    if (!IsAccepted() || Clock::realtime() < m_NextPoll || (page && page->line().IsSending())) return;
    // An interval of 300 ms is raised to 1000 and gives 1 s; 2500 gives 2.5 s, as the division is
    // done in floating point. The time is set before the request goes out, so a failed poll waits
    // as long as a good one.
    m_NextPoll =
        Clock::realtime() + std::max(GamePlayFab::Get<PTD_VipChatConfig>()->pollingIntervalMs, c_Shortest) / 1000.;
    m_Poll->Send<VipChatResult>(PlayFabHandlers::VipChat::GetMessages, Json::Object(), &ShowMessages, {},
                                StateRequest::Kind::Silent);
}
void Inbox_VipChat::Accept() {
    if (!IsAccepted())
        m_Accept->Send<AcceptVipChatResult>(PlayFabHandlers::VipChat::Accept, Json::Object(),
                                            [this](const AcceptVipChatResult&) { m_NextPoll = 0; });
}
void Inbox_VipChat::Send(const std::string& i_Text) {
    m_Poll->Cancel(); // its answer would lack these words
    TalkLine::Send<UIContent_Inbox_VipChat, VipChatResult>(PlayFabHandlers::VipChat::SendMessage, i_Text, true,
                                                           &ShowMessages);
}

// --- news open by themselves, each once, or as often as a host wants

static Routine ShowNews(Menu_MainMenu& io_Menu) {
    const auto news = NewsfeedUtility::GetLatestForPopup();
    if (!news) co_return;
    // Noted before the question is put, so it counts even if no answer ever comes.
    NewsfeedUtility::NotePopup(news->id);
    using Answer = UIContent_Popup_News::Answer;
    // Shared with the callback, which may outlive this routine; a reference to a local could
    // dangle.
    const auto answer = std::make_shared<Answer>(Answer::None);
    UIContent_Popup_News::Ask(*news, [answer](Answer i_Answer) { *answer = i_Answer; });
    while (*answer == Answer::None) co_await NextFrame{};
    GA::NewDesignEventMain({"MAINMENU", "NEWSPOPUP", *answer == Answer::Read ? "Details" : "ClosePopup", news->id});
    if (*answer != Answer::Read) co_return;
    // The id has to be set before the menu opens, because the page uses it up as it appears. The
    // page is loaded if need be, so that there is one to keep it.
    if (auto* page = UIManager::GetOrLoadContentByTypeMain<UIContent_Inbox_News>()) page->BeginWith(news->id);
    io_Menu.GetFeature<MainMenu_PlayerProfile>().SetFirstTab(ProfilePage::Tab::News);
    io_Menu.Open<MainMenu_PlayerProfile>();
}
static const OpensByItself s_NewsPopup({.what = Unasked::News,
                                        .bWaits = [] { return NewsfeedUtility::GetLatestForPopup() != nullptr; },
                                        .show = &ShowNews});

} // namespace game

template struct engine::Class<game::Inbox_Inbox>;
template struct engine::Class<game::Inbox_News>;
template struct engine::Class<game::Inbox_VipChat>;
