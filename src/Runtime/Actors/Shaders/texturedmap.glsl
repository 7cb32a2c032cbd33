// Scenery with one texture and an optional normal map.
#include "map.glsl"

#ifdef VERTEX

void describeMapVertex(inout Vertex v)
{
    v.uv = v.uv * _MainTex_ST.xy + _MainTex_ST.zw;
    v.color *= mapTint();
}

#else

void describeMap(inout Surface s)
{
    vec4 texel = texture(_MainTex, s.uv);
    alphaTest(texel.a, _Cutoff);
    s.color = texel.rgb * s.vertexColor.rgb;
#ifdef ENABLE_NORMAL_MAP
    applyNormalMap(s, texture(_BumpMap, s.uv).xyz, _BumpScale);
#endif
    faceViewer(s);
}

#endif
