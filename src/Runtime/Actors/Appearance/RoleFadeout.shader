// The alpha-blended stand-in for a role material while ActorFadeout fades it.
shader "Game/RoleFadeout"
queue transparent

property texture _MainTex = white
property color _MainColor = #ffffff

surface color
    blend sourcealpha oneminussourcealpha
    depthwrite on
    fragment
        void describeSurface(inout Surface s)
        {
            s.color = texture(_MainTex, s.uv * _MainTex_ST.xy + _MainTex_ST.zw).rgb * s.vertexColor.rgb * _MainColor.rgb;
            s.alpha = _MainColor.a;
        }
    end
