using System.Numerics;

namespace Engine;

/// <summary>Rotations: three Euler angles in degrees, as people write them, or the four numbers of a quaternion.</summary>
internal sealed class RotationFormat : VectorFormat<Quaternion, float>
{
    public override string Description => "three angles in degrees or a quaternion";

    public override bool TryRead(DataReader reader, ref object? value, LoadContext context)
    {
        if (reader.NumberCount() != 3)
            return base.TryRead(reader, ref value, context);
        Span<float> angles = stackalloc float[3];
        reader.Numbers(angles);
        value = Rotations.Euler(new Vector3(angles));
        return true;
    }
}
