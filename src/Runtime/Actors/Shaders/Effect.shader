// Unlit effect meshes and particles: alpha-blended, or additive with a _DstBlend of 1.
shader "QZSRP/Standard/QZEffect"
queue transparent

property texture _MainTex = white
property color _MainColor = #ffffff
property color _TintColor = #ffffff
property float _Strength = 1
property float _Cutoff = 0.5

property float _SrcBlend = 5
property float _DstBlend = 10
property float _ZWrite = 0
property float _CullMode = 0

common
#include "surface.glsl"
#include "posteffects.glsl"
end

surface
    include "actorsurface.directives"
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
