using System.Numerics;

namespace Runtime.Tests.Actors;

public sealed class ConstraintTests : RuntimeTest
{
    private readonly Transform target;
    private readonly GameObject follower;

    public ConstraintTests() => (target, follower) = (new GameObject("target").Transform, new GameObject("follower"));

    [Fact]
    public void A_follower_keeps_its_offset_in_the_targets_axes_whatever_the_targets_scale()
    {
        var constraint = follower.AddComponent<FollowConstraint>();
        (constraint.target, constraint.offset, constraint.rotation) = (target, new Vector3(0f, 0f, 2f), new Vector3(90f, 0f, 0f));
        (target.Position, target.EulerAngles, target.LocalScale) = (Vector3.UnitY, new Vector3(0f, 90f, 0f), new Vector3(3f));
        Frame.Run();
        Assert.True(Vector3.Distance(new Vector3(2f, 1f, 0f), follower.Transform.Position) < 0.001f);
        Assert.True(Vector3.Distance(Vector3.UnitX, follower.Transform.Up) < 0.001f);
    }

    [Fact]
    public void A_follower_from_a_pool_keeps_only_the_target_of_its_prefab()
    {
        var hook = new GameObject("hook");
        hook.Transform.SetParent(follower.Transform, false);
        follower.AddComponent<FollowConstraint>().target = target;
        hook.AddComponent<FollowConstraint>().target = follower.Transform;
        follower.SetActive(false);
        var pooled = EngineObject.Instantiate(follower);
        var (own, inner) = (pooled.GetComponent<FollowConstraint>()!, pooled.Transform.GetChild(0).GetComponent<FollowConstraint>()!);
        var added = pooled.AddComponent<AttachTransform>();
        own.target = inner.target = added.target = hook.Transform;
        pooled.SetActive(true);
        pooled.Free();
        Assert.Equal([target, pooled.Transform, null], [own.target, inner.target, added.target]);
    }

    [Fact]
    public void A_watcher_faces_its_target_and_outlasts_it()
    {
        follower.AddComponent<LookTarget>().target = target;
        Frame.Run();
        target.Position = -Vector3.UnitX;
        Frame.Run();
        EngineObject.DestroyNow(target.GameObject);
        Frame.Run();
        Assert.True(Vector3.Distance(-Vector3.UnitX, follower.Transform.Forward) < 0.001f);
    }

    [Fact]
    public void A_spin_goes_about_the_objects_own_axes()
    {
        follower.Transform.EulerAngles = new Vector3(90f, 0f, 0f);
        follower.AddComponent<SelfRotate>().y = 90f;
        RunSeconds(1f);
        Assert.True(Vector3.Distance(Vector3.UnitX, follower.Transform.Forward) < 0.05f);
    }
}
