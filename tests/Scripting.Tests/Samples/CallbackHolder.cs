/*
 * Gives scripts a behaviour that stores one callback returning an object.
 */
namespace Scripting.Tests;

[ScriptType("Samples.CallbackHolder")]
public sealed class CallbackHolder : Behaviour
{
    [ScriptMember] public Func<object>? Handler { get; set; }
}
