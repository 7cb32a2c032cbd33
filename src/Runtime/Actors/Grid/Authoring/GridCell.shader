// The cells of the authoring grid, in their vertex colours.
shader "Brennik/Editor/GridCell"
queue transparent

common
#include "scene.glsl"
end

pass DefaultUnlit
    blend sourcealpha oneminussourcealpha one oneminussourcealpha
    depthwrite off
    vertex
        out vec4 tint;
        void main()
        {
            gl_Position = clipPosition();
            gl_Position.z -= 0.0002 * gl_Position.w; // it lies on the ground, and must not z-fight with it
            tint = vec4(color.rgb, color.a * 0.5);
        }
    end
    fragment
        in vec4 tint;
        layout(location = 0) out vec4 target;
        void main() { target = tint; }
    end
