// The pieces of the skill tree: a skill in its cell, and all lines between them.
#pragma once

#include "engine/ui/image.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/economy/hangar/skill_trees.h"

namespace game {

// A skill of the tree: a sign, with its value or price. A panel has the words.
class UIElement_SkillTree_Node : public UIElementBase {
public:
    void Show(int i_Tier, const std::string& i_SkillId);
    void SetChosen(bool i_bChosen) { Bind(m_Switch, "chosen", i_bChosen ? "yes" : "no"); }
    const std::string& skillId() const { return m_SkillId; }
    EventPort<UIElement_SkillTree_Node&>& onSelectedEvent() { return m_OnSelectedEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    std::string m_SkillId;
    Ref<AtlasImage> m_Icon;
    Ref<UIElement_ABSprite> m_Picture; // of the aircraft, when it is for one alone
    Ref<TextLabel> m_Value, m_Price;
    Ref<Gauge> m_Bar;
    Ref<UISwitchController> m_Switch; // layers "default": how far it is; "chosen"
    Ref<ZoNGUIButtonHandle> m_Button;
    Listening m_WhileEnabled;
    Event<UIElement_SkillTree_Node&> m_OnSelectedEvent;
};

// Draws all lines between the skills, as one widget.
class UIElement_SkillTree_Lines : public AtlasImage {
public:
    struct Line {
        Vector2 from, to; // in its own space
        bool bLit;        // leads on from what is unlocked
    };
    void SetLines(std::vector<Line> i_Lines, float i_Gap); // between two columns: in its middle lines go up and down
    void Fill(Geometry& o_Geometry) override;
    void Visit(Fields& v) override;

private:
    std::vector<Line> m_Lines;
    Color m_Lit;
    float m_Thickness = 4, m_Gap = 0;
};

} // namespace game
