// A metallic-smoothness surface with albedo, vertex colour, normal map, occlusion and emission.
shader "Brennik/Lit"
queue opaque

property texture _MainTex = white
property color _MainColor = #ffffff
property texture _BumpMap = bump
property float _BumpScale = 1
property float _Metallic = 0
property float _Smoothness = 0.2
property texture _OcclusionMap = white
property texture _EmissionMap = white
property color _EmissionColor = #000000
property float _EmissionStrength = 1
property float _Cutoff = 0.5
property float _SrcBlend = 1
property float _DstBlend = 0
property float _ZWrite = 1
property float _CullMode = 2

common
#include "scene.glsl"
#ifdef VERTEX
out vec2 uv;

void outputVertex(vec4 clip)
{
    gl_Position = clip;
    uv = uv0.xy * _MainTex_ST.xy + _MainTex_ST.zw;
}
#else
in vec2 uv;
void alphaTest(float alpha)
{
#if defined(ENABLE_ALPHA_TEST) && !defined(_OFF_ALPHA_TEST)
    if (alpha < _Cutoff)
        discard;
#endif
}

void depthFragment() { alphaTest(texture(_MainTex, uv).a * _MainColor.a); }
#endif
end

pass Forward
    cull _CullMode
    blend _SrcBlend _DstBlend one oneminussourcealpha
    depthwrite _ZWrite
    keywords ENABLE_ALPHA_TEST _OFF_ALPHA_TEST ENABLE_NORMAL_MAP
    vertex
        #include "litsurface.glsl"
        void main() { surfaceVertex(); }
    end
    fragment
        #include "litsurface.glsl"
        layout(location = 0) out vec4 target;
        void main() { target = litSurface(); }
    end

// A cheaper, diffuse-only pass for distant or small objects.
pass Forward_Mid
    cull _CullMode
    blend _SrcBlend _DstBlend one oneminussourcealpha
    depthwrite _ZWrite
    keywords ENABLE_ALPHA_TEST _OFF_ALPHA_TEST
    vertex
        #include "litsurface.glsl"
        void main() { surfaceVertex(); }
    end
    fragment
        #define DIFFUSE_ONLY
        #include "litsurface.glsl"
        layout(location = 0) out vec4 target;
        void main() { target = litSurface(); }
    end

pass DepthOnly
    cull _CullMode
    colormask none
    keywords ENABLE_ALPHA_TEST _OFF_ALPHA_TEST
    vertex
        void main() { outputVertex(clipPosition()); }
    end
    fragment
        void main() { depthFragment(); }
    end

pass DepthOnly_Mid
    cull _CullMode
    colormask none
    keywords ENABLE_ALPHA_TEST _OFF_ALPHA_TEST
    vertex
        void main() { outputVertex(clipPosition()); }
    end
    fragment
        void main() { depthFragment(); }
    end

pass ShadowCaster
    cull _CullMode
    colormask none
    keywords ENABLE_ALPHA_TEST
    vertex
        #include "shadowcaster.glsl"
        void main() { outputVertex(shadowCasterPosition()); }
    end
    fragment
        void main() { depthFragment(); }
    end
