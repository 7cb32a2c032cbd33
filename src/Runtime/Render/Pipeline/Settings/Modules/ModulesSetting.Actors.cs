namespace SrpEngine;

// Characters.
public sealed partial class ModulesSetting
{
    /// <summary>How much detail characters get.</summary>
    [ScriptOpen]
    [Saved]
    public sealed class ActorSetting
    {
        [NotSaved]
        public bool isDirty;
        public bool useActorLod = true;
        public float screenSizeFactor = 1f;
        public float minDistance = 10f;
        public ActorLodFlag flag = ActorLodFlag.Auto;
        public int budgetPerFrame = 1000;
    }

    /// <summary>Chooses the LOD by screen size, or always the lowest.</summary>
    public enum ActorLodFlag { Auto = 0, Low = 1 }
}
