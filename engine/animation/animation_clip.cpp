/*
 * Turns the target and property texts of a clip's tracks into objects that read and write a single
 * float, and works out how long a clip lasts. AnimatedValue::Find looks up the scene object, Make
 * chooses the kind of value for it, and the caller keeps the result and uses Get and Set from then
 * on. Each kind holds a Ref to its thing and tests it before use, so a value whose thing is gone
 * does nothing when set.
 */
#include "engine/animation/animation_clip.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/text/log.h"
#include "engine/ui/visual.h"

#include <algorithm>
#include <cstring>

namespace engine {

void AnimationClip::Track::Visit(Fields& v) {
    v("target", target);
    v("property", property);
    v("curve", curve);
}
void AnimationClip::Visit(Fields& v) {
    v("length", length);
    v("loop", bLoop);
    v("tracks", tracks);
}
// A length that was given stays. Otherwise the latest last key counts: curves that end at 0.1 and
// 0.3 make 0.3. It relies on keys being in order of time, and without any keys the length stays 0.
// Clips built in code need this call too.
void AnimationClip::OnLoaded() {
    if (length > 0) return;
    for (const Track& track : tracks)
        if (!track.curve.IsEmpty()) length = std::max(length, track.curve.keys().back().time);
}

namespace {

struct PlaceValue : AnimatedValue {
    // The order must be that of s_Places in Make, which casts its index to this type.
    enum Kind { Position, Rotation, Scale } kind;
    int axis;
    Ref<Transform> transform;

    PlaceValue(Kind i_Kind, int i_Axis, Transform& i_Transform) : kind(i_Kind), axis(i_Axis), transform(&i_Transform) {}
    Vector3 Value() const {
        return kind == Position   ? transform->localPosition()
               : kind == Rotation ? transform->localRotation().euler()
                                  : transform->localScale();
    }
    float Get() override {
        Vector3 value = transform ? Value() : Vector3();
        return axis == 0 ? value.x : axis == 1 ? value.y : value.z;
    }
    void Set(float i_Value) override {
        if (!transform) return;
        // All three axes are read and one is replaced, so tracks for x and y of the same place do
        // not disturb each other. A rotation goes through Euler angles and back to do this.
        Vector3 value = Value();
        (axis == 0 ? value.x : axis == 1 ? value.y : value.z) = i_Value;
        if (kind == Position)
            transform->SetLocalPosition(value);
        else if (kind == Rotation)
            transform->SetLocalRotation(Quaternion::Euler(value));
        else
            transform->SetLocalScale(value);
    }
};

struct ActiveValue : AnimatedValue {
    Ref<SceneObject> object;
    explicit ActiveValue(SceneObject& i_Object) : object(&i_Object) {}
    float Get() override { return object && object->activeSelf() ? 1.f : 0.f; }
    void Set(float i_Value) override {
        // Curves give numbers in between, so anything above one half is on; 0.5 itself is off.
        if (object) object->SetActive(i_Value > 0.5f);
    }
};

struct AlphaValue : AnimatedValue {
    Ref<Box> box;
    explicit AlphaValue(Box& i_Box) : box(&i_Box) {}
    float Get() override { return box ? box->alpha() : 0; }
    void Set(float i_Value) override {
        if (box) box->SetAlpha(i_Value);
    }
};

// Walks a component's fields to the one that is meant, and reads or writes it there.
struct FieldValue : AnimatedValue, private Fields {
    Ref<Component> component;
    std::string field;
    // Carries the number both ways: Get leaves here what it found, Set puts here what Take is to
    // write.
    float value = 0;
    // bSetting tells Take the direction. bFound is never reset; Make reads it after a first Get to
    // learn whether the component has such a field.
    bool bSetting = false, bFound = false;

