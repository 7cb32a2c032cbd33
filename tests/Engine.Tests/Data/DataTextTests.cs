/*
 * Checks the text form of saved data against its binary form: DataText.Parse turns text into bytes
 * that DataReader can read, and DataText.Write turns bytes back into text. The tests go round this
 * loop and compare whole strings, so spacing and line breaks count as much as values.
 */
using System.Text;

namespace Engine.Tests;

public sealed class DataTextTests : BundleTest
{
    [Fact]
    public void Written_data_round_trips()
    {
        var asset = DataAsset.Create<Settings>();
        asset.level = -3;
        // The 80 letters make one nested object too long for a single row, while its neighbour
        // with depth 2 stays on one.
        asset.nested = new Nested { depth = 1, label = "\"灯\"\n", below = [new Nested { label = new string('x', 80) }, new Nested { depth = 2 }] };
        var text = asset.ToText();
        Assert.Equal(
            $$"""
            {
              "class": "Engine.Tests.Settings",
              "level": -3,
              "nested": {
                "depth": 1,
                "label": "\"灯\"\n",
                "below": [
                  {
                    "depth": 0,
                    "label": "{{new string('x', 80)}}",
                    "below": [],
                    "where": null
                  },
                  { "depth": 2, "label": null, "below": [], "where": null }
                ],
                "where": null
              },
              "next": null
            }

            """, text);
        Assert.Equal(text, Open("a", ("assets/a.asset", text)).Load<Settings>("a")!.ToText());
    }

    /// <summary>
    /// Without a second argument the text must come back unchanged. 9007199254740993 is 2^53 + 1,
    /// which a double cannot hold, so whole numbers must not pass through one. 18446744073709551615
    /// returns as -1, the same 64 bits read with a sign.
    /// </summary>
    [Theory]
    [InlineData("[0, 0.1, -2.5]")]
    [InlineData("[0.123456789012345, 1]")]
    [InlineData("[1, 9007199254740993]")]
    [InlineData("[-200, 255]")]
    [InlineData("\"float32:AACAfwAAgD8=\"")]
    [InlineData("{ \"a\": 18446744073709551615, \"b\": 0.1, \"c\": 0.1234567890123 }", "{ \"a\": -1, \"b\": 0.1, \"c\": 0.1234567890123 }")]
    [InlineData("{ // comment\n \"a\": [ ], \"b\": [1, \"x\", [2],], }", "{ \"a\": [], \"b\": [1, \"x\", [2]] }")]
    public void Numbers_keep_their_digits(string text, string? written = null) =>
        Assert.Equal((written ?? text) + "\n", DataText.Write(DataText.Parse(Encoding.UTF8.GetBytes(text)).Data));

    [Fact]
    public void Long_number_lists_are_stored_as_packed_arrays()
    {
        var heights = Enumerable.Range(0, 1000).Select(i => i / 7f).ToArray();
        var writer = new DataWriter();
        writer.Numbers<float>(heights);
        var data = writer.ToBytes();
        // 1000 floats of 4 bytes take 4000 bytes, which leaves at most 20 for everything else.
        Assert.InRange(data.Length, 4000, 4020);
        var again = new DataReader(DataText.Parse(Encoding.UTF8.GetBytes(DataText.Write(data))).Data);
        var read = new float[again.NumberCount()!.Value];
        again.Numbers<float>(read);
        Assert.Equal(heights, read);
    }
}
