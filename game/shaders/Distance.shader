// Distant hills in their vertex colours, without lighting or fog.
shader "Court/Distance"
queue opaque

surface color
    define UNLIT NO_FOG
    fragment
        void describeSurface(inout Surface s) { s.color = s.vertexColor.rgb * dayNightTint(); }
    end
