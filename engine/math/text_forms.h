// These functions write values of several numbers as one text, for templates and documents: "1 2.5 -3"; a colour as
// "#RRGGBB", "#RRGGBBAA" or its parts.
#pragma once

#include "engine/math/quaternion.h"
#include "engine/math/shapes.h"

#include <string>
#include <string_view>

namespace engine {

std::string ToText(const Vector2& v);
std::string ToText(const Vector3& v);
std::string ToText(const Vector4& v);
std::string ToText(const Quaternion& q);
std::string ToText(const Rect& r);
std::string ToText(const Color& c);
bool FromText(std::string_view i_Text, Vector2& o_Value);
bool FromText(std::string_view i_Text, Vector3& o_Value); // one number alone fills all three
bool FromText(std::string_view i_Text, Vector4& o_Value);
bool FromText(std::string_view i_Text, Quaternion& o_Value); // four parts, or Euler degrees
bool FromText(std::string_view i_Text, Rect& o_Value);
bool FromText(std::string_view i_Text, Color& o_Value);

// Numbers between blanks, commas or semicolons; the count read, or -1 when something else stands there or there are
// more than i_Max.
int ReadNumbers(std::string_view i_Text, float* o_Numbers, int i_Max);

} // namespace engine
