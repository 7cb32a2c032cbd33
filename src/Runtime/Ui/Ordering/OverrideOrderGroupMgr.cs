[assembly: ScriptForeignType(typeof(Brennik.Singleton<Brennik.OverrideOrderGroupMgr>), "Brennik.Singleton_OverrideOrderGroupMgr")]

namespace Brennik;

/// <summary>Gives the models, effects and nested canvases below a canvas scaler consecutive sorting orders, in hierarchy order.</summary>
[ScriptType("OverrideOrderGroupMgr", HasNew = true)]
public sealed class OverrideOrderGroupMgr : Singleton<OverrideOrderGroupMgr>
{
    private readonly Dictionary<Canvas, OverrideOrderGroupItem> overrideOrderDic = [];
    private readonly Dictionary<String_Int_Key, int> uiEffectDic = [];
    private readonly Dictionary<Transform, IOverrideOrder> filterDic = [];
    private CallbackChain<Action>.Link? updateHandler;
    private int seenReorders;

    /// <summary>The width of each group's band of orders.</summary>
    [ScriptMember, OutlivesRestart]
    public int GroupCanvasOrderInterval { get; private set; } = 60;

    [ScriptMember]
    public void OnGameStartup() => updateHandler ??= Scheduler.AddFrameListener(Update, Lifetime.Game);

    [ScriptMember]
    public void OnGameStop()
    {
        overrideOrderDic.Clear();
        uiEffectDic.Clear();
        Scheduler.RemoveFrameListener(updateHandler);
        updateHandler = null;
    }

    /// <summary>Applies from each group's next refresh. Values below 1 are ignored.</summary>
    [ScriptMember]
    public void SetGroupCanvasOrderInterval(int groupCanvasOrderInterval)
    {
        if (groupCanvasOrderInterval > 0)
            GroupCanvasOrderInterval = groupCanvasOrderInterval;
    }

    /// <summary>Returns the canvas beside the member's nearest canvas scaler, or null if there is none to join.</summary>
    [ScriptMember]
    public Canvas? AddToGroup(IOverrideOrder? overrideOrder)
    {
        var canvas = FindGroupCanvas(overrideOrder?.GetTarget());
        if (canvas == null)
            return null;
        if (!overrideOrderDic.TryGetValue(canvas, out var group))
            overrideOrderDic[canvas] = group = new OverrideOrderGroupItem(canvas);
        group.orderSet.Add(overrideOrder!);
        group.isDirtry = true;
        return canvas;
    }

    [ScriptMember]
    public void RemoveFromGroup(Canvas? groupCanvas, IOverrideOrder? overrideOrder)
    {
        if (overrideOrder is null || groupCanvas == null || !overrideOrderDic.TryGetValue(groupCanvas, out var group))
            return;
        group.orderSet.Remove(overrideOrder);
        group.isDirtry = true;
        if (group.orderSet.Count == 0)
            overrideOrderDic.Remove(groupCanvas);
    }

    [ScriptMember]
    public void SetGroupCanvasDirty(Canvas? groupCanvas)
    {
        if (groupCanvas != null && overrideOrderDic.TryGetValue(groupCanvas, out var group))
            group.isDirtry = true;
    }

    /// <summary>The canvas beside the nearest canvas scaler, above which the members below it are ordered; null outside any group.</summary>
    internal static Canvas? FindGroupCanvas(GameObject? member) =>
        member.OrNull()?.GetComponentInParent<CanvasScaler>(includeInactive: true).OrNull()?.GetComponent<Canvas>();

    internal void OnMemberShown(Canvas? groupCanvas)
    {
        if (groupCanvas != null && overrideOrderDic.TryGetValue(groupCanvas, out var group))
            group.isDirtry |= group.isCrowded;
    }

