/*
 * Gathers the variables that the nodes of a tree declare into one list, and binds the fields of
 * its tasks to that list by name and type. A field enters itself in its task when it is made, so
 * the tree can find it later; the list must be filled before the binding.
 */
#include "engine/behaviour/variables.h"

#include "engine/behaviour/task.h"
#include "engine/objects/fields.h"
#include "engine/objects/transform.h"

#include <algorithm>

template struct engine::Class<engine::BehaviorVariables>;

namespace engine {

template <class T>
void BehaviorVariables::First<T>::Visit(Fields& v) {
    v("name", name);
    v("value", value);
}
void BehaviorVariables::Visit(Fields& v) {
    v("ints", m_Ints);
    v("bools", m_Bools);
    v("floats", m_Floats);
    v("vectors", m_Vectors);
    v("transforms", m_Transforms);
}

template <class T>
void BehaviorVariables::Add(const std::vector<First<T>>& i_List, std::vector<BehaviorVariable>& o_Variables) {
    for (const First<T>& first : i_List)
        if (std::ranges::find(o_Variables, first.name, &BehaviorVariable::name) == o_Variables.end())
            o_Variables.push_back({first.name, first.value});
}
// Within one node a name declared twice goes to the earlier list: an int Laps hides a float Laps.
void BehaviorVariables::AddTo(std::vector<BehaviorVariable>& o_Variables) const {
    Add(m_Ints, o_Variables);
    Add(m_Bools, o_Variables);
    Add(m_Floats, o_Variables);
    Add(m_Vectors, o_Variables);
    Add(m_Transforms, o_Variables);
}

SharedVariableBase::SharedVariableBase(BehaviorTask* i_Task, size_t i_Type) : m_Type(i_Type) {
    i_Task->m_SharedVariables.push_back(this);
}
void SharedVariableBase::Bind(std::vector<BehaviorVariable>& i_Variables) {
    auto found = std::ranges::find(i_Variables, m_Name, &BehaviorVariable::name);
    // A pointer into the vector, which must not reallocate while the field is bound.
    m_Variable = found != i_Variables.end() && found->value.index() == m_Type ? &*found : nullptr;
}

} // namespace engine
