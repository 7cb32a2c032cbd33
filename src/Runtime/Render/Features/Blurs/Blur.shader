// One direction of a separable Gaussian blur with seven taps.
shader "SrpEngine/Blur"

common
#include "post.glsl"
end

pass Blur
    fullscreen
    keywords KEEP_ALPHA
    fragment
        uniform vec4 _Offsets;      // xy: the distance between taps, in texture coordinates

        // Transparent texels add no colour. The alpha of a camera's image means nothing, so without the keyword all count as opaque.
        vec4 premultiplied(float taps)
        {
            vec4 texel = texture(_MainTex, uv + _Offsets.xy * taps);
        #ifdef KEEP_ALPHA
            return vec4(texel.rgb * texel.a, texel.a);
        #else
            return vec4(texel.rgb, 1.0);
        #endif
        }

        vec4 pair(float taps) { return premultiplied(taps) + premultiplied(-taps); }

        void main()
        {
            vec4 sum = premultiplied(0.0) * 0.26 + pair(1.0) * 0.21 + pair(2.0) * 0.11 + pair(3.0) * 0.05;
            target = vec4(sum.rgb / max(sum.a, 1e-5), sum.a);
        }
    end