    FieldValue(Component& i_Component, std::string i_Field) : component(&i_Component), field(std::move(i_Field)) {}
    float Get() override {
        bSetting = false;
        if (component) component->Visit(*this);
        return value;
    }
    void Set(float i_Value) override {
        if (!component) return;
        bSetting = true;
        value = i_Value;
        component->Visit(*this);
        // Visit writes the field directly and no setter runs, so a visual has to be told that it
        // changed.
        if (auto* visual = dynamic_cast<Visual*>(component.get())) visual->MarkAllChanged();
    }

private:
    // Seen from the component, values are being read into its fields just when this class is
    // setting one.
    bool IsReading() const override { return bSetting; }
    // Converts between the float and the field's own type. Flags are on above 0.5 and whole
    // numbers are rounded, so 2.6 becomes 3. The case for bool must come first, because bool
    // counts as an integral type as well.
    template <class T>
    void Take(const char* i_Key, T& io_Value) {
        if (!i_Key || field != i_Key) return;
        bFound = true;
        if (!bSetting)
            value = float(io_Value);
        else if constexpr (std::is_same_v<T, bool>)
            io_Value = value > 0.5f;
        else if constexpr (std::is_integral_v<T>)
            io_Value = T(std::lrint(value));
        else
            io_Value = T(value);
    }
    void Value(const char* k, bool& v) override { Take(k, v); }
    void Value(const char* k, int32_t& v) override { Take(k, v); }
    void Value(const char* k, int64_t& v) override { Take(k, v); }
    void Value(const char* k, float& v) override { Take(k, v); }
    void Value(const char* k, double& v) override { Take(k, v); }
    void Value(const char*, std::string&) override {}
    // An enum is animated through its number.
    void Enum(const char* k, EnumRef& e) override { Take(k, e.value); }
    // Texts, lists and nested records are passed over and leave bFound false, so a track can reach
    // just the numbers, flags and enums that the component itself visits.
    void Text(const char*, TextRef) override {}
    void List(const char*, ListRef) override {}
    void Own(const char*, void*, void (*)(void*, const Json&), void (*)(const void*, Json&)) override {}
    void Record(const char*, void*, void (*)(void*, Fields&)) override {}
};

// Tries the names without a dot first, then the places of the transform, then the components. Null
// means that the object has no such property; Find does the logging.
std::unique_ptr<AnimatedValue> Make(SceneObject& i_Object, const std::string& i_Property) {
    if (i_Property == "active") return std::make_unique<ActiveValue>(i_Object);
    if (i_Property == "alpha") {
        Box* box = i_Object.GetComponent<Box>();
        return box ? std::make_unique<AlphaValue>(*box) : nullptr;
    }
    // Splits at the first dot: "Gauge.value" gives the owner "Gauge" and the field "value".
    size_t dot = i_Property.find('.');
    if (dot == i_Property.npos) return nullptr;
    std::string owner = i_Property.substr(0, dot), field = i_Property.substr(dot + 1);
    static const char* const s_Places[] = {"position", "rotation", "scale"};
    // "position.y" gives kind 0 and axis 'y' - 'x' = 1. The length is tested first because strchr
    // also finds the terminating zero, which would let an empty field through.
    for (int kind = 0; kind < 3; ++kind)
        if (owner == s_Places[kind] && field.size() == 1 && std::strchr("xyz", field[0]))
            return std::make_unique<PlaceValue>(PlaceValue::Kind(kind), field[0] - 'x', i_Object.transform());
    for (Component* c : i_Object.components())
        if (const ClassInfo* info = Classes::Find(typeid(*c)); info && info->simple == owner) {
            auto value = std::make_unique<FieldValue>(*c, field);
            // Reads once just to set bFound. If the field is missing, the search goes on with the
            // next component.
            value->Get();
            if (value->bFound) return value;
        }
    return nullptr;
}

} // namespace

// A missing object and a missing property end alike, with one logged error and null, so callers
// have to test the result.
std::unique_ptr<AnimatedValue> AnimatedValue::Find(SceneObject& i_Root, const std::string& i_Target,
                                                   const std::string& i_Property) {
    SceneObject* object = i_Target.empty() ? &i_Root : i_Root.Find(i_Target);
    auto value = object ? Make(*object, i_Property) : nullptr;
    if (!value) Log::Error("'{}' has no '{}' that could be animated at '{}'", i_Root.name(), i_Property, i_Target);
    return value;
}

} // namespace engine

template struct engine::Class<engine::AnimationClip>;
