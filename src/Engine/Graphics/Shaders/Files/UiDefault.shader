// The default shader of UI graphics: texture × colour, alpha blended.
shader "Qel/UIDefault"
queue transparent
property texture _MainTex = white
property color _Color = #ffffff

common
#include "ui.glsl"
end

pass DefaultUnlit
    include "ui.directives"
    include "uiblend.directives"
    vertex
        void main() { uiVertex(_Color); }
    end
    fragment
        layout(location = 0) out vec4 target;
        void main() { target = uiMasked(correctGlyphGamma(uiTexel(texture(_MainTex, uv))) * tint, 1.0); }
    end
