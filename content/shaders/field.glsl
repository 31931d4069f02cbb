// Dry fields seen from afar: walls around them, groves, and scrub where it is steep.
#include "model"

#ifndef VERTEX
uniform vec4 _UpperA; // ripe
uniform vec4 _UpperB; // green
uniform vec4 _Lower;  // trees and scrub
uniform float _Patches; // a field's side, in metres
out vec4 o_Color;

void main() {
    vec3 normal = normalize(v_Normal);
    vec3 albedo = v_Color.rgb * 0.8; // single trees have a colour of their own
    if (v_Color.a > 0.5) {
        vec2 at = v_Paint.xz + vec2(0.0, v_Paint.y * 1.7);
        vec4 wide = texture(u_Noise, at / _Patches * 0.09);
        vec2 bent = at / _Patches + (wide.rg - 0.5) * 2.4;
        vec2 field = floor(bent), inside = abs(fract(bent) - 0.5);
        float kind = fract(sin(dot(field, vec2(12.9898, 78.233))) * 43758.5453);
        albedo = mix(_UpperA.rgb, _UpperB.rgb, kind) * (0.75 + 0.5 * texture(u_Noise, at * 0.011).r);
        float edge = smoothstep(0.44, 0.5, max(inside.x, inside.y));
        float grove = texture(u_Noise, at * 0.0043 + 0.4).r * 0.6 + texture(u_Noise, at * 0.031).g * 0.4;
        float thick = grove + edge * 0.10 + (1.0 - normal.y) * 0.5, blurred = fwidth(grove);
        float wood = smoothstep(0.50 - blurred, 0.68 + blurred, thick) * 0.85;
        albedo = mix(albedo, _Lower.rgb * (0.6 + 0.8 * texture(u_Noise, at * 0.07).r), wood);
    }
    if (dot(normal, v_World - u_Eye) > 0.0) normal = -normal;
    o_Color = vec4(Haze(Light(albedo, normal, 1.0), v_World), 1.0);
}
#endif
