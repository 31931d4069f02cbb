#include "backend/content/table_document.h"

namespace backend {

static std::vector<const TableDocument *> &Documents() {
  static std::vector<const TableDocument *> s_Documents;
  return s_Documents;
}
TableDocument::TableDocument(const char *i_Key, const char *i_Table,
                             Compute i_Compute)
    : key(i_Key), table(i_Table), compute(i_Compute) {
  Documents().push_back(this);
}
const std::vector<const TableDocument *> &TableDocument::All() {
  return Documents();
}

} // namespace backend
