/*
 * Puts translated text into labels and builds the keys under which names are looked up. A label
 * component fetches its text when it is created and, if told to refresh, each time it is enabled.
 * The functions below it only join strings; GetLocalizedText is the one that looks a key up.
 */
#include "framework/ui/widgets/localized_label.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/text/characters.h"
#include "framework/runtime/localization.h"

namespace framework {

void UILocalizedLabel::Visit(Fields& v) {
    v("key", m_Key);
    v("refresh", m_bRefresh);
}
void UILocalizedLabel::UpdateLabel() {
    TextLabel* label = GetComponent<TextLabel>();
    // Without a key the label keeps the text it was authored with.
    if (label && !m_Key.empty()) label->SetText(QLocalization::Get(m_Key));
}
void UILocalizedLabel::OnCreated() {
    UpdateLabel();
}
void UILocalizedLabel::OnEnabled() {
    // Text fetched at creation would otherwise stay as it was when the object is shown again.
    if (m_bRefresh) UpdateLabel();
}

void UILocalizedLabelWithTable::Visit(Fields& v) {
    UILocalizedLabel::Visit(v);
    v("table", m_Table);
}
void UILocalizedLabelWithTable::RepositionTable() {
    if (m_Table) m_Table->Reposition();
}

namespace UILocalizationUtils {
// An empty id gives an empty key, not a remnant such as "_name".
static std::string Key(const char* i_Before, const std::string& i_Id, const char* i_After) {
    return i_Id.empty() ? "" : i_Before + i_Id + i_After;
}
std::string GetLocalizedText(const std::string& i_Key) {
    return QLocalization::Get(i_Key);
}
std::string Aircraft::BuildNameId(const std::string& id) {
    return Key("", id, "_name");
}
std::string Aircraft::BuildNameShortId(const std::string& id) {
    return Key("", id, "_name_short");
}
std::string Aircraft::BuildTagId(const std::string& tag) {
    return Key("tag_", tag, "");
}
std::string Aircraft::BuildTagShortId(const std::string& tag) {
    return Key("tag_short_", tag, "");
}
// Socket ids are lowered first, so "M2" becomes "mg_m2_socket_name"; aircraft ids and tags keep
// their case.
std::string GunSocket::BuildNameId(const std::string& id) {
    return Key("mg_", ToLower(id), "_socket_name");
}
std::string GunSocket::BuildNameShortId(const std::string& id) {
    return Key("mg_", ToLower(id), "_socket_name_short");
}
std::string ArmamentSocket::BuildNameId(const std::string& id) {
    return Key("bomb_", ToLower(id), "_socket_name");
}
std::string ArmamentSocket::BuildNameShortId(const std::string& id) {
    return Key("bomb_", ToLower(id), "_socket_name_short");
}
} // namespace UILocalizationUtils

} // namespace framework

// Outside framework, as the template belongs to engine.
template struct engine::Class<framework::UILocalizedLabel>;
template struct engine::Class<framework::UILocalizedLabelWithTable>;
