/*
 * Maps an active modifier to its stored fields and adds up those that hold for one property at a
 * given moment.
 */
#include "game/meta/match/active_modifiers.h"

#include "game/records/stored_forms.h"

namespace game {

void PUD_ActiveModifier::Visit(Fields& v) {
    v("instanceId", id);
    v("startDateTimeUtc", start, Milliseconds{});
    v("endDateTimeUtc", end, Milliseconds{});
    v("otherStart", otherStart, Milliseconds{});
    v("otherEnd", otherEnd, Milliseconds{});
    v("source", source);
    v("modifierId", modifierId);
}

ActiveModifiersUtility::Total ActiveModifiersUtility::ComputeTotal(TargetProperty i_Property, PlayerState& p,
                                                                   DateTime i_Now) {
    Total total;
    for (const auto& active : p.Get<PUD_ActiveModifiers>()) {
        auto modifier = p.Title<PTD_Modifiers>().GetEntryById(active->modifierId);
        // An entry whose modifier is not in the title data is passed over. Two that hold, of 0.1
        // and 0.05, make 0.15, and one from "VIP" is enough for the flag.
        if (!active->IsActive(i_Now) || !modifier || modifier->targetProperty != i_Property) continue;
        total.value += modifier->amount;
        total.bFromVip = total.bFromVip || active->source == "VIP";
    }
    return total;
}

} // namespace game
