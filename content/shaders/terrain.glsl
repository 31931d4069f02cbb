#include "common"
#include "land"

#ifdef VERTEX
layout(location = 0) in vec3 a_Position;
out vec3 v_World;
void main() {
    v_World = a_Position;
    gl_Position = u_ViewProjection * vec4(a_Position - u_Eye, 1.0);
}
#else
in vec3 v_World;
out vec4 o_Color;

void main() {
    vec2 place = LandPlace(v_World);
    vec2 slope = (texture(u_Relief, place + 0.5 / 1024.0).rg - 0.5) / 0.7;
    vec3 normal = normalize(vec3(slope.x, sqrt(max(0.05, 1.0 - dot(slope, slope))), slope.y));
    vec3 albedo = GroundColor(place);
    albedo *= 0.42 + 0.25 * albedo; // painted as seen in sunlight; the sun is added here
    // What the picture from above is too coarse for.
    float far = length(v_World - u_Eye), near = 1.0 - smoothstep(250.0, 1500.0, far);
    vec4 noise = texture(u_Noise, v_World.xz * 0.041);
    float grain = noise.r * 0.6 + noise.g * 0.4;
    albedo *= mix(1.0, 0.35 + 1.3 * grain, near * 0.9);
#ifdef SHADOWS // gravel and dry grass at one's feet
    float close = texture(u_Noise, v_World.xz * 0.83).r * 0.45 + texture(u_Noise, v_World.zx * 0.29).g * 0.55;
    albedo *= mix(1.0, 0.45 + 1.15 * close, 1.0 - smoothstep(15.0, 120.0, far));
#endif
    albedo *= mix(0.5, 1.0, smoothstep(-0.3, 1.1, v_World.y)); // wet at the water
#ifdef SHADOWS
    float lit = Sunlit(v_World, normal);
#else
    float lit = 1.0; // nothing there throws one that is seen
#endif
    o_Color = vec4(Haze(Light(albedo, normal, lit), v_World), 1.0);
}
#endif
