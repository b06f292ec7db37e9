#include "World.glsl"

// One triangle over the whole picture, behind everything.

#ifdef VERTEX
out vec3 towards;

void main() {
    vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 4.0 - 1.0;
    towards = ahead.xyz + right.xyz * corner.x + up.xyz * corner.y;
    gl_Position = vec4(corner, 1.0, 1.0);
}
#endif

#ifdef FRAGMENT
in vec3 towards;

out vec4 fragment;

#ifdef NIGHT
// Small squares, one in some of the cells that the four sides of the sky are cut into.
float stars(vec3 way) {
    bool isSide = abs(way.x) > abs(way.z);
    vec2 place = (isSide ? vec2(way.z, way.y) / abs(way.x) : vec2(way.x, way.y) / abs(way.z)) * 11.0;
    vec2 cell = floor(place) + (isSide ? sign(way.x) : 2.0 * sign(way.z)) * 31.0;
    vec3 dice = fract(sin(vec3(dot(cell, vec2(12.7, 31.1)), dot(cell, vec2(26.9, 18.3)), dot(cell, vec2(41.3, 28.9)))) * 4375.85);
    vec2 off = abs(fract(place) - 0.2 - 0.6 * dice.xy);
    float size = 0.018 + 0.03 * dice.z * dice.z, soft = max(fwidth(place.y), 0.001);
    return clamp((size - max(off.x, off.y)) / soft + 0.5, 0.0, 1.0) * step(0.35, dice.z) * (0.35 + 0.65 * dice.z);
}

// How far outside of a rectangle something lies.
float outside(vec2 off, vec2 size) { return max(abs(off.x) - size.x, abs(off.y) - size.y); }

// The moon or the sun, round as blocks are; the light around it; how much of it is crater.
vec3 discAt(vec3 way) {
    vec3 middle = normalize(vec3(normalize(sunDirection.xz), disc.w).xzy), side = normalize(cross(vec3(0.0, 1.0, 0.0), middle));
    vec2 off = vec2(dot(way, side), dot(way, cross(middle, side))) / 0.038;
    float edge = min(min(outside(off, vec2(1.0, 0.5)), outside(off, vec2(0.5, 1.0))), outside(off, vec2(0.8)));
    float crater = min(min(outside(off - vec2(0.3, 0.35), vec2(0.25)), outside(off + vec2(0.35, 0.1), vec2(0.17))), outside(off - vec2(0.15, -0.5), vec2(0.15)));
    float soft = max(fwidth(off.x) + fwidth(off.y), 0.001);
    vec2 shapes = clamp(0.5 - vec2(edge, crater) / soft, 0.0, 1.0);
    return vec3(shapes.x, 1.0 / (1.0 + dot(off, off) * 0.25), shapes.y) * step(0.0, dot(way, middle)) * step(0.001, disc.w);
}
#endif

void main() {
    vec3 way = normalize(towards);
    vec3 low = mix(skyHorizon.rgb, skyMiddle.rgb, clamp(way.y * 12.0 + 0.5, 0.0, 1.0));
    vec3 sky = mix(low, skyTop.rgb, clamp((way.y - 0.04) * 6.0, 0.0, 1.0));
#ifdef NIGHT
    vec3 shape = discAt(way);
    sky += vec3(0.9, 0.95, 1.0) * stars(way) * lampScale.w * smoothstep(0.05, 0.2, way.y);
    sky = mix(sky + disc.rgb * shape.y * 0.35, disc.rgb * (1.0 - 0.12 * shape.z * lampScale.w * lampScale.w), shape.x);
#endif
    fragment = vec4(sky, 1.0);
}
#endif
