// Places of the map that its authors marked as worth reaching, filed under a tag.
#pragma once

#include "framework/runtime/singleton.h"
#include "game/common/namespace.h"

#include <map>
#include <string>
#include <vector>

namespace game {

// A marked place that registers itself when enabled and withdraws when disabled.
class Objective : public Component {
public:
    const std::string& objectiveTag() const { return m_Tag; }
    void SetObjectiveTag(const std::string& i_Tag);
    void SetEnvSeaLevel(float i_Height) { m_EnvSeaLevel = i_Height; }
    const Vector3& objectivePosition() const { return transform().position(); }
    const Quaternion& objectiveRotation() const { return transform().rotation(); }
    // At a height of 50 over a sea at 12 this gives 38.
    float objectiveAltitude() const { return transform().position().y - m_EnvSeaLevel; }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    std::string m_Tag = "default";
    // What the manager answered to the registration; SetObjectiveTag files anew only when it is
    // true.
    bool m_bRegistered = false;
    float m_EnvSeaLevel = 0;
};

// Keeps two views of the same objectives, in the order of registration; whatever adds or removes
// must change both.
class ObjectiveManager : public ZoSingletonSingleScene<ObjectiveManager> {
public:
    using List = std::vector<Ref<Objective>>;
    bool RegisterObjective(Objective* i_Objective, const std::string& i_Tag);
    bool UnregisterObjective(Objective* i_Objective, const std::string& i_Tag);
    const List& GetObjectives() const { return m_Objectives; }
    // Not const, since asking for an unknown tag creates its empty list, which allObjectiveTags
    // then names too. The reference outlives the addition of other tags, but its elements may move
    // when objectives register or leave.
    const List& GetObjectives(const std::string& i_Tag) { return ListOf(i_Tag); }
    std::vector<std::string> allObjectiveTags() const; // those that anybody has named so far
    void SetSeaLevel(float i_Height);

    static constexpr Main<&ObjectiveManager::RegisterObjective> RegisterObjectiveMain{};
    static constexpr Main<&ObjectiveManager::UnregisterObjective> UnregisterObjectiveMain{};
    static constexpr Main<&ObjectiveManager::SetSeaLevel> SetSeaLevelMain{};

private:
    // An empty tag and "default" share one list.
    List& ListOf(const std::string& i_Tag) { return m_ObjectivesByTag[i_Tag.empty() ? "default" : i_Tag]; }
    List m_Objectives;
    std::map<std::string, List> m_ObjectivesByTag;
    // Stored for objectives that register later.
    float m_EnvSeaLevel = 0;
};

} // namespace game
