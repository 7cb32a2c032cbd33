/// <summary>The kind of ground in a cell of the logic grid. The values are the bytes of the grid format and are shared with the game server.</summary>
[ScriptType]
public enum GroundType
{
    Block = 0,
    Walkable = 1,
    Safety = 2,
    ObstacleWay = 3,
    Water = 4,
    Road = 5,
    WaterRipple = 6,
    Tunnel = 7,
    Border = 8,
    HighArea = 9,
    SafetyAttack = 10,
}
