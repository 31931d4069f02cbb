// These variables are the memory of a behaviour tree, by name. Its nodes say what exists and with which first values;
// tasks bind their fields to them, and others write orders into them from outside.
//
//   <BehaviorVariables><ints><v name="SelectedAction"/></ints><bools><v name="ShouldEvade" value="true"/></bools></BehaviorVariables>
//
//   class Chase : public BehaviorTask {
//       SharedVariable<Ref<Transform>> target{this};           // <Chase target="Attack_Target"/>
//       void Visit(Fields& v) override { v("target", target); }
//
// A name that the tree does not have, or has as another type, reads as the default, and writing it does nothing.
#pragma once

#include "engine/math/vector.h"
#include "engine/objects/component.h"
#include "engine/objects/ref.h"

#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace engine {

class BehaviorTask;
class Transform;

using BehaviorValue = std::variant<int32_t, bool, float, Vector3, Ref<Transform>>;

struct BehaviorVariable {
    std::string name;
    BehaviorValue value; // its type never changes
    template <class T>
    void Set(const T& i_Value) {
        if (T* own = std::get_if<T>(&value)) *own = i_Value;
    }
};

// Declares variables on any node; the tree gathers them. Where two have one name the upper one counts.
class BehaviorVariables final : public Component {
public:
    void AddTo(std::vector<BehaviorVariable>& o_Variables) const;
    void Visit(Fields& v) override;

private:
    template <class T>
    struct First {
        std::string name;
        T value{};
        void Visit(Fields& v);
    };
    template <class T>
    static void Add(const std::vector<First<T>>& i_List, std::vector<BehaviorVariable>& o_Variables);
    std::vector<First<int32_t>> m_Ints;
    std::vector<First<bool>> m_Bools;
    std::vector<First<float>> m_Floats;
    std::vector<First<Vector3>> m_Vectors;
    std::vector<First<Ref<Transform>>> m_Transforms;
};

// A task's field that stands for a variable of its tree. Copies take over the name, not the binding.
class SharedVariableBase {
public:
    SharedVariableBase(BehaviorTask* i_Task, size_t i_Type);
    SharedVariableBase(const SharedVariableBase&) = delete;
    SharedVariableBase& operator=(const SharedVariableBase& i_Other) {
        m_Name = i_Other.m_Name;
        return *this;
    }
    const std::string& name() const { return m_Name; }
    bool isBound() const { return m_Variable != nullptr; }
    void Bind(std::vector<BehaviorVariable>& i_Variables);

    friend std::string ToText(const SharedVariableBase& i_Variable) { return i_Variable.m_Name; }
    friend bool FromText(std::string_view i_Text, SharedVariableBase& o_Variable) {
        o_Variable.m_Name = i_Text;
        return true;
    }

protected:
    std::string m_Name;
    size_t m_Type; // its place among the types of a value
    BehaviorVariable* m_Variable = nullptr;
};

template <class T>
class SharedVariable final : public SharedVariableBase {
public:
    explicit SharedVariable(BehaviorTask* i_Task) : SharedVariableBase(i_Task, BehaviorValue(T{}).index()) {}
    SharedVariable& operator=(const SharedVariable&) = default;
    const T& Get() const {
        static const T s_Default{};
        return Get(s_Default);
    }
    const T& Get(const T& i_Default) const { return m_Variable ? std::get<T>(m_Variable->value) : i_Default; }
    void Set(const T& i_Value) {
        if (m_Variable) m_Variable->Set(i_Value);
    }
};

} // namespace engine
