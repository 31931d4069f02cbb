// Faces of instruments: marks that glow a little on black, or an artificial horizon.
// v_Paint: the place on a face, from -1 to 1, and which one it is.
#include "model"

#ifndef VERTEX
out vec4 o_Color;

float Marks(float turn, float count, float wide) { // that many around it
    float at = abs(fract(turn * count + 0.5) - 0.5) / count * 6.2831853;
    return smoothstep(wide + fwidth(turn) * 3.0, wide, at);
}

void main() {
    vec2 p = v_Paint.xy;
    float far = length(p), turn = atan(p.x, p.y) / 6.2831853, soft = fwidth(far) + 0.01;
    vec3 color = vec3(0.012);
    vec3 ink = vec3(0.75, 0.74, 0.62);
    if (v_Paint.z > 1.5) { // 2: horizon
        // A ball as it would stand still while the aircraft turns around it: the model knows where the sky is.
        vec3 up = vec3(u_Model[0].y, u_Model[1].y, u_Model[2].y);
        float over = dot(vec3(p, 1.1), up), edge = fwidth(over) + 0.01; // who climbs sees more of the sky
        color = mix(vec3(0.17, 0.085, 0.035), vec3(0.10, 0.24, 0.40), smoothstep(-edge, edge, over));
        color = mix(color, ink, smoothstep(0.02 + edge, 0.02, abs(over)));
        // The aircraft, which never moves here.
        float wings = smoothstep(0.07, 0.04, abs(p.y)) * step(0.22, abs(p.x)) * step(abs(p.x), 0.62);
        color = mix(color, vec3(0.85, 0.45, 0.05), max(wings, smoothstep(0.08, 0.05, far)));
    } else {
        float major = v_Paint.z > 0.5 ? 12.0 : 10.0;
        float ring = smoothstep(0.60, 0.62, far) * smoothstep(0.88, 0.86, far);
        float minor = smoothstep(0.74, 0.76, far) * smoothstep(0.88, 0.86, far);
        float open = v_Paint.z > 0.5 ? step(abs(turn), 0.42) : 1.0;
        color = mix(color, ink, max(Marks(turn, major, 0.045) * ring, Marks(turn, major * 5.0, 0.012) * minor) * open);
        color = mix(color, ink * 0.6, smoothstep(0.06, 0.03, abs(p.y + 0.33)) * step(abs(p.x), 0.22) * 0.6);
    }
    color = mix(color, vec3(0.03), smoothstep(0.92 - soft, 0.92, far)); // its rim
    color += vec3(0.08) * smoothstep(0.03, 0.0, abs(far - 0.95));
    vec3 normal = normalize(v_Normal);
    o_Color = vec4(Light(color, normal, Sunlit(v_World, normal)) + color * 0.25, 1.0);
}
#endif
