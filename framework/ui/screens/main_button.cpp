/*
 * Clicks a button by the return key when exactly one main button can be reached. Enabled main
 * buttons enter a list that the instances share, and each looks for the key in its own update,
 * counts its rivals from that list and clicks itself when there are none. The frame of the last
 * answer is shared too, so one frame brings at most one such click.
 */
#include "framework/ui/screens/main_button.h"

#include "engine/input/input.h"
#include "engine/objects/fields.h"
#include "engine/render/camera.h"
#include "engine/time/clock.h"
#include "engine/ui/controls.h"
#include "engine/ui/stage.h"

#include <algorithm>

namespace framework {

static std::vector<MainButton*>& InView() {
    static std::vector<MainButton*> s_Buttons;
    return s_Buttons;
}

void MainButton::Visit(Fields& v) {
    v("main", m_bMain);
}
void MainButton::OnEnabled() {
    if (m_bMain) InView().push_back(this);
}
void MainButton::OnDisabled() {
    std::erase(InView(), this);
}

bool MainButton::IsInReach() const {
    const auto* button = GetComponent<PushButton>();
    const auto* box = GetComponent<Box>();
    const Stage* stage = box ? box->stage() : nullptr;
    if (!button || !button->IsEnabled() || !stage || !stage->camera()) return false;
    const auto corners = box->localCorners();
    // Only the point halfway between two corners is tested. The hit has to be this very object, so
    // whatever catches the pointer there puts the button out of reach.
    const Vector3 middle = stage->camera()->WorldToScreen(transform().TransformPoint((corners[0] + corners[2]) / 2));
    return Pointer::HitAt({middle.x, middle.y}) == &object();
}
void MainButton::Click() {
    // Gathered before the first call, so that a handler which changes the object's components does
    // not disturb the loop over them.
    std::vector<Ref<Component>> listeners;
    for (Component* component : object().components())
        if (dynamic_cast<PointerHandler*>(component)) listeners.emplace_back(component);
    for (const auto& listener : listeners) // one of them may close the page
        if (listener && listener->IsActiveAndEnabled()) dynamic_cast<PointerHandler&>(*listener).OnClick();
}
void MainButton::OnUpdate() {
    static int64_t s_Answered = 0; // what opens in this frame does not hear the same key
    if (!m_bMain || !Pointer::bAllowed || !Input::IsKeyPressed("Return") || s_Answered == Clock::frame) return;
    if (Pointer::selected() && Pointer::selected()->GetComponent<TextField>())
        return; // it has a use for the key itself
    const std::vector<MainButton*>& all = InView();
    const auto others = std::count_if(
        all.begin(), all.end(), [this](const MainButton* i_Other) { return i_Other != this && i_Other->IsInReach(); });
    if (others > 0 || !IsInReach()) return;
    s_Answered = Clock::frame;
    Click();
}

} // namespace framework

template struct engine::Class<framework::MainButton>;
