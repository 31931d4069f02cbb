/*
 * Runs the client's side of a match as a chain of states: choosing an aircraft, waiting for it,
 * flying, watching the wreck, then choosing again or watching others, until the end. A state does
 * its entry work in the constructor, and its Update returns the next state, or None to stay; those
 * that have something to undo do it in the destructor. They hand things on through the shared
 * MatchView, such as the aircraft that Fly stores and AircraftDestroyed still shows. Each state
 * before End tests for the end of the game first, so that nothing else delays it.
 */
#include "game/match/rules/client_states.h"

#include "framework/backend/function_queue.h"
#include "game/common/game_input.h"
#include "game/common/game_options.h"
#include "game/match/ai/aim_assist.h"
#include "game/match/ai/aircraft_ai_utils.h"
#include "game/match/ai/height_assist.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/aircraft/aircraft_audio.h"
#include "game/match/aircraft/bomb_target.h"
#include "game/match/aircraft/machine_pilot.h"
#include "game/match/combat/places/map_references.h"
#include "game/match/rules/camera_styles.h"
#include "game/match/rules/match_reports.h"
#include "game/player/user.h"
#include "game/titledata/client_settings.h"
#include "game/titledata/match/match_rules.h"

namespace game {

namespace Styles = GameData::AssetId::CameraSetEntryId;

namespace {

// Does nothing for a null aircraft or one without a MachinePilot, so callers may pass what they
// have.
void SetAiMode(const SceneObject* i_Aircraft, AiMode i_Mode) {
    auto* ai = i_Aircraft ? i_Aircraft->GetComponent<MachinePilot>() : nullptr;
    if (ai) ai->SetAiMode(i_Mode);
}

// The menu over the running match, for who flies and for who watches.
class PauseMenu {
public:
    PauseMenu(GameModeClient& i_Client, MatchView& io_View, std::string i_LeaveTexts)
        : m_Client(i_Client), m_View(io_View), m_LeaveTexts(std::move(i_LeaveTexts)) {}
    // A state can end while the menu or the question is open, for instance when the aircraft
    // falls; both are closed here so that the next state doesn't inherit them.
    ~PauseMenu() {
        Show(false);
        m_View.bLeaving = false;
        m_Client.CloseCommonDialog();
    }
    // The order matters: a confirmation is passed on once only, a cancel frees the menu again, and
    // while the question is open no other wish gets through. If pause and resume come together,
    // pause wins.
    void Update(const MatchView::Wishes& i_Wishes) {
        if (i_Wishes.bLeaveConfirmed && !std::exchange(m_bLeaveRaised, true))
            return m_Client.RaiseLeaveRequestedEvent();
        if (i_Wishes.bLeaveCanceled) m_View.bLeaving = false;
        if (m_View.bLeaving) return;
        if (i_Wishes.bPause || i_Wishes.bResume) return Show(i_Wishes.bPause);
        if (!i_Wishes.bLeave) return;
        m_View.bLeaving = true;
        m_Client.AskWhetherToLeave(m_LeaveTexts);
    }

private:
    void Show(bool i_bShow) {
        if (std::exchange(m_View.bInPause, i_bShow) == i_bShow) return;
        // Opening notes the input method and closing compares with it, so a change is reported
        // once, when the menu closes, and not for each try in between.
        const FlightInputMethod before = std::exchange(m_InputMethod, GameOptions::option_FlightInputMethodMain());
        if (!i_bShow && before != m_InputMethod) MatchReports::ChangedInputMethod(m_Client);
        if (!m_Client.aircraftCamera()) return;
        i_bShow ? m_Client.aircraftCamera()->NotifyGamePause() : m_Client.aircraftCamera()->NotifyGameUnpause();
    }
    GameModeClient& m_Client;
    MatchView& m_View;
    std::string m_LeaveTexts;
    FlightInputMethod m_InputMethod = GameOptions::option_FlightInputMethodMain();
    bool m_bLeaveRaised = false;
};

// The pointer is tested before its health, and a wreck doesn't count, so the callers never start
// on a dead aircraft.
bool CanBeWatched(const PlayerInstance& i_Player) { // wave aircraft come and go too fast
    return i_Player.competitor().waveIndex < 0 && i_Player.currentAircraftGo() &&
           EntityHealth::IsAlive(i_Player.currentAircraftGo());
}

class AircraftSelection final : public MatchState {
public:
    // Clears the last choice; otherwise Update would send the old slot again at once.
    AircraftSelection(GameModeClient& i_Client, MatchView& io_View) : MatchState(i_Client, io_View) {
        m_View.selectedAircraftIndex = -1;
        m_Client.SetCameraTarget(nullptr, {});
    }
    // An aircraft that already flies or an empty hangar is dealt with before any request is sent,
    // since the player then has nothing to choose.
    GameState Update(float, const Wishes&) override {
        constexpr float c_StartTimerTolerance = 0.25f; // s: a request that comes too early waits at the master
        if (mode().bGameEnded()) return GameState::End;
        if (!mode().IsGameReallyStarted(c_StartTimerTolerance)) return GameState::None;
        if (player() && player()->currentAircraftGo()) return GameState::Fly;    // one that the master launched
        if (player() && player()->bIsHangarEmpty()) return GameState::Spectator; // the last one fell before it was seen
        if (player() && player()->hangarSlotCount() == 1) m_Client.AircraftSelection_SelectAircraft(0); // no choice
        if (m_View.selectedAircraftIndex < 0) return GameState::None;
        m_Client.SendAircraftRequest(m_View.selectedAircraftIndex);
        return GameState::WaitingForAircraft;
    }
};

class WaitingForAircraft final : public MatchState {
public:
    WaitingForAircraft(GameModeClient& i_Client, MatchView& io_View) : MatchState(i_Client, io_View) {}
    GameState Update(float, const Wishes&) override {
        if (mode().bGameEnded()) return GameState::End;
        if (player() && player()->currentAircraftGo()) return GameState::Fly;
        if (player() && player()->bIsHangarEmpty()) return GameState::Spectator;
        // Back to the selection, whose constructor clears the slot, so that the refused request
        // isn't simply repeated from the old index.
        if (!m_View.refusal) return GameState::None;
        Log::Info("[MatchController] Aircraft request rejected: {}", m_View.refusal->ToString());
        return GameState::AircraftSelection;
    }
};

// Within its walls the own engine is louder, and all others are farther away.
class CockpitSound {
public:
    ~CockpitSound() { Listen(nullptr); }
    void Listen(const VehicleCameraComponent* i_Camera) {
        const bool bInside = i_Camera && i_Camera->currentCameraStyleId() == Styles::COCKPIT;
        // Acts only when the camera goes in or out. The flag is kept even if the snapshot fails to
        // load, so the load isn't tried again in each update.
        if (std::exchange(m_bInside, bInside) == bInside) return;
        const auto snapshot = Assets::Load<AudioMixerSnapshot>(bInside ? "audio/main/Cockpit" : "audio/main/Match");
        if (snapshot) snapshot->TransitionTo(CameraParameters::s_CameraParam_ZoomTransitionTime);
    }

private:
    bool m_bInside = false;
};

class Fly final : public MatchState {
public:
    Fly(GameModeClient& i_Client, MatchView& io_View)
        : MatchState(i_Client, io_View), m_Menu(i_Client, io_View, "dialog_leave") {
        // Both ways into this state, from the selection and from waiting, have just tested
        // player() and its aircraft, hence no test here.
        m_View.aircraft = player()->currentAircraftGo();
        // Forgets who shot down the previous aircraft, or the next loss could be put down to him.
        m_View.destroyer = {};
        if (Aircraft* aircraft = player()->currentAircraft(); aircraft && aircraft->aircraftPhysics())
            aircraft->aircraftPhysics()->aircraftState().SetActualThrottle(1);
        m_Client.SetCameraTarget(m_View.aircraft.get(), CameraStyles::Initial(m_View.aircraft.get()));
        if (InputUtility::HasTilt()) InputUtility::UpdateCalibration(); // as he holds it now, that is straight ahead
        HelpPilot();
        mode().combat().aircrafts.onDestroyedEvent().Subscribe(this, &Fly::OnAircraftDestroyed);
        mode().combat().units.onDestroyedEvent().Subscribe(this, &Fly::OnUnitDestroyed);
        MatchReports::TookOff(m_Client);
        Explain(IsFirstFlight());
    }
    // The members go after this body: first the lesson and the automatic flight end, then the
    // cockpit sound, then the menu.
    ~Fly() override {
        Explain(false);
        SetOutOfBounds(false);
    }
    GameState Update(float, const Wishes& i_Wishes) override {
        if (mode().bGameEnded()) return GameState::End;
        // Taken before the lesson is closed, so the key press that ends it doesn't reach the menu
        // in the same update.
        const bool bReads = m_View.bExplains; // the way out is the same key as that to the menu
        if (i_Wishes.bLessonRead && bReads) {
            MatchReports::ReadLesson();
            Explain(false);
        }
        m_Cockpit.Listen(m_Client.aircraftCamera());
        // With a limit of 1000 he is out above 1000 but in again only at 980 or below.
        SetOutOfBounds(IsOutOfBounds(m_View.bOutOfBounds ? 0.98f : 1)); // not in and out again at the edge itself
        if (!bReads) m_Menu.Update(i_Wishes);
        if (i_Wishes.bZoom) ToggleZoom();
        if (i_Wishes.bNext || i_Wishes.bPrev)
            m_Client.SetCameraTarget(FindNextToWatch(mode(), m_Client.GetAircraftTarget(), i_Wishes.bNext ? 1 : -1),
                                     CameraStyles::External());
        const SceneObject* seen = m_Client.GetAircraftTarget(); // developers look at others, too
        // When the other aircraft being looked at dies, the camera returns to his own; a living
        // one may be watched on.
        if (m_View.aircraft && seen != m_View.aircraft.get() && !EntityHealth::IsAlive(seen))
            m_Client.SetCameraTarget(m_View.aircraft.get(), CameraStyles::Initial(m_View.aircraft.get()));
        // Compares with the stored aircraft, so this ends both when the player has none and when
        // he already has another one.
        const bool bFlies = m_View.aircraft && player() && player()->currentAircraftGo() == m_View.aircraft.get();
        return bFlies ? GameState::None : GameState::AircraftDestroyed;
    }

private:
    void OnAircraftDestroyed(EntityHealth&, const EntityHealthDamageSource& i_Source, const EntityDamagedEventParams&) {
        MatchReports::Did(m_Client, "KilledPlane", i_Source);
        // The source's player id counts only when it is marked valid; aim assist hears of the
        // player's own kills alone.
        const bool bOwn = player() && i_Source.bValidSourcePlayerId && i_Source.sourcePlayerId == player()->playerId();
        if (bOwn) AircraftAimAssistUtility::NotifyKill(player()->currentAircraft());
    }
    void OnUnitDestroyed(EntityHealth&, const EntityHealthDamageSource& i_Source, const EntityDamagedEventParams&) {
        MatchReports::Did(m_Client, "KilledGround", i_Source);
    }
    // bExplained is kept in the view and outlasts this state, so a second take-off in the match
    // brings no second lesson.
    bool IsFirstFlight() const {
        return GamePlayFab::Get<PTD_ClientSettings>()->gameSettings.bShowAdvancedTutorialPopup && IsTutorialMatch() &&
               !m_View.bExplained;
    }
    void Explain(bool i_bExplain) {
        // Keeps Halt and the camera's pause in pairs: calling it with the state it already has
        // does nothing, which lets the destructor call it in any case.
        if (std::exchange(m_View.bExplains, i_bExplain) == i_bExplain) return;
        m_View.bExplained = true;
        m_Client.Halt(i_bExplain);
        if (!m_Client.aircraftCamera()) return;
        i_bExplain ? m_Client.aircraftCamera()->NotifyGamePause() : m_Client.aircraftCamera()->NotifyGameUnpause();
    }
    void HelpPilot() {
        Aircraft* aircraft = player()->currentAircraft();
        if (!aircraft) return;
        const bool bBomber = aircraft->entityRole() == IEntityAircraft::Role::Bomber; // it has a sight of its own
        m_View.aircraft->GetOrAddComponent<AircraftBombTargetController>()->SetEnabled(!bBomber);
        AircraftAimAssistUtility::ApplyOptions(aircraft, player()->competitor().playerLevel, mode().bAimAssist());
        AircraftHeightAssist::Help(aircraft, player()->competitor().playerLevel);
    }
    // i_Part scales both limits, height above the map's centre and distance. Without settings or
    // aircraft it reports being inside, so no automatic flight starts.
    bool IsOutOfBounds(float i_Part) const {
        const auto* settings = GamePlayFab::Get<PTD_GameplaySettings>();
        if (!settings || !m_View.aircraft) return false;
        const Transform& place = m_View.aircraft->transform();
        const float height = place.position().y - MapReferences::mapCenterMain().y;
        return height > settings->maxDistanceFromCombatY * i_Part || AircraftAIUtils::IsOutOfBounds(&place, i_Part);
    }
    void SetOutOfBounds(bool i_bOut) { // it is flown back for him
        if (std::exchange(m_View.bOutOfBounds, i_bOut) != i_bOut)
            SetAiMode(m_View.aircraft.get(), i_bOut ? AiMode::OutOfBounds : AiMode::Disabled);
    }
    void ToggleZoom() {
        VehicleCameraComponent* camera = m_Client.aircraftCamera();
        if (!camera) return;
        const ZoName now = camera->currentCameraStyleId(), zoom = CameraStyles::Zoom(*camera, m_View.aircraft.get());
        // After the last bomb Zoom returns nothing, yet the camera may still be in the bomb sight;
        // the second test makes sure the button leads out of it.
        const bool bBack = now == zoom || now == Styles::BOMBER;
        if (!bBack && zoom == ZoName()) return;
        m_Client.SelectCamera(bBack ? CameraStyles::External() : zoom,
                              now == Styles::BOMBER || zoom == Styles::BOMBER
                                  ? 0 // a cut: nobody flies through the floor
                                  : CameraParameters::s_CameraParam_ZoomTransitionTime);
    }
    PauseMenu m_Menu;
    CockpitSound m_Cockpit;
};

class AircraftDestroyed final : public MatchState {
public:
    AircraftDestroyed(GameModeClient& i_Client, MatchView& io_View) : MatchState(i_Client, io_View) {
        m_Client.SetCameraTarget(m_View.aircraft.get(), Styles::DEATH);
        const auto* aircraft = m_View.aircraft ? m_View.aircraft->GetComponent<Aircraft>() : nullptr;
        MatchReports::Went(m_Client, m_View.destroyer, aircraft ? aircraft->settings().aircraftId : "");
    }
    // The view holds the aircraft until here because the camera and the timer in Update still
    // refer to it.
    ~AircraftDestroyed() override { m_View.aircraft = nullptr; }
    GameState Update(float i_DeltaTime, const Wishes&) override {
        if (mode().bGameEnded()) return GameState::End;
        m_Timer -= i_DeltaTime;
        // Ends early if the wreck disappears before the time is up, as there is nothing left to
        // show.
        if (m_View.aircraft && m_Timer > 0) return GameState::None;
        return player() && player()->bIsHangarEmpty() ? GameState::Spectator : GameState::AircraftSelection;
    }

private:
    // mode() can be used here since the base class is constructed before the members.
    float m_Timer = mode().deathCameraTime();
};

// Whoever has no aircraft left watches the others, friends and enemies, one after the other; first the one that shot him down.
class Spectator final : public MatchState {
public:
    Spectator(GameModeClient& i_Client, MatchView& io_View)
        : MatchState(i_Client, io_View), m_Menu(i_Client, io_View, "dialog_spectator_leave") {
        // Remembered from the moment of entry: true if no aircraft is left to be lost by going, or
        // if there is no player at all.
        m_View.bSafeToLeave = !player() || player()->bIsHangarEmpty();
        const PlayerInstance* first = m_View.destroyer.bValidSourcePlayerId
                                          ? mode().GetPlayerInstanceByPlayerId(m_View.destroyer.sourcePlayerId)
                                          : player();
        // Starts with the destroyer, or with the player's own aircraft if no valid player shot him
        // down; if that one can't be watched, the next in line is taken.
        Watch(first && CanBeWatched(*first) ? first->currentAircraftGo() : FindNext(1));
    }
    GameState Update(float i_DeltaTime, const Wishes& i_Wishes) override {
        if (mode().bGameEnded()) return GameState::End;
        if (!m_View.bSafeToLeave && !player()->HasAircraft()) return GameState::AircraftSelection; // the bot's fell
        m_Menu.Update(i_Wishes);
        if (i_Wishes.bNext || i_Wishes.bPrev) Watch(FindNext(i_Wishes.bNext ? 1 : -1));
        // Three cases: without a target it looks for one in each update; a target that has just
        // died is shown as a wreck for the death camera's time; otherwise the timer runs, and
        // moves on after a wreck or in automatic mode. The timer counts only in this last case.
        if (!m_Target && !m_bWatchesWreck) { // somebody takes off again
            if (SceneObject* next = FindNext(1)) Watch(next);
        } else if (!m_bWatchesWreck && !EntityHealth::IsAlive(m_Target.get())) {
            m_bWatchesWreck = true;
            m_Timer = mode().deathCameraTime();
            m_Client.SelectCamera(Styles::DEATH, 0);
        } else if ((m_Timer -= i_DeltaTime) <= 0 && (m_bWatchesWreck || m_Settings.bAutomaticSpectatorMode)) {
            Watch(FindNext(1));
        }
        return GameState::None;
    }

private:
    SceneObject* FindNext(int i_Step) const { return FindNextToWatch(mode(), m_Target.get(), i_Step); }
    void Watch(SceneObject* i_Aircraft) {
        m_bWatchesWreck = false;
        // At least a second, so a setting of 0 doesn't jump to another aircraft in each update.
        m_Timer = std::max(m_Settings.automaticSpectatorModeChangeTime, 1.f);
        // If the search comes round to the same aircraft, only the timer starts anew and the
        // camera is left alone. Null goes on, to clear the camera's target.
        if (m_Target.get() == i_Aircraft && i_Aircraft) return;
        m_Target = i_Aircraft;
        m_Client.SetCameraTarget(i_Aircraft, CameraStyles::External());
    }
    const ClientSettings::GameSettings& m_Settings = GamePlayFab::Get<PTD_ClientSettings>()->gameSettings;
    PauseMenu m_Menu;
    Ref<SceneObject> m_Target;
    bool m_bWatchesWreck = false;
    float m_Timer = 0;
};

class End final : public MatchState {
public:
    End(GameModeClient& i_Client, MatchView& io_View) : MatchState(i_Client, io_View) {
        const Team* team = m_Client.referenceTeam();
        // Without a winner the name is empty, and the test for that keeps a draw from counting as
        // a victory. DescribeEnd needs the result, so it comes after.
        m_View.bVictory =
            team && !mode().end().winnerTeamName.empty() && mode().end().winnerTeamName == team->teamName();
        m_View.endText = mode().DescribeEnd(mode().end(), m_View.bVictory);
        if (player()) SetAiMode(player()->currentAircraftGo(), AiMode::Patrol); // his hands are free to read
    }
    GameState Update(float, const Wishes&) override {
        // The match slows down below it, a reader doesn't.
        m_Timer -= float(Clock::unscaledDeltaTime);
        // Both are needed: five seconds of real time and the confirmation. No state follows from
        // here; bEndSeen is the signal that this one is done.
        if (m_Timer <= 0 && m_Client.bEndConfirmed()) m_View.bEndSeen = true;
        SceneObject* target = m_Client.GetAircraftTarget();
        // The exchange runs only once the target is dead, so the death view is set a single time,
        // for the first wreck.
        if (!target)
            m_Client.SetCameraTarget(nullptr, {});
        else if (!EntityHealth::IsAlive(target) && !std::exchange(m_bWatchesWreck, true))
            m_Client.SetCameraTarget(target, Styles::DEATH);
        return GameState::None;
    }

private:
    float m_Timer = 5; // s at least
    bool m_bWatchesWreck = false;
};

} // namespace

// Missing statistics mean no tutorial, unlike a count of 0 battles, which is what it asks for.
bool IsTutorialMatch() {
    const auto* statistics = ZoGamePlayFabManager::statisticsMain();
    return GamePlayFab::Get<PTD_ClientSettings>()->gameSettings.bAdvancedTutorialEnabled && Network::bOfflineMode() &&
           statistics && statistics->TotPlayedBattles() == 0;
}
// Walks the players in a circle from the one seen and returns the first that can be watched. The
// seen one is tried last, so it comes back if it is the only one; null if there is none.
SceneObject* FindNextToWatch(const GameMode& i_Mode, const SceneObject* i_Seen, int i_Step) {
    const int count = i_Mode.playerInstanceCount();
    // If nobody is seen, the start lies just outside the list: with 4 players, a step of 1 begins
    // at 0 and a step of -1 at 3.
    int index = i_Step > 0 ? -1 : count;
    for (int i = 0; i < count; ++i) {
        if (i_Seen && i_Mode.GetPlayerInstanceByIndex(i)->currentAircraftGo() == i_Seen) index = i;
    }
    for (int tried = 0; tried < count; ++tried) {
        // Adding count keeps the remainder from going negative: from 0 back by one of 4 gives 3.
        index = (index + i_Step + count) % count;
        const PlayerInstance* next = i_Mode.GetPlayerInstanceByIndex(index);
        if (CanBeWatched(*next)) return next->currentAircraftGo();
    }
    return nullptr;
}

// Making a state already enters it, as the constructors move the camera and write to the view;
// make one only when it is to take over. The caller owns it, and gets null for None.
std::unique_ptr<MatchState> MatchState::Make(GameState i_State, GameModeClient& i_Client, MatchView& io_View) {
    switch (i_State) {
        case GameState::AircraftSelection:
            return std::make_unique<AircraftSelection>(i_Client, io_View);
        case GameState::WaitingForAircraft:
            return std::make_unique<WaitingForAircraft>(i_Client, io_View);
        case GameState::Fly:
            return std::make_unique<Fly>(i_Client, io_View);
        case GameState::AircraftDestroyed:
            return std::make_unique<AircraftDestroyed>(i_Client, io_View);
        case GameState::Spectator:
            return std::make_unique<Spectator>(i_Client, io_View);
        case GameState::End:
            return std::make_unique<End>(i_Client, io_View);
        default:
            return nullptr;
    }
}

} // namespace game
