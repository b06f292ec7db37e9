// What every shader of the world shares: the camera, the light, shadows and fog.

layout(std140) uniform View {
    mat4 toScreen;
    mat4 toShadow;
    vec4 eye;
    vec4 sunDirection; // towards the sun; w is 1 when there are shadows
    vec4 sunLight, skyLight, groundLight; // linear
    vec4 fogColor;
    vec4 fogRange; // where it begins, one over its depth
    vec4 skyTop, skyMiddle, skyHorizon;
    vec4 disc; // the moon or a low sun; w is its height for each unit that it is away
    vec4 lampStart, lampScale; // the box in which lamps shine: its lowest corner and one over its size; the last w is how deep the night is
    vec4 forward;
    vec4 ahead, right, up; // to the middle of the picture, and half a picture to its sides
    vec4 followed; // the ground below whom nothing hides; w is how high above it things in the way are drawn
};

#ifdef VERTEX
uniform mat4 world;

#ifdef OPEN
const int FOOT = 1, CUT = 2; // as in Kept
uniform int kept;

void open(vec3 place) {
    vec2 sight = followed.xz - eye.xz;
    float beyond = dot(place.xz - eye.xz, sight) / dot(sight, sight) - 1.0;
    float top = followed.y + ((kept & CUT) != 0 ? 0.05 : followed.w);
    gl_ClipDistance[0] = (kept & FOOT) != 0 ? top - place.y : 1.0;
    gl_ClipDistance[1] = (kept & CUT) == 0 ? 1.0 : (kept & FOOT) != 0 ? -beyond : beyond;
}
#endif

// Between amounts of light and what a screen wants. Each corner needs several of these, and powers take a processor five times as long;
// what these roots make of it is less than one of a screen's 255 steps away.
vec3 toLight(vec3 screenColor) { return screenColor * screenColor * (0.645 + screenColor * (0.537 - 0.182 * screenColor)); }
vec3 toScreenColor(vec3 light) {
    vec3 root = sqrt(light), second = sqrt(root);
    return 0.855 * root + 0.444 * second - 0.222 * sqrt(second) - 0.0745 * light;
}

vec3 ambient(vec3 normal) { return mix(groundLight.rgb, skyLight.rgb, normal.y * 0.5 + 0.5); }

vec3 sun(vec3 normal) { return sunLight.rgb * max(dot(normal, sunDirection.xyz), 0.0); }

float fogAt(vec3 place) {
    float depth = clamp((dot(place - eye.xyz, forward.xyz) - fogRange.x) * fogRange.y, 0.0, 1.0);
    return depth * depth * (3.0 - 2.0 * depth);
}

// A little before the surface, or it would shade itself.
vec3 shadowPlace(vec3 place, vec3 normal) { return (toShadow * vec4(place + normal * 0.025, 1.0)).xyz * 0.5 + 0.5; }
#endif

#ifdef FRAGMENT
uniform sampler2DShadow shadows;

#ifdef OPEN
uniform int share; // of a hundred pixels

// What comes into sight or goes is a fine pattern for a moment.
void thin() { if (fract(52.98 * fract(dot(gl_FragCoord.xy, vec2(0.0671, 0.00584)))) * 100.0 >= share) discard; }
#endif

// 1 where the sun shines. Four looks, weighted by where the place lies between the pixels of the map, smooth three by three of them.
float sunshine(vec3 place) {
    if (sunDirection.w == 0.0) return 1.0;
#if defined(NIGHT) || defined(HARD_SHADOWS)
    return texture(shadows, place); // at night shadows are faint and need no smoother edge, and there are lamps to look up
#endif
    const float size = 2048.0;
    vec2 at = place.xy * size;
    vec2 pixel = floor(at + 0.5);
    vec2 part = at + 0.5 - pixel;
    vec2 lowWeight = 3.0 - 2.0 * part, highWeight = 1.0 + 2.0 * part;
    vec2 low = (pixel - 0.5 + (2.0 - part) / lowWeight - 1.0) / size, high = (pixel - 0.5 + part / highWeight + 1.0) / size;
    return (lowWeight.x * lowWeight.y * texture(shadows, vec3(low, place.z))
        + highWeight.x * lowWeight.y * texture(shadows, vec3(high.x, low.y, place.z))
        + lowWeight.x * highWeight.y * texture(shadows, vec3(low.x, high.y, place.z))
        + highWeight.x * highWeight.y * texture(shadows, vec3(high, place.z))) / 16.0;
}
#endif
