// An eye, whose texture coordinates have the iris at their centre. The texture is the iris, drawn edge to edge.
shader "QZSRP/Standard/QZRole_Eye"
queue opaque

property texture _MainTex = white
property color _MainColor = #ffffff
property float _Cutoff = 0.5
property color _Color = #5a3a22         // tints the iris
property float _EyeScale = 1            // at 1 the iris is half as wide as the eye's texture space
property float _EyeOffsetX = 0
property float _EyeOffsetY = 0
property float _EyePupilScale = 1       // at 1 the pupil is 0.4 times as wide as the iris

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
        void modifyVertex(inout Vertex v) { describeRoleVertex(v); }
    end
    fragment
        const float IRIS_RADIUS = 0.25;
        const float PUPIL_RADIUS = 0.4;
        const vec3 SCLERA = vec3(0.85, 0.83, 0.8);

        float disc(float radius, float r) { return clamp((radius - r) / max(fwidth(r), 1e-4) + 0.5, 0.0, 1.0); }

        void describeSurface(inout Surface s)
        {
            describeRole(s);
            vec2 point = (s.uv - 0.5 - vec2(_EyeOffsetX, _EyeOffsetY)) / (IRIS_RADIUS * max(_EyeScale, 1e-3));
            float r = length(point);
            vec3 iris = sampleMainTexture(point * 0.5 + 0.5).rgb * _Color.rgb;

            // The dark rim is the limbal ring.
            iris *= mix(1.0, 0.35, smoothstep(0.75, 1.0, r)) * mix(1.0, 0.02, disc(PUPIL_RADIUS * _EyePupilScale, r));
            s.color = mix(SCLERA, iris, disc(1.0, r)) * s.vertexColor.rgb;
            s.smoothness = 0.85;
        }

        void modifyColor(Surface s, inout vec4 color) { color.rgb = applyPostEffects(s, color.rgb); }
    end
