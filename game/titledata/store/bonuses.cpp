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

bool BonusesUtility::HasBonuses(const std::string& i_SetId) {
    const auto set = GamePlayFab::Get<PTD_Bonuses>()->GetEntryById(i_SetId);
    return set && !set->bonuses.empty();
}
std::string BonusesUtility::GetText(const std::string& i_SetId) {
    const auto set = GamePlayFab::Get<PTD_Bonuses>()->GetEntryById(i_SetId);
    std::vector<std::string> lines;
    for (const PTD_Bonus::Bonus& bonus : set ? set->bonuses : std::vector<PTD_Bonus::Bonus>())
        lines.push_back(SafeFormat(QLocalization::Get("bonus_" + ToLower(bonus.type)), bonus.value));
    return Join(lines, "\n");
}

} // namespace game
