#include "screen"
#ifdef FRAGMENT
uniform sampler2D u_Picture;
uniform vec2 u_Step;
uniform float u_Threshold; // only what is brighter; 0 = all
in vec2 v_Place;
out vec4 o_Color;
vec3 At(float i) {
    vec3 c = texture(u_Picture, v_Place + u_Step * i).rgb;
    return u_Threshold > 0.0 ? min(max(c - u_Threshold, 0.0), vec3(4.0)) : c;
}
void main() {
    vec3 sum = At(0.0) * 0.2270270270;
    sum += (At(1.3846153846) + At(-1.3846153846)) * 0.3162162162;
    sum += (At(3.2307692308) + At(-3.2307692308)) * 0.0702702703;
    o_Color = vec4(sum, 1.0);
}
#endif
