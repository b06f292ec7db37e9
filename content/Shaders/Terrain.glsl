#include "World.glsl"

// What all surfaces of the block world share. A corner's colour is the light that reaches it: lamps in red, the sky in alpha. Its detail
// has a bit for each edge of the face at which the surface ends, and above them the quarter turns of the picture. The corners of a face
// come in fours: lower left, upper left, upper right, lower right.

uniform sampler2D _MainTex; // cut into tiles; a face shows one of them

const float tileSide = 8.0;

#ifdef VERTEX
uniform float _FacesUp = 0.0; // for plants, which have no sides

in vec3 position;
in vec3 normal;
in vec2 uv;
in vec4 color;
in float detail;

// Light is worked out at the corners, as factors for the colours of the screen: a pixel only has to multiply.
out vec3 shade;
out vec3 shine;
out vec3 inShadow;
out vec3 toEye;
out vec2 pixel; // of the picture
flat out vec2 tile; // its first pixel
out vec2 face;
out float fog;
flat out vec4 ends;
flat out vec4 rims;

vec3 toFactor(vec3 light) {
    vec3 root = sqrt(light);
    return 0.968 * root + 0.084 * sqrt(root) - 0.05 * light;
}

// Corners and rooms get less of the sky, but the eye gets used to a little darkness.
vec3 ambientHere(vec3 facing) { return ambient(facing) * (0.3 + 0.7 * pow(color.a, 0.7)); }
vec3 sunHere(vec3 facing) { return sun(facing) * smoothstep(0.0, 0.5, color.a) * (0.8 + 0.2 * color.a); }

float brightness(vec3 facing) { return dot(ambientHere(facing) + sunHere(facing), vec3(0.3, 0.6, 0.1)); }

// The edges of a block are a little round: they face half way to the next side.
float rim(vec3 facing, vec3 nextSide) {
    return clamp(toFactor(vec3(brightness(normalize(facing + nextSide)) / max(brightness(facing), 0.001))).x, 0.8, 1.3);
}

void main() {
    vec3 place = (world * vec4(position, 1.0)).xyz;
    vec3 facing = mix(normalize(mat3(world) * normal), vec3(0.0, 1.0, 0.0), _FacesUp);
    vec3 lamps = vec3(1.0, 0.82, 0.55) * color.r * color.r * (1.0 - 0.8 * color.a);
    shade = toFactor(ambientHere(facing) + lamps);
    shine = toFactor(ambientHere(facing) + lamps + sunHere(facing));

    int corner = gl_VertexID & 3, bits = int(detail);
    face = vec2(corner >> 1, (corner ^ corner >> 1) & 1);
    ends = vec4(bits & 1, bits >> 1 & 1, bits >> 2 & 1, bits >> 3 & 1);
    vec3 up = abs(facing.y) > 0.5 ? vec3(0.0, 0.0, 1.0) : vec3(0.0, 1.0, 0.0), right = cross(up, facing);
    rims = vec4(rim(facing, -right), rim(facing, up), rim(facing, right), rim(facing, -up));

    int part = corner + (bits >> 4) & 3;
    vec2 inwards = vec2(part < 2 ? -1 : 1, part == 1 || part == 2 ? -1 : 1);
    pixel = uv * vec2(textureSize(_MainTex, 0));
    tile = floor((pixel + inwards) / tileSide) * tileSide;

    fog = fogAt(place);
    toEye = eye.xyz - place;
    inShadow = shadowPlace(place, facing);
    gl_Position = toScreen * vec4(place, 1.0);
#ifdef OPEN
    open(place);
#endif
}
#endif

#ifdef FRAGMENT
in vec3 shade;
in vec3 shine;
in vec3 inShadow;
in vec3 toEye;
in vec2 pixel;
flat in vec2 tile;
in vec2 face;
in float fog;
flat in vec4 ends;
flat in vec4 rims;

out vec4 fragment;

vec3 light() { return mix(shade, shine, sunshine(inShadow)); }

// How much of a pixel lies on the strips along the edges where the surface ends: left, up, right, down. They fade inwards.
vec4 strips(float width) {
    vec4 distance = vec4(face.x, 1.0 - face.y, 1.0 - face.x, face.y);
    vec4 reach = max(vec4(width), fwidth(face).xyxy);
    return ends * clamp(1.0 - distance / reach, 0.0, 1.0) * width / reach;
}

// The picture of a block has large pixels, whose edges are sharp without being jagged, and nothing of the pictures beside it.
vec4 pictureColor() {
#ifdef OPEN
    thin();
#endif
    const float smallest = 3.0;
    vec2 width = max(fwidth(pixel), vec2(1e-4)), border = floor(pixel + 0.5);
    vec2 at = border + clamp((pixel - border) / min(width, vec2(1.0)), -0.5, 0.5);
    float level = clamp(log2(max(width.x, width.y)), 0.0, smallest), margin = 0.5 * exp2(ceil(level));
    return textureLod(_MainTex, clamp(at, tile + margin, tile + tileSide - margin) / vec2(textureSize(_MainTex, 0)), level);
}
#endif
