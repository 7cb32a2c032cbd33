/*
 * Numbers two shades 1 and 5, so the default 0 has no name.
 */
namespace Scripting.Tests;

[ScriptType("Samples.Counter.Shade")]
public enum Shade { Light = 1, Dark = 5 }
