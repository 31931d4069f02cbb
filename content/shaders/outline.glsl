// A line outside of what a mask covers.
#include "screen"
#ifdef FRAGMENT
uniform sampler2D u_Mask;
uniform vec2 u_Thickness;
uniform vec4 u_Color;
in vec2 v_Place;
out vec4 o_Color;
void main() {
    float around = 0.0;
    for (int i = 0; i < 16; ++i) {
        float angle = float(i) * 0.392699082;
        vec2 way = vec2(cos(angle), sin(angle)) * u_Thickness;
        around = max(around, max(texture(u_Mask, v_Place + way).r, texture(u_Mask, v_Place + way * 0.5).r));
    }
    o_Color = vec4(u_Color.rgb, u_Color.a * around * (1.0 - texture(u_Mask, v_Place).r));
}
#endif
