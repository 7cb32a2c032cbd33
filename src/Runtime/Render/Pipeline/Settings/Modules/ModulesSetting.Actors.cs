namespace SrpEngine;

// Characters.
public sealed partial class ModulesSetting
{
    /// <summary>How much detail characters get.</summary>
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

    /// <summary>By size in the picture, or always the least detail.</summary>
    public enum ActorLodFlag { Auto = 0, Low = 1 }
}
