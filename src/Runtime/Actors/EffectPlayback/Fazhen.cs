using System.Numerics;

/// <summary>A magic circle whose size is given in metres and whose animation is stretched to a duration.</summary>
[ScriptType]
public sealed class Fazhen : Behaviour
{
    /// <summary>The effect's size at scale 1.</summary>
    public Vector2 originalSize;

    /// <summary>If this is null, the legacy animations below the object play.</summary>
    public Animator? animator;

    private float originalSpeed = 1f;
    private float originalTime;

    /// <summary>Negative until it has been set or taken from the first animation state.</summary>
    private float initSpeed = -1f;

    [ScriptMember]
    public void SetSize(float size_x, float size_y)
    {
        if ((size_x == 0f && size_y == 0f) || originalSize.X == 0f || originalSize.Y == 0f)
            return;
        var depth = size_y / originalSize.Y;
        Transform.LocalScale = new Vector3(size_x / originalSize.X, depth, depth);
    }

    [ScriptMember, Finite] public void SetRotateY(float angle) => Transform.EulerAngles = Transform.EulerAngles with { Y = angle };

    [ScriptMember] public void SetInitSpeed(float speed) => initSpeed = speed;

    /// <param name="elapse_time">The seconds that have already passed; legacy animations ignore it.</param>
    /// <param name="total_time">The seconds that the whole animation takes.</param>
    [ScriptMember]
    public void Play(float elapse_time, float total_time)
    {
        if (animator == null)
        {
            if (total_time != 0f)
                PlayLegacyAnimations(total_time);
        }
        else if (total_time > float.Epsilon)
        {
            animator.Speed = originalSpeed * originalTime / total_time;
            animator.Play(animator.GetCurrentStateInfo(0).ShortNameHash, 0, MathF.Max(elapse_time, 0f) / total_time);
        }
    }

    protected override void OnCreate()
    {
        if (animator == null)
            return;
        var state = animator.GetCurrentStateInfo(0);
        originalSpeed = state.Speed;
        originalTime = state.Length;
    }

    private void PlayLegacyAnimations(float totalTime)
    {
        foreach (var animation in GetComponentsInChildren<Animation>())
        {
            foreach (var state in animation.States)
            {
                if (initSpeed < 0f)
                    initSpeed = state.Speed;
                state.Speed = state.Length / totalTime * initSpeed;
            }
            animation.Play();
        }
    }
}
