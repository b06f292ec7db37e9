#include "World.glsl"

// Leaves no colour behind, only how far away something is: for shadows, and for the insides of what one can see through.

#ifdef VERTEX
in vec3 position;

void main() {
    vec4 place = world * vec4(position, 1.0);
    gl_Position = toScreen * place;
#ifdef OPEN
    open(place.xyz);
#endif
}
#endif

#ifdef FRAGMENT
out vec4 fragment;

void main() { fragment = vec4(0.0); }
#endif
