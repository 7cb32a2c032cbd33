using System.Numerics;

namespace Runtime.Tests.Actors;

public sealed class FlexboneTests : RuntimeTest
{
    private readonly Flexbone spring;
    private readonly Transform root;
    private readonly Transform tip;

    /// <summary>A chain of two half-metre bones that hangs down from a height of 3 metres.</summary>
    public FlexboneTests()
    {
        spring = new GameObject("Model").AddComponent<Flexbone>();
        var skeleton = Bone(spring.Transform, "Bip001", Vector3.Zero);
        Bone(Bone(Bone(skeleton, "Bip001 Pelvis", Vector3.Zero), "Bip001 Spine", Vector3.Zero), "Bip001 L Thigh", Vector3.Zero);
        root = Bone(skeleton, "Bone071", new(0, 3, 0));
        tip = Bone(Bone(root, "Middle", new(0, -0.5f, 0)), "Tip", new(0, -0.5f, 0));
    }

    private static Transform Bone(Transform parent, string name, Vector3 position)
    {
        var bone = new GameObject(name).Transform;
        bone.SetParent(parent);
        bone.LocalPosition = position;
        return bone;
    }

    private void Init(float wind = 0f) => spring.InitFlexbone(RoleType.Woman, 60f, 0.2f, 0.1f, 0f, 0f, 0.05f, 0f, 0f, 0f, wind, 0f, 0f);

    [Fact]
    public void A_chain_trails_the_model_keeps_its_length_and_settles()
    {
        Init();
        for (var frame = 0; frame < 5; frame++)
        {
            spring.Transform.Position += new Vector3(0.1f, 0, 0);
            Frame.Run();
        }
        Assert.True(tip.Position.X < root.Position.X - 0.1f);
        Assert.Equal(0.5f, Vector3.Distance(tip.Position, tip.Parent!.Position), 0.001f);
        Assert.True(Vector3.Dot(-root.Up, (tip.Parent.Position - root.Position).Normalized()) > 0.9999f);
        RunSeconds(2f);
        Assert.True(Vector3.Distance(new(0.5f, 2f, 0f), tip.Position) < 0.01f);
        Assert.Equal(0, Allocated(() => spring.UpdateFlexbones(0.02f)));
    }

    [Theory]
    [InlineData(0f, -1.25f, 0.02f)]
    [InlineData(0.72f, -1.15f, 0.12f)]
    [InlineData(300f, 0f, 0.02f)]
    [InlineData(2.4f, 0f, 0.4f)]
    public void A_chain_hangs_on_after_a_jump_or_a_long_frame(float x, float y, float seconds)
    {
        Init();
        for (var frame = 0; frame < 5; frame++)
        {
            spring.Transform.Position += new Vector3(0.12f, 0f, 0f);
            Frame.Run();
        }
        Time.Clock = new FixedStepClock(seconds);
        spring.Transform.Position += new Vector3(x, y, 0f);
        Frame.Run();
        Time.Clock = new FixedStepClock(0.02);
        for (var frame = 0; frame < 10; frame++)
        {
            Assert.True(root.Position.Y - tip.Position.Y > 0.7f, $"{tip.Position - root.Position} after {frame} frames");
            Frame.Run();
        }
    }

    /// <summary>Actors walk in real time.</summary>
    [Theory]
    [InlineData(0f)]
    [InlineData(0.1f)]
    [InlineData(3f)]
    public void A_chain_trails_a_walker_evenly_whatever_the_speed_of_the_game(float timeScale)
    {
        Init();
        Walk();
        var trail = root.Position.X - tip.Position.X;
        Assert.True(trail > 0.1f);
        foreach (var scale in new[] { timeScale, 1f })
        {
            Time.Scale = scale;
            Walk(() => Assert.Equal(trail, root.Position.X - tip.Position.X, 0.05f));
        }

        void Walk(Action? check = null)
        {
            for (var frame = 0; frame < 100; frame++)
            {
                spring.Transform.Position += new Vector3(0.05f, 0f, 0f);
                Frame.Run();
                check?.Invoke();
            }
        }
    }

