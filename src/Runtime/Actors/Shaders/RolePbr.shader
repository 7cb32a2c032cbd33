// Characters with metallic-smoothness shading.
shader "QZSRP/Standard/QZRole_Pbr"
queue opaque

property texture _MainTex = white
property color _MainColor = #ffffff
property float _Cutoff = 0.5
property texture _BumpMap = bump
property float _BumpScale = 1
property float _Metallic = 0
property float _Smoothness = 0.3
property texture _MetallicGlossMap = white      // under ENABLE_METALLIC_MAP, red scales the metallic value and alpha the smoothness

// Under ENABLE_DYE, the red and green channels of the mask say where the two colours go.
property texture _DyeMaskTex = red
property color _DyeMaskColor = #ffffff00
property color _SecondaryDyeMaskColor = #ffffff00

// Post effects and rim light; see posteffects.glsl.
property int _PostEffectType = 0
property vector _PostEffectParam = 0 0 0 0
property texture _PostEffectTex = white
property vector _ClipRect = 0 0 0 0
property color _RimBingDongColor = #ffffff
property float _RimIntensity = 0
property float _RimFresnel = 0
property float _RimBingDongIntensity = 0
property float _RimBingDongFresnel = 0

// Render state, which fades and the UI change.
property float _AlphaMultiplier = 1
property float _SrcBlend = 1
property float _DstBlend = 0
property float _ZWrite = 1
property float _ZTest = 4
property float _CullMode = 2
property float _Stencil = 0
property float _StencilComp = 8
property float _StencilOp = 0
property float _StencilReadMask = 255
property float _StencilWriteMask = 255
property float _ColorMask = 15

common
#include "role.glsl"
end

surface
    cull _CullMode
    blend _SrcBlend _DstBlend coverage
    depthwrite _ZWrite
    depthtest _ZTest
    stencil reference _Stencil test _StencilComp pass _StencilOp read _StencilReadMask write _StencilWriteMask
    colormask _ColorMask
    define MODIFY_COLOR
    keywords ENABLE_METALLIC_MAP
    vertex
        void modifyVertex(inout Vertex v) { describeRoleVertex(v); }
    end
    fragment
        void describeSurface(inout Surface s)
        {
            describeRole(s);
            s.metallic = _Metallic;
            s.smoothness = _Smoothness;
        #ifdef ENABLE_METALLIC_MAP
            vec4 finish = texture(_MetallicGlossMap, s.uv);
            s.metallic *= finish.r;
            s.smoothness *= finish.a;
        #endif
        }

        void modifyColor(Surface s, inout vec4 color) { color.rgb = applyPostEffects(s, color.rgb); }
    end
