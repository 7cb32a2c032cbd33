namespace Brennik;

/// <summary>Records the activation of objects, and reports those that were toggled back and forth.</summary>
[ScriptOpen]
public static class ActiveMonitor
{
    private static readonly PerGame<Dictionary<GameObject, List<LogItem>>> MonitorTargets = new(static () => []);

    /// <summary>A hook for components, which records nothing in the player; tooling calls <see cref="Record"/>.</summary>
    public static void OnEnableObj(GameObject obj, string reason)
    {
    }

    /// <inheritdoc cref="OnEnableObj"/>
    public static void OnDisableObj(GameObject obj, string reason)
    {
    }

    /// <param name="obj">The object.</param>
    /// <param name="isEnable">Whether it was activated.</param>
    /// <param name="reason">The kind of caller.</param>
    public static void Record(GameObject? obj, bool isEnable, string reason)
    {
        if (obj == null || GameRoot.Instance == null)
            return;
        if (!MonitorTargets.Value.TryGetValue(obj, out var items))
            MonitorTargets.Value.Add(obj, items = []);
        items.Add(new LogItem(isEnable, reason, $"{(isEnable ? "Enable" : "Disable")} {GameRoot.Instance.GetDebugTrackback()}"));
    }

    /// <summary>Reports the offenders and drops all records.</summary>
    public static void Statistics()
    {
        foreach (var (obj, items) in MonitorTargets.Value)
        {
            if (obj == null || !IsToggled(items))
                continue;
            GameRoot.AddLuaWarning("【Lua性能问题】对象来回激活, 代码质量差导致严重性能问题，马上修改！！(查看控制台日志)", "Low");
            var traces = string.Join('\n', items.Select(static item => item.Trackback));
            Log.Error($"[{items[0].Reason}]激活和隐藏之间来回切换，影响性能！！！代码质量差！！！马上处理 ！！！次数：{items.Count} ，路径:{UtilHost.GetGameObjectFullPath(obj)} \n {traces}");
        }
        MonitorTargets.Value.Clear();
    }

    private static bool IsToggled(List<LogItem> items)
    {
        // These components toggle their objects once or twice in normal use.
        var minCount = items[0].Reason switch
        {
            "GameObjectAttach" => 4,
            "UI3DModel" or "UIEffect" or "UIOverrideOrder" => 3,
            _ => 2,
        };
        var isOdd = items.Count % 2 == 1;
        return items.Count >= minCount && (items[0].IsEnable ? items[^1].IsEnable == isOdd : !items[^1].IsEnable && isOdd);
    }

    private readonly record struct LogItem(bool IsEnable, string Reason, string Trackback);
}
