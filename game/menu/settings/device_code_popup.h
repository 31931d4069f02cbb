// Shows the code with which the player goes on at another machine, how to use it there, and how long it is good for.
#pragma once

#include "framework/ui/screens/popups.h"
#include "game/common/namespace.h"

namespace game {

struct MakeDeviceCodeResult;

class UIContent_Popup_DeviceCode : public UIContent_Popup_Message {
public:
    static void Show(const MakeDeviceCodeResult& i_Code, Action i_OnAnotherOne);
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    void Refresh();
    void AskWhetherTheOtherPlays();
    Ref<TextLabel> m_CodeLabel, m_TimeLabel;
    std::string m_Code;
    double m_End = 0; // real time
    int m_Told = -1;
    bool m_bAsking = false;
    Action m_OnAnotherOne;
};

} // namespace game
