// The ground: flat patches lifted to the heightmap and painted with splats. Instanced and indirect draws give the same vertices.
shader "SrpEngine/Terrain"
queue opaque

property texture terrain_SplatControl = black
property texture terrain_SplatID = black
property texture terrain_MaskTexture = black
property float terrain_Transition = 0.5
property array terrain_SplatTexture2DArray = gray
property array terrain_NormalMap2DArray = bump
property array terrain_MaskMap2DArray = white
property float _EnableCpuTerrain = 0
property float _ZWrite = 1
property float _ZTest = 4

surface color depth
    depthwrite _ZWrite
    depthtest _ZTest
    keywords ENABLE_TERRAIN_MASK ENABLE_CAUSTICS_TEX TERRAIN_NORMALMAP TERRAIN_SPLAT_IDS TERRAIN_SPLAT_NORMAL_MAPS TERRAIN_SPLAT_MASK_MAPS
    vertex
        #include "terrainpatch.glsl"

        uniform mat4 _PatchMatrix;
        uniform vec4 _LightMapCpuST;
        uniform sampler2D terrain_PatchIdsRWTex;
        uniform sampler2D terrain_PatchsLodLevelRWTex;
        uniform int terrain_PatchIdOffset;

        int lodLevel(ivec2 cell)
        {
            cell = clamp(cell, ivec2(0), patchCounts() - 1);
            return int(texelFetch(terrain_PatchsLodLevelRWTex, listTexel(cell.x + cell.y * patchCounts().x), 0).r);
        }

        // Moves a border vertex along its border onto the grid of a coarser neighbour, which leaves neither cracks nor T-junctions.
        vec2 stitch(vec2 point, ivec2 cell)
        {
            bool runsAlongX = color.r + color.g > 0.0;
            ivec2 outwards = runsAlongX ? ivec2(0, color.r > 0.0 ? 1 : -1) : ivec2(int(color.a > 0.0) - int(color.b > 0.0), 0);
            int index = max(int(runsAlongX ? color.r + color.g : color.b + color.a) - 1, 0);
            int levels = max(lodLevel(cell + outwards) - lodLevel(cell), 0);
            float scale = index > 0 ? float(index >> levels << levels) / float(index) : 1.0;

            // Vertices lie on multiples of a 256th of a patch, so rounding to those undoes the division's error.
            vec2 moved = point * (runsAlongX ? vec2(scale, 1.0) : vec2(1.0, scale));
            float grain = terrain_PatchSize.x / 256.0;
            return levels > 0 ? round(moved / grain) * grain : point;
        }

        // The height, on the same two triangles per cell as the collider's, and the slope along x and z.
        float groundHeight(vec2 point, out vec2 slope)
        {
            vec2 grid = point * samplesPerMetre();
            ivec2 cell = clamp(ivec2(grid), 0, max(terrain_HeightmapResoulution - 2, 0));
            vec2 inside = grid - vec2(cell);
            float corner = heightSample(cell);
            float alongX = heightSample(cell + ivec2(1, 0));
            float alongZ = heightSample(cell + ivec2(0, 1));
            float opposite = heightSample(cell + 1);
            slope = 0.5 * vec2(alongX - corner + opposite - alongZ, alongZ - corner + opposite - alongX) * samplesPerMetre();
            vec2 rise = inside.x > inside.y ? vec2(alongX - corner, opposite - alongX) : vec2(opposite - alongZ, alongZ - corner);
            return corner + dot(rise, inside);
        }

        void modifyVertex(inout Vertex v)
        {
            vec2 point = (_PatchMatrix * vec4(position, 1.0)).xz;
            ivec2 cell = ivec2(round((toWorld(vec3(0.0)).xz - terrain_TerrainPos.xz) / terrain_PatchSize.x));
            if (isIndirectDraw())
            {
                cell = patchCell(int(texelFetch(terrain_PatchIdsRWTex, listTexel(terrain_PatchIdOffset + gl_InstanceID), 0).r));
                point = stitch(point, cell);
            }
            point = min(point + vec2(cell) * terrain_PatchSize.x, terrain_TerrainSize.xz);

            vec2 slope;
            v.position = terrain_TerrainPos.xyz + vec3(point.x, groundHeight(point, slope), point.y);
            v.normal = normalize(vec3(-slope.x, 1.0, -slope.y));
            v.tangent = vec4(normalize(vec3(1.0, slope.x, 0.0)), -1.0);
            v.uv = point / terrain_TerrainSize.xz;
            v.lightmapUv.xy = _EnableCpuTerrain != 0.0 ? v.uv * _LightMapCpuST.xy + _LightMapCpuST.zw : lightmapCoordinates(v.uv);
        }
    end
    fragment
        #include "terrainsplats.glsl"

        uniform sampler2D terrain_NormalmapTexture;
        uniform sampler2D terrain_CausticsTexture;
        uniform vec4 terrain_causticsFlowArray[2];      // scale per metre, and velocity
        uniform vec4 terrain_causticsFlow;

        // The pattern of light on a ground under water: two layers that drift across each other.
        vec3 caustics(vec2 point)
        {
            #ifdef ENABLE_CAUSTICS_TEX
            vec4 first = terrain_causticsFlowArray[0], second = terrain_causticsFlowArray[1];
            return min(texture(terrain_CausticsTexture, point * first.xy + first.zw * time.x).rgb,
                       texture(terrain_CausticsTexture, point * second.xy + second.zw * time.x).rgb);
            #else
            vec2 drift = terrain_causticsFlow.zw * time.x;
            vec2 at = point * terrain_causticsFlow.xy * 3.0;
            vec2 waves = sin(at + drift + 1.5 * sin(at.yx * 0.7 - drift));
            return vec3(pow(1.0 - 0.5 * abs(waves.x + waves.y), 6.0));
            #endif
        }

        void describeSurface(inout Surface s)
        {
            #ifdef TERRAIN_NORMALMAP
            s.normal = normalize(texture(terrain_NormalmapTexture, edgeToEdge(terrain_NormalmapTexture, s.uv)).xyz * 2.0 - 1.0);
            #endif
            paintSplats(s);

            // Holes are cut in every pass, since the CPU renderer has no pre-pass that could have done it.
            #ifdef ENABLE_TERRAIN_MASK
            vec4 mask = texture(terrain_MaskTexture, edgeToEdge(terrain_MaskTexture, s.uv));
            if (mask.a < 0.5)
                discard;
            s.color *= 1.0 + 2.0 * mask.r * caustics(s.position.xz);
            #endif
        }
    end
