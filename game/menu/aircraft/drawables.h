// Skills and traits as the widget for drawable things shows them.
#pragma once

#include "game/economy/skill_trees.h"
#include "game/menu/aircraft/drawable.h"

namespace game::Drawables {

std::string SkillName(const PTD_SkillTree::Node& i_Skill);
UIElement_Drawable::Data OfSkill(int i_Tier, const std::string& i_SkillId);
UIElement_Drawable::Data OfTrait(const std::string& i_AircraftId, int i_Index);

} // namespace game::Drawables
