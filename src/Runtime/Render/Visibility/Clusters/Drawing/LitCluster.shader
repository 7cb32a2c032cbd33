// Brennik/Lit for clusters, without its transparency and its sway.
shader "Brennik/Lit_Cluster"
queue opaque

property array _MainTex = white
property array _BumpMap = bump
property array _OcclusionMap = white
property array _EmissionMap = white
property float _SrcBlend = 1
property float _DstBlend = 0
property float _ZWrite = 1
property float _CullMode = 2

// The baker fills ClusterPerMaterial with the values of these properties, in this order.
tag ClusterConstants _MainTex_ST,_MainColor,_EmissionColor,_MainTex_INDEX,_BumpMap_INDEX,_BumpScale,_Cutoff,_Metallic,_Smoothness,_EmissionStrength

common
layout(std430) readonly buffer ClusterPerMaterial
{
    vec4 scaleOffset;
    vec4 mainColor;
    vec4 emissionColor;
    float mainSlice;
    float bumpSlice;
    float bumpScale;
    float cutoff;
    float metallic;
    float smoothness;
    float emissionStrength;
} constants;
end

surface color depth
    define LIGHTMAP_ARRAY
    cull _CullMode
    blend _SrcBlend _DstBlend
    depthwrite _ZWrite
    keywords ENABLE_NORMAL_MAP ENABLE_OCCLUSION_MAP ENABLE_EMISSION_MAP ENABLE_VERTEX_ALPHA
    vertex
        #include "clustervertex.glsl"

        // Reading the constants here and handing them on is far cheaper than reading the buffer for every fragment.
        flat out vec4 textureValues;
        flat out vec2 surfaceValues;

        void modifyVertex(inout Vertex v)
        {
            fetchClusterVertex(v);
            v.uv = v.uv * constants.scaleOffset.xy + constants.scaleOffset.zw;
        #ifndef ENABLE_VERTEX_ALPHA
            v.color.a = 1.0;
        #endif
            v.color *= constants.mainColor;
            v.custom.rgb = constants.emissionColor.rgb * constants.emissionStrength;
            textureValues = vec4(constants.mainSlice, constants.bumpSlice, constants.bumpScale, constants.cutoff);
            surfaceValues = vec2(constants.metallic, constants.smoothness);
        }
    end
    fragment
        flat in vec4 textureValues;
        flat in vec2 surfaceValues;

        void describeSurface(inout Surface s)
        {
            vec4 base = texture(_MainTex, vec3(s.uv, textureValues.x)) * s.vertexColor;
            alphaTest(base.a, textureValues.w);
            s.color = base.rgb;
            s.metallic = surfaceValues.x;
            s.smoothness = surfaceValues.y;
            s.emission = s.custom.rgb;
        #ifdef ENABLE_NORMAL_MAP
            applyNormalMap(s, texture(_BumpMap, vec3(s.uv, textureValues.y)).xyz, textureValues.z);
        #endif
            // The constants have no slices for these maps: the baker always uses the first, and what was packed before clusters had them stays valid.
        #ifdef ENABLE_OCCLUSION_MAP
            s.occlusion = texture(_OcclusionMap, vec3(s.uv, 0.0)).r;
        #endif
        #ifdef ENABLE_EMISSION_MAP
            s.emission *= texture(_EmissionMap, vec3(s.uv, 0.0)).rgb;
        #endif
            s.normal *= sign(s.custom.w);
            faceViewer(s);
        }
    end
