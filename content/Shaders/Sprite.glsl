#include "World.glsl"

// Flat pictures in the world: sprites, particles, trails. Their colours are those of the screen; light does not change them.

#ifdef VERTEX
uniform vec4 _Color = vec4(1.0);
uniform vec4 _MainTex_ST = vec4(1.0, 1.0, 0.0, 0.0);

in vec3 position;
in vec2 uv;
in vec4 color;

out vec4 tint;
out vec2 place;

void main() {
    vec3 at = (world * vec4(position, 1.0)).xyz;
    vec4 own = color * _Color;
    tint = vec4(mix(own.rgb, fogColor.rgb, fogAt(at)) * own.a, own.a);
    place = uv * _MainTex_ST.xy + _MainTex_ST.zw;
    gl_Position = toScreen * vec4(at, 1.0);
}
#endif

#ifdef FRAGMENT
uniform sampler2D _MainTex;

in vec4 tint;
in vec2 place;

out vec4 fragment;

void main() { fragment = texture(_MainTex, place) * tint; }
#endif
