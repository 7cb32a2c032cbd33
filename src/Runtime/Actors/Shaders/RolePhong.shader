// Characters with wrapped diffuse light and a Blinn-Phong highlight.
shader "QZSRP/Standard/QZRole_Phong"
queue opaque

property texture _MainTex = white
property color _MainColor = #ffffff
property float _Cutoff = 0.5
property texture _BumpMap = bump
property float _BumpScale = 1
property float _Specular = 0.15
property float _Shininess = 24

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
#include "blinnphong.glsl"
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
    vertex
        void modifyVertex(inout Vertex v) { describeRoleVertex(v); }
    end
    fragment
        // Light reaches a little around the form, which keeps faces from falling into black.
        const float WRAP = 0.3;

        vec3 wrappedDiffuse(Surface s, Light light)
        {
            return light.color * (light.attenuation * max(dot(s.normal, light.direction) + WRAP, 0.0) / (1.0 + WRAP));
        }

        void describeSurface(inout Surface s)
        {
            describeRole(s);
            Light sun = mainLight(s);
            vec3 irradiance = ambientLight(s.normal) + wrappedDiffuse(s, sun);
        #ifndef NO_OBJECT_LIGHTS
            for (uint i = 0u; i < s.lights.count; i++)
                irradiance += wrappedDiffuse(s, additionalLight(s, i));
        #endif
            s.color *= irradiance;
        #ifndef DIFFUSE_ONLY
            s.emission = blinnPhongHighlight(s, sun);
        #endif
        }

        void modifyColor(Surface s, inout vec4 color) { color.rgb = applyPostEffects(s, color.rgb); }
    end
