// Vehicles, ships, guns and bombs: two colours of camouflage, a lower one, dirt, and fire that leaves black iron with holes.
#include "model"

#ifndef VERTEX
uniform vec4 _UpperA;
uniform vec4 _UpperB;
uniform vec4 _Lower;
uniform float _Dividing; // height where the lower colour begins
uniform float _Patches;  // size of the camouflage, in metres
uniform float _Damage;   // 0 whole .. 1 burnt out
out vec4 o_Color;

void main() {
    vec2 along = abs(v_Facing.y) > 0.6 ? v_Paint.xz : abs(v_Facing.x) > abs(v_Facing.z) ? v_Paint.zy : v_Paint.xy;
    float rust = texture(u_Noise, along * 0.05 + 0.37).r;
    if (_Damage > 0.5 && rust > 0.78) discard; // torn open
    vec3 albedo = v_Color.rgb;
    if (v_Color.a > 0.5) {
        float wave = texture(u_Noise, (v_Paint.xz + v_Paint.y * vec2(0.7, 0.4)) * 0.16 / _Patches).r;
        float edge = fwidth(wave) + 0.015;
        albedo = mix(_UpperA.rgb, _UpperB.rgb, smoothstep(0.54 - edge, 0.54 + edge, wave));
        float soft = fwidth(v_Paint.y) + 0.02;
        albedo = mix(albedo, _Lower.rgb, smoothstep(soft, -soft, v_Paint.y - _Dividing));
    }
    float dirt = texture(u_Noise, along * 0.6).r;
    albedo *= 0.50 + 0.26 * dirt;
    vec3 burnt = mix(vec3(0.012, 0.011, 0.010), vec3(0.075, 0.038, 0.020), smoothstep(0.5, 0.75, rust) * 0.6);
    albedo = mix(albedo, burnt, clamp(_Damage * 1.1, 0.0, 1.0) * (0.9 + 0.1 * dirt));
    vec3 normal = normalize(v_Normal);
    if (dot(normal, v_World - u_Eye) > 0.0) normal = -normal;
    o_Color = vec4(Haze(Light(albedo, normal, Sunlit(v_World, normal)), v_World), 1.0);
}
#endif
