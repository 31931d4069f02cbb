/*
 * Turns a set of bonuses into lines for the player and into a factor to reckon with. To both, a
 * set that is not there is an empty one.
 */
#include "game/titledata/store/bonuses.h"

#include "engine/text/text.h"
#include "framework/runtime/localization.h"

namespace game {

void PTD_Bonus::Bonus::Visit(Fields& v) {
    v("type", type);
    v("value", value);
}
void PTD_Bonus::Visit(Fields& v) {
    v("id", id);
    v("values", bonuses);
}

std::string BonusesUtility::GetText(const std::string& i_SetId) {
    const auto set = GamePlayFab::Get<PTD_Bonuses>()->GetEntryById(i_SetId);
    std::vector<std::string> lines;
    for (const PTD_Bonus::Bonus& bonus : set ? set->bonuses : std::vector<PTD_Bonus::Bonus>())
        lines.push_back(SafeFormat(QLocalization::Get("bonus_" + ToLower(bonus.type)), bonus.value));
    return Join(lines, "\n");
}
// Adds up the entries of this type, so "25%" and "10%" give 0.35. A value without the percent sign
// at its end, or without a number before it, is skipped.
float BonusesUtility::GetPart(const PTD_Bonus* i_Set, std::string_view i_Type) {
    double percent = 0;
    for (const PTD_Bonus::Bonus& bonus : i_Set ? i_Set->bonuses : std::vector<PTD_Bonus::Bonus>())
        if (double value = 0; bonus.type == i_Type && bonus.value.ends_with('%') &&
                              ReadNumber(std::string_view(bonus.value).substr(0, bonus.value.size() - 1), value))
            percent += value;
    return float(percent / 100);
}

} // namespace game
