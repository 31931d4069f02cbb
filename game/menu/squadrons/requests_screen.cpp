/*
 * Lists the requests to join the player's squadron, a row for each, and passes on the answers.
 * SquadronPage calls Refresh when the page appears and after the squadron's data has changed.
 * Accepting or rejecting only raises an event with the player's id, and the list stays as it is
 * until new data comes.
 */
#include "game/menu/squadrons/requests_screen.h"

#include "engine/objects/fields.h"
#include "framework/runtime/localization.h"
#include "game/common/formats.h"
#include "game/common/game_time.h"
#include "game/menu/base/hear.h"
#include "game/menu/squadrons/squadron_widgets.h"

namespace game {

void UIContent_Squadrons_Requests::Visit(Fields& v) {
    SquadronPage::Visit(v);
    v("list", m_List);
    v("empty", m_Empty);
}
void UIContent_Squadrons_Requests::Refresh() {
    const auto requests = info().joinRequests.value_or(std::vector<SquadronJoinRequest>());
    UIBinder::BindActive(m_Empty, requests.empty());
    if (!m_List) return;
    // The callback holds its own copy of the requests, so its indices stay valid even if the
    // squadron's data is replaced before a row is filled.
    m_List->Fill<UIElement_SquadronPerson>(
        int(requests.size()), [this, requests](UIElement_SquadronPerson& row, int i) {
            const SquadronJoinRequest& request = requests[size_t(i)];
            // The stamp may lie ahead of the clock here: a request 5 seconds in the future gives
            // -5, which is shown as 0.
            const int64_t age = GameTime::utcNowMain().unixSeconds() - request.timestamp.unixSeconds();
            const std::string ago =
                AppUtils::FormatPrettyTime(std::max<int64_t>(age, 0), AppUtils::PrettyTimeFormat::One_Major);
            row.SetData({.player = request.playerInfo,
                         .detail = QLocalization::Format("squadrons_ago", ago),
                         .value = AppUtils::PrintAmount(request.playerInfo.trophies),
                         .end = "request"});
            Hear(&UIElement_SquadronPerson::onAcceptEvent, row, this, &UIContent_Squadrons_Requests::Accept);
            Hear(&UIElement_SquadronPerson::onRejectEvent, row, this, &UIContent_Squadrons_Requests::Reject);
        });
}

} // namespace game

template struct engine::Class<game::UIContent_Squadrons_Requests>;
