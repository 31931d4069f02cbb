// A sign over every other aircraft and every place that is fought about, or at the edge of the screen towards it.
//
// How large and how clear a sign is goes by its distance, as a part of a reference distance: the fields of the template say
// from where on what is seen. Of several enemies one stands out, with his distance: whom to chase. Who has just hit the player
// has a ring and his name as soon as he is seen; from where he does it tell the threats.
#pragma once

#include "engine/math/curve.h"
#include "engine/ui/controls.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/hud/objective_mark.h"

namespace game {

class UIElement_Objective : public Component, protected UIBinder {
public:
    void SetReferenceDistanceScale(float i_Scale) { m_ReferenceDistanceScale = std::max(i_Scale, 0.f); }
    void SetIsInScreen(bool i_bInside);
    virtual void SetDistance(float i_Distance);
    void SetColor(const Color& i_Color) { Bind(m_ColoredWidgets, i_Color); }
    void Visit(Fields& v) override;

protected:
    float PartOf(float i_Distance) const; // 0..1 of the reference distance
    bool m_bInside = true;

private:
    float m_ReferenceDistance = 3000, m_ReferenceDistanceScale = 1;
    Ref<SceneObject> m_InScreenLayoutRoot, m_OutScreenLayoutRoot;
    Curve m_InScreenAlpha = Curve::Linear(0.5f, 1, 1, 0.1f), m_InScreenScale = Curve::Linear(0, 1, 1, 0.5f);
    Curve m_OutScreenAlpha = m_InScreenAlpha, m_OutScreenScale = m_InScreenScale;
    std::vector<Ref<Visual>> m_ColoredWidgets;
};

class UIElement_AircraftObjective : public UIElement_Objective {
public:
    struct Look {
        bool bFriend = false, bBoss = false, bGroup = false; // the last: of the player's own squadron
        bool bPrey = false, bAttacker = false;
        float health = -1; // below 0: it is not shown
        bool operator==(const Look&) const = default;
    };
    void SetLook(const Look& i_Look);
    // Names are put together and laid out for another aircraft, not in each frame.
    bool IsNamed(const PlayerInstance* i_Player, const std::string& i_AircraftId) const {
        return m_Player == i_Player && m_AircraftId == i_AircraftId;
    }
    void SetNames(const PlayerInstance* i_Player, const std::string& i_AircraftId);
    void SetDistance(float i_Distance) override;
    // Last of all: words that would lie over those of a nearer aircraft are left out.
    void PlaceWords(WordSpace& io_Space);
    float rank() const { return m_Look.bFriend ? m_DistanceNow + 1e6f : m_DistanceNow; } // whose words go first
    void Visit(Fields& v) override;

private:
    void ApplyTargetSize(int i_Side);
    void PlaceNote(WordSpace& io_Space);                                  // beside a sign at the edge
    Ref<SceneObject> m_Skull, m_Group, m_Friend, m_Above, m_Names, m_Far; // the last one in place of the box
    Ref<SceneObject> m_FriendAside, m_EnemyAside;                         // at the edge of the screen
    float m_NamesHeight = 30;                                             // above an enemy's distance
    Ref<SceneObject> m_Attack;                                            // the ring
    Ref<TextLabel> m_PlayerName, m_ModelName, m_Distance, m_Note;
    float m_PreyScale = 1.3f, m_OthersScale = 0.8f, m_OthersAlpha = 0.6f; // of enemies, against what distance says
    Ref<Visual> m_Target;
    Ref<Gauge> m_HealthBar;
    float m_SkullDistance = 0.5f, m_PlayerNameDistance = 0.5f, m_ModelNameDistance = 0.8f, m_DistanceDistance = 0.67f,
          m_HealthDistance = 0.5f;
    Vector2 m_TargetDistanceInterval{0.067f, 0.5f};
    float m_TargetMaxAlphaDistance = 0.1f, m_MinTargetSize = 24, m_MaxTargetSize = 90; // units
    Curve m_TargetSizeCurve = Curve::Linear(0, 1, 0.5f, 0);
    Look m_Look;
    const PlayerInstance* m_Player = nullptr; // only compared: he may be known later than his aircraft
    std::string m_AircraftId;
    int m_Side = -1, m_ShownDistance = -1;
    float m_DistanceNow = 0;
    bool m_bNamesShown = false, m_bDistanceShown = false;
};

// The sign over a control point or a ground target.
class UIElement_GroundObjective : public UIElement_Objective {
public:
    UIElement_ObjectiveBase* pin() const { return m_Pin.get(); }
    void Visit(Fields& v) override;

private:
    Ref<UIElement_ObjectiveBase> m_Pin;
};

class UIPage_Objectives : public ObjectivePage {
public:
    // How far it is to an enemy, where turning counts as a way, too: the least is chased.
    static float WayTo(const Transform& i_Own, const Vector3& i_Enemy);
    void Visit(Fields& v) override;

protected:
    void OnAwakeCallback() override;
    void OnReferencesChanged() override;
    void OnOpen() override;
    void OnLateTick() override { UpdateObjectives(); }
    void OnClose() override;

private:
    void Listen();
    void OnEntityDamaged(EntityHealth&, const EntityHealthDamageSource& i_Source,
                         const EntityDamagedEventParams& i_Params);
    void ChoosePrey();
    void UpdateObjectives();
    void PlaceWords();
    void Mark(const Aircraft& i_Aircraft);
    float HealthOf(const Aircraft& i_Aircraft, Side i_Side) const; // below 0: it is not told
    void Mark(const Seen& i_Seen);
    Ref<UIElement_AircraftObjective> m_AircraftObjectiveTemplate;
    Ref<UIElement_GroundObjective> m_GroundObjectiveTemplate;
    int32_t m_MaxAircraftObjectives = 32, m_MaxGroundObjectives = 24;
    float m_GroundShift = 50; // m above the place
    float m_BossReferenceDistanceScale = 2;
    float m_EdgeMargin = 26; // units that a sign keeps from the edge
    Color m_BossColor{1, 1, 1};
    bool m_bHealthbars = false;
    WidgetSet<UIElement_AircraftObjective> m_AircraftObjectives;
    WordSpace m_Words;
    std::vector<UIElement_AircraftObjective*> m_InOrder;
    WidgetSet<UIElement_GroundObjective> m_GroundObjectives;
    Ref<SceneObject> m_Prey, m_Attacker;
    float m_AttackerTimer = 0; // s that he is still marked
    bool m_bOpened = false;
    Listening m_WhileOpen;
};

} // namespace game
