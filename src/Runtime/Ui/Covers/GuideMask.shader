// The tutorial mask as the material of a full-screen image, whose colour is what dims the screen.
shader "UI/GuideMask"
queue transparent
property float _Radius = 2
property float _Center_X = 0.5
property float _Center_Y = 0.5
property float _Center_XR = 0.5
property float _Center_YR = 0.5
property float _Softness = 0.02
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
        void main() { uiVertex(); }
    end
    fragment
        #include "spotlight.glsl"
        layout(location = 0) out vec4 target;

        void main()
        {
            target = texture(_MainTex, uv) * tint * _Color;
            target.a *= outsideSpotlight(uv);
            target.a *= clipRectCoverage();
            // Fully transparent fragments must not write to the stencil mask.
            if (target.a < 0.002)
                discard;
        }
    end
