// Alpha-tested leaf cards with translucency and wind sway.
shader "Court/Foliage"
queue cutout

property texture _MainTex = white
property color _MainColor = #ffffff
property float _Cutoff = 0.4
property float _Sway = 0.035
property float _CullMode = 0     // 2 leaves out the cards that face away, for crowns that are closed

surface
    define ENABLE_ALPHA_TEST
    cull _CullMode
    vertex
        void modifyVertex(inout Vertex v)
        {
            v.position += windSway(v.position, _Sway * clamp(v.position.y * 0.4, 0.0, 1.5));
            v.color *= _MainColor;
            v.custom.rgb = vertexLights(v.position, v.normal);
        }
    end
    fragment
        void describeSurface(inout Surface s)
        {
            vec4 leaf = texture(_MainTex, s.uv);
            // Alpha coverage shrinks in higher mips; this keeps distant crowns from thinning out.
            alphaTest(leaf.a * (1.0 + 0.3 * textureQueryLod(_MainTex, s.uv).x), _Cutoff);

            // The normals follow the crown, not the single card, so back faces keep them.
            s.color = leaf.rgb * s.vertexColor.rgb;
            s.smoothness = 0.15;
            float backlight = max(dot(-s.view, _MainLightDirection.xyz), 0.0);
            s.emission = s.color * (s.custom.rgb + _MainLightColor.rgb * (0.04 + 0.2 * backlight * backlight * backlight));

            // Lamps light a leaf evenly, so its vertices are enough.
            s.lights.count = 0u;
        }
    end
