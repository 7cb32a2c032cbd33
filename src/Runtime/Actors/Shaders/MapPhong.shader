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
#include "texturedmap.glsl"
#include "blinnphong.glsl"
end

surface
    cull _CullMode
    vertex
        void modifyVertex(inout Vertex v) { describeMapVertex(v); }
    end
    fragment
        void describeSurface(inout Surface s)
        {
            describeMap(s);
        #ifndef DIFFUSE_ONLY
            s.emission = blinnPhongHighlight(s, mainLight(s)) * s.vertexColor.rgb;
        #endif
        }
    end
