// A road of rewards: stations at equal distances, each at what it asks for, and a bar between them that shows how far one has
// come. It begins where something waits, and leads back there when one has scrolled away.
//
//   m_Road->SetStations({100, 250, 500});
//   m_Road->Fill<UIElement_Milestone>([&](UIElement_Milestone& station, int i) { station.SetMilestone(milestones[i]); });
//   m_Road->SetProgress(300, 410);                 // now, and the most ever
//   m_Road->SetGoal(2);                            // the next one to take
//
// Whoever fills the bar by a rule of his own says places in distances instead: SetFill(1.5f).
#pragma once

#include "engine/ui/scroll.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"

namespace game {

// Where things are on a road, in distances between two stations. Before a first station that asks for something, the road
// begins with a distance for it.
struct RoadLine {
    std::vector<int32_t> needed; // rising
    bool HasStart() const { return !needed.empty() && needed.front() > 0; }
    float PlaceOf(int i_Station) const { return float(i_Station + (HasStart() ? 1 : 0)); }
    float PlaceOfValue(int32_t i_Value) const; // between two stations it grows evenly; never beyond the last
    float length() const { return needed.empty() ? 0 : PlaceOf(int(needed.size()) - 1); }
};

class UIElement_Road : public UIElementBase {
public:
    const RoadLine& line() const { return m_Line; }
    void SetStations(std::vector<int32_t> i_Needed); // of each, in rising order
    template <class T, class F>
    void Fill(F i_FillStation) {
        m_OnFill = [fill = std::move(i_FillStation)](SceneObject& object, int index) {
            if (T* station = object.GetComponent<T>()) fill(*station, index);
        };
        Refresh();
    }
    void Refresh(); // what the stations show

    void SetProgress(int32_t i_Current, int32_t i_Highest);
    void SetFill(float i_Current, float i_Highest = 0);
    void SetThumbText(const std::string& i_Text) { Bind(m_ThumbText, i_Text); }
    void SetGoal(int i_Station) { m_Goal = i_Station; } // -1: how far one is
    void ShowGoal(bool i_bAtOnce);
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }
    void OnUpdate() override;

private:
    float XOf(float i_Place) const { return m_Margin + i_Place * m_Distance; }
    float GoalX() const { return XOf(m_Goal >= 0 ? m_Line.PlaceOf(m_Goal) : m_Current); }
    void Arrange();
    struct Station {
        Ref<SceneObject> object;
        int index = -1;
    };
    Ref<ScrollArea> m_Area;
    Ref<Visual> m_Track;        // as long as the whole road; stations stand on it
    Ref<SceneObject> m_Station; // the template of one
    Ref<Gauge> m_CurrentBar, m_HighestBar;
    Ref<Transform> m_Thumb;
    Ref<TextLabel> m_ThumbText;
    Ref<ZoNGUIButtonHandle> m_LeftButton, m_RightButton; // back to the goal
    float m_Distance = 240, m_Margin = 160;

    RoadLine m_Line;
    std::function<void(SceneObject& i_Station, int i_Index)> m_OnFill;
    std::vector<Station> m_Stations; // few, that follow the view
    float m_Current = 0;
    int m_Goal = -1;
    Listening m_WhileEnabled;
};

} // namespace game
