namespace Brennik;

/// <summary>A diagnostics tool that shows a block of rich text in a screen corner.</summary>
public interface IDiagnosticsDocker
{
    DiagnosticsDockAnchor DockAnchor { get; }

    /// <summary>Whether the text must be rebuilt.</summary>
    bool DockDirty { get; set; }

    string GetDockText();
}
