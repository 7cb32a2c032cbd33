// The default shader of UI graphics: texture × colour, alpha blended.
shader "Qel/UIDefault"
queue transparent
property texture _MainTex = white
property color _Color = #ffffff
property int _Stencil = 0
property int _StencilComp = 8
property int _StencilOp = 0
property int _StencilReadMask = 255
property int _StencilWriteMask = 255
property int _ColorMask = 15
property int _UiDepthTest = 8

common
#include "ui.glsl"
end

pass DefaultUnlit
    cull off
    blend sourcealpha oneminussourcealpha one oneminussourcealpha
    depthtest _UiDepthTest
    depthwrite off
    colormask _ColorMask
    stencil reference _Stencil test _StencilComp pass _StencilOp read _StencilReadMask write _StencilWriteMask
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
