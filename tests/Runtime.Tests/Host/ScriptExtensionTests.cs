namespace Runtime.Tests.Host;

/// <summary>The listeners and tweens that scripts call as methods of UI components.</summary>
public sealed class ScriptExtensionTests : HostTest
{
    public ScriptExtensionTests() => Play("""
        UI, log = Engine.UI, {}
        function new(class) return Engine.GameObject.New("widget"):GetOrAddComponent(class) end
        function note(name) return function(value) log[#log + 1] = value == nil and name or name .. ":" .. tostring(value) end end
        """);

    private string? Notes => (string?)Lua("return table.concat(log, ' ')");

    [Theory]
    [InlineData("w = new(UI.Button); w:AddClickListener(note 'old'); w:AddClickListener(note 'new'); w.Click:Invoke()", "new")]
    [InlineData("w = new(UI.Toggle); w:AddValueChangedListener(note 'a'); w:AddValueChangedListener(note 'b'); w.ValueChanged:Invoke(false)", "a:false b:false")]
    [InlineData("w = new(UI.Toggle); w:AddValueChangedListener(note 'old'); w:AddClickListener(note 'on'); w.ValueChanged:Invoke(false); w.ValueChanged:Invoke(true)", "on:true")]
    [InlineData("w = new(UI.Toggle); w:AddClickListener(function() note 'once'(); w.ValueChanged:Invoke(true) end); w.ValueChanged:Invoke(true)", "once")]
    [InlineData("w = new(UI.Slider); w:AddValueChangedListener(note 'value'); w.Value = 0.5", "value:0.5")]
    [InlineData("w = new(UI.InputField); w:AddEndEditListener(note 'text'); w.EndEdit:Invoke('hello')", "text:hello")]
    public void Listeners_are_added_or_replaced(string script, string expected)
    {
        Lua(script);
        Assert.Equal(expected, Notes);
    }

    [Theory]
    [InlineData("w = new(Engine.CanvasGroup); w:DoAlpha(0, 0.5, 0.2):OnComplete(note 'done')", "w.Alpha", 0.5)]
    [InlineData("w = new(UI.Slider); w.Value = 0.25; w:DoValueLiner(1, 0.75, 0.2, note 'done', true)", "w.Value", 0.75)]
    [InlineData("w = new(UI.Text); w:DoNumberTo(0, 1000, 0.2, note 'done')", "tonumber(w.text)", 1000.0)]
    [InlineData("w = new(UI.Text); w:DoFloatNumberTo(0, 2.5, 0.2, note 'done', function(value) last = value end)", "last", 2.5)]
    [InlineData("w = new(UI.Shadow); w:DoEffectDistance(Vector2.New(0, 0), Vector2.New(3, 4), 0.2, note 'done')", "w.EffectDistance.y", 4.0)]
    [InlineData("w = new(UI.Shadow); w:DoEffectColor(Color.New(0, 0, 0, 0), Color.New(1, 1, 1, 0.5), 0.2, note 'done')", "w.EffectColor.a", 0.5)]
    [InlineData("w = new(Engine.CanvasGroup); w.Alpha = 0; w:TweenAlpha(0.5, 0.2):OnComplete(note 'done')", "w.Alpha", 0.5)]
    [InlineData("w = new(Engine.RectTransform); w:TweenAnchoredX(4, 0.2):OnComplete(note 'done')", "w.AnchoredPosition.x", 4.0)]
    [InlineData("w = scroll; w:DoVerticalPosition(0, 0.5, 0.2, note 'done')", "w.VerticalNormalizedPosition", 0.5)]
    [InlineData("w = scroll; w:DoHorizontalPositionAction(0, 0.5, 0.2, function(tween) note(tween and 'done')() end)", "w.HorizontalNormalizedPosition", 0.5)]
    public void Tweens_pass_through_the_values_between_and_complete_once_even_in_a_paused_game(string script, string value, double target)
    {
        State["scroll"] = CreateScrollRect();
        Time.Scale = 0f;
        Lua(script);
        RunUnscaledSeconds(0.1f);
        Assert.InRange((double)Lua("return " + value)!, target * 0.1, target * 0.99);
        Assert.Equal("", Notes);
        RunUnscaledSeconds(0.3f);
        Assert.Equal(target, (double)Lua("return " + value)!, 0.001);
        Assert.Equal("done", Notes);
    }

    private static void RunUnscaledSeconds(float seconds)
    {
        for (var end = Time.UnscaledNow + seconds; Time.UnscaledNow < end;)
            Frame.Run();
    }

    private static ScrollRect CreateScrollRect()
    {
        var scroll = new GameObject("scroll").AddComponent<ScrollRect>();
        var content = new GameObject("content").AddComponent<RectTransform>();
        content.SetParent(scroll.Transform);
        content.SizeDelta = new System.Numerics.Vector2(1000f);
        scroll.Content = content;
        return scroll;
    }
}
