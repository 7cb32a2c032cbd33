// What all skies share. Values reach the fragment stage as flat varyings, which the software rasteriser reads much faster than uniforms.
#ifdef VERTEX
#define CONSTANT flat out
#define VARYING out
#else
#define CONSTANT flat in
#define VARYING in
#endif

#include "viewuniforms.glsl"

const float Pi = 3.14159265;

// The world-space ray through a point of the screen, from -1 to 1. It isn't normalised, so it can be interpolated.
vec3 viewRay(vec2 screen, out vec3 origin)
{
    vec4 near = inverseProjection * vec4(screen, -1.0, 1.0);
    vec4 far = inverseProjection * vec4(screen, 0.99, 1.0);
    vec3 from = near.xyz / near.w;
    origin = (inverseView * vec4(from, 1.0)).xyz;
    return mat3(inverseView) * (far.xyz / far.w - from);
}

// Interleaved gradient noise, from 0 to 1.
float pixelNoise(vec2 pixel) { return fract(52.9829189 * fract(dot(pixel, vec2(0.06711056, 0.00583715)))); }

float square(float x) { return x * x; }

// A cheap forward-scattering lobe: 1 towards the light, half at 1 - cosine = 1 / sharpness.
float lobe(float cosine, float sharpness) { return 1.0 / (1.0 + sharpness * max(1.0 - cosine, 0.0)); }

// Stereographic coordinates of a direction, which keep stars round.
vec2 starCoordinates(vec3 direction) { return direction.xz / (1.0 + abs(direction.y)); }
