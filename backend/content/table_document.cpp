/*
 * Every TableDocument puts its own address into one shared list while it is constructed, and All
 * hands out that list.
 */
#include "backend/content/table_document.h"

namespace backend {

// Made on first use, so documents in other sources can register before main in whatever order they
// are initialised.
static std::vector<const TableDocument*>& Registered() {
    static std::vector<const TableDocument*> s_Registered;
    return s_Registered;
}
TableDocument::TableDocument(const char* i_Key, const char* i_Table, Compute i_Compute)
    : key(i_Key), table(i_Table), m_Compute(i_Compute) {
    Registered().push_back(this);
}
TableDocument::TableDocument(const char* i_Key, const char* i_Table, ComputeForAircraft i_Compute)
    : key(i_Key), table(i_Table), m_ComputeForAircraft(i_Compute) {
    Registered().push_back(this);
}
const std::vector<const TableDocument*>& TableDocument::All() {
    return Registered();
}

} // namespace backend
