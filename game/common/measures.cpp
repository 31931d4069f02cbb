/*
 * Turns metric values into the player's units and into text. Each conversion and each unit name
 * asks IsMetric for itself, so number and unit agree as long as the option doesn't change between
 * the two calls. Without a GameOptions instance the answer is metric, the None value of that
 * option.
 */
#include "game/common/measures.h"

#include "engine/math/smoothing.h"
#include "engine/text/player_culture.h"
#include "framework/runtime/localization.h"
#include "game/common/game_options.h"

namespace game::UnitConversionUtils {

static bool IsMetric() {
    return GameOptions::option_bUseMetricSystemMain();
}
static constexpr float c_Foot = 0.3048f, c_NauticalMile = 1.852f, c_Pound = 0.453592f;

// A missing translation gives i_Usual, so the player sees a plain unit instead of a key.
static std::string Unit(const char* i_Key, const char* i_Usual) { // who reads Cyrillic reads "км/ч"
    std::string text;
    return QLocalization::TryGet(i_Key, text) ? text : i_Usual;
}

float GetLength(float i_Meters) {
    return IsMetric() ? i_Meters : i_Meters / c_Foot;
}
float GetNauticalLength(float i_Meters) {
    const float kilometers = i_Meters * 0.001f;
    return IsMetric() ? kilometers : kilometers / c_NauticalMile;
}
float GetSpeedKmH(float i_KmH) {
    // Kilometres per nautical mile serve for speeds as well, as a knot is one nautical mile an
    // hour: 380 / 1.852 is about 205.
    return IsMetric() ? i_KmH : i_KmH / c_NauticalMile;
}
float GetSpeedMS(float i_MetersPerSecond) {
    // Seconds are the same in both systems, so converting the metres is enough.
    return GetLength(i_MetersPerSecond);
}
float GetWeight(float i_Kilograms) {
    // Pounds are rounded to whole numbers here, before any format is applied: 10 kg are 22.05 lb
    // and become 22. Kilograms keep their fractions.
    return IsMetric() ? i_Kilograms : RoundHalfEven(i_Kilograms / c_Pound);
}

std::string GetLengthUnitMeasure() {
    return IsMetric() ? Unit("measure_m", "m") : "ft";
}
std::string GetNauticalLengthUnitMeasure() {
    return IsMetric() ? Unit("measure_km", "km") : "nm";
}
std::string GetSpeedKmHUnitMeasure() {
    return IsMetric() ? Unit("measure_km_h", "km/h") : "kn";
}
std::string GetSpeedMSUnitMeasure() {
    return IsMetric() ? Unit("measure_m_s", "m/s") : "ft/s";
}
std::string GetWeightUnitMeasure() {
    return IsMetric() ? QLocalization::Get("hud_input_kg") : "lb";
}

// Expanded over the same MEASURES list as the declarations in the header, so a new measure needs
// just its conversion and its unit written by hand.
#define X(Measure)                                                                                   \
    std::string Get##Measure##String(float i_Value, bool i_bAddUnit, const std::string& i_Format) {  \
        const std::string number = PlayerCulture::Current().Number(Get##Measure(i_Value), i_Format); \
        return i_bAddUnit ? number + " " + Get##Measure##UnitMeasure() : number;                     \
    }
MEASURES(X)
#undef X

std::string WithPercentSign(const std::string& i_Number) {
    return PlayerCulture::Current().Format(Unit("measure_percent", "{0}%"), i_Number);
}
std::string WithPercentSign(int i_Percents) {
    return WithPercentSign(std::to_string(i_Percents));
}

} // namespace game::UnitConversionUtils
