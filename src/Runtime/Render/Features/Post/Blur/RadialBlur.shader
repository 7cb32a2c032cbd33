// Smears the image away from a point; it can also shake, warp and tint it.
shader "SrpEngine/Post/RadialBlur"
property float _BlurFactor = 0
property vector _BlurCenter = 0.5 0.5 0 0
property float _ShakeStrength = 0
property float _DistortSpeed = 0
property float _DistortStrength = 0
property color _AdditionalColor = #000000

common
#include "post.glsl"

#ifdef FRAGMENT
uniform sampler2D _SmearTexture;

vec2 span(vec2 at) { return (_BlurCenter.xy - at) * _BlurFactor * 3.0; }
#endif
end

pass RadialBlur
    fullscreen
    keywords _DISTORTION
    fragment
        void main()
        {
            vec2 at = uv + sin(time.x * vec2(61.0, 47.0)) * _ShakeStrength * 0.015;
        #ifdef _DISTORTION
            float edge = length(_BlurCenter.xy - at);
            at += sin(uv.yx * 24.0 + time.x * _DistortSpeed * 20.0) * _DistortStrength * 0.04 * edge;
        #endif
            target = mix(tap(_MainTex, at), tap(_SmearTexture, at), smearWeight(_MainTex, span(at)));
        #ifdef _DISTORTION
            target.rgb += _AdditionalColor.rgb * _AdditionalColor.a * edge * edge * 2.0;
        #endif
        }
    end

pass ShortSmear
    fullscreen
    fragment
        void main() { target = shortSmear(_MainTex, uv, span(uv)); }
    end

pass LongSmear
    fullscreen
    fragment
        void main() { target = longSmear(_MainTex, uv, span(uv)); }
    end
