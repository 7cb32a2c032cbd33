// Footprints, which fade by the end time and the fade length in their second UV set. Light and shadow fall on them as on the ground.
shader "Game/Footprint"
queue transparent -110

property texture _MainTex = white
property color _MainColor = #201810c0

surface color
    blend sourcealpha oneminussourcealpha
    depthwrite off
    depthoffset -1 -1
    vertex
        void modifyVertex(inout Vertex v)
        {
            float remaining = clamp((uv1.x - time.y) / max(uv1.y, 0.0001), 0.0, 1.0);
            v.color = _MainColor * vec4(1.0, 1.0, 1.0, remaining);
        }
    end
    fragment
        void describeSurface(inout Surface s)
        {
            vec4 texel = texture(_MainTex, s.uv) * s.vertexColor;
            s.color = texel.rgb;
            s.alpha = texel.a;
        }
    end
