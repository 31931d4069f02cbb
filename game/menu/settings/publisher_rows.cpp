// These rows show what a publisher has and asks: his pages, and whether he may hear what is played. Without an address
// behind it a row is hidden.
#include "framework/runtime/localization.h"
#include "framework/ui/screens/web_view.h"
#include "game/menu/settings/setting.h"
#include "game/publisher/consent.h"
#include "game/publisher/publisher.h"
#include "game/titledata/client_settings.h"

namespace game {

// The address is read from the title data at each call and not kept, so a row follows the data
// that is loaded at that moment.
static std::string CommunityPage() {
    return GamePlayFab::Get<PTD_ClientSettings>()->socialSettings.askCommunityUrl;
}
static std::string PrivacyPage() {
    return GamePlayFab::Get<PTD_ClientSettings>()->socialSettings.privacyUrl;
}
// A Setting holds plain function pointers, and a lambda that captures something cannot become one.
// The address function is therefore a template argument, and each page gets lambdas of its own.
template <std::string (*GetAddress)()>
static constexpr Setting Page(std::string_view i_Name) {
    return {.name = i_Name,
            .selected = [] { return QLocalization::Get("settings_page_button"); },
            .choose = [](const std::string&) { UIContent_WebView::Open(GetAddress()); },
            .isShown = [] { return GetAddress().starts_with("http"); }};
}
// Help is 40, so 41 puts this row right below the help button.
static const SettingsRow c_Community("account", Page<&CommunityPage>("community"), SettingsRow::Help + 1);
// Privacy stands at 50 and the consent row at 51, so the two stay together.
static const SettingsRow c_Privacy("account", Page<&PrivacyPage>("privacy"), SettingsRow::Reports);

// A click opens the question instead of switching directly. TellChanged goes along as the
// callback, which lets an open settings screen draw the row again.
static const SettingsRow c_Reports("account",
                                   {.name = "reports",
                                    .selected =
                                        [] {
                                            // Every state other than Given reads as no, also one
                                            // in which nothing was decided.
                                            const bool bGiven = Publisher::GetConsent() == PublisherConsent::Given;
                                            return QLocalization::Get(bGiven ? "publisher_consent_yes"
                                                                             : "publisher_consent_no");
                                        },
                                    .choose = [](const std::string&) { AskForConsent(&SettingsRow::TellChanged); },
                                    .isShown = &Publisher::HasAddress},
                                   SettingsRow::Reports + 1);

} // namespace game
