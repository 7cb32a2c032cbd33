using System.Numerics;

namespace Engine;

/// <summary>A snapshot of a live particle, in the simulation space of its system.</summary>
/// <param name="Position">The centre.</param>
/// <param name="Velocity">Without the system's velocity over lifetime.</param>
/// <param name="Rotation">Euler angles in degrees.</param>
/// <param name="Size">The current size, including the size over lifetime.</param>
/// <param name="Color">The current colour in sRGB, including the colour over lifetime.</param>
/// <param name="StartLifetime">Seconds.</param>
/// <param name="RemainingLifetime">Seconds.</param>
/// <param name="RandomSeed">Stays the same for the particle's whole life.</param>
public readonly record struct Particle(
    Vector3 Position, Vector3 Velocity, Vector3 Rotation, Vector3 Size, Color32 Color, float StartLifetime, float RemainingLifetime, uint RandomSeed);
