namespace Engine;

/// <summary>The vertex attributes; their numbers are the attribute locations in shaders.</summary>
internal enum VertexChannel
{
    Position = 0,
    Normal = 1,
    Tangent = 2,
    Color = 3,
    Uv0 = 4,
    Uv1 = 5,
    Uv2 = 6,
    Uv3 = 7,
    BoneIndices = 8,
    BoneWeights = 9,
}
