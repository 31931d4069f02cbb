// A briefing: the film that this game shows for a reward. A hint with its picture, a bar that runs down, and a way out without
// reward. The next one is another hint. See game/publisher/ads.h for who wants one to be watched.
#pragma once

#include "engine/ui/controls.h"
#include "framework/core/timers.h"
#include "framework/ui/screens/screen.h"
#include "game/publisher/ads.h"

namespace game {

class UIContent_Film : public UIContent_Screen {
public:
    void Play(std::function<void(bool i_bSeenToItsEnd)> i_OnEnd); // once
    void ContentDidAppear() override;
    void ContentWillDisappear() override;
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    void End(bool i_bSeenToItsEnd);
    Ref<Gauge> m_Bar;
    Ref<TextLabel> m_TimeLabel;
    Ref<ZoNGUIButtonHandle> m_LeaveButton;
    std::function<void(bool)> m_OnEnd;
    SimpleTimer m_Timer;
};

class FilmSource : public AdsSource {
public:
    bool IsReady(const std::string&) override { return true; }
    void Load(const std::string&) override {}
    void Show(const std::string& i_AdUnit) override;

private:
    void Tell(AdEvent::Kind i_Kind, const std::string& i_AdUnit) { m_OnAdEvent.Raise({i_Kind, i_AdUnit, "game"}); }
};

} // namespace game
