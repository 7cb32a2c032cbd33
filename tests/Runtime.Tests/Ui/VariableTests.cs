using static Brennik.UIVariableType;

namespace Runtime.Tests.Ui;

public sealed class VariableTests
{
    [Theory]
    [InlineData(Integer, true, 1L)]
    [InlineData(Integer, -2.7, -2L)]
    [InlineData(Integer, 16_777_217.0, 16_777_217L)]
    [InlineData(Integer, " 12 ", 12L)]
    [InlineData(UIVariableType.Boolean, 0.0000001, true)]
    [InlineData(UIVariableType.Boolean, " TRUE", true)]
    [InlineData(Float, "0.5", 0.5f)]
    [InlineData(UIVariableType.Boolean, null, false)]
    [InlineData(UIVariableType.String, false, "False")]
    [InlineData(UIVariableType.String, 1e10f, "1E+10")]
    [InlineData(UIVariableType.String, 1.0 / 3.0, "0.3333333")]
    [InlineData(UIVariableType.String, 123_456_789.0, "123456789")]
    public void A_value_is_converted_to_the_type_of_the_variable(UIVariableType type, object? written, object stored)
    {
        var variable = new UIVariable("v", type);
        variable.SetBoolean(true);
        variable.SetValue((dynamic)(written ?? (string?)null)!);
        Assert.Equal(stored, variable.ValueObject);
    }

    [Fact]
    public void Only_real_changes_raise_the_event_of_their_family()
    {
        var variable = new UIVariable("v", Float);
        var raised = "";
        variable.OnValueInitialized += () => raised += "i";
        variable.OnValueChanged += () => raised += "c";
        variable.InitFloat(0.1f);
        variable.SetFloat(0.1f);
        Assert.Throws<FormatException>(() => variable.SetValue("many"));
        Assert.Equal(("i", 0.1f), (raised, variable.GetFloat()));
        variable.SetFloat(float.NaN);
        variable.SetFloat(float.NaN);
        variable.InitString("");
        variable.SetAsset("ui", "icon");
        variable.SetAsset(new AssetID("ui", "icon"));
        Assert.Equal("iccic", raised);
    }
}
