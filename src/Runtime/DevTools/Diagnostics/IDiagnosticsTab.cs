namespace Brennik;

/// <summary>A diagnostics tool with a tab in the workbench.</summary>
public interface IDiagnosticsTab
{
    string TabName { get; }

    void DrawTab();
}
