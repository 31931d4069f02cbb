// The scene of the menu as a machine: it loads what the menu needs, lets the player in, and leaves for a match. Each match ends
// with a fresh load of the scene, so it always begins at Setup.
#pragma once

#include "engine/audio/audio_source.h"
#include "framework/runtime/fsm.h"
#include "framework/runtime/time_scale_manager.h"
#include "game/common/namespace.h"

namespace game {

class Menu : public ZoFsm, public IZoTimeScaleProvider {
public:
    std::string startingStateName() const override { return "Setup"; }
    void Visit(Fields& v) override;

protected:
    void OnInitialize() override;
    void OnUninitialize() override;
    void OnStartFsm() override;
    void OnStopFsm() override;

private:
    void ClearModules();
    template <class T>
    T* AddStep(const char* i_Name, void (Menu::*i_OnCompleted)());
    void Setup_OnCompletedEvent() { PushState("LoadHangar"); }
    void LoadHangar_OnCompletedEvent() { PushState("LoadUI"); }
    void LoadUI_OnCompletedEvent();
    void CollectMatch_OnCompletedEvent() { PushState("EnteringMainMenu"); }
    void EnteringMainMenu_OnCompletedEvent();
    void NoteTime(const char* i_Step);
    Routine TellTimes();
    Ref<AudioSource> m_Music;
    double m_StartTime = 0, m_StepTime = 0;
    std::string m_Times; // what each step took
};

} // namespace game
