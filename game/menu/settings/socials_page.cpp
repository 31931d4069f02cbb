/*
 * Fills a settings tab with rows for social pages and opens the chosen one in a web view. Fill
 * takes the shown socials into m_Socials and builds one row from each, so a clicked row's index
 * leads back to its entry. Go then opens the page at once, or claims the reward first if there is
 * one. Listeners and the purchase page live only from OnEnabled to OnDisabled.
 */
#include "game/menu/settings/socials_page.h"

#include "engine/objects/fields.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/web_view.h"
#include "game/meta/profile/socials.h"
#include "game/meta/store/reward_display.h"
#include "game/requests/functions/profile.h"
#include "game/results/events/task_results.h"
#include "game/userdata/profile/socials.h"

namespace game {

static std::string NameOf(const PTD_Social& i_Social) {
    std::string name;
    // The key takes the id in lower case: "News" is looked up as "settings_socials_news_name".
    // Without a translation the entry's own name serves, and the url if that is empty too.
    if (QLocalization::TryGet("settings_socials_" + ToLower(i_Social.id) + "_name", name)) return name;
    return i_Social.name.empty() ? i_Social.url : i_Social.name;
}

void UIElement_Newsfeed_Social::Visit(Fields& v) {
    v("icon", m_Icon);
    v("name", m_Name);
    v("description", m_Description);
}
void UIElement_Newsfeed_Social::SetSocial(const PTD_Social& i_Social) {
    Bind(m_Name, NameOf(i_Social));
    if (m_Icon && !i_Social.icon.empty()) m_Icon->SetShape(i_Social.icon);
    std::string brings = i_Social.url;
    // The url stands as description unless a reward waits. front() needs a non-empty list, so this
    // check must stay ahead of it.
    if (SocialsUtility::HasRewardsToClaim(i_Social)) {
        const UIReward first(i_Social.rewards.front());
        brings = QLocalization::Format("settings_socials_brings",
                                       RewardDisplay::PrettifyAmount(first.minAmount, first.maxAmount),
                                       RewardDisplay::GetName(first));
    }
    Bind(m_Description, brings);
}

void UIElement_Settings_Social::Visit(Fields& v) {
    v("list", m_List);
}
bool UIElement_Settings_Social::HasContent() const {
    return !SocialsUtility::GetShown().empty();
}
bool UIElement_Settings_Social::HasNews() const {
    return SocialsUtility::HasNews();
}
void UIElement_Settings_Social::OnEnabled() {
    m_Page.Open();
    Fill();
    // Marked before the listener below is set, so a change this raises at once does not fill the
    // list a second time.
    if (SocialsUtility::HasNews()) SocialsUtility::MarkSeen();
    m_WhileEnabled.To(m_List, &ListView::onRowClick, [this](int i_Index) { Go(*m_Socials[size_t(i_Index)]); });
    m_WhileEnabled.To(GamePlayFab::Get<PUD_Socials>()->onChangedEvent(), [this](const auto&...) { Fill(); });
}
void UIElement_Settings_Social::OnDisabled() {
    m_WhileEnabled.Stop();
    m_Page.Close();
}
void UIElement_Settings_Social::Fill() {
    // Replaced together with the rows, because OnEnabled uses the row index on this vector.
    m_Socials = SocialsUtility::GetShown();
    if (m_List)
        m_List->Fill<UIElement_Newsfeed_Social>(int(m_Socials.size()), [this](UIElement_Newsfeed_Social& row, int i) {
            row.SetSocial(*m_Socials[size_t(i)]);
        });
}
// The page opens in any case: a reward that was taken on another machine, or a broken line, is no reason to stay here.
void UIElement_Settings_Social::Go(const PTD_Social& i_Social) {
    // Url and name are copied: this may run after the claim, when Fill may have replaced m_Socials
    // and i_Social with it.
    auto open = [url = i_Social.url, name = NameOf(i_Social)] { UIContent_WebView::Open(url, name); };
    if (!SocialsUtility::HasRewardsToClaim(i_Social)) return open();
    Purchase::Begin<GrantedRewardsResult>(m_Page,
                                          {.function = &PlayFabHandlers::Main::ClaimSocialRewards,
                                           .parameters = Json::Object({{"id", i_Social.id}, {"url", i_Social.url}}),
                                           .title = "settings_socials_reward_title",
                                           .rewards = [](const GrantedRewardsResult& r) { return r.grantedRewards; },
                                           .onEnded = open,
                                           .source = Reward::SourceType::Socials});
}

} // namespace game

// An explicit instantiation must stand in a namespace that encloses the template, so these lines
// cannot move into game.
template struct engine::Class<game::UIElement_Newsfeed_Social>;
template struct engine::Class<game::UIElement_Settings_Social>;
