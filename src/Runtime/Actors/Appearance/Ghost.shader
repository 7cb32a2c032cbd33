// An after-image: a translucent tinted pose that is densest along its outline.
shader "Game/Ghost"
queue transparent

property color _MainColor = #70c0ff
property float _Alpha = 1
property float _CoreOpacity = 0.3

surface color
    define UNLIT
    blend sourcealpha oneminussourcealpha
    depthwrite off
    vertex
        // A new one has the pose of its figure, which stays in front. A depth offset would depend on the precision of the target's depth.
        void modifyVertex(inout Vertex v) { v.position += normalize(v.position - viewPosition()) * 0.03; }
    end
    fragment
        void describeSurface(inout Surface s)
        {
            float edge = 1.0 - abs(dot(s.normal, s.view));
            s.color = _MainColor.rgb * (0.7 + edge);
            s.alpha = _Alpha * _MainColor.a * mix(_CoreOpacity, 1.0, edge * edge);
        }
    end