    [Fact]
    public void A_chain_hangs_when_its_model_grows_out_of_nothing()
    {
        Init();
        spring.Transform.LocalScale = Vector3.Zero;
        RunSeconds(0.3f);
        spring.Transform.LocalScale = Vector3.One;
        Frame.Run();
        Assert.True(Vector3.Distance(new(0f, 2f, 0f), tip.Position) < 0.05f, tip.Position.ToString());
    }

    [Fact]
    public void A_second_setup_neither_doubles_colliders_nor_keeps_the_swung_pose()
    {
        Init(wind: 0.02f);
        RunSeconds(1f);
        Assert.True(tip.Position.X > 0.1f);
        Init();
        spring.SetWeight(0f);
        Assert.True(tip.Position.IsNear(new Vector3(0, 2, 0)));
        Assert.Equal(0.15f, Assert.Single(spring.Colliders)!.m_Radius);
    }

    [Fact]
    public void A_collider_pushes_the_chain_aside_and_a_destroyed_bone_ends_it()
    {
        Init();
        var ball = Bone(spring.Transform, "Ball", new(0.1f, 2f, 0f)).GameObject.AddComponent<FlexboneCollider>();
        ball.m_Radius = 0.3f;
        spring.Colliders.Add(ball);
        RunSeconds(1f);
        Assert.True(Vector3.Distance(tip.Position, ball.Transform.Position) > 0.3f);
        EngineObject.Destroy(tip.GameObject);
        RunSeconds(0.1f);
    }

    [Fact]
    public void A_virtual_end_turns_the_last_bone_and_a_frozen_axis_keeps_the_chain_in_its_plane()
    {
        (spring.m_EndLength, spring.m_FreezeAxis) = (0.3f, Flexbone.FreezeAxis.Z);
        Init(wind: 0.02f);
        spring.Force += new Vector3(0f, 0f, 0.02f);
        RunSeconds(1f);
        Assert.True(tip.Position.X > 0.1f && !tip.LocalRotation.IsNear(Quaternion.Identity));
        Assert.Equal(0f, tip.Position.Z, 0.001f);
    }

    [Fact]
    public void A_distant_chain_rests_and_does_not_whip_when_it_comes_back()
    {
        (spring.m_DistantDisable, spring.m_ReferenceObject) = (true, new GameObject("viewer").Transform);
        Init();
        foreach (var x in new[] { 50f, 60f, 5f })
        {
            spring.Transform.Position = new Vector3(x, 0f, 0f);
            RunSeconds(0.04f);
            Assert.Equal(x, tip.Position.X, 0.001f);
        }
    }

    [Theory]
    [InlineData(FlexboneCollider.Bound.Outside, 0.5f, 0.1f, 0.5f, 0.6f)]
    [InlineData(FlexboneCollider.Bound.Outside, 1.2f, 0f, 1.6f, 0f)]
    [InlineData(FlexboneCollider.Bound.Outside, 0f, 2f, 0f, 2f)]
    [InlineData(FlexboneCollider.Bound.Inside, -0.5f, 2f, -0.5f, 0.6f)]
    [InlineData(FlexboneCollider.Bound.Inside, -3f, 0f, -1.6f, 0f)]
    public void A_capsule_projects_particles_onto_its_surface(FlexboneCollider.Bound bound, float x, float y, float expectedX, float expectedY)
    {
        var capsule = new GameObject().AddComponent<FlexboneCollider>();
        (capsule.m_Height, capsule.m_Bound) = (3f, bound);
        var position = new Vector3(x, y, 0f);
        capsule.Collide(ref position, 0.1f);
        Assert.True(position.IsNear(new Vector3(expectedX, expectedY, 0f)), position.ToString());
    }
}
