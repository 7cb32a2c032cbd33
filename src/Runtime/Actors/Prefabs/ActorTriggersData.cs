/// <summary>What the animation events of an actor set off.</summary>
[Saved]
public sealed class ActorTriggersData
{
    public List<TriggerEffect> effects = [];
    public List<TriggerHalt> halts = [];
    public List<TriggerSound> sounds = [];
    public List<CameraShakeData> cameraShakes = [];
    public List<CameraFOV> cameraFOVs = [];
    public List<SceneFade> sceneFades = [];
    public List<FootStep> footsteps = [];
}
