// The immediate GUI: flat and textured rectangles and texts, over everything.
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
        void main() { placeOnCanvas(); }
    end
    fragment
        layout(location = 0) out vec4 target;
        void main() { target = evenStrokes(texture(_MainTex, uv)) * tint; }
    end