    /// <summary>Reassigns the orders of the groups that have changed.</summary>
    [ScriptMember]
    public void Update()
    {
        // Members may activate objects that join groups, so the walk goes over a copy.
        var groups = ListPool<OverrideOrderGroupItem>.Get();
        groups.AddRange(overrideOrderDic.Values);
        // A window that is brought to the front takes its members along.
        var isReordered = seenReorders != RectTransform.ReorderCount;
        seenReorders = RectTransform.ReorderCount;
        foreach (var group in groups)
        {
            if (group.IsInvalid())
                overrideOrderDic.Remove(group.groupCanvas);
            else if (group.isDirtry || group.groupOverrideOrder != group.groupCanvas.SortingOrder || (isReordered && HasNewSequence(group)))
                RefreshOrder(group);
        }
        ListPool<OverrideOrderGroupItem>.Release(groups);
    }

    private void RefreshOrder(OverrideOrderGroupItem group)
    {
        group.isDirtry = false;
        group.groupOverrideOrder = group.groupCanvas.SortingOrder;
        group.groupCanvas.OverrideSorting = true;

        var members = ListPool<IOverrideOrder>.Get();
        SortOrderSet(group, members);
        group.ordered.Clear();
        group.ordered.AddRange(members);
        group.isCrowded = !AssignAll(group, members);
        if (group.isCrowded)
        {
            members.RemoveAll(static member => !member.GetTarget()!.ActiveInHierarchy);
            AssignAll(group, members);
        }
        ListPool<IOverrideOrder>.Release(members);
    }

    private bool HasNewSequence(OverrideOrderGroupItem group)
    {
        var members = ListPool<IOverrideOrder>.Get();
        SortOrderSet(group, members);
        var isNew = !members.SequenceEqual(group.ordered);
        ListPool<IOverrideOrder>.Release(members);
        return isNew;
    }

    /// <returns>False if the band was too narrow, so that the last members share its top order.</returns>
    private bool AssignAll(OverrideOrderGroupItem group, List<IOverrideOrder> members)
    {
        uiEffectDic.Clear();
        var maxOrder = group.groupOverrideOrder + GroupCanvasOrderInterval - 1;
        var current = group.groupOverrideOrder + 1;
        foreach (var member in members)
        {
            // An exception would make the scheduler drop the listener, and with it the ordering of every screen.
            try
            {
                current = Math.Min(Assign(member, current, maxOrder), maxOrder);
            }
            catch (Exception e)
            {
                Log.Exception(e, member as EngineObject);
            }
        }
        return current < maxOrder;
    }

    /// <summary>Returns the order at which the next member starts.</summary>
    private int Assign(IOverrideOrder member, int order, int maxOrder)
    {
        if (member is UIEffect effect && effect.GetComponentInParent<Canvas>(includeInactive: true) is { } canvas)
        {
            // Equal effects, as in the cells of a list, share their orders so that they batch and don't use up the band.
            var key = new String_Int_Key(ObjectNameMgr.Instance.GetObjectName(effect.GameObject), canvas.InstanceId);
            if (!uiEffectDic.TryAdd(key, order))
            {
                member.SetOverrideOrder(uiEffectDic[key], GroupCanvasOrderInterval, maxOrder, out _);
                return order;
            }
        }
        member.SetOverrideOrder(order, GroupCanvasOrderInterval, maxOrder, out var incOrder);
        return order + incOrder + 1;
    }

    private void SortOrderSet(OverrideOrderGroupItem group, List<IOverrideOrder> members)
    {
        foreach (var member in group.orderSet)
        {
            if (member.GetTarget() is { IsDestroyed: false } target)
                filterDic.TryAdd(target.Transform, member);
        }
        RecursionTransform(group.groupCanvas.Transform, members);
        filterDic.Clear();
    }

    private void RecursionTransform(Transform parent, List<IOverrideOrder> members)
    {
        for (var i = 0; i < parent.ChildCount; i++)
        {
            var child = parent.GetChild(i);
            if (filterDic.TryGetValue(child, out var member))
                members.Add(member);
            RecursionTransform(child, members);
        }
    }
}
