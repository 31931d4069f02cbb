#include "backend/player/ledger.h"

namespace backend {

framework::ZoGamePlayFabPlayerDataEntry& Ledger::Document(const std::string& i_Key, MakeDocument i_Make) {
    Held& held = m_Documents[i_Key];
    if (!held.document) {
        held.document = i_Make();
        const Json stored = m_Player.Document(i_Key);
        if (!stored.IsNull()) held.document->Parse(stored);
        held.written = stored.IsNull() ? held.document->ToJson().Write() : stored.Write();
    }
    return *held.document;
}

void Ledger::Save() {
    for (auto& [key, held] : m_Documents) {
        const Json now = held.document->ToJson();
        std::string text = now.Write();
        if (text == held.written) continue;
        m_Player.Write(key, now);
        held.written = std::move(text);
    }
}

} // namespace backend
