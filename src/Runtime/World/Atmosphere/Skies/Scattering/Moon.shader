// A moon on a quad with texture coordinates. It faces the camera from behind everything; the object's scale is its radius.
shader "Brennik/Moon"
queue transparent -20

property texture _MainTex = white
property color _MoonColor = #ffffff

common
#include "skydome.glsl"
VARYING vec2 corner;
end

pass DefaultUnlit
    cull off
    depthwrite off
    blend sourcealpha oneminussourcealpha
    vertex
        void main()
        {
            corner = uv0.xy * 2.0 - 1.0;
            float up = determinant(mat3(view)) > 0.0 ? -1.0 : 1.0;      // upside down in a lake
            vec3 offset = mat3(inverseView) * vec3(corner.x, corner.y * up, 0.0) * length(vectorToWorld(vec3(1.0, 0.0, 0.0)));
            skyVertex(toWorld(vec3(0.0)) - viewPosition() + offset);
        }
    end
    fragment
        void main()
        {
            float disc = smoothstep(1.0, 0.94, length(corner)) * step(0.0, direction.y);
            target = vec4(texture(_MainTex, corner * 0.5 + 0.5).rgb * _MoonColor.rgb, disc * _MoonColor.a);
        }
    end
