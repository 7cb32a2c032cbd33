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
    vertex
        void main()
        {
            uiVertex();
            tint *= _Color;
        }
    end
    fragment
        layout(location = 0) out vec4 target;
        void main()
        {
            target = correctGlyphGamma(texture(_MainTex, uv)) * tint;
            target.a *= clipRectCoverage();
            // Fully transparent fragments must not write to the stencil mask.
            if (target.a < 0.002)
                discard;
        }
    end
