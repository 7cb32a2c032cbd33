// Unlit effect meshes and particles: alpha-blended, or additive with a _DstBlend of 1.
shader "QZSRP/Standard/QZEffect"
queue transparent

property texture _MainTex = white
property color _MainColor = #ffffff
property color _TintColor = #ffffff
property float _Strength = 1
property float _Cutoff = 0.5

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
property float _SrcBlend = 5
property float _DstBlend = 10
property float _ZWrite = 0
property float _ZTest = 4
property float _CullMode = 0
property float _Stencil = 0
property float _StencilComp = 8
property float _StencilOp = 0
property float _StencilReadMask = 255
property float _StencilWriteMask = 255
property float _ColorMask = 15

common
#include "surface.glsl"
#include "posteffects.glsl"
end

surface
    cull _CullMode
    blend _SrcBlend _DstBlend coverage
    depthwrite _ZWrite
    depthtest _ZTest
    stencil reference _Stencil test _StencilComp pass _StencilOp read _StencilReadMask write _StencilWriteMask
    colormask _ColorMask
    define MODIFY_COLOR
    define UNLIT
    keywords ENABLE_MAIN_TEX_USE_CHANNEL_RGB
    vertex
        void modifyVertex(inout Vertex v)
        {
            v.uv = v.uv * _MainTex_ST.xy + _MainTex_ST.zw;
            v.color *= _MainColor * _TintColor * vec4(vec3(_Strength), _AlphaMultiplier);
        }
    end
    fragment
        void describeSurface(inout Surface s)
        {
            vec4 texel = sampleMainTexture(s.uv);
        #ifdef ENABLE_MAIN_TEX_USE_CHANNEL_RGB
            texel.a = 1.0;
        #endif
            texel *= s.vertexColor;
            alphaTest(texel.a, _Cutoff);
            clipPostEffects(s);
        #ifdef PASS_SHADOW
            // Only solid effect meshes cast shadows.
            if (_DstBlend != 0.0)
                discard;
        #endif
            s.color = texel.rgb;
            s.alpha = texel.a;
            s.isAdditive = _DstBlend == 1.0;
        }

        void modifyColor(Surface s, inout vec4 color) { color.rgb = applyPostEffects(s, color.rgb); }
    end
