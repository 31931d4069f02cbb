// These settings say how long the bar of a statistic is. A bar over key values gives each step between two of them the
// same room, so that items differ visibly where most of them are.
#pragma once

#include "framework/ui/widgets/nonlinear_bar.h"
#include "game/titledata/entry.h"

#include <map>

namespace game {

struct PTD_UISettings final : ZoGamePlayFabTitleDataEntry {
    static constexpr const char* c_Key = "UISettings";
    // ("engine", "maxSpeed"): in the units of the catalogue. Without key values for one that the document does not have.
    const UINonLinearProgressBarData& GetKeyValues(const std::string& i_Part, const std::string& i_Statistic) const;
    void Clear() override { m_KeyValues.clear(); }

private:
    void ParseValue(const Json& i_Value) override;
    std::map<std::pair<std::string, std::string>, UINonLinearProgressBarData> m_KeyValues;
};

} // namespace game
