// A place on the ground that is fought about, as a mark: on the strip at the top, over the place itself, on the radar. One's
// own are round, the enemy's stand on a corner; how full it is tells how much is left of it. One that is lost soon blinks.
#pragma once

#include "engine/ui/basic_sprite.h"
#include "game/match/hud/hud_page.h"

namespace game {

struct ObjectiveLook {
    std::string name; // "A"
    Side side = Side::Neutral;
    float left = 1;                   // of its units' health, or of the hold on it
    float ownPart = 0, enemyPart = 0; // of a neutral one, on the way to being taken
    bool bDestroyed = false;
    bool bWhole = false; // a neutral one without a fight about it: its mark is full, and white
    bool operator==(const ObjectiveLook&) const = default;
};
enum class BlinkMode : int32_t { None, Normal, HighSpeed };

class UIElement_ObjectiveBase : public Component, protected UIBinder {
public:
    void SetLook(const ObjectiveLook& i_Look, const Color& i_Own, const Color& i_Enemy);
    void SetBlinkMode(BlinkMode i_Mode);
    void UpdateBlink(float i_DeltaTime);
    void Visit(Fields& v) override;

private:
    Ref<TextLabel> m_Label;
    Ref<SceneObject> m_Round, m_Angular, m_Destruction;
    Ref<UIBasicSprite> m_RoundBar, m_AngularBar, m_BarOutL, m_BarOutR;
    Ref<Visual> m_Blink;
    float m_MinSection = 0.05f, m_BlinkDuration = 0.5f;
    Color m_BlinkColor{1, 235 / 255.f, 4 / 255.f};
    ObjectiveLook m_Look{.name = "\n"}; // none yet
    BlinkMode m_BlinkMode = BlinkMode::None;
    float m_BlinkFactor = 0;
};

// A page that shows all objectives, points first, each with what is needed to show it.
class ObjectivePage : public HudPage {
protected:
    struct Seen {
        const GroupObjective* objective;
        bool bTarget; // to be destroyed; else to be held
    };
    static void ForEachObjective(const std::function<void(const Seen&)>& i_Call);
    ObjectiveLook LookOf(const Seen& i_Seen) const;
    ObjectiveLook LookOf(
        const Unit& i_Unit) const; // of the place that it belongs to; a full white one when it has gone
    void Show(UIElement_ObjectiveBase& o_Mark, const Seen& i_Seen) const;
};

// The strips at the top: points in the middle, targets beside each other, one's own on the left.
class UIPage_Objectives_Strip : public ObjectivePage {
public:
    // How urgent the enemy's points are: he wins when he holds them all.
    static BlinkMode BlinkOf(int i_Points, int i_Enemys);
    void Visit(Fields& v) override;

protected:
    void OnAwakeCallback() override;
    void OnOpen() override { Refresh(); }
    void OnTick() override;

private:
    void Refresh();
    Ref<UIElement_ObjectiveBase> m_Template;
    int32_t m_PoolSize = 14;
    float m_Step = 52;       // from one mark to the next
    float m_Interval = 0.1f; // s between two looks: sums over all units
    float m_Wait = 0;
    WidgetSet<UIElement_ObjectiveBase> m_Marks;
};

} // namespace game
