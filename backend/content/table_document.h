// A document that is computed from a table of its own. Its rule stands in a
// source of its own and registers itself:
//
//   static const TableDocument s_DailyTasks("DailyTasks", "daily_tasks",
//   [](const Table& i_Table) { ... return rows; });
//
// One that has a row for each aircraft gets their table, too, and nothing has to be done for new ones.
#pragma once

#include "backend/content/tables.h"

namespace backend {

class TableDocument {
public:
    using Compute = Json (*)(const Table& i_Table);
    using ComputeForAircraft = Json (*)(const Table& i_Table, const Table& i_Aircraft);
    TableDocument(const char* i_Key, const char* i_Table, Compute i_Compute);
    TableDocument(const char* i_Key, const char* i_Table, ComputeForAircraft i_Compute);
    TableDocument(const TableDocument&) = delete;
    static const std::vector<const TableDocument*>& All();
    const char* const key;   // of the document
    const char* const table; // its name, without ".txt"
    Json Rows(const Table& i_Table, const Table& i_Aircraft) const {
        return m_Compute ? m_Compute(i_Table) : m_ComputeForAircraft(i_Table, i_Aircraft);
    }

private:
    const Compute m_Compute = nullptr;
    const ComputeForAircraft m_ComputeForAircraft = nullptr;
};

} // namespace backend
