using System.Numerics;
using static Runtime.Tests.Actors.ActorModels;

namespace Runtime.Tests.Actors;

public sealed class AttachmentTests : ActorWorldTest
{
    [Theory]
    [InlineData(false, false, "Seat", 1.25f, 3)]
    [InlineData(false, true, "Seat", 1.25f, 0)]
    [InlineData(true, false, "Seat", 2f, 0)]
    [InlineData(false, false, "Saddle", -0.75f, 3)]
    public void A_rider_follows_the_seat_and_only_the_driver_animates_the_mount(bool isFight, bool isPartner, string seat, float height, int status)
    {
        var weapon = new GameObject("weapon").AddComponent<AttachObject>();
        var (rider, mount) = (Rider(), Mount());
        weapon.SetAttached(rider.Transform);
        rider.GetComponent<Animator>()!.SetInteger("status", 3);
        if (isFight)
            rider.AddFightMount(mount, isPartner, seat);
        else
            rider.AddMount(mount, isPartner, seat);
        mount.Transform.Position = new Vector3(5f, 0f, 0f);
        Frame.Run();
        AssertAt(new Vector3(5f, height, 0f), rider);
        AssertAt(new Vector3(5f, height, 0f), weapon);
        Assert.Equal(status, mount.GetComponent<Animator>()!.GetInteger("status"));
    }

