// What the pilot reads while flying.
#pragma once

#include "engine/math/gradient.h"
#include "engine/ui/controls.h"
#include "engine/ui/label.h"
#include "game/match/combat/entity_health.h"
#include "game/match/rules/match_page.h"

namespace game {

class UIPage_Gauge : public MatchPage { // speed, height, course, and where the nose points
public:
    void Visit(Fields& v) override;

protected:
    void OnReferencesChanged() override { Refresh(); }
    void OnOpen() override { Refresh(); }
    void OnTick() override { Refresh(); }
    void OnLateTick() override;

private:
    void Refresh();
    Ref<TextLabel> m_SpeedLabel, m_AltimetryLabel, m_HeadingLabel;
    Ref<Visual> m_Sight;
    float m_SightDistance = 400; // m ahead, where the guns meet
};

// A sign over every other aircraft and over what is fought about on the ground, and how far away it is.
class UIPage_AircraftMarkers : public MatchPage {
public:
    void Visit(Fields& v) override;

protected:
    void OnLateTick() override;

private:
    void Mark(const Vector3& i_Place, const std::string& i_Team, const std::string& i_Name);
    SceneObject* MarkerAt(bool i_bAlly, size_t i_Index);
    Ref<SceneObject> m_Template, m_AllyTemplate; // of markers; their child "Distance" is a label
    std::vector<Ref<SceneObject>> m_Markers[2];  // of enemies, of allies
    size_t m_Shown[2] = {};
    float m_Range = 6000;
};

class UIPage_Healthbar : public MatchPage {
public:
    void Visit(Fields& v) override;

protected:
    void OnTick() override;

private:
    Ref<Gauge> m_Healthbar;
};

} // namespace game
