// The page with which a player drops bombs and fires rockets: one chip shows what would leave next, how many there are, and
// whether it has to be loaded first. Details are told for a moment after another one was chosen.
#pragma once

#include "game/match/combat/armaments/armaments.h"
#include "game/match/hud/gun_widgets.h"
#include "game/match/hud/input_page.h"

namespace game {

class UIElement_Armaments : public Component, protected UIBinder {
public:
    void SetReferenceGo(SceneObject* i_Aircraft);
    void SetVisible(bool i_bVisible);
    void SetBombMode(bool i_bBombs); // in the bomb sight nothing else can be chosen
    void ClearActions();
    void UpdateHUD();
    void Tick();
    bool HasBombReady() const; // it leaves with the next press
    bool bHasLaunched() const { return m_bHasLaunched; }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    void Select(int i_Direction);
    void UpdateVisibility();
    void UpdateContent();
    void OnMainClicked() { m_bMainButtonClicked = true; }
    Ref<SceneObject> m_Content, m_Details, m_BombIcon, m_RocketIcon;
    Ref<ZoNGUIButtonHandle> m_MainButton, m_LeftArrowButton, m_RightArrowButton;
    Ref<UIBasicSprite> m_SlotOut;
    Ref<TextLabel> m_ContentLabel, m_MainLabel, m_DetailsLabel, m_SocketLabel;
    Color m_DefaultColor, m_RechargeColor;
    float m_DetailsTime = 3; // s
    Ref<Armaments> m_Armaments;
    bool m_bVisible = true, m_bBombAllowedOnly = false, m_bMainButtonClicked = false, m_bHasLaunched = false;
    float m_DetailsTimer = 0;
    Listening m_WhileEnabled;
};

class UIPage_InputArmaments : public UIPage_Input, protected UIBinder {
public:
    void SetArmamentsVisible(bool i_bVisible) {
        if (m_Armaments) m_Armaments->SetVisible(i_bVisible);
    }
    void Visit(Fields& v) override;

protected:
    void PreReferenceGoSet() override;
    void PostReferenceGoSet() override;
    void OnTakeControl() override;
    void OnReleaseControl() override;
    void OnControl() override;

private:
    void Teach(bool i_bInSight);
    Ref<UIElement_Armaments> m_Armaments;
    Ref<UIElement_CameraZoom> m_CameraBomb; // of bombers, into the bomb sight and back
    // In the first battles, when something to bomb lies ahead: how one gets into the sight, and then what drops them.
    Ref<SceneObject> m_SightGlow, m_SightHint, m_DropGlow;
    int32_t m_LessonBattles = 0;
    float m_SightReach = 2500, m_DropReach = 900; // m; what leaves earlier falls short
    bool m_bKnowsSight = false;
    Listening m_WhileControlling;
};

} // namespace game
