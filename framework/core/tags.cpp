/*
 * Keeps an object's tags as text and answers lookups from a second list of hashed names, built on
 * demand in the same order. Lookups by name or hash call Hash() first, and edits that could leave
 * both lists equally long clear the second. The system's queries ask the found components in turn.
 */
#include "framework/core/tags.h"

#include "engine/objects/fields.h"
#include "framework/core/strings.h"

namespace framework {

void ZoTagComponent::Hash() const {
    // Only the sizes are compared, so AddTag needs no clearing: two hashed names against three
    // tags force a rebuild.
    if (m_HashedTags.size() != m_Tags.size()) m_HashedTags.assign(m_Tags.begin(), m_Tags.end());
}
std::string ZoTagComponent::GetTag(int i_TagIndex) const {
    return IsValid(i_TagIndex) ? m_Tags[size_t(i_TagIndex)] : ZoStringFunctionLibrary::s_INVALID;
}
int32_t ZoTagComponent::GetTagHash(int i_TagIndex) const {
    Hash();
    return IsValid(i_TagIndex) ? m_HashedTags[size_t(i_TagIndex)].hashId() : ZoTagSystem::s_InvalidTagHash;
}
bool ZoTagComponent::AddTag(const std::string& i_Tag) {
    m_Tags.push_back(i_Tag);
    return true;
}
bool ZoTagComponent::SetTag(int i_Index, const std::string& i_Tag) {
    if (!IsValid(i_Index)) return false;
    m_Tags[size_t(i_Index)] = i_Tag;
    // The size does not change here; without this the old name would still be found.
    m_HashedTags.clear();
    return true;
}
bool ZoTagComponent::RemoveTagByIndex(int i_Index) {
    if (!IsValid(i_Index)) return false;
    m_Tags.erase(m_Tags.begin() + i_Index);
    // A removal followed by AddTag restores the old size, and the stale list would pass for
    // current.
    m_HashedTags.clear();
    return true;
}
int ZoTagComponent::FindTagIndex(ZoName i_Tag) const {
    Hash();
    auto found = std::find(m_HashedTags.begin(), m_HashedTags.end(), i_Tag);
    return found == m_HashedTags.end() ? -1 : int(found - m_HashedTags.begin());
}
void ZoTagComponent::Visit(Fields& v) {
    v("tags", m_Tags);
    if (v.IsReading()) m_HashedTags.clear();
}

std::vector<SceneObject*> ZoTagSystem::GetAllGameObjectsWithTag(ZoName i_Tag) const {
    std::vector<SceneObject*> found;
    for (ZoTagComponent* tags : FindComponents<ZoTagComponent>())
        if (tags->HasTag(i_Tag)) found.push_back(&tags->object());
    return found;
}
SceneObject* ZoTagSystem::GetGameObjectWithTag(ZoName i_Tag) const {
    for (ZoTagComponent* tags : FindComponents<ZoTagComponent>())
        if (tags->HasTag(i_Tag)) return &tags->object();
    return nullptr;
}

} // namespace framework

template struct engine::Class<framework::ZoTagComponent>;
