// Three passes for the blur pyramid, then the final pass with a 2D or a 3D lookup table.
shader "Game/PostEffect/MobilePostProcessing"
property texture _BlurTex = black
property texture _MaskTex = white
property float _BlurAmount = 2.5
property color _Color = #ffffff
property float _BloomAmount = 1
property vector _Threshold
property texture _LutTex2D = white
property volume _LutTex3D = white
property float _LutAmount = 0
property float _Contrast = 1
property float _Brightness = 0.5
property float _Saturation = 1
property float _Exposure = 0
property float _Gamma = 0
property float _Offset = 0
property float _Vignette = 0

common
#include "grading.glsl"

#ifdef FRAGMENT
vec4 blurred() { return boxBlur(_MainTex, uv, 0.4 * _BlurAmount * texelSize(_MainTex)); }

vec3 lookUp(vec3 encoded)
{
    vec3 cell = saturate(encoded) * 15.0;
#ifdef VOLUME_LUT
    return textureLod(_LutTex3D, (cell + 0.5) / 16.0, 0.0).rgb;
#else
    float tile = round(cell.b * 16.0);
    return tap(_LutTex2D, (vec2(mod(tile, 16.0), floor(tile / 16.0)) * 16.0 + cell.rg + 0.5) / 256.0).rgb;
#endif
}

vec4 finalColor()
{
    vec4 color = tap(_MainTex, uv);
#ifdef CHROMA
    vec2 fringe = (uv - 0.5) * _Offset * 0.01;
    color.rb = vec2(tap(_MainTex, uv - fringe).r, tap(_MainTex, uv + fringe).b);
#endif
#ifdef BLUR
    color.rgb = mix(color.rgb, tap(_BlurTex, uv).rgb, tap(_MaskTex, uv).r);
#endif
#ifdef BLOOM
    color.rgb += tap(_BlurTex, uv).rgb * _Color.rgb * _BloomAmount;
#endif
#ifdef LUT
    color.rgb = mix(color.rgb, srgbToLinear(lookUp(linearToSrgb(color.rgb))), _LutAmount);
#endif
#ifdef FILTER
    vec3 encoded = (linearToSrgb(adjustSaturation(color.rgb * exp2(_Exposure), _Saturation)) - 0.5) * _Contrast + _Brightness;
    color.rgb = srgbToLinear(pow(max(encoded, 1e-6), vec3(exp2(-_Gamma))));
#endif
    color.rgb *= vignette(uv, 0.6 * _Vignette);
    return color;
}
#endif
end

pass Copy
    fullscreen
    fragment
        void main() { target = tap(_MainTex, uv); }
    end

pass Blur
    fullscreen
    fragment
        void main() { target = blurred(); }
    end

pass BrightBlur
    fullscreen
    fragment
        void main() { target = vec4(brightPart(blurred().rgb, _Threshold), 1.0); }
    end

pass FinalWith2D
    fullscreen
    keywords BLOOM BLUR CHROMA LUT FILTER
    fragment
        void main() { target = finalColor(); }
    end

pass FinalWith3D
    fullscreen
    define VOLUME_LUT
    keywords BLOOM BLUR CHROMA LUT FILTER
    fragment
        void main() { target = finalColor(); }
    end
