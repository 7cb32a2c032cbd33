// Alpha-tested leaf cards with translucency and wind sway.
shader "Court/Foliage"
queue cutout

property texture _MainTex = white
property color _MainColor = #ffffff
property float _Cutoff = 0.4
property float _Sway = 0.035

common
#include "scene.glsl"
#ifdef VERTEX
out vec2 uv;

vec3 swayed()
{
    vec3 world = toWorld(position);
    float height = clamp(world.y * 0.4, 0.0, 1.5);
    vec2 gust = sin(time.x * vec2(0.9, 1.3) + world.xz * 0.7) + 0.5 * sin(time.x * vec2(2.9, 2.3) + world.zy * 2.1);
    world.xz += gust * _Sway * height;
    return world;
}

vec4 clipSwayed()
{
    objectId = objectIndex;
    uv = uv0.xy;
    return viewProjection * vec4(swayed(), 1.0);
}
#else
in vec2 uv;

vec4 leaf()
{
    vec4 color = texture(_MainTex, uv);
    // Alpha coverage shrinks in higher mips; this keeps distant crowns from thinning out.
    float alpha = color.a * (1.0 + 0.3 * textureQueryLod(_MainTex, uv).x);
    if (alpha < _Cutoff)
        discard;
    return vec4(color.rgb, 1.0);
}
#endif
end

pass Forward
    cull off
    vertex
        out vec3 worldPosition;
        out vec3 worldNormal;
        out vec4 tint;
        void main()
        {
            gl_Position = clipSwayed();
            worldPosition = toWorld(position);
            worldNormal = normalToWorld(normal);
            tint = color;
        }
    end
    fragment
        #include "lighting.glsl"
        in vec3 worldPosition;
        in vec3 worldNormal;
        in vec4 tint;
        layout(location = 0) out vec4 target;
        void main()
        {
            vec3 color = leaf().rgb * _MainColor.rgb * tint.rgb;

            Surface s;
            s.position = worldPosition;
            s.view = normalize(viewPosition() - worldPosition);
            // The normals follow the crown, not the single card: both sides use them.
            s.normal = normalize(worldNormal);
            s.color = color;
            s.metallic = 0.0;
            s.smoothness = 0.15;
            s.occlusion = 1.0;
            float translucency = pow(max(dot(-s.view, _MainLightDirection.xyz), 0.0), 3.0);
            s.emission = color * _MainLightColor.rgb * (0.04 + 0.2 * translucency);
            target = vec4(applyFog(shadeSurface(s, 1.0), worldPosition), 1.0);
        }
    end

pass DepthOnly
    cull off
    colormask none
    vertex
        void main() { gl_Position = clipSwayed(); }
    end
    fragment
        void main() { leaf(); }
    end

pass ShadowCaster
    cull off
    colormask none
    vertex
        #include "shadowcaster.glsl"
        void main()
        {
            objectId = objectIndex;
            uv = uv0.xy;
            gl_Position = shadowCasterPosition(swayed(), normalToWorld(normal));
        }
    end
    fragment
        void main() { leaf(); }
    end
