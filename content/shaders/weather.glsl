// Drops and flakes, each a thin streak along the way on which the eye sees it pass.
#include "common"
#ifdef VERTEX
layout(location = 0) in vec3 a_Place;
layout(location = 1) in vec2 a_Corner; // along the streak, and across it
uniform vec3 u_Passed; // how far all of them moved past the eye, as a part of the box
uniform float u_Box;
uniform vec3 u_Streak; // half of it
uniform float u_Width;
out vec2 v_Corner;
out float v_Strength;
void main() {
    vec3 middle = (fract(a_Place + u_Passed) - 0.5) * u_Box;
    float far = length(middle), width = max(u_Width, far * 0.0007);
    vec3 streak = u_Streak + normalize(u_Streak + vec3(0.0, -0.0001, 0.0)) * width;
    vec3 side = cross(streak, middle);
    vec3 place = middle + streak * a_Corner.x + side / max(length(side), 0.0001) * width * a_Corner.y;
    v_Corner = a_Corner;
    v_Strength = smoothstep(2.0, 5.0, far) * smoothstep(0.5, 0.3, far / u_Box) * u_Width / width;
    v_Strength /= 1.0 + 80.0 * u_Width * length(u_Streak); // a long streak is faint, or a fast aircraft would see nothing else
    gl_Position = u_ViewProjection * vec4(place, 1.0);
}
#else
uniform float u_Strength;
in vec2 v_Corner;
in float v_Strength;
out vec4 o_Color;
void main() {
    vec3 lit = u_Ambient * 0.9 + u_Horizon * 0.5 + u_SunColor * 0.12;
    o_Color = vec4(lit, u_Strength * v_Strength * max(0.0, 1.0 - v_Corner.y * v_Corner.y) * smoothstep(1.0, 0.4, abs(v_Corner.x)));
}
#endif
