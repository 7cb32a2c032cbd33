using System.Numerics;

namespace Brennik;

/// <summary>The window of the diagnostics bench, with a tab for each tool.</summary>
public sealed class DiagnosticsWorkbench
{
    private const float Inset = 50f;

    private readonly List<IDiagnosticsTab> tabList = [];
    private string[] tabButtons = [];
    private int selectedTab;
    private Vector2 scrollPos;

    public void AddTab(IDiagnosticsTab tab)
    {
        tabList.Add(tab);
        tabButtons = [.. tabButtons, tab.TabName];
    }

    public void Select(string tabName) => selectedTab = Math.Max(Array.IndexOf(tabButtons, tabName), 0);

    /// <param name="screen">The reference resolution that the GUI matrix maps to the screen.</param>
    /// <returns>False if the close button was pressed.</returns>
    public bool Draw(Vector2 screen)
    {
        GuiLayout.BeginArea(Rect.FromMinMax(new Vector2(Inset), screen - new Vector2(Inset)), DiagnosticsSkin.BenchPanel);
        GuiLayout.BeginHorizontal(DiagnosticsSkin.BenchTitle);
        GuiLayout.Space(20f);
        GuiLayout.Label("Diagnostics Bench", DiagnosticsSkin.BenchTitleLabel);
        var isClosed = DiagnosticsGUI.CloseButton();
        GuiLayout.EndHorizontal();

        selectedTab = GuiLayout.Toolbar(selectedTab, tabButtons, DiagnosticsSkin.BenchTabbar, new GuiOptions(Height: 30f));
        GuiLayout.BeginVertical(DiagnosticsSkin.BenchContent);
        scrollPos = GuiLayout.BeginScrollView(scrollPos);
        tabList[selectedTab].DrawTab();
        GuiLayout.EndScrollView();
        GuiLayout.Space(10f);
        GuiLayout.EndVertical();
        GuiLayout.EndArea();
        return !isClosed;
    }
}
