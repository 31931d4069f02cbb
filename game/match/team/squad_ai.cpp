/*
 * Keeps a squad's list of members and the squad pointer inside the bots in step: AddBot sets both,
 * RemoveBot takes both back, and Clear relies on RemoveBot to shorten the list until it is empty.
 */
#include "game/match/team/squad_ai.h"

#include "game/match/team/bot_ai.h"
#include "game/match/team/mission_ai.h"

namespace game {

void SquadAi::Begin(const MissionAi& i_Mission, bool i_bTemporary) {
    m_Mission = &i_Mission;
    m_bIsTemporary = i_bTemporary;
}
void SquadAi::Clear() {
    while (!m_Members.empty()) RemoveBot(*m_Members.back().bot);
    m_Mission = nullptr;
    m_bIsTemporary = false;
}
void SquadAi::AddBot(BotAi& i_Bot) {
    i_Bot.ResetSelectedAction();
    i_Bot.SetSquad(this);
    m_Members.push_back({.bot = &i_Bot});
}
void SquadAi::RemoveBot(BotAi& i_Bot) {
    if (i_Bot.squad() != this) return;
    i_Bot.SetSquad(nullptr);
    i_Bot.ResetSelectedAction();
    std::erase_if(m_Members, [&](const Member& i_Member) { return i_Member.bot == &i_Bot; });
}
// Without a mission there are no rules to fulfil, so the squad counts as ready.
bool SquadAi::IsReadyForMission() const {
    return !m_Mission || m_Mission->rules->IsFullFilled(m_Mission->target, *this);
}

} // namespace game
