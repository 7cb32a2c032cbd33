// Bakes the colour lookup table of the layer post stack, sRGB in and out. With these defaults it is neutral.
shader "QZ/Lut2DBaker"
property vector _Lut2D_Params
property vector _UserLut2D_Params
property vector _ColorBalance = 1 1 1 0
property vector _ColorFilter = 1 1 1 1
property vector _HueSatCon = 0 1 1 0
property vector _ChannelMixerRed = 1 0 0 0
property vector _ChannelMixerGreen = 0 1 0 0
property vector _ChannelMixerBlue = 0 0 1 0
property vector _Lift = 0 0 0 0
property vector _InvGamma = 1 1 1 0
property vector _Gain = 1 1 1 0
property float _Brightness = 1
property texture _Curves = white

common
#include "grading.glsl"

#ifdef FRAGMENT
// Texel i holds the curves at i / width, so the last stretch up to 1 is extrapolated. Without the texture they are neutral.
vec4 curves(float x, int row)
{
    ivec2 size = textureSize(_Curves, 0);
    if (size.y != 2)
        return vec4(row == 0 ? 0.5 : x);
    float position = saturate(x) * float(size.x);
    int left = min(int(position), size.x - 2);
    return mix(texelFetch(_Curves, ivec2(left, row), 0), texelFetch(_Curves, ivec2(left + 1, row), 0), position - float(left));
}

vec4 grade(vec3 color)
{
    color = adjustContrast(color * _Brightness, _HueSatCon.z);
    color = whiteBalance(color, _ColorBalance.rgb) * _ColorFilter.rgb;
    color = max(color * mat3(_ChannelMixerRed.rgb, _ChannelMixerGreen.rgb, _ChannelMixerBlue.rgb), 0.0);

    vec3 encoded = pow(linearToSrgb(color), _InvGamma.rgb);
    color = srgbToLinear(encoded * _Gain.rgb + _Lift.rgb * (1.0 - encoded));

    vec3 hsv = rgbToHsv(color);
    float saturation = _HueSatCon.y * 8.0 * curves(hsv.x, 0).g * curves(hsv.y, 0).b * curves(luminance(color), 0).a;
    hsv.x = fract(hsv.x + _HueSatCon.x);
    hsv.x += curves(hsv.x, 0).r - 0.5;
    encoded = linearToSrgb(adjustSaturation(hsvToRgb(hsv), saturation));

    encoded = vec3(curves(encoded.r, 1).a, curves(encoded.g, 1).a, curves(encoded.b, 1).a);
    return vec4(curves(encoded.r, 1).r, curves(encoded.g, 1).g, curves(encoded.b, 1).b, 1.0);
}
#endif
end

pass FromScratch
    fullscreen
    fragment
        void main() { target = grade(srgbToLinear(stripColor(uv, _Lut2D_Params))); }
    end

pass FromUserLut
    fullscreen
    fragment
        void main()
        {
            vec3 encoded = stripColor(uv, _Lut2D_Params);
            target = grade(mix(srgbToLinear(encoded), sampleStrip(_MainTex, encoded, _UserLut2D_Params.xyz), _UserLut2D_Params.w));
        }
    end
