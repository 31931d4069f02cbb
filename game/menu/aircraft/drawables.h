// Skills and traits as the widget for drawable things shows them.
#pragma once

#include "game/economy/hangar/skill_trees.h"
#include "game/menu/aircraft/drawable.h"
#include "game/titledata/hangar/traits.h"

namespace game::Drawables {

std::string SkillName(const PTD_SkillTree::Node& i_Skill);
UIElement_Drawable::Data OfSkill(int i_Tier, const std::string& i_SkillId);
UIElement_Drawable::Data OfTrait(const std::string& i_AircraftId, int i_Index);

// Those among the prices of draws of which the player has some: the top bar shows them.
std::vector<Currency> Vouchers(const std::vector<PTD_SkillTree::RerollPriceEntry>& i_Prices);
std::vector<Currency> Vouchers(const std::vector<PTD_AircraftTraitsLine::RerollPrice>& i_Prices);

} // namespace game::Drawables
