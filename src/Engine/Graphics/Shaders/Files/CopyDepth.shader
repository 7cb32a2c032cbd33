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
        void main() { gl_FragDepth = texture(_MainTex, uv).r; }
    end
