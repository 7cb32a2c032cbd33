// Bakes the colour lookup table of the volume post stack: HDR scene colours in, linear display colours out.
shader "SrpEngine/Post/ColorLut"
property vector _Lut_Params
property vector _ColorBalance = 1 1 1 0
property vector _HueSatCon = 0 1 1 0
property color _ColorFilter = #ffffff
property vector _TonemapParams1     // the factors A to D
property vector _TonemapParams2     // the factors E and F, white level, white clip

common
#include "grading.glsl"
end

pass ColorLut
    fullscreen
    keywords _WHITE_BALANCE _COLOR_ADJUSTMENT _TONEMAP_NEUTRAL
    fragment
        vec3 filmicCurve(vec3 x)
        {
            float a = _TonemapParams1.x, b = _TonemapParams1.y, c = _TonemapParams1.z, d = _TonemapParams1.w;
            float e = _TonemapParams2.x, f = max(_TonemapParams2.y, 1e-4);
            return (x * (a * x + c * b) + d * e) / max(x * (a * x + b) + d * f, 1e-6) - e / f;
        }

        vec3 neutralTonemap(vec3 color)
        {
            vec3 whiteScale = 1.0 / max(filmicCurve(vec3(_TonemapParams2.z)), 1e-4);
            return filmicCurve(color * whiteScale) * whiteScale / max(_TonemapParams2.w, 1e-4);
        }

        void main()
        {
            vec3 color = decodeHdr(stripColor(uv, _Lut_Params));
        #ifdef _WHITE_BALANCE
            color = whiteBalance(color, _ColorBalance.rgb);
        #endif
        #ifdef _COLOR_ADJUSTMENT
            color = adjustContrast(color, _HueSatCon.z) * _ColorFilter.rgb;
            color = adjustSaturation(shiftHue(color, _HueSatCon.x), _HueSatCon.y);
        #endif
        #ifdef _TONEMAP_NEUTRAL
            color = neutralTonemap(color);
        #endif
            target = vec4(max(color, 0.0), 1.0);
        }
    end
