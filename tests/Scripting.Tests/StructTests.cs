/*
 * Checks the struct library, with which scripts turn values into bytes and back. One theory packs,
 * unpacks and packs again, one checks results and sizes of reading, and one the messages for bad
 * input. The constructor must open the library and define hex first, since the packing theory
 * shows bytes through it.
 */
namespace Scripting.Tests;

public sealed class StructTests : ScriptTest
{
    public StructTests()
    {
        State.OpenStruct();
        // The outer parentheses drop the second result of gsub, the number of replacements.
        Run("function hex(text) return (text:gsub('.', function(c) return ('%02x'):format(c:byte()) end)) end");
    }

    /// <summary>
    /// In the last case, !4 aligns to at most 4 bytes: 01 and three of padding, 02000000, 03 and
    /// one of padding, then 0400.
    /// </summary>
    [Theory]
    [InlineData("'b', -1", "ff")]
    [InlineData("'<H', 258", "0201")]
    [InlineData("'>H', 258", "0102")]
    [InlineData("'>I3', 66051", "010203")]
    [InlineData("'<i3', -2", "feffff")]
    [InlineData("'<l', 2", "0200000000000000")]
    [InlineData("'>L', 18446744073709551614ULL", "fffffffffffffffe")]
    [InlineData("'<f', 1", "0000803f")]
    [InlineData("'>d', -2", "c000000000000000")]
    [InlineData("'s b', 'ab', 1", "61620001")]
    [InlineData("'c2x', 'abc'", "616200")]
    [InlineData("'bc0', 3, 'abc'", "03616263")]
    [InlineData("'!4 b <i b <h', 1, 2, 3, 4", "010000000200000003000400")]
    public void Values_become_bytes_and_come_back(string arguments, string bytes)
    {
        Assert.Equal(bytes, Run($"return hex(struct.pack({arguments}))"));
        // Takes everything before the first comma, so a format in the table can't contain one.
        var format = arguments.Split(',')[0];
        // The length that c0 uses is not among the results of unpack, so the replacement passes 3
        // again for 'bc0'.
        Assert.Equal(bytes, Run($"local data = struct.pack({arguments}) return hex(struct.pack({format}, struct.unpack({format}, data)))"
            .Replace("struct.unpack('bc0', data)", "3, struct.unpack('bc0', data)")));
    }

    /// <summary>
    /// After the values, unpack returns the position of the next byte, counted from 1: two H read
    /// from 'abcd' give 3 results, the last being 5. Sizes include padding: '!8 b d' takes 1 + 7 +
    /// 8 = 16.
    /// </summary>
    [Theory]
    [InlineData("select('#', struct.unpack('<HH', 'abcd'))", 3.0)]
    [InlineData("select(3, struct.unpack('<HH', 'abcd'))", 5.0)]
    [InlineData("struct.unpack('b', 'abc', 3)", 99.0)]
    [InlineData("struct.unpack('<H', '\\255\\255')", 65535.0)]
    [InlineData("struct.unpack('<h', '\\255\\255')", -1.0)]
    [InlineData("tostring(struct.unpack('<L', '\\1\\0\\0\\0\\0\\0\\0\\128'))", "9223372036854775809ULL")]
    [InlineData("struct.size('!8 b d')", 16.0)]
    [InlineData("struct.size('<i i2 c5')", 11.0)]
    [InlineData("select('#', struct.unpack(('b'):rep(200), ('a'):rep(200)))", 201.0)]
    public void Formats_say_how_to_read(string code, object result) => Assert.Equal(result, Run("return " + code));

    [Theory]
    [InlineData("struct.pack('q', 1)", "invalid format option 'q'")]
    [InlineData("struct.pack('i9', 1)", "integral size 9 is not between 1 and 8")]
    [InlineData("struct.pack('b')", "bad argument #2 to 'pack' (number expected, got no value)")]
    [InlineData("struct.unpack('<i', 'abc')", "data string too short")]
    [InlineData("struct.unpack('s', 'abc')", "unfinished string in data")]
    [InlineData("struct.unpack('bc0', '\\255abc')", "format 'c0' needs a size of 0 or more")]
    [InlineData("struct.unpack('<fc0', '\\0\\0\\192\\127abc')", "format 'c0' needs a size of 0 or more")]
    [InlineData("struct.unpack('b', 'abc', -1)", "offset must be 1 or greater")]
    [InlineData("struct.unpack('b', 'abc', 0)", "offset must be 1 or greater")]
    [InlineData("struct.size('s')", "variable-size format in 'size'")]
    public void Wrong_formats_and_data_are_errors(string code, string message) => Assert.Equal($"test:1: {message}", Fail(code));
}
