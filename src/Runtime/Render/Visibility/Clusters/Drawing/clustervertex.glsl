// The vertex fetch of cluster shaders: an instance is a cluster, or 64 of the triangles that culling has left.
#include "cluster.glsl"
#pragma keywords _CLUSTER_TRIANGLE_CULLING_ON

struct DrawnObject
{
    ClusterObject geometry;
    int lightmapIndex;
    float lightmapScaleOffset[4];
};

layout(std430) readonly buffer _ClusterPerObjectDatasVS { DrawnObject drawnObjects[]; };
layout(std430) readonly buffer _ClusterVisibleArrayVS { int drawnClusters[]; };
layout(std430) readonly buffer _TriangleVisibleArrayVS { TriangleDataVS drawnTriangles[]; };
uniform int _ClusterDataIndicesOffset;
uniform float _ClusterVerticesUVScale;

// Fills the vertex. custom.w is -1 in mirrored objects, whose front faces count as back faces.
void fetchClusterVertex(inout Vertex v)
{
    int instance = _ClusterDataIndicesOffset + gl_InstanceID;
#ifdef _CLUSTER_TRIANGLE_CULLING_ON
    int triangle = instance * _ClusterPerTriangleCount + gl_VertexID / 3;
    DrawnObject object = drawnObjects[drawnTriangles[triangle].objectIndex];
    int index = drawnTriangles[triangle].vertexIndex[gl_VertexID % 3];
#else
    int cluster = drawnClusters[instance];
    DrawnObject object = drawnObjects[clusters[cluster].objectIndex];
    int firstIndex = object.geometry.indicesBufferOffset + (cluster - object.geometry.clusterBufferOffset) * _ClusterPerTriangleCount * 3;
    int index = clusterIndices[firstIndex + gl_VertexID];
#endif
    int word = object.geometry.vertexBufferOffset + index * WordsPerVertex;
    mat4 localToWorld = toMatrix(object.geometry.matrix);
    vec3 localNormal = vec3(unpackSnorm2x16(vertexWords[word + 1]).y, unpackSnorm2x16(vertexWords[word + 2]));
    transformVertex(v, localToWorld, unpackPosition(word), localNormal, unpackSnorm4x8(vertexWords[word + 3]));
    v.uv = unpackSnorm2x16(vertexWords[word + 4]) * _ClusterVerticesUVScale;
    vec2 lightmapScale = vec2(object.lightmapScaleOffset[0], object.lightmapScaleOffset[1]);
    vec2 lightmapOffset = vec2(object.lightmapScaleOffset[2], object.lightmapScaleOffset[3]);
    v.lightmapUv = vec3(unpackSnorm2x16(vertexWords[word + 5]) * lightmapScale + lightmapOffset, object.lightmapIndex);
    v.color = unpackUnorm4x8(vertexWords[word + 6]);
    v.custom.w = sign(determinant(mat3(localToWorld)));
}
