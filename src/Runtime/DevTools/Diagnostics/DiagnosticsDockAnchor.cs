namespace Brennik;

/// <summary>The screen corner in which a docker's text is drawn.</summary>
public enum DiagnosticsDockAnchor { None = 0, TopLeft = 1, TopRight = 2, BottomLeft = 3, BottomRight = 4 }
