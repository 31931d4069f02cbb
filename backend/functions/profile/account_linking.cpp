// The ways into an account: a code for another machine, all other machines out again, and what the game says of sign-in networks.
#include "backend/player/device_codes.h"
#include "backend/player/function.h"
#include "game/records/device_code.h"
#include "game/results/profile/account_links.h"

namespace backend {

// The answer carries the code in the form that DeviceCode::Format gives it, and how many seconds
// it is good for.
static const Function s_MakeDeviceCode("AccountLinking.makeDeviceCode", [](Call& call) {
    call.bRepeatable = true; // what is remembered could be read
    const std::string code = DeviceCodes::Make(call.player.database(), call.player.id(), call.now);
    call.result =
        Json::Object({{"code", game::DeviceCode::Format(code)}, {"secondsGood", int(DeviceCodes::c_SecondsGood)}});
});

// The one from which he asks stays: it has the latest session, or it could not ask.
static const Function s_UnlinkOtherDevices("AccountLinking.unlinkOtherDevices", [](Call& call) {
    // The machine he calls from is found in two steps: the account names its last session, and
    // that session names the device.
    Database& db = call.player.database();
    const std::string& me = call.player.id();
    const std::string here =
        db.Text("SELECT device FROM session WHERE ticket = (SELECT last_session FROM account WHERE id = ?)", me)
            .value_or("");
    // This has to come before the deletes. They spare only the link whose credential is this
    // machine, so without such a link he would lose all his machine links at once.
    if (!db.Int("SELECT 1 FROM link WHERE account = ? AND credential = ?", me, here))
        throw RuleBroken("This machine would lose its way in, too", game::BrokenRules::LinkMissing);
    // Only the three kinds that stand for a machine are deleted. Links to Apple, Facebook or
    // Google Play Games stay, whatever their credential is.
    db.Run(
        "DELETE FROM link WHERE account = ? AND kind IN ('AndroidDeviceID', 'CustomID', 'IOSDeviceID') AND credential "
        "!= ?",
        me, here);
    // Sessions are rows of their own, so they are deleted apart from the links.
    db.Run("DELETE FROM session WHERE account = ? AND device != ?", me, here);
    // A code that was made earlier and not used yet would be another way in, so the codes go too.
    db.Run("DELETE FROM device_code WHERE account = ?", me);
});

// Looks for a link of the kind that belongs to the provider's name, so "facebook" asks for
// FacebookAccount. A name outside the table throws, so neither of the two functions below can
// succeed with it.
static bool IsLinked(Call& call) {
    static constexpr std::pair<const char*, const char*> c_Providers[] = {
        {"apple", "Apple"}, {"facebook", "FacebookAccount"}, {"google_play_games", "GooglePlayGamesServicesAccount"}};
    const std::string& asked = call.parameters["thirdPartyProvider"].AsText();
    for (const auto& [provider, kind] : c_Providers)
        if (asked == provider)
            return call.player.database()
                .Int("SELECT 1 FROM link WHERE account = ? AND kind = ?", call.player.id(), std::string(kind))
                .has_value();
    throw RuleBroken("Nobody signs in with " + asked, game::BrokenRules::LinkMissing);
}
// Nothing is written here or in the next function. Both only hold what the game says against the
// link table, and throw if the two disagree.
static const Function s_NotifyLinked("AccountLinking.notifyLinked", [](Call& call) {
    call.bRepeatable = true;
    if (!IsLinked(call)) throw RuleBroken("The account is not linked", game::BrokenRules::LinkMissing);
});
static const Function s_NotifyUnlinked("AccountLinking.notifyUnlinked", [](Call& call) {
    call.bRepeatable = true;
    if (IsLinked(call)) throw RuleBroken("The account is still linked", game::BrokenRules::LinkMissing);
});

} // namespace backend
