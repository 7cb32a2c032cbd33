// Shows the texture of ray-marched clouds on their hemisphere.
shader "Brennik/MarchedCloudDome"
queue transparent -10

property texture _MainTex = black

common
#include "skydome.glsl"
VARYING vec2 uv;
end

pass DefaultUnlit
    cull off
    depthwrite off
    blend one oneminussourcealpha
    vertex
        void main()
        {
            skyVertex(position);
            uv = uv0.xy;
        }
    end
    fragment
        void main() { target = textureLod(_MainTex, uv, 0.0); }
    end
