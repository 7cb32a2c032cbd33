// An opaque surface that costs next to nothing, for what is only there to fill the depth buffer.
shader "Game/Occluder"
queue opaque

surface color depth
    define UNLIT
    define NO_FOG
    fragment
        void describeSurface(inout Surface s) { s.color = vec3(0.12, 0.08, 0.12); }
    end
