namespace Engine;

/// <summary>Marks an exception that says no more than that the called listener has ended with its script.</summary>
public interface IListenerEnded;
