namespace SrpEngine.WebGL;

/// <summary>Compiles the shaders of a warm-up bundle ahead of their first use, in steps with pauses between them.</summary>
[ScriptType("SrpEngine.WebGL.ShaderWarmup", HasNew = true)]
public sealed class ShaderWarmup
{
    private const float StepSeconds = 0.5f;
    private const float ShortestPauseSeconds = 0.01f;

    private static readonly ShaderGroup[] GroupOrder =
        [ShaderGroup.Other, ShaderGroup.RolePhong, ShaderGroup.RolePbr, ShaderGroup.MapPhong, ShaderGroup.MapPbr, ShaderGroup.Effect];

    private static readonly PerGame<Work> work = new(static () => new Work());

    /// <summary>The materials whose shaders are still to be warmed, in order.</summary>
    internal static IEnumerable<Material> Waiting => work.Value.waitList;

    /// <summary>Queues one prepared material for each shader that the bundle's settings list.</summary>
    [ScriptMember]
    public static void Initialize(Bundle bundle)
    {
        work.Value.collection = bundle.Load<ShaderVariantCollection>("allvariants.shadervariants");
        var setting = bundle.Load<ShaderWarmupSetting>("shaderwarmup.asset");
        if (setting != null)
            Enqueue(bundle, setting);
        Report($"[ShaderWarmup] 等待Warmup的Shader数:{work.Value.waitList.Count}，变种数:{work.Value.totalVariantCount}");
    }

    [ScriptMember] public static void Clear() => work.Value = new Work();

    /// <summary>Begins after a delay and pauses for an interval after each step, both in seconds of real time.</summary>
    [ScriptMember]
    public static void StartWarmup(float delay, float interval)
    {
        if (work.Value.isWarmuping || work.Value.waitList.Count == 0)
            return;
        (work.Value.nextWarmupTime, work.Value.warmupTimeInterval, work.Value.isWarmuping) = (Time.RealNow + delay, interval, true);
    }

    [ScriptMember] public static void StopWarmup() => work.Value.isWarmuping = false;

    /// <summary>Warms what is left with hardly a pause, then calls back.</summary>
    [ScriptMember]
    public static void WamrupAll(Action? callback)
    {
        StopWarmup();
        StartWarmup(0f, ShortestPauseSeconds);
        work.Value.warmupAllCallback = callback;
        if (work.Value.waitList.Count == 0)
            Complete();
    }

    [ScriptMember] public static bool IsAllWamupComplete() => work.Value.waitList.Count == 0;

    /// <summary>The step of a frame: when it is due, it warms shaders for up to half a second, but at least one.</summary>
    [ScriptMember]
    public static void Update()
    {
        if (!work.Value.isWarmuping || work.Value.waitList.Count == 0 || Time.RealNow < work.Value.nextWarmupTime)
            return;
        var start = Time.RealNow;
        do
            InternalWarmup(work.Value.waitList.Dequeue());
        while (work.Value.waitList.Count > 0 && Time.RealNow - start < StepSeconds);
        work.Value.nextWarmupTime = Time.RealNow + work.Value.warmupTimeInterval;
        if (work.Value.waitList.Count == 0)
            Complete();
    }

    /// <summary>Compiles the listed variants of a material's shader now, unless that was done before.</summary>
    [ScriptMember]
    public static void InternalWarmup(Material? material)
    {
        if (work.Value.collection == null || material == null || material.Shader == null)
            Report($"[ShaderWarmup] InternalWarmup Fail,  {work.Value.collection == null} {material == null}");
        else if (work.Value.warmupedSet.Add(material.Shader.Name))
            work.Value.collection.Warm(material.Shader);
    }

    private static void Enqueue(Bundle bundle, ShaderWarmupSetting setting)
    {
        work.Value.totalVariantCount += setting.shaderVariants.Count;
        var keys = setting.shaderVariants
            .Select(static variant => "w_" + variant.shaderName.ToLowerInvariant().Replace('/', '_'))
            .Distinct()
            .OrderBy(key => Array.IndexOf(GroupOrder, setting.materialGroups.Find(item => item.name == key)?.group ?? ShaderGroup.Other));
        foreach (var key in keys)
        {
            if (bundle.Load<Material>(key + ".mat") is { } material)
                work.Value.waitList.Enqueue(material);
        }
    }

    private static void Complete()
    {
        var callback = work.Value.warmupAllCallback;
        work.Value.warmupAllCallback = null;
        if (callback is not null)
            Events.Try(callback);
    }

    // At error level, so that the lines pass the log filter of a released game.
    private static void Report(string message) => Log.Error($"【{Time.RealNow}】{message} ");

    private sealed class Work
    {
        public readonly Queue<Material> waitList = new();
        public readonly HashSet<string> warmupedSet = [];
        public ShaderVariantCollection? collection;
        public Action? warmupAllCallback;
        public bool isWarmuping;
        public int totalVariantCount;
        public float nextWarmupTime;
        public float warmupTimeInterval;
    }
}
