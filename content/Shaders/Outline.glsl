#include "World.glsl"

// The far side of a surface, a little larger than the surface itself: what sticks out is a line around it. It lies somewhat behind
// the surface, so that the parts of one character hide the lines between them. Near the eye it gets thinner, or it would lie over the
// picture like a rope.

#ifdef VERTEX
uniform float _OutlineWidth = 0.025;

in vec3 position;
in vec3 normal;

void main() {
    vec4 place = world * vec4(position, 1.0);
    place.xyz += normalize(mat3(world) * normal) * _OutlineWidth * min(1.0, distance(place.xyz, eye.xyz) / 7.0);
    gl_Position = toScreen * place;
    vec4 behind = toScreen * (place + vec4(forward.xyz * 0.5, 0.0));
    gl_Position.z = behind.z / behind.w * gl_Position.w;
#ifdef OPEN
    open(place.xyz);
#endif
}
#endif

#ifdef FRAGMENT
uniform vec4 _OutlineColor = vec4(1.0);
uniform float _Alpha = 1.0;

out vec4 fragment;

// Of what is nearly gone no line is left.
void main() { fragment = vec4(_OutlineColor.rgb, 1.0) * _Alpha * _Alpha; }
#endif
