// Wooded hills that the clock tints and the fog pales, most at their feet.
shader "Court/Haze"
queue opaque

property color _MainColor = #2c4a48

surface color
    define UNLIT
    vertex
        void modifyVertex(inout Vertex v) { v.color.rgb = mix(_MainColor.rgb * dayNightTint(), _DayNightHeightFogFar.rgb, v.position.y < 0.0 ? 0.5 : 0.0); }
    end
    fragment
        void describeSurface(inout Surface s) { s.color = s.vertexColor.rgb; }
    end
