using System.Numerics;

namespace SrpEngine.Terrain;

/// <summary>Gives detail shaders the position of the newest live trigger, which grass bends away from.</summary>
public sealed class TerrainDetailTouchEffect : ITerrainEffect
{
    private const int MaxCount = 1;

    private readonly List<Transform?> triggers = [];
    private readonly Vector4[] touchPositions = new Vector4[MaxCount];

    public void AddTrigger(Transform? transform) => triggers.Add(transform);

    public void RemoveTrigger(Transform? transform) => triggers.Remove(transform);

    public void ClearTriggers() => triggers.Clear();

    public TerrainEffectType GetTerrainEffectType() => TerrainEffectType.Touch;

    public void ApplyEffect(CommandBuffer cmd)
    {
        while (triggers.Count > 0 && triggers[^1] == null)
            triggers.RemoveAt(triggers.Count - 1);
        cmd.SetKeyword(TerrainKeyword.KEYWORD_ENABLE_TERRAIN_EFFECT_TOUCH, triggers.Count > 0);
        if (triggers.Count == 0)
            return;
        touchPositions[0] = new Vector4(triggers[^1]!.Position, 0f);
        cmd.SetGlobalFloat(TerrainShaderID.TouchCount, MaxCount);
        cmd.SetGlobalVectorArray(TerrainShaderID.TouchPosition, touchPositions);
    }
}
