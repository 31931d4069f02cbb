/*
 * Reads the key values of the bars into a map by part and statistic, from which GetKeyValues
 * answers.
 */
#include "game/titledata/hangar/ui_settings.h"

#include "engine/text/text.h"

namespace game {

static UINonLinearProgressBarData ReadKeyValues(const Json& i_Values) {
    UINonLinearProgressBarData data;
    for (const Json& value : i_Values.elements()) {
        // True counts as 1 and false as 0; a text counts if ReadNumber can read it. Anything else
        // unfit is logged and left out, while the remaining values still make the bar.
        double number = value.IsBool() ? value.AsBool() : value.AsDouble();
        if (value.IsArray() || value.IsObject() || (value.IsText() && !ReadNumber(value.AsText(), number)))
            Log::Error("{} is no key value of a bar", value.Write());
        else
            data.AddKeyValue(float(number));
    }
    return data;
}
void PTD_UISettings::ParseValue(const Json& i_Value) {
    // Drops pairs that an earlier document had and this one lacks.
    Clear();
    for (const auto& [part, statistics] : i_Value["aircraftStatistics"].members())
        for (const auto& [statistic, settings] : statistics.members())
            m_KeyValues[{part, statistic}] = ReadKeyValues(settings["values"]);
}
const UINonLinearProgressBarData& PTD_UISettings::GetKeyValues(const std::string& i_Part,
                                                               const std::string& i_Statistic) const {
    // Static, because a reference to it is returned.
    static const UINonLinearProgressBarData s_None;
    auto found = m_KeyValues.find({i_Part, i_Statistic});
    return found == m_KeyValues.end() ? s_None : found->second;
}

} // namespace game
