// A flat silhouette of a character wherever scenery hides it. It goes on a second renderer with the character's mesh and bones.
shader "Game/RoleOcclusion"
queue transparent -10

property color _MainColor = #5aa0e6
property float _Thickness = 0.8     // metres; whatever is less than this in front, such as the character itself, doesn't count

common
#include "scene.glsl"
end

pass Forward
    depthtest greater
    depthwrite off
    vertex
        void main()
        {
            objectId = objectIndex;
            vec3 world = toWorld(position);
            gl_Position = viewProjection * vec4(world + normalize(viewPosition() - world) * _Thickness, 1.0);
        }
    end
    fragment
        layout(location = 0) out vec4 target;
        void main() { target = vec4(_MainColor.rgb, 1.0); }
    end
