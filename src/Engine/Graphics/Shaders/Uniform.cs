using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>A scalar, vector, matrix or array uniform, which skips uploads of an unchanged value.</summary>
internal sealed class Uniform(int id, int location, UniformType type, int size)
{
    private PropertyValue last;
    private bool isSet;

    public int Id { get; } = id;

    public void Set(uint program, in PropertyValue value)
    {
        if (value.Reference is Array array)
        {
            SetArray(program, array);
            isSet = false;
            return;
        }
        if (isSet && value.IsSameAs(last))
            return;
        last = value;
        isSet = true;
        SetSingle(program, value);
    }

    private void SetSingle(uint program, in PropertyValue value)
    {
        var gl = GraphicsDevice.Gl;
        var v = value.AsVector;
        switch (type)
        {
            case UniformType.Float: gl.ProgramUniform1(program, location, (float)value.Number); break;
            case UniformType.FloatVec2: gl.ProgramUniform2(program, location, v.X, v.Y); break;
            case UniformType.FloatVec3: gl.ProgramUniform3(program, location, v.X, v.Y, v.Z); break;
            case UniformType.FloatVec4: gl.ProgramUniform4(program, location, v.X, v.Y, v.Z, v.W); break;
            case UniformType.Int or UniformType.Bool: gl.ProgramUniform1(program, location, (int)value.Number); break;
            case UniformType.UnsignedInt: gl.ProgramUniform1(program, location, (uint)(long)value.Number); break;
            case UniformType.IntVec2: gl.ProgramUniform2(program, location, (int)v.X, (int)v.Y); break;
            case UniformType.IntVec4: gl.ProgramUniform4(program, location, (int)v.X, (int)v.Y, (int)v.Z, (int)v.W); break;
        }
    }

    private void SetArray(uint program, Array array)
    {
        var gl = GraphicsDevice.Gl;
        switch (type)
        {
            case UniformType.FloatMat4 when array is Matrix4[] matrices:
                gl.ProgramUniformMatrix4(program, location, (uint)Math.Min(size, matrices.Length), false, MemoryMarshal.Cast<Matrix4, float>(matrices));
                break;
            case UniformType.FloatVec4 when array is Vector4[] vectors:
                gl.ProgramUniform4(program, location, (uint)Math.Min(size, vectors.Length), MemoryMarshal.Cast<Vector4, float>(vectors));
                break;
            case UniformType.Float when array is float[] numbers:
                gl.ProgramUniform1(program, location, (uint)Math.Min(size, numbers.Length), numbers);
                break;
        }
    }
}
