// Authored values that stand for themselves or for an entry of a shared library: change the library, and every place that
// names the entry follows.
//
//   <duration value="0.3"/>     <duration library="ui/timings" id="fast"/>
#pragma once

#include "engine/math/curve.h"
#include "engine/math/shapes.h"
#include "engine/objects/asset.h"
#include "engine/ui/image.h"
#include "framework/core/containers.h"

namespace framework {

class ValueLibrary : public SettingsAsset {};

template <class T>
class ValueLibraryOf : public ValueLibrary {
public:
    bool TryGetValue(const std::string& i_Key, T& o_Value, T i_DefaultValue = {}) const {
        o_Value = i_DefaultValue;
        if (i_Key.empty()) return false;
        const ValueLibraryOf* library = this;
        for (int depth = 0; library && depth < 32;
             ++depth, library = library->m_BaseLibrary.get()) // a chain that bites its tail ends too
            if (int index = library->m_Values.FindIndex(i_Key); index >= 0) {
                o_Value = library->m_Values.GetValueByIndex(index);
                return true;
            }
        return false;
    }
    T GetValue(const std::string& i_Key, T i_DefaultValue = {}) const {
        T value;
        TryGetValue(i_Key, value, i_DefaultValue);
        return value;
    }
    void Visit(Fields& v) override {
        v("base", m_BaseLibrary);
        v("values", m_Values);
    }

    Ref<ValueLibraryOf> m_BaseLibrary; // searched next
    SerializableDictionary<std::string, T> m_Values;
};

template <class T, class L>
class SmartValue {
public:
    SmartValue() = default;
    SmartValue(T i_Value) : m_Value(std::move(i_Value)) {}
    T value() const { return !m_bUseLibrary ? m_Value : m_Library ? m_Library->GetValue(m_Id) : T(); }
    void SetValue(T i_Value) { *this = SmartValue(std::move(i_Value)); } // no longer of the library
    void Visit(Fields& v) {
        v("value", m_Value);
        v("library", m_Library);
        v("id", m_Id);
        v("useLibrary", m_bUseLibrary);
        if (v.IsReading() && m_Library) m_bUseLibrary = true;
    }

private:
    bool m_bUseLibrary = false;
    Ref<L> m_Library;
    std::string m_Id;
    T m_Value{};
};

// One kind of library for each kind of value, and the values that may name its entries.
#define ZO_VALUE_KIND(Kind, T)                                    \
    class ValueLibrary##Kind final : public ValueLibraryOf<T> {}; \
    using SmartValue##Kind = SmartValue<T, ValueLibrary##Kind>;
ZO_VALUE_KIND(AnimationCurve, Curve)
ZO_VALUE_KIND(Boolean, bool)
ZO_VALUE_KIND(Color, Color)
ZO_VALUE_KIND(Float, float)
ZO_VALUE_KIND(Integer, int32_t)
ZO_VALUE_KIND(Sprite, Ref<engine::Sprite>)
ZO_VALUE_KIND(String, std::string)
ZO_VALUE_KIND(Vector2, Vector2)
ZO_VALUE_KIND(Vector3, Vector3)
ZO_VALUE_KIND(Vector4, Vector4)

class ValueLibraryCollection : public SettingsAsset {
public:
    void Visit(Fields& v) override;
    Ref<ValueLibraryBoolean> booleans;
    Ref<ValueLibraryInteger> integers;
    Ref<ValueLibraryFloat> floats;
    Ref<ValueLibraryString> strings;
    Ref<ValueLibraryVector2> vectors2;
    Ref<ValueLibraryVector3> vectors3;
    Ref<ValueLibraryVector4> vectors4;
    Ref<ValueLibraryColor> colors;
    Ref<ValueLibraryAnimationCurve> curves;
    Ref<ValueLibrarySprite> sprites;
};

namespace QConvert {
int32_t ToInt32(double i_Value); // clamps, halves to even; not-a-number throws OverflowError
}

} // namespace framework
