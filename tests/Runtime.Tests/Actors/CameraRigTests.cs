using System.Numerics;

namespace Runtime.Tests.Actors;

public sealed class CameraRigTests : RuntimeTest
{
    private readonly GameObject rigObject;
    private readonly Transform target;
    private readonly Camera camera;

    public CameraRigTests()
    {
        rigObject = new GameObject("Rig");
        target = new GameObject("Target").Transform;
        camera = new GameObject("Camera") { Tag = Camera.MainTag }.AddComponent<Camera>();
        camera.Transform.SetParent(rigObject.Transform);
    }

    private T Start<T>(float pitch, float yaw) where T : OrbitCamera
    {
        var rig = rigObject.AddComponent<T>();
        (rig.OriginAngle, rig.Distance, rig.Target) = (new(pitch, yaw), 10f, target);
        Frame.Run();
        return rig;
    }

    [Theory]
    [InlineData(typeof(CameraFollow), "WaterSurface", 7.5f)]
    [InlineData(typeof(CameraFollow2), "WaterSurface", 5f)]
    [InlineData(typeof(CameraFollow2), "Walkable", 6.5f)]
    public void The_camera_trails_its_target_above_the_ground(Type kind, string layer, float height)
    {
        var slab = new GameObject("Slab") { Layer = Layers.IndexOf(layer) }.AddComponent<BoxCollider>();
        slab.Transform.LocalScale = new Vector3(100, 12, 100);
        OrbitCamera rig = kind == typeof(CameraFollow) ? Start<CameraFollow>(30f, 90f) : Start<CameraFollow2>(30f, 90f);
        rig.AudioListener = new GameObject("Ears").AddComponent<AudioListener>();
        target.Position = new Vector3(0, 0, 3);
        Frame.Run();
        Assert.Equal(target.Position, rig.AudioListener.Transform.Position);
        Assert.True(Vector3.Distance(new(-8.66f, height, 3f), camera.Transform.Position) < 0.01f, camera.Transform.Position.ToString());
        Assert.True(Vector3.Dot(rig.Transform.Forward, (target.Position - rig.Transform.Position).Normalized()) > 0.9999f);
        EngineObject.Destroy(rigObject);
        RunSeconds(0.05f);
        Assert.Null(GameObject.Find("CamerafocalPoint"));
    }

    [Theory]
    [InlineData("Camera")]
    [InlineData("Rig")]
    [InlineData("Target")]
    [InlineData("Ears")]
    public void Sounds_are_heard_from_the_target_as_the_camera_sees_them_and_only_the_listener_moves(string owner)
    {
        var rig = Start<CameraFollow>(30f, 180f);
        target.Position = new Vector3(0, 0, 3);
        Frame.Run();
        var before = (camera.Transform.Position, target.Position, target.Rotation);
        var listener = (GameObject.Find(owner).OrNull() ?? new GameObject(owner)).AddComponent<AudioListener>();
        rig.AudioListener = listener;
        RunFrames(2);
        Assert.Equal(before, (camera.Transform.Position, target.Position, target.Rotation));
        Assert.Equal(target.Position, (listener.Ears.OrNull() ?? listener.Transform).Position);
        Assert.Equal(camera.Transform, listener.View);
        rig.Enabled = false;
        Assert.Equal((null, camera.Transform), (listener.Ears, listener.View));
        rig.AudioListener = null;
        Assert.Equal((null, null), (listener.Ears, listener.View));
    }

    [Theory]
    [InlineData(typeof(CameraFollow))]
    [InlineData(typeof(CameraFollow2))]
    public void A_kept_rig_goes_on_in_the_next_scene_and_after_being_switched_off(Type kind)
    {
        Scenes.Register(new EmptyScene { Name = "Next" });
        rigObject.KeepAcrossScenes();
        OrbitCamera rig = kind == typeof(CameraFollow) ? Start<CameraFollow>(30f, 90f) : Start<CameraFollow2>(30f, 90f);
        Scenes.Load("Next");
        Frame.Run();
        for (var round = 0; round < 2; round++)
        {
            rig.Target = new GameObject("Next target").Transform;
            rig.Target.Position = new Vector3(50f, 0f, 0f);
            RunFrames(2);
            Assert.True(Vector3.Distance(new(41.34f, 5f, 0f), camera.Transform.Position) < 0.01f, camera.Transform.Position.ToString());
            rig.Enabled = false;
            AssertNear(kind == typeof(CameraFollow) ? new Vector3(0f, 0f, -3f) : Vector3.Zero, camera.Transform.LocalPosition);
            rig.Enabled = true;
        }
    }

    [Theory]
    [InlineData(0f, 20f)]
    [InlineData(10f, 90f)]
    public void A_rig_at_its_focal_point_or_above_it_keeps_its_heading(float distance, float pitch)
    {
        var rig = Start<CameraFollow>(pitch, 0f);
        (rig.MinDistance, rig.Distance, rig.MaxPitchAngle) = (0f, distance, 90f);
        rig.ChangeAngle(new(pitch, 40f));
        RunSeconds(3f);
        Assert.True(Rotations.Angle(Rotations.Euler(pitch, 40f, 0f), rig.Transform.Rotation) < 0.1f, rig.Transform.EulerAngles.ToString());
    }

    [Fact]
    public void A_camera_that_is_its_own_rig_stays_where_it_was_when_switched_off()
    {
        var rig = CameraFollow.Bind(camera.GameObject);
        rig.Target = target;
        Frame.Run();
        var position = camera.Transform.Position;
        rig.Enabled = false;
        Assert.Equal(position, camera.Transform.Position);
    }

