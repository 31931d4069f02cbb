// What an aircraft that stands takes of the sky's light from the ground below it: a soft strip for each body, wing and wheel.
#include "model"

#ifndef VERTEX
uniform float _Count;
uniform vec4 _Lines[16]; // from x, z to x, z
uniform vec4 _Sizes[16]; // half the width, the height over the ground, how dark
out vec4 o_Color;

void main() {
    float light = 1.0;
    for (int i = 0; i < int(_Count); ++i) {
        vec2 from = _Lines[i].xy, along = _Lines[i].zw - from;
        float at = clamp(dot(v_Paint.xz - from, along) / max(dot(along, along), 0.0001), 0.0, 1.0);
        float far = max(0.0, distance(v_Paint.xz, from + along * at) - _Sizes[i].x * 0.5) / (_Sizes[i].x * 0.7 + _Sizes[i].y);
        light *= 1.0 - _Sizes[i].z * exp(-far * far * 1.6);
    }
    o_Color = vec4(0.0, 0.0, 0.0, 1.0 - light);
}
#endif
