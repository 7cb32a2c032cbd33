namespace Engine;

/// <summary>The axis along which a <see cref="RecyclingList"/> scrolls. The values are vector component indices.</summary>
[ScriptType("ScrollList.ScrollAxis")]
public enum ScrollAxis { Horizontal = 0, Vertical = 1 }
