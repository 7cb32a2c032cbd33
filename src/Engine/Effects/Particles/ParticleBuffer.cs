using System.Numerics;

namespace Engine;

/// <summary>The live particles of one system, oldest first, so that blended particles never swap their draw order.</summary>
internal sealed class ParticleBuffer
{
    /// <summary>The number of particles that one worker takes at a time; a smaller system isn't worth a job.</summary>
    public const int ChunkSize = 4096;

    private const int InitialCapacity = 16;

    private ChunkResult[] results = [];
    private Vector3 min;
    private Vector3 max;

    /// <summary>The storage; the first <see cref="Count"/> entries are alive.</summary>
    public ParticleState[] Items { get; private set; } = [];

    public int Count { get; private set; }

    /// <summary>The box around the particles' centres; meaningless without particles.</summary>
    public Bounds Bounds => Bounds.FromMinMax(min, max);

    /// <summary>No live particle has a larger start size.</summary>
    public float MaxStartSize { get; private set; }

    public float MaxSpeedSquared { get; private set; }

    public int ChunkCount => (Count + ChunkSize - 1) / ChunkSize;

    public void Clear() => Count = 0;

    public void Add(in ParticleState particle)
    {
        if (Count == 0)
        {
            min = max = particle.Position;
            MaxStartSize = MaxSpeedSquared = 0f;
        }
        if (Count == Items.Length)
        {
            var grown = new ParticleState[Math.Max(Count * 2, InitialCapacity)];
            Items.CopyTo(grown, 0);
            Items = grown;
        }
        Items[Count++] = particle;
        min = Vector3.MinNative(min, particle.Position);
        max = Vector3.MaxNative(max, particle.Position);
        MaxStartSize = MathF.Max(MaxStartSize, MathF.Abs(particle.StartSize));
        MaxSpeedSquared = MathF.Max(MaxSpeedSquared, particle.Velocity.LengthSquared());
    }

    /// <summary>Moves and ages all particles and removes the dead ones.</summary>
    public void Advance(in ParticleMotion motion, float seconds)
    {
        var chunks = ChunkCount;
        if (chunks == 0)
            return;
        if (results.Length < chunks)
            results = new ChunkResult[chunks * 2];
        var job = new MoveJob(Items, Count, motion, seconds, results);
        if (chunks == 1)
            job.Execute(0);
        else
            Jobs.Schedule(job, chunks, batchSize: 1).Complete();
        MergeChunks(chunks);
    }

    private void MergeChunks(int chunks)
    {
        (Count, min, max, MaxSpeedSquared) = results[0];
        for (var chunk = 1; chunk < chunks; chunk++)
        {
            var result = results[chunk];
            if (Count != chunk * ChunkSize)
                Items.AsSpan(chunk * ChunkSize, result.Survivors).CopyTo(Items.AsSpan(Count));
            Count += result.Survivors;
            min = Vector3.MinNative(min, result.Min);
            max = Vector3.MaxNative(max, result.Max);
            MaxSpeedSquared = MathF.Max(MaxSpeedSquared, result.MaxSpeedSquared);
        }
    }

    private readonly record struct ChunkResult(int Survivors, Vector3 Min, Vector3 Max, float MaxSpeedSquared);

    /// <summary>Advances one chunk and compacts its survivors to the chunk's start.</summary>
    private readonly struct MoveJob(ParticleState[] items, int count, ParticleMotion motion, float seconds, ChunkResult[] results) : IParallelJob
    {
        public void Execute(int index)
        {
            var particles = items.AsSpan(index * ChunkSize, Math.Min(ChunkSize, count - index * ChunkSize));
            var (forces, step) = (motion, seconds);
            var damping = forces.Damping(step);
            var min = new Vector3(float.MaxValue);
            var max = new Vector3(float.MinValue);
            var fastest = Vector3.Zero;
            var survivors = 0;
            for (var i = 0; i < particles.Length; i++)
            {
                var particle = particles[i];
                if (!forces.Move(ref particle, step, damping))
                    continue;
                min = Vector3.MinNative(min, particle.Position);
                max = Vector3.MaxNative(max, particle.Position);
                fastest = Vector3.MaxNative(fastest, Vector3.Abs(particle.Velocity));
                particles[survivors++] = particle;
            }
            results[index] = new ChunkResult(survivors, min, max, fastest.LengthSquared());
        }
    }
}
