// An air bubble on a sphere mesh: clear in the middle, silvery at the rim, with a glint from above.
shader "Brennik/Bubble"
queue transparent

property color _MainColor = #d8f4ff

surface color
    define UNLIT
    depthwrite off
    blend sourcealpha oneminussourcealpha
    fragment
        void describeSurface(inout Surface s)
        {
            float rim = 1.0 - abs(dot(s.normal, s.view));
            float glint = smoothstep(0.9, 0.97, dot(s.normal, normalize(s.view + vec3(0.3, 1.0, 0.0))));
            s.color = _MainColor.rgb * dayNightTint() * (1.0 + glint);
            s.alpha = _MainColor.a * min(0.06 + 1.5 * rim * rim + glint, 1.0);
        }
    end
