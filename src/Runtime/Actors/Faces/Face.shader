// A character's face: it skins and animates itself from a bone texture, and has lips and eyebrows painted on.
shader "QZSRP/Standard/QZRole_Face"
queue opaque

property texture _MainTex = white
property color _MainColor = #ffffff
property float _Cutoff = 0.5
property float _Smoothness = 0.3

// Both layers have the face's texture coordinates. The eyebrows multiply the skin, so white changes nothing; the lips are a mask for
// their colour, so black changes nothing. Alpha weakens both.
property texture _SkinEyeBrow = white
property texture _SkinLips = black
property color _LipsColor = #ffffff

property texture _BoneTex = gray
property vector _BoneTexSize = 1 1 0 0
property int _BoneCount = 1
property int _FrameLength = 1
property float _FrameRate = 0
property float _AnimTimeOffset = 0

// Under ENABLE_NORMAL_MAP and ENABLE_DYE, as in the other role shaders.
property texture _BumpMap = bump
property float _BumpScale = 1
property texture _DyeMaskTex = black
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
#include "faceskinning.glsl"
end

surface
    cull _CullMode
    blend _SrcBlend _DstBlend coverage
    depthwrite _ZWrite
    depthtest _ZTest
    stencil reference _Stencil test _StencilComp pass _StencilOp read _StencilReadMask write _StencilWriteMask
    colormask _ColorMask
    define MODIFY_COLOR
    vertex
        void modifyVertex(inout Vertex v)
        {
            skinFace(v);
            describeRoleVertex(v);
        }
    end
    fragment
        void describeSurface(inout Surface s)
        {
            describeRole(s);
            vec4 lips = texture(_SkinLips, s.uv);
            vec4 brow = texture(_SkinEyeBrow, s.uv);
            float lipCoverage = max(lips.r, max(lips.g, lips.b)) * lips.a * _LipsColor.a;
            s.color = mix(s.color, _LipsColor.rgb * s.vertexColor.rgb, lipCoverage) * mix(vec3(1.0), brow.rgb, brow.a);
            s.smoothness = mix(_Smoothness, 0.6, lipCoverage);
        }

        void modifyColor(Surface s, inout vec4 color) { color.rgb = applyPostEffects(s, color.rgb); }
    end
