/*
 * Keeps the last value given to one uniform and forwards only changes to OpenGL. Set compares
 * against that value, takes the array or the single path, then records the new value. Both paths
 * choose the GL call from the uniform's type and write to the program passed in, which need not be
 * in use. The remembered value is not tied to a program, so an instance relies on getting the same
 * one at each call.
 */
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>A scalar, vector, matrix or array uniform, which skips uploads of an unchanged value.</summary>
internal sealed class Uniform(int id, int location, UniformType type, int size)
{
    /// <summary>
    /// Shared by all instances and only ever read, so its content stays zero; it is replaced when a
    /// longer run is needed.
    /// </summary>
    private static float[] zeros = [];

    // An empty value stands for zero, which is what the uniforms of a new program hold.
    private PropertyValue last;

    public int Id { get; } = id;

    public void Set(uint program, in PropertyValue value)
    {
        if (value.Equals(last))
            return;
        if (value.IsArray)
        {
            SetArray(program, value.Floats);
        }
        else
        {
            // A single value overwrites just the first element. After an array of 8 floats in a
            // vec4 uniform, this clears both elements first, so the second doesn't keep its old
            // content.
            if (last.IsArray)
                SetArray(program, Zeros(last.Floats.Length));
            SetSingle(program, value);
        }

        last = value;
    }

    private static ReadOnlySpan<float> Zeros(int count)
    {
        if (zeros.Length < count)
            zeros = new float[count];
        return zeros.AsSpan(0, count);
    }

    private void SetSingle(uint program, in PropertyValue value)
    {
        var gl = GraphicsDevice.Gl;
        var v = value.AsVector;
        switch (type)
        {
            case UniformType.Float: gl.ProgramUniform1(program, location, v.X); break;
            case UniformType.FloatVec2: gl.ProgramUniform2(program, location, v.X, v.Y); break;
            case UniformType.FloatVec3: gl.ProgramUniform3(program, location, v.X, v.Y, v.Z); break;
            case UniformType.FloatVec4: gl.ProgramUniform4(program, location, v.X, v.Y, v.Z, v.W); break;
            case UniformType.Int or UniformType.Bool: gl.ProgramUniform1(program, location, (int)value.AsNumber); break;
            // The step through long lets -1 wrap to 4294967295.
            case UniformType.UnsignedInt: gl.ProgramUniform1(program, location, (uint)(long)value.AsNumber); break;
            case UniformType.IntVec2: gl.ProgramUniform2(program, location, (int)v.X, (int)v.Y); break;
            case UniformType.IntVec3: gl.ProgramUniform3(program, location, (int)v.X, (int)v.Y, (int)v.Z); break;
            case UniformType.IntVec4: gl.ProgramUniform4(program, location, (int)v.X, (int)v.Y, (int)v.Z, (int)v.W); break;
        }
    }

    /// <summary>Uploads as many elements as both sides have.</summary>
    private void SetArray(uint program, ReadOnlySpan<float> floats)
    {
        var gl = GraphicsDevice.Gl;
        switch (type)
        {
            // Whole elements only: 40 floats hold two matrices of 16, and the last 8 are ignored.
            case UniformType.FloatMat4: gl.ProgramUniformMatrix4(program, location, (uint)Math.Min(size, floats.Length / 16), false, floats); break;
            case UniformType.FloatVec4: gl.ProgramUniform4(program, location, (uint)Math.Min(size, floats.Length / 4), floats); break;
            case UniformType.Float: gl.ProgramUniform1(program, location, (uint)Math.Min(size, floats.Length), floats); break;
        }
    }
}
