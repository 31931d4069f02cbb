// The player himself, as the account page of the settings shows him, and how he leaves.
#include "framework/backend/account.h"
#include "framework/runtime/localization.h"
#include "game/app/common_popups.h"
#include "game/common/analytics.h"
#include "game/menu/base/change_name_popup.h"
#include "game/menu/base/top_bar.h"
#include "game/menu/settings/setting.h"
#include "game/menu/squadrons/search_screen.h"
#include "game/menu/store/gift_codes_popup.h"
#include "game/meta/events/event_words.h"
#include "game/player/application_context.h"
#include "game/player/user.h"
#include "game/requests/functions/profile.h"
#include "game/requests/request_builder.h"
#include "game/startup/account_deletion.h"
#include "game/startup/restarter.h"
#include "game/titledata/configs.h"
#include "game/titledata/squadrons/squadrons.h"
#include "game/titledata/store/gift_codes.h"

namespace game {

static std::string L(const char* i_Key) {
    return QLocalization::Get(i_Key);
}

// By this he is found when he asks for help.
static std::string GetId() {
    const std::shared_ptr<User> user = ApplicationContext::userMain();
    // The PlayFab id comes first, and the player's name stands in while that id is empty. A user
    // id, if there is one, follows in brackets: "AB12" with user id 57 becomes "AB12 (57)", and
    // without a user id it stays "AB12".
    const std::string id = user->playerPlayFabId().empty() ? user->PlayerName() : user->playerPlayFabId();
    return user->userId() ? Format("{0} ({1})", id, user->userId()) : id;
}
static const SettingsRow c_Id("account", {.name = "id", .selected = GetId}, SettingsRow::Who);

// A name is chosen once: comrades and tables know him by it.
static bool MayChooseName() {
    // Both must hold: CanChangeName() allows it, and the name has not been changed yet. The label,
    // the text on the button and isOpen all rest on this one test, so a further condition belongs
    // here, or the row would offer what it then does not open.
    return CanChangeName() && !ApplicationContext::userMain()->UserChangedName();
}
static std::string DescribeName() {
    const std::shared_ptr<User> user = ApplicationContext::userMain();
    // This has to be asked before MayChooseName(), which is false for a changed name too. The
    // other way round, a player who has already used his one change would be told to reach a
    // level.
    if (user->UserChangedName()) return L("settings_name");
    if (!MayChooseName())
        return QLocalization::Format("settings_modify_player_name_label",
                                     GamePlayFab::Get<PTD_Configs>()->usernameChangeableAtLevel);
    // The name goes into the label here because the button of an open row is taken up by the
    // invitation to change it.
    return QLocalization::Format("name_and_value", L("settings_name"), user->PlayerName());
}
// Label and button trade places. While a name may be chosen, the label tells the present name and
// the button offers the change; otherwise the button shows the name, and the label says what it is
// or from which level it can be changed.
static const SettingsRow c_Name("account",
                                {.name = "name",
                                 .selected =
                                     [] {
                                         return MayChooseName() ? L("settings_name_change")
                                                                : ApplicationContext::userMain()->PlayerName();
                                     },
                                 .choose = [](const std::string&) { UIContent_Popup_ChangeName::AskForName(); },
                                 .label = DescribeName,
                                 .isOpen = MayChooseName},
                                SettingsRow::Who + 1);

// The machine tells the first login where he is, and many desktops speak English far from England.
static std::string GetCountry() {
    const auto* account = ZoPlayFabManager::instance();
    // Without a manager the code stays empty and goes through the same lookup as any other.
    const std::string code = account ? account->currentUserCountryCode() : "";
    // Only a code that the title data lists is shown as it is. For one it does not list, the row
    // falls back to c_AnyCountry, while the code kept in the account stays untouched.
    const bool bKnown = GamePlayFab::Get<PTD_SquadronsCountries>()->GetEntryById(code) != nullptr;
    return bKnown ? code : PTD_SquadronsCountries::c_AnyCountry;
}
// The backend is asked first, and the account here takes the new code only once a result has come.
// Until then, and after a failure, GetCountry still reports the old country.
static void ChooseCountry(const std::string& i_Code) {
    // The code is captured as a copy, since i_Code is only a reference and the answer may come
    // after the caller's string has gone. The manager is fetched anew inside for the same reason:
    // it is checked when the answer arrives, not when the question is sent.
    auto take = [i_Code](IRequest& i_Request) {
        auto* account = ZoPlayFabManager::instance();
        if (account && ResponseUtils::GetResult<CloudScriptResult>(i_Request))
            account->SetCurrentUserCountryCode(i_Code);
        // This stands outside the condition on purpose of the row: after a refused call, too, it
        // must be told, so that it shows the country that still counts and not the one just
        // picked.
        SettingsRow::TellChanged();
    };
    ExecuteAndKeep(RequestBuilderHelper::BuildStandardRequest<CloudScriptResult>(
        PlayFabHandlers::Main::ChooseCountry, Json::Object({{"countryCode", i_Code}}), take));
}
static const SettingsRow c_Country(
    "account",
    {.name = "country", .entries = SquadronForm::GetCountries, .selected = GetCountry, .choose = ChooseCountry},
    SettingsRow::Who + 2);

static const SettingsRow c_Codes(
    "account",
    {.name = "codes",
     .selected = [] { return L("popup_gift_codes_redeem"); },
     .choose =
         [](const std::string&) {
             UIContent_GiftCodes_Popup::Ask();
             // The event is sent as soon as the row is chosen, with the player's level. It says
             // nothing of whether a code was typed or accepted afterwards.
             GA::NewDesignEventMain({"GIFTCODES", "EnterGiftCode", GAUtility::GetPlayerLevel()});
         },
     .isShown = &GiftCodesUtility::AreGiftCodesActiveForCurrentClientVersion,
     .label = [] { return L("popup_gift_codes_title"); }},
    SettingsRow::Codes);

// Choosing the row only opens the question. The restart that clears the local data sits in the
// callback handed to AskBeforeLoss and must stay there, or one touch would be enough to lose
// everything kept here.
static const SettingsRow c_Afresh("account",
                                  {.name = "afresh",
                                   .selected = [] { return L("settings_afresh_button"); },
                                   .choose =
                                       [](const std::string&) {
                                           CommonPopups::AskBeforeLoss(
                                               L("settings_afresh"), L("settings_afresh_text"),
                                               L("settings_afresh_button"), L("popup_ui_generic_cancel"),
                                               [] { ApplicationUtils::RestartAppAndClearLocalData(); });
                                       }},
                                  SettingsRow::Ends);
// No question is put here as for the row above: AccountDeletion::Ask takes over from the first
// touch.
static const SettingsRow c_Deletion("account",
                                    {.name = "deletion",
                                     .selected = [] { return L("delete_player_confirmation_popup_okay"); },
                                     .choose = [](const std::string&) { AccountDeletion::Ask(); }},
                                    SettingsRow::Ends + 1);

} // namespace game
