/*
 * Maps the account documents to their stored fields.
 */
#include "game/userdata/profile/account.h"

#include "game/records/stored_forms.h"

namespace game {

// Both dates use the Milliseconds form. IsDeletionRequested looks at endDeletion alone, so a start
// without an end is no request.
void PlayerDeletion::Visit(Fields& v) {
    v("startDeletion", startDeletion, Milliseconds{});
    v("endDeletion", endDeletion, Milliseconds{});
}
void PUD_AbPatchCampaign::Visit(Fields& v) {
    v("id", id);
}
void LinkPresents::Visit(Fields& v) {
    v("rewarded", bRewarded);
}
void PlayerClientSettings::Smartlook::Visit(Fields& v) {
    v("recordUser", bRecordUser);
    v("fps", fps);
}
void PlayerClientSettings::Visit(Fields& v) {
    v("smartlook", smartlook);
}

} // namespace game

template struct framework::Document<game::PUD_ClientSettings>;
