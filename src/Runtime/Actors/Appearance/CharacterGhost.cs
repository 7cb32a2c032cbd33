/// <summary>
/// Leaves fading after-images of a skinned mesh. Each ghost type bakes its poses during its first show and reuses them in later ones, until
/// the model wears another mesh. It runs on real time.
/// </summary>
[ScriptType]
public sealed partial class CharacterGhost : Behaviour
{
    private readonly Dictionary<int, List<GhostInfo>> ghostListDict = [];

    [Saved] private SkinnedMeshRenderer? skinnedMeshRenderer;
    [Saved] private int maxGhostTypeNum = 2;

    /// <summary>The alpha that a ghost loses in a second.</summary>
    [Saved] private float speedFactor = 2.5f;

    /// <summary>The ghosts of the running show; null between shows.</summary>
    private List<GhostInfo>? curGhostList;
    private int curGhostIdx;
    private int curMaxGhostNum;
    private float ghostInterval;
    private float ghostLastCreateTime;
    private float hideGhostTime;

    /// <summary>The material that new ghosts get an instance of; it needs the property "_Alpha".</summary>
    [Saved("material"), ScriptMember]
    public Material? Material { get; set; }

    /// <summary>The parent of new ghosts; null leaves them at the root of the scene.</summary>
    [Saved("root"), ScriptMember]
    public Transform? Root { get; set; }

    [ScriptMember]
    public static CharacterGhost Bind(GameObject go) => go.GetOrAddComponent<CharacterGhost>();

    [ScriptMember]
    public void SetMaxGhostTypeNum(int num) => maxGhostTypeNum = num;

    [ScriptMember]
    public void SetSpeedFactor(float factor) => speedFactor = factor;

    /// <summary>Changes the source of the poses, which destroys all ghosts.</summary>
    [ScriptMember]
    public void SetSkinnedMeshRenderer(SkinnedMeshRenderer? renderer)
    {
        skinnedMeshRenderer = renderer;
        DestroyGhosts();
    }

    /// <summary>Starts a show in place of the running one. It ends when the last ghost would be due.</summary>
    /// <param name="maxConcurrentGhostNum">Ignored; scripts still pass it.</param>
    [ScriptMember]
    public void ShowGhost(int type, int maxGhostNum, int maxConcurrentGhostNum, float timeInterval)
    {
        if (type > maxGhostTypeNum)
        {
            Log.Error($"error ghost type, max:{maxGhostTypeNum} type:{type}", this);
            return;
        }

        HideGhosts();
        if (!ghostListDict.TryGetValue(type, out curGhostList))
            ghostListDict[type] = curGhostList = [];
        curGhostIdx = 0;
        curMaxGhostNum = maxGhostNum;
        ghostInterval = timeInterval;
        ghostLastCreateTime = float.NegativeInfinity;
        hideGhostTime = Time.RealNow + (maxGhostNum - 1) * timeInterval;
    }

    /// <summary>Ends the running show after at most this many seconds.</summary>
    [ScriptMember]
    public void Stop(float time) => hideGhostTime = Math.Min(hideGhostTime, Time.RealNow + time);

    protected override void OnStart() => skinnedMeshRenderer = skinnedMeshRenderer.OrNull() ?? GetComponentInChildren<SkinnedMeshRenderer>();

    protected override void OnLateFrame()
    {
        if (curGhostList is not { } ghosts)
            return;
        var now = Time.RealNow;
        if (now >= hideGhostTime)
        {
            HideGhosts();
            return;
        }

        if (curGhostIdx < curMaxGhostNum && now - ghostLastCreateTime >= ghostInterval)
            ShowNextGhost(ghosts, now);
        for (var i = 0; i < curGhostIdx; i++)
            ghosts[i].SetAlpha(Maths.Clamp01(1f - (now - ghosts[i].ShowTime) * speedFactor));
    }

    // Without updates the ghosts would stand in the world for good.
    protected override void OnDisable() => HideGhosts();

    // The next use may wear something else.
    protected override void OnFreed() => DestroyGhosts();

    private void ShowNextGhost(List<GhostInfo> ghosts, float now)
    {
        if (skinnedMeshRenderer == null || Material == null)
        {
            // A restart takes the material away in the middle of a show.
            if (Material is not { IsDestroyed: true })
                Log.Error($"The ghosts of '{Name}' need a skinned mesh renderer and a material.", this);
            HideGhosts();
            return;
        }

        if (curGhostIdx == ghosts.Count)
            ghosts.Add(new GhostInfo());
        var ghost = ghosts[curGhostIdx];
        if (!ghost.Shows(skinnedMeshRenderer))
            ghost.Create($"ghost{curGhostIdx}", skinnedMeshRenderer, Material, Root);
        ghost.Show(skinnedMeshRenderer.Transform, now);
        ghostLastCreateTime = now;
        curGhostIdx++;
    }

    private void HideGhosts()
    {
        curGhostList?.ForEach(static ghost => ghost.Hide());
        curGhostList = null;
    }

    private void DestroyGhosts()
    {
        foreach (var ghosts in ghostListDict.Values)
            ghosts.ForEach(static ghost => ghost.Release());
        ghostListDict.Clear();
        curGhostList = null;
    }
}
