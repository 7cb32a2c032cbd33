namespace QZPostProcessing;

/// <summary>Hands out the ids of a frame's temporary targets, the same ones in every frame.</summary>
public sealed class QZTargetPool
{
    public const int NoTarget = -1;

    private readonly List<int> m_Pool = [];
    private int m_Current;

    /// <summary>Records the release of a target, unless it is <see cref="NoTarget"/>.</summary>
    public static void Release(CommandBuffer cmd, int id)
    {
        if (id != NoTarget)
            cmd.ReleaseTarget(id);
    }

    public int Get() => Get(m_Current++);

    public int Get(int index)
    {
        while (m_Pool.Count <= index)
            m_Pool.Add(Shader.Id("_TargetPool" + m_Pool.Count));
        return m_Pool[index];
    }

    /// <summary>Records the acquisition of a screen-size target under the next id, and returns that.</summary>
    public int AcquireScreenTarget(QZPostProcessRenderContext context)
    {
        var id = Get();
        context.GetScreenSpaceTemporaryRT(context.command, id, context.sourceFormat);
        return id;
    }

    public void Reset() => m_Current = 0;
}
