// The inputs and output of a full-screen pass, and helpers that most post effects need.
#include "fullscreen.glsl"

#ifdef FRAGMENT
#include "color.glsl"
#include "scene.glsl"

uniform sampler2D _MainTex;
layout(location = 0) out vec4 target;

const float PI = 3.14159265;
const float GOLDEN_ANGLE = 2.39996323;
const mat2 GOLDEN_TURN = mat2(cos(GOLDEN_ANGLE), sin(GOLDEN_ANGLE), -sin(GOLDEN_ANGLE), cos(GOLDEN_ANGLE));

vec4 tap(sampler2D image, vec2 at) { return textureLod(image, at, 0.0); }

// For an image of the target's size, where filtering would change nothing and cost the software rasteriser four reads.
vec4 nearestTap(sampler2D image, vec2 at) { return texelFetch(image, ivec2(at * vec2(textureSize(image, 0))), 0); }

vec2 texelSize(sampler2D image) { return 1.0 / vec2(textureSize(image, 0)); }

float saturate(float value) { return clamp(value, 0.0, 1.0); }

vec3 saturate(vec3 value) { return clamp(value, 0.0, 1.0); }

float maxChannel(vec3 color) { return max(color.r, max(color.g, color.b)); }

// Interleaved gradient noise from 0 to 1, which a small blur averages out.
float pixelNoise() { return fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715)))); }

// The camera-space position of a depth buffer value.
vec3 viewPositionAt(vec2 at, float depth)
{
    vec4 point = inverseProjection * vec4(vec3(at, depth) * 2.0 - 1.0, 1.0);
    return point.xyz / point.w;
}

// The distance along the view axis of a depth buffer value, in metres.
float eyeDepth(float depth)
{
    float z = depth * 2.0 - 1.0;
    return -(inverseProjection[2][2] * z + inverseProjection[3][2]) / (inverseProjection[2][3] * z + inverseProjection[3][3]);
}

// A nine-texel Gaussian along one axis, in five bilinear taps.
const float GAUSSIAN_OFFSETS[5] = float[](-3.23076923, -1.38461538, 0.0, 1.38461538, 3.23076923);
const float GAUSSIAN_WEIGHTS[5] = float[](0.07027027, 0.31621622, 0.22702703, 0.31621622, 0.07027027);

vec4 gaussianBlur(sampler2D image, vec2 at, vec2 stride)
{
    vec4 sum = vec4(0.0);
    for (int i = 0; i < 5; i++)
        sum += tap(image, at + stride * GAUSSIAN_OFFSETS[i]) * GAUSSIAN_WEIGHTS[i];
    return sum;
}

// Seven evenly spaced taps, which show no double edges when the stride is several texels.
vec4 wideBlur(sampler2D image, vec2 at, vec2 stride)
{
    vec4 sum = vec4(0.0);
    for (int i = -3; i <= 3; i++)
        sum += tap(image, at + stride * 0.7 * float(i)) * float(4 - abs(i));
    return sum / 16.0;
}

// The mean of four diagonal taps.
vec4 boxBlur(sampler2D image, vec2 at, vec2 reach)
{
    return 0.25 * (tap(image, at - reach) + tap(image, at + reach)
        + tap(image, at + vec2(reach.x, -reach.y)) + tap(image, at + vec2(-reach.x, reach.y)));
}

// The mean along a line, for games' own effects. The taps are dithered, so that few of them show no steps.
vec4 lineBlur(sampler2D image, vec2 from, vec2 span)
{
    const int TAPS = 8;
    vec2 stride = span / float(TAPS);
    from += stride * pixelNoise();
    vec4 sum = vec4(0.0);
    for (int i = 0; i < TAPS; i++)
        sum += tap(image, from + stride * float(i));
    return sum / float(TAPS);
}

// Smears the image away from its centre, which stays sharp; the strength says how soon the smear takes over.
vec4 zoomBlur(sampler2D image, vec2 at, float spread, float strength)
{
    vec2 inwards = 0.5 - at;
    vec2 span = inwards * spread * 0.3;
    return mix(tap(image, at), lineBlur(image, at - 0.5 * span, span), saturate(length(inwards) * strength));
}

// A smear along a line of any length takes two passes at half size: the first fills the gaps between the taps of the second.
const float SMEAR_TAPS = 8.0;

vec4 smear(sampler2D image, vec2 from, vec2 stride)
{
    vec4 sum = vec4(0.0);
    for (float i = 0.0; i < SMEAR_TAPS; i++)
        sum += tap(image, from + stride * i);
    return sum / SMEAR_TAPS;
}

vec4 shortSmear(sampler2D image, vec2 from, vec2 span) { return smear(image, from, span / (SMEAR_TAPS * SMEAR_TAPS)); }

vec4 longSmear(sampler2D image, vec2 from, vec2 span) { return smear(image, from, span / SMEAR_TAPS); }

// How much of the smeared image to show. Where it hardly moves anything, its half size would show.
float smearWeight(sampler2D image, vec2 span) { return smoothstep(1.0, 5.0, length(span * vec2(textureSize(image, 0)))); }

// Displaces a coordinate by rings that run outwards from the centre. The reach is in image heights.
vec2 ripple(vec2 at, float strength, float frequency, float reach)
{
    vec2 stretch = vec2(viewRange.z / viewRange.w, 1.0);
    vec2 outwards = (at - 0.5) * stretch;
    float radius = length(outwards);
    float falloff = 1.0 / (1.0 + radius * radius / max(reach * reach, 1e-6));
    float height = sin(radius * frequency * PI - time.x * 8.0) * strength * 0.012 * falloff;
    return at + outwards / max(radius, 0.1) * height / stretch;
}

// The part of a colour above a threshold with a quadratic knee; curve is (threshold, threshold - knee, 2 knee, 0.25 / knee).
vec3 brightPart(vec3 color, vec4 curve)
{
    // A single infinite or NaN pixel would spread over the whole pyramid.
    color = clamp(mix(color, vec3(0.0), isnan(color)), 0.0, 65000.0);
    float brightness = maxChannel(color);
    float soft = clamp(brightness - curve.y, 0.0, curve.z);
    return color * max(soft * soft * curve.w, brightness - curve.x) / max(brightness, 1e-4);
}
#endif
