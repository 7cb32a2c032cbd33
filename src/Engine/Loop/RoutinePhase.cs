namespace Engine;

/// <summary>The points of a frame at which waiting routines go on.</summary>
internal enum RoutinePhase { Frame, PhysicsStep, EndOfFrame }
