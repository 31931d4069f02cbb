/*
 * Takes what is typed, cleans it, empties the field and hands the text to the page's sender. Send
 * pairs each Begin with an End or a GiveBack, and m_Sending counts the lines under way for the
 * status. Texts that failed wait in m_Unsent and come back into the field one at a time, whenever
 * it is empty.
 */
#include "game/menu/squadrons/talk_line.h"

#include "engine/objects/fields.h"
#include "framework/runtime/localization.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/records/broken_rules.h"
#include "game/records/squadron_texts.h"

namespace game {

void TalkLine::Visit(Fields& v) {
    v("input", m_Input);
    v("sendButton", m_SendButton);
    v("status", m_Status);
}
void TalkLine::Appear(const std::string& i_Placeholder, int32_t i_Limit) {
    if (!IsSending()) UIBinder::Bind(m_Status, "");
    if (!field()) return;
    field()->placeholder = i_Placeholder;
    field()->limit = i_Limit; // what somebody has begun to write is still there
    TakeUnsent();
}
void TalkLine::Listen(Listening& io_WhileShown, std::function<void(const std::string&)> i_Send) {
    auto submit = [this, send = std::move(i_Send)] {
        if (!field()) return;
        const std::string text = SquadronTexts::CleanMessage(field()->text());
        // Emptied before sending, even if nothing is left after cleaning; TakeUnsent below needs
        // the empty field to bring up the next failed text.
        field()->SetText("");
        if (!text.empty()) send(text);
        TakeUnsent();
        field()->Focus(true);
    };
    io_WhileShown.To(m_Input, &ZoNGUIInputFieldHandle::onSubmitEvent, submit);
    io_WhileShown.To(m_SendButton, &ZoNGUIButtonHandle::onClickEvent, submit);
}

void TalkLine::Begin() {
    ++m_Sending;
    UIBinder::Bind(m_Status, QLocalization::Get("squadrons_chat_sending"));
}
void TalkLine::End() {
    // Held at 0 because the page may have been made anew: an answer can then reach a line that
    // never counted its Begin.
    m_Sending = std::max(m_Sending - 1, 0);
    if (!IsSending()) UIBinder::Bind(m_Status, "");
}
void TalkLine::GiveBack(const std::string& i_Text, const IRequest& i_Request) {
    // End comes first, since it clears the status once nothing is under way and would wipe out the
    // reason set below.
    End();
    const auto* exception = ResponseUtils::GetException(i_Request);
    const bool bTooQuick = exception && exception->type == BrokenRules::LimitExceeded;
    UIBinder::Bind(m_Status, QLocalization::Get(bTooQuick ? "squadrons_chat_too_quick" : "squadrons_chat_not_sent"));
    m_Unsent.push_back(i_Text);
    TakeUnsent();
}
void TalkLine::TakeUnsent() { // who goes on writing finishes that first
    if (m_Unsent.empty() || !field() || !field()->text().empty()) return;
    field()->SetText(m_Unsent.front());
    m_Unsent.pop_front();
}

} // namespace game
