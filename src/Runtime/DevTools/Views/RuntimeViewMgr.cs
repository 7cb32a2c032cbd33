/*
 * Finds views by name and passes GUI passes, game stops and the application's end on to them.
 * Views add themselves on construction, and OpenView keeps to one open view by closing all before
 * it opens another.
 */
namespace Brennik;

/// <summary>The registry of developer views, of which at most one is open.</summary>
[ScriptOpen]
[OutlivesRestart]
public sealed class RuntimeViewMgr : Singleton<RuntimeViewMgr>
{
    private readonly Dictionary<string, RuntimeBaseView> viewDic = [];
    /// <summary>
    /// Stays set after the view closes, which is why OpenedView also asks whether it is still open.
    /// </summary>
    private RuntimeBaseView? lastOpened;

    /// <summary>The open view; null if all are closed.</summary>
    public RuntimeBaseView? OpenedView => lastOpened?.IsOpening() == true ? lastOpened : null;

    public void RegisterView(string viewName, RuntimeBaseView view) => viewDic.Add(viewName, view);

    public RuntimeBaseView? GetView(string viewName) => viewDic.GetValueOrDefault(viewName);

    public void OpenView(string viewName)
    {
        // Checked before anything closes, so an unknown name leaves the current view open.
        if (GetView(viewName) is not { } view)
        {
            Log.Error($"找不到窗口 {viewName}");
            return;
        }
        // Includes the requested view: opening one that is already open runs its close and open
        // callbacks again.
        CloseAll();
        lastOpened = view;
        view.Open();
    }

    public void CloseView(string viewName) => GetView(viewName)?.Close();

    public void CloseAll() => ForEach(static view => view.Close());

    public void OnGUI() => ForEach(static view => view.OnGUI());

    public void OnGameStop() => ForEach(static view => view.OnGameStop());

    public void OnApplicationQuit() => ForEach(static view => view.OnApplicationQuit());

    private void ForEach(Action<RuntimeBaseView> action)
    {
        // The action must not register a view, because adding to the dictionary makes the
        // enumeration throw.
        foreach (var view in viewDic.Values)
            action(view);
    }
}
