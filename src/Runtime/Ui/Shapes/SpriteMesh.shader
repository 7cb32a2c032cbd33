// An unlit, two-sided sprite in the world.
shader "UI/SpriteMesh"
queue transparent
property texture _MainTex = white

common
#include "scene.glsl"
end

pass DefaultUnlit
    cull off
    blend sourcealpha oneminussourcealpha
    depthwrite off
    vertex
        out vec2 uv;

        void main()
        {
            gl_Position = clipPosition();
            uv = uv0.xy;
        }
    end
    fragment
        in vec2 uv;
        layout(location = 0) out vec4 target;

        void main() { target = texture(_MainTex, uv); }
    end
