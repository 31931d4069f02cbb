/*
 * Files objectives with the manager while they are enabled, and keeps them told of the sea level.
 * An objective enters and leaves under its current tag, so the tag may only change between the
 * two. The manager holds each in a list of all and in the list of its tag.
 */
#include "game/match/combat/places/objectives.h"

#include "engine/objects/fields.h"

#include <algorithm>

namespace game {

void Objective::Visit(Fields& v) {
    v("tag", m_Tag);
}
void Objective::OnEnabled() {
    m_bRegistered = ObjectiveManager::RegisterObjectiveMain(this, m_Tag);
}
void Objective::OnDisabled() {
    ObjectiveManager::UnregisterObjectiveMain(this, m_Tag);
    m_bRegistered = false;
}
void Objective::SetObjectiveTag(const std::string& i_Tag) {
    if (i_Tag == m_Tag) return;
    // Remembered here because OnDisabled clears the flag. The objective leaves under the old tag
    // and enters under the new one; one that is not registered just takes the tag.
    const bool bWasRegistered = m_bRegistered;
    if (bWasRegistered) OnDisabled();
    m_Tag = i_Tag;
    if (bWasRegistered) OnEnabled();
}

bool ObjectiveManager::RegisterObjective(Objective* i_Objective, const std::string& i_Tag) {
    if (!i_Objective) return false;
    m_Objectives.emplace_back(i_Objective);
    ListOf(i_Tag).emplace_back(i_Objective);
    // The level may have been set before this objective came.
    i_Objective->SetEnvSeaLevel(m_EnvSeaLevel);
    return true;
}
bool ObjectiveManager::UnregisterObjective(Objective* i_Objective, const std::string& i_Tag) {
    bool bKnown = false;
    // The lists are searched separately: with a wrong tag the objective still leaves the list of
    // all.
    for (List* list : {&ListOf(i_Tag), &m_Objectives})
        if (auto found = std::find(list->begin(), list->end(), i_Objective); i_Objective && found != list->end()) {
            list->erase(found);
            bKnown = true;
        }
    // Without a manager's level, altitude is plain height again.
    if (bKnown) i_Objective->SetEnvSeaLevel(0);
    return bKnown;
}
std::vector<std::string> ObjectiveManager::allObjectiveTags() const {
    std::vector<std::string> tags;
    for (const auto& [tag, list] : m_ObjectivesByTag) tags.push_back(tag);
    return tags;
}
void ObjectiveManager::SetSeaLevel(float i_Height) {
    m_EnvSeaLevel = i_Height;
    for (const Ref<Objective>& objective : m_Objectives)
        if (objective) objective->SetEnvSeaLevel(i_Height);
}

} // namespace game

template struct engine::Class<game::Objective>;
template struct engine::Class<game::ObjectiveManager>;
