namespace Runtime.Tests.Ui;

/// <summary>Reaches the text, effect and input components from Lua.</summary>
public sealed class ScriptedWidgetTests() : UiRuntimeTest(withScripts: true)
{
    [Theory]
    [InlineData("""
        EmojiTextSpace.EmojiText.BuildEmojiLookUpNew(EmojiTextSpace.EmojiTableObject.New().emojiInfoTabs)
        local chat = add(EmojiTextSpace.EmojiText)
        chat.FontSize = 10
        chat.text = '<line>一二三</line>'
        return chat:GetRectSize().x == 30 and chat.text == '<line>一二三</line>'
        """)]
    [InlineData("local flow = add(FlowLayoutGroup) local group = add(RichTextGroup2) group:AddNewLine() flow:UpdateLayoutHorizontal() group:Clear() return true")]
    [InlineData("local follower = add(UIFollowTarget) follower.Target = go.Transform return follower.Target == go.Transform")]
    [InlineData("local drag, payload = add(UIDrag), {} drag:SetDragData(payload) return drag:GetDragData() == payload")]
    [InlineData("local g = add(UIGradient) g.ColorMode = UIGradient.ColorModeEnum.Multiply return g.ColorMode == UIGradient.ColorModeEnum.Multiply")]
    [InlineData("local stick = add(UIJoystick) stick:AddDragEndListener(print) stick.OnDragEnd = nil return UIJoystick.JoystickMode.Dynamic ~= nil")]
    [InlineData("local movie = add(VideoMovie) movie:SetVideoClip('a.mp4', false) return movie:GetTime() == 0")]
    [InlineData("Brennik.Singleton_FontTextureReBuild.Instance:SetRebuildCallback(print) return FontTextureReBuild.New() ~= nil")]
    [InlineData("local image = add(Engine.UI.RawImage) add(Game.LoadRawImage):SetTexture(nil) return not image.Enabled")]
    [InlineData("go.Transform.LocalScale = go.Transform.LocalScale * 2 go.Transform:Reset() return go.Transform.LocalScale.x == 1")]
    public void Scripts_work_the_components(string code)
    {
        Ui.Add<RectTransform>(0, 0, 100, 100).Name = "Widget";
        Assert.Equal(true, Lua("go = Engine.GameObject.Find('Widget') function add(class) return go:AddComponent(typeof(class)) end " + code));
    }
}
