// A zoom blur that leaves the centre sharp; both camera paths use it.
shader "SrpEngine/Post/MotionBlur"
property float _fSampleDist = 0
property float _fSampleStrength = 0

common
#include "post.glsl"

#ifdef FRAGMENT
uniform sampler2D _SmearTexture;

vec2 span() { return (0.5 - uv) * _fSampleDist * 0.3; }
#endif
end

pass MotionBlur
    fullscreen
    fragment
        void main()
        {
            float weight = clamp(length(0.5 - uv) * _fSampleStrength, 0.0, 1.0) * smearWeight(_MainTex, span());
            target = mix(nearestTap(_MainTex, uv), tap(_SmearTexture, uv), weight);
        }
    end

pass ShortSmear
    fullscreen
    fragment
        void main() { target = shortSmear(_MainTex, uv, span()); }
    end

pass LongSmear
    fullscreen
    fragment
        void main() { target = longSmear(_MainTex, uv - 0.5 * span(), span()); }
    end