    [Fact]
    public void A_rig_that_is_switched_during_a_shake_leaves_the_camera_in_its_place()
    {
        var rig = Start<CameraFollow>(30f, 90f);
        camera.GameObject.AddComponent<CameraShake>().Shake(3, 0.3f, 5f, 0f, 0f);
        for (var round = 0; round < 2; round++)
        {
            RunFrames(3);
            rig.Enabled = !rig.Enabled;
        }
        RunSeconds(1f);
        AssertNear(Vector3.Zero, camera.Transform.LocalPosition);
    }

    [Fact]
    public void At_the_lowest_pitch_a_swipe_zooms_before_it_tilts()
    {
        var (rig, calls) = (Start<CameraFollow>(15f, 0f), 0);
        rig.SetDistanceChangeCallback(() => calls++);
        rig.Swipe(0f, -100f);
        Assert.Equal((13f, 2), (rig.Distance, calls));
        rig.Swipe(20f, -30f);
        rig.SyncRotation();
        Frame.Run();
        Assert.True(Vector3.Distance(new(30f, 10f, 0f), rig.Transform.EulerAngles) < 0.01f, rig.Transform.EulerAngles.ToString());
    }

    [Fact]
    public void Auto_rotation_swings_behind_the_target_and_hesitates_before_changing_sides()
    {
        var rig = Start<CameraFollow>(30f, 40f);
        rig.AutoRotation = true;
        RunSeconds(3f);
        var settled = rig.Transform.Position.X;
        Assert.InRange(settled, -1f, 0f);
        target.EulerAngles = new Vector3(0, 30, 0);
        RunSeconds(1.4f);
        Assert.Equal(settled, rig.Transform.Position.X, 0.01f);
        RunSeconds(0.6f);
        Assert.True(rig.Transform.Position.X < settled - 1f);
    }

    [Theory]
    [InlineData(40f, false, true)]
    [InlineData(50f, false, false)]
    [InlineData(-5f, false, false)]
    [InlineData(-5f, true, true)]
    public void Objects_are_culled_by_distance_and_side(float z, bool onlyByDistance, bool isShown)
    {
        rigObject.AddComponent<CameraFollow>().StopCameraUpdate = true;
        Frame.Run();
        rigObject.Transform.SetPositionAndRotation(Vector3.Zero, Quaternion.Identity);
        rigObject.GetComponent<CameraFollow>()!.StopCameraUpdate = false;
        target.Position = new Vector3(0, 0, z);
        target.GameObject.AddComponent<CameraCullObj>().onlyCullDistance = onlyByDistance;
        Assert.False(target.GameObject.ActiveInHierarchy);
        RunSeconds(0.3f);
        Assert.Equal(isShown, target.GameObject.ActiveInHierarchy);
        target.GameObject.SetActive(false);
        target.Position = new Vector3(0, 0, 900);
        RunSeconds(0.3f);
        target.Position = new Vector3(0, 0, 5);
        RunSeconds(0.3f);
        Assert.False(target.GameObject.ActiveInHierarchy);
    }

    [Fact]
    public void Depth_is_rendered_while_any_request_is_open()
    {
        CameraDepthMgr.Instance.OpenCameraDepth();
        CameraDepthMgr.Instance.OpenCameraDepth();
        camera.GameObject.AddComponent<DepthCamera>();
        CameraDepthMgr.Instance.CloseCameraDepth();
        Assert.Equal(DepthTextureMode.Depth, camera.DepthTextureMode);
        CameraDepthMgr.Instance.CloseCameraDepth();
        Assert.Equal(DepthTextureMode.None, camera.DepthTextureMode);
    }

    [Fact]
    public void A_shake_decays_and_returns_the_camera_to_its_place()
    {
        var shake = camera.GameObject.AddComponent<CameraShake>();
        var heights = new List<float>();
        camera.GameObject.AddComponent<Watcher>().Seen = heights;
        // A script that pans the camera meanwhile moves it from where it rests.
        for (shake.Shake(2, distance: 0.1f, speed: 1f, delay: 0f, decay: 0.5f); shake.IsShaking; Frame.Run())
            camera.Transform.Position += Vector3.UnitX;
        Assert.Equal(0.1f, heights.Max(), 0.005f);
        Assert.Equal(0.05f, heights.Skip(20).Max(), 0.005f);
        Assert.Equal(0f, camera.Transform.LocalPosition.Y);
        shake.Shake();
        RunFrames(3);
        shake.Enabled = false;
        Assert.Equal(0f, camera.Transform.LocalPosition.Y);
    }

    [Fact]
    public void The_fog_returns_to_its_own_values_after_overlapping_areas()
    {
        var fog = camera.GameObject.AddComponent<VerticalFog>();
        var (outer, inner) = (new GameObject().AddComponent<AreaAtmosphere>(), new GameObject().AddComponent<AreaAtmosphere>());
        var walker = target.GameObject.AddComponent<SphereCollider>();
        (outer.VFogDensity, inner.VFogDensity) = (1f, 0f);
        Frame.Run();
        (Action<Collider> Cross, float Seconds, float Density)[] steps =
            [(outer.OnTriggerEnter, 0.25f, 0.76f), (inner.OnTriggerEnter, 0.6f, 0f), (inner.OnTriggerLeave, 0.6f, 1f), (outer.OnTriggerLeave, 0.6f, 0.5f)];
        foreach (var (cross, seconds, density) in steps)
        {
            cross(walker);
            RunSeconds(seconds);
            Assert.Equal(density, fog.Density, 0.02f);
        }
    }

    private sealed class EmptyScene : SceneAsset
    {
        public override IReadOnlyList<GameObject> Build() => [];
    }

    /// <summary>Notes how high its camera stands when it draws.</summary>
    private sealed class Watcher : Behaviour
    {
        public List<float> Seen = [];

        protected override void OnBeforeCull() => Seen.Add(Transform.LocalPosition.Y);
    }
}
