using Engine;

namespace Scripting;

/// <summary>Thrown when a script or Lua value is used after its state was closed.</summary>
public sealed class StateClosedException() : ScriptException("state closed"), IListenerEnded;
