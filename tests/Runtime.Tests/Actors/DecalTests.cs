using System.Numerics;
using static Runtime.Tests.Actors.ActorModels;

namespace Runtime.Tests.Actors;

public sealed class DecalTests : ActorWorldTest
{
    private readonly Material blob = RoleMaterial("Game/BlobShadow");
    private readonly Transform camera;

    public DecalTests()
    {
        blob.Name = "blob";
        camera = new GameObject("camera", typeof(Camera)) { Tag = Camera.MainTag }.Transform;
        camera.Position = new Vector3(0f, 2f, -8f);
        Block(GameLayers.Walkable, -50f, 50f, top: 0f);
    }

    private static Vector3[] Blobs => VerticesOf("ShadowMesh: blob");

    [Fact]
    public void Visible_blobs_share_one_growing_mesh_and_shrink_with_height()
    {
        Shadow(new Vector3(40f, 0f, 0f));
        var moving = Shadow(new Vector3(0f, 1.01f, 0f));
        for (var i = 0; i < 39; i++)
            Shadow(Vector3.UnitX);
        Frame.Run();
        Assert.Equal(40 * 4, Blobs.Length);
        Assert.True(Blobs[0].IsNear(new Vector3(-0.125f, 0.01f, 0.125f)), $"{Blobs[0]}");
        Assert.Equal(0, Allocated(() =>
        {
            moving.Transform.Position += new Vector3(0.001f, 0f, 0f);
            Frame.Run();
        }));
    }

    [Fact]
    public void A_static_blob_appears_when_the_camera_finds_it_and_returns_with_the_ground()
    {
        var shadow = Shadow(new Vector3(45f, 0f, 0f));
        (shadow.staticEnvironment, shadow.checkRealtimeShadow) = (true, false);
        Assert.False(IsDrawn(cameraX: 0f, shadowX: 45f));
        Assert.True(IsDrawn(cameraX: 48f, shadowX: 45f));
        Assert.False(IsDrawn(cameraX: 48f, shadowX: 51f));
        Assert.True(IsDrawn(cameraX: 48f, shadowX: 49f));
        camera.GameObject.Tag = GameObject.Untagged;
        Assert.True(IsDrawn(cameraX: 48f, shadowX: 20f));
        Assert.Equal(20f, Blobs[0].X, 0.5f);
        ResetGame();
        Assert.Null(GameObject.Find("ShadowMesh: blob"));

        bool IsDrawn(float cameraX, float shadowX)
        {
            camera.Position = camera.Position with { X = cameraX };
            shadow.Transform.Position = new Vector3(shadowX, 0f, 0f);
            Frame.Run();
            return Blobs.Length > 0;
        }
    }

    [Theory]
    [InlineData(25f, 0f, 0f)]
    [InlineData(-10f, 35f, 0f)]
    [InlineData(-10f, 35f, 30f)]
    [InlineData(0f, 0f, 30f)]
    public void A_blob_lies_on_a_slope_however_its_object_stands_or_jumps(float pitch, float roll, float lean)
    {
        var ground = Block(GameLayers.Walkable, -5f, 5f, top: 3f).Transform;
        var shadow = Shadow(new Vector3(0f, 4f, 0f));
        shadow.Transform.EulerAngles = new Vector3(lean, 50f, 0f);
        Frame.Run();
        // A ship rolls, a lift tilts.
        ground.EulerAngles = new Vector3(pitch, 0f, roll);
        Frame.Run();
        foreach (var corner in Blobs)
            Assert.Equal(1f + shadow.Offset, Physics.FreeDistance(corner + Vector3.UnitY, -Vector3.UnitY, 9f), 1e-3f);
    }

    [Fact]
    public void Footprints_overwrite_the_oldest_and_start_anew_when_their_mesh_is_gone()
    {
        var print = DataAsset.Create<Footprint>();
        print.Material = RoleMaterial("Game/Footprint");
        print.Material.Name = "mud";
        for (var i = 0; i <= 64; i++)
            FootprintManager.Instance.AddFootprint(new Vector3(0f, 0f, i), Vector3.UnitZ, Vector3.UnitX, print);
        var vertices = VerticesOf("Footprint: mud");
        Assert.Equal((256, new Vector3(-0.075f, 0.02f, 64.25f), 1.25f), (vertices.Length, vertices[0], vertices[4].Z));

        EngineObject.DestroyNow(GameObject.Find("Footprint: mud"));
        FootprintManager.Instance.AddFootprint(Vector3.Zero, Vector3.UnitZ, Vector3.UnitX, print);
        Assert.Equal(4, VerticesOf("Footprint: mud").Length);
    }

    [Fact]
    public void An_actor_destroyed_in_the_middle_of_its_effects_leaves_nothing_behind()
    {
        var actor = SkinnedActor("hero", "Body", "Hips");
        actor.GameObject.AddComponent<SimpleShadow>().ShadowMaterial = blob;
        var ghosts = CharacterGhost.Bind(actor.GameObject);
        ghosts.Material = RoleMaterial("Game/Ghost");
        ghosts.ShowGhost(0, 9, 9, 0.1f);
        actor.SetIsGray(true);
        actor.PlayDissolveEffect(Texture2D.White);
        actor.PlayBlinkEffect(Color.White);
        actor.PlayFadeEffect(false, 1f, static () => Log.Error("The fade of a destroyed actor has called back."));
        RunSeconds(0.05f);
        var ghost = GameObject.Find("ghost0")!.GetComponent<MeshRenderer>()!;
        EngineObject[] owned = [ghost, ghost.SharedMaterial!, ghost.GetComponent<MeshFilter>()!.SharedMesh!, actor.First().Shown()];
        Assert.NotEmpty(Blobs);

        EngineObject.Destroy(actor.GameObject);
        RunSeconds(1.5f);
        MaterialMgr.Instance.Update();
        Frame.Run();
        Assert.All(owned, static leftover => Assert.True(leftover.IsDestroyed, leftover.ToString()));
        Assert.Empty(Blobs);
    }

    private static Vector3[] VerticesOf(string batch) => GameObject.Find(batch)!.GetComponent<MeshFilter>()!.SharedMesh!.Vertices;

    private SimpleShadow Shadow(Vector3 position)
    {
        var shadow = new GameObject("actor").AddComponent<SimpleShadow>();
        shadow.Transform.Position = position;
        shadow.ShadowMaterial = blob;
        return shadow;
    }
}
