// This list shows what was said in the squadron, the newest at the bottom. Rows are as high as their texts. A new
// message makes one row, and all others stay as they are; who has scrolled up to read stays where he is.
#pragma once

#include "engine/ui/scroll.h"
#include "framework/ui/widgets/hover_tip.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/records/squadron_chat.h"

#include <deque>

namespace game {

class UIElement_Avatar;

class UIElement_Squadrons_ChatMessage : public UIElementBase {
public:
    int Set(const SquadronChatMessage& i_Message, const SquadronChat& i_Chat, int i_Width); // how high it is then
    void ShowPeople(const SquadronChat& i_Chat); // who said it, or has come or gone
    void ShowAge(DateTime i_Now);
    const SquadronChatMessage& message() const { return m_Message; }
    EventPort<UIElement_Squadrons_ChatMessage&>& onActionEvent() { return m_OnActionEvent.port(); }
    void Visit(Fields& v) override;

    // "Karla has joined", "Karla and 2 others have left"
    static std::string DescribeNotice(const SquadronChatMessage& i_Message, const SquadronChat& i_Chat);

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    SquadronChatMessage m_Message;
    Ref<UISwitchController> m_Switch; // layer "type": "message", "own", "notice", "invitation"
    Ref<UIElement_Avatar> m_Avatar;
    Ref<TextLabel> m_Name, m_Text, m_Notice, m_Time;
    Ref<HoverTip> m_AllNames;
    Ref<ZoNGUIButtonHandle> m_ReportButton, m_JoinButton;
    Listening m_WhileEnabled;
    Event<UIElement_Squadrons_ChatMessage&> m_OnActionEvent; // reported, or accepted: as the message is
};

class UIElement_SquadronTalk : public UIElementBase {
public:
    void Show(const SquadronChat& i_Chat);
    EventPort<const SquadronChatMessage&>& onActionEvent() { return m_OnActionEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    using Row = UIElement_Squadrons_ChatMessage;
    struct Shown {
        Ref<Row> row;
        float top = 0; // below the first of all
    };
    void Drop(Shown& io_Shown);
    void Add(const SquadronChatMessage& i_Message, const SquadronChat& i_Chat);
    void OnAction(Row& i_Row) { m_OnActionEvent.Raise(i_Row.message()); }
    bool IsAtEnd() const;

    Ref<ScrollArea> m_ScrollView;
    Ref<SceneObject> m_Pattern;
    Ref<Transform> m_Holder;
    std::deque<Shown> m_Rows;
    std::vector<Ref<Row>> m_Idle;
    float m_End = 0;
    double m_NextAge = 0;
    Event<const SquadronChatMessage&> m_OnActionEvent;
};

} // namespace game
