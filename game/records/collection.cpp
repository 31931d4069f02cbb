/*
 * Holds the untyped part of the record containers: lists that keep every record in order with an
 * index by id, and groups of such records. Lookups that find nothing return a reference to a
 * shared empty value instead of failing.
 */
#include "game/records/collection.h"

namespace game {

static const AnyRecord s_NoRecord;

const AnyRecord& RecordList::At(int i_Index) const {
    return i_Index < 0 || i_Index >= count() ? s_NoRecord : m_Records[size_t(i_Index)];
}
const AnyRecord& RecordList::Find(const std::string& i_Id) const {
    auto found = i_Id.empty() ? m_LastById.end() : m_LastById.find(i_Id);
    return found == m_LastById.end() ? s_NoRecord : m_Records[size_t(found->second)];
}
int RecordList::FirstIndexOf(std::string_view i_Id) const {
    for (size_t i = 0; i < m_Ids.size() && !i_Id.empty(); ++i)
        if (m_Ids[i] == i_Id) return int(i);
    return -1;
}
void RecordList::Add(std::string i_Id, AnyRecord i_Record) {
    // count() is still the index that the new record will get, so this must come before the push.
    // Adding a, b, a leaves a at 2, while FirstIndexOf gives 0.
    m_LastById[i_Id] = count();
    m_Ids.push_back(std::move(i_Id));
    m_Records.push_back(std::move(i_Record));
}
void RecordList::Replace(int i_Index, AnyRecord i_Record) {
    // Unlike At, this throws std::out_of_range for a bad index. The ids are not touched, hence the
    // need for the same id.
    m_Records.at(size_t(i_Index)) = std::move(i_Record);
}
void RecordList::Clear() {
    m_Ids.clear();
    m_Records.clear();
    m_LastById.clear();
}

const std::vector<AnyRecord>& RecordGroups::Get(const std::string& i_Id) const {
    static const std::vector<AnyRecord> s_None;
    auto found = m_Groups.find(i_Id);
    return found == m_Groups.end() ? s_None : found->second;
}
void RecordGroups::Add(const std::string& i_Id, AnyRecord i_Record) {
    auto [group, bNew] = m_Groups.try_emplace(i_Id);
    // Only a new group adds its id, so each id is listed once.
    if (bNew) m_Ids.push_back(i_Id);
    group->second.push_back(std::move(i_Record));
}
void RecordGroups::Clear() {
    m_Ids.clear();
    m_Groups.clear();
}

} // namespace game
