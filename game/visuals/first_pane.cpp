/*
 * Wires the controls of a pane to the scene as it is created: clicks are counted in the status
 * line and passed on to the flight, and the slider sets the camera's distance. The list makes up
 * its rows from their index.
 */
#include "game/visuals/first_pane.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/text/text.h"
#include "game/visuals/showcase.h"

namespace game {

void FirstPane::Visit(Fields& v) {
    v("button", button);
    v("slider", slider);
    v("status", status);
    v("list", list);
    v("fading", fading);
}

void FirstPane::OnCreated() {
    if (button)
        button->onClick.Add([this] {
            // The count goes up before it is compared, so the first click already gives the
            // singular.
            status->SetText(Format("{0} waves back", ++m_Waves == 1 ? std::string("One fisherman")
                                                                    : std::to_string(m_Waves) + " fishermen"));
            if (auto* flight = FindComponent<PatrolFlight>()) flight->Wag();
        });
    if (slider)
        slider->onChange.Add([this] {
            if (auto* camera = FindComponent<OrbitCamera>()) camera->distance = Lerp(11, 60, slider->value());
        });
    if (list) {
        // The filler is set before the count, so rows that the count brings up can be filled.
        list->onFill = [](SceneObject& row, int index) {
            row.Find("Label")->GetComponent<TextLabel>()->SetText(Format("Sortie {0}", index + 1));
            // Between 20.0 and 109.9: index 30 gives 1110 % 900 = 210, so 41.0 km.
            row.Find("Value")->GetComponent<TextLabel>()->SetText(
                Format("{0:0.0} km", 20 + float(index * 37 % 900) / 10));
        };
        list->SetCount(1000);
    }
    if (fading) StartRoutine(FadeHint());
}

Routine FirstPane::FadeHint() {
    co_await RealSeconds{6};
    FadeTween::Begin(fading->object(), 1.5f, 0);
}

} // namespace game

template struct engine::Class<game::FirstPane>;
