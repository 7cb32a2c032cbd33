// Blits the finished frame to the screen. The source texture is set as a global.
shader "SrpEngine/FinalBlit"

common
#include "post.glsl"
end

pass FinalBlit
    fullscreen
    keywords _UNSCALED _LINEAR_TO_SRGB_CONVERSION
    fragment
        void main()
        {
        #ifdef _UNSCALED
            target = nearestTap(_MainTex, uv);
        #else
            target = tap(_MainTex, uv);
        #endif
        #ifdef _LINEAR_TO_SRGB_CONVERSION
            target.rgb = linearToSrgb(target.rgb);
        #endif
        }
    end
