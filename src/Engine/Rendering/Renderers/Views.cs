namespace Engine;

/// <summary>Kinds of camera views, from which renderers can be hidden.</summary>
[Flags]
public enum Views
{
    None = 0,

    /// <summary>The main camera's.</summary>
    Main = 1,

    /// <summary>Those of cameras with <see cref="CullingParameters.IsOtherView"/>: reflections, portraits, maps.</summary>
    Others = 2,

    All = Main | Others,
}
