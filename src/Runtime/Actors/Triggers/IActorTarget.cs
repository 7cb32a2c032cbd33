/// <summary>Knows what an actor is currently aiming at.</summary>
public interface IActorTarget
{
    Transform? Target { get; }
}
