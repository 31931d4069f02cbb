// What every view gives to every shader, and the air between the eye and the world.
#include "where"
uniform mat4 u_ViewProjection; // of places relative to the eye
uniform vec3 u_Eye;
uniform vec3 u_Sun; // towards it
uniform vec3 u_SunColor;
uniform vec3 u_Zenith;
uniform vec3 u_Horizon;
uniform vec3 u_Glow;
uniform vec3 u_Ambient;
uniform float u_Haze; // lost a metre, at sea level
uniform float u_Time;
uniform sampler2D u_Noise; // soft noise, ridges, and a normal in the last two
uniform sampler2DShadow u_ShadowMap;
uniform sampler2D u_Clouds; // sunlight, skylight, and how much they hide
uniform float u_CloudTurn; // a part of the circle
uniform mat4 u_ShadowMatrix;

vec3 Sky(vec3 way) {
    float up = max(way.y, 0.0);
    vec3 color = mix(u_Horizon, u_Zenith, 1.0 - exp(-up * 3.6));
    float near = max(dot(way, u_Sun), 0.0);
    float low = exp(-up * 5.0);
    near *= near;
    near *= near;
    near *= near; // to the eighth: multiplied, since a processor that draws takes long for a power
    float near16 = near * near, near64 = near16 * near16;
    near64 *= near64;
    return color + u_Glow * (near * 0.22 * (0.3 + low) + near64 * near16 * 0.4);
}

// Clouds stand far away: a picture of all directions, finer near the horizon. Their light, and how much they hide.
vec4 Clouds(vec3 way, float blur) {
    float size = exp2(blur) * 0.5 / float(textureSize(u_Clouds, 0).y);
    vec2 place = vec2(atan(way.x, way.z) * 0.15915494 - u_CloudTurn, clamp(sqrt(max(way.y, 0.0)), size, 1.0 - size));
    vec3 c = textureLod(u_Clouds, place, blur).rgb;
    float low = smoothstep(0.42, 0.22, u_Sun.y); // a low sun reaches only their edges; the rest is as blue as the sky above
    vec3 above = mix(mix(u_Zenith, u_Horizon, 0.55), u_Ambient * 0.8, low * 0.75);
    return vec4(u_SunColor * c.r * c.r * mix(0.85, 1.05, low) + above * c.g * 0.85, c.b);
}
vec3 Overcast(vec3 color, vec3 way, float blur) {
    vec4 clouds = Clouds(way, blur);
    return color * (1.0 - clouds.a) + clouds.rgb;
}

// What a polished surface mirrors: the sky above, the sea below.
vec3 Around(vec3 way, float blur) {
    vec3 up = vec3(way.x, abs(way.y), way.z);
    vec3 sky = Overcast(Sky(up), up, blur);
    vec3 sea = sky * 0.18 + u_Ambient * vec3(0.05, 0.13, 0.20);
    return mix(sea, sky, smoothstep(-0.06 - blur * 0.02, 0.04 + blur * 0.02, way.y));
}

vec3 Haze(vec3 color, vec3 world) {
    vec3 way = world - u_Eye;
    float far = length(way);
    way /= max(far, 0.001);
    // Thinner with height: the mean of both ends is close enough.
    float thin = 0.5 * (exp(-max(world.y, 0.0) * 0.00045) + exp(-max(u_Eye.y, 0.0) * 0.00045));
    float air = 1.0 - exp(-far * u_Haze * thin);
    // Not of length 1: who looks straight down sees no sun in the air below, and no zenith.
    return mix(color, Sky(vec3(way.x, max(way.y, 0.0) + 0.015, way.z)), air);
}

float Sunlit(vec3 world, vec3 normal) {
    vec4 at = u_ShadowMatrix * vec4(world + normal * 0.06, 1.0);
    vec3 off = abs(at.xyz);
    float all = 1.0;
    WHERE(max(off.x, max(off.y, off.z)) < 1.0) {
        vec3 p = at.xyz * 0.5 + 0.5;
        float texel = 1.0 / 2048.0, lit = 0.0;
        for (int y = 0; y < 2; ++y)
            for (int x = 0; x < 2; ++x)
                lit += textureLod(u_ShadowMap, vec3(p.xy + (vec2(x, y) - 0.5) * texel * 2.2, p.z - 0.0012), 0.0);
        vec2 edge = smoothstep(vec2(1.0), vec2(0.88), off.xy);
        all = mix(1.0, lit * 0.25, edge.x * edge.y);
    }
    return all;
}

// Sun, sky from above, the bright horizon from the sides, and a little light thrown back by the sea.
vec3 Light(vec3 albedo, vec3 normal, float lit) {
    float facing = max(dot(normal, u_Sun), 0.0);
    vec3 side = mix(u_Ambient, vec3(dot(u_Horizon, vec3(0.4))), 0.65) * 0.95;
    vec3 sky = normal.y > 0.0 ? mix(side, u_Ambient * 1.15, normal.y) : mix(side, u_Ambient * vec3(0.34, 0.42, 0.44), -normal.y);
    return albedo * (u_SunColor * facing * lit + sky);
}

vec3 FoamLight() { // of white water, which is bright from all sides
    return (u_Ambient + u_SunColor * 0.7 * max(u_Sun.y, 0.0)) * 0.85;
}
