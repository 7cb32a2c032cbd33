using System.Numerics;

namespace SrpEngine.Cluster;

/// <summary>The clusters of one indirect draw, and the description of their material.</summary>
[Saved]
public sealed record ClusterBatchItemData
{
    /// <summary>Selects the material and the draw arguments.</summary>
    public int batchIndex;
    public int batchClusterCount;

    /// <summary>Its first entry in the lists of visible clusters: the number of clusters in the batches before it.</summary>
    public int bufferOffset;
    public bool isLightmapOn;
    public int renderQueue;

    /// <summary>Whether its objects are mirrored.</summary>
    public bool oddNegativeScaling;
    public Shader? shader;
    public string[] keywords = [];
    public string[] textureNames = [];

    /// <summary>For each texture name, the index of its atlas and its slice.</summary>
    public Vector2[] texturePositions = [];
    public List<string> materialStateNames = [];
    public List<float> materialStateList = [];

    /// <summary>The content of the block "ClusterPerMaterial".</summary>
    public List<float> materialProperties = [];
    public List<short> objectIndexList = [];

    /// <summary>The reflection probes around its objects, the smallest first.</summary>
    internal ReflectionProbe[] Probes = [];
    internal Bounds Bounds;

    /// <summary>Has all lightmaps of its objects.</summary>
    internal Texture2DArray? Lightmaps;
}
