/*
 * Sends log lines to a set of outputs built from the class names in a settings asset. Initialize
 * makes one object for each usable name; before it and after Uninitialize, lines given to ZoDebug
 * are dropped. ZoPlatformDebug is the output that passes them on to the engine's log.
 */
#include "framework/runtime/debug.h"

#include "engine/objects/fields.h"
#include "engine/text/errors.h"

namespace framework {

void ZoPlatformDebug::Log(const std::string& i_Message) {
    // The message is an argument and not the format, so braces in it are printed as they stand.
    engine::Log::Info("{}", i_Message);
}
void ZoPlatformDebug::LogWarning(const std::string& i_Message) {
    engine::Log::Warning("{}", i_Message);
}
void ZoPlatformDebug::LogError(const std::string& i_Message) {
    engine::Log::Error("{}", i_Message);
}

void ZoDebugSettings::Visit(Fields& v) {
    v("entries", m_DebugEntries);
}
const ClassInfo* ZoDebugSettings::GetEntryByIndex(int i_Index) const {
    return i_Index >= 0 && i_Index < debugEntryCount() ? Classes::Find(m_DebugEntries[size_t(i_Index)]) : nullptr;
}

void ZoDebug::Initialize(Ref<ZoDebugSettings> i_Settings) {
    if (m_bInitialized || !i_Settings) return;
    m_Settings = i_Settings;
    m_Debugs.clear();
    for (int i = 0; i < i_Settings->debugEntryCount(); ++i) {
        const ClassInfo* info = i_Settings->GetEntryByIndex(i);
        // Names that give no class, or one that cannot be made, are skipped. With such a name
        // debugCount() is below debugEntryCount(), and the indexes of outputs and entries no
        // longer match.
        if (!info || !info->make) continue;
        std::unique_ptr<Tracked> made(info->make());
        // The first pointer owns the object until the cast has succeeded, so the throw below frees
        // it. m_bInitialized is then still false, and the next Initialize starts from an empty
        // list.
        auto* output = dynamic_cast<IZoDebug*>(made.get());
        if (!output) throw CastError(info->name + " is no output of the debug service");
        (void)made.release();
        m_Debugs.emplace_back(output);
    }
    m_bInitialized = true;
}

void ZoDebug::Uninitialize() {
    m_Debugs.clear();
    m_Settings = nullptr;
    m_bInitialized = false;
}

IZoDebug* ZoDebug::GetDebugByIndex(int i_Index) const {
    return i_Index >= 0 && i_Index < debugCount() ? m_Debugs[size_t(i_Index)].get() : nullptr;
}

void ZoDebug::ForAll(void (IZoDebug::*i_Operation)(const std::string&), const std::string& i_Message) {
    if (!m_bInitialized) return;
    for (auto& output : m_Debugs) (output.get()->*i_Operation)(i_Message);
}
void ZoDebug::Assert(bool i_bCondition, const std::string& i_Message) {
    if (!m_bInitialized) return;
    for (auto& output : m_Debugs) output->Assert(i_bCondition, i_Message);
}

std::string ZoLogManager::Head(const Tracked& i_Source, std::string_view i_Context) {
    std::string source;
    // The inner brackets turn one slot of the head into two, object and component. Without a
    // context a component is named by its class like other sources: one registered as Radar gives
    // "[Radar][2.5] " at 2.5 seconds.
    if (auto* component = dynamic_cast<const Component*>(&i_Source); component && !i_Context.empty())
        source = component->object().name() + "][" + component->name();
    else if (const ClassInfo* info = Classes::Find(typeid(i_Source)))
        source = info->name;
    else
        source = typeid(i_Source).name();
    return fmt::format("{}[{}][{}] ", i_Context.empty() ? "" : fmt::format("[{}]", i_Context), source,
                       float(Clock::time));
}

} // namespace framework

template struct engine::Class<framework::ZoPlatformDebug>;
template struct engine::Class<framework::ZoDebugSettings>;
template struct engine::Class<framework::ZoDebug>;
