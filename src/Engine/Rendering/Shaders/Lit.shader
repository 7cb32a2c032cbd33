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
property float _Sway = 0.05     // metres of sway per metre of height
property float _SrcBlend = 1
property float _DstBlend = 0
property float _ZWrite = 1
property float _CullMode = 2

surface
    cull _CullMode
    blend _SrcBlend _DstBlend
    depthwrite _ZWrite
    keywords ENABLE_NORMAL_MAP ENABLE_OCCLUSION_MAP ENABLE_EMISSION_MAP ENABLE_ALPHA_BLEND ENABLE_VERTEX_ALPHA
    vertex
        void modifyVertex(inout Vertex v)
        {
            v.uv = v.uv * _MainTex_ST.xy + _MainTex_ST.zw;
        #ifndef ENABLE_VERTEX_ALPHA
            v.color.a = 1.0;
        #endif
            v.color *= _MainColor;
        #ifdef ENABLE_VERT_ANIM_GRASS_WAVE
            v.position += windSway(v.position, _Sway * max(position.y, 0.0));
        #endif
        }
    end
    fragment
        void describeSurface(inout Surface s)
        {
            vec4 base = texture(_MainTex, s.uv) * s.vertexColor;
            alphaTest(base.a, _Cutoff);
            s.color = base.rgb;
            s.alpha = _DstBlend == 0.0 ? 1.0 : base.a;
            ditherShadow(s.alpha);
            s.metallic = _Metallic;
            s.smoothness = _Smoothness;
            s.emission = _EmissionColor.rgb * _EmissionStrength;
            s.isAdditive = _DstBlend == 1.0;
        #ifdef ENABLE_NORMAL_MAP
            applyNormalMap(s, texture(_BumpMap, s.uv).xyz, _BumpScale);
        #endif
        #ifdef ENABLE_OCCLUSION_MAP
            s.occlusion = texture(_OcclusionMap, s.uv).r;
        #endif
        #ifdef ENABLE_EMISSION_MAP
            s.emission *= texture(_EmissionMap, s.uv).rgb;
        #endif
            faceViewer(s);
        }
    end
