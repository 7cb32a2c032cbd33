// Solid things: a base colour, tinted by the mesh's own colours, bumps, metal or not, glow.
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
#else
in vec2 uv;
void cutOut(float alpha)
{
#if defined(ENABLE_ALPHA_TEST) && !defined(_OFF_ALPHA_TEST)
    if (alpha < _Cutoff)
        discard;
#endif
}
#endif
end

pass Forward
    cull _CullMode
    blend _SrcBlend _DstBlend one oneminussourcealpha
    depthwrite _ZWrite
    keywords ENABLE_ALPHA_TEST _OFF_ALPHA_TEST ENABLE_NORMAL_MAP
    vertex
        out vec3 worldPosition;
        out vec3 worldNormal;
        out vec4 worldTangent;
        out vec3 tint;
        void main()
        {
            gl_Position = clipPosition();
            worldPosition = toWorld(position);
            worldNormal = normalToWorld(normal);
            worldTangent = vec4(vectorToWorld(tangent.xyz), tangent.w);
            tint = color.rgb;
            uv = uv0.xy * _MainTex_ST.xy + _MainTex_ST.zw;
        }
    end
    fragment
        #include "lighting.glsl"
        in vec3 worldPosition;
        in vec3 worldNormal;
        in vec4 worldTangent;
        in vec3 tint;
        layout(location = 0) out vec4 target;
        void main()
        {
            vec4 base = texture(_MainTex, uv) * _MainColor;
            cutOut(base.a);

            Surface s;
            s.position = worldPosition;
            s.view = normalize(viewPosition() - worldPosition);
            s.normal = normalize(worldNormal);
        #ifdef ENABLE_NORMAL_MAP
            vec3 bump = texture(_BumpMap, uv).xyz * 2.0 - 1.0;
            vec3 across = cross(s.normal, worldTangent.xyz) * worldTangent.w;
            s.normal = normalize(worldTangent.xyz * bump.x * _BumpScale + across * bump.y * _BumpScale + s.normal * bump.z);
        #endif
            // Leaves and paper are seen from both sides.
            if (!gl_FrontFacing)
                s.normal = -s.normal;
            s.color = base.rgb * tint;
            s.metallic = _Metallic;
            s.smoothness = _Smoothness;
            s.occlusion = texture(_OcclusionMap, uv).r;
            s.emission = _EmissionColor.rgb * _EmissionStrength;
            if (s.emission != vec3(0.0))
                s.emission *= texture(_EmissionMap, uv).rgb;
            target = vec4(fogged(lit(s, 1.0), worldPosition), base.a);
        }
    end

pass DepthOnly
    cull _CullMode
    colormask none
    keywords ENABLE_ALPHA_TEST _OFF_ALPHA_TEST
    vertex
        void main()
        {
            gl_Position = clipPosition();
            uv = uv0.xy * _MainTex_ST.xy + _MainTex_ST.zw;
        }
    end
    fragment
        void main() { cutOut(texture(_MainTex, uv).a * _MainColor.a); }
    end

pass ShadowCaster
    cull _CullMode
    colormask none
    keywords ENABLE_ALPHA_TEST
    vertex
        #include "shadowcaster.glsl"
        void main()
        {
            gl_Position = casterPosition();
            uv = uv0.xy * _MainTex_ST.xy + _MainTex_ST.zw;
        }
    end
    fragment
        void main() { cutOut(texture(_MainTex, uv).a * _MainColor.a); }
    end
