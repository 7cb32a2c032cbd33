using System.Globalization;
using Brennik;

/// <summary>A cell of the authoring grid with its ground type.</summary>
[Saved]
public sealed class SceneCell : AbstractSceneCell
{
    [Saved("ground")] public GroundType Ground { get; set; } = GroundType.Walkable;

    /// <summary>The one-character code by which the game server knows the ground type.</summary>
    public string ServerGround => Ground switch
    {
        GroundType.SafetyAttack => "A",
        > GroundType.SafetyAttack => "1",
        _ => ((int)Ground).ToString(CultureInfo.InvariantCulture),
    };
}
