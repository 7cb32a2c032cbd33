// Composites the low-resolution transparents over the target. Their colours have premultiplied alpha.
shader "SrpEngine/BlendBlit"
property texture _MainTex = black

common
#include "fullscreen.glsl"
end

pass BlendBlit
    cull off
    blend one oneminussourcealpha
    depthtest off
    depthwrite off
    vertex
        void main() { fullscreenVertex(); }
    end
    fragment
        layout(location = 0) out vec4 target;
        void main() { target = texture(_MainTex, uv); }
    end
