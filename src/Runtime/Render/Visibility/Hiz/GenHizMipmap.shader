// Builds the Hi-Z pyramid with blits. _MainTexParams.z is the mip level to read.
shader "SrpEngine/GenHizMipmap"
property texture _MainTex = white

common
#include "fullscreen.glsl"
#include "hiz.glsl"
#ifdef FRAGMENT
uniform vec4 _HizMipmapParams;
uniform vec4 _MainTexParams;
layout(location = 0) out vec4 target;

float source(ivec2 texel) { return texelFetch(_MainTex, texel, int(_MainTexParams.z)).r; }
#endif
end

pass FromDepth
    cull off
    depthtest off
    depthwrite off
    vertex
        void main() { fullscreenVertex(); }
    end
    fragment
        void main() { target = vec4(hizFromDepth(_MainTex, ivec2(gl_FragCoord.xy), ivec2(_HizMipmapParams.zw))); }
    end

pass Reduce
    cull off
    depthtest off
    depthwrite off
    vertex
        void main() { fullscreenVertex(); }
    end
    fragment
        void main()
        {
            ivec2 corner = ivec2(gl_FragCoord.xy) * 2;
            float lower = min(source(corner), source(corner + ivec2(1, 0)));
            float upper = min(source(corner + ivec2(0, 1)), source(corner + ivec2(1, 1)));
            target = vec4(min(lower, upper));
        }
    end

pass CopyBack
    cull off
    depthtest off
    depthwrite off
    vertex
        void main() { fullscreenVertex(); }
    end
    fragment
        void main() { target = vec4(source(ivec2(gl_FragCoord.xy))); }
    end
