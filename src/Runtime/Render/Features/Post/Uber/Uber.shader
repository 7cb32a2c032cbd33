// The last pass of the volume post stack: distortion wave, bloom with lens dirt, and colour lookup.
shader "SrpEngine/Post/Uber"
property vector _Bloom_Params = 0 1 1 1
property texture _LensDirt_Texture = black
property vector _LensDirt_Params = 1 1 0 0
property float _LensDirt_Intensity = 0
property vector _Lut_Params
property vector _Distortion_Params

common
#include "grading.glsl"
end

pass Uber
    fullscreen
    keywords _BLOOM _LENS_DIRT _COLOR_LUT _USER_COLOR_LUT _DISTORTION_WAVE _UNSCALED _LINEAR_TO_SRGB_CONVERSION
    fragment
        uniform sampler2D _Bloom_Texture;
        uniform sampler2D _ColorLutTexture;

        void main()
        {
            vec2 at = uv;
        #ifdef _DISTORTION_WAVE
            at = ripple(uv, _Distortion_Params.x, _Distortion_Params.y, _Distortion_Params.z);
        #endif
        #if defined(_UNSCALED) && !defined(_DISTORTION_WAVE)
            target = nearestTap(_MainTex, uv);
        #else
            target = tap(_MainTex, at);
        #endif
        #ifdef _BLOOM
            vec3 glow = tap(_Bloom_Texture, at).rgb * _Bloom_Params.x;
            target.rgb += glow * _Bloom_Params.yzw;
        #ifdef _LENS_DIRT
            target.rgb += glow * tap(_LensDirt_Texture, uv * _LensDirt_Params.xy + _LensDirt_Params.zw).rgb * _LensDirt_Intensity;
        #endif
        #endif
        #ifdef _COLOR_LUT
            target.rgb = sampleStrip(_ColorLutTexture, encodeHdr(target.rgb * _Lut_Params.w), _Lut_Params.xyz);
        #endif
        #ifdef _USER_COLOR_LUT
            target.rgb = mix(saturate(target.rgb), sampleStrip(_ColorLutTexture, linearToSrgb(target.rgb), _Lut_Params.xyz), _Lut_Params.w);
        #endif
        #ifdef _LINEAR_TO_SRGB_CONVERSION
            target.rgb = linearToSrgb(target.rgb);
        #endif
        }
    end
