// The look of every UI graphic that has no material of its own: texture × colour, blended over what is there.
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
        void main() { placeOnCanvas(); }
    end
    fragment
        layout(location = 0) out vec4 target;
        void main()
        {
            target = evenStrokes(texture(_MainTex, uv)) * tint * _Color;
            target.a *= uncovered();
            // What can't be seen must not become a part of a mask either.
            if (target.a < 0.002)
                discard;
        }
    end
