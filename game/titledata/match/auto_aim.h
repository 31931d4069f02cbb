// These settings say how much a player is helped to aim: how the help behaves, and how strong it is at his level.
#pragma once

#include "game/titledata/entry.h"

namespace game {

struct AutoAimConfig {
    static constexpr bool c_bFirstOfArray = true;
    struct SettingsConfig {
        bool bToggleEnabled = false; // the player may switch it off
    } settings;
    struct GameplayConfig {
        float lockTime = 0, blendTime = 0;     // s
        float targetSelectionAngleDegrees = 0; // where no level says another
        bool bHandleFire = false, bHandleOverheat = false, bAllowFireWithoutTarget = false;
        bool bReleaseTargetOnReloadAndOverheat = false, bReleaseTargetOnRoll = false, bCanAimUnits = false;
        float cameraFovMultiplier = 0;
        float humanFilterFactor = 0; // s; of aircraft that people fly
    } gameplay;
    void Visit(Fields& v);
};
struct PTD_AutoAimConfig final : TitleSettings<AutoAimConfig> {
    static constexpr const char* c_Key = "AutoAimConfig";
};

struct PTD_AutoAimProgressionRow {
    int32_t level = 0;
    float angleDegrees = 0, intensity = 0;
    void Visit(Fields& v);
};
struct PTD_AutoAimProgression final : ZoGamePlayFabTitleDataEntry {
    static constexpr const char* c_Key = "AutoAimProgression";
    int rowCount() const { return int(m_Rows.size()); }
    const PTD_AutoAimProgressionRow* GetRowByIndex(int i_Index) const { // by level
        return i_Index >= 0 && i_Index < rowCount() ? &m_Rows[size_t(i_Index)] : nullptr;
    }
    int FindRowIndexByLevel(int i_Level) const;
    const PTD_AutoAimProgressionRow* GetRowByLevel(int i_Level) const {
        return GetRowByIndex(FindRowIndexByLevel(i_Level));
    }
    void Clear() override { m_Rows.clear(); }

private:
    void ParseValue(const Json& i_Value) override;
    std::vector<PTD_AutoAimProgressionRow> m_Rows;
};

} // namespace game
