// Water or a polished floor. Planar reflections switch ENABLE_REFLECT themselves; a material chooses the other sources by keyword.
shader "SrpEngine/Reflective"

property texture _MainTex = white
property color _MainColor = #202428
property texture _WaterRefelctionTexture = white
property texture _UIRefelctionTexture = black
property float _Reflectivity = 0.5      // when looked at straight on
property float _Ripples = 0             // how far waves move the image, in screen heights

surface
    define MODIFY_COLOR
    keywords ENABLE_REFLECT ENABLE_REFLACT SCREEN_REFLECTION UI_REFLECTION
    vertex
        void modifyVertex(inout Vertex v) { v.custom = viewProjection * vec4(v.position, 1.0); }
    end
    fragment
        uniform sampler2D _SkyReflectionTexture;
        uniform sampler2D _ReflectTexture;
        uniform sampler2D _GrabTexture;

        // A texture that was never set is one of the tiny defaults.
        float isSet(sampler2D image) { return textureSize(image, 0).x > 4 ? 1.0 : 0.0; }

        void describeSurface(inout Surface s) { s.color = texture(_MainTex, s.uv).rgb * _MainColor.rgb; }

        // The scene is drawn over white, with its coverage in alpha. The sky takes the place of the white that is left.
        vec3 planarReflection(vec2 at)
        {
            vec4 seen = textureLod(_WaterRefelctionTexture, at, 0.0);
            return max(seen.rgb + (1.0 - seen.a) * (textureLod(_SkyReflectionTexture, at, 0.0).rgb - 1.0), 0.0);
        }

        void modifyColor(Surface s, inout vec4 color)
        {
        #ifndef PASS_BASE_ONLY
            vec2 at = s.custom.xy / s.custom.w * 0.5 + 0.5 + _Ripples * sin(s.position.zx * vec2(11.0, 7.0) + time.x * 2.0);
            float fresnel = mix(_Reflectivity, 1.0, pow(1.0 - clamp(dot(s.normal, s.view), 0.0, 1.0), 5.0));
        #ifdef ENABLE_REFLACT
            color.rgb = mix(color.rgb, textureLod(_GrabTexture, at, 0.0).rgb, isSet(_GrabTexture) * (1.0 - _MainColor.a));
        #endif
        #if defined(ENABLE_REFLECT)
            color.rgb = mix(color.rgb, planarReflection(at), fresnel);
        #elif defined(SCREEN_REFLECTION)
            vec4 seen = isSet(_ReflectTexture) * textureLod(_ReflectTexture, at, 0.0);
            color.rgb = color.rgb * (1.0 - fresnel * seen.a) + seen.rgb * fresnel;
        #elif defined(UI_REFLECTION)
            color.rgb = mix(color.rgb, textureLod(_UIRefelctionTexture, at, 0.0).rgb, fresnel);
        #endif
        #endif
        }
    end
