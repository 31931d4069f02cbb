// These pages show how the followed aircraft is: speed, height and throttle, its health, and which of its parts have
// suffered.
#pragma once

#include "engine/math/gradient.h"
#include "engine/ui/controls.h"
#include "engine/ui/label.h"
#include "framework/core/timers.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/hud/hud_page.h"

namespace game {

class UIPage_Gauge : public HudPage {
public:
    void Visit(Fields& v) override;

protected:
    void OnReferencesChanged() override { Refresh(); }
    void OnOpen() override; // after the units were changed, too
    void OnTick() override { Refresh(); }

private:
    void Refresh();
    int m_ShownSpeed = -1, m_ShownAltitude = -1;
    Ref<TextLabel> m_SpeedLabel, m_AltimetryLabel;
    Gradient m_AltimetryLabelGradient; // from the ground to where the aircraft is at its best
    Ref<Gauge> m_Throttle;
};

class UIPage_Healthbar : public HudPage {
public:
    void Visit(Fields& v) override;

protected:
    void OnTick() override;

private:
    Ref<Gauge> m_Healthbar;
    Gradient m_Colors;
};

// A silhouette of one piece for each part that can be damaged. Whole parts are nearly clear.
class UIPage_AircraftPartDamageIndicator : public HudPage {
public:
    void Visit(Fields& v) override;

protected:
    void OnReferencesChanged() override;
    void OnOpen() override { Refresh(); }
    void OnTick() override { Refresh(); }

private:
    struct Part {
        std::string id;
        Ref<TextureImage> sprite; // of a picture beside the aircraft's shape
        void Visit(Fields& v);
    };
    void Refresh();
    Ref<Visual> m_SilhouetteRoot;
    std::vector<Part> m_Parts;
    Gradient m_DamageGradient; // whole, destroyed
};

// Where the last hit came from, as seen from the aircraft; it fades.
class UIPage_DamageIndicator : public HudPage {
public:
    void Visit(Fields& v) override;

protected:
    void OnReferencesChanged() override;
    void OnOpen() override;
    void OnTick() override;
    void OnClose() override;

private:
    void Listen();
    void OnEntityDamaged(EntityHealth&, const EntityHealthDamageSource& i_Source,
                         const EntityDamagedEventParams& i_Params);
    Ref<Visual> m_Pivot;
    float m_Showtime = 1; // s
    SimpleTimer m_Shown;
    bool m_bOpened = false;
    Listening m_WhileOpen;
};

} // namespace game
