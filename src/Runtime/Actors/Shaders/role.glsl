// What the role shaders share: base colour, dye, transparency and post effects.
#include "surface.glsl"
#include "posteffects.glsl"
#pragma keywords ENABLE_ALPHA_BLEND ENABLE_MAIN_TEX_USE_CHANNEL_RGB ENABLE_DYE ENABLE_NORMAL_MAP

#ifdef VERTEX

void describeRoleVertex(inout Vertex v)
{
    v.uv = v.uv * _MainTex_ST.xy + _MainTex_ST.zw;
    v.color = vec4(v.color.rgb, _AlphaMultiplier) * _MainColor;
}

#else

void describeRole(inout Surface s)
{
    vec4 texel = sampleMainTexture(s.uv);
    alphaTest(texel.a, _Cutoff);
    clipPostEffects(s);
#ifdef ENABLE_DYE
    // A dye replaces the hue of the cloth and keeps its shading.
    vec2 mask = texture(_DyeMaskTex, s.uv).rg;
    float shading = max(texel.r, max(texel.g, texel.b));
    texel.rgb = mix(texel.rgb, _DyeMaskColor.rgb * shading, mask.r * _DyeMaskColor.a);
    texel.rgb = mix(texel.rgb, _SecondaryDyeMaskColor.rgb * shading, mask.g * _SecondaryDyeMaskColor.a);
#endif
#ifdef ENABLE_MAIN_TEX_USE_CHANNEL_RGB
    texel.a = 1.0;
#endif
    s.color = texel.rgb * s.vertexColor.rgb;
    s.alpha = _DstBlend == 0.0 ? 1.0 : texel.a * s.vertexColor.a;
    ditherShadow(s.alpha);
#ifdef ENABLE_NORMAL_MAP
    applyNormalMap(s, texture(_BumpMap, s.uv).xyz, _BumpScale);
#endif
    faceViewer(s);
}

#endif
