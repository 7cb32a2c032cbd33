namespace SrpEngine.WebGL;

/// <summary>Compiles the shaders of a warm-up bundle ahead of their first use, in steps with pauses between them.</summary>
[ScriptType("SrpEngine.WebGL.ShaderWarmup", HasNew = true)]
public sealed class ShaderWarmup
{
    private const float StepSeconds = 0.5f;
    private const float ShortestPauseSeconds = 0.01f;

    private static readonly ShaderGroup[] GroupOrder =
        [ShaderGroup.Other, ShaderGroup.RolePhong, ShaderGroup.RolePbr, ShaderGroup.MapPhong, ShaderGroup.MapPbr, ShaderGroup.Effect];

    private static readonly Queue<Material> waitList = new();
    private static readonly HashSet<string> warmupedSet = [];

    private static ShaderVariantCollection? collection;
    private static Action? warmupAllCallback;
    private static bool isWarmuping;
    private static int totalVariantCount;
    private static float nextWarmupTime;
    private static float warmupTimeInterval;

    /// <summary>The materials whose shaders are still to be warmed, in order.</summary>
    internal static IEnumerable<Material> Waiting => waitList;

    /// <summary>Queues one prepared material for each shader that the bundle's settings list.</summary>
    [ScriptMember]
    public static void Initialize(Bundle bundle)
    {
        collection = bundle.Load<ShaderVariantCollection>("allvariants.shadervariants");
        var setting = bundle.Load<ShaderWarmupSetting>("shaderwarmup.asset");
        if (setting != null)
            Enqueue(bundle, setting);
        Report($"[ShaderWarmup] 等待Warmup的Shader数:{waitList.Count}，变种数:{totalVariantCount}");
    }

    [ScriptMember]
    public static void Clear()
    {
        waitList.Clear();
        warmupedSet.Clear();
        (collection, warmupAllCallback) = (null, null);
        (isWarmuping, totalVariantCount) = (false, 0);
    }

    /// <summary>Begins after a delay and pauses for an interval after each step, both in seconds of real time.</summary>
    [ScriptMember]
    public static void StartWarmup(float delay, float interval)
    {
        if (isWarmuping || waitList.Count == 0)
            return;
        (nextWarmupTime, warmupTimeInterval, isWarmuping) = (Time.RealNow + delay, interval, true);
    }

    [ScriptMember] public static void StopWarmup() => isWarmuping = false;

    /// <summary>Warms what is left with hardly a pause, then calls back.</summary>
    [ScriptMember]
    public static void WamrupAll(Action? callback)
    {
        StopWarmup();
        StartWarmup(0f, ShortestPauseSeconds);
        warmupAllCallback = callback;
        if (waitList.Count == 0)
            Complete();
    }

    [ScriptMember] public static bool IsAllWamupComplete() => waitList.Count == 0;

    /// <summary>The step of a frame: when it is due, it warms shaders for up to half a second, but at least one.</summary>
    [ScriptMember]
    public static void Update()
    {
        if (!isWarmuping || waitList.Count == 0 || Time.RealNow < nextWarmupTime)
            return;
        var start = Time.RealNow;
        do
            InternalWarmup(waitList.Dequeue());
        while (waitList.Count > 0 && Time.RealNow - start < StepSeconds);
        nextWarmupTime = Time.RealNow + warmupTimeInterval;
        if (waitList.Count == 0)
            Complete();
    }

    /// <summary>Compiles the listed variants of a material's shader now, unless that was done before.</summary>
    [ScriptMember]
    public static void InternalWarmup(Material? material)
    {
        if (collection == null || material == null || material.Shader == null)
            Report($"[ShaderWarmup] InternalWarmup Fail,  {collection == null} {material == null}");
        else if (warmupedSet.Add(material.Shader.Name))
            collection.Warm(material.Shader);
    }

    private static void Enqueue(Bundle bundle, ShaderWarmupSetting setting)
    {
        totalVariantCount += setting.shaderVariants.Count;
        var keys = setting.shaderVariants
            .Select(static variant => "w_" + variant.shaderName.ToLowerInvariant().Replace('/', '_'))
            .Distinct()
            .OrderBy(key => Array.IndexOf(GroupOrder, setting.materialGroups.Find(item => item.name == key)?.group ?? ShaderGroup.Other));
        foreach (var key in keys)
        {
            if (bundle.Load<Material>(key + ".mat") is { } material)
                waitList.Enqueue(material);
        }
    }

    private static void Complete()
    {
        var callback = warmupAllCallback;
        warmupAllCallback = null;
        if (callback is not null)
            Brennik.Guard.Run(callback);
    }

    // At error level, so that the lines pass the log filter of a released game.
    private static void Report(string message) => Log.Error($"【{Time.RealNow}】{message} ");
}
