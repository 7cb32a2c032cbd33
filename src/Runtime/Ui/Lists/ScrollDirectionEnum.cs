namespace Brennik;

/// <summary>The axis along which a list scrolls. The values are vector component indices.</summary>
public enum ScrollDirectionEnum { Horizontal = 0, Vertical = 1 }
