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

void main() {
    float height = normalize(towards).y;
    vec3 low = mix(skyHorizon.rgb, skyMiddle.rgb, clamp(height * 12.0 + 0.5, 0.0, 1.0));
    fragment = vec4(mix(low, skyTop.rgb, clamp((height - 0.04) * 6.0, 0.0, 1.0)), 1.0);
}
#endif
