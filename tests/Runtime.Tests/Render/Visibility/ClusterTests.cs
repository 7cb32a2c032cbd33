using System.Numerics;
using SrpEngine.Cluster;

namespace Runtime.Tests.Render.Visibility;

/// <summary>Drawing is tested with the baker, among the packer's tests.</summary>
public sealed class ClusterTests : VisibilityTest
{
    [Theory]
    [InlineData("header", "only 19 bytes")]
    [InlineData("cut", "can't hold 192 indices")]
    [InlineData("negative count", "can't hold -1 indices")]
    [InlineData("vertex count", "can't hold 9 vertices")]
    [InlineData("index", "a vertex of cluster 0")]
    [InlineData("offset", "the indices of cluster 0")]
    [InlineData("object", "belongs to no object")]
    [InlineData("slot", "no slot of its own")]
    [InlineData("batch size", "count 2 clusters")]
    [InlineData("atlas", "texture atlas")]
    public void Data_that_lies_is_refused(string lie, string message)
    {
        var data = OneCluster();
        var blob = data.textAsset!.Bytes;
        Action damage = lie switch
        {
            "header" => () => data.textAsset = new TextAsset(blob[..19]),
            "cut" => () => data.textAsset = new TextAsset(blob[..^1]),
            "negative count" => () => blob.AsSpan(12, 4).Fill(0xff),
            "vertex count" => () => blob[0] = 9,
            "index" => () => blob[20] = 1,
            "offset" => () => (data.clusterPerObjectDataCSList, data.clusterPerObjectDataVSList) = ([new() { indicesBufferOffset = 1 }], [new() { indicesBufferOffset = 1 }]),
            "object" => () => data.clusterDataCSList = [new() { objectIndex = 1 }],
            "slot" => () => data.clusterDataCSList = [new() { batchSlot = 1 }],
            "batch size" => () => data.clusterBatchList[0].batchClusterCount = 2,
            _ => () => data.clusterBatchList[0].texturePositions = [Vector2.Zero],
        };
        damage();
        data.UnSerialize();
        Assert.Contains(message, Assert.Single(TakeErrors()));
        Assert.False(data.IsValid());
    }

    [Fact]
    public void A_scene_withdraws_only_its_own_clusters()
    {
        Pipeline.clusterSetting.useCluster = true;
        var (first, second) = (new GameObject("first").AddComponent<SRPCluster>(), new GameObject("second").AddComponent<SRPCluster>());
        (first.clusterData, second.clusterData) = (OneCluster(), OneCluster());
        Frame.Run();
        first.Enabled = false;
        Assert.Same(second.clusterData, Clusters.Instance.clusterData);

        first.Enabled = true;
        Frame.Run();
        EngineObject.DestroyNow(first.GameObject);
        Frame.Run();
        Assert.Same(second.clusterData, Clusters.Instance.clusterData);
        Assert.Equal(0, Allocated(Frame.Run));
    }

    private static ClusterData OneCluster()
    {
        var data = new ClusterData
        {
            textAsset = new TextAsset(ClusterFileStreamReader.Write(new int[ClusterCore.ClusterIndicesCount], new uint[ClusterCore.WordsPerVertex], 1f, 1f)),
            clusterDataCSList = [new()],
            clusterBatchList = [new() { batchClusterCount = 1, shader = Shader.Find("Brennik/Lit_Cluster") }],
            clusterPerObjectDataCSList = [new()],
            clusterPerObjectDataVSList = [new()],
        };
        data.UnSerialize();
        Assert.True(data.IsValid());
        return data;
    }
}
