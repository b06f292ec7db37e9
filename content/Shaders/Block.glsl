#include "World.glsl"

// The boxes of models. Their colours are amounts of light already; uv.x names the dye that tints a box, uv.y is 1 for what glows.

#ifdef VERTEX
uniform vec4 _Color = vec4(1.0);
uniform vec4 _Color1 = vec4(1.0), _Color2 = vec4(1.0), _Color3 = vec4(1.0);
uniform float _Highlight = 0.0;
uniform float _InDark = 0.0;
uniform float _MaxFog = 1.0;

in vec3 position;
in vec3 normal;
in vec2 uv;
in vec4 color; // and the height at which its box begins

// Everything is worked out for the shade and for the sun; a pixel only has to find out in which of them it lies.
out vec3 dark;
out vec3 lit;
out vec3 inShadow;
#ifdef NIGHT
out vec4 own; // what lamps make brighter, and how much of the light around it they outshine
out vec3 inLamps;
#endif

void main() {
    vec3 place = (world * vec4(position, 1.0)).xyz;
#ifdef OPEN
    // What is left of a box is as low as that. No two boxes, of 24 vertices each, are equally high: they would flicker where they overlap.
    float top = followed.y + followed.w - 0.01 * fract(0.618 * float(gl_VertexID / 24));
    if (kept == FOOT && (world * vec4(position.x, color.a, position.z, 1.0)).y < top) place.y = min(place.y, top);
#endif
    vec3 facing = normalize(mat3(world) * normal);
    vec4 dye = uv.x < 0.5 ? vec4(1.0) : uv.x < 1.5 ? _Color1 : uv.x < 2.5 ? _Color2 : _Color3;
    vec3 albedo = color.rgb * toLight(dye.rgb * _Color.rgb);

    vec3 inShade = albedo * ambient(facing), inSun = albedo * sun(facing);
#ifdef NIGHT
    float pale = 0.35 * lampScale.w * lampScale.w * step(_InDark, 0.0), gray = dot(albedo, vec3(0.3, 0.6, 0.1));
    inShade = mix(inShade, gray * ambient(facing), pale) + albedo * vec3(1.0, 0.85, 0.7) * _InDark * (0.7 + 0.3 * facing.y);
    inSun = mix(inSun, gray * sun(facing), pale);
#endif
    float flash = 0.4 * _Highlight * _Highlight; // soon over: in a brawl somebody is always hit
    vec3 shade = mix(mix(inShade, albedo, uv.y), vec3(1.0), flash);
    vec3 shine = inSun * (1.0 - uv.y) * (1.0 - flash);
    float fog = min(fogAt(place), _MaxFog);
#ifdef NIGHT
    fog *= 1.0 - 0.7 * uv.y * (1.0 - fog * fog); // lights shine through it, as long as one still sees what they hang on
#endif
    dark = mix(toScreenColor(shade), fogColor.rgb, fog);
    lit = mix(toScreenColor(shade + shine), fogColor.rgb, fog);
    inShadow = shadowPlace(place, facing);
#ifdef NIGHT
    own = vec4(albedo * (1.0 - fog), 1.0) * (1.0 - uv.y) * (1.0 - flash) * (1.0 - fog);
    inLamps = (place + facing * 0.6 - lampStart.xyz) * lampScale.xyz; // before the surface: what faces a lamp is brighter
#endif
    gl_Position = toScreen * vec4(place, 1.0);
#ifdef OPEN
    open(place);
#endif
}
#endif

#ifdef FRAGMENT
uniform float _Alpha = 1.0;

in vec3 dark;
in vec3 lit;
in vec3 inShadow;
#ifdef NIGHT
in vec4 own;
in vec3 inLamps;

uniform sampler3D lamps; // the roots of their light, which is 2.5 at most
#endif

out vec4 fragment;

void main() {
#ifdef OPEN
    thin();
#endif
    vec3 seen = mix(dark, lit, sunshine(inShadow));
#ifdef NIGHT
    vec3 lamp = texture(lamps, inLamps).rgb;
    lamp *= lamp * 2.5;
    seen = sqrt(seen * seen / (1.0 + lamp.r * own.a) + own.rgb * lamp);
#endif
    fragment = vec4(seen, 1.0) * _Alpha;
#ifdef NIGHT
    if (_Alpha < 1.0 && own.a == 0.0) fragment *= 0.2; // a lit window before the camera would outshine what is behind it
#endif
}
#endif
