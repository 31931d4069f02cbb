// The bomb sight's mark, on top of a surface that is finished. There is seldom one, and a processor that draws computes it
// for every pixel all the same: so each surface has a second program, with MARKED, for as long as there is.
#ifdef MARKED
uniform vec4 u_Mark; // x, z, and the two radii
uniform vec4 u_MarkInner;
uniform vec4 u_MarkOuter;
uniform vec4 u_MarkFill;
uniform float u_MarkFilled;

#ifndef VERTEX
vec3 Marked(vec3 color, vec3 world) {
    vec2 off = world.xz - u_Mark.xy;
    float far = length(off), pixel = fwidth(far);
    if (far > u_Mark.w * 1.2) return color;
    float width = max(u_Mark.w * 0.012, pixel * 0.9);
    float turn = fract(atan(off.x, off.y) / 6.2831853);
    float inside = smoothstep(u_Mark.w, u_Mark.w - pixel, far) * step(turn, u_MarkFilled);
    color = mix(color, u_MarkFill.rgb, u_MarkFill.a * inside);
    color = mix(color, u_MarkInner.rgb, u_MarkInner.a * smoothstep(width + pixel, width, abs(far - u_Mark.z)));
    return mix(color, u_MarkOuter.rgb, u_MarkOuter.a * smoothstep(width + pixel, width, abs(far - u_Mark.w)));
}
#endif
#else
vec3 Marked(vec3 color, vec3 world) { return color; }
#endif
