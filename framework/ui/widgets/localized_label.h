// Labels that show the text of a key.
#pragma once

#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "framework/core/namespace.h"

namespace framework {

class UILocalizedLabel : public Component {
public:
    void UpdateLabel();
    void SetKey(std::string i_Key) {
        m_Key = std::move(i_Key);
        UpdateLabel();
    }
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;
    void OnEnabled() override;

private:
    std::string m_Key;
    bool m_bRefresh = false; // each time it is shown, not only once
};

// A localized label in a table, which is laid out anew when the text changes.
class UILocalizedLabelWithTable : public UILocalizedLabel {
public:
    void RepositionTable();
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override { RepositionTable(); }
    void OnStart() override { RepositionTable(); }

private:
    Ref<FlowTable> m_Table;
};

// Texts of what the game names by id: aircraft and their tags, sockets for guns and bombs.
namespace UILocalizationUtils {
std::string GetLocalizedText(const std::string& i_Key);
namespace Aircraft {
std::string BuildNameId(const std::string& i_AircraftId);
std::string BuildNameShortId(const std::string& i_AircraftId);
std::string BuildTagId(const std::string& i_Tag);
std::string BuildTagShortId(const std::string& i_Tag);
} // namespace Aircraft
namespace GunSocket {
std::string BuildNameId(const std::string& i_SocketId);
std::string BuildNameShortId(const std::string& i_SocketId);
} // namespace GunSocket
namespace ArmamentSocket {
std::string BuildNameId(const std::string& i_SocketId);
std::string BuildNameShortId(const std::string& i_SocketId);
} // namespace ArmamentSocket
inline std::string GetLocalizedAircraftName(const std::string& id) {
    return GetLocalizedText(Aircraft::BuildNameId(id));
}
inline std::string GetLocalizedAircraftNameShort(const std::string& id) {
    return GetLocalizedText(Aircraft::BuildNameShortId(id));
}
inline std::string GetLocalizedAircraftTag(const std::string& tag) {
    return GetLocalizedText(Aircraft::BuildTagId(tag));
}
inline std::string GetLocalizedAircraftTagShort(const std::string& tag) {
    return GetLocalizedText(Aircraft::BuildTagShortId(tag));
}
inline std::string GetLocalizedGunSocketName(const std::string& id) {
    return GetLocalizedText(GunSocket::BuildNameId(id));
}
inline std::string GetLocalizedGunSocketNameShort(const std::string& id) {
    return GetLocalizedText(GunSocket::BuildNameShortId(id));
}
inline std::string GetLocalizedArmamentSocketName(const std::string& id) {
    return GetLocalizedText(ArmamentSocket::BuildNameId(id));
}
inline std::string GetLocalizedArmamentSocketNameShort(const std::string& id) {
    return GetLocalizedText(ArmamentSocket::BuildNameShortId(id));
}
} // namespace UILocalizationUtils

} // namespace framework
