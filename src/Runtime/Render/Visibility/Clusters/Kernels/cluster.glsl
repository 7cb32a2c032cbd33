// The data of the cluster renderer. Structs hold only scalars, so that they are as tightly packed as their C# counterparts.

struct Cluster
{
    int id;
    int objectIndex;
    int batchIndex;
    int batchSlot;
    float center[3];
    float extents[3];
    float coneNormal[3];
    float sinConeAngle;
};

struct ClusterObject
{
    float matrix[16];
    int vertexBufferOffset;
    int indicesBufferOffset;
    int clusterBufferOffset;
};

struct ClusterBatch { int bufferOffset; int clusterCount; };
struct DrawArguments { uint indexCount; uint instanceCount; uint indexStart; int baseVertex; uint startInstance; };
struct TriangleDataCS { int vertexIndex[3]; int objectIndex; int batchIndex; };
struct TriangleDataVS { int vertexIndex[3]; int objectIndex; };

// A vertex is seven words:
//   0  position x, y            snorm16, times _ClusterVerticesScale
//   1  position z, normal x     snorm16
//   2  normal y, z              snorm16
//   3  tangent                  snorm8
//   4  uv                       snorm16, times _ClusterVerticesUVScale
//   5  lightmap uv              snorm16
//   6  colour                   unorm8
const int WordsPerVertex = 7;

layout(std430) readonly buffer _ClusterClusterDataArray { Cluster clusters[]; };
layout(std430) readonly buffer _ClusterVertices { uint vertexWords[]; };
layout(std430) readonly buffer _ClusterIndices { int clusterIndices[]; };
uniform float _ClusterVerticesScale;
uniform int _ClusterPerTriangleCount;

vec3 toVector(float v[3]) { return vec3(v[0], v[1], v[2]); }

mat4 toMatrix(float m[16])
{
    return mat4(m[0], m[1], m[2], 0.0, m[4], m[5], m[6], 0.0, m[8], m[9], m[10], 0.0, m[12], m[13], m[14], 1.0);
}

vec3 unpackPosition(int firstWord)
{
    return vec3(unpackSnorm2x16(vertexWords[firstWord]), unpackSnorm2x16(vertexWords[firstWord + 1]).x) * _ClusterVerticesScale;
}
