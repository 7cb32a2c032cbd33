namespace Engine;

/// <summary>
/// Marks an exception that means no fault: something that a restart has left behind called what is gone. It ends the call, and
/// <see cref="Log.Exception"/> leaves it out.
/// </summary>
public interface IExpectedException;
