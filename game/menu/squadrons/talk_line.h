// In this line one writes in a talk. It has a field, a button, and a word on how it goes. His lines go out one after
// the other, also when he leaves the page at once. None is lost: what could not be sent stands in the field again, as
// soon as that has room.
//
//   void Visit(Fields& v) override { ... m_Line.Visit(v); }                           // "input", "sendButton" and "status" of the page
//   m_Line.Listen(m_WhileShown, [this](const std::string& i_Text) { m_OnSendEvent.Raise(i_Text); });
//   TalkLine::Send<ChatPage, SendResult>(Calls::SendMessage, text, false, &Take);     // of a page with line()
#pragma once

#include "framework/ui/screens/ui_manager.h"
#include "framework/ui/widgets/handles.h"
#include "game/requests/request_builder.h"

#include <deque>

namespace game {

class TalkLine {
public:
    void Appear(const std::string& i_Placeholder, int32_t i_Limit);
    void Listen(Listening& io_WhileShown, std::function<void(const std::string&)> i_Send);
    bool IsSending() const { return m_Sending > 0; }
    void Visit(Fields& v);

    template <class Page, class T>
    static void Send(const CloudScriptFunctionKey& i_Function, const std::string& i_Text, bool i_bAskToRetry,
                     std::function<void(const T& i_Result)> i_Take) {
        auto line = [] { // the page may have been made anew
            auto* page = UIManager::GetContentMain<Page>(true);
            return page ? &page->line() : nullptr;
        };
        if (TalkLine* sending = line()) sending->Begin();
        auto onAnswer = [line, i_Text, take = std::move(i_Take)](IRequest& i_Request) {
            const auto result = ResponseUtils::GetResult<T>(i_Request);
            if (result) take(*result);
            if (TalkLine* sent = line()) result ? sent->End() : sent->GiveBack(i_Text, i_Request);
        };
        const Json parameters = Json::Object({{"message", i_Text}});
        ExecuteAndKeep(i_bAskToRetry ? RequestBuilderHelper::BuildInvisibleRequest<T>(i_Function, parameters, onAnswer)
                                     : RequestBuilderHelper::BuildSilentRequest<T>(i_Function, parameters, onAnswer));
    }

private:
    TextField* field() const { return m_Input ? m_Input->handledInput() : nullptr; }
    void Begin();
    void End();
    void GiveBack(const std::string& i_Text, const IRequest& i_Request);
    void TakeUnsent();
    Ref<ZoNGUIInputFieldHandle> m_Input;
    Ref<ZoNGUIButtonHandle> m_SendButton;
    Ref<TextLabel> m_Status;
    int m_Sending = 0;
    std::deque<std::string> m_Unsent; // in the order of writing
};

} // namespace game
