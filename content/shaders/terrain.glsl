#include "common"
#include "land"

#ifdef VERTEX
layout(location = 0) in vec3 a_Corner; // along x and z, and 1 on the skirt
uniform sampler2D u_Heights;
uniform float u_Cells; // along a side of the land
uniform vec4 u_Tile;   // the first cell, the cells from one corner to the next, and how far it slid to the coarser grid
out vec3 v_World;
out float v_Sea;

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
    if (a_Corner.z > 0.0) { // as deep as what lies around: a cliff has no gap where two grids meet
        int next = 2 * step;
        height = min(height, min(min(Height(cell + ivec2(next, 0)), Height(cell - ivec2(next, 0))),
                                 min(Height(cell + ivec2(0, next)), Height(cell - ivec2(0, next))))) - 12.0;
    }
    v_World = vec3(place.x, height, place.y);
    v_Sea = textureLod(u_Relief, Folded(LandPlace(v_World)), 6.0).b;
    gl_Position = u_ViewProjection * vec4(v_World - u_Eye, 1.0);
}
#else
in vec3 v_World;
in float v_Sea; // how much deep water lies around
out vec4 o_Color;
uniform vec3 u_LandTint;
uniform float u_River; // with less deep water around it than this
uniform float u_Gravel;
uniform float u_Cliff; // where it begins: how far the ground still faces upwards
uniform vec3 u_Strata; // the other layers of the rock, beside the colour of the first

// The ground is mostly seen flatly, and would be a blur: what a pixel covers along the way counts less than across it.
void Sharpen(inout vec2 dx, inout vec2 dy) {
    float x = dot(dx, dx), y = dot(dy, dy), most = max(min(x, y), max(x, y) * 0.13);
    dx *= min(1.0, sqrt(most / max(x, 1e-12)));
    dy *= min(1.0, sqrt(most / max(y, 1e-12)));
}

// What the picture from above is too coarse for. near: how much of it is seen.
vec3 Grain(vec2 dx, vec2 dy, float near) {
    vec4 coarse = textureGrad(u_Noise, v_World.xz * 0.013, dx * 0.013, dy * 0.013);
    vec4 fine = textureGrad(u_Noise, v_World.zx * 0.071, dx.yx * 0.071, dy.yx * 0.071);
    float grain = coarse.g * 0.3 + fine.r * 0.3 + fine.g * 0.4;
    vec3 hue = mix(vec3(1.08, 1.0, 0.88), vec3(0.93, 1.0, 1.07), coarse.r); // what grows is never all of one green
    return mix(vec3(1.0), hue * max(0.25, 2.5 * grain - 0.25), near * u_Gravel);
}
vec3 Rock(vec3 albedo, vec3 normal, float near) { // layers through the whole land, and cracks close by
    vec2 layers = texture(u_Noise, vec2((v_World.x + v_World.z) * 0.0006, v_World.y * 0.0085)).rg;
    vec3 rock = albedo * mix(vec3(1.0), u_Strata, smoothstep(0.34, 0.64, layers.r)) * (0.55 + layers.g);
    if (near <= 0.0) return rock;
    // A processor that draws pays for each look into a picture, so one has to do for both sides.
    float across = abs(normal.x) > abs(normal.z) ? v_World.z : v_World.x;
    vec2 cracks = texture(u_Noise, vec2(across * 0.031, v_World.y * 0.009), -1.0).rg;
    return rock * mix(1.0, 0.25 + 1.5 * (cracks.r * 0.45 + cracks.g * 0.55), near);
}
float AtOnesFeet(vec2 dx, vec2 dy, float far) { // gravel and dry grass
    float close = textureGrad(u_Noise, v_World.xz * 0.53, dx * 0.53, dy * 0.53).g;
    return mix(1.0, 0.5 + close, (1.0 - smoothstep(15.0, 140.0, far)) * u_Gravel);
}

// A processor that draws looks for grain, layers and cracks also where there are none, unless that is certain beforehand: FAR, FLAT.
void main() {
    vec2 dx = dFdx(v_World.xz), dy = dFdy(v_World.xz);
    Sharpen(dx, dy);
    vec2 place = LandPlace(v_World);
#ifdef BEYOND
    vec2 turned = 1.0 - 2.0 * mod(floor(place), 2.0);
    place = Folded(place);
#endif
    vec4 relief = texture(u_Relief, place + u_ReliefShift);
    vec3 normal = Upwards(relief);
#ifdef BEYOND
    normal.xz *= turned;
#endif
    // A coarse corner on one bank hides the river below it: there the water is seen.
    if (relief.b > 0.08 && normal.y > 0.95 && v_Sea < u_River) discard;
    float far = length(v_World - u_Eye);
#ifdef FAR
    const float near = 0.0;
#else
    float near = 1.0 - smoothstep(400.0, 2200.0, far);
#endif
#ifdef FLAT
    const float wall = 0.0;
#else
    float wall = smoothstep(u_Cliff, u_Cliff - 0.18, normal.y); // a picture from above has but streaks for a cliff
#endif
    float blur = (1.0 + 9.0 * wall) / u_LandSize;
    vec3 albedo = Unlit(Linear(textureGrad(u_Ground, place, dx * blur, dy * blur).rgb) * u_LandTint);
    if (near > 0.0 && wall < 1.0) albedo *= Grain(dx, dy, near - near * wall);
    if (wall > 0.0) albedo = mix(albedo, Rock(albedo, normal, near), wall);
#ifdef SHADOWS
    albedo *= mix(AtOnesFeet(dx, dy, far), 1.0, wall);
#endif
    albedo *= mix(0.5, 1.0, smoothstep(-0.3, 1.1, v_World.y)); // wet at the water
#ifdef SHADOWS
    float lit = Reached(relief) * Sunlit(v_World, normal);
#else
    float lit = Reached(relief); // nothing small there throws a shadow that is seen
#endif
    o_Color = vec4(Haze(Light(albedo, normal, lit), v_World), 1.0);
}
#endif
