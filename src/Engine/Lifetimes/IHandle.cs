namespace Engine;

/// <summary>The handle of something that is under way, or a reference that holds for a while.</summary>
public interface IHandle;
