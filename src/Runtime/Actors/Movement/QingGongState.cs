/// <summary>The stages of a light-body flight.</summary>
[ScriptType]
public enum QingGongState
{
    None = 0,
    Up = 1,
    Down = 2,

    /// <summary>The ground is near; reported once in a jump.</summary>
    ReadyToGround = 3,
    OnGround = 4,
    Stop = 5,
}
