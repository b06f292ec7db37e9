#include "World.glsl"

// The far side of a surface, a little larger than the surface itself: what sticks out is a line around it.

#ifdef VERTEX
uniform float _OutlineWidth = 0.025;

in vec3 position;
in vec3 normal;

void main() {
    vec3 place = (world * vec4(position, 1.0)).xyz;
    gl_Position = toScreen * vec4(place + normalize(mat3(world) * normal) * _OutlineWidth, 1.0);
}
#endif

#ifdef FRAGMENT
uniform vec4 _OutlineColor = vec4(1.0);

out vec4 fragment;

void main() { fragment = vec4(_OutlineColor.rgb, 1.0); }
#endif
