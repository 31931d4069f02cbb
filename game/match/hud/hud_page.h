// The base of the pages that draw over the world: where a thing is on the screen, whose it is, and in which colour.
//
//   const ScreenPlace seen = PlaceOnScreen(aircraft.position());
//   if (seen.bInside) marker->transform().SetLocalPosition(seen.place);
#pragma once

#include "engine/objects/scene_object.h"
#include "engine/ui/label.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/match/rules/match_page.h"

#include <functional>

namespace engine {
class Camera;
}

namespace game {

class Aircraft;
class GroupObjective;
class Unit;

struct ScreenPlace {
    Vector3 place;        // in a page, from its middle
    bool bInside = false; // else it is where a line from the middle to the thing leaves the screen
    float depth = 0;
};
// From what a camera says of a point: 0..1 across the view, and how far ahead.
ScreenPlace PlaceOnScreen(const Vector3& i_Viewport, Vector2 i_WindowSize);

// Whose something is, by the player's eyes.
enum class Side : int32_t { Neutral, Own, Enemy };

class HudPage : public MatchPage, protected UIBinder {
public:
    // Of the enemy, and on the ground: something to drop bombs on, if the aircraft goes on like this.
    static bool HasTargetAhead(const SceneObject& i_Aircraft, float i_Reach);

protected:
    static Camera* camera(); // that draws the match
    ScreenPlace PlaceOnScreen(const Vector3& i_Point) const;
    // A sign at the edge is seen whole, and writes over nothing that has to be read.
    ScreenPlace InsideOf(ScreenPlace i_Place, float i_Margin) const;
    float DistanceTo(const Vector3& i_Point) const; // from whom the camera follows
    Team* ownTeam() const;                          // the player's; in a free flight that of his aircraft
    Team* opponentTeam() const;                     // the first other one
    Side SideOf(const Team* i_Team) const;
    Side SideOf(const SceneObject& i_Entity) const; // a free flight has names of teams, but no teams
    // Of another team than whom the camera follows: while one watches an enemy, the own comrades are.
    bool IsAgainstFollowed(const SceneObject& i_Entity) const;
    static Color ColorOf(Side i_Side);
    bool IsOfOwnLobby(const PlayerInstance* i_Player) const; // he came into the match together with the player
    Color ColorOfPilot(const PlayerInstance* i_Player, Side i_Side) const;
    std::string NameOfPilot(const std::string& i_PlayerId) const;        // empty: nobody has told it
    const PlayerInstance* PlayerOf(const SceneObject* i_Aircraft) const; // who flies it; none in a free flight

    // All that can be seen, but for the own aircraft and wrecks.
    void ForEachAircraft(const std::function<void(Aircraft&)>& i_Call) const;
    static void ForEachUnit(const std::function<void(Unit&)>& i_Call);
};

// Where an aircraft will be when the bullets that leave now arrive; a target that does not fly is where it is.
Vector3 PlaceToAimAt(const SceneObject& i_Shooter, const SceneObject& i_Target, float i_TimeForNone);
std::string ShortNameOfAircraft(const std::string& i_AircraftId);
std::string NameWithTier(const std::string& i_AircraftId); // "Fulmar (II)"; without the tier when nobody sells it
std::string NameWithKind(const std::string& i_AircraftId); // "Fulmar (Multirole II)"
std::string NameOfUnit(const std::string& i_UnitId);
const GroupObjective* PlaceOf(const Unit& i_Unit); // the point or target that it belongs to

// Keeps words of several signs from lying over each other: who asks first keeps his.
class WordSpace {
public:
    static void Reserve(const Ref<Visual>& i_Sign); // text or picture: nobody writes over it while it is seen
    void Begin(const Transform& i_Page, Vector2 i_WindowSize);
    bool Take(const Rect& i_Box);                          // false: somebody's words are there
    float MoveInside(float i_Middle, float i_Width) const; // to be read whole, too
private:
    static std::vector<Ref<Visual>> s_Reserved;
    std::vector<Rect> m_Taken;
    float m_Width = 0;
};

// As many copies of a widget as a page may need at once, made when it begins. Each frame fills them from the front, and
// hides the others. A widget stays with its key as long as that one is shown, so that what fades in it does not jump.
template <class T>
class WidgetSet {
public:
    void Make(const Ref<T>& i_Original, int i_Count) {
        if (!i_Original) return;
        i_Original->object().SetActive(false);
        for (int i = 0; i < i_Count; ++i) {
            SceneObject* copy = Instantiate(i_Original->object(), i_Original->object().parent());
            copy->SetActive(false);
            m_Slots.push_back({copy->template GetComponent<T>()});
        }
    }
    void Begin() {
        for (Slot& slot : m_Slots) slot.bUsed = false;
    }
    T* Show(const void* i_Key) { // none: all are in use
        Slot* found = nullptr;
        for (Slot& slot : m_Slots) {
            if (slot.bUsed) continue;
            if (slot.key == i_Key) {
                found = &slot;
                break;
            }
            if (!found || (found->key && !slot.key)) found = &slot;
        }
        if (!found || !found->widget) return nullptr;
        found->bUsed = true;
        found->key = i_Key;
        found->widget->object().SetActive(true);
        return found->widget.get();
    }
    void End() {
        for (Slot& slot : m_Slots) {
            if (slot.bUsed || !slot.key) continue;
            slot.key = nullptr;
            if (slot.widget) slot.widget->object().SetActive(false);
        }
    }
    template <class F>
    void ForShown(F i_Call) {
        for (Slot& slot : m_Slots)
            if (slot.bUsed && slot.widget && slot.widget->object().activeSelf()) i_Call(*slot.widget);
    }
    size_t size() const { return m_Slots.size(); }
    T* At(size_t i_Index) const { return i_Index < m_Slots.size() ? m_Slots[i_Index].widget.get() : nullptr; }

private:
    struct Slot {
        Ref<T> widget;
        const void* key = nullptr;
        bool bUsed = false;
    };
    std::vector<Slot> m_Slots;
};

} // namespace game
