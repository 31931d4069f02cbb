// Small settings that stay on this machine, as the game reads and writes them. Booleans are the texts "ON" and "OFF".
// Settings under a number are not kept at all; nothing in the game relies on them.
#pragma once

#include "engine/files/preferences.h"
#include "framework/runtime/singleton.h"

#include <memory>
#include <string>

namespace framework {

// Where the settings are stored. This one is the null form: it stores nothing.
class IZoGameSettingsImpl {
public:
    // Needed because ZoGameSettings deletes the implementation through a pointer to this base.
    virtual ~IZoGameSettingsImpl() = default;
    virtual void Save() {}
    virtual void Delete(const std::string&) {}
    virtual void DeleteAll() {}
    virtual void SetInt(const std::string&, int32_t) {}
    virtual void SetFloat(const std::string&, float) {}
    virtual void SetString(const std::string&, const std::string&) {}
    virtual int32_t GetInt(const std::string&) { return 0; }
    virtual float GetFloat(const std::string&) { return 0; }
    virtual std::string GetString(const std::string&) { return {}; }
    virtual bool HasKey(const std::string&) { return false; }
};
class ZoNullGameSettingsImpl : public IZoGameSettingsImpl {};
// Hands each call straight to Preferences and holds no state of its own, so replacing the object
// loses nothing that was stored.
class ZoPlatformGameSettingsImpl : public IZoGameSettingsImpl {
public:
    void Save() override { Preferences::Save(); }
    void Delete(const std::string& id) override { Preferences::Delete(id); }
    void DeleteAll() override { Preferences::DeleteAll(); }
    void SetInt(const std::string& id, int32_t v) override { Preferences::SetInt(id, v); }
    void SetFloat(const std::string& id, float v) override { Preferences::SetFloat(id, v); }
    void SetString(const std::string& id, const std::string& v) override { Preferences::SetText(id, v); }
    int32_t GetInt(const std::string& id) override { return Preferences::GetInt(id); }
    float GetFloat(const std::string& id) override { return Preferences::GetFloat(id); }
    std::string GetString(const std::string& id) override { return Preferences::GetText(id); }
    bool HasKey(const std::string& id) override { return Preferences::Has(id); }
};

// Passes every read and write on to m_Impl and caches nothing. Until Initialize is called that is
// the null form: writes vanish, numbers read as 0, texts as empty and no key exists.
class ZoGameSettings : public ZoSingleton<ZoGameSettings> {
public:
    // Values set before this call went to the null form and are not carried over.
    void Initialize() { m_Impl = std::make_unique<ZoPlatformGameSettingsImpl>(); }
    void Save() { m_Impl->Save(); }
    void Load() {}
    void Delete(const std::string& id) { m_Impl->Delete(id); }
    void DeleteAll() { m_Impl->DeleteAll(); }
    void SetInt(const std::string& id, int32_t v) { m_Impl->SetInt(id, v); }
    void SetFloat(const std::string& id, float v) { m_Impl->SetFloat(id, v); }
    void SetString(const std::string& id, const std::string& v) { m_Impl->SetString(id, v); }
    // A boolean shares its key with texts: after SetBool("a", true), GetString("a") gives "ON".
    void SetBool(const std::string& id, bool v) { m_Impl->SetString(id, v ? "ON" : "OFF"); }
    int32_t GetInt(const std::string& id) { return m_Impl->GetInt(id); }
    float GetFloat(const std::string& id) { return m_Impl->GetFloat(id); }
    std::string GetString(const std::string& id) { return m_Impl->GetString(id); }
    // Only the exact text "ON" is true; a missing key, "on" or "1" reads as false.
    bool GetBool(const std::string& id) { return m_Impl->GetString(id) == "ON"; }
    // The output is written even when the result is false, so a default put there beforehand does
    // not survive. The other TryGet methods do the same.
    bool TryGetInt(const std::string& id, int32_t& o_Value) {
        o_Value = GetInt(id);
        return HasKey(id);
    }
    bool TryGetFloat(const std::string& id, float& o_Value) {
        o_Value = GetFloat(id);
        return HasKey(id);
    }
    bool TryGetString(const std::string& id, std::string& o_Value) {
        o_Value = GetString(id);
        return HasKey(id);
    }
    bool TryGetBool(const std::string& id, bool& o_Value) {
        o_Value = GetBool(id);
        // Stricter than the other three: a key that holds "1" exists, yet the result is false
        // because its text is no boolean.
        return HasBoolKey(id);
    }
    bool HasKey(const std::string& id) { return m_Impl->HasKey(id); } // whatever type its value has
    bool HasIntKey(const std::string& id) { return HasKey(id); }
    bool HasFloatKey(const std::string& id) { return HasKey(id); }
    bool HasStringKey(const std::string& id) { return HasKey(id); }
    // Judged by the text alone, so a string setting that happens to be "ON" counts as a boolean
    // too.
    bool HasBoolKey(const std::string& id) { return GetString(id) == "ON" || GetString(id) == "OFF"; }

private:
    // Starts as the null form so that the methods above can use it without testing for null.
    std::unique_ptr<IZoGameSettingsImpl> m_Impl = std::make_unique<ZoNullGameSettingsImpl>();
};

} // namespace framework
