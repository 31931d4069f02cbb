// These messages tell what has just happened, in a few words over the flight: at the player's own hits a small line,
// for all that concerns the match one large one. Each message has a rank; while one is read, less important ones are
// dropped for good.
#pragma once

#include "engine/audio/audio_source.h"
#include "engine/ui/label.h"
#include "game/match/combat/places/control_point.h"
#include "game/match/combat/places/ground_target.h"
#include "game/match/hud/objective_mark.h"

#include <optional>

namespace game {

struct EventMessageKind {
    std::string_view key; // of its text
    bool bHit;            // in the small line; else in the large one
    int priority;         // 0 is the most important
};

// The two lines of messages, and the rules by which they change.
class EventMessageSlots {
public:
    struct Slot {
        std::string text;
        std::optional<ObjectiveLook> place; // that it is about
        int priority = -1;                  // nothing is shown
        float time = 0;
    };
    static const EventMessageKind& Find(std::string_view i_Key); // one that is not in the table is a mode's own
    float duration = 3, hitDuration = 1.2f;                      // s
    bool Offer(const EventMessageKind& i_Kind, std::string i_Text, std::optional<ObjectiveLook> i_Place = {});
    void Step(float i_DeltaTime);
    void Clear();
    const Slot& slot(bool i_bHit) const { return m_Slots[i_bHit]; }

private:
    Slot m_Slots[2];
};

class UIPage_EventMessage : public ObjectivePage {
public:
    void Visit(Fields& v) override;

    // What the loss of an aircraft means where kills win: one side has lost so many now. Empty: nothing to speak of.
    static std::string_view KillMessage(Side i_Side, int i_Lost, int i_KillsToWin);

protected:
    void OnAwakeCallback() override;
    void OnReferencesChanged() override;
    void OnOpen() override;
    void OnLateTick() override;
    void OnClose() override;

private:
    void Offer(std::string_view i_Key, int i_Number = 0, std::optional<ObjectiveLook> i_Place = {});
    void Follow();
    void FollowPoint(ControlPoint& i_Point);
    void FollowTarget(GroundTarget& i_Target);
    void OnValuesChanged(ControlPoint& i_Point);
    void OnControlChanged(const ControlPoint& i_Point, Team* i_Before, Team* i_Now);
    void OnTargetDamaged(GroundTarget& i_Target, const EntityDamagedEventParams& i_Params);
    void OnHit(const EntityHealthDamageSource& i_Source, const EntityDamagedEventParams& i_Params, bool i_bAircraft);
    void OnAircraftLost(PlayerInstance& i_Player);
    void ShowHits();
    void TellWave(); // also one that came while the page was closed: he chose an aircraft, or had the menu open
    struct Hits {    // of the player, in this frame
        int bombed = 0, bombDestroyed = 0;
        bool bGun = false, bAircraft = false, bDestroyed = false;
    } m_Hits;
    Ref<TextLabel> m_Message, m_HitMessage;
    Ref<UIElement_ObjectiveBase> m_Pin; // before the message
    float m_PinGap = 40;                // units
    Ref<AudioSource> m_AudioSource;
    Ref<AudioClip> m_HitSound, m_DestroyedSound; // of the player's own guns and bombs
    EventMessageSlots m_Slots;
    int m_LastWave = -1; // that he has been told of
    bool m_bOpened = false, m_bBegun = false;
    Listening m_WhileOpen;
};

} // namespace game
