// Copies the depth in a texture to the depth buffer that is drawn into.
shader "Brennik/CopyDepth"
property texture _MainTex = white

common
#include "fullscreen.glsl"
end

pass CopyDepth
    cull off
    colormask none
    depthtest always
    vertex
        void main() { fullscreenVertex(); }
    end
    fragment
        void main() { gl_FragDepth = texelFetch(_MainTex, ivec2(uv * vec2(textureSize(_MainTex, 0))), 0).r; }
    end
