#include "World.glsl"

// The boxes of models. Their colours are amounts of light already; uv.x names the dye that tints a box, uv.y is 1 for what glows.

#ifdef VERTEX
uniform vec4 _Color = vec4(1.0);
uniform vec4 _Color1 = vec4(1.0), _Color2 = vec4(1.0), _Color3 = vec4(1.0);
uniform float _Highlight = 0.0;

in vec3 position;
in vec3 normal;
in vec2 uv;
in vec4 color;

// Everything is worked out for the shade and for the sun; a pixel only has to find out in which of them it lies.
out vec3 dark;
out vec3 lit;
out vec3 inShadow;

void main() {
    vec3 place = (world * vec4(position, 1.0)).xyz;
    vec3 facing = normalize(mat3(world) * normal);
    vec4 dye = uv.x < 0.5 ? vec4(1.0) : uv.x < 1.5 ? _Color1 : uv.x < 2.5 ? _Color2 : _Color3;
    vec3 albedo = color.rgb * toLight(dye.rgb * _Color.rgb);

    vec3 shade = mix(albedo * mix(ambient(facing), vec3(1.0), uv.y), vec3(1.0), _Highlight);
    vec3 shine = albedo * sun(facing) * (1.0 - uv.y) * (1.0 - _Highlight);
    float fog = fogAt(place);
    dark = mix(toScreenColor(shade), fogColor.rgb, fog);
    lit = mix(toScreenColor(shade + shine), fogColor.rgb, fog);
    inShadow = shadowPlace(place, facing);
    gl_Position = toScreen * vec4(place, 1.0);
}
#endif

#ifdef FRAGMENT
uniform float _Alpha = 1.0;

in vec3 dark;
in vec3 lit;
in vec3 inShadow;

out vec4 fragment;

void main() { fragment = vec4(mix(dark, lit, sunshine(inShadow)), 1.0) * _Alpha; }
#endif
