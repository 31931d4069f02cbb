/*
 * Holds a player's documents for one call: Document reads or makes each when first asked for,
 * rules change it in place, and Save writes back what differs. Title documents come from the
 * shared content, or from a shifted copy if the player has a delay.
 */
#include "backend/player/ledger.h"

#include "game/meta/events/delayed_dates.h"
#include "game/userdata/events/activities_delay.h"

namespace backend {

framework::ZoGamePlayFabPlayerDataEntry& Ledger::Document(const std::string& i_Key, MakeDocument i_Make) {
    Held& held = m_Documents[i_Key];
    if (!held.document) {
        held.document = i_Make();
        if (auto stored = m_Player.Text(i_Key)) {
            held.document->Parse(Json::Parse(*stored));
            held.written = std::move(*stored);
        } else {
            // A new document that no rule changes equals this text, so Save does not store it.
            held.written = held.document->ToJson().Write();
        }
    }
    return *held.document;
}

const framework::ZoGamePlayFabTitleDataEntry& Ledger::TitleDocument(const std::string& i_Key,
                                                                    MakeTitleDocument i_Make) {
    using namespace game;
    const bool bMayDiffer = DelayedDates::AreIn(i_Key, m_Content.Get<PTD_ClientSettings>());
    const int32_t delay = bMayDiffer ? Get<PUD_ActivitiesDelay>().seconds : 0;
    if (delay == 0) return m_Content.Entry(i_Key, i_Make);
    // Kept once shifted: a second Shift would move the dates twice.
    auto& delayed = m_Delayed[i_Key];
    if (!delayed) {
        delayed = i_Make();
        delayed->Parse(m_Content.Document(i_Key));
        DelayedDates::Shift(*delayed, delay);
    }
    return *delayed;
}

void Ledger::Save() {
    for (auto& [key, held] : m_Documents) {
        std::string text = held.document->ToJson().Write();
        if (text == held.written) continue;
        m_Player.WriteText(key, text);
        held.written = std::move(text);
    }
}

} // namespace backend