    [Fact]
    public void A_jump_step_pauses_the_seat_for_one_frame_and_a_destroyed_mount_can_be_left()
    {
        var (rider, mount) = (Rider(), Mount());
        var animator = rider.GetComponent<Animator>()!;
        rider.AddMount(mount, false, "Seat");
        animator.SetLayerWeight(2, 1f);
        animator.SetLayerWeight(3, 1f);
        rider.JumpUp(2);
        Frame.Run();
        AssertAt(new Vector3(0f, 0.125f, 0f), rider);
        Frame.Run();
        AssertAt(new Vector3(0f, 1.25f, 0f), rider);
        Assert.True(animator.GetBool("mount"));

        EngineObject.DestroyNow(mount);
        Frame.Run();
        rider.RemoveMount();
        AssertAt(Vector3.Zero, rider);
        Assert.Equal((false, true, 0f, 0f), (animator.GetBool("mount"), animator.GetBool("MountDown"), animator.GetLayerWeight(2), animator.GetLayerWeight(3)));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_rider_sits_again_when_he_is_shown_again(bool keepsState)
    {
        var (rider, mount) = (Rider(), Mount());
        var (animator, cull) = (rider.GetComponent<Animator>()!, rider.GameObject.AddComponent<AnimatorCull>());
        animator.KeepStateOnDisable = keepsState;
        rider.AddMount(mount, false, "Seat");
        Assert.True(animator.GetBool("mount"));
        rider.GameObject.SetActive(false);
        rider.GameObject.SetActive(true);
        Assert.True(animator.GetBool("mount"));
        cull.SetIsCulled(true);
        cull.SetIsCulled(false);
        Assert.True(animator.GetBool("mount"));
        animator.SetLayerWeight(2, 1f);
        cull.SetIsCulled(true);
        rider.RemoveMount();
        cull.SetIsCulled(false);
        Assert.Equal((false, 0f), (animator.GetBool("mount"), animator.GetLayerWeight(2)));
    }

    [Fact]
    public void Who_was_put_on_his_mount_before_he_was_first_shown_sits()
    {
        var (stage, mount) = (new GameObject("stage"), Mount());
        stage.SetActive(false);
        var rider = Rider(stage.Transform);
        rider.AddMount(mount, false, "Seat");
        stage.SetActive(true);
        Assert.True(rider.GetComponent<Animator>()!.GetBool("mount"));
    }

    [Fact]
    public void Nobody_rides_into_the_next_use_of_a_mount_or_his_own()
    {
        var (rider, mount) = (Rider(), Mount());
        rider.AddMount(mount, false, "Seat");
        Frame.Run();
        mount.Free();
        mount.Transform.Position = new Vector3(5f, 0f, 0f);
        Frame.Run();
        AssertAt(new Vector3(0f, 1.25f, 0f), rider);
        Assert.True(rider.HasMount());
        rider.RemoveMount();
        AssertAt(Vector3.Zero, rider);

        rider.AddMount(mount, false, "Seat");
        Frame.Run();
        rider.JumpUp(3);
        rider.GameObject.Free();
        AssertAt(Vector3.Zero, rider);
        rider.Transform.Position = Vector3.UnitX;
        Frame.Run();
        AssertAt(Vector3.UnitX, rider);
        Assert.False(rider.HasMount());
    }

    [Fact]
    public void What_is_tied_to_a_part_of_the_same_model_stays_so_in_its_next_use()
    {
        var (model, rider, mount) = (new GameObject("patrol").Transform, Rider(), Mount());
        rider.Transform.Parent = mount.Transform.Parent = model;
        var (sword, lantern) = (Child(model, "sword").GameObject.AddComponent<AttachObject>(), Child(model, "lantern").GameObject.AddComponent<AttachTransform>());
        rider.AddMount(mount, false, "Seat");
        sword.SetAttached(mount.Transform.Find("Seat"));
        lantern.target = mount.Transform.Find("Seat");
        for (var use = 1; use <= 3; use++)
        {
            mount.Transform.Position = new Vector3(use, 0f, 0f);
            Frame.Run();
            AssertAt(new Vector3(use, 1.25f, 0f), rider);
            AssertAt(new Vector3(use, 2f, 0f), sword);
            AssertAt(new Vector3(use, 2f, 0f), lantern);
            model.GameObject.Free();
        }
        foreach (var getsOff in new[] { false, true })
        {
            rider.AddMount(mount, false, "Seat");
            Assert.Equal((true, getsOff), (rider.GetComponent<Animator>()!.GetBool("mount"), rider.GetComponent<Animator>()!.GetBool("MountDown")));
        }

        // A mount from a pool, which is only attached, is used for something else next.
        mount.IsSpawned = true;
        model.GameObject.Free();
        mount.Free();
        mount.Transform.Position = Vector3.Zero;
        Frame.Run();
        AssertAt(new Vector3(3f, 2f, 0f), sword);
        Assert.Equal((false, null), (rider.HasMount(), lantern.target));
    }

    [Fact]
    public void An_object_follows_a_turned_and_scaled_bone_with_the_offsets_of_a_profession()
    {
        var bone = new GameObject("hand").Transform;
        (bone.Position, bone.Rotation, bone.LocalScale) = (Vector3.UnitY, Rotations.Euler(0f, 90f, 0f), new Vector3(2f));
        var weapon = new GameObject("weapon").AddComponent<AttachObject>();
        weapon.physiqueConfig = [new() { Prof = 4, Position = Vector3.UnitZ, Rotation = new Vector3(30f, 0f, 0f) }];
        weapon.SetTransform(4);
        weapon.SetTransform(5);
        weapon.SetAttached(bone);
        Frame.Run();
        AssertAt(new Vector3(2f, 1f, 0f), weapon);
        Assert.True(Rotations.Angle(weapon.Transform.Rotation, Rotations.Euler(30f, 90f, 0f)) < 0.1f);
    }

    [Fact]
    public void A_locked_object_keeps_its_heading_under_a_turned_parent()
    {
        var parent = new GameObject("parent").Transform;
        var locked = Child(parent, "ring").GameObject.AddComponent<LockRotation>();
        locked.SetParentTransform(parent);
        locked.SetOffY(40f);
        parent.Rotation = Rotations.Euler(20f, 170f, 0f);
        Frame.Run();
        Assert.True(Rotations.Angle(locked.Transform.Rotation, Rotations.Euler(0f, 40f, 0f)) < 0.1f);
    }

    [Fact]
    public void A_trail_is_cleared_by_a_jump_but_not_by_a_step()
    {
        var trail = new GameObject("sword").AddComponent<TrailRenderer>();
        var controller = trail.GameObject.AddComponent<TrailRendererController>();
        foreach (var (x, isKept) in new[] { (1f, true), (4.5f, true), (9f, false) })
        {
            trail.Transform.Position = new Vector3(x, 0f, 0f);
            Frame.Run();
            controller.RefreshTrailRender();
            Assert.Equal(isKept, trail.PositionCount > 0);
        }
    }

    private static ActorAttachment Rider(Transform? parent = null)
    {
        var model = Animated("rider");
        model.Transform.Parent = parent;
        var rider = model.AddComponent<ActorAttachment>();
        rider.attachPoints = new Transform[9];
        rider.attachPoints[8] = Child(rider.Transform, "Hips", new Vector3(0f, 0.75f, 0f));
        return rider;
    }

    private static GameObject Mount()
    {
        var mount = Animated("mount");
        Child(mount.Transform, "Seat", new Vector3(0f, 2f, 0f));
        return mount;
    }

    private static GameObject Animated(string name)
    {
        var controller = DataAsset.Create<AnimatorController>();
        controller.Parameters =
        [
            new() { Name = "status", Type = AnimatorParameterType.Int },
            new() { Name = "speed" },
            new() { Name = "mount", Type = AnimatorParameterType.Bool },
            new() { Name = "MountDown", Type = AnimatorParameterType.Trigger },
        ];
        controller.Layers = [.. Enumerable.Range(0, 4).Select(static index => new AnimatorLayer { Name = $"{index}", States = [new() { Name = "idle" }] })];
        var model = new GameObject(name);
        model.AddComponent<Animator>().Controller = controller;
        return model;
    }
}
