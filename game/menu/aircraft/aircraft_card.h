// One aircraft as a card: its picture, and how far the player has come with it. Blueprints build it, upgrades complete it.
// The tech tree and the hangar's setup are made of these.
#pragma once

#include "engine/ui/image.h"
#include "framework/ui/widgets/dynamic_sprite.h"
#include "framework/ui/widgets/hover_tip.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"

namespace game {

class UIElement_TechTree_Aircraft : public UIElementBase {
public:
    void SetAircraft(const std::string& i_AircraftId); // an empty id: nothing is shown
    void UpdateAircraftStatus();
    // The note stands where the card usually names the kind of aircraft.
    void SetNote(const std::string& i_Note) { Bind(m_Tag, i_Note); }
    enum class Place : int32_t { None, Hangar, Aces }; // where the player has put it
    void SetPlace(Place i_Place);
    const std::string& aircraftId() const { return m_AircraftId; }
    EventPort<const std::string&>& onAircraftSelectedEvent() { return m_OnAircraftSelectedEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }
    void OnUpdate() override;

private:
    void UpdateTip();
    void UpdateFigures(bool i_bOwned);
    std::string m_AircraftId;
    std::string m_HowToGetIt; // of one that is not the player's
    bool m_bComingSoon = false, m_bUpgradable = false;
    Place m_Place = Place::None;
    Ref<ZoNGUIButtonHandle> m_Button;
    Ref<UIElement_ABSprite> m_Picture;
    Ref<TextLabel> m_Name, m_Tag, m_Progress, m_Timer;
    Ref<Gauge> m_ProgressBar;
    Ref<Visual> m_Rarity;
    Ref<UISwitchController> m_Switch; // layer "default": "locked", "blueprints", "upgrades", "maxed", "soon"
    Ref<SceneObject> m_Details, m_NewMark, m_UpgradableMark, m_PowerRoot, m_TrophiesRoot;
    Ref<AtlasImage> m_PlaceMark;
    Ref<TextLabel> m_Power, m_Trophies;
    Ref<HoverTip> m_Tip;
    Listening m_WhileEnabled;
    Event<const std::string&> m_OnAircraftSelectedEvent;
};

} // namespace game
