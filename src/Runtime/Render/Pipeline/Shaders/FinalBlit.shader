// Blits the finished frame to the screen. The source texture is set as a global.
shader "SrpEngine/FinalBlit"

common
#include "fullscreen.glsl"
end

pass FinalBlit
    cull off
    depthtest off
    depthwrite off
    keywords _LINEAR_TO_SRGB_CONVERSION
    vertex
        void main() { fullscreenVertex(); }
    end
    fragment
        uniform sampler2D _MainTex;
        layout(location = 0) out vec4 target;
        void main()
        {
            target = texture(_MainTex, uv);
        #ifdef _LINEAR_TO_SRGB_CONVERSION
            vec3 light = clamp(target.rgb, 0.0, 1.0);
            target.rgb = mix(1.055 * pow(light, vec3(1.0 / 2.4)) - 0.055, light * 12.92, lessThanEqual(light, vec3(0.0031308)));
        #endif
        }
    end
