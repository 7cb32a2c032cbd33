namespace Engine;

/// <summary>The points in a frame at which waiting routines resume.</summary>
internal enum RoutinePhase { Frame, PhysicsStep, EndOfFrame }
