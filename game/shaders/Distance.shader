// Distant hills in their vertex colours, without lighting or fog.
shader "Court/Distance"
queue opaque

property color _MainColor = #ffffff

surface color
    define UNLIT NO_FOG
    fragment
        void describeSurface(inout Surface s) { s.color = s.vertexColor.rgb * _MainColor.rgb * dayNightTint(); }
    end
