// The immediate-mode GUI: textured quads, glyphs, and rounded rectangles drawn from their signed distance field (SDF).
shader "Brennik/Gui"
queue overlay
property texture _MainTex = white

common
#include "ui.glsl"
end

pass DefaultUnlit
    cull off
    blend sourcealpha oneminussourcealpha one oneminussourcealpha
    depthtest off
    depthwrite off
    vertex
        flat out vec2 halfSize;
        flat out vec3 shape;    // 1 for a rounded rectangle, its corner radius, its outline width (0 fills it)
        void main()
        {
            uiVertex();
            halfSize = uv0.zw;
            shape = normal.xyz;
        }
    end
    fragment
        flat in vec2 halfSize;
        flat in vec3 shape;
        layout(location = 0) out vec4 target;
        void main()
        {
            if (shape.x < 0.5)
            {
                target = correctGlyphGamma(textureLod(_MainTex, uv, 0.0)) * tint;
                return;
            }
            vec2 corner = abs(uv) - halfSize + shape.y;
            float distance = length(max(corner, 0.0)) + min(max(corner.x, corner.y), 0.0) - shape.y;
            float coverage = clamp(0.5 - distance, 0.0, 1.0);
            if (shape.z > 0.0)
                coverage *= clamp(0.5 + distance + shape.z, 0.0, 1.0);
            target = vec4(tint.rgb, tint.a * coverage);
        }
    end
