// Colour grading operators, and lookup tables laid out as a strip of square slices: blue picks the slice, red runs along it, green up.
#include "post.glsl"

#ifdef FRAGMENT
const float MIDDLE_GREY = 0.18;

// size is (1 / width, 1 / height, height - 1).
vec3 sampleStrip(sampler2D strip, vec3 color, vec3 size)
{
    color = saturate(color) * size.z;
    float slice = floor(color.b);
    vec2 at = (color.rg + 0.5) * size.xy + vec2(slice * size.y, 0.0);
    return mix(tap(strip, at).rgb, tap(strip, at + vec2(size.y, 0.0)).rgb, color.b - slice);
}

// The colour that a texel of a strip stands for; size is (height, half a texel in x, half a texel in y, height / (height - 1)).
vec3 stripColor(vec2 at, vec4 size)
{
    float slice = floor(at.x * size.x);
    at -= size.yz;
    return saturate(vec3(at.x * size.x - slice, at.y, slice / size.x) * size.w);
}

// A shaper that fits scene colours up to 32 into a table's axes and leaves most of the cells to those below 1.
const float SHAPER_RANGE = 32.0 / 33.0;

vec3 encodeHdr(vec3 color)
{
    color = clamp(color, 0.0, 32.0);
    return sqrt(color / ((1.0 + color) * SHAPER_RANGE));
}

vec3 decodeHdr(vec3 encoded)
{
    vec3 compressed = encoded * encoded * SHAPER_RANGE;
    return compressed / (1.0 - compressed);
}

// Von Kries adaptation in the CAT02 cone space.
vec3 whiteBalance(vec3 color, vec3 balance)
{
    const mat3 TO_CONES = mat3(
        0.390405, 0.0708416, 0.0231082,
        0.549941, 0.963172, 0.128021,
        0.00892632, 0.00135775, 0.936245);
    return max(inverse(TO_CONES) * (TO_CONES * color * balance), 0.0);
}

vec3 adjustContrast(vec3 color, float contrast) { return MIDDLE_GREY * pow(max(color / MIDDLE_GREY, 1e-6), vec3(contrast)); }

vec3 adjustSaturation(vec3 color, float saturation) { return max(mix(vec3(luminance(color)), color, saturation), 0.0); }

vec3 rgbToHsv(vec3 color)
{
    float value = maxChannel(color);
    float chroma = value - min(color.r, min(color.g, color.b));
    vec3 sectors = (color.gbr - color.brg) / max(chroma, 1e-8) + vec3(0.0, 2.0, 4.0);
    float sector = value == color.r ? sectors.r : value == color.g ? sectors.g : sectors.b;
    return vec3(fract(sector / 6.0), chroma / max(value, 1e-8), value);
}

vec3 hsvToRgb(vec3 hsv)
{
    vec3 pure = saturate(abs(fract(hsv.x + vec3(0.0, 2.0, 1.0) / 3.0) * 6.0 - 3.0) - 1.0);
    return hsv.z * mix(vec3(1.0), pure, hsv.y);
}

vec3 shiftHue(vec3 color, float turns) { return hsvToRgb(rgbToHsv(color) + vec3(turns, 0.0, 0.0)); }

// 1 in the centre, darker towards the corners.
float vignette(vec2 at, float intensity) { return saturate(1.0 - dot(at - 0.5, at - 0.5) * intensity); }
#endif
