/*
 * Takes nil besides whatever fits T, so C# can tell a missing value from zero; other values are
 * read as T.
 */
namespace Scripting;

/// <summary>Marshals nullable value types; nil becomes null.</summary>
internal sealed class NullableMarshaller<T> : Marshaller<T?>
    where T : struct
{
    public override bool Fits(ScriptStack stack, int index) => stack.IsNull(index) || stack.Is<T>(index);

    public override T? Read(ScriptStack stack, int index) => stack.IsNull(index) ? null : stack.Get<T>(index);
}
