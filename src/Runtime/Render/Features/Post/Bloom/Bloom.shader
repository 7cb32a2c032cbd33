// The bloom pyramid of the volume post stack.
shader "SrpEngine/Post/Bloom"
property vector _Params     // scatter, clamp, threshold, knee

common
#include "post.glsl"
end

pass Prefilter
    fullscreen
    fragment
        void main()
        {
            float knee = _Params.w + 1e-5;
            vec4 curve = vec4(_Params.z, _Params.z - knee, 2.0 * knee, 0.25 / knee);
            target = vec4(brightPart(min(tap(_MainTex, uv).rgb, _Params.y), curve), 1.0);
        }
    end

// It also halves the size, so it strides two source texels.
pass BlurHorizontal
    fullscreen
    fragment
        void main() { target = gaussianBlur(_MainTex, uv, vec2(2.0 * texelSize(_MainTex).x, 0.0)); }
    end

pass BlurVertical
    fullscreen
    fragment
        void main() { target = gaussianBlur(_MainTex, uv, vec2(0.0, texelSize(_MainTex).y)); }
    end

pass Upsample
    fullscreen
    fragment
        uniform sampler2D _MainTexLowMip;
        void main() { target = mix(tap(_MainTex, uv), tap(_MainTexLowMip, uv), _Params.x); }
    end
