// Backlit paper, brightest where it faces the camera.
shader "Court/Glow"
queue transparent -400      // after the screen-space shadow, which darkens all that is opaque

property texture _MainTex = white
property color _MainColor = #ffffff
property float _Flicker = 0.06

surface color depth
    define UNLIT NO_FOG
    vertex
        void modifyVertex(inout Vertex v)
        {
            // The object's position gives each flame its own phase.
            float phase = time.x * 7.0 + dot(toWorld(vec3(0.0)), vec3(3.1, 5.3, 7.7));
            v.custom.x = 1.0 + _Flicker * (sin(phase) + 0.6 * sin(phase * 2.7 + 1.0) + 0.4 * sin(phase * 0.31));
        }
    end
    fragment
        void describeSurface(inout Surface s)
        {
            float paper = texture(_MainTex, s.uv).r * s.custom.x * (0.45 + 0.55 * abs(dot(s.normal, s.view)));
            // The flame itself is nearly white.
            s.color = _MainColor.rgb * (paper * 1.3) + 0.35 * pow(paper, 4.0);
        }
    end
