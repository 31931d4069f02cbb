#include "backend/player/ledger.h"

namespace backend {

framework::ZoGamePlayFabPlayerDataEntry& Ledger::Document(const std::string& i_Key, MakeDocument i_Make) {
    Held& held = m_Documents[i_Key];
    if (!held.document) {
        held.document = i_Make();
        if (auto stored = m_Player.Text(i_Key)) {
            held.document->Parse(Json::Parse(*stored));
            held.written = std::move(*stored);
        } else {
            held.written = held.document->ToJson().Write();
        }
    }
    return *held.document;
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
