// A soft dark spot on the ground. Without a texture it is round; a texture's alpha shapes it further.
shader "Game/BlobShadow"
queue transparent -100

property texture _MainTex = white
property color _MainColor = #000000b0

surface color
    define UNLIT
    blend sourcealpha oneminussourcealpha
    depthwrite off
    depthoffset -1 -1
    fragment
        void describeSurface(inout Surface s)
        {
            vec4 texel = texture(_MainTex, s.uv) * _MainColor;
            s.color = texel.rgb;
            s.alpha = texel.a * (1.0 - smoothstep(0.25, 1.0, length(s.uv * 2.0 - 1.0)));
        }
    end
