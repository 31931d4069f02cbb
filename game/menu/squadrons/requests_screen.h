// This screen lists who asks to come into a closed squadron. Its leaders decide.
#pragma once

#include "game/menu/squadrons/squadron_page.h"

namespace game {

class UIContent_Squadrons_Requests : public SquadronPage {
public:
    EventPort<int64_t, bool>& onAnswerEvent() { return m_OnAnswerEvent.port(); } // to whom, and whether he may come
    void Visit(Fields& v) override;

protected:
    Tab tab() const override { return Tab::Requests; }
    void Refresh() override;

private:
    void Accept(int64_t i_Player) { m_OnAnswerEvent.Raise(i_Player, true); }
    void Reject(int64_t i_Player) { m_OnAnswerEvent.Raise(i_Player, false); }
    Ref<ListView> m_List;
    Ref<SceneObject> m_Empty;
    Event<int64_t, bool> m_OnAnswerEvent;
};

} // namespace game
