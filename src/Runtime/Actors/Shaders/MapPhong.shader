// Matte scenery with a Blinn-Phong highlight from the main light.
shader "QZSRP/Standard/QZMap_Phong"
queue opaque

property texture _MainTex = white
property color _MainColor = #ffffff     // under ENABLE_MAIN_COLOR
property color _TintColor = #ffffff     // under ENABLE_TINT_COLOR
property float _Cutoff = 0.5
property texture _BumpMap = bump
property float _BumpScale = 1
property float _CullMode = 2
property float _Specular = 0.15
property float _Shininess = 24

common
#include "map.glsl"
#include "blinnphong.glsl"
end

surface
    cull _CullMode
    vertex
        void modifyVertex(inout Vertex v)
        {
            v.uv = v.uv * _MainTex_ST.xy + _MainTex_ST.zw;
            v.color *= mapTint();
        }
    end
    fragment
        void describeSurface(inout Surface s)
        {
            vec4 texel = texture(_MainTex, s.uv);
            alphaTest(texel.a, _Cutoff);
            s.color = texel.rgb * s.vertexColor.rgb;
        #ifdef ENABLE_NORMAL_MAP
            applyNormalMap(s, texture(_BumpMap, s.uv).xyz, _BumpScale);
        #endif
            faceViewer(s);
        #ifndef DIFFUSE_ONLY
            s.emission = blinnPhongHighlight(s, mainLight(s)) * s.vertexColor.rgb;
        #endif
        }
    end
