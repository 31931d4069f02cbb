// The state of the menu with the skill trees: skills are unlocked and drawn here, and the battles of the day pay their tokens.
#pragma once

#include "framework/runtime/fsm.h"
#include "game/menu/aircraft/drawable.h"
#include "game/menu/base/purchase.h"

namespace game {

class MainMenu_SkillTree : public ZoFsmState {
public:
    // What it will show. Without a tier it is that of the hangar, without a skill the first that can be unlocked.
    void Choose(int i_Tier = -1, std::string i_SkillId = {});

protected:
    void OnEnterState() override;
    void OnExitState() override;

private:
    void Unlock(const std::string& i_SkillId);
    void Draw(const std::string& i_SkillId, const UIElement_Drawable::Offer& i_Offer);
    void Claim(int32_t i_Step);
    void ClaimBonus(int32_t i_Step);
    int m_Tier = -1;
    std::string m_SkillId;
    Listening m_WhileHere;
    PurchasePage m_Page;
};

} // namespace game
