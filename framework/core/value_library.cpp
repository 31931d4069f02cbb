/*
 * Lists the collection's references for the field visitor, rounds doubles to integers, and
 * instantiates the engine's class template for the collection and each kind of library.
 */
#include "framework/core/value_library.h"

#include "engine/math/smoothing.h"

#include <cmath>

namespace framework {

void ValueLibraryCollection::Visit(Fields& v) {
    // The quoted names identify the fields to the visitor, so they must stay as stored data has
    // them.
    v("booleans", booleans);
    v("integers", integers);
    v("floats", floats);
    v("strings", strings);
    v("vectors2", vectors2);
    v("vectors3", vectors3);
    v("vectors4", vectors4);
    v("colors", colors);
    v("curves", curves);
    v("sprites", sprites);
}

int32_t QConvert::ToInt32(double i_Value) {
    // Comes before rounding because not-a-number has no nearest integer and compares false with
    // any bound.
    if (std::isnan(i_Value)) throw OverflowError("not a number");
    return RoundToInt(i_Value);
}

} // namespace framework

// These stand outside the framework namespace because an explicit instantiation must sit in a
// namespace that encloses its template.
template struct engine::Class<framework::ValueLibraryAnimationCurve>;
template struct engine::Class<framework::ValueLibraryBoolean>;
template struct engine::Class<framework::ValueLibraryColor>;
template struct engine::Class<framework::ValueLibraryFloat>;
template struct engine::Class<framework::ValueLibraryInteger>;
template struct engine::Class<framework::ValueLibrarySprite>;
template struct engine::Class<framework::ValueLibraryString>;
template struct engine::Class<framework::ValueLibraryVector2>;
template struct engine::Class<framework::ValueLibraryVector3>;
template struct engine::Class<framework::ValueLibraryVector4>;
template struct engine::Class<framework::ValueLibraryCollection>;
