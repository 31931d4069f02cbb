// The samples of a pixel as one colour. A very bright one must not outweigh the rest, or bright edges stay jagged.
#include "screen"
#ifdef FRAGMENT
uniform sampler2DMS u_Samples;
out vec4 o_Color;
void main() {
    vec4 sum = vec4(0.0);
    float weights = 0.0;
    for (int i = 0; i < 4; ++i) {
        vec4 c = texelFetch(u_Samples, ivec2(gl_FragCoord.xy), i);
        float weight = 1.0 / (1.0 + max(c.r, max(c.g, c.b)));
        sum += c * weight;
        weights += weight;
    }
    o_Color = sum / weights;
}
#endif
