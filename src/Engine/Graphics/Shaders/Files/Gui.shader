// The immediate-mode GUI: solid and textured rectangles and text, drawn over everything.
shader "Brennik/Gui"
queue overlay
property texture _MainTex = white

common
#include "ui.glsl"
end

pass DefaultUnlit
    cull off
    blend sourcealpha oneminussourcealpha one oneminussourcealpha
    depthtest off
    depthwrite off
    vertex
        void main() { uiVertex(); }
    end
    fragment
        layout(location = 0) out vec4 target;
        void main() { target = correctGlyphGamma(texture(_MainTex, uv)) * tint; }
    end
