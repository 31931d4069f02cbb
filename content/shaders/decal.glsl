// A box that paints what lies in it. A shader with one includes this, asks Inside, and writes a colour.
#include "common"
#include "seen"
#ifdef VERTEX
layout(location = 0) in vec3 a_Way;
layout(location = 1) in vec4 a_Across;
layout(location = 2) in vec4 a_Up;
layout(location = 3) in vec4 a_Along;
layout(location = 4) in vec4 a_Look;
out vec3 v_Way;
flat out vec4 v_Across;
flat out vec4 v_Up;
flat out vec4 v_Along;
flat out vec4 v_Look;
void main() {
    v_Way = a_Way;
    v_Across = a_Across;
    v_Up = a_Up;
    v_Along = a_Along;
    v_Look = a_Look;
    gl_Position = u_ViewProjection * vec4(a_Way, 1.0);
}
#else
in vec3 v_Way;
flat in vec4 v_Across;
flat in vec4 v_Up;
flat in vec4 v_Along;
flat in vec4 v_Look;
// The place in the box of what is seen here, from -1 to 1 across, up and along, and the way to it from the eye.
vec3 Inside(out vec3 way) {
    way = v_Way * (SeenDistance() * gl_FragCoord.w);
    vec4 place = vec4(way, 1.0);
    return vec3(dot(v_Across, place), dot(v_Up, place), dot(v_Along, place));
}
// What a decal writes that changes normals: its paint, and the rest of the surface as bright as if it were turned so. That has
// its light already, so only the difference is put on it; far away both are hidden by haze.
vec4 Relit(vec3 way, vec3 normal, vec3 turned, vec3 paint, float alpha) {
    const vec3 c_Seen = vec3(0.3, 0.6, 0.1);
    vec3 world = way + u_Eye;
    float lit = Sunlit(world, normal);
    float before = dot(Light(vec3(1.0), normal, lit), c_Seen), after = dot(Light(vec3(1.0), turned, lit), c_Seen);
    float brighter = mix(1.0, clamp(after / max(before, 0.001), 0.4, 2.0), exp(-length(way) * u_Haze));
    return vec4(Haze(Light(paint, turned, lit), world) * alpha, 1.0 - (1.0 - alpha) * brighter);
}
#endif
