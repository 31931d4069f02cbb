/*
 * Holds one row per sign-in service, so that login, account page and popups can work with any of
 * them through the same fields. A row joins the network value of the engine's SignIn with names,
 * popup categories and plain function pointers: to the player's option, to the permission in the
 * title data and to the backend calls for login, link and unlink. Whether the player has linked a
 * service is not stored in the row; IsLinked looks it up in the account info under the row's info
 * key.
 */
#include "game/startup/login_network.h"

#include "framework/backend/account.h"
#include "game/common/documents.h"
#include "game/common/game_options.h"
#include "game/titledata/client_settings.h"

namespace game {

using engine::SignIn;
using Allowed = ClientSettings::LoginSettings;

// The member to look at is a template argument, so each service gets a function without
// parameters, as the mayLink pointer demands; a lambda that captures something would not fit
// there. The settings are looked up at each call, not when the rows are built.
template <auto Provider>
static bool MayLink() {
    // The parentheses are needed: .bAllowLink binds tighter than .* and would otherwise be applied
    // to Provider.
    return (GamePlayFab::Get<PTD_ClientSettings>()->loginSettings.*Provider).bAllowLink;
}

// Values go by position, so a new field in the middle of LoginNetwork has to be added in the same
// place in all three rows. Two neighbouring strings that change places would still compile. At the
// start and on the account page this service uses the same popup category.
const LoginNetwork LoginNetwork::c_Apple{SignIn::Network::Third,
                                         "Apple",
                                         "apple",
                                         "AppleAccountInfo",
                                         {"ERR_APPLE_LOGIN", "ERR_APPLE_LOGIN", "ERR_LINK_APPLE", "ERR_UNLINK_APPLE"},
                                         false,
                                         &GameOptions::option_bAppleLoginActiveMain,
                                         &GameOptions::Set_bAppleLoginActiveMain,
                                         &MayLink<&Allowed::apple>,
                                         &ZoPlayFabManager::LoginWithAppleMain,
                                         &ZoPlayFabManager::LinkAppleAccountMain,
                                         &ZoPlayFabManager::UnlinkAppleAccountMain};
// First, Second and Third do not follow the order of All(), which begins with Apple. Find a row by
// its network, not by its place in that array.
const LoginNetwork LoginNetwork::c_Facebook{SignIn::Network::First,
                                            "Facebook",
                                            "facebook",
                                            "FacebookInfo",
                                            {"ERR_FB_LOGIN", "ERR_FB", "ERR_LINK_FB", "ERR_UNLINK_FB"},
                                            false,
                                            &GameOptions::option_bFacebookLoginActiveMain,
                                            &GameOptions::Set_bFacebookLoginActiveMain,
                                            &MayLink<&Allowed::facebook>,
                                            &ZoPlayFabManager::LoginWithFacebookMain,
                                            &ZoPlayFabManager::LinkFacebookAccountMain,
                                            &ZoPlayFabManager::UnlinkFacebookAccountMain};
// The one row with bIsWaitedFor set.
const LoginNetwork LoginNetwork::c_GooglePlayGames{SignIn::Network::Second,
                                                   "GooglePlayGames",
                                                   "google_play_games",
                                                   "GooglePlayGamesInfo",
                                                   {"ERR_GPG_LOGIN", "ERR_GPG", "ERR_LINK_GPG", "ERR_UNLINK_GPG"},
                                                   true,
                                                   &GameOptions::option_bGooglePlayGamesLoginActiveMain,
                                                   &GameOptions::Set_bGooglePlayGamesLoginActiveMain,
                                                   &MayLink<&Allowed::googlePlayGames>,
                                                   &ZoPlayFabManager::LoginWithGooglePlayGamesServicesMain,
                                                   &ZoPlayFabManager::LinkGooglePlayGamesServicesMain,
                                                   &ZoPlayFabManager::UnlinkGooglePlayGamesServicesMain};

// Linked means that the account info has an object under this key; a null there counts as not
// linked. IsActive asks something else: whether the service itself is signed in on this machine.
bool LoginNetwork::IsLinked() const {
    return ZoPlayFabManager::currentUserAccountInfoMain()[info].IsObject();
}

} // namespace game
