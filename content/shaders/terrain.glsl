#include "common"
#include "land"

#ifdef VERTEX
layout(location = 0) in vec3 a_Corner; // along x and z, and 1 on the skirt
uniform sampler2D u_Heights;
uniform float u_Cells; // along a side of the land
uniform vec4 u_Tile;   // the first cell, the cells from one corner to the next, and how far it slid to the coarser grid
out vec3 v_World;

#ifdef BEYOND // the land once more, mirrored
float Height(ivec2 cell) {
    int size = int(u_Cells);
    ivec2 at = (cell % (2 * size) + 2 * size) % (2 * size);
    return texelFetch(u_Heights, size - abs(at - size), 0).r;
}
const ivec2 c_Last = ivec2(1 << 20);
#else
float Height(ivec2 cell) { return texelFetch(u_Heights, clamp(cell, ivec2(0), ivec2(u_Cells)), 0).r; }
#define c_Last ivec2(u_Cells)
#endif

void main() {
    int step = int(u_Tile.z);
    ivec2 corner = ivec2(a_Corner.xy), cell = min(ivec2(u_Tile.xy) + corner * step, c_Last);
    float height = Height(cell);
    ivec2 odd = (corner & 1) * ivec2(step, -step); // the coarser grid has an edge here, and its two ends are these
    if (u_Tile.w > 0.0 && odd != ivec2(0)) height = mix(height, (Height(cell + odd) + Height(cell - odd)) * 0.5, u_Tile.w);
    vec2 place = (vec2(cell) / u_Cells - 0.5) * u_LandSize;
    v_World = vec3(place.x, height - a_Corner.z * (u_Tile.z < 2.5 ? 40.0 : max(12.0, 2.0 * u_Tile.z)), place.y);
    gl_Position = u_ViewProjection * vec4(v_World - u_Eye, 1.0);
}
#else
in vec3 v_World;
out vec4 o_Color;
uniform vec3 u_LandTint;
uniform float u_Bright; // how much of what is bright stays so: snow
uniform float u_Gravel;

void main() {
    vec2 place = LandPlace(v_World);
#ifdef BEYOND
    vec2 turned = 1.0 - 2.0 * mod(floor(place), 2.0);
    place = Folded(place);
    vec2 slope = turned * (texture(u_Relief, place + u_ReliefShift).rg - 0.5) / 0.7;
#else
    vec2 slope = (texture(u_Relief, place + u_ReliefShift).rg - 0.5) / 0.7;
#endif
    vec3 normal = normalize(vec3(slope.x, sqrt(max(0.05, 1.0 - dot(slope, slope))), slope.y));
    float far = length(v_World - u_Eye), near = 1.0 - smoothstep(250.0, 1500.0, far);
    float wall = smoothstep(0.8, 0.6, normal.y) * near; // a picture from above has but streaks for a cliff
    vec3 albedo = Linear(texture(u_Ground, place, wall * 3.5).rgb) * u_LandTint;
    albedo *= 0.42 + u_Bright * albedo; // painted as seen in sunlight; the sun is added here
    // What the picture from above is too coarse for.
    if (near > 0.0) {
        vec4 noise = textureGrad(u_Noise, v_World.xz * 0.041, dFdx(v_World.xz) * 0.041, dFdy(v_World.xz) * 0.041);
        float grain = noise.r * 0.6 + noise.g * 0.4;
        albedo *= mix(1.0, 0.35 + 1.3 * grain, (near - wall) * 0.9 * u_Gravel);
    }
    if (wall > 0.0) { // cracks and layers, as seen from the side
        vec2 faces = normal.xz * normal.xz / dot(normal.xz, normal.xz);
        float cracks = texture(u_Noise, v_World.zy * vec2(0.022, 0.013)).r * faces.x +
                       texture(u_Noise, v_World.xy * vec2(0.022, 0.013)).r * faces.y;
        float layers = texture(u_Noise, vec2((v_World.x + v_World.z) * 0.004, v_World.y * 0.05)).g;
        albedo *= mix(1.0, (0.3 + 1.4 * cracks) * (0.6 + 0.8 * layers), wall);
    }
#ifdef SHADOWS // gravel and dry grass at one's feet
    float close = texture(u_Noise, v_World.xz * 0.83).r * 0.45 + texture(u_Noise, v_World.zx * 0.29).g * 0.55;
    albedo *= mix(1.0, 0.45 + 1.15 * close, (1.0 - smoothstep(15.0, 120.0, far)) * u_Gravel);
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
