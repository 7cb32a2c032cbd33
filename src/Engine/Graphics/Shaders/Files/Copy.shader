// Copies a texture unchanged, alpha included.
shader "Brennik/Copy"
property texture _MainTex = white

common
#include "fullscreen.glsl"
end

pass Copy
    cull off
    depthtest off
    depthwrite off
    vertex
        void main() { fullscreenVertex(); }
    end
    fragment
        layout(location = 0) out vec4 target;
        void main() { target = texture(_MainTex, uv); }
    end
