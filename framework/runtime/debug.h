// The studio's log: lines go to the outputs that its settings name, and to none before it is initialised.
#pragma once

#include "engine/objects/asset.h"
#include "framework/runtime/singleton.h"

#include <fmt/format.h>

#include <memory>
#include <string>
#include <vector>

namespace framework {

// Initialize makes outputs by class name and casts them to this type, so an output has to derive
// from it and be registered under its name.
class IZoDebug : public Tracked {
public:
    virtual void Log(const std::string& i_Message) = 0;
    virtual void LogWarning(const std::string& i_Message) = 0;
    virtual void LogError(const std::string& i_Message) = 0;
    // Called for true conditions as well; the output decides what to do with either.
    virtual void Assert(bool i_bCondition, const std::string& i_Message) = 0;
};

// Ignores assertions: acting on them takes another output.
class ZoPlatformDebug : public IZoDebug {
public:
    void Log(const std::string& i_Message) override;
    void LogWarning(const std::string& i_Message) override;
    void LogError(const std::string& i_Message) override;
    void Assert(bool, const std::string&) override {}
};

class ZoDebugSettings : public SettingsAsset {
public:
    void Visit(Fields& v) override;
    int debugEntryCount() const { return int(m_DebugEntries.size()); }
    const ClassInfo* GetEntryByIndex(int i_Index) const;
    // Their order is the order in which the outputs get each line. A name listed twice makes two
    // outputs, and each line is then written twice.
    std::vector<std::string> m_DebugEntries{"ZoPlatformDebug"}; // classes
};

// To change the outputs call Uninitialize first, as a second Initialize returns without doing
// anything.
class ZoDebug : public ZoSingleton<ZoDebug> {
public:
    void Initialize(Ref<ZoDebugSettings> i_Settings);
    void Uninitialize();
    bool bInitialized() const { return m_bInitialized; }
    // Zero until initialised, even if an Initialize that threw has left some outputs in the list.
    // GetDebugByIndex relies on this and returns null then.
    int debugCount() const { return m_bInitialized ? int(m_Debugs.size()) : 0; }
    IZoDebug* GetDebugByIndex(int i_Index) const;

    void Log(const std::string& i_Message) { ForAll(&IZoDebug::Log, i_Message); }
    void LogWarning(const std::string& i_Message) { ForAll(&IZoDebug::LogWarning, i_Message); }
    void LogError(const std::string& i_Message) { ForAll(&IZoDebug::LogError, i_Message); }
    void Assert(bool i_bCondition, const std::string& i_Message);

    static constexpr Main<&ZoDebug::Initialize> InitializeMain{};
    static constexpr Main<&ZoDebug::Log> LogMain{};

private:
    void ForAll(void (IZoDebug::*i_Operation)(const std::string&), const std::string& i_Message);

    bool m_bInitialized = false;
    // Read during Initialize only; entries changed later count from the next one.
    Ref<ZoDebugSettings> m_Settings;
    // Owned here, so a pointer from GetDebugByIndex must not be used after Uninitialize.
    std::vector<std::unique_ptr<IZoDebug>> m_Debugs;
};

// Lines with a bracketed head: "[HUD][Radar][Radar][12.5] message".
namespace ZoLogManager {
std::string Head(const Tracked& i_Source, std::string_view i_Context = {});
// Goes straight to the engine's log and not through ZoDebug, so it also works before that is
// initialised.
inline void Log(const Tracked& i_Source, std::string_view i_Message) {
    engine::Log::Info("{}{}", Head(i_Source), i_Message);
}
inline void LogWarning(const Tracked& i_Source, std::string_view i_Message) {
    engine::Log::Warning("{}{}", Head(i_Source), i_Message);
}
inline void LogError(const Tracked& i_Source, std::string_view i_Message) {
    engine::Log::Error("{}{}", Head(i_Source), i_Message);
}
// With two texts the first is the context. This one takes any tracked source, while the warning
// and error with a context take only components.
inline void Log(const Tracked& i_Source, std::string_view i_Context, std::string_view i_Message) {
    engine::Log::Info("{}{}", Head(i_Source, i_Context), i_Message);
}
inline void LogWarning(const Component& i_Source, std::string_view i_Context, std::string_view i_Message) {
    engine::Log::Warning("{}{}", Head(i_Source, i_Context), i_Message);
}
inline void LogError(const Component& i_Source, std::string_view i_Context, std::string_view i_Message) {
    engine::Log::Error("{}{}", Head(i_Source, i_Context), i_Message);
}
} // namespace ZoLogManager

} // namespace framework
