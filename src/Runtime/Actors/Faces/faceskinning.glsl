// Skins a face from its bone texture, in which three consecutive texels hold the rows of a matrix. Clips loop.
#pragma keywords ENABLE_SKIN_GPU ENABLE_SKIN_PINCH_STATE

#ifdef VERTEX

const float MAX_POSITION_RANGE = 10.0;

#ifdef ENABLE_SKIN_PINCH_STATE
readonly buffer BONE_PINCH_INFOS { mat4 boneOffsets[]; };
#endif

vec4 boneRow(int texel)
{
    int width = int(_BoneTexSize.x);
    return (texelFetch(_BoneTex, ivec2(texel % width, texel / width), 0) - 0.5) * (2.0 * MAX_POSITION_RANGE);
}

mat4 boneMatrix(int frame, int bone)
{
    int texel = (frame * _BoneCount + bone) * 3;
    return transpose(mat4(boneRow(texel), boneRow(texel + 1), boneRow(texel + 2), vec4(0.0, 0.0, 0.0, 1.0)));
}

void skinFace(inout Vertex v)
{
#ifdef ENABLE_SKIN_GPU
    int frameCount = max(_FrameLength, 1);
    float frames = max(time.x - _AnimTimeOffset, 0.0) * _FrameRate;
    int frame = int(frames) % frameCount;
    mat4 skin = mat4(0.0);
    for (int i = 0; i < 4; i++)
    {
        int bone = clamp(int(boneIndices[i]), 0, _BoneCount - 1);
        mat4 pose = boneMatrix(frame, bone) * (1.0 - fract(frames)) + boneMatrix((frame + 1) % frameCount, bone) * fract(frames);
    #ifdef ENABLE_SKIN_PINCH_STATE
        // Until the offsets have been sent, the block is empty or zero.
        if (bone < boneOffsets.length() && boneOffsets[bone][3][3] == 1.0)
            pose *= boneOffsets[bone];
    #endif
        skin += pose * boneWeights[i];
    }
    transformVertex(v, transpose(mat4(objectRows[0], objectRows[1], objectRows[2], vec4(0.0, 0.0, 0.0, 1.0))) * skin, position, normal, tangent);
#endif
}

#endif
