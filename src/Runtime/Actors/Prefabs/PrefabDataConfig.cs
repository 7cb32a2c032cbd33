/// <summary>The presentation set-up of an actor prefab as plain data for authoring tools, with nodes named by path instead of referenced.</summary>
[Saved]
public sealed class PrefabDataConfig
{
    public ActorControllerData actorController = new();
    public ActorTriggersData actorTriggers = new();
    public ActorBlinkerData actorBlinker = new();
    public List<TimeLineData> TimeLineList = [];
}
