#include "game/match/hud/device_look.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/time/clock.h"
#include "framework/runtime/localization.h"

#include "engine/text/characters.h"
#include "engine/text/text.h"

#include <functional>

namespace game {

void DeviceLook::OnUpdate() {
    auto* looks = GetComponent<UISwitch>();
    const std::string wanted(NameOf(Input::device()));
    if (looks && looks->currentState().name() != wanted) looks->SetState(wanted, true);
}

void StepsBack::Visit(Fields& v) {
    v("watches", m_Watches);
    v("bar", m_Bar);
    v("limit", m_Limit);
    v("after", m_After);
    v("alpha", m_Alpha);
    v("fadeTime", m_FadeTime);
}
size_t StepsBack::Look() const {
    size_t look = 17;
    auto add = [&](size_t i_Value) { look = look * 31 + i_Value; };
    for (const auto& watched : m_Watches) {
        if (!watched) continue;
        add(watched->object().activeInHierarchy());
        if (auto* label = dynamic_cast<TextLabel*>(watched.get())) add(std::hash<std::string>()(label->text()));
        if (auto* sprite = dynamic_cast<UIBasicSprite*>(watched.get())) add(size_t(sprite->fillAmount() * 50));
    }
    if (m_Bar) add(size_t(m_Bar->value() * 100));
    return look;
}
bool StepsBack::IsUrgent() const {
    return m_Bar && m_Bar->value() < m_Limit;
}
void StepsBack::OnEnabled() {
    m_Quiet = 0;
}
void StepsBack::OnUpdate() {
    auto* box = GetComponent<Box>();
    if (!box) return;
    if (std::exchange(m_Seen, Look()) != m_Seen || IsUrgent())
        m_Quiet = 0;
    else
        m_Quiet += Clock::deltaTime;
    const float alpha = Lerp(1, m_Alpha, Clamp01((m_Quiet - m_After) / m_FadeTime));
    if (box->alpha() != alpha) box->SetAlpha(alpha);
}

void KeyName::Visit(Fields& v) {
    v("action", m_Action);
    v("mouse", m_Mouse);
    v("text", m_Text);
}
std::string KeyName::Of(std::string_view i_Action, int i_MouseButton, InputDevice i_Device) {
    if (i_Device == InputDevice::Keys && i_MouseButton >= 0)
        return QLocalization::Get("key_mouse" + std::to_string(i_MouseButton));
    std::string source = Input::SourceOf(i_Action, i_Device), text;
    if (QLocalization::TryGet("key_" + ToLower(source), text)) return text;
    const size_t blank = source.find(' ');
    if (i_Device != InputDevice::Pad || blank == std::string::npos) return source;
    source.erase(0, blank + 1);
    if (source.size() == 1) source[0] = char(std::toupper(source[0])); // as it stands on the button
    return source;
}
void KeyName::OnEnabled() {
    m_Shown = Input::device();
    std::string name = Of(m_Action, m_Mouse, m_Shown);
    if (!m_Text.empty())
        name = SafeFormat(QLocalization::Get(m_Text + (m_Shown == InputDevice::Finger ? "_finger" : "")), name);
    UIBinder::Bind(GetComponent<TextLabel>(), name);
}
void KeyName::OnUpdate() {
    if (m_Shown != Input::device()) OnEnabled();
}

} // namespace game

template struct engine::Class<game::DeviceLook>;
template struct engine::Class<game::StepsBack>;
template struct engine::Class<game::KeyName>;
