// Luminance, and conversions between linear and sRGB colours.

// Rec. 709 weights, for linear colours.
float luminance(vec3 color) { return dot(color, vec3(0.2126, 0.7152, 0.0722)); }

vec3 linearToSrgb(vec3 color)
{
    color = max(color, 0.0);
    return mix(1.055 * pow(color, vec3(1.0 / 2.4)) - 0.055, color * 12.92, lessThanEqual(color, vec3(0.0031308)));
}

vec3 srgbToLinear(vec3 color)
{
    color = max(color, 0.0);
    return mix(pow((color + 0.055) / 1.055, vec3(2.4)), color / 12.92, lessThanEqual(color, vec3(0.04045)));
}
